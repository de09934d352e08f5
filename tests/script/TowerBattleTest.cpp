/*
 * Plays tower battles from Lua and checks that clearing, pausing and wrong calls leave the battle
 * usable. The suite shares one engine kernel and one set of scripts: the level chunk defines
 * build, make and tower once, and the tests call these to lay out a map, add entities and start.
 * Time moves on when a test ticks the main loop at 30 frames a second. After each test the battle
 * is cleared, but Lua globals stay, so a test must set anew what it counts.
 */
#include <gmock/gmock.h>

#include "battle/pve/BattleController.h"
#include "battle/pve/BattleProxy.h"
#include "battle/pve/SkillCasts.h"
#include "core/Main.h"
#include "core/Settings.h"
#include "core/modules/Notify.h"
#include "support/ConsoleLog.h"
#include "support/GameScripts.h"
#include "support/UseRows.h"

namespace Orvan {
namespace {

// What the tests' levels have in common: one path along x with a wall at its end.
constexpr const char* kLevel = R"(
    require("Game/Notify")
    U = Orvan.UtilLua
    battle, state = U.GetBattleController(), U.GetBattleProxy()

    function build()
        battle:SetMap(1)
        battle:AddAttackPath(1, 0, 0, 0)
        battle:AddAttackPath(1, 100, 0, 0)
        battle:AddWall(10, {1}, 1)
        battle:AddEndPoint(1, Vec3.New(100, 0, 0), 10)
    end

    function make(id, hp, speed)
        local monster = battle:GetEnemy(id)
        monster:InitHp(hp)
        monster:SetMoveSpeed(speed)
        monster.DefenseType = 1
        return monster
    end

    function tower(active)
        local tower = battle:GetTower(1, 10, 0, 3, 1)
        tower.UniqueId, tower.AttackType, tower.PhysicalAttack = 1, 1, 100
        if active then
            battle:AddActiveSkillByTower(tower, active, 10, 0, 0, 1, 1)
            tower.CurEnergy = tower.MaxEnergy
        end
        battle:AddEntity(tower)
        return tower
    end

    summoned = {}
    Notify.Listen("BattleBossSummon", function(request)
        local monster = make(request.MonsterId, request.HpPercent, 1)
        battle:SetAttackPathForBossSummon(monster, request)
        battle:AddDelayEntity(monster)
        summoned[#summoned + 1] = request.HpPercent
    end))";

// The controller listens to the kernel's channels from its making on, so there is one kernel for all.
class TowerBattleTest : public testing::Test {
protected:
    // The level chunk runs last: it fetches the battle controller and subscribes to notifications
    // as soon as it is loaded, so the kernel and the notification components have to exist by
    // then.
    static void SetUpTestSuite() {
        EngineLoop::Reset();
        Settings::IsStarter = true;
        Main::OnLoad();
        Gamer::Scene().AddComponent<CompNotifyCtrl>();
        Gamer::Scene().AddComponent<CompNotifyView>();
        using namespace Config;
        UseRows<ConfigCfgEffect>("{1:{}}");
        UseRows<ConfigCfgEffectTime>("{1:{}}");
        UseRows<ConfigCfgTarget>(R"({1:{"conTypes":[3,0,1,7,8],"num":1}, 2:{"conTypes":[6],"num":1}})");
        UseRows<ConfigCfgBullet>(R"({1:{"moveSpeed":3000,"firstHurtRate":1}})");
        UseRows<ConfigCfgGate>(R"({1:{"gateFromPos":5,"gateToPos":30,"duration":1,"liveSecs":60}})");
        // The summons come as 2 waves of 3 monsters, and the second wave has 50 percent more
        // health: 100 three times, then 150 three times.
        UseRows<ConfigCfgBossSummonMonster>(
            R"({1:{"monster":5,"num":2,"interval":1,"hpAddPercent":50,"brushNum":3,"brushGap":0.2}})");
        UseRows<ConfigCfgSkill>(R"({
            1:{"name":"summon","type":20,"summonId":1,"target":2,"limitOfReleaseTimes":1,"attackRange":9},
            2:{"name":"gate","type":10,"gateID":1,"target":2,"limitOfReleaseTimes":1,"attackRange":9},
            3:{"name":"aimed","type":2,"skillType":9,"skillTriggerType":7,"castType":1,"damageType":1,
               "target":1,"buttleId":1,"attackRange":30,"waitTime":50,"implementTime":0.5,"maskTime":2},
            4:{"name":"shown","effect":[5,9999,0,5]}})");
        sScripts = std::make_unique<GameScripts>();
        sScripts->Do(kLevel);
    }

    // The scripts go first, while the engine and the objects they refer to still exist; the
    // settings and the kernel follow.
    static void TearDownTestSuite() {
        sScripts.reset();
        Settings::IsStarter = false;
        Gamer::Scene().Dispose();
        EngineLoop::Reset();
    }

    // The battle belongs to the shared kernel, so what one test leaves in it would meet the next.
    void TearDown() override { Do("battle:Clear()"); }

    template <class R = void> static R Do(const std::string& chunk) { return sScripts->Do<R>(chunk); }

    // 30 frames are one second of the game, so 150 frames are five.
    static void Tick(int frames) {
        for (int i = 0; i < frames; ++i)
            Main::OnUpdate(1.0f / 30);
    }

    static std::unique_ptr<GameScripts> sScripts;
    ConsoleLog mLog;
};

std::unique_ptr<GameScripts> TowerBattleTest::sScripts;

TEST_F(TowerBattleTest, ABattleClearedInTheMiddleOfASkillLeavesNothingToTheNext) {
    // The entities are globals so that later chunks can ask what became of them. The callback is
    // due at frame 200, but the battle is cleared at frame 150, so foreign counts calls that
    // leaked into the next battle.
    Do(R"(
        build()
        boss, keeper, walker = make(1, 100000, 0), make(2, 100000, 0), make(3, 100000, 6)
        battle:AddNormalSkill(boss, 1, 1, -1, -1)
        battle:AddNormalSkill(keeper, 2, 1, -1, -1)
        for _, monster in ipairs({boss, keeper}) do battle:SetEnemyData(monster, 0, 1, 0, nil) end
        battle:SetEnemyData(walker, 10, 1, 0, nil)
        mage = tower(3)
        foreign = 0
        battle:RunFrame(200, function() foreign = foreign + 1 end)
        battle:StartBattle())");
    Tick(150);
    EXPECT_THAT(Do<std::vector<int>>("return summoned"), testing::ElementsAre(100, 100, 100, 150, 150, 150));
    // 5 units on foot, a second in the gate, and out of it 30 units from the path's begin.
    EXPECT_GT(Do<float>("return walker.PosCurrent.x"), 30);

    // The player aims; the battle stands still for two seconds.
    const Ref<AttributeEntity> mage = Do<Ref<AttributeEntity>>("return mage");
    // The entity is dereferenced next, so the test has to stop here if it is empty.
    ASSERT_TRUE(mage);
    SkillCasts::OnCastActiveSkill(*mage, {});
    // One of the two seconds passes, so the clearing falls into the pause.
    Tick(30);
    EXPECT_TRUE(Do<bool>("return state.IsPause"));
    Do("battle:Clear()");
    // The 30 frames of the pause are not counted, so it is 150 and not 180.
    EXPECT_EQ(Do<int>("return U.GetLastBattleFrameCount()"), 150);
    // The Lua variables still hold the entities, but clearing has ended the objects behind them.
    EXPECT_TRUE(Do<bool>("return IsNull(mage) and IsNull(boss)"));

    // The ids are the same as before, so any leftover of the first battle would collide here. The
    // table summoned is emptied by hand because clearing does not reach Lua globals.
    Do(R"(
        build()
        summoned = {}
        boss = make(1, 100000, 0)
        battle:AddNormalSkill(boss, 1, 1, -1, -1)
        battle:SetEnemyData(boss, 0, 1, 0, nil)
        battle:StartBattle())");
    EXPECT_FALSE(Do<bool>("return state.IsPause"));
    // 250 frames go past frame 200, where the callback of the old battle would have run.
    Tick(250);
    EXPECT_EQ(Do<int>("return state.Datas.FrameCount"), 250);
    EXPECT_EQ(Do<int>("return foreign"), 0);
    // The skill may be released once per battle, so 6 summons show that this limit started anew.
    // With the boss itself there are 7 monsters.
    EXPECT_EQ(Do<int>("return #summoned"), 6);
    EXPECT_EQ(Do<int>("return battle:GetBrushMonsterNum()"), 7);
    EXPECT_THAT(mLog, testing::IsEmpty());
}

TEST_F(TowerBattleTest, WrongCallsAreScriptErrorsAndTheBattleGoesOn) {
    Do("build() foe = make(1, 100, 6) hero = tower()");
    // Each pair is a call and a part of its error text. Indexes begin at 0, so with one end point
    // index 1 is already out of range. The last call clears the battle and with it hero, so it has
    // to stay last.
    const std::pair<const char*, const char*> kCalls[] = {
        {"battle:SetEnemyData(nil, 0, 1, 0, nil)", "null object"},
        {"battle:SetEnemyData(hero, 0, 1, 0, nil)", "Orvan.AttributeTower is not a Orvan.AttributeEnemy"},
        {"battle:SetMap()", "number) expected, got (Orvan.BattleController)"},
        {"battle:AddNormalSkill(hero, 'x', 1, -1, -1)", "number expected"},
        {"battle:GetEndPointPathIndex(1)", "index 1 of 1"},
        {"state.DamageRecord:GetMonsterKillId(0)", "index 0 of 0"},
        {"battle:Clear() hero:SetHp(1)", "null object"},
    };
    for (const auto& [call, error] : kCalls)
        EXPECT_THAT(sScripts->ErrorOf(call), testing::HasSubstr(error)) << call;

    // The monster sent to path 77 is turned down with nil and does not enter the battle, which
    // leaves one alive after the ticks.
    Do(R"(
        build()
        assert(battle:SetEnemyData(make(1, 100, 6), 0, 77, 0, nil) == nil) -- there is no such path
        battle:SetEnemyData(make(1, 100, 6), 0, 1, 0, nil)
        battle:StartBattle())");
    Tick(10);
    EXPECT_EQ(Do<int>("return battle:GetCurUndeadMonsterNum()"), 1);
}

TEST_F(TowerBattleTest, CollectsWhatASkillShows) {
    // Skill 4 lists the effects 5, 9999, 0 and 5. The two fives give an entry each, though they
    // are equal, while 9999 and 0 give none.
    Do(R"(
        U.ClearSkillResList()
        U.AddSkillResList(4)
        assert(U.GetSkillResCount() == 2 and U.GetSkillRes(0) == U.GetSkillRes(1)))");
    EXPECT_THAT(Do<std::string>("return U.GetSkillRes(0)"), testing::HasSubstr("5"));
}

} // namespace
} // namespace Orvan
