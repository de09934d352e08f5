#include <gmock/gmock.h>

#include "PVPFixture.h"
#include "battle/pvp/PVPCasting.h"
#include "battle/pvp/PVPHeroStatus.h"
#include "battle/pvp/PVPRoster.h"
#include "battle/pvp/ai/PVPActions.h"
#include "battle/pvp/entities/PVPCasters.h"
#include "battle/pvp/skills/PVPHalfPauseMgr.h"

namespace Orvan {
namespace {

using enum eBattleSide;
using testing::ElementsAre;
using testing::IsEmpty;

class PVPWorldTest : public PVPFixture {};

// Two heroes without skills walk in, stand there, and the time runs out.
TEST_F(PVPWorldTest, HeroesEnterAndTimeRunsOut) {
    const int attacker = AddHero(1, Attack), defender = AddHero(1, Defense);
    pvp.SetMaxTime(600);
    pvp.Start(false);
    EXPECT_FALSE(pvp.DatasInstance.GetRole(attacker));
    RunTo(1);
    ASSERT_TRUE(pvp.DatasInstance.GetRole(attacker));
    EXPECT_EQ(Entity(attacker).Position(), (Vec3{-10, 0, 0}));
    RunTo(2);
    EXPECT_NEAR(Entity(attacker).Position().x, -9.9, 1e-4);
    RunTo(41);
    EXPECT_NEAR(Entity(attacker).Position().x, -6, 1e-4);
    EXPECT_NEAR(Entity(defender).Position().x, 6, 1e-4);
    const Vec3 place = Entity(attacker).Position();

    RunTo(600);
    EXPECT_EQ(Entity(attacker).Position(), place);
    EXPECT_THAT(messages, IsEmpty());
    Tick(5);
    EXPECT_THAT(messages, IsEmpty());
    Tick();
    const std::vector<Message>& ends = messages[ConstCtrl::PVPBattleEnd];
    ASSERT_EQ(ends.size(), 1u);
    EXPECT_EQ(ends[0].first, 600);
    EXPECT_THAT(ends[0].second, ElementsAre(Value(eBattleResult::Fail)));
    Tick(20);
    EXPECT_EQ(ends.size(), 1u);
    EXPECT_FALSE(pvp.IsWin());
    EXPECT_EQ(PVPHeroStatus::GetHpPercent(0, 1), 1.0f); // still there for the scripts
}

// The same fight, skipped: the same result in one go.
TEST_F(PVPWorldTest, SkipsToTheEnd) {
    AddHero(1, Attack);
    AddHero(1, Defense);
    pvp.Start(false);
    RunTo(10);
    EXPECT_TRUE(pvp.Skip());
    EXPECT_FALSE(pvp.Skip());
    Await([this] { return pvp.IsEnd() && !messages.empty(); });
    ASSERT_EQ(messages[ConstCtrl::PVPBattleEnd].size(), 1u);
    EXPECT_EQ(messages[ConstCtrl::PVPBattleEnd][0].first, 30000);
}

class Broken : public ComUpdateBase {
    ORVAN_LOCAL_TYPE(Broken, ComUpdateBase, "Test.Broken")

public:
    void Update(AttributeBase&, int, IBattleData&) override { throw NullReference("broken"); }
};

// One that can't go on is lost.
TEST_F(PVPWorldTest, SkipsNoVictoryOutOfABrokenFight) {
    const int hero = AddHero(1, Attack);
    AddHero(1, Defense);
    pvp.Start(false);
    RunTo(10);
    Entity(hero).AddComp<Broken>();
    pvp.Skip();
    Await([this] { return !messages.empty(); });
    EXPECT_THAT(messages[ConstCtrl::PVPBattleEnd].at(0).second, ElementsAre(Value(eBattleResult::Fail)));
    EXPECT_FALSE(pvp.IsWin());
}

// A frame that fails is lost, but nobody dies twice of it.
TEST_F(PVPWorldTest, DeathIsToldOnceWhenFramesFail) {
    const int hero = AddHero(1, Attack), other = AddHero(1, Defense);
    AddHero(2, Attack);
    pvp.Start(false);
    RunTo(50);
    Kill(hero);
    RunTo(140);
    Broken& broken = *Entity(other).AddComp<Broken>();
    RunTo(145);
    EXPECT_TRUE(pvp.DatasInstance.GetRole(hero));
    broken.Dispose();
    RunTo(150);
    EXPECT_EQ(messages[ConstCtrl::PVPHeroDie].size(), 1u);
    EXPECT_EQ(pvp.DatasInstance.DeadRoleList.size(), 1u);
}

// The first blow that fells a whole side is not the last one when others are still to come.
TEST_F(PVPWorldTest, SecondWaveCastsByItself) {
    PVPEntity &first = Entity(AddHero(1, Attack)), &defender = Entity(AddHero(1, Defense));
    PVPRoster::AddGenerals(2, 0, 10, 0, 0, 0, 0, 0, 100, 100, 80, 1, 0, 1, 1);
    pvp.Start(false);
    RunTo(50);
    Kill(first.ID());
    EXPECT_TRUE(pvp.CheckIsLastDead(defender, first));
    RunTo(79);
    EXPECT_TRUE(pvp.DatasInstance.FinalAttackAtkEntity);
    RunTo(82);
    EXPECT_FALSE(pvp.DatasInstance.FinalAttackAtkEntity);
}

// A clone shares the station of its maker, and may stand before it in the list.
TEST_F(PVPWorldTest, StationIsTheHeroesNotItsClones) {
    const int dead = AddHero(1, Attack), hero = AddHero(2, Attack);
    AddHero(1, Defense);
    pvp.Start(false);
    RunTo(50);
    Kill(dead);
    RunTo(145);
    const int clone = AddHero(2, Attack, ePVPEntityType::Clone, 10);
    RunTo(150);
    ASSERT_EQ(pvp.DatasInstance.AttackGenerals.begin()->first, clone);
    EXPECT_EQ(PVPHeroStatus::GetRoleId(0, 2), hero);
    EXPECT_EQ(PVPHeroStatus::GetCurHp(0, 2), 100);
}

// A reserve comes in for the first hero that dies; the battle ends when nobody is left.
TEST_F(PVPWorldTest, ReserveStepsInAndTheLastDeathDecides) {
    const int first = AddHero(1, Defense), reserve = AddReserve(2, Defense), next = AddReserve(3, Defense);
    AddHero(1, Attack);
    pvp.Start(false);
    RunTo(50);
    Kill(first);
    RunTo(51);
    EXPECT_EQ(PVPHeroStatus::GetHpPercent(1, 1), 0.0f);
    RunTo(140);
    EXPECT_THAT(messages, IsEmpty()); // it lies there for 90 frames
    RunTo(141);
    ASSERT_EQ(messages[ConstCtrl::PVPHeroDie].size(), 1u);
    EXPECT_THAT(messages[ConstCtrl::PVPHeroDie][0].second, ElementsAre(Value(Defense), Value(1)));
    EXPECT_FALSE(pvp.DatasInstance.GetRole(first));
    RunTo(142);
    EXPECT_TRUE(pvp.DatasInstance.GetRole(reserve));
    EXPECT_TRUE(PVPRoster::IsReserveHeroInBattle(reserve));

    // The dead one comes back with half of its HP, and stays.
    // It stands where it has been put, and is not deleted if that was due.
    const Vec3 place{2, 0, 2};
    Entity(first).SetPos(place, pvp.DatasInstance);
    PVPRoster::RebornDeadRole(&Entity(first), 0.5f, nullptr);
    RunTo(143);
    EXPECT_EQ(Entity(first).Position(), place);
    pvp.DatasInstance.AddDelete(Entity(first));
    RunTo(300);
    EXPECT_TRUE(pvp.DatasInstance.GetRole(first));
    EXPECT_EQ(PVPHeroStatus::GetCurHp(1, 1), 50);

    // The next one comes for the reserve.
    Kill(reserve);
    RunTo(395);
    EXPECT_TRUE(pvp.DatasInstance.GetRole(next));
    Kill(first);
    Kill(next);
    Await([this] { return messages.contains(ConstCtrl::PVPBattleEnd); });
    EXPECT_TRUE(pvp.IsWin());
}

// A side's clones don't count for the other side when time runs out.
TEST_F(PVPWorldTest, TimeOutCountsTheHeroesOfEachSide) {
    AddHero(1, Attack);
    AddHero(2, Attack, ePVPEntityType::Clone);
    AddHero(1, Defense);
    pvp.SetMaxTime(10);
    pvp.Start(false);
    Await([this] { return messages.contains(ConstCtrl::PVPBattleEnd); });
    EXPECT_FALSE(pvp.IsWin());
}

TEST_F(PVPWorldTest, PausesNestAndSpeedsRunWholeFrames) {
    AddHero(1, Attack);
    AddHero(1, Defense);
    pvp.Start(false);
    Tick(2);
    const int start = pvp.Now();
    pvp.Pause();
    pvp.Pause();
    pvp.Resume();
    Tick(5);
    EXPECT_EQ(pvp.Now(), start);
    pvp.Resume();
    pvp.AddSpeed();
    pvp.AddSpeed();
    Tick(2); // the timer joins at the first
    const int resumed = pvp.Now();
    Tick();
    EXPECT_EQ(pvp.Now(), resumed + 3);
    pvp.SetJumpFrame(resumed + 13);
    Tick();
    EXPECT_EQ(pvp.Now(), resumed + 33);
    Tick();
    EXPECT_EQ(pvp.Now(), resumed + 36);

    pvp.SetJumpFrame(1000);
    pvp.Clear();
    AddHero(1, Attack);
    AddHero(1, Defense);
    pvp.Start(false); // runs at its own speed
    Tick(4);
    EXPECT_LT(pvp.Now(), 10);
}

TEST_F(PVPWorldTest, EnergyGrowsToFive) {
    AddHero(1, Attack);
    AddHero(1, Defense);
    pvp.Start(false);
    RunTo(119);
    EXPECT_EQ(PVPCasting::GetEnergyBySide(0), 0);
    RunTo(120);
    EXPECT_EQ(PVPCasting::GetEnergyBySide(0), 1);
    RunTo(700);
    EXPECT_EQ(PVPCasting::GetEnergyBySide(5), 5);
    pvp.DatasInstance.UseEnergyForDefSide(3);
    RunTo(819);
    EXPECT_EQ(PVPCasting::GetEnergyBySide(1), 2);
    RunTo(820);
    EXPECT_EQ(PVPCasting::GetEnergyBySide(1), 3);
    pvp.DatasInstance.AddEnergyForDefSide(-9);
    EXPECT_EQ(PVPCasting::GetEnergyBySide(1), 0);
}

// Whatever a battle leaves behind, the next one with the same set-up gets the same ids and clocks.
TEST_F(PVPWorldTest, BattlesLeaveNothingBehind) {
    const auto setUp = [this] {
        const int hero = AddHero(1, Attack), reserve = AddReserve(2, Attack);
        AddHero(1, Defense);
        EXPECT_EQ(pvp.DatasInstance.TryGetElf(Attack).ID(), 200001);
        return std::array{hero, reserve, Entity(reserve).InitFrame, Entity(hero).Now()};
    };
    const auto before = setUp();
    pvp.Start(false);
    RunTo(50);
    Kill(before[0]);
    RunTo(200);
    EXPECT_GT(Entity(before[1]).InitFrame, 0);
    pvp.Clear();
    EXPECT_EQ(BattleFactory::Count(), 0u);
    EXPECT_EQ(setUp(), before);
}

// Scripts may clear the battle while it tells them something, and go on with the next one at its end.
TEST_F(PVPWorldTest, ScriptsClearAndStartWhenTheyAreTold) {
    std::function<void()> onEnd;
    scripts.functions["Notify.CtrlCsToLua"] = FakeFunction([&](const ValueList& arguments) {
        arguments.front().Get<std::int32_t>() == ConstCtrl::PVPBattleEnd ? onEnd() : pvp.Clear();
    });
    const int hero = AddHero(1, Attack);
    AddHero(2, Attack);
    AddHero(1, Defense);
    pvp.Start(false);
    RunTo(50);
    Kill(hero);
    Await([this] { return pvp.IsEnd(); });
    EXPECT_EQ(BattleFactory::Count(), 0u);
    EXPECT_EQ(pvp.Now(), 0);

    const auto start = [this] {
        pvp.Clear();
        AddHero(1, Attack);
        AddHero(1, Defense);
        pvp.Start(false);
    };
    onEnd = [&] {
        pvp.SetMaxTime(1000);
        start();
    };
    pvp.SetMaxTime(10);
    start();
    RunTo(100);
    EXPECT_FALSE(pvp.IsEnd());
}

// The hero has gone meanwhile, and an elf holds the field.
TEST_F(PVPWorldTest, CastThatComesToNothingLetsOthersCast) {
    AddHero(1, Attack);
    AddHero(1, Defense);
    pvp.Start(false);
    RunTo(50);
    FocusMgr::SetFocus(pvp.DatasInstance.TryGetElf(Attack).ID(), 100);
    pvp.IsActiveSkilling = true;
    pvp.AddBattleEvent(51, static_cast<int>(ePVPBattleEvent::CastAtkActiveSkill), "99");
    RunTo(51);
    EXPECT_FALSE(pvp.IsActiveSkilling);
}

TEST_F(PVPWorldTest, RefusesHeroesOutOfRange) {
    EXPECT_EQ(AddHero(6, Attack), 0);
    EXPECT_EQ(AddHero(0, Attack), 0);
    EXPECT_EQ(AddHero(1, static_cast<eBattleSide>(2)), 0);
    EXPECT_EQ(AddHero(1, Attack, static_cast<ePVPEntityType>(4)), 0);
    EXPECT_EQ(AddHero(1, Attack), 1); // no id was used
}

TEST_F(PVPWorldTest, HeroStaysInsideTheMapOnceItHasComeIn) {
    PVPEntity& hero = Entity(AddHero(1, Defense));
    AddHero(1, Attack);
    pvp.Start(false);
    RunTo(20);
    hero.SetPos({100, 0, 0}, pvp.DatasInstance);
    hero.Sync();
    EXPECT_EQ(hero.Position().x, 100);
    RunTo(60);
    hero.SetPos({100, 0, -100}, pvp.DatasInstance);
    hero.Sync();
    EXPECT_EQ(hero.Position(), (Vec3{25, 0, -25}));
}

TEST_F(PVPWorldTest, HeroLooksForAWayAgainWhenTheBoardHasChanged) {
    PVPComMove& move = *Entity(AddHero(1, Attack)).MoveData();
    pvp.Start(false);
    PVPMap& map = pvp.DatasInstance.mMap;
    for (int y = 0; y < map.Rows(); ++y)
        map.FillCell(12, y, 1, {77, 0});
    EXPECT_FALSE(move.Search(20, 12, 1));
    EXPECT_FALSE(move.Search(20, 12, 2));
    EXPECT_FALSE(move.IsVaild());
    map.ClearCell(12, 3, 1, {77, 0});
    EXPECT_TRUE(move.Search(20, 12, 3));
    EXPECT_TRUE(move.IsVaild());
    EXPECT_TRUE(move.IsOverMoveTime(33));
}

TEST_F(PVPWorldTest, HeroWalksOverTheBoardAndStaysAtTheEnd) {
    PVPEntity& hero = Entity(AddHero(1, Attack));
    pvp.Start(false);
    const auto walk = [&](int frames) {
        for (int i = 0; i < frames; ++i) {
            PVPActionGridMove(hero, pvp.DatasInstance);
            hero.Sync();
        }
    };
    hero.BaseData().TargetPosition = {0, 0, 0};
    walk(90); // of the 9.06 units to the corner of the goal's cell
    EXPECT_LT(hero.Position().x, -1);
    walk(1);
    EXPECT_EQ(hero.Position(), (Vec3{-1, 0, -1}));
    EXPECT_EQ(pvp.DatasInstance.mMap.Get(12, 12), hero.ID());
    EXPECT_EQ(pvp.DatasInstance.mMap.Get(7, 12), PVPMap::NullId);
    hero.SetBaseData(0, eAttribute::MoveSpeed);
    walk(3);
    EXPECT_EQ(hero.Position(), (Vec3{-1, 0, -1}));
}

TEST_F(PVPWorldTest, FindsAFreePlaceBesideAHero) {
    PVPEntity& hero = Entity(AddHero(1, Attack));
    pvp.Start(false);
    EXPECT_EQ(PVPRoster::GetRolePos(hero), (Vec3{-6, 0, 2}));
    for (int x = 0; x < 25; ++x)
        for (int y = 0; y < 25; ++y)
            pvp.DatasInstance.mMap.FillCell(x, y, 1, {77, 0});
    EXPECT_EQ(PVPRoster::GetRolePos(hero), Vec3::Zero);
}

} // namespace
} // namespace Orvan
