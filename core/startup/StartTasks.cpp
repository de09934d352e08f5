/*
 * Brings up the camera, views and touch, then the script VM with its modules, and at last runs the
 * start scripts. Short tasks do their work in OnStart; longer ones start a coroutine on Starter
 * and report through IsWait until a flag changes. The order matters, as the later tasks use the VM
 * and the script handler that TaskLua sets up.
 */
#include "core/startup/StartTasks.h"

#include <filesystem>

#include "base/Text.h"
#include "battle/hud/cast/GuideBattle.h"
#include "battle/view/MainCamera.h"
#include "battle/view/WatchedScreen.h"
#include "battle/view/pve/BattleRender.h"
#include "battle/view/pvp/PVPVexelBridging.h"
#include "core/SEntity.h"
#include "core/SceneRoot.h"
#include "core/ThreadQueue.h"
#include "core/log/OrvanProfiler.h"
#include "core/modules/EventMgr.h"
#include "core/startup/NativePanel.h"
#include "core/startup/Starter.h"
#include "core/util/ConstLayer.h"
#include "core/util/UtilPath.h"
#include "data/ConfigMgr.h"
#include "data/ConfigModule.h"
#include "data/ConfigSkillBulletCurve.h"
#include "data/ConfigSkillRender.h"
#include "data/Tables.h"
#include "engine/Application.h"
#include "engine/EngineTime.h"
#include "io/assets/AssetBundleMgr.h"
#include "io/assets/GameMgr.h"
#include "io/web/HttpManager.h"
#include "platform/GameSettings.h"
#include "platform/UtilPlatform.h"
#include "platform/host/RecordMgr.h"
#include "script/LuaController.h"
#include "script/LuaMediator.h"
#include "script/LuaMgr.h"
#include "script/OrvanLua.h"
#include "ui/ViewMgr.h"
#include "ui/touch/GlobalUITouchMgr.h"
#include "ui/touch/TouchMgr.h"

namespace Orvan {
namespace {

// An update of the application leaves the content behind that was downloaded for the one before:
// "Compress1180500".
void RemoveFormerContent() {
    // The folder and the current name are captured by value, since the queue holds the lambda
    // beyond this call.
    const auto remove = [folder = UtilPath::PersistentDataPath(),
                         current = VexelFunction::CompressVersion()](const Value&) {
        // Collected first and deleted afterwards: whether a directory iterator notices changes
        // made during the walk is unspecified.
        std::vector<std::filesystem::path> former;
        for (const auto& entry : std::filesystem::directory_iterator(folder)) {
            const std::string name = entry.path().filename().string();
            const std::string prefix = VexelFunction::CompressUnVersion();
            // The rest of the name must be a number. If the prefix is "Compress",
            // "Compress1180500" goes unless it is the current one, while "CompressTemp" stays.
            if (name != current && name.starts_with(prefix) && ParseInt(name.substr(prefix.size())))
                former.push_back(entry.path());
        }
        for (const std::filesystem::path& old : former)
            std::filesystem::remove_all(old);
    };
    Gamer::Get<CompThreadQueue>()->AddThreadQueue({}, remove);
}

} // namespace

void TaskInit::OnStart() {
    Starter::Instance().RunCoroutine(Init());
}

Component* TaskInit::Add(const TypeInfo& type) {
    return SceneRoot::Instance().AddComp(type);
}

Routine TaskInit::Init() {
    RecordMgr::Add("3.初始化");
    // Set before the Instance() calls below, so that a behaviour created through this hook lands
    // on the scene's root object.
    SingletonMonoUtil::Add = Add;
    MainCamera::Instance().Init();
    HttpManager::Init(Starter::Instance());
    ViewMgr::Instance().Init();
    // TaskInit does not override IsWait, so nothing in it tells the task manager that the lines
    // below are still to come.
    co_await NextFrame();
    ViewMgr::Instance()._initScreenSize();
    GlobalUITouchMgr::Instance().Init();
    SceneRoot::Instance().AddComp<TouchGestures>(RootTag::Event)->pickLayers = ConstLayer::GesturePickMask;
    TouchMgr::Instance().Init();
    IBattleViews::Install(&BattleRender::Instance());
    IGuideBattle::Install(&GuideBattle::Instance());
    ITutorial::Install(&GuideBattle::Instance());
    BattleScreen::Use(&WatchedScreen::Instance());
    PVPRenderCtrl::SetBridging(&PVPVexelBridging::Instance());
}

void TaskLuaBind::OnStart() {
    Starter::Instance().RunCoroutine(Bind(Share(this)));
}

// The coroutine owns a share of the task, so the flag it writes at the end still exists even if
// the task manager has let go of the task.
Routine TaskLuaBind::Bind(std::shared_ptr<TaskLuaBind> self) {
    co_await LuaMgr::Instance().LoadBind(&Starter::Instance());
    self->mIsWait = false;
}

void TaskLua::OnStart() {
    NativePanel::Instance()->SetText("进行脚本加载...");
    if (GameSettings::StorageType == ResourceStorageType::PersistentDataPath_StreamingAsset) {
        AssetBundleMgr::Instance().AddPreBundle(UtilPath::LuaAssetBundle);
    }
    const auto start = [](Resource* base, const Value&) {
        Res = base;
        Res->Retain();
        // Has to be in place before Load starts the VM, which gets its scripts through it.
        OrvanLua::handler = LoadByte;
        Starter::Instance().RunCoroutine(Load());
    };
    GameMgr::Loader().LoadAsyncAssetByFileType("Libs/Lua/wyrmkit.lua", kScriptFile, start, {});
}

std::optional<Bytes> TaskLua::LoadByte(const std::string& path) {
    // "Game/Starter" becomes "Game/Starter.lua"; a path with ".lua" anywhere in it is used as it
    // is.
    return GameMgr::Loader().LoadBytes(Contains(path, ".lua") ? path : path + ".lua");
}

Routine TaskLua::Load() {
    RecordMgr::Add("7.加载lua和配置");
    ConfigSkillRender::LoadAsync();
    ConfigSkillBulletCurve::LoadAsync();
    if (!UtilPlatform::IsIOS()) Config::ConfigMgr::LoadByThread();
    co_await LuaMgr::Instance().Init(&Starter::Instance());
    // Tells that the VM is ready and no more: the loads of the tables above are started without
    // being awaited.
    IsEnd = true;
}

void TaskFacade::OnStart() {
    RecordMgr::Add("8.加载Facade");
    if (GameSettings::IsNeedFPS) Starter::Instance().AddComponent<OrvanProfiler>();
    NativePanel::Instance()->SetText("进行模块加载...");
    // Makes a mediator and a controller for each configured module, both with its name and folder.
    // Their settings are filled in before RegisterFacade, so whoever looks the item up finds it
    // complete.
    for (const auto& [name, settings] : Config::ConfigMgr::GetModuleConfig().GetCfgItems()) {
        auto* mediator = New<LuaMediator>(name, settings.Folder);
        mediator->Hierarichy = static_cast<CANVAS_TAG>(settings.hierarchy);
        mediator->Config = settings;
        const auto item =
            std::make_shared<FacadeItem>(New<LuaController>(name, "Init", settings.Folder), mediator);
        item->CloseOnLoadLevel = settings.CloseOnLoad;
        item->Name = name;
        Facade::RegisterFacade(item);
    }
}

void TaskLuaStarter::OnStart() {
    RecordMgr::Add("9.启动luastarter");
    NativePanel::Instance()->SetText("进行资格认证...");
    mStart = EngineTime::UnscaledTime();
    LuaMgr::Instance().RequireFile("Game/StarterLoad.lua");
    // From here on Starter::_onAppPause may call into the scripts.
    LuaMgr::Instance().IsLoaded = true;
}

bool TaskLuaStarter::IsWait() {
    constexpr double kPatience = 5; // seconds
    if (LuaMgr::Instance().IsFinish()) return false;
    // The five seconds limit the silence, not the wait: the warning is logged once, the zero in
    // mStart marks it as done, and the task goes on waiting.
    if (mStart > 0 && EngineTime::UnscaledTime() - mStart > kPatience) {
        mStart = 0;
        Logger::LogWarning("start-up goes on when a script calls Orvan.UtilLua.FinishRequire");
    }
    return true;
}

void TaskLuaStarter::OnEnd() {
    LuaMgr::Instance().RequireFile("Game/Starter.lua");
    LuaMgr::Instance().CallFunctionObj("Starter.Init", static_cast<int>(Starter::Instance().Tag));
    EventMgr::Instance().Init();
    // Opens what Starter holds back until now: pause handling, the escape key and the periodic
    // cleaning. It comes after Starter.Init, so a pause does not reach scripts that have not been
    // set up.
    GameSettings::SetIsStarter(true);
    RemoveFormerContent();
}

} // namespace Orvan
