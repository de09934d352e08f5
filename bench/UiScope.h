/*
 * Builds the surroundings that the UI needs for as long as the object lives, and clears them
 * afterwards, so that one benchmark leaves nothing for the next. Settings and script handler come
 * before the kernel's services, and the view manager comes last.
 */
#pragma once

#include "core/Main.h"
#include "core/modules/Notify.h"
#include "engine/EngineLoop.h"
#include "platform/GameSettings.h"
#include "script/OrvanLua.h"
#include "script/runtime/ScriptState.h"
#include "ui/ViewMgr.h"

namespace Orvan {

// The UI's part of the scene, with scripts that do nothing.
class UiScope {
public:
    UiScope() {
        EngineLoop::Reset();
        GameSettings::Init();
        GameSettings::SetIsStarter(true);
        OrvanLua::handler = [](const std::string&) { return Bytes(); };
        Main::OnLoad();
        Gamer::Scene().AddComponent<CompNotifyCtrl>();
        Gamer::Scene().AddComponent<CompNotifyView>();
        Gamer::Scene().AddComponent<CompNotifyTouch>();
        ViewMgr::Instance().Init();
    }

    ~UiScope() {
        EngineLoop::Reset();
        GameSettings::SetIsStarter(false);
        Gamer::Scene().Dispose();
        Singletons::DisposeAll();
        OrvanLua::handler = nullptr;
    }

private:
    // As a member it is made before the constructor's body and ends after the destructor's, so it
    // outlasts the whole teardown.
    Script::State mScripts;
};

} // namespace Orvan
