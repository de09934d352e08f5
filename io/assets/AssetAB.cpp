/*
 * Loads an asset from its bundle and the bundles it depends on, keeping their reference counts in
 * step with its own. The asynchronous way is a state machine: `LoadAsync` requests the bundles,
 * and each poll of `IsFinishByAsync` moves on by one state at most, through the object or scene if
 * there is one to load. The synchronous way loads the bundle directly and leaves the object to be
 * fetched on demand.
 */
#include "io/assets/AssetAB.h"

#include "base/Text.h"
#include "core/util/UtilPath.h"
#include "engine/Scenes.h"
#include "io/assets/AssetBundleMgr.h"
#include "io/assets/ManifestMgr.h"

namespace Orvan {

ORVAN_DEFINE(AssetABBase)
ORVAN_DEFINE(AssetABLocal)

const std::string& AssetABBase::LoadPath() {
    // Worked out once and kept: the script "a/b.lua" becomes "Lua/Lua/a/b.txt", other files keep
    // their path.
    if (mLoadPath.empty()) {
        if (mPath.empty()) Logger::LogError("error is null");
        mLoadPath = mFileType == kScriptFile ? "Lua/Lua/" + Replace(mPath, ".lua", ".txt") : mPath;
    }
    return mLoadPath;
}

std::string AssetABBase::ABName() {
    return ManifestMgr::Instance().GetAssetAbName(LoadPath());
}

const std::vector<std::string>* AssetABBase::GetDependence() {
    if (!mNeeds) {
        ManifestMgr& manifest = ManifestMgr::Instance();
        // Points into the manifest's own list, which has to stay in place for as long as this
        // asset uses it.
        mNeeds = &manifest.GetDependences(manifest.GetAbFileName(LoadPath()));
    }
    return mNeeds;
}

// Kinds not named here count as loaded once their bundles are ready; `Obj` then loads the object
// at its first use.
bool AssetABBase::IsLoadAsset() const {
    return UtilPath::IsPrefab(mPath) || UtilPath::IsAudio(mPath) || Contains(mPath, "atlas/icon");
}

// Whoever holds the asset already holds the bundle from now on, too.
void AssetABBase::Hold(Ref<BundleData>& place, const std::string& path, BundleType type) {
    place = AssetBundleMgr::Instance().GetAndAddBundleData(path, type);
    // An asset held twice retains the new bundle twice, so that its two later releases balance
    // out.
    for (int i = 0; i < mRefCount; ++i)
        place->Retain();
}

void AssetABBase::LoadAsync() {
    if (AssetState == kLoaded) return;
    for (const std::string& name : *GetDependence()) {
        Ref<BundleData>& needed = mDependence.emplace_back();
        Hold(needed, name, BundleType::Dependence);
        needed->Retain(); // until `OnZeroRef`
        needed->LoadAsync();
    }
    Hold(mBundle, LoadPath(), BundleType::Root);
    mBundle->LoadAsync();
    AssetState = kWaitBundles;
}

void AssetABBase::LoadSync() {
    if (!UtilPath::IsLuaFile(mPath) && !UtilPath::IsTxt(mPath)) Logger::LogError("error " + mPath);
    if (AssetState == kLoaded) return;
    const bool isOnItsWay = AssetState != kCreated;
    // A scene that has been started is left to the polls, which also make it the active one.
    if (isOnItsWay && mFileType == kSceneFile) return;
    if (!mBundle) Hold(mBundle, LoadPath(), BundleType::Root);
    for (const Ref<BundleData>& needed : mDependence)
        needed->LoadSync();
    mBundle->LoadSync();
    // A bundle that is still to be downloaded leaves the asset on its way.
    if (!isOnItsWay || mBundle->IsFinish()) AssetState = kLoaded;
}

// Without a bundle of its own the asset never counts as finished, even if all dependencies are.
bool AssetABBase::IsFinishBundles() {
    for (const Ref<BundleData>& needed : mDependence) {
        if (!needed->IsFinishByAsync()) return false;
    }
    return mBundle && mBundle->IsFinishByAsync();
}

bool AssetABBase::IsDownloading() const {
    const auto isOnItsWay = [](const Ref<BundleData>& bundle) { return bundle && bundle->IsDownloading(); };
    return AssetState == kWaitBundles &&
           (isOnItsWay(mBundle) || std::any_of(mDependence.begin(), mDependence.end(), isOnItsWay));
}

bool AssetABBase::IsFinishByAsync() {
    switch (AssetState) {
    case kLoaded:
        return true;
    case kWaitBundles:
        if (!IsFinishBundles()) return false;
        if (mFileType == kSceneFile) {
            mSceneRequest = Scenes::LoadAsync(GetAbSceneName());
            AssetState = kLoadScene;
        } else if (IsLoadAsset()) {
            mBundleRequest = mBundle->LoadObjAsync(LoadPath());
            AssetState = kLoadAsset;
        } else {
            AssetState = kLoaded;
        }
        return AssetState == kLoaded;
    case kStartBundle:
        mBundle->LoadAsync();
        AssetState = kWaitBundles;
        return false;
    case kLoadAsset:
        if (!mBundleRequest || !mBundleRequest->IsDone()) return false;
        // The request is taken out of its member first, so it is gone once its result has been
        // read.
        mObj = std::exchange(mBundleRequest, nullptr)->Result<EngineObject>();
        for (const Ref<BundleData>& needed : mDependence)
            needed->Repair(); // it may refer to what is damaged there
        AssetState = kLoaded;
        return true;
    case kStartScene:
        mSceneRequest = Scenes::LoadAsync(GetAbSceneName());
        AssetState = kLoadScene;
        return false;
    case kLoadScene:
        if (!mSceneRequest || !mSceneRequest->IsDone()) return false;
        if (!std::exchange(mSceneRequest, nullptr)->Result<SceneAsset>()) {
            // A repaired bundle gets the scene requested again at the next poll; if there was
            // nothing to repair, trying again would not help.
            if (!mBundle->Repair()) throw Error("its bundle has no such scene");
            AssetState = kStartScene;
            return false;
        }
        SetActiveScene();
        AssetState = kLoaded;
        // The poll that activates the scene still answers false; the next one finds `kLoaded` and
        // answers true.
        return false;
    default:
        return false;
    }
}

EngineObject* AssetABBase::Obj() {
    // Loads at the first call if no poll has brought the object, and keeps it for later calls.
    if (!mObj && mBundle) mObj = mBundle->LoadObjSync(LoadPath());
    if (!mObj) {
        Logger::LogError("AssetABBase " + mPath + " " + ABName() + " BundleData " +
                         (mBundle ? mBundle->Path : ""));
        Logger::LogError("LoadPath " + LoadPath());
    }
    return mObj.get();
}

void AssetABBase::Retain() {
    Resource::Retain();
    if (mBundle) mBundle->Retain();
    for (const Ref<BundleData>& needed : mDependence)
        needed->Retain();
}

void AssetABBase::Release() {
    // Bundles are released only while this asset is held, and before the base class changes the
    // count that tells so.
    if (mRefCount > 0) {
        for (const Ref<BundleData>& needed : mDependence)
            needed->Release();
        if (mBundle) mBundle->Release();
    }
    Resource::Release();
}

void AssetABBase::OnZeroRef() {
    // Gives back the extra hold from `LoadAsync`. The list is emptied first, so a second call
    // releases nothing.
    for (const Ref<BundleData>& needed : std::exchange(mDependence, {}))
        needed->Release();
    Resource::OnZeroRef();
}

void AssetABBase::UnLoadAsset() {
    if (!mNeeds && !mBundle) return; // its path leads to no bundle
    AssetBundleMgr& bundles = AssetBundleMgr::Instance();
    // After a plain `LoadSync` only the bundle is set, so the list may be looked up here for the
    // first time.
    for (const std::string& name : *GetDependence())
        bundles.CheckAndDeleteBundle(name);
    bundles.CheckAndDeleteBundle(LoadPath());
}

std::vector<Ref<Sprite>> AssetABBase::LoadAllSprites() {
    return mBundle ? mBundle->LoadAllSprites() : std::vector<Ref<Sprite>>();
}

void AssetABBase::Remove() {
    Resource::Remove();
    mPath.clear();
    // The cached load path and dependency list go together with the path they came from, or a new
    // path would still lead to the old bundle.
    mLoadPath.clear();
    mNeeds = nullptr;
    mBundle = nullptr;
    mDependence.clear();
    mSceneRequest.reset();
    mBundleRequest.reset();
}

} // namespace Orvan
