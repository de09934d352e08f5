/*
 * Checks the way of a touch from the finger to its handlers, and the controls that are dragged.
 * TouchMgr passes a gesture through numbered layers until a handler takes it; tests either make
 * real touches with Input and Step() or hand a gesture straight to Do(). Handlers and listeners
 * write into `told`, and Told() empties it, so an expectation covers what happened since the last
 * one. The later tests cover the touch effect, script components, and the panels and list items
 * that follow a finger.
 */
#include "UiFixture.h"
#include "core/modules/Facade.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "ui/controls/DragItem.h"
#include "ui/touch/GlobalUITouchMgr.h"
#include "ui/touch/TouchLayerLua.h"

namespace Orvan {
namespace {

class TouchMgrTest : public UiFixture {
protected:
    void SetUp() override {
        UiFixture::SetUp();
        SceneRoot::Instance().AddComp<TouchGestures>(RootTag::Event);
        touches.Init();
        // Listens under the number 9. The tests see an entry here when layer 9 takes a gesture,
        // but none when layer 5 does. The number in the text is the type of the gesture.
        Facade::Channel(NotifyTouch).AddListener<int>(9, [this](std::int32_t, int type) {
            Note("taken " + ToText(type));
        });
    }

    void Note(const std::string& line) { told.push_back(line); }

    // The name is written down whether or not the gesture is taken, so the entries show the order
    // in which the layers were asked.
    EventCall Handler(const std::string& name, bool takes) {
        return [this, name, takes](const TouchGesture&) {
            Note(name);
            return takes;
        };
    }

    Lines Told() { return std::exchange(told, {}); }

    TouchMgr& touches = TouchMgr::Instance();
    Lines told;
};

TEST_F(TouchMgrTest, TheFirstLayerThatTakesAGestureEndsIt) {
    touches.AddEvent(10, TouchEventType::TouchStart, Handler("10", true));
    touches.AddEvent(9, TouchEventType::TouchStart, Handler("9", true));
    touches.AddEvent(8, TouchEventType::TouchStart, Handler("8", false));
    Input::Touch(0, {1, 1});
    Step();
    // Layers are asked from the lowest number up, not in the order they were added: 8 declines, 9
    // takes the gesture, and 10 is never asked.
    EXPECT_THAT(Told(), ElementsAre("8", "9", "taken 2"));
    touches.AddLayer(std::make_shared<LayerInfo>(9)); // ignored
    touches.RemoveEvent(8, TouchEventType::TouchStart, nullptr);
    touches.Do(TouchEventType::TouchStart, {});
    EXPECT_THAT(Told(), ElementsAre("9", "taken 2"));
    TouchMgr::SetTouchEnabled(false);
    touches.GuideEvent(TouchEventType::TouchStart, {});
    EXPECT_THAT(Told(), IsEmpty());
    // The switch is static, so leaving it off would silence the touches of later tests.
    TouchMgr::SetTouchEnabled(true);
}

TEST_F(TouchMgrTest, LayersMayChangeAndFailInAHandler) {
    // Changes the layers in the middle of a pass. The handler removes its own layer while it is
    // running, layer 2 must not be asked any more, and layer 3 is reached although it was added
    // only now.
    touches.AddEvent(1, TouchEventType::Tap, [this](const TouchGesture&) {
        touches.RemoveLayer(1);
        touches.RemoveLayer(2);
        touches.AddEvent(3, TouchEventType::Tap, Handler("3", false));
        return false;
    });
    touches.AddEvent(2, TouchEventType::Tap, Handler("2", true));
    touches.AddEvent(4, TouchEventType::Tap, [](const TouchGesture&) -> bool { throw Error("broken"); });
    touches.AddEvent(5, TouchEventType::Tap, Handler("5", true));
    touches.Do(TouchEventType::Tap, {});
    // The error in layer 4 is logged and ends the pass, so layer 5 isn't asked until layer 4 has
    // been removed.
    EXPECT_THAT(Told(), ElementsAre("3"));
    EXPECT_THAT(log, testing::Contains(testing::HasSubstr("broken")));
    touches.RemoveLayer(4);
    touches.Do(TouchEventType::Tap, {});
    EXPECT_THAT(Told(), ElementsAre("3", "5"));
}

TEST_F(TouchMgrTest, ScriptsHandleTouchesOnObjects) {
    Lines calls;
    const ScriptTable module = MakeTable({{"Drag", MakeFunction([&](const ValueList& arguments) {
                                               calls.push_back(ToText(arguments.at(2).Get<Vec3>()));
                                               return Value(true);
                                           })}});
    const TouchLayerLua layer(9, module);
    touches.AddLayer(layer.Layer());
    TouchGesture gesture;
    gesture.position = {3, 4};
    touches.Do(TouchEventType::Drag, gesture);
    // The script's function wants a picked object. Without one it isn't called, and the gesture
    // doesn't count as taken either.
    EXPECT_THAT(calls, IsEmpty()) << "on empty ground";
    gesture.pickedObject = SceneObject::Create("tower");
    touches.Do(TouchEventType::Drag, gesture);
    touches.Do(TouchEventType::DragBegin, gesture); // the module has no such function
    EXPECT_THAT(calls, ElementsAre("(3.0, 4.0, 0.0)"));
    EXPECT_THAT(Told(), ElementsAre("taken 6"));
}

TEST_F(TouchMgrTest, ALiftedFingerShowsAShortEffect) {
    loader.Add(GlobalUITouchItem::MainAsset, SceneObject::Create("dianji"));
    GlobalUITouchMgr::Instance().Init();
    Step(2);
    Tap({10, 20});
    const SceneObject* root = SceneObject::Find("GlobalUITouchMgr");
    ASSERT_EQ(root->GetTransform().ChildCount(), 1);
    const Transform* effect = root->GetTransform().Child(0);
    const Vec2 place = UICamera::Instance().WorldToScreenPoint(effect->Position()).ToVec2();
    EXPECT_NEAR(place.x, 10, 0.1f);
    EXPECT_NEAR(place.y, 20, 0.1f);
    EXPECT_TRUE(effect->GetSceneObject().ActiveInHierarchy());
    // Eleven frames are 11/32, about 0.34 seconds, which is enough for the effect to end. It is
    // switched off and kept, so the second tap uses the same child.
    Step(11);
    EXPECT_FALSE(effect->GetSceneObject().ActiveInHierarchy());
    Tap({30, 20});
    EXPECT_EQ(root->GetTransform().ChildCount(), 1) << "taken again";
    GlobalUITouchMgr::Instance().Clear();
}

TEST_F(TouchMgrTest, AScriptHearsOfFramesOnlyWhileItsPartIsShown) {
    Lines calls;
    SceneObject* part = SceneObject::Create("part");
    bool isHiding = false;
    // The first time the part stays shown and gets its frames. The second time it hides itself
    // while entering, and the exit throws as well; neither may leave the part listed for frames.
    const auto enter = [&](const ValueList&) {
        if (isHiding) part->SetActive(false);
        return Value();
    };
    const auto leave = [](const ValueList&) -> Value { throw std::runtime_error("a fault of the script"); };
    const ScriptTable table = MakeTable({{"OnEnter", MakeFunction(enter)},
                                         {"OnExit", MakeFunction(leave)},
                                         {"Update", Noting(calls, "frame")}});
    LuaComponent::Attach(*part, table, DragLuaComponent::StaticType());
    Step(3);
    EXPECT_THAT(std::exchange(calls, {}), testing::Not(IsEmpty()));
    part->SetActive(false);
    isHiding = true;
    part->SetActive(true);
    Step(3);
    EXPECT_THAT(calls, IsEmpty());
}

TEST_F(TouchMgrTest, APanelFollowsTheFingerWhereverThatTouchesIt) {
    auto* panel = Add<DragUI>(Layer(ROOT_TOP), "panel", {300, 200});
    panel->AddComponent<Image>();
    Add<ButtonEx>(panel->GetSceneObject(), "button", {100, 50}, {0, 50})->AddComponent<Image>();
    Add<Slider>(panel->GetSceneObject(), "slider", {100, 50}, {0, -50})->AddComponent<Image>();
    for (const float height : {50.0f, 0.0f, -50.0f}) {
        const Vec3 before = panel->GetTransform().LocalPosition();
        // Touches the button, the bare panel and the slider in turn, which lie 50 above, at and 50
        // below the panel's middle. The panel rises by 30 per round, so the third finger starts at
        // 320 + 60 - 50 = 330, right on the slider.
        const Vec2 finger = kMiddle + before.ToVec2() + Vec2{0, height};
        for (const float way : {0.0f, 20.0f, 30.0f}) {
            Input::Touch(0, finger + Vec2{0, way});
            Step();
        }
        Input::Lift(0);
        Step();
        EXPECT_EQ(panel->GetTransform().LocalPosition(), before + (Vec3{0, 30, 0})) << height;
    }
}

TEST_F(TouchMgrTest, AnItemIsPulledOutOfItsList) {
    auto* item = Add<DragItem>(Layer(ROOT_TOP), "item");
    item->AddComponent<Image>();
    const Vec3 place{30, 10, 0};
    item->GetTransform().SetLocalPosition(place);
    item->onDrag += [this](PointerData&) { Note("drag"); };
    item->onDragOutAtFirst += [this](PointerData&) { Note("out first"); };
    item->onDragOut += [this](PointerData&) { Note("out"); };
    Input::Touch(0, kMiddle);
    Step();
    // Heights are measured from the item's place. At 60 it follows the finger, at -20 it doesn't
    // go below its place, and above 60 it counts as pulled out and goes home: 61 gives the last
    // drag and the first way out, 80 a plain one.
    for (const float height : {60.0f, -20.0f, 61.0f, 80.0f}) {
        Input::Touch(0, kMiddle + Vec2{0, place.y + height});
        Step();
        const float expected = height == 60 ? 60 : 0;
        EXPECT_NEAR(item->GetTransform().LocalPosition().x, place.x, 0.01f);
        EXPECT_NEAR(item->GetTransform().LocalPosition().y, place.y + expected, 0.01f);
    }
    Input::Lift(0);
    Step();
    EXPECT_THAT(Told(), ElementsAre("drag", "drag", "drag", "out first", "out"));
    EXPECT_EQ(item->GetTransform().LocalPosition(), place);

    const auto drag = [](float height) {
        Input::Touch(0, kMiddle);
        Step();
        Input::Touch(0, kMiddle + Vec2{0, height});
        Step();
        Input::Lift(0);
        Step();
    };
    // What a listener of onDragEnd may do with the item, and where the item must be afterwards. A
    // place chosen by the listener stays, a new parent without a chosen place puts the item in its
    // middle, and a listener that throws sends it home.
    struct {
        const char* what;
        std::function<void(Transform& item, Transform& slot)> drop;
        Vec3 expected;
    } drops[] = {
        {"put into a slot", [](auto& at, auto& slot) { at.SetParent(&slot); }, Vec3::Zero},
        {"without its place", [](auto& at, auto& slot) { at.SetParent(&slot, false); }, Vec3::Zero},
        {"put somewhere there",
         [](auto& at, auto& slot) {
             at.SetParent(&slot);
             at.SetLocalPosition({5, 6, 0});
         },
         {5, 6, 0}},
        {"put somewhere else",
         [](auto& at, auto&) {
             at.SetLocalPosition({7, 8, 0});
         },
         {7, 8, 0}},
        {"put near the finger",
         [](auto& at, auto&) {
             at.SetLocalPosition({30, 50.2f, 0});
         },
         {30, 50.2f, 0}},
        {"put near the finger there",
         [](auto& at, auto& slot) {
             at.SetParent(&slot);
             // Taking the new parent keeps the item where it is seen: from (30, 50) in the layer
             // to (30 - 200, 50 - 100) = (-170, -50) in the slot. A shift of 0.2 is enough to
             // count as a chosen place.
             at.SetLocalPosition(at.LocalPosition() + Vec3{0.2f, 0, 0});
         },
         {-169.8f, -50, 0}},
        {"lost by a fault", [](auto&, auto&) { throw std::runtime_error("a fault of the script"); }, place},
    };
    Transform& at = item->GetTransform();
    Transform& slot = Add<Image>(Layer(ROOT_TOP), "slot", {10, 10}, {200, 100})->GetTransform();
    for (const auto& [what, drop, expected] : drops) {
        const PointerEvent::Item listener = [&](PointerData&) { drop(at, slot); };
        item->onDragEnd += listener;
        drag(50);
        EXPECT_LT(Vec3::Distance(at.LocalPosition(), expected), 0.001f) << what;
        item->onDragEnd -= listener;
        at.SetParent(&Layer(ROOT_TOP).GetTransform(), false);
        at.SetLocalPosition(place);
    }
    Told();

    // Another finger on it counts for nothing.
    Input::Touch(0, kMiddle);
    Step();
    Input::Touch(0, kMiddle + Vec2{0, 50});
    Step();
    const Vec3 pulled = at.LocalPosition();
    // The item's middle is at 50 now and it is 50 high, so this second finger does land on it.
    Input::Touch(1, kMiddle + Vec2{0, 45});
    Step();
    Input::Touch(1, kMiddle + Vec2{0, 25});
    Step();
    Input::Lift(1);
    Step();
    EXPECT_EQ(at.LocalPosition(), pulled);
    Input::Touch(0, kMiddle + Vec2{0, 80});
    Step();
    Input::Lift(0);
    Step();
    EXPECT_EQ(at.LocalPosition(), place);
    EXPECT_THAT(Told(), ElementsAre("drag", "drag", "out first"));

    int ends = 0;
    item->onDragEnd += [&](PointerData&) { ++ends; };
    Input::Touch(0, kMiddle);
    Step();
    Input::Touch(0, kMiddle + Vec2{0, 50});
    Step();
    // Losing the focus breaks the drag off and sends the item home. The finger is still down, but
    // its further way must neither move the item nor end a drag.
    for (const bool isFocused : {false, true}) {
        EngineLoop::Focus(isFocused);
        EXPECT_EQ(at.LocalPosition(), place);
    }
    Input::Touch(0, kMiddle + Vec2{0, 55}); // the finger is still there
    Step();
    Input::Lift(0);
    Step();
    EXPECT_EQ(at.LocalPosition(), place);
    EXPECT_EQ(ends, 0) << "the window's focus was lost during the drag";
    item->onDrag += [&](PointerData&) { item->GetSceneObject().SetActive(false); };
    drag(40);
    EXPECT_EQ(item->GetTransform().LocalPosition(), place);

    // Hides the item inside its own begin, so the drag is over before OnBeginDrag() returns. The
    // end that follows must not reach the listeners, though the item is active again.
    item->onDragBegin += [&](PointerData&) { item->GetSceneObject().SetActive(false); };
    item->GetSceneObject().SetActive(true);
    item->OnBeginDrag(*New<PointerData>());
    item->GetSceneObject().SetActive(true);
    item->OnEndDrag(*New<PointerData>());
    EXPECT_EQ(ends, 0) << "that drag was over";
}

} // namespace
} // namespace Orvan
