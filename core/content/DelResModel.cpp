/*
 * Holds the lists of files left out of the package and tells which names are on them and which
 * still have to be fetched. `Load` turns two texts into three name sets, the download groups and
 * the folder list, which the lookups then read. Build tools work on the parsed tree in `mConfigs`
 * instead: `LoadEditor` first, then `AddDownloadPath`, then `GenEditor` to write both texts. The
 * static record of bundle names is separate and shares nothing with these lists.
 */
#include "core/content/DelResModel.h"

#include <algorithm>

#include "base/Json.h"
#include "base/Text.h"
#include "core/content/ManifestModel.h"
#include "core/log/Logger.h"
#include "core/modules/VexelFunction.h"
#include "core/util/UtilFile.h"
#include "core/util/UtilPath.h"
#include "engine/assets/BuiltinResources.h"

namespace Orvan {
namespace {

constexpr const char* kResource = "deleteTxt/deleteResource";
constexpr const char* kGenPath = "deleteTxt/deleteGenPath";

std::string LoadText(const std::string& path) {
    EngineObject* asset = BuiltinResources::Load(path);
    const auto* text = As<TextAsset>(asset);
    if (!text) throw NullReference("there is no text " + path);
    std::string result = text->Text();
    BuiltinResources::Release(asset);
    return result;
}

std::string EditorFile(const char* path) {
    return Application::dataFolder + "/Scene/Resources/" + path + ".txt";
}

// True for `{}` and `{ }`, with or without blanks around them, and false once anything stands
// between the braces.
bool IsEmptyObject(std::string_view json) {
    const std::string_view text = Trim(json);
    return text.starts_with('{') && Trim(text.substr(1)) == "}";
}

// The texts of a list; none for any other value.
std::vector<std::string> TextsOf(const Value* value) {
    std::vector<std::string> texts;
    if (const ValueList* list = value ? value->AsList() : nullptr) {
        for (const Value& item : *list)
            texts.push_back(item.ToText());
    }
    return texts;
}

} // namespace

void DelResModel::Load() {
    if (isLoaded) return;
    // Both texts are read before either is parsed, because `Serialize` already sets `isLoaded`. If
    // the second is missing, the flag is still false and a later call can try again.
    const std::string resource = LoadText(kResource), genPath = LoadText(kGenPath);
    Serialize(resource);
    SerializeGenPath(genPath);
}

void DelResModel::Serialize(const std::string& json) {
    Value configs = Json::Deserialize(json);
    // Swaps in an empty map, so that a list without entries passes the check below.
    if (IsEmptyObject(json)) configs = Value::NewTextMap(); // reads as none
    const TextMap* map = configs.AsTextMap();
    if (!map) throw FormatError("the deletion list is not a JSON object");
    // The members change only from here on, so a text that fails to parse leaves the former lists
    // in place.
    mConfigs = configs;
    mSelfDeleteDic.Clear();
    mExtends.Clear();
    mExtendsDeleteDic.Clear();
    for (const std::string& name : TextsOf(map->Find("path")))
        mSelfDeleteDic.Set(name, true);
    mDeleteFolderList = TextsOf(map->Find("folder"));
    const Value* download = map->Find("download");
    if (const TextMap* groups = download ? download->AsTextMap() : nullptr) {
        // Each name goes into its group, for the lookup by id, and into one flat set, where
        // `IsDelete` finds it without knowing the group.
        for (const auto& [group, names] : *groups) {
            for (const std::string& name : mExtends.Set(group, TextsOf(&names)))
                mExtendsDeleteDic.Set(name, true);
        }
    }
    isLoaded = true;
}

void DelResModel::SerializeGenPath(const std::string& text) {
    mFolderDeleteDic.Clear();
    for (const std::string& name : Split(text, ','))
        mFolderDeleteDic.Set(name, true);
}

// Does not load the lists itself: before `Load` the sets are empty and the answer is false. Names
// must match as a whole.
bool DelResModel::IsDelete(const std::string& name) const {
    if (VexelFunction::RunPlatform() != GamePlatform::Android) return false;
    return mSelfDeleteDic.Contains(name) || mFolderDeleteDic.Contains(name) ||
           mExtendsDeleteDic.Contains(name);
}

Queue<std::string> DelResModel::GetDeleteList(int limit) {
    Load();
    Queue<std::string> result;
    // The sets are read in this order, so a small limit favours the names under "path", then the
    // generated ones, then the download groups.
    for (const Names* names : {&mSelfDeleteDic, &mFolderDeleteDic, &mExtendsDeleteDic}) {
        for (const auto& [name, deleted] : *names) {
            // Checked before a name is added: a limit of 2 returns once two are queued, and 0
            // returns an empty queue.
            if (limit >= 0 && result.size() >= static_cast<std::size_t>(limit)) return result;
            // Without a server manifest `IsDownloadFile` is false for every name, and the queue
            // stays empty.
            if (ManifestModel::Instance().IsDownloadFile(name) && !ManifestModel::IsLocalFile(name)) {
                result.Enqueue(name);
            }
        }
    }
    return result;
}

// Id 3 looks up "download_3". The pointer is good until the next `Serialize`, which clears the
// groups.
const std::vector<std::string>* DelResModel::GetDownloadListById(int id) const {
    return mExtends.Find("download_" + ToText(id));
}

int DelResModel::GetDownloadListCountById(int id) const {
    const std::vector<std::string>* names = GetDownloadListById(id);
    return names ? static_cast<int>(names->size()) : 0;
}

// The backslashes on both sides make a folder match whole: "Icons" matches `Assets\Icons\a.png`
// but not `Assets\MyIcons\a.png`.
bool DelResModel::IsFolderDelete(const std::string& path) const {
    return std::any_of(mDeleteFolderList.begin(), mDeleteFolderList.end(),
                       [&](const std::string& folder) { return Contains(path, "\\" + folder + "\\"); });
}

// Changes only `mConfigs`; the groups that `GetDownloadListById` reads stay as they were. Does
// nothing unless "download" is a map, which `LoadEditor` sees to.
void DelResModel::AddDownloadPath(const std::string& group, const std::string& path) {
    const TextMap* map = mConfigs.AsTextMap();
    const Value* download = map ? map->Find("download") : nullptr;
    const auto* groups = download ? download->If<Value::Texts>() : nullptr;
    if (!groups || !*groups) return;
    // Creates the group when it is new; the next line then makes it a list.
    Value& names = (**groups)[group];
    if (!names.AsList()) names = Value::NewList();
    const Value::List& list = names.Get<Value::List>();
    if (std::find(list->begin(), list->end(), Value(path)) == list->end()) list->push_back(path);
}

void DelResModel::LoadEditor() {
    Serialize(UtilFile::ReadFile(EditorFile(kResource)));
    // The download groups start empty, to be filled anew by `AddDownloadPath`. The name sets still
    // hold what the file listed.
    mConfigs.Get<Value::Texts>()->Set("download", Value::NewTextMap());
}

void DelResModel::GenEditor(const std::vector<std::string>& names) {
    UtilFile::WriteFile(Json::Serialize(mConfigs), EditorFile(kResource));
    std::string text;
    for (const std::string& name : names)
        text += name + ",";
    Logger::Log(text);
    // Cuts the commas at both ends: for "a,b," the first other character is at 0 and the last at
    // 2, which leaves the 3 characters "a,b". Without names the text is empty.
    const std::size_t first = text.find_first_not_of(',');
    text = first == text.npos ? "" : text.substr(first, text.find_last_not_of(',') + 1 - first);
    UtilFile::WriteFile(text, EditorFile(kGenPath));
}

void DelResModel::AddAssetBundleRecord(const std::string& name) {
    if (!IsRecordAssetBundleList) return;
    // Applies to the first name of a run only, as the record exists afterwards.
    if (!AssetBundleRecord && IsUsedOldAssetBundleList) {
        Logger::LogError("load assetbundle list");
        LoadAssetBundleRecord();
    }
    if (!AssetBundleRecord) AssetBundleRecord.emplace();
    std::vector<std::string>& record = *AssetBundleRecord;
    if (std::find(record.begin(), record.end(), name) == record.end()) record.push_back(name);
}

const std::vector<std::string>& DelResModel::LoadAssetBundleRecord() {
    // The record exists from here on, empty when there is no file. Names recorded before this call
    // are dropped.
    AssetBundleRecord.emplace();
    if (UtilFile::IsExistFile(AssetBundleRecordPath)) {
        const Value stored = Json::Deserialize(UtilFile::ReadFile(AssetBundleRecordPath));
        AssetBundleRecord = TextsOf(&stored);
    }
    Logger::LogError("record " + ToText(AssetBundleRecord->size()));
    return *AssetBundleRecord;
}

void DelResModel::SaveAssetBundleRecord() {
    // Without a record the stored file is left alone instead of being overwritten with an empty
    // one.
    if (!IsRecordAssetBundleList || !AssetBundleRecord) return;
    UtilFile::WriteFile(Json::Serialize(ToValue(*AssetBundleRecord)), AssetBundleRecordPath);
}

bool DelResModel::IsContainRecord(const std::string& path) {
    if (!AssetBundleRecord) return false;
    const std::string plain = Replace(path, "\\", "/");
    return std::any_of(AssetBundleRecord->begin(), AssetBundleRecord->end(),
                       [&](const std::string& name) { return Contains(plain, name); });
}

} // namespace Orvan
