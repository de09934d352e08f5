/*
 * Joins a root folder, a version folder and a name into storage paths, as text alone: nothing here
 * looks whether a file exists. Files in the persistent folder lie under version and platform,
 * packaged ones under the unversioned folder.
 */
#include "core/util/UtilPath.h"

#include "core/modules/VexelFunction.h"

namespace Orvan {
namespace {

constexpr const char* kManifest = "NewManifest.txt";

// "Compress1180501/Android/name"
std::string InVersion(const std::string& name) {
    return VexelFunction::CompressVersion() + "/" + VexelFunction::GetPlatform() + "/" + name;
}

} // namespace

std::string UtilPath::GetLocalPath(const std::string& name, FolderType type) {
    switch (type) {
    case FolderType::ABStreamingAsset:
        return GetCompressPath(name);
    case FolderType::PersistentDataPath:
        return PersistentDataPath() + "/" + InVersion(name);
    case FolderType::Remote:
        // The root is read at each call, so a path made earlier does not follow a later change of
        // it.
        return WebDownloadRoot + "/" + name;
    case FolderType::WWWStreamingAsset:
        return VexelFunction::WWWStreamingAssetPath() + "/" + VexelFunction::CompressUnVersion() + "/" + name;
    case FolderType::PersistentDataPath_Temp:
        return PersistentDataPath() + "/" + InVersion(name) + "_temp";
    case FolderType::PersistentDataPath_Video:
        return InVersion(name);
    // `Download` ends here.
    default:
        return {};
    }
}

std::string UtilPath::GetManifestPath(FolderType type) {
    switch (type) {
    case FolderType::PersistentDataPath:
        // No platform folder here, so `GetLocalPath` with the manifest's name and the same folder
        // type gives a different place.
        return PersistentDataPath() + "/" + VexelFunction::CompressVersion() + "/" + kManifest;
    case FolderType::ABStreamingAsset:
    case FolderType::Remote:
    case FolderType::WWWStreamingAsset:
        return GetLocalPath(kManifest, type);
    default:
        return {};
    }
}

std::string UtilPath::WebMainfest() {
    return GetManifestPath(FolderType::Remote);
}

std::string UtilPath::GetCompressPath(const std::string& name) {
    return StreamingAssetsPath() + "/" + VexelFunction::CompressUnVersion() + "/" + name;
}

std::string UtilPath::GetAssetBundleAssetName(std::string_view path) {
    return Replace(FileNameOf(path), ".vexel3d", "");
}

std::string UtilPath::GetVexelManifestName() {
    // Indexed by the value of `RunPlatform`, so the order must match that enum, and a platform
    // added there needs a name here.
    static constexpr const char* kNames[] = {"Windows", "OSX", "Android", "iOS"};
    return std::string(kNames[static_cast<int>(VexelFunction::RunPlatform())]) + ".vexel3d";
}

} // namespace Orvan
