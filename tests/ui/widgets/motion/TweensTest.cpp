/*
 * Checks the tweens of the interface frame by frame: those started from code, the tweener
 * components that are driven by messages, and the templates that describe a tween in their fields.
 * A test builds widgets on the popup layer, starts something, lets a known number of frames of
 * 1/32 s pass and compares the value with what the elapsed time should give. Much of it is about
 * conflicts: who owns a value when two tweens or a direct change want it, what a call does from
 * within a tween's own callbacks, and whether script functions are released at the end.
 */
#include "engine/scene/Camera.h"
#include "ui/UiFixture.h"
#include "ui/ViewTool.h"
#include "ui/widgets/motion/AnimationBase.h"
#include "ui/widgets/motion/OrvanTweenAnimation.h"
#include "ui/widgets/motion/QorlPlayTween.h"
#include "ui/widgets/motion/QorlTweens.h"
#include "ui/widgets/motion/TweenUtil.h"
#include "ui/widgets/motion/TweenValues.h"
#include "ui/widgets/motion/UIFade.h"
#include "ui/widgets/motion/ViewMotion.h"
#include "ui/widgets/text/InlineText.h"

namespace Orvan {
namespace {

class Tweens : public UiFixture {
protected:
    // Its method is registered under a name, so that a `TweenCall` can find it by text; the count
    // then tells how often that happened.
    class Noter : public Behaviour {
        ORVAN_LOCAL_TYPE(Noter, Behaviour, "Test.Noter")
        static void Describe(TypeInfo& type) { type.Method("Note", &Noter::Note); }

    public:
        int count = 0;
        void Note() { ++count; }
    };

    // A widget on the popup layer.
    template <class T> static T* Widget() { return Add<T>(Layer(ROOT_POPUP), "widget"); }
    // Two frames more than the time needs, so that a tween of that length is surely over.
    // Fractions of a frame are cut: 0.3 s gives 9 + 2 = 11 frames.
    static void Pass(float seconds) { Step(static_cast<int>(seconds * 32) + 2); }

    // As a template has it: the object is hidden until all is set.
    static OrvanTweenAnimation* Describe(SceneObject& object, Component* target, TweenAnimationKind kind) {
        // Hidden first, because a component added to a shown object could start with half of its
        // fields set. The caller fills in the rest and then shows the object.
        object.SetActive(false);
        auto* one = object.AddComponent<OrvanTweenAnimation>();
        one->isValid = true;
        one->target = target;
        one->animationType = kind;
        return one;
    }

    Lines calls;
    const ScriptFunction function = Noting(calls, "end");
    // Read before a test hands the function to anything; a count that comes back to this value
    // shows that no tween still holds it.
    const long references = function.GetBody().use_count();
};

TEST_F(Tweens, ABarGainsTwoLevels) {
    auto* slider = Widget<Slider>();
    SceneObject& bar = slider->GetSceneObject();
    bar.SetActive(false);
    auto* animation = bar.AddComponent<AnimationSlider>();
    animation->Time = 2;
    animation->StartTime = 0.5f;
    // Three runs: from 0.25 to full, from empty to full, and from empty to 0.5. The bar is still
    // hidden, so the call is kept, function included, until it is shown.
    animation->CallAnimSliderStar(3, 0.25f, 0.5f, function);
    EXPECT_GT(function.GetBody().use_count(), references);
    bar.SetActive(true);
    // A quarter of a second is less than the `StartTime` of 0.5 s, so the bar has its first value
    // but does not move yet.
    Step(8);
    EXPECT_FLOAT_EQ(slider->GetValue(), 0.25f);
    const struct {
        float seconds;
        std::size_t runs;
    } steps[] = {{1.5f, 0}, {0.5f, 1}, {1.2f, 1}, {0.6f, 2}, {1.2f, 3}};
    for (const auto& [seconds, runs] : steps) {
        Pass(seconds);
        EXPECT_EQ(calls.size(), runs) << "after " << seconds;
    }
    EXPECT_FLOAT_EQ(slider->GetValue(), 0.5f);
    EXPECT_EQ(function.GetBody().use_count(), references);

    // Showing the bar again must not repeat an animation that was asked for by a call and has
    // ended, unlike the one below that nobody called for.
    bar.SetActive(false);
    bar.SetActive(true);
    Pass(3);
    EXPECT_FLOAT_EQ(slider->GetValue(), 0.5f) << "it stays as it ended";
    animation->CallAnimSliderStar(1, 0, 0.3f, {}); // while it is shown
    Pass(2);
    EXPECT_FLOAT_EQ(slider->GetValue(), 0.3f);

    auto* described = Widget<Slider>(); // by its template alone
    described->AddComponent<AnimationSlider>();
    for (int showing = 0; showing < 3; ++showing) {
        Step(8);
        EXPECT_GT(described->GetValue(), 0);
        EXPECT_LT(described->GetValue(), 1) << "it plays at each showing";
        Pass(1);
        EXPECT_EQ(described->GetValue(), 1);
        described->GetSceneObject().SetActive(false);
        described->GetSceneObject().SetActive(true);
    }
}

TEST_F(Tweens, TheLastToChangeAValueHasIt) {
    auto* slider = Widget<Slider>();
    TweenUtil::TweenSlider(*slider, 0.5f, 1)->onComplete += [&] { calls.push_back("first"); };
    Step(8);
    // The second tween takes the slider over from the first one, whose own goal of 0.5 must not
    // show up any more.
    TweenUtil::TweenSlider(*slider, 0.2f, 0.25f);
    Pass(1);
    EXPECT_FLOAT_EQ(slider->GetValue(), 0.2f);
    EXPECT_THAT(calls, ElementsAre("first")) << "who waits for its end hears of it all the same";
    TweenUtil::TweenSlider(*slider, 1, 0.5f);
    Step(8);
    // A value set from outside counts as a change, too: the running tween has to give up instead
    // of writing over it.
    slider->SetValue(0.1f);
    Pass(0.5f);
    EXPECT_FLOAT_EQ(slider->GetValue(), 0.1f);

    auto* text = Widget<Text>();
    text->text = "50";
    TweenUtil::TweenValue(*text, 100, 1);
    Step(8);
    // It starts from the number on show, which the first tween has just written. The text alone
    // therefore does not tell whose number it is, and still the first one has to stop.
    TweenUtil::TweenValue(*text, 60, 2); // which shows the same number at first
    Pass(2);
    EXPECT_EQ(text->text, "60");
    // More than a signed 32-bit integer holds (2147483647), both as an end and, in the next tween,
    // as a start.
    TweenUtil::TweenValue(*text, 3'000'000'000, 0.5f);
    Pass(0.5f);
    EXPECT_EQ(text->text, "3000000000");
    TweenUtil::TweenValue(*text, 0, 0.5f);
    Step(4);
    EXPECT_NE(text->text, "3000000000");
    // As with the slider, text that someone else has written ends the count.
    text->text = "none";
    Pass(0.5f);
    EXPECT_EQ(text->text, "none");

    // Two tweens of one scale would normally oust each other. Within a sequence they have to live
    // side by side, as each has its own stretch of time.
    MySequence sequence; // has two of them, and may begin anew
    Transform& place = text->GetTransform();
    sequence.Append(*TweenUtil::PlayScale(text->GetSceneObject(), Vec3::One * 2, 0.26f));
    sequence.Append(*TweenUtil::PlayScale(text->GetSceneObject(), Vec3::One * 3, 0.25f));
    // Without this the sequence would be gone at its end and could not be started again.
    sequence.seq->autoKill = false;
    for (int i = 0; i < 2; ++i) {
        // Nine frames are 0.281 s, just past the 0.26 s of the first part, so the scale is hardly
        // beyond 2.
        Step(9);
        EXPECT_NEAR(place.LocalScale().x, 2, 0.3f);
        Pass(0.25f);
        EXPECT_EQ(place.LocalScale().x, 3);
        sequence.Restart();
    }
    // The last `Restart` has left it running, and it would go on changing the scale of the text.
    sequence.Kill();

    // 360 and 0 degrees are the same orientation, so a tween that took the shortest way would not
    // move at all. The angle itself has to run down, through more than 180 first and less than 180
    // later.
    AnimationMgr::LocalEulerUI(text->GetSceneObject(), {0, 0, 360}, {0, 0, 0}, 1, {});
    Step(4);
    EXPECT_GT(place.LocalEuler().z, 180);
    Step(16);
    EXPECT_LT(place.LocalEuler().z, 180) << "once round";

    SceneObject& shown = Widget<Image>()->GetSceneObject();
    // This loops without end, so the scale can come to rest at 5 only if the template's tween has
    // been ousted.
    Describe(shown, &shown.GetTransform(), TweenAnimationKind::Scale)->loops = -1;
    shown.SetActive(true);
    Step(4);
    TweenUtil::PlayScale(shown, Vec3::One * 5, 0.25f);
    Pass(0.25f);
    EXPECT_EQ(shown.GetTransform().LocalScale().x, 5) << "a template's tween gives way, too";
}

TEST_F(Tweens, ANewParentIsNoNewPlace) {
    SceneObject& board = Widget<Image>()->GetSceneObject();
    // Numbers that binary floating point cannot hold exactly, so that a conversion into the
    // board's space and back would leave rounding errors.
    board.GetTransform().SetLocalPosition({33.3f, 7.7f, 0});
    board.GetTransform().SetLocalScale({0.7f, 0.7f, 1});
    SceneObject& object = Widget<Image>()->GetSceneObject();
    Transform& place = object.GetTransform();
    // Puts the object back under the layer and starts two tweens of 1 s. Eight frames later they
    // are a quarter through, so that the caller interferes with them in mid-course.
    const auto move = [&] {
        place.SetParent(&Layer(ROOT_POPUP).GetTransform(), false);
        place.SetLocalPosition({0, 0, 0});
        place.SetLocalScale(Vec3::One);
        TweenUtil::PlayMoveTo(object, {100, 50, 0}, 1);
        TweenUtil::PlayScale(object, {3, 3, 3}, 1);
        Step(8);
    };
    move();
    for (int i = 0; i < 20; ++i) {
        const Vec3 before = place.LocalPosition();
        // Asks where the object lies as seen from the board: at x = 40 that is (40 - 33.3) / 0.7,
        // about 9.57. The question must neither move the object nor stop its tween.
        const Vec3 seen = ViewTool::GetLocalPosWith(object, board);
        EXPECT_EQ(place.LocalPosition(), before);
        EXPECT_NEAR(seen.x, (before.x - 33.3f) / 0.7f, 0.01f);
        Step();
    }
    EXPECT_GT(place.LocalPosition().x, 80) << "it goes on while it is asked for";
    // A change of parent alters the local values, though nobody has set a new place. The tweens
    // have to go on and reach their ends as measured under the new parent.
    place.SetParent(&board.GetTransform());
    Pass(0.5f);
    EXPECT_EQ(place.LocalPosition(), (Vec3{100, 50, 0}));
    EXPECT_EQ(place.LocalScale(), (Vec3{3, 3, 3}));

    move();
    place.SetParent(&board.GetTransform());
    place.SetLocalPosition({1, 2, 0});
    Pass(1);
    EXPECT_EQ(place.LocalPosition(), (Vec3{1, 2, 0})) << "but a place that is set stays";
    // The same in the other order: the place is set first and converted afterwards. What counts is
    // the value after the conversion, hence it is read only then.
    move();
    place.SetLocalPosition({1, 2, 0});
    place.SetParent(&board.GetTransform());
    const Vec3 set = place.LocalPosition();
    Pass(1);
    EXPECT_EQ(place.LocalPosition(), set);
}

TEST_F(Tweens, TextsCountAndGrow) {
    auto* text = Widget<Text>();
    TweenUtil::TweenTimeValue(*text, 90, 120, 0.5f);
    EXPECT_EQ(text->text, "90");
    Step(2);
    EXPECT_EQ(text->text.substr(0, 3), "00:");
    Pass(0.5f);
    EXPECT_EQ(text->text, "02:00");
    TweenUtil::TweenTimeValue(*text, 60, 0, 2);
    // Half of the 2 s is over, and so half of the 60 s, shown as minutes and seconds.
    Step(32);
    EXPECT_EQ(text->text, "00:30");
    Pass(1);
    EXPECT_EQ(text->text, "00:00");

    text->text = "12.6";
    // The start is taken from the text as it stands, with its fraction, but what is shown are
    // whole numbers.
    const TweenUtil::Teener count = TweenUtil::TweenValue(*text, 20, 1);
    count->OnComplete(function);
    Step();
    EXPECT_EQ(text->text.substr(0, 2), "13");
    Pass(1);
    EXPECT_EQ(text->text, "20");
    EXPECT_THAT(calls, ElementsAre("end"));
    EXPECT_EQ(function.GetBody().use_count(), references);
    count->Pause(); // it is gone

    text->fontSize = 20;
    TweenUtil::TweenTextFont(*text, "+4", 40, 0.1f);
    Step(3);
    // After three frames the font has nearly grown to 40. The second tween must not take that size
    // for the one to return to: the text ends at 20 and white, as it was before both.
    TweenUtil::TweenTextFont(*text, "+5", 40, 0.1f); // before the first one is over
    EXPECT_EQ(text->color, Color::Green);
    Pass(0.15f);
    EXPECT_EQ(text->fontSize, 40);
    Pass(0.5f);
    EXPECT_EQ(text->fontSize, 20);
    EXPECT_EQ(text->color, Color::White);
}

TEST_F(Tweens, MovesBeginWhereTheyAreTold) {
    auto* image = Widget<Image>();
    SceneObject& object = image->GetSceneObject();
    Transform& place = object.GetTransform();
    AnimationMgr::LocalMoveAnchorUI(object, {100, 0}, {200, 40}, 0.5f, function);
    // Checked before a frame has passed: the start value is set by the call itself, so the old
    // place does not flash up.
    EXPECT_EQ(place.Rect()->anchoredPosition, (Vec2{100, 0}));
    AnimationMgr::FadeImage(object, 0.2f, 0.7f, 0.5f, {});
    EXPECT_FLOAT_EQ(image->color.a, 0.2f);
    Pass(0.5f);
    EXPECT_EQ(place.Rect()->anchoredPosition, (Vec2{200, 40}));
    EXPECT_FLOAT_EQ(image->color.a, 0.7f);
    EXPECT_THAT(calls, ElementsAre("end"));

    place.SetLocalPosition({0, 0, 0});
    // The way leads from 0 over 10 to 100. If each leg had the same time, the object would be at
    // 10 after half a second; measured by length it is at 50. The curve has a slope of 1 at both
    // keys and so adds no easing.
    TweenUtil::PlayMove(object, {{10, 0, 0}, {100, 0, 0}}, 1)
        ->SetEase(AnimationCurve({{0, 0, 1, 1}, {1, 1, 1, 1}}));
    Step(16);
    EXPECT_NEAR(place.LocalPosition().x, 50, 2) << "evenly, however far the points lie apart";

    TweenUtil::PlayColor(*image, {1, 0, 0}, 0.1f);
    Pass(0.1f);
    // The alpha is tweened along with the rest, from 0.7 to 0.
    EXPECT_EQ(image->color, (Color{1, 0, 0, 0}));
}

TEST_F(Tweens, AGroupTellsOfItsLastAnimation) {
    auto* quick = Widget<AnimationScale>();
    auto* slow = Add<AnimationUIMove>(quick->GetSceneObject(), "slow");
    quick->TargetScale = {2, 2, 2};
    slow->TargetVec = slow->GetTransform().Position() + Vec3{250, 0, 0};
    slow->Speed = 100;
    // Set on the parent, the callback covers the child's animation as well. The time of the move
    // is worked out here from its speed: 250 / 100 = 2.5 s.
    AnimationBase::SetAnimationCallback(quick->GetSceneObject(), function);
    EXPECT_FLOAT_EQ(slow->Time, 2.5f);
    quick->Time = slow->Speed = 0.25f;
    slow->Time = 0.5f;
    // With a speed below zero the `Time` just set is used as it is. The object is then hidden and
    // shown to play both animations anew.
    slow->Speed = -1;
    quick->GetSceneObject().SetActive(false);
    quick->GetSceneObject().SetActive(true);
    // Eleven frames, or 0.34 s: the scale is done after 0.25 s, but the move needs 0.5 s, so the
    // group has nothing to tell yet.
    Pass(0.3f);
    EXPECT_THAT(calls, IsEmpty());
    EXPECT_EQ(quick->GetTransform().LocalScale(), (Vec3{2, 2, 2}));
    Pass(0.3f);
    EXPECT_THAT(calls, ElementsAre("end SceneObject"));
    EngineObject::DestroyNow(&quick->GetSceneObject());
    EXPECT_EQ(function.GetBody().use_count(), references);
}

TEST_F(Tweens, TweenersEase) {
    auto* tweener = Widget<QorlTweenPosition>();
    // Switched off, so that no frame moves it and only `Sample` decides the value. With an end of
    // 1 the x is the eased factor itself.
    tweener->SetEnabled(false);
    tweener->to = {1, 0, 0};
    using enum QorlTweener::Method;
    const struct {
        QorlTweener::Method method;
        bool isSteep;
        float factor, eased;
    } eases[] = {{Linear, false, 0.3f, 0.3f},         {EaseIn, false, 0.5f, 0.29289f},
                 {EaseIn, true, 0.5f, 0.08579f},      {EaseOut, false, 0.5f, 0.70711f},
                 {EaseInOut, false, 0.25f, 0.09085f}, {EaseInOut, true, 0.9f, 0.99992f},
                 {BounceIn, false, 0.2f, 0.30274f},   {BounceOut, true, 0.8f, 0.69726f}};
    for (const auto& [method, isSteep, factor, eased] : eases) {
        tweener->method = method;
        tweener->steeperCurves = isSteep;
        tweener->Sample(factor, false);
        EXPECT_NEAR(tweener->value().x, eased, 0.0005f) << static_cast<int>(method) << " at " << factor;
    }
}

TEST_F(Tweens, TweenersPlayTurnRoundAndFinish) {
    SceneObject& object = Widget<Image>()->GetSceneObject();
    // With a duration of 0 the end value is there at once, and the tweener is left switched off.
    TweenUtil::TweenCanvasAlpha(object, 0.2f, 0.8f, 0);
    auto* group = object.GetComponent<CanvasGroup>();
    ASSERT_TRUE(group);
    EXPECT_FLOAT_EQ(group->alpha, 0.8f);
    auto* fade = object.GetComponent<QorlTweenCanvas>();
    EXPECT_FALSE(fade->IsEnabled());

    fade->duration = 1;
    fade->style = QorlTweener::Style::PingPong;
    fade->ResetToBeginning();
    fade->SetTweenFactor(0.9f);
    fade->Play();
    // One long frame: 0.9 + 0.3 = 1.2 goes past the end by 0.2, which is carried over into the way
    // back as 1 - 0.2 = 0.8.
    EngineLoop::Step(0.3f);
    EXPECT_NEAR(fade->tweenFactor(), 0.8f, 0.001f);
    EXPECT_EQ(fade->direction(), QorlTweener::Direction::Reverse);
    // It is still on its way back, so playing once now ends at the start value of 0.2.
    fade->style = QorlTweener::Style::Once;
    EngineLoop::Step(1);
    EXPECT_FLOAT_EQ(group->alpha, 0.2f);
    EXPECT_FALSE(fade->IsEnabled());

    auto* player = object.AddComponent<QorlPlayTween>();
    player->disableWhenFinished = QorlPlayTween::DisableCondition::DisableAfterForward;
    Step();
    player->OnClick();
    // The tween takes 1 s. The first pass is 30 frames, or 0.94 s, and the object is still there;
    // the next one goes over the end, and the player hides it.
    Pass(0.9f);
    EXPECT_TRUE(object.ActiveSelf());
    Pass(0.2f);
    EXPECT_FALSE(object.ActiveSelf());
    EXPECT_FLOAT_EQ(group->alpha, 0.8f);
}

TEST_F(Tweens, TweenersAndTheirTriggersAreCalledByName) {
    SceneObject& first = Widget<QorlTweenPosition>()->GetSceneObject();
    SceneObject& second = Widget<QorlTweenPosition>()->GetSceneObject();
    auto *tweener = first.GetComponent<QorlTweenPosition>(), *next = second.GetComponent<QorlTweenPosition>();
    tweener->to = next->to = {8, 0, 0};
    tweener->duration = next->duration = 0.25f;
    tweener->SetEnabled(false);
    next->SetEnabled(false);
    tweener->eventReceiver = &second;
    // When the first tweener ends, this name is sent as a message to the second object, whose own
    // tweener then starts.
    tweener->callWhenFinished = "Play"; // one after the other
    first.SendMessage("Play");
    Pass(0.2f);
    EXPECT_FALSE(next->IsEnabled());
    Pass(0.4f);
    EXPECT_EQ(next->value().x, 8);

    auto* player = second.AddComponent<QorlPlayTween>();
    using enum QorlPlayTween::Trigger;
    const struct {
        QorlPlayTween::Trigger trigger;
        const char* message;
        // `false` as an argument plays backwards, to 0.
        Value argument;
        float end;
    } cases[] = {{OnHover, "OnHover", false, 0},       {OnPress, "OnPress", true, 8},
                 {OnSelect, "OnSelect", false, 0},     {OnDoubleClick, "OnDoubleClick", {}, 8},
                 {OnDoubleClick, "OnClick", false, 8}, {OnClick, "Play", false, 0},
                 {OnClick, "OnClick", {}, 8}};
    for (const auto& [trigger, message, argument, end] : cases) {
        player->trigger = trigger;
        second.SendMessage(message, argument);
        Pass(0.3f);
        EXPECT_EQ(next->value().x, end) << message;
    }
    // A name that nobody answers to is accepted in silence here, while the same name sent directly
    // is logged.
    tweener->callWhenFinished = "Nothing"; // its end may be told to nobody
    first.SendMessage("PlayReverse");
    Pass(0.3f);
    EXPECT_EQ(tweener->value().x, 0);
    EXPECT_THAT(log, IsEmpty());
    second.SendMessage("Nothing");
    EXPECT_THAT(log, ElementsAre(testing::HasSubstr("the method Nothing")));
}

TEST_F(Tweens, AButtonGrowsUnderAFinger) {
    auto* button = Widget<QorlButtonScale>();
    Transform& place = button->GetTransform();
    place.SetLocalScale({2, 2, 2});
    Step();
    button->OnHover(true);
    Pass(0.2f);
    // 2.2 and 2.1 are 1.1 and 1.05 times the scale of 2 that was set before the first frame, so
    // the button grows from its own size, not from 1.
    EXPECT_NEAR(place.LocalScale().x, 2.2f, 0.001f);
    button->OnPress(true);
    Pass(0.2f);
    EXPECT_NEAR(place.LocalScale().x, 2.1f, 0.001f);
    button->OnPress(false);
    // No frame follows, so switching the button off has to restore its scale at once, without a
    // tween.
    button->SetEnabled(false);
    EXPECT_FLOAT_EQ(place.LocalScale().x, 2);
}

TEST_F(Tweens, TemplatesTellWhenTheyPlay) {
    auto* camera = Widget<Camera>();
    SceneObject& object = camera->GetSceneObject();
    auto* one = Describe(object, camera, TweenAnimationKind::CameraAspect);
    one->easeType = Ease::Linear;
    one->beginValueFloat = 1;
    one->endValueFloat = 2;
    const auto player = std::make_shared<TweenCall>();
    player->target = &Add<Noter>(object, "noter")->GetSceneObject();
    player->method = "Note";
    one->onPlay = {player};
    object.SetActive(true);
    // A reference, so the checks below see the count as it is at that moment.
    const int& plays = player->target->GetComponent<Noter>()->count;
    Step(16);
    EXPECT_NEAR(camera->aspect, 1.5f, 0.05f);
    // Turning round while it runs is no new start, so the count stays at 1. It goes up when a
    // tween that stands still is set going, as the second `TogglePause` and `PlayForward` do.
    one->PlayBackwards();
    Step(4);
    one->TogglePause();
    EXPECT_EQ(plays, 1);
    Step(4);
    const float paused = camera->aspect;
    one->TogglePause();
    Step(4);
    EXPECT_LT(camera->aspect, paused) << "it goes on the way that it had";
    EXPECT_EQ(plays, 2);
    one->Pause();
    Step(4);
    // Back to the start value at once and without a start being counted.
    one->Rewind();
    EXPECT_EQ(camera->aspect, 1);
    EXPECT_EQ(plays, 2);
    one->PlayForward();
    Step(4);
    EXPECT_GT(camera->aspect, 1);
    EXPECT_EQ(plays, 3);
    one->Pause();
    OrvanTweenAnimation::PlayAllById(""); // of none
    EXPECT_FALSE(one->tween->IsPlaying());
}

TEST_F(Tweens, TemplatesAreCalledByName) {
    SceneObject& object = Widget<Image>()->GetSceneObject();
    for (const auto kind : {TweenAnimationKind::Scale, TweenAnimationKind::LocalMove}) {
        auto* one = Describe(object, &object.GetTransform(), kind);
        one->easeType = Ease::Linear;
        one->endValueV3 = {8, 8, 8};
        one->id = "grow";
        // Nothing moves until a message asks for it, and a finished tween stays usable for the
        // messages that come after.
        one->autoPlay = one->autoKill = false;
    }
    object.SetActive(true);
    const struct {
        const char* message;
        Value argument;
        // The scale goes from 0 to 8 in 1 s, so a quarter of a second is worth 2. The rows
        // continue from one another: `Play` reaches 2, the first `TogglePause` holds it there and
        // the second lets it go on to 4.
        float scale; // a quarter of a second later
    } cases[] = {{"Play", {}, 2},
                 {"TogglePause", {}, 2},
                 {"TogglePause", {}, 4},
                 {"PlayBackwards", {}, 2},
                 {"PlayForward", {}, 4},
                 {"Pause", {}, 4},
                 {"PlayById", "grow", 6},
                 {"Restart", {}, 2},
                 {"Rewind", {}, 0},
                 {"PlayAllById", "grow", 2},
                 {"Complete", {}, 8},
                 {"RestartById", "grow", 2},
                 {"RestartAllById", "grow", 2},
                 {"RewindAndPlayNext", {}, 2},
                 {"PlayNext", {}, 4}};
    for (const auto& [message, argument, scale] : cases) {
        object.SendMessage(message, argument);
        Step(8);
        EXPECT_NEAR(object.GetTransform().LocalScale().x, scale, 0.6f) << message;
    }
    EXPECT_NEAR(object.GetTransform().LocalPosition().x, 2, 0.3f) << "the next one is the second";

    // A tween that begins anew whenever it moves only stays where it is.
    const auto again = std::make_shared<TweenCall>();
    again->target = &object;
    again->method = "Restart";
    // The first of the two templates, the one that scales. Its update call starts it again from
    // within the update, which must neither recurse nor let the scale leave 0.
    object.GetComponent<OrvanTweenAnimation>()->onUpdate = {again};
    Step(4);
    EXPECT_EQ(object.GetTransform().LocalScale().x, 0);
    EXPECT_THAT(log, IsEmpty());
    object.SendMessage("Pause");
    Step(2);
    // Set while the tween is paused, so the unknown name is met only when it plays again.
    again->method = "Nothing";
    object.SendMessage("Play");
    Step(4);
    EXPECT_THAT(log, ElementsAre(testing::HasSubstr("the method Nothing"))) << "once, not in every frame";
    object.SendMessage("Kill");
    EXPECT_FALSE(object.GetComponent<OrvanTweenAnimation>()->tween);
}

TEST_F(Tweens, TemplatesMoveTheirTweenInItsOwnCalls) {
    const struct {
        float duration;
        Lines updates, ends; // what the tween is told in them
        // A tween of 0.125 s that starts again at its end gets four ends into 0.5 s. With no
        // duration, or completed in its first update, it ends in each of the 16 frames.
        int count;           // of the ends within half a second
    } cases[] = {{0.125f, {}, {"Restart"}, 4},
                 {0, {}, {"Restart"}, 16},
                 {0.125f, {"Complete"}, {"Restart"}, 16},
                 {0.125f, {}, {"Restart", "Complete"}, 1},
                 {0.125f, {}, {"RewindAndPlayNext", "Complete"}, 1},
                 {0.125f, {}, {"PlayBackwards", "Complete"}, 1},
                 {0.125f, {}, {"Restart", "Complete", "Restart"}, 4}};
    for (const auto& [duration, updates, ends, count] : cases) {
        SceneObject& object = Widget<Noter>()->GetSceneObject();
        auto* one = Describe(object, &object.GetTransform(), TweenAnimationKind::Scale);
        one->duration = duration;
        one->autoKill = false;
        const auto tell = [&](OrvanTweenAnimation::Calls& list, const std::string& method) {
            list.push_back(std::make_shared<TweenCall>());
            list.back()->target = &object;
            list.back()->method = method;
        };
        for (const std::string& method : updates)
            tell(one->onUpdate, method);
        // Comes first in the list, so an end is counted before the calls after it move the tween.
        tell(one->onComplete, "Note");
        for (const std::string& method : ends)
            tell(one->onComplete, method);
        object.SetActive(true);
        Step(16);
        EXPECT_EQ(object.GetComponent<Noter>()->count, count) << testing::PrintToString(ends);
        EngineObject::DestroyNow(&object);
    }
}

TEST_F(Tweens, ATemplateTurnsEvenlyAfterDays) {
    SceneObject& object = Widget<Image>()->GetSceneObject();
    auto* turn = Describe(object, &object.GetTransform(), TweenAnimationKind::LocalRotate);
    turn->easeType = Ease::Linear;
    turn->endValueV3 = {0, 0, 90};
    turn->loops = -1;
    turn->loopType = LoopType::Incremental;
    object.SetActive(true);
    // One frame of a week and a second. At 90 degrees a second the full days are whole turns,
    // which leaves 90. So far out a 32-bit float counts time in steps of 1/16 s and would lose the
    // next frame of 1/32 s, or 2.8125 degrees.
    EngineLoop::Step(7 * 86400 + 1);
    Step();
    EXPECT_NEAR(object.GetTransform().LocalEuler().z, 90 + 90 / 32.0f, 0.01f);
}

TEST_F(Tweens, TemplatesDescribeTweens) {
    const auto describe = [](SceneObject& object, Component* target, TweenAnimationKind kind) {
        auto* one = Describe(object, target, kind);
        one->duration = 0.5f;
        return one;
    };
    auto* image = Widget<Image>();
    SceneObject& object = image->GetSceneObject();
    Transform& place = object.GetTransform();
    std::vector<OrvanTweenAnimation*> all;
    for (int i = 0; i < 3; ++i) {
        all.push_back(describe(object, &place, TweenAnimationKind::Move));
        all.back()->beginValueV3 = {0, 100.0f * static_cast<float>(i), 0};
        all.back()->endValueV3 = {50, 100.0f * static_cast<float>(i), 0};
        // All three are made for the same place, but none may write its begin value before it is
        // played, so the place stays at (7, 7).
        all.back()->autoPlay = false;
        all.back()->autoKill = false;
    }
    place.AddRect().anchoredPosition = {7, 7};
    object.SetActive(true);
    Step(4);
    EXPECT_EQ(place.Rect()->anchoredPosition, (Vec2{7, 7}));
    all[0]->PlayNext();
    Pass(0.5f);
    EXPECT_EQ(place.Rect()->anchoredPosition, (Vec2{50, 0}));
    all[0]->PlayNext();
    Pass(0.5f);
    EXPECT_EQ(place.Rect()->anchoredPosition, (Vec2{50, 100}));
    // Although the second one moved last, the place goes back to where the first began, not to (0,
    // 100).
    all[0]->Rewind();
    EXPECT_EQ(place.Rect()->anchoredPosition, Vec2::Zero);

    auto* words = Widget<Text>();
    auto* typing = describe(words->GetSceneObject(), words, TweenAnimationKind::Text);
    typing->endValueString = "a<color=#FF0000>bcd</color>";
    typing->optionalBool0 = true;
    typing->easeType = Ease::Linear;
    words->GetSceneObject().SetActive(true);
    // Half of the time shows half of the four visible letters. The tags do not count as letters,
    // and the colour is closed even though its text is not complete.
    Step(8);
    EXPECT_EQ(words->text, "a<color=#FF0000>b</color>");
    Pass(0.5f);
    EXPECT_EQ(words->text, typing->endValueString);

    auto* rich = Widget<InlineText>();
    auto* fade = describe(rich->GetSceneObject(), rich, TweenAnimationKind::Fade);
    fade->endValueFloat = 1;
    fade->isRelative = true;
    rich->GetSceneObject().SetActive(true);
    EXPECT_FLOAT_EQ(rich->color.a, 0);
    // The end is worked out from the start once, when the tween is made. The flag is cleared with
    // it, so the start is not added a second time.
    EXPECT_FALSE(fade->isRelative);
    Pass(0.5f);
    EXPECT_FLOAT_EQ(rich->color.a, 1);

    auto* shaken = Widget<Image>();
    auto* shake =
        describe(shaken->GetSceneObject(), &shaken->GetTransform(), TweenAnimationKind::ShakePosition);
    shake->endValueV3 = {20, 20, 0};
    shake->optionalInt0 = 10;
    shake->optionalFloat0 = 90;
    shaken->GetSceneObject().SetActive(true);
    EXPECT_EQ(shake->GetTweens().size(), 2u);
    Step(3);
    EXPECT_NE(shaken->GetTransform().Rect()->anchoredPosition, Vec2::Zero);
    // A shake has to end where it began, whatever way it took.
    Pass(0.6f);
    EXPECT_NEAR(shaken->GetTransform().Rect()->anchoredPosition.Length(), 0, 0.01f);

    // Without a target no tween can be made; that is reported with the name of the object.
    describe(*SceneObject::Create("lost"), nullptr, TweenAnimationKind::Move)
        ->GetSceneObject()
        .SetActive(true);
    EXPECT_THAT(log, testing::Contains(testing::HasSubstr("lost: the tween has no target")));
}

TEST_F(Tweens, PartsFillGrowAndFade) {
    auto* image = Widget<Image>();
    image->SetFillAmount(0.2f);
    auto* fill = image->AddComponent<FillImageAnimation>();
    fill->img = image;
    fill->target = 0.6f;
    fill->time = 0.5f;
    fill->Play();
    // Half of the 0.5 s, so the fill is halfway between 0.2 and 0.6.
    Step(8);
    EXPECT_NEAR(image->GetFillAmount(), 0.4f, 0.03f);
    // Lower than the fill on show: it does not run backwards but is set there by `Play` itself,
    // before a frame has passed.
    fill->target = 0.1f;
    fill->Play();
    EXPECT_FLOAT_EQ(image->GetFillAmount(), 0.1f);
    fill->target = 0.5f;
    fill->time = 0;
    fill->Play();
    Step();
    EXPECT_FLOAT_EQ(image->GetFillAmount(), 0.5f) << "at once, but no farther";

    auto* fade = image->AddComponent<UIFade>();
    fade->fromAlpha = 1;
    fade->delay = fade->duration = 0.25f;
    // 12 frames are 0.375 s: 0.25 s of delay and then half of the fade. The 8 after them go beyond
    // its end.
    Step(12);
    EXPECT_NEAR(image->color.a, 0.5f, 0.1f);
    Step(8);
    EXPECT_FLOAT_EQ(image->color.a, 0);
}

TEST_F(Tweens, ATweenTellsTheScriptsOfItsEnd) {
    auto* animation = Widget<TweenAnimation>();
    // Made by hand and given an id, as the notices below look for tweens by that id.
    animation->tween = Tween::Create(&animation->GetSceneObject(), 0.1f, {});
    animation->tween->id = "in";
    ComViewLoader view(&Layer(ROOT_POPUP));
    view.AddNames("widget", rect_);
    view.LoadWidget();
    for (const char* id : {"in", "out"})
        ViewMotion::AddCompleteViewNotify(view, rect_, EventHash("widget"), id, 5);
    // There is no tween with the second id. That is logged, and the notice for the first one works
    // all the same.
    EXPECT_THAT(log, testing::Contains(testing::HasSubstr("Can't find any tween by id:out")));
    Step(5);
    // Taking the calls out leaves the list empty for the checks that follow.
    EXPECT_THAT(std::exchange(host.calls, {}), ElementsAre("Notify.ViewCsToLua 5"));
    log.clear();

    // Those on parts that have never been shown, too. They go on as those of others do.
    const struct {
        const char* what;
        void (*call)(OrvanTweenAnimation&);
    } ways[] = {
        {"once it is shown",
         [](auto& first) {
             first.GetSceneObject().SetActive(true);
             Step(5);
             // Shown for longer than the tween lasts and still at its old scale: the pause from
             // before the first showing holds.
             EXPECT_EQ(first.GetTransform().LocalScale(), Vec3::One);
             first.Play();
         }},
        {"before that", [](auto& first) { first.Restart(); }},
        {"by their id", [](auto&) { ViewTool::RestartTween("later"); }},
    };
    for (const auto& [what, call] : ways) {
        SceneObject& part = Add<Image>(animation->GetSceneObject(), "part")->GetSceneObject();
        for (const auto kind : {TweenAnimationKind::LocalMove, TweenAnimationKind::Scale}) {
            auto* described = Describe(part, &part.GetTransform(), kind);
            described->endValueV3 = {2, 2, 2};
            described->duration = 0.1f;
            described->id = "later";
        }
        // Both templates of the part have this id, so the scripts are told twice, once for each
        // tween.
        ViewMotion::AddCompleteViewNotify(view, rect_, EventHash("widget"), "later", 6);
        ViewMotion::PauseTween(view, rect_, EventHash("widget"));
        EXPECT_THAT(log, IsEmpty());
        call(*part.GetComponent<OrvanTweenAnimation>());
        Step(5);
        part.SetActive(true);
        Step(5);
        EXPECT_EQ(part.GetTransform().LocalScale(), (Vec3{2, 2, 2})) << what;
        EXPECT_EQ(part.GetTransform().LocalPosition(), (Vec3{2, 2, 2})) << what;
        EXPECT_EQ(std::exchange(host.calls, {}), Lines(2, "Notify.ViewCsToLua 6")) << what;
        // The tween has ended and is gone, as `autoKill` was left on. Starting it again can only
        // be reported.
        part.GetComponent<OrvanTweenAnimation>()->Restart();
        EXPECT_THAT(log, ElementsAre(testing::HasSubstr("`autoKill` ends it")));
        part.AddComponent<OrvanTweenAnimation>()->Restart();
        EXPECT_THAT(log.back(), testing::HasSubstr("it needs `isActive` and `isValid`"));
        log.clear();
        // The next way makes a new part with the same name and ids; what is left of this one would
        // be told of again and spoil the count.
        EngineObject::DestroyNow(&part);
    }
}

} // namespace
} // namespace Orvan
