/*
 * Runs monsters and bosses through the states that interrupt their walk: summoning, sacrifice,
 * passing a gate, knock-back, change of shape and return from death. Each test starts from a
 * running battle, prepares config rows, components or attributes, lets a number of ticks pass and
 * reads position, health or effect count. Many tests let two states collide, such as a hit during
 * a passage, because one state must not swallow the end of another. Rows have to be in place
 * before the skill, buff or shape that reads them is used. Times in rows are seconds, 30 ticks
 * each, while the frame setters count ticks.
 */
#include "Level.h"

#include "battle/behaviour/skills/SkillMgr.h"
#include "battle/behaviour/states/PathStates.h"
#include "battle/pve/LevelSetup.h"
#include "battle/pve/SpecialEntities.h"
#include "battle/pve/components/ComSummon.h"
#include "battle/pve/components/ShapeShiftData.h"
#include "battle/pve/entities/SpecialMonsters.h"
#include "battle/shared/buffs/BuffMgr.h"
#include "battle/shared/components/ComAttack.h"

namespace Orvan {
namespace {

using testing::ElementsAre;

class SpecialStatesTest : public Level {
protected:
    void SetUp() override {
        Level::SetUp();
        Build(6);
        Battle().StartBattle();
    }

    // Keeps one entry per notification, so two monsters summoned in the same frame show up as two
    // equal numbers.
    void OnNotify(int key) override {
        if (key == ConstCtrl::BattleBossSummon) mSummons.push_back(BattleModel::Instance().Now);
    }

    // From a gate to the next one.
    static void Transfer(AttributeEnemy& monster, int frames) {
        // The exit lies at x 4, z 2, far from where the tests start a passage. The tests can
        // therefore tell from the position alone on which side a monster is.
        monster.gatePos = {4, 0, 2};
        monster.SetgateLineIndex(2);
        monster.SettimestampTransfer(BattleModel::Instance().Now);
        monster.SettsTransferTotalFrame(frames);
        monster.SetIsTransfering(true);
    }

    std::vector<int> mSummons; // when
};

TEST_F(SpecialStatesTest, ABossSummonsWaveByWaveAndWalksOn) {
    AttributeEnemy& boss = AddMonster();
    auto& plan = *boss.AddComp<ComSummonMonster>();
    plan.TotalNum = 3;
    plan.Interval = 60;
    plan.BrushNum = 2;
    Tick(200);
    ASSERT_EQ(mSummons.size(), 6);
    const int first = mSummons[0];
    // TotalNum counts waves and BrushNum the monsters in each, so 3 waves of 2 make 6 entries. An
    // interval of 60 puts the waves 61 frames apart: the frame of the summons itself is not part
    // of the wait.
    EXPECT_THAT(mSummons, ElementsAre(first, first, first + 61, first + 61, first + 122, first + 122));
    EXPECT_GT(boss.PosCurrent().x, 1);
}

TEST_F(SpecialStatesTest, ABossThatIsInterruptedSummonsNoMore) {
    for (const int by : {eAttribute::FearTime, eAttribute::Stunning}) {
        AttributeEnemy& boss = AddMonster();
        auto& plan = *boss.AddComp<ComSummonMonster>();
        plan.TotalNum = -1;
        // The interval is short on purpose: more than 20 ticks follow the first summons, enough
        // for another wave, so a count that stays at 1 can be put down to the interruption.
        plan.Interval = 10;
        plan.BrushNum = 1;
        Tick(5);
        EXPECT_EQ(mSummons.size(), 1);
        boss.SetBuffData(by, 2);
        boss.CalAttribute();
        Tick(2);
        boss.SetBuffData(by, 0);
        boss.CalAttribute();
        Tick(20);
        EXPECT_EQ(mSummons.size(), 1);
        // The second round counts from zero again. The first boss is not removed, so a late
        // summons of its own would spoil that round's count too.
        mSummons.clear();
    }
}

TEST_F(SpecialStatesTest, ASacrificedMonsterRisesFliesAndHeals) {
    AttributeEnemy& target = AddMonster(200);
    AttributeEnemy& victim = AddMonster(100);
    // Without speed the target stays where the victim's flight is heading.
    target.SetMoveSpeed(0);
    Tick(1);
    target.AddHp(-150, nullptr, false);
    victim.InitSacrifice(target, 0.5f);
    EngineLoop::Step(1.0f / 32); // the flight goes by rendered time
    const float ground = victim.PosCurrent().y;
    Tick(50);
    // The victim has risen by 3 but has not arrived yet, so the target still has 200 - 150 = 50.
    EXPECT_NEAR(victim.PosCurrent().y, ground + 3, 0.1f);
    EXPECT_EQ(target.Hp(), 50);
    victim.InitSacrifice(target, 0.5f); // the next cast finds it on its way
    Tick(70);
    // The target gains half of the victim's 100, so 50 becomes 100. Had the second cast counted as
    // well, it would have 150.
    EXPECT_EQ(target.Hp(), 100);
}

TEST_F(SpecialStatesTest, AMonsterStandsStillNowAndThen) {
    AttributeEnemy& monster = AddMonster();
    monster.SetStandFrameCount(10);
    // The pause between two stands comes first: the monster walks for about 20 frames, stands for
    // 10 and walks again. Ticks 25 to 30 fall into the stand, tick 40 after it.
    monster.SetStandCDFrameCount(20);
    Tick(25);
    const Vec3 place = monster.PosCurrent();
    Tick(5);
    EXPECT_EQ(monster.PosCurrent(), place);
    Tick(10);
    EXPECT_NE(monster.PosCurrent(), place);
}

TEST_F(SpecialStatesTest, APassageThroughAGateEndsAtItsExit) {
    AttributeEnemy& monster = AddMonster();
    Tick(2);
    Transfer(monster, 10);
    Tick(5);
    // Halfway through the 10 frames the monster is still on the near side; it does not glide
    // towards the exit.
    EXPECT_LT(monster.PosCurrent().x, 1);
    Tick(15);
    EXPECT_EQ(monster.PosCurrent().x, 4);
    EXPECT_GT(monster.PosCurrent().z, 2);
}

TEST_F(SpecialStatesTest, APassageEndsAtItsExitAlsoForOneThatAHitHeldBack) {
    AttributeEnemy& monster = AddMonster();
    Tick(2);
    monster.SetAttackPathIndex(1, 1, 0); // with a place to go to on this side
    Transfer(monster, 10);
    // The hit lasts 15 frames and the passage 10, so the passage runs out while the monster is
    // held. It must still be finished afterwards, with its flag cleared and the monster at the
    // exit.
    monster.BeAttack->SetHurtFrame(15);
    Tick(25);
    EXPECT_FALSE(monster.IsTransfering());
    EXPECT_EQ(monster.PosCurrent().x, 4);
    EXPECT_GT(monster.PosCurrent().z, 2);
}

TEST_F(SpecialStatesTest, ASacrificeEndsInDeathWhateverHappensToItsTarget) {
    AttributeEnemy& target = AddMonster();
    AttributeEnemy& partner = AddMonster();
    AttributeEnemy& victim = AddMonster();
    Tick(1);
    // Death by sacrifice must not travel along the life link, so the partner has to survive.
    victim.SetLifeLinkTarget(&partner);
    victim.InitSacrifice(target, 0.5f);
    victim.BeAttack->SetHurtFrame(5); // it hasn't risen yet
    // The target goes while the victim is still held by the hit. The sacrifice has nobody left to
    // fly to and must end in death instead of waiting.
    State().AddDeleteAttr(target);
    Tick(10);
    EXPECT_TRUE(victim.IsDead());
    EXPECT_FALSE(partner.IsDead());
}

TEST_F(SpecialStatesTest, ASacrificeThatEndsEarlyLeavesNoEffect) {
    // The effect comes 0.5 s, or 15 ticks, after it is made. The first target is gone after 3
    // ticks, so the sacrifice ends before its effect is due, and the 60 ticks that follow would
    // bring a forgotten one to light.
    UseRows<Config::ConfigCfgEffect>(R"({540901:{"type":1,"delayTime":0.5}})");
    AttributeEnemy& target = AddMonster();
    AttributeEnemy& victim = AddMonster();
    Tick(1);
    const int before = State().Datas.Effects.Count();
    victim.InitSacrifice(target, 0.5f);
    Tick(3);
    State().AddDeleteAttr(target);
    Tick(60);
    EXPECT_EQ(State().Datas.Effects.Count(), before);

    AttributeEnemy &other = AddMonster(), &unlucky = AddMonster();
    Tick(1);
    // Two more early ends: a victim that dies while a hit keeps it from rising, and one already
    // marked for deletion when the sacrifice begins. The same count has to hold after both.
    unlucky.BeAttack->SetHurtFrame(5);
    unlucky.InitSacrifice(other, 0.5f);
    Tick(2);
    unlucky.LoseAllHp(); // before it could rise
    AttributeEnemy& gone = AddMonster();
    Tick(1);
    State().AddDeleteAttr(gone); // it has just reached the wall
    gone.InitSacrifice(other, 0.5f);
    Tick(60);
    EXPECT_EQ(State().Datas.Effects.Count(), before);
}

TEST_F(SpecialStatesTest, ASacrificedMonsterThatIsRevivedCanBeHurt) {
    AttributeEnemy &target = AddMonster(), &victim = AddMonster();
    Tick(1);
    victim.InitSacrifice(target, 0.5f);
    Tick(2);
    State().AddDeleteAttr(target);
    Tick(1);
    ASSERT_TRUE(victim.IsDead());
    // A sacrifice makes its victim unhurtable. Coming back to life has to lift that, or the
    // revived monster could not be killed.
    victim.SetAsResurrectable();
    victim.Resurrect();
    EXPECT_TRUE(victim.IsHurtable());
}

TEST_F(SpecialStatesTest, NobodyDevoursABox) {
    auto& box = Cast<AttributeEnemy>(*SpecialEntities::CreateBoxByIdAndPos(1, 0, 1, 7, 1));
    box.InitHp(10);
    AttributeEnemy& target = AddMonster();
    Tick(1);
    // A box is an AttributeEnemy too, so the call compiles and runs, but it must leave the box as
    // it was.
    box.InitSacrifice(target, 0.5f);
    EXPECT_TRUE(box.IsHurtable()) << "it would outlast the battle";
}

TEST_F(SpecialStatesTest, AnotherShapeTakesTheBonusOfTheOneBeforeBack) {
    UseRows<Config::ConfigCfgShapeShift>(R"({1:{"addMove":3,"shiftType":1}})");
    AttributeEnemy& monster = AddMonster();
    const float speed = monster.MoveSpeed();
    // The second turn puts the same shape on again. If the first bonus were not taken back, the
    // two would add up and the speed would be more than double.
    for (int i = 0; i < 2; ++i) {
        monster.SetShapShiftByBuff(1);
        monster.ShapeShift->SetIsInShiftShape(true);
        EXPECT_FLOAT_EQ(monster.MoveSpeed(), speed * 2);
    }
    AttributeEnemy& other = AddMonster();
    other.SetShapeShift(2); // there is none
    Tick(10);
    // A shape without a row must not hold the monster up: it walks on as if none had been set.
    EXPECT_GT(other.PosCurrent().x, 0.5f);
}

TEST_F(SpecialStatesTest, ABuffBringsItsMonsterBackWhichMayDieAtOnce) {
    UseRows<Config::ConfigCfgBuffRule>(R"({1:{"type":1}})");
    UseRows<Config::ConfigCfgBuff>(
        R"({1:{"type":230,"mathType":2,"value":40,"duration":99,"overlayType":1,"targetType":-1}})");
    AttributeEnemy &monster = AddMonster(), &unlucky = AddMonster();
    Tick(1);
    for (AttributeEnemy* each : {&monster, &unlucky}) {
        BuffMgr::AddBuff(1, *each, *each, nullptr, State().Datas);
        each->AddHp(-100, nullptr, false);
    }
    // Stops in the very tick in which the health leaves 0, so that the next blow falls in the tick
    // of the revival.
    for (int i = 0; i < 5 && unlucky.Hp() == 0; ++i)
        Tick();
    EXPECT_EQ(unlucky.Hp(), 40);
    unlucky.AddHp(-40, nullptr, false); // in the same tick
    Tick(2);
    EXPECT_TRUE(unlucky.IsStateDead());
    // The clean-up of bodies must not catch the one that lives again: it keeps the 40 health from
    // the buff's value and goes on walking.
    Tick(70); // longer than a body stays
    EXPECT_EQ(monster.Hp(), 40);
    EXPECT_FALSE(monster.IsDelete);
    EXPECT_GT(monster.PosCurrent().x, 3);
}

TEST_F(SpecialStatesTest, AKnockBackGoesOnBehindTheGate) {
    AttributeEnemy& monster = AddMonster();
    Tick(2);
    Transfer(monster, 99);
    Tick(2);
    const Vec3 place = monster.PosCurrent();
    // The push is given in places on the near side, 1 along x. It has to carry on from the exit,
    // so the monster ends up beyond x 4 with the gate's z of 2.
    StateKnock::SetKnock(monster, place, place + Vec3{1, 0, 0}, 5, {}, BattleModel::Instance().Now);
    Tick(2);
    EXPECT_GT(monster.PosCurrent().x, 4);
    EXPECT_EQ(monster.PosCurrent().z, 2);
}

TEST_F(SpecialStatesTest, ABossThatFliesGoesOnAlongItsNewPath) {
    UseRows<Config::ConfigCfgSummon>("{0:{}}");
    UseRows<Config::ConfigCfgSkill>(R"({1:{"type":15,"movePoint":[0],"moveline":[1],"delayTime":1}})");
    State().AddBirthPoint(1, 0, 0);
    for (const bool isInGate : {false, true}) {
        AttributeEnemy& boss = AddMonster();
        Tick(21);
        SkillMgr::Instance().GetSkill(1)->Cast(boss, State().Datas);
        Tick(20); // it has been there on foot, too
        // The skill's delay is 30 ticks and 20 have passed, so the passage begins before the
        // flight and would end after the flight has begun. A passage that still finished would put
        // the boss at x 4 and z 2, which the checks below rule out.
        if (isInGate) Transfer(boss, 20);
        Tick(35);
        EXPECT_GT(boss.PosCurrent().x, 1) << isInGate;
        EXPECT_LT(boss.PosCurrent().x, 4) << isInGate;
        EXPECT_EQ(boss.PosCurrent().z, 0) << isInGate;
    }
}

TEST_F(SpecialStatesTest, AChangeOfShapeIsNotLostToAHit) {
    UseRows<Config::ConfigCfgShapeShift>(
        R"({1:{"shiftType":1,"shiftTrigger":0.2,"shiftTime":0.2,"duration":1}})");
    AttributeEnemy& monster = AddMonster();
    monster.SetShapeShift(1);
    // The trigger of 0.2 s is 6 ticks, just the 5 + 1 that pass before the long hit. That hit
    // delays the change, which must come within 2 ticks of its end. The second round does the same
    // with the change back: 25 + 1 + 15 ticks are more than the duration of 30.
    for (const bool isShifted : {true, false}) {
        Tick(isShifted ? 5 : 25);
        monster.BeAttack->SetHurtFrame(1); // it stops walking
        Tick();
        monster.BeAttack->SetHurtFrame(15); // longer than the change takes
        Tick(15);
        EXPECT_EQ(monster.IsInAlterShape(), !isShifted);
        Tick(2);
        EXPECT_EQ(monster.IsInAlterShape(), isShifted);
    }
}

TEST_F(SpecialStatesTest, QuickHitsDoNotHoldAChangeOfShapeUp) {
    UseRows<Config::ConfigCfgShapeShift>(
        R"({1:{"shiftType":3,"shiftTrigger":2,"shiftTime":0.2,"duration":1}})");
    AttributeEnemy& monster = AddMonster();
    monster.SetShapeShift(1);
    Tick(2);
    // The change takes 0.2 s, or 6 ticks. A hit in every tick leaves no quiet moment, so if each
    // one began the change anew, it would not be done after 10.
    for (int i = 0; i < 10; ++i) {
        monster.AddHp(-1, nullptr, false);
        Tick();
    }
    EXPECT_TRUE(monster.IsInAlterShape());
}

TEST_F(SpecialStatesTest, ADeadBossSummonsNobody) {
    AttributeEntity& boss = *SpecialEntities::CreateStaicMonster(1, 0, 1, 7);
    boss.InitHp(10);
    boss.AddComp<ComSummonMonster>()->TotalNum = -1;
    Tick(2);
    boss.AddHp(-10, nullptr, false);
    Tick(2);
    // The death has to be carried through although the boss still has its summoning component.
    EXPECT_TRUE(boss.IsHandleDead());
}

TEST_F(SpecialStatesTest, WhatVanishesTakesTheEffectsOfItsBuffsAlong) {
    UseRows<Config::ConfigCfgEffect>("{1:{}}");
    UseRows<Config::ConfigCfgBuffRule>(R"({1:{"type":1}})");
    UseRows<Config::ConfigCfgBuff>(
        R"({1:{"type":4,"mathType":2,"effect":1,"duration":99,"overlayType":1,"targetType":-1}})");
    AttributeEnemy& monster = AddMonster();
    AddMonster();
    Tick(1);
    const int before = State().Datas.Effects.Count();
    BuffMgr::AddBuff(1, monster, monster, nullptr, State().Datas);
    Tick(3);
    EXPECT_EQ(State().Datas.Effects.Count(), before + 1);
    // The buff would last for 99 s, so the effect can vanish within 3 ticks just because its
    // monster does.
    State().AddDeleteAttr(monster);
    Tick(3);
    EXPECT_EQ(State().Datas.Effects.Count(), before);
}

TEST_F(SpecialStatesTest, MonstersDieOfBumpingIntoTheNpc) {
    auto& npc = Cast<AttributeNpc>(*BattleFactory::Create<AttributeNpc>());
    npc.InitAttri(7);
    npc.InitHp(4);
    npc.SetMoveSpeed(3);
    LevelSetup::SetEnemyData(npc, 0, 1, 0, nullptr);
    AttributeEnemy& one = AddMonster();
    AttributeEnemy& other = AddMonster();
    Tick(3);
    EXPECT_TRUE(one.IsDead());
    EXPECT_TRUE(other.IsDead());
    EXPECT_EQ(npc.Hp(), 2);
    // Each bump kills the monster and costs the npc 1 health: 4 - 2 = 2, and 2 / 4 gives the share
    // of 0.5.
    EXPECT_EQ(State().NpcHealth, 0.5f);
}

} // namespace
} // namespace Orvan
