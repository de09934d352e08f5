#include "battle/view/models/MonoAnimation.h"
#include "engine/ui/Text.h"
#include "script/bindings/util/Arguments.h"
#include "ui/widgets/motion/AnimationBase.h"
#include "ui/widgets/motion/CircleLoop.h"
#include "ui/widgets/motion/TweenUtil.h"
#include "ui/widgets/motion/UIFade.h"
#include "ui/widgets/motion/ViewMotion.h"

namespace Orvan::Script {
namespace {

const Binding kMotion("Orvan", [](const Module& orvan) {
    using T = TweenUtil;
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
            SetSldValueAnim(view, hash, value, seconds);
        },
              [](C& view, const std::string& name, float value, float seconds) {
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
            auto& animation = Need(go.GetComponent<FillImageAnimation>());
            animation.target = target;
            animation.time = time;
            animation.Play();
        }>("SetImageFillAnimation")
        .bind<[](const SceneObject& go, const ScriptFunction& call) {
            AnimationBase::SetAnimationCallback(go, call);
        }>("AddAnimationCallback")
        .bind<[](SceneObject& go, bool isRole) {
            auto* animation = go.AddComponent<MonoAnimation>();
            animation->Init(isRole);
            return animation;
        }>("AddComMonoAnimation");
});

} // namespace
} // namespace Orvan::Script
