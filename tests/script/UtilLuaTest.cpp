/*
 * Calls the helper functions that Lua scripts get from native code and checks results, log lines
 * and effects on scene objects. One fixture has a web server, the notification components and a
 * captured log; the other lays out a manifest and a server with bundles that are still to be
 * downloaded. Both run chunks through a GameScripts object, which is made last in setup and ended
 * first in teardown. Work that takes time reports through Lua callbacks into globals, and the
 * tests step the engine or wait until these change.
 */
#include "script/UtilLua.h"
#include "base/Json.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

#include <ctime>

#include "base/Json.h"
#include "core/modules/EventKeys.h"
#include "core/modules/Notify.h"
#include "core/util/MD5Util.h"
#include "core/util/UtilClick.h"
#include "engine/device/Device.h"
#include "engine/device/HostActivity.h"
#include "engine/scene/Animation.h"
#include "engine/scene/Animator.h"
#include "engine/ui/Image.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "io/AssetsFixture.h"
#include "platform/host/ComPlatform.h"
#include "platform/voice/OrvanVoice.h"
#include "support/GameScripts.h"
#include "ui/ViewMgr.h"
#include "ui/touch/GlobalUITouchMgr.h"

namespace Orvan {
namespace {

using testing::ElementsAre;
using testing::MatchesRegex;

// A behaviour without work of its own. The camera test needs a component whose enabled flag it can
// watch.
class Bloom : public Behaviour {
    ORVAN_LOCAL_TYPE(Bloom, Behaviour, "Test.Bloom")
};

class UtilLuaTest : public WebFixture {
protected:
    void SetUp() override {
        WebFixture::SetUp();
        Gamer::Scene().AddComponent<CompNotifyCtrl>();
        Gamer::Scene().AddComponent<CompNotifyView>();
        scripts = std::make_unique<GameScripts>();
        Do("U = Orvan.UtilLua");
        // Lines written during setup are dropped, so that a test can compare the whole log with
        // what it caused itself.
        log.clear();
    }

    void TearDown() override {
        scripts.reset();
        // A test's clock refers to a local variable of that test, which is gone by now, so the
        // clock must be taken out before anything asks for the time.
        EngineTime::SetWallClock({});
        WebFixture::TearDown();
    }

    template <class R = void> R Do(const std::string& chunk) { return scripts->Do<R>(chunk); }

    std::unique_ptr<GameScripts> scripts;
    ConsoleLog log;
};

TEST_F(UtilLuaTest, TellsTheTimeAndWorksWithTexts) {
    std::tm newYear{};
    newYear.tm_year = 2025 - 1900;
    newYear.tm_mday = 1;
    // -1 lets mktime decide about daylight saving time. The month and the hours stay at zero,
    // which means January and midnight, local time.
    newYear.tm_isdst = -1;
    auto now = std::chrono::system_clock::from_time_t(std::mktime(&newYear));
    EngineTime::SetWallClock([&] { return now; });
    // The parts are joined without padding: 2025, 1, 1, 0, 0, 0.
    EXPECT_EQ(Do<std::string>("U.SetClientTime() return U.GetCurTime()"), "202511000");
    now += std::chrono::milliseconds(90'900);
    // 90.9 seconds have passed since SetClientTime, and the part of a second is cut off, not
    // rounded.
    EXPECT_EQ(Do<int>("return U.GetLeftTime()"), 90);
    // Of the brackets just the opening ones are escaped. 9007199254740993 is 2^53 + 1, which a
    // double cannot hold: turned into doubles, the two numbers would be equal and the difference
    // 0. DiffLong must therefore compare them as 64-bit integers.
    Do(R"(
        local text = "a.b*[c] {d}\t#\\ü"
        assert(U.EscapeText(text) == "a\\.b\\*\\[c]\\ \\{d}\\t\\#\\\\ü")
        assert(U.UnescapeText(U.EscapeText(text)) == text)
        assert(U.DiffLong(9007199254740993LL, 9007199254740992LL) == 1)
        assert(U.DiffLong(9007199254740993LL, 9007199254740993LL) == 0 and U.DiffLong(1, 2) == -1)
        assert(U.CalculateMutiLong(10LL, 0.5) == 5))");
    EXPECT_EQ(Do<int>("return U.GetHash('ViewFinished')"), ConstCtrl::ViewFinished);
}

TEST_F(UtilLuaTest, LogsInColours) {
    // Booleans are written with a capital letter, and nil becomes an empty text that keeps its
    // separator.
    EXPECT_EQ(Do<std::string>("return U.GetLog('a', 1, true, nil)"), "a, 1, True, ");
    EXPECT_EQ(Do<std::string>("return U.GetLog()"), "");
    // A colour in front is taken as the colour of the line. 0.5 * 255 is 127.5 and is cut to 127,
    // which is 7f.
    EXPECT_EQ(Do<std::string>("return U.GetLog(Color.New(0.5, 0, 1), 'a', 'b')"),
              "<color=#7f00ff>a, b</color>");
    // LogColor takes the colour before or after the text. A call without values still writes its
    // line, so the five calls make five entries.
    Do(R"(
        U.LogColor("x", Color.New(1, 1, 1))
        U.LogColor(Color.New(0, 0, 0), "x", 2)
        U.LogC()
        U.LogNormal(nil)
        U.LogTime("load"))");
    ASSERT_EQ(log.size(), 5u);
    // The time differs from run to run, so this line is matched by its form and removed before the
    // exact comparison.
    EXPECT_THAT(log.back(), MatchesRegex("load.* [0-9]{1,3}"));
    log.pop_back();
    EXPECT_THAT(log, ElementsAre("<color=#ffffff>x</color>", "<color=#000000>x, 2</color>",
                                 "<color=#85e1ff></color>", ""));
    EXPECT_THAT(scripts->ErrorOf("U.LogColor()"),
                testing::StartsWith("invalid arguments to method: Orvan.UtilLua.LogColor\n"));
}

TEST_F(UtilLuaTest, CarriesEventsAndMessages) {
    int pauses = 0;
    Facade::Channel(NotifyCtrl).AddListener(EventHash("BattlePause"), [&](std::int32_t) { ++pauses; });
    // seen ends with three entries: "1, x" from the first LuaToCS, "a, 2" from the dispatch with
    // two values and an empty one from the dispatch without any. The second LuaToCS and RunAction
    // add nothing. The listener is removed by passing the same function again, so "late" does not
    // arrive.
    Do(R"(
        U.Dispatch(1, U.GetHash("BattlePause"))
        seen = {}
        local function note(...) seen[#seen + 1] = U.GetLog(...) end
        Starter = {CSToLua = note}
        U.LuaToCS(1, "x")
        U.LuaToCS(2, "x")
        U.AddLuaListener(1, 7, note)
        U.Dispatch(1, 7, "a", 2)
        U.Dispatch(1, 7)
        U.RunAction(7)
        U.RemoveLuaListener(1, 7, note)
        U.Dispatch(1, 7, "late")
        U.CloseFacade("Nowhere")
        assert(table.concat(seen, ";") == "1, x;a, 2;", table.concat(seen, ";")))");
    EXPECT_EQ(pauses, 1);
    // Closing an unknown module is just logged, while opening one raises an error in the script.
    EXPECT_THAT(log, ElementsAre(testing::StartsWith("error close Nowhere ex ")));
    EXPECT_EQ(scripts->ErrorOf("U.OpenFacade('Nowhere', false)"), "there is no module Nowhere");
}

TEST_F(UtilLuaTest, SettingsAndWebRequestsAreWithinReach) {
    // A script's write to a setting goes to the shared native value, which an instance made by New
    // shows as well. The old value is put back because it would outlast this test. HTTP_PREFIX is
    // constant, so assigning to it raises an error.
    Do(R"(
        local old = GameSettings.ReleaseSpriteTime
        GameSettings.ReleaseSpriteTime = 77
        assert(GameSettings.ReleaseSpriteTime == 77)
        assert(not Orvan.GameSettings and not Orvan.print)
        assert(GameSettings.New().ReleaseSpriteTime == 77)
        GameSettings.ReleaseSpriteTime = old
        assert(GameSettings.HTTP_PREFIX == "http" and not pcall(function() GameSettings.HTTP_PREFIX = "x" end)))");
    HttpManager::Init(scripts->mgr.Root());
    mServer.Put("/notice", "hello");
    // The callback gets a success flag and the body. It stores them in a global because the answer
    // comes later, while the test waits.
    scripts->mgr.CallFunctionObj("Orvan.HttpManager.ReqHttp", mServer.Url("/notice"),
                                 Do<ScriptFunction>("return function(...) reply = U.GetLog(...) end"));
    Await([&] { return Do<bool>("return reply ~= nil"); });
    EXPECT_EQ(Do<std::string>("return reply"), "True, hello");
}

// ClearChild ends the active children and spares the inactive ones. An ended object still has a
// Lua variable, and the getters and setters treat it like nil: zero position, empty path, no
// effect.
TEST_F(UtilLuaTest, MovesSceneObjects) {
    // b sits at local x 1 under a parent at x 1 with scale 2, so its world x is 1 + 2 * 1 = 3.
    // World scale 4 becomes local scale 4 / 2 = 2. While the parent's scale is 0 there is nothing
    // to divide by, and the given 3 is stored as the local scale. Taking b out of its parent keeps
    // its place in the world.
    Do(R"(
        local New = VexelEngine.SceneObject.New
        local a = New("A")
        U.SetPos(a, 1, 2, 3)
        U.SetLocalScale(a, 2, 2, 2)
        local b = New("B", a.transform)
        U.SetLocalPos(b, 1, 0, 0)
        assert(U.GetPos(b) == Vec3.New(3, 2, 3) and U.GetLocalPosX(b) == 1)
        U.SetScale(b, 4, 4, 4)
        assert(U.GetLocalScale(b) == Vec3.New(2, 2, 2) and b.transform.parent == a.transform)
        U.SetLocalScale(a, 0, 0, 0) -- it is just opening
        U.SetScale(b, 3, 3, 3)
        U.SetLocalScale(a, 2, 2, 2)
        assert(U.GetPos(b) == Vec3.New(3, 2, 3) and U.GetLocalScale(b) == Vec3.New(3, 3, 3))
        assert(U.GetGOFullPath(b) == "A/B" and U.FindChildByName(a, "B") == b)
        U.SetParent(b, nil)
        assert(U.GetGOFullPath(b) == "B" and U.GetPos(b) == Vec3.New(3, 2, 3))
        U.SetLocalEulerAngles(b, 0, 90, 0)
        U.Rotate(b, 0, 0, 90)
        assert((U.GetEulerAngles(b) - Vec3.New(0, 90, 90)):Length() < 0.01)

        local hidden = New("hidden", a.transform)
        hidden:SetActive(false)
        local shown = New("shown", a.transform)
        New("below", shown.transform)
        U.ClearChild(a)
        assert(IsNull(shown) and not IsNull(hidden))

        -- What has ended counts as missing, where a missing object is allowed.
        assert(U.GetPos(shown) == Vec3.New() and U.GetGOFullPath(nil) == "" and not U.FindChildByName(shown, "x"))
        U.SetLocalPos(shown, 1, 1, 1))");
    // Unlike the calls above, LookAt insists on an object.
    EXPECT_EQ(scripts->ErrorOf("U.LookAt(nil, 1, 2, 3)"), "null object");
    EXPECT_EQ(scripts->ErrorOf("U.SetRectSize(VexelEngine.SceneObject.New('plain'), 1, 2)"),
              "plain has no UI rectangle");
}

TEST_F(UtilLuaTest, PlaysAnimations) {
    SceneObject* root = SceneObject::Create("model");
    auto* animator = SceneObject::Create("body", &root->GetTransform())->AddComponent<Animator>();
    animator->clips = {"run", "hit"};
    // The lengths belong to the clips by position: run lasts 2 seconds, hit 0.5.
    animator->lengths = {2, 0.5f};
    auto* animation = SceneObject::Create("door")->AddComponent<Animation>();
    animation->clips = {"open", "close"};
    animation->lengths = {0.3f, 1};
    // The animator sits on the child body, but calls on model find it. A length of -1 means that
    // the clip or the component is missing. Playing on nil does nothing.
    Do(R"(
        local Find = VexelEngine.SceneObject.Find
        model, body, door = Find("model"), Find("model/body"), Find("door")
        assert(U.PlayAnimLua(model, "hit") == 0.5 and U.GetAnimLength(model, "fly") == -1)
        assert(U.GetAnimLength(door, "close") == 1 and U.GetAnimLength(VexelEngine.SceneObject.New("x"), "a") == -1)
        U.PlayAnimatorInFixedTime(body, "run", 2, 1)
        U.SetAnimatorSpeed(model, 3)
        U.PlayAnimator(nil, "run")
        U.PlayAnim(U.GetAnimComp(door), "open")
        U.CrossFadeQueuedAnimationInChildByProcess(door, "close", 0.1))");
    // Starting run at second 1 of its 2 seconds gives the part 0.5. The layer is 2, and the speed
    // was set through the parent.
    EXPECT_EQ(std::tuple(animator->State(), animator->Layer(), animator->StartPart(), animator->Speed()),
              std::tuple("run", 2, 0.5f, 3.0f));
    // close is queued and waits for open to end, so the clip has not changed yet.
    EXPECT_EQ(animation->Clip(), "open");

    Do(R"(
        body:SetActive(false)
        assert(U.GetAnimLength(model, "hit") == 0.5)
        U.PlayAnimatorInChildByProcess(model, "hit", 0.25))");
    // The animator's object is inactive. Its clip length can still be read, but the new state is
    // not there at once and comes during the steps below.
    EXPECT_EQ(animator->State(), "run");
    // Five steps make 0.5 seconds, more than the 0.3 that open lasts.
    for (int i = 0; i < 5; ++i) {
        EngineLoop::Step(0.1f);
        Tick();
    }
    EXPECT_EQ(animation->Clip(), "close");
    EXPECT_EQ(std::tuple(animator->State(), animator->StartPart()), std::tuple("hit", 0.25f));
}

TEST_F(UtilLuaTest, RunsTweens) {
    // a moves to where b is, at x 4. The tween of b is killed before it runs, so b stays and done
    // is not called for it. The path of c starts at x and y of the first point but at z of the
    // last, so it begins at (0, 0, 1) and not at (0, 0, 5).
    Do(R"(
        local New = VexelEngine.SceneObject.New
        a, b, c, ends = New("A"), New("B"), New("C"), 0
        local function done() ends = ends + 1 end
        U.SetPos(b, 4, 0, 0)
        U.PlayMoveTween(a, b, 0.2, done)
        killed = U.TweenDoMoveLua(b, 9, 9, 9, 0.2, done)
        U.KillTween(killed)
        U.PlayPathMoveTween(c, Vec3.New(0, 0, 5), Vec3.New(2, 4, 1), 0.2, 0)
        assert(U.GetPos(c) == Vec3.New(0, 0, 1))
        U.RewindTweenByID("") -- not all that have no id)");
    // 0.4 seconds are enough for the tweens of 0.2 seconds to end.
    for (int i = 0; i < 4; ++i)
        EngineLoop::Step(0.1f);
    // Killing a tween that is already dead has no effect, through either function. ends is 1
    // because a alone finished with a callback.
    Do(R"(
        U.KillTween(killed)
        Orvan.ViewTool.KillTween(killed)
        assert(ends == 1 and U.GetPos(a) == Vec3.New(4, 0, 0) and U.GetPos(b) == Vec3.New(4, 0, 0))
        assert(U.GetPos(c) == Vec3.New(2, 4, 1)))");
}

TEST_F(UtilLuaTest, KnowsTheDevice) {
    Device::model = "M1";
    // With this text as its name, the device is called by its model instead; a real name, as set
    // below, goes first.
    Device::name = "<unknown>";
    Do(R"(
        assert(U.GetDeviceName() == "M1" and U.SetClipboard("code") and U.GetClipBoard() == "code"))");
    Device::name = "My phone";
    EXPECT_EQ(Do<std::string>("return U.GetDeviceName()"), "My phone");
}

TEST_F(UtilLuaTest, AsksTheHost) {
    SceneObject* place = SceneObject::Create("host");
    place->AddComponent<ComPlatform>();
    place->AddComponent<OrvanVoice>();
    HostActivity::requests.clear(); // it has asked for the channel
    // While voice is switched off, the voice functions answer with empty values and ask the host
    // nothing. That leaves two requests, the notification and the role data.
    Do(R"(
        U.SendNotification("title", "text", 60, true, 7)
        U.SubmitRoleData("1", "2", "3", "4", "5", "6", "7", "8", "9", "10", "11", "12", "13", "14")
        GameSettings.IsVoice = false
        assert(U.StartRecord() == "" and U.GetVoiceSec("a") == 0 and U.GetVolumePercent() == 0)
        GameSettings.IsVoice = true)");
    // One argument fewer fits no form of the method, and the error names the method.
    EXPECT_THAT(scripts->ErrorOf("U.SendNotification('title', 'text', 60, true)"),
                testing::StartsWith("invalid arguments to method: Orvan.UtilLua.SendNotification\n"));
    const auto& requests = HostActivity::requests;
    ASSERT_EQ(requests.size(), 2u);
    EXPECT_EQ(requests[0].values[5].Get<int>(), 86400);
    const Value role = Json::Deserialize(requests[1].values[0].ToText());
    std::string keys;
    for (const auto& [key, value] : *role.AsTextMap())
        keys += key + value.ToText() + " ";
    // The values are the numbers of the arguments, so the text shows which argument fills which
    // key. In the written order, argument 13 comes before argument 12.
    EXPECT_EQ(keys,
              "Id1 Lv2 sex3 name4 serverId5 serverName6 partyName7 roleType8 vipLv9 diamon10 moneyType11 "
              "summitType13 createTime12 custom14 ");
}

TEST_F(UtilLuaTest, ShowsRangesAndTowerStands) {
    // The helper finds the parts by their names and takes radii, while scales are diameters: 3 and
    // 1 give 6 and 2, with the height left at 1. An inner radius of 0 means a full disc, so the
    // ring is hidden and the disc gets 2 * 2 = 4.
    Do(R"(
        local New = VexelEngine.SceneObject.New
        local range = New("range")
        local disc, ring = New("NormalRange", range.transform), New("RingRange", range.transform)
        local outer, inner = New("OutRange", ring.transform), New("InnerRange", ring.transform)
        U.SetSkillRangeScale(range, 3, 1)
        assert(not disc.activeSelf and ring.activeSelf)
        assert(U.GetLocalScale(outer) == Vec3.New(6, 1, 6) and U.GetLocalScale(inner) == Vec3.New(2, 1, 2))
        U.SetSkillRangeScale(range, 2, 0)
        assert(disc.activeSelf and not ring.activeSelf and U.GetLocalScale(disc) == Vec3.New(4, 1, 4))
        U.SetTowerVisibel(99, {1}) -- not loaded)");
}

TEST_F(UtilLuaTest, SwitchesCamerasAndTheirEffects) {
    ViewMgr::Instance().Init();
    GlobalUITouchMgr::Instance().Init();
    auto* bloom = SceneObject::Create("Scene_Lady_Camera")->AddComponent<Bloom>();
    // A perspective camera needs a near distance above zero, while the flat view goes back to
    // -200. A camera name that is not found is passed over. Switching the global touch off removes
    // its object from the scene.
    Do(R"(
        local Find, Camera = VexelEngine.SceneObject.Find, VexelEngine.Camera
        local camera = Find("2DCamera"):GetComponent(Camera)
        U.Set2DCamTo3D(true, 30)
        assert(not camera.orthographic and camera.fieldOfView == 30 and camera.nearDistance > 0)
        U.Set2DCamTo3D(false, 50)
        assert(camera.orthographic and camera.nearDistance == -200)
        U.SetComEnableOnCameraByName("Camera", false)
        U.SetComEnableOnCameraByName("Nothing", true)
        assert(not camera.enabled)
        U.SetGlobalUITouch(false)
        assert(not Find("GlobalUITouchMgr"))
        U.SetLadyCamEff(false))");
    EXPECT_FALSE(bloom->IsEnabled());
    ViewMgr::Instance().Dispose();
    // The cameras have gone with the view manager, and the call must do nothing instead of raising
    // an error.
    Do("U.SetComEnableOnCameraByName('Camera', true)"); // no camera
    // Both results are packed into one number: 0.05 seconds give 2 frames and 0.1 seconds give 3.
    // That fits 30 frames a second, with 1.5 going up to 2.
    EXPECT_EQ(Do<int>("return U.GetFrameByTime(0.05) * 10 + U.GetFrameByTime(0.1)"), 23);
}

// Bundles that the package left out.
class DownloadTest : public Assets {
protected:
    static constexpr int kFiles = 25;

    void SetUp() override {
        Assets::SetUp();
        // All bundles have the same content, so one checksum serves for the whole manifest.
        UtilFile::WriteFile(UtilFile::StringToByte("content"), mFolder + "/content");
        const std::string md5 = *MD5Util::GetFileMD5(mFolder + "/content");
        std::string manifest, names;
        for (int i = 0; i < kFiles; ++i) {
            const std::string name = fmt::format("left/{}.vexel3d", i);
            manifest += fmt::format("{}{},{},3", i ? "," : "", name, md5);
            // Files 1 to 3 belong to the numbered downloads below, so the general list has file 0
            // and files 4 to 24, which makes 22 names.
            if (i == 0 || i > 3) names += fmt::format("{}\"{}\"", i ? "," : "", name);
            mServer.Put("/" + name, "content");
        }
        // left/none.vexel3d is neither in the manifest nor on the server, so download 4 cannot
        // succeed as a whole.
        WriteContent("Scene/Resources/deleteTxt/deleteResource.txt",
                     fmt::format(R"({{"path": [{}], "download": {{"download_3": ["left/1.vexel3d",
                                 "left/2.vexel3d"], "download_4": ["left/3.vexel3d", "left/none.vexel3d"]}}}})",
                                 names));
        Start(ResourceStorageType::PersistentDataPath_StreamingAsset);
        // Both manifests are the same, so the files count as known but are not there yet.
        ManifestModel::Instance().LoadLocal(manifest);
        ManifestModel::Instance().LoadRemote(manifest);
        scripts = std::make_unique<GameScripts>();
        scripts->Do(R"(
            U = Orvan.UtilLua
            ends, steps = {}, 0
            function finish(...) ends[#ends + 1] = U.GetLog(...) end
            function step(...) steps = steps + 1 last = U.GetLog(...) end)");
    }

    void TearDown() override {
        scripts.reset();
        Assets::TearDown();
    }

    // Waits until at least count downloads have reported and returns all reports so far, so the
    // expected text grows from call to call.
    std::string Ended(std::size_t count) {
        Await([&] { return scripts->Do<std::size_t>("return #ends") >= count; });
        return scripts->Do<std::string>("return table.concat(ends, ';')");
    }

    std::unique_ptr<GameScripts> scripts;
};

TEST_F(DownloadTest, FetchesWhatTheScriptsWant) {
    // Download 3 has two files with size 3 in the manifest, which makes 6. Download 9 does not
    // exist and adds 0.
    EXPECT_EQ(scripts->Do<int>("return U.GetDownloadSize(3) + U.GetDownloadSize(9)"), 6);
    // The first request for this file fails, and the download still has to end with success.
    mServer.Fail("/left/0.vexel3d", 1);
    EXPECT_EQ(scripts->Do<int>("return U.GetOtherResourceSize()"), kFiles * 500);
    // The second call comes while the first is running and must not report on its own; the next
    // result would otherwise not be second in the list.
    scripts->Do("U.DownloadOtherResource(finish, step) U.DownloadOtherResource(finish, step)");
    EXPECT_TRUE(scripts->Do<bool>("return U.IsDownloading"));
    EXPECT_EQ(Ended(1), "1");
    EXPECT_FALSE(UtilLua::IsDownloading);
    EXPECT_GE(scripts->Do<int>("return steps"), kFiles - 20);

    // A download without any files ends at once as a success. The report is the number of the
    // download, then 1 or 0.
    scripts->Do("U.Download(9, finish, step)");
    EXPECT_EQ(Ended(2), "1;9, 1");
    scripts->Do("U.Download(3, finish, step)");
    EXPECT_EQ(Ended(3), "1;9, 1;3, 1");
    EXPECT_TRUE(ManifestModel::IsLocalFile("left/1.vexel3d"));
    scripts->Do("U.Download(4, finish, step)");
    // One of the two files cannot be had, so the whole download reports 0.
    EXPECT_EQ(Ended(4), "1;9, 1;3, 1;4, 0");
    mServer.Fail("/left/1.vexel3d", 1);
    scripts->Do("U.Download(3, finish, step)");
    EXPECT_EQ(Ended(5), "1;9, 1;3, 1;4, 0;3, 1");
    EXPECT_TRUE(ManifestModel::IsLocalFile("left/1.vexel3d"));
}

TEST_F(DownloadTest, WarmingAPoolEndsWithoutItsModel) {
    // The model does not exist, but finish is still called, without values. The count of models
    // being loaded must then go back to zero, or later code would wait for a load that has ended.
    scripts->Do("U.InitPoolWithTimer('left/none.prefab', 3, finish)");
    EXPECT_EQ(Ended(1), "");
    Await([] { return UtilClick::LoadModel == 0; });
}

TEST_F(DownloadTest, AFlagRemovedTwiceIsLentOnce) {
    // A removed flag is kept for the next request. If the second removal stored it again, both of
    // the following requests would get the same object; so the first must be the old flag and the
    // second a different one.
    scripts->Do(R"(
        CfgNumPath = {{flag = 1}}
        local place = VexelEngine.SceneObject.New("place")
        local flag = U.SetFlag(place, 1, 9, 9)
        U.RemoveFlag(flag)
        U.RemoveFlag(flag)
        assert(U.SetFlag(place, 1, 9, 9) == flag and U.SetFlag(place, 1, 9, 9) ~= flag))");
}

TEST_F(DownloadTest, PretendsWhereNothingCanBeDownloaded) {
    // With this storage type the download is just acted out: the progress callback runs 200 times,
    // then finish reports success.
    GameSettings::StorageType = ResourceStorageType::Resources;
    scripts->Do("U.DownloadOtherResource(finish, step)");
    EXPECT_EQ(Ended(1), "1");
    EXPECT_EQ(scripts->Do<int>("return steps"), 200);
}

} // namespace
} // namespace Orvan
