/*
 * Tests the tutorial manager, which lays a touch area over a control or a scene object and decides
 * what a touch there may do. The tests search a target by name, prepare it with the target step,
 * place the area with the normal step and then tap or drag. A fake battle says what lies under a
 * touch and remembers ranges and depth, while the fixture writes down the gestures that get
 * through. The manager is one shared instance, so each test sets it up anew and starts in the
 * state Step.
 */
#include "ui/guide/GuideMgr.h"
#include "UiFixture.h"
#include "core/modules/EventKeys.h"
#include "core/util/ConstLayer.h"
#include "ui/controls/ButtonEx.h"
#include "ui/controls/DragItem.h"
#include "ui/controls/ImageEx.h"
#include "ui/guide/GuideBattle.h"
#include "ui/widgets/scroll/ScrollRectEx.h"

namespace Orvan {
namespace {

class FakeBattle : public IGuideBattle {
public:
    // The answer for any point on the screen, so a test chooses what is touched without placing it
    // there.
    SceneObject* hit = nullptr;
    bool hasRanges = false, hasCastRange = false;
    float depth = 1;

    FakeBattle() { Install(this); }
    ~FakeBattle() override { Install(nullptr); }
    SceneObject* FindViewAt(Vec2) override { return hit; }
    Skill GetActiveSkill(const SceneObject&) override { return Skill::Normal; }
    std::optional<Vec3> GetPosition(int) override { return {}; }
    void ShowRanges(const SceneObject&, Vec2, std::optional<Vec2>, int) override { hasRanges = true; }
    void HideRanges() override { hasRanges = false; }
    void SetCastRangeVisible(bool isVisible) override { hasCastRange = isVisible; }
    void SetLifted(const SceneObject&, bool) override {}
    float GetEffectCamDepth() override { return depth; }
    void SetEffectCamDepth(float value) override { depth = value; }
};

class GuideMgrTest : public UiFixture {
protected:
    void SetUp() override {
        UiFixture::SetUp();
        guide.Init(MakeTable({{"_btnJump", Noting(calls, "jump")}, {"ToNextGroup", Noting(calls, "next")}}));
        guide.SetGuideState(static_cast<int>(GuideMgr::eGuideState::Step));
        // Listens to the types from 1 to Count - 1 and writes down their numbers, so a list such
        // as 2, 7, 6, 13 below gives gesture types in their order of arrival.
        for (int type = 1; type < TouchEventType::Count; ++type) {
            TouchMgr::Instance().AddEvent(1, type, [this, type](const TouchGesture& gesture) {
                touches.push_back(ToText(type));
                last = gesture.position;
                return true;
            });
        }
        tower = SceneObject::Create("tower");
        tower->GetTransform().SetPosition({0, 0, 5});
        battle.hit = tower;
    }

    // The press needs a frame of its own at the middle; without it the finger would seem to come
    // down at the goal and nothing would be dragged.
    void DragTo(Vec2 place, int finger = 0) {
        Input::Touch(finger, kMiddle);
        Step();
        Input::Touch(finger, place);
        Step();
    }

    void Lift(int finger = 0) {
        Input::Lift(finger);
        Step();
    }

    Lines Touches() { return std::exchange(touches, {}); }

    GuideMgr& guide = GuideMgr::Instance();
    FakeBattle battle;
    SceneObject* tower = nullptr;
    Lines calls, touches;
    Vec2 last;
};

TEST_F(GuideMgrTest, AControlIsLiftedAndDoesItsPart) {
    auto* button = Add<ButtonEx>(Layer(ROOT_POPUP), "btn_go", {20, 80}, {100, 0});
    button->AddComponent<Image>();
    button->AddListener([this] { calls.push_back("click"); });
    EXPECT_TRUE(guide._doSearching("btn_go", GuideMgr::GLOBAL, "", ""));
    guide._doUITarget();
    // The button is 20 by 80: its narrow side is widened to 50 for the finger, the other is kept.
    EXPECT_EQ(guide.SizeRectTouch(), (Vec2{50, 80}));
    guide._doUINormal(0, 0, true);
    EXPECT_EQ(guide._rectTouch->Position().ToVec2(), button->GetTransform().Position().ToVec2());
    guide.ResetCurrentOrder(30000);
    Step();
    EXPECT_EQ(guide.GetCurrentOrder(), 30000);

    // The touch area lies over the button and takes the tap. It tells the scripts, and the
    // button's own listener runs when _doUITouch is called.
    Tap(kMiddle + Vec2{100, 0});
    EXPECT_THAT(host.calls, testing::Contains(testing::HasSubstr(ToText(ConstCtrl::GuideTouch))));
    EXPECT_THAT(calls, IsEmpty()) << "the scripts decide";
    guide._doUITouch();
    EXPECT_THAT(calls, ElementsAre("click"));
    // Either way of ending has to take off the UIDepth that lifted the button, even with an order
    // set on it.
    for (const auto end : {&GuideMgr::_clearCurrentUIDepth, &GuideMgr::_doStop}) {
        guide._doUITarget();
        guide.ResetCurrentOrder(30000);
        (guide.*end)();
        Step(4);
        EXPECT_FALSE(button->GetComponent<UIDepth>());
    }

    EngineObject::DestroyNow(&button->GetSceneObject());
    guide._doUINormal(0, 0, true);
    // Runs from 0 to the limit plus 1, that is limit + 2 failing tries: 5 for a limit of 3. After
    // too many the manager gives up and calls jump and next, once each.
    for (int i = 0; i <= GameSettings::MaxGuideUIErrorFindCount + 1; ++i)
        guide._doUITouch();
    EXPECT_THAT(calls, ElementsAre("click", "jump", "next"));
}

TEST_F(GuideMgrTest, RunsWhileTheBackgroundCatchesTouches) {
    EXPECT_TRUE(guide.IsRunning());
    EXPECT_FALSE(guide.IsBatttleCanTouch());
    guide.SetGuideState(static_cast<int>(GuideMgr::eGuideState::CheckCondition));
    EXPECT_FALSE(guide.IsRunning());
    guide.SetGuideState(static_cast<int>(GuideMgr::eGuideState::Normal));
    guide.SetBgRaycast(false);
    EXPECT_FALSE(guide.IsRunning());
    // Checking counts as running by itself, even though the background lets touches through.
    guide.IsChecking = true;
    EXPECT_TRUE(guide.IsRunning());
}

TEST_F(GuideMgrTest, AStopEndsTheDragThatIsUnderWay) {
    guide._doSearching("tower", GuideMgr::SCENE, "", "");
    guide._doSceneTarget();
    guide._doSceneNormal(0, 0);
    guide._setTouchSize(100, 100);
    DragTo(kMiddle + Vec2{30, 0});
    EXPECT_TRUE(guide.IsCanDrag());
    // Stops with the finger still down, so the lift afterwards must find no drag to go on with.
    guide._doStop();
    Lift();
    EXPECT_FALSE(guide.IsCanDrag());
    guide._clearSceneTarget();

    // A card inside a scrolling hand: one drag moves both, so a stop has to end it for both.
    auto* hand = Add<ScrollRectEx>(Layer(ROOT_POPUP), "hand");
    auto* card = Add<DragItem>(hand->GetSceneObject(), "card");
    hand->content = &card->GetTransform();
    card->onDragBegin += [this](PointerData&) { calls.push_back("begin"); };
    card->onDragEnd += [this](PointerData&) { calls.push_back("end"); };
    guide.SetActiveRoot(true);
    guide._doSearching("card", GuideMgr::GLOBAL, "", "");
    guide._doUITarget();
    guide._doUINormal(0, 0, true);
    DragTo(kMiddle + Vec2{30, 0}, 1);
    EXPECT_THAT(calls, ElementsAre("begin"));
    EXPECT_TRUE(hand->IsDragging());
    guide._doStop();
    Lift(1);
    // The end comes once, although there is both a stop and a lift.
    EXPECT_THAT(calls, ElementsAre("begin", "end"));
    EXPECT_FALSE(hand->IsDragging());
}

TEST_F(GuideMgrTest, EachPartOfATargetGetsItsLayerBack) {
    SceneObject* part = SceneObject::Create("part", &tower->GetTransform());
    part->layer = ConstLayer::Attacker;
    guide._doSearching("tower", GuideMgr::SCENE, "", "");
    // Each part must get back its own layer, 0 for the tower and Attacker for its child, whether
    // or not a stop comes between.
    for (const bool isStopped : {false, true}) {
        guide._doSceneTarget();
        EXPECT_TRUE(tower->layer == ConstLayer::FxLayer && part->layer == ConstLayer::FxLayer);
        if (isStopped) guide._doStop();
        guide._clearSceneTarget();
        EXPECT_TRUE(tower->layer == 0 && part->layer == ConstLayer::Attacker);
    }
}

TEST_F(GuideMgrTest, ADragEndsOnlyWhereTheTutorialWantsIt) {
    guide._doSearching("tower", GuideMgr::SCENE, "", "");
    guide._doSceneTarget();
    guide._doSceneTarget(); // once more changes nothing
    // Raised from 1 to 6 by the first call and left there by the second, so that clearing can
    // bring back 1.
    EXPECT_EQ(battle.depth, 6);
    guide._doSceneTouch(*New<PointerData>());
    EXPECT_THAT(Touches(), ElementsAre("2", "1", "13"));
    EXPECT_EQ(last, kMiddle) << "taps the tower";
    guide._doSceneNormal(0, 0);
    guide._setTouchSize(100, 100);
    const Vec2 goal = kMiddle + Vec2{256, 0};
    // The world point seen at the goal at depth 5, the tower's own z.
    const Vec3 place = camera->ScreenToWorld(goal.ToVec3(5));
    guide.SetAppointedGuidePos(place.x, place.y, place.z, false);

    // 201 from the goal is too far and 199 further down is near enough. The ranges show in the
    // first case, the cast range in the second.
    DragTo(goal - Vec2{201, 0});
    EXPECT_TRUE(guide.IsBatttleCanTouch());
    EXPECT_TRUE(battle.hasRanges && !battle.hasCastRange);
    Lift();
    EXPECT_THAT(Touches(), ElementsAre("2", "7", "6", "13"));
    EXPECT_EQ(last, Vector2Ex::Max) << "casts nothing";
    DragTo(goal - Vec2{199, 0});
    EXPECT_TRUE(!battle.hasRanges && battle.hasCastRange);
    Lift();
    // The finger lifts 199 short, but the gesture is reported at the goal itself.
    EXPECT_NEAR(last.x, goal.x, 0.1f);
    Touches();

    // Judged by the direction alone.
    guide.SetAppointedGuidePos(place.x, place.y, place.z, true);
    // Points at 100 from the middle. The goal lies straight to the right, at 0 degrees, so 29 is
    // accepted and 31 is not.
    const auto towards = [](float degrees) {
        return kMiddle + Vec2{std::cos(degrees * DegToRad), std::sin(degrees * DegToRad)} * 100;
    };
    EXPECT_TRUE(guide.IsValidMaskByDir(towards(29)));
    EXPECT_FALSE(guide.IsValidMaskByDir(towards(31)));

    battle.hit = nullptr; // another tower, or none
    DragTo(goal);
    Lift();
    // Without the tower under the finger the lift adds nothing, where the drags before ended with
    // 6 and 13.
    EXPECT_THAT(Touches(), ElementsAre("2", "7"));
    guide.SetGuideState(static_cast<int>(GuideMgr::eGuideState::Stop));
    Tap(kMiddle);
    EXPECT_THAT(Touches(), IsEmpty()) << "the battle would begin what never ends";
    guide._clearSceneTarget();
    EXPECT_EQ(battle.depth, 1);
    EXPECT_EQ(tower->layer, 0);
}

TEST_F(GuideMgrTest, TheFingerPointsAgainAndAgain) {
    guide.SetAppointedTransform("tower");
    // Moved after it was named, so the finger has to follow the tower's present place.
    tower->GetTransform().SetPosition({2, 0, 5});
    auto* finger = Add<Image>(guide._rectRoot->GetSceneObject(), "finger");
    guide.TryDoFingerAnim(finger->GetSceneObject());
    Step(36);
    const Vec2 end = UICamera::Instance().FromScenePoint(tower->GetTransform().Position(), nullptr);
    EXPECT_LT(Vec2::Distance(finger->GetTransform().Position().ToVec2(), end), 0.05f);
    EXPECT_EQ(finger->GetTransform().LocalScale(), Vec3::One);
    // After 36 frames the finger rests on the tower at scale 1; a larger scale 4 frames later
    // shows that the movement has begun again.
    Step(4);
    EXPECT_GT(finger->GetTransform().LocalScale().x, 1) << "from the start";
    EXPECT_THROW(guide.SetAppointedTransform("nowhere"), NullReference);
}

} // namespace
} // namespace Orvan
