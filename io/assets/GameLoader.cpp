/*
 * Answers requests for assets from what is already loaded and passes the rest to the asset
 * manager. Texts and script files are loaded within the call and given up right after reading. A
 * request for several assets is split into single ones that share a collector; it retains each
 * arrival, calls the joint handler after the last one and then releases them all.
 */
#include "io/assets/GameLoader.h"

#include "base/Text.h"
#include "core/SEntity.h"
#include "core/log/Guard.h"
#include "core/util/UtilFile.h"
#include "core/util/UtilPath.h"
#include "engine/Scenes.h"
#include "io/assets/AssetMgr.h"

namespace Orvan {
namespace {

// One request for several assets. It holds those that have arrived until the handler has run, or until the
// request ends because one of them cannot be loaded.
class ResourceListItem {
public:
    ResourceListItem(std::size_t count, LoadHandlers handler)
        : Resources(count),
          mMissing(count),
          mHandler(std::move(handler)) {}

    // A copy would release the same assets a second time.
    ResourceListItem(const ResourceListItem&) = delete;

    ~ResourceListItem() { ReleaseAll(); }

    void Arrive(std::size_t index, Resource* res, const Value& data) {
        res->Retain();
        Resources[index] = res;
        // Counts arrivals in whatever order they come: with three assets it goes 3, 2, 1, 0, and
        // the third arrival runs the handler.
        if (--mMissing > 0) return;
        RunGuarded([&] { mHandler(Resources, data); });
        ReleaseAll();
    }

private:
    void ReleaseAll() {
        // The list is emptied before anything is released, so the destructor finds nothing left
        // after a completed request. Slots whose asset never arrived are null and are skipped.
        for (const Ref<Resource>& res : std::exchange(Resources, {})) {
            if (res) res->Release();
        }
    }

    ResourceList Resources; // in the order of the paths
    std::size_t mMissing;
    LoadHandlers mHandler;
};

// Reads an asset that nobody keeps for it.
template <class Content> Content ReadOnce(const Ref<Resource>& res, Content (Resource::*read)()) {
    // The content is taken out between the two calls, since the release may unload the asset.
    res->Retain();
    Content content = (res.get()->*read)();
    res->Release();
    return content;
}

} // namespace

CompDownload& Manager::download() {
    return *Gamer::Get<CompDownload>();
}

const std::string& GameLoader::GetResourcePath(const std::string& path) const {
    if (Settings::IsDebug && !Contains(path, ".")) throw Error("没有后缀 " + path);
    return path;
}

Resource* GameLoader::_load(const std::string& path, std::int16_t fileType) {
    return AssetMgr::Instance().LoadSync(GetResourcePath(path), fileType);
}

Resource* GameLoader::Load(const std::string& path) {
    return AssetMgr::Instance().GetCacheAndLoaded(GetResourcePath(path));
}

void GameLoader::LoadAsyncAsset(const std::string& path, LoadHandler handler, const Value& datas) {
    LoadAsyncAssetByFileType(path, UtilPath::IsScene(path) ? kSceneFile : kAssetFile, std::move(handler),
                             datas);
}

void GameLoader::LoadAsyncAssetByFileType(const std::string& path, std::int16_t type, LoadHandler handler,
                                          const Value& datas) {
    // A scene file is never answered from what is loaded; each request for one goes to the asset
    // manager.
    Resource* loaded = type == kSceneFile ? nullptr : Load(path);
    if (loaded) {
        RunGuarded([&] { handler(loaded, datas); });
    } else {
        AssetMgr::Instance().LoadAsync(GetResourcePath(path), type, std::move(handler), datas);
    }
}

std::optional<std::string> GameLoader::LoadText(const std::string& path) {
    // In bundles a text is asked for by its second name, "a/b.txt" as "a/btxt.txt", which the
    // packer gives it too.
    const bool isBundle = Settings::StorageType == ResourceStorageType::PersistentDataPath_StreamingAsset;
    return ReadOnce(_load(isBundle ? Replace(path, ".txt", "txt.txt") : path, kTextFile), &Resource::GetTxt);
}

std::optional<Bytes> GameLoader::LoadBytes(const std::string& path) {
    return ReadOnce(_load(path, kScriptFile), &Resource::GetBytes);
}

void GameLoader::LoadAsyncAssetsByArray(const std::vector<std::string>& assets, LoadHandlers handler,
                                        const Value& obj) {
    if (assets.empty()) {
        Logger::LogError("error LoadAsyncAssets path is null ");
        return;
    }
    const std::vector<std::string> paths = assets; // a callback may change the caller's
    // Shared by the callbacks of all paths. When the last of them is dropped, the item goes too
    // and releases what had arrived.
    const auto item = std::make_shared<ResourceListItem>(paths.size(), std::move(handler));
    for (std::size_t i = 0; i < paths.size(); ++i) {
        // May call back at once for a loaded asset. The count was set to all paths beforehand, so
        // the handler cannot run before the last path has been asked for. A path that occurs twice
        // fills two slots and is retained twice.
        LoadAsyncAsset(
            paths[i], [item, i](Resource* res, const Value& data) { item->Arrive(i, res, data); }, obj);
    }
}

void GameLoader::LoadAsyncAssetsByList(const std::vector<std::string>& assets, LoadHandlers handler,
                                       const Value& o) {
    LoadAsyncAssetsByArray(assets, std::move(handler), o);
}

void GameLoader::ReleaseScene(const std::string& resPath) {
    Scenes::UnloadAsync(UtilFile::GetFileNameWithoutExtention(resPath));
}

} // namespace Orvan
