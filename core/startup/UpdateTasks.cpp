/*
 * Brings the game's resources up to date: loads the local manifest, unpacks the packaged files,
 * downloads what differs from the server's manifest, then loads the asset manifest. The tasks
 * share ManifestModel, whose local table lists what the device holds and whose remote table lists
 * what the server has. Slow file work goes to a worker thread, while coroutines and callbacks hold
 * their task by shared pointer. TaskDiffManifest is a state machine: asynchronous steps park it in
 * Wait and set the next state when done. Its table changes reach the disk through ManifestStore,
 * which must be called until it returns true.
 */
#include "core/startup/UpdateTasks.h"

#include "base/Json.h"
#include "base/Text.h"
#include "core/SEntity.h"
#include "core/ThreadQueue.h"
#include "core/content/ManifestModel.h"
#include "core/log/Guard.h"
#include "core/log/Logger.h"
#include "core/log/UtilLog.h"
#include "core/log/UtilReport.h"
#include "core/startup/NativePanel.h"
#include "core/startup/Starter.h"
#include "core/util/MD5Util.h"
#include "core/util/Util.h"
#include "core/util/UtilFile.h"
#include "core/util/UtilPath.h"
#include "core/util/UtilZip.h"
#include "engine/assets/WebRequest.h"
#include "io/assets/ManifestMgr.h"
#include "io/web/HttpManager.h"
#include "platform/GameSettings.h"
#include "platform/UtilPlatform.h"
#include "platform/host/RecordMgr.h"

namespace Orvan {
namespace {

constexpr int kManyFailures = 5; // in a row: the server may have moved

using Job = std::function<void()>;

// `end` follows whether the job succeeds or not.
void RunHere(const Job& job, const Job& end) {
    try {
        job();
    } catch (const std::exception& failure) {
        UtilReport::ReportError(failure);
    }
    end();
}

// `end` runs on the worker too, straight after the job, so it may only touch what is made for use
// by two threads.
void RunOnWorker(Job job, Job end) {
    const auto run = [job = std::move(job), end = std::move(end)](const Value&) { RunHere(job, end); };
    Gamer::Get<CompThreadQueue>()->AddThreadQueue({}, run);
}

void ShowPanel(const std::string& text) {
    NativePanel::Instance()->SetVisible(true);
    NativePanel::Instance()->SetText(text);
}

// Whether the server's version is on the device already. Throws when the file can't be read.
bool IsThere(const std::string& name) {
    return !GameSettings::IsTestUpdate && ManifestModel::IsLocalFile(name) &&
           MD5Util::GetFileMD5(UtilPath::GetLocalPath(name, FolderType::PersistentDataPath)) ==
               ManifestModel::Instance().GetMDByRemote(name);
}

// Takes nothing but the content server's address from a new version reply: the start goes on with the rest of
// the first one.
void FollowServer(const std::string& data) {
    const Value reply = Json::Deserialize(data);
    const Value* root = reply.AsTextMap() ? reply.AsTextMap()->Find("UpdateUrl") : nullptr;
    if (root && IsWebAddress(root->ToText())) UtilPath::WebDownloadRoot = root->ToText();
}

} // namespace

void TaskLoadManifest::OnStart() {
    RecordMgr::Add("4.加载比对的manifest");
    Starter::Instance().RunCoroutine(Load(Share(this)));
}

// Runs on the worker except on iOS. mIsRead is set last: empty or unparsable data leaves it false,
// and Load then falls back to the packaged manifest.
void TaskLoadManifest::ReadLocal() {
    const Bytes bytes = UtilFile::ReadFileContent(UtilPath::GetManifestPath(FolderType::PersistentDataPath));
    if (bytes.empty()) return;
    UtilLog::LogInfo("read data " + ToText(bytes.size()));
    ManifestModel::Instance().LoadLocal(ManifestModel::MainifestToString(bytes));
    mIsRead = true;
}

// Prefers the stored manifest and takes the packaged one when there is none or it can't be read.
// If the stored one has been read, the packaged one only serves to mark lost files, so an error in
// fetching it doesn't stop the task.
Routine TaskLoadManifest::Load(std::shared_ptr<TaskLoadManifest> self) {
    ShowPanel("加载资源列表...");
    NativePanel::Instance()->SetProcessVisible(true);
    ManifestModel& model = ManifestModel::Instance();
    const bool isTakenOver = model.IsZiped();
    const std::string target = UtilPath::GetManifestPath(FolderType::PersistentDataPath);
    if (isTakenOver && UtilFile::IsExistFile(target)) {
        const auto finish = [self] { self->localLoadFinish.store(true, std::memory_order_release); };
        const auto read = [self] { self->ReadLocal(); };
        if (UtilPlatform::IsIOS()) {
            RunHere(read, finish);
        } else {
            RunOnWorker(read, finish);
        }
        // The acquire here pairs with the release in `finish`, so mIsRead and the loaded table are
        // visible once the flag is seen.
        while (!self->localLoadFinish.load(std::memory_order_acquire))
            co_await NextFrame();
        if (self->mIsRead && !GameSettings::IsResourceUpdate) {
            self->SwitchFinish();
            co_return;
        }
        if (!self->mIsRead) Logger::LogWarning("the stored manifest is damaged: the packaged one is used");
    }

    const std::string path = UtilPath::GetManifestPath(FolderType::WWWStreamingAsset);
    const std::shared_ptr<WebRequest> request = WebRequest::Get(path);
    co_await request;
    if (self->mIsRead) {
        if (request->GetError().empty())
            RunGuarded([&] { model.MarkLostFiles(ManifestModel::MainifestToString(request->GetBytes())); });
        self->SwitchFinish();
        co_return;
    }
    if (!request->GetError().empty()) {
        Logger::LogError("error " + request->GetError() + " path " + path);
        co_return;
    }
    model.LoadLocal(ManifestModel::MainifestToString(request->GetBytes()));
    model.MarkKeptFiles(); // an earlier list, which has been lost, knew their versions
    if (!isTakenOver) {
        ++sCopies;
        // The text is made here and kept in the job, since the table may change while the worker
        // writes.
        const auto write = [=, text = model.Serialize()] {
            if (!text.empty()) ManifestModel::WriteManifestByStr(text, target);
        };
        RunOnWorker(write, [] { --sCopies; });
        if (!GameSettings::IsCopyInFirst) model.SaveZip(); // else the unpacking ends with it
    }
    self->SwitchFinish();
}

void TaskZipResource::OnStart() {
    mIsWait = !ManifestModel::Instance().IsZiped();
    if (mIsWait) Starter::Instance().RunCoroutine(Unpack(Share(this)));
}

// Names are copied first, so no iterator into the table is held across a co_await. SaveZip comes
// after the last file: if the game ends halfway, the next start finds no mark and unpacks
// everything again.
Routine TaskZipResource::Unpack(std::shared_ptr<TaskZipResource> self) {
    ShowPanel("正在解压中...");
    NativePanel::Instance()->SetProcess(0);
    std::vector<std::string> names;
    for (const auto& [name, info] : *ManifestModel::Instance().GetLocalData())
        names.push_back(name);
    for (std::size_t done = 0; done < names.size();) {
        co_await Unpack(names[done]);
        ++done;
        NativePanel::Instance()->SetProcess(static_cast<float>(done * 100 / names.size()));
    }
    NativePanel::Instance()->SetProcessVisible(false);
    ManifestModel::Instance().SaveZip();
    self->mIsWait = false;
}

Routine TaskZipResource::Unpack(std::string name) {
    const std::shared_ptr<WebRequest> request = WebRequest::Get(UtilPath::GetCompressPath(name));
    co_await request;
    if (!request->GetError().empty()) {
        Logger::LogError("error " + request->GetError());
        co_return;
    }
    const std::string target = UtilPath::GetLocalPath(name, FolderType::PersistentDataPath);
    RunGuarded([&] {
        if (GameSettings::ABIsCompress) {
            UtilFile::CheckDirExistsForFile(target);
            Util7zip::DecompressFileLZMA(request->GetBytes(), target);
        } else {
            UtilFile::WriteFile(request->GetBytes(), target);
        }
    });
}

// Meant to be called again and again; true only when no write is running, none has failed and
// nothing is changed. After a change the first call starts the write and returns false, and a
// later one returns true if it went well. A failed write marks the table as changed again and
// keeps the store busy until RunLater lets the next try begin.
bool ManifestStore::Update() {
    if (mIsBusy) return false;
    if (mHasFailed.exchange(false)) {
        isChanged = mIsBusy = true;
        HttpManager::RunLater([self = shared_from_this()] { self->mIsBusy = false; });
        return false;
    }
    if (!isChanged) return true;
    // Cleared before the table is serialised, so a change made during the write sets it again and
    // leads to another write.
    isChanged = false;
    mIsBusy = true;
    const auto write = [self = shared_from_this(), text = ManifestModel::Instance().Serialize(),
                        path = UtilPath::GetManifestPath(FolderType::PersistentDataPath)] {
        self->mHasFailed = true; // unless the next line returns
        ManifestModel::WriteManifestByStr(text, path);
        self->mHasFailed = false;
    };
    RunOnWorker(write, [self = shared_from_this()] { self->mIsBusy = false; });
    return false;
}

// Goes through Remote, CheckLuaBundle, Diff, Download, UpdateManifest and Finish, at most one
// state per call. An outdated manifest leads from Download back to Remote.
bool TaskDiffManifest::Run() {
    if (!GameSettings::IsResourceUpdate) return true;
    switch (state) {
    case State::Remote:
        RecordMgr::Add("5.比对manifest");
        ShowPanel("比对资源列表...");
        Remote();
        break;
    case State::CheckLuaBundle:
        if (TaskLoadManifest::IsCopying()) break; // the check may write the same file
        CheckLuaBundle();
        Logger::Log("CheckLuaBundle");
        break;
    case State::Diff:
        Diff();
        Logger::Log("Diff");
        break;
    case State::Download:
        state = State::Wait;
        ShowPanel("下载资源...");
        VexelFunction::InvokeStart(Starter::Instance(), Download(Share(this)));
        Logger::Log("Download");
        break;
    case State::UpdateManifest:
        NativePanel::Instance()->SetText("更新资源列表...");
        state = State::Finish;
        break;
    case State::Finish:
        Logger::Log("Finish");
        return true;
    case State::Wait:
        break;
    }
    return false;
}

void TaskDiffManifest::Remote() {
    state = State::Wait;
    HttpManager::RequestHttp(UtilPath::GetManifestPath(FolderType::Remote),
                             [self = Share(this)](int httpState, const Bytes& bytes) {
                                 self->OnRequestFinished(httpState, bytes);
                             });
    Logger::Log("remote");
}

void TaskDiffManifest::OnRequestFinished(int httpState, const Bytes& bytes) {
    try {
        if (httpState == 0 && !bytes.empty()) {
            ManifestModel::Instance().LoadRemote(ManifestModel::MainifestToString(bytes));
            // Kept byte for byte: Retry compares it with a fresh copy to see whether the server
            // has a newer manifest.
            mServed = bytes;
            state = State::CheckLuaBundle;
            mFailures = 0;
            return;
        }
        NativePanel::Instance()->SetText(httpState != 0 ? "网络异常" : "比对文件异常");
    } catch (const std::exception& failure) {
        Util::ReportError(failure);
    }
    HttpManager::RunLater([self = Share(this)] { self->state = State::Remote; }, CountFailure());
}

void TaskDiffManifest::CheckLuaBundle() {
    ManifestModel& model = ManifestModel::Instance();
    const std::string name = UtilPath::LuaAssetBundle;
    const std::string path = UtilPath::GetLocalPath(name, FolderType::PersistentDataPath);
    const std::string md5 = model.GetMD5(name);
    UtilLog::LogInfo("path " + path + " currentmd5 " + md5);
    if (UtilFile::IsExistFile(path)) {
        // A file that differs from the local list gets NoMD5 as its entry, so that Diff doesn't
        // take it for the listed version.
        const std::string found = MD5Util::GetFileMD5(path).value_or("");
        // The mark counts even when it cannot be stored.
        if (found != md5) RunGuarded([&] { model.UpdateMD5(name, ManifestModel::NoMD5); });
        UtilLog::LogInfo("md5 " + found);
    }
    state = State::Diff;
}

void TaskDiffManifest::Diff() {
    ManifestModel& model = ManifestModel::Instance();
    model.Diff();
    if (model.GetDownloadList().empty()) return Ask();
    // The device may have some of them: an update was interrupted, or the list of its files was lost. The
    // worker has the tables to itself meanwhile.
    state = State::Wait;
    CompThreadQueue& worker = *Gamer::Get<CompThreadQueue>();
    const auto look = [&model](const Value& file) {
        const auto& name = file.Get<std::string>();
        if (IsThere(name)) model.GetLocalData()->Set(name, *model.GetRemote()->Find(name));
    };
    for (const std::string& name : model.GetDownloadList())
        worker.AddThreadQueue(name, look);
    const auto finish = [&model, self = Share(this)](const Value&) {
        self->mStore->isChanged = true;
        model.Diff();
        self->Ask();
    };
    // An empty job queued behind the file jobs: its callback counts on them being through, and the
    // second Diff then drops the files found on the device from the list.
    worker.AddThreadQueue(
        {}, [](const Value&) {}, finish);
}

void TaskDiffManifest::Ask() {
    ManifestModel& model = ManifestModel::Instance();
    Logger::Log("ManifestModel.Instance.GetDownloadList().Count " + ToText(model.GetDownloadList().size()));
    // Cleared here and not when the new round starts, so the player's consent lasts through the
    // repeated Remote and Diff.
    const bool isAccepted = std::exchange(mIsOutdated, false); // the player has been asked before
    if (isAccepted || model.GetDownloadList().empty()) {
        state = State::Download;
        return;
    }
    state = State::Wait;
    NativePanel::Instance()->ShowUpdate([self = Share(this)] { self->state = State::Download; });
    NativePanel::Instance()->SetSize(model.GetTotalSizeStr());
}

Routine TaskDiffManifest::Download(std::shared_ptr<TaskDiffManifest> self) {
    ManifestModel& model = ManifestModel::Instance();
    self->currentDownload = 0;
    self->downloadCount = static_cast<int>(model.GetDownloadList().size());
    UtilLog::LogInfo(Format("download Count {0}", self->downloadCount));
    self->mDownloadList.Clear();
    for (const std::string& name : model.GetDownloadList())
        self->mDownloadList.Enqueue(name);
    if (self->downloadCount > 0) NativePanel::Instance()->SetProgressUpdate(0, self->downloadCount);
    // Files get to their places before their entries do, and the game may end in between.
    model.MarkDownloadList();
    self->mStore->isChanged |= self->downloadCount > 0;
    while (!self->mStore->Update())
        co_await NextFrame();
    const auto finish = [self](DownloadInfo& task, const std::string& name) {
        self->DownloadFinish(task, name);
    };
    for (;; co_await NextFrame()) {
        if (self->mIsOutdated) {
            // Files are done, in the list, or still asked for.
            const int known = self->currentDownload + static_cast<int>(self->mDownloadList.size());
            // With 10 files, 6 done and 3 in the list, one is still under way or waiting for its
            // retry: 9 is below 10, so the loop goes on. Only when all are accounted for and the
            // table is saved does a new round start, so no late callback meets a changed list.
            if (known < self->downloadCount || !self->mStore->Update()) continue;
            self->state = State::Remote;
            co_return;
        }
        if (self->HasNext()) {
            const std::string name = self->mDownloadList.Dequeue();
            ++self->mUnderWay;
            HttpManager::DownloadResByAbname(name, model.GetMDByRemote(name), finish, {}, true);
        }
        // Update stands first so that it runs in each pass that gets here and saves finished files
        // during the download; the other way round the table would be written only at the end.
        if (self->mStore->Update() && self->currentDownload >= self->downloadCount) break;
    }
    self->state = State::UpdateManifest;
}

void TaskDiffManifest::DownloadFinish(DownloadInfo& task, const std::string& name) {
    --mUnderWay;
    try {
        if (task.Error.empty()) {
            mFailures = 0;
            Accept(name);
            Logger::Log("download finish url " + WithoutQuery(task.Url));
            return;
        }
    } catch (const std::exception& failure) {
        Util::ReportError(failure);
    }
    const bool hasGrown = HasGrown(task);
    if (hasGrown) mFailures = 0; // the line works
    // Those that broke off together come back one after the other: some get done before the next break.
    const int pause = hasGrown ? 1 + mUnderWay % 3 : CountFailure();
    HttpManager::RunLater([self = Share(this), name] { self->Retry(name); }, pause);
    Logger::Log("task finish fail" + WithoutQuery(task.Url) + " " + task.LocalPath);
}

bool TaskDiffManifest::HasNext() const {
    constexpr int kMost = 2 * Orvan::Download::kMaxDownloading; // so that some wait for their turn
    return !mIsOutdated && !mDownloadList.empty() && mUnderWay < kMost;
}

// Tells a broken transfer that made progress from one that didn't. The first time a file leaves a
// partial file counts; later breaks count only with Status 0 and bytes received, so a file which
// starts over again and again is not taken for progress.
bool TaskDiffManifest::HasGrown(const DownloadInfo& task) {
    if (task.BytesReceived == 0) return false;
    const bool hasGoneOn = task.Status == 0; // from where it had broken off before
    return hasGoneOn ||
           (UtilFile::IsExistFile(task.LocalTempPath()) && mHalves.insert(task.LocalPath).second);
}

// Returns the failures in a row, which callers use as the pause. Failures 1 to 4 just count; from
// the fifth on the version service is asked for a new content address, one question at a time.
int TaskDiffManifest::CountFailure() {
    if (++mFailures >= kManyFailures && !mIsAsking) {
        mIsAsking = true;
        HttpManager::RequestHttp(
            GameSettings::VersionURL(), [self = Share(this)](int httpState, const std::string& data) {
                // Scheduled before FollowServer, which can throw on a broken reply: mIsAsking
                // would otherwise stay set and no further question be asked.
                HttpManager::RunLater([self] { self->mIsAsking = false; }, self->mFailures);
                if (httpState == 0) FollowServer(data);
            });
    }
    return mFailures;
}

// A non-empty mFailed means that the manifest request is under way. Names that fail meanwhile join
// it and go back into the download list together when the reply comes, also when that reply is an
// error.
void TaskDiffManifest::Retry(const std::string& name) {
    mFailed.push_back(name);
    if (mFailed.size() > 1) return; // the manifest is asked for already
    const auto decide = [self = Share(this)](int httpState, const Bytes& bytes) {
        self->mIsOutdated |= httpState == 0 && !bytes.empty() && bytes != self->mServed;
        for (const std::string& failed : std::exchange(self->mFailed, {}))
            self->mDownloadList.Enqueue(failed);
    };
    HttpManager::RequestHttp(UtilPath::GetManifestPath(FolderType::Remote), decide);
}

// The entry is set only now that the file is in its place, and the change is left for the store to
// save. The count rises even without an entry, because the loop in Download waits for it.
void TaskDiffManifest::Accept(const std::string& name) {
    ManifestTable* local = ManifestModel::Instance().GetLocalData();
    const ManifestTable* remote = ManifestModel::Instance().GetRemote();
    const ManifestInfo* info = remote ? remote->Find(name) : nullptr;
    if (local && info) {
        local->Set(name, *info);
        mStore->isChanged = true;
    }
    ++currentDownload;
    Logger::Log("download finish " + ToText(currentDownload));
    if (NativePanel::Instance()) {
        NativePanel::Instance()->SetProgressUpdate(currentDownload, downloadCount);
    } else {
        Logger::LogError("native panel is null");
    }
}

// The callback shares the task, so it may still come after the runner has dropped it.
void TaskLoadVexelManifest::OnStart() {
    RecordMgr::Add("6.加载Vexelmanifest");
    ManifestMgr::Instance().Load([self = Share(this)](Resource*, const Value&) {
        self->mIsFinish = true;
        Logger::Log("finish TaskLoadVexelManifest");
    });
}

} // namespace Orvan
