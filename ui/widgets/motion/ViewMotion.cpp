/*
 * Carries out motion calls on a view: each function finds a text, slider, object or animator of
 * the view by its hash, or by kind and hash, and passes the work on to TweenUtil, an animation
 * component or an animator. Calls on animators and animation components do nothing when there is
 * none. Those that go through GetTween or GetGO use the result at once, so they need an object
 * that is there.
 */
#include "ui/widgets/motion/ViewMotion.h"

#include "core/modules/Facade.h"
#include "engine/scene/Animation.h"
#include "engine/scene/Animator.h"
#include "engine/scene/TweenAnimation.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "ui/ViewTool.h"
#include "ui/widgets/motion/AnimationBase.h"
#include "ui/widgets/motion/TweenUtil.h"

namespace Orvan::ViewMotion {

// Grows and shrinks in 0.1 seconds each; TweenTextFont adds its own waits between and after.
void SetTxtAnim(ComViewLoader& view, int hash, const std::string& text, int fontSize) {
    TweenUtil::TweenTextFont(view.Need<Text>(txt_, hash), text, fontSize, 0.1f);
}

void SetTxtTimeAnim(ComViewLoader& view, int hash, int start, int end, float seconds) {
    TweenUtil::TweenTimeValue(view.Need<Text>(txt_, hash), start, end, seconds);
}

// Takes 64-bit numbers, as does the version with a format, so large amounts are not cut.
void SetTxtNumberAnim(ComViewLoader& view, int hash, std::int64_t end, float seconds) {
    TweenUtil::TweenValue(view.Need<Text>(txt_, hash), end, seconds);
}

// Starts from the given number, where SetTxtNumberAnim reads the text.
Tween* SetTxtNumberAnimWithFmt(ComViewLoader& view, int hash, std::int64_t start, std::int64_t end,
                               const std::string& format, float seconds) {
    return TweenUtil::TweenValueWithFormat(view.Need<Text>(txt_, hash), start, end, format, seconds);
}

Tween* SetSldValueAnim(ComViewLoader& view, int hash, float value, float seconds) {
    return TweenUtil::TweenSlider(view.Need<Slider>(sld_, hash), value, seconds);
}

void AnimImgAlphaStart(ComViewLoader& view, int kind, int hash, float seconds) {
    const SceneObject* object = view.FindObject(kind, hash);
    if (auto* animation = object ? object->GetComponent<AnimationImageAlpha>() : nullptr)
        animation->CallStarTween(seconds);
}

// fn is passed on to the component; when that is absent, nothing here calls it.
void CallAnimSliderStar(ComViewLoader& view, int kind, int hash, int runCount, float curRatio, float endRatio,
                        const ScriptFunction& fn) {
    const SceneObject* object = view.FindObject(kind, hash);
    if (auto* animation = object ? object->GetComponent<AnimationSlider>() : nullptr)
        animation->CallAnimSliderStar(runCount, curRatio, endRatio, fn);
}

// Acts on the animator of the view's owner, as PlayAnimByName does; PlayAnimatorByName looks one
// up inside the view.
void SetAnimInt(ComViewLoader& view, int id, int value) {
    if (Animator* animator = view.OwnerAnimator()) animator->SetInteger(id, value);
}

void PlayAnimByName(ComViewLoader& view, const std::string& state) {
    if (Animator* animator = view.OwnerAnimator()) animator->Play(state);
}

void PlayAnimOnGO(ComViewLoader& view, int kind, int hash) {
    if (auto* animation = view.GetComp<Animation>(kind, hash)) animation->Play();
}

void PlayAnimatorByName(ComViewLoader& view, int kind, int hash, const std::string& state) {
    if (auto* animator = view.GetComp<Animator>(kind, hash)) animator->Play(state);
}

void TweenRestart(ComViewLoader& view, int kind, int hash) {
    view.GetTween(kind, hash)->Restart();
}

void Playbacks(ComViewLoader& view, int kind, int hash) {
    view.GetTween(kind, hash)->PlayBackwards();
}

float GetTweenDuration(ComViewLoader& view, int kind, int hash) {
    return view.GetTween(kind, hash)->Duration();
}

// Pauses the tweens found through the children as well, whereas TweenRestart and Playbacks act on
// a single one.
void PauseTween(ComViewLoader& view, int kind, int hash) {
    for (TweenAnimation* tween : view.GetGO(kind, hash)->GetComponentsInChildren<TweenAnimation>(true))
        tween->Pause();
}

void AddCompleteViewNotify(ComViewLoader& view, int kind, int hash, const std::string& id, int key) {
    bool isFound = false;
    // The call stands on the right of |=, so it is made for each tween even after one was found;
    // with || the search would end at the first, and others with the same id would get no
    // callback. The key is captured by value, since the callback runs long after this function.
    for (TweenAnimation* one : view.GetGO(kind, hash)->GetComponentsInChildren<TweenAnimation>(true))
        isFound |= one->TellEnd(id, [key] { Facade::DispatchLuaView(key); });
    // Without a match the view is never notified, so the failure is logged.
    if (!isFound) Logger::LogError("Can't find any tween by id:" + id);
}

// The view, kind and hash play no part: the id alone picks what restarts, so it is not limited to
// this view here.
void TweenRestartByID(ComViewLoader&, int, int, const std::string& id) {
    ViewTool::RestartTween(id);
}

} // namespace Orvan::ViewMotion
