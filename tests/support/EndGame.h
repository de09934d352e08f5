#pragma once

#include "core/content/ManifestModel.h"
#include "core/startup/StartTasks.h"
#include "core/startup/TaskMgr.h"
#include "core/util/UtilClick.h"
#include "engine/EngineLoop.h"
#include "script/LuaMgr.h"
#include "script/OrvanLua.h"

namespace Orvan {

// Quits the started game and leaves nothing of it, so that the next one starts as in a new process.
inline void EndGame() {
    LuaMgr::Instance().Shutdown();
    EngineLoop::Quit();
    EngineLoop::Reset();
    TaskMgr::Instance().Clear();
    Singletons::DisposeAll();
    ManifestModel::DelResModel = {};
    TaskLua::IsEnd = false;
    OrvanLua::handler = nullptr;
    UtilClick::last = UtilClick::FinishTouchFrame = 0;
}

} // namespace Orvan
