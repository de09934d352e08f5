/*
 * Gives scripts the functions that steer start-up: a task mark with a click lock, the frame
 * profiler, the native panel and download timing. At static initialisation Bind goes into a slot
 * of Bindings; when it is called with a script module, it registers plain functions and small
 * lambdas there, which pass the work on to the singletons. StartTask and EndTask belong together,
 * since the first turns events off and the second turns them on again.
 */
#include "core/EventMgr.h"
#include "core/OrvanProfiler.h"
#include "core/UtilClick.h"
#include "core/UtilLog.h"
#include "core/startup/DownloadTiming.h"
#include "core/startup/NativePanel.h"
#include "core/startup/Starter.h"
#include "core/startup/TaskMgr.h"
#include "platform/UtilPlatform.h"
#include "script/bindings/Bindings.h"

namespace Orvan {
namespace {

// Scripts mark what they load in steps as tasks: clicks are locked meanwhile.
void StartTask() {
    TaskMgr::Instance().SetRunning(true);
    EventMgr::Instance().SetEnable(false);
}

// The finish frame is noted while events are still off, so it is set before the first click can
// come through.
void EndTask() {
    TaskMgr::Instance().SetRunning(false);
    UtilClick::SetFinishTouchFrame();
    EventMgr::Instance().SetEnable(true);
}

void StopTask() {
    TaskMgr::Instance().Clear();
}

void AddSeeFrame() {
    const SceneObject& start = Starter::Instance().GetSceneObject();
    if (!start.GetComponent<OrvanProfiler>()) Starter::Instance().AddComponent<OrvanProfiler>();
}

void StartDownloadTiming() {
    UtilLog::LogInfo("StartDownloadTiming");
    if (!UtilPlatform::IsIOS()) DownloadTiming::Instance().Start();
}

void StopDownloadTiming() {
    UtilLog::LogInfo("StopDownloadTiming");
    if (!UtilPlatform::IsIOS()) DownloadTiming::Instance().Stop();
}

void Bind(const Script::Module& module) {
    Script::Module(module)
        .bind<&StartTask>("StartTask")
        .bind<&EndTask>("EndTask")
        .bind<[] { return TaskMgr::Instance().IsRunning(); }>("IsRunningTask")
        .bind<&StopTask>("StopTask")
        .bind<&StopTask>("ClearAllTask")
        .bind<[](const ScriptFunction& update) { Starter::Instance().LuaUpdate = update; }>("AddLuaTime")
        .bind<&AddSeeFrame>("AddSeeFrame")
        .bind<[] {
            if (NativePanel::Instance()) NativePanel::Instance()->Hide();
        }>("HideNativeView")
        .bind<&StartDownloadTiming>("StartDownloadTiming")
        .bind<&StopDownloadTiming>("StopDownloadTiming");
}

const bool sInstalled = (Bindings::UtilStartup = Bind, true);

} // namespace
} // namespace Orvan
