/*
 * Checks how the ComBuff of an entity stacks, displaces, suppresses, times and ends buffs, and
 * what table rows make of them. ComBuffTest does so in a tower battle, HeroBuffTest in a hero
 * battle, with row actions, skill triggers and changes of skills or looks. A test loads its rows,
 * adds buffs, then runs frames or ends buffs by hand, and compares held ids, totals or the state
 * of the battle double. Durations are in seconds of 30 frames, and a buff is still in force on its
 * last frame.
 */
#include <gmock/gmock.h>

#include "Buffs.h"
#include "battle/shared/PVPRndUtil.h"
#include "battle/shared/buffs/BuffBase.h"
#include "battle/shared/buffs/kinds/HeroBuffs.h"
#include "core/SEntity.h"
#include "core/modules/Notify.h"
#include "support/ConsoleLog.h"

namespace Orvan {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::StartsWith;

class ComBuffTest : public BuffFixture {
protected:
    TestTowers battle;
};

TEST_F(ComBuffTest, StacksByTheRuleOfTheGroup) {
    UseBuffs(R"({
        1:{"type":4,"mathType":2,"value":5,"duration":1,"overlayType":1,"targetType":-1},
        2:{"type":4,"mathType":2,"value":5,"duration":1,"overlayType":2,"targetType":-1},
        3:{"type":4,"mathType":2,"value":5,"duration":1,"overlayType":3,"limit":2,"targetType":-1},
        5:{"type":4,"mathType":2,"value":5,"duration":1,"overlayType":5,"targetType":-1},
        6:{"type":4,"mathType":2,"value":5,"duration":1,"overlayType":6,"targetType":-1}})");
    // Three copies of 5 are added in one frame. Groups 1 and 5 keep one, group 2 keeps one and
    // adds up the time, 3 * 30 = 90 frames, group 3 keeps as many as its limit of 2, and group 6
    // keeps one that carries the sum, 15.
    const struct {
        int buff;
        std::size_t held;
        int total, lastFrame;
    } cases[] = {{1, 1, 5, 30}, {2, 1, 5, 90}, {3, 2, 10, 30}, {5, 1, 5, 30}, {6, 1, 15, 30}};
    for (const auto& [buff, held, total, lastFrame] : cases) {
        SCOPED_TRACE(buff);
        // Restarts the clock, so that lastFrame is also the frame number in each case.
        BattleModel::Instance().Now = 0;
        TestEntity& entity = MakeEntity();
        for (int i = 0; i < 3; ++i)
            Add(buff, entity);
        EXPECT_EQ(Held(entity).size(), held);
        EXPECT_EQ(entity.GetBuffValue(eAttribute::PhysicalAttack), total);
        Run(lastFrame);
        EXPECT_EQ(entity.GetBuffValue(eAttribute::PhysicalAttack), total);
        // A buff of 30 frames that came at frame 0 still counts at 30 and is gone at 31.
        Run(1);
        EXPECT_THAT(Held(entity), IsEmpty());
        EXPECT_THAT(Totals(entity), IsEmpty());
    }
}

TEST_F(ComBuffTest, OneOfAPriorityGroupIsInForce) {
    UseBuffs(R"({
        1:{"type":4,"mathType":2,"value":1,"duration":9,"overlayType":4,"priority":1,"targetType":-1},
        2:{"type":4,"mathType":2,"value":2,"duration":1,"overlayType":4,"priority":2,"targetType":-1},
        3:{"type":4,"mathType":2,"value":3,"duration":9,"overlayType":4,"priority":3,"targetType":-1}})");
    TestEntity& entity = MakeEntity();
    ComBuff& buffs = *entity.GetBuff();
    const auto attack = [&] { return entity.GetBuffValue(eAttribute::PhysicalAttack); };
    // Added out of order on purpose: 3 displaces 1, and 2 has to wait from the start.
    Add(1, entity);
    Add(3, entity);
    Add(2, entity);
    EXPECT_EQ(attack(), 3);
    // The turn goes to the highest priority that is left, which is 2, and not to 1, which was in
    // force before 3.
    buffs.ClearBuffByConfigID(entity, 3, *this);
    EXPECT_EQ(attack(), 2);
    Add(3, entity);
    Run(40); // the time of 2 runs out while it is displaced
    // 1 goes first, so that nothing is left to take over when 3 ends. A total other than 0 would
    // mean that 2 came back after its time.
    buffs.ClearBuffByConfigID(entity, 1, *this);
    buffs.ClearBuffByConfigID(entity, 3, *this);
    EXPECT_THAT(Held(entity), IsEmpty());
    EXPECT_THAT(Totals(entity), IsEmpty());
}

TEST_F(ComBuffTest, SuppressedBuffsComeBackWhenNothingHoldsThemDown) {
    UseBuffs(R"({
        1:{"type":4,"mathType":2,"value":1,"duration":9,"overlayType":3,"targetType":-1},
        2:{"type":5,"mathType":2,"value":1,"duration":9,"overlayType":33,"ignoreBuff":[3],"targetType":-1},
        3:{"type":5,"mathType":2,"value":1,"duration":9,"overlayType":33,"ignoreBuff":[3],"targetType":-1}})");
    TestEntity& entity = MakeEntity();
    ComBuff& buffs = *entity.GetBuff();
    const auto attack = [&] { return entity.GetBuffValue(eAttribute::PhysicalAttack); };
    Add(1, entity);
    // Both 2 and 3 hold group 3 down, so the end of one of them must not bring buff 1 back yet.
    Add(2, entity);
    Add(3, entity);
    Add(1, entity); // refused
    EXPECT_EQ(attack(), 0);
    buffs.ClearBuffByConfigID(entity, 2, *this);
    EXPECT_EQ(attack(), 0);
    buffs.ClearBuffByConfigID(entity, 3, *this);
    // 1 and not 2: the refused copy wasn't kept for later.
    EXPECT_EQ(attack(), 1);
}

TEST_F(ComBuffTest, PeriodicBuffsRunByTheirIntervalAndMaySettleAtOnce) {
    UseBuffs(R"({
        1:{"type":1,"mathType":2,"value":-10,"duration":4,"interval":1,"buffType":4,"overlayType":3,"targetType":-1},
        2:{"type":1,"mathType":2,"value":-10,"duration":4,"interval":1,"buffType":2,"overlayType":3,"targetType":-1},
        3:{"type":107,"mathType":2,"value":1,"duration":0,"overlayType":1,"targetType":-1}})");
    TestEntity& later = MakeEntity();
    TestEntity& atOnce = MakeEntity();
    Add(1, later);
    Add(2, atOnce);
    // With buffType 4 the first hit comes after a whole interval, at frame 30. With buffType 2 the
    // first one has already landed by now.
    Run(29);
    EXPECT_EQ(later.Hp(), 1000);
    EXPECT_EQ(atOnce.Hp(), 990);
    Run(1);
    EXPECT_EQ(later.Hp(), 990);

    Run(5); // 85 frames are left: two hits, and one for the rest
    Add(3, later);
    // At frame 35, 85 of the 120 frames are left: 85 / 30 gives 2 hits, and the remaining 25
    // frames count as one more, so 990 - 3 * 10 = 960.
    EXPECT_EQ(later.Hp(), 960);
    // Even with a duration of 0 the settling buff stays listed until the next update.
    EXPECT_THAT(Held(later), ElementsAre(3));
    Run(1);
    EXPECT_THAT(Held(later), IsEmpty());
}

TEST_F(ComBuffTest, AnEndingBuffTakesItsOwnTint) {
    Gamer::Scene().AddComponent<CompNotifyCtrl>();
    UseRows<Config::ConfigCfgBuffColor>(R"({1:{"r":255}, 2:{"g":255}})");
    UseBuffs(R"({
        1:{"type":4,"mathType":2,"duration":1,"overlayType":3,"targetType":-1,"effectColor":1},
        2:{"type":4,"mathType":2,"duration":2,"overlayType":3,"targetType":-1,"effectColor":2}})");
    TestEntity& entity = MakeEntity();
    Add(1, entity);
    Add(2, entity);
    Run(31);
    // Buff 1 ends while the newer buff 2 goes on. If the newest tint were taken off instead, the
    // red one would be at the back.
    EXPECT_EQ(entity.ColorForce().back()->ColTo.g, 1);
    Run(30);
    // Both buffs are over, so the entry that remains belongs to neither.
    EXPECT_EQ(entity.ColorForce().size(), 1u);
}

TEST_F(ComBuffTest, ADelayedBuffNeedsItsSourceInTheBattle) {
    UseBuffs(
        R"({1:{"type":4,"mathType":2,"value":1,"duration":1,"delay":0.5,"targetSelect":1,"overlayType":3,
                      "targetType":-1}, 2:{"type":4,"targetType":-1}})");
    TestEntity& source = MakeEntity();
    TestEntity& target = MakeEntity();
    // 0.5 seconds are 15 frames. The targetSelect of the row sends the buff to the target; a row
    // without it goes to the source.
    BuffMgr::AddBuff(1, source, target, nullptr, *this);
    Run(14);
    EXPECT_THAT(Held(target), IsEmpty());
    Run(1);
    EXPECT_THAT(Held(target), ElementsAre(1));
    BuffMgr::AddBuff(1, source, target, nullptr, *this);
    BattleFactory::Dispose(source);
    const ConsoleLog log;
    Run(15);
    // This is the first copy, which came at frame 15 and lasts 30 frames. Group 3 would allow a
    // second beside it, so a single id shows that the delayed one was dropped.
    EXPECT_THAT(Held(target), ElementsAre(1));
    EXPECT_THAT(log, IsEmpty()) << "that happens in every fight";
    // Made without MakeEntity, so GetEntity finds nothing under id 9.
    Add(2, TestEntity::Make(9));
    EXPECT_THAT(log, ElementsAre("buff 2 is dropped: its target is not in the battle"));
}

TEST_F(ComBuffTest, FaultyRowsAreReportedAndGoNoFurther) {
    // Has to exist before UseBuffs, as row 5 is reported while the table loads. Row 6 has no
    // mathType either, but its type goes unreported.
    ConsoleLog log;
    UseBuffs(R"({
        1:{"type":72,"mathType":2,"value":2,"duration":1,"overlayType":3,"targetType":-1},
        2:{"type":72,"mathType":2,"value":1,"duration":1,"overlayType":3,"targetType":-1},
        3:{"type":51,"mathType":2,"value":1,"duration":1,"overlayType":3,"targetType":-1},
        5:{"type":4,"value":1}, 6:{"type":223}})");
    EXPECT_THAT(log, ElementsAre(HasSubstr("CfgBuff, row 5, without a mathType")));
    TestEntity& entity = MakeEntity();
    // Row 1 adds buff 2 and row 2 adds buff 1, with no interval in between, so unchecked the
    // adding would not end.
    Add(1, entity);
    EXPECT_THAT(log, Contains(StartsWith("buffs add each other")));
    EXPECT_THROW(Add(3, entity), FormatError);
    // There is no row 4. Unlike type 51 above, that is logged and doesn't throw.
    Add(4, entity);
    EXPECT_THAT(log, Contains("没有配置，不加buff4"));
}

TEST_F(ComBuffTest, BuffsThatMultiplyComeToALimit) {
    UseBuffs(R"({1:{"type":72,"mathType":2,"value":1,"duration":9,"interval":0.1,"buffType":4,"overlayType":3,
                    "targetType":-1}})");
    TestEntity& entity = MakeEntity();
    // The buff adds itself every 3 frames, and so does each copy. In 60 frames that would be 20
    // doublings, over a million copies, and with 9 seconds to run none of them ends in the
    // meantime.
    Add(1, entity);
    Run(60);
    EXPECT_THAT(Held(entity), testing::SizeIs(500));
}

TEST_F(ComBuffTest, OnlyAChanceDrawsANumber) {
    UseBuffs(R"({
        1:{"type":4,"mathType":2,"value":1,"duration":1,"overlayType":3,"targetType":-1},
        2:{"type":4,"mathType":2,"value":1,"duration":1,"overlayType":3,"targetType":-1,"probability":0.5}})");
    TestEntity& entity = MakeEntity();
    // The index shows how far the random sequence has moved. A draw for a buff without a
    // probability would shift the numbers for what comes after it.
    const int before = PVPRndUtil::Index();
    Add(1, entity);
    EXPECT_EQ(PVPRndUtil::Index(), before);
    Add(2, entity);
    EXPECT_NE(PVPRndUtil::Index(), before);
}

TEST_F(ComBuffTest, ALockOnBuffThatIsHeldDownGetsNoSecond) {
    UseBuffs(R"({
        1:{"type":4,"mathType":2,"value":5,"overlayType":3,"targetType":-1},
        2:{"type":5,"mathType":2,"value":1,"duration":1,"overlayType":33,"ignoreBuff":[3],"targetType":-1}})");
    TestTowers battle;
    TestEntity& entity = MakeEntity();
    ComBuff& buffs = *entity.GetBuff();
    // Adds the buff unless the entity has it. Group 3 would allow copies, so this check has to
    // keep it to one, and has to find the buff even while 2 holds it down.
    buffs.CheckHasLocckBuff(1, entity, *this);
    Add(2, entity);
    buffs.CheckHasLocckBuff(1, entity, *this);
    // Brings the held down buff back. Had the second check added another, two would be listed from
    // here on.
    buffs.ClearBuffByConfigID(entity, 2, *this);
    buffs.CheckHasLocckBuff(1, entity, *this);
    EXPECT_THAT(Held(entity), ElementsAre(1));
    buffs.ClearLockonBuff(entity, *this);
    EXPECT_THAT(Held(entity), IsEmpty());
}

class HeroBuffTest : public BuffFixture {
protected:
    TestHeroes battle;
};

TEST_F(HeroBuffTest, ActionsOfTheRowChangeTheNewBuff) {
    UseRows<Config::ConfigCfgBuffAction>(R"({1:{"actionType":0,"data":0.5},2:{"actionType":1,"data":2},
                                             3:{"actionType":4,"data":2}})");
    UseBuffs(R"({
        1:{"type":4,"mathType":2,"value":10,"duration":1,"overlayType":3,"targetType":-1,"listActionID":[1,2]},
        2:{"type":5,"mathType":2,"value":10,"duration":1,"overlayType":3,"targetType":-1,"cantRemove":1},
        3:{"type":5,"mathType":2,"value":10,"duration":0,"overlayType":3,"targetType":-1,"listActionIDExit":[3]}})");
    TestEntity& hero = MakeEntity();
    for (const int id : {1, 1, 1, 2})
        Add(id, hero);
    // Action 1 raises each 10 to 15, so the three copies give 45. Action 2 raises the row's 30
    // frames to 90.
    EXPECT_EQ(hero.GetBuffValue(eAttribute::PhysicalAttack), 45);
    EXPECT_EQ(hero.GetBuff()->GetBuffLinkedList().back()->Duration, 90);
    Add(3, hero);
    // Buff 3 ends in this frame, and its exit action takes two other buffs along. Buff 2 has
    // cantRemove set, so two of the three copies of buff 1 go.
    Run(1);
    EXPECT_THAT(Held(hero), ElementsAre(2, 1));
}

TEST_F(HeroBuffTest, ADisplacedBuffMayRemoveItself) {
    // Action 1 removes the buff whose exit actions are running, so action 2 comes to a buff that
    // is already gone. With actionType 3 the list holds buff ids.
    UseRows<Config::ConfigCfgBuffAction>(
        R"({1:{"actionType":3,"listRemove":[1]}, 2:{"actionType":0,"data":0.5}})");
    UseBuffs(R"({
        1:{"type":4,"mathType":2,"value":1,"duration":9,"overlayType":4,"priority":1,"targetType":-1,
           "listActionIDExit":[1,2]},
        2:{"type":4,"mathType":2,"value":2,"duration":9,"overlayType":4,"priority":2,"targetType":-1}})");
    TestEntity& hero = MakeEntity();
    Add(1, hero);
    Add(2, hero);
    EXPECT_THAT(Held(hero), ElementsAre(2));
    // 3 would mean that the displaced buff still counts, and 1 that its value was taken back
    // twice.
    EXPECT_EQ(hero.GetBuffValue(eAttribute::PhysicalAttack), 2);
}

// Random numbers decide what is taken, so the same ones must be drawn whatever comes of them.
TEST_F(HeroBuffTest, ATriggerHandsBuffsOn) {
    UseRows<Config::ConfigCfgTriggerEffect>(R"({1:{"triggetEffectType":13,"triggetTimeType":1,"targetID":1,
        "buffTransferTargetID":2,"singleUnitTransferBuffCount":1,"totalTransferBuffCount":2,"isCheckBuffCanSteal":1,
        "isDeleteBuff":1}})");
    UseRows<Config::ConfigCfgSkill>(R"({7:{"triggetEffectIDList":[1]}})");
    UseBuffs(R"({
        1:{"type":4,"mathType":2,"value":1,"duration":2,"overlayType":3,"targetType":-1},
        2:{"type":4,"mathType":2,"value":1,"duration":2,"overlayType":3,"targetType":-1,"isCantSteal":1}})");
    TestEntity& thief = MakeEntity();
    // Braced lists are evaluated from left to right, so the enemies get ids 2, 3 and 4 in this
    // order.
    battle.targets[1] = {&MakeEntity(), &MakeEntity(), &MakeEntity()};
    battle.targets[2] = {&thief};
    for (AttributeBase* enemy : battle.targets[1])
        Add(1, *enemy);
    Run(20);
    const auto skill = std::make_shared<TestSkill>(7, &thief);
    // Has to come before RunTriggerEffect, which works with the effects set up here from the
    // skill's row.
    skill->InitTriggerEffect(thief);
    EXPECT_TRUE(skill->RunTriggerEffect(eTriggerTimeType::SkillCast, thief, *this));
    // One buff per unit and two in all: the first two enemies lose theirs, and the third keeps its
    // own.
    EXPECT_THAT(Held(thief), ElementsAre(1, 1));
    EXPECT_THAT(Held(*battle.targets[1][1]), IsEmpty());
    EXPECT_THAT(Held(*battle.targets[1][2]), ElementsAre(1));
    // The buff takes its remaining time along: 60 frames less the 20 that ran, not a fresh 60.
    EXPECT_EQ(thief.GetBuff()->GetBuffLinkedList()[0]->GetLeftTime(20), 40);
}

TEST_F(HeroBuffTest, ABuffGivesBackWhatItTookOver) {
    UseBuffs(R"({
        1:{"type":227,"mathType":2,"value":-1,"duration":1,"overlayType":3,"targetType":-1},
        2:{"type":116,"mathType":2,"value":1,"duration":1,"overlayType":3,"targetType":-1,"animName":"jump"}})");
    TestEntity& hero = MakeEntity();
    const std::string clip = hero.GetAnimNameWithState();
    Add(1, hero);
    Add(2, hero);
    // The buff changes the battle's own rate through the reference from SideEnergyRate, so the
    // double shows whether it was given back.
    EXPECT_LT(battle.rate, 0.01f);
    Run(31);
    EXPECT_FLOAT_EQ(battle.rate, 1);
    EXPECT_EQ(hero.GetAnimNameWithState(), clip);
}

TEST_F(HeroBuffTest, DamageIsSharedUntilTheLastBuffForItEnds) {
    UseBuffs(R"({
        1:{"type":74,"mathType":2,"value":0.5,"duration":1,"overlayType":3,"targetType":-1},
        2:{"type":74,"mathType":2,"value":0.5,"duration":2,"overlayType":3,"targetType":-1}})");
    TestEntity& first = MakeEntity();
    TestEntity& second = MakeEntity();
    Add(2, first);
    Add(1, second);
    // The buff that came last decides. It is also the shorter one, so when it ends at frame 31 the
    // part has to go back to the first entity, whose buff still runs.
    EXPECT_EQ(BuffShareDamage::Current(eBattleSide::Attack), &second);
    Run(31);
    EXPECT_EQ(BuffShareDamage::Current(eBattleSide::Attack), &first);
    Run(30);
    // Current is static, so an entity left in it would outlast this test.
    EXPECT_EQ(BuffShareDamage::Current(eBattleSide::Attack), nullptr);
}

TEST_F(HeroBuffTest, ANewBuffClearsThoseOfItsOwnerOnceItTakesHold) {
    // With actionType 2 the list holds buff types, and 4 is the type of buff 1.
    UseRows<Config::ConfigCfgBuffAction>(R"({1:{"actionType":2,"listRemove":[4]}})");
    UseBuffs(R"({
        1:{"type":4,"mathType":2,"value":1,"duration":2,"overlayType":3,"targetType":-1},
        2:{"type":5,"mathType":2,"value":1,"duration":2,"overlayType":3,"targetType":-1,"limit":1,
           "listActionID":[1]}})");
    TestEntity& hero = MakeEntity();
    TestEntity& enemy = MakeEntity();
    Add(1, hero);
    Add(1, enemy);
    BuffMgr::AddBuff(2, hero, enemy, nullptr, *this); // for the hero itself
    EXPECT_THAT(Held(hero), ElementsAre(2));
    EXPECT_THAT(Held(enemy), ElementsAre(1));
    Add(1, hero);
    BuffMgr::AddBuff(2, hero, enemy, nullptr, *this); // one too many
    // The limit of 1 refuses the second buff 2 before its action can run, so the new buff 1
    // survives. With the action run first, it would be gone.
    EXPECT_THAT(Held(hero), ElementsAre(1, 2));
}

TEST_F(HeroBuffTest, AHeroHasItsSkillsBackWhicheverBuffEndsFirst) {
    UseBuffs(R"({
        1:{"type":223,"mathType":2,"duration":9,"overlayType":3,"targetType":-1,"listInt":[1]},
        2:{"type":223,"mathType":2,"duration":9,"overlayType":3,"targetType":-1,"listInt":[2]}})");
    // Both orders are tried; 3 - first is the other of the ids 1 and 2.
    for (const int first : {1, 2}) {
        TestEntity& hero = MakeEntity();
        battle.skills = {7};
        Add(1, hero);
        Add(2, hero);
        hero.GetBuff()->ClearBuffByConfigID(hero, first, *this);
        EXPECT_THAT(battle.skills, ElementsAre(3 - first));
        // When buff 1 ends first, the undo made for buff 2 still holds {1}, the list at the time
        // it was added. Running that undo now would bring back the skills of a buff that is over.
        hero.GetBuff()->ClearBuffByConfigID(hero, 3 - first, *this);
        EXPECT_THAT(battle.skills, ElementsAre(7));
    }
}

TEST_F(HeroBuffTest, TheOtherLookStaysWhicheverBuffEndsFirst) {
    UseBuffs(R"({
        1:{"type":221,"mathType":2,"duration":9,"overlayType":3,"targetType":-1,"animName":"1"},
        2:{"type":221,"mathType":2,"duration":9,"overlayType":3,"targetType":-1,"animName":"2"},
        3:{"type":66,"mathType":2,"value":1,"duration":9,"overlayType":3,"targetType":-1},
        4:{"type":66,"mathType":2,"value":2,"duration":9,"overlayType":3,"targetType":-1}})");
    const auto end = [&](AttributeBase& owner, int id) {
        owner.GetBuff()->ClearBuffByConfigID(owner, id, *this);
    };
    for (const int first : {1, 2}) {
        TestEntity& hero = MakeEntity();
        Add(1, hero);
        Add(2, hero);
        end(hero, first);
        // The double ignores a second model while one is shown, so the other look appears here
        // only if the shape was recovered first and then changed again.
        EXPECT_EQ(battle.model, ToText(3 - first));
        end(hero, 3 - first);
        EXPECT_EQ(battle.model, "");
    }
    // Takes over as the running battle from here on. The shape is the value of the row, 1 for buff
    // 3 and 2 for buff 4, so 2 + first and 5 - first name the two buffs.
    TestTowers level;
    for (const int first : {1, 2}) {
        TestEntity& monster = MakeEntity();
        Add(3, monster);
        Add(4, monster);
        end(monster, 2 + first);
        EXPECT_EQ(level.shape, 3 - first);
        end(monster, 5 - first);
        EXPECT_EQ(level.shape, 0);
    }
}

TEST_F(HeroBuffTest, ATriggerBuffEndsWithItsEffect) {
    // Time type 3 is Damage, so a DamageCalc trigger must neither run the effect nor use the buff
    // up.
    UseRows<Config::ConfigCfgTriggerEffect>(
        R"({1:{"triggetEffectType":5,"triggetTimeType":3,"targetID":1,"buffIDList":[2]}})");
    UseBuffs(R"({
        1:{"type":229,"mathType":2,"value":1,"duration":2,"overlayType":3,"targetType":-1,"ListTriggerEffect":[1]},
        2:{"type":4,"mathType":2,"value":1,"duration":2,"overlayType":3,"targetType":-1,"targetSelect":1}})");
    TestEntity& hero = MakeEntity();
    TestEntity& enemy = MakeEntity();
    Add(1, hero);
    // An effect that finds no target doesn't use the buff up, so it can still go off at a later
    // hit.
    hero.GetBuff()->OnTrigger(eTriggerTimeType::Damage, *this); // nobody to be found
    EXPECT_THAT(Held(hero), ElementsAre(1));
    battle.targets[1] = {&enemy};
    hero.GetBuff()->OnTrigger(eTriggerTimeType::DamageCalc, *this);
    EXPECT_THAT(Held(hero), ElementsAre(1));
    hero.GetBuff()->OnTrigger(eTriggerTimeType::Damage, *this);
    EXPECT_THAT(Held(hero), IsEmpty());
    // Buff 2 has targetSelect set and so goes to the target that the effect found, not to the hero
    // who triggered it.
    EXPECT_THAT(Held(enemy), ElementsAre(2));
}

} // namespace
} // namespace Orvan
