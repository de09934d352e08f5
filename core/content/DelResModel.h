#pragma once

#include <optional>
#include <string>
#include <vector>

#include "base/Queue.h"
#include "base/SlotMap.h"
#include "base/Value.h"

namespace Orvan {

// The lists of what the package leaves out; it is downloaded when it is first needed. The lists are two
// built-in text assets, which the operations for build tools write.
class DelResModel {
public:
    // Reads the lists on the first call. A missing or damaged list throws, and the next call tries again.
    void Load();
    void Serialize(const std::string& json);
    void SerializeGenPath(const std::string& text);

    // Always false on devices other than Android.
    bool IsDelete(const std::string& name) const;

    // What is left out and not on the device yet, as far as the content server has it; at most `limit`
    // names unless that is negative.
    Queue<std::string> GetDeleteList(int limit);

    // The names of the group "download_<id>", or null.
    const std::vector<std::string>* GetDownloadListById(int id) const;
    int GetDownloadListCountById(int id) const;

    // For build tools.
    bool IsFolderDelete(const std::string& path) const; // a path with backslashes
    void AddDownloadPath(const std::string& group, const std::string& path);
    void LoadEditor();
    void GenEditor(const std::vector<std::string>& names);

    // Developers can record which bundles a run loads.
    static inline bool IsRecordAssetBundleList = false;
    static inline bool IsUsedOldAssetBundleList = false; // go on with the stored record
    static constexpr const char* AssetBundleRecordPath = "Assets/Other/assetbundleRecord.txt";
    static inline std::optional<std::vector<std::string>> AssetBundleRecord;

    static void AddAssetBundleRecord(const std::string& name);
    static const std::vector<std::string>& LoadAssetBundleRecord();
    static void SaveAssetBundleRecord();
    static bool IsContainRecord(const std::string& path);
    static void AddAssetBundleRecordByResourcePath(const std::string&) {}

private:
    using Names = SlotMap<std::string, bool>;

    Names mSelfDeleteDic, mFolderDeleteDic, mExtendsDeleteDic;
    SlotMap<std::string, std::vector<std::string>> mExtends; // download groups
    std::vector<std::string> mDeleteFolderList;
    Value mConfigs;
    bool isLoaded = false;
};

} // namespace Orvan
