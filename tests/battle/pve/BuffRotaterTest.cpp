/*
 * Follows the effects that buffs show on one monster, of which only one is visible at a time. The
 * tests add and remove effects, run the battle together with the rotater, and compare the effects
 * on the field as a short text.
 */
#include "Level.h"
#include "battle/pve/entities/AttributeEffect.h"
#include "battle/pve/entities/PVEBuffRotater.h"
#include "support/ConsoleLog.h"

namespace Orvan {
namespace {

class BuffRotaterTest : public Level {
protected:
    void SetUp() override {
        Level::SetUp();
        UseRows<Config::ConfigCfgEffect>(
            R"({1:{"res":1,"type":1}, 2:{"res":2,"type":1}, 3:{"res":3,"type":1}})");
        Build(20);
        Battle().StartBattle();
        monster = &AddMonster(1000);
        Tick(2);
    }

    void TearDown() override {
        Level::TearDown();
        UseRows<Config::ConfigCfgEffect>("{1:{}}");
    }

    void Add(int effect) { rotater.AddBuffEffect(effect, monster, monster); }

    // The rotater isn't part of the battle's tick, so it is updated by hand after each one.
    void Run(int frames) {
        for (int i = 0; i < frames; ++i) {
            Tick();
            rotater.UpdateBuffEffect();
        }
    }

    // The assets of the effects on the field, a hidden one in brackets.
    static std::string Effects() {
        std::string text;
        State().Datas.Effects.ForEach([&](const AttributeEntity& effect) {
            if (effect.Category == eEntityCategory::EndPoint) return; // it stands with them
            // Takes the single character at index 14 of the path, which is the asset's number.
            // This works for numbers of one digit.
            const std::string name = effect.ViewAssetPath.substr(14, 1);
            text += effect.GetVisible() ? name : "(" + name + ")";
        });
        return text;
    }

    AttributeEnemy* monster = nullptr;
    PVEBuffRotater rotater;
    ConsoleLog log;
};

TEST_F(BuffRotaterTest, EffectsTakeTurns) {
    for (const int effect : {1, 2, 3})
        Add(effect);
    Run(2);
    EXPECT_EQ(Effects(), "1(2)(3)");
    // A turn is over within 31 frames. Three of them lead past the last effect and back to the
    // first.
    for (const char* next : {"(1)2(3)", "(1)(2)3", "1(2)(3)"}) {
        Run(31);
        EXPECT_EQ(Effects(), next);
    }
}

TEST_F(BuffRotaterTest, ADeletedEffectTakesNoTurn) {
    Add(1);
    Add(2);
    Run(2);
    State().Datas.Effects.ForEach([](AttributeEntity& effect) {
        if (effect.ViewAssetPath.find("/1.") != std::string::npos) State().AddDeleteAttr(effect);
    });
    Run(100); // until the memory has been given back, too
    // Looks at three moments a turn apart. If the deleted effect still had its turn, one of them
    // would show "(2)".
    for (int i = 0; i < 3; ++i, Run(31))
        EXPECT_EQ(Effects(), "2");
}

TEST_F(BuffRotaterTest, ABuffThatComesAgainReplacesADeletedEffect) {
    Add(1);
    Run(2);
    State().Datas.Effects.ForEach([](AttributeEntity& effect) {
        if (effect.Category != eEntityCategory::EndPoint) State().AddDeleteAttr(effect);
    });
    Run(2);
    Add(1);
    Run(2);
    EXPECT_EQ(Effects(), "1");
}

TEST_F(BuffRotaterTest, AnEffectStaysAsLongAsABuffUsesIt) {
    rotater.RemoveBuffEffect(1); // there has been none
    Add(1);
    // The same effect for two buffs is one object with two users, so it takes two removals to end
    // it.
    Add(1);
    Run(2);
    rotater.RemoveBuffEffect(1);
    Run(40);
    EXPECT_EQ(Effects(), "1");
    rotater.RemoveBuffEffect(1);
    Run(3);
    Add(1); // just in time
    Run(40);
    EXPECT_EQ(Effects(), "1");
    rotater.RemoveBuffEffect(1);
    // After the last removal the effect lingers for a few frames: it is still there after 3 and
    // gone after 6. A buff that comes back in that time keeps it.
    Run(3);
    EXPECT_EQ(Effects(), "1");
    Run(3);
    EXPECT_EQ(Effects(), "");
    // Covers the removal at the very beginning as well, which must be silent. Once the rotater has
    // had effects, removing an unknown one is logged.
    EXPECT_THAT(log, testing::IsEmpty());
    rotater.RemoveBuffEffect(2);
    EXPECT_THAT(log, testing::ElementsAre(testing::HasSubstr("特效不存在2")));
}

} // namespace
} // namespace Orvan
