#pragma once

#include "core/SBehaviour.h"
#include "engine/scene/Animator.h"
#include "engine/scene/Renderer.h"

namespace Orvan {

// An animation of an animator, as templates name it.
class AnimGroup : public Shared {
    ORVAN_TYPE(AnimGroup, Shared)
    static void Describe(TypeInfo& type);

public:
    Ref<Animator> targetAnimator;
    std::string AnimName;
};

// Templates of effects may carry it; it does nothing.
class EffectTimeConfig : public Behaviour {
    ORVAN_TYPE(EffectTimeConfig, Behaviour)
};

// Plays an animation and shows an object some time after its own object is shown.
class AnimDelay : public SBehaviour {
    ORVAN_TYPE(AnimDelay, SBehaviour)
    static void Describe(TypeInfo& type);

public:
    std::string InitAnim; // played at once; may be empty
    std::string AnimName = "Idle";
    Ref<Animator> targetAnimator; // its own object's unless the template sets one
    float DelayTime = 1;          // seconds
    Ref<SceneObject> HideObj;     // hidden until then; may be empty
    float HideShowDelayTime = 1;

    void ShowHideObjet();
    void PlayAnim() { PlayAnimByName(AnimName); }
    void PlayAnimByName(const std::string& name);

protected:
    void InitMono() override;
    void OnObjectEnabled() override;
};

// Gives a model another material when its monster stops wandering, until `Restore`.
class StateChangeConfig : public SBehaviour {
    ORVAN_TYPE(StateChangeConfig, SBehaviour)
    static void Describe(TypeInfo& type);

public:
    Ref<Renderer> TargetRenderer;
    Ref<Material> AlterMat;

    void Change();
    void Restore();

protected:
    void DestroyMono() override;

private:
    Ref<Material> mChanged; // its own copy
    std::vector<Ref<Material>> mFirst;
};

} // namespace Orvan
