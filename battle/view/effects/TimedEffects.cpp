/*
 * Small behaviours that change an effect's object after some time or after a movement. Enabling or
 * starting records a time, place or scale, or schedules a call; the frame callbacks then compare
 * the present state with what was recorded. `CallLater` takes the method's name as text, so that
 * name has to match the one registered in `Describe`.
 */
#include "battle/view/effects/TimedEffects.h"

#include "engine/EngineTime.h"

namespace Orvan {

ORVAN_DEFINE(EffectDelayHide)
ORVAN_DEFINE(EffectDelayActive)
ORVAN_DEFINE(SfxDelay)
ORVAN_DEFINE(SfxDestory)
ORVAN_DEFINE(EffectTrail)
ORVAN_DEFINE(DeactiveIfMove)

void EffectDelayHide::Describe(TypeInfo& type) {
    type.Field("Delay", &EffectDelayHide::Delay).Method("Hide", &EffectDelayHide::Hide);
}

void EffectDelayHide::InitMono() {
    Scale = GetTransform().LocalScale();
}

void EffectDelayHide::OnObjectEnabled() {
    GetTransform().SetLocalScale(Scale);
    CallLater("Hide", Delay);
}

void EffectDelayHide::Hide() {
    // Read again, so that a scale changed since enabling is the one that comes back next time.
    Scale = GetTransform().LocalScale();
    GetTransform().SetLocalScale({Scale.x, 0, 0});
}

void EffectDelayActive::Describe(TypeInfo& type) {
    type.Field("objs", &EffectDelayActive::objs).Field("Delays", &EffectDelayActive::Delays);
}

void EffectDelayActive::OnObjectEnabled() {
    SBehaviourForUpdate::OnObjectEnabled();
    last = EngineTime::UnscaledTime();
    for (const Ref<SceneObject>& object : objs)
        if (object) object->SetActive(false);
}

void EffectDelayActive::OnFrame() {
    // Subtracted in double and narrowed afterwards, which keeps short times exact in a long
    // session.
    const float seconds = static_cast<float>(EngineTime::UnscaledTime() - last);
    // With delays 0.5 and 2, the first object shows after half a second and the second after two.
    // Objects beyond the end of `Delays` stay hidden.
    for (std::size_t i = 0; i < std::min(objs.size(), Delays.size()); ++i)
        if (objs[i] && seconds >= Delays[i]) objs[i]->SetActive(true);
}

void SfxDelay::Describe(TypeInfo& type) {
    type.Field("delayTime", &SfxDelay::delayTime).Method("Active", &SfxDelay::Active);
}

void SfxDelay::OnObjectStart() {
    // Zero or less leaves the object shown.
    if (delayTime <= 0) return;
    GetSceneObject().SetActive(false);
    CallLater("Active", delayTime);
}

void SfxDestory::OnObjectStart() {
    if (destoryTime > 0) EngineObject::Destroy(&GetSceneObject(), destoryTime);
}

void EffectTrail::OnObjectStart() {
    for (TrailRenderer* trail : GetSceneObject().GetComponentsInChildren<TrailRenderer>(true))
        trs.emplace_back(trail);
}

void EffectTrail::OnObjectDisabled() {
    for (const Ref<TrailRenderer>& trail : trs)
        if (trail) trail->Clear();
}

void DeactiveIfMove::OnFrameUpdate() {
    // Measured from the place at the last enabling, not from frame to frame, so slow drift adds
    // up: with 0.1, two steps of 0.06 in one direction hide it.
    if (Vec3::Distance(startPos, GetTransform().Position()) > MoveDist) GetSceneObject().SetActive(false);
}

} // namespace Orvan
