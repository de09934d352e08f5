#pragma once

#include "io/assets/BundleData.h"
#include "io/assets/Resource.h"

namespace Orvan {

// An asset out of a bundle. While it is held, so are its bundle and those that this one needs.
class AssetABBase : public Resource {
    ORVAN_TYPE(AssetABBase, Resource)

public:
    EngineObject* Obj() override; // texts, scripts and images are read when first asked for

    void Retain() override;
    void Release() override;

    void LoadAsync() override;
    void LoadSync() override;
    bool IsFinishByAsync() override;
    bool IsDownloading() const override;
    void UnLoadAsset() override;
    const std::vector<std::string>* GetDependence() override;
    void Remove() override;

protected:
    void OnZeroRef() override;
    std::vector<Ref<Sprite>> LoadAllSprites() override;

private:
    const std::string& LoadPath();
    std::string ABName();
    bool IsLoadAsset() const; // right after its bundles, not when first asked for
    void Hold(Ref<BundleData>& place, const std::string& path, BundleType type);
    bool IsFinishBundles();

    std::string mLoadPath;
    const std::vector<std::string>* mNeeds = nullptr;
    Ref<BundleData> mBundle;
    std::vector<Ref<BundleData>> mDependence; // each held once more than the asset is
    std::shared_ptr<Loading> mSceneRequest, mBundleRequest;
};

class AssetABLocal : public AssetABBase {
    ORVAN_TYPE(AssetABLocal, AssetABBase)

public:
    std::string GetPoolType() const override { return "AssetAB"; }
};

} // namespace Orvan
