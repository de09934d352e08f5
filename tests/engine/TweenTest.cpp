/*
 * Steps the engine loop by chosen times and compares the number that tweens and sequences drive.
 * Move() builds a linear tween that reads and writes the fixture's value, so each expected number
 * follows from plain proportion. A test sets delay, loops or callbacks on the new tween before the
 * first step. The loop is reset around each test, and the target object is created after that
 * reset.
 */
#include <gmock/gmock.h>

#include "engine/EngineLoop.h"
#include "engine/SceneObject.h"
#include "engine/scene/Tween.h"

namespace Orvan {
namespace {

using testing::ElementsAre;

class Tweens : public testing::Test {
protected:
    void SetUp() override {
        EngineLoop::Reset();
        object = SceneObject::Create("object");
    }

    void TearDown() override { EngineLoop::Reset(); }

    Tween* Move(float to, float seconds) {
        Tween* tween = Tween::To(
            object, seconds, to, [this] { return value; }, [this](float now) { value = now; });
        // With a linear ease a quarter of the time is a quarter of the way, which keeps the
        // expected values easy to work out.
        tween->ease = Ease::Linear;
        return tween;
    }

    SceneObject* object;
    float value = 0;
    std::vector<std::string> log;
};

TEST_F(Tweens, RunFromWhereTheyStartToTheirEnd) {
    const Ref<Tween> tween = Move(10, 1);
    tween->delay = 0.5f;
    tween->onComplete += [&] { log.push_back("complete"); };
    EngineLoop::Step(0.25f);
    value = 2; // before the start
    // The start value is read when the delay is over, not when the tween is made. After 0.75
    // seconds it has run for 0.25, so it stands at 2 + (10 - 2) * 0.25 = 4.
    EngineLoop::Step(0.5f);
    EXPECT_EQ(value, 4);
    EngineLoop::Step(2);
    EXPECT_EQ(value, 10);
    EXPECT_THAT(log, ElementsAre("complete"));
    EXPECT_FALSE(tween);
}

TEST_F(Tweens, OneThatIsSentBackLeadsAgain) {
    const auto move = [&](float to) {
        Tween* tween = Move(to, 1);
        // Keeps the finished tween, as it is sent back later on.
        tween->autoKill = false;
        tween->Lead(*object, "value");
        return tween;
    };
    Tween* open = move(10);
    EngineLoop::Step(1);
    move(20);
    EngineLoop::Step(1);
    EXPECT_EQ(value, 20);
    // Both tweens lead the same "value" of the object, and the later one had taken over. Going
    // back from 10, the first one reaches 5 after half a second, without the other pulling towards
    // 20.
    open->PlayBackwards();
    EngineLoop::Step(0.5f);
    EXPECT_EQ(value, 5);
}

TEST_F(Tweens, LoopRestartAndTurnBack) {
    const Ref<Tween> tween = Move(10, 1);
    tween->loops = 2;
    tween->loopType = LoopType::Yoyo;
    tween->autoKill = false;
    tween->id = "swing";
    // The second round runs back: 0.25 seconds into it the value is 10 - 2.5 = 7.5.
    EngineLoop::Step(1.25f);
    EXPECT_EQ(value, 7.5f);
    EngineLoop::Step(1);
    EXPECT_EQ(value, 0);
    EXPECT_TRUE(tween->IsComplete());
    for (Tween* found : Tween::Find(nullptr, "swing"))
        found->Restart();
    EngineLoop::Step(0.5f);
    EXPECT_EQ(value, 5);
    tween->PlayBackwards();
    EngineLoop::Step(0.25f);
    EXPECT_EQ(value, 2.5f);
}

TEST_F(Tweens, EndlessOnesGoOnEvenlyAfterDays) {
    // Near 604801 neighbouring floats are 1/16 apart, so a running total kept in float would lose
    // a frame of 1/64. As 1/64 is a power of two, the results can be compared exactly.
    constexpr float kWeek = 7 * 86400, kFrame = 1 / 64.0f;
    for (const auto& [loopType, expected] :
         {std::pair(LoopType::Restart, kFrame), std::pair(LoopType::Yoyo, 1 - kFrame)}) {
        Tween* tween = Move(1, 1);
        tween->loops = -1;
        tween->loopType = loopType;
        value = 0;
        EngineLoop::Step(kWeek + 1);
        EngineLoop::Step(kFrame);
        EXPECT_EQ(value, expected);
        // The first frame back leads to the border between two rounds, the second to one frame
        // before the end of the earlier round. That round runs forwards for both loop types, hence
        // the same number.
        tween->PlayBackwards();
        EngineLoop::Step(kFrame);
        EngineLoop::Step(kFrame);
        EXPECT_EQ(value, 1 - kFrame);
        tween->Kill();
    }
}

TEST_F(Tweens, ThousandsOfLoopsEndAtTheEnd) {
    Move(10, 0.1f)->loops = 5000;
    // 5000 rounds of 0.1 take 500 seconds; the one step goes beyond them and must still stop at
    // the end value.
    EngineLoop::Step(501);
    EXPECT_EQ(value, 10);
}

TEST_F(Tweens, EndQuietlyWithTheirTarget) {
    const Ref<Tween> tween = Move(10, 1);
    EngineObject::DestroyNow(object);
    EngineLoop::Step(0.5f);
    EXPECT_EQ(value, 0);
    EXPECT_FALSE(tween);
}

TEST_F(Tweens, SequencesRunTheirPartsInOrderAndAnew) {
    Sequence* sequence = Sequence::Create(object);
    sequence->Append(Move(10, 1))->AppendCallback([&] { log.push_back("there"); })->Append(Move(0, 1));
    sequence->loops = -1;
    // A round lasts 2 seconds, up and down. At 0.5 and 1.5 the value is 5, at 2.25 it is 2.5 on
    // the way up again, and at 3.25 it is 7.5 on the way down, where Kill() leaves it.
    EngineLoop::Step(0.5f);
    EXPECT_EQ(value, 5);
    EngineLoop::Step(1);
    EXPECT_EQ(value, 5);
    EXPECT_THAT(log, ElementsAre("there"));
    EngineLoop::Step(0.75f); // in the second round
    EXPECT_EQ(value, 2.5f);
    EngineLoop::Step(1);
    EXPECT_THAT(log, ElementsAre("there", "there"));
    sequence->Kill();
    EngineLoop::Step(1);
    EXPECT_EQ(value, 7.5f);
    EXPECT_THAT(Tween::Find(object), testing::IsEmpty());
}

TEST_F(Tweens, APartEndsItsSequenceAsItBeginsAnew) {
    Sequence* sequence = Sequence::Create(object);
    Tween* part = Move(10, 1);
    part->onUpdate += [&, last = 0.0f]() mutable {
        // The value falls only when the part is set back for a new round, so the sequence is
        // killed in the middle of its own rewinding. At 2.25 seconds it would otherwise have gone
        // on to 2.5; it has to stay at 0.
        if (value < std::exchange(last, value)) sequence->Kill();
    };
    sequence->AppendCallback([] {})->Append(part)->AppendInterval(1);
    sequence->loops = -1;
    EngineLoop::Step(0.5f);
    EngineLoop::Step(1.75f);
    EXPECT_EQ(value, 0);
    EXPECT_THAT(Tween::Find(object), testing::IsEmpty());
}

TEST_F(Tweens, OneThatFailsAsItEndsStopsNoOther) {
    Tween* failing = Move(10, 1);
    // Kills itself and throws in the same callback, while the tweens are being updated. Both
    // tweens write to value, so 20 shows that the second one ran to its end.
    failing->onUpdate += [failing] {
        failing->Kill();
        throw NullReference("gone");
    };
    Move(20, 1);
    EngineLoop::Step(0.5f);
    EngineLoop::Step(0.5f);
    EXPECT_EQ(value, 20);
}

TEST_F(Tweens, EasesBeginAndEndAtTheEnds) {
    // Relies on the eases being numbered without gaps from 0 and on InOutBounce being the last one
    // to check.
    for (int code = 0; code <= static_cast<int>(Ease::InOutBounce); ++code) {
        const auto ease = static_cast<Ease>(code);
        EXPECT_NEAR(Eased(ease, 0), 0, 1e-5f) << code;
        EXPECT_NEAR(Eased(ease, 1), 1, 1e-5f) << code;
    }
    EXPECT_EQ(Eased(Ease::InQuad, 0.5f), 0.25f);
    // An unset ease gives 1 - (1 - 0.5)² = 0.75 here. InOutCubic gives 4 * 0.25³ = 0.0625 in its
    // first half.
    EXPECT_EQ(Eased(Ease::Unset, 0.5f), 0.75f);
    EXPECT_EQ(Eased(Ease::InOutCubic, 0.25f), 0.0625f);
}

} // namespace
} // namespace Orvan
