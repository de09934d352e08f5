#pragma once

#include <atomic>
#include <unordered_set>

#include "base/Queue.h"
#include "core/startup/TaskMgr.h"
#include "engine/Routine.h"
#include "io/web/CompDownload.h"

namespace Orvan {

// The tasks that bring the device's bundles up to date before the scripts start, in their order.

// Reads the manifest of what the device holds: the stored one, else the packaged one. Waits for ever without
// any.
class TaskLoadManifest : public TaskBase {
public:
    void OnStart() override;
    bool IsWait() override { return count != 1; }
    void SwitchFinish() { ++count; }

    // Whether the first start's copy of the packaged manifest is still being written.
    static bool IsCopying() { return sCopies > 0; }

private:
    static Routine Load(std::shared_ptr<TaskLoadManifest> self);
    void ReadLocal();

    int count = 0;
    std::atomic<bool> localLoadFinish = false; // raised on the worker thread, when `mIsRead` is set
    bool mIsRead = false;                      // the stored manifest could be read

    static inline std::atomic<int> sCopies = 0;
};

// Copies the packaged bundles to the device, once.
class TaskZipResource : public TaskBase {
public:
    void OnStart() override;
    bool IsWait() override { return mIsWait; }

private:
    static Routine Unpack(std::shared_ptr<TaskZipResource> self);
    static Routine Unpack(std::string name);

    bool mIsWait = false;
};

// Keeps the local manifest stored on the device. The worker writes it.
class ManifestStore : public std::enable_shared_from_this<ManifestStore> {
public:
    bool isChanged = false; // since it was written
    // Has the newest one written, again after a failure. True when that has been done; else ask once more.
    bool Update();

private:
    std::atomic<bool> mIsBusy = false, mHasFailed = false;
};

// Downloads what is new or changed on the content server, with the player's consent.
class TaskDiffManifest : public TaskBase {
public:
    enum class State { Remote, Diff, Download, UpdateManifest, Wait, Finish, CheckLuaBundle };

    bool Run() override;
    bool IsInHurry() const override { return HasNext() && mFailures == 0; }

    void Remote(); // asks for the server's manifest
    void OnRequestFinished(int httpState, const Bytes& bytes);
    void CheckLuaBundle(); // has a damaged script bundle downloaded again
    void Diff();           // also looks which files are right already, whatever the list says
    static Routine Download(std::shared_ptr<TaskDiffManifest> self);
    void DownloadFinish(DownloadInfo& task, const std::string& name);

private:
    void Ask();                           // the player, if there is something to download
    void Accept(const std::string& name); // a verified bundle
    // Gives how many there have been in a row. After many, asks the version service where the server is.
    int CountFailure();
    // Whether a file can be asked for now. All that are under way fail at once when the line breaks.
    bool HasNext() const;
    // Whether more of a failed file is there than before. Where the server begins anew each time, only the
    // first part counts.
    bool HasGrown(const DownloadInfo& task);
    // Asks for a file again, unless the server has another manifest by now.
    void Retry(const std::string& name);

    State state = State::Remote;
    Queue<std::string> mDownloadList;        // still to be asked for
    std::vector<std::string> mFailed;        // those that wait for one look at the server's manifest
    std::unordered_set<std::string> mHalves; // files whose first part has come
    int downloadCount = 0, currentDownload = 0;
    int mUnderWay = 0;        // files
    int mFailures = 0;        // of requests, in a row
    Bytes mServed;            // the server's manifest, as it came
    bool mIsAsking = false;   // the version service, now or a moment ago
    bool mIsOutdated = false; // the server has a newer one: compare again
    const std::shared_ptr<ManifestStore> mStore = std::make_shared<ManifestStore>();
};

// Loads the engine's list of bundles.
class TaskLoadVexelManifest : public TaskBase {
public:
    void OnStart() override;
    bool IsWait() override { return !mIsFinish; }

private:
    bool mIsFinish = false;
};

} // namespace Orvan
