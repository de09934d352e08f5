/*
 * Keeps idle objects in one queue per key, first in, first out, and deletes them by key, all
 * together or singly in a periodic trim. Each store enters the list of all stores when created and
 * the trim's list on request; its destructor leaves both, so their raw pointers stay valid.
 */
#include "core/ObjectPools.h"

#include <algorithm>

namespace Orvan {

ORVAN_DEFINE(ObjectPoolMgr)
ORVAN_DEFINE(GOMonoPoolMgr)

// Both lists outlive every static store.
std::vector<ComObjectPools*>& ComObjectPools::AllPools() {
    static auto* stores = new std::vector<ComObjectPools*>();
    return *stores;
}

std::vector<ComObjectPools*>& ComObjectPools::CheckPools() {
    static auto* stores = new std::vector<ComObjectPools*>();
    return *stores;
}

std::shared_ptr<ComObjectPools> ComObjectPools::Create() {
    // The constructor is private, which rules out make_shared.
    std::shared_ptr<ComObjectPools> store(new ComObjectPools());
    AllPools().push_back(store.get());
    return store;
}

ComObjectPools::~ComObjectPools() {
    std::erase(AllPools(), this);
    std::erase(CheckPools(), this);
}

// To be called once per store: a second entry would give it two visits in a round.
void ComObjectPools::SetIsCheckPool() {
    CheckPools().push_back(this);
}

Queue<ComObjectPools::Item>& ComObjectPools::GetPool(const std::string& key) {
    if (Queue<Item>* pool = _pools.Find(key)) return *pool;
    // The key outlives its queue here, so it may be listed already after a clear; a duplicate
    // would get two turns in the trim.
    if (std::find(mKeys.begin(), mKeys.end(), key) == mKeys.end()) mKeys.push_back(key);
    return _pools[key];
}

int ComObjectPools::GetObjectCount(const std::string& key) const {
    const Queue<Item>* pool = _pools.Find(key);
    return pool ? static_cast<int>(pool->size()) : 0;
}

Object* ComObjectPools::GetObjectInPool(const std::string& key) {
    // The object leaves the queue, so a caller that has no use for it must hand it back.
    return Take(key).GetObject().Peek();
}

ComObjectPools::Item ComObjectPools::Take(const std::string& key) {
    Queue<Item>* pool = _pools.Find(key);
    while (pool && !pool->empty()) {
        const Item item = pool->Dequeue();
        const Object* object = item.GetObject().Peek();
        if (object && (object->IsAlive() || object->Header().state == ObjectHeader::Pooled)) return item;
    }
    return {};
}

void ComObjectPools::DeleteAll(Queue<Item>& pool) {
    while (!pool.empty()) {
        const Item item = pool.Dequeue();
        if (item) item->Delete();
    }
}

void ComObjectPools::Clear(const std::string& key) {
    if (Settings::IsStarter) RealClear(key);
}

void ComObjectPools::RealClear(const std::string& key) {
    Queue<Item>* pool = _pools.Find(key);
    if (!pool) return;
    Queue<Item> objects = std::move(*pool); // `Delete` may come back to this store
    _pools.Remove(key);
    DeleteAll(objects);
}

void ComObjectPools::Clear() {
    // Swapped out first, so that whatever comes back during the deletion lands in the new map and
    // the loop's own map stays unchanged.
    SlotMap<std::string, Queue<Item>> pools = std::exchange(_pools, {});
    _poolsCapacity.Clear();
    for (auto& [key, pool] : pools)
        DeleteAll(pool);
}

bool ComObjectPools::Check() {
    ++mCheckIndex;
    if (mKeys.empty()) return false;
    // The counter has been raised already, so with three keys the calls visit keys 1, 2, 0 and 1
    // again. A key without idle objects uses up its turn.
    IPoolableObject* item = Take(mKeys[mCheckIndex % mKeys.size()]).Peek();
    if (item) item->Delete();
    return item != nullptr;
}

// Each call starts at the first store, so a later one gets its step only when those before it had
// nothing to delete.
void ComObjectPools::CheckAllPoolTime() {
    const std::vector<ComObjectPools*> pools = CheckPools(); // `Delete` may end a store or make one
    for (ComObjectPools* pool : pools) {
        const std::vector<ComObjectPools*>& now = CheckPools();
        if (std::find(now.begin(), now.end(), pool) != now.end() && pool->Check()) return;
    }
}

} // namespace Orvan
