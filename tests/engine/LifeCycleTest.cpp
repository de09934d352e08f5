/*
 * Drives the engine one EngineLoop::Step at a time and checks the order and number of the
 * callbacks, routines, delayed calls, clones and tree changes that result. Probe's overrides
 * append "<object name> <event>" to the global gLog; a test acts, then compares what Take() hands
 * over, which leaves the log empty for the next check. What a callback or routine throws is read
 * from a ConsoleLog instead, so tests that expect failures create one first. The fixture resets
 * the loop before and after a test, because scene and log are shared by all of them.
 */
#include <gtest/gtest.h>

#include "engine/EngineLoop.h"
#include "engine/SceneObject.h"
#include "support/ConsoleLog.h"

namespace Orvan {
namespace {

using Lines = std::vector<std::string>;

// Global, so that a probe on whatever object can write to it and the lines of several objects form
// one sequence. That sequence is what shows the order between parent and child.
Lines gLog;

class Probe : public Behaviour {
    ORVAN_LOCAL_TYPE(Probe, Behaviour, "Test.Probe")

    static void Describe(TypeInfo& type) {
        // "Ring" is the string that CallLater and CancelCalls are given further down, so renaming
        // it here breaks those tests. The member other is registered under a different name,
        // "friend".
        type.Field("friend", &Probe::other).Field("size", &Probe::size).Method("Ring", &Probe::Ring);
    }

public:
    Ref<Component> other;
    int size = 0;
    // Let a test act from inside a callback, where destroying or throwing is hardest on the
    // engine. They run after the callback has logged its own line, and an empty one is skipped,
    // since calling an empty std::function throws.
    std::function<void()> onUpdate, onEnabled, onDestroyed;

    void Ring() { Log("ring"); }

private:
    // Reads the object's name even in OnEnd, so the object has to be reachable until its
    // components have had their last callback.
    void Log(const std::string& what) { gLog.push_back(GetSceneObject().name + " " + what); }

    void OnObjectCreated() override { Log("created"); }

    void OnObjectEnabled() override {
        Log("enabled");
        if (onEnabled) onEnabled();
    }

    void OnObjectStart() override { Log("start"); }

    void OnFrameUpdate() override {
        Log("update");
        if (onUpdate) onUpdate();
    }

    void OnLateFrameUpdate() override { Log("late"); }

    void OnObjectDisabled() override { Log("disabled"); }

    void OnObjectDestroyed() override {
        Log("destroyed");
        if (onDestroyed) onDestroyed();
    }

    void OnEnd() override { Log("end"); }
};

class LifeCycle : public testing::Test {
protected:
    void SetUp() override {
        EngineLoop::Reset();
        // Comes after the reset, because ending leftover objects runs their callbacks, and those
        // would write lines into a log emptied too early.
        gLog.clear();
    }

    void TearDown() override { EngineLoop::Reset(); }

    // Moves the lines out and leaves an empty vector behind, so that each comparison sees only
    // what happened since the previous one.
    Lines Take() { return std::exchange(gLog, {}); }
};

TEST_F(LifeCycle, CallbacksComeInTheirOrder) {
    SceneObject* top = SceneObject::Create("top");
    top->SetActive(false);
    SceneObject* child = SceneObject::Create("child", &top->GetTransform());
    // Held as Ref, not as plain pointers, because the test asks them later whether their component
    // is gone.
    Ref<Probe> a = top->AddComponent<Probe>();
    Ref<Probe> b = child->AddComponent<Probe>();
    EngineLoop::Step(0.1f);
    EXPECT_EQ(Take(), Lines{}) << "nothing is created before it is shown";

    top->SetActive(true);
    EXPECT_EQ(Take(), (Lines{"top created", "top enabled", "child created", "child enabled"}));
    // The phases run one after another over the whole tree: both starts, then both updates, then
    // both late updates, with the parent first in each. Start is missing from later steps, as it
    // comes once.
    EngineLoop::Step(0.1f);
    EXPECT_EQ(Take(),
              (Lines{"top start", "child start", "top update", "child update", "top late", "child late"}));

    b->SetEnabled(false);
    EngineLoop::Step(0.1f);
    EXPECT_EQ(Take(), (Lines{"child disabled", "top update", "top late"}));

    // Take() inside the hook throws away "top update", so the comparison after the step holds only
    // what the destruction causes. The references turn false within the call, while the callbacks
    // follow later in the same step. There is no second "child disabled", since b was switched off
    // before.
    a->onUpdate = [&] {
        EngineObject::Destroy(top);
        EXPECT_FALSE(a) << "holders see the end at once";
        EXPECT_FALSE(b);
        Take();
    };
    EngineLoop::Step(0.1f);
    EXPECT_EQ(Take(), (Lines{"top disabled", "top destroyed", "top end", "child destroyed", "child end"}));
    EXPECT_TRUE(SceneObject::Roots().empty());
}

TEST_F(LifeCycle, DestroyingAnObjectAndItsPartsTogetherEndsEachOnce) {
    SceneObject* top = SceneObject::Create("top");
    SceneObject* child = SceneObject::Create("child", &top->GetTransform());
    Probe* probe = child->AddComponent<Probe>();
    // Three requests overlap: the component, its grandparent in the tree and its own object. They
    // are only carried out in the step, which is why Take() can first drop the lines from
    // creation.
    EngineObject::Destroy(probe);
    EngineObject::Destroy(top);
    EngineObject::Destroy(child);
    Take();
    EngineLoop::Step(0.1f);
    EXPECT_EQ(Take(), (Lines{"child disabled", "child destroyed", "child end"}));
}

TEST_F(LifeCycle, ABehaviourHearsOfItsEndOnceWhetherShownOrNot) {
    SceneObject* hidden = SceneObject::Create("hidden");
    hidden->SetActive(false);
    SceneObject* shown = SceneObject::Create("shown");
    Probe* probe = shown->AddComponent<Probe>();
    // Destroys the whole object while one of its components is already ending, so the same probe
    // is reached a second time from inside its own callback. It must still log each line once.
    probe->onDestroyed = [=] { EngineObject::DestroyNow(shown); };
    Take();
    // A probe added to a hidden object has not been created or enabled, so it hears only "end",
    // without "disabled" and "destroyed".
    EngineObject::DestroyNow(hidden->AddComponent<Probe>());
    EngineObject::DestroyNow(probe);
    EXPECT_EQ(Take(), (Lines{"hidden end", "shown disabled", "shown destroyed", "shown end"}));
}

TEST_F(LifeCycle, NothingLeavesAnObjectThatIsBeingDestroyed) {
    const ConsoleLog console;
    SceneObject* other = SceneObject::Create("other");
    SceneObject* top = SceneObject::Create("top");
    SceneObject* child = SceneObject::Create("child", &top->GetTransform());
    // Both calls come while the reset is taking the scene apart: one asks for another root to be
    // destroyed, the other tries to move the dying child out to the roots. The second is refused
    // with an error, which ends up in the console.
    child->AddComponent<Probe>()->onDestroyed = [=] {
        EngineObject::Destroy(other);
        child->GetTransform().SetParent(nullptr);
    };
    EngineLoop::Reset(); // must come to an end
    EXPECT_TRUE(SceneObject::Roots().empty());
    EXPECT_EQ(console, Lines{"Test.Probe.OnObjectDestroyed: child ends with its parent"});
}

TEST_F(LifeCycle, DetachingChildrenLeavesOutThoseThatACallbackDestroys) {
    SceneObject* top = SceneObject::Create("top");
    top->SetActive(false);
    SceneObject* first = SceneObject::Create("first", &top->GetTransform());
    SceneObject* second = SceneObject::Create("second", &top->GetTransform());
    // Becoming a root makes first active, as only its parent was hidden. Its callback thus
    // destroys second while DetachChildren is still working through the children, and second must
    // not turn up among the roots.
    first->AddComponent<Probe>()->onEnabled = [=] { EngineObject::DestroyNow(second); };
    top->GetTransform().DetachChildren();
    EXPECT_EQ(SceneObject::Roots(), (std::vector{top, first}));
    EXPECT_EQ(second->GetTransform().Parent(), &top->GetTransform());
}

TEST_F(LifeCycle, AThrowingCallbackIsLoggedAndStopsNothingElse) {
    const ConsoleLog console;
    // The throw comes from the first of two objects. That the last line is "b late" shows that the
    // other object and the later phase still had their turn in the same step.
    SceneObject::Create("a")->AddComponent<Probe>()->onUpdate = [] { throw Error("broken"); };
    SceneObject::Create("b")->AddComponent<Probe>();
    EngineLoop::Step(0.1f);
    EXPECT_EQ(console, Lines{"Test.Probe.OnFrameUpdate: broken"});
    EXPECT_EQ(gLog.back(), "b late");
}

// The destructor of end counts how often the routine's frame goes away, whether the body ran to
// its end or was dropped at a wait. Both parameters are references kept across the waits, so the
// caller's variables have to outlive the routine.
Routine Count(Lines& log, int& ended) {
    struct End {
        int& ended;

        ~End() { ++ended; }
    } end{ended};

    log.push_back("first");
    co_await NextFrame();
    log.push_back("next");
    co_await EndOfFrame();
    log.push_back("end");
    co_await WaitSeconds{0.25f};
    log.push_back("waited");
}

// Resumes only once Count has finished, and then throws, so that an error after a completed inner
// routine can be told from one inside it.
Routine Outer(Lines& log, int& ended) {
    co_await Count(log, ended);
    log.push_back("outer");
    throw Error("routine broke");
}

TEST_F(LifeCycle, RoutinesWaitAndEndWithTheirObject) {
    const ConsoleLog console;
    SceneObject* object = SceneObject::Create("a");
    Behaviour* owner = object->AddComponent<Behaviour>();
    Lines log;
    int ended = 0;
    const RoutineHandle outer = owner->StartRoutine(Outer(log, ended));
    EXPECT_EQ(log, Lines{"first"}) << "the first step runs inside the call";
    EngineLoop::Step(0.1f);
    EXPECT_EQ(log, (Lines{"first", "next", "end"})) << "a wait for the frame's end is over in the same frame";
    for (const float scale : {NAN, INFINITY})
        EngineTime::SetTimeScale(scale);
    EXPECT_EQ(console, (Lines{"the time scale can't be NaN", "the time scale can't be Infinity"}));
    // The 0.25 seconds begin at the end of the first frame. Two steps make 0.2, which is too
    // little, and the third makes 0.3. The refused scales have left the time running at its usual
    // speed.
    EngineLoop::Step(0.1f);
    EngineLoop::Step(0.1f);
    EXPECT_EQ(log.size(), 3u);
    EngineLoop::Step(0.1f);
    EXPECT_EQ(log.back(), "outer");
    EXPECT_EQ(ended, 1);
    EXPECT_TRUE(outer.IsDone());
    EXPECT_EQ(console.back(), "Orvan.Behaviour.routine: routine broke");

    const RoutineHandle second = owner->StartRoutine(Outer(log, ended));
    // Switching off the behaviour leaves its routine waiting; hiding the object ends it. ended
    // then rises to 2, because the suspended frame of Count is destroyed with it.
    owner->SetEnabled(false);
    EXPECT_FALSE(second.IsDone());
    object->SetActive(false);
    EXPECT_TRUE(second.IsDone());
    EXPECT_EQ(ended, 2);
}

Routine Broken(int& ended) {
    Lines none;
    // The vector lives in the frame of Broken, which stays alive while it waits, so the reference
    // that Count holds remains valid.
    co_await Count(none, ended);
    throw Error("inner broke");
}

Routine Waiting(Lines& log, int& ended) {
    co_await Broken(ended);
    log.push_back("after a failure");
}

TEST_F(LifeCycle, AFailureEndsTheRoutinesThatWaitForIt) {
    const ConsoleLog console;
    Behaviour* owner = SceneObject::Create("a")->AddComponent<Behaviour>();
    Lines log;
    int ended = 0;
    const RoutineHandle handle = owner->StartRoutine(Waiting(log, ended));
    for (int i = 0; i < 4; ++i)
        EngineLoop::Step(0.25f);
    EXPECT_TRUE(handle.IsDone());
    // One line only, although the error passes from Broken on to Waiting: it is reported once,
    // where the chain of waits began.
    EXPECT_EQ(console, Lines{"Orvan.Behaviour.routine: inner broke"});
    EXPECT_EQ(log, Lines{});
}

TEST_F(LifeCycle, WaitsThatBeginInAnUpdateLastUntilTheNextFrame) {
    Probe* probe = SceneObject::Create("a")->AddComponent<Probe>();
    Lines log;
    int ended = 0;
    probe->onUpdate = [&] {
        // The log fills during the first update, so routine and call are started just once. Even a
        // delay of 0 waits for the next frame, where "a ring" comes between update and late
        // update.
        if (!log.empty()) return;
        probe->StartRoutine(Count(log, ended));
        probe->CallLater("Ring", 0);
    };
    Take();
    EngineLoop::Step(0.1f);
    EXPECT_EQ(log, Lines{"first"});
    EXPECT_EQ(Take(), (Lines{"a start", "a update", "a late"}));
    EngineLoop::Step(0.1f);
    EXPECT_EQ(log, (Lines{"first", "next", "end"}));
    EXPECT_EQ(Take(), (Lines{"a update", "a ring", "a late"}));
    EngineObject::DestroyNow(&probe->GetSceneObject()); // ends the routine
}

TEST_F(LifeCycle, DelayedCallsGoOnWhileTheObjectIsHidden) {
    SceneObject* object = SceneObject::Create("a");
    Probe* probe = object->AddComponent<Probe>();
    // One call is due at 0.15, the other at 0.15 and then each 0.1 after. Steps of 0.1 give
    // nothing at 0.1, both at 0.2, and the repeated one, due at 0.25, at 0.3.
    probe->CallLater("Ring", 0.15f);
    probe->CallLater("Ring", 0.15f, 0.1f);
    object->SetActive(false);
    Take();
    EngineLoop::Step(0.1f);
    EXPECT_EQ(Take(), Lines{});
    EngineLoop::Step(0.1f);
    EXPECT_EQ(Take(), (Lines{"a ring", "a ring"}));
    EngineLoop::Step(0.1f);
    EXPECT_EQ(Take(), Lines{"a ring"});
    probe->CancelCalls("Ring");
    EngineLoop::Step(0.5f);
    EXPECT_EQ(Take(), Lines{});
}

TEST_F(LifeCycle, ACloneHasTheFieldsAndItsOwnInnerReferences) {
    SceneObject* original = SceneObject::Create("flag");
    SceneObject* part = SceneObject::Create("part", &original->GetTransform());
    part->GetTransform().SetLocalPosition({1, 2, 3});
    Probe* probe = original->AddComponent<Probe>();
    // Points to a component inside the tree that is cloned. The copy must refer to the matching
    // part of its own tree, not to the original's.
    probe->other = part->AddComponent<Probe>();
    probe->size = 9;
    SceneObject* copy = SceneObject::Clone(*original);
    const Transform* copiedPart = copy->GetTransform().Find("part");
    ASSERT_NE(copiedPart, nullptr);
    EXPECT_EQ(copiedPart->LocalPosition(), (Vec3{1, 2, 3}));
    EXPECT_EQ(copy->GetComponent<Probe>()->size, 9);
    EXPECT_EQ(copy->GetComponent<Probe>()->other, copiedPart->GetComponent<Probe>());
}

TEST_F(LifeCycle, TheTreeKeepsWorldPlacementAndRefusesCycles) {
    Transform& a = SceneObject::Create("a")->GetTransform();
    Transform& b = SceneObject::Create("b")->GetTransform();
    a.SetPosition({10, 0, 0});
    a.SetEuler({0, 90, 0});
    a.SetLocalScale({2, 2, 2});
    b.SetPosition({1, 2, 3});
    b.SetParent(&a);
    EXPECT_NEAR(Vec3::Distance(b.Position(), {1, 2, 3}), 0, 1e-4);
    // b already hangs below a, so this would close a circle; it is refused by throwing, and the
    // tree stays as it was.
    EXPECT_THROW(a.SetParent(&b), Error);
    EXPECT_EQ(SceneObject::Find("a/b"), &b.GetSceneObject());
    b.SetParent(nullptr, false);
    EXPECT_EQ(SceneObject::Find("a/b"), nullptr);
    a.SetLocalScale(Vec3::Zero); // it is just opening
    b.SetParent(&a);
    a.SetLocalScale({2, 2, 2});
    // Under a scale of 2, b got a local scale of 0.5 to keep its size, and kept that when released
    // with false. A parent of scale 0 allows no such conversion, so 0.5 stays, and 2 * 0.5 gives
    // 1.
    EXPECT_EQ(b.WorldScale(), Vec3::One);
    b.SetParent(nullptr, false);

    // A rectangle: anchored and local position say the same.
    a.AddRect().sizeDelta = {200, 100};
    b.SetParent(&a, false);
    b.AddRect();
    b.SetAnchors({0, 0}, {1, 1});
    // In a parent of 200 by 100 the width is 200 - 10 - 30 = 160 and the height 100 - 10 - 10 =
    // 80. The edges lie at -90 and 70, so the middle is at -10.
    b.SetOffsets({10, 10}, {-30, -10});
    EXPECT_EQ(b.RectSize(), (Vec2{160, 80}));
    EXPECT_EQ(b.LocalPosition().ToVec2(), (Vec2{-10, 0}));
    b.SetLocalPosition({0, 5, 0});
    EXPECT_EQ(b.Rect()->anchoredPosition, (Vec2{0, 5}));
}

} // namespace
} // namespace Orvan
