/*
 * Plays whole battles with the views attached and checks that watching has no influence on the
 * rules and leaves nothing behind. SetUp supplies the skills, bullets and models, Start builds the
 * level and begins it, and Frames moves scene and logic forward together. The tests compare the
 * leftovers of two battles, the course of a battle with and without views, and the level's clock
 * around a cleared hero fight, and they press a button of the developers' panel.
 */
#include "WatchedLevel.h"

#include "base/Random.h"
#include "battle/pve/BattleSkills.h"
#include "battle/pve/LevelSetup.h"
#include "battle/pve/views/IBattleViews.h"
#include "battle/pvp/PVPController.h"
#include "battle/view/pve/PVERun.h"
#include "engine/scene/Tween.h"
#include "platform/GameSettings.h"
#include "support/ClickGui.h"

namespace Orvan {
namespace {

// Two towers against ten monsters, with bullets and explosions.
class WatchedBattleTest : public WatchedLevel {
protected:
    void SetUp() override {
        WatchedLevel::SetUp();
        UseRows<Config::ConfigCfgSkill>(R"({
            1:{"type":2,"skillType":1,"damageType":1,"buttleId":1,"target":1,"attackRange":10,
               "waitTime":0.3,"implementTime":0.3},
            2:{"type":2,"skillType":1,"damageType":1,"buttleId":2,"target":1,"attackRange":8,
               "waitTime":0.5,"implementTime":0.5}})");
        UseRows<Config::ConfigCfgTarget>(
            R"({1:{"conTypes":[3,0,1,7,8],"num":1}, 2:{"conTypes":[3,0,1],"num":-1}})");
        UseRows<Config::ConfigCfgBullet>(R"({
            1:{"res":1,"moveSpeed":30,"firstHurtRate":1},
            2:{"res":1,"moveSpeed":20,"firstHurtRate":1,"isAOE":1,"targetType":1,"explodeTarget":2,
               "aoeRangeType":1,"aoeRangeWidth":2,"effect":[1]}})");
        UseRows<Config::ConfigCfgEffect>(R"({1:{"res":1,"type":5}})");
        UseRows<Config::ConfigCfgEffectTime>(R"({1:{"time":0.5}})");
        // Without points of their own: shots start and end where they do in a battle that nobody watches.
        for (const char* path : {"tower", "monster", "Battle/Bullet/1.prefab", "Battle/Effect/1.prefab",
                                 "Battle/Pendant/EmptyFlag.prefab"})
            mLoader.AddTemplate(path, R"({"name": "model", "children": [{"name": "turn",
                "components": [{"type": "Orvan.Animator", "clips": ["run"], "lengths": [1]}]}]})");
        GameSettings::IsShowBattleText = 0;
    }

    void TearDown() override {
        // Static, so it is set back for the tests of other classes.
        GameSettings::IsShowBattleText = 1;
        WatchedLevel::TearDown();
    }

    // Builds map, paths, wall and end point before the units that depend on them, and starts the
    // battle last. The monsters have 60, 70 and so on up to 150 hit points and come one after
    // another, by the 10 * i: a frame after the start only the first is there.
    static void Start() {
        LevelSetup::SetMap(1);
        for (const float x : {-10.0f, 10.0f})
            LevelSetup::AddAttackPath(1, x, 0, 0);
        LevelSetup::AddWall(50, {1}, 1);
        LevelSetup::AddEndPoint(1, {10, 0, 0}, 50);
        for (const int skill : {1, 2}) {
            AttributeTower& tower = MakeTower(skill, {3 * static_cast<float>(skill), 0, 2});
            tower.SetPhysicalAttack(20);
            tower.SetAttackType(1);
            BattleSkills::AddNormalSkill(tower, skill, 1, -1, -1);
            Put<AttributeTower>(tower, "tower");
        }
        for (int i = 0; i < 10; ++i) {
            AttributeEnemy& monster = MakeMonster(60 + 10 * i);
            monster.SetMoveSpeed(2);
            monster.SetDefenseType(1);
            monster.SetConsumeLife(1);
            LevelSetup::SetEnemyData(monster, 10 * i, 1, 0, nullptr);
        }
        Battle().StartBattle();
    }

    // A frame is one engine step and then one logic tick, both of 1/30 s, so 30 frames make a
    // second.
    static void Frames(int count) {
        for (int i = 0; i < count; ++i) {
            EngineLoop::Step(1.0f / 30);
            Tick(1, 1.0f / 30);
        }
    }

    // Whatever the rules can see, over a whole battle.
    static std::vector<float> Play(IBattleViews* views) {
        IBattleViews::Install(views);
        Random::Global().Seed(1);
        Start();
        std::vector<float> course;
        for (int i = 0; i < 300; ++i) {
            Frames(1);
            State().Datas.Attacks.ForEach([&course](AttributeEntity& monster) {
                course.push_back(monster.PosCurrent().x);
                course.push_back(static_cast<float>(monster.Hp()));
            });
        }
        Battle().Clear();
        return course;
    }

    struct Rest {
        std::size_t entities, effects, shadows, pool, tweens;
        bool operator==(const Rest&) const = default;
    };

    static Rest Left() {
        // Two more frames let whatever is removed with a delay go before it is counted.
        Frames(2);
        return {Names(RootTag::Entity).size(), Names(RootTag::Effect).size(), Names(RootTag::Shadow).size(),
                Names(RootTag::Pool).size(), Tween::Find(nullptr).size()};
    }
};

TEST_F(WatchedBattleTest, NothingIsLeftForTheNextBattle) {
    Start();
    Frames(120);
    EXPECT_GT(Views().GetAllRenderBattles().size(), 5u);
    Battle().Clear();
    const Rest first = Left();
    EXPECT_EQ(first.entities + first.effects + first.shadows, 0u);
    EXPECT_EQ(first.tweens, 0u);
    // Five model paths are registered, and at most three copies of each may be kept.
    EXPECT_LE(first.pool, 5u * 3);

    // The second battle also runs for 120 frames, 1 and 119. Equal leftovers mean that nothing
    // piles up from battle to battle.
    Start();
    Frames(1);
    EXPECT_EQ(Views().GetAllRenderBattles().size(), 2u + 1 + 1) << "towers, wall and the first monster";
    Frames(119);
    Battle().Clear();
    EXPECT_EQ(Left(), first);
}

TEST_F(WatchedBattleTest, ABattleGoesTheSameWayWhetherSomebodyLooks) {
    const std::vector<float> unseen = Play(nullptr);
    // Guards against comparing two empty courses. With two numbers per monster and frame, 1000
    // needs nearly two monsters on the field on average.
    EXPECT_GT(unseen.size(), 1000u);
    // Played second, so that the real views are installed again when the fixture is torn down.
    EXPECT_EQ(Play(&BattleRender::Instance()), unseen);
}

// Scripts may clear the arena at any time.
TEST_F(WatchedBattleTest, AHeroFightThatIsClearedLeavesTheLevelItsClock) {
    Start();
    State().SetSpeed(2);
    Frames(20);
    const int now = State().Now();
    ASSERT_GT(now, 20);
    // No hero fight is running, but the call shares the clock with the level. Time and speed must
    // stay as long as the level goes on; after EndBattle the same call sets the time to 0.
    PVPController::Instance().Clear();
    EXPECT_EQ(State().Now(), now);
    EXPECT_EQ(BattleModel::GetBattleSpeed(), 2);
    Battle().EndBattle();
    PVPController::Instance().Clear();
    EXPECT_EQ(State().Now(), 0);
}

TEST_F(WatchedBattleTest, TheDevelopersPanelActsOnTheRunningBattle) {
    Start();
    SceneObject::Create("panel")->AddComponent<PVERun>();
    Frames(60);
    // Makes sure there are monsters to kill; over an empty list the check at the end would pass by
    // itself.
    ASSERT_GT(State().Datas.Attacks.Count(), 3);
    // The button is found by its label, which means "kill the monsters", so the text must match
    // the panel's.
    ClickGui("杀死怪物");
    Frames(2);
    State().Datas.Attacks.ForEach([](AttributeEntity& monster) { EXPECT_TRUE(monster.IsDead()); });
}

} // namespace
} // namespace Orvan
