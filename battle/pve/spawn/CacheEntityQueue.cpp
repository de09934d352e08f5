#include "battle/pve/spawn/CacheEntityQueue.h"

#include "battle/pve/entities/AttributeEntity.h"
#include "battle/shared/BattleFactory.h"
#include "core/log/Logger.h"

namespace Orvan {

void CacheEntityQueue::AddCacheQueue(AttributeEntity& entity, int now) {
    if (CacheQueue.empty()) mLastClearCacheQueue = now;
    for (std::size_t i = 0; i < CacheQueue.size(); ++i) {
        if (CacheQueue[i] != &entity) continue;
        Logger::LogError(fmt::format("add error {} {}", entity.GetType().FullName(), entity.ID()));
        return;
    }
    CacheQueue.Enqueue(&entity);
}

void CacheEntityQueue::CheckDelete(int now) {
    if (mLastClearCacheQueue < 0 || CacheQueue.empty() || now < mLastClearCacheQueue + ClearCacheTime) return;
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
