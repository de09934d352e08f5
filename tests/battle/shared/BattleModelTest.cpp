/*
 * Checks the timers of BattleModel, the battle's frame clock: when they come due, in what order
 * they run and what ends them. The tests register callbacks that push numbers into a log, then
 * step the clock frame by frame and compare the log. The model is a singleton, so its state has to
 * be cleared after a test or it would reach the next one.
 */
#include <gmock/gmock.h>

#include "Entities.h"
#include "support/KernelFixture.h"

namespace Orvan {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class BattleModelTest : public KernelFixture {
protected:
    // The callbacks hold a pointer to this fixture, so they have to leave the singleton before the
    // fixture goes.
    void TearDown() override {
        mModel.Clear();
        BattleFactory::Clear();
        KernelFixture::TearDown();
    }

    std::function<void()> Say(int what) {
        return [this, what] { mLog.push_back(what); };
    }

    TimeHandler Again(int what) {
        return [this, what](const Value&) { mLog.push_back(what); };
    }

    // What the timers of the next frames say.
    std::vector<int> Next(int frames = 1) {
        mLog.clear();
        for (int i = 0; i < frames; ++i) {
            mModel.AddTime();
            mModel.Execute();
        }
        return mLog;
    }

    BattleModel& mModel = BattleModel::Instance();
    std::vector<int> mLog;
};

// Delays count from Now: set at frame 10, the delay of 2 is due at 12, and the interval of 3 at 13
// and 16.
TEST_F(BattleModelTest, TimersCountLogicFrames) {
    mModel.Now = 10;
    const int every = mModel.EveryFrame(3, Again(1));
    mModel.RunFrame(2, Say(2));
    mModel.RunFrame(0, [this] {
        mLog.push_back(3);
        mModel.RunFrame(0, Say(4)); // in the next frame
    });
    mModel.Execute();
    EXPECT_THAT(mLog, ElementsAre(3)) << "in the same frame";
    EXPECT_THAT(Next(), ElementsAre(4));
    EXPECT_THAT(Next(), ElementsAre(2));
    EXPECT_THAT(Next(), ElementsAre(1));
    EXPECT_THAT(Next(3), ElementsAre(1));
    mModel.RemoveTimer(every);
    EXPECT_THAT(Next(9), IsEmpty());
}

TEST_F(BattleModelTest, OnlyBattleTimersShareAnOrder) {
    mModel.EveryFrame(0, Again(1));
    const int second = mModel.EveryFrame(0, Again(2));
    mModel.EveryFrame(0, Again(3));
    EXPECT_THAT(Next(), ElementsAre(1, 2, 3));
    mModel.RemoveTimer(second);
    EXPECT_THAT(Next(), ElementsAre(1, 3));
    // Registered before 4 and still run after it: 4 takes the place that the removed timer left
    // between 1 and 3, the screen timer doesn't.
    mModel.RunScreenFrame(0, Say(9));
    mModel.EveryFrame(0, Again(4));
    EXPECT_THAT(Next(), ElementsAre(1, 4, 3, 9));
}

TEST_F(BattleModelTest, ATimerCanCountByAnEntitysClock) {
    TestEntity &paused = TestEntity::Make(), &gone = TestEntity::Make();
    paused.Clock = gone.Clock = 100;
    mModel.RunFrameWithSelfTimer(2, Again(1), {}, paused);
    mModel.RunFrameWithSelfTimer(0, Again(2), {}, gone);
    BattleFactory::Dispose(gone);
    EXPECT_THAT(Next(5), IsEmpty());
    // Due at 100 + 2 by the entity's own clock, whatever number of battle frames went by.
    paused.Clock = 102;
    EXPECT_THAT(Next(5), ElementsAre(1));
}

TEST_F(BattleModelTest, AFailingTimerStopsNoOther) {
    mModel.RunFrame(0, [] { throw Error("broken"); });
    mModel.RunFrame(0, Say(1));
    EXPECT_THAT(Next(3), ElementsAre(1));
}

TEST_F(BattleModelTest, ClearEndsTheBattleOnly) {
    mModel.BattleSpeed = 3;
    mModel.EveryFrame(0, Again(1));
    Next(5);
    mModel.EveryFrame(0, Again(2));
    mModel.Clear();
    EXPECT_EQ(mModel.LastEndTime, 5);
    EXPECT_EQ(mModel.Now, 0);
    EXPECT_EQ(BattleModel::GetBattleSpeed(), 3);
    EXPECT_THAT(Next(3), IsEmpty());
    // Clear keeps the speed, so it has to be put back by hand for later tests.
    mModel.BattleSpeed = 1;
}

} // namespace
} // namespace Orvan
