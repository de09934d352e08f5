#pragma once

#include <optional>
#include <string>
#include <vector>

#include "base/SlotMap.h"
#include "core/Singleton.h"
#include "core/content/DelResModel.h"

namespace Orvan {

// A bundle file as a manifest lists it.
struct ManifestInfo {
    int size = 0;    // KB
    std::string md5; // as `MD5Util` writes it; compared exactly
};

using ManifestTable = SlotMap<std::string, ManifestInfo>; // by bundle file name

// The manifests of the device and of the content server, what differs between them, and the bundle file
// that an asset lies in.
class ManifestModel : public QSingleton<ManifestModel> {
    ORVAN_TYPE(ManifestModel, Object)

public:
    static inline Orvan::DelResModel DelResModel;
    // An entry with it differs from every server's: the next update downloads the bundle.
    static constexpr const char* NoMD5 = "1";

    // Read "name,md5,size,name,..."; a text that breaks off throws `IndexRange` and leaves the entries
    // before. Names that would lead out of the bundle folder are logged and left out.
    void LoadLocal(const std::string& text);
    void LoadRemote(const std::string& text);

    // Null before they are loaded.
    ManifestTable* GetLocalData() { return mLocalMd5Data ? &*mLocalMd5Data : nullptr; }
    ManifestTable* GetRemote() { return mRemoteMd5Data ? &*mRemoteMd5Data : nullptr; }
    int GetSize(const std::string& name); // of the remote entry, 1 without one
    // Empty when the table or the entry is missing.
    std::string GetMd5(const std::string& name, const ManifestTable* table) const;
    std::string GetMDByLocal(const std::string& name) { return GetMd5(name, GetLocalData()); }
    std::string GetMDByRemote(const std::string& name) { return GetMd5(name, GetRemote()); }
    std::string GetMD5(const std::string& name); // the remote one, else the local one

    // Adds what is new or changed on the server to the download list.
    void Diff();
    void AddDownloadFile(const std::string& name);
    bool IsDownloadFile(const std::string& name); // the server has it
    const std::vector<std::string>& GetDownloadList() const { return mNeedList; }
    int GetTotalSize() const { return mNeedSize; } // KB
    std::string GetTotalSizeStr() const;

    // Notes in the local table that nobody knows which version of the files to download is there.
    void MarkDownloadList();
    // The same for downloaded files that have gone from the device. Takes the text of the packaged manifest.
    void MarkLostFiles(const std::string& packaged);
    // The same for all downloaded files: the local table is not the one that they came with.
    void MarkKeptFiles();

    // Changes a local entry and stores the local manifest; ignores unknown names.
    void UpdateMD5(const std::string& name, const std::string& md5);
    void UpdateDownloadLocalManifest();
    std::string Serialize(); // the local table as manifest text

    static void WriteManifestByStr(const std::string& text, const std::string& path);
    static std::string MainifestToString(const Bytes& bytes); // throws `FormatError` for damaged or huge ones
    static Bytes MainifestToByte(const std::string& text);

    // Whether the packaged manifest has been taken over.
    bool IsZiped();
    void SaveZip();

    // The bundle file of an asset path. Throws for a path without an extension.
    static std::string GetAssetBundleFile(const std::string& path);
    // Whether the package leaves it out.
    static bool IsDelete(const std::string& path);
    static bool IsLocalFile(const std::string& name); // downloaded
    static std::string GetABPath(const std::string& name);
    // Removes a downloaded bundle that is damaged; false when there is none. The packaged one serves until
    // the next update; one that the package leaves out is downloaded when it is needed.
    static bool DropLocalFile(const std::string& name);

private:
    static void Load(const std::string& text, std::optional<ManifestTable>& table);

    std::optional<ManifestTable> mLocalMd5Data, mRemoteMd5Data;
    std::vector<std::string> mNeedList;
    int mNeedSize = 0;
};

} // namespace Orvan
