/*
 * Checks how queued work travels between the worker thread and the main thread. Jobs run on the
 * worker, while their completions and the plain main-queue items run only when the test ticks a
 * frame. Tests therefore first wait for the worker and then tick, which makes the order in mLog
 * predictable. The log has no lock, because only handlers run on the main thread write to it.
 */
#include "core/ThreadQueue.h"

#include <gmock/gmock.h>

#include <future>

#include "support/KernelFixture.h"

namespace Orvan {
namespace {

using testing::ElementsAre;

class ThreadQueueTest : public KernelFixture {
protected:
    ThreadHandler Say(const std::string& name) {
        return [this, name](const Value&) { mLog.push_back(name); };
    }

    // Returns when the worker has finished all jobs queued so far.
    static void AwaitWorker() {
        // The job refers to this local promise, so the wait below also keeps it alive until the
        // worker has used it.
        std::promise<void> done;
        Gamer::Get<CompThreadQueue>()->AddThreadQueue({}, [&](const Value&) { done.set_value(); });
        done.get_future().wait();
    }

    std::vector<std::string> mLog;
};

// Items are queued as back, job, main, yet each frame completes them as main, job, back. Two
// rounds are queued, so the second tick shows that a frame takes just one from each queue.
TEST_F(ThreadQueueTest, EachQueueCompletesOneItemAFrame) {
    const auto queue = Gamer::Get<CompThreadQueue>();
    const std::thread::id mainThread = std::this_thread::get_id();
    for (const char* name : {"1", "2"}) {
        queue->AddMainQueue({}, Say("back" + std::string(name)), eQueueType::Backstage);
        queue->AddThreadQueue(
            name, [&](const Value&) { EXPECT_NE(std::this_thread::get_id(), mainThread); },
            [&](const Value& o) {
                EXPECT_EQ(std::this_thread::get_id(), mainThread);
                mLog.push_back("job" + o.ToText());
            });
        queue->AddMainQueue({}, Say("main" + std::string(name)));
    }
    // Without this wait the first tick could come before job 1 has finished, and its completion
    // would be missing from that frame.
    AwaitWorker();
    Tick();
    EXPECT_THAT(mLog, ElementsAre("main1", "job1", "back1"));
    Tick();
    EXPECT_THAT(mLog, ElementsAre("main1", "job1", "back1", "main2", "job2", "back2"));
}

// The budget is 10 ms and each item moves the fake clock by 6 ms. After item 1 only 6 ms are used,
// so item 2 still runs; at 12 ms the frame ends. The next frame does the same with 3 and view, and
// 5 is left over.
TEST_F(ThreadQueueTest, AFrameCompletesWhatItHasTimeFor) {
    Settings::MainThreadQueueTime = 10;
    std::chrono::system_clock::time_point now;
    EngineTime::SetWallClock([&] { return now; });
    const auto work = [&](const Value& name) {
        mLog.push_back(name.ToText());
        now += std::chrono::milliseconds(6);
    };
    for (const char* name : {"1", "2", "3", "view", "5"})
        Gamer::Get<CompThreadQueue>()->AddMainQueue(name, work, eQueueType::Backstage,
                                                    std::string_view(name) == "view");
    Tick();
    EXPECT_THAT(mLog, ElementsAre("1", "2"));
    Tick();
    EXPECT_THAT(mLog, ElementsAre("1", "2", "3", "view"));
    Settings::MainThreadQueueTime = 0;
    // The installed clock reads the local variable now, so it must be taken out before the test
    // returns.
    EngineTime::SetWallClock({});
}

TEST_F(ThreadQueueTest, AFailedJobIsDroppedAndTheWorkerGoesOn) {
    const auto queue = Gamer::Get<CompThreadQueue>();
    queue->AddThreadQueue(
        {}, [](const Value&) { throw Error("broken"); }, Say("failed"));
    queue->AddThreadQueue(
        {}, [](const Value&) {}, Say("next"));
    queue->AddMainQueue({}, [](const Value&) { throw Error("broken"); });
    AwaitWorker();
    // Three frames leave room for the completions of all the queued jobs, so the missing "failed"
    // was really dropped and is not just late.
    Tick(3);
    EXPECT_THAT(mLog, ElementsAre("next"));
}

// Both loops sleep far longer than a test may take, so they end only if they are woken. One thread
// is stopped by RemoveThread, the other by disposing the scene.
TEST_F(ThreadQueueTest, ThreadsAreWokenAndJoinedAtTheEnd) {
    const auto threads = Gamer::Get<CompThread>();
    std::atomic<int> ended = 0;
    ThreadItemPtr items[2];
    for (ThreadItemPtr& item : items) {
        item = threads->AddThread([&](ThreadItem& self) {
            while (self.Running)
                self.Sleep(3'600'000);
            ++ended;
        });
        item->Start();
    }
    threads->RemoveThread(items[0]);
    Gamer::Get<CompThreadQueue>()->AddMainQueue({}, Say("late"));
    Gamer::Scene().Dispose();
    // Read without any waiting: Dispose must have joined the threads, which also write to this
    // local counter. The item queued as "late" is discarded with the scene.
    EXPECT_EQ(ended, 2);
    Tick();
    EXPECT_TRUE(mLog.empty());
}

} // namespace
} // namespace Orvan
