#pragma once

#include "core/Singleton.h"
#include "io/assets/BundleData.h"

namespace Orvan {

// Knows every bundle that is in use, and those that are idle until they are unloaded.
class AssetBundleMgr : public QSingleton<AssetBundleMgr> {
    ORVAN_TYPE(AssetBundleMgr, Object)

public:
    AssetBundleMgr();

    // The record of the bundle that a path lies in; an idle one is in use again. Null when unknown.
    BundleData* GetBundleData(const std::string& path);
    // The same, made when unknown. A dependency stays one when it is asked for as a root later.
    BundleData* GetAndAddBundleData(const std::string& path, BundleType type);
    void AddPreBundle(const std::string& abFileName); // loads it within the call

    void AddToUsedList(BundleData* data);
    void AddToUnusedList(BundleData* data);
    // Makes the path's bundle idle when nobody holds it, or begins its wait anew.
    void CheckAndDeleteBundle(const std::string& resPath);

    // Unloads at most one bundle that has been idle for more than five seconds. Dependencies wait until
    // no root bundle does.
    void CheckUnuseBundle();
    void RetainBundle(BundleData* data) { AddToUsedList(data); }
    void DisposeBundle(BundleData* data) { ObjectPoolMgr::Instance().DisposeObject(data); }

private:
    using Bundles = SlotMap<std::string, BundleData*>; // by file name

    Bundles& Used(const BundleData& data);
    Bundles& Unused(const BundleData& data);
    BundleData* Add(const std::string& abFileName, const std::string& path, BundleType type);

    Bundles mRootBundles, mDependenceBundles, mUnuseRootBundle, mUnuseDependenceBundle;
};

} // namespace Orvan
