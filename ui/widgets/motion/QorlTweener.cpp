/*
 * Moves a factor between 0 and 1 over time and hands it, eased, to OnUpdate of the subclass. Each
 * frame Step adds amountPerDelta, whose sign is the direction, to mFactor, and Sample shapes the
 * result by method and then by animationCurve. While mStarted is false the next Step fixes the
 * start time; disabling clears it, so the delay counts anew in the next run. Finish stops the
 * tweener before it tells eventReceiver, so the receiver may start it again.
 */
#include "ui/widgets/motion/QorlTweener.h"

#include "engine/EngineTime.h"
#include "engine/ui/EventSystem.h"

namespace Orvan {

ORVAN_DEFINE_AS(QorlTweener, "QorlTweener")

namespace {

// Four parabolas that meet at about 1: a rise from 0, then dips to 0.75, 0.9375 and 0.984375.
float Bounce(float v) {
    if (v < 0.363636f) return 7.5685f * v * v;
    const auto arc = [v](float middle, float height) {
        return 7.5625f * (v - middle) * (v - middle) + height;
    };
    if (v < 0.727272f) return arc(0.545454f, 0.75f);
    if (v < 0.90909f) return arc(0.818181f, 0.9375f);
    return arc(0.9545454f, 0.984375f);
}

float EaseBy(QorlTweener::Method method, bool isSteep, float v) {
    using enum QorlTweener::Method;
    switch (method) {
    case EaseIn:
        v = 1 - std::sin(Pi / 2 * (1 - v));
        return isSteep ? v * v : v;
    case EaseOut:
        v = std::sin(Pi / 2 * v);
        return isSteep ? 1 - (1 - v) * (1 - v) : v;
    case EaseInOut: {
        v -= std::sin(2 * Pi * v) / (2 * Pi);
        if (!isSteep) return v;
        // Squares the distance to the nearer end, which flattens both ends. For v = 0.25 the sine
        // gives 0.091, so side is -0.818, rest 0.182 and the result 0.017.
        const float side = 2 * v - 1, rest = 1 - std::abs(side);
        return std::copysign(1 - rest * rest, side) * 0.5f + 0.5f;
    }
    case BounceIn:
        return Bounce(v);
    case BounceOut:
        // Mirrored in time and value, so the small hops come at the start, where BounceIn has them
        // at the end.
        return 1 - Bounce(1 - v);
    default:
        return v;
    }
}

} // namespace

void QorlTweener::Describe(TypeInfo& type) {
    type.Field("method", &QorlTweener::method)
        .Field("style", &QorlTweener::style)
        .Field("animationCurve", &QorlTweener::animationCurve)
        .Field("delay", &QorlTweener::delay)
        .Field("duration", &QorlTweener::duration)
        .Field("steeperCurves", &QorlTweener::steeperCurves)
        .Field("tweenGroup", &QorlTweener::tweenGroup)
        .Field("eventReceiver", &QorlTweener::eventReceiver)
        .Field("callWhenFinished", &QorlTweener::callWhenFinished)
        .Method("Play", &QorlTweener::PlayByName)
        .Method("PlayForward", &QorlTweener::PlayForward)
        .Method("PlayReverse", &QorlTweener::PlayReverse)
        .Method("Toggle", &QorlTweener::Toggle)
        .Method("ResetToBeginning", &QorlTweener::ResetToBeginning);
}

float QorlTweener::amountPerDelta() {
    if (duration == 0) return 1000;
    // The rate is worked out again only when duration has changed, and it keeps its sign: going
    // from 1 to 0.5 seconds in reverse turns -1 into -2.
    if (duration != mDuration) {
        mDuration = duration;
        mAmountPerDelta = std::copysign(1 / duration, mAmountPerDelta);
    }
    return mAmountPerDelta;
}

void QorlTweener::Play(bool forward) {
    mAmountPerDelta = std::copysign(amountPerDelta(), forward ? 1.0f : -1.0f);
    SetEnabled(true);
    Step();
}

void QorlTweener::Toggle() {
    mAmountPerDelta = mFactor > 0 ? -amountPerDelta() : std::abs(amountPerDelta());
    SetEnabled(true);
}

void QorlTweener::ResetToBeginning() {
    mStarted = false;
    mFactor = amountPerDelta() < 0 ? 1 : 0;
    Sample(mFactor, false);
}

void QorlTweener::Step() {
    const double now = EngineTime::Time();
    // The first step of a run adds no time, so it shows the starting value if there is no delay.
    const float seconds = mStarted ? EngineTime::DeltaTime() : 0;
    if (!std::exchange(mStarted, true)) mStartTime = now + delay;
    if (now < mStartTime) return;
    mFactor += duration == 0 ? 1 : amountPerDelta() * seconds;
    if (style == Style::Loop) {
        if (mFactor > 1) mFactor -= std::floor(mFactor);
    } else if (style == Style::PingPong) {
        if (mFactor < 0 || mFactor > 1) {
            // Folds the overshoot back and turns round: 1.2 going up becomes 0.8 going down, and
            // -0.2 becomes 0.2 going up.
            mFactor = std::abs(mFactor);
            mFactor -= std::floor(mFactor);
            if (amountPerDelta() > 0) mFactor = 1 - mFactor;
            mAmountPerDelta = -mAmountPerDelta;
        }
    } else if (duration == 0 || mFactor > 1 || mFactor < 0) {
        return Finish();
    }
    Sample(mFactor, false);
}

void QorlTweener::Finish() {
    mFactor = Clamp01(mFactor);
    Sample(mFactor, true);
    SetEnabled(false);
    // Its end is already being told, so a receiver that makes it finish again gets no second
    // message from inside the first.
    if (current == this) return;
    const Ref<QorlTweener> before = std::exchange(current, this);
    if (eventReceiver && !callWhenFinished.empty())
        eventReceiver->SendMessage(callWhenFinished, Value(Ref<Object>(this)), false);
    current = before;
}

void QorlTweener::Sample(float factor, bool isFinished) {
    const float eased = EaseBy(method, steeperCurves, Clamp01(factor));
    OnUpdate(animationCurve.Length() > 0 ? animationCurve.Evaluate(eased) : eased, isFinished);
}

// Takes the first tweener of the type in group 0. A reused one keeps its method, delay and
// steeperCurves; the caller sets the ends afterwards.
QorlTweener& QorlTweener::Begin(SceneObject& object, const TypeInfo& type, float duration) {
    QorlTweener* tweener = nullptr;
    for (Component* one : object.GetComponents(type)) {
        auto& found = static_cast<QorlTweener&>(*one);
        if (!tweener && found.tweenGroup == 0) tweener = &found;
    }
    if (!tweener) tweener = static_cast<QorlTweener*>(object.AddComponent(type));
    tweener->mStarted = false;
    tweener->duration = duration;
    tweener->mFactor = 0;
    tweener->mAmountPerDelta = std::abs(tweener->amountPerDelta());
    tweener->style = Style::Once;
    tweener->animationCurve = DefaultCurve();
    tweener->eventReceiver = nullptr;
    tweener->callWhenFinished.clear();
    tweener->SetEnabled(true);
    return *tweener;
}

void QorlTweener::JumpIfInstant() {
    if (duration > 0) return;
    Sample(1, true);
    SetEnabled(false);
}

bool QorlTweener::IsSelect(const SceneObject& object) {
    const EventSystem* events = EventSystem::Current();
    return events && events->Selected() == &object;
}

} // namespace Orvan
