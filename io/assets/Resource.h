#pragma once

#include <optional>
#include <string>
#include <vector>

#include "base/Event.h"
#include "core/ObjectPools.h"
#include "engine/assets/Assets.h"
#include "io/assets/RefCounter.h"

namespace Orvan {

class Resource;

using ResourceList = std::vector<Ref<Resource>>;

// Called with the asset and the data given to the request.
using LoadHandler = Handler<void(Resource* obj, const Value& datas)>;
// Called with the assets of one request, in the order of its paths.
using LoadHandlers = Handler<void(const ResourceList& list, const Value& data)>;

// What is asked for; it decides where a path is looked up.
enum ResourceFileType : std::int16_t { kSceneFile, kAssetFile, kScriptFile, kTextFile };

// A callback that waits for a load.
class ResourceCallback : public Object, public IPoolableObject {
    ORVAN_TYPE(ResourceCallback, Object)

public:
    LoadHandler Callback;
    Value data;

    static ResourceCallback* Create(LoadHandler callback, const Value& data);
    static void Recover(ResourceCallback* record);
    void Remove() override;
    std::string GetPoolType() const override { return "PoolResourceCallback"; }
};

// An asset of one path, loaded or on its way. Whoever keeps it beyond the callback calls `Retain`, and
// `Release` when done; the last release unloads it.
class Resource : public RefCounter, public IPoolableObject {
    ORVAN_TYPE(Resource, RefCounter)

public:
    enum State {
        kCreated = 0,
        kLoading = 1, // from the built-in resources
        kLoaded = 2,
        // Steps of a load from bundles:
        kWaitBundles = 4,
        kStartBundle = 5,
        kLoadAsset = 6,
        kStartScene = 11,
        kLoadScene = 12,
    };

    enum UsedState : std::int16_t { kNew, kInUse, kPooled };

    using ZeroRefAsset = Handler<void(Resource* res)>;
    static inline ZeroRefAsset OnZeroRefAsset; // gets each resource that nobody holds any more

    std::int16_t mFileType = kAssetFile;
    std::int16_t mAssetType = 0; // storage mode of this kind
    std::int16_t mAssetUsedState = kNew;
    int AssetState = kCreated;
    std::int16_t AssetLevel = 1; // 0: no later load joins this one's batch
    bool mIsLoad = false;        // the callbacks have been called

    // The loaded asset, or null.
    virtual EngineObject* Obj() { return mObj.get(); }
    SceneObject* Prefab(); // as an object template; null when it is something else
    const std::string& Path() const { return mPath; }
    void SetPath(std::string path) { mPath = std::move(path); }
    bool IsLoaded() const { return AssetState == kLoaded && mIsLoad; }
    void AddCallback(LoadHandler callback, const Value& data);
    const std::vector<Ref<ResourceCallback>>& GetCallbacks() const { return mCallbacks; }

    // Calls those that wait now, in order. What one throws is reported and stops no other.
    void OnCallBack();
    void DropCallbacks(); // without calling them

    virtual void LoadAsync() = 0;
    virtual void LoadSync() = 0;
    virtual bool IsFinishByAsync() = 0;                  // goes one step on; true when loaded
    virtual bool IsDownloading() const { return false; } // what it needs; that may take long

    virtual void UnLoadAsset() = 0;
    virtual const std::vector<std::string>* GetDependence() { return nullptr; }

    // Content of a text asset; nothing when the asset is something else.
    virtual std::optional<Bytes> GetBytes();
    virtual std::optional<std::string> GetTxt();

    void LoadSprites();
    Sprite* GetSprite(const std::string& spriteName); // logs and gives null when absent

    std::string GetAbSceneName() const;
    void SetActiveScene();
    std::string GetResourceSceneName() const;
    std::string GetResPath(const std::string& path) const;
    void ResetPoolable(const Value&) override;
    void Remove() override;

protected:
    void LogError() override;
    void OnZeroRef() override;
    virtual std::vector<Ref<Sprite>> LoadAllSprites() = 0;

    Ref<EngineObject> mObj;
    std::string mPath;
    std::vector<Ref<ResourceCallback>> mCallbacks;
    std::optional<std::vector<Ref<Sprite>>> mSprites;
    SlotMap<std::string, Ref<Sprite>> mKeyToSprite;
};

} // namespace Orvan
