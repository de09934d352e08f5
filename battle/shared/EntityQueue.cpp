/*
 * Searches the waiting entities and offers them to the owner's `Callback` once a tick. An entity
 * stays in the list until the callback takes it, and the lookups see only those still waiting.
 */
#include "battle/shared/EntityQueue.h"

#include "core/log/Guard.h"

namespace Orvan {

template <class F> AttributeBase* EntityQueue::Find(F&& fits) const {
    for (const Ref<AttributeBase>& entity : GetList()) {
        // Places emptied during a running `CheckLogic` are skipped, so a callback may search the
        // queue.
        if (entity && fits(*entity)) return entity.get();
    }
    return nullptr;
}

AttributeBase* EntityQueue::GetEntityById(int id) const {
    return Find([id](const AttributeBase& entity) { return entity.ID() == id; });
}

AttributeBase* EntityQueue::GetEntityBySideAndPosIndex(int side, int index) const {
    return Find([side, index](const AttributeBase& entity) {
        return entity.Is(EntityKind::PVPRole) && !entity.Is(EntityKind::PVPClone) &&
               static_cast<int>(entity.GetSide()) == side && entity.GetPosIndex() == index;
    });
}

void EntityQueue::CheckLogic(int now) {
    if (!Callback) return;
    AddAttribute.Take([this, now](const Ref<AttributeBase>& entity) {
        bool isTaken = true; // also when it fails: it would fail again in every tick
        // An empty reference counts as taken, which clears it out without asking the callback.
        RunGuarded([&] { isTaken = !entity || Callback(*entity, now); });
        return isTaken;
    });
}

} // namespace Orvan
