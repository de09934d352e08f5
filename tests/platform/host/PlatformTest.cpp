/*
 * Drives a ComPlatform component from both sides with no device behind it. Its calls are read back
 * from the requests HostActivity keeps, and messages sent to its scene object take the place of
 * the host's answers. What comes of them shows in the calls noted by FakeHost, in the console log
 * or in written files. Much of this state is static and shared between tests: the fixture restores
 * the replies, while IsBeacon and the picture writer are put back by the tests that change them.
 */
#include <gmock/gmock.h>

#include <filesystem>

#include "core/modules/EventKeys.h"
#include "core/util/UtilFile.h"
#include "engine/Application.h"
#include "engine/SceneObject.h"
#include "engine/device/HostActivity.h"
#include "engine/device/ScreenCapture.h"
#include "platform/GameSettings.h"
#include "platform/host/BeaconGame.h"
#include "platform/host/ComPlatform.h"
#include "platform/host/RecordMgr.h"
#include "support/ConsoleLog.h"
#include "support/FakeScripts.h"
#include "support/KernelFixture.h"

namespace Orvan {
namespace {

using testing::ElementsAre;

class PlatformTest : public KernelFixture {
protected:
    void SetUp() override {
        KernelFixture::SetUp();
        platform = SceneObject::Create("Starter")->AddComponent<ComPlatform>();
        HostActivity::requests.clear();
    }

    void TearDown() override {
        HostActivity::replies = mReplies;
        KernelFixture::TearDown();
    }

    // The last call with its values.
    static std::string Last() {
        // Needs at least one request since SetUp cleared the list, as back() of an empty one is
        // undefined.
        const HostActivity::Request& request = HostActivity::requests.back();
        std::string text = request.method;
        for (const Value& value : request.values)
            text += " " + value.ToText();
        return text;
    }

    void Send(const char* message, const std::string& data) const {
        platform->GetSceneObject().SendMessage(message, data);
    }

    // Declared first, so the copy is taken before the other members are built and before a test
    // replaces or erases a reply.
    const std::map<std::string, HostActivity::Reply> mReplies = HostActivity::replies;
    const ConsoleLog log;
    FakeHost scripts;
    Ref<ComPlatform> platform;
};

TEST_F(PlatformTest, ServesOnAHiddenObject) {
    SceneObject* hidden = SceneObject::Create("hidden");
    hidden->SetActive(false);
    hidden->AddComponent<ComPlatform>()->ClearNotification();
    EXPECT_EQ(Last(), "CallCancelNotice");
}

TEST_F(PlatformTest, CallsHaveTheHostsOrder) {
    platform->SendNotification("T", "C", 60, true, 7, 86400);
    EXPECT_EQ(Last(), "CallSendNotice 60 C T 7 True 86400");
    platform->ReportChat("hi", "1", "9", "Ann", 12, "S1", "First");
    EXPECT_EQ(Last(), "ReportChat hi 1 9 Ann 12 S1");
    platform->GoUpdatePackage("https://host/new", "T", "C");
    // The refused address must leave no request behind: the last one is still that of the call
    // before.
    EXPECT_THROW(platform->GoUpdatePackage("file:///bin/sh", "T", "C"), Error) << "only pages are opened";
    EXPECT_EQ(Last(), "OpenURL https://host/new T C");
    platform->VexelToPlatform("a", "b");
    EXPECT_EQ(Last(), "CallVexelToPlatform \n{\n   \"type\":\"a\",\n   \"data\":\"b\"\n}");

    // The number is cut, not rounded: 512.9 gives 512. A missing reply gives -1 here, while Pay
    // throws.
    HostActivity::replies["GetMemory"] = [](const ValueList&) { return Value(512.9f); };
    EXPECT_EQ(platform->GetUseMemory(), 512);
    HostActivity::replies.erase("GetMemory");
    EXPECT_EQ(platform->GetUseMemory(), -1);
    HostActivity::replies.erase("CallPay");
    EXPECT_THROW(platform->Pay("x"), Error);
    EXPECT_FALSE(ComPlatform::IsHasSDK());
    HostActivity::replies["GetChannelId"] = {};
    EXPECT_EQ(platform->Channel(), "");
}

TEST_F(PlatformTest, MessagesReachTheScripts) {
    Send("LoginResult", "ann");
    Send("OnLogOut", "bye");
    Send("JavaToVexel", R"({"type": "share"})");
    Send("JavaToVexel", R"({"type": 3, "data": "x"})");
    // An array adds no call at all, which ElementsAre would show, as it demands the exact list. In
    // the two messages before, a missing data and a type that is no text arrive as none.
    Send("JavaToVexel", "[1]");
    const std::string key = ToText(ConstCtrl::OnJavaToVexel);
    EXPECT_THAT(scripts.calls,
                ElementsAre("require Module/Login/LoginController", "LoginController.SDKLoginResult ann",
                            "require Module/Login/LoginController", "LoginController.Logout bye",
                            "Notify.CtrlCsToLua " + key + " share none",
                            "Notify.CtrlCsToLua " + key + " none x"));
}

TEST_F(PlatformTest, APaymentIsReportedOnceUnlessAnalyticsIsOff) {
    const auto steps = [&] {
        return std::count_if(log.begin(), log.end(), [](const std::string& line) {
            return Contains(line, "analytics event 2020_11_28_serverId S1 amount 6");
        });
    };
    // Nothing is pending yet. Of the four later calls one may report: a payment dropped while
    // IsBeacon is off would make the count 0, and one kept after its report would make it 2.
    platform->CheckPay();
    Send("PayResult", R"({"serverId": "S1", "amount": 6})");
    GameSettings::IsBeacon = false;
    platform->CheckPay();
    GameSettings::IsBeacon = true;
    platform->CheckPay();
    platform->CheckPay();
    EXPECT_EQ(steps(), 1);

    // The log is never emptied, so the counts add up: 1 before, 2 with this payment, and still 2
    // after the one whose serverId is null.
    Send("PayResult", R"({"serverId": "S1", "amount": "6 yuan", "productId": "gems"})");
    platform->CheckPay();
    platform->CheckPay();
    EXPECT_EQ(steps(), 2) << "an amount that is no number doesn't stay for ever";
    Send("PayResult", R"({"serverId": null, "amount": 6})");
    platform->CheckPay();
    EXPECT_EQ(steps(), 2);
}

TEST_F(PlatformTest, AnalyticsMayGoBeforeItsSignOfLife) {
    auto* analytics = SceneObject::Create("Beacon")->AddComponent<BeaconGame>();
    analytics->Game_Init("game", "channel");
    // Destroyed and collected before time moves on, so whatever Game_Init left waiting runs
    // without its component. The test passes if Tick neither throws nor crashes.
    EngineObject::DestroyNow(&analytics->GetSceneObject());
    ObjectHeap::Collect();
    Tick(1, 301);
}

TEST_F(PlatformTest, PicturesGoBesideTheGamesFolder) {
    static std::vector<std::string> written;
    written.clear();
    ScreenCapture::writer = [](const std::string& file) {
        if (file.ends_with("full.png")) throw Error("the device is full");
        UtilFile::WriteFileContent(file, Bytes{1});
        written.push_back(file);
    };
    int calls = 0;
    const ScriptFunction done = MakeFunction([&](const ValueList&) {
        ++calls;
        return Value();
    });
    const std::string computer = testing::TempDir() + "orvan_album";
    // Without a device folder, the game's path is cut at its first /Android, so the second place
    // gives the computer folder itself, and the first, which has none, gives no picture. With a
    // device folder, pictures go right below it, even if its own name contains Android. Ten
    // pictures are asked for, but only a.png at the last four places is written and calls back.
    const std::pair<const char*, const char*> places[] = {
        // the device's and the game's
        {"", "/nowhere"},           {"", "/Android/data/Android"},
        {"/Android", "/Android"},   {"/Android/mine", "/Android"},
        {"/MyAndroid", "/Android"},
    };
    for (const auto& [device, game] : places) {
        Application::deviceFolder = *device ? computer + device : "";
        Application::persistentFolder = computer + device + game;
        platform->OnSaveImageToAlbum("a.png", done);
        platform->OnSaveImageToAlbum("full.png", done);
        for (int i = 0; i < 3; ++i)
            EngineLoop::Step(0.1f);
    }
    EXPECT_EQ(calls, 4);
    const std::string picture = "//Pictures/Screenshots/a.png";
    EXPECT_THAT(written, testing::ElementsAre(computer + picture, computer + "/Android" + picture,
                                              computer + "/Android/mine" + picture,
                                              computer + "/MyAndroid" + picture));
    // The failed full.png was asked for after a.png, yet the last request is still the scan of
    // a.png.
    EXPECT_EQ(Last(), "scanFile " + written.back());
    ScreenCapture::writer = nullptr;
    Application::deviceFolder = "";
    std::filesystem::remove_all(computer);
}

} // namespace
} // namespace Orvan
