/*
 * Answers requests for assets from a cache by path, and loads the others in batches. LoadAsync
 * hangs the callback on the asset and queues it if it is new; the routine LoadQueued then starts
 * queued assets and polls the running ones once a frame. Enqueue retains an asset, and Finish or
 * Fail releases it after its callbacks have run or been dropped. An asset whose count falls to
 * zero is unloaded and goes back to its pool. Init has to run before the first request, since it
 * sets the storage mode and the hook for that last step.
 */
#include "io/assets/AssetMgr.h"

#include <limits>

#include "core/Timer.h"
#include "core/log/Guard.h"
#include "core/util/UtilPath.h"
#include "engine/assets/BuiltinResources.h"
#include "io/assets/AssetAB.h"
#include "io/assets/AssetRes.h"
#include "io/assets/ManifestMgr.h"

namespace Orvan {

ORVAN_DEFINE(AssetMgr)

void AssetMgr::Init() {
    Resource::OnZeroRefAsset = {this, &AssetMgr::OnZeroRefAsset};
    mDefaultType = static_cast<std::int16_t>(Settings::StorageType);
    if (Settings::StorageType == ResourceStorageType::PersistentDataPath_StreamingAsset) {
        MaxLoadingCount = Settings::MaxAssetBundleLoadCount;
        ObjectPoolMgr::Instance().SetCapacity("AssetAB", 50);
    } else {
        // Other storage modes have no limit, so a batch ends only at a scene or at the end of the
        // queue.
        MaxLoadingCount = std::numeric_limits<int>::max();
    }
    Logger::Log("mDefaultType " + ToText(mDefaultType) + "max loading count " + ToText(MaxLoadingCount));
}

void AssetMgr::LoadAsync(const std::string& path, std::int16_t fileType, LoadHandler callback,
                         const Value& data) {
    Resource* res = GetAssetByCache(path);
    if (res && res->IsLoaded()) {
        // Held during the callback, so that a handler which retains and releases the asset does
        // not bring its count to zero while it is still being used.
        res->Retain();
        RunGuarded([&] { callback(res, data); });
        res->Release();
        return;
    }
    // An asset that is cached but not loaded is on its way already: it gets one more callback and
    // no second place in the queue.
    const bool isNew = !res;
    if (isNew) {
        res = NetAsset(path, mDefaultType);
        res->mFileType = fileType;
    }
    res->AddCallback(std::move(callback), data);
    // Level 0 makes StartNext close the batch behind this asset, so nothing is started after a
    // scene until it has finished.
    if (UtilPath::IsScene(path)) res->AssetLevel = 0;
    if (isNew) Enqueue(res);
    StartTask();
}

void AssetMgr::LoadAsync(Resource* asset) {
    Enqueue(asset);
    StartTask();
}

// The manager holds an asset from here until its callbacks have run.
void AssetMgr::Enqueue(Resource* res) {
    res->Retain();
    mLoadingQueue.Enqueue(res);
}

Resource* AssetMgr::LoadSync(const std::string& path, std::int16_t fileType) {
    Resource* res = GetAssetByCache(path);
    if (res && res->IsLoaded()) return res;
    const bool isNew = !res;
    if (isNew) {
        res = NetAsset(path, mDefaultType);
        res->mFileType = fileType;
    }
    try {
        res->LoadSync();
    } catch (...) {
        if (isNew) DeleteAsset(res); // later requests would wait for it in vain
        throw;
    }
    if (isNew) res->mIsLoad = true; // there are no callbacks to wait for
    return res;
}

Resource* AssetMgr::GetAssetByCache(const std::string& path) const {
    const Ref<Resource>* res = mAssets.Find(path);
    return res ? res->get() : nullptr;
}

Resource* AssetMgr::GetCacheAndLoaded(const std::string& path) const {
    Resource* res = GetAssetByCache(path);
    return res && res->IsLoaded() ? res : nullptr;
}

Resource* AssetMgr::NetAsset(const std::string& path, std::int16_t type) {
    ObjectPoolMgr& pool = ObjectPoolMgr::Instance();
    Resource* res = nullptr;
    switch (static_cast<ResourceStorageType>(type)) {
    case ResourceStorageType::VexelEditor:
        res = pool.GetObject<AssetResEditor>("AssetResEditor");
        break;
    case ResourceStorageType::Resources:
        res = pool.GetObject<AssetRes>("AssetRes");
        break;
    case ResourceStorageType::PersistentDataPath_StreamingAsset:
        res = pool.GetObject<AssetABLocal>("AssetAB");
        break;
    }
    // Thrown before anything is cached, so a wrong mode leaves no entry behind for the path.
    if (!res) throw NullReference("there is no storage mode " + ToText(type));
    res->mAssetType = type;
    res->AssetState = Resource::kCreated;
    // DeleteAsset finds the cache entry by this path, so it must match the key used in AddAsset.
    res->SetPath(path);
    AddAsset(path, res);
    return res;
}

void AssetMgr::AddAsset(const std::string& path, Resource* res) {
    mAssets.Add(path, res);
}

void AssetMgr::DeleteAsset(Resource* res) {
    // The entry may belong to another asset by now: Fail removes it, and a new request for the
    // same path then caches a fresh one. Assets loaded outside the cache have no entry at all.
    if (GetAssetByCache(res->Path()) == res) mAssets.Remove(res->Path());
    ObjectPoolMgr::Instance().DisposeObject(res);
}

void AssetMgr::OnZeroRefAsset(Resource* res) {
    res->UnLoadAsset();
    // A manifest is unloaded but neither leaves the cache nor goes back to a pool here.
    if (!As<AssetManifest>(res)) DeleteAsset(res);
}

bool AssetMgr::IsFullQueue() const {
    return static_cast<int>(mCurrentLoading.size()) >= MaxLoadingCount || mLoadingQueue.empty() || mIsBlock;
}

void AssetMgr::UnusedAssets() {
    BuiltinResources::UnloadUnused();
}

void AssetMgr::LogRef() const {
    std::string text;
    for (const auto& [path, res] : mAssets)
        text += "mAssets path " + path + " count " + ToText(res->RetainCount()) + "\n";
    Logger::LogError(text);
}

void AssetMgr::StartTask() {
    // The first step runs inside the start and may ask for more assets.
    if (isInit && (!mTask || !mTask.IsDone())) return;
    // Set before the routine starts: a request made during its first step finds isInit true and
    // mTask empty, and returns above instead of starting a second routine.
    isInit = true;
    mTask = {};
    mTask = ActionRunRoutine(LoadQueued());
    // Without a handle from the runner the flag falls back, and the next request tries to start
    // the routine again.
    isInit = static_cast<bool>(mTask);
}

Routine AssetMgr::LoadQueued() {
    for (;;) {
        while (!IsFullQueue())
            StartNext();
        // Runs in the same step as the starts, so an asset that is ready at once is called back
        // without waiting a frame.
        CheckFinish();
        co_await NextFrame();
    }
}

void AssetMgr::StartNext() {
    const Ref<Resource> res = mLoadingQueue.Dequeue();
    mCurrentLoading.push_back(res);
    // Taking the last queued asset closes the batch too. With a limit of 3 and A, B, C, D queued,
    // A to C start and D waits for all three; if B is a scene, only A and B start.
    mIsBlock = res->AssetLevel == 0 || mLoadingQueue.empty();
    try {
        res->LoadAsync();
    } catch (const std::exception& failure) {
        // The asset was pushed just above, so it is the last entry.
        Fail(mCurrentLoading.size() - 1, failure);
    }
}

void AssetMgr::CheckFinish() {
    // Downloads rejoin the batch each frame to be polled. The list is emptied first because the
    // loop below fills it again with those still on their way.
    for (const Ref<Resource>& res : std::exchange(mDownloading, {}))
        mCurrentLoading.push_back(res);
    bool isFinish = true;
    for (std::size_t i = 0; i < mCurrentLoading.size(); ++i) {
        const Ref<Resource> res = mCurrentLoading[i];
        if (!res) continue;
        try {
            if (!res->IsFinishByAsync()) {
                if (res->IsDownloading()) {
                    mDownloading.push_back(res);
                    // A waiting download leaves the batch without clearing isFinish, so it does
                    // not hold up the next one. The step back cancels the loop's increment; at
                    // index 0 it wraps around, which is defined for unsigned values, and returns
                    // to 0.
                    mCurrentLoading.erase(mCurrentLoading.begin() + static_cast<std::ptrdiff_t>(i--));
                } else {
                    isFinish = false;
                }
                continue;
            }
        } catch (const std::exception& failure) {
            Fail(i, failure);
            continue;
        }
        Finish(i);
    }
    // Finished and failed entries stay as nulls until here, so they count towards the limit until
    // the whole batch is done.
    if (!isFinish) return;
    mIsBlock = false;
    mCurrentLoading.clear();
}

void AssetMgr::Finish(std::size_t index) {
    const Ref<Resource> res = std::exchange(mCurrentLoading[index], nullptr);
    // Marked before the callbacks, which may ask for the same path again.
    res->mIsLoad = true;
    res->OnCallBack();
    // Pairs with the Retain in Enqueue. If no callback kept a reference, this may be the last one.
    RunGuarded([&] { res->Release(); });
}

// Its callbacks are dropped, and so is the asset: the next request tries again.
void AssetMgr::Fail(std::size_t index, const std::exception& failure) {
    const Ref<Resource> res = std::exchange(mCurrentLoading[index], nullptr);
    Logger::LogError("cannot load " + res->Path() + ", " + failure.what());
    // The entry goes before the Release, so the path is free for a new asset whatever becomes of
    // this one.
    mAssets.Remove(res->Path());
    res->DropCallbacks();
    RunGuarded([&] { res->Release(); });
}

} // namespace Orvan
