#pragma once

#include "core/SceneRoot.h"
#include "core/content/ManifestModel.h"
#include "core/startup/StartTasks.h"
#include "core/startup/TaskMgr.h"
#include "core/util/UtilClick.h"
#include "engine/EngineLoop.h"
#include "io/assets/AssetBundleMgr.h"
#include "io/assets/AssetMgr.h"
#include "io/assets/ManifestMgr.h"
#include "script/LuaMgr.h"
#include "ui/ViewMgr.h"

namespace Orvan {

// Quits the started game and leaves nothing of it, so that the next one starts as in a new process.
inline void EndGame() {
    LuaMgr::Instance().Shutdown();
    EngineLoop::Quit();
    EngineLoop::Reset();
    LuaMgr::Instance().Dispose();
    TaskMgr::Instance().Clear();
    AssetMgr::Instance().Dispose();
    AssetBundleMgr::Instance().Dispose();
    ManifestMgr::Instance().Dispose();
    ManifestModel::Instance().Dispose();
    ManifestModel::DelResModel = {};
    SceneRoot::Instance().Dispose();
    ViewMgr::Instance().Dispose();
    TaskLua::IsEnd = false;
    UtilClick::last = UtilClick::FinishTouchFrame = 0;
}

} // namespace Orvan
