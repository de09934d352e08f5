#pragma once

#include "engine/assets/AssetSource.h"
#include "engine/assets/Loading.h"

struct zip;

namespace Orvan {

// Closes an archive.
struct ArchiveEnd {
    void operator()(zip* archive) const; // drops changes
};

using Archive = std::unique_ptr<zip, ArchiveEnd>;

// One file of a bundle as its index has it.
struct BundleItem : Shared {
    ORVAN_TYPE(BundleItem, Shared)

    static void Describe(auto& type) {
        type.Field("file", &BundleItem::file)
            .Field("kind", &BundleItem::kind)
            .Field("paths", &BundleItem::paths);
    }

    std::string file;               // name in the archive
    std::string kind;               // see `AssetSource::KindOf`
    std::vector<std::string> paths; // under which it is loaded; only the file's name when empty
};

// An open bundle: a ZIP archive of asset files whose entry "bundle.index" lists them. A file is open once,
// however often it is asked for.
class AssetBundle : public EngineObject, private AssetSource {
    ORVAN_TYPE(AssetBundle, EngineObject)

public:
    static constexpr const char* IndexName = "bundle.index";

    // Null after a logged error when the file cannot be read.
    static AssetBundle* Open(const std::string& file);
    static std::shared_ptr<Loading> OpenAsync(const std::string& file);

    // By the full path, else by the file name with its extension; null after a logged error.
    EngineObject* LoadAsset(const std::string& path);
    std::shared_ptr<Loading> LoadAssetAsync(const std::string& path);
    std::vector<Ref<Sprite>> LoadAllSprites(); // of all textures, in the order of the index

    // Whether a file in it could not be read.
    bool IsDamaged() const { return mIsDamaged; }

    // Closes the bundle. Assets that stay have to be destroyed by whoever uses them.
    void Unload(bool withAssets);

    // In any open bundle: an asset by its full path, a scene by its name. Null when absent.
    static EngineObject* FindLoaded(const std::string& path);
    static SceneAsset* FindScene(std::string_view name);

protected:
    void FinishDestroy() override;

private:
    friend class EngineLoop;
    static void Reset(); // unloads all

    void ReadIndex();
    Item* Find(const std::string& path) const;
    AssetBundle* HolderOf(const std::string& path); // itself or another open one; null when there is none
    EngineObject* FindAsset(const std::string& path) override;
    Sprite* FindSprite(const std::string& texture, std::string_view name) override;
    std::optional<Bytes> ReadFile(const std::string& file) override;

    std::string mFile;
    bool mIsDamaged = false;
    Archive mArchive;
    std::vector<std::shared_ptr<Item>> mItems;
    std::unordered_map<std::string, Item*> mByPath, mByName;
};

// The bundles that a bundle depends on.
struct BundleDependencies : Shared {
    ORVAN_TYPE(BundleDependencies, Shared)

    static void Describe(auto& type) {
        type.Field("name", &BundleDependencies::name).Field("needs", &BundleDependencies::needs);
    }

    std::string name;
    std::vector<std::string> needs;
};

// The list of all bundles, itself the asset "AssetBundleManifest" of a bundle.
class AssetBundleManifest : public DataAsset {
    ORVAN_TYPE(AssetBundleManifest, DataAsset)

    static void Describe(auto& type) { type.Field("bundles", &AssetBundleManifest::bundles); }

public:
    std::vector<std::shared_ptr<BundleDependencies>> bundles;

    // All that the bundle needs, directly or not, each once and never itself; the nearer ones first.
    std::vector<std::string> GetAllDependencies(const std::string& bundle) const;
};

// Writes a bundle; replaces the file when all is well and throws otherwise.
void WriteBundle(const std::string& file, const std::vector<BundleItem>& items,
                 const std::vector<std::pair<std::string, Bytes>>& contents);

} // namespace Orvan
