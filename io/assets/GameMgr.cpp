/*
 * Gives the game one lasting loader object that forwards each load to whichever loader the
 * framework has set. Callers may fetch the object before that, but must not load through it yet.
 * Only the question whether an image is available is answered here, from the manifest.
 */
#include "io/assets/GameMgr.h"

#include "core/content/ManifestModel.h"

namespace Orvan {
namespace {

// Looked up anew for each call, so a loader that is set later takes effect without any change to
// the forwarding object.
IResourceLoader& Next() {
    if (!Manager::ResourceLoader) throw NullReference("there is no resource loader yet");
    return *Manager::ResourceLoader;
}

} // namespace

ResourcesMgr& GameMgr::Loader() {
    // Made on the first call, and the same object from then on.
    static ResourcesMgr loader;
    return loader;
}

Resource* ResourcesMgr::Load(const std::string& path) {
    return Next().Load(path);
}

void ResourcesMgr::LoadAsyncAsset(const std::string& path, LoadHandler handler, const Value& datas) {
    Next().LoadAsyncAsset(path, std::move(handler), datas);
}

void ResourcesMgr::LoadAsyncAssetByFileType(const std::string& path, std::int16_t type, LoadHandler handler,
                                            const Value& datas) {
    Next().LoadAsyncAssetByFileType(path, type, std::move(handler), datas);
}

std::optional<std::string> ResourcesMgr::LoadText(const std::string& path) {
    return Next().LoadText(path);
}

void ResourcesMgr::LoadAsyncAssetsByArray(const std::vector<std::string>& assets, LoadHandlers handler,
                                          const Value& obj) {
    Next().LoadAsyncAssetsByArray(assets, std::move(handler), obj);
}

void ResourcesMgr::LoadAsyncAssetsByList(const std::vector<std::string>& assets, LoadHandlers handler,
                                         const Value& o) {
    Next().LoadAsyncAssetsByList(assets, std::move(handler), o);
}

std::optional<Bytes> ResourcesMgr::LoadBytes(const std::string& path) {
    return Next().LoadBytes(path);
}

void ResourcesMgr::Clear() {
    Next().Clear();
}

void ResourcesMgr::ReleaseScene(const std::string& resPath) {
    Next().ReleaseScene(resPath);
}

bool ResourcesMgr::IsHasIcon(const std::string& resPath) const {
    // An image that isn't marked as deleted counts as present without a look at the local files.
    // For a marked one, the local file alone decides.
    return !ManifestModel::IsDelete(resPath) || ManifestModel::IsLocalFile(resPath);
}

} // namespace Orvan
