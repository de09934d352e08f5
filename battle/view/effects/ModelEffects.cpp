/*
 * Holds small behaviours that each work alone on their object: they hide children, turn the object
 * at random, start animations, switch a part of a camera or count pooled objects. Some act once
 * when the object starts or is enabled, others look again each frame. Of the latter,
 * LadyBufferView and ScriptParamCtrl remember the last value they saw and act only when it
 * changes.
 */
#include "battle/view/effects/ModelEffects.h"

#include "base/Random.h"
#include "core/SEntity.h"
#include "engine/EngineTime.h"
#include "engine/device/Gui.h"
#include "engine/scene/Animation.h"
#include "ui/ViewMgr.h"
#include "ui/widgets/motion/FigureTurntable.h"

namespace Orvan {

ORVAN_DEFINE(HideNodeByAstro)
ORVAN_DEFINE(RandomRotation)
ORVAN_DEFINE(RanomEulerAngle)
ORVAN_DEFINE(LockRotation)
ORVAN_DEFINE(EasyAnimator)
ORVAN_DEFINE(LadyBufferView)
ORVAN_DEFINE(ScriptParamCtrl)
ORVAN_DEFINE(ArtAnimation)
ORVAN_DEFINE(Calculation)

void HideNodeByAstro::OnFrameUpdate() {
    // Sets every child anew each frame, so a state set elsewhere lasts only until the next update.
    for (int i = 0; i < GetTransform().ChildCount(); ++i)
        if (const Transform* child = GetTransform().Child(i))
            child->GetSceneObject().SetActive(!IsHideNode(i));
}

void RandomRotation::Describe(TypeInfo& type) {
    type.Field("aix", &RandomRotation::aix)
        .Field("minAngle", &RandomRotation::minAngle)
        .Field("maxAngle", &RandomRotation::maxAngle);
}

void RandomRotation::OnObjectEnabled() {
    const float angle = Random::Presentation().Range(minAngle, maxAngle);
    // Starts from the present angles, so the two axes that aix doesn't name keep theirs.
    Vec3 turn = GetTransform().LocalEuler();
    if (aix == eRotationAix::X) turn.x = angle;
    if (aix == eRotationAix::Y) turn.y = angle;
    if (aix == eRotationAix::Z) turn.z = angle;
    GetTransform().SetLocalEuler(turn);
}

void RanomEulerAngle::Describe(TypeInfo& type) {
    type.Field("rangeX", &RanomEulerAngle::rangeX)
        .Field("rangeY", &RanomEulerAngle::rangeY)
        .Field("rangeZ", &RanomEulerAngle::rangeZ);
}

void RanomEulerAngle::OnObjectEnabled() {
    // Of each range, x is the lower bound and y the upper one; all three angles are replaced.
    const auto pick = [](Vec2 range) { return Random::Presentation().Range(range.x, range.y); };
    GetTransform().SetLocalEuler({pick(rangeX), pick(rangeY), pick(rangeZ)});
}

void EasyAnimator::Describe(TypeInfo& type) {
    type.Field("animator", &EasyAnimator::animator)
        .Field("animationName", &EasyAnimator::animationName)
        .Field("delay", &EasyAnimator::delay)
        .Field("repet", &EasyAnimator::repet)
        .Method("PlayAnimation", &EasyAnimator::PlayAnimation);
}

void EasyAnimator::OnObjectStart() {
    if (!animator) animator = GetComponent<Animator>();
    // The method is asked for by name, so this text has to match the one registered in Describe.
    CallLater("PlayAnimation", delay, repet);
}

void EasyAnimator::PlayAnimation() {
    if (animator && !animationName.empty()) animator->Play(animationName);
}

void LadyBufferView::OnFrameUpdate() {
    const auto* animator = GetComponent<Animator>();
    if (!animator || animator->State() == mLast) return;
    // Noted before the comparison, so the hand item is put away once on entering State, not on
    // each frame spent in it.
    mLast = animator->State();
    auto* figure = mLast == State ? GetComponent<LadyAnimation>() : nullptr;
    if (figure) figure->SetHandItem(false);
}

void ScriptParamCtrl::Describe(TypeInfo& type) {
    type.Field("ScriptActive", &ScriptParamCtrl::ScriptActive)
        .Field("scriptString", &ScriptParamCtrl::scriptString);
}

void ScriptParamCtrl::OnFrameUpdate() {
    if (ScriptActive == ScriptActiveValue) return;
    // Noted before the search: if the camera, the type or the part is missing, the next attempt
    // comes only when ScriptActive changes again.
    ScriptActiveValue = ScriptActive;
    const Ref<Camera>& camera = ViewMgr::Instance().Camera2DBack;
    const TypeInfo* type = TypeInfo::Find(scriptString);
    auto* part = camera && type ? As<Behaviour>(camera->GetComponent(*type)) : nullptr;
    if (part) part->SetEnabled(ScriptActive);
}

void ArtAnimation::OnGui() {
    if (!Gui::Button({100, 100, 200, 80}, "播发动画")) return;
    // All animations at or below the object get the same clip name.
    for (Animation* animation : GetSceneObject().GetComponentsInChildren<Animation>())
        animation->Play(Name); // nothing for one without that clip
}

void Calculation::OnFrameUpdate() {
    // Counts on frames 0, 5, 10 and so on, so the maximum is the greatest of these samples.
    if (EngineTime::FrameCount() % 5 != 0) return;
    ObjectPoolCount = Gamer::Pool().AllPoolCount();
    MaxObjectPoolCount = std::max(MaxObjectPoolCount, ObjectPoolCount);
}

} // namespace Orvan
