/*
 * Connects scripts to animation: tweens, looping circles, animations of a view's widgets, movement
 * helpers, and the components that fill images or turn lottery wheels. Calls on a view find the
 * widget by hash or name, those in UtilLua start from a scene object or from the wheel itself. The
 * lambdas hold little logic; they fix the argument order and the script name.
 */
#include "battle/view/models/MonoAnimation.h"
#include "engine/ui/Text.h"
#include "script/bindings/util/Arguments.h"
#include "ui/widgets/motion/AnimationBase.h"
#include "ui/widgets/motion/CircleLoop.h"
#include "ui/widgets/motion/LotteryWheels.h"
#include "ui/widgets/motion/TweenUtil.h"
#include "ui/widgets/motion/UIFade.h"
#include "ui/widgets/motion/ViewMotion.h"

namespace Orvan::Script {
namespace {

const Binding kMotion("Orvan", [](const Module& orvan) {
    using T = TweenUtil;
    // TweenUtil can be constructed by scripts, without arguments.
    orvan.Class<T>()
        .construct<void()>()
        .members<&T::PlayMove, &T::PlayMoveTo, &T::PlayColor, &T::PlayScale, &T::PlayRoate, &T::TweenValue,
                 &T::TweenValueWithFormat, &T::TweenTimeValue, &T::TweenText, &T::TweenTextFont,
                 &T::TweenSlider, &T::TweenChildScale, &T::TweenCanvasAlpha>();
    orvan.Class<MyTeener>();
    orvan.Class<MySequence>();

    using L = CircleLoop;
    orvan.Class<L>()
        .members<&L::OnResetItemIndex, &L::OnTweenCompelete, &L::OnChangeSelect, &L::OnNearSelect, &L::Init,
                 &L::GetIndex, &L::SelecIndex>();
    orvan.Class<MonoAnimation>().members<&MonoAnimation::Play, &MonoAnimation::GetLength>();

    using namespace ViewMotion;
    using C = ComViewLoader;
    orvan.Class<C>()
        .members<&SetTxtAnim, &SetTxtTimeAnim, &SetTxtNumberAnim, &SetTxtNumberAnimWithFmt, &SetSldValueAnim,
                 &AnimImgAlphaStart, &CallAnimSliderStar>()
        .bind<[](C& view, int hash, float value, float seconds) {
            // SetSldAnim has two forms that differ only in the second argument, a hash or a name.
            SetSldValueAnim(view, hash, value, seconds);
        },
              [](C& view, const std::string& name, float value, float seconds) {
                  // The name becomes a hash here, so both forms reach the same SetSldValueAnim.
                  SetSldValueAnim(view, view.GetHash(name), value, seconds);
              }>("SetSldAnim")
        .members<&SetAnimInt, &PlayAnimByName, &PlayAnimOnGO, &PlayAnimatorByName, &TweenRestart, &Playbacks,
                 &GetTweenDuration, &PauseTween, &AddCompleteViewNotify, &TweenRestartByID>()
        .bind<[](C&) {}>("StopAnim");
});

const Binding kFromStart("", [](const Module& globals) {
    using A = AnimationMgr;
    globals.Sub("AnimationMgr")
        .members<&A::LocalMoveUI, &A::LocalMoveAnchorUI, &A::LocalMoveToAnchorUI, &A::LocalScaleUI,
                 &A::LocalEulerUI, &A::MoveUI, &A::Lerp, &A::FadeImage, &A::FollowTarget>();
});

const Binding kComponents("Orvan.UtilLua", [](const Module& util) {
    util.bind<[](const SceneObject& go, float target, float time) {
            // Need turns the pointer from GetComponent into the reference used below.
            auto& animation = Need(go.GetComponent<FillImageAnimation>());
            // Play takes no arguments, so target and time have to be in place before it is called.
            animation.target = target;
            animation.time = time;
            animation.Play();
        }>("SetImageFillAnimation")
        .bind<[](const SceneObject& go, const ScriptFunction& call) {
            AnimationBase::SetAnimationCallback(go, call);
        }>("AddAnimationCallback")
        .bind<[](SceneObject& go, bool isRole) {
            // A component is added without looking for one already there, so scripts should call
            // this once per object and keep the result.
            auto* animation = go.AddComponent<MonoAnimation>();
            // Init runs before the script receives the component, so no script sees it without its
            // role flag set.
            animation->Init(isRole);
            return animation;
        }>("AddComMonoAnimation");
});

// Two kinds of wheel share this table. Stopping, idling and reading or setting the index are bound
// for WheelRotate; WheelActive has PlayWheelActive alone.
const Binding kWheels("Orvan.UtilLua", [](const Module& util) {
    using W = WheelRotate;
    using A = WheelActive;
    util.bind<[](W& wheel, int targetIndex, int round, int countPerRound, float angle,
                 const ScriptFunction& callback) {
            // Three ints stand in a row here, so the compiler won't notice if two of them change
            // places.
            wheel.PlayAnimation(targetIndex, round, countPerRound, angle, callback);
        }>("PlayWheelAnim")
        .bind<[](W& wheel) { wheel.StopAnim(); }>("StopWheelAnim")
        .bind<[](W& wheel, int countPerRound, float angle) { wheel.PlayIdle(countPerRound, angle); }>(
            "PlayWheelIdle")
        .bind<[](W& wheel, int index) { wheel.SetCurIndex(index); }>("SetWheelIndex")
        .bind<[](const W& wheel) { return wheel.CurIndex; }>("GetWheelIndex")
        .bind<[](A& wheel, int startIndex, int targetIndex, int round, int countPerRound,
                 const ScriptFunction& callback, const ScriptFunction& callAtOverIndex) {
            // Both callbacks have the same type and the four numbers before them are all ints. A
            // swap would compile, so check the order against PlayAnimation when changing either
            // side.
            wheel.PlayAnimation(startIndex, targetIndex, round, countPerRound, callback, callAtOverIndex);
        }>("PlayWheelActive");
});

} // namespace
} // namespace Orvan::Script
