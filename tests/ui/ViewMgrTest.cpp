/*
 * Checks how ViewMgr stacks, covers, moves and closes views, and how UIDepth and the scalers keep
 * canvases in order. The views come from one template, but each has a module and a panel of its
 * own; Make() creates one without opening it, and Open() does both. Scripts are tables whose
 * functions ViewMgr calls while it is working, so a test can open or close views in the middle of
 * another change. Settings and the resolution are static, and the tests that change them put them
 * back at the end.
 */
#include "UiFixture.h"
#include "core/util/ConstLayer.h"
#include "core/util/UtilGameObject.h"
#include "engine/scene/SpriteRenderer.h"
#include "engine/ui/Image.h"
#include "ui/GameMediator.h"
#include "ui/ScreenAdapters.h"
#include "ui/UIDepth.h"
#include "ui/binder/ComViewLoader.h"

namespace Orvan {
namespace {

// A module that is ready at once and builds nothing, so that a test sees the work of ViewMgr
// alone.
class Module : public GameMediator {
    ORVAN_LOCAL_TYPE(Module, GameMediator, "Test.Module")

public:
    Module() { mModule = "Bag"; }
    bool IsFinishInit() const override { return true; }
    void OnEnter(const ValueList&) override {}
    void OnExit(const ValueList&) override {}

private:
    void InitNotification() override {}
    void InitUI() override {}
};

class ViewMgrTest : public UiFixture {
protected:
    void SetUp() override {
        UiFixture::SetUp();
        view = SceneObject::Create("BagView", &SceneObject::Create("templates")->GetTransform());
        // The template lies under an inactive parent, as a prefab would be out of the scene, so it
        // doesn't start by itself.
        view->GetTransform().Parent()->GetSceneObject().SetActive(false);
        loader.Add("UI/Bag.prefab", view);
    }

    struct View {
        Module* module = New<Module>();
        LuaPanel* panel = nullptr;
        bool IsShown() const { return panel->mCanvas->IsEnabled(); }
    };

    View Make(bool isWindow = false, const ScriptTable& table = MakeTable()) {
        View made;
        // Set before the view is added, so that the panel never exists with the wrong kind of
        // module.
        made.module->Config.IsWindow = isWindow;
        made.panel = views.AddLuaView("UI/Bag.prefab", table, *made.module);
        return made;
    }

    View Open(bool isWindow = false) {
        const View made = Make(isWindow);
        views.Open(*made.panel, *made.module);
        return made;
    }

    ViewMgr& views = ViewMgr::Instance();
    SceneObject* view = nullptr;
};

TEST_F(ViewMgrTest, LayersFillTheScreenAndFollowItsShape) {
    EXPECT_EQ(views.ScreenSize, (Vec2{1136, 640}));
    EXPECT_EQ(Layer(ROOT_TOP).GetComponent<Canvas>()->sortingOrder, 12000);
    EXPECT_EQ(Layer(ROOT_GUIDE).layer, ConstLayer::UI_GUIDE);
    EXPECT_EQ(views.Camera2DBack->cullingMask, ConstLayer::GetUIMask());
    EXPECT_TRUE(SceneObject::Find("UI_3D/3DUI"));

    views.Dispose();
    Screen::SetResolution(1280, 640, true);
    ViewMgr::Instance().Init();
    EXPECT_EQ(Layer(ROOT_POPUP).GetTransform().RectSize(), (Vec2{1280, 640})) << "keeps the height";
    // The loading layer scales the window by 1136 / 1280 = 0.8875, and 640 * 0.8875 gives 568. The
    // popup layer holds the height of 640 instead, until the tall window below, where that would
    // leave a width of just 568.
    EXPECT_EQ(Layer(ROOT_LOADING).GetTransform().RectSize(), (Vec2{1136, 568})) << "keeps the width";
    Screen::SetResolution(1136, 1280, true); // the window gets another shape
    Step();
    EXPECT_EQ(Layer(ROOT_POPUP).GetTransform().RectSize(), (Vec2{1136, 1280})) << "all is still seen";
    Screen::SetResolution(1136, 640, true);
}

TEST_F(ViewMgrTest, OnlyTheHighestFullScreenPopupIsSeen) {
    GameSettings::IsMoveUIAndUnVisible = true;
    const auto isAway = [](const View& one) {
        return one.panel->ViewRootGO->GetTransform().LocalPosition().x != 0;
    };
    const View a = Open(), b = Open(), c = Open(), window = Open(true);
    EXPECT_TRUE(isAway(a) && isAway(b) && !isAway(c));
    EXPECT_TRUE(!a.IsShown() && !b.IsShown() && c.IsShown() && window.IsShown());
    // All four views are open, but the window isn't among the three mediators: it covers nothing
    // and has no say in the camera's mask.
    EXPECT_EQ(views.GetOpenViewCount(ROOT_POPUP), 4);
    EXPECT_EQ(views.GetOpenMediatorCount(ROOT_POPUP), 3);
    EXPECT_EQ(views.Camera2DBack->cullingMask, ConstLayer::GetPopUpMask());

    views.Close(c.panel, *c.module);
    EXPECT_TRUE(isAway(a) && !isAway(b)) << "the one whose canvas shows comes back";
    EXPECT_TRUE(!a.IsShown() && b.IsShown());
    views.Close(b.panel, *b.module);
    views.Close(a.panel, *a.module);
    EXPECT_EQ(views.Camera2DBack->cullingMask, ConstLayer::GetMainMask()) << "windows don't count";
    GameSettings::IsMoveUIAndUnVisible = false;
}

TEST_F(ViewMgrTest, AViewMayCloseItselfOrOpenAnotherWhileItOpens) {
    GameSettings::IsMoveUIAndUnVisible = true;
    const auto isSeen = [](const View& one) {
        return one.IsShown() && one.panel->ViewRootGO->GetTransform().LocalPosition() == Vec3::Zero;
    };
    const View below = Open();
    const ScriptTable table = MakeTable();
    const View view = Make(false, table);
    // Set after Make(), since the function needs the finished view. The view closes itself while
    // Open() is still at work, and `below` must not stay covered by a view that is gone.
    table.Set("OnEnter", MakeFunction([&](const ValueList&) {
                  views.Close(view.panel, *view.module);
                  return Value();
              }));
    views.Open(*view.panel, *view.module);
    EXPECT_TRUE(isSeen(below));
    EXPECT_EQ(views.GetOpenViewCount(ROOT_POPUP), 1);

    View above;
    table.Set("OnEnter", MakeFunction([&](const ValueList&) {
                  above = Open();
                  return Value();
              }));
    views.Open(*view.panel, *view.module);
    EXPECT_TRUE(isSeen(above) && !isSeen(view) && !isSeen(below));

    // Here the view that comes to the front was open all along, so Open() has to respect the new
    // order and not the order of first opening.
    table.Set("OnEnter", MakeFunction([&](const ValueList&) { // one that is open already
                  below.module->Reparent();
                  views.Open(*below.panel, *below.module);
                  return Value();
              }));
    views.Close(view.panel, *view.module);
    views.Open(*view.panel, *view.module);
    EXPECT_TRUE(isSeen(below) && !isSeen(view) && !isSeen(above));
    GameSettings::IsMoveUIAndUnVisible = false;
}

TEST_F(ViewMgrTest, AViewMayCloseItselfOrOpenAnotherAsItIsUncovered) {
    const View below = Open();
    const ScriptTable table = MakeTable();
    const View view = Make(false, table), first = Open(), second = Open();
    views.Open(*view.panel, *view.module);
    views.Open(*second.panel, *second.module);
    View other;
    int calls = 0;
    table.Set("OnCanvas", MakeFunction([&](const ValueList& arguments) {
                  // Calls that report a covered canvas don't count, because the test stops before
                  // calls++ for them. A second uncovering would return here instead of opening yet
                  // another view.
                  if (!arguments.at(1).Get<bool>() || calls++ > 0) return Value();
                  other = Open();
                  return Value();
              }));
    views.Reparent(*view.module);
    EXPECT_EQ(calls, 1);
    EXPECT_TRUE(other.IsShown() && !view.IsShown() && !below.IsShown() && !first.IsShown());

    table.Set("OnCanvas", MakeFunction([&](const ValueList& arguments) {
                  if (arguments.at(1).Get<bool>()) views.Close(view.panel, *view.module);
                  return Value();
              }));
    views.Close(other.panel, *other.module);
    // Closing `other` uncovers the view, which then closes itself in the middle of the change.
    // Which of the three follows is left open, but it has to be exactly one.
    EXPECT_EQ(static_cast<int>(below.IsShown()) + first.IsShown() + second.IsShown(), 1);
}

TEST_F(ViewMgrTest, AnErrorInAViewLeavesNoOtherOnTheScreen) {
    const View below = Open();
    const ScriptFunction fail =
        MakeFunction([](const ValueList&) -> Value { throw std::runtime_error("a fault of the script"); });
    // Both functions throw, one when the canvas is switched and one when the exit begins. The
    // covering and uncovering of the other view has to be finished in spite of that.
    const View view = Make(false, MakeTable({{"OnCanvas", fail}, {"OnBeginExit", fail}}));
    views.Open(*view.panel, *view.module);
    EXPECT_TRUE(view.IsShown() && !below.IsShown());
    views.Close(view.panel, *view.module);
    EXPECT_TRUE(!view.panel->ViewRootGO->ActiveInHierarchy() && below.IsShown());
}

TEST_F(ViewMgrTest, AViewMayCloseAnotherAsItCloses) {
    GameSettings::IsMoveUIAndUnVisible = true;
    const View below = Open(), other = Open();
    // Closes the view that is next in line to be uncovered, so the choice must pass over it and
    // fall on `below`.
    const ScriptTable table = MakeTable({{"OnExit", MakeFunction([&](const ValueList&) {
                                              views.Close(other.panel, *other.module);
                                              return Value();
                                          })}});
    const View view = Make(false, table);
    view.panel->isRelease = false; // it is moved out of sight
    views.Open(*view.panel, *view.module);
    views.Close(view.panel, *view.module);
    EXPECT_TRUE(below.IsShown() && !view.IsShown());
    GameSettings::IsMoveUIAndUnVisible = false;
}

// Scripts may switch the setting while a view is hidden.
TEST_F(ViewMgrTest, AViewComesBackAsItWasHidden) {
    for (const bool isMoved : {false, true}) {
        GameSettings::IsMoveUIAndUnVisible = isMoved;
        const View view = Open();
        view.panel->isRelease = false;
        Lines calls;
        const ScriptTable part = MakeTable(), inner = MakeTable({{"OnEnter", Noting(calls, "enter")}});
        SceneObject& shown = *view.panel->ViewGO;
        const auto addPart = [](const ScriptTable& owner, SceneObject& place, const ScriptTable& added) {
            owner.Get("loader").AsShared<ComViewLoader>()->parts.AddUIComponent(place, added);
        };
        addPart(view.panel->LuaModule(), shown, part);
        // The inner part hangs on the first one, whose table gets its loader by being added, so
        // the two calls can't change places.
        addPart(part, *SceneObject::Create("inner", &shown.GetTransform()), inner);
        views.Close(view.panel, *view.module);
        // The view was hidden by one method and is now hidden again under the other setting.
        // Opening has to undo the first: the object is active and back at zero, and the inner part
        // has entered twice, once when added and once now.
        GameSettings::IsMoveUIAndUnVisible = !isMoved;
        view.panel->SetVisible(false); // once more
        views.Open(*view.panel, *view.module);
        EXPECT_TRUE(view.IsShown() && view.panel->ViewRootGO->ActiveInHierarchy());
        EXPECT_EQ(view.panel->ViewRootGO->GetTransform().LocalPosition(), Vec3::Zero);
        EXPECT_THAT(calls, ElementsAre("enter", "enter"));
        views.Close(view.panel, *view.module);
    }
    GameSettings::IsMoveUIAndUnVisible = false;
}

TEST_F(ViewMgrTest, EachTableOnAHiddenObjectGetsItsOwnComponent) {
    // Two tables go onto one object before either component has started. A search by type alone
    // would give both the same component, and the second table would take the place of the first.
    const ScriptTable tables[] = {MakeTable(), MakeTable()};
    for (const ScriptTable& table : tables)
        LuaComponent::Attach(*view, table, LuaComponent::StaticType());
    view->GetTransform().Parent()->GetSceneObject().SetActive(true);
    for (const ScriptTable& table : tables) {
        EXPECT_EQ(table.Get("_component").AsObject<LuaComponent>()->LuaModule(), table);
        EXPECT_EQ(table.Get("isInited"), Value(true));
    }
}

TEST_F(ViewMgrTest, AViewThatIsBuiltLaterStaysCovered) {
    GameSettings::UIIsUseVexel = false;
    const View below = Open(), above = Open();
    // Without this setting the views are ready some frames later. The lower one is finished when
    // it is covered already, and must not come up over the other.
    Step(4);
    EXPECT_TRUE(!below.IsShown() && above.IsShown());
    views.Close(above.panel, *above.module);
    EXPECT_TRUE(below.IsShown());
    GameSettings::UIIsUseVexel = true;
}

TEST_F(ViewMgrTest, AFullBandIsPackedAnew) {
    const View open[] = {Open(), Open(), Open()};
    const auto add = [&] { return views.AddUICanvas(*SceneObject::Create("hud"), ROOT_POPUP)->sortingOrder; };
    // Three views and 996 canvases make 999, and the thousandth gets 8000. The next one finds the
    // band full, so the orders are given out anew from the bottom: the third view lies at 6015,
    // its effect at 6019, and the new canvas clear of both at 6020.
    for (int i = 4; i < 1000; ++i)
        add();
    EXPECT_EQ(add(), 8000);
    auto* depth = UtilGameObject::AddComponetIfNone<UIDepth>(
        SceneObject::Create("effect", &open[2].panel->ViewGO->GetTransform()));
    depth->isDynamicCalcOrder = true;
    depth->order = 3;
    Step();
    EXPECT_EQ(add(), 6020);
    EXPECT_EQ(open[2].panel->mCanvas->sortingOrder, 6015);
    EXPECT_EQ(depth->GetComponent<Canvas>()->sortingOrder, 6019);
    EXPECT_EQ(add(), 6022);
}

TEST_F(ViewMgrTest, ClearingAModuleEndsItsViews) {
    const View one = Open();
    // A reference that turns empty when its object is destroyed, so it can be asked after the view
    // has ended.
    const Ref<SceneObject> shown = one.panel->ViewGO;
    views.Close(one.panel, *one.module);
    views.Clear(*one.module);
    Step(2);
    EXPECT_FALSE(shown);
    EXPECT_FALSE(one.module->LuaPanel);
    EXPECT_FALSE(LuaPanel::TryFindPanel("Bag"));
}

TEST_F(ViewMgrTest, SwitchingIsHeldUntilEveryHoldIsGivenBack) {
    views.SetCullingMask(false);
    views.SetCullingMask(false);
    EXPECT_EQ(views.Camera2DBack->cullingMask, ConstLayer::GetUIMask());
    // One of two holds is given back, so opening a view still leaves the mask alone. After the
    // second the next opening switches it, and giving back a third is an error.
    views.SetCullingMask(true);
    Open();
    EXPECT_EQ(views.Camera2DBack->cullingMask, ConstLayer::GetUIMask());
    views.SetCullingMask(true);
    Open();
    EXPECT_EQ(views.Camera2DBack->cullingMask, ConstLayer::GetPopUpMask());
    log.clear();
    views.SetCullingMask(true);
    EXPECT_THAT(log, ElementsAre(testing::HasSubstr("error mask count")));
}

TEST_F(ViewMgrTest, ATemplateShownByItsIdCanBeCalledOff) {
    loader.isSlow = true;
    const Ref<Resource> asset = loader.Load("UI/Bag.prefab");
    const std::uint64_t kept = views.AddPrefabByPath("UI/Bag.prefab", ROOT_TOP);
    const std::uint64_t ended = views.AddPrefabByPath("UI/Bag.prefab", ROOT_TOP);
    // Called off before its template has arrived. The arrival must then neither make an object nor
    // keep a count on the asset, so the child and the count of 1 below belong to `kept`.
    views.DestroyPrefabByAudoID(ended);
    loader.Arrive();
    loader.Arrive();
    EXPECT_EQ(Layer(ROOT_TOP).GetTransform().ChildCount(), 1);
    EXPECT_EQ(asset->mRefCount, 1);
    views.DestroyPrefabByAudoID(kept);
    // The id is used up by the first call; a second must not lower the count again.
    views.DestroyPrefabByAudoID(kept);
    Step();
    EXPECT_EQ(Layer(ROOT_TOP).GetTransform().ChildCount(), 0);
    EXPECT_EQ(asset->mRefCount, 0);
}

TEST_F(ViewMgrTest, ADepthComponentGivesItsCanvasBack) {
    SceneObject& layer = Layer(ROOT_TOP);
    auto* own = Add<Canvas>(layer, "own");
    own->sortingOrder = 12;
    auto* image = Add<Image>(layer, "image");
    // The first object has a canvas of its own, the second gets one from UIDepth. Once the
    // component is gone, the first has its order of 12 back and the second has no canvas left.
    for (Component* part : {static_cast<Component*>(own), static_cast<Component*>(image)}) {
        auto* depth = part->AddComponent<UIDepth>();
        depth->order = 30;
        depth->ResetOrder(true);
        Step();
        EXPECT_EQ(part->GetComponent<Canvas>()->sortingOrder, 30);
        depth->SetGuideOrder(30000);
        EXPECT_FALSE(depth->IsDynamicCalcOrder());
        EXPECT_EQ(part->GetComponent<Canvas>()->sortingOrder, 30000);
        depth->TotalRefresh();
        EngineObject::Destroy(depth);
        Step();
    }
    EXPECT_EQ(own->sortingOrder, 12);
    EXPECT_FALSE(image->GetComponent<Canvas>());
}

TEST_F(ViewMgrTest, PartsFollowTheOrderOfTheirPanelHoweverOftenItIsSwitched) {
    auto* panel = Add<Image>(Layer(ROOT_TOP), "panel")->AddComponent<UIDepth>();
    auto* part = Add<Image>(panel->GetSceneObject(), "part")->AddComponent<UIDepth>();
    part->isDynamicCalcOrder = true;
    const Renderer* effect = part->AddComponent<SpriteRenderer>();
    Step();
    // Switching off and on has to reach the parts without waiting for a frame, so no Step() comes
    // before the check.
    panel->SetEnabled(false);
    panel->SetEnabled(true);
    EXPECT_EQ(effect->sortingOrder, 1) << "at once";
    panel->SetEnable(true); // as scripts do it
    EXPECT_EQ(effect->sortingOrder, 1);
    panel->order = 50;
    UIDepthMgr::Instance().ResetOrder();
    EXPECT_EQ(part->GetComponent<Canvas>()->sortingOrder, 51);
    // A part that is switched off keeps out of its panel's renumbering, so the 70 written by hand
    // must survive.
    part->SetEnabled(false);
    part->GetComponent<Canvas>()->sortingOrder = 70;
    panel->SetEnabled(false);
    panel->SetEnabled(true);
    EXPECT_EQ(part->GetComponent<Canvas>()->sortingOrder, 70) << "it is switched off";
}

TEST_F(ViewMgrTest, AnAdaptedCanvasStaysWholeWhenTheWindowChangesItsShape) {
    auto* canvas = Add<Canvas>(Layer(ROOT_TOP), "canvas");
    auto* scaler = canvas->AddComponent<CanvasScaler>();
    canvas->AddComponent<CanvasAutoScaler>();
    // A match of 0 holds the width and 1 holds the height. At 1500x640 the window is wider in
    // shape than 1136x640, so the height decides; at 600x640 it is narrower, so the width does.
    for (const auto& [width, match] : {std::pair(1136, 0), {1500, 1}, {600, 0}}) {
        Screen::SetResolution(width, 640, false);
        Step();
        EXPECT_EQ(scaler->match, match) << width;
    }
    Screen::SetResolution(1136, 640, true);
}

} // namespace
} // namespace Orvan
