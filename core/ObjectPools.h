#pragma once

#include <string>
#include <vector>

#include "base/InterfaceRef.h"
#include "base/Queue.h"
#include "base/SlotMap.h"
#include "core/Settings.h"
#include "core/Singleton.h"
#include "core/log/Logger.h"
#include "engine/SceneObject.h"

namespace Orvan {

// What pools ask of the objects they keep. Implemented by classes that derive from `Object`.
class IPoolableObject {
public:
    virtual ~IPoolableObject() = default;
    virtual void InitPoolable(const Value&) {}   // once, when a pool has made the object
    virtual void ResetPoolable(const Value&) {}  // taken for use
    virtual void Remove() {}                     // handed back: become idle
    virtual void Delete() {}                     // not kept: end
    virtual std::string GetPoolType() const = 0; // the pool key it belongs to
};

template <class T>
concept Poolable = std::is_base_of_v<Object, T> && std::is_base_of_v<IPoolableObject, T>;

// Idle objects in one queue per key, with a capacity per key. Main thread only.
class ComObjectPools {
public:
    using Item = InterfaceRef<IPoolableObject>; // an idle object

    static std::shared_ptr<ComObjectPools> Create();
    static std::vector<ComObjectPools*>& AllPools();   // every store there is
    static std::vector<ComObjectPools*>& CheckPools(); // those that the periodic trim visits, in turn
    ComObjectPools(const ComObjectPools&) = delete;
    ~ComObjectPools();

    void SetIsCheckPool(); // the periodic trim visits this store from now on

    Queue<Item>& GetPool(const std::string& key);     // made on first use; good until the next new key
    int GetObjectCount(const std::string& key) const; // makes nothing
    int GetPoolCount(const std::string& key) { return static_cast<int>(GetPool(key).size()); }
    bool ContainKey(const std::string& key) const { return _pools.Contains(key); }
    Object* GetObjectInPool(const std::string& key); // the oldest, still at rest if it was; null when absent
    void SetDefaultCapacity(int capacity) { DefaultCapacity = capacity; }
    void SetCapacity(const std::string& key, int capacity) { _poolsCapacity.Set(key, capacity); }
    int GetCapacity(const std::string& key) const { return _poolsCapacity.GetOr(key, DefaultCapacity); }
    bool IsOverCapacity(const std::string& key) { return GetPoolCount(key) >= GetCapacity(key); }
    template <Poolable T> void AddItemInPool(T* item) { GetPool(item->GetPoolType()).Enqueue(item); }

    // The oldest object of the key after its reset, or null. Throws `InvalidCast` when it is not a T.
    template <Poolable T> T* LoadItem(const std::string& key, const Value& datas = {});
    // Hands an object back; true when the key was full and the object has been deleted.
    template <Poolable T> bool UnLoadItem(T* item);

    void Clear(const std::string& key);     // `RealClear` once the scripts have started, else nothing
    void RealClear(const std::string& key); // deletes the key's objects; its capacity stays
    void Clear();                           // deletes all objects and drops the capacities of keys

    // One trim step: deletes the oldest object of the next key in turn. False when it has none.
    bool Check();
    // Steps through the stores in the order of their registration, until one has deleted an object.
    static void CheckAllPoolTime();

private:
    ComObjectPools() = default;
    Item Take(const std::string& key); // the oldest that the engine has not destroyed meanwhile
    static void DeleteAll(Queue<Item>& pool);

    SlotMap<std::string, Queue<Item>> _pools;
    SlotMap<std::string, int> _poolsCapacity;
    std::vector<std::string> mKeys; // every key that ever had a queue
    std::size_t mCheckIndex = 0;
    int DefaultCapacity = Settings::ComObjectPoolsSize;
};

// Pool of plain records. References to an idle record are empty.
class ObjectPool {
public:
    // The oldest idle object of the key, or a new one; reset in both cases.
    template <Poolable T> T* GetObject(const std::string& key, const Value& data = {});
    // Hands an object back; it ends when the key is full. Null is ignored.
    template <Poolable T> void DisposeObject(T* obj);
    void SetCapacity(const std::string& key, int capacity) { _pools->SetCapacity(key, capacity); }
    void SetDefaultCapacity(int capacity) { _pools->SetDefaultCapacity(capacity); }

private:
    std::shared_ptr<ComObjectPools> _pools = ComObjectPools::Create();
};

// The shared pool of plain records.
class ObjectPoolMgr : public QSingleton<ObjectPoolMgr> {
    ORVAN_TYPE(ObjectPoolMgr, Object)

public:
    template <Poolable T> T* GetObject(const std::string& key, const Value& data = {}) {
        return mPools.GetObject<T>(key, data);
    }

    template <Poolable T> void DisposeObject(T* obj) { mPools.DisposeObject(obj); }
    void SetCapacity(const std::string& key, int capacity) { mPools.SetCapacity(key, capacity); }
    void SetDefaultCapacity(int capacity) { mPools.SetDefaultCapacity(capacity); }

private:
    ObjectPool mPools;
};

// Pool of behaviours, each on a scene object of its own. The trim visits it.
class GOMonoPool {
public:
    static inline Ref<SceneObject> Root; // parent of new objects
    GOMonoPool() { mPools->SetIsCheckPool(); }

    // The oldest idle behaviour after its reset, or a new one on a new scene object after its first
    // set-up. Throws `InvalidCast` when the idle one is not a T.
    template <Poolable T> T* GetObject(const std::string& poolName, const Value& datas = {});
    // Hands a behaviour back; it is deleted when its pool is full. Null and dead ones are ignored.
    template <Poolable T> void Dispose(T* obj);
    template <Poolable T> void Dispose(const Ref<T>& obj) { Dispose(obj.get()); }
    void Clear(const std::string& poolName) { mPools->Clear(poolName); }
    void Clear() { mPools->Clear(); }
    void SetCapacity(const std::string& poolName, int capacity) { mPools->SetCapacity(poolName, capacity); }
    void SetDefaultCapacity(int capacity) { mPools->SetDefaultCapacity(capacity); }

private:
    std::shared_ptr<ComObjectPools> mPools = ComObjectPools::Create();
};

// The shared pool of behaviours.
class GOMonoPoolMgr : public QSingleton<GOMonoPoolMgr> {
    ORVAN_TYPE(GOMonoPoolMgr, Object)

public:
    using QSingleton::Dispose;

    template <Poolable T> T* GetObject(const std::string& poolName, const Value& datas = {}) {
        return mPools.GetObject<T>(poolName, datas);
    }

    template <Poolable T> void Dispose(T* obj) { mPools.Dispose(obj); }
    template <Poolable T> void Dispose(const Ref<T>& obj) { mPools.Dispose(obj); }
    void Clear(const std::string& poolName) { mPools.Clear(poolName); }
    void SetDefaultCapacity(int capacity) { mPools.SetDefaultCapacity(capacity); }

private:
    GOMonoPool mPools;
};

template <Poolable T> T* ComObjectPools::LoadItem(const std::string& key, const Value& datas) {
    Object* item = GetObjectInPool(key);
    if (!item) return nullptr;
    T& object = Cast<T>(*item);
    object.ResetPoolable(datas);
    return &object;
}

template <Poolable T> bool ComObjectPools::UnLoadItem(T* item) {
    const std::string key = item->GetPoolType();
    item->Remove();
    if (IsOverCapacity(key)) {
        item->Delete();
        return true;
    }
    GetPool(key).Enqueue(item);
    return false;
}

template <Poolable T> T* ObjectPool::GetObject(const std::string& key, const Value& data) {
    T* object;
    if (Object* item = _pools->GetObjectInPool(key)) {
        object = &Cast<T>(*item);
        ObjectHeap::Revive(*object);
    } else {
        object = New<T>();
        object->InitPoolable(data);
    }
    object->ResetPoolable(data);
    return object;
}

template <Poolable T> void ObjectPool::DisposeObject(T* obj) {
    if (!obj || !obj->IsAlive()) return; // idle already
    const std::string key = obj->GetPoolType();
    obj->Remove();
    if (_pools->IsOverCapacity(key)) {
        ObjectHeap::Destroy(*obj);
    } else {
        _pools->GetPool(key).Enqueue(obj);
        ObjectHeap::Rest(*obj);
    }
}

template <Poolable T> T* GOMonoPool::GetObject(const std::string& poolName, const Value& datas) {
    if (Object* item = mPools->GetObjectInPool(poolName)) {
        const TypeInfo& type = item->GetType();
        if (Settings::IsDebug && &type != &T::StaticType()) {
            Logger::LogError("pool type is error " + std::string(type.FullName()) + " T " +
                             std::string(T::StaticType().FullName()));
        }
        T& object = Cast<T>(*item);
        object.ResetPoolable(datas);
        return &object;
    }
    SceneObject* place =
        SceneObject::Create(std::string(T::StaticType().Name()), Root ? &Root->GetTransform() : nullptr);
    T* object = place->AddComponent<T>();
    object->InitPoolable(datas);
    return object;
}

template <Poolable T> void GOMonoPool::Dispose(T* obj) {
    if (!obj || !obj->IsAlive()) return;
    const std::string key = obj->GetPoolType();
    const bool isFull = mPools->IsOverCapacity(key);
    obj->Remove();
    if (isFull) {
        obj->Delete();
    } else {
        mPools->GetPool(key).Enqueue(obj);
    }
}

} // namespace Orvan
