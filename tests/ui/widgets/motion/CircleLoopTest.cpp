/*
 * Turns a CircleLoop, a wheel of 20 items for 12 entries, by finger and by call, and checks that
 * it rests with an item at the pivot. The items stand 360 / 20 = 18 degrees apart, and a drag
 * turns the wheel by 0.15 degrees per unit. Init makes the items from ItemBase and reports the
 * data of each one through OnResetItemIndex, so the template, the functions and an early choice
 * are set before it. The fixture notes these reports, which lets a test compare the index with
 * what the chosen item shows.
 */
#include "ui/widgets/motion/CircleLoop.h"
#include "engine/ui/Image.h"
#include "engine/ui/Toggle.h"
#include "ui/UiFixture.h"

namespace Orvan {
namespace {

class Carousel : public UiFixture {
protected:
    void SetUp() override {
        UiFixture::SetUp();
        const SceneObject& view = Layer(ROOT_POPUP);
        Transform& circle = Add<Empty>(view, "circle", {800, 800}, {-390, 0})->GetTransform();
        loop = circle.AddComponent<CircleLoop>();
        loop->circle = &circle;
        loop->Pivot = &Add<Empty>(view, "pivot")->GetTransform();
        loop->ItemBase = &Add<Image>(view, "item", {100, 60}, {900, 900})->GetSceneObject();
        loop->OnResetItemIndex = MakeFunction([this](const ValueList& arguments) {
            shown[arguments[0].AsObject<SceneObject>()] = arguments[1].Get<int>();
            return Value();
        });
        loop->OnTweenCompelete = Noting(calls, "over");
        loop->OnNearSelect = Noting(calls, "near"); // shows the item in the middle, too
        EXPECT_EQ(loop->GetIndex(), 0);
        if (first) loop->SelecIndex(first);
        loop->Init();
        Step();
    }

    class Empty : public Behaviour {
        ORVAN_LOCAL_TYPE(Empty, Behaviour, "Test.Empty")
    };

    // Brought into -180 to 180, so that one item back reads as -18 and not as 342.
    float Angle() const { return std::remainder(loop->circle->LocalEuler().z, 360.0f); }

    CircleLoop* loop = nullptr;
    int first = 0;                     // entry, chosen before there are items
    std::map<SceneObject*, int> shown; // data of each item
    Lines calls;
};

class ChosenCarousel : public Carousel {
protected:
    // Set in the constructor because SetUp reads it before the body of the test runs.
    ChosenCarousel() { first = 7; }
};

TEST_F(ChosenCarousel, BeginsWithTheEntry) {
    EXPECT_EQ(loop->GetIndex(), 7);
    EXPECT_EQ(shown[loop->GetSelect()], 7);
}

TEST_F(Carousel, ADragSettlesOnAnItem) {
    EXPECT_EQ(loop->GetIndex(), 0);
    EXPECT_EQ(loop->GetTransform().ChildCount(), 20);
    Input::Touch(0, kMiddle);
    Step();
    Input::Touch(0, kMiddle + Vec2{0, 20}); // the drag begins
    Step();
    Input::Touch(0, kMiddle + Vec2{0, 160});
    Step(2);
    // The drag begins at 20, so 140 units count: 140 * 0.15 = 21. The nearest item is at 18, where
    // the wheel settles after the finger is lifted.
    EXPECT_NEAR(Angle(), 21, 0.01f);
    Input::Lift(0);
    calls.clear();
    Step(30);
    EXPECT_NEAR(Angle(), 18, 0.01f);
    EXPECT_EQ(loop->GetIndex(), 1);
    EXPECT_THAT(calls, testing::Contains("over SceneObject"));
    SceneObject* selected = loop->GetSelect();
    EXPECT_LT(Vec3::Distance(selected->GetTransform().Position(), loop->Pivot->Position()), 0.35f);
    EXPECT_EQ(selected, loop->GetOldSelect());
    EXPECT_EQ(loop->GetIndex(), shown[selected]);
    // The item is upright although the wheel has turned by 18 degrees.
    EXPECT_LT(Quaternion::Angle(selected->GetTransform().Rotation(), Quaternion::Identity), 0.1f);
}

TEST_F(Carousel, OfTwoFingersOneTurnsIt) {
    for (const float way : {0.0f, 20.0f, 40.0f}) {
        Input::Touch(0, kMiddle + Vec2{0, way});
        Input::Touch(1, kMiddle + Vec2{20, -way});
        Step(2);
    }
    // Finger 1 went down by 20 after its drag began, which gives -3; finger 0 would have given 3.
    // That is less than half of 18, so the wheel returns to 0 in the end.
    EXPECT_NEAR(Angle(), -3, 0.01f);
    Input::Touch(0, kMiddle + Vec2{0, 50});
    Step(2);
    Input::Lift(0);
    Step(2);
    EXPECT_NEAR(Angle(), -3, 0.01f);
    Input::Lift(1);
    Step(30);
    EXPECT_NEAR(Angle(), 0, 0.01f);
}

TEST_F(Carousel, ItRestsOnAnItemAfterItWasHiddenDuringADrag) {
    Input::Touch(0, kMiddle);
    Step();
    for (const float way : {20.0f, 160.0f}) {
        Input::Touch(0, kMiddle + Vec2{0, way});
        Step(2);
    }
    loop->GetSceneObject().SetActive(false);
    // Lifted while the wheel is hidden, so settling must not depend on hearing the end of the
    // drag.
    Input::Lift(0);
    Step();
    loop->GetSceneObject().SetActive(true);
    Step(30);
    EXPECT_NEAR(Angle(), 18, 0.01f);
}

TEST_F(Carousel, ItRestsOnAnItemAfterTheWindowLostTheFocusDuringADrag) {
    Input::Touch(0, kMiddle);
    Step();
    for (const float way : {20.0f, 160.0f}) {
        Input::Touch(0, kMiddle + Vec2{0, way});
        Step(2);
    }
    EXPECT_NEAR(Angle(), 21, 0.01f);
    EngineLoop::Focus(false);
    // No Step lies before this check: losing the focus settles the wheel at once.
    EXPECT_NEAR(Angle(), 18, 0.01f);
    EngineLoop::Focus(true);
    Input::Touch(0, kMiddle + Vec2{0, 170}); // the finger is still there
    Step(2);
    Input::Lift(0);
    Step(30);
    EXPECT_NEAR(Angle(), 18, 0.01f);
    EXPECT_EQ(loop->GetIndex(), 1);
}

TEST_F(Carousel, ItemsFarFromTheMarkHaveEntriesToo) {
    // Entry 6 is as far from 0 as 12 entries allow. The 20 places do not hold 12 entries a whole
    // number of times, so the index is compared with what the item really shows.
    loop->SelecIndex(6);
    loop->MoveToIndex(0);
    Step(10);
    EXPECT_EQ(loop->GetIndex(), shown[loop->GetSelect()]);
}

TEST_F(Carousel, TurnsTheShortWayToAnEntry) {
    loop->MoveToIndex(11); // of 12: one back
    Step(10);
    EXPECT_NEAR(Angle(), -18, 0.01f);
    EXPECT_EQ(loop->GetIndex(), 11);
    loop->MoveToIndex(1);
    Step(10);
    EXPECT_NEAR(Angle(), 18, 0.01f);
    EXPECT_EQ(loop->GetIndex(), 1);

    loop->MoveToIndex(4);
    Step(10);
    loop->OnNearSelect = Noting(calls, "near");
    loop->Init(); // a view that opens again
    EXPECT_EQ(loop->GetIndex(), 0);
    Step();
    const Transform& circle = loop->GetTransform();
    // The last child is drawn over its siblings.
    EXPECT_EQ(&circle.Child(circle.ChildCount() - 1)->GetSceneObject(), loop->GetSelect()) << "above all";

    const ScriptFunction function = Noting(calls, "chosen");
    // Taken before the wheel gets the function; destroying the wheel has to bring the number back
    // to this.
    const long references = function.GetBody().use_count();
    loop->OnChangeSelect = function;
    loop->SelecIndex(7);
    EXPECT_EQ(loop->GetIndex(), 7);
    EXPECT_EQ(shown[loop->GetSelect()], 7);
    EXPECT_THAT(calls, testing::Contains("chosen SceneObject SceneObject"));
    EngineObject::DestroyNow(&loop->GetSceneObject());
    EXPECT_EQ(function.GetBody().use_count(), references);
}

TEST_F(Carousel, ItsItemsMayMakeItAnewAsTheyAppear) {
    auto* toggle = Add<Toggle>(Layer(ROOT_POPUP), "item"); // all of them are on until they are seen
    toggle->GetSceneObject().SetActive(false);
    // The group lets one toggle be on, so copies that appear switch others off and call
    // onValueChanged in the middle of Init.
    toggle->SetGroup(Add<ToggleGroup>(Layer(ROOT_POPUP), "group"));
    toggle->SetIsOn(true);
    loop->ItemBase = &toggle->GetSceneObject();
    int rounds = 0;
    loop->OnResetItemIndex = MakeFunction([&](const ValueList& arguments) {
        arguments[0].AsObject<SceneObject>()->GetComponent<Toggle>()->onValueChanged += [&](bool) {
            // Starts Init again while the first one is still at work, and just once, as the count
            // passes 3 a single time. Items of the abandoned round must not remain beside the new
            // ones.
            if (++rounds == 3) loop->Init();
        };
        return Value();
    });
    loop->Init();
    Step();
    EXPECT_GT(rounds, 3);
    EXPECT_EQ(loop->GetTransform().ChildCount(), loop->ItemNum);
}

TEST_F(Carousel, AFunctionMayLeaveItWithoutItems) {
    int left = 2; // the first item that gets other data than the chosen one
    // The call that brings the count to 0 takes the template away, so the Init inside it throws,
    // and the exception leaves through SelecIndex. Afterwards the wheel has no chosen item, and
    // further steps have to work.
    loop->OnResetItemIndex = MakeFunction([&](const ValueList&) {
        if (--left > 0) return Value();
        EngineObject::DestroyNow(loop->ItemBase.get());
        loop->Init();
        return Value();
    });
    EXPECT_THROW(loop->SelecIndex(5), NullReference);
    Step(2);
    EXPECT_EQ(loop->GetSelect(), nullptr);

    loop->ItemBase = SceneObject::Create("item");
    // Now the template goes in the last of the calls, when the other items have already been given
    // their data.
    left = loop->ItemNum; // the last one
    EXPECT_THROW(loop->Init(), NullReference);
}

} // namespace
} // namespace Orvan
