/*
 * Drives the scroll helpers with simulated fingers or direct handler calls and checks where things
 * come to rest and which script functions were told. ScrollGestures puts content 1000 wide into
 * the list and gathers the calls as lines of text. Drawer builds on it with a sliding panel that
 * rests at one of two sides. Much of the checking concerns interrupted gestures: a second finger,
 * a hidden object, a resized view or a paused application. Tests clear or exchange calls between
 * steps, because the order of the lines counts.
 */
#include "ui/widgets/scroll/ScrollGestures.h"
#include "ListFixture.h"
#include "engine/ui/Canvas.h"
#include "ui/LuaPanel.h"
#include "ui/ViewTool.h"
#include "ui/widgets/scroll/CenterChild.h"
#include "ui/widgets/scroll/ScrollRectEx.h"
#include "ui/widgets/scroll/StickOnBorder.h"

namespace Orvan {
namespace {

class ScrollGestures : public ListFixture {
protected:
    // The base SetUp must come first, as it makes the list that the scroll view is added to.
    void SetUp() override {
        ListFixture::SetUp();
        view = list->AddComponent<ScrollRectEx>();
        content = &SceneObject::Create("content", list)->GetTransform();
        content->AddRect().sizeDelta = {1000, 200};
        view->content = content;
    }

    // Notes the name with what the function gets.
    ScriptFunction Note(const std::string& name) {
        return MakeFunction([this, name](const ValueList& arguments) {
            // Of a place only x is noted, so a line such as "end 1" holds the name and one value;
            // a call without arguments leaves the bare name.
            const Vec2* place = arguments.empty() ? nullptr : arguments[0].If<Vec2>();
            calls.push_back(
                arguments.empty() ? name : name + " " + (place ? ToText(place->x) : arguments[0].ToText()));
            return Value();
        });
    }

    ScrollRectEx* view = nullptr;
    Transform* content = nullptr;
    Lines calls;
};

// A view 800 wide whose content is half as wide again, 1200. It rests at 0 on the left and at 800
// - 1200 = -400 on the right.
class Drawer : public ScrollGestures {
protected:
    void SetUp() override {
        ScrollGestures::SetUp();
        list->AddRect().sizeDelta = {800, 200};
        view->vertical = false;
        // Fixes the content to the left edge, so that Place() reads 0 on the left side.
        SetCorner(*content);
        // The drawer is added to a hidden list, so its parts and calls are set before it first
        // becomes active.
        list->GetSceneObject().SetActive(false);
        drawer = list->AddComponent<StickOnBorder>();
        drawer->ContentLeft = Part("left");
        drawer->ContentRight = Part("right");
        drawer->ContentMid = Part("mid");
        drawer->AddBeginDragCall(Note("begin"));
        drawer->AddEndDragCall(Note("end"));
        if (isRight) drawer->MoveToRight();
        list->GetSceneObject().SetActive(true);
        Step();
    }

    static void SetCorner(Transform& rect) {
        rect.SetAnchors({0, 0.5f}, {0, 0.5f});
        rect.AddRect().pivot = {0, 0.5f};
        rect.AddRect().anchoredPosition = {0, 0};
    }

    Transform* Part(const char* name) const {
        Transform& part = SceneObject::Create(name, content)->GetTransform();
        part.AddRect();
        return &part;
    }

    float Place() const { return content->Rect()->anchoredPosition.x; }

    StickOnBorder* drawer = nullptr;
    // Read in SetUp, so a derived fixture has to set it in its constructor.
    bool isRight = false; // told so before it is shown
};

class RightDrawer : public Drawer {
protected:
    RightDrawer() { isRight = true; }
};

// A move asked for before the first showing is done after one frame, and still reports its begin
// and end.
TEST_F(RightDrawer, ItBeginsWhereItWasToldTo) {
    EXPECT_EQ(Place(), -400);
    EXPECT_EQ(calls, (Lines{"begin", "end 1"}));
}

TEST_F(Drawer, ItGoesToASide) {
    // Half as wide again as the view: 800 * 1.5.
    EXPECT_EQ(content->RectSize(), (Vec2{1200, 200}));
    EXPECT_EQ(drawer->PosLeft.x, 598);
    EXPECT_EQ(drawer->PosRight.x, 618);
    SceneObject* follower = SceneObject::Create("follower", &Layer(ROOT_TOP).GetTransform());
    drawer->AddMidSync(*follower);
    // SetToRight arrives within one frame, while MoveToLeft and MoveToRight take several.
    drawer->SetToRight();
    Step();
    EXPECT_EQ(Place(), -400);
    EXPECT_EQ(std::exchange(calls, {}), (Lines{"begin", "end 1"}));
    // The follower hangs in the layer and not in the content, so it moves only if the drawer
    // carries it along.
    EXPECT_EQ(follower->GetTransform().Position(), drawer->ContentMid->Position());
    EXPECT_EQ(drawer->ContentMid->LocalPosition().x, 618);
    // Five frames are too few to arrive, so the second move replaces the first: two begins, but a
    // single end.
    drawer->MoveToLeft();
    Step(5);
    drawer->MoveToRight(); // the first one never ends
    Step(20);
    EXPECT_EQ(calls, (Lines{"begin", "begin", "end 1"}));
}

// At 600 wide the content is 900 and the right side lies at -300. The middle part moves by the 200
// that the view lost, from 618 to 418.
TEST_F(Drawer, ItFollowsTheSizeOfItsView) {
    drawer->SetToRight();
    Step();
    list->AddRect().sizeDelta = {600, 200};
    Step();
    EXPECT_EQ(content->RectSize(), (Vec2{900, 200}));
    EXPECT_EQ(Place(), -300);
    EXPECT_EQ(drawer->ContentMid->LocalPosition().x, 418);
    drawer->MoveToLeft();
    Step(2);
    // The resize comes during the move and finishes it: four frames in all would not be enough
    // otherwise, yet the drawer is at 0 and has told its end.
    list->AddRect().sizeDelta = {800, 200};
    Step(2);
    EXPECT_EQ(Place(), 0);
    EXPECT_EQ(calls, (Lines{"begin", "end 1", "begin", "end 0"}));
}

// Hidden in the middle of a move, the drawer must be at its goal with its followers as soon as it
// is shown, before another frame runs.
TEST_F(Drawer, FollowersCatchUpWhenItIsShownAgain) {
    SceneObject* follower = SceneObject::Create("follower", &Layer(ROOT_TOP).GetTransform());
    drawer->AddMidSync(*follower);
    drawer->MoveToRight();
    Step(2);
    list->GetSceneObject().SetActive(false);
    Step(20);
    list->GetSceneObject().SetActive(true);
    EXPECT_EQ(Place(), -400);
    EXPECT_EQ(follower->GetTransform().Position(), drawer->ContentMid->Position());
}

TEST_F(Drawer, FollowersGoWithItWhenTheWindowChangesItsShape) {
    // Tied to the right edge, the list shifts with the screen width though its own size stays the
    // same, so followers can't rely on a size change.
    list->SetAnchors({1, 0.5f}, {1, 0.5f}); // at the right edge
    SceneObject* follower = SceneObject::Create("follower", &Layer(ROOT_TOP).GetTransform());
    drawer->AddMidSync(*follower);
    for (const int width : {1500, 1136}) {
        Screen::SetResolution(width, 640, true);
        Step(2);
        EXPECT_EQ(follower->GetTransform().Position(), drawer->ContentMid->Position()) << width;
    }
}

// A short drag falls back to the side it came from and a long one changes sides: 80 and 60 units
// are too few, 200 are enough.
TEST_F(Drawer, DragsDecide) {
    // Returns where the drawer rests after the swipe and 30 frames. Calls are cleared first, so
    // they hold just this drag.
    const auto drag = [&](float way) {
        calls.clear();
        Swipe({way, 0}, 8);
        Step(30);
        return Place();
    };
    EXPECT_EQ(drag(-80), 0);
    EXPECT_EQ(calls, (Lines{"begin", "end 0"}));
    EXPECT_EQ(drag(-200), -400);
    EXPECT_EQ(calls, (Lines{"begin", "end 1"}));
    EXPECT_EQ(drag(60), -400);
    EXPECT_EQ(drag(200), 0);
    Swipe({274, 0}, 3); // far beyond the end
    // The move starts while the content is still pulled past its left end and must bring it back
    // to exactly 0.
    drawer->MoveToLeft();
    Step(60);
    EXPECT_EQ(Place(), 0);
    // The release happens while the list is hidden, yet the drawer has to settle on a side once it
    // is shown.
    SwipeAndHide({-300, 0});
    EXPECT_EQ(Place(), -400);
    EXPECT_EQ(drag(200), 0);
    DragWithTwo({-200, 0});
    // The first finger is gone, but the drawer may not settle until the second is lifted too.
    const float held = Place();
    Step(5);
    EXPECT_EQ(Place(), held) << "the finger that stays has it";
    Input::Lift(1);
    Step(30);
    EXPECT_EQ(Place(), 0);
    drawer->IsCanDrag = false;
    // Without permission to drag, the drawer neither changes sides nor tells of a begin or an end.
    EXPECT_NE(drag(-200), -400);
    EXPECT_THAT(calls, IsEmpty());
}

// The item follows the finger upwards out of the list and springs home on release. Each pull that
// starts must be closed by one end call, however it stops.
TEST_F(ScrollGestures, AnItemIsPulledOutOfItsList) {
    SceneObject& item = Add<Empty4Raycast>(content->GetSceneObject(), "item", {50, 150})->GetSceneObject();
    ViewTool::AddDragScrollViewItem(item, Note("begin"), {}, Note("end"));
    // Leaves the finger down and returns the height reached, so that each case can choose how the
    // pull ends.
    const auto pull = [&](Vec2 way) {
        Input::Touch(0, kMiddle);
        Step();
        for (int i = 1; i <= 2; ++i) {
            Input::Touch(0, kMiddle + way * (static_cast<float>(i) * 0.5f));
            Step();
        }
        return item.GetTransform().LocalPosition().y;
    };
    EXPECT_GT(pull({0, 80}), 50);
    Input::Lift(0);
    Step();
    EXPECT_EQ(item.GetTransform().LocalPosition(), Vec3::Zero);
    EXPECT_EQ(calls.size(), 2u);
    EXPECT_NEAR(pull({0, -80}), 0, 0.01f) << "not below its home";
    Input::Lift(0);
    Step();

    // Pausing and losing the focus are told with opposite values, so each pair holds the function
    // and the value that interrupts; the negated value resumes.
    for (const auto& [tell, now] : {std::pair(&EngineLoop::Pause, true), {&EngineLoop::Focus, false}}) {
        EXPECT_GT(pull({0, 80}), 50);
        calls.clear();
        // The item goes home within the call itself, without waiting for a frame, and the end
        // function gets -999 instead of a place.
        tell(now);
        EXPECT_EQ(item.GetTransform().LocalPosition(), Vec3::Zero);
        tell(!now);
        // The finger never left the screen, but its further movement must not start the pull again
        // or cause a second end.
        Input::Touch(0, kMiddle + Vec2{0, 90}); // the finger is still there
        Step();
        Input::Lift(0);
        Step();
        EXPECT_EQ(item.GetTransform().LocalPosition(), Vec3::Zero);
        EXPECT_EQ(calls, Lines{"end -999"});
    }

    calls.clear();
    pull({0, 80});
    const float height = item.GetTransform().LocalPosition().y;
    // The item is 50 wide and reaches 25 to each side, so a finger at 60 misses it.
    Input::Touch(1, kMiddle + Vec2{60, 0}); // beside it
    Step();
    Input::Touch(1, kMiddle + Vec2{60, 20});
    Step();
    EXPECT_EQ(item.GetTransform().LocalPosition().y, height) << "only the finger that pulls counts";
    Input::Lift(1);
    Step();
    // Lifting the other finger must not end the pull; the end comes with the first finger.
    EXPECT_EQ(calls, Lines{"begin"});
    Input::Lift(0);
    Step();
    EXPECT_EQ(item.GetTransform().LocalPosition(), Vec3::Zero);
    EXPECT_EQ(calls.size(), 2u);

    // Scaled to nothing, the item offers no area to touch, so no pull begins.
    item.GetTransform().SetLocalScale(Vec3::Zero);
    calls.clear();
    pull({0, 80});
    Input::Lift(0);
    Step();
    EXPECT_THAT(calls, IsEmpty()) << "it has no size";
    item.GetTransform().SetLocalScale(Vec3::One);

    ViewTool::SetDragScrollViewItemEnable(item, false);
    calls.clear();
    pull({0, 80});
    Input::Lift(0);
    Step();
    EXPECT_THAT(calls, IsEmpty());
}

// The inner object hands its drags to the outer view, which scrolls sideways only. The handlers
// are called directly, so no frames pass.
TEST_F(ScrollGestures, NestedDragsGoAlongTheOuterAxis) {
    view->vertical = false;
    auto* inner =
        Add<Empty4Raycast>(content->GetSceneObject(), "inner")->AddComponent<DoubleScrollRectDrag>();
    const auto drag = [&](Vec2 way) {
        PointerData& data = *New<PointerData>();
        data.position = kMiddle;
        inner->OnBeginDrag(data);
        const float before = content->LocalPosition().x;
        data.delta = way;
        data.position += way;
        inner->OnDrag(data);
        // Compares the content before and after a single OnDrag, as a drag that isn't handed on
        // leaves it in place.
        const bool isMoved = content->LocalPosition().x != before;
        inner->OnEndDrag(data);
        return isMoved;
    };
    EXPECT_TRUE(drag({30, 10}));
    EXPECT_FALSE(drag({10, 30}));
    // Equal parts don't count as sideways: x has to be larger than y.
    EXPECT_FALSE(drag({30, 30}));
    PointerData& second = *New<PointerData>();
    second.pointerId = 1;
    // Two pointers begin and the first ends. The outer view must stay with the one that is left,
    // until the inner object is hidden.
    inner->OnBeginDrag(*New<PointerData>());
    inner->OnBeginDrag(second);
    inner->OnEndDrag(*New<PointerData>());
    EXPECT_TRUE(view->IsDragging()) << "by the second finger";
    inner->GetSceneObject().SetActive(false);
    EXPECT_FALSE(view->IsDragging());

    inner->GetSceneObject().SetActive(true);
    inner->OnBeginDrag(*New<PointerData>());
    // This drag reaches the view directly, so hiding the inner object may end only the drag that
    // it passed on itself.
    view->OnBeginDrag(second);
    inner->GetSceneObject().SetActive(false); // as a row that leaves the list
    EXPECT_TRUE(view->IsDragging()) << "by the second finger";
}

TEST_F(ScrollGestures, PartsFadeWithThePlaceAndTheDrag) {
    auto* arrow = Add<Image>(Layer(ROOT_TOP), "arrow", {10, 10}, {0, 200});
    list->AddComponent<ScrollArrow>()->Arrow_Horizontal = arrow;
    auto* bar = Add<Image>(Layer(ROOT_TOP), "bar", {10, 10}, {0, -200});
    // Hidden while the fields are filled in, so that the component first runs with its view and
    // graphic set.
    list->GetSceneObject().SetActive(false);
    auto* fading = list->AddComponent<SetAlphaByDragScrollView>();
    fading->_scrollView = view;
    fading->Graphic = bar;
    fading->MinAlpha = 0.3f;
    list->GetSceneObject().SetActive(true);
    SceneObject& item =
        Add<Empty4Raycast>(content->GetSceneObject(), "item", {10, 10}, {40, 0})->GetSceneObject();
    auto* group = item.AddComponent<CanvasGroup>();
    list->AddComponent<CenterChild>()->SetEnabled(false);
    item.AddComponent<SetAlphaByDistToTarget>()->Graphic = group;
    Step(2);
    EXPECT_EQ(bar->color.a, 0) << "whatever it is after a drag";
    fading->MinAlpha = 0;
    // The arrow's alpha equals the place near the start, 0.2 at 0.2, and is already full at 0.31.
    for (const auto& [place, alpha] : {std::pair(0.2f, 0.2f), {0.31f, 1.0f}}) {
        view->SetHorizontalNormalizedPosition(place);
        Step();
        EXPECT_NEAR(arrow->color.a, alpha, 0.001f);
    }
    view->SetHorizontalNormalizedPosition(0.5f);
    Step();
    const float far = Vec3::Distance(item.GetTransform().Position(), list->Position());
    // Alpha rises with the distance up to 0.5: 40 units give 40 / 50 * 0.5 = 0.4, and 50 or more
    // give 0.5.
    EXPECT_NEAR(group->alpha, std::min(far / 50, 1.0f) * 0.5f, 0.001f);

    Input::Touch(0, kMiddle);
    Step();
    Input::Touch(0, kMiddle + Vec2{30, 0});
    Step(8);
    EXPECT_EQ(bar->color.a, 1);
    Input::Lift(0);
    Step(8);
    // Eight frames after the release the bar is still fading; the next twenty bring it down to
    // MinAlpha, which is 0 here.
    EXPECT_GT(bar->color.a, 0);
    EXPECT_LT(bar->color.a, 1);
    Step(20);
    EXPECT_EQ(bar->color.a, 0);
    fading->MinAlpha = 0.5f;
    // Switching the component off and on takes up the new MinAlpha without a drag.
    fading->SetEnabled(false);
    fading->SetEnabled(true);
    Step();
    EXPECT_EQ(bar->color.a, 0.5f);
}

} // namespace
} // namespace Orvan
