/*
 * Checks the Lua side as a whole: bound engine classes, calls from C++ by name, the start-up list
 * of modules, shutdown, routines, and the maths and class helpers of the base scripts. A test puts
 * functions and tables into the Lua globals, acts through the LuaMgr singleton or Routine,
 * advances frames with Step and reads the result back with Do. The fixture builds a new
 * GameScripts for each test.
 */
#include "script/LuaMgr.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

#include "core/ThreadQueue.h"
#include "core/content/Cache.h"
#include "core/log/OrvanProfiler.h"
#include "core/modules/EventKeys.h"
#include "support/ConsoleLog.h"
#include "support/GameScripts.h"
#include "support/KernelFixture.h"

namespace Orvan {
namespace {

using testing::ElementsAre;

class LuaMgrTest : public KernelFixture {
protected:
    void SetUp() override {
        KernelFixture::SetUp();
        scripts = std::make_unique<GameScripts>();
        EXPECT_GE(EngineTime::FrameCount(), 4); // binding is spread over frames
    }

    void TearDown() override {
        scripts.reset();
        KernelFixture::TearDown();
    }

    static void Step() {
        EngineLoop::Step(0.1f);
        Tick();
    }

    template <class R = void> R Do(const std::string& chunk) { return scripts->Do<R>(chunk); }

    std::unique_ptr<GameScripts> scripts;
    ConsoleLog log;
    LuaMgr& mgr = LuaMgr::Instance();
};

TEST_F(LuaMgrTest, ClassesStandInTheirModules) {
    // Vec3.New(10) has 0 for y and z, so the child at (1, 2, 3) stands at (11, 2, 3). The second
    // Click mustn't count: RemoveClick has to recognise the Lua function that AddClick was given.
    // Destroying the parent makes the child null at once, within the same chunk.
    Do(R"(
        assert(Orvan.UtilGameObject and VexelEngine.SceneObject and VexelEngine.UI.Button)
        assert(Orvan.ReloadChildCompoent.OnFillItem and System.Func_int_int and pb and struct and lpeg)
        local cache = Orvan.QSingleton_Orvan_Cache.Instance
        assert(cache == Orvan.QSingleton_Orvan_Cache.Instance and not cache:ContainsKey("none"))

        local parent = VexelEngine.SceneObject.New("parent")
        local child = Orvan.UtilGameObject.AddNewChild(parent, "child")
        child.transform.localPosition = {x = 1, y = 2, z = 3}
        parent.transform.position = Vec3.New(10)
        assert(child.transform.position == Vec3.New(11, 2, 3) and child.transform.parent.gameObject == parent)
        local button = child:AddComponent(VexelEngine.UI.Button)
        local clicks = 0
        local function click() clicks = clicks + 1 end
        button:AddClick(click)
        button:Click()
        button:RemoveClick(click)
        button:Click()
        assert(clicks == 1 and button.enabled and parent:GetComponentInChildren(VexelEngine.UI.Button) == button)
        VexelEngine.Object.Destroy(parent)
        assert(IsNull(child)))");
}

TEST_F(LuaMgrTest, CallsByName) {
    Do(R"(
        seen = {}
        local function note(...) seen = {n = select("#", ...), ...} end
        Global = {Note = note, Number = 1}
        function Global.Own(self, ...) assert(self == Global) note(...) end)");
    const auto seen = [this] { return Do<std::string>("return seen.n .. ':' .. tostring(seen[seen.n])"); };
    const ScriptTable table = mgr.GetTable("Global");

    mgr.CallFunctionObj("Global.Missing", 1);
    mgr.CallFunctionObj("Global.Note", 1, nullptr, "x");
    EXPECT_EQ(seen(), "3:x");
    // A null list means a call without arguments, whereas the empty list further down is refused
    // with the same message as nine values. Eight still pass.
    mgr.CallFunctionParem("Global.Note", nullptr);
    EXPECT_EQ(seen(), "0:nil");
    const ValueList eight{1, 2, 3, 4, 5, 6, 7, 8};
    mgr.CallFunctionParem("Global.Note", &eight);
    EXPECT_EQ(seen(), "8:8");

    log.clear();
    const ValueList none, nine(9);
    mgr.CallFunctionParem("Global.Note", &none);
    mgr.CallFunctionParem("Global.Note", &nine);
    EXPECT_THAT(log, ElementsAre(testing::HasSubstr("参数过多"), testing::HasSubstr("参数过多")));

    LuaMgr::CallLuaFunction(table, "Own", {1, 2});
    EXPECT_EQ(seen(), "2:2");
    log.clear();
    // Neither a field that is no function nor an empty table is reported, even with a list that
    // would be too long.
    LuaMgr::CallLuaFunction(table, "Number", nine);
    LuaMgr::CallLuaFunction({}, "Own");
    EXPECT_TRUE(log.empty());
    // ValueList(7) holds seven values, which is too many here, though CallFunctionParem takes
    // eight.
    LuaMgr::CallLuaFunction(table, "Own", ValueList(7));
    EXPECT_THAT(log, ElementsAre(testing::HasSubstr("error 7")));
    EXPECT_TRUE(mgr.IsHasFunction("Global.Own"));
    EXPECT_FALSE(mgr.IsHasFunction("Global.Number"));
}

TEST_F(LuaMgrTest, TheStartScriptsListOfModulesLoadsInOrder) {
    // B appends to order, so it would fail if it ran before A. The modules are asked for with .lua
    // but found in files without it, and the 3 given to Finish comes back as the index of the
    // final notification.
    scripts->files["A"] = "order = 'A'";
    scripts->files["B"] = "order = order .. 'B'";
    Do("Notify = {CtrlCsToLuaBySystem = function(key, index) order = order .. key .. index end}");
    mgr.AddRequire("A.lua");
    mgr.AddRequire("B.lua");
    mgr.Finish(3);
    EXPECT_FALSE(mgr.IsFinish());
    for (int i = 0; i < 5; ++i)
        Step();
    EXPECT_TRUE(mgr.IsFinish());
    EXPECT_EQ(Do<std::string>("return order"), fmt::format("AB{}3", ConstCtrl::LoadLuaFinish));
}

TEST_F(LuaMgrTest, ShutdownNeedsTheQuitFunction) {
    log.clear();
    // Without Starter.Quit the shutdown is refused and the state stays alive, so it can be tried
    // again once the function is there.
    mgr.Shutdown();
    EXPECT_THAT(log, ElementsAre(testing::HasSubstr("Quit func not exit")));
    EXPECT_TRUE(mgr.GetState());
    Do("Starter = {Quit = function() end}");
    mgr.Shutdown();
    EXPECT_FALSE(mgr.GetState());
}

TEST_F(LuaMgrTest, ScriptRoutinesWaitOnFrames) {
    // The first two routines go wrong when they resume; they mustn't stop the third, which was
    // started after them. Together they add a single entry to the error list.
    Do(R"(
        trace = ""
        local function note(text) trace = trace .. text end
        Routine.Start(function() Routine.Wait() error("deliberate") end)
        Routine.Start(function() Routine.Wait() coroutine.yield("no time") end)
        Routine.Start(function(name)
            note(name) Routine.Wait() note("b") Routine.Wait(0.25) note("c")
        end, "a")
        stopped = Routine.Start(function() Routine.Wait() note("never") end)
        Routine.Stop(stopped))");
    const std::size_t errors = OrvanProfiler::Errors().size();
    std::string traces;
    Do("Routine.Update()"); // still the same frame
    for (int i = 0; i < 5; ++i) {
        traces += Do<std::string>("return trace") + " ";
        Step();
    }
    // Start runs a routine up to its first Wait, hence the a. A plain Wait lasts one step;
    // Wait(0.25) needs three steps of 0.1, as 0.2 is still too short, so the c shows up in the
    // fifth sample.
    EXPECT_EQ(traces, "a ab ab ab abc ");
    EXPECT_EQ(OrvanProfiler::Errors().size(), errors + 1);
}

// The script of the manual, with a host that drops all packets: each attempt to connect takes 4 seconds.
TEST_F(LuaMgrTest, AServerThatNeverAnswersLeavesTheGamePlayable) {
    // The code from the marker comment up to the closing fence is run, so the manual itself is
    // tested. If the marker is gone, substr throws.
    const std::string page = UtilFile::ReadFile("docs/scripts.md");
    const std::size_t start = page.find("-- The connection to the game server");
    Do(R"(
        local hear
        stood = 0
        VexelEngine.Time = {realTime = 0}
        pb.load = print
        Orvan.ComLuaResLoader.Load = function(_, _, call) call({GetBytes = function() end}) end
        Orvan.UtilLua.SetNetFunction = function(call) hear = call end
        Orvan.UtilLua.NetConnect = function()
            stood = stood + 4
            VexelEngine.Time.realTime = stood
            hear({type = 2})
        end)");
    Do(page.substr(start, page.find("```", start) - start));
    Do(R"(
        Server.OnChange = function(isConnected) news = isConnected end
        Routine.Start(Server.Connect, "host", 1, print))");
    float played = 0, stood = 0;
    while (played < 200) {
        Do("Routine.Update()");
        const float now = Do<float>("return stood");
        // exchange gives back the previous stood, so the step is half a second plus the time just
        // lost: 4.5 after an attempt. played leaves the lost time out.
        EngineLoop::Step(0.5f + now - std::exchange(stood, now));
        played += 0.5f;
    }
    // 48 is 12 attempts of 4 seconds. An attempt in each of the 400 frames would make 1600.
    EXPECT_EQ(stood, 48);
    EXPECT_TRUE(Do<bool>("return news == false"));
}

TEST_F(LuaMgrTest, BaseScriptsTypesWorkLikeTheNativeOnes) {
    const auto turn = Quaternion::Euler(30, 40, 50);
    const auto turned = Do<Vec3>("return Quaternion.Euler(30, 40, 50) * Vec3.New(1, 2, 3)");
    EXPECT_LT(Vec3::Distance(turned, turn * Vec3{1, 2, 3}), 1e-5f);
    const auto product = Do<Quaternion>("return Quaternion.Euler(30, 40, 50) * Quaternion.Euler(0, 90, 0)");
    EXPECT_NEAR(Quaternion::Dot(product, turn * Quaternion::Euler(0, 90, 0)), 1, 1e-5f);
    // Halfway, a normalised linear blend and a spherical one give the same rotation, so the
    // script's Lerp can be measured against Slerp; at other fractions they would part.
    const Vec3 half = Quaternion::Slerp(Quaternion::Identity, turn, 0.5f) * Vec3{1, 2, 3};
    const auto between = Do<Vec3>(
        "return Quaternion.Lerp(Quaternion.New(), Quaternion.Euler(30, 40, 50), 0.5) * Vec3.New(1, 2, 3)");
    EXPECT_LT(Vec3::Distance(between, half), 1e-5f);
    // v is (2, 3, 4) * 2 - (0.5, 0, 0). Lerp clamps the fraction 2 to 1, and at 1 it has to hit
    // the end exactly: start plus difference in single precision would turn the z of 3 into 0, as
    // 5e9 swallows it.
    Do(R"lua(
        local v = (Vec3.New(1, 2, 3) + {x = 1, y = 1, z = 1}) * 2 - Vec3.New(1) / 2
        assert(v == Vec3.New(3.5, 6, 8) and tostring(-v) == "(-3.5, -6, -8)")
        assert(Vec2.New(3, 4):Length() == 5 and Vec2.New(3, 4):Normalized().x == 0.6)
        assert(2 * Color.New(0.5) == Color.New(1, 0, 0, 2) and Vec3.Lerp(Vec3.New(), v, 2) == v)
        local end_ = Vec3.New(0.1, 0.7, 3)
        assert(Vec3.Lerp(Vec3.New(0.3, 9, 5e9), end_, 1) == end_)

        local Animal = class()
        function Animal:Init(name) self.name = name end
        function Animal:Speak() return self.name end
        local Dog = class(Animal)
        function Dog:Speak() return Dog.Base.Speak(self) .. " barks" end
        assert(Dog.New("Rex"):Speak() == "Rex barks"))lua");
}

} // namespace
} // namespace Orvan
