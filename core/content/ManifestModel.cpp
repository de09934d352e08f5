/*
 * Compares the table of bundles on the device with the server's to find what must be downloaded,
 * and maps asset paths to bundle files. Both tables have to be loaded before `Diff` builds the
 * list of needed names. `MarkDownloadList` then enters these names locally with `NoMD5`, and
 * `UpdateMD5` replaces that mark with a real hash and saves the table. The local table thus
 * records which downloads are still open, also across runs.
 */
#include "core/content/ManifestModel.h"

#include <fmt/format.h>

#include "base/Text.h"
#include "core/BuildSettings.h"
#include "core/content/Cache.h"
#include "core/log/Guard.h"
#include "core/log/Logger.h"
#include "core/log/UtilLog.h"
#include "core/util/UtilFile.h"
#include "core/util/UtilObject.h"
#include "core/util/UtilPath.h"
#include "core/util/UtilZip.h"
#include "engine/assets/AssetSource.h"

namespace Orvan {

ORVAN_DEFINE(ManifestModel)

namespace {

constexpr std::size_t kMaxManifest = 64u << 20; // unpacked

std::string TextOf(const ManifestTable* table) {
    return table ? ToText(table->size()) + " entries" : "";
}

} // namespace

// The text is a flat run of name, hash and size: "a,9f,12,b,3c,7" gives two entries, of sizes 12
// and 7. The former table is replaced first, so its entries are gone even if reading fails.
void ManifestModel::Load(const std::string& text, std::optional<ManifestTable>& table) {
    table.emplace();
    const std::vector<std::string> fields = Split(Trim(text), ',');
    for (std::size_t i = 0; i < fields.size(); i += 3) {
        const std::string& name = fields[i];
        const ManifestInfo info{UtilObject::ToInt(At(fields, static_cast<std::ptrdiff_t>(i + 2))),
                                fields[i + 1]};
        // Names later become file paths on the device, so one that `IsSafePath` refuses is logged
        // and left out; the entries after it still load.
        if (AssetSource::IsSafePath(name)) {
            table->Set(name, info);
        } else {
            Logger::LogError("the manifest names no bundle file: " + name);
        }
    }
}

void ManifestModel::LoadLocal(const std::string& text) {
    Load(text, mLocalMd5Data);
    // With an empty local table, `Diff` takes the server's files for new ones.
    if (BuildSettings::IsTestUpdate) mLocalMd5Data.emplace();
}

void ManifestModel::LoadRemote(const std::string& text) {
    Load(text, mRemoteMd5Data);
}

int ManifestModel::GetSize(const std::string& name) {
    const ManifestInfo* info = mRemoteMd5Data ? mRemoteMd5Data->Find(name) : nullptr;
    // A file that the server does not list counts as 1.
    return info ? info->size : 1;
}

std::string ManifestModel::GetMd5(const std::string& name, const ManifestTable* table) const {
    const ManifestInfo* info = table ? table->Find(name) : nullptr;
    return info ? info->md5 : "";
}

std::string ManifestModel::GetMD5(const std::string& name) {
    const std::string remote = GetMDByRemote(name);
    return remote.empty() ? GetMDByLocal(name) : remote;
}

// Starts from an empty list each time. With a:1, b:2 on the device and a:1, b:3, c:4 on the
// server, b and c are needed. Files that only the device lists are ignored, and if a table is
// missing nothing is needed.
void ManifestModel::Diff() {
    mNeedList.clear();
    mNeedSize = 0;
    if (!mRemoteMd5Data || !mLocalMd5Data) {
        Logger::LogError("data is error mRemoteMd5Data " + TextOf(GetRemote()) + " mLocalMd5Data " +
                         TextOf(GetLocalData()));
    } else {
        for (const auto& [name, remote] : *mRemoteMd5Data) {
            const ManifestInfo* local = mLocalMd5Data->Find(name);
            if (!local || local->md5 != remote.md5) AddDownloadFile(name);
        }
    }
    Logger::Log("getsize " + ToText(mNeedSize));
}

void ManifestModel::AddDownloadFile(const std::string& name) {
    if (Contains(name, "NewManifest") || !IsDownloadFile(name)) return;
    mNeedList.push_back(name);
    mNeedSize += GetSize(name);
}

bool ManifestModel::IsDownloadFile(const std::string& name) {
    return mRemoteMd5Data && mRemoteMd5Data->Contains(name);
}

std::string ManifestModel::GetTotalSizeStr() const {
    // A total of 1536 is shown as 1.50M.
    return fmt::format("资源大小：{:.2f}M", static_cast<float>(mNeedSize) / 1024.0f);
}

void ManifestModel::MarkDownloadList() {
    if (!mLocalMd5Data) return;
    for (const std::string& name : mNeedList)
        mLocalMd5Data->Set(name, {GetSize(name), NoMD5});
}

// Finds entries whose file is neither the packaged one nor on the device, and marks them so that
// the next `Diff` asks for them again. The local table must be loaded.
void ManifestModel::MarkLostFiles(const std::string& packaged) {
    std::optional<ManifestTable> table;
    Load(packaged, table);
    for (const auto& [name, info] : *mLocalMd5Data) {
        if (info.md5 == GetMd5(name, &*table) || IsLocalFile(name)) continue;
        // Files left out of the package on purpose may be absent, so they keep their hash. Only a
        // value changes here and no entry comes or goes, which keeps the loop valid.
        if (!IsDelete(UtilPath::GetDeletePath(name))) mLocalMd5Data->Find(name)->md5 = NoMD5;
    }
}

void ManifestModel::MarkKeptFiles() {
    for (auto& [name, info] : *mLocalMd5Data) {
        // Whatever hash was listed for a downloaded file is dropped, so the file counts as
        // differing from the server's.
        if (IsLocalFile(name)) info.md5 = NoMD5;
    }
}

void ManifestModel::UpdateMD5(const std::string& name, const std::string& md5) {
    ManifestInfo* info = mLocalMd5Data ? mLocalMd5Data->Find(name) : nullptr;
    // Unknown names are neither added nor saved. For a known one the whole manifest is written
    // again.
    if (!info) return;
    info->md5 = md5;
    UpdateDownloadLocalManifest();
}

void ManifestModel::UpdateDownloadLocalManifest() {
    WriteManifestByStr(Serialize(), UtilPath::GetManifestPath(FolderType::PersistentDataPath));
}

// Writes the same three fields an entry that `Load` reads, so the order must match there.
std::string ManifestModel::Serialize() {
    std::string text;
    if (!mLocalMd5Data) return text;
    for (const auto& [name, info] : *mLocalMd5Data) {
        if (!text.empty()) text += ',';
        text += name + "," + info.md5 + "," + ToText(info.size);
    }
    return text;
}

void ManifestModel::WriteManifestByStr(const std::string& text, const std::string& path) {
    UtilFile::WriteFile(MainifestToByte(text), path);
}

std::string ManifestModel::MainifestToString(const Bytes& bytes) {
    return UtilFile::ByteToString(UtilZip::deCompressBytes(bytes, kMaxManifest));
}

Bytes ManifestModel::MainifestToByte(const std::string& text) {
    return UtilZip::compressBytes(UtilFile::StringToByte(text));
}

bool ManifestModel::IsZiped() {
    // An absent key reads as 0 and so as not done. Any positive stored version counts, not just
    // the present one.
    return Cache::Instance().GetInt(ConstCache::IsZip) > 0;
}

void ManifestModel::SaveZip() {
    UtilLog::LogInfo("save zip");
    Cache::Instance().SaveInt(ConstCache::IsZip, BuildSettings::VersionCode);
}

std::string ManifestModel::GetAssetBundleFile(const std::string& path) {
    if (path.empty()) {
        Logger::LogError("error GetAssetBundleFile " + path);
        return {};
    }
    if (UtilPath::IsConfigAndLuaBundle(path)) return UtilPath::LuaAssetBundle;
    // One bundle a folder of the UI, and one a hundred sounds.
    if (path.starts_with("UI/")) return "ui/" + ToLower(Split(path, '/')[1]) + ".vexel3d";
    if (path.starts_with("Audio/")) {
        const int number = ParseInt(UtilFile::GetFileNameWithoutExtention(path)).value_or(0);
        // Sound 250 gives 250 / 100 * 100 = 200, so 200 to 299 share one bundle. Numbers up to
        // 100, and names that are no number, go on to the rules below.
        if (number > 100) return "audio/" + ToText(number / 100 * 100) + ".vexel3d";
    }
    // A finished name such as "ui/shop.vexel3d" gets past the prefixes above, which are
    // case-sensitive, and is returned unchanged.
    if (Contains(path, ".vexel3d")) return path;
    const std::string extension = UtilFile::GetFileExtention(path);
    if (extension.empty()) throw Error("the asset path has no extension: " + path);
    return ToLower(Replace(path, extension, ".vexel3d"));
}

bool ManifestModel::IsDelete(const std::string& path) {
    // The lists must be loaded first, since the lookup itself does not do it.
    DelResModel.Load();
    return DelResModel.IsDelete(path);
}

bool ManifestModel::IsLocalFile(const std::string& name) {
    return UtilFile::IsExistFile(UtilPath::GetLocalPath(name, FolderType::PersistentDataPath));
}

bool ManifestModel::DropLocalFile(const std::string& name) {
    if (!AssetSource::IsSafePath(name) || !IsLocalFile(name)) return false;
    Logger::LogError("the downloaded bundle " + name + " is damaged and removed");
    UtilFile::DeleteFile(UtilPath::GetLocalPath(name, FolderType::PersistentDataPath));
    // The file is already gone here, so a failure to mark it is only reported and the result stays
    // true. Files left out of the package get no mark.
    RunGuarded([&] {
        if (!IsDelete(UtilPath::GetDeletePath(name))) Instance().UpdateMD5(name, NoMD5);
    });
    return true;
}

std::string ManifestModel::GetABPath(const std::string& name) {
    // A downloaded copy takes precedence over the packaged one.
    return UtilPath::GetLocalPath(name, IsLocalFile(name) ? FolderType::PersistentDataPath
                                                          : FolderType::ABStreamingAsset);
}

} // namespace Orvan
