/*
 * Runs Lua-written pop-up views against the facade, view, input and asset layers and checks what
 * both sides hold afterwards. A module is made from one script template, opened by name from Lua,
 * and given frames until its view has counted itself as entered. Tests then read the view's table
 * through the global `views`, and the engine's side through the mediator's LuaPanel. Many of them
 * note the script references, errors or living objects before the work and compare them after
 * closing, so any global a chunk leaves behind must be cleared first.
 */
#include <gmock/gmock.h>

#include "core/modules/Facade.h"
#include "core/util/ConstLayer.h"
#include "core/util/UtilGameObject.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "io/AssetsFixture.h"
#include "platform/host/ComPlatform.h"
#include "script/LuaController.h"
#include "script/LuaMediator.h"
#include "support/GameScripts.h"
#include "support/ShownRows.h"
#include "ui/UiFixture.h"
#include "ui/controls/SpriteMgr.h"

namespace Orvan {
namespace {

// Each @ becomes the module's name. The chunk writes into the global `views`, which must exist
// before it runs. `entered` goes up on entering and down on leaving, so 1 means open and 0 closed.
// `ended` holds what TryFindPanel returns inside DestroyMono, so it is true only if the panel can
// still be found at that moment. Since `view`, `panel` and `mediator` are locals of the whole
// chunk, text appended to the script can redefine the functions above and still reach them.
constexpr const char* kModule = R"(
    local U = Orvan.UtilLua
    @Mediator = {}
    local view, panel, mediator = {name = "@", clicks = 0, entered = 0}
    views["@"] = view

    function view:BuildUI()
        for name, kind in pairs({btn_ok = 0, txt_title = 1, sld_hp = 2, img_icon = 3}) do
            self.loader:AddNames(name, kind)
        end
        self.loader:LoadWidget()
        self.loader:BindBtn(self.btn_ok_hash, function() self:Click() end)
        self.loader:BindSld("sld_hp", function(value) self.hp = value end)
    end
    function view:Click()
        self.clicks = self.clicks + 1
        self.loader:SetTxt(self.txt_title_hash, "clicks " .. self.clicks)
        self.loader:SetSldValue(self.sld_hp_hash, 0.25)
        self.loader:SetImg(self.img_icon_hash, "knight")
    end
    function view:OnEnter() self.entered = self.entered + 1 end
    function view:OnExit() self.entered = self.entered - 1 end
    function view:OnCanvas(isShown) self.isShown = isShown end
    function view:DestroyMono() self.ended = U.TryFindPanel('@') end

    function @Mediator.InitUI(native)
        mediator, panel = native, U.AddLuaView("UI/Test/Pop.prefab", view, native)
    end
    function @Mediator.OnEnter() U.Open(panel, mediator) end
    function @Mediator.OnReEnter() end
    function @Mediator.OnExit() U.Close(panel, mediator) end
    function @Mediator.Clear() mediator, panel = nil, nil end
)";

// The child names must match those that BuildUI registers with the loader. The button has no
// anchoredPosition and so stays in the middle, where the fixed touch point of Tap has to hit it.
constexpr const char* kTemplate = R"({"name": "Pop", "rect": {"sizeDelta": [400, 300]}, "children": [
    {"name": "btn_ok", "rect": {"sizeDelta": [100, 50]},
     "components": [{"type": "Orvan.ImageEx"}, {"type": "Orvan.ButtonEx"}]},
    {"name": "txt_title", "rect": {"anchoredPosition": [0, 100]}, "components": [{"type": "Orvan.Text"}]},
    {"name": "sld_hp", "rect": {"anchoredPosition": [0, -100]}, "components": [{"type": "Orvan.Slider"}]},
    {"name": "img_icon", "rect": {"anchoredPosition": [150, 0]}, "components": [{"type": "Orvan.ImageEx"}]}]})";

// A loop list and a scroller that goes round, side by side.
constexpr const char* kLists = R"({"name": "Lists", "rect": {"sizeDelta": [400, 200]}, "children": [
    {"name": "loop_rect_mail", "rect": {"sizeDelta": [200, 200], "anchoredPosition": [-100, 0]},
     "components": [{"type": "Orvan.WrapPrefabSize", "scrollType": 1}], "children": [
        {"name": "content", "rect": {"anchorMin": [0, 1], "anchorMax": [0, 1], "pivot": [0, 1]},
         "components": [{"type": "Orvan.VerticalLayoutGroup"},
                        {"type": "Orvan.ContentSizeFitter", "verticalFit": 2}]}]},
    {"name": "zindle_scv_days", "rect": {"sizeDelta": [200, 200], "anchoredPosition": [100, 0]},
     "components": [{"type": "Orvan.ScrollRectEx"},
                    {"type": "Orvan.ZindleScroller", "PrefabCellSize": 50, "spacing": 10, "loop": true}]}]})";

// The height of 50 is what the row counts in the tests rest on: a list 200 high shows 200 / 50 = 4
// rows, and the grid, 300 high, shows 6.
constexpr const char* kRow = R"({"name": "Row", "rect": {"sizeDelta": [200, 50]},
    "components": [{"type": "Orvan.Text"}, {"type": "Orvan.LayoutElement", "preferredHeight": 50}]})";

// A grid that scrolls upright.
constexpr const char* kGridView = R"({"name": "Grid", "rect": {"sizeDelta": [400, 300]}, "children": [
    {"name": "scroll", "rect": {"sizeDelta": [400, 300]}, "components": [
        {"type": "Orvan.ScrollRectEx", "horizontal": false,
         "content": {"$object": "scroll/grid_mails", "$component": "Orvan.Transform"}}], "children": [
        {"name": "grid_mails", "rect": {}, "components": [
            {"type": "Orvan.WrapPrefabSize", "CellSize": [400, 50]}]}]}]})";

// The game's UI and scripts, with pop-up modules that look alike.
class ScriptViews : public Assets {
protected:
    // The templates are written before StartWithBundles, and the scene's helpers exist before
    // ViewMgr is initialised. The `views` table comes last, once there is a script state to hold
    // it, but before any module's script can run.
    void SetUp() override {
        Assets::SetUp();
        WriteContent("UI/Test/Pop.prefab", kTemplate);
        WriteContent("UI/Test/Lists.prefab", kLists);
        WriteContent("UI/Test/Row.prefab", kRow);
        WriteContent("UI/Test/Grid.prefab", kGridView);
        StartWithBundles();
        GameSettings::SetIsStarter(true);
        Gamer::Scene().AddComponent<CompNotifyCtrl>();
        Gamer::Scene().AddComponent<CompNotifyView>();
        SceneObject::Create("EventSystem")->AddComponent<EventSystem>();
        SceneObject::Create("audio")->AddComponent<FakeAudio>();
        SceneObject::Create("host")->AddComponent<ComPlatform>();
        auto* camera = SceneObject::Create("battle")->AddComponent<Camera>();
        camera->isMain = true;
        auto atlas = std::make_unique<Config::ConfigAtlas>();
        // The atlas lists just "sword". The "knight" that a clicked view asks for is not in it,
        // and the first test looks for that one under atlas/icon instead.
        atlas->LoadObject(R"({"sword": ["Common", 0, 0, 8, 8, 0, 0, 0, 0]})");
        Config::ConfigMgr::Add(std::move(atlas));
        ViewMgr::Instance().Init();
        scripts = std::make_unique<GameScripts>();
        Do("views = {}");
        // Static state outlives a test, so the last click of an earlier one is forgotten here.
        // Clearing the log then leaves each test with its own lines alone.
        UtilClick::last = -1;
        mLog.clear();
    }

    void TearDown() override {
        // The scripts go first, while the engine objects they refer to still exist. The static
        // settings are put back here rather than in the tests, so that a test that stops half-way
        // does not pass them on to the next.
        scripts.reset();
        EngineLoop::Reset();
        GameSettings::SetIsStarter(false);
        GameSettings::IsAllRelease = false;
        Assets::TearDown();
    }

    // The script is stored as text and is not run until the module is first opened, so a test may
    // still append to it or replace it after this call. The prefab is named as a dependency of the
    // mediator, and the item is registered under the same name that OpenFacade and Facade::Close
    // take.
    LuaMediator& AddModule(const std::string& name) {
        scripts->files["Module/" + name + "/" + name + "Mediator"] = Replace(kModule, "@", name);
        auto* mediator = New<LuaMediator>(name, "Module");
        mediator->AddDependRes("UI/Test/Pop.prefab");
        const auto item = std::make_shared<FacadeItem>(New<LuaController>(name, "Init", "Module"), mediator);
        item->Name = name;
        Facade::RegisterFacade(item);
        return *mediator;
    }

    void Open(const std::string& name) {
        Do("Orvan.UtilLua.OpenFacade('" + name + "', false)");
        // Until the module's script has run, `views.X` is nil and the expression gives 0 instead
        // of an error. The wait is for exactly 1, so a view that closes itself while entering
        // cannot be opened with this helper; such tests call OpenFacade and wait for something
        // else.
        Await([&] { return Do<int>("return views." + name + " and views." + name + ".entered or 0") == 1; });
    }

    template <class R = void> R Do(const std::string& chunk) { return scripts->Do<R>(chunk); }

    // A frame lasts 1/32 s, or 31.25 ms, which a float holds exactly, so the time does not drift
    // over many frames.
    void Step(int frames = 1) {
        for (int i = 0; i < frames; ++i) {
            EngineLoop::Step(1.0f / 32);
            Tick();
        }
    }

    // The wait passes in one step, and press and lift then get a frame each. Two clicks therefore
    // lie the wait plus two frames apart: Tap(100) clicks 100 + 2 * 31.25 = 162.5 ms after the tap
    // before it.
    void Tap(int afterMilliseconds) {
        EngineLoop::Step(static_cast<float>(afterMilliseconds) / 1000);
        Input::Touch(0, {568, 320});
        Step();
        Input::Lift(0);
        Step();
    }

    // Tests change `files` through this to alter a module's script before it is opened.
    std::unique_ptr<GameScripts> scripts;
    std::vector<int> seen; // rows of a list
};

// Follows two modules with the same prefab through opening, covering, raising, clicking, closing
// and clearing. Just the topmost view is shown, yet the covered one stays open and comes back when
// the other closes.
TEST_F(ScriptViews, PopUpsAnswerTheirPlayerAndLeaveNothingBehind) {
    LuaMediator &a = AddModule("A"), &b = AddModule("B");
    const auto isShown = [](const LuaMediator& module) { return module.LuaPanel->mCanvas->IsEnabled(); };
    // Taken after the modules are registered but before the first opening, so that whatever the
    // scripts, views and assets add from here on must be gone at the end.
    const int references = Script::State::ReferenceCount();
    const std::size_t errors = OrvanProfiler::Errors().size();
    Open("A");
    EXPECT_EQ(ViewMgr::Instance().Camera2DBack->cullingMask, ConstLayer::GetPopUpMask());
    Open("B");
    EXPECT_FALSE(isShown(a));
    EXPECT_TRUE(isShown(b));
    Do("Orvan.UtilLua.OpenFacade('A', false)"); // which lies below
    EXPECT_TRUE(isShown(a) && !isShown(b));
    Do("Orvan.UtilLua.OpenFacade('B', false)");
    // Both modules are loaded by now, so OpenFacade takes effect within the call and no waiting is
    // needed.
    EXPECT_TRUE(Do<bool>("return Orvan.UtilLua.TryFindPanel('B') and not views.A.isShown"));
    // Four openings give a count of 2, because opening a view that is already open raises it and
    // adds no second one.
    EXPECT_EQ(Do<int>("return Orvan.UtilLua.GetOpenViewCountByCanvasTag(3)"), 2);

    // The second click comes 162.5 ms after the first and is dropped. The third comes 250 + 62.5 =
    // 312.5 ms after the second and counts, which makes two clicks for B and none for the covered
    // A.
    Tap(300);
    Tap(100); // too soon
    EXPECT_EQ(Do<int>("return views.B.clicks"), 1);
    EXPECT_EQ(Do<int>("return views.A.clicks"), 0);
    Tap(250);
    EXPECT_EQ(Do<int>("return views.B.clicks"), 2);
    const SceneObject* view = b.LuaPanel->ViewGO.get();
    const auto* icon = UtilGameObject::FindChild<ImageEx>(view, "img_icon");
    // The sprite is set some time after SetImg, unlike the text and the slider's value, so it has
    // to be waited for.
    Await([&] { return static_cast<bool>(icon->sprite); });
    EXPECT_EQ(icon->sprite->name, "knight");
    EXPECT_EQ(UtilGameObject::FindChild<Text>(view, "txt_title")->text, "clicks 2");
    EXPECT_EQ(UtilGameObject::FindChild<Slider>(view, "sld_hp")->GetValue(), 0.25f);
    // Setting the slider from the script also calls the function bound with BindSld, which is what
    // fills `hp`. The value 0.25 is exact in binary, so it can be compared for equality.
    EXPECT_EQ(Do<float>("return views.B.hp"), 0.25f);

    Facade::Close("B");
    EXPECT_TRUE(isShown(a));
    EXPECT_TRUE(Do<bool>("return views.A.isShown and views.B.entered == 0"));
    Facade::Close("A");
    EXPECT_EQ(ViewMgr::Instance().Camera2DBack->cullingMask, ConstLayer::GetMainMask());

    // Closing has merely hidden the views; without IsAllRelease they live on until their mediators
    // are cleared. The pointers `view` and `icon` must not be used from here on.
    a.Clear();
    b.Clear();
    Step();
    // `ended` is true if the panel was still registered while DestroyMono ran, and the next check
    // shows that it is no longer so afterwards.
    EXPECT_TRUE(Do<bool>("return views.A.ended and views.B.ended"));
    EXPECT_FALSE(Do<bool>("return Orvan.UtilLua.TryFindPanel('B')"));
    // The table still holds both views with their loaders, so it has to go before references are
    // counted. Time then passes before the unused sprites are looked for, and one more frame
    // follows before the cache is asked.
    Do("views = nil");
    EngineLoop::Step(6);
    SpriteMgr::CheckUnusedSprite();
    Step();
    EXPECT_EQ(Script::State::ReferenceCount(), references);
    EXPECT_FALSE(AssetMgr::Instance().GetAssetByCache("UI/Test/Pop.prefab"));
    EXPECT_FALSE(AssetMgr::Instance().GetAssetByCache("atlas/icon/knight.png"));
    EXPECT_EQ(OrvanProfiler::Errors().size(), errors);
}

TEST_F(ScriptViews, AViewMayEndInItsOwnCallbacks) {
    // With this set, closing a view is enough to end it, so `ended` can be checked below without a
    // call to Clear.
    GameSettings::IsAllRelease = true;
    const std::size_t errors = OrvanProfiler::Errors().size();
    const LuaMediator& a = AddModule("A");
    for (const char* name : {"B", "C"})
        AddModule(name);
    Open("A");
    Open("B");
    // The button's bound function looks up `Click` by name at each click, so a function put in
    // later is the one that runs. It uses the loader after closing its own view, and `isClicked`
    // shows that it still got to its end; the error count shows that nothing was reported.
    Do(R"(function views.B:Click()
        Orvan.UtilLua.CloseFacade("B")
        self.loader:SetTxt(self.txt_title_hash, "bye")
        isClicked = true
    end)");
    Tap(300);
    EXPECT_TRUE(Do<bool>("return isClicked and views.B.ended and views.A.isShown"));

    // Appended before C is first opened, so it replaces the template's OnEnter. Here `entered`
    // goes to 1 and OnExit takes it back to 0, so `isLeft` is true only if CloseFacade has run
    // OnExit before returning.
    scripts->files["Module/C/CMediator"] += "function view:OnEnter() self.entered = 1 "
                                            "Orvan.UtilLua.CloseFacade('C') isLeft = self.entered == 0 end";
    Do("Orvan.UtilLua.OpenFacade('C', false)");
    // Open would wait for `entered` to be 1, a value C holds only inside its own callback.
    Await([&] { return Do<bool>("return isLeft ~= nil"); });
    Step(2);
    EXPECT_TRUE(Do<bool>("return isLeft and views.C.ended and views.A.isShown"));
    EXPECT_TRUE(a.LuaPanel->mCanvas->IsEnabled());
    // A must not just be visible again but also take touches, with nothing left of B or C in front
    // of it.
    Tap(300);
    EXPECT_EQ(Do<int>("return views.A.clicks"), 1);
    EXPECT_EQ(OrvanProfiler::Errors().size(), errors);
}

TEST_F(ScriptViews, AViewMayComeBackOrGoWhileItIsHiddenOrShown) {
    AddModule("A");
    Open("A");
    // One open panel plus `entered` at 1 makes 2, and both at rest make 0, so one number checks
    // the manager's view and the script's view of the state.
    const auto isOpen = [&] {
        return Do<int>("return Orvan.UtilLua.GetOpenViewCountByCanvasTag(3) + views.A.entered") == 2;
    };
    for (const char* step : {"OnBeginExit", "OnExit"}) {
        SCOPED_TRACE(step);
        // The replacement puts the old function back before it does anything else, so the view is
        // reopened once and the next CloseFacade really closes it. The template has no
        // OnBeginExit, hence the test for nil. For OnExit, `entered` goes from 1 to 0 in the old
        // function and back to 1 through the reopening.
        Do(Replace(R"(local old = views.A.@
            function views.A:@()
                views.A.@ = old
                if old then old(self) end
                Orvan.UtilLua.OpenFacade("A", false)
            end
            Orvan.UtilLua.CloseFacade("A"))",
                   "@", step));
        EXPECT_TRUE(isOpen());
        Do("Orvan.UtilLua.CloseFacade('A')");
        EXPECT_EQ(Do<int>("return Orvan.UtilLua.GetOpenViewCountByCanvasTag(3) + views.A.entered"), 0);
        Do("Orvan.UtilLua.OpenFacade('A', false)");
        EXPECT_TRUE(isOpen());
    }
    // A part of the view closes it as it comes into sight.
    Do(R"(Orvan.UtilLua.CloseFacade("A")
        local part = {OnEnter = function() Orvan.UtilLua.CloseFacade("A") end}
        views.A.loader:AddUIComponent(views.A.loader:GetGO(0, views.A.btn_ok_hash), part)
        Orvan.UtilLua.OpenFacade("A", false))");
    // No frame is stepped in between: closing from within the opening has to be settled by the
    // time OpenFacade returns.
    EXPECT_EQ(Do<int>("return Orvan.UtilLua.GetOpenViewCountByCanvasTag(3) + views.A.entered"), 0);
}

// Opens and closes 20 modules in 10 rounds, 200 openings in all, and expects the last round to
// leave exactly as much alive as the first.
TEST_F(ScriptViews, RoundsOverManyModulesLeaveNothingBehind) {
    constexpr int kModules = 20, kRounds = 10;
    GameSettings::IsAllRelease = true;
    std::vector<std::string> names;
    for (int i = 0; i < kModules; ++i)
        AddModule(names.emplace_back("M" + std::to_string(i)));
    // An ASSERT returns from this lambda alone, so the callers wrap it in ASSERT_NO_FATAL_FAILURE
    // to stop the test as well.
    const auto round = [&] {
        for (const std::string& name : names) {
            ASSERT_NO_FATAL_FAILURE(Open(name));
            Facade::Close(name);
            Step();
        }
    };
    // Returns a value, so the check inside has to be an EXPECT; an ASSERT needs a function that
    // returns void. Lua is collected before the engine's heap, because script references can keep
    // engine objects alive.
    const auto count = [&] {
        scripts->mgr.LuaGC();
        scripts->mgr.LuaGC(); // what the first one's finalisers let go
        Step();
        ObjectHeap::Collect();
        EXPECT_FALSE(AssetMgr::Instance().GetAssetByCache("UI/Test/Pop.prefab"));
        return std::pair(Script::State::ReferenceCount(), ObjectHeap::AliveCount());
    };
    ASSERT_NO_FATAL_FAILURE(round());
    // The base line comes after one full round, so that things made once and then kept do not
    // count as a leak. The loop starts at 1 for the same reason: one of the ten rounds is already
    // done.
    const auto first = count();
    for (int i = 1; i < kRounds; ++i)
        ASSERT_NO_FATAL_FAILURE(round());
    EXPECT_EQ(count(), first);
}

// InitUI creates the panel, but the OnEnter that would open it fails, so the view exists without
// ever having been opened. Closing the module must remove it all the same.
TEST_F(ScriptViews, AViewThatNobodyOpensEndsWithItsModule) {
    GameSettings::IsAllRelease = true;
    AddModule("A");
    scripts->files["Module/A/AMediator"] += "function AMediator.OnEnter() error('deliberate') end";
    // The children of the pop-up root stand in for `entered`, which stays at 0 here. Three turns
    // show that a module that failed once can build its view again and give it up again.
    const auto views = [] { return ViewMgr::Instance().GetCanvasRect(ROOT_POPUP).ChildCount(); };
    for (int i = 0; i < 3; ++i) {
        Do("Orvan.UtilLua.OpenFacade('A', false)");
        Await([&] { return views() > 0; });
        Facade::Close("A");
        Step();
        EXPECT_EQ(views(), 0);
    }
}

// The mediator's script is sound and the one it requires does not parse. The second turn shows
// that the failure is reported anew and not swallowed because the module was tried before.
TEST_F(ScriptViews, AFaultyModuleSaysSoAtEachOpening) {
    AddModule("A");
    scripts->files["Module/A/AView"] = "x = = 1";
    scripts->files["Module/A/AMediator"] = "require('Module/A/AView')";
    for (int i = 0; i < 2; ++i) {
        const std::size_t errors = OrvanProfiler::Errors().size();
        Do("Orvan.UtilLua.OpenFacade('A', false)");
        Await([&] { return OrvanProfiler::Errors().size() > errors; });
        // The count from before the opening is also the index of the first error that came after
        // it.
        EXPECT_THAT(OrvanProfiler::Errors()[errors], testing::HasSubstr("AView:1: unexpected symbol"));
    }
}

TEST_F(ScriptViews, AViewEndsAlsoWhenAScriptHasDestroyedThePool) {
    LuaMediator& a = AddModule("A");
    Open("A");
    // Gives a pooled part back, takes it out from under its parent, and then destroys 'Scene' at
    // once, before the view itself is cleared.
    Do(R"(local loader = views.A.loader
          local part = loader:LoadPoolObject('UI/Test/Pop.prefab', views.A.gameObject, {})
          loader:UnloadGO(part.gameObject)
          Orvan.UtilLua.SetParent(part.gameObject, nil)
          VexelEngine.Object.DestroyNow(VexelEngine.SceneObject.Find('Scene')))");
    a.Clear();
    Step();
    // The message proves that clearing did run into the destroyed object. DestroyMono must have
    // been called in spite of it, which the next line checks.
    EXPECT_THAT(mLog, testing::Contains(testing::HasSubstr("null object: SceneObject")));
    EXPECT_TRUE(Do<bool>("return views.A.ended"));
}

TEST_F(ScriptViews, ScriptsAttachTablesAndTakeTouches) {
    // BuildUI runs before `isInited` is set, and OnEnter and OnExit follow the object's active
    // state. The local named `table` hides Lua's own library within this chunk, so `table.concat`
    // has to wait for a later one. The two layers and the list of events are globals because the
    // later chunks need them.
    Do(R"(
        local U, events = Orvan.UtilLua, {}
        local function part()
            return {BuildUI = function(self) self.built = self.isInited == nil end,
                    OnEnter = function(self) self.shown = true end, OnExit = function(self) self.shown = false end}
        end
        local go = VexelEngine.SceneObject.New("part")
        go:SetActive(false)
        local table = part()
        assert(U.AddLuaComponent(go, table) == table and go.activeSelf)
        assert(table.built and table.isInited and table.shown)
        assert(table.gameObject == go and table.transform == go.transform and table._component.gameObject == go)
        go:SetActive(false)
        assert(not table.shown)

        local other = part()
        assert(U.AddComponent(go, other, "Orvan.LuaUIComponent") == other and other.loader and other.shown)
        assert(U.AddComponent(go, part(), Orvan.LuaComponent).gameObject == go)
        local plain = {}
        U.AddComponent(go, plain, "Orvan.Text")
        assert(plain._component == nil and plain.gameObject == go)

        -- The first layer of a priority stays.
        local function layer(name)
            return U.CreateTouchLayer(7, {OnTap = function(_, picked) events[#events + 1] = name return true end})
        end
        first, second, touched = layer("first"), layer("second"), events
        U.AddTouchLayer(first)
        U.AddTouchLayer(second))");
    TouchGesture tap;
    const auto touch = [&] { TouchMgr::Instance().Do(TouchEventType::Tap, tap); };
    touch(); // on nothing
    tap.pickedObject = SceneObject::Create("tower");
    touch();
    Do("Orvan.UtilLua.RemoveTouchLayer(second)");
    touch();
    // Three taps leave a single entry: the second layer shares priority 7 with the first and is
    // never called.
    EXPECT_EQ(Do<std::string>("return table.concat(touched, ' ')"), "first");
}

TEST_F(ScriptViews, ScriptsFillLists) {
    // Compared at the end with no call to LuaGC in between, so disposing, destroying and clearing
    // must release the callbacks themselves.
    const int references = Script::State::ReferenceCount();
    Do(R"(
        local Row, Lists = "UI/Test/Row.prefab", "UI/Test/Lists.prefab"
        local L = Orvan.ComLuaResLoader.New()
        L:LoadResources({Row, Lists}, function()
            local view, rows = {}, {}
            local go = Orvan.ComViewLoader.New(VexelEngine.SceneObject.New("x")):ClonePrefab(Lists)
            local loader = Orvan.ComViewLoader.New(go, view)
            loader:AddNames("loop_rect_mail", 13)
            loader:AddNames("zindle_scv_days", 16)
            loader:LoadWidget()
            local mail, days = view.loop_rect_mail_hash, view.zindle_scv_days_hash
            local content = go.transform:Find("loop_rect_mail/content")
            loader:SetLoopRect(mail, Row, function(cell) cell.name = "letter" end, function(cell, index)
                assert(cell.name == "letter")
                rows.last = index
                if index == 2 then error("this row is wrong") end
            end, content)
            loader:SetLoopRectCount(mail, 100)
            loader:SetLoopRectIndex(mail, 0)
            loader:SetZindleSCVController(days, Row, nil, function(cell, index, place) rows.day = index end)
            loader:SetZindleSCVCount(days, 7)
            loader:SetZindleSCVIndex(days, 3)
            loader:SetAdjustPosCall(days, function(cell, value) rows.value = value end, 1, 0.5)
            test = {rows = rows, loader = loader, go = go, resources = L}
        end))");
    // `test` is set in the last statement of the callback, so once it is there the whole set-up
    // has run without an error.
    Await([&] { return Do<bool>("return test ~= nil"); });
    Step(5);
    // The row function notes its index before it fails at 2, so a value of at least 4 means that
    // rows after the failing one were filled.
    EXPECT_GE(Do<int>("return test.rows.last"), 4) << "one row that fails does not stop the others";
    EXPECT_TRUE(Do<bool>("return test.rows.day ~= nil and test.rows.value ~= nil"));
    Do("Orvan.ViewTool.SetVerticalNormalizedPosition(test.go.transform:Find('zindle_scv_days').gameObject, "
       "0.5)");
    Do("test.loader:Dispose() VexelEngine.Object.Destroy(test.go) test.resources:Clear() test = nil");
    Step();
    EXPECT_EQ(Script::State::ReferenceCount(), references);
}

// A view with a thousand rows, driven by a finger from its opening to its end.
TEST_F(ScriptViews, AThousandRowsInAGrid) {
    // The script below repeats this number as 1000, and the last index as 999, so they have to be
    // changed together.
    constexpr int kRows = 1000;
    LuaMediator& module = AddModule("Mail");
    module.AddDependRes("UI/Test/Grid.prefab");
    std::string& script = scripts->files["Module/Mail/MailMediator"];
    // The later definitions replace BuildUI and OnEnter of the template. As the count is set in
    // OnEnter, each opening fills the grid again. The row's text is its index, which is how the
    // checks below tell rows apart.
    script = Replace(script, "UI/Test/Pop.prefab", "UI/Test/Grid.prefab") + R"(
        function view:BuildUI()
            self.loader:AddNames("grid_mails", 9)
            self.loader:LoadWidget()
            self.loader:SetGrid(self.grid_mails_hash, "UI/Test/Row.prefab", function(row) row.name = "mail" end,
                function(row, index) U.SetTextByGo(row, tostring(index)) end, 1)
            self.loader:SetGridCreateFinish(self.grid_mails_hash, function() self.isComplete = true end)
        end
        function view:OnEnter()
            self.entered = self.entered + 1
            self.loader:SetGridCount(self.grid_mails_hash, 1000, true)
        end)";
    const int references = Script::State::ReferenceCount();
    const std::size_t errors = OrvanProfiler::Errors().size();
    Open("Mail");

    const Transform* scroll = nullptr;
    // Returns an empty text if the rows are in order, and also refreshes `seen`, so it must be
    // called before `seen` is looked at. Rows without a text count as -1. The pool of 7 follows
    // from the sizes: 300 / 50 = 6 rows fill the view, and a seventh is needed when it stands
    // between two rows.
    const auto fault = [&] {
        scroll = &UtilGameObject::FindChild(module.LuaPanel->ViewGO.get(), "scroll")->GetTransform();
        ShownRows rows;
        for (const Text* row : scroll->GetSceneObject().GetComponentsInChildren<Text>(true))
            rows.Fill(&row->GetSceneObject(), row->text.empty() ? -1 : std::stoi(row->text));
        seen = rows.Seen(*scroll, {});
        return rows.Fault(*scroll, {.count = kRows, .pool = 7});
    };
    // Moves the finger by `way` in three equal parts, a frame each, and lifts it. The 200 frames
    // after that are 6.25 s, time for the list to come to rest before it is checked.
    const auto fling = [&](float way) {
        Input::Touch(0, {568, 320});
        Step();
        for (int i = 1; i <= 3; ++i) {
            Input::Touch(0, {568, 320 + way * static_cast<float>(i) / 3});
            Step();
        }
        Input::Lift(0);
        Step(200);
    };
    // The function that creates a row names it "mail", so finding one means that the grid has
    // begun to make rows but, as the check after closing shows, has not finished.
    Await([&] { return UtilGameObject::FindChild(module.LuaPanel->ViewGO.get(), "mail") != nullptr; });
    Step(2);
    Facade::Close("Mail"); // while the rows are made
    Step(5);
    EXPECT_TRUE(Do<bool>("return not views.Mail.isComplete"));
    Open("Mail");
    Step(15);
    EXPECT_TRUE(Do<bool>("return views.Mail.isComplete"));
    EXPECT_EQ(fault(), "");
    EXPECT_EQ(seen.front(), 0);

    fling(140);
    EXPECT_EQ(fault(), "");
    EXPECT_GT(seen.front(), 4);
    // No frame follows before the check, so SetGridIndex has to move the grid and refill its rows
    // within the call.
    Do("local mail = views.Mail mail.loader:SetGridIndex(mail.grid_mails_hash, 999)");
    EXPECT_EQ(fault(), "");
    EXPECT_EQ(seen.back(), 999);
    fling(-140);
    EXPECT_EQ(fault(), "");
    EXPECT_LT(seen.back(), 996);
    // Shrinks the grid from 1000 rows to 20 while it stands far down, then changes the cell height
    // and moves it. The extra list is put under the scroll's object so that it goes away with the
    // view.
    Do(R"(
        local loader, hash = views.Mail.loader, views.Mail.grid_mails_hash
        loader:AddCenterComp(hash, nil, 3)
        local grid = loader:GetComp(9, hash)
        grid.Count = 20
        grid:SetCellSize(400, 60)
        grid:MoveToIndex(3)
        assert(grid.Count == 20 and grid._cellHeight == 60)
        local list = VexelEngine.SceneObject.New("list")
        list.transform:SetParent(grid.transform.parent)
        Orvan.ViewTool.ReloadLuaChildWithPath(list, "UI/Test/Row.prefab", 2, nil, function(row, index)
            made = index
        end, nil, false))");
    Step(5);
    // Two children are asked for and indices start at 0, so the last one made is 1.
    EXPECT_EQ(Do<int>("return made"), 1);

    Facade::Close("Mail");
    module.Clear();
    Step();
    // Unlike the grid's own objects, the view's table is held by this global, so it is dropped
    // before the collection that the reference count depends on.
    Do("views = nil");
    scripts->mgr.LuaGC();
    Step();
    EXPECT_EQ(Script::State::ReferenceCount(), references);
    EXPECT_EQ(SceneObject::Find("mail"), nullptr);
    for (const char* path : {"UI/Test/Grid.prefab", "UI/Test/Row.prefab"})
        EXPECT_FALSE(AssetMgr::Instance().GetAssetByCache(path)) << path;
    EXPECT_EQ(OrvanProfiler::Errors().size(), errors);
}

// What scripts get wrong ends in an error that names the call, and changes nothing.
TEST_F(ScriptViews, WrongCallsAreScriptErrors) {
    AddModule("A");
    Open("A");
    // Globals, because each case below runs as a chunk of its own and could not see locals of this
    // one.
    Do("loader, view = views.A.loader, views.A U = Orvan.UtilLua go = VexelEngine.SceneObject.New('go')");
    // Each pair is a chunk and the whole message it must give. An unknown hash is shown as a
    // number, but one that came from GetHash is shown by its name.
    const std::pair<const char*, const char*> cases[] = {
        {"loader:SetTxt({}, {})",
         "invalid arguments to method: Orvan.ComViewLoader.SetTxt\n"
         "(Orvan.ComViewLoader, number, string) or (Orvan.ComViewLoader, number, number) expected, "
         "got (Orvan.ComViewLoader, table, table)"},
        {"loader:SetTxt(1, 'x')", "the view has no widget 1 of kind txt"},
        {"loader:SetTxt(U.GetHash('txt_typo'), 'x')", "the view has no widget txt_typo of kind txt"},
        {"loader:AddNames('txt_none', 1) loader:SetTxt(U.GetHash('txt_none'), 'x')",
         "the view has no widget txt_none of kind txt"},
        {"loader.SetTxt(view, 1, 'x')",
         "Orvan.ComViewLoader.SetTxt: argument 1: Orvan.ComViewLoader expected, got table"},
        {"loader:BindBtn('btn_none', print)", "the view has no widget btn_none of kind btn"},
        {"loader:AddNames('x', 99)", "there is no kind of widgets 99"},
        {"loader:GetPrefab('UI/None.prefab')", "the template UI/None.prefab is not loaded"},
        {"Orvan.ComViewLoader.New(nil)", "null object: SceneObject"},
        {"U.AddComponent(go, {}, 'Orvan.None')", "there is no component class Orvan.None"},
        {"U.AddPrefabByPath('UI/Test/Pop.prefab', -1)", "there is no layer -1"},
        {"U.AddPrefabByPath('UI/Test/Pop.prefab', 2)", "there is no layer 2"},
        {"U.AddTouchLayer({})",
         "Orvan.UtilLua.AddTouchLayer: argument 1: Orvan.TouchLayerLua expected, got table"},
        {"U.SetRadar(go, 1, 2, 3, 4, 5)", "null object: Radar"},
        {"Orvan.ViewTool.UpdateMaterial(nil, 'Gray', true)", "null object"},
    };
    // The cases share one script state and run in order, so what one of them registers, such as
    // `txt_none`, is still there for the next.
    for (const auto& [chunk, error] : cases)
        EXPECT_EQ(scripts->ErrorOf(chunk), error) << chunk;
}

} // namespace
} // namespace Orvan
