/*
 * Small animations that are started by the showing of their object; the image fade waits for a
 * call instead. Scale and move set their start state and hand a tween to Run, which puts the start
 * time before it and Call after it. Hiding lets each kind clean up and then kills the sequence.
 * The slider chains tweens of its own and has its own script function. Delayed calls name their
 * method by a string, which must match the one registered in Describe.
 */
#include "ui/widgets/motion/AnimationBase.h"

#include "base/Random.h"
#include "ui/widgets/ScriptCall.h"
#include "ui/widgets/motion/TweenValues.h"

namespace Orvan {

ORVAN_DEFINE_AS(AnimationBase, "AnimationBase")
ORVAN_DEFINE_AS(AnimationActive, "AnimationActive")
ORVAN_DEFINE_AS(AnimationImageAlpha, "AnimationImageAlpha")
ORVAN_DEFINE_AS(AnimationRadomRotation, "AnimationRadomRotation")
ORVAN_DEFINE_AS(AnimationScale, "AnimationScale")
ORVAN_DEFINE_AS(AnimationSlider, "AnimationSlider")
ORVAN_DEFINE_AS(AnimationUIMove, "AnimationUIMove")

void AnimationBase::Describe(TypeInfo& type) {
    type.Field("Time", &AnimationBase::Time).Field("StartTime", &AnimationBase::StartTime);
}

void AnimationBase::SetAnimationCallback(const SceneObject& object, const ScriptFunction& fn,
                                         const std::function<void(SceneObject&)>& cb) {
    AnimationBase* last = nullptr;
    float end = -10;
    for (AnimationBase* one : object.GetComponentsInChildren<AnimationBase>(true)) {
        // The first of equals wins: of ends at 1.5, 2 and 2 the second is taken. The ends are
        // those of this moment, and a move with a speed measures its time from where it stands.
        if (one->GetMaxTime() <= end) continue;
        end = one->GetMaxTime();
        last = one;
    }
    if (!last) return;
    // Both are replaced, so leaving out cb clears an earlier Callback.
    last->Function = fn;
    last->Callback = cb;
}

void AnimationBase::Run(Tween* tween) {
    // With a StartTime of 0.5 and a tween of 1 second, Call comes after 1.5 seconds.
    seq =
        Sequence::Create(this)->AppendInterval(StartTime)->Append(tween)->AppendCallback([this] { Call(); });
}

void AnimationBase::Call() {
    const Ref<SceneObject> object = &GetSceneObject();
    const ScriptFunction function = Function; // the first call may end this object
    // A copy is called, since destroying this object clears Callback while it may still be
    // running.
    if (const auto call = Callback) call(*object);
    if (function) function(object);
}

void AnimationBase::OnObjectDisabled() {
    OnInVisible();
    if (seq) seq->Kill();
}

void AnimationBase::OnObjectDestroyed() {
    Callback = nullptr;
    Function.Release();
}

void AnimationActive::Describe(TypeInfo& type) {
    type.Field("Target", &AnimationActive::Target)
        .Field("TargetActive", &AnimationActive::TargetActive)
        .Method("SetTargetActive", &AnimationActive::SetTargetActive);
}

// Target must be set. The delay is StartTime alone; Time plays no part.
void AnimationActive::OnVisible() {
    Target->SetActive(true);
    CancelCalls(); // of the last showing
    CallLater("SetTargetActive", StartTime);
}

void AnimationImageAlpha::Describe(TypeInfo& type) {
    type.Field("StarAlpha", &AnimationImageAlpha::StarAlpha)
        .Field("TargetAlpha", &AnimationImageAlpha::TargetAlpha)
        .Method("StarTween", &AnimationImageAlpha::StarTween);
}

// The start alpha shows at once, not after the delay. StarTween relies on the image that is found
// here.
void AnimationImageAlpha::CallStarTween(float time) {
    targetImage = GetComponent<Image>();
    targetImage->color.a = StarAlpha;
    CallLater("StarTween", time);
}

void AnimationImageAlpha::StarTween() {
    const auto show = [this](float part) { // in whole percents
        // From 0.2 to 0.7, a part of 0.337 rounds to 34 percent and gives 0.2 + 0.34 * 0.5 = 0.37.
        targetImage->color.a = StarAlpha + std::nearbyint(part * 100) * 0.01f * (TargetAlpha - StarAlpha);
    };
    TweenAlpha(*targetImage, GetTime(), [show]() -> Tween::Setter { return show; })->target = this;
}

void AnimationRadomRotation::Describe(TypeInfo& type) {
    type.Field("min", &AnimationRadomRotation::min).Field("max", &AnimationRadomRotation::max);
}

void AnimationRadomRotation::OnVisible() {
    const auto part = [] { return Random::Presentation().Value(); };
    const Vec3 angles = min + Vec3::Scale({part(), part(), part()}, max - min);
    Transform& place = GetTransform();
    // The turn is added to the present rotation, so it builds up with each showing.
    place.SetLocalRotation(place.LocalRotation() * Quaternion::Euler(angles));
}

void AnimationScale::Describe(TypeInfo& type) {
    type.Field("CurrentScale", &AnimationScale::CurrentScale)
        .Field("TargetScale", &AnimationScale::TargetScale);
}

void AnimationScale::OnVisible() {
    Transform& place = GetTransform();
    // Set back at each showing, so that the tween starts from the same size again.
    place.SetLocalScale(CurrentScale);
    Run(TweenScale(place, TargetScale, GetTime()));
}

// The runs are stored before anything starts, because OnVisible reads them. On a hidden object
// they wait for the next showing.
void AnimationSlider::CallAnimSliderStar(int runCount, float curRatio, float endRatio,
                                         const ScriptFunction& fn) {
    i_RunCount = runCount;
    f_CurRatio = curRatio;
    f_EndRatio = endRatio;
    callback = fn;
    mIsAsked = true;
    mIsOver = false;
    if (!IsActiveAndEnabled()) return;
    // Ends the tween of earlier runs, which would otherwise move the same slider.
    OnInVisible();
    OnVisible();
}

void AnimationSlider::OnVisible() {
    sld_Exp = GetComponent<Slider>();
    if (sld_Exp && !mIsOver) StartRun(StartTime);
}

void AnimationSlider::StartRun(float delay) {
    const auto percent = [](float ratio) { return static_cast<float>(TruncToInt(ratio * 100)) * 0.01f; };
    // Three runs from 0.4 to 0.3 go from 0.4 to 1, from 0 to 1 and from 0 to 0.3. The time follows
    // the way: 0.4 to 1 with a Time of 2 takes 1.2 seconds. Shown values are cut to whole
    // percents, so 0.456 shows as 0.45.
    const float end = i_RunCount == 1 ? f_EndRatio : 1;
    sld_Exp->SetValue(percent(f_CurRatio));
    tweener = TweenSliderValue(*sld_Exp, percent(end), (end - f_CurRatio) * GetTime());
    tweener->delay = delay;
    tweener->onComplete += {this, &AnimationSlider::EndRun};
}

void AnimationSlider::EndRun() {
    // Count and ratio change before the script is called, as it may set new ones that must stay.
    --i_RunCount;
    f_CurRatio = 0;
    const Ref self = this;
    const Ref<Tween> ended = tweener;
    const bool isLast = i_RunCount <= 0;
    mIsOver = isLast && mIsAsked;
    const ScriptFunction call = isLast ? std::exchange(callback, {}) : callback; // it may set up new runs
    if (call) CallSafely(call);
    // A different tweener means that the script has started new runs, and going on here would make
    // two chains. If the object was hidden meanwhile, OnVisible takes up the runs that are left.
    if (self && !isLast && tweener == ended && IsActiveAndEnabled()) StartRun(0);
}

void AnimationSlider::OnInVisible() {
    // Count and ratio stay as they are, so a run that is cut short begins anew at the next
    // showing.
    if (tweener) tweener->Kill();
}

void AnimationSlider::OnObjectDestroyed() {
    AnimationBase::OnObjectDestroyed();
    callback.Release();
}

void AnimationUIMove::Describe(TypeInfo& type) {
    type.Field("Target", &AnimationUIMove::Target)
        .Field("TargetVec", &AnimationUIMove::TargetVec)
        .Field("Speed", &AnimationUIMove::Speed);
}

float AnimationUIMove::GetTime() {
    // A way of 300 at a speed of 150 takes 2 seconds. The result is written to Time, which stays
    // as set when Speed is not above 0.
    if (Speed > 0) Time = Vec3::Distance(TargetVec, GetTransform().Position()) / Speed;
    return Time;
}

void AnimationUIMove::OnVisible() {
    Transform& place = GetTransform();
    if (Target) TargetVec = Target->GetTransform().Position();
    // Keeps the object's own depth. It must come before GetTime, or the depth would count in the
    // distance.
    TargetVec.z = place.Position().z;
    Run(TweenPosition(place, TargetVec, GetTime()));
}

} // namespace Orvan
