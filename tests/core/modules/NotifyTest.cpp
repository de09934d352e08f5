/*
 * Checks the event channels that connect native code and scripts. Listeners are added under an
 * integer key, either natively with a fixed payload type or as script functions, and a dispatch
 * calls the native ones first. The fixture puts the three channels into the game scene, and its
 * log shows who was called, in which order and with what. Further tests cover key hashing, views
 * that raise events, and the lock count that decides whether clicks are valid.
 */
#include <gmock/gmock.h>

#include "core/SEntity.h"
#include "core/modules/BaseMono.h"
#include "core/modules/EventKeys.h"
#include "core/modules/EventMgr.h"
#include "core/modules/FakeScripts.h"
#include "core/util/UtilClick.h"

namespace Orvan {
namespace {

using testing::ElementsAre;
using Lines = std::vector<std::string>;

constexpr int kKey = 7;

class NotifyTest : public testing::Test {
protected:
    NotifyTest() {
        // The control channel is already in the scene here, since the member initialiser below
        // runs before this body.
        Gamer::Scene().AddComponent<CompNotifyView>();
        Gamer::Scene().AddComponent<CompNotifyTouch>();
    }

    // Disposing the scene drops the channels and with them all listeners, many of which capture
    // this fixture.
    ~NotifyTest() override { Gamer::Scene().Dispose(); }

    // Each call makes a separate handler. A test that wants to remove one must keep it, as a
    // second one with the same text does not match.
    NotifyHandler<> Log(const std::string& text) {
        return [this, text](int) { log.push_back(text); };
    }

    ScriptFunction LogArguments(const std::string& name) {
        return FakeFunction([this, name](const ValueList& arguments) {
            std::string line = name;
            for (const Value& one : arguments)
                line += " " + one.ToText();
            log.push_back(line);
        });
    }

    Lines Logged() { return std::exchange(log, {}); }

    CompNotifyLuaAndCS& channel = *Gamer::Scene().AddComponent<CompNotifyCtrl>();
    Lines log;
};

// Scripts compute these keys on their own, so the numbers must never change.
TEST(EventKeysTest, NamesHashToTheKeysThatScriptsCompute) {
    EXPECT_EQ(EventHash(""), 371857150);
    EXPECT_EQ(EventHash("abc"), 1099313834);
    EXPECT_EQ(ConstCtrl::ViewFinished, -100241093);
    EXPECT_EQ(ConstCtrl::GiodeDragEnd, EventHash("GiodeDragEnd"));
    // The last character takes two UTF-16 units, so a hash over bytes or whole characters would
    // give another result.
    EXPECT_EQ(EventHash("界\U0001F600"), EventHash(u"界\U0001F600")); // counts UTF-16 units
}

// The first dispatch calls first and second, although first has removed both by then, and not the
// newly added third. The change shows in the next dispatch. The handler also removes itself while
// it runs, which must not destroy it.
TEST_F(NotifyTest, ADispatchCallsTheListenersThereWereWhenItBegan) {
    const NotifyHandler<> second = Log("second"), third = Log("third");
    NotifyHandler<> first;
    first = [&](int key) {
        log.push_back("first");
        channel.RemoveListener(key, first);
        channel.RemoveListener(key, second);
        channel.AddListener(key, third);
    };
    channel.AddListener(kKey, first);
    channel.AddListener(kKey, second);
    channel.Dispatch(kKey);
    EXPECT_THAT(Logged(), ElementsAre("first", "second"));
    channel.Dispatch(kKey);
    EXPECT_THAT(Logged(), ElementsAre("third"));
    channel.RemoveListener(kKey, second); // unknown: nothing changes
    channel.RemoveListener(kKey, third);
    // Removing the last listener drops the key as well, and a dispatch that finds no key returns
    // false.
    EXPECT_FALSE(channel.ContainsKey(kKey));
    EXPECT_FALSE(channel.Dispatch(kKey));
}

TEST_F(NotifyTest, AListenerAddedTwiceIsCalledTwice) {
    const NotifyHandler<> one = Log("one");
    channel.AddListener(kKey, one);
    channel.AddListener(kKey, Log("two"));
    channel.AddListener(kKey, one);
    channel.RemoveListener(kKey, one);
    channel.Dispatch(kKey);
    // The list was one, two, one. Removal takes the last match; taking the first would have given
    // two, one.
    EXPECT_THAT(Logged(), ElementsAre("one", "two"));
}

// The first listener fixes the payload type of its key. Adding, removing or dispatching with
// another type throws and calls nobody, and even a bool is not converted to int.
TEST_F(NotifyTest, APayloadOfAnotherTypeIsRefused) {
    const NotifyHandler<int> listener = [this](int, int data) { log.push_back(std::to_string(data)); };
    channel.AddListener<int>(kKey, listener);
    EXPECT_THROW(channel.AddListener(kKey, Log("plain")), InvalidCast);
    EXPECT_THROW(channel.RemoveListener(kKey, Log("plain")), InvalidCast);
    EXPECT_THROW(channel.Dispatch(kKey), InvalidCast);
    EXPECT_THROW(channel.Dispatch(kKey, true), InvalidCast);
    EXPECT_THAT(Logged(), ElementsAre());
    EXPECT_TRUE(channel.Dispatch(kKey, 5));
    EXPECT_THAT(Logged(), ElementsAre("5"));
}

TEST_F(NotifyTest, ScriptsHearFullDispatchesAfterNativeListeners) {
    channel.AddListener<int>(kKey,
                             [this](int, int data) { log.push_back("native " + std::to_string(data)); });
    ScriptFunction once;
    once = FakeFunction([&](const ValueList&) {
        log.push_back("once");
        channel.RemoveLuaListener(kKey, once);
    });
    const ScriptFunction always = LogArguments("always");
    channel.AddLuaListener(kKey, once);
    channel.AddLuaListener(kKey, always);
    channel.DispatchCSAndLua(kKey, 3);
    // The script listener that removes itself in mid-dispatch does not make the loop skip the one
    // behind it.
    EXPECT_THAT(Logged(), ElementsAre("native 3", "once", "always 3"));
    // Command reaches the same channel but leaves the scripts out.
    Facade::Command(kKey, 4);
    EXPECT_THAT(Logged(), ElementsAre("native 4"));

    channel.RemoveLuaListener(kKey, always);
    // Unlike on the native side, the key stays when its last script listener goes. Removing from a
    // key that was never used throws.
    EXPECT_TRUE(channel.ContainsKeyLua(kKey));
    channel.DispatchCSAndLua(kKey, 5);
    EXPECT_THAT(Logged(), ElementsAre("native 5"));
    EXPECT_THROW(channel.RemoveLuaListener(kKey + 1, always), KeyNotFound);
}

TEST_F(NotifyTest, AFailingListenerStopsNeitherTheOthersNorTheCaller) {
    // Must be installed before DispatchLuaCtrl is called, which looks up its function by name in
    // the current host.
    FakeScripts scripts;
    const ScriptFunction broken = FakeFunction([](const ValueList&) { throw ScriptException("a slip"); });
    channel.AddListener(kKey, [](int) { throw FormatError("broken"); });
    channel.AddListener(kKey, Log("native"));
    channel.AddLuaListener(kKey, broken);
    channel.AddLuaListener(kKey, LogArguments("script"));
    scripts.functions["Notify.CtrlCsToLua"] = broken;
    channel.DispatchCSAndLua(kKey);
    Facade::DispatchLuaCtrl(kKey);
    // Three kinds of failure are swallowed here: a native listener, a script listener and the
    // scripts' own dispatcher. The listeners behind the broken ones still run.
    EXPECT_THAT(Logged(), ElementsAre("native", "script"));
}

TEST_F(NotifyTest, ScriptsRaiseEventsOnAnyChannel) {
    // The valid channel numbers are 1 to 3; 0 and 4 have no channel, so dispatching there throws.
    for (int index = 1; index <= 3; ++index) {
        Facade::Channel(index).AddListener(kKey, Log("plain"));
        Facade::AddLuaListener(index, kKey, LogArguments("script"));
        // Without a list only native listeners are called, although a script is registered under
        // the same key.
        Facade::Dispatch(index, kKey);
        EXPECT_THAT(Logged(), ElementsAre("plain"));

        // A second key is needed, because the first is already bound to listeners without a
        // payload.
        Facade::Channel(index).AddListener<ValueList>(
            kKey + 1, [this](int, const ValueList& datas) { log.push_back(std::to_string(datas.size())); });
        Facade::AddLuaListener(index, kKey + 1, LogArguments("script"));
        Facade::Dispatch(index, kKey + 1, {});
        Facade::Dispatch(index, kKey + 1, {1, "two"});
        // The native listener gets the list as one object, while the script gets its elements as
        // separate arguments. An empty list still reaches both.
        EXPECT_THAT(Logged(), ElementsAre("0", "script", "2", "script 1 two"));
    }
    EXPECT_EQ(Facade::GetNotifyByIndex(0), nullptr);
    EXPECT_EQ(Facade::GetNotifyByIndex(4), nullptr);
    EXPECT_THROW(Facade::Dispatch(4, kKey), NullReference);
}

TEST_F(NotifyTest, TheScriptsOwnDispatcherIsCalledByName) {
    FakeScripts scripts;
    // With no function of that name the call does nothing, so native code may raise events before
    // the scripts are loaded.
    Facade::DispatchLuaCtrl(kKey, "nobody"); // no such function yet
    for (const char* name : {"CtrlCsToLua", "ViewCsToLua", "CtrlCsToLuaBySystem", "PVEEditRestart"}) {
        scripts.functions["Notify." + std::string(name)] = LogArguments(name);
    }
    Facade::DispatchLuaCtrl(kKey, 1, true, "x");
    Facade::DispatchLuaView(kKey);
    Facade::DispatchLuaCtrlBySystem(kKey, 2);
    Facade::PVEEditRestart();
    // The key comes first, then the values; true is written as "True".
    EXPECT_THAT(Logged(), ElementsAre("CtrlCsToLua 7 1 True x", "ViewCsToLua 7", "CtrlCsToLuaBySystem 7 2",
                                      "PVEEditRestart"));

    Facade::DispatchNet("lost");
    Facade::SetNetFunction(LogArguments("net"));
    Facade::DispatchNet("message");
    // The function is kept outside the scene and captures this fixture, so it has to be cleared by
    // hand.
    Facade::SetNetFunction({});
    EXPECT_THAT(Logged(), ElementsAre("net message"));
}

TEST_F(NotifyTest, ViewListenersWithPayloadStayUntilTheGameIsStarted) {
    const NotifyHandler<int> listener = [this](int, int) { log.push_back("called"); };
    Facade::AddViewListener<int>(kKey, listener);
    // Has no effect while IsStarter is false, so the dispatch below still finds the listener. The
    // same call works once the flag is set.
    Facade::RemoveViewListener<int>(kKey, listener);
    Facade::View(kKey, 1);
    EXPECT_THAT(Logged(), ElementsAre("called"));
    Settings::IsStarter = true;
    Facade::RemoveViewListener<int>(kKey, listener);
    // The flag is global and would change how later tests remove their listeners.
    Settings::IsStarter = false;
    Facade::View(kKey, 1);
    EXPECT_THAT(Logged(), ElementsAre());
}

class Window : public BaseView {
    ORVAN_LOCAL_TYPE(Window, BaseView, "Test.Window")

    void OnEnter() override { RunAction(kKey, &GetSceneObject()); }

    void OnExit() override { View(kKey); }

    void OnBeginExit() override {}
};

// Adding the component to an active object already counts as showing it, and deactivating the
// object hides it. RunAction arrives on channel 1 with the object as its argument, View on channel
// 2 with none.
TEST_F(NotifyTest, ViewsRaiseEventsWhenTheyAreShownAndHidden) {
    Facade::AddLuaListener(1, kKey, LogArguments("shown"));
    Facade::AddLuaListener(2, kKey, LogArguments("hidden"));
    SceneObject* object = SceneObject::Create("window");
    object->AddComponent<Window>();
    object->SetActive(false);
    EXPECT_THAT(Logged(), ElementsAre("shown Orvan.SceneObject", "hidden"));
    EngineObject::DestroyNow(object);
}

// Calls are counted, and clicks are valid only at zero. Two locks and one release leave one lock,
// a surplus release goes past zero and blocks clicks again, and the next lock balances it.
TEST(EventMgrTest, ClicksAreValidWhileNoLockIsHeld) {
    EventMgr& events = EventMgr::Instance();
    events.SetEnable(false);
    events.SetEnable(false);
    events.SetEnable(true);
    EXPECT_FALSE(UtilClick::IsVaildClick);
    events.SetEnable(true);
    EXPECT_TRUE(UtilClick::IsVaildClick);
    events.SetEnable(true); // one too many
    EXPECT_FALSE(UtilClick::IsVaildClick);
    events.SetEnable(false);
    EXPECT_TRUE(UtilClick::IsVaildClick);
}

// The singleton outlives the scene's event system. The second round shows that Init finds the new
// object and does not hold on to the destroyed one.
TEST(EventMgrTest, TheEventSystemIsFoundAgainAfterItsEnd) {
    EventMgr& events = EventMgr::Instance();
    EXPECT_EQ(events.Current(), nullptr);
    EXPECT_THROW(events.Init(), NullReference);
    for (int round = 0; round < 2; ++round) {
        SceneObject* object = SceneObject::Create("EventSystem");
        const auto* system = object->AddComponent<EventSystem>();
        const auto* module = object->AddComponent<InputModule>();
        events.Init();
        EXPECT_TRUE(module->forceActive);
        EXPECT_EQ(events.Current(), system);
        EngineObject::DestroyNow(object);
    }
}

} // namespace
} // namespace Orvan
