/*
 * Holds deleted entities until CheckDelete, called with the current frame, hands them to
 * BattleFactory::Dispose. The IsCached flag on the entity keeps it from being queued twice.
 */
#include "battle/pve/spawn/CacheEntityQueue.h"

#include "battle/pve/entities/AttributeEntity.h"
#include "battle/shared/BattleFactory.h"
#include "core/log/Logger.h"

namespace Orvan {

void CacheEntityQueue::AddCacheQueue(AttributeEntity& entity, int now) {
    // The first entry into an empty queue starts the wait anew.
    if (CacheQueue.empty()) mLastClearCacheQueue = now;
    if (std::exchange(entity.IsCached, true)) {
        Logger::LogError(fmt::format("add error {} {}", entity.GetType().FullName(), entity.ID()));
        return;
    }
    CacheQueue.Enqueue(&entity);
}

void CacheEntityQueue::CheckDelete(int now) {
    if (mLastClearCacheQueue < 0 || CacheQueue.empty() || now < mLastClearCacheQueue + ClearCacheTime) return;
    // One of them, and more when they come faster than that: else the cache would grow without end.
    constexpr std::size_t kUsual = 30;
    // The number is fixed before the loop, while the queue shrinks in it: 10 waiting return 1, 30
    // return 2 and 95 return 4.
    for (std::size_t left = 1 + Count() / kUsual; left > 0; --left)
        Delete();
    mLastClearCacheQueue = now;
}

void CacheEntityQueue::Delete() {
    if (const Ref<AttributeEntity> entity = CacheQueue.Dequeue()) BattleFactory::Dispose(*entity);
}

void CacheEntityQueue::Clear() {
    CacheQueue.Clear();
    mLastClearCacheQueue = -1;
}

} // namespace Orvan
