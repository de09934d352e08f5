/*
 * Moves values over time. `AdvanceAll` goes through the list of tweens and adds the frame's
 * seconds to the clock of each; `ShowTime` turns that clock into a loop and an eased part of it,
 * and `Show` applies this. A sequence is itself a tween, whose part is a place in its duration; it
 * sets the time of its inner tweens, which the list's pass leaves out. Among tweens led by the
 * same owner and name, the last to take the lead is shown. Callbacks may end a tween, so a
 * reference to itself tells whether it is still there.
 */
#include "engine/scene/Tween.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/EngineTime.h"
#include "engine/device/Console.h"

namespace Orvan {

ORVAN_DEFINE(Tween)
ORVAN_DEFINE(Sequence)

namespace {

std::vector<Ref<Tween>> sTweens; // in the order in which they were made

using Shape = float (*)(float time); // how a movement begins

// Four parabolas that meet at 1, as k is the square of d: at t = 1 / d the first gives 1, and the
// second 0.25 + 0.75.
float BounceOut(float t) {
    constexpr float k = 7.5625f, d = 2.75f;
    if (t < 1 / d) return k * t * t;
    if (t < 2 / d) return t -= 1.5f / d, k * t * t + 0.75f;
    if (t < 2.5f / d) return t -= 2.25f / d, k * t * t + 0.9375f;
    return t -= 2.625f / d, k * t * t + 0.984375f;
}

// In the order of the eases, which name three each: in, out, and in and out.
constexpr Shape kShapes[] = {
    [](float t) { return 1 - std::cos(t * Pi / 2); },
    [](float t) { return t * t; },
    [](float t) { return t * t * t; },
    [](float t) { return t * t * t * t; },
    [](float t) { return t * t * t * t * t; },
    [](float t) { return t <= 0 ? 0 : std::exp2(10 * (t - 1)); },
    [](float t) { return 1 - std::sqrt(1 - t * t); },
    [](float t) {
        // At 0 the wave would give about -0.0005, so the ends are returned as they are.
        return t <= 0 || t >= 1 ? t : -std::exp2(10 * (t - 1)) * std::sin((t - 1.075f) * 2 * Pi / 0.3f);
    },
    [](float t) { return t * t * (2.70158f * t - 1.70158f); },
    [](float t) { return 1 - BounceOut(1 - t); },
};

// Floats say in which frame a loop ends. After days they would lose whole frames.
double Rounded(double value) {
    constexpr double kHour = 3600;
    return value < kHour ? static_cast<float>(value) : value;
}

} // namespace

float Eased(Ease ease, float time) {
    if (ease == Ease::Unset) ease = Ease::OutQuad;
    if (ease == Ease::Zero) return 1;
    if (ease == Ease::Linear || ease > Ease::InOutBounce) return time;
    // Index 4 is shape 1, t * t, run from its end: a time of 0.25 gives 1 - 0.75 * 0.75 = 0.4375.
    const int index = static_cast<int>(ease) - static_cast<int>(Ease::InSine);
    const Shape shape = kShapes[index / 3];
    if (index % 3 == 0) return shape(time);
    if (index % 3 == 1) return 1 - shape(1 - time);
    // The shape at double speed and half height, then the same turned round: for t * t, 0.75 gives
    // 1 - 0.25 / 2 = 0.875.
    return time < 0.5f ? shape(time * 2) / 2 : 1 - shape(2 - time * 2) / 2;
}

Tween* Tween::Create(EngineObject* target, float duration, std::function<Setter()> begin) {
    Tween* tween = New<Tween>();
    tween->target = target;
    // Tells a tween whose target is gone from one that was made without any.
    tween->mHasTarget = target != nullptr;
    tween->duration = std::max(duration, 0.0f);
    // Called when the tween is first shown, so what it reads is from after the delay.
    tween->mBegin = std::move(begin);
    sTweens.push_back(tween);
    return tween;
}

float Tween::Length() const {
    return loops < 0 ? std::numeric_limits<float>::max() : duration * static_cast<float>(std::max(loops, 1));
}

void Tween::Lead(const EngineObject& owner, std::string_view name) {
    mLed = &owner;
    mLedName = name;
}

void Tween::TakeLead() {
    if (!mLed) return;
    for (const Ref<Tween>& other : sTweens)
        if (other && other->mLed == mLed && other->mLedName == mLedName) other->mIsLeading = false;
    mIsLeading = mHasTaken = true;
}

void Tween::CheckLead() {
    // A lead taken for this very showing stands; an older one lasts only while `mIsKept` agrees,
    // if there is such a function.
    if (!mHasTaken && mIsKept && !mIsKept()) mIsLeading = false;
}

void Tween::ForLed(const EngineObject& target, void (Tween::*call)()) {
    for (const Ref<Tween>& tween : sTweens)
        if (tween && tween->mLed == &target) (*tween.*call)();
}

double Tween::LoopsAfter(double seconds) const {
    // Dividing the length would miss the end: it is rounded.
    const bool isOver = duration <= 0 || seconds >= Length();
    return isOver ? std::max(loops, 1) : Rounded(seconds / duration);
}

void Tween::ShowTime(double seconds) {
    if (mHasTarget && !target) return; // gone, while a sequence goes on
    if (!mHasBegun || seconds <= 0) TakeLead();
    if (!std::exchange(mHasBegun, true)) {
        onStart();
        if (mBegin) mShow = mBegin();
    }
    const double all = LoopsAfter(seconds);
    // The end belongs to the last loop: 3 loops of 2 s give 3 at 6 s, which is loop 2 with a part
    // of 1. At 3 s it is loop 1 with a part of 0.5.
    const double loop = std::min<double>(std::floor(all), loops < 0 ? INT32_MAX : std::max(loops, 1) - 1);
    auto part = static_cast<float>(std::min(all - loop, 1.0));
    if (loopType == LoopType::Yoyo && static_cast<int>(loop) % 2 == 1) part = 1 - part;
    part = ease == Ease::Curve ? curve.Evaluate(part) : Eased(ease, part);
    CheckLead();
    mHasTaken = false;
    if (mIsLeading) {
        // Incremental loops go on from each other: half of loop 2 shows 2.5.
        Show(loopType == LoopType::Incremental ? part + loop : part);
        NoteShown();
    }
    onUpdate();
}

void Tween::Advance(float seconds) {
    if (!mIsPlaying) return;
    if (mIsBackwards) {
        // On the way back there is no delay and no completion; it halts at 0.
        mTime = std::max(Rounded(mTime - seconds), 0.0);
        mIsPlaying = mTime > 0;
        return ShowTime(mTime);
    }
    if (mWaited < delay) {
        mWaited += seconds;
        if (mWaited < delay) return;
        // Only what goes beyond the delay counts: 0.48 s waited and a frame of 0.05 s move a tween
        // with a delay of 0.5 s by 0.03 s.
        seconds = mWaited - delay;
    }
    const double before = mTime;
    if (before <= 0) TakeLead();
    mTime = std::min<double>(Rounded(mTime + seconds), Length());
    const Ref<Tween> self = this; // each callback may end it
    ShowTime(mTime);
    // Several loops passed in one frame give one call. The end is tested apart, as the count of
    // loops doesn't rise when the duration is 0.
    if (self && (mTime >= Length() || std::floor(LoopsAfter(mTime)) > std::floor(LoopsAfter(before))))
        onStepComplete();
    if (self && mTime >= Length()) Complete();
}

void Tween::Play() {
    if (mTime <= 0) mIsBackwards = false;
    // A completed tween stays at its end until it is rewound or sent backwards.
    mIsPlaying = mIsBackwards || !mIsComplete;
    if (mIsPlaying && mTime > 0) TakeLead();
}

void Tween::PlayForward() {
    mIsBackwards = false;
    Play();
}

void Tween::PlayBackwards() {
    mIsPlaying = mIsBackwards = mTime > 0;
    mIsComplete = false;
    if (mIsPlaying) TakeLead();
}

void Tween::Rewind() {
    // One that has not begun is left alone, or this would call its begin function too early.
    if (mHasBegun) ShowTime(0);
    mTime = mWaited = 0;
    mIsPlaying = mIsComplete = mIsBackwards = false;
}

void Tween::Restart(bool withDelay) {
    Rewind();
    // Counts the delay as already waited.
    if (!withDelay) mWaited = delay;
    mIsPlaying = true;
}

void Tween::Complete() {
    if (mIsComplete || loops < 0) return;
    const Ref<Tween> self = this;
    const double before = std::exchange(mTime, Length());
    // `Advance` has shown the end before it calls this, so it isn't shown twice.
    if (before < mTime || !mHasBegun) ShowTime(mTime);
    if (!self) return;
    mIsComplete = true;
    mIsPlaying = false;
    onComplete();
    // `onComplete` may have restarted it, which clears `mIsComplete` and keeps it from being
    // killed.
    if (self && autoKill && mIsComplete) Kill();
}

void Tween::Kill(bool complete) {
    const Ref<Tween> self = this;
    if (complete) Complete();
    if (!self) return;
    ObjectHeap::Destroy(*this);
    OnKill();
    onKill();
}

std::vector<Tween*> Tween::Find(const EngineObject* target, std::optional<std::string_view> id) {
    std::vector<Tween*> found;
    for (const Ref<Tween>& tween : sTweens) {
        // No target or no id matches any, but an empty id matches none.
        if (tween && (!target || tween->target == target) && (!id || (!id->empty() && tween->id == *id)))
            found.push_back(tween.get());
    }
    return found;
}

void Tween::AdvanceAll() {
    const std::size_t count = sTweens.size(); // new ones begin in the next frame
    // By index, as callbacks may add tweens and so move the list's memory.
    for (std::size_t i = 0; i < count; ++i) {
        const Ref<Tween> tween = sTweens[i];
        if (!tween || tween->mIsInner) continue;
        const Tween& running = *tween; // to name it when it fails as it ends
        try {
            if (tween->mHasTarget && !tween->target) {
                tween->Kill();
            } else {
                tween->Advance(tween->isUnscaled ? EngineTime::UnscaledDeltaTime() : EngineTime::DeltaTime());
            }
        } catch (const std::exception& failure) {
            Console::Exception("tween " + running.id, failure);
            if (tween) tween->Kill(); // it would fail in every frame
        }
    }
    // Taken out only after the pass, so that the indices hold during it.
    std::erase_if(sTweens, [](const Ref<Tween>& tween) { return !tween; });
}

void Tween::Reset() {
    for (const Ref<Tween>& tween : std::exchange(sTweens, {}))
        if (tween) ObjectHeap::Destroy(*tween);
}

Sequence* Sequence::Create(EngineObject* target) {
    Sequence* sequence = New<Sequence>();
    sequence->target = target;
    sequence->mHasTarget = target != nullptr;
    // An unset ease counts as `OutQuad`, which would bend the time of all that is inside.
    sequence->ease = Ease::Linear;
    sTweens.push_back(sequence);
    return sequence;
}

Sequence* Sequence::Add(Tween* tween, float start) {
    tween->mIsInner = true;
    mItems.push_back({start, tween, nullptr});
    mLastStart = start;
    // A start of 1, a delay of 0.5 and a length of 2 make the sequence at least 3.5 long.
    duration = std::max(duration, start + tween->delay + tween->Length());
    return this;
}

Sequence* Sequence::Append(Tween* tween) {
    return Add(tween, duration);
}

Sequence* Sequence::Join(Tween* tween) {
    return Add(tween, mLastStart);
}

Sequence* Sequence::AppendInterval(float seconds) {
    // A `Join` after this starts together with the interval, not at its end.
    mLastStart = duration;
    duration += seconds;
    return this;
}

Sequence* Sequence::AppendCallback(std::function<void()> call) {
    mLastStart = duration;
    mItems.push_back({duration, nullptr, std::move(call)});
    return this;
}

void Sequence::Show(double part) {
    const Ref<Tween> self = this;                // each part may end it
    if (part < std::exchange(mLastPart, part)) { // begins anew: the later ones are taken back first
        // Backwards, so that where two tweens moved the same value, the start of the earlier one
        // is what remains.
        for (std::size_t i = mItems.size(); self && i-- > 0;) {
            if (std::exchange(mItems[i].isReached, false) && mItems[i].tween) mItems[i].tween->ShowTime(0);
        }
    }
    for (std::size_t i = 0; self && i < mItems.size(); ++i) {
        Item& item = mItems[i];
        // Halfway through 4 s, a tween with a start of 1 and a delay of 0.5 is at 0.5 s.
        const float time =
            static_cast<float>(part) * duration - item.start - (item.tween ? item.tween->delay : 0);
        if (time < 0) continue;
        const bool isNew = !std::exchange(item.isReached, true);
        if (item.tween) {
            // Only when it is reached: an earlier tween that is over is still shown each time and
            // would take the lead back from a later one.
            if (isNew) item.tween->TakeLead();
            item.tween->ShowTime(std::min(time, item.tween->Length()));
        } else if (isNew && item.call) {
            // A copy, as the call may kill the sequence and with it the item.
            const std::function<void()> call = item.call;
            call();
        }
    }
}

void Sequence::OnKill() {
    // The items are taken out first, so that what the kills call back finds none here.
    for (const Item& item : std::exchange(mItems, {}))
        if (item.tween) item.tween->Kill();
}

} // namespace Orvan
