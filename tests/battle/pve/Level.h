#pragma once

#include <gmock/gmock.h>

#include "battle/pve/BattleController.h"
#include "battle/pve/BattleProxy.h"
#include "battle/pve/entities/AttributeEnemy.h"
#include "battle/pve/views/HeadlessViews.h"
#include "core/Main.h"
#include "core/Settings.h"
#include "core/modules/EventKeys.h"
#include "core/modules/FakeScripts.h"
#include "engine/EngineLoop.h"
#include "platform/GameSettings.h"
#include "support/MakeTower.h"
#include "support/UseRows.h"

namespace Orvan {

// One kernel for all tests: the battle's controller listens to its channels for the whole run.
class BattleKernel : public testing::Environment {
    void SetUp() override {
        EngineLoop::Reset();
        Settings::IsStarter = true;
        Main::OnLoad();
        Gamer::Scene().AddComponent<CompNotifyCtrl>();
        Gamer::Scene().AddComponent<CompNotifyView>();
        UseRows<Config::ConfigCfgEffect>("{1:{}}");
        UseRows<Config::ConfigCfgEffectTime>("{1:{}}");
        UseRows<Config::ConfigCfgSkill>("{1:{}}");
    }

    void TearDown() override {
        Settings::IsStarter = false;
        Gamer::Scene().Dispose();
    }
};

inline testing::Environment* const gKernel = testing::AddGlobalTestEnvironment(new BattleKernel);

// A battle as the scripts build and hear it: one bent path of 8 units, and a wall at its end.
class Level : public testing::Test, protected HeadlessViews {
protected:
    void SetUp() override {
        mScripts.functions["Notify.CtrlCsToLua"] = FakeFunction([this](const ValueList& arguments) {
            mNotice = arguments.back();
            OnNotify(arguments[0].Get<std::int32_t>());
        });
        IBattleViews::Install(this);
    }

    void TearDown() override {
        Battle().Clear();
        State().SetSpeed(1);
        IBattleViews::Install(nullptr);
    }

    static void Tick(int frames = 1) {
        for (int i = 0; i < frames; ++i)
            Main::OnUpdate(1.0f / 32);
    }

    static BattleController& Battle() { return BattleController::Instance(); }
    static BattleProxy& State() { return BattleProxy::Instance(); }

    static void Build(int wallHp) {
        LevelSetup::SetMap(1);
        for (const Vec3 point : {Vec3{0, 0, 0}, Vec3{4, 0, 0}, Vec3{4, 0, 4}})
            LevelSetup::AddAttackPath(1, point.x, point.y, point.z);
        LevelSetup::AddWall(wallHp, {1}, 1);
        LevelSetup::AddEndPoint(1, {4, 0, 4}, wallHp);
    }

    // Takes 80 ticks to the wall.
    static AttributeEnemy& MakeMonster(int hp = 100) {
        auto& monster = Cast<AttributeEnemy>(*LevelSetup::GetEnemy(7));
        monster.SetConsumeLife(4);
        monster.SetMoveSpeed(3);
        monster.InitHp(hp);
        return monster;
    }

    // Enters the field in the first tick.
    static AttributeEnemy& AddMonster(int hp = 100) {
        AttributeEnemy& monster = MakeMonster(hp);
        LevelSetup::SetEnemyData(monster, 0, 1, 0, nullptr);
        return monster;
    }

    virtual void OnNotify(int /*key*/) {}

    Value mNotice; // what came with the last key

private:
    FakeScripts mScripts;
};

} // namespace Orvan
