/*
 * Applies the factor of QorlTweener to a position, rotation, scale or canvas alpha. Each Begin
 * gets its tweener from the base class, fills in from and to, and calls JumpIfInstant last,
 * because without a duration that call samples with both ends at once. Apart from the canvas, from
 * is the current value, so a tween begun halfway through another goes on from where the object is.
 */
#include "ui/widgets/motion/QorlTweens.h"

#include "engine/ui/Canvas.h"

namespace Orvan {

ORVAN_DEFINE_AS(QorlTweenPosition, "QorlTweenPosition")
ORVAN_DEFINE_AS(QorlTweenRotation, "QorlTweenRotation")
ORVAN_DEFINE_AS(QorlTweenScale, "QorlTweenScale")
ORVAN_DEFINE_AS(QorlTweenCanvas, "QorlTweenCanvas")

void QorlTweenPosition::Describe(TypeInfo& type) {
    type.Field("from", &QorlTweenPosition::from)
        .Field("to", &QorlTweenPosition::to)
        .Field("worldSpace", &QorlTweenPosition::worldSpace);
}

Vec3 QorlTweenPosition::value() const {
    return worldSpace ? GetTransform().Position() : GetTransform().LocalPosition();
}

void QorlTweenPosition::SetValue(const Vec3& position) {
    worldSpace ? GetTransform().SetPosition(position) : GetTransform().SetLocalPosition(position);
}

void QorlTweenPosition::OnUpdate(float factor, bool) {
    // The blend is not clamped, so a curve that gives more than 1 shoots past the goal: from 0 to
    // 10, a factor of 1.1 gives 11.
    SetValue(from * (1 - factor) + to * factor);
}

QorlTweenPosition& QorlTweenPosition::Begin(SceneObject& object, float duration, const Vec3& pos) {
    auto& tweener = QorlTweener::Begin<QorlTweenPosition>(object, duration);
    tweener.from = tweener.value();
    tweener.to = pos;
    tweener.JumpIfInstant();
    return tweener;
}

QorlTweenPosition& QorlTweenPosition::Begin(SceneObject& object, float duration, const Vec3& pos,
                                            bool worldSpace) {
    // The space has to be stored before the other Begin reads the current position as from. That
    // call finds this same tweener again, as it is the first in group 0.
    QorlTweener::Begin<QorlTweenPosition>(object, duration).worldSpace = worldSpace;
    return Begin(object, duration, pos);
}

void QorlTweenRotation::Describe(TypeInfo& type) {
    type.Field("from", &QorlTweenRotation::from)
        .Field("to", &QorlTweenRotation::to)
        .Field("quaternionLerp", &QorlTweenRotation::quaternionLerp);
}

void QorlTweenRotation::OnUpdate(float factor, bool) {
    // Going from 0 to 270 degrees about one axis, the angles pass 135 halfway, while the
    // quaternions take the short way round through -45.
    SetValue(quaternionLerp ? Quaternion::Slerp(Quaternion::Euler(from), Quaternion::Euler(to), factor)
                            : Quaternion::Euler(Vec3::Lerp(from, to, factor)));
}

QorlTweenRotation& QorlTweenRotation::Begin(SceneObject& object, float duration, const Quaternion& rot) {
    auto& tweener = QorlTweener::Begin<QorlTweenRotation>(object, duration);
    tweener.SetStartToCurrentValue();
    tweener.to = rot.EulerAngles();
    tweener.JumpIfInstant();
    return tweener;
}

void QorlTweenScale::Describe(TypeInfo& type) {
    type.Field("from", &QorlTweenScale::from).Field("to", &QorlTweenScale::to);
}

void QorlTweenScale::OnUpdate(float factor, bool) {
    SetValue(from * (1 - factor) + to * factor);
}

QorlTweenScale& QorlTweenScale::Begin(SceneObject& object, float duration, const Vec3& scale) {
    auto& tweener = QorlTweener::Begin<QorlTweenScale>(object, duration);
    tweener.SetStartToCurrentValue();
    tweener.to = scale;
    tweener.JumpIfInstant();
    return tweener;
}

void QorlTweenCanvas::Describe(TypeInfo& type) {
    type.Field("from", &QorlTweenCanvas::from).Field("to", &QorlTweenCanvas::to);
}

CanvasGroup& QorlTweenCanvas::Group() const {
    // Looked up once and then kept; an object without a canvas group gets one, even when the alpha
    // is only read.
    if (!mTarget) mTarget = GetComponent<CanvasGroup>();
    if (!mTarget) mTarget = GetSceneObject().AddComponent<CanvasGroup>();
    return *mTarget;
}

float QorlTweenCanvas::value() const {
    return Group().alpha;
}

void QorlTweenCanvas::SetValue(float alpha) {
    Group().alpha = alpha;
}

void QorlTweenCanvas::OnUpdate(float factor, bool) {
    SetValue((1 - factor) * from + factor * to);
}

QorlTweenCanvas& QorlTweenCanvas::Begin(SceneObject& object, float duration, float fromAlpa, float toAlpha) {
    auto& tweener = QorlTweener::Begin<QorlTweenCanvas>(object, duration);
    tweener.ResetToBeginning();
    tweener.from = fromAlpa;
    tweener.to = toAlpha;
    tweener.JumpIfInstant();
    return tweener;
}

} // namespace Orvan
