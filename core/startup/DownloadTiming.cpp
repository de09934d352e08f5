/*
 * Works through a list of bundle names on a thread of its own. Run sleeps, takes one name, and
 * hands it to the thread queue, which calls Request, unless the file is already in the persistent
 * data folder. The lock guards the list, which survives a Stop, so a later Start goes on with the
 * names that remain.
 */
#include "core/startup/DownloadTiming.h"

#include "core/SEntity.h"
#include "core/content/ManifestModel.h"
#include "core/util/UtilFile.h"
#include "core/util/UtilPath.h"
#include "io/web/HttpManager.h"
#include "platform/GameSettings.h"

namespace Orvan {

ORVAN_DEFINE(DownloadTiming)

namespace {

bool IsFromBundles() {
    return GameSettings::StorageType == ResourceStorageType::PersistentDataPath_StreamingAsset;
}

} // namespace

void DownloadTiming::Start() {
    if (!IsFromBundles()) return;
    if (!mThread) {
        // The queue outlives the thread: the root entity ends its threads first.
        CompThreadQueue* queue = Gamer::Get<CompThreadQueue>().operator->();
        mThread = Gamer::Get<CompThread>()->AddThread([this, queue](ThreadItem& self) { Run(self, *queue); });
    }
    std::lock_guard guard(mLock);
    if (!mDownloadList) mDownloadList = ManifestModel::DelResModel.GetDeleteList(-1);
    if (!mDownloadList->empty()) mThread->Start();
}

void DownloadTiming::Stop() {
    if (IsFromBundles() && mThread) Gamer::Get<CompThread>()->RemoveThread(std::exchange(mThread, nullptr));
}

void DownloadTiming::Run(ThreadItem& self, CompThreadQueue& queue) {
    while (true) {
        self.Sleep(DownloadInterval);
        std::string name;
        // Checked after the sleep and before Take, so a stop noticed here costs no name.
        if (!self.Running) return;
        if (!Take(name)) break;
        // A file that is already there still uses up its turn: the loop sleeps again before the
        // next name.
        if (UtilFile::IsExistFile(UtilPath::GetLocalPath(name, FolderType::PersistentDataPath))) continue;
        queue.AddThreadQueue(
            name, [](const Value&) {}, Request);
    }
    self.Running = false;
}

bool DownloadTiming::Take(std::string& name) {
    std::lock_guard guard(mLock);
    if (mDownloadList->empty()) return false;
    name = mDownloadList->Dequeue();
    return true;
}

void DownloadTiming::Request(const Value& name) {
    const auto& file = name.Get<std::string>();
    HttpManager::DownloadResByAbname(file, ManifestModel::Instance().GetMDByLocal(file), {}, {}, false);
}

} // namespace Orvan
