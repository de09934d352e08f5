#pragma once

#include "base/Curve.h"
#include "engine/SceneObject.h"

namespace Orvan {

// Moves one value of its object from a start to an end while it is enabled.
class QorlTweener : public Behaviour {
    ORVAN_TYPE(QorlTweener, Behaviour)
    static void Describe(TypeInfo& type);

public:
    enum class Method { Linear, EaseIn, EaseOut, EaseInOut, BounceIn, BounceOut };
    enum class Style { Once, Loop, PingPong };
    enum class Direction { Reverse = -1, Toggle, Forward };

    Method method = Method::Linear;
    Style style = Style::Once;
    AnimationCurve animationCurve = DefaultCurve(); // of what the method gives; without keys: none
    float delay = 0, duration = 1;                  // seconds
    bool steeperCurves = false;                     // for the first three eases
    int tweenGroup = 0;
    Ref<SceneObject> eventReceiver; // its behaviours' method of that name is called at the end, with this
    std::string callWhenFinished;

    static inline Ref<QorlTweener> current; // whose end is being told

    float amountPerDelta(); // change of the factor in a second; negative in reverse
    float tweenFactor() const { return mFactor; }
    void SetTweenFactor(float factor) { mFactor = Clamp01(factor); }
    Direction direction() { return amountPerDelta() < 0 ? Direction::Reverse : Direction::Forward; }

    void Play(bool forward = true);
    void PlayForward() { Play(true); }
    void PlayReverse() { Play(false); }
    void PlayByName(const Value& isForward) { Play(IsForward(isForward)); }
    void Toggle(); // turns round, but from its start it goes forward
    void ResetToBeginning();
    void Sample(float factor, bool isFinished);
    virtual void SetStartToCurrentValue() {}
    virtual void SetEndToCurrentValue() {}

    // Starts the tweener of that class in group 0 on the object, which is added when there is none.
    template <class T> static T& Begin(SceneObject& object, float duration) {
        return static_cast<T&>(Begin(object, T::StaticType(), duration));
    }
    static QorlTweener& Begin(SceneObject& object, const TypeInfo& type, float duration);
    static bool IsSelect(const SceneObject& object); // by the UI
    // A call by name may have another argument, such as a tweener that has finished, or none.
    static bool IsForward(const Value& argument) { return argument != Value(false); }

protected:
    void JumpIfInstant(); // without a duration the value is at its end at once

private:
    static AnimationCurve DefaultCurve() { return AnimationCurve({{0, 0, 0, 1}, {1, 1, 1, 0}}); }
    void OnObjectStart() override {
        if (!mStarted) Step(); // the time runs from now on
    }
    void OnFrameUpdate() override { Step(); }
    void OnObjectDisabled() override { mStarted = false; }
    virtual void OnUpdate(float factor, bool isFinished) = 0; // applies the eased factor
    void Step();
    void Finish();

    bool mStarted = false;
    double mStartTime = 0;
    float mDuration = 0, mAmountPerDelta = 1000; // the latter was worked out for the former
    float mFactor = 0;
};

} // namespace Orvan
