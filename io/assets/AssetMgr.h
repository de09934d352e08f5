#pragma once

#include "core/Singleton.h"
#include "engine/Component.h"
#include "io/assets/Resource.h"
#include "io/web/CompDownload.h"

namespace Orvan {

// Owns every loaded asset, one `Resource` a path. Requests wait in a queue; a routine starts them in
// batches and calls back when they are loaded. The next batch starts when the one before has finished; loads
// that wait for a download leave theirs.
class AssetMgr : public QSingleton<AssetMgr> {
    ORVAN_TYPE(AssetMgr, Object)

public:
    using FinishDownload = std::function<void(DownloadInfo& info, const std::string& name)>;

    // Hooks of the game, set by the first start step.
    std::function<RoutineHandle(Routine routine)> ActionRunRoutine;      // on a behaviour that lives on
    std::function<std::string(const std::string& path)> ActionGetABFile; // bundle file of an asset path
    std::function<bool(const std::string& path)> ActionIsDelete;         // the package leaves it out
    std::function<void(const std::string& name, const std::string& source, const std::string& target,
                       FinishDownload finish)>
        ActionDownload;
    std::function<void(const std::string& name)> ActionRecordAssetBundle; // may be empty

    static inline std::int16_t mDefaultType = 0; // storage mode
    static inline int MaxLoadingCount = 1;       // largest batch

    void Init(); // takes over the settings

    // Calls back inside the call when the asset is loaded, else in a later frame; never when it cannot be
    // loaded.
    void LoadAsync(const std::string& path, std::int16_t fileType, LoadHandler callback, const Value& data);
    void LoadAsync(Resource* asset); // one outside the cache

    // Loads within the call, without taking a reference. An asset on its way is finished at once; its
    // callbacks still come in their turn.
    Resource* LoadSync(const std::string& path, std::int16_t fileType);

    Resource* GetAssetByCache(const std::string& path) const;
    Resource* GetCacheAndLoaded(const std::string& path) const;
    Resource* NetAsset(const std::string& path, std::int16_t type); // new in the cache
    void AddAsset(const std::string& path, Resource* res);
    void DeleteAsset(Resource* res);
    void OnZeroRefAsset(Resource* res);
    bool IsRunningTask() const { return !mCurrentLoading.empty() || !mLoadingQueue.empty(); }
    bool IsFullQueue() const; // nothing can be started now
    void UnusedAssets();
    void LogRef() const;

private:
    void Enqueue(Resource* res);
    void StartTask();
    Routine LoadQueued();
    void StartNext();
    void CheckFinish();
    void Finish(std::size_t index);
    void Fail(std::size_t index, const std::exception& failure);

    SlotMap<std::string, Ref<Resource>> mAssets;
    Queue<Ref<Resource>> mLoadingQueue;
    ResourceList mCurrentLoading; // null once called back
    ResourceList mDownloading;    // the bundles of these are on their way
    RoutineHandle mTask;
    bool mIsBlock = false; // nothing joins the batch any more
    bool isInit = false;
};

} // namespace Orvan
