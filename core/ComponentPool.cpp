#include "core/ComponentPool.h"

namespace Orvan {

SComponent* ComponentPool::Fetch(const TypeInfo& type) {
    const auto index = static_cast<std::size_t>(type.Index());
    if (index >= mIdle.size() || mIdle[index].empty()) {
        return static_cast<SComponent*>(ObjectHeap::Create(type));
    }
    SComponent* object = mIdle[index].Dequeue();
    --mCount;
    ObjectHeap::Revive(*object);
    object->IsDestory = false;
    return object;
}

void ComponentPool::Recycle(SComponent& object) {
    if (!object.IsAlive()) return;
    ObjectHeap::Rest(object);
    const auto index = static_cast<std::size_t>(object.GetType().Index());
    if (index >= mIdle.size()) mIdle.resize(index + 1);
    mIdle[index].Enqueue(&object);
    ++mCount;
}

} // namespace Orvan
