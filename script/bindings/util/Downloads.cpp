#include "base/Queue.h"
#include "core/content/ManifestModel.h"
#include "core/util/UtilFile.h"
#include "core/util/UtilPath.h"
#include "engine/EngineLoop.h"
#include "engine/device/Console.h"
#include "io/assets/GameMgr.h"
#include "io/web/HttpManager.h"
#include "platform/GameSettings.h"
#include "platform/host/ComPlatform.h"
#include "script/LuaMgr.h"
#include "script/UtilLua.h"
#include "script/runtime/Binder.h"

namespace Orvan::Script {
namespace {

using UtilLua = UtilLua;

bool IsDownloadable() {
    return GameSettings::StorageType == ResourceStorageType::PersistentDataPath_StreamingAsset;
}

int CountDeferred() {
    return static_cast<int>(ManifestModel::DelResModel.GetDeleteList(-1).size());
}

int GetDeleteListCount() {
    return IsDownloadable() ? CountDeferred() : 100;
}

int GetOtherResourceSize() {
    return IsDownloadable() ? 500 * CountDeferred() : 2000;
}

// The progress of one run, shared with downloads that outlast it.
struct Run {
    ScriptFunction finish, refresh;
    Queue<std::string> waiting{};
    int count = 0, current = 0, speed = 0; // files; files a second
    float seconds = 0;

    void Measure() {
        seconds += EngineTime::DeltaTime();
        if (const int whole = static_cast<int>(seconds)) speed = current / whole;
    }

    void Refresh() { refresh(current, count, speed); }

    void End() {
        UtilLua::IsDownloading = false;
        finish(1);
    }
};

using RunPtr = std::shared_ptr<Run>;

void Fetch(const RunPtr& run, const std::string& name) {
    const auto count = [run] {
        ++run->current;
        run->Refresh();
    };
    if (ManifestModel::IsLocalFile(name)) return count(); // somebody else has fetched it meanwhile
    const auto finish = [run, count](DownloadInfo& info, const std::string& bundle) {
        if (info.Error.empty()) return count();
        UtilFile::DeleteFile(UtilPath::GetLocalPath(bundle, FolderType::PersistentDataPath));
        Console::Info("DownloadOtherResource error url " + WithoutQuery(info.Url));
        HttpManager::RunLater([run, bundle] { run->waiting.Enqueue(bundle); });
    };
    HttpManager::DownloadResByAbname(name, ManifestModel::Instance().GetMDByLocal(name), finish, {}, false);
}

// Fetches what the package left out, one more file in each frame. The last 20 may come later.
Routine DownloadOtherRes(RunPtr run) {
    constexpr int kMayBeMissing = 20;
    run->waiting = ManifestModel::DelResModel.GetDeleteList(-1);
    run->count = static_cast<int>(run->waiting.size());
    UtilLua::IsDownloading = true;
    do {
        co_await NextFrame();
        if (run->waiting.empty()) continue;
        run->Measure();
        Fetch(run, run->waiting.Dequeue());
    } while (run->current + kMayBeMissing < run->count);
    run->End();
}

// Looks the same to the scripts where nothing can be downloaded.
Routine DownloadOtherResTest(RunPtr run) {
    for (run->count = GetOtherResourceSize(); run->current < run->count; co_await NextFrame()) {
        UtilLua::IsDownloading = true;
        run->current += 10;
        run->speed += 10;
        run->Measure();
        run->Refresh();
    }
    run->End();
}

RoutineHandle sRun, sTest;

void StopDownload(const ScriptFunction&, const ScriptFunction&) {
    LuaMgr::Instance().Root().StopRoutine(sRun);
}

void DownloadOtherResource(const ScriptFunction& finish, const ScriptFunction& refresh) {
    Behaviour& root = LuaMgr::Instance().Root();
    const bool isReal = IsDownloadable();
    RoutineHandle& handle = isReal ? sRun : sTest;
    root.StopRoutine(handle);
    const auto run = std::make_shared<Run>(Run{finish, refresh});
    handle = root.StartRoutine(isReal ? DownloadOtherRes(run) : DownloadOtherResTest(run));
}

// The bundles of a pack; null when there is none.
const std::vector<std::string>* PackOf(int id) {
    if (IsDownloadable()) ManifestModel::DelResModel.Load(); // perhaps nobody has needed the lists yet
    return ManifestModel::DelResModel.GetDownloadListById(id);
}

int GetDownloadSize(int id) {
    int size = 0;
    if (const std::vector<std::string>* names = PackOf(id)) {
        for (const std::string& name : *names)
            size += ManifestModel::Instance().GetSize(name);
    }
    return size;
}

// Fetches a group of files at once. `fun` gets whether all have come, at the first failure or at the end.
void Download(int id, const ScriptFunction& fun, const ScriptFunction& refresh) {
    const std::vector<std::string>* pack = PackOf(id);
    if (!pack || pack->empty()) {
        fun(id, 1);
        return;
    }
    const std::vector<std::string> names = *pack;
    const auto run = std::make_shared<Run>(Run{fun, refresh});
    run->count = static_cast<int>(names.size());
    const auto count = [run, id] {
        run->refresh(id, ++run->current, run->count);
        if (run->current == run->count) std::exchange(run->finish, {})(id, 1);
    };
    const auto finish = [run, id, count](DownloadInfo& info, const std::string&) {
        if (info.Error.empty()) return count();
        std::exchange(run->finish, {})(id, 0);
    };
    for (const std::string& name : names) {
        if (ManifestModel::IsLocalFile(name)) { // a failed download would delete it
            HttpManager::RunLater(count, 0);
        } else {
            HttpManager::DownloadResByAbname(name, ManifestModel::Instance().GetMDByLocal(name), finish, {},
                                             false);
        }
    }
}

// The next start finds no list of bundles, and compares everything anew.
void RepairUpdate() {
    UtilFile::DeleteFile(UtilPath::GetManifestPath(FolderType::PersistentDataPath));
    ComPlatform::Instance().Restart(0);
}

const Binding kDownloads("Orvan.UtilLua", [](const Module& util) {
    constexpr auto nothing = [] {};
    util.members<&GetOtherResourceSize, &GetDeleteListCount, &DownloadOtherResource>()
        .bind<&StopDownload>("StopDownLoadOtherResource")
        .members<&GetDownloadSize, &Download, &RepairUpdate>()
        .bind<[](const std::string& path) { GameMgr::Loader().ReleaseScene(path); }>("ReleaseScene")
        .bind<[](const std::string& path) { return path; }>("GetNewRolePath")
        // The game does these by itself.
        .bind<nothing>("CheckPool")
        .bind<nothing>("UnloadUnusedAssets")
        .bind<nothing>("CheckGC")
        .bind<nothing>("SetAsyncLoadBundle")
        .bind<nothing>("SetSyncLoadBundle");
});

} // namespace
} // namespace Orvan::Script
