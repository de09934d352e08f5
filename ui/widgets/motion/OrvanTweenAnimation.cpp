/*
 * Builds a tween from a component's fields when its object is first shown, passes the tween's
 * events on as messages to other objects, and offers the operations that play, stop and rewind it.
 * `CreateTween` lets `Build` choose the kind, then adds the timing and the event handlers.
 * Operations such as `Play` and `Kill` don't use the component's own `tween` but look up the
 * tweens of the whole object, so one component can drive them all. `PlayNext` walks through the
 * components with `_playCount`, which rewinding and restarting set back to -1.
 */
#include "ui/widgets/motion/OrvanTweenAnimation.h"

#include <algorithm>
#include <limits>

#include "core/log/Logger.h"
#include "engine/EngineTime.h"
#include "engine/SceneObject.h"

namespace Orvan {

ORVAN_DEFINE(TweenCall)
ORVAN_DEFINE(OrvanTweenAnimation)

void TweenCall::Describe(TypeInfo& type) {
    type.Field("target", &TweenCall::target)
        .Field("method", &TweenCall::method)
        .Field("argument", &TweenCall::argument);
}

void OrvanTweenAnimation::Describe(TypeInfo& type) {
    using A = OrvanTweenAnimation;
    // `Restart` has a parameter and `PlayAllById` is static, so both are registered through
    // private members that fit. `Once` lets only the first component answer a message: with two of
    // them, a plain `TogglePause` would pause the tweens and at once let them go on.
    type.Field("delay", &A::delay)
        .Field("duration", &A::duration)
        .Field("easeType", &A::easeType)
        .Field("easeCurve", &A::easeCurve)
        .Field("loopType", &A::loopType)
        .Field("loops", &A::loops)
        .Field("id", &A::id)
        .Field("isRelative", &A::isRelative)
        .Field("isIndependentUpdate", &A::isIndependentUpdate)
        .Field("autoKill", &A::autoKill)
        .Field("isActive", &A::isActive)
        .Field("isValid", &A::isValid)
        .Field("target", &A::target)
        .Field("animationType", &A::animationType)
        .Field("autoPlay", &A::autoPlay)
        .Field("beginValueFloat", &A::beginValueFloat)
        .Field("beginValueV3", &A::beginValueV3)
        .Field("beginValueColor", &A::beginValueColor)
        .Field("beginValueString", &A::beginValueString)
        .Field("beginValueRect", &A::beginValueRect)
        .Field("endValueFloat", &A::endValueFloat)
        .Field("endValueV3", &A::endValueV3)
        .Field("endValueColor", &A::endValueColor)
        .Field("endValueString", &A::endValueString)
        .Field("endValueRect", &A::endValueRect)
        .Field("optionalBool0", &A::optionalBool0)
        .Field("optionalFloat0", &A::optionalFloat0)
        .Field("optionalInt0", &A::optionalInt0)
        .Field("optionalRotationMode", &A::optionalRotationMode)
        .Field("optionalScrambleMode", &A::optionalScrambleMode)
        .Field("optionalString", &A::optionalString)
        .Field("onStart", &A::onStart)
        .Field("onPlay", &A::onPlay)
        .Field("onUpdate", &A::onUpdate)
        .Field("onStepComplete", &A::onStepComplete)
        .Field("onComplete", &A::onComplete)
        .Method("Play", &A::Play)
        .Method("PlayForward", &A::PlayForward)
        .Method("PlayBackwards", &A::PlayBackwards)
        .Method("Pause", &A::Pause)
        .Method("TogglePause", &A::Once<&A::TogglePause>)
        .Method("Rewind", &A::Rewind)
        .Method("Restart", &A::RestartByName)
        .Method("Complete", &A::Complete)
        .Method("Kill", &A::Kill)
        .Method("PlayById", &A::PlayById)
        .Method("PlayAllById", &A::PlayAllByName)
        .Method("RestartById", &A::RestartById)
        .Method("RestartAllById", &A::RestartAllById)
        .Method("PlayNext", &A::Once<&A::PlayNext>)
        .Method("RewindAndPlayNext", &A::Once<&A::RewindAndPlayNext>);
}

namespace {

// An operation may end others of them.
template <class Operation> void ForEach(const std::vector<Tween*>& tweens, const Operation& operation) {
    // The pointers become `Ref`s before the first operation runs, so that a tween ended on the way
    // is found empty and skipped.
    for (const Ref<Tween>& tween : std::vector<Ref<Tween>>(tweens.begin(), tweens.end()))
        if (tween) operation(*tween);
}

void Restart(const std::vector<Tween*>& tweens) {
    ForEach(tweens, [](Tween& tween) { tween.Restart(); });
}

void Play(const std::vector<Tween*>& tweens) {
    ForEach(tweens, [](Tween& tween) { tween.Play(); });
}

} // namespace

void OrvanTweenAnimation::OnObjectCreated() {
    mIsNew = false;
    if (!isActive || !isValid) return;
    if (!tween) return CreateTween();
    tween->delay = delay; // `Pause` has built it to wait for this
    // Somebody has played it while it was still waiting without end, so it starts over with the
    // real delay.
    if (tween->IsPlaying()) tween->Restart();
}

void OrvanTweenAnimation::OnObjectDestroyed() {
    // The handlers on the tween hold `this`, so it must not outlive the component.
    if (tween) tween->Kill();
}

void OrvanTweenAnimation::CreateTween() {
    if (!target) return Logger::LogError(GetSceneObject().name + ": the tween has no target");
    // Stays empty for the kind `None` and for a target of the wrong type; then there is nothing to
    // set up.
    tween = Build();
    if (!tween) return;
    Lead();
    tween->delay = delay;
    tween->loops = loops;
    tween->loopType = loopType;
    tween->autoKill = autoKill;
    tween->id = id;
    tween->isUnscaled = isIndependentUpdate;
    // Relies on the punches and shakes standing side by side in the enum.
    const bool isPath =
        animationType >= TweenAnimationKind::PunchPosition && animationType <= TweenAnimationKind::ShakeScale;
    tween->ease = isPath ? Ease::Linear : easeType; // each swing has the ease
    tween->curve = easeCurve;

    tween->onStart += [this] {
        mHasBegun = true;
        Raise(onStart);
    };
    tween->onUpdate += [this] {
        const int frame = EngineTime::FrameCount();
        const bool isPlaying = tween && tween->IsPlaying(); // or it is only being put somewhere
        // `mLastFrame` moves on only while the tween plays. After frame 10, frame 11 is not new,
        // but going on in frame 15 is, and raises `onPlay` again. The initial -2 makes even frame
        // 0 count as new.
        const bool isNew = isPlaying && frame > std::exchange(mLastFrame, frame) + 1; // begun, or goes on
        if (isNew) Raise(onPlay);
        Raise(onUpdate, isNew); // a wrong name would be reported in every frame
    };
    tween->onStepComplete += [this] { Raise(onStepComplete); };
    tween->onComplete += mTellEnd ? mTellEnd : [this] { Raise(onComplete); };
    if (!autoPlay) tween->Pause();
}

void OrvanTweenAnimation::Raise(const Calls& list, bool isNeeded) {
    // A list whose calls are still being made is on `mRaised`; without this check a call that
    // moves the tween could raise the same list without end.
    if (std::ranges::find(mRaised, &list) != mRaised.end()) return;
    // A call may destroy this component, so `mRaised` is touched again only if `self` still holds.
    // The loop runs over a copy of the list for the same reason.
    const Ref<OrvanTweenAnimation> self = this;
    mRaised.push_back(&list);
    for (const auto& call : Calls(list))
        if (call->target) call->target->SendMessage(call->method, call->argument, isNeeded);
    if (self) mRaised.pop_back();
}

// Takes turns with the tweens that scripts make.
void OrvanTweenAnimation::Lead() {
    using enum TweenAnimationKind;
    const Transform& own = GetTransform();
    switch (animationType) {
    case Move:
        return tween->Lead(*target, "place");
    case LocalMove:
        return tween->Lead(own, "place");
    case Rotate:
        return tween->Lead(*target, "rotation");
    case LocalRotate:
        return tween->Lead(own, "rotation");
    case Scale:
        return tween->Lead(own, "scale");
    case Color:
    case Fade:
        // One name for both, since a fade writes the same colour that a colour tween does.
        return tween->Lead(*target, "color");
    case Text:
        return tween->Lead(*target, "text");
    default:
        return; // swings add to the place, and nobody else turns to cameras
    }
}

std::vector<Tween*> OrvanTweenAnimation::GetTweens() const {
    return Tween::Find(&GetSceneObject());
}

void OrvanTweenAnimation::Play() {
    // The qualified name reaches the helper above; a bare `Play` would find the member instead.
    Orvan::Play(GetTweens());
}

void OrvanTweenAnimation::PlayForward() {
    ForEach(GetTweens(), [](Tween& one) { one.PlayForward(); });
}

void OrvanTweenAnimation::PlayBackwards() {
    ForEach(GetTweens(), [](Tween& one) { one.PlayBackwards(); });
}

void OrvanTweenAnimation::Pause() {
    if (IsToCome()) {
        // Built early, because `GetTweens` below can only pause a tween that exists.
        CreateTween();
        // Whoever lets it go on finds it, but it waits until it is shown.
        if (tween) tween->delay = std::numeric_limits<float>::infinity();
    }
    ForEach(GetTweens(), [](Tween& one) { one.Pause(); });
}

void OrvanTweenAnimation::TogglePause() {
    ForEach(GetTweens(), [](Tween& one) { one.IsPlaying() ? one.Pause() : one.Play(); });
}

void OrvanTweenAnimation::Rewind() {
    _playCount = -1;
    const std::vector<Component*> all = GetSceneObject().GetComponents(StaticType());
    // Where several components change the same property, the first one writes last, so its begin
    // is what remains. Tweens that have never begun are left alone.
    for (std::size_t i = all.size(); i-- > 0;) {
        const auto& one = static_cast<OrvanTweenAnimation&>(*all[i]);
        if (one.tween && one.mHasBegun) one.tween->Rewind();
    }
}

void OrvanTweenAnimation::Restart(bool) {
    _playCount = -1;
    if (tween) return Orvan::Restart(GetTweens());
    // The later tests overwrite the earlier reasons, so the last one that holds is reported.
    std::string why = "`autoKill` ends it for good";
    if (IsToCome()) why = "it comes when the object is first shown";
    if (!isActive || !isValid) why = "it needs `isActive` and `isValid`";
    Logger::LogWarning(GetSceneObject().name + ": there is no tween to restart; " + why);
}

void OrvanTweenAnimation::Complete() {
    ForEach(GetTweens(), [](Tween& one) { one.Complete(); });
}

void OrvanTweenAnimation::Kill() {
    ForEach(GetTweens(), [](Tween& one) { one.Kill(); });
}

bool OrvanTweenAnimation::TellEnd(const std::string& which, const std::function<void()>& call) {
    if (!IsToCome()) return TweenAnimation::TellEnd(which, call);
    // Before the tween exists only this component's own `id` can match. The call is kept for
    // `CreateTween`, and a second one replaces it.
    if (id != which) return false;
    mTellEnd = call;
    return true;
}

void OrvanTweenAnimation::PlayById(const std::string& which) {
    Orvan::Play(Tween::Find(&GetSceneObject(), which));
}

void OrvanTweenAnimation::PlayAllById(const std::string& id) {
    Orvan::Play(Tween::Find(nullptr, id));
}

void OrvanTweenAnimation::RestartById(const std::string& which) {
    _playCount = -1;
    Orvan::Restart(Tween::Find(&GetSceneObject(), which));
}

void OrvanTweenAnimation::RestartAllById(const std::string& which) {
    _playCount = -1;
    Orvan::Restart(Tween::Find(nullptr, which));
}

void OrvanTweenAnimation::PlayNext() {
    const std::vector<Component*> all = GetSceneObject().GetComponents(StaticType());
    while (_playCount + 1 < static_cast<int>(all.size())) {
        const auto& next = static_cast<OrvanTweenAnimation&>(*all[static_cast<std::size_t>(++_playCount)]);
        // Passes over components without a tween and tweens that are running or complete. With
        // three components and the first one complete, a `_playCount` of -1 goes to 0, then to 1,
        // and plays the second. After the last one the loop no longer runs.
        if (next.tween && !next.tween->IsPlaying() && !next.tween->IsComplete()) return next.tween->Play();
    }
}

void OrvanTweenAnimation::RewindAndPlayNext() {
    _playCount = -1;
    ForEach(GetTweens(), [](Tween& one) { one.Rewind(); });
    // Comes after the rewind, as it would skip tweens that are still complete.
    PlayNext();
}

} // namespace Orvan
