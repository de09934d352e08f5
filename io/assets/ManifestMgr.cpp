/*
 * Loads the list of bundles, from a downloaded file if there is one and else from the package, and
 * answers from it which bundles another one needs. Both ways of loading end in the same reading
 * step, which falls back to the packaged list once. Answers are remembered by bundle name.
 */
#include "io/assets/ManifestMgr.h"

#include "core/content/ManifestModel.h"
#include "core/util/UtilFile.h"
#include "core/util/UtilPath.h"
#include "io/assets/AssetMgr.h"

namespace Orvan {

ORVAN_DEFINE(AssetManifest)
ORVAN_DEFINE(ManifestMgr)

AssetManifest::AssetManifest() {
    AssetLevel = 0;
    SetPath(UtilPath::GetVexelManifestName());
    Logger::Log("path " + mPath);
}

// Looks at the disk on each call, so the same call gives the packaged file once the downloaded one
// is dropped.
std::string AssetManifest::File() const {
    const std::string local = UtilPath::GetLocalPath(mPath, FolderType::PersistentDataPath);
    return UtilFile::IsExistFile(local) ? local : UtilPath::GetLocalPath(mPath, FolderType::ABStreamingAsset);
}

void AssetManifest::LoadAsync() {
    mRequest = AssetBundle::OpenAsync(File());
}

void AssetManifest::LoadSync() {
    Read(AssetBundle::Open(File()));
}

bool AssetManifest::IsFinishByAsync() {
    if (mManifest) return true;
    if (!mRequest || !mRequest->IsDone()) return false;
    Logger::Log("finish manifest");
    // The request is cleared before reading, so its result is read once. The load then counts as
    // finished even if no list was readable.
    Read(std::exchange(mRequest, nullptr)->Result<AssetBundle>());
    return true;
}

void AssetManifest::Read(AssetBundle* bundle) {
    if (ReadList(bundle)) return;
    // The drop must come before File(), which would otherwise choose the downloaded file again.
    if (ManifestModel::DropLocalFile(mPath) && ReadList(AssetBundle::Open(File()))) return;
    Logger::LogError("there is no readable list of bundles " + mPath);
}

bool AssetManifest::ReadList(AssetBundle* bundle) {
    mBundle = bundle;
    mManifest = bundle ? As<AssetBundleManifest>(bundle->LoadAsset("AssetBundleManifest")) : nullptr;
    return static_cast<bool>(mManifest);
}

const std::vector<std::string>& AssetManifest::GetDependences(const std::string& abName) {
    static const std::vector<std::string> none;
    // The empty answer isn't remembered, so a bundle asked about too early gets its real needs
    // once the list is there.
    if (!mManifest) return none;
    const auto known = mDependences.find(abName);
    if (known != mDependences.end()) return known->second;
    // The returned reference stays valid as more names are added, since an unordered_map doesn't
    // move its elements.
    return mDependences[abName] = mManifest->GetAllDependencies(abName);
}

std::string AssetManifest::GetPoolType() const {
    throw NotImplemented("the list of bundles is not pooled");
}

std::vector<Ref<Sprite>> AssetManifest::LoadAllSprites() {
    throw NotImplemented("the list of bundles has no sprites");
}

void ManifestMgr::Load(LoadHandler callback) {
    // Added before the load starts, so that its end cannot be missed.
    mManifest->AddCallback(std::move(callback), {});
    AssetMgr::Instance().LoadAsync(mManifest.get());
}

std::string ManifestMgr::GetAbFileName(const std::string& path) const {
    if (path.empty()) {
        Logger::LogError("error GetAssetBundleFile " + path);
        return {};
    }
    return AssetMgr::Instance().ActionGetABFile(path);
}

std::string ManifestMgr::GetAssetAbName(const std::string& path) const {
    return UtilPath::GetAssetBundleAssetName(path);
}

} // namespace Orvan
