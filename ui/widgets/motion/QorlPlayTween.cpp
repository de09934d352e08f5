/*
 * Plays the tweeners of a target when a UI event arrives, and eases a button's scale while it is
 * hovered or pressed. Hover, press and select events go through React, which compares them with
 * trigger and calls Play. Play collects the tweeners in mTweens, and OnFrameUpdate watches that
 * list to hide the target once they have stopped. QorlButtonScale multiplies the scale stored in
 * mScale, so Init has to read it before the first tween changes it.
 */
#include "ui/widgets/motion/QorlPlayTween.h"

#include <algorithm>

#include "ui/widgets/motion/QorlTweens.h"

namespace Orvan {

ORVAN_DEFINE_AS(QorlPlayTween, "QorlPlayTween")
ORVAN_DEFINE_AS(QorlButtonScale, "QorlButtonScale")

void QorlPlayTween::Describe(TypeInfo& type) {
    type.Field("tweenTarget", &QorlPlayTween::tweenTarget)
        .Field("tweenGroup", &QorlPlayTween::tweenGroup)
        .Field("trigger", &QorlPlayTween::trigger)
        .Field("playDirection", &QorlPlayTween::playDirection)
        .Field("resetOnPlay", &QorlPlayTween::resetOnPlay)
        .Field("resetIfDisabled", &QorlPlayTween::resetIfDisabled)
        .Field("ifDisabledOnPlay", &QorlPlayTween::ifDisabledOnPlay)
        .Field("disableWhenFinished", &QorlPlayTween::disableWhenFinished)
        .Field("includeChildren", &QorlPlayTween::includeChildren)
        .Method("Play", &QorlPlayTween::PlayByName)
        .Method("OnHover", &QorlPlayTween::OnHover)
        .Method("OnPress", &QorlPlayTween::OnPress)
        .Method("OnSelect", &QorlPlayTween::OnSelect)
        .Method("OnClick", &QorlPlayTween::OnClick)
        .Method("OnDoubleClick", &QorlPlayTween::OnDoubleClick)
        .Method("OnDragOver", &QorlPlayTween::OnDragOver)
        .Method("OnDragOut", &QorlPlayTween::OnDragOut);
}

void QorlPlayTween::Play(bool forward) {
    SceneObject& target = Target();
    if (!target.ActiveInHierarchy()) {
        if (ifDisabledOnPlay != EnableCondition::EnableThenPlay) return;
        target.SetActive(true);
    }
    mTweens.clear();
    const TypeInfo& type = QorlTweener::StaticType();
    for (Component* one : includeChildren ? target.GetComponentsInChildren(type) : target.GetComponents(type))
        mTweens.push_back(static_cast<QorlTweener*>(one));
    // There is nothing to wait for, so the target is hidden at once, whichever way
    // disableWhenFinished names.
    if (mTweens.empty()) {
        if (disableWhenFinished != DisableCondition::DoNotDisable) target.SetActive(false);
        return;
    }
    mIsPlaying = true;
    if (playDirection == Direction::Reverse) forward = !forward;
    // A tweener without a duration ends inside its Play and tells its receiver, which may call
    // Play here again and clear mTweens. The loop therefore runs over a copy.
    for (const Ref<QorlTweener>& tweener : std::vector(mTweens)) { // a finished one may play again
        if (!tweener || tweener->tweenGroup != tweenGroup) continue;
        if (playDirection == Direction::Toggle) {
            tweener->Toggle();
            continue;
        }
        if (resetOnPlay || (resetIfDisabled && !tweener->IsEnabled())) {
            // The first Play only sets the direction, from which ResetToBeginning picks its end: 0
            // forward, 1 in reverse. The reset also clears the tweener's start, so the Play below
            // counts the delay anew.
            tweener->Play(forward);
            tweener->ResetToBeginning();
        }
        tweener->Play(forward);
    }
}

void QorlPlayTween::OnFrameUpdate() {
    if (!mIsPlaying || disableWhenFinished == DisableCondition::DoNotDisable) return;
    const auto isOfGroup = [this](const Ref<QorlTweener>& one) {
        return one && one->tweenGroup == tweenGroup;
    };
    if (std::ranges::any_of(mTweens, [&](const auto& one) { return isOfGroup(one) && one->IsEnabled(); }))
        return;
    mIsPlaying = false;
    // Both enums use -1 for reverse and 1 for forward, hence the casts. A single tweener of the
    // group that went the other way keeps the target visible; other groups don't count.
    const bool isThatWay = std::ranges::all_of(mTweens, [&](const Ref<QorlTweener>& one) {
        return !isOfGroup(one) || static_cast<int>(one->direction()) == static_cast<int>(disableWhenFinished);
    });
    mTweens.clear();
    if (isThatWay && tweenTarget) tweenTarget->SetActive(false);
}

// With the trigger in both, on plays forward and off plays back. With whenOn or whenOff only that
// half is heard, and whenOff still passes false to Play. Only the two-way case sets mActivated.
void QorlPlayTween::React(bool isOn, Trigger both, Trigger whenOn, Trigger whenOff) {
    if (!IsEnabled() || (trigger != both && trigger != (isOn ? whenOn : whenOff))) return;
    mActivated = isOn && trigger == both;
    Play(isOn);
}

void QorlPlayTween::OnHover(bool isOver) {
    React(isOver, Trigger::OnHover, Trigger::OnHoverTrue, Trigger::OnHoverFalse);
}

void QorlPlayTween::OnPress(bool isPressed) {
    React(isPressed, Trigger::OnPress, Trigger::OnPressTrue, Trigger::OnPressFalse);
}

void QorlPlayTween::OnSelect(bool isSelected) {
    React(isSelected, Trigger::OnSelect, Trigger::OnSelectTrue, Trigger::OnSelectFalse);
}

void QorlPlayTween::OnClick() {
    if (IsEnabled() && trigger == Trigger::OnClick) Play(true);
}

void QorlPlayTween::OnDoubleClick() {
    if (IsEnabled() && trigger == Trigger::OnDoubleClick) Play(true);
}

void QorlPlayTween::OnDragOver() {
    if (trigger == Trigger::OnHover) OnHover(true);
}

void QorlPlayTween::OnDragOut() {
    // The exchange lets one drag undo the forward play just once.
    if (IsEnabled() && std::exchange(mActivated, false)) Play(false);
}

void QorlPlayTween::OnObjectEnabled() {
    if (!mStarted) return;
    OnHover(QorlTweener::IsSelect(GetSceneObject()));
    if (trigger != Trigger::OnActivate) return;
    Play(true);
    Play(playDirection == Direction::Forward);
}

void QorlPlayTween::OnObjectStart() {
    mStarted = true;
    if (!tweenTarget) tweenTarget = &GetSceneObject();
}

void QorlButtonScale::Describe(TypeInfo& type) {
    type.Field("tweenTarget", &QorlButtonScale::tweenTarget)
        .Field("hover", &QorlButtonScale::hover)
        .Field("pressed", &QorlButtonScale::pressed)
        .Field("duration", &QorlButtonScale::duration);
}

void QorlButtonScale::Init() {
    // Runs once, from the start or from an earlier event. Reading the scale again while hovered
    // would compound it: 1.1 times 1.1 is 1.21.
    if (std::exchange(mStarted, true)) return;
    if (!tweenTarget) tweenTarget = &GetTransform();
    mScale = tweenTarget->LocalScale();
}

void QorlButtonScale::ScaleBy(const Vec3& factors) {
    Init();
    QorlTweenScale::Begin(tweenTarget->GetSceneObject(), duration, Vec3::Scale(mScale, factors)).method =
        QorlTweener::Method::EaseInOut;
}

void QorlButtonScale::OnHover(bool isOver) {
    if (IsEnabled()) ScaleBy(isOver ? hover : Vec3::One);
}

void QorlButtonScale::OnPress(bool isPressed) {
    if (!IsEnabled()) return;
    // On release a selected button goes back to its hover size, not to its own.
    ScaleBy(isPressed ? pressed : QorlTweener::IsSelect(GetSceneObject()) ? hover : Vec3::One);
}

void QorlButtonScale::OnSelect(bool isSelected) {
    if (!isSelected) OnHover(false);
}

void QorlButtonScale::OnObjectEnabled() {
    if (mStarted) OnHover(QorlTweener::IsSelect(GetSceneObject()));
}

void QorlButtonScale::OnObjectDisabled() {
    if (!mStarted || !tweenTarget) return;
    auto* tweener = tweenTarget->GetComponent<QorlTweenScale>();
    if (!tweener) return;
    // A disabled button gets its own scale back at once, and the tweener is stopped so that it
    // doesn't carry on towards the old goal.
    tweener->SetValue(mScale);
    tweener->SetEnabled(false);
}

} // namespace Orvan
