/*
 * Runs buffs from table rows through small fights and checks that they give what they should and
 * take it back when they end. A test loads JSON rows, adds buffs by id, runs frames at 30 to the
 * second and reads totals, HP, speed and shields from the entity. The order and the frame of an
 * Add matter, since buffs displace, dispel and cap one another. TestTowers serves as the running
 * battle and counts shown effects and kills.
 */
#include <gmock/gmock.h>

#include "Buffs.h"
#include "base/Text.h"

namespace Orvan {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::Pair;

// Rows 11 to 13 share priority group 4 and differ in priority and duration. 20 and 21 add to the
// same total, with a cap on 20 alone. 51 is there to be added by 50, whose value is its id.
constexpr std::string_view kBuffs = R"({
    1:{"type":3,"mathType":1,"value":-33.3,"duration":2,"overlayType":1,"debuff":1,"targetType":-1,"effect":7},
    11:{"type":4,"mathType":2,"value":0.1,"duration":3,"overlayType":4,"priority":1,"targetType":-1},
    12:{"type":4,"mathType":2,"value":0.7,"duration":1,"overlayType":4,"priority":3,"targetType":-1},
    13:{"type":4,"mathType":4,"value":0.2,"duration":2,"overlayType":4,"priority":2,"targetType":-1},
    20:{"type":5,"mathType":2,"value":80,"duration":2,"maxValue":50,"overlayType":3,"targetType":-1},
    21:{"type":5,"mathType":2,"value":10.1,"duration":1,"overlayType":3,"targetType":-1},
    30:{"type":1,"mathType":1,"value":-10,"duration":2,"interval":0.5,"buffType":4,"overlayType":3,"debuff":1,"targetSelect":1,
          "targetType":-1},
    40:{"type":100,"mathType":2,"value":1,"duration":1,"overlayType":999999,"targetType":-1},
    50:{"type":72,"mathType":2,"value":51,"duration":9,"interval":0.2,"buffType":4,"overlayType":3,"targetType":-1},
    51:{"type":4,"mathType":2,"value":3,"duration":9,"overlayType":32,"targetType":-1,"cantRemove":0}})";

class BuffScenarioTest : public BuffFixture {
protected:
    BuffScenarioTest() {
        UseBuffs(kBuffs);
        UseRows<Config::ConfigCfgSkill>("{0:{}}");
    }

    // Registers itself as the running battle. As a member it is destroyed after TearDown, so it is
    // still there while buffs and entities are cleared.
    TestTowers battle;
};

TEST_F(BuffScenarioTest, InterleavedBuffsLeaveNothingBehind) {
    TestEntity& monster = MakeEntity();
    TestEntity& tower = MakeEntity();
    const float speed = monster.MoveSpeed();
    const auto skill = std::make_shared<TestSkill>(0, &tower);

    Add(20, monster);
    Add(11, monster);
    Add(1, monster);
    EXPECT_LT(monster.MoveSpeed(), speed);
    EXPECT_EQ(battle.effects, 1);
    Run(5);
    Add(12, monster);
    Add(13, monster); // waits for the one before
    // 11 was in force once and stays listed though 12 displaced it. 13 came while 12 was in force
    // and isn't listed before its turn.
    EXPECT_THAT(Held(monster), ElementsAre(12, 1, 11, 20));
    EXPECT_FLOAT_EQ(monster.GetBuffValue(eAttribute::PhysicalAttack), 0.7f);
    Run(5);
    BuffMgr::AddBuff(30, tower, monster, skill.get(), *this);
    Add(21, monster);
    // The cap holds the 80 of buff 20 down to 50, and the 10.1 of buff 21 goes on top.
    EXPECT_EQ(monster.GetBuffValue(eAttribute::PhysicalDefense), 60.1f);
    // Buff 30 came at frame 10 and hits every 15 frames, so frames 25 and 40 take 10 each. Buff 12
    // came at frame 5 for 30 frames, so it is over before frame 40 and 13 is in force.
    Run(30); // two hits, and 13 takes its turn
    EXPECT_EQ(monster.Hp(), 980);
    EXPECT_FLOAT_EQ(monster.GetBuffValue(eAttribute::PhysicalAttack), 0.2f);
    Add(40, monster); // ends the debuffs, and lets none in
    EXPECT_EQ(monster.MoveSpeed(), speed);
    Add(1, monster);
    EXPECT_EQ(monster.MoveSpeed(), speed);
    EXPECT_TRUE(monster.ImmumeControl());

    // Ends at frame 100, after the 90 frames of buff 11, the longest here. HP stays at 980 because
    // buff 40 ended buff 30 before its next hit.
    Run(60);
    EXPECT_THAT(Held(monster), IsEmpty());
    EXPECT_THAT(Totals(monster), IsEmpty());
    // Compared exactly: taking the slowdown off must not leave a rounding error in the speed.
    EXPECT_EQ(monster.MoveSpeed(), speed);
    EXPECT_EQ(monster.Hp(), 980);
    EXPECT_EQ(battle.effects, 0);
}

// What buffs give for their time, and that nothing of it stays behind.
TEST_F(BuffScenarioTest, ABuffTakesBackWhatItGave) {
    const auto* kOverload = R"("type":79,"value":5,"listInt":[2])";
    // A blocker, and below it the harm that waits behind it in group 4. The harm of 100 must land
    // if it gets its turn, and not at all if it is removed while it waits.
    const auto* kBefore = R"("type":5,"value":1,"overlayType":4,"debuff":1,"priority":1)";
    const auto* kHarm = R"("type":1,"value":-100,"overlayType":4,"debuff":1)";
    // Some of the sums: two runs of 10 in a second make 20. A cap of 50 turns three copies of 20
    // into 50, but lets a buff of 10 add to another's 80, which makes 90. A buff of 4 with a cap
    // of 5, added twice, gives 5 on top of the 10 given for good. Shields of 30 and 50 take a hit
    // of 20 from the older one, so 10 + 50 are left, and 50 once the older one ends.
    const struct {
        const char* what;
        std::vector<std::string> rows; // buffs 1, 2, 3 ...
        // +buff, -buff, a hit of 20 on the shield, no debuffs, none of the type `key`, a second
        std::string_view steps;
        // The attribute to compare. A type step also passes it as the buff type to remove, so
        // there the two have to be the same number.
        int key;
        // Expected after the steps, and after a final Clear. The second stays 0 unless something
        // was given for good or the key is HP.
        double value, left = 0;
    } cases[] = {
        {"all runs",
         {R"("type":4,"value":10,"interval":0.5,"buffType":4)"},
         "+1 s",
         eAttribute::PhysicalAttack,
         20},
        {"a stun by runs",
         {R"("type":26,"value":1,"interval":0.5,"buffType":2)"},
         "+1 s",
         eAttribute::Stunning,
         2},
        {"once is once, also when it comes back",
         {R"("type":4,"value":10,"buffType":1,"overlayType":4)",
          R"("type":5,"value":1,"priority":1,"overlayType":4)"},
         "+1 +2 -2 +2 -2",
         eAttribute::PhysicalAttack,
         10,
         10},
        {"harm doesn't come back either",
         {R"("type":1,"value":-100,"overlayType":4)", R"("type":5,"value":1,"priority":1,"overlayType":4)"},
         "+1 +2 -2",
         eAttribute::HP,
         900,
         900},
        {"what is held down waits",
         {R"("type":1,"value":-100,"interval":0.5,"buffType":4)",
          R"("type":5,"value":1,"overlayType":33,"ignoreBuff":[3])"},
         "+1 +2 s",
         eAttribute::HP,
         1000,
         1000},
        {"a cap leaves alone what others give",
         {R"("type":4,"value":80)", R"("type":4,"value":10,"maxValue":50)"},
         "+1 +2",
         eAttribute::PhysicalAttack,
         90},
        {"nor what they gave for good",
         {R"("type":4,"value":10,"buffType":1)", R"("type":4,"value":4,"maxValue":5)"},
         "+1 +2 +2",
         eAttribute::PhysicalAttack,
         15,
         10},
        {"copies reach the cap together",
         {R"("type":4,"value":20,"maxValue":50)"},
         "+1 +1 +1",
         eAttribute::PhysicalAttack,
         50},
        {"a refused one replaces nothing",
         {R"("type":4,"value":5,"overlayType":1)", R"("type":5,"value":1,"overlayType":999999)",
          R"("type":4,"value":7,"overlayType":1,"debuff":1)"},
         "+1 +2 +3",
         eAttribute::PhysicalAttack,
         5},
        {"more HP", {R"("type":61,"value":100)"}, "+1", eAttribute::MaxHp, 100},
        {"more HP until they are used up",
         {R"("type":61,"value":100,"buffType":3)"},
         "+1 s",
         eAttribute::MaxHp,
         100},
        {"a shield by HP until it is used up",
         {R"("type":56,"value":3,"buffType":3)"},
         "+1 s",
         eAttribute::DamageShield,
         30},
        {"an old shield is used up first",
         {R"("type":56,"value":3)", R"("type":57,"value":50)"},
         "+1 +2 hit -1",
         eAttribute::DamageShield,
         50},
        {"a shield that was weakened",
         {R"("type":39,"value":30)", R"("type":39,"value":-50)"},
         "+1 +2 -2",
         eAttribute::DamageShield,
         30},
        {"a shield against one more hit", {kOverload}, "+1 hit s", eAttribute::OverloadShield, 5},
        {"a shield that is used up", {kOverload}, "+1 hit hit s", eAttribute::OverloadShield, 0},
        {"dispelled before its turn",
         {kBefore, kHarm, R"("overlayType":31)"},
         "+1 +2 +3",
         eAttribute::HP,
         1000,
         1000},
        {"kept out for good",
         {kBefore, kHarm, R"("overlayType":999999)"},
         "+1 +2 +3",
         eAttribute::HP,
         1000,
         1000},
        {"cleared before its turn", {kBefore, kHarm}, "+1 +2 clear", eAttribute::HP, 1000, 1000},
        {"removed by type before its turn",
         {kBefore, R"("type":5,"value":1,"overlayType":4)"},
         "+1 +2 type",
         eAttribute::PhysicalDefense,
         0},
        {"spared by others",
         {kBefore, kHarm, R"("overlayType":32)"},
         "+1 +2 +3 -1",
         eAttribute::HP,
         900,
         900},
    };
    for (const auto& [what, rows, steps, key, value, left] : cases) {
        SCOPED_TRACE(what);
        // Row 0 lets each later row start with a comma. A row's own keys follow the defaults, so
        // for a key given twice, such as overlayType, the last one has to win.
        std::string table = "{0:{}";
        for (std::size_t i = 0; i < rows.size(); ++i)
            table += fmt::format(R"(,{}:{{"mathType":2,"duration":2,"overlayType":3,"targetType":-1,{}}})",
                                 i + 1, rows[i]);
        UseBuffs(table + "}");
        TestEntity& entity = MakeEntity();
        // GetBuffValue leaves this base out: the first case expects 20, not 120.
        entity.GetBasicData()->SetData(eAttribute::PhysicalAttack, 100);
        for (const std::string& step : Split(steps, ' ')) {
            if (step == "s") Run(30);
            if (step == "hit") {
                // One hit counts against both kinds of shield: 20 off the damage shield, and one
                // more on the overload count, which uses that shield up at 2.
                entity.AddDamageShield(-20);
                entity.SetOverloadShieldCount(entity.OverloadShieldCount() + 1);
            }
            if (step == "clear") entity.GetBuff()->ClearDeBuff(entity, *this);
            if (step == "type") entity.GetBuff()->ClearBuffByType(entity, key, *this);
            if (step[0] == '+') Add(*ParseInt(step.substr(1)), entity);
            if (step[0] == '-')
                entity.GetBuff()->ClearBuffByConfigID(entity, *ParseInt(step.substr(1)), *this);
        }
        // The key is copied by name because a C++17 lambda can't capture a structured binding
        // directly.
        const auto now = [&, key = key] {
            return key == eAttribute::HP               ? static_cast<double>(entity.Hp())
                   : key == eAttribute::DamageShield   ? entity.DamageShield()
                   : key == eAttribute::OverloadShield ? entity.OverloadShield()
                                                       : entity.GetBuffValue(key);
        };
        EXPECT_EQ(now(), value);
        // Ends what is still held or waiting, so harm that should be gone would show in the HP if
        // it landed now.
        entity.GetBuff()->Clear(entity, *this);
        EXPECT_EQ(now(), left);
        // The comparison turns into a size of 1 or 0: what was given for good leaves one total of
        // 10, while lost HP isn't kept among the totals.
        EXPECT_THAT(Totals(entity), testing::SizeIs(left == 10));
        EXPECT_EQ(entity.DamageShield(), 0);
    }
}

// 12 has priority 3, and 40 keeps debuffs out. Clear has to forget both, or 13 with priority 2
// would have to wait and the debuff 1 would be refused.
TEST_F(BuffScenarioTest, TheClearedAndRevivedAreOpenToBuffsAgain) {
    TestEntity& hero = MakeEntity();
    Add(12, hero);
    Add(11, hero);
    Add(40, hero);
    hero.GetBuff()->Clear(hero, *this);
    EXPECT_THAT(Totals(hero), IsEmpty());
    hero.SetAsDead();
    hero.SetReBornWithHp(500, nullptr);
    Add(13, hero); // of lower priority than what was there
    Add(1, hero);
    EXPECT_THAT(Held(hero), ElementsAre(1, 13));
    EXPECT_FLOAT_EQ(hero.GetBuffValue(eAttribute::PhysicalAttack), 0.2f);
}

// 15 HP survive one hit of 10 and end with the second, at frame 30. The hits that would follow
// must not add another kill.
TEST_F(BuffScenarioTest, AKillByDamageOverTimeCountsForItsSource) {
    TestEntity& monster = MakeEntity().WithHp(15, 1000);
    TestEntity& tower = MakeEntity();
    BuffMgr::AddBuff(30, tower, monster, std::make_shared<TestSkill>(0, &tower).get(), *this);
    Run(60);
    EXPECT_THAT(battle.kills, ElementsAre(Pair(tower.ID(), monster.ID())));
}

TEST_F(BuffScenarioTest, BuffsMayRemoveEachOtherWhileTheyRun) {
    TestEntity& monster = MakeEntity();
    Add(20, monster);
    Add(50, monster); // adds 51, which dispels them all, itself spared
    Add(21, monster);
    // 0.2 seconds are 6 frames, so 51 arrives in the last of them and takes out 20, 21 and the
    // very buff that is running, in the middle of an update of the same list.
    Run(6);
    EXPECT_THAT(Held(monster), ElementsAre(51));
    EXPECT_THAT(Totals(monster), ElementsAre(Pair(eAttribute::PhysicalAttack, 3)));
    monster.GetBuff()->ClearPositiveBuff(monster, *this);
    EXPECT_THAT(Totals(monster), IsEmpty());
}

} // namespace
} // namespace Orvan
