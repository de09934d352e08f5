/*
 * Keeps the records of bundles in four maps by file name: one pair for those in use and one for
 * the idle, each split into roots and dependencies. A lookup by path brings an idle record back
 * into use, and releasing an unheld one moves it to the idle side. CheckUnuseBundle takes idle
 * records out again, unloads them and hands them to the pool. The bundle type chooses the map, so
 * it must not change while a record is listed.
 */
#include "io/assets/AssetBundleMgr.h"

#include "engine/EngineLoop.h"
#include "io/assets/ManifestMgr.h"

namespace Orvan {

ORVAN_DEFINE(AssetBundleMgr)

namespace {

constexpr double kIdleTime = 5; // seconds

} // namespace

AssetBundleMgr::AssetBundleMgr() {
    ObjectPoolMgr::Instance().SetCapacity("PoolBundle", 50);
}

AssetBundleMgr::Bundles& AssetBundleMgr::Used(const BundleData& data) {
    return data.BundleType == BundleType::Root ? mRootBundles : mDependenceBundles;
}

AssetBundleMgr::Bundles& AssetBundleMgr::Unused(const BundleData& data) {
    return data.BundleType == BundleType::Root ? mUnuseRootBundle : mUnuseDependenceBundle;
}

BundleData* AssetBundleMgr::GetBundleData(const std::string& path) {
    const std::string name = ManifestMgr::Instance().GetAbFileName(path);
    for (Bundles* bundles :
         {&mRootBundles, &mDependenceBundles, &mUnuseRootBundle, &mUnuseDependenceBundle}) {
        if (BundleData** found = bundles->Find(name)) {
            // The pointer is copied out of the map first, since AddToUsedList removes the very
            // entry that `found` points to.
            BundleData* data = *found;
            if (data->mAssetUsedState == BundleData::kIdle) AddToUsedList(data);
            return data;
        }
    }
    return nullptr;
}

BundleData* AssetBundleMgr::GetAndAddBundleData(const std::string& path, BundleType type) {
    BundleData* data = GetBundleData(path);
    return data ? data : Add(ManifestMgr::Instance().GetAbFileName(path), path, type);
}

BundleData* AssetBundleMgr::Add(const std::string& abFileName, const std::string& path, BundleType type) {
    auto* data = ObjectPoolMgr::Instance().GetObject<BundleData>("PoolBundle");
    data->AbFileName = abFileName;
    data->Path = path;
    // The type has to be set before Used, which picks the map by it.
    data->SetBundleType(type);
    Used(*data).Add(abFileName, data);
    return data;
}

void AssetBundleMgr::AddPreBundle(const std::string& abFileName) {
    GetAndAddBundleData(abFileName, BundleType::Dependence)->LoadSync();
}

void AssetBundleMgr::AddToUsedList(BundleData* data) {
    data->UnUseTime = EngineTime::UnscaledTime();
    // A record that is not idle only gets a new time stamp; its place in the maps is already
    // right.
    if (data->mAssetUsedState != BundleData::kIdle) return;
    data->mAssetUsedState = BundleData::kUsedAgain;
    Unused(*data).Remove(data->AbFileName);
    Used(*data).Set(data->AbFileName, data);
}

void AssetBundleMgr::AddToUnusedList(BundleData* data) {
    data->UnUseTime = EngineTime::UnscaledTime();
    if (data->mAssetUsedState == BundleData::kPooled || data->mAssetUsedState == BundleData::kIdle) {
        Logger::LogError("error " + data->Path);
        return;
    }
    data->mAssetUsedState = BundleData::kIdle;
    Used(*data).Remove(data->AbFileName);
    Unused(*data).Set(data->AbFileName, data);
}

void AssetBundleMgr::CheckAndDeleteBundle(const std::string& resPath) {
    BundleData* data = GetBundleData(resPath);
    // GetBundleData has just put an idle record back into use, so AddToUnusedList below accepts it
    // and stamps a new time.
    if (!data || data->RetainCount() != 0) return;
    if (data->IsDelete()) throw Error("error CheckAndDeleteBundle " + data->Path);
    AddToUnusedList(data);
}

void AssetBundleMgr::CheckUnuseBundle() {
    const double now = EngineTime::UnscaledTime();
    Bundles& idle = mUnuseRootBundle.empty() ? mUnuseDependenceBundle : mUnuseRootBundle;
    for (const auto& [name, data] : idle) {
        // A bundle idle since second 10 stays at second 15, because 5 is not more than 5, and goes
        // at the first check after that.
        if (data->RetainCount() != 0 || now - data->UnUseTime <= kIdleTime) continue;
        BundleData* const old = data;
        old->UnLoadAsset();
        // The entry is removed while the record still has its file name, which BundleData::Remove
        // clears.
        idle.Remove(old->AbFileName);
        DisposeBundle(old);
        return;
    }
}

} // namespace Orvan
