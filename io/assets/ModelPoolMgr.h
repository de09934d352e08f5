#pragma once

#include "core/ObjectPools.h"
#include "core/Singleton.h"
#include "io/assets/ResourceRef.h"

namespace Orvan {

// Lends instances of templates by the path of their asset, and takes them back for the next one who asks.
class ModelPoolMgr : public QSingleton<ModelPoolMgr> {
    ORVAN_TYPE(ModelPoolMgr, Object)

public:
    using GoCallBack = std::function<void(SceneObject* go, Resource* res)>;
    using OnCheckDirty = std::function<bool()>; // false: the instance is no longer wanted

    ModelPoolMgr() { pools->SetIsCheckPool(); }

    // Calls back inside the call when an instance or the asset is there, else in a later frame.
    // `onMissing` is called in place of the callback when there is no such template.
    void Load(const std::string& path, Orvan::ResourceRefType type, const GoCallBack& callback,
              const std::function<void()>& onMissing = nullptr) {
        LoadWithInitPos(path, {0, 0, 0}, type, callback, nullptr, onMissing);
    }

    void LoadWithInitPos(const std::string& path, const Vec3& initPos, Orvan::ResourceRefType type,
                         const GoCallBack& callback, const OnCheckDirty& callCheck,
                         const std::function<void()>& onMissing = nullptr);
    // Inactive when it comes from the pool. Null when the asset is not loaded.
    SceneObject* LoadSync(const std::string& path, Orvan::ResourceRefType type);

    void UnLoad(SceneObject* go);
    static void JustUnload(SceneObject* go, Resource*) { Instance().UnLoad(go); }

    // Asks for so many instances, one a frame, then calls the function. Late ones go to the pool as they
    // come.
    void InitWithTimer(const std::string& path, int totalCount, const ScriptFunction& callback);

    bool ContainKey(const std::string& path) const { return pools->GetObjectCount(path) > 0; }
    void SetCapacicy(const std::string& path, int capacity) { pools->SetCapacity(path, capacity); }
    void SetDefaultCapacity(int capacity) { pools->SetDefaultCapacity(capacity); }
    void Clear() { pools->Clear(); }
    void Clear(const std::string& path) { pools->Clear(path); } // once the scripts have started

private:
    std::shared_ptr<ComObjectPools> pools = ComObjectPools::Create();
};

} // namespace Orvan
