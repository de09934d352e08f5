/*
 * Drives a ScrollRectEx with simulated fingers, wheel and scrollbar and checks where its content
 * comes to stand. The view is 200 units high and the content 1000, which leaves 800 to travel: y
 * runs from 0 at the top to 800 at the end, while the normalized position runs from 1 down to 0.
 * Input is set first and takes effect in the Step that follows, so the successive places of a
 * finger need a Step between them. Positions the view reports are collected, and the collection is
 * cleared before a test looks for silence.
 */
#include "ListFixture.h"
#include "engine/ui/Slider.h"
#include "ui/ViewTool.h"
#include "ui/controls/DragItem.h"
#include "ui/widgets/scroll/ScrollRectDragEvent.h"
#include "ui/widgets/scroll/ScrollRectEx.h"

namespace Orvan {
namespace {

// A content of 1000 units in a viewport of 200.
class ScrollRect : public ListFixture {
protected:
    void SetUp() override {
        ListFixture::SetUp();
        content = &SceneObject::Create("content", list)->GetTransform();
        // Anchors and pivot in the top left corner put the start at 0 and let y grow as the
        // content moves up.
        content->SetAnchors({0, 1}, {0, 1});
        content->AddRect().pivot = {0, 1};
        content->AddRect().sizeDelta = {200, 1000};
        content->AddRect().anchoredPosition = {0, 0};
        view = list->AddComponent<ScrollRectEx>();
        view->content = content;
        view->onValueChanged += [this](Vec2 place) { told.push_back(place); };
        // A new view may report positions while it is laid out; they are dropped so that a test
        // hears just what it causes.
        Step(2);
        told.clear();
    }

    // Turns the travel sideways: x goes from 0 to -800, and nothing is left to scroll upright.
    void MakeHorizontal() {
        content->AddRect().sizeDelta = {1000, 200};
        Step();
        told.clear();
    }

    float Place() const { return content->Rect()->anchoredPosition.y; }

    // Lies with a finger this far below its start.
    void HoldBelow(float distance) {
        Input::Touch(0, kMiddle);
        Step();
        // These 20 units are not part of the distance, as the content follows from where the drag
        // began. The finger stays down, so the caller has to lift it.
        Input::Touch(0, kMiddle + Vec2{0, -20}); // the drag begins here
        Step();
        Input::Touch(0, kMiddle + Vec2{0, -20 - distance});
        Step();
    }

    ScrollRectEx* view = nullptr;
    Transform* content = nullptr;
    std::vector<Vec2> told;
};

// What counts is how far from its start the finger is lifted, not how far it went. Both rounds go
// out to 40; the one that ends 10 away gives no click, the one that ends 9.5 away gives one.
TEST_F(ScrollRect, AButtonIsClickedWhenADragComesBackToIt) {
    auto* button = Add<DragClickButton>(content->GetSceneObject(), "button", {200, 1000});
    button->AddComponent<Empty4Raycast>();
    int clicks = 0;
    button->AddListener([&] { ++clicks; });
    Step(); // it is hidden before it has found the view
    button->GetSceneObject().SetActive(false);
    Step();
    button->GetSceneObject().SetActive(true);
    Step(3);
    for (const float end : {10.0f, 9.5f}) {
        EXPECT_EQ(clicks, 0);
        for (const float way : {0.0f, 40.0f, end}) {
            Input::Touch(0, kMiddle + Vec2{0, way});
            Step();
        }
        Input::Lift(0);
        Step();
    }
    EXPECT_EQ(clicks, 1);
}

// The fingers go opposite ways, so the direction tells which one is followed. Both drags begin at
// 20 and run to 30, and the content goes down by 10 with finger 1, from 400 to 390.
TEST_F(ScrollRect, OfTwoFingersTheLastOneMovesIt) {
    view->SetVerticalNormalizedPosition(0.5f);
    const float before = Place();
    for (const float way : {0.0f, 20.0f, 30.0f}) {
        Input::Touch(0, kMiddle + Vec2{0, way});
        Input::Touch(1, kMiddle - Vec2{50, way});
        Step();
    }
    EXPECT_NEAR(Place(), before - 10, 0.1f);
    Input::Touch(0, kMiddle + Vec2{0, 40});
    Step();
    EXPECT_NEAR(Place(), before - 10, 0.1f);
    Input::Lift(0);
    Step();
    Input::Touch(1, kMiddle - Vec2{50, 40});
    Step();
    EXPECT_NEAR(Place(), before - 20, 0.1f);
    Input::Lift(1);
    Step();
    EXPECT_FALSE(view->IsDragging());
}

TEST_F(ScrollRect, AFlingGlidesAndComesToRest) {
    Swipe({0, 100});
    const float released = Place();
    EXPECT_NEAR(released, 85, 10) << "it moves with the finger once the drag has begun";
    EXPECT_GT(view->velocity.y, 100);
    Step(400);
    EXPECT_GT(Place(), released + 50);
    EXPECT_EQ(view->velocity, Vec2(0, 0));
    // The last report has to fit the place of rest; 800 is 1000 - 200.
    EXPECT_NEAR(told.back().y, 1 - Place() / 800, 0.001f);
    told.clear();
    Step();
    EXPECT_TRUE(told.empty());

    Input::TurnWheel({0, -30});
    Input::MovePointer(kMiddle);
    const float before = Place();
    Step(2);
    EXPECT_NEAR(Place(), before + 30, 0.01f);
}

TEST_F(ScrollRect, ATouchThatStopsItClicksNothing) {
    auto* button = Add<ButtonEx>(content->GetSceneObject(), "button", {200, 1000});
    button->AddComponent<Empty4Raycast>();
    int clicks = 0;
    button->AddListener([&] { ++clicks; });
    const auto tap = [&] {
        Input::Touch(0, kMiddle);
        Step();
        Input::Lift(0);
        Step(2);
        return std::exchange(clicks, 0);
    };
    Swipe({0, 100});
    // The first tap is used up by stopping the glide, the second finds the content at rest.
    EXPECT_EQ(tap(), 0);
    EXPECT_EQ(tap(), 1);
    // The touch now lands on a view that does not move itself; the glide of the outer one still
    // has to swallow the click.
    button->AddComponent<ScrollRectEx>(); // a list in the list
    view->velocity = {0, 500};
    Step(2);
    EXPECT_EQ(tap(), 0);
    EXPECT_EQ(tap(), 1);
    // Round one disables the view with contentMoveEnable on, round two does the reverse. A
    // velocity is set each time, but the content stands still, so the tap has to click.
    for (const bool isEnabled : {false, true}) { // either switch makes it stand still
        view->velocity = {0, 500};
        Step(2);
        view->SetEnable(isEnabled);
        view->contentMoveEnable = !isEnabled;
        Step(2);
        EXPECT_EQ(tap(), 1);
        view->SetEnable(true);
        view->contentMoveEnable = true;
    }
    EngineObject::DestroyNow(button->GetComponent<ScrollRectEx>());

    view->movementType = MovementType::Clamped;
    // This is 680 down, 120 short of the end, so the swipe runs into it. The velocity left over
    // shows that movement withholds a click, not velocity alone.
    view->SetVerticalNormalizedPosition(0.15f);
    Swipe({0, 180}, 2);
    Step(8);
    EXPECT_GT(view->velocity.y, 100);
    EXPECT_EQ(tap(), 1) << "it stands still at its end";
}

TEST_F(ScrollRect, AnElasticContentStretchesAndReturns) {
    HoldBelow(100);
    EXPECT_NEAR(Place(), -43.14f, 0.01f); // (1 - 1 / (100 * 0.55 / 200 + 1)) * 200
    Input::Lift(0);
    Step(100);
    EXPECT_NEAR(Place(), 0, 0.02f);

    // Half of the view now takes the place of 200 in the formula above: (1 - 1 / (100 * 0.55 / 100
    // + 1)) * 100 = 35.48.
    view->ElasticLimitRate = {0.5f, 0.5f};
    HoldBelow(100);
    EXPECT_NEAR(Place(), -35.48f, 0.01f);
    Input::Lift(0);
    Step(100);

    view->movementType = MovementType::Clamped;
    HoldBelow(100);
    EXPECT_NEAR(Place(), 0, 0.02f);
    Input::Lift(0);

    // The way to travel becomes negative, 100 - 200. The position has to read 0, and the elastic
    // pull must not shift the content either.
    content->AddRect().sizeDelta.y = 100; // less than the viewport: it stays above
    Step();
    EXPECT_EQ(view->GetNormalizedPosition(Axis::Vertical), 0);
    view->movementType = MovementType::Elastic;
    Step(10);
    EXPECT_NEAR(Place(), 0, 0.02f);
}

TEST_F(ScrollRect, FirstAndLastItemCanRestInTheMiddle) {
    view->movementType = MovementType::Center;
    HoldBelow(150);
    Input::Lift(0);
    Step(200);
    EXPECT_NEAR(Place(), -100, 0.02f) << "without settings the edge gets to the middle";

    // The middle of the first item is 40 below the edge and goes to the middle of the view at 100:
    // 40 - 100 = -60. At the other end this makes 800 + 60 = 860, which still reads as 0.
    content->AddComponent<WrapPrefabSize>()->CellSize = {100, 80};
    Step(200);
    EXPECT_NEAR(Place(), -60, 0.02f);
    view->SetVerticalNormalizedPosition(0);
    content->AddRect().anchoredPosition.y += 500;
    Step(200);
    EXPECT_NEAR(Place(), 860, 0.02f);
    EXPECT_NEAR(view->GetNormalizedPosition(Axis::Vertical), 0, 0.001f);
}

TEST_F(ScrollRect, ItsSwitchesHoldDifferentThings) {
    view->SetEnable(false);
    HoldBelow(100);
    Input::Lift(0);
    Step(20);
    EXPECT_NEAR(Place(), -43.14f, 0.01f) << "dragged, and not called back";
    EXPECT_TRUE(told.empty());
    view->SetEnable(true);
    Step(100);
    EXPECT_NEAR(Place(), 0, 0.02f);

    // This switch makes the view ignore the finger, while a position set from code still goes
    // through.
    view->contentMoveEnable = false;
    Swipe({0, 100});
    Step(10);
    EXPECT_NEAR(Place(), 0, 0.02f);
    ViewTool::SetVerticalNormalizedPosition(list->GetSceneObject(), 0.5f);
    EXPECT_NEAR(Place(), 400, 0.02f);

    view->contentMoveEnable = true;
    HoldBelow(50);
    // No Step lies between off and on, and the finger is lifted afterwards, so hiding has to end
    // the drag by itself.
    list->GetSceneObject().SetActive(false); // under the finger
    list->GetSceneObject().SetActive(true);
    Input::Lift(0);
    Step(2);
    EXPECT_FALSE(view->IsDragging());
}

TEST_F(ScrollRect, ItGoesToAPartOfTheWayInTime) {
    MakeHorizontal();
    view->GOArrowLeft = SceneObject::Create("left");
    view->GOArrowRight = SceneObject::Create("right");
    const auto arrows = [this] {
        return std::pair(view->GOArrowLeft->ActiveSelf(), view->GOArrowRight->ActiveSelf());
    };
    ViewTool::SetHorizontalNormalizedPositionWithTime(list->GetSceneObject(), 1, 1);
    // About half of the time has passed here, and the 20 steps below take it past the end. An
    // arrow shows while there is content left on its side.
    Step(17);
    EXPECT_NEAR(content->Rect()->anchoredPosition.x, -400, 30);
    EXPECT_EQ(arrows(), std::pair(true, true));
    Step(20);
    EXPECT_NEAR(content->Rect()->anchoredPosition.x, -800, 0.02f);
    EXPECT_EQ(arrows(), std::pair(true, false));
    view->ScrolllToHorizontalPercent(0, 0);
    EXPECT_NEAR(content->Rect()->anchoredPosition.x, 0, 0.02f);
    Step();
    EXPECT_EQ(arrows(), std::pair(false, true));
    // The way is now 1000 - 333.3 = 666.7, and a tiny rest must not keep the right arrow on.
    list->AddRect().sizeDelta.x = 333.3f; // its end is not met exactly
    Step();
    view->SetHorizontalNormalizedPosition(1);
    Step();
    EXPECT_EQ(arrows(), std::pair(true, false));
}

TEST_F(ScrollRect, AScrollbarMovesItAndLeavesWhenItIsNotNeeded) {
    const auto addBar = [this](const char* name) {
        auto* bar = Add<Scrollbar>(list->GetSceneObject(), name, {20, 200});
        return bar;
    };
    // A viewport of its own can be narrowed beside the bar: 200 - 20 for the bar - 5 of spacing =
    // 175.
    Transform* viewport = &SceneObject::Create("viewport", list)->GetTransform();
    viewport->AddRect().pivot = {0, 1};
    content->SetParent(viewport, false);
    view->viewport = viewport;
    view->verticalScrollbar = addBar("bar");
    view->verticalScrollbar->direction = SlideDirection::BottomToTop;
    view->verticalScrollbarVisibility = ScrollbarVisibility::AutoHideAndExpandViewport;
    view->verticalScrollbarSpacing = 5;
    Step(2);
    EXPECT_EQ(viewport->RectSize(), Vec2(175, 200)) << "the scrollbar takes its part";
    // 200 of 1000 are seen, hence 0.2. The bar runs from bottom to top, so the start of the
    // content is at value 1.
    EXPECT_NEAR(view->verticalScrollbar->GetSize(), 0.2f, 0.001f);
    EXPECT_NEAR(view->verticalScrollbar->GetValue(), 1, 0.001f);
    view->verticalScrollbar->SetValue(0.5f);
    EXPECT_NEAR(Place(), 400, 0.02f);
    view->verticalScrollbarSpacing = 15;
    Step();
    EXPECT_EQ(viewport->RectSize(), Vec2(165, 200));

    content->AddRect().sizeDelta.y = 150;
    Step(100);
    EXPECT_FALSE(view->verticalScrollbar->GetSceneObject().ActiveSelf());
    EXPECT_EQ(viewport->RectSize(), Vec2(200, 200));

    view->IsBarHideWithAlpha = true;
    auto* image = view->verticalScrollbar->AddComponent<Image>();
    // The bar is still off from the part above. Its image starts clear, so white can come just
    // from the fading.
    view->verticalScrollbar->GetSceneObject().SetActive(true);
    content->AddRect().sizeDelta.y = 1000;
    image->color = Color::Clear;
    Step(60);
    EXPECT_EQ(image->color, Color::White) << "it has faded in";
}

TEST_F(ScrollRect, AScrollbarLeavesTheContentWhereItIs) {
    view->verticalScrollbar = Add<Scrollbar>(list->GetSceneObject(), "bar", {20, 200});
    view->SetVerticalNormalizedPosition(0.95f);
    Step();
    // The view stands 40 down, so 140 leads 100 past the start. The bar stops at 1; if that value
    // came back to the view, it would pull the content to 0.
    HoldBelow(140); // 100 beyond the end
    Step(3);
    EXPECT_NEAR(Place(), -43.14f, 0.01f);
    EXPECT_EQ(view->verticalScrollbar->GetValue(), 1);
    Input::Lift(0);

    view->movementType = MovementType::Center; // its ends are beyond those of the scrollbar's way
    Step(200);
    // A place inside both ranges, -100 to 900 for the content and 0 to 800 for the bar, has to be
    // kept exactly.
    content->AddRect().anchoredPosition.y = 200;
    Step(5);
    EXPECT_EQ(Place(), 200);
}

TEST_F(ScrollRect, ARelayTellsEachListenerOnce) {
    ScrollRectDragEvent& relay = ScrollRectDragEvent::Of(list->GetSceneObject());
    EXPECT_EQ(&ScrollRectDragEvent::Of(list->GetSceneObject()), &relay);
    Lines heard;
    // Kept in a variable so that the very same item can be joined twice.
    const PointerEvent::Item begin = [&](PointerData&) { heard.push_back("begin"); };
    ScrollRectDragEvent::Join(relay.onBeginDrag, begin);
    ScrollRectDragEvent::Join(relay.onBeginDrag, begin);
    ScrollRectDragEvent::Join(relay.onInitDrag, [&](PointerData&) { heard.push_back("touch"); });
    ScrollRectDragEvent::Join(relay.onEndDrag, [&](PointerData&) { heard.push_back("end"); });
    Swipe({0, 50});
    EXPECT_THAT(heard, ElementsAre("touch", "begin", "end"));
    EXPECT_GT(Place(), 0) << "the scroll view hears it, too";
}

} // namespace
} // namespace Orvan
