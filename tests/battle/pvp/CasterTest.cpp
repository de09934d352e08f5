/*
 * Plays fights frame by frame to see when artifacts, active skills and elves are cast and what a
 * cast does to the clocks of the others. A cast half-pauses the fight: the caster's clock runs on
 * while those of the others stand. Casts come from a direct request or from recorded events, which
 * must be added before their frame is reached. The remaining tests follow effects, which exist for
 * watched fights and hang on the hero they belong to.
 */
#include <gmock/gmock.h>

#include "TeamFixture.h"
#include "battle/pvp/PVPCasting.h"
#include "battle/pvp/PVPEffects.h"
#include "battle/pvp/PVPRoster.h"
#include "battle/pvp/entities/PVPCasters.h"
#include "battle/pvp/entities/PVPEntityEffect.h"
#include "battle/pvp/entities/PVPEntityRole.h"

namespace Orvan {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;

// A watched fight: energy, artifacts and elves wait for what the tests record.
class CasterTest : public TeamFixture {
protected:
    void SetUp() override {
        TeamFixture::SetUp();
        Fight::SetUp(7);
    }

    // Reads the entity's own clock, which stands still while somebody else's cast holds it.
    int ClockOf(int id) { return pvp.GetAttrByID(id)->Now(); }
};

TEST_F(CasterTest, ArtifactIsCastOnceWhenItsTimeHasCome) {
    pvp.Start(true);
    RunTo(178);
    // A request takes effect in the next frame. Made at 178 it is still too early, and made at 179
    // it is granted in frame 180.
    PVPCasting::CastArtifactSkill();
    RunTo(179);
    EXPECT_FALSE(PVPCasting::IsCasted());
    PVPCasting::CastArtifactSkill();
    RunTo(180);
    EXPECT_TRUE(PVPCasting::IsCasted());
    EXPECT_TRUE(pvp.IsAnyHalfPausing());
    const int hero = ClockOf(1), artifact = ClockOf(100001), left = pvp.GetCurBattleTime();
    // The half-pause lasts 90 frames from 180 on. At 269 the artifact has gone 89 frames further,
    // while the hero and the battle time have not moved.
    RunTo(269);
    EXPECT_EQ(ClockOf(1), hero);
    EXPECT_EQ(ClockOf(100001), artifact + 89);
    EXPECT_EQ(pvp.GetCurBattleTime(), left);
    RunTo(271);
    EXPECT_FALSE(pvp.IsAnyHalfPausing());
    PVPCasting::CastArtifactSkill();
    RunTo(272);
    EXPECT_FALSE(pvp.IsAnyHalfPausing());
}

TEST_F(CasterTest, ActiveSkillsOfBothSidesHoldTheOthers) {
    pvp.AddBattleEvent(100, 5, "1");
    // The second cast comes while the first still holds the fight. Both casters move on, and the
    // pause lasts until the later one is done: 100 + 90 is over at 195, 110 + 90 is not.
    pvp.AddBattleEvent(110, 5, "7");
    pvp.Start(true);
    RunTo(120);
    const int first = ClockOf(1), second = ClockOf(7), other = ClockOf(2);
    RunTo(180);
    EXPECT_EQ(ClockOf(1), first + 60);
    EXPECT_EQ(ClockOf(7), second + 60);
    EXPECT_EQ(ClockOf(2), other);
    RunTo(195);
    EXPECT_TRUE(pvp.IsAnyHalfPausing());
    RunTo(201);
    EXPECT_FALSE(pvp.IsAnyHalfPausing());
}

TEST_F(CasterTest, ElfCastsAtTheRecordedPoint) {
    PVPElf& elf = *pvp.DatasInstance.GetElf(eBattleSide::Attack);
    // Coordinates are stored in ten-thousandths, so -25000 is -2.5. The x is no number and reads
    // as 0.
    pvp.AddBattleEvent(300, 8, "0_7_x_0_-25000");
    // Too short to hold a place; it must end up in the log without stopping the fight.
    pvp.AddBattleEvent(301, 8, "0_7_5");
    pvp.Start(true);
    RunTo(300);
    EXPECT_EQ(elf.Position(), (Vec3{0, 0, -2.5f}));
    EXPECT_TRUE(pvp.IsAnyHalfPausing());
    RunTo(301);
    EXPECT_THAT(log, Contains(HasSubstr("0_7_5")));
    pvp.DatasInstance.Record.RemoveEvent(
        *pvp.DatasInstance.Record.AddBattleEvent(302, ePVPBattleEvent::CastElfSkill, "0_7_1_1_1"));
    pvp.AddBattleEvent(302, 8, "0_7_50000_0_"); // an empty number is 0
    RunTo(302);
    EXPECT_EQ(elf.Position(), (Vec3{5, 0, 0}));
    events.clear();
    // Times 10000 and rounded down: 0.5 becomes 0, -0.5 becomes -1 and 12345.6 becomes 12345.
    elf.CastSkill(7, {0.00005f, -0.00005f, 1.23456f});
    RunTo(303);
    EXPECT_THAT(events, ElementsAre(Event{303, 8, "0_7_0_-1_12345"}));
}

TEST_F(CasterTest, EffectsAreForThoseWhoWatch) {
    constexpr int kEffect = 230001002; // comes after 0.1 s
    pvp.Start(true);
    RunTo(100);
    const PVPEntityEffect* effect = PVPEffects::CreateEffectAtPos(kEffect, {1, 2, 3}, 12);
    ASSERT_TRUE(effect);
    // The 12 frames asked for and the effect's own 0.1 s, or 3 frames, add up. Made at 100, it
    // comes at 115 and goes 30 frames later, at 145.
    EXPECT_EQ(effect->DelayFrame, 15);
    EXPECT_EQ(effect->BaseData().DisappearFrame(), 145);
    EXPECT_EQ(effect->Position(), (Vec3{1, 2, 3}));
    PVPEntity& hero = *pvp.GetAttrByID(1);
    PVPController::IsRender = false;
    EXPECT_FALSE(PVPEffects::CreateBuffEffect(kEffect, &hero, &hero, nullptr));
    // The flag is static and would stay off for the tests that follow.
    PVPController::IsRender = true;
    const PVPEntityEffect* next = PVPEffects::CreateBuffEffect(kEffect, &hero, &hero, nullptr);
    // The effect that was refused has not used up an id.
    EXPECT_EQ(next->ID(), effect->ID() + 1);
    EXPECT_EQ(next->ChaseTarget, &hero);
    EXPECT_FALSE(next->BaseData().IsDelete());
}

TEST_F(CasterTest, HangingEffectIsSeenAsLongAsItsHero) {
    const int id = PVPRoster::AddGenerals(1, 0, 10, 0, 0, 0, 0, 0, 100, 100, 50, 1, 0, 1, 1);
    const auto& hero = static_cast<PVPEntityRole&>(*pvp.GetAttrByID(id));
    PVPEffects::AddRoleHangingFx(id, 230001002);
    ASSERT_EQ(hero.HangingEffects.size(), 1u);
    // Refers to the same effect to the end, so the last check proves that it is shown again and
    // not replaced by a new one.
    const PVPEntity& effect = *hero.HangingEffects.front();
    pvp.Start(true);
    RunTo(49);
    EXPECT_FALSE(effect.GetVisible());
    RunTo(51);
    EXPECT_TRUE(effect.GetVisible());
    pvp.GetAttrByID(id)->AddHp(-1000, nullptr, false);
    RunTo(190); // it ends its entrance first
    EXPECT_FALSE(effect.GetVisible());
    PVPRoster::RebornDeadRole(pvp.GetAttrByID(id), 1, nullptr);
    RunTo(192);
    EXPECT_TRUE(effect.GetVisible());
}

// The next battle is set up before it starts.
TEST_F(CasterTest, EffectsAreThereAgainAfterASkippedBattle) {
    pvp.Start(false);
    RunTo(10);
    pvp.Skip();
    while (!pvp.IsEnd())
        Tick();
    Fight::SetUp(7);
    // Start has not been called for this battle, so the setup alone must have made effects
    // possible again.
    PVPEffects::AddRoleHangingFx(1, 230001002);
    EXPECT_EQ(static_cast<PVPEntityRole&>(*pvp.GetAttrByID(1)).HangingEffects.size(), 1u);
}

} // namespace
} // namespace Orvan
