/*
 * Runs the kernel for a hundred engine frames and checks how its parts work side by side: timers,
 * job queue, thread, notifications, behaviours and error log. Driver passes the engine's frames on
 * to Main, while the loop steps in at chosen frames to add timers, send commands, and show or
 * destroy an object. What happens is collected in logs, which are compared after the loop. At the
 * end the scene is disposed, and thread, timers and queue must be gone with it.
 */
#include <gmock/gmock.h>

#include "core/SBehaviour.h"
#include "core/ThreadQueue.h"
#include "core/log/OrvanProfiler.h"
#include "core/modules/Facade.h"
#include "support/KernelFixture.h"

namespace Orvan {
namespace {

using testing::ElementsAre;

// Turns the kernel from the engine's frames, as the game's entry behaviour does.
class Driver : public Behaviour {
    ORVAN_LOCAL_TYPE(Driver, Behaviour, "Test.Driver")

private:
    void OnFrameUpdate() override { Main::OnUpdate(EngineTime::DeltaTime()); }

    void OnLateFrameUpdate() override { Main::OnLateUpdate(); }
};

class Actor : public SBehaviour {
    ORVAN_LOCAL_TYPE(Actor, SBehaviour, "Test.Actor")

public:
    // Static, so the log can still be read once the actor itself is destroyed.
    static inline std::vector<std::string> sLog;

protected:
    void InitMono() override { sLog.push_back("created"); }

    void DestroyMono() override { sLog.push_back("destroyed"); }

    void OnObjectEnabled() override { sLog.push_back("enabled"); }

    void OnObjectStart() override { sLog.push_back("start"); }

    void OnObjectDisabled() override { sLog.push_back("disabled"); }
};

using Frame = KernelFixture;

TEST_F(Frame, AHundredFramesRunTheWholeKernel) {
    constexpr int kFrames = 100;
    // Frames count from 1, so the extra element makes room for index 100.
    std::vector<std::string> ticks[kFrames + 1]; // timers, by frame
    // The name is copied into the handler, which runs long after this call has returned.
    const auto say = [&](const std::string& name) {
        return TimeHandler([&, name](const Value&) { ticks[EngineTime::FrameCount()].push_back(name); });
    };
    CompTimer& timers = Timers();
    timers.EveryFrame(1, say("A"));
    // B runs once, in frame 5. D, added before frame 7, takes over its place, which is why frame 7
    // gives A, D, C and not A, C, D.
    timers.RunFrame(5, say("B"));
    timers.EveryFrame(1, say("C"));

    std::vector<int> jobFrames;
    const auto queue = Gamer::Get<CompThreadQueue>();
    // Atomic because the jobs count on worker threads while the loop below reads.
    std::atomic<int> jobs = 0;
    for (int i = 0; i < 2; ++i) {
        queue->AddThreadQueue(
            {}, [&](const Value&) { ++jobs; },
            [&](const Value&) { jobFrames.push_back(EngineTime::FrameCount()); });
    }
    std::atomic<bool> threadEnded = false;
    // The sleep is far too long to run out during the test, so threadEnded can only become true if
    // disposal wakes the thread.
    Gamer::Get<CompThread>()
        ->AddThread([&](ThreadItem& self) {
            while (self.Running)
                self.Sleep(3'600'000);
            threadEnded = true;
        })
        ->Start();

    Gamer::Scene().AddComponent<CompNotifyCtrl>();
    constexpr int kKey = 7;
    std::vector<std::string> heard;
    // This listener removes itself while it is being called; the one registered after it must
    // still hear the same command.
    NotifyHandler<> once = [&](int) {
        heard.push_back("once");
        Facade::Channel(NotifyCtrl).RemoveListener(kKey, once);
    };
    Facade::Channel(NotifyCtrl).AddListener(kKey, once);
    Facade::Channel(NotifyCtrl).AddListener(kKey, [&](int) { heard.push_back("always"); });

    SceneObject::Create("Driver")->AddComponent<Driver>();
    SceneObject* hidden = SceneObject::Create("Hidden");
    // The object is hidden before it gets the component, so the actor's creation waits until frame
    // 30 shows it.
    hidden->SetActive(false);
    Actor::sLog.clear();
    const Ref<Actor> actor(hidden->AddComponent<Actor>());
    const std::size_t errors = OrvanProfiler::Errors().size();

    for (int frame = 1; frame <= kFrames; ++frame) {
        if (frame == 7) timers.EveryFrame(1, say("D")); // B has left its place in frame 6
        if (frame == 10) {
            // The error must be logged once and must not keep E, which comes later in the same
            // frame, from running.
            timers.RunFrame(1, [](const Value&) { throw Error("broken in frame 10"); });
            timers.EveryFrame(1, say("E"));
        }
        if (frame == 20 || frame == 21) Facade::Command(kKey);
        if (frame == 30) {
            EXPECT_TRUE(Actor::sLog.empty());
            hidden->SetActive(true);
            EXPECT_THAT(Actor::sLog, ElementsAre("created", "enabled"));
        }
        if (frame == 40) {
            // The reference reads as empty at once, but "disabled" and "destroyed" follow only
            // when the engine steps.
            EngineObject::Destroy(hidden);
            EXPECT_FALSE(actor);
            EXPECT_THAT(Actor::sLog, ElementsAre("created", "enabled", "start"));
        }
        if (frame == 50) {
            // Once both jobs have run, the frames from 50 on leave ample time for their callbacks.
            while (jobs < 2)
                std::this_thread::yield();
        }
        // A power of two has an exact float value, so adding up the frames brings no rounding
        // error.
        EngineLoop::Step(1.0f / 32);
    }

    EXPECT_THAT(ticks[5], ElementsAre("A", "B", "C"));
    EXPECT_THAT(ticks[6], ElementsAre("A", "C"));
    EXPECT_THAT(ticks[7], ElementsAre("A", "D", "C"));
    EXPECT_THAT(ticks[10], ElementsAre("A", "D", "C", "E"));
    EXPECT_THAT(ticks[11], ElementsAre("A", "D", "C", "E"));
    ASSERT_EQ(OrvanProfiler::Errors().size(), errors + 1);
    EXPECT_THAT(OrvanProfiler::Errors().back(), testing::HasSubstr("broken in frame 10"));

    ASSERT_EQ(jobFrames.size(), 2u);
    // The two callbacks come in different frames, even when both jobs were finished together.
    EXPECT_LT(jobFrames[0], jobFrames[1]);
    EXPECT_THAT(heard, ElementsAre("once", "always", "always"));
    EXPECT_THAT(Actor::sLog, ElementsAre("created", "enabled", "start", "disabled", "destroyed"));

    // The references are taken before the shutdown, as they have to show that the objects behind
    // them are gone.
    const Ref<CompTimer> timer = Gamer::Get<CompTimer>();
    EngineLoop::Quit();
    Gamer::Scene().Dispose();
    EXPECT_TRUE(threadEnded);
    EXPECT_FALSE(timer);
    EXPECT_FALSE(queue);
    EXPECT_FALSE(Gamer::Get<CompTimer>());
}

} // namespace
} // namespace Orvan
