/*
 * Carries the application from start to quit. RunStartup sets up the kernel, the services and the
 * screen, then queues the start tasks, which do the rest over the following frames. FrameUpdate
 * drives scripts, network and tasks, and LateFrameUpdate cleans up at intervals. Two flags steer
 * this: mIsRunning and IsPause gate the frame updates, while GameSettings::IsStarter() holds back
 * cleaning, pausing and the escape key until the start scripts have run.
 */
#include "core/startup/Starter.h"

#include "base/Text.h"
#include "battle/shared/Const.h"
#include "battle/view/quality/QualityMgr.h"
#include "core/CompMonoGC.h"
#include "core/Main.h"
#include "core/ObjectPools.h"
#include "core/SceneRoot.h"
#include "core/content/ManifestModel.h"
#include "core/content/StreamingAssetMgr.h"
#include "core/log/Guard.h"
#include "core/log/UtilLog.h"
#include "core/log/UtilReport.h"
#include "core/modules/ConstApp.h"
#include "core/modules/EventKeys.h"
#include "core/modules/Facade.h"
#include "core/startup/NativePanel.h"
#include "core/startup/StartTasks.h"
#include "core/startup/TaskPackage.h"
#include "core/startup/UpdateTasks.h"
#include "core/util/Util.h"
#include "core/util/UtilClick.h"
#include "engine/EngineLoop.h"
#include "engine/device/Input.h"
#include "engine/device/Screen.h"
#include "io/assets/AssetBundleMgr.h"
#include "io/assets/AssetMgr.h"
#include "io/assets/GameLoader.h"
#include "io/web/HttpManager.h"
#include "platform/GameSettings.h"
#include "platform/UtilPlatform.h"
#include "platform/host/BeaconGame.h"
#include "platform/host/ComPlatform.h"
#include "platform/host/RecordMgr.h"
#include "script/LuaMgr.h"
#include "ui/controls/SpriteMgr.h"

namespace Orvan {

ORVAN_DEFINE(Starter)

void Starter::Describe(TypeInfo& type) {
    type.Field("StarterView", &Starter::StarterView)
        .Field("Tag", &Starter::Tag)
        .Field("IsTestBattle", &Starter::IsTestBattle)
        .Field("IsTestSkill", &Starter::IsTestSkill)
        .Field("MonsterId", &Starter::MonsterId)
        .Field("MonsterLine", &Starter::MonsterLine)
        .Field("MonsterHP", &Starter::MonsterHP)
        .Field("DesignWidth", &Starter::DesignWidth)
        .Field("DesignHeight", &Starter::DesignHeight)
        .Field("FRAME_PER_SECOND", &Starter::FRAME_PER_SECOND)
        .Field("IsRecordAssetBundleList", &Starter::IsRecordAssetBundleList)
        .Field("IsUsedOldAssetBundleList", &Starter::IsUsedOldAssetBundleList)
        .Field("IsTestPool", &Starter::IsTestPool);
}

RoutineHandle Starter::RunCoroutine(Routine routine) {
    return VexelFunction::InvokeStart(*this, std::move(routine));
}

Routine Starter::RunStartup() {
    StartKernel();
    StartServices();
    // The view stays hidden while the resolution changes, and is shown again before the panel is
    // used.
    StarterView->SetActive(false);
    SetDesignContentScale();
    co_await EndOfFrame();

    // The values set on this component are copied to static settings before AddTasks, so the tasks
    // already find them.
    ConstApp::BattleFrame = FRAME_PER_SECOND;
    Const::IS_TEST_BATTLE = IsTestBattle;
    Const::IsTestSkill = IsTestSkill;
    Const::TestMonsterId = MonsterId;
    Const::TestMonsterLine = MonsterLine;
    Const::TestMonsterHp = MonsterHP;
    QualityMgr::IsTestPool = IsTestPool;
    AddComponent<ComPlatform>();
    AddComponent<CrashReporter>();
    StarterView->SetActive(true);
    NativePanel::Instance()->Init();
    HttpManager::Init(*this);
    AddTasks();
    RecordMgr::Add("1.启动游戏");
}

void Starter::StartKernel() {
    // FrameUpdate returns at once until this is set; OnApplicationQuit clears it again.
    mIsRunning = true;
    StreamingAssetMgr::Load("tex_61820_androidzrne.png");
    StreamingAssetMgr::Load("tex_logo_vskd.png");
    Main::OnLoad();
    GameScene& root = Gamer::Scene();
    root.AddComponent<CompNotifyCtrl>();
    root.AddComponent<CompNotifyTouch>();
    root.AddComponent<CompNotifyView>();
    network = root.AddComponent<CompNetwork>();
    root.AddComponent<CompMonoGC>();
}

void Starter::StartServices() {
    Screen::sleepTimeout = Screen::NeverSleep;
    // Must precede the reads of GameSettings below and in AddTasks, such as the channel and the
    // storage type.
    GameSettings::Init();
    GameSettings::ReadSwitch = TaskPackage::GetBoolStr;
    UtilClick::IsTaskRunning = [] { return TaskMgr::Instance().IsRunning(); };
    DelResModel::IsRecordAssetBundleList = IsRecordAssetBundleList;
    DelResModel::IsUsedOldAssetBundleList = IsUsedOldAssetBundleList;
    AddComponent<BeaconGame>();
    RecordMgr::Init(GameSettings::Channel);

    AssetMgr& assets = AssetMgr::Instance();
    assets.Init();
    // AssetMgr reaches the manifest, the web and the coroutines through these hooks, so they are
    // set before a task loads its first asset.
    assets.ActionIsDelete = ManifestModel::IsDelete;
    assets.ActionGetABFile = ManifestModel::GetAssetBundleFile;
    assets.ActionDownload = [](const std::string& name, const std::string& source, const std::string& target,
                               AssetMgr::FinishDownload finish) {
        HttpManager::AsyncDownload(name, source, target, std::move(finish));
    };
    assets.ActionRunRoutine = [self = Ref(this)](Routine routine) {
        return self->StartRoutine(std::move(routine));
    };
    assets.ActionRecordAssetBundle = DelResModel::AddAssetBundleRecord;
    // Static because the resource loader is handed out as a plain pointer, which has to stay valid
    // after this function returns.
    static GameLoader loader;
    Manager::ResourceLoader = &loader;

    ConstApp::Init(0);
    LuaMgr::Instance();
}

// The content tasks come before the script tasks, since TaskLua loads its base script from that
// content. With the Normal tag, bundle storage and IsCopyInFirst, ten tasks are queued; with the
// Normal tag and another storage type, six: package, init and the four for scripts.
void Starter::AddTasks() {
    TaskMgr& tasks = TaskMgr::Instance();
    tasks.Init(this);
    if (Tag == eStarterTag::Normal) tasks.AddTask(std::make_shared<TaskPackage>());
    tasks.AddTask(std::make_shared<TaskInit>());
    if (GameSettings::StorageType == ResourceStorageType::PersistentDataPath_StreamingAsset) {
        tasks.AddTask(std::make_shared<TaskLoadManifest>());
        if (GameSettings::IsCopyInFirst) tasks.AddTask(std::make_shared<TaskZipResource>());
        tasks.AddTask(std::make_shared<TaskDiffManifest>());
        tasks.AddTask(std::make_shared<TaskLoadVexelManifest>());
    }
    tasks.AddTask(std::make_shared<TaskLuaBind>());
    tasks.AddTask(std::make_shared<TaskLua>());
    tasks.AddTask(std::make_shared<TaskFacade>());
    tasks.AddTask(std::make_shared<TaskLuaStarter>());
    tasks.Run();
}

void Starter::FrameUpdate() {
    if (!mIsRunning || IsPause) return;
    RunGuarded([this] {
        if (LuaUpdate) LuaUpdate(); // a slip in it must not stop the rest
    });
    // These calls share one guard, so a failure in an early one skips those after it for this
    // frame; the next frame starts again from the top.
    RunGuarded([this] {
        if (network) network->OnUpdate();
        Main::OnUpdate(EngineTime::DeltaTime());
        UtilReport::Update();
        TaskMgr::Instance().Frame();
        GOMonoPool::Root = SceneRoot::Instance().GetRoot(RootTag::Pool);
        if (GameSettings::IsStarter() && Input::WasReleased(Key::Escape)) {
            ComPlatform::Instance().Quit("UserQuit");
        }
    });
}

void Starter::LateFrameUpdate() {
    Main::OnLateUpdate();
    // A cleaning that falls due while an asset task runs is passed over, not made up for: it waits
    // for the next multiple of its period.
    if (!GameSettings::IsStarter() || AssetMgr::Instance().IsRunningTask()) return;
    const int frame = EngineTime::FrameCount();
    const int period = GameSettings::CheckAllPoolFrame;
    // A period of 0 switches the check off, and testing it first also avoids a modulo by zero.
    // With a period of 300 it runs at frames 300, 600 and so on; IsTestPool asks for it in every
    // frame that gets this far.
    if (IsTestPool || (period != 0 && frame % period == 0)) {
        SpriteMgr::CheckUnusedSprite();
        AssetBundleMgr::Instance().CheckUnuseBundle();
    }
    // GCFrame, like PooGCFrame below, is used as a divisor without a test, so neither may be 0.
    if (frame % GCFrame == 0) {
        HttpManager::Clear();
        ObjectHeap::Collect();
        LuaMgr::Instance().LuaGC();
    }
    if (frame % PooGCFrame == 0) Settings::Check();
}

void Starter::OnApplicationPause(bool paused) {
    // A pause during start-up is ignored, so IsPause stays unset and the tasks keep running.
    if (!GameSettings::IsStarter()) return;
    IsPause = paused;
    _onAppPause(paused);
}

void Starter::_onAppPause(bool paused) {
    try {
        // The start script hears of the pause before the other listeners. If its call throws, the
        // dispatch below is skipped too and the failure is reported.
        if (LuaMgr::Instance().IsLoaded) LuaMgr::Instance().CallFunctionObj("Starter.Pause", paused);
        Facade::Channel(NotifyCtrl).DispatchCSAndLua<bool>(ConstCtrl::OnApplicationPause, paused);
    } catch (const std::exception& failure) {
        Util::ReportError(failure);
    }
}

void Starter::OnApplicationQuit() {
    // Cleared before the scene is disposed of, so that a later FrameUpdate does not touch it.
    mIsRunning = false;
    GameSettings::SetIsStarter(false);
    UtilLog::LogInfo("quit");
    Gamer::Scene().Dispose();
}

void Starter::SetDesignContentScale() {
    if (UtilPlatform::IsIOS()) return;
    const auto [width, height] = Screen::Size();
    // The size is worked out on the first call and kept, so later calls do not scale a screen that
    // has already been scaled.
    if (scaleWidth == 0 && scaleHeight == 0) {
        scaleWidth = Screen::width;
        scaleHeight = Screen::height;
        const auto designWidth = static_cast<float>(DesignWidth),
                   designHeight = static_cast<float>(DesignHeight);
        const float ratio = width / designWidth;
        // Only a fifth of the extra width counts. For a 1280x720 design on a 2560x1280 screen,
        // ratio is 2 and scale 1.2; the aspect of 2 exceeds 1.78, so the result is 1.2 * 2 * 720 =
        // 1728 by 1.2 * 720 = 864.
        const float scale = 1 + (ratio - 1) / 5;
        const float designAspect = designWidth / designHeight, aspect = width / height;
        // A wider screen keeps the scaled design height and gains width; a narrower one keeps the
        // scaled design width and gains height. If the screen has fewer pixels across than the
        // design, or the same aspect, it keeps its own size.
        if (ratio >= 1 && designAspect < aspect) {
            scaleWidth = static_cast<int>(std::floor(scale * aspect * designHeight));
            scaleHeight = static_cast<int>(std::floor(scale * designHeight));
        } else if (ratio >= 1 && designAspect > aspect) {
            scaleHeight = static_cast<int>(std::floor(designWidth / aspect * scale));
            scaleWidth = static_cast<int>(std::floor(scale * designWidth));
        }
    }
    UtilLog::LogInfo(Format("scaleWidth {0} {1} {2} {3} {4}", scaleWidth, scaleHeight,
                            static_cast<float>(scaleWidth) / static_cast<float>(scaleHeight), Screen::width,
                            Screen::height));
    if (scaleWidth <= 0 || scaleHeight <= 0) return;
    // Flips the lowest bit: 1728 becomes 1729, and the next call turns the stored 1729 back into
    // 1728.
    scaleWidth ^= 1; // so that the resolution always changes
    Screen::SetResolution(scaleWidth, scaleHeight, true);
}

} // namespace Orvan
