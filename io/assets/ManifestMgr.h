#pragma once

#include "core/Singleton.h"
#include "engine/assets/AssetBundle.h"
#include "io/assets/Resource.h"

namespace Orvan {

// The engine's list of all bundles, loaded as an asset that is neither cached nor pooled. A damaged download
// gives way to the packaged list; without any list the game goes on, and bundles come without those they
// need.
class AssetManifest : public Resource {
    ORVAN_TYPE(AssetManifest, Resource)

public:
    AssetManifest();

    void LoadAsync() override;
    void LoadSync() override;
    bool IsFinishByAsync() override;
    void UnLoadAsset() override {}
    std::string GetPoolType() const override; // throws `NotImplemented`

    // All bundles that the named one needs, directly or not. None before the list is loaded.
    const std::vector<std::string>& GetDependences(const std::string& abName);

protected:
    std::vector<Ref<Sprite>> LoadAllSprites() override; // throws `NotImplemented`

private:
    std::string File() const;
    void Read(AssetBundle* bundle);
    bool ReadList(AssetBundle* bundle); // false when it has none

    Ref<AssetBundleManifest> mManifest;
    Ref<AssetBundle> mBundle;
    std::shared_ptr<Loading> mRequest;
    std::unordered_map<std::string, std::vector<std::string>> mDependences; // as far as asked for
};

// Gives the bundle of an asset, and what that bundle needs.
class ManifestMgr : public QSingleton<ManifestMgr> {
    ORVAN_TYPE(ManifestMgr, Object)

public:
    // The callback comes when the list of bundles is loaded.
    void Load(LoadHandler callback);

    std::string GetAbFileName(const std::string& path) const;
    std::string GetAssetAbName(const std::string& path) const;

    const std::vector<std::string>& GetDependences(const std::string& abName) {
        return mManifest->GetDependences(abName);
    }

private:
    const Ref<AssetManifest> mManifest = New<AssetManifest>();
};

} // namespace Orvan
