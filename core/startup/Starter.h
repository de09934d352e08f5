#pragma once

#include "base/Value.h"
#include "core/MonoSingleton.h"
#include "core/modules/VexelFunction.h"
#include "io/net/CompNetwork.h"

namespace Orvan {

// What the game starts for. Only `Normal` asks the version service.
enum class eStarterTag { Normal = 0, PVPBattleEditor = 3, PVEHeroEditor = 4 };

// The game's entry point: the one behaviour of the first scene that everything else is reached from. Brings
// up the kernel and the services, queues the start-up tasks, and runs the main loop.
class Starter : public SingletonBehaviour<Starter> {
    ORVAN_TYPE(Starter, SBehaviour)
    static void Describe(TypeInfo& type);

public:
    static inline bool IsPause = false; // stops the frame updates

    // Set in the scene
    Ref<SceneObject> StarterView; // the start-up panel's object
    eStarterTag Tag = eStarterTag::Normal;
    bool IsTestBattle = false;
    bool IsTestSkill = false;
    int MonsterId = 901010001; // the monster of those tests
    int MonsterLine = 1;
    int MonsterHP = 1000;
    int DesignWidth = 1136;
    int DesignHeight = 640;
    int FRAME_PER_SECOND = 30; // logic frames of battles
    bool IsRecordAssetBundleList = false;
    bool IsUsedOldAssetBundleList = false;
    bool IsTestPool = false; // releases idle sprites and bundles in every frame

    ScriptFunction LuaUpdate; // called first in every frame, if any
    Ref<CompNetwork> network;

    // Runs a routine that ends with the game. When its first step throws, that is logged and the handle is
    // empty.
    RoutineHandle RunCoroutine(Routine routine);

    // Gives large screens a resolution near the design's.
    void SetDesignContentScale();

private:
    static constexpr int GCFrame = 54000;   // frames between two full collections
    static constexpr int PooGCFrame = 9000; // frames between two trims of the pools
    void OnObjectStart() override { StartRoutine(RunStartup()); }
    void OnFrameUpdate() override { FrameUpdate(); }
    void OnLateFrameUpdate() override { LateFrameUpdate(); }
    void OnApplicationPause(bool paused) override;
    void OnApplicationQuit() override;

    Routine RunStartup();
    void StartKernel();
    void StartServices();
    void AddTasks();
    void FrameUpdate();
    void LateFrameUpdate();
    static void _onAppPause(bool paused);

    bool mIsRunning = false;
    int scaleWidth = 0, scaleHeight = 0;
};

} // namespace Orvan
