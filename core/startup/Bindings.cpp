/*
 * Gives scripts a set of functions under "Orvan.UtilLua": the starter's update function, the
 * running state of tasks, download timing, the native panel and the profiler. The functions are
 * thin and pass the call on to the objects that do the work. StartTask and EndTask must be called
 * in pairs, since each moves the count of click locks by one.
 */
#include "script/runtime/Binder.h"

#include "core/log/OrvanProfiler.h"
#include "core/log/UtilLog.h"
#include "core/modules/EventMgr.h"
#include "core/startup/DownloadTiming.h"
#include "core/startup/NativePanel.h"
#include "core/startup/Starter.h"
#include "core/startup/TaskMgr.h"
#include "core/util/UtilClick.h"
#include "platform/UtilPlatform.h"

namespace Orvan::Script {
namespace {

// While scripts run a task of their own, clicks are locked.
void StartTask() {
    TaskMgr::Instance().SetRunning(true);
    EventMgr::Instance().SetEnable(false);
}

void EndTask() {
    TaskMgr::Instance().SetRunning(false);
    // The touch frame is marked while the lock is still held, before clicks can become valid
    // again.
    UtilClick::SetFinishTouchFrame();
    EventMgr::Instance().SetEnable(true);
}

void ClearTasks() {
    TaskMgr::Instance().Clear();
}

void StartDownloadTiming() {
    UtilLog::LogInfo("StartDownloadTiming");
    // On iOS the call is logged, but the timing isn't started.
    if (!UtilPlatform::IsIOS()) DownloadTiming::Instance().Start();
}

void StopDownloadTiming() {
    UtilLog::LogInfo("StopDownloadTiming");
    if (!UtilPlatform::IsIOS()) DownloadTiming::Instance().Stop();
}

void HideNativeView() {
    if (const Ref<NativePanel> panel = NativePanel::Instance()) panel->Hide();
}

// AddLuaTime replaces the update function set before; it doesn't collect several. StopTask and
// ClearAllTask are two names for the same call.
const Binding kStartup("Orvan.UtilLua", [](const Module& util) {
    util.bind<[](const ScriptFunction& update) { Starter::Instance().LuaUpdate = update; }>("AddLuaTime")
        .members<&StartTask, &EndTask>()
        .bind<[] { return TaskMgr::Instance().IsRunning(); }>("IsRunningTask")
        .bind<&ClearTasks>("StopTask")
        .bind<&ClearTasks>("ClearAllTask")
        .members<&StartDownloadTiming, &StopDownloadTiming, &HideNativeView>()
        .bind<[] { Starter::Instance().AddComponent<OrvanProfiler>(); }>("AddSeeFrame"); // at most one
});

} // namespace
} // namespace Orvan::Script
