/*
 * Tests how skills are chosen and what their casts set off. ProbabilityItem spreads a chance over
 * rounds of casts, ComSkills files skills in groups by trigger type, and ComTriggerEffect runs the
 * actions its config rows name. CountingAction is registered for type 900 and counts its runs, so
 * the tests can see how many actions a moment reached. Config rows must be in place before the
 * skills and effects that read them are made.
 */
#include <gmock/gmock.h>

#include "Buffs.h"
#include "battle/shared/PVPRndUtil.h"
#include "battle/shared/skills/ComSkills.h"
#include "battle/shared/triggers/ComTriggerEffect.h"
#include "battle/shared/triggers/EntityTriggers.h"
#include "battle/shared/triggers/TriggerAction.h"
#include "support/ConsoleLog.h"

namespace Orvan {
namespace {

using testing::AllOf;
using testing::Ge;
using testing::Le;

// The item shares the skill with the fixture, so a Probability set through skill is what the item
// works with. The fixed seed makes the drawn slots the same in each run.
struct ProbabilityTest : testing::Test {
    ProbabilityTest() {
        UseRows<Config::ConfigCfgSkill>("{0:{}}");
        PVPRndUtil::InitSeed(1);
        skill = std::make_shared<TestSkill>(0);
        item = ProbabilityItem(skill);
    }

    std::shared_ptr<TestSkill> skill;
    ProbabilityItem item;
};

TEST_F(ProbabilityTest, TheChanceSetsTheLengthOfARound) {
    // Up to 50 the round is 100 / chance rounded up: 30 gives 3.33, so 4. Above 50 it is 100 /
    // (100 - chance) rounded up: 51 gives 2.04, so 3, and 80 gives 5. A chance of 100 has a round
    // of 1.
    const std::pair<int, int> cases[] = {{1, 100}, {25, 4}, {30, 4}, {33, 4},
                                         {50, 2},  {51, 3}, {80, 5}, {100, 1}};
    for (const auto& [chance, round] : cases) {
        skill->Probability = chance;
        item.CaleCastRound();
        EXPECT_EQ(item.SkillCastRound, round) << chance;
        EXPECT_THAT(item.NextSkillCastTime, AllOf(Ge(0), Le(round))) << chance;
    }
    skill->Probability = 0;
    // With no chance at all the item must neither cast nor draw, since a draw would move the table
    // on for everyone else.
    const int before = PVPRndUtil::Index();
    item.AddCastCount();
    item.AddCastCount();
    EXPECT_FALSE(item.IsCanCast());
    EXPECT_EQ(PVPRndUtil::Index(), before);
}

TEST_F(ProbabilityTest, RunsOnceARound) {
    skill->Probability = 25;
    EXPECT_FALSE(item.IsCanCast());
    item.AddCastCount(); // begins the round and is not counted
    EXPECT_EQ(item.SkillCastCount, 0);
    // The slot is drawn as the round begins. The skill may be cast once the count has reached it;
    // with slot 0 that is at once and the loop below is empty.
    const int slot = item.NextSkillCastTime;
    for (int casts = 0; casts < slot; ++casts) {
        EXPECT_FALSE(item.IsCanCast());
        item.AddCastCount();
    }
    EXPECT_TRUE(item.IsCanCast());
    item.SetCasted();
    EXPECT_FALSE(item.IsCanCast());
    // The count returns to 0 when the round is over. The call after that begins the next round,
    // again of length 4.
    while (item.SkillCastCount != 0)
        item.AddCastCount();
    item.AddCastCount();
    EXPECT_EQ(item.SkillCastRound, 4);
}

class TestSkills : public ComSkills<TestSkill> {
    ORVAN_LOCAL_TYPE(TestSkills, SkillHolder, "Test.Skills")

public:
    // An id of 0 or less makes no skill. AddSkill then returns null and leaves no empty group
    // behind.
    Skill CreateSkillById(int configId, float) override {
        return configId > 0 ? std::make_shared<TestSkill>(configId) : nullptr;
    }
};

TEST(ComSkillsTest, FilesSkillsByTheirTrigger) {
    UseRows<Config::ConfigCfgSkill>("{5:{},6:{}}");
    TestSkills& skills = *BattleFactory::CreateComponent<TestSkills>();
    const auto first = skills.AddSkill(eSkillTriggerType::DieSkill, 5, 1);
    // The same skill object now stands in two groups, so it counts as a normal skill as well, and
    // it comes before skill 6 there.
    skills.AddSkill(eSkillTriggerType::NormalSkill, first);
    skills.AddSkill(eSkillTriggerType::NormalSkill, 6, 1);
    EXPECT_EQ(skills.AddSkill(eSkillTriggerType::Active, 0, 1), nullptr);
    EXPECT_FALSE(skills.IsHasSkillByTriggerType(eSkillTriggerType::Active));
    EXPECT_TRUE(first->IsNormalSkill());
    EXPECT_EQ(skills.GetFirstSkill(eSkillTriggerType::NormalSkill), first.get());
    skills.ClearSkill(*first); // from the group that came first
    EXPECT_EQ(skills.GetFirstSkill(eSkillTriggerType::DieSkill), nullptr);
    // It is still found by id, because ClearSkill left it in the NormalSkill group.
    EXPECT_EQ(skills.GetSkillById(5), first.get());
    EXPECT_TRUE(skills.IsVaildProbalility(5));
    // The component was made without an entity whose end would take it along.
    skills.Dispose();
}

class CountingAction : public TriggerAction {
public:
    bool Run(AttributeBase&, IBattleData&, AttributeBase* target) override {
        ++runs;
        return target != nullptr;
    }

    // Static, because the actions are created inside ComTriggerEffect and the test never gets hold
    // of one.
    static inline int runs = 0;
};

// Built before the tests run, this registers the maker under the number that the rows below give
// as triggetEffectType.
const TriggerAction::Entry kCounting(static_cast<eTriggerType>(900),
                                     [](int) -> std::unique_ptr<TriggerAction> {
                                         return std::make_unique<CountingAction>();
                                     });

class TriggerEffectTest : public BuffFixture {
protected:
    TestTowers battle;
};

TEST_F(TriggerEffectTest, RunsTheActionsOfAMoment) {
    UseRows<Config::ConfigCfgTriggerEffect>(
        R"({1:{"triggetEffectType":900,"triggetTimeType":3,"CountLimit":2},
                                                2:{"triggetEffectType":900,"triggetTimeType":3}})");
    TestEntity& entity = MakeEntity();
    ComTriggerEffect effects;
    effects.InitByIDList(entity, {1, 2}, nullptr);
    // The fixture itself serves as the battle data. The counter is reset first, so each call
    // reports its own runs.
    const auto runs = [&](bool isSingle, AttributeBase* target) {
        CountingAction::runs = 0;
        effects.RunTriggerEffect(eTriggerTimeType::Damage, entity, *this, isSingle, target);
        return CountingAction::runs;
    };
    EXPECT_EQ(runs(false, &entity), 2);
    // A single run stops at the first action that returns true. CountingAction returns false
    // without a target, so both rows run here, while the next call stops after one.
    EXPECT_EQ(runs(true, nullptr), 2);
    EXPECT_EQ(runs(true, &entity), 1);
    effects.SetDamageIndex(eTriggerTimeType::Damage, 1);
    EXPECT_EQ(runs(false, &entity), 2);
    // Row 1 has a CountLimit of 2 and drops out at index 2, though it still ran at index 1. Row 2
    // sets no limit and goes on.
    effects.SetDamageIndex(eTriggerTimeType::Damage, 2);
    EXPECT_EQ(runs(false, &entity), 1);
    EXPECT_FALSE(effects.RunTriggerEffect(eTriggerTimeType::SkillCast, entity, *this, false, &entity));
    EXPECT_THROW(TriggerAction::GetTriggerAction(99, 1, {}, nullptr), NotImplemented);

    UseRows<Config::ConfigCfgTriggerEffect>(R"({1:{"triggetEffectType":4,"triggetTimeType":4}})");
    const ConsoleLog log;
    // An action that can't be made is reported with its row and left out. The row is listed twice
    // but logged once, and the moment then has nothing to run.
    effects.InitByIDList(entity, {1, 1}, nullptr);
    EXPECT_FALSE(effects.RunTriggerEffect(eTriggerTimeType::DamageCalc, entity, *this, false, &entity));
    EXPECT_THAT(log, testing::ElementsAre(testing::HasSubstr("CfgTriggerEffect, row 1: ")));
}

// The cast of a skill reaches its trigger effects by way of the entity's own event.
TEST_F(TriggerEffectTest, ACastRunsTheEffectsOfTheSkill) {
    UseRows<Config::ConfigCfgSkill>(R"({7:{"triggerEffect":[[1,10],[1,900,2.5]]}})"); // 10 has no row
    TestEntity& entity = MakeEntity();
    TestSkills& skills = *entity.AddComp<TestSkills>();
    battle.skills = &skills;
    skills.SkillCurrent = std::make_shared<TestSkill>(7, &entity);
    // The effects must be set up before the event is sent, and the skill must be the current one
    // by then.
    skills.SkillCurrent->InitTriggerEffect(entity);
    CountingAction::runs = 0;
    entity.SendTrigger<TriggerTimeCastSkill>(*this);
    // Effect 10 adds no run and doesn't keep 900 from running.
    EXPECT_EQ(CountingAction::runs, 1);
}

} // namespace
} // namespace Orvan
