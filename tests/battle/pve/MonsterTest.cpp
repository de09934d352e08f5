/*
 * Puts monsters through hits, links, skills, throws, jumps and arrivals while a battle is running.
 * The fixture builds the level and starts the battle in SetUp(), so a monster added with
 * AddMonster() enters in the next tick and then walks 0.1 units per tick at its speed of 3. That
 * step is the measure behind many of the positions and tick counts expected here. Hit() goes
 * straight to AddHp(), so a test can read the outcome before another tick has run.
 */
#include "Level.h"

#include "battle/behaviour/states/PathStates.h"
#include "battle/pve/LevelSetup.h"
#include "battle/pve/components/ComForward.h"
#include "battle/pve/entities/AttributeEffect.h"
#include "battle/pve/entities/AttributeEndPoint.h"
#include "battle/pve/entities/SpecialMonsters.h"
#include "battle/shared/BattleFactory.h"
#include "battle/shared/components/ComAttack.h"
#include "battle/shared/components/ComMotion.h"
#include "battle/shared/triggers/TriggerAction.h"
#include "data/ConfigMgr.h"
#include "data/Tables.h"

namespace Orvan {
namespace {

class MonsterTest : public Level {
protected:
    void SetUp() override {
        Level::SetUp();
        Build(10);
        Battle().StartBattle();
    }

    static void Hit(AttributeEnemy& monster, int damage) { monster.AddHp(-damage, nullptr, false); }
};

// Linking evens out 875 and 725 to 800 each. A hit is then halved: 101 takes 50 from either
// monster, and 1200 takes 600, which leaves 150, after which the link is gone on both sides.
TEST_F(MonsterTest, LinkedMonstersShareDamageUntilOneIsNearlyDead) {
    AttributeEnemy &one = AddMonster(1000), &other = AddMonster(1000);
    one.SetHp(875);
    other.SetHp(725);
    one.SetLifeLinkTarget(&other);
    EXPECT_EQ(one.Hp(), 800);
    EXPECT_EQ(other.Hp(), 800);
    Hit(one, 101);
    EXPECT_EQ(one.Hp(), 750);
    EXPECT_EQ(other.Hp(), 750);
    Hit(other, 1200);
    EXPECT_EQ(one.Hp(), 150);
    EXPECT_FALSE(one.LifeLink);
    EXPECT_FALSE(other.LifeLink);
}

TEST_F(MonsterTest, ANewLifeLinkEndsTheOldOnes) {
    AttributeEnemy &one = AddMonster(1000), &old = AddMonster(1000), &next = AddMonster(1000);
    one.SetLifeLinkTarget(&old);
    // The second link cuts the old partner loose: its loss of 900 stays its own, while the 200 on
    // the new partner is split and costs this one 100.
    one.SetLifeLinkTarget(&next);
    Hit(old, 900);
    EXPECT_EQ(old.Hp(), 100);
    EXPECT_EQ(one.Hp(), 1000);
    Hit(next, 200);
    EXPECT_EQ(one.Hp(), 900);
}

TEST_F(MonsterTest, HitsHideAMonsterForAWhileWithoutStoppingTheBattle) {
    AttributeEnemy& monster = AddMonster();
    monster.SetInvisibleAttackCount(2);
    monster.SetInvisibleFrames(5);
    Tick(2);
    auto* effect = BattleFactory::Create<AttributeEffect>();
    effect->InitAttri(1);
    effect->SetDisappearTime(State().Now(), 100);
    Battle().AddEntity(*effect);
    State().Datas.FireId = monster.ID();
    Hit(monster, 1);
    EXPECT_FALSE(monster.IsInvisible());
    Hit(monster, 1);
    // The effect was given a lifetime of 100, so its removal by the next frame cannot come from
    // its time running out. The check runs inside the ticks below, not here.
    BattleModel::Instance().RunFrame(1, [effect](const Value&) { EXPECT_TRUE(effect->IsDelete); });
    EXPECT_TRUE(monster.IsInvisible());
    EXPECT_EQ(State().Datas.FireId, -1);
    EXPECT_FALSE(State().IsPause());
    Tick(4);
    EXPECT_TRUE(monster.IsInvisible());
    Tick(1);
    EXPECT_FALSE(monster.IsInvisible());
}

// The skill is a hit that could set off the skill again, so the chain has to end with the death.
// The strong monster's skill waits for half its hit points: 51 of 100 does not set it off, 50
// does.
TEST_F(MonsterTest, ASkillSetOffByEveryHitMayKillItsMonster) {
    UseRows<Config::ConfigCfgSkill>(R"({1:{"type":16}})"); // self-destruction, itself a hit
    AttributeEnemy& monster = AddMonster();
    monster.SetHpTriggerSkill(1);
    monster.SetAttackCountTriggerSkill(1);
    Tick(2);
    Hit(monster, 1);
    EXPECT_TRUE(monster.IsDead());

    AttributeEnemy& strong = AddMonster();
    strong.SetHpTriggerSkill(1);
    strong.SetHpTiggerSkillPercent(0.5f);
    Tick();
    Hit(strong, 49);
    EXPECT_FALSE(strong.IsDead());
    Hit(strong, 1);
    EXPECT_TRUE(strong.IsDead());
}

TEST_F(MonsterTest, AWoundedMonsterGetsFasterOnce) {
    AttributeEnemy& monster = AddMonster();
    Tick(2);
    monster.SetHpTriggerAddSpeedPercent(0.5f);
    monster.SetHpAddSpeedPercent(1);
    // At exactly half the hit points the speed still reads 0.1. The next hit comes during a stun,
    // when the speed must stay 0; the gain of 100% shows as 0.2 once the stun is over, and a
    // further hit adds nothing.
    Hit(monster, 50);
    EXPECT_FLOAT_EQ(monster.MoveSpeed(), 0.1f);
    const auto stun = [&monster](float value) {
        monster.SetBuffData(eAttribute::Stunning, value);
        monster.CalAttribute();
    };
    stun(1);
    Hit(monster, 1);
    EXPECT_EQ(monster.MoveSpeed(), 0);
    stun(0);
    EXPECT_FLOAT_EQ(monster.MoveSpeed(), 0.2f);
    Hit(monster, 1);
    EXPECT_FLOAT_EQ(monster.MoveSpeed(), 0.2f);
}

TEST_F(MonsterTest, AKnockedMonsterLandsWhereItWasThrownAndWalksOn) {
    AttributeEnemy& monster = AddMonster();
    Tick(21);
    const Vec3 before = monster.PosCurrent();
    StateKnock::InitKnockWithConfig(monster, {}, eKnockType::Back, 1, 10, {});
    Tick(11);
    EXPECT_NEAR(monster.PosCurrent().x, before.x - 1, 0.11f);
    Tick(10);
    EXPECT_FALSE(monster.Knock->IsKnock);
    EXPECT_GT(monster.PosCurrent().x, before.x - 0.5f);
}

TEST_F(MonsterTest, AMonsterSentElsewhereWhileItIsKnockedStaysThere) {
    UseRows<Config::ConfigCfgMonsterGoTo>("{1:{}}");
    State().AddBirthPoint(4, 0, 1);
    AttributeEnemy& monster = AddMonster();
    Tick(21);
    StateKnock::InitKnockWithConfig(monster, {}, eKnockType::Back, 1, 10, {});
    Tick(2);
    TriggerAction::GetTriggerAction(static_cast<int>(eTriggerType::MonsterGoto), 0, {1}, nullptr)
        ->Run(monster, State().Datas, nullptr);
    Tick(15);
    // The throw leads from about x = 2 back to 1, and the jump goes to x = 4. A value above 2.5
    // shows that the rest of the throw did not pull the monster back.
    EXPECT_GT(monster.PosCurrent().x, 2.5f);
}

TEST_F(MonsterTest, AMonsterSentElsewhereWhileItWalksBackwardsGoesOnBackwards) {
    UseRows<Config::ConfigCfgMonsterGoTo>("{1:{}}");
    State().AddBirthPoint(4, 0, 2);
    AttributeEnemy& monster = AddMonster();
    Tick(21);
    monster.Forward->SetIsReverseForward(true);
    TriggerAction::GetTriggerAction(static_cast<int>(eTriggerType::MonsterGoto), 0, {1}, nullptr)
        ->Run(monster, State().Datas, nullptr);
    Tick(10);
    // Ten steps backwards from z = 2 give 1; had the jump turned the monster round, it would be
    // near 3.
    EXPECT_NEAR(monster.PosCurrent().z, 1, 0.2f);
}

// Both throws start near z = 1.5. Back still means towards the start of the path, even for a
// monster already walking that way, so one unit leads to about 0.5 or 2.5. From there 40 ticks are
// enough to reach the corner and go on along z = 0.
TEST_F(MonsterTest, AThrowLeavesAMonsterThatWalksBackwardsOnItsPath) {
    for (const auto& [type, place] : {std::pair(eKnockType::Back, 0.6f), {eKnockType::Forward, 2.4f}}) {
        AttributeEnemy& monster = AddMonster();
        Tick(58);
        monster.Forward->SetIsReverseForward(true);
        Tick(2);
        StateKnock::InitKnockWithConfig(monster, {}, type, 1, 10, {});
        Tick(11);
        EXPECT_NEAR(monster.PosCurrent().x, 4, 0.01f);
        EXPECT_NEAR(monster.PosCurrent().z, place, 0.2f);
        Tick(40);
        EXPECT_NEAR(monster.PosCurrent().z, 0, 0.01f) << "it goes on backwards";
    }
}

TEST_F(MonsterTest, IdsKeepAllTheirDigits) {
    // A float cannot hold this many digits: stored as one, the id would come back as 123456792.
    constexpr int kId = 123456789;
    AttributeEnemy& monster = MakeMonster();
    monster.SetInitBuffId(kId);
    monster.SetHpTriggerSkill(kId);
    EXPECT_EQ(monster.InitBuffId(), kId);
    EXPECT_EQ(monster.HpTriggerSkill(), kId);
}

TEST_F(MonsterTest, AHitInTheAirDoesNotKeepAMonsterThere) {
    UseRows<Config::ConfigCfgKnock>(R"({1:{"type":5,"distance":3,"totalTime":0.5,"weight":9,
        "motionCurve":[[0,0,0,0],[0.5,1,0,0],[1,0,0,0]]}})");
    AttributeEnemy& monster = AddMonster();
    monster.SetMoveSpeed(0);
    Tick(2);
    StateKnock::KnockEnemyWithKnockId(1, &monster, {});
    Tick(7);
    EXPECT_GT(monster.PosCurrent().y, 1);
    // The hurt time is still running when the flight is over. The throw has to end all the same
    // and bring y back to 0.
    monster.BeAttack->SetHurtFrame(20); // longer than the flight
    Tick(40);
    EXPECT_FALSE(monster.Knock->IsKnock) << "it could never be thrown again";
    EXPECT_EQ(monster.PosCurrent().y, 0);
}

TEST_F(MonsterTest, AMonsterFromTheSkyLandsFirst) {
    AttributeEnemy& monster = AddMonster();
    monster.SetFallingHeihgt(0.35f);
    Tick(4);
    EXPECT_EQ(monster.FallingHeihgt(), 0);
    EXPECT_EQ(monster.PosCurrent(), Vec3::Zero);
    Tick(2);
    EXPECT_GT(monster.PosCurrent().x, 0);
}

TEST_F(MonsterTest, AnEscortedNpcArrivesUnharmedAndTheWallStands) {
    auto& npc = *BattleFactory::Create<AttributeNpc>();
    npc.InitAttri(1);
    npc.SetMoveSpeed(30);
    npc.InitHp(5);
    LevelSetup::SetEnemyData(npc, 0, 1, 0, nullptr);
    // At a speed of 30 a step is one unit, so the 8 units fit well into 15 ticks. The bound keeps
    // a failing test from looping for ever.
    for (int i = 0; i < 15 && !State().IsNpcArrive; ++i)
        Tick();
    EXPECT_TRUE(State().IsNpcArrive);
    EXPECT_EQ(npc.Hp(), 5);
    EXPECT_EQ(LevelSetup::GetEndPointHp(1), 10);
}

TEST_F(MonsterTest, AShieldedWallLosesAChargeInsteadOfHitPoints) {
    AttributeEndPoint& wall = *State().Datas.EndPointsMgr[1];
    wall.AddMagicShield(1);
    AddMonster();
    AddMonster();
    // Both monsters arrive within these ticks. One uses up the charge and the other costs 4, so 10
    // becomes 6; without the shield it would be 2.
    Tick(84);
    EXPECT_EQ(wall.MagicShield(), 0);
    EXPECT_EQ(LevelSetup::GetEndPointHp(1), 6);
}

// A second of walking a corner: from the last one they go on to the second, or back if there are only two.
TEST_F(MonsterTest, InALoopBattleMonstersWalkOnForEver) {
    const std::vector<Vec3> corners{{0, 0, 0}, {3, 0, 0}, {3, 0, 3}, {0, 0, 3}};
    const struct {
        std::size_t corners;
        std::vector<int> way;
    } cases[] = {{2, {1, 0, 1, 0, 1}}, {3, {1, 2, 1, 2, 1}}};
    Battle().Type = PVEBattleType::Loop;
    // Numbering starts at 2 because Build() has already laid path 1, and further corners would be
    // added to it.
    for (int path = 2; const auto& test : cases) {
        SCOPED_TRACE(test.corners);
        for (std::size_t i = 0; i < test.corners; ++i)
            LevelSetup::AddAttackPath(path, corners[i].x, 0, corners[i].z);
        AttributeEnemy& monster = MakeMonster();
        LevelSetup::SetEnemyData(monster, 0, path++, 0, nullptr);
        Tick(2);
        for (const int corner : test.way) {
            Tick(30);
            EXPECT_LT(Vec3::Distance(monster.PosCurrent(), corners[static_cast<std::size_t>(corner)]), 0.5f);
        }
    }
    // The controller is a shared instance that outlives this test, so the type is put back here.
    Battle().Type = PVEBattleType::Normal;
}

TEST_F(MonsterTest, ATowerGathersEnergyAndIsPaidForKills) {
    auto skills = std::make_unique<Config::ConfigCfgSkill>();
    skills->LoadObjectByText(R"({5:{"KillEnergy":2}})");
    Config::ConfigMgr::Add(std::move(skills));
    AttributeTower& tower = MakeTower(3, {1, 0, 1});
    tower.SetMaxEnergy(100);
    tower.SetEnergyRecovorPerFrame(0.4f);
    Battle().AddEntity(tower);
    AttributeEnemy& monster = AddMonster();
    monster.SetEnergy(20);
    monster.SetAsResurrectable(); // it comes dead
    Tick(2);
    monster.Resurrect();
    Tick(2);
    // Four ticks of 0.4 make 1.6 at most, read as 1, so coming dead and being revived has paid
    // nothing. After seven ticks it is 2.8 at most, read as 2, and the kill adds 20 * 2 = 40.
    EXPECT_EQ(tower.CurEnergy(), 1);
    monster.BeAttack->SetNormalAttack(&tower, &monster);
    monster.BeAttack->SkillId = 5;
    Hit(monster, 100);
    Tick(3);
    EXPECT_EQ(tower.CurEnergy(), 42); // the skill doubles it, and it comes once
}

} // namespace
} // namespace Orvan
