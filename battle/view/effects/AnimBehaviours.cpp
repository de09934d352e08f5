/*
 * Small behaviours that effect templates carry. AnimDelay starts two separate waits each time it
 * is shown, one for an object and one for an animation. StateChangeConfig swaps a renderer's
 * materials for a copy of another one; Change and Restore work as a pair, and the copy lives no
 * longer than the component.
 */
#include "battle/view/effects/AnimBehaviours.h"

namespace Orvan {

ORVAN_DEFINE(AnimGroup)
ORVAN_DEFINE(EffectTimeConfig)
ORVAN_DEFINE(AnimDelay)
ORVAN_DEFINE(StateChangeConfig)

void AnimGroup::Describe(TypeInfo& type) {
    type.Field("targetAnimator", &AnimGroup::targetAnimator).Field("AnimName", &AnimGroup::AnimName);
}

void AnimDelay::Describe(TypeInfo& type) {
    // The names of the two methods must match those given to CallLater in OnObjectEnabled.
    type.Field("InitAnim", &AnimDelay::InitAnim)
        .Field("AnimName", &AnimDelay::AnimName)
        .Field("targetAnimator", &AnimDelay::targetAnimator)
        .Field("DelayTime", &AnimDelay::DelayTime)
        .Field("HideObj", &AnimDelay::HideObj)
        .Field("HideShowDelayTime", &AnimDelay::HideShowDelayTime)
        .Method("ShowHideObjet", &AnimDelay::ShowHideObjet)
        .Method("PlayAnim", &AnimDelay::PlayAnim);
}

void AnimDelay::InitMono() {
    if (!targetAnimator) targetAnimator = GetComponent<Animator>();
}

void AnimDelay::OnObjectEnabled() {
    if (!InitAnim.empty()) PlayAnimByName(InitAnim);
    if (HideObj) HideObj->SetActive(false);
    CancelCalls(); // of the last showing
    CallLater("ShowHideObjet", HideShowDelayTime);
    CallLater("PlayAnim", DelayTime);
}

void AnimDelay::ShowHideObjet() {
    if (HideObj) HideObj->SetActive(true);
}

void AnimDelay::PlayAnimByName(const std::string& name) {
    if (targetAnimator) targetAnimator->Play(name);
}

void StateChangeConfig::Describe(TypeInfo& type) {
    type.Field("TargetRenderer", &StateChangeConfig::TargetRenderer)
        .Field("AlterMat", &StateChangeConfig::AlterMat);
}

void StateChangeConfig::Change() {
    // A second Change before Restore would put the copy into mFirst and lose the first materials.
    if (!TargetRenderer || !AlterMat || mChanged) return;
    mChanged = Material::Copy(*AlterMat);
    // The whole list gives way to one material, however many there were.
    mFirst = std::exchange(TargetRenderer->sharedMaterials, {mChanged});
}

void StateChangeConfig::Restore() {
    if (!mChanged) return;
    if (TargetRenderer) TargetRenderer->sharedMaterials = std::move(mFirst);
    // Destroyed even if the renderer has gone; the emptied mChanged lets Change work again.
    EngineObject::Destroy(std::exchange(mChanged, nullptr).get());
}

void StateChangeConfig::DestroyMono() {
    // Covers an object that goes without a Restore.
    EngineObject::Destroy(mChanged.get());
}

} // namespace Orvan
