/*
 * Runs duels frame by frame and checks in which frame casts, bullets, hits, passive skills and the
 * end of a battle take effect. The tests take their heroes and tables from FightFixture, note the
 * current frame, and then run to frames just before and just after the expected change.
 * TimelineTest does this for a list of skill rows with one test body, watching for new bullets
 * after each tick. Some tests also compare the cursor of the random numbers, as one draw more or
 * less would shift the draws that come after it.
 */
#include <gmock/gmock.h>

#include "FightFixture.h"
#include "battle/pvp/PVPSkillSetup.h"
#include "battle/pvp/damage/PVPDamageUtil.h"
#include "battle/pvp/entities/ComHitBomb.h"
#include "battle/pvp/entities/PVPEntityBullet.h"
#include "battle/pvp/skills/ComPVPSkills.h"
#include "battle/pvp/skills/PVPSkillMgr.h"
#include "battle/pvp/targets/PVPTargetMgr.h"
#include "battle/shared/PVPRndUtil.h"
#include "battle/shared/buffs/BuffMgr.h"
#include "battle/shared/buffs/ComBuff.h"
#include "data/Tables.h"

namespace Orvan {
namespace {

using enum eBattleSide;
using testing::ElementsAre;

class FightTest : public FightFixture {};

// A hero casts at one frame, the bullet is made in the next and hits after its wait and its flight.
TEST_F(FightTest, NormalAttackHitsSevenFramesAfterTheCast) {
    StartDuel();
    PVPSkillBase& skill = AddSkill(attacker, 1);
    skill.ResetCD(Entity(attacker));
    // The cursor is noted before the cast and compared at the end: a plain hit must not draw from
    // the general random numbers.
    const int start = pvp.Now(), general = PVPRndUtil::Index();
    RunTo(start + 1);
    EXPECT_EQ(skill.CastCount, 1);
    EXPECT_EQ(pvp.DatasInstance.mOthers.Count(), 0);
    RunTo(start + 2);
    EXPECT_EQ(pvp.DatasInstance.mOthers.Count(), 1);
    RunTo(start + 7);
    EXPECT_EQ(Entity(defender).Hp(), 1000);
    // Cast in frame 1, bullet in frame 2, hit in frame 8. Attack 100 times the factor 1.5 takes
    // 150 of 1000 HP.
    RunTo(start + 8);
    EXPECT_EQ(Entity(defender).Hp(), 850);
    RunTo(start + 10);
    EXPECT_EQ(pvp.DatasInstance.mOthers.Count(), 0);
    EXPECT_EQ(PVPRndUtil::Index(), general);
    EXPECT_EQ(PVPDamageUtil::Instance().GetAttackerTotalDamage(), 150);
    EXPECT_EQ(PVPDamageUtil::Instance().mDefensesSumGotDamageDic.GetOr(1000 + defender, 0), 150);
}

// The next fight's heroes get the same ids.
TEST_F(FightTest, StartSkillsAreCountedForTheirOwnFight) {
    std::string& other = loader.texts["Config/ConfigOther.txt"];
    const std::string_view delay = "\"PVPDelayCaptureStartSkillEffect\":";
    // The one character after the key, its old value, is replaced too, so this fits a value of a
    // single digit. A missing key makes replace throw.
    other.replace(other.find(delay), delay.size() + 1,
                  R"("PVPStartSkillEffect":[1],)" + std::string(delay) + "2");
    // Reads the changed text, so it has to come after the replacement and before the fight starts.
    Config::ConfigMgr::Add(std::make_unique<Config::ConfigOther>());
    StartDuel();
    PVPEntity& hero = Entity(attacker);
    BuffMgr::AddBuff(7, hero, hero, &CastNew(R"("IsStartSkillWithEffect":1)"), pvp.DatasInstance);
    RunTo(70);
    EXPECT_EQ(pvp.GetStartSkillEffectCount(attacker), 1);
    pvp.Clear();
    // A count left over from the first fight would be added to the hero that gets this id next.
    EXPECT_EQ(pvp.GetStartSkillEffectCount(attacker), 0);
}

// The other side's passive skill reacts when its hero's triggers run next, not within the hit.
TEST_F(FightTest, KillRunsThePassiveSkillsOfTheOtherSide) {
    StartDuel(100);
    AddSkill(attacker, 2);
    AddSkill(attacker, 1).ResetCD(Entity(attacker));
    // Skill 1 hits eight frames after it is made ready, and its 150 damage is more than the
    // defender's 100 HP.
    const int hit = pvp.Now() + 8;
    RunTo(hit);
    EXPECT_TRUE(Entity(defender).IsDead());
    EXPECT_FALSE(HasBuff(Entity(attacker), 7));
    RunTo(hit + 1);
    EXPECT_TRUE(HasBuff(Entity(attacker), 7));
}

// Its time comes when the battle is won and only runs out.
TEST_F(FightTest, ArtifactStaysSilentAfterTheEnd) {
    int told = 0;
    scripts.functions["Notify.ViewCsToLua"] = FakeFunction([&](const ValueList& arguments) {
        told += arguments.front().Get<std::int32_t>() == ConstView::OnPVPCastArtifactSkill;
    });
    // 4.45 seconds are 133.5 frames, just past frame 132, where the battle is already over. The 20
    // ticks after that carry it beyond this point.
    UseSkills(R"(,3:{"type":100,"skillTriggerType":1500,"waitTime":4.45})");
    StartDuel();
    PVPSkillSetup::AddArtifactSkill(3, 1, 1);
    Kill(attacker);
    RunTo(132);
    EXPECT_TRUE(pvp.IsEnd());
    Tick(20);
    EXPECT_EQ(told, 0);
}

// How one cast runs, frame by frame: what is in the air, and whom it hits in the end.
struct TimelineCase {
    const char* name;
    const char* skill;      // row 3, the attacker's only skill
    std::vector<int> shots; // frames after the cast at which bullets appear
    int draws;              // of the general cursor, while it runs
};

class TimelineTest : public FightFixture, public testing::WithParamInterface<TimelineCase> {};

TEST_P(TimelineTest, ShootsInTime) {
    const std::string common = R"("skillTriggerType":1003,"attackRange":100,"buttleId":1,"target":3,)";
    UseSkills(",3:{" + common + GetParam().skill + "}");
    StartDuel();
    PVPSkillBase& skill = AddSkill(attacker, 3);
    const int general = PVPRndUtil::Index(), start = pvp.Now();
    PVPSkillMgr::CastSkill(Entity(attacker), &skill, pvp.DatasInstance, true);
    std::vector<int> shots;
    int last = 0;
    for (int i = 0; i < 60; ++i) {
        Tick();
        int newest = last;
        for (int k = 0; k < pvp.DatasInstance.mOthers.Count(); ++k) {
            const int id = pvp.DatasInstance.mOthers.GetIndex(k)->ID();
            // Ids grow, so an id above the highest one of the last tick is a new bullet. Comparing
            // with last, not with newest, counts two bullets of the same frame whatever their
            // order in the list.
            if (id > last) shots.push_back(pvp.Now() - start);
            newest = std::max(newest, id);
        }
        last = newest;
    }
    EXPECT_EQ(shots, GetParam().shots);
    EXPECT_EQ(PVPRndUtil::Index() - general, GetParam().draws);
}

// With 30 frames a second, an interval of 0.2 is 6 frames: Missiles come at 7, 13 and 19. The
// entries of bulletInterval count from the cast and not from the shot before: 0.1, 0.3 and 0.5 are
// 3, 9 and 15 frames, and one more gives 4, 10 and 16. The names become part of the test names, so
// they must be unique and hold only letters, digits or underscores.
INSTANTIATE_TEST_SUITE_P(
    Skills, TimelineTest,
    testing::Values(
        TimelineCase{"Plain", R"("type":100)", {1}, 0},
        TimelineCase{"Missiles", R"("type":109,"count":3,"attackInterval":0.2)", {7, 13, 19}, 3},
        TimelineCase{"ShuffledMissiles", R"("type":106,"attackInterval":0.2)", {7}, 1},
        TimelineCase{
            "Volley", R"("type":107,"bulletList":[1,1,1],"bulletInterval":[0.1,0.3,0.5])", {4, 10, 16}, 2},
        TimelineCase{"DrawnVolley", R"("type":107,"count":2,"attackInterval":0.1,"cdPoint":[1])", {4, 7}, 6},
        TimelineCase{"FixedCount", R"("type":113,"count":3,"attackInterval":0.1)", {1, 3, 6}, 3},
        TimelineCase{
            "Burst",
            R"("type":100,"atkCountType":108,"atkCountTrigger":1,"attackInterval":0.1,"bulletList":[1,1])",
            {2, 5},
            0}),
    [](const auto& info) { return std::string(info.param.name); });

} // namespace
} // namespace Orvan
