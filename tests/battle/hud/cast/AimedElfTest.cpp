/*
 * Plays a match in which a finger drags a skill over the field and lets go, then plays the
 * recorded events without the finger and checks that both runs are alike. The touch handlers turn
 * screen points into field positions, and the cast lands in events, which the second run is fed
 * with. One hash, folded over the frames, stands for the whole course of a match.
 */
#include <gmock/gmock.h>

#include "battle/hud/cast/PVPEditTouchMgr.h"
#include "battle/hud/ranges/PVPSkillRangeMgr.h"
#include "battle/pvp/TeamFixture.h"
#include "engine/device/Input.h"
#include "ui/touch/TouchMgr.h"

#include "../../view/pvp/HeroStage.h"

namespace Orvan {
namespace {

constexpr int kElfSkill = 7, kCastElfSkill = 8; // of the fight's tables, and the event of its cast

// A match in which the player drags the elf's skill over the field, as the scripts have it.
class AimedElfTest : public TeamFixture {
protected:
    void SetUp() override {
        TeamFixture::SetUp();
        stage.emplace();
        Transform& camera = *MainCamera::Instance().TSCamera;
        camera.SetPosition({0, 20, 0});
        // Looks straight down, so the second vector is Forward: one along the line of sight could
        // not fix the turn.
        camera.SetRotation(Quaternion::LookRotation({0, -1, 0}, Vec3::Forward));
        SceneRoot::Instance().AddComp<TouchGestures>(RootTag::Event);
        TouchMgr& touches = TouchMgr::Instance();
        touches.Init();
        touches.AddEvent(1, TouchEventType::Swipe, [](const TouchGesture& gesture) {
            PVPSkillRangeMgr::Instance().Refresh({}, PVPEditTouchMgr::GetPos(gesture.position), 6, kElfSkill);
            return true;
        });
        touches.AddEvent(1, TouchEventType::TouchEnd, [](const TouchGesture& gesture) {
            PVPSkillRangeMgr::Instance().CheckCastSkill(kElfSkill, {},
                                                        PVPEditTouchMgr::GetPos(gesture.position), 6);
            PVPSkillRangeMgr::Instance().Hide();
            return true;
        });
    }

    void TearDown() override {
        pvp.Clear();
        stage.reset();
        TeamFixture::TearDown();
    }

    // Gives the hash over all frames.
    std::uint64_t Play(const std::vector<Event>& recorded) {
        events.clear();
        result = 0;
        Fight::SetUp(7);
        pvp.SetAutoFight(false);
        for (const Event& event : recorded)
            pvp.AddBattleEvent(event.frame, event.type, event.argument);
        pvp.Start(!recorded.empty());
        std::uint64_t hash = 0;
        while (result == 0 && pvp.Now() < 10000) {
            const int now = pvp.Now();
            // An empty record means live play, with a touch, a drag and a lift two frames apart.
            if (recorded.empty() && now == 300) Input::Touch(0, {500, 300});
            if (recorded.empty() && now == 302) Input::Touch(0, {700, 400});
            if (recorded.empty() && now == 304) Input::Lift(0);
            EngineLoop::Step(1.0f / 30);
            Tick(1, 1.0f / 30);
            // Counts a frame only when the match's clock has moved.
            if (pvp.Now() != now) hash = Fight::HashFrame(hash);
        }
        return hash;
    }

    std::optional<HeroStage> stage;
};

TEST_F(AimedElfTest, ASkillAimedByAFingerIsWatchedAgainAlike) {
    const std::uint64_t hash = Play({});
    // A copy, as Play clears events before it reads its argument.
    const std::vector<Event> played = events;
    // Without this check an empty record would make the second run a live one too, and the hashes
    // could agree for nothing.
    EXPECT_THAT(played, testing::Contains(testing::Field(&Event::type, kCastElfSkill)));
    EXPECT_EQ(Play(played), hash);
}

} // namespace
} // namespace Orvan
