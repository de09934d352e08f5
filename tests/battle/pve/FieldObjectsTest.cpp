/*
 * Tests what skills put on the field: bullets, ground areas, gates, obstacles, allies, buffs and
 * summoned monsters. Each test creates its object directly, lets the battle tick and checks
 * positions, hit points or the number of objects left. The battle runs at 30 ticks a second, so a
 * speed of 30 is one unit a tick and a delay of half a second is 15 ticks. The expected numbers
 * follow from this and from the rows that SetUp loads.
 */
#include "Level.h"

#include "battle/behaviour/damage/PVEDamageUtil.h"
#include "battle/behaviour/skills/SkillMgr.h"
#include "battle/behaviour/states/PathStates.h"
#include "battle/pve/EffectCreation.h"
#include "battle/pve/EntityCreation.h"
#include "battle/pve/SpecialEntities.h"
#include "battle/pve/components/ComSummon.h"
#include "battle/pve/entities/AttributeAlly.h"
#include "battle/pve/entities/AttributeEffect.h"
#include "battle/pve/entities/AttributeEndPoint.h"
#include "battle/pve/entities/BulletKinds.h"
#include "battle/pve/entities/MapObjects.h"
#include "battle/pve/spawn/SummonedMonsters.h"
#include "battle/shared/buffs/BuffMgr.h"
#include "battle/shared/buffs/ComBuff.h"
#include "battle/shared/components/ComMotion.h"

namespace Orvan {
namespace {

using testing::ElementsAre;

// Bullets and what else skills put on the field.
class FieldObjectsTest : public Level {
protected:
    void SetUp() override {
        Level::SetUp();
        UseRows<Config::ConfigCfgTarget>(R"({
            1:{"conTypes":[3,1,7,8],"num":1}, 2:{"conTypes":[3,0,12,1],"num":-1}, 3:{"conTypes":[3,0,1],"num":-1}})");
        // Each skill fires the bullet of its own number. Bullet 4 has no skill and is passed by
        // hand. Skill 3 also names the gate, the obstacle and the ally that other tests create.
        UseRows<Config::ConfigCfgSkill>(R"({
            1:{"type":2,"damageType":1,"buttleId":1,"target":1,"attackRange":99},
            2:{"type":2,"damageType":1,"buttleId":2,"target":1,"attackRange":99},
            3:{"type":2,"damageType":1,"buttleId":3,"target":1,"attackRange":99,"gateID":1,"ObstacleId":1,"summonId":1}})");
        // 1: bounces. 2: a curve. 3: comes back. 4: rebounds and lies there for half a second.
        UseRows<Config::ConfigCfgBullet>(R"({
            1:{"moveSpeed":300,"firstHurtRate":1,"hurtDeclineCoefficient":0.4,"ejectionTarget":3,
               "ejectionTime":0.2,"explodeTarget":2,"aoeRangeType":1,"aoeRangeWidth":6},
            2:{"moveSpeed":30,"firstHurtRate":1,"motionCurve":[[0,0,0,0],[0.5,2,3,0],[1,0,0,0]]},
            3:{"moveSpeed":30,"firstHurtRate":1,"explodeTarget":3,"aoeRangeWidth":2,"boomerangDistance":10},
            4:{"moveSpeed":30,"firstHurtRate":1,"motionCurve":[[0,0,0,0],[0.5,2,3,0],[1,0,0,0]],
               "disappearWay":1,"reflectFactor":0.5,"reflectDelay":0.5}})");
        UseRows<Config::ConfigCfgAffect>(R"({1:{"hp":3,"time":2,"delay":0.5}, 2:{"hp":3}})");
        UseRows<Config::ConfigCfgGate>(R"({1:{"liveSecs":9,"duration":1,"gateFromPos":1,"gateToPos":6,
            "delayGateFrom":0.1,"delayGateTo":0.2}})");
        UseRows<Config::ConfigCfgObstacle>(R"({1:{"rangeType":1,"rangeWidth":1,"livetime":2}})");
        UseRows<Config::ConfigCfgSummonAlly>(R"({1:{"liveTime":1}})");
        Build(10);
        Battle().StartBattle();
        mTower = &MakeTower();
        mTower->SetPhysicalAttack(100);
        mTower->SetAttackType(1);
        Battle().AddEntity(*mTower);
    }

    // Keeps the damage in the order in which the scripts are told of it. Healing arrives as a
    // negative number.
    void OnNotify(int key) override {
        if (key == ConstCtrl::MonsterDamage) mLost.push_back(mNotice.AsShared<DamageInfo>()->damage);
    }

    static int Flying() { return State().Datas.Effects.Count() - 1; } // the wall stands there, too

    static std::shared_ptr<PVESkill> Skill(int id) { return SkillMgr::Instance().GetSkill(id); }

    AttributeEnemy& PutMonster(float x, int hp = 1000) {
        AttributeEnemy& monster = AddMonster(hp);
        // Standing still, the monster keeps its distance from the tower, on which the ticks
        // counted in the tests depend.
        monster.SetMoveSpeed(0);
        monster.SetPosition(x, 0, 0);
        monster.SetDefenseType(1);
        return monster;
    }

    AttributeTower* mTower = nullptr;
    std::vector<int> mLost; // hit points that the scripts hear of
};

TEST_F(FieldObjectsTest, ABouncingBulletLosesForceOnItsWay) {
    const AttributeEnemy *a = &PutMonster(5), *b = &PutMonster(8), *c = &PutMonster(11), *d = &PutMonster(14);
    Tick();
    EntityCreation::CreateBounceBullet(*mTower, const_cast<AttributeEnemy*>(a), *Skill(1), {});
    Tick(60);
    const auto lost = [](const AttributeEnemy* monster) {
        return 1000 - const_cast<AttributeEnemy*>(monster)->Hp();
    };
    EXPECT_EQ(lost(a), 100);
    // Each bounce takes 0.4 off the rate: 100, then 60, then 20. Only the sum is checked, because
    // which two of the remaining monsters are hit isn't fixed, and one of them goes free.
    EXPECT_EQ(lost(b) + lost(c) + lost(d), 60 + 20) << "three hits";
    EXPECT_EQ(Flying(), 0);
}

TEST_F(FieldObjectsTest, ACurveFitsTheLengthOfTheFlight) {
    AttributeEnemy& monster = PutMonster(10);
    Tick();
    auto* bullet = EntityCreation::CreateBullet(*mTower, &monster, *Skill(2), {}, 0, nullptr);
    Tick();
    const auto& keys = bullet->Curve->Curve.Keys();
    // The row has a height of 2 and a tangent of 3 at its middle key. For this flight of 10 units
    // both are halved, so the curve keeps its shape.
    EXPECT_EQ(keys[1].value, 1);
    EXPECT_EQ(keys[1].inTangent, 1.5f);
    EXPECT_EQ(keys[2].value, 0);
    Tick(5);
    EXPECT_GT(bullet->PosCurrent().y, 0.2f);
    Tick(15);
    EXPECT_EQ(monster.Hp(), 900);
}

TEST_F(FieldObjectsTest, ABulletReboundsAndLiesStill) {
    AttributeEnemy& monster = PutMonster(10);
    Tick();
    // The last argument replaces the skill's own bullet with number 4, which rebounds.
    auto* bullet = EntityCreation::CreateBullet(*mTower, &monster, *Skill(2), {}, 0, nullptr, 4);
    while (monster.Hp() == 1000)
        Tick();
    Tick();
    const Vec3 end = bullet->Curve->EndPos;
    EXPECT_GT(end.x, 11) << "on in the same direction";
    Tick(bullet->Curve->TotalFrame);
    EXPECT_EQ(bullet->PosCurrent(), end);
    // It lies there for 0.5 seconds, 15 ticks. After 14 it still exists, and 4 later it is gone.
    Tick(14);
    EXPECT_EQ(Flying(), 1);
    Tick(4);
    EXPECT_EQ(Flying(), 0);
}

TEST_F(FieldObjectsTest, AMissileLoopsBeforeItHomes) {
    AttributeEnemy& monster = PutMonster(40);
    Tick();
    auto* missile = static_cast<AttributeMissileBullet*>(
        EntityCreation::CreateMissileBullet(*mTower, &monster, *Skill(2), {}));
    Tick(3);
    // It starts straight ahead at one unit a tick, so it is at 3 after three ticks, and the loop
    // begins there. About 32 ticks later it has climbed to a height of 10 and starts to chase its
    // target.
    EXPECT_EQ(missile->PosCurrent(), (Vec3{3, 0, 0}));
    EXPECT_EQ(missile->mState, eMissilePhase::MoveOnCircle);
    Tick(16);
    EXPECT_NEAR(missile->PosCurrent().x, 8, 0.1f);
    Tick(16);
    EXPECT_EQ(missile->mState, eMissilePhase::ChaseTarget);
    EXPECT_NEAR(missile->PosCurrent().y, 10, 0.1f);
    Tick(80);
    EXPECT_FALSE(Flying()) << "it has arrived";
}

TEST_F(FieldObjectsTest, ABoomerangHitsEverybodyTwice) {
    AttributeEnemy& monster = PutMonster(5);
    Tick();
    EntityCreation::CreateScrapeBullet<AttributeBoomerang>(*mTower, *Skill(3), 0, {}, {1, 0, 0}, nullptr, 0);
    // It flies 10 units out at one unit a tick and passes the monster at 5 on the way. After 12
    // ticks there has been one hit; 15 more bring it past the monster again and home, where it
    // ends.
    Tick(12);
    EXPECT_EQ(monster.Hp(), 900);
    Tick(15);
    EXPECT_EQ(monster.Hp(), 800);
    EXPECT_EQ(Flying(), 0);
}

TEST_F(FieldObjectsTest, AFasterTowersShotsLeaveEarlierAndFlyFaster) {
    mTower->SetAttackSpeed(2);
    AttributeEnemy& monster = PutMonster(10);
    const auto skill = Skill(2);
    // Marks the skill as the tower's normal attack, the kind of shot tested here for following the
    // attack speed.
    skill->IsTowerNormalSkill = true;
    BulletRenderConfig look;
    look.DelayTime = 10.0f / 30;
    look.MoveSpeed = 30;
    const auto* bullet = EntityCreation::CreateBullet(*mTower, &monster, *skill, {}, 0, &look);
    // Twice the attack speed halves the delay of 10 ticks to 5 and doubles the speed from 1 unit a
    // tick to 2.
    EXPECT_EQ(bullet->DelayFrame(), 5);
    EXPECT_EQ(bullet->AppearFrame, BattleModel::Instance().Now + 5);
    EXPECT_EQ(bullet->MoveSpeed(), 2);
}

TEST_F(FieldObjectsTest, GroundAreasEndByTimeOrByHits) {
    // This area waits 15 ticks and then lasts 60. After 14 ticks only the other one is counted,
    // after 17 both, and after 82 the first has run out.
    EffectCreation::CreateAffectByAffectId(nullptr, mTower, nullptr, {}, 1);
    AttributeAffect* lasting = EffectCreation::CreateAffectByAffectId(nullptr, mTower, nullptr, {}, 2);
    lasting->HpDamageType = 1;
    Tick(14);
    EXPECT_EQ(State().Datas.Affects.Count(), 1);
    Tick(3);
    EXPECT_EQ(State().Datas.Affects.Count(), 2);
    Tick(65);
    EXPECT_EQ(State().Datas.Affects.Count(), 1);
    // With this damage type a hit takes one hit point however strong it is. The area has 3, so it
    // survives two hits of 500 and dies from the third.
    for (int i = 0; i < 3; ++i) {
        EXPECT_FALSE(lasting->IsDead());
        lasting->AddHp(-500, nullptr, false);
    }
    EXPECT_TRUE(lasting->IsDead());
}

TEST_F(FieldObjectsTest, AGateTakesAMonsterAlongItsPath) {
    AttributeEnemy& monster = AddMonster();
    Tick();
    EntityCreation::CreateGate(&monster, 3);
    // The way through takes 0.1 + 1 + 0.2 seconds, 39 ticks. After 15 and 30 the monster is inside
    // and doesn't move; after 40 it is out.
    Tick(15);
    EXPECT_TRUE(monster.IsTransfering());
    const Vec3 inside = monster.PosCurrent();
    Tick(15);
    EXPECT_EQ(monster.PosCurrent(), inside);
    Tick(10);
    EXPECT_FALSE(monster.IsTransfering());
    EXPECT_EQ(monster.PosCurrent().x, 4);
    EXPECT_GT(monster.PosCurrent().z, 2) << "behind the second gate";
}

TEST_F(FieldObjectsTest, WhatStaysInPlaceIsNeitherThrownNorSentThroughAGate) {
    auto& statue = Cast<AttributeEnemy>(*SpecialEntities::CreateStaicMonster(1, 0, 0, 7));
    SpecialEntities::SetStaticMonsterData(statue, 1);
    UseRows<Config::ConfigCfgKnock>(R"({1:{"type":1,"distance":1,"totalTime":0.1,"weight":9}})");
    AttributeEnemy& monster = AddMonster(1000);
    Tick(1);
    EntityCreation::CreateGate(&monster, 3);
    // By now an ordinary monster in the gate would be on its way through, as the test above shows,
    // so the statue has had its chance to be taken.
    Tick(20);
    EXPECT_FALSE(statue.IsTransfering());
    StateKnock::KnockEnemyWithKnockId(1, &statue, {});
    EXPECT_FALSE(statue.Knock->IsKnock) << "nothing would ever end it";
}

TEST_F(FieldObjectsTest, AnObstacleStopsMonstersForAWhile) {
    AttributeEnemy& monster = AddMonster();
    EntityCreation::CreateObstacle({2, 0, 0}, 3, 10);
    // The obstacle around x = 2 lives for 60 ticks. At 50 the monster is still held at its edge
    // near 1, and at 70 it has moved on.
    Tick(50);
    EXPECT_NEAR(monster.PosCurrent().x, 1, 0.11f);
    Tick(20);
    EXPECT_GT(monster.PosCurrent().x, 1.2f);
}

TEST_F(FieldObjectsTest, AnAllyStaysAsLongAsItIsSummonedAnew) {
    AttributeAlly* ally = EntityCreation::CreateSummonAlly({}, 3, 10, 0);
    Tick(25);
    // The ally lives for 30 ticks. Reset after 25, it has to last until 55: it is there at 54 and
    // gone at 59.
    ally->ResetLiveTime();
    Tick(29);
    EXPECT_EQ(State().Datas.SummonAllies.Count(), 1);
    Tick(5);
    EXPECT_EQ(State().Datas.SummonAllies.Count(), 0);
}

TEST_F(FieldObjectsTest, AnAllyTurnsToItsTargetAtOnce) {
    AttributeAlly* ally = EntityCreation::CreateSummonAlly({}, 3, 10, 0);
    Tick();
    ally->SetPosDst({0, 0, 5}); // behind it
    ally->Turn();
    // No tick comes between Turn and this check, so the turn can't be spread over frames. Straight
    // along z is angle 0.
    EXPECT_EQ(ally->DstAngle(), 0);
}

TEST_F(FieldObjectsTest, AnAllyMayGiveBuffs) {
    UseRows<Config::ConfigCfgBuff>(
        R"({1:{"type":500,"mathType":2,"value":1,"duration":9,"targetSelect":1,"targetType":-1}})");
    UseRows<Config::ConfigCfgBuffRule>("{0:{}}");
    AttributeAlly* ally = EntityCreation::CreateSummonAlly({}, 3, 10, 0);
    AttributeEnemy& monster = PutMonster(5);
    Tick();
    BuffMgr::AddBuff(1, *ally, monster, nullptr, State().Datas);
    EXPECT_TRUE(monster.GetBuff()->HasBuffByConfigID(1));
}

TEST_F(FieldObjectsTest, BuffsHealMonstersAndSpareProtectedWalls) {
    UseRows<Config::ConfigCfgBuffRule>(R"({3:{"type":3}})");
    std::string rows = "{0:{}";
    int id = 0;
    // The rows get the numbers 1 to 6 in this order. The first four go to the monster, the last
    // two to the wall.
    for (const char* row :
         {R"("type":13,"value":1)", R"("type":49,"value":1)", R"("type":111,"value":50)",
          R"("type":105,"mathType":1,"value":10)", R"("type":68,"value":1)", R"("type":1,"value":-99)"})
        rows += fmt::format(
            R"(,{}:{{"mathType":2,"duration":9,"overlayType":3,"targetSelect":1,"targetType":-1,{}}})", ++id,
            row);
    UseRows<Config::ConfigCfgBuff>(rows + "}");
    const auto skill = Skill(3); // a monster's own: no tower stands behind it
    AttributeEnemy& monster = PutMonster(5);
    Tick();
    monster.SetHp(500);
    for (const int buff : {1, 2, 3, 4})
        BuffMgr::AddBuff(buff, monster, monster, skill.get(), State().Datas);
    BuffMgr::AddBuff(3, monster, monster, nullptr, State().Datas); // as friends get theirs
    // From 500, buff 3 adds 50 twice and buff 4 adds 100. Buff 3 has to work with a skill behind
    // it and without one.
    EXPECT_EQ(monster.Hp(), 700);
    EXPECT_THAT(mLost, ElementsAre(-100)) << "of the last kind"; // the others add hit points silently
    EXPECT_EQ(monster.MagicShield(), 1);

    AttributeEndPoint& wall = *State().Datas.comWallHP.GetEndPoint(1);
    // The order matters: buff 5 protects the wall, and buff 6 would then take 99 hit points from
    // it.
    for (const int buff : {5, 6})
        BuffMgr::AddBuff(buff, monster, wall, skill.get(), State().Datas);
    EXPECT_EQ(wall.Hp(), 1);
}

TEST_F(FieldObjectsTest, ThawingATowerThatIsntFrozenNeverFreezesIt) {
    UseRows<Config::ConfigCfgBuffRule>("{0:{}}");
    UseRows<Config::ConfigCfgBuff>(
        R"({1:{"type":16,"mathType":2,"value":-5,"duration":0.1,"targetType":-1}})");
    Tick();
    BuffMgr::AddBuff(1, *mTower, *mTower, nullptr, State().Datas);
    // The buff ends after 3 ticks, so its end is covered as well. Neither the -5 nor its taking
    // back may leave a count other than 0.
    Tick(9);
    EXPECT_EQ(mTower->FrozenClickCount(), 0);
    EXPECT_TRUE(mTower->IsCanReleaseSkill());
}

TEST_F(FieldObjectsTest, BulletsWithoutATargetEnd) {
    UseRows<Config::ConfigCfgSkill>(R"({1:{"type":6,"buttleId":2}, 2:{"type":38,"buttleId":3,"count":1}})");
    Tick();
    for (const int id : {1, 2}) {
        Skill(id)->Cast(*mTower, State().Datas);
        mTower->SetPosDst({5, 0, 0});
        // There is no monster on the field, only a place to fly to. The bullet has to appear all
        // the same and end by itself after its flight.
        Tick(2);
        EXPECT_EQ(Flying(), 1) << id;
        Tick(60);
        EXPECT_EQ(Flying(), 0) << id;
    }
}

TEST_F(FieldObjectsTest, SummonedMonstersComeOutOfTheirOwner) {
    UseRows<Config::ConfigCfgSummon>(R"({1:{"type":2,"totalTime":0.5}})");
    UseRows<Config::ConfigCfgSkill>(R"({9:{"summonId":1}})");
    AttributeEnemy& owner = PutMonster(1);
    Tick();
    ComSummon& summon = *owner.GetComp<ComSummon>();
    summon.Owner = &owner;
    summon.SkillId = 9;
    summon.AttackPaths = State().Map.GetPath(1);
    summon.AttackPathIndex = 1;
    // The three lists belong together, one entry for each summoned monster. Number 1 comes out at
    // (3, 0, 0) and goes on to (4, 0, 0).
    summon.CurPos = {{3, 0, 0}};
    summon.EndPos = {{4, 0, 0}};
    summon.NextIndex = {2};
    AttributeEnemy& monster = MakeMonster();
    SummonedMonsters::SetAttackPathInSummonAngle(&monster, summon, 1);
    Tick(20);
    EXPECT_EQ(Battle().GetCurUndeadMonsterNum(), 1);
    // The monster already counts as brushed before it appears on the field, some 20 ticks later.
    EXPECT_EQ(Battle().GetBrushMonsterNum(), 2);
    Tick(2);
    EXPECT_EQ(Battle().GetCurUndeadMonsterNum(), 2);
    Tick(16);
    // It takes totalTime, 15 ticks, to get from its owner at 1 to its place at 3.
    EXPECT_NEAR(monster.PosCurrent().x, 3, 0.25f);

    AttributeEnemy& unplaced = MakeMonster(); // the lists end before it
    // Number 2 has no entry in the lists, so it starts from this position, and without the wait of
    // the first.
    summon.SummonPos = {2, 0, 0};
    SummonedMonsters::SetAttackPathInSummonAngle(&unplaced, summon, 2);
    Tick(3);
    EXPECT_EQ(Battle().GetCurUndeadMonsterNum(), 3);
    EXPECT_GT(unplaced.PosCurrent().x, 2) << "it walks on from where it was summoned";
}

} // namespace
} // namespace Orvan
