/*
 * Follows skills from their config rows to what they do in a fight: cool-downs, turns, casts that
 * follow each other, lent skills, slow motion, clones and the choice of targets. Most tests write
 * small rows, start a duel, cast or add a skill, tick, and then read buffs, cast counts, messages
 * or the random index. Rows are put in place before the skill or buff that reads them is made. The
 * target tests use a field of five heroes of their own and ask the target manager directly.
 */
#include <gmock/gmock.h>

#include "FightFixture.h"
#include "battle/pvp/PVPCasting.h"
#include "battle/pvp/PVPSkillSetup.h"
#include "battle/pvp/entities/PVPComponents.h"
#include "battle/pvp/skills/BattleEventUtil.h"
#include "battle/pvp/skills/PVPEvents.h"
#include "battle/pvp/skills/PVPHalfPauseMgr.h"
#include "battle/pvp/targets/PVPTargetMgr.h"
#include "battle/shared/buffs/BuffMgr.h"

namespace Orvan {
namespace {

using enum eBattleSide;
using testing::ElementsAre;
using testing::IsEmpty;

class SkillTest : public FightFixture {};

TEST_F(SkillTest, CoolDownFollowsTheAttackSpeed) {
    UseSkills(R"(,5:{"type":100,"buttleId":1,"implementTime":0.5,"waitTime":1},
        6:{"type":100,"buttleId":1,"skillTriggerType":7,"skillstartTime":2,"implementTime":0.5,"waitTime":1})");
    StartDuel();
    PVPEntity& hero = Entity(attacker);
    // Set before the skills are added. At 30 frames a second, speed 2 turns 0.5 s into 7.5 frames
    // and 1 s into 15.
    hero.SetAttackSpeed(2);
    PVPSkillBase &normal = AddSkill(attacker, 5), &active = AddSkill(attacker, 6);
    EXPECT_EQ(normal.ExecuteFrame, 7.5f);
    EXPECT_EQ(normal.WaitFrame, 15);
    normal.SetNow(hero);
    hero.SetNow(hero.Now() + 10);
    // Both times together make 22.5 frames; after 10 of them 12.5 are left, reported as 12.
    EXPECT_EQ(normal.GetRemainCDFrame(hero), 12);

    // An active skill waits first; then a cut that comes late counts from now on.
    hero.SetNow(59);
    EXPECT_EQ(active.GetRemainCDFrame(hero), 1);
    active.ResetCD(hero);
    EXPECT_EQ(active.GetRemainCDFrame(hero), 0);
    hero.SetNow(5000);
    // A negative cut lengthens the wait: -1 s adds 30 frames, counted from frame 5000 although the
    // cool-down ran out long before.
    active.DecreaseCD(-1, hero);
    EXPECT_EQ(active.GetRemainCDFrame(hero), 30);
    // Reading the cut also takes it away, so the second call returns 0.
    EXPECT_EQ(active.ReduceCDFrames(), -30);
    EXPECT_EQ(active.ReduceCDFrames(), 0);
    EXPECT_EQ(active.CurCDSeconds(), 1);
}

// A debuff of the own side goes first; without any the weakest one is healed.
TEST_F(SkillTest, TakesADebuffAwayOrHeals) {
    UseRows<Config::ConfigCfgBuff>(R"({7:{"type":500,"value":1,"mathType":2,"duration":100,"executeType":0},
        8:{"type":500,"value":1,"mathType":2,"duration":100,"overlayType":1,"debuff":1}})");
    StartDuel();
    PVPEntity& hero = Entity(attacker);
    PVPSkillBase& skill = CastNew(R"("type":100,"buttleId":1,"consumehp":50)");
    for (const int id : {7, 8})
        BuffMgr::AddBuff(id, hero, hero, &skill, pvp.DatasInstance);
    // Without this check the later EXPECT_FALSE would also pass if the buff had never been there.
    ASSERT_TRUE(HasBuff(hero, 8));
    // Makes room for a heal, so that one given by mistake along with the removal would show in the
    // HP.
    hero.AddHp(-500, nullptr, false);
    const auto hp = hero.Hp();
    skill.CheckRemoveRandomDebuffOrCurve(hero, pvp.DatasInstance);
    EXPECT_FALSE(HasBuff(hero, 8));
    EXPECT_TRUE(HasBuff(hero, 7));
    EXPECT_EQ(hero.Hp(), hp);

    PVPSkillBase& next = CastNew(R"("type":100,"buttleId":1,"consumehp":50)");
    next.CheckRemoveRandomDebuffOrCurve(hero, pvp.DatasInstance);
    // The heal is looked for only after a tick; its 50 are the consumehp of the row.
    Tick();
    EXPECT_EQ(hero.Hp(), hp + 50);
}

// Round skills have their turn whatever their cool-down; in between the normal attack comes.
TEST_F(SkillTest, RoundSkillsTakeTurns) {
    UseSkills(
        R"(,5:{"type":100,"buttleId":1,"attackRange":100,"target":1,"waitTime":0.1},6:{"type":100,"buttleId":1,"target":1,"waitTime":99})");
    StartDuel();
    PVPSkillBase& normal = AddSkill(attacker, 5);
    // One turn in three belongs to the round skill, so 8 normal casts go with 4 round ones, even
    // though skill 6 has a waitTime of 99.
    PVPSkillSetup::AddRoundSkill(attacker, 6, 1);
    PVPSkillSetup::SetSkillRound(attacker, 3);
    const PVPSkillBase& round = *Entity(attacker).SkillData()->GetFirstSkill(eSkillTriggerType::Round);
    // The defender has to outlast all these casts. The limit is raised before the HP, since HP
    // doesn't stay above its limit.
    Entity(defender).SetBaseData(9999, eAttribute::MaxHp);
    Entity(defender).SetHp(9999);
    // The bound of 300 ticks lets a stalled hero fail the counts below instead of looping for
    // ever.
    for (int i = 0; i < 300 && normal.CastCount < 8; ++i)
        Tick();
    EXPECT_EQ(normal.CastCount, 8);
    EXPECT_EQ(round.CastCount, 4);

    // They go on where they were after other skills have taken their place for a while.
    UseRows<Config::ConfigCfgBuff>(R"({8:{"type":223,"duration":1,"overlayType":1,"listInt":[1]}})");
    BuffMgr::AddBuff(8, Entity(attacker), Entity(attacker), nullptr, pvp.DatasInstance);
    for (int i = 0; i < 300 && normal.CastCount < 16; ++i)
        Tick();
    EXPECT_EQ(normal.CastCount, 16);
    EXPECT_EQ(round.CastCount, 8);
}

// What follows a cast: once more by chance, and then another skill that a passive one has named.
TEST_F(SkillTest, CastsFollowEachOther) {
    UseSkills(
        R"(,5:{"type":100,"buttleId":1,"skillTriggerType":1003,"target":1,"skillType":4,"implementTime":0.1},
        6:{"type":100,"buttleId":1,"skillTriggerType":1,"target":1,"skillType":8})");
    StartDuel();
    PVPSkillBase &skill = AddSkill(attacker, 5), &next = AddSkill(attacker, 6);
    PVPSkillMgr::CastSkill(Entity(attacker), &skill, pvp.DatasInstance, true);
    // Set only after the first cast. A chance of 101 makes the repeat certain, which brings the
    // count to 2, and the 8 passed below is the skillType of skill 6, which follows once. Two
    // numbers are drawn in all.
    skill.RepeatChance = 101;
    const int start = PVPRndUtil::Index();
    Entity(attacker).SkillData()->CheckCastAnotherSkillWhenFinish(skill, 100, 8);
    RunTo(pvp.Now() + 20);
    EXPECT_EQ(skill.CastCount, 2);
    EXPECT_EQ(next.CastCount, 1);
    EXPECT_EQ(PVPRndUtil::Index(), start + 2);
}

// Rows that lead back to themselves end.
TEST_F(SkillTest, CyclesOfRowsEnd) {
    // Row 5 names 6 and row 6 names 5 again. The sub-skill is made once, and the chain is cut
    // where it would come back to its start.
    UseSkills(R"(,5:{"type":100,"atkCountType":7,"atkCountSkill":6,"passiveSkillGroup":[6]},
        6:{"type":100,"buttleId":1,"atkCountType":7,"atkCountSkill":5,"passiveSkillGroup":[5]})");
    StartDuel();
    const PVPSkillBase& skill = AddSkill(attacker, 5);
    ASSERT_TRUE(skill.SubSkill);
    EXPECT_FALSE(skill.SubSkill->SubSkill);

    // Adding skill 11 brings in the other nine through its group, and each of those names all ten
    // again. The expected 10 means that a skill already there is not added twice.
    std::string rows; // each names all
    for (int id = 11; id <= 20; ++id)
        rows += "," + ToText(id) +
                R"(:{"skillTriggerType":8,"type":1007,"passiveSkillGroup":[11,12,13,14,15,16,17,18,19,20]})";
    UseSkills(rows);
    AddSkill(attacker, 11);
    EXPECT_EQ(Entity(attacker).SkillData()->GetSkills(eSkillTriggerType::Passive)->size(), 10u);
}

// An elf looks for a place until somebody is there, even when nothing else draws a number.
TEST_F(SkillTest, AnElfTriesOtherPlaces) {
    UseSkills(R"(,3:{"type":100,"skillTriggerType":1003,"attackRange":9,"target":5,"buttleId":1})");
    UseRows<Config::ConfigCfgTarget>(R"({5:{"conTypes":[100,107],"num":1}})");
    // The place is drawn at random, so a single seed could find the lonely hero by luck; eight of
    // them make that unlikely.
    for (int seed = 0; seed < 8; ++seed) {
        // The fixture lives through the whole loop, so both the fight and the messages of the last
        // seed have to go, or an old message would satisfy the check.
        pvp.Clear();
        messages.clear();
        StartDuel();
        const int lonely = AddHero(2, eBattleSide::Attack);
        RunTo(pvp.Now() + 41);
        Cast<PVPEntityRole>(Entity(lonely)).SetInitPos({-12, 0, 12});
        // Seeded only after the run-in, so that numbers drawn while the heroes enter don't shift
        // what the elf gets.
        pvp.SetRndSeed(seed);
        PVPSkillSetup::AddElfSkill(0, 3);
        pvp.SetAutoFight(true);
        RunTo(pvp.Now() + 30);
        EXPECT_FALSE(messages[ConstCtrl::PVPBattleEvent].empty()) << seed;
    }
}

// Watches the speed of the game while it lives.
struct SlowMotionView : IPVPRenderBridging {
    SlowMotionView() { PVPRenderCtrl::SetBridging(this); }
    ~SlowMotionView() override { PVPRenderCtrl::SetBridging(nullptr); }
    void SetTimeScale(float value) override { scale = value; }
    // It starts at 1, the value that the tests expect at the end, so they also check for 0.5 in
    // between to see that slow motion really began.
    float scale = 1;
};

// A hero that leaves the battle doesn't leave it in slow motion.
TEST_F(SkillTest, TimeRunsOnWithoutItsHero) {
    SlowMotionView view;
    StartDuel();
    CastNew(R"("type":100,"buttleId":1,"timeChangeFactor":0.5,"timeChangeFactorTimes":9)");
    Tick();
    EXPECT_EQ(view.scale, 0.5f);
    // The hero is dead and due to disappear at once, while its slow motion still has time to run.
    // So it is the hero's removal that has to bring the scale back to 1.
    Entity(attacker).SetAsDead();
    Entity(attacker).BaseData().SetDisappear(Entity(attacker).Now());
    Tick(3);
    EXPECT_TRUE(pvp.DatasInstance.AttackGenerals.empty());
    EXPECT_EQ(view.scale, 1);
}

// A borrowed skill can end the buff that has lent it, while it runs; its slow motion ends with it.
TEST_F(SkillTest, BorrowedSkillGivesItselfBack) {
    SlowMotionView view;
    StartDuel();
    // The hero's own normal skill, to which it has to return once the lent one is gone.
    AddSkill(attacker, 1);
    // Buff 8 lends skill 6, whose effect 1 adds buff 9, and that one ends buff 8 again. The effect
    // is listed twice, so the skill goes on working through its list after the buff behind it may
    // have ended.
    UseRows<Config::ConfigCfgTriggerEffect>(
        R"({1:{"triggetEffectType":9,"triggetTimeType":1,"buffIDList":[9]}})");
    UseRows<Config::ConfigCfgBuff>(R"({8:{"type":223,"duration":100,"overlayType":1,"listInt":[6]},
                                       9:{"type":500,"duration":1,"overlayType":32,"targetSelect":1}})");
    UseSkills(R"(,6:{"type":112,"skillTriggerType":0,"timeChangeFactor":0.5,
                     "timeChangeFactorTimes":9,"triggetEffectIDList":[1,1]})");
    PVPEntity& hero = Entity(attacker);
    BuffMgr::AddBuff(8, hero, hero, nullptr, pvp.DatasInstance);
    ASSERT_EQ(hero.SkillData()->NormalSkill()->SkillConfigId, 6);
    // CastNormalSkill takes no target, so the hero is pointed at the defender beforehand.
    hero.AttackData().AttackId = defender;
    hero.TargetData().SetMoveTargetId(defender);
    PVPSkillMgr::CastNormalSkill(hero, pvp.DatasInstance);
    EXPECT_EQ(view.scale, 0.5f);
    Tick();
    EXPECT_EQ(hero.SkillData()->NormalSkill()->SkillConfigId, 1);
    EXPECT_EQ(view.scale, 1);
}

// The same with an active skill, which dispels the buff as it is cast and goes on to pause the field.
TEST_F(SkillTest, BorrowedActiveSkillPausesTheField) {
    StartDuel();
    UseRows<Config::ConfigCfgBuff>(R"({8:{"type":223,"duration":100,"overlayType":1,"listInt":[6]},
                                       9:{"type":500,"overlayType":32}})");
    UseSkills(R"(,6:{"type":112,"skillTriggerType":7,"allyBuff":[9],"allyRadius":1})");
    PVPEntity& hero = Entity(attacker);
    BuffMgr::AddBuff(8, hero, hero, nullptr, pvp.DatasInstance);
    // The hero has no active skill of its own here; this one is there only through the buff.
    ASSERT_TRUE(hero.SkillData()->ActiveSkill());
    pvp.AddBattleEvent(pvp.Now() + 1, 5, ToText(attacker));
    Tick();
    // The skill is gone after one tick but its pause has begun all the same. The 100 ticks that
    // follow check that the pause still finds its end without the skill.
    EXPECT_FALSE(hero.SkillData()->ActiveSkill());
    EXPECT_TRUE(PVPHalfPauseMgr::IsEntityHalfPausing(&hero));
    Tick(100);
    EXPECT_FALSE(PVPHalfPauseMgr::IsAnyHalfPausingNow());
}

// An active skill that finds nobody alive pauses nothing, and its hero is not lit.
TEST_F(SkillTest, ActiveSkillWithoutEnemiesLightsNobody) {
    UseSkills(R"(,5:{"type":100,"buttleId":1,"skillTriggerType":7,"target":1})");
    StartDuel();
    AddSkill(attacker, 5);
    Kill(defender);
    // The cast is still announced with one message, though there is nobody left to hit.
    pvp.AddBattleEvent(pvp.Now() + 1, 5, ToText(attacker));
    Tick();
    EXPECT_EQ(messages[ConstCtrl::PVPBattleEvent].size(), 1u);
    EXPECT_FALSE(PVPHalfPauseMgr::IsMasked(attacker));
}

// A wrong buff breaks the cast off. The hero is busy for as long in a replay.
TEST_F(SkillTest, BrokenCastIsReplayedAlike) {
    UseRows<Config::ConfigCfgBuff>(R"({8:{"type":51,"mathType":2}})");
    UseSkills(R"(,5:{"type":100,"skillTriggerType":7,"implementTime":1,"allyBuff":[8]})");
    for (const bool isReplay : {false, true}) {
        pvp.Clear();
        StartDuel();
        const PVPSkillBase& skill = AddSkill(attacker, 5);
        // The same cast comes once as a recorded event for the next frame and once as the player's
        // own order. An implementTime of 1 s is 30 frames, so in both the hero is still casting
        // after 29 ticks and free after the 30th.
        if (isReplay) {
            pvp.AddBattleEvent(pvp.Now() + 1, 5, ToText(attacker));
        } else {
            PVPCasting::CastHeroActiveSkill(attacker);
        }
        Tick(29);
        EXPECT_TRUE(skill.IsCasting(Entity(attacker))) << isReplay;
        Tick();
        EXPECT_FALSE(skill.IsCasting(Entity(attacker))) << isReplay;
    }
}

// Numbers of rows that would stop the game are cut.
TEST_F(SkillTest, NothingComesWithoutLimit) {
    StartDuel();
    CastNew(R"("type":115,"skillTriggerType":0,"count":2000000000,"cdPoint":[50,20,9,0,0])"); // clones clone
    RunTo(pvp.Now() + 200);
    EXPECT_LE(pvp.DatasInstance.AttackGenerals.size(), 50u);
    CastNew(R"("type":106,"buttleId":1,"count":2000000000)");
    // Nothing is expected of the last two casts but that the run comes to its end; numbers taken
    // as they stand would keep it busy far too long.
    CastNew(R"("type":100,"buttleId":1,"splitDamage":2000000000,"bomb":[1,1,1,2000000000])");
    RunTo(pvp.Now() + 20);
}

// Clones stand beside the hero for a while, with its values; what they do counts for it.
TEST_F(SkillTest, ClonesComeAndGo) {
    StartDuel();
    AddSkill(attacker, 1);
    Cast<PVPEntityRole>(Entity(defender)).SetInitPos({0, 0, 2}); // in the way
    Entity(attacker).MoveData()->SetTargetId(defender);
    CastNew(R"("type":115,"skillTriggerType":1003,"count":2,"cdPoint":[50,20,3,0,0])");
    // Ids are given in sequence, so the clones are the two after the defender. Each is measured
    // against the id before it: the first clone against the defender, the second against the first
    // clone.
    for (const int id : {defender + 1, defender + 2})
        EXPECT_GE(Vec3::Distance(Entity(id).Position(), Entity(id - 1).Position()), 4) << id;
    RunTo(pvp.Now() + 2);
    EXPECT_EQ(pvp.DatasInstance.AttackGenerals.size(), 3u);
    const PVPEntity* clone = pvp.DatasInstance.GetRole(defender + 1);
    ASSERT_TRUE(clone);
    EXPECT_EQ(clone->PhysicalAttack(), 50);
    // 20 per cent of the hero's 1000 HP, from the second number of cdPoint.
    EXPECT_EQ(clone->GetBasicData(eAttribute::HP, 0), 200);
    EXPECT_TRUE(clone->SkillData()->NormalSkill());
    RunTo(pvp.Now() + 200);
    EXPECT_EQ(pvp.DatasInstance.AttackGenerals.size(), 1u);
}

TEST_F(SkillTest, ReadsTimelineSteps) {
    Value good = Value::NewTextMap(), bad = Value::NewTextMap();
    // AsTextMap gives only a const view, so the helper casts that away; the maps changed through
    // it are not const themselves.
    const auto set = [](Value& map, const char* key, Value value) {
        const_cast<TextMap*>(map.AsTextMap())->Set(key, std::move(value));
    };
    set(good, "__classKey", "PVPEventCreateMissileBulletCfgItem");
    set(good, "idBullet", 4);
    set(good, "bulletInterval", 0.5);
    set(bad, "__classKey", "Other");
    // The item with an unknown class key is left out without disturbing the other. Its fields
    // reach the item, and Create then picks the event's type by it.
    const auto items = BattleEventUtil::CreateListEventItem({good, bad});
    ASSERT_EQ(items.size(), 1u);
    EXPECT_EQ(items[0].idBullet, 4);
    EXPECT_EQ(items[0].bulletInterval, 0.5f);
    EXPECT_TRUE(dynamic_cast<PVPEventCreateMissileBullet*>(BattleEventUtil::Create(items[0]).get()));
}

// Whom the first attacker chooses among itself (1), an ally (2) and three enemies: 3 near with 80 HP, 4 with
// 30 HP and 5 far off with 80 HP.
struct TargetCase {
    std::string conditions;
    // Zero sets no limit: "100" with 0 returns all three enemies.
    int number;
    std::vector<int> chosen;
};

class TargetTest : public FightFixture, public testing::WithParamInterface<TargetCase> {
protected:
    void SetUp() override {
        FightFixture::SetUp();
        for (const int station : {1, 2})
            AddHero(station, Attack);
        for (const auto& [station, hp] : {std::pair(1, 80), {2, 30}, {3, 80}})
            AddHero(station, Defense, ePVPEntityType::Role, hp);
        pvp.Start(false);
        // The heroes enter first; places and values set before that could be changed by the
        // run-in.
        RunTo(45);
        Entity(3).InitPos({-8, 0, 0});
        Entity(4).InitPos({0, 0, 1});
        Entity(5).InitPos({9, 0, 0});
        // Each enemy gets a trait of its own, so that a filter which looks for it can be told by
        // the id. The career 4 of hero 3 is one of the values in targetNeedData.
        Entity(4).DamageType = eAttackDamageType::MagicAttack;
        Entity(5).SetPhysicalAttack(99);
        Entity(3).SetBasicData(eAttribute::Career, 4);
    }

    std::vector<int> Choose(const std::string& conditions, int number) {
        UseRows<Config::ConfigCfgTarget>(R"({9:{"num":)" + ToText(number) +
                                         R"(,"targetNeedData":[1,4],"conTypes":[)" + conditions + "]}}");
        std::vector<int> ids;
        for (const PVPEntity* target :
             PVPTargetMgr::Instance().GetTargets(Entity(1), 9, pvp.DatasInstance, false))
            ids.push_back(target->ID());
        return ids;
    }
};

TEST_P(TargetTest, Filters) {
    EXPECT_EQ(Choose(GetParam().conditions, GetParam().number), GetParam().chosen);
}

// The order of the ids is checked as well: 113 and 125 return the same enemies as 100 alone, but
// from 5 down to 3. With 101 it is the second code that decides whether the hero itself is among
// the chosen, as 106 gives {2} and 108 gives {1, 2}.
INSTANTIATE_TEST_SUITE_P(
    Rows, TargetTest,
    testing::Values(TargetCase{"100", 0, {3, 4, 5}}, TargetCase{"101,106", 0, {2}},
                    TargetCase{"100,104,102", 2, {4, 5}}, TargetCase{"100,103", 0, {3, 4, 5}},
                    TargetCase{"100,112,102", 1, {5}}, TargetCase{"100,113", 0, {5, 4, 3}},
                    TargetCase{"101,108", 0, {1, 2}}, TargetCase{"100,109", 0, {1}},
                    TargetCase{"100,115", 0, {4}}, TargetCase{"100,118,102", 1, {5}},
                    TargetCase{"100,123", 0, {3}}, TargetCase{"100,125", 0, {5, 4, 3}},
                    TargetCase{"130,128", 0, {1, 2}}, TargetCase{"99,132,100,102", 1, {3}}));

TEST_F(TargetTest, DrawsOncePerEntryTooMany) {
    const int start = PVPRndUtil::Index();
    EXPECT_EQ(Choose("100,111", 1).size(), 1u);
    // Three enemies for one place are two too many, hence two draws. With room for all three the
    // index stays where it is.
    EXPECT_EQ(PVPRndUtil::Index(), start + 2);
    EXPECT_EQ(Choose("100,111", 3).size(), 3u);
    EXPECT_EQ(PVPRndUtil::Index(), start + 2);
}

TEST_F(TargetTest, CharmedHeroTurnsOnItsOwnSideAndTauntsComeFirst) {
    Entity(1).SetBuffData(eAttribute::Charmed, 1);
    EXPECT_THAT(Choose("100", 0), ElementsAre(2));
    UseRows<Config::ConfigCfgBuff>(R"({8:{"type":220,"value":1,"mathType":2,"duration":100}})");
    BuffMgr::AddBuff(8, Entity(5), Entity(5), nullptr, pvp.DatasInstance);
    // The charm still holds, so 101 now means the enemies, and the taunt puts 5 ahead of 3 and 4.
    EXPECT_THAT(Choose("101,106", 1), ElementsAre(5));
}

} // namespace
} // namespace Orvan
