/*
 * Checks the order and lifetime of frame and time entries by ticking the game one frame at a time.
 * Handlers write their names into a log, and each call of Next returns just what its own ticks
 * produced. Within a tick the frame entries run before the time entries, a rule many of the
 * expected lists rest on. Most tests go through the shared timer component; one fills a TimerInfos
 * list directly and one uses an owner's ComTimer.
 */
#include <gmock/gmock.h>

#include "support/KernelFixture.h"

namespace Orvan {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class Timers : public KernelFixture {
protected:
    TimeHandler Say(const std::string& name) {
        return [this, name](const Value&) { mLog.push_back(name); };
    }

    // Empties the log first, so handlers that ran in earlier ticks can't hide a missing call in
    // this one.
    std::vector<std::string> Next(int frames = 1) {
        mLog.clear();
        Tick(frames);
        return mLog;
    }

    std::vector<std::string> mLog;
};

TEST_F(Timers, RunOnTheirTickWithTheirData) {
    // The qualification is needed because inside this fixture the plain name Timers means the
    // class.
    CompTimer& timers = KernelFixture::Timers();
    TimeHandler withData = [this](const Value& data) { mLog.push_back(data.ToText()); };
    timers.RunTime(0.0625f, withData, "time");
    timers.RunFrame(0, withData, "0");
    timers.RunFrame(2, withData, "2");
    const int every = timers.EveryFrame(3, Say("every"));
    // Both kinds of entry draw their ids from one counter, so a time entry started next gets the
    // following number.
    EXPECT_EQ(timers.EveryTime(100, Say("never")), every + 1);

    EXPECT_THAT(Next(), ElementsAre("0"));
    EXPECT_THAT(Next(), ElementsAre("2", "time"));
    EXPECT_THAT(Next(), ElementsAre("every"));
    // Covers ticks 4 to 6, of which only the sixth is a multiple of three.
    EXPECT_THAT(Next(3), ElementsAre("every"));
    timers.RemoveFrame(every);
    timers.RemoveFrame(-1);
    timers.RemoveTime(0);
    // Ticks 7 to 15 would have brought "every" at 9, 12 and 15 had the removal not worked. The two
    // odd ids before it are simply ignored.
    EXPECT_THAT(Next(9), IsEmpty());
}

TEST_F(Timers, WhatAnEarlierOneCancelsDoesNotRun) {
    CompTimer& timers = KernelFixture::Timers();
    // Captured by reference, since the first handler has to be registered before the ids it
    // cancels are known.
    int second = 0, time = 0;
    timers.RunFrame(1, [&](const Value&) {
        timers.RemoveFrame(second);
        timers.RemoveTime(time);
    });
    second = timers.EveryFrame(1, Say("second"));
    time = timers.EveryTime(0, Say("time"));
    timers.EveryFrame(1, Say("third"));
    // The first entry cancels one of its own kind and one time entry before either has had its
    // turn in that tick, so only the third runs, once in each tick.
    EXPECT_THAT(Next(2), ElementsAre("third", "third"));
}

// B runs once and frees its place between A and C. If D is added right after that tick it goes
// behind C; if one more tick has passed, D takes B's place and runs before C.
TEST_F(Timers, ANewEntryTakesTheFreedPlaceUnlessItJoinsInTheSameTick) {
    for (const bool sameTick : {true, false}) {
        CompTimer& timers = KernelFixture::Timers();
        timers.EveryFrame(1, Say("A"));
        timers.RunFrame(1, Say("B"));
        timers.EveryFrame(1, Say("C"));
        EXPECT_THAT(Next(), ElementsAre("A", "B", "C"));
        if (!sameTick) {
            EXPECT_THAT(Next(), ElementsAre("A", "C"));
        }
        timers.EveryFrame(1, Say("D"));
        if (sameTick) {
            EXPECT_THAT(Next(), ElementsAre("A", "C", "D"));
        } else {
            EXPECT_THAT(Next(), ElementsAre("A", "D", "C"));
        }
        // Both rounds use the same timers, so entries left from the first would run in the second.
        timers.Clear();
    }
}

// The time entries have not been run yet when a frame handler starts one, so it still runs in this
// tick. A frame entry started there waits for the following tick.
TEST_F(Timers, StartedInAHandlerJoinTheNextTickOfTheirKind) {
    CompTimer& timers = KernelFixture::Timers();
    timers.RunFrame(1, [&](const Value&) {
        timers.RunFrame(1, Say("frame"));
        timers.RunTime(0, Say("time"));
    });
    EXPECT_THAT(Next(), ElementsAre("time"));
    EXPECT_THAT(Next(), ElementsAre("frame"));
}

class BrokenInfo : public FrameInfo {
    // Execute itself throws, so the failure comes from the entry and not from a handler it calls.
    ORVAN_LOCAL_TYPE(BrokenInfo, FrameInfo, "Test.BrokenInfo")

    void Execute(int) override { throw Error("broken"); }
};

TEST_F(Timers, AnEntryThatFailsItselfStopsNeitherTheOthersNorTheEnd) {
    TimerInfos<FrameInfo> infos;
    FrameInfo* next = SComponentFactory::Create<FrameInfo>();
    next->Id = 1;
    next->handler = Say("next");
    infos.Add(SComponentFactory::Create<BrokenInfo>());
    infos.Add(next);
    infos.Execute(1);
    EXPECT_THAT(mLog, ElementsAre("next"));
    infos.Clear();
    // The entry is read after Clear, so its memory has to outlast its removal from the list.
    EXPECT_TRUE(next->IsDestory);
}

TEST_F(Timers, AFailingHandlerCountsAsRunAndStopsNobody) {
    CompTimer& timers = KernelFixture::Timers();
    timers.RunFrame(1, [this](const Value&) {
        mLog.push_back("fails");
        throw Error("broken");
    });
    timers.EveryFrame(1, Say("next"));
    EXPECT_THAT(Next(), ElementsAre("fails", "next"));
    // The handler that threw has used up its single run and is not tried again.
    EXPECT_THAT(Next(), ElementsAre("next"));
}

// The running handler's own memory must outlast the call.
TEST_F(Timers, MayAllBeDroppedByAHandler) {
    CompTimer& timers = KernelFixture::Timers();
    // At 100 characters the text is too long for a string's inline buffer, so the handler's copy
    // owns heap memory. Reading it after Clear shows whether the handler was destroyed while still
    // running.
    const std::string text(100, 'x');
    timers.EveryFrame(1, [this, &timers, text](const Value&) {
        timers.Clear();
        timers.EveryFrame(1, Say("new"));
        mLog.push_back(text);
    });
    timers.EveryFrame(1, Say("dropped"));
    EXPECT_THAT(Next(), ElementsAre(text));
    EXPECT_THAT(Next(), ElementsAre("new"));
}

// Clear on an owner has no effect while IsStarter is false; once it is true, the owner's frame and
// time entries go and those of others stay.
TEST_F(Timers, AnOwnerDropsItsOwnOnceTheScriptsHaveStarted) {
    ComTimer owner;
    owner.EveryFrame(1, Say("frame"));
    owner.EveryTime(0, Say("time"));
    const int removed = owner.AddFrame(1, Say("removed"));
    KernelFixture::Timers().EveryFrame(1, Say("other"));
    owner.RemoveFrame(removed);

    Settings::IsStarter = false;
    owner.Clear();
    EXPECT_THAT(Next(), ElementsAre("frame", "other", "time"));
    Settings::IsStarter = true;
    owner.Clear();
    EXPECT_THAT(Next(), ElementsAre("other"));
}

} // namespace
} // namespace Orvan
