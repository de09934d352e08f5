#pragma once

#include "base/Object.h"
#include "base/Queue.h"

namespace Orvan {

class AttributeEntity;

// Deleted entities of one category: one of them goes back to the factory each tick, the oldest first, and
// more when many wait.
class CacheEntityQueue {
public:
    static constexpr int ClearCacheTime = 0; // frames between two of them, besides

    void AddCacheQueue(AttributeEntity& entity, int now); // a second time is logged and changes nothing
    void CheckDelete(int now);
    void Delete(); // the oldest one
    void Clear();  // forgets all
    std::size_t Count() const { return CacheQueue.size(); }

private:
    Queue<Ref<AttributeEntity>> CacheQueue;
    int mLastClearCacheQueue = -1; // the frame of the last return, or of the first entry
};

} // namespace Orvan
