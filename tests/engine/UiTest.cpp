/*
 * Feeds touches, mouse moves and typed keys into Input, steps the loop and compares what handlers,
 * controls, layout, hit test and built meshes report. The Ui fixture gives an 800 by 400 screen
 * and a canvas of 400 by 200 units around its middle, so the canvas point (x, y) lies at the pixel
 * (400 + 2x, 200 + 2y); most expected places come from that. Input takes effect when a frame runs,
 * which is why the helpers step after their changes. Gestures extends the same fixture to log what
 * TouchGestures reports.
 */
#include <gmock/gmock.h>

#include "engine/EngineLoop.h"
#include "engine/device/Device.h"
#include "engine/device/Input.h"
#include "engine/device/Screen.h"
#include "engine/device/TouchGestures.h"
#include "engine/scene/Camera.h"
#include "engine/scene/Collider.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/UiScene.h"
#include "engine/ui/UiSpace.h"

namespace Orvan {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using Texts = std::vector<std::string>;

// Writes down all that it is told.
class Listener : public UIBehaviour,
                 public IHoverHandler,
                 public IPressHandler,
                 public IClickHandler,
                 public IDragHandler {
    ORVAN_LOCAL_TYPE(Listener, UIBehaviour, "Test.Listener")

public:
    // Has to be set before the first event, as the handlers write through it unchecked.
    Texts* log = nullptr;

    void OnPointerEnter(PointerData&) override { log->push_back("enter"); }
    void OnPointerExit(PointerData&) override { log->push_back("exit"); }
    void OnPointerDown(PointerData&) override { log->push_back("down"); }
    void OnPointerUp(PointerData&) override { log->push_back("up"); }
    void OnPointerClick(PointerData&) override { log->push_back("click"); }
    void OnBeginDrag(PointerData&) override { log->push_back("begin drag"); }
    void OnDrag(PointerData&) override { log->push_back("drag"); }
    void OnEndDrag(PointerData&) override { log->push_back("end drag"); }
};

// Takes presses and clicks but neither hovering nor dragging, so those events have to find a
// handler on an object further up.
class Pressed : public UIBehaviour, public IPressHandler, public IClickHandler {
    ORVAN_LOCAL_TYPE(Pressed, UIBehaviour, "Test.Pressed")

public:
    Texts* log = nullptr;
    void OnPointerDown(PointerData&) override { log->push_back("down"); }
    void OnPointerUp(PointerData&) override { log->push_back("up"); }
    void OnPointerClick(PointerData&) override { log->push_back("click"); }
};

// A canvas that fills the view of a camera, at a scale of 2 pixels a unit.
class Ui : public testing::Test {
protected:
    void SetUp() override {
        EngineLoop::Reset();
        Screen::SetResolution(800, 400, true);
        SceneObject::Create("EventSystem")->AddComponent<EventSystem>();
        camera = SceneObject::Create("camera")->AddComponent<Camera>();
        camera->orthographic = true;
        camera->orthographicSize = 10;
        canvas = AddCanvas("canvas", 0);
        EngineLoop::Step(0.1f);
    }

    void TearDown() override {
        EngineLoop::Reset();
        // The resolution is shared state that the tests change, so it is put back to one fixed
        // size.
        Screen::SetResolution(1136, 640, true);
    }

    Canvas* AddCanvas(const std::string& name, int order) {
        SceneObject* object = SceneObject::Create(name);
        auto* made = object->AddComponent<Canvas>();
        made->mode = CanvasMode::Camera;
        made->camera = camera;
        made->sortingOrder = order;
        object->AddComponent<CanvasScaler>()->referenceResolution = {400, 200};
        object->AddComponent<UiRaycaster>();
        // Gives the canvas its size at once. Some tests ask for hits on a new canvas before a
        // frame has run.
        made->Fit();
        return made;
    }

    // In the middle of its parent, moved by `place`.
    template <class T>
    static T* Add(const Component& parent, const std::string& name, Vec2 size, Vec2 place = {}) {
        SceneObject* object = SceneObject::Create(name, &parent.GetTransform());
        // Later code calls AddRect() again on the same transform to reach this rectangle and
        // change it.
        RectPlacement& rect = object->GetTransform().AddRect();
        rect.sizeDelta = size;
        rect.anchoredPosition = place;
        return object->AddComponent<T>();
    }

    static void Step(int frames = 1) {
        // A power of two keeps the sum of the frame times exact; 32 steps are one second.
        for (int i = 0; i < frames; ++i)
            EngineLoop::Step(1.0f / 32);
    }

    // Touch and lift are both handed in before a frame runs, as with a very quick finger. The
    // second step leaves room for the events that don't fit into the first.
    static void Tap(Vec2 place) {
        Input::Touch(0, place);
        Input::Lift(0);
        Step(2);
    }

    // Gives the touch, the movement and the lift a frame each, unlike Tap.
    static void Drag(Vec2 from, Vec2 to) {
        Input::Touch(0, from);
        Step();
        Input::Touch(0, to);
        Step();
        Input::Lift(0);
        Step();
    }

    // Names the topmost graphic that would take a touch at this pixel; it looks at the scene as it
    // stands, without a step.
    static std::string At(Vec2 screen) {
        const Graphic* found = UiScene::At(screen);
        return found ? found->GetSceneObject().name : "nothing";
    }

    Camera* camera;
    Canvas* canvas;
};

TEST_F(Ui, ACanvasFillsTheScreenInUnitsOfItsDesign) {
    EXPECT_EQ(canvas->GetTransform().RectSize(), (Vec2{400, 200}));
    // Corner 0 is the lower left one and corner 2 the upper right one, so these two span the whole
    // screen.
    const auto corners = UiSpace::Corners(canvas->GetTransform());
    const Vec2 low = UiSpace::ToScreen(corners[0], camera), high = UiSpace::ToScreen(corners[2], camera);
    EXPECT_NEAR(low.x, 0, 0.01f);
    EXPECT_NEAR(low.y, 0, 0.01f);
    EXPECT_NEAR(high.x, 800, 0.01f);
    EXPECT_NEAR(high.y, 400, 0.01f);

    Screen::SetResolution(1600, 400, true); // twice as wide: the width is kept, or the height
    Step();
    // By default the width of 400 units is kept: 1600 / 400 is 4 pixels a unit, which leaves 400 /
    // 4 = 100 units of height.
    EXPECT_NEAR(canvas->GetTransform().RectSize().y, 100, 0.01f);
    canvas->GetComponent<CanvasScaler>()->match = 1;
    Step();
    // With match at 1 the height of 200 units is kept instead, at 2 pixels a unit, so the width
    // becomes 1600 / 2 = 800.
    EXPECT_NEAR(canvas->GetTransform().RectSize().x, 800, 0.01f);
}

TEST_F(Ui, AFingerIsToldInItsOrder) {
    Texts log;
    Add<Image>(*canvas, "button", {100, 50})->AddComponent<Listener>()->log = &log;
    Tap({400, 200});
    EXPECT_THAT(std::exchange(log, {}), ElementsAre("enter", "down", "up", "click", "exit"));

    Input::Touch(0, {400, 200});
    Step();
    Input::Touch(0, {405, 200}); // not far enough
    Step();
    // At 40 pixels from the press the drag begins. The listener handles both the press and the
    // drag, so it keeps its click, which comes between "up" and "end drag".
    Input::Touch(0, {440, 200});
    Step();
    Input::Lift(0);
    Step();
    EXPECT_THAT(std::exchange(log, {}),
                ElementsAre("enter", "down", "begin drag", "drag", "up", "click", "end drag", "exit"));
}

TEST_F(Ui, WhoeverStartsADragAroundAButtonTakesItsClick) {
    Texts button, list;
    Image* area = Add<Image>(*canvas, "list", {300, 150});
    area->AddComponent<Listener>()->log = &list;
    Add<Image>(*area, "button", {50, 50})->AddComponent<Pressed>()->log = &button;
    // The press goes to the button, but only the list around it handles drags. Once the list
    // begins one, the button hears "up" without "click". The list also gets "enter", since the
    // button has no hover handler.
    Input::Touch(0, {400, 200});
    Step();
    Input::Touch(0, {420, 200});
    Step();
    Input::Lift(0);
    Step();
    EXPECT_THAT(button, ElementsAre("down", "up"));
    EXPECT_THAT(list, ElementsAre("enter", "begin drag", "drag", "end drag", "exit"));

    // A finger trembles over more pixels where they are finer.
    for (const auto& [height, isClick] : {std::pair{640, false}, {1280, true}}) {
        // Keeping the width at twice the height keeps the canvas at 400 by 200 units, so the
        // button stays in the middle and only the pixels become finer.
        Screen::SetResolution(height * 2, height, true);
        Step();
        button.clear();
        const Vec2 middle = Screen::Size() / 2;
        Drag(middle, middle + Vec2{15, 0});
        EXPECT_EQ(button, isClick ? Texts({"down", "up", "click"}) : Texts({"down", "up"}));
    }

    EngineObject::DestroyNow(area->GetComponent<Listener>());
    area->AddComponent<InputField>(); // can't be dragged
    button.clear();
    // The screen is 2560 pixels wide by now, 6.4 a unit. The button covers 320 of them, so the
    // finger is still on it after 50 and the click counts.
    Drag(Screen::Size() / 2, Screen::Size() / 2 + Vec2{50, 0});
    EXPECT_THAT(button, ElementsAre("down", "up", "click"));
}

TEST_F(Ui, ATouchReachesWhatIsSeenOnTop) {
    constexpr Vec2 kMiddle{400, 200};
    Image* low = Add<Image>(*canvas, "low", {100, 50});
    Image* high = Add<Image>(*canvas, "high", {100, 50});
    EXPECT_EQ(At(kMiddle), "high");
    // The images reach 50 units to either side, from 300 to 500 pixels, so 200 lies beside them.
    EXPECT_EQ(At({200, 200}), "nothing");

    auto* own = low->AddComponent<Canvas>();
    own->overrideSorting = true;
    own->sortingOrder = 5;
    EXPECT_EQ(At(kMiddle), "high") << "its canvas takes no touches";
    // Sorting order 5 had already brought low to the front. Touches only follow once its own
    // canvas has a raycaster; the one on the outer canvas doesn't serve it.
    low->AddComponent<UiRaycaster>();
    EXPECT_EQ(At(kMiddle), "low");
    Canvas* front = AddCanvas("front", 6);
    Image* cover = Add<Image>(*front, "cover", {10, 10});
    EXPECT_EQ(At(kMiddle), "cover");

    // A graphic that is no target lets the touch through to the next one below.
    cover->raycastTarget = false;
    EXPECT_EQ(At(kMiddle), "low");
    auto* group = canvas->AddComponent<CanvasGroup>();
    group->alpha = 0.5f;
    EXPECT_EQ(UiScene::Elements().front().alpha, 0.5f);
    // Set on the outer canvas, this also reaches low, although low has a canvas of its own that
    // sorts separately. Disabling the outer canvas reaches it in the same way.
    group->blocksRaycasts = false;
    EXPECT_EQ(At(kMiddle), "nothing");
    group->blocksRaycasts = true;
    canvas->SetEnabled(false);
    EXPECT_EQ(At(kMiddle), "nothing");
    canvas->SetEnabled(true);

    // Masks cut away what lies beyond them.
    for (const TypeInfo* kind : {&RectMask::StaticType(), &Mask::StaticType()}) {
        Component* mask = high->AddComponent(*kind);
        // The child reaches from 100 to 700 pixels, its masked parent only from 300 to 500. So it
        // can be touched at 350 but not at 200, where it would lie without the mask. The canvas of
        // low sorts in front, so low is hidden to see the child.
        Image* child = Add<Image>(*high, "child", {300, 50});
        EXPECT_EQ(At({350, 200}), "low");
        low->GetSceneObject().SetActive(false);
        EXPECT_EQ(At({350, 200}), "child");
        EXPECT_EQ(At({200, 200}), "nothing") << mask->GetType().Name();
        low->GetSceneObject().SetActive(true);
        // Destroyed at once rather than at the end of the frame, since the next kind of mask is
        // added to the same object without a step between.
        EngineObject::DestroyNow(mask);
        EngineObject::DestroyNow(&child->GetSceneObject());
    }

    // Only those that are switched on.
    auto* mask = high->AddComponent<Mask>();
    Image* shape = Add<Image>(*high, "shape", {300, 50});
    // Two masks lie one inside the other. The pixel 200 is within the wide shape but outside high,
    // so the outer mask decides until it is switched off; the inner one then lets the child
    // through.
    shape->AddComponent<Mask>();
    Add<Image>(*shape, "child", {300, 50});
    low->GetSceneObject().SetActive(false);
    EXPECT_EQ(At({200, 200}), "nothing");
    mask->SetEnabled(false);
    EXPECT_EQ(At({200, 200}), "child");
}

TEST_F(Ui, WhatHasNoSizeTakesNoTouches) {
    Add<Image>(*canvas, "low", {100, 50});
    Image* hidden = Add<Image>(*canvas, "hidden", {100, 50}, {150, 0});
    Image* item = Add<Image>(*hidden, "item", {100, 50});
    auto* collider = SceneObject::Create("tower")->AddComponent<BoxCollider>();
    EXPECT_TRUE(collider->Raycast(camera->ScreenRay({400, 200})));
    // A scale of 0 on an axis can't be inverted to bring a ray or point into local space. Such an
    // image or box must be missed, both away from it and where it would cover something else.
    for (const Vec3 scale : {Vec3{0, 0, 0}, Vec3{0, 0, 1}, Vec3{1, 0, 0}}) {
        hidden->GetTransform().SetLocalScale(scale);
        collider->GetTransform().SetLocalScale(scale);
        EXPECT_EQ(At({400, 200}), "low");
        EXPECT_EQ(At({700, 200}), "nothing");
        EXPECT_FALSE(collider->Raycast(camera->ScreenRay({700, 200})));
    }
    hidden->GetTransform().SetLocalScale({1, 1, 0}); // flat, like all of the UI
    // The item sits at 150 units, so at 700 pixels, in front of its parent. A depth of 0 leaves
    // its area as it was.
    EXPECT_EQ(At({700, 200}), item->GetSceneObject().name);
}

TEST_F(Ui, PartsOfAViewAreSeenWithIt) {
    const auto isSeen = [](const Graphic* graphic) {
        for (const UiElement& element : UiScene::Elements())
            if (element.graphic == graphic) return element.isVisible;
        return false;
    };
    // Each part gets a canvas and raycaster of its own, so that its layer could matter and it can
    // take touches by itself.
    const auto add = [&](const Component& parent, int layer) {
        Image* part = Add<Image>(parent, "part", {10, 10});
        part->AddComponent<Canvas>();
        part->AddComponent<UiRaycaster>();
        part->GetSceneObject().layer = layer;
        return part;
    };
    Image *shown = add(*canvas, 6), *hidden = add(*canvas, 5);
    // inShown and the part around it are on layer 5, which the camera leaves out, yet they are
    // seen because shown is on layer 6. inHidden is the reverse: on layer 6, but within a part
    // that isn't seen.
    Image *inShown = add(*add(*shown, 5), 5), *inHidden = add(*hidden, 6);
    camera->cullingMask = 1 << 6;
    EXPECT_TRUE(isSeen(shown) && isSeen(inShown));
    EXPECT_FALSE(isSeen(hidden) || isSeen(inHidden));
    // All parts lie at the same place and inHidden was added last, so it would take the touch if
    // hidden parts counted.
    EXPECT_EQ(UiScene::At({400, 200}), inShown) << "what is not seen takes no touches";
}

TEST_F(Ui, APressCountsWhereItWasMade) {
    Texts log;
    Add<Image>(*canvas, "button", {100, 50})->AddComponent<Listener>()->log = &log;
    const auto slide = [](Vec2 from, Vec2 to) { // all within a frame
        Input::Touch(0, from);
        Input::Touch(0, to);
        Input::Lift(0);
        Step(3);
    };
    // The button is pressed and released and the pointer moved on before a frame runs. The first
    // frame must still report the press at the place where it was made, and the last position only
    // arrives in the frames after it.
    const auto slideMouse = [](Vec2 from, Vec2 to) {
        Input::MovePointer(from);
        Input::Press(Key::MouseLeft);
        Input::MovePointer(to);
        Input::Release(Key::MouseLeft);
        Input::MovePointer({1, 1});
        Step();
        EXPECT_TRUE(Input::WasPressed(Key::MouseLeft));
        EXPECT_EQ(Input::PointerPosition(), from);
        Step(2);
        EXPECT_EQ(Input::PointerPosition(), (Vec2{1, 1}));
    };
    for (const std::function<void(Vec2, Vec2)>& move :
         {std::function<void(Vec2, Vec2)>(slide), std::function<void(Vec2, Vec2)>(slideMouse)}) {
        // Pressed beside the button and moved onto it: it is entered and left but hears of no
        // press.
        move({10, 10}, {400, 200});
        EXPECT_THAT(std::exchange(log, {}), ElementsAre("enter", "exit"));
        // Pressed on the button and moved away: it stays the owner of the press, so drag and "up"
        // reach it after "exit", but there is no click.
        move({400, 200}, {10, 10});
        EXPECT_THAT(std::exchange(log, {}),
                    ElementsAre("enter", "down", "exit", "begin drag", "drag", "up", "end drag"));
    }
}

// As bars do that are lifted above a dark scene.
TEST_F(Ui, APartOfTheSceneGoesToTheCameraThatSeesItsLayer) {
    constexpr int kLifted = 9;
    camera->isMain = true;
    // The main camera sees all layers but the lifted one and the second camera only that one, so
    // each graphic has exactly one camera that fits.
    camera->cullingMask = ~(1 << kLifted);
    auto* lifting = SceneObject::Create("lifting")->AddComponent<Camera>();
    lifting->cullingMask = 1 << kLifted;
    auto* scene = SceneObject::Create("scene")->AddComponent<Canvas>();
    Image* low = Add<Image>(*scene, "low", {1, 1});
    Image* high = Add<Image>(*scene, "high", {1, 1});
    // The nested canvas lets high have a layer of its own, and so a camera other than the one for
    // the rest of the scene.
    high->AddComponent<Canvas>();
    high->GetSceneObject().layer = kLifted;
    for (const UiElement& element : UiScene::Elements()) {
        EXPECT_TRUE(element.isVisible);
        EXPECT_EQ(element.camera, element.graphic == low ? camera : lifting);
    }
    // The loop above would also pass with an empty list, so the number of elements is checked as
    // well.
    EXPECT_EQ(UiScene::Elements().size(), 2u);
}

TEST_F(Ui, ControlsTellOfRealChangesOnly) {
    Texts log;
    auto* slider = Add<Slider>(*canvas, "slider", {100, 20});
    slider->AddComponent<Image>();
    slider->SetMax(10);
    slider->SetWholeNumbers(true);
    slider->onValueChanged += [&](float value) { log.push_back(ToText(value)); };
    // 4.4 is rounded to 4, so setting 4 next tells nothing. 99 is held at 10, the new maximum
    // pulls the value to 8, NaN becomes 0, and the tap in the middle of 0 to 8 gives 4.
    slider->SetValue(4.4f);
    slider->SetValue(4);
    slider->SetValue(99);
    slider->SetMax(8);
    slider->SetValue(NAN);
    Tap({400, 200}); // the middle of its track
    EXPECT_THAT(std::exchange(log, {}), ElementsAre("4", "10", "8", "0", "4"));

    auto* group = Add<ToggleGroup>(*canvas, "group", {10, 10});
    Toggle* toggles[2];
    for (Toggle*& toggle : toggles) {
        toggle = Add<Toggle>(*group, "toggle", {10, 10});
        toggle->SetGroup(group);
        // toggle refers to the array slot just filled, so the comparison is true in the first
        // round only, and id is fixed at "a" or "b" when the handler is made.
        toggle->onValueChanged += [&log, id = toggle == toggles[0] ? "a" : "b"](bool isOn) {
            log.push_back(id + std::string(isOn ? "+" : "-"));
        };
    }
    toggles[0]->SetIsOn(true);
    toggles[0]->SetIsOn(true);
    // The toggle that was on goes off before the new one reports, hence "a-" before "b+".
    // Switching off the last one is refused and logs nothing.
    toggles[1]->SetIsOn(true);
    toggles[1]->SetIsOn(false); // one has to stay on
    EXPECT_THAT(std::exchange(log, {}), ElementsAre("a+", "a-", "b+"));
    EXPECT_TRUE(toggles[1]->IsOn());
    for (const int last : {1, 0}) {
        // While the group is hidden both toggles can be set. The choice between them is made when
        // it is shown again, and both orders are tried, so that the position in the tree can't be
        // what decides.
        group->GetSceneObject().SetActive(false);
        toggles[1 - last]->SetIsOn(true);
        toggles[last]->SetIsOn(true);
        group->GetSceneObject().SetActive(true);
        EXPECT_TRUE(toggles[last]->IsOn() && !toggles[1 - last]->IsOn())
            << "the one chosen last while they were hidden";
    }
    const auto copy = [&](const Toggle* toggle) { // a further tab
        return SceneObject::Clone(toggle->GetSceneObject(), &group->GetTransform())->GetComponent<Toggle>();
    };
    // toggles[0] is on at this point, so its clone starts with the same state and has to give way
    // on joining the group. The hidden clone below has to do so later, when the group is shown.
    EXPECT_FALSE(copy(toggles[0])->IsOn());
    EXPECT_TRUE(toggles[0]->IsOn()) << "its copy leaves it the choice";
    group->GetSceneObject().SetActive(false);
    const Toggle* hidden = copy(toggles[0]);
    group->GetSceneObject().SetActive(true);
    EXPECT_TRUE(toggles[0]->IsOn() && !hidden->IsOn());
    log.clear();

    auto* field = Add<InputField>(*canvas, "field", {40, 20}, {0, 50});
    field->AddComponent<Image>();
    field->characterLimit = 4;
    field->onValueChanged += [&](const std::string& text) { log.push_back(text); };
    field->onEndEdit += [&](const std::string& text) { log.push_back("end " + text); };
    Tap({400, 300});
    // The backspace takes away the whole é, although it is two bytes long. Then € u r fill the
    // field to its limit of 4, which doesn't count bytes, as "n€ur" has 6. The whole input of a
    // frame is told as one change.
    Input::Type("né\b€uro");
    Step();
    // There is no room for it, so the text stays the same and no change is logged.
    Input::Type("x");
    Step();
    Input::Type("\n");
    Step();
    EXPECT_THAT(std::exchange(log, {}), ElementsAre("n€ur", "end n€ur"));

    auto* choice = Add<Dropdown>(*canvas, "choice", {10, 10});
    choice->onValueChanged += [&](int index) { log.push_back(ToText(index)); };
    choice->SetOptions({"x", "y", "z"});
    // Held at the last index, 2, so choosing 2 afterwards is no change. Setting the options has
    // told nothing either.
    choice->SetValue(7);
    choice->SetValue(2);
    EXPECT_THAT(log, ElementsAre("2"));
}

TEST_F(Ui, ControlsShowTheirState) {
    // Gives the colour that the control puts on the widget's own graphic, white if no control does
    // so, and black if nothing is drawn for the object, so that a missing graphic fails the checks
    // for white.
    const auto tint = [](const Component& widget) {
        for (const UiElement& element : UiScene::Elements())
            if (&element.graphic->GetSceneObject() == &widget.GetSceneObject())
                return element.control ? element.control->StateColor() : Color::White;
        return Color::Black;
    };
    auto* button = Add<Button>(*canvas, "button", {40, 20});
    button->AddComponent<Image>();
    auto* label = Add<Image>(*button, "label", {10, 10});
    label->raycastTarget = false;
    EXPECT_EQ(tint(*button), Color::White);
    Input::Touch(0, {400, 200});
    Step();
    EXPECT_LT(tint(*button).r, 1);
    // Only the button's own graphic is tinted, not an image further down.
    EXPECT_EQ(tint(*label), Color::White);
    Input::Touch(0, {10, 10});
    Step();
    EXPECT_EQ(tint(*button), Color::White) << "it won't be clicked there";
    Input::Touch(0, {400, 200});
    Step();
    EXPECT_LT(tint(*button).r, 1);
    Input::Lift(0);
    Step();
    EXPECT_EQ(tint(*button), Color::White);
    button->interactable = false;
    EXPECT_LT(tint(*button).a, 1);

    auto* field = Add<InputField>(*canvas, "field", {40, 20}, {0, 50});
    field->AddComponent<Image>();
    field->textComponent = Add<Text>(*field, "text", {40, 20});
    Tap({400, 300});
    // An absent caret becomes an empty rectangle, so the comparisons fail instead of reading an
    // empty optional.
    const auto caret = [&] { return field->CaretOnScreen().value_or(Rect()); };
    const Rect start = caret();
    // The field covers 360 to 440 by 280 to 320 pixels; the rectangle leaves 10 more on either
    // side.
    EXPECT_TRUE((Rect{350, 280, 100, 40}).Contains(start.Center()));
    Input::Type("m");
    Step();
    EXPECT_GT(caret().x, start.x);
    field->GetTransform().AddRect().anchoredPosition.y -= 50;
    // 50 units are 100 pixels. No step runs in between, so the place is worked out at the time of
    // asking.
    EXPECT_FLOAT_EQ(caret().y, start.y - 100);
    Input::Type("\n");
    Step();
    EXPECT_FALSE(field->CaretOnScreen());
    // The first child of the text holds the caret, which is switched off when the editing ends.
    EXPECT_FALSE(field->textComponent->GetTransform().Child(0)->GetSceneObject().ActiveSelf());

    auto* choice = Add<Dropdown>(*canvas, "choice", {40, 20}, {0, -50});
    choice->list = &Add<Image>(*choice, "list", {40, 20})->GetSceneObject();
    choice->itemTemplate = &Add<Image>(*choice, "item", {40, 20})->GetSceneObject();
    choice->itemTemplate->SetActive(false);
    choice->SetOptions({"x"});
    Add<Image>(*canvas, "later", {40, 20}, {0, -50});
    EXPECT_EQ(At({400, 100}), "later");
    choice->Show();
    // The open list comes in front of an image that was added after the dropdown. What is hit is
    // an entry made from the inactive template, and it bears the template's name.
    EXPECT_EQ(At({400, 100}), "item");
    Tap({10, 10});
    EXPECT_EQ(At({400, 100}), "later") << "a tap elsewhere has closed it";
}

TEST_F(Ui, ASliderFollowsTheFinger) {
    Texts dragged;
    auto* list = Add<Image>(*canvas, "list", {400, 200});
    // Serves both Slider and Scrollbar. The call needs the word template, because the type of bar
    // depends on the lambda's parameter.
    const auto add = [&](auto* bar) {
        bar->template AddComponent<Image>();
        bar->handleRect = &Add<Image>(*bar, "handle", {20, 0})->GetTransform();
        // The anchors stretch the handle over the full height of the bar, so its size delta of 0
        // there still leaves something to touch.
        bar->handleRect->AddRect().anchorMin.y = 0;
        bar->handleRect->AddRect().anchorMax.y = 1;
        bar->SetValue(0.5f);
        return bar;
    };
    auto* slider = add(Add<Slider>(*list, "slider", {100, 20}));              // 300 to 500 on the screen
    auto* bar = add(Add<Scrollbar>(*list, "scrollbar", {100, 20}, {0, -50})); // its handle is 20 + 20 wide
    // Returns how far the value moved. The same place twice makes it a mere touch.
    const auto change = [](const auto* control, Vec2 from, Vec2 to) {
        const float before = control->GetValue();
        Drag(from, to);
        return control->GetValue() - before;
    };
    // The handle is 40 pixels wide around 400, so 415 is on it. It must not jump to the finger,
    // which would add 0.075.
    EXPECT_EQ(change(slider, {415, 200}, {415, 200}), 0) << "a touched handle stays";
    EXPECT_EQ(change(bar, {425, 100}, {425, 100}), 0);
    // The slider's way is 200 pixels, so 40 of them are 0.2.
    EXPECT_NEAR(change(slider, {415, 200}, {455, 200}), 0.2f, 0.001f);
    // 16 pixels are 0.1, which makes the way 160 pixels: 80 of the 100 units, as the handle's
    // share of 20 is taken off.
    EXPECT_NEAR(change(bar, {425, 100}, {441, 100}), 0.1f, 0.001f);
    // The value is 0.7, so the handle is around 440. A touch at 320 is beside it and sets (320 -
    // 300) / 200 = 0.1.
    EXPECT_NEAR(change(slider, {320, 200}, {320, 200}), -0.6f, 0.001f) << "beside the handle it comes";

    // Across it, the finger means the list.
    list->AddComponent<Listener>()->log = &dragged;
    // The finger goes 40 pixels up but only 5 across, so the drag is the list's. The slider ends
    // at 0.1 as before, although a touch at 420 alone would bring the handle there.
    EXPECT_EQ(change(slider, {420, 200}, {425, 240}), 0);
    EXPECT_THAT(std::exchange(dragged, {}), ElementsAre("enter", "begin drag", "drag", "end drag", "exit"));
    // With 20 across and 15 up the slider keeps the drag, and ends at (440 - 300) / 200 = 0.7.
    EXPECT_NEAR(change(slider, {420, 200}, {440, 215}), 0.6f, 0.001f);
    EXPECT_NEAR(change(slider, {320, 200}, {320, 200}), -0.6f, 0.001f);
    // From the two movements that belonged to the slider, the list hears only that it was entered
    // and left.
    EXPECT_THAT(dragged, ElementsAre("enter", "exit", "enter", "exit"));
}

TEST_F(Ui, ATextIsEditedAnywhere) {
    using K = TextKey;
    auto* field = Add<InputField>(*canvas, "field", {100, 20});
    field->AddComponent<Image>();
    Text* shown = Add<Text>(*field, "text", {100, 20});
    field->textComponent = shown;
    Tap({400, 200});
    const auto type = [&](const std::string& keys) {
        Input::Type(keys);
        Step();
        return field->GetText();
    };
    // Each row goes on from the text, caret, selection and clipboard that the row before has left,
    // so rows can't be moved or taken out alone. The keys of a row all arrive in one frame. Select
    // makes the next movement extend the selection: in the fifth row it marks "rld", which is cut
    // and then pasted twice in the sixth, first over the "w".
    const struct {
        std::string keys, text;
    } kRows[] = {{"world", "world"},
                 {{K::Home, 'o'}, "oworld"},
                 {{K::Right, K::Delete, '-'}, "ow-rld"},
                 {{K::Backspace}, "owrld"},
                 {{K::Select, K::End, K::Cut}, "ow"},
                 {{K::Select, K::Left, K::Paste, K::Paste}, "orldrld"},
                 {{K::SelectAll, K::Copy, K::Right, K::Paste}, "orldrldorldrld"},
                 {{K::SelectAll, 'a', K::Left, K::Left, 'b'}, "ba"},
                 {{K::SelectAll, K::Left, 'c'}, "cba"},
                 {{K::SelectAll, '\x80', K::Left, 'd'}, "d\uFFFD"}, // malformed
                 {{K::SelectAll, K::Delete, K::Delete, K::Backspace}, ""}};
    for (const auto& [keys, text] : kRows)
        EXPECT_EQ(type(keys), text);

    // Emoji count twice, as everywhere; tags are letters here.
    Orvan::Device::clipboard = "<b>😀\r\n";
    EXPECT_EQ(type({K::Paste}), "<b>😀") << "without the end of the line";
    Orvan::Device::clipboard.clear();
    EXPECT_EQ(type({K::SelectAll, K::Paste, K::End}), "<b>😀") << "there is nothing to paste";
    // The three characters of the tag and the emoji are four glyphs, so the tag is shown as it was
    // typed.
    EXPECT_EQ(shown->Glyphs().size(), 4u);
    // The tag counts 3 and the emoji 2, which fills the limit. After Left the caret stands before
    // the emoji; the backspace takes the ">" and makes room for the c, but not for the d.
    field->characterLimit = 5;
    EXPECT_EQ(type({K::Left, 'c'}), "<b>😀") << "there is no room";
    EXPECT_EQ(type({K::Backspace, 'c', 'd'}), "<bc😀");
    field->characterLimit = 0;

    // What a script does to the text leaves the caret where it is.
    field->onValueChanged += [&](const std::string& text) { field->SetText(Replace(text, "x", "")); };
    field->SetText("ab");
    type({K::End, K::Left});
    // The handler takes both x out again while the text is being typed. The caret must end up
    // behind the c, as the next letter shows.
    EXPECT_EQ(type("xcx"), "acb");
    EXPECT_EQ(type("d"), "acdb");
    field->SetText("aé");
    // The caret stood before the last character, the b. In the shorter text that place is before
    // the é, so the c goes there.
    EXPECT_EQ(type("c"), "acé");

    // It may count bytes, and so split a character.
    field->onValueChanged += [&](const std::string& text) {
        std::string number = Replace(text, "-", "");
        // In "12é4" the third byte is the first half of the é, so the dash lands inside the
        // character. The broken halves are dropped, and the three bytes that remain get no dash,
        // which leaves "124".
        if (number.size() > 3) number.insert(3, "-");
        field->SetText(number);
    };
    field->SetText("12é4");
    EXPECT_EQ(field->GetText(), "124");
    // Both handlers have to go, as they would rewrite the texts that follow.
    field->onValueChanged.Clear();
    field->SetText("acdb");

    field->interactable = false;
    EXPECT_EQ(type("e"), "acdb");
    EXPECT_FALSE(shown->GetTransform().Child(0)->GetSceneObject().ActiveSelf());
    field->interactable = true;
    Step();
    // The key is typed while the field still has the focus but is already marked for destruction;
    // the steps check that this ends without an error.
    EngineObject::Destroy(&field->GetSceneObject());
    Input::Type("f");
    Step(2);
}

TEST_F(Ui, AScriptMayShowATypedTextInItsOwnWay) {
    auto* field = Add<InputField>(*canvas, "field", {100, 20});
    field->AddComponent<Image>();
    Text* shown = Add<Text>(*field, "text", {100, 20});
    field->textComponent = shown;
    // The script writes its stars straight into the text component. The field has to leave them
    // there, while its own text stays what was typed.
    field->onValueChanged +=
        [shown](const std::string& text) { shown->text = std::string(text.size(), '*'); };
    Tap({400, 200});
    Input::Type("secret");
    // More than one frame, so that a field that wrote its own text again in a later frame would be
    // found out.
    Step(3);
    EXPECT_EQ(shown->text, "******");
    Tap({10, 10});
    EXPECT_EQ(shown->text, "******");
    EXPECT_EQ(field->GetText(), "secret");
    // Hides and shows again in the given way, then lets a frame pass. It is used once for the
    // field alone and once for the whole canvas, which reach the field by different ways.
    const auto seenAgain = [shown](auto&& show) {
        show(false);
        show(true);
        Step();
        return shown->text;
    };
    EXPECT_EQ(seenAgain([&](bool isOn) { field->SetEnabled(isOn); }), "******");
    EXPECT_EQ(seenAgain([&](bool isOn) { canvas->GetSceneObject().SetActive(isOn); }), "******");

    // A template's own words give way; what a script shows stays, though the field hasn't been seen yet.
    shown->text = "Name";
    field->GetSceneObject().SetActive(false);
    for (const bool isMasked : {false, true}) {
        SceneObject* copy = SceneObject::Clone(field->GetSceneObject(), &canvas->GetTransform());
        auto* copied = copy->GetComponent<InputField>();
        // The order matters: first the field gets its text, then the script replaces what is
        // shown, all before the copy is active for the first time. Without the mask, "Name" comes
        // from the template and has to give way to the field's text, "secret".
        if (isMasked) copied->SetText("word");
        if (isMasked) copied->textComponent->text = "****";
        copy->SetActive(true);
        EXPECT_EQ(copied->textComponent->text, isMasked ? "****" : "secret");
        EngineObject::DestroyNow(copy);
    }
    field->GetSceneObject().SetActive(true);

    // Also by tags and fewer characters. A click behind them still means the end.
    field->onValueChanged += [shown](const std::string&) { shown->text = "<b>..</b>"; };
    field->SetText("secret!");
    // The field ends at 500 pixels, far behind the two dots that are shown for seven characters.
    // The click must mean the end of the real text, so that the backspace takes away the "!".
    Tap({499, 200});
    Input::Type({TextKey::Backspace});
    Step(2);
    EXPECT_EQ(field->GetText(), "secret");
    EXPECT_EQ(shown->Glyphs().size(), 2u);
    EXPECT_GT(shown->GetTransform().Child(0)->LocalPosition().x, shown->Glyphs().back().pen.x);

    // Tags are letters only as long as there is a "<" in what is typed.
    field->SetText("<");
    Step();
    EXPECT_FALSE(shown->supportRichText);
    Tap({10, 10});
    field->SetText("secret");
    // Without a "<" in the text, tags are read again, so that a script can use them in what it
    // shows.
    EXPECT_TRUE(shown->supportRichText);

    field->SetText("");
    field->placeholder = Add<Text>(*field, "hint", {100, 20});
    // The field is empty, so it would show its hint; it must not switch it on again after a script
    // has switched it off.
    field->placeholder->SetEnabled(false);
    Step();
    EXPECT_FALSE(field->placeholder->IsEnabled()) << "a script may hide it, too";
}

TEST_F(Ui, ALongTextIsSeenWhereItIsTyped) {
    Texts dragged;
    auto* list = Add<Image>(*canvas, "list", {400, 200});
    list->AddComponent<Listener>()->log = &dragged;
    auto* field = Add<InputField>(*list, "field", {100, 20});
    field->AddComponent<Image>();
    Text* shown = Add<Text>(*field, "text", {100, 20});
    field->textComponent = shown;
    const std::string text = "a text that is longer than its field";
    for (const TextAnchor side :
         {TextAnchor::MiddleLeft, TextAnchor::MiddleCenter, TextAnchor::MiddleRight}) {
        shown->alignment = side;
        field->SetText("");
        Tap({400, 200});
        const auto caret = [&] { return shown->GetTransform().Child(0)->LocalPosition().x; };
        const auto type = [&](const std::string& keys) {
            Input::Type(keys);
            Step();
            // The field reaches 50 units to either side. The caret and the start of each glyph are
            // checked after each key, with a little room for rounding.
            EXPECT_LE(std::abs(caret()), 50.1f) << keys;
            for (const TextGlyph& glyph : shown->Glyphs())
                EXPECT_GE(glyph.pen.x, -50.1f) << keys;
        };
        // The spaces at the end have no glyphs, yet they have to move the view along with the
        // caret.
        for (const char letter : text + std::string(20, ' '))
            type({letter});
        for (std::size_t i = 0; i < 20; ++i)
            type({TextKey::Backspace});
        // While it is edited, the text component holds only the part that fits. After the spaces
        // are gone that part is the end of the text, and after moving left all the way it is the
        // beginning.
        EXPECT_TRUE(shown->text.ends_with("field")) << shown->text;
        for (std::size_t i = 0; i < text.size(); ++i)
            type({TextKey::Left});
        EXPECT_TRUE(shown->text.starts_with("a text"));

        // A click places the caret, a wider movement selects, unless it drags the list.
        const float middle = shown->Glyphs()[1].pen.x;
        // Turns the glyph's place from units into pixels and adds 2, so the click falls just
        // inside it and the caret goes to its left edge.
        Tap({400 + middle * 2 + 2, 200});
        EXPECT_NEAR(caret(), middle, 0.01f);
        dragged.clear();
        Drag({400 + middle * 2 + 2, 200}, {301, 200});
        EXPECT_THAT(dragged, ElementsAre("enter", "exit"));
        type("A");
        // Spaces have no glyph, so Glyphs()[1] is the "t" of the second word. Dragging from there
        // to the left edge selects "a ", and the "A" replaces both characters.
        EXPECT_EQ(field->GetText(), "A" + text.substr(2));
        // Goes 40 pixels up and 5 across, so this drag goes to the list instead of selecting.
        Drag({400, 200}, {405, 240});
        EXPECT_THAT(dragged, testing::Contains("drag"));
        Tap({10, 10});
        // After the tap elsewhere the whole text is in the component again, not only the part that
        // fitted.
        EXPECT_EQ(shown->text, field->GetText());
    }

    // Spaces beyond the edge hide none of several lines.
    shown->GetTransform().AddRect().sizeDelta.y = 60;
    shown->alignment = TextAnchor::UpperLeft;
    field->SetText("one\n" + std::string(30, ' '));
    field->Select();
    Input::Type({TextKey::End});
    Step();
    EXPECT_EQ(shown->text, field->GetText());
    EXPECT_NEAR(shown->GetTransform().Child(0)->LocalPosition().x, 50, 0.1f) << "the caret stays at the edge";

    // Neither is anything hidden when the rectangle grows with the text.
    auto* fitter = shown->AddComponent<ContentSizeFitter>();
    fitter->horizontalFit = FitMode::PreferredSize;
    // Starts from an empty field, types all at once and tells whether nothing was cut off. The
    // step after emptying lets the rectangle shrink first.
    const auto showsAll = [&](const std::string& typed) {
        field->SetText("");
        Step();
        Input::Type(typed);
        Step();
        return shown->text == typed;
    };
    EXPECT_TRUE(showsAll(text));
    fitter->horizontalFit = FitMode::Unconstrained;
    fitter->verticalFit = FitMode::PreferredSize;
    // One word of 10000 letters has to be broken over many lines, and the rectangle grows
    // downwards with them.
    EXPECT_TRUE(showsAll(std::string(10000, 'a')));
    EngineObject::DestroyNow(fitter);
    // Now the text's width comes from the groups and the fitter around it, so the field may only
    // judge what fits after the outer layout has been worked out.
    field->AddComponent<VerticalLayoutGroup>();
    list->AddComponent<VerticalLayoutGroup>();
    list->AddComponent<ContentSizeFitter>()->horizontalFit = FitMode::PreferredSize;
    EXPECT_TRUE(showsAll(text)) << "with all that is around it";
}

TEST_F(Ui, AnOpenListIsReachedAsAWhole) {
    auto* view = Add<RectMask>(*canvas, "view", {100, 40}, {0, -70});
    view->AddComponent<Image>();
    view->AddComponent<Mask>();
    auto* choice = Add<Dropdown>(*view, "choice", {40, 20});
    Image* list = Add<Image>(*choice, "list", {40, 60}, {0, -40}); // outside the masks, half below the screen
    Image* content = Add<Image>(*list, "content", {40, 60});
    content->AddComponent<Mask>();
    choice->list = &list->GetSceneObject();
    choice->list->SetActive(false);
    choice->itemTemplate = &Add<Image>(*content, "item", {40, 20}, {0, -20})->GetSceneObject();
    choice->itemTemplate->SetActive(false);
    choice->Show();
    EXPECT_FALSE(choice->list->ActiveSelf()) << "there is nothing to choose from";
    choice->SetOptions({"x"});
    content->GetSceneObject().SetActive(false); // only keeps the template
    choice->Show();
    // The template's parent is off, so an entry put there wouldn't be seen. It comes directly
    // below the list instead, next to content, which makes two children.
    EXPECT_EQ(list->GetTransform().ChildCount(), 2);
    choice->Hide();
    content->GetSceneObject().SetActive(true);
    for (const auto& [place, low] : {std::pair{-40.0f, 80.0f}, {200.0f, 280.0f}}) { // beyond either border
        // At -40 the list would reach from -80 to 40 pixels, so it opens above the dropdown, from
        // 80 to 200. At 200 it would reach from 400 to 520 and is moved down to 280 to 400, inside
        // the upper border.
        list->GetTransform().AddRect().anchoredPosition.y = place;
        choice->Show();
        EXPECT_EQ(At({400, low - 1}), place < 0 ? "view" : "nothing") << "the dropdown itself isn't covered";
        EXPECT_EQ(At({400, low + 1}), "item");
        EXPECT_EQ(At({400, low + 119}), "content");
        choice->Hide();
        Step();
        // Closing puts the list back to its own place, so that the next opening starts from there
        // and the shifts don't add up.
        EXPECT_EQ(list->GetTransform().Rect()->anchoredPosition.y, place);
    }
    SceneObject* copy = SceneObject::Clone(choice->GetSceneObject(), &view->GetTransform());
    copy->GetComponent<Dropdown>()->Show();
    // The copy took over the place of 200, so its list also begins at 280 pixels, well outside the
    // view that would cut it.
    EXPECT_EQ(At({400, 281}), "item") << "masks don't cut the list of a copied row either";
}

TEST_F(Ui, LayoutGroupsPlaceTheirChildren) {
    const auto places = [](const Component& parent) {
        std::vector<Rect> result; // from the parent's upper left corner, y downwards
        const Transform& own = parent.GetTransform();
        for (int i = 0; i < own.ChildCount(); ++i) {
            const Rect child = UiSpace::Local(*own.Child(i)), whole = UiSpace::Local(own);
            const Vec3 at = own.Child(i)->LocalPosition();
            result.push_back(
                {at.x + child.x - whole.x, whole.YMax() - at.y - child.YMax(), child.width, child.height});
        }
        return result;
    };

    auto* row = Add<HorizontalLayoutGroup>(*canvas, "row", {100, 20});
    row->spacing = 10;
    row->padding = {5, 5, 0, 0};
    row->childForceExpandWidth = false;
    for (const float width : {20.0f, 30.0f})
        Add<LayoutElement>(*row, "cell", {1, 1})->preferredWidth = width;
    Add<LayoutElement>(*row, "ignored", {1, 1})->ignoreLayout = true;
    Layout::Rebuild(row->GetTransform());
    // The padding of 5 is the first cell's left edge; the second follows at 5 + 20 + 10 = 35. Both
    // take the full height of 20.
    EXPECT_EQ(places(*row)[0], (Rect{5, 0, 20, 20}));
    EXPECT_EQ(places(*row)[1], (Rect{35, 0, 30, 20}));
    EXPECT_EQ(places(*row)[2].width, 1);
    row->GetTransform().Child(1)->GetComponent<LayoutElement>()->flexibleWidth = 1; // takes what is left
    Step();
    // Of 100 units, 10 go to the padding, 10 to the spacing and 20 to the first cell, which leaves
    // 60. The ignored cell takes no part in this.
    EXPECT_EQ(places(*row)[1], (Rect{35, 0, 60, 20}));
    auto* inner = Add<HorizontalLayoutGroup>(*row, "inner", {40, 20});
    Add<LayoutElement>(*inner, "cell", {1, 1});
    // Only the outer group is switched off; the inner one must still be found and stretch its cell
    // to its own 40 units.
    row->SetEnabled(false);
    Step();
    EXPECT_EQ(places(*inner)[0].width, 40) << "below a group that is off";
    EngineObject::DestroyNow(&row->GetSceneObject());

    auto* column = Add<VerticalLayoutGroup>(*canvas, "column", {100, 20});
    column->childForceExpandHeight = false;
    column->AddComponent<ContentSizeFitter>()->verticalFit = FitMode::PreferredSize;
    for (int i = 0; i < 3; ++i)
        Add<LayoutElement>(*column, "cell", {1, 1})->preferredHeight = 30;
    Step();
    // Three cells of 30 make 90, which the fitter applies to the group that had been only 20 high.
    // The third cell starts at 60.
    EXPECT_EQ(column->GetTransform().RectSize().y, 90);
    EXPECT_EQ(places(*column)[2], (Rect{0, 60, 100, 30}));

    auto* grid = Add<GridLayoutGroup>(*canvas, "grid", {100, 100});
    grid->cellSize = {30, 10};
    grid->spacing = {5, 5};
    for (int i = 0; i < 4; ++i)
        Add<Image>(*grid, "cell", {1, 1});
    Step();
    // 30 + 5 + 30 + 5 + 30 is exactly 100, so three cells fit in a row and the fourth starts the
    // next one, at 10 + 5 = 15.
    EXPECT_EQ(places(*grid)[2], (Rect{70, 0, 30, 10}));
    EXPECT_EQ(places(*grid)[3], (Rect{0, 15, 30, 10}));
    grid->constraint = GridConstraint::FixedColumnCount;
    // The four cells now stand in two columns and two rows: 30 + 5 + 30 = 65 wide and 10 + 5 + 10
    // = 25 high.
    EXPECT_EQ(Layout::PreferredSize(grid->GetTransform(), Axis::Horizontal), 65);
    EXPECT_EQ(Layout::PreferredSize(grid->GetTransform(), Axis::Vertical), 25);
    grid->constraint = GridConstraint::Flexible;
    grid->startAxis = Axis::Vertical;
    // The height starts at 0 and has to follow from the width. 70 units hold two columns, so four
    // cells need two rows, or 25. As the columns are filled first, the second cell comes below the
    // first.
    grid->GetTransform().AddRect().sizeDelta = {70, 0};
    grid->AddComponent<ContentSizeFitter>()->verticalFit = FitMode::PreferredSize;
    Layout::Rebuild(grid->GetTransform());
    EXPECT_EQ(grid->GetTransform().RectSize().y, 25);
    EXPECT_EQ(places(*grid)[1], (Rect{0, 15, 30, 10}));
    EXPECT_EQ(places(*grid)[2], (Rect{35, 0, 30, 10}));
}

TEST_F(Ui, TextsBreakIntoLinesAndTakeTheirTags) {
    Text* text = Add<Text>(*canvas, "text", {1000, 100});
    text->text = "one two";
    const Vec2 oneLine = text->PreferredSize();
    text->GetTransform().AddRect().sizeDelta.x = oneLine.x * 0.8f;
    // The preferred width stays that of the unbroken line, even though the text now takes two
    // lines; only the height follows the actual width.
    EXPECT_EQ(text->PreferredSize(), (Vec2{oneLine.x, oneLine.y * 2}));

    text->alignment = TextAnchor::LowerRight;
    text->text = "a<color=#FF0000><size=30>b</size></color> <x>";
    std::vector<TextGlyph> glyphs = text->Glyphs();
    // The space has no glyph and the known tags are taken out, while "<x>" is no tag and stays as
    // three letters: a, b, <, x and >.
    ASSERT_EQ(glyphs.size(), 5u);
    EXPECT_EQ(glyphs[0].color, Color::White);
    EXPECT_EQ(glyphs[1].color, Color::Red);
    EXPECT_EQ(glyphs[1].size, 30);
    EXPECT_EQ(glyphs[2].code, U'<');
    const Rect place = UiSpace::Local(text->GetTransform());
    const float end = glyphs[4].pen.x + Font::Default().GetGlyph('>', text->fontSize).advance;
    // The last glyph's start plus its advance has to meet the right edge of the box.
    EXPECT_NEAR(end, place.XMax(), 0.01f);
    EXPECT_LT(glyphs[4].pen.y, place.Center().y);

    // No line leaves its box, nor do the spaces at its end move it.
    text->GetTransform().AddRect().sizeDelta = {60, 1000};
    for (const char* words :
         {"i WWWWWWWWWW", "WWWW         WW", "WWWW         \nWW", "WW <size=30>WWW</size> <b>WWWW</b>"}) {
        // The samples cover a word wider than a line, a long run of spaces, the same before a line
        // break, and mixed sizes and styles. The box is 60 wide, so glyphs have to stay between
        // -30 and 30.
        text->text = words;
        for (const TextAnchor side :
             {TextAnchor::UpperLeft, TextAnchor::UpperCenter, TextAnchor::UpperRight}) {
            text->alignment = side;
            for (const TextGlyph& one : text->Glyphs()) {
                EXPECT_GE(one.pen.x, -30.01f) << words;
                EXPECT_LE(one.pen.x + Font::Default().GetGlyph(one.code, one.size, one.style).advance, 30.01f)
                    << words;
            }
        }
    }
    text->text = "WWW WWW";
    text->alignment = TextAnchor::UpperCenter;
    glyphs = text->Glyphs();
    // Glyph 3 begins the second line. Both lines are equal, so they start at the same place only
    // if the space at the end of the first is left out when it is centred.
    EXPECT_EQ(glyphs[0].pen.x, glyphs[3].pen.x);
}

TEST_F(Ui, ImagesKeepTheirBordersAndFill) {
    Image* image = Add<Image>(*canvas, "image", {100, 40});
    Sprite* sprite = New<Sprite>();
    sprite->rect = {0, 0, 30, 30};
    sprite->border = {10, 10, 10, 10};
    image->sprite = sprite;
    image->type = ImageType::Sliced;
    UiMesh mesh;
    image->BuildMesh(mesh);
    // The borders cut the image into 9 pieces of 4 vertices. The first vertex is the lower left
    // corner of the middle piece: -50 + 10 and -20 + 10, with the texture at 10 / 30.
    ASSERT_EQ(mesh.vertices.size(), 36u);
    EXPECT_EQ(mesh.vertices[0].position, (Vec2{-40, -10}));
    EXPECT_NEAR(mesh.vertices[0].uv.x, 1.0f / 3, 1e-5f);

    image->type = ImageType::Filled;
    image->fillMethod = FillMethod::Horizontal;
    image->SetFillAmount(0.25f);
    mesh.Clear();
    image->BuildMesh(mesh);
    // A quarter of 100 units from the left edge at -50 ends at -25; the first vertex is the upper
    // right corner of what is filled.
    EXPECT_EQ(mesh.vertices[0].position, (Vec2{-25, 20}));

    // A quarter turn from the bottom covers the lower left quarter.
    image->fillMethod = FillMethod::Radial360;
    mesh.Clear();
    image->BuildMesh(mesh);
    for (const UiVertex& vertex : mesh.vertices) {
        EXPECT_LE(vertex.position.x, 0.001f);
        EXPECT_LE(vertex.position.y, 0.001f);
    }

    // In its own proportions each kind fills the middle square, which is 40 wide.
    image->preserveAspect = true;
    // Runs through the fill methods by number, so it relies on there being five of them, counted
    // from 0.
    for (int method = 0; method < 5; ++method) {
        image->fillMethod = static_cast<FillMethod>(method);
        // 0.9 is cut and 1 is the whole image, which may be built in different ways; both have to
        // reach 20 units from the middle on at least one side.
        for (const float amount : {0.9f, 1.0f}) {
            image->SetFillAmount(amount);
            mesh.Clear();
            image->BuildMesh(mesh);
            float widest = 0;
            for (const UiVertex& vertex : mesh.vertices)
                widest = std::max(widest, std::abs(vertex.position.x));
            EXPECT_NEAR(widest, 20, 0.001f) << method;
        }
    }

    image->type = ImageType::Tiled;
    // Tiles of 30 units need 4 columns for 100 and 2 rows for 40, the last ones cut. An infinite
    // width would need endless tiles, so a single quad is built.
    for (const auto& [width, tiles] : {std::pair{100.0f, 8u}, {INFINITY, 1u}}) {
        image->GetTransform().AddRect().sizeDelta.x = width;
        mesh.Clear();
        image->BuildMesh(mesh);
        EXPECT_EQ(mesh.vertices.size(), tiles * 4) << width;
    }
}

class Gestures : public Ui {
protected:
    void SetUp() override {
        Ui::SetUp();
        // The position of a name is the value of its gesture, as the loop below casts the index. A
        // change in the order of Gesture has to be made here, too. Being static, the array can be
        // used by the handlers after SetUp has returned.
        static constexpr const char* kNames[] = {"tap",   "double tap", "start",      "up",     "swipe start",
                                                 "swipe", "swipe end",  "drag start", "drag",   "drag end",
                                                 "two",   "pinch in",   "pinch out",  "two up", "up over UI"};
        source = SceneObject::Create("gestures")->AddComponent<TouchGestures>();
        // All bits are set, so objects on whatever layer can be picked.
        source->pickLayers = -1;
        camera->isMain = true;
        for (std::size_t i = 0; i < std::size(kNames); ++i) {
            source->On(static_cast<Gesture>(i)) += [this, i](const TouchGesture& gesture) {
                log.push_back(kNames[i]);
                last = gesture;
            };
        }
    }

    Texts Logged() { return std::exchange(log, {}); }

    TouchGestures* source = nullptr;
    Texts log;
    TouchGesture last;
};

TEST_F(Gestures, OneFingerTapsSwipesOrDrags) {
    Tap({10, 10});
    EXPECT_THAT(Logged(), ElementsAre("start", "tap", "up"));
    // Two pixels away and a few frames after the first tap, so it counts as its second half and is
    // told as "double tap" instead of another "tap".
    Tap({12, 10});
    EXPECT_THAT(Logged(), ElementsAre("start", "double tap", "up"));
    Input::Touch(0, {10, 10});
    Step(40); // longer than a tap
    Input::Lift(0);
    Step();
    EXPECT_THAT(Logged(), ElementsAre("start", "up"));

    Drag({400, 200}, {450, 200});
    EXPECT_THAT(Logged(), ElementsAre("start", "swipe start", "swipe", "swipe end", "up"));
    SceneObject* tower = SceneObject::Create("tower");
    // In front of the camera and in the middle of the view, where the next drag begins. The same
    // movement as before now drags the picked object instead of being a swipe.
    tower->GetTransform().SetPosition({0, 0, 5});
    tower->AddComponent<BoxCollider>();
    Drag({400, 200}, {450, 200});
    EXPECT_THAT(Logged(), ElementsAre("start", "drag start", "drag", "drag end", "up"));
    EXPECT_EQ(last.pickedObject, tower);

    Add<Image>(*canvas, "button", {100, 50});
    // Where the touch begins decides. From the button it belongs to the UI, and just "up over UI"
    // is told, although it ends beside it; the reverse movement is a full swipe.
    Drag({400, 200}, {10, 10});
    EXPECT_THAT(Logged(), ElementsAre("up over UI"));
    Drag({10, 10}, {400, 200});
    EXPECT_THAT(Logged(), ElementsAre("start", "swipe start", "swipe", "swipe end", "up"));
    Screen::SetResolution(2560, 1280, true);
    Drag({10, 10}, {25, 10});
    EXPECT_THAT(Logged(), ElementsAre("start", "tap", "up")) << "its pixels are finer";
}

TEST_F(Gestures, TwoFingersPinch) {
    Input::Touch(0, {100, 100});
    Step();
    Input::Touch(1, {200, 100});
    Step();
    Input::Touch(1, {300, 100});
    Step();
    // The distance between the fingers grows from 100 to 200. Moving the first one to 150
    // afterwards shrinks it to 150, which is told as "pinch in".
    EXPECT_EQ(last.deltaPinch, 100);
    Input::Touch(0, {150, 100});
    Step();
    Input::Lift(1);
    Step();
    Input::Lift(0);
    Step();
    EXPECT_THAT(Logged(),
                ElementsAre("start", "start", "two", "pinch out", "pinch in", "two up", "up", "up"));
}

TEST_F(Gestures, AFingerMovesAloneWhileOthersRest) {
    // Added after the fixture's handlers, so the start is logged as usual. From then on the second
    // finger is followed by itself, and the changing distance to the first is not told as a pinch.
    source->On(Gesture::TouchStart) += [this](const TouchGesture& gesture) {
        if (gesture.fingerIndex == 1) source->KeepAlone(gesture);
    };
    Input::Touch(0, {100, 100});
    Step();
    for (const float x : {200.0f, 300.0f}) {
        Input::Touch(0, {x / 2, 100}); // it doesn't rest quite
        Input::Touch(1, {x, 100});
        Step();
    }
    EXPECT_EQ(last.fingerIndex, 1);
    Input::Lift(1);
    Step();
    // Only finger 0 is left. It moves from 150 to 200 and is followed again, with a swipe of its
    // own instead of going on with the one that has ended.
    Input::Touch(0, {200, 100});
    Step();
    EXPECT_THAT(Logged(), ElementsAre("start", "start", "two", "swipe start", "swipe", "two up", "swipe end",
                                      "up", "swipe start", "swipe"));
}

} // namespace
} // namespace Orvan
