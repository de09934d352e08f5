#include "battle/shared/EntityQueue.h"

namespace Orvan {

template <class F> AttributeBase* EntityQueue::Find(F&& fits) const {
    for (const Ref<AttributeBase>& entity : GetList()) {
        if (entity && fits(*entity)) return entity.get();
    }
    return nullptr;
}

AttributeBase* EntityQueue::GetEntityById(int id) const {
    return Find([id](const AttributeBase& entity) { return entity.ID() == id; });
}

AttributeBase* EntityQueue::GetEntityBySideAndPosIndex(int side, int index) const {
    return Find([side, index](const AttributeBase& entity) {
        return entity.Is(EntityKind::PVPRole) && static_cast<int>(entity.GetSide()) == side &&
               entity.GetPosIndex() == index;
    });
}

void EntityQueue::CheckLogic(int now) {
    if (!Callback) return;
    AddAttribute.ForEach([this, now](const Ref<AttributeBase>& entity) {
        if (!entity || Callback(*entity, now)) AddAttribute.Remove(entity);
    });
}

} // namespace Orvan
