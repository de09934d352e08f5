/*
 * Freezes the animators, animations and particle systems below an object and remembers them, so
 * that one resume call lets exactly these go on. Resuming also empties the lists, ready for the
 * next pause.
 */
#include "battle/view/pvp/PauseRecorder.h"

#include "core/util/UtilList.h"
#include "engine/SceneObject.h"
#include "engine/scene/Animation.h"
#include "engine/scene/Animator.h"
#include "engine/scene/ParticleSystem.h"

namespace Orvan {

void PauseRecorder::AddPauseGameObject(const SceneObject& go, InterfaceRef<IRecordElement> recordElement) {
    // Only the last one given counts: ResumeAll uses its speed for everything recorded.
    mRecordElement = std::move(recordElement);
    AddAnimatorsToPause(go.GetComponentsInChildren<Animator>());
    AddAnimtionsToPause(go.GetComponentsInChildren<Animation>());
    AddParticle(go.GetComponentsInChildren<ParticleSystem>());
}

void PauseRecorder::AddAnimatorsToPause(const std::vector<Animator*>& animators) {
    for (Animator* animator : animators) {
        animator->SetFrozen(true);
        // Several pauses may meet the same animator; it is listed once.
        UtilList::Add4NotContains(animatorList, Ref(animator));
    }
}

void PauseRecorder::AddAnimtionsToPause(const std::vector<Animation*>& animations) {
    for (Animation* animation : animations) {
        const std::string* clip = animation->DefaultClip();
        // Without a clip there is no speed to set, and ResumeBySpeed relies on each recorded
        // animation having one.
        if (!clip) continue;
        animation->SetSpeed(*clip, 0);
        UtilList::Add4NotContains(AnimRecordList, Ref(animation));
    }
}

void PauseRecorder::AddParticle(const std::vector<ParticleSystem*>& psArr) {
    for (ParticleSystem* ps : psArr) {
        ps->playbackSpeed = 0;
        UtilList::Add4NotContains(PsRecordList, Ref(ps));
    }
}

void PauseRecorder::ResumeAll() {
    // Without a view to ask, everything goes on at speed 1.
    ResumeBySpeed(mRecordElement ? mRecordElement->GetCurAnimSpeed() : 1);
}

void PauseRecorder::ResumeBySpeed(float targetSpeed) {
    for (const Ref<Animation>& animation : AnimRecordList)
        if (animation) animation->SetSpeed(*animation->DefaultClip(), targetSpeed);
    // Animators are only unfrozen; targetSpeed does not reach them.
    for (const Ref<Animator>& animator : animatorList)
        if (animator) animator->SetFrozen(false);
    for (const Ref<ParticleSystem>& ps : PsRecordList)
        if (ps) ps->playbackSpeed = targetSpeed;
    AnimRecordList.clear();
    animatorList.clear();
    PsRecordList.clear();
}

} // namespace Orvan
