/*
 * Checks what buffs do to heroes in a running fight. Each test loads its own buff rows, runs to
 * frame 50, when the walk in is over, and gives the buffs through BuffMgr. It then looks just
 * before and after the frames when something is due, at 30 frames a second, so a changed duration,
 * delay or interval moves the frames asked for too.
 */
#include <gmock/gmock.h>

#include "PVPFixture.h"
#include "battle/shared/Buffs.h"

namespace Orvan {
namespace {

using enum eBattleSide;

class PVPHeroBattleTest : public PVPFixture {};

// A hero's buffs run on its own clock, and reach the state of the fight.
TEST_F(PVPHeroBattleTest, BuffsRunInAFight) {
    UseRows<Config::ConfigCfgBuffRule>(R"({1:{"type":1},3:{"type":3}})");
    UseRows<Config::ConfigCfgBuff>(R"({
        1:{"type":1,"mathType":2,"value":-30,"duration":9,"interval":1,"buffType":4,"overlayType":3,
           "targetSelect":1,"targetType":-1},
        2:{"type":227,"mathType":2,"value":0.5,"duration":1,"overlayType":1,"targetType":-1}})");
    const int attacker = AddHero(1, Attack), defender = AddHero(1, Defense);
    pvp.Start(false);
    RunTo(50);
    PVPDatas& datas = pvp.DatasInstance;
    BuffMgr::AddBuff(1, Entity(attacker), Entity(defender), nullptr, datas);
    BuffMgr::AddBuff(2, Entity(attacker), Entity(attacker), nullptr, datas);
    // The rate is 1 without the buff, and the 0.5 counts at once, before another frame has run.
    EXPECT_EQ(datas.AtkEnergyTotalFrameRate, 1.5f);
    RunTo(79);
    EXPECT_EQ(Entity(defender).Hp(), 100);
    // Two intervals of 30 frames have passed since frame 50, so 100 has lost 30 twice. The other
    // buff lasted one second and is gone as well.
    RunTo(111);
    EXPECT_EQ(Entity(defender).Hp(), 40);
    EXPECT_EQ(datas.AtkEnergyTotalFrameRate, 1);
    // Two more blows would take 60 of the 40 that are left; HP stop at 0.
    RunTo(171);
    EXPECT_EQ(Entity(defender).Hp(), 0);
}

// A buff that comes later comes, too, when its giver has fallen meanwhile and lies outside the field.
TEST_F(PVPHeroBattleTest, ADelayedBuffOutlastsItsGiver) {
    UseRows<Config::ConfigCfgBuffRule>(R"({1:{"type":1}})");
    UseRows<Config::ConfigCfgBuff>(
        R"({1:{"type":500,"delay":5,"duration":1,"overlayType":1,"targetSelect":1,"targetType":-1}})");
    const int giver = AddHero(1, Attack), ally = AddHero(2, Attack);
    AddHero(1, Defense);
    pvp.Start(false);
    RunTo(50);
    for (const int target : {giver, ally})
        BuffMgr::AddBuff(1, Entity(giver), Entity(target), nullptr, pvp.DatasInstance);
    Kill(giver);
    // The delay of 5 seconds is 150 frames, so the buff is due at 200. The giver lies on the field
    // for only 90 frames after its death and has left it long before.
    RunTo(199);
    ASSERT_FALSE(pvp.DatasInstance.GetRole(giver));
    EXPECT_FALSE(Entity(ally).GetBuff()->HasBuffByConfigID(1));
    RunTo(201);
    EXPECT_TRUE(Entity(ally).GetBuff()->HasBuffByConfigID(1));
    // The fallen giver was a target too, but gets nothing.
    EXPECT_FALSE(Entity(giver).GetBuff()->HasBuffByConfigID(1));
}

// More HP for a while: what they leave doesn't depend on whether somebody has looked in between.
TEST_F(PVPHeroBattleTest, HpFallWithTheirMaximum) {
    UseRows<Config::ConfigCfgBuffRule>(R"({1:{"type":1}})");
    UseRows<Config::ConfigCfgBuff>(
        R"({1:{"type":2,"mathType":2,"value":100,"duration":1,"overlayType":1,"targetType":-1}})");
    PVPEntity& hero = Entity(AddHero(1, Attack, ePVPEntityType::Role, 300)); // more than it can hold
    AddHero(1, Defense);
    pvp.Start(false);
    RunTo(50);
    const auto add = [&] { BuffMgr::AddBuff(1, hero, hero, nullptr, pvp.DatasInstance); };
    add();
    EXPECT_EQ(hero.Hp(), 100);
    // The buff has raised the maximum from 100 to 200 but not HP, so they are filled by hand.
    hero.SetHp(200);
    RunTo(90);
    ASSERT_EQ(hero.MaxHp(), 100);
    add();
    // Nobody has asked for HP since the first buff ended. Had they not fallen to 100 with the
    // maximum then, the 200 would fit under the raised one again and show here.
    EXPECT_EQ(hero.Hp(), 100);
}

// A maximum of 100 less 600 would be below zero; both it and HP are held at 1.
TEST_F(PVPHeroBattleTest, NoDebuffTakesTheLastHitPoint) {
    UseRows<Config::ConfigCfgBuffRule>(R"({1:{"type":1}})");
    UseRows<Config::ConfigCfgBuff>(
        R"({1:{"type":2,"mathType":2,"value":-600,"duration":1,"overlayType":1,"targetType":-1}})");
    PVPEntity& hero = Entity(AddHero(1, Attack));
    AddHero(1, Defense);
    pvp.Start(false);
    RunTo(50);
    BuffMgr::AddBuff(1, hero, hero, nullptr, pvp.DatasInstance);
    EXPECT_EQ(hero.Hp(), 1);
    EXPECT_EQ(hero.MaxHp(), 1);
    // Healing under so low a maximum must not kill the hero either.
    hero.AddHp(20, nullptr, false);
    EXPECT_FALSE(hero.IsDead());
    // The buff ends about frame 80, and the maximum is whole again.
    RunTo(90);
    EXPECT_EQ(hero.MaxHp(), 100);
}

} // namespace
} // namespace Orvan
