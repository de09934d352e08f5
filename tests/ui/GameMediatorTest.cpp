/*
 * Tests how a UI module opens, loads what it depends on, closes and is released. The calls go
 * through the facade or to the module itself, a test mediator that logs its steps: build, enter,
 * exit and clear. A loader that holds back its handler lets a test act in the middle of loading,
 * and timer and thread queue are moved by hand, so that delayed work runs at a known point. The
 * tests also watch a global flag for clicks, which is off while an opening is pending and has to
 * come back even if that fails.
 */
#include <gmock/gmock.h>

#include "core/SEntity.h"
#include "core/ThreadQueue.h"
#include "core/Timer.h"
#include "core/modules/EventMgr.h"
#include "core/util/UtilClick.h"
#include "io/AssetsFixture.h"
#include "platform/GameSettings.h"
#include "platform/host/ComPlatform.h"
#include "platform/host/PlatformNoSDK.h"
#include "support/FakeLoader.h"
#include "ui/GameMediator.h"

namespace Orvan {
namespace {

using testing::ElementsAre;

// Gives the resources when the test says so.
class SlowLoader : public FakeLoader {
public:
    Ref<Resource> resource = New<FakeResource>();
    LoadHandlers waiting;

    // Takes the handler out before calling it, so that a request made from within the handler is
    // kept for the next Arrive.
    void Arrive() { std::exchange(waiting, {})({resource}, {}); }

private:
    // Holds one handler at a time, a later request replacing an earlier one, and ignores the
    // paths: what arrives is the same resource for any of them.
    void LoadAsyncAssetsByList(const std::vector<std::string>&, LoadHandlers handler, const Value&) override {
        waiting = std::move(handler);
    }
};

class TestController : public UIController {
    ORVAN_LOCAL_TYPE(TestController, UIController, "Test.TestController")

    void Init() override {}
};

class TestMediator : public GameMediator {
    ORVAN_LOCAL_TYPE(TestMediator, GameMediator, "Test.TestMediator")

public:
    TestMediator() { mModule = "Bag"; }

    Texts log;
    std::string fails;        // the step that throws
    bool isReopening = false; // as it exits

    Texts Logged() { return std::exchange(log, {}); }

    // True from a completed InitUI until Clear, so the tests can also read from it whether the
    // module was released.
    bool IsFinishInit() const override { return mIsBuilt; }

    void Clear() override {
        GameMediator::Clear();
        mIsBuilt = false;
        Step("clear");
    }

private:
    void InitNotification() override {}

    void InitUI() override {
        // Logged before the flag is set: if this step throws, the module stays unbuilt and the
        // next opening builds it again.
        Step("build");
        mIsBuilt = true;
    }

    // The number of parameters tells which Open call got through: {1, 2} gives enter 2.
    void OnEnter(const ValueList& param) override { Step("enter " + std::to_string(param.size())); }

    void OnExit(const ValueList&) override {
        Step("exit");
        // Takes the wish back before opening, so the next exit is a plain one.
        if (std::exchange(isReopening, false)) Facade::Open("Bag", false);
    }

    void Step(const std::string& step) {
        // Written before the throw, so a failing step is in the log as well.
        log.push_back(step);
        if (step == fails) throw ScriptException("broken");
    }

    bool mIsBuilt = false;
};

class FakePlatform : public PlatformNoSDK {
public:
    int memory = 400;

    int GetUseMemory() override { return memory; }
};

class GameMediatorTest : public testing::Test {
protected:
    GameMediatorTest() {
        clock = Gamer::Scene().AddComponent<ComGameNow>();
        timer = Gamer::Scene().AddComponent<CompTimer>();
        timer->Init(*clock);
        queue = Gamer::Scene().AddComponent<CompThreadQueue>();
        host = SceneObject::Create("host");
        // The component owns the platform from here on; the fixture keeps a bare pointer to it for
        // setting the memory and must not delete it.
        host->AddComponent<ComPlatform>()->mPlatform.reset(platform);

        auto item = std::make_shared<FacadeItem>(New<TestController>(), module);
        item->Name = "Bag";
        Facade::RegisterFacade(item);
    }

    ~GameMediatorTest() override {
        EngineObject::DestroyNow(host);
        Gamer::Scene().Dispose();
    }

    ComGameNow* clock;
    CompTimer* timer;
    CompThreadQueue* queue;
    SceneObject* host;
    FakePlatform* platform = new FakePlatform;
    SlowLoader loader;
    TestMediator* module = New<TestMediator>();
};

TEST_F(GameMediatorTest, AModuleWithoutResourcesOpensWithinTheCall) {
    Facade::Open("Bag", false, {1, 2});
    EXPECT_THAT(module->Logged(), ElementsAre("build", "enter 2"));
    EXPECT_TRUE(UtilClick::IsVaildClick);
    EXPECT_TRUE(module->IsOpen());
}

TEST_F(GameMediatorTest, AModuleEntersOnceWhenItsResourcesHaveArrived) {
    module->AddDependRes("a.png");
    module->Open({1});
    EXPECT_FALSE(UtilClick::IsVaildClick);
    // Opening again during the load does not enter twice. The newer parameters win, hence enter 2
    // and not enter 1.
    module->Open({1, 2});
    loader.Arrive();
    EXPECT_THAT(module->Logged(), ElementsAre("build", "enter 2"));
    EXPECT_TRUE(UtilClick::IsVaildClick);
    // The module holds one reference to what it depends on until it is cleared.
    EXPECT_EQ(loader.resource->mRefCount, 1);
    module->Clear();
    EXPECT_EQ(loader.resource->mRefCount, 0);
}

TEST_F(GameMediatorTest, AModuleClosedWhileLoadingEntersAndExits) {
    module->AddDependRes("a.png");
    Facade::Open("Bag", false);
    // Closing before the resources are there is not lost but put off: on arrival the module is
    // built, entered and left in one go.
    Facade::Close("Bag");
    EXPECT_THAT(module->Logged(), ElementsAre());
    loader.Arrive();
    EXPECT_THAT(module->Logged(), ElementsAre("build", "enter 0", "exit"));
    EXPECT_TRUE(UtilClick::IsVaildClick);
}

TEST_F(GameMediatorTest, AModuleThatIsLongInComingLeavesClicksFreeMeanwhile) {
    module->AddDependRes("a.png");
    Facade::Open("Bag", false);
    // The engine loop moves by 6 while the game's timer moves by 0, so the click lock must run out
    // by the engine's time, or a paused game would stay locked.
    EngineLoop::Step(6);
    timer->Update(0); // the game is paused
    EXPECT_TRUE(UtilClick::IsVaildClick);
    loader.Arrive();
    EXPECT_THAT(module->Logged(), ElementsAre("build", "enter 0"));
    EXPECT_TRUE(UtilClick::IsVaildClick);
}

TEST_F(GameMediatorTest, AModuleMayOpenAgainAsItExits) {
    GameSettings::IsAllRelease = true;
    Facade::Open("Bag", false);
    module->isReopening = true;
    Facade::Close("Bag");
    // No clear after the exit: the module is open again by then, so the release that IsAllRelease
    // asks for is skipped. It also enters without a second build.
    EXPECT_THAT(module->Logged(), ElementsAre("build", "enter 0", "exit", "enter 0"));
    Facade::Close("Bag");
    EXPECT_THAT(module->Logged(), ElementsAre("exit", "clear"));
    GameSettings::IsAllRelease = false;
}

TEST_F(GameMediatorTest, AFailedOpeningLeavesClicksFree) {
    for (const char* step : {"build", "enter 0"}) {
        module->fails = step;
        // The exception reaches the caller, but the lock on clicks that the opening has set must
        // be undone on the way.
        EXPECT_THROW(Facade::Open("Bag", false), ScriptException);
        EXPECT_TRUE(UtilClick::IsVaildClick) << step;
        module->fails.clear();
        if (std::string_view(step) == "build") { // what is half built goes
            EXPECT_FALSE(Facade::IsOpen("Bag"));
            module->Logged();
            Facade::Open("Bag", false);
            EXPECT_THAT(module->Logged(), ElementsAre("build", "enter 0"));
        }
        // Brings the module back to unbuilt and closed, so that the next round starts with a
        // build.
        module->Clear();
        Facade::Close("Bag");
    }
}

TEST_F(GameMediatorTest, OpeningCanEndInALaterFrame) {
    // With this setting off the call builds at once, while entering waits for the next update of
    // the queue. It is global, so it is set back at the end.
    GameSettings::UIIsUseVexel = false;
    Facade::Open("Bag", false);
    EXPECT_THAT(module->Logged(), ElementsAre("build"));
    EXPECT_FALSE(UtilClick::IsVaildClick);
    queue->Update(0);
    EXPECT_THAT(module->Logged(), ElementsAre("enter 0"));
    EXPECT_TRUE(UtilClick::IsVaildClick);

    module->Clear();
    Facade::Close("Bag");
    module->Logged();
    // Three calls before one update: just the last state counts. The first entering and the exit
    // cancel out, and the module enters once with the newest parameters.
    Facade::Open("Bag", false);
    Facade::Close("Bag");
    Facade::Open("Bag", false, {1});
    queue->Update(0);
    EXPECT_THAT(module->Logged(), ElementsAre("build", "enter 1"));
    GameSettings::UIIsUseVexel = true;
}

TEST_F(GameMediatorTest, AClosedModuleIsClearedAfterItsDelayUnlessItOpensAgain) {
    module->Config.ReleaseTime = 10;
    // Runs before the release in the very tick in which that is due.
    timer->EveryTime(0, [this](const Value&) {
        if (clock->Time() > 10) Facade::Open("Bag", false);
    });
    Facade::Open("Bag", false);
    Facade::Close("Bag");
    timer->Update(0);
    module->Logged();
    // At 11 the release set for 10 is due, but the repeating task runs first and opens the module,
    // so the release must be dropped.
    timer->Update(11);
    timer->Update(11);
    EXPECT_THAT(module->Logged(), testing::Not(testing::Contains("clear")));

    // Removes the repeating task. The same delay now passes with nothing opening the module, and
    // it is cleared.
    timer->Clear();
    Facade::Close("Bag");
    module->Logged();
    timer->Update(0);
    timer->Update(11);
    EXPECT_THAT(module->Logged(), ElementsAre("clear"));
}

TEST_F(GameMediatorTest, TheSettingsDecideAboutTheRelease) {
    struct Case {
        const char* name;
        bool all, immediately, releases;
        int memory;
        bool clearsAtOnce, clearsLater;
    };

    // IsAllRelease wins over the rest. Otherwise isRelease has to be set, and
    // IsReleaseViewImmediately then decides between at once and after the delay. At 400 of memory
    // in use the delayed release still happens, at 401 it does not.
    for (const Case& one : {
             Case{"all", true, false, false, 0, true, false},
             Case{"immediately", false, true, true, 0, true, false},
             Case{"keeps", false, true, false, 0, false, false},
             Case{"later", false, false, true, 400, false, true},
             Case{"much memory in use", false, false, true, 401, false, false},
         }) {
        SCOPED_TRACE(one.name);
        GameSettings::IsAllRelease = one.all;
        GameSettings::IsReleaseViewImmediately = one.immediately;
        module->Config.isRelease = one.releases;
        platform->memory = one.memory;
        Facade::Open("Bag", false);
        Facade::Close("Bag");
        EXPECT_EQ(module->IsFinishInit(), !one.clearsAtOnce);
        timer->Update(0);
        // ReleaseTime keeps its default here, which must have passed after 181.
        timer->Update(181);
        EXPECT_EQ(module->IsFinishInit(), !one.clearsAtOnce && !one.clearsLater);
    }
    GameSettings::IsAllRelease = GameSettings::IsReleaseViewImmediately = false;
}

TEST_F(Assets, AModuleWhoseBundleIsDamagedCanOpenLater) {
    StartWithBundles();
    const std::string bundle = mPackage + "/battle/role/hero01.vexel3d";
    // Kept so that the bundle can be restored for the second opening.
    const Bytes content = UtilFile::ReadFileContent(bundle);
    UtilFile::WriteFile("damaged", bundle);
    auto* module = New<TestMediator>();
    auto item = std::make_shared<FacadeItem>(New<TestController>(), module);
    item->Name = "Bag";
    Facade::RegisterFacade(item);
    module->AddDependRes("UI/Login/LoginView.prefab");
    module->AddDependRes("Battle/Role/Hero01.prefab");
    Facade::Open("Bag", false);
    EXPECT_FALSE(UtilClick::IsVaildClick);
    // Clicks coming free is the sign that an opening is over, whether it worked or not.
    Await([] { return UtilClick::IsVaildClick; });
    EXPECT_FALSE(Facade::IsOpen("Bag"));

    UtilFile::WriteFile(content, bundle);
    Facade::Open("Bag", false, {1});
    Await([] { return UtilClick::IsVaildClick; });
    // A single build: the failed opening stopped before that step.
    EXPECT_THAT(module->Logged(), ElementsAre("build", "enter 1"));
    module->Clear();
}

} // namespace
} // namespace Orvan
