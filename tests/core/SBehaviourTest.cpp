/*
 * Checks how behaviours are created, ticked and destroyed, and how the different singleton bases
 * make, find and replace their one instance. Small local types count frames or destructions, and
 * the tests drive them with kernel ticks or engine steps. Some tests change shared hooks and
 * flags, such as SingletonMonoUtil::Add and Settings::IsStarter, which decide whether an instance
 * can be made and whether destruction is announced.
 */
#include "core/SBehaviour.h"

#include <gmock/gmock.h>

#include "core/MonoSingleton.h"
#include "core/Singleton.h"
#include "core/modules/BaseMono.h"
#include "core/util/Delay.h"
#include "support/ConsoleLog.h"
#include "support/KernelFixture.h"

namespace Orvan {
namespace {

class Sound : public SingletonBehaviour<Sound> {
    ORVAN_LOCAL_TYPE(Sound, SBehaviour, "Test.Sound")
};

class Ticker : public SBehaviourForUpdate {
    ORVAN_LOCAL_TYPE(Ticker, SBehaviourForUpdate, "Test.Ticker")

public:
    int frames = 0;
    // Static, because it is read after the ticker that raised it has been destroyed.
    static inline int sDestroyed = 0;

protected:
    void DestroyMono() override { ++sDestroyed; }

    void OnFrame() override { ++frames; }
};

class Overlay : public QMonoSingleton<Overlay> {
    ORVAN_LOCAL_TYPE(Overlay, Behaviour, "Test.Overlay")

public:
    static constexpr std::string_view QMonoSingletonPath = "Top/Middle/Overlay";
};

class Manager : public QSingleton<Manager> {
    ORVAN_LOCAL_TYPE(Manager, Object, "Test.Manager")

public:
    int value = 1;
};

using Behaviours = KernelFixture;

TEST_F(Behaviours, OnlyTheFirstSingletonStays) {
    const ConsoleLog log;
    SceneObject* scene = SceneObject::Create("Scene");
    // Instance calls this hook when there is no Sound yet, so the singleton lands on the scene
    // object.
    SingletonMonoUtil::Add = [&](const TypeInfo& type) { return scene->AddComponent(type); };

    EXPECT_FALSE(Sound::Exists());
    Sound& first = Sound::Instance();
    SceneObject* other = SceneObject::Create("Other");
    // The newcomer is logged and taken off its object again; the first one stays in charge.
    other->AddComponent<Sound>();
    EXPECT_THAT(log, testing::ElementsAre("Cannot have two instances of a SingletonBehaviour : Test.Sound."));
    EXPECT_EQ(other->GetComponent<Sound>(), nullptr);
    EXPECT_EQ(&Sound::Instance(), &first);

    EngineObject::Destroy(&first);
    // Destroy takes effect with the engine's step, and only then can Instance make a successor.
    EngineLoop::Step(0);
    EXPECT_FALSE(Sound::Exists());
    Sound& second = Sound::Instance();
    EXPECT_EQ(&second, scene->GetComponent<Sound>());

    // The hook refers to a local variable, so it must not outlive this test. Without it, Instance
    // has no way to build a Sound and throws.
    SingletonMonoUtil::Add = nullptr;
    EngineObject::DestroyNow(scene);
    EXPECT_THROW(Sound::Instance(), NullReference);
}

TEST_F(Behaviours, ABareBaseCannotBeAdded) {
    SceneObject* object = SceneObject::Create("a");
    // The type is known only at run time here, so the refusal has to come as an exception.
    for (const TypeInfo* base : {&SBehaviour::StaticType(), &BaseMono::StaticType()})
        EXPECT_THROW(object->AddComponent(*base), NotImplemented) << base->Name();
}

TEST_F(Behaviours, FrameCallsComeWhileEnabled) {
    auto* ticker = SceneObject::Create("a")->AddComponent<Ticker>();
    Tick(2);
    EXPECT_EQ(ticker->frames, 2);
    // Frames that pass while the behaviour is disabled are not made up for later: the count goes
    // from 2 to 3.
    ticker->SetEnabled(false);
    Tick(2);
    EXPECT_EQ(ticker->frames, 2);
    ticker->SetEnabled(true);
    Tick();
    EXPECT_EQ(ticker->frames, 3);

    // Within a tick, too: the timer that hides the object runs first.
    Timers().Clear();
    Timers().RunFrame(1, [&](const Value&) { ticker->CachedGameObject().SetActive(false); });
    auto* late = SceneObject::Create("b")->AddComponent<Ticker>();
    // This one is enabled already, so enabling it again must not bring a second call in the same
    // tick.
    Timers().RunFrame(1, [&](const Value&) { late->SetEnabled(true); });
    Tick();
    EXPECT_EQ(ticker->frames, 3);
    EXPECT_EQ(late->frames, 1);
}

TEST_F(Behaviours, DestructionIsToldOnceAndOnlyWhileTheScriptsRun) {
    Ticker::sDestroyed = 0;
    auto* one = SceneObject::Create("a")->AddComponent<Ticker>();
    EXPECT_FALSE(one->IsDestory());
    EngineObject::DestroyNow(one);
    EXPECT_EQ(Ticker::sDestroyed, 1);

    auto* two = SceneObject::Create("b")->AddComponent<Ticker>();
    // With the flag off, IsDestory says true although the object still exists, and its destruction
    // no longer reaches DestroyMono.
    Settings::IsStarter = false;
    EXPECT_TRUE(two->IsDestory());
    EngineObject::DestroyNow(two);
    EXPECT_EQ(Ticker::sDestroyed, 1);
}

TEST_F(Behaviours, ASingletonBuildsItsPathInTheScene) {
    SceneObject* top = SceneObject::Create("Top");
    // A plain search finds nothing, as only Top exists, and it must not create the missing parts.
    EXPECT_EQ(QSingletonCreator::FindGameObject("Top/Middle/Overlay", false, true), nullptr);
    // Instance adds what is missing below the existing Top instead of building a second one.
    Overlay* overlay = Overlay::Instance();
    EXPECT_EQ(SceneObject::Find("Top/Middle/Overlay"), &overlay->GetSceneObject());
    EXPECT_TRUE(overlay->GetTransform().IsBelow(top->GetTransform()));
    overlay->Dispose();
    EXPECT_NE(Overlay::Instance(), overlay);
    // The default name uses only the last part of the type's name: Test.Ticker becomes Ticker.
    EXPECT_EQ(
        QSingletonCreator::CreateComponentOnGameObject(Ticker::StaticType(), "", true)->GetSceneObject().name,
        "Singleton of Ticker");
}

TEST_F(Behaviours, ADelayedObjectIsShownAgain) {
    SceneObject* place = SceneObject::Create("a");
    place->AddComponent<Delay>();
    // The object shows after two steps of 0.5 seconds and stays visible. The second round proves
    // that enabling it again restarts the delay.
    for (int round = 0; round < 2; ++round) {
        EXPECT_FALSE(place->ActiveSelf());
        EngineLoop::Step(0.5f);
        EXPECT_FALSE(place->ActiveSelf());
        EngineLoop::Step(0.5f);
        EXPECT_TRUE(place->ActiveSelf());
        EngineLoop::Step(2);
        EXPECT_TRUE(place->ActiveSelf());
        place->SetActive(false);
        place->SetActive(true);
    }
}

TEST_F(Behaviours, ADisposedManagerIsMadeAnew) {
    Manager& old = Manager::Instance();
    old.value = 2;
    old.Dispose();
    // The new manager starts with the initial value 1, while the disposed one can still be read
    // and keeps its 2.
    EXPECT_EQ(Manager::Instance().value, 1);
    EXPECT_EQ(old.value, 2);
}

} // namespace
} // namespace Orvan
