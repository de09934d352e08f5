/*
 * Runs the battle camera in a small scene and steps the engine by hand. Gestures sent through
 * TouchMgr scroll and zoom the camera itself, while framing and shaking move the root above it.
 * The tests therefore read Place() for the first and GetCamRoot() for the second. MainCamera is a
 * single shared instance, and SetUp ties it to a new scene for each test. Further tests cover the
 * cameras of the school and the map, which bring objects of their own.
 */
#include "battle/view/MainCamera.h"

#include "battle/shared/BattleModel.h"
#include "battle/shared/UtilBattle.h"
#include "battle/view/WatchedScreen.h"
#include "battle/view/camera/ExplorTargetCam.h"
#include "battle/view/camera/RigCameras.h"
#include "battle/view/camera/SchoolCamProcess.h"
#include "data/Tables.h"
#include "support/UseRows.h"
#include "ui/UiFixture.h"

namespace Orvan {
namespace {

using testing::FloatNear;

// A camera that looks straight down from 20 above the ground, framed by a field of 100 x 60.
class MainCameraTest : public UiFixture {
protected:
    void SetUp() override {
        UiFixture::SetUp();
        // The fixture's own camera steps back, so that the one made below is the main one.
        camera->isMain = false;
        Transform& root = SceneObject::Create("CamRoot")->GetTransform();
        auto* main = SceneObject::Create("MainCamera", &root)->AddComponent<Camera>();
        main->isMain = true;
        root.SetLocalPosition({0, 20, 0});
        main->GetTransform().SetLocalEuler({90, 0, 0});
        // Init comes after the objects exist, and Comp is read after Init.
        rig.Init();
        controller = rig.Comp;
        controller->SetBoundary(-50, 50, 30, -30, 60);
        controller->SetEnabled(false);
        controller->SetEnabled(true);
        Step(1);
    }

    static void Step(int frames) {
        // Sixty steps are one second; the waits below are counted against durations in seconds on
        // that basis.
        for (int i = 0; i < frames; ++i)
            EngineLoop::Step(1 / 60.0f);
    }

    static bool Do(int type, Vec2 position, float pinch = 0) {
        TouchGesture gesture;
        gesture.position = position;
        gesture.deltaPinch = pinch;
        TouchMgr::Instance().Do(type, gesture);
        return true;
    }

    // Drags the ground by some pixels a frame, and lets go.
    static void Fling(Vec2 speed) {
        Vec2 finger{568, 320};
        Do(TouchEventType::SwipeBegin, finger);
        // The finger moves before each step, and the release follows the last step directly, so
        // the drag's speed is still fresh when the finger lifts.
        for (int i = 0; i < 10; ++i) {
            finger += speed;
            Do(TouchEventType::Swipe, finger);
            Step(1);
        }
        Do(TouchEventType::SwipeEnd, finger);
    }

    Vec3 Place() const { return rig.TSCamera->LocalPosition(); }

    MainCamera& rig = MainCamera::Instance();
    Ref<MainCamComp> controller;
};

TEST_F(MainCameraTest, FollowsTheFingerCoastsAndStopsAtATouch) {
    // Dragging the ground to the left moves the camera to the right, so x grows.
    Fling({-20, 0});
    const float released = Place().x;
    EXPECT_GT(released, 1);
    EXPECT_TRUE(controller->IsAutoScrolling());
    Step(3);
    EXPECT_GT(Place().x, released);

    // A touch alone, without a swipe, must end the coasting.
    Do(TouchEventType::TouchStart, {568, 320});
    const Vec3 stopped = Place();
    Step(5);
    EXPECT_EQ(Place(), stopped);

    Fling({-20, 0});
    Step(60);
    EXPECT_FALSE(controller->IsAutoScrolling());
    // Far more than the way to the corner, so the limits must stop it. They are two-dimensional:
    // their y holds the limit for the world's z.
    for (int i = 0; i < 20; ++i)
        Fling({-60, 60});
    Step(60);
    EXPECT_FLOAT_EQ(Place().x, controller->CamPosMax.x);
    EXPECT_FLOAT_EQ(Place().z, controller->CamPosMin.y);
}

TEST_F(MainCameraTest, SaysWhatDoesntFitAndGoesOn) {
    const auto isTold = [this](const char* text) {
        return std::ranges::any_of(log,
                                   [text](const std::string& line) { return line.find(text) != line.npos; });
    };
    EXPECT_FALSE(isTold("cameraAxes"));
    // The pitch is 0 instead of 90, so the camera looks along the ground rather than down at it.
    // That is logged, and the call still returns.
    rig.SetCameraParams(0, 20, 0, 0, 0, 0, 2, 60, -50, 50, 30, -30, 30, 60);
    EXPECT_TRUE(isTold("cameraAxes"));

    // SetUp builds no second camera, so the depth reads as 0 with a log line, and setting it must
    // do no harm.
    EXPECT_EQ(controller->GetEffectCamDepth(), 0);
    EXPECT_TRUE(isTold("SeconCam"));
    controller->SetEffectCamDepth(6);

    // A hider below the root would switch itself off along with it, so it must have no effect
    // there.
    SceneObject::Create("below", rig.GetCamRoot())->AddComponent<MainCameraHider>();
    EXPECT_TRUE(rig.GetRoot()->ActiveSelf());
    SceneObject* hider = SceneObject::Create("hider");
    hider->AddComponent<MainCameraHider>();
    EXPECT_FALSE(rig.GetRoot()->ActiveSelf());
    // Switching the hider off brings the root back.
    hider->SetActive(false);
    EXPECT_TRUE(rig.GetRoot()->ActiveSelf());
}

TEST_F(MainCameraTest, DragsNothingWithoutTime) {
    Do(TouchEventType::SwipeBegin, {568, 320});
    Do(TouchEventType::Swipe, {500, 320});
    // A step of no time would make a speed of distance / 0.
    EngineLoop::Step(0);
    Do(TouchEventType::SwipeEnd, {500, 320});
    Step(2);
    // NaN is unequal to itself, so this comparison fails if the position has stopped being a
    // number.
    EXPECT_EQ(Place(), Place()); // a number
}

TEST_F(MainCameraTest, PinchesWithinItsRangeAndSpringsBack) {
    controller->CamZoomMin = 40;
    controller->CamZoomMax = 60;
    controller->CamOverzoomMargin = 5;
    Do(TouchEventType::PinchBegin, {568, 320});
    Do(TouchEventType::PinchIn, {568, 320}, 700);
    Step(60);
    // The pinch is far larger than needed and stops at 60 + 5, the margin beyond the range. Once
    // the fingers are gone it returns to 60.
    EXPECT_FLOAT_EQ(controller->GetCamZoom(), 65);
    Do(TouchEventType::PinchEnd, {568, 320});
    Step(60);
    EXPECT_THAT(controller->GetCamZoom(), FloatNear(60, 0.001f));
}

TEST_F(MainCameraTest, TheLastFramingHolds) {
    const Vec3 framed{3, 20, -4};
    Fling({-20, 0});
    rig.TweenCameraParams(50, 20, 0, 90, 0, 0, 2, 50, 1);
    Step(10);
    // The tween moves the root; the camera below it is put back to zero and the earlier fling has
    // no more say.
    EXPECT_EQ(Place(), Vec3::Zero) << "it coasts no longer";
    rig.TweenCameraParams(framed.x, framed.y, framed.z, 90, 0, 0, 2, 50, 0.5f);
    // 70 steps outlast both tweens. If the first, which takes 60, were still alive, it would
    // finish last and leave the root at x = 50.
    Step(70);
    EXPECT_EQ(rig.GetCamRoot()->LocalPosition(), framed);
    rig.TweenCameraParams(50, 20, 0, 90, 0, 0, 2, 50, 1);
    Step(10);
    // Setting the frame directly must also end the tween that is under way.
    rig.SetCameraParams(framed.x, framed.y, framed.z, 90, 0, 0, 2, 50, 0, 0, 0, 0, 30, 60);
    Step(70);
    EXPECT_EQ(rig.GetCamRoot()->LocalPosition(), framed);
}

TEST_F(MainCameraTest, ShakesEndWhereTheSceneIsFramed) {
    rig.SetCameraParams(3, 20, -4, 90, 0, 0, 2, 50, 0, 0, 0, 0, 30, 60);
    const Vec3 framed{3, 20, -4};
    rig.ShakeCamera(0.5f, 1, 2);
    Step(10);
    EXPECT_NE(rig.GetCamRoot()->LocalPosition(), framed);
    rig.ShakeCamera(0.5f, 0, 0); // cuts the first one off
    // No step lies in between: starting a shake puts the root back at once, so that a second one
    // doesn't take a shaken position as its rest.
    EXPECT_EQ(rig.GetCamRoot()->LocalPosition(), framed);
    rig.ShakeCamera(0.5f, 1, 2);
    // 40 steps are 0.67 seconds, past the 0.5 of the shake.
    Step(40);
    EXPECT_EQ(rig.GetCamRoot()->LocalPosition(), framed);
}

TEST_F(MainCameraTest, BattlesShakeItAndShowEffects) {
    rig.SetCameraParams(3, 20, -4, 90, 0, 0, 2, 50, 0, 0, 0, 0, 30, 60);
    loader.AddTemplate("Battle/Effect/blast.prefab", R"({"children": [{"name": "sparks"}]})");
    UseRows<Config::ConfigCfgCameraShake>(R"({1:{"duration":0.5,"x":1,"y":2}})");
    // The battle's calls reach the camera through the screen in use, so it is set before they are
    // made.
    BattleScreen::Use(&WatchedScreen::Instance());
    UtilBattle::PlayCamShake(1, 0);
    UtilBattle::ShowSimpleEffectAtPos("blast", {1, 2, 3}, 0.5f);
    BattleModel::Instance().AddTime();
    BattleModel::Instance().Execute();
    Step(10);
    EXPECT_NE(rig.GetCamRoot()->LocalPosition(), (Vec3{3, 20, -4}));
    const SceneObject* sparks = SceneObject::Find("sparks");
    ASSERT_TRUE(sparks);
    EXPECT_EQ(sparks->GetTransform().Position(), (Vec3{1, 2, 3}));
    // Named in full, because the Step of this fixture hides the one of UiFixture.
    UiFixture::Step(40);
    EXPECT_FALSE(SceneObject::Find("sparks"));
    BattleModel::Instance().Clear();
    // The screen and the model outlive this test, so both are left empty for the next.
    BattleScreen::Use(nullptr);
}

TEST_F(MainCameraTest, LeavesAFixedViewAlone) {
    rig.UseFixedView = true;
    Fling({-20, 0});
    EXPECT_EQ(Place(), Vec3::Zero);
}

TEST_F(MainCameraTest, TheSchoolsCameraGoesAlongWithItsScrollView) {
    SceneObject* school = SceneObject::Create("school");
    // Activating it last means its components start with their fields already set.
    school->SetActive(false); // until it is wired
    const auto add = [school](const char* name, float width) {
        Transform& place = SceneObject::Create(name, &school->GetTransform())->GetTransform();
        place.AddRect().sizeDelta = {width, 100};
        return &place;
    };
    auto& process = *school->AddComponent<SchoolCamProcess>();
    process.RootTs = add("houses", 100);
    process.RootAnimator = add("track", 100);
    auto* track = process.RootAnimator->AddComponent<Animator>();
    auto* scroll = add("scroll", 100)->AddComponent<ScrollRectEx>();
    scroll->content = add("content", 300);
    scroll->content->SetParent(&scroll->GetTransform(), false);
    process.SCV = scroll;
    school->SetActive(true);
    Step(1);
    EXPECT_NEAR(process.Process, 0.5f, 0.001f);

    scroll->SetNormalizedPosition(0.25f, Axis::Horizontal);
    Step(1);
    EXPECT_NEAR(track->StartPart(), 0.25f, 0.001f);
    EXPECT_NEAR(process.RootTs->LocalPosition().x, 284, 1);
    process.SetProcessByTime(1, 0.1f, true);
    Step(10);
    // Asked for 1 it ends at 0.99. The 10 steps are 0.17 seconds and outlast the 0.1 given.
    EXPECT_EQ(process.Process, 0.99f);
}

TEST_F(MainCameraTest, TheMapFollowsAFingerOnlyFromWhereItBeganToDrag) {
    auto& view = *SceneObject::Create("map")->AddComponent<ExplorTargetCam>();
    view.SetLeftLimit(-100);
    view.SetRightLimit(100);
    SceneObject* role = SceneObject::Create("role");
    view.Init(role, {}, {});
    const auto drag = [](float x) {
        Input::Touch(0, {x, 300});
        Step(1);
    };
    drag(100);
    drag(200);
    // 100 pixels to the right move the view by -6, so 100 to the left give +6 at the end.
    EXPECT_NEAR(view.GetTransform().Position().x, -6, 0.01f);
    Input::Lift(0);
    Step(2);
    role->GetTransform().SetPosition({1, 0, 0});
    // The finger comes down 400 pixels from where it was lifted. That jump belongs to no drag;
    // counted, it would shift the view by another -24.
    drag(600); // while the role walks
    drag(600);
    drag(500);
    EXPECT_NEAR(view.GetTransform().Position().x, 6, 0.01f);
}

} // namespace
} // namespace Orvan
