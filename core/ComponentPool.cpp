/*
 * Keeps idle components in one queue per class: recycling rests and queues them, fetching renews
 * the oldest or creates one.
 */
#include "core/ComponentPool.h"

namespace Orvan {

ComponentPool::Idle& ComponentPool::Of(const TypeInfo& type) {
    const auto index = static_cast<std::size_t>(type.Index());
    // Growing may move the entries, so a returned reference holds only until a higher index comes.
    if (index >= mIdle.size()) mIdle.resize(index + 1);
    return mIdle[index];
}

SComponent* ComponentPool::Fetch(const TypeInfo& type) {
    Idle& idle = Of(type);
    if (idle.objects.empty()) {
        ++idle.newCount;
        return static_cast<SComponent*>(ObjectHeap::Create(type));
    }
    --mCount;
    return static_cast<SComponent*>(ObjectHeap::Renew(*idle.objects.Dequeue()));
}

void ComponentPool::Recycle(SComponent& object) {
    if (!object.IsAlive()) return;
    ObjectHeap::Rest(object);
    Of(object.GetType()).objects.Enqueue(&object);
    ++mCount;
}

} // namespace Orvan
