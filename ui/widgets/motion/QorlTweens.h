/*
 * Four tweeners that each hold two ends of one property and write a blend of them in OnUpdate. The
 * ends are read afresh at each sample, so changing them during a run shows at the next step. value
 * and SetValue reach the property itself, without touching the ends or the running time.
 */
#pragma once

#include "ui/widgets/motion/QorlTweener.h"

namespace Orvan {

class CanvasGroup;

class QorlTweenPosition : public QorlTweener {
    ORVAN_TYPE(QorlTweenPosition, QorlTweener)
    static void Describe(TypeInfo& type);

public:
    Vec3 from, to;
    // Used for reading as well as writing, so it must not change between taking from and playing.
    bool worldSpace = false;

    Vec3 value() const;
    void SetValue(const Vec3& position);
    void SetStartToCurrentValue() override { from = value(); }
    void SetEndToCurrentValue() override { to = value(); }
    void SetCurrentValueToStart() { SetValue(from); }
    void SetCurrentValueToEnd() { SetValue(to); }

    static QorlTweenPosition& Begin(SceneObject& object, float duration, const Vec3& pos);
    // The flag stays on the tweener: a later Begin without it works in the same space.
    static QorlTweenPosition& Begin(SceneObject& object, float duration, const Vec3& pos, bool worldSpace);

private:
    void OnUpdate(float factor, bool isFinished) override;
};

class QorlTweenRotation : public QorlTweener {
    ORVAN_TYPE(QorlTweenRotation, QorlTweener)
    static void Describe(TypeInfo& type);

public:
    // Kept as angles so that they can hold full turns: 0 to 720 spins twice unless quaternionLerp
    // is set.
    Vec3 from, to;               // degrees
    bool quaternionLerp = false; // takes the short way

    Quaternion value() const { return GetTransform().LocalRotation(); }
    void SetValue(const Quaternion& rotation) { GetTransform().SetLocalRotation(rotation); }
    void SetStartToCurrentValue() override { from = value().EulerAngles(); }
    void SetEndToCurrentValue() override { to = value().EulerAngles(); }
    void SetCurrentValueToStart() { SetValue(Quaternion::Euler(from)); }
    void SetCurrentValueToEnd() { SetValue(Quaternion::Euler(to)); }

    static QorlTweenRotation& Begin(SceneObject& object, float duration, const Quaternion& rot);

private:
    void OnUpdate(float factor, bool isFinished) override;
};

class QorlTweenScale : public QorlTweener {
    ORVAN_TYPE(QorlTweenScale, QorlTweener)
    static void Describe(TypeInfo& type);

public:
    // Ones, so that an end nobody has set doesn't shrink the object to nothing.
    Vec3 from{1, 1, 1}, to{1, 1, 1};

    Vec3 value() const { return GetTransform().LocalScale(); }
    void SetValue(const Vec3& scale) { GetTransform().SetLocalScale(scale); }
    void SetStartToCurrentValue() override { from = value(); }
    void SetEndToCurrentValue() override { to = value(); }
    void SetCurrentValueToStart() { SetValue(from); }
    void SetCurrentValueToEnd() { SetValue(to); }

    static QorlTweenScale& Begin(SceneObject& object, float duration, const Vec3& scale);

private:
    void OnUpdate(float factor, bool isFinished) override;
};

// The alpha of the canvas group on its object, which must be there.
class QorlTweenCanvas : public QorlTweener {
    ORVAN_TYPE(QorlTweenCanvas, QorlTweener)
    static void Describe(TypeInfo& type);

public:
    float from = 1, to = 0;

    float value() const;
    void SetValue(float alpha);
    void SetStartToCurrentValue() override { from = value(); }
    void SetEndToCurrentValue() override { to = value(); }
    void SetCurrentValueToStart() { SetValue(from); }
    void SetCurrentValueToEnd() { SetValue(to); }
    // Plays the object's first tweener of this class in group 0, which need not be this one.
    void PlayTest() { Begin(GetSceneObject(), 3, 1, 0); }

    static QorlTweenCanvas& Begin(SceneObject& object, float duration, float fromAlpa, float toAlpha);

private:
    void OnUpdate(float factor, bool isFinished) override;
    // Const for the sake of value(), though it may add a component to the object.
    CanvasGroup& Group() const;

    mutable Ref<CanvasGroup> mTarget;
};

} // namespace Orvan
