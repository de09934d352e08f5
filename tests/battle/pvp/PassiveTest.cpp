/*
 * Feeds events into the trigger queue of a duelling hero and checks how its passive skill answers,
 * by the buffs given, the damage dealt and the random numbers drawn. The tests start a duel from
 * the fixture, put the columns under test into a skill row and run a few ticks. The parameterised
 * cases share one body and differ only in row, event and expected result. The random index is read
 * before and after, since a draw too many would shift the numbers that come later in a fight. The
 * last test evaluates lists of conditions directly, without events.
 */
#include <gmock/gmock.h>

#include "FightFixture.h"
#include "battle/pvp/passive/PVPSkillConditions.h"
#include "battle/pvp/passive/PassiveTriggers.h"
#include "battle/shared/buffs/Buff.h"

namespace Orvan {
namespace {

using enum eBattleSide;

// What a passive skill of the attacker does when its event comes: which buffs of 7 and 9 there are on both
// heroes, and how many numbers it has drawn.
struct PassiveCase {
    const char* name;
    const char* skill; // columns of row 3
    // Held by reference, so the object that On returns has to outlive the building of the cases.
    IBattleTrigger& trigger;
    // Order counts here: SelfByPoints expects {9, 7} from the points [7,9], which is the order of
    // the hero's buff list.
    std::vector<int> own, others;
    int draws = 0;
};

class PassiveTest : public FightFixture, public testing::WithParamInterface<PassiveCase> {
protected:
    void SetUp() override {
        FightFixture::SetUp();
        UseRows<Config::ConfigCfgBuff>(
            R"({7:{"type":500,"value":1,"mathType":2,"duration":100,"targetSelect":1,"overlayType":1},
            9:{"type":501,"value":1,"mathType":2,"duration":100,"targetSelect":1,"overlayType":2}})");
    }

    static std::vector<int> Buffs(PVPEntity& entity) {
        std::vector<int> ids;
        for (const auto& buff : entity.GetBuff()->GetBuffLinkedList())
            ids.push_back(buff->BuffConfigId);
        return ids;
    }

    // The columns are bare JSON members; the row's key, its braces and the trigger type 8 are
    // supplied here.
    PVPSkillBase& AddPassive(const std::string& columns) {
        UseSkills(R"(,3:{"skillTriggerType":8,)" + columns + "}");
        return AddSkill(attacker, 3);
    }
};

TEST_P(PassiveTest, Reacts) {
    StartDuel();
    PVPEntity& hero = Entity(attacker);
    AddPassive(GetParam().skill);
    // The event is queued by hand and no real hit goes before it, so the attacker, the critical
    // flag and the last hit are filled in first.
    hero.AttackData().AttackId = defender;
    hero.AttackData().IsCritical = true;
    hero.SkillData()->LastHitEntity = &Entity(defender);
    hero.SkillData()->LastHitTargetSkill = PVPSkillMgr::GetSkill(1);
    // Read after the setup, so that numbers drawn while the duel starts are not counted.
    const int start = PVPRndUtil::Index();
    hero.TriggerQueue.Enqueue(&GetParam().trigger);
    Tick(2);
    EXPECT_EQ(Buffs(hero), GetParam().own);
    EXPECT_EQ(Buffs(Entity(defender)), GetParam().others);
    EXPECT_EQ(PVPRndUtil::Index() - start, GetParam().draws);
}

template <class T> IBattleTrigger& On() {
    return IBattleTrigger::Of<T>();
}

// OtherEvent and EnemyDead both have type 1007, and it answers only to the second one's event.
// With probability 101 a number is drawn and the buff comes; without that column the number is
// still drawn but no buff follows.
INSTANTIATE_TEST_SUITE_P(
    Kinds, PassiveTest,
    testing::Values(
        PassiveCase{
            "OtherEvent", R"("type":1007,"target":4,"buffArr":[7])", On<PassiveHurtTrigger>(), {}, {}},
        PassiveCase{
            "EnemyDead", R"("type":1007,"target":1,"buffArr":[7])", On<PassiveEnemyDeadTrigger>(), {}, {7}},
        PassiveCase{"SelfByPoints",
                    R"("type":1008,"cdPoint":[7,9])",
                    On<PassiveCastProbabilitySkillTrigger>(),
                    {9, 7},
                    {}},
        PassiveCase{"HurtByChance",
                    R"("type":1009,"probability":101,"buffArr":[7])",
                    On<PassiveHurtTrigger>(),
                    {7},
                    {},
                    1},
        PassiveCase{"HurtWithoutChance", R"("type":1009,"buffArr":[7])", On<PassiveHurtTrigger>(), {}, {}, 1},
        PassiveCase{"HurtByCrit", R"("type":1010,"buffArr":[7])", On<PassiveHurtTrigger>(), {7}, {}},
        PassiveCase{"HitOther",
                    R"("type":1004,"cdPoint":[0,0],"buffArr":[9])",
                    On<PassiveHitTargetTrigger>(),
                    {},
                    {9}},
        PassiveCase{"Healed", R"("type":1006,"target":1,"buffArr":[9])", On<PassiveAddHpTrigger>(), {}, {9}}),
    [](const auto& info) { return std::string(info.param.name); });

// A counter-attack draws each time; heroes that strike themselves don't go on for ever.
TEST_F(PassiveTest, CounterAttack) {
    StartDuel();
    AddPassive(R"("type":1005,"probability":101,"skillDamage":[0.305])");
    PVPEntity& hero = Entity(attacker);
    hero.AttackData().AttackId = defender;
    const int start = PVPRndUtil::Index();
    // Both events wait in the queue before the ticks, and the index has to rise by one for each.
    hero.QueueTrigger<PassiveHurtTrigger>();
    hero.QueueTrigger<PassiveGetAttackTrigger>();
    Tick(2);
    EXPECT_EQ(Entity(defender).Hp(), 940);
    EXPECT_EQ(PVPRndUtil::Index(), start + 2);
    hero.AttackData().AttackId = attacker;
    hero.QueueTrigger<PassiveHurtTrigger>();
    Tick(2);
    EXPECT_EQ(hero.Hp(), 1000);
}

// Each step down in HP happens once, the first that fits at a time.
TEST_F(PassiveTest, StepsOfHp) {
    StartDuel();
    // The points are pairs of a percentage and a buff. At 700 of 1000 HP only the 80 is passed,
    // which gives 9; at 400 the 50 is passed too, which gives 7; at 300 both are used up.
    UseSkills(R"(,3:{"type":112,"skillTriggerType":5,"cdPoint":[50,7,80,9]})");
    AddSkill(attacker, 3);
    PVPEntity& hero = Entity(attacker);
    hero.AddHp(-300, nullptr, false);
    Tick(2);
    EXPECT_EQ(Buffs(hero), std::vector{9});
    hero.AddHp(-300, nullptr, false);
    Tick(2);
    EXPECT_EQ(Buffs(hero), (std::vector{7, 9}));
    hero.AddHp(-100, nullptr, false);
    Tick(2);
    EXPECT_EQ(Buffs(hero).size(), 2u);
}

TEST_F(PassiveTest, ConditionsStopAtTheFirstThatFails) {
    UseRows<Config::ConfigCfgPVPCondition>(R"({1:{"type":1,"opType":1,"valueList":[0.5]},2:{"type":2},
        3:{"type":7,"opType":0,"valueList":[2]},4:{"type":6,"opType":4,"valueList":[4,100]},
        5:{"type":10,"opType":4,"valueList":[1]},6:{"type":12}})");
    StartDuel();
    PVPEntity& hero = Entity(attacker);
    const auto holds = [&](const std::vector<int>& ids) {
        return PVPConditionCom(ids).IsValid(hero, PVPSkillMgr::GetSkill(1).get());
    };
    // Condition 1 fails at full HP and 2 is the one that draws. So {1, 2} leaves the index alone,
    // while {2, 1} moves it by one before it fails. An empty list holds.
    const int start = PVPRndUtil::Index();
    EXPECT_TRUE(holds({}));
    EXPECT_TRUE(holds({6}));
    EXPECT_FALSE(holds({1, 2}));
    EXPECT_EQ(PVPRndUtil::Index(), start);
    EXPECT_FALSE(holds({2, 1}));
    EXPECT_EQ(PVPRndUtil::Index(), start + 1);
    // Just below half of 1000, so that condition 1 with its 0.5 now holds.
    hero.SetHp(499);
    EXPECT_TRUE(holds({1, 3, 4, 5}));
}

} // namespace
} // namespace Orvan
