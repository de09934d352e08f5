#pragma once

#include "core/SBehaviour.h"
#include "engine/scene/TrailRenderer.h"

namespace Orvan {

// These stand on effect templates, and show or hide things some seconds after the effect is shown.

// Flattens its object.
class EffectDelayHide : public SBehaviour {
    ORVAN_TYPE(EffectDelayHide, SBehaviour)
    static void Describe(TypeInfo& type);

public:
    float Delay = 1;

    void Hide();

protected:
    void InitMono() override;
    void OnObjectEnabled() override;
    void OnObjectDisabled() override { CancelCalls("Hide"); }

private:
    Vec3 Scale; // that its object comes back with
};

// Shows objects one after the other.
class EffectDelayActive : public SBehaviourForUpdate {
    ORVAN_TYPE(EffectDelayActive, SBehaviourForUpdate)
    static void Describe(TypeInfo& type);

public:
    std::vector<Ref<SceneObject>> objs;
    std::vector<float> Delays; // one for each object

protected:
    void OnObjectEnabled() override;
    void OnFrame() override;

private:
    double last = 0; // enabled
};

// Hides its object at first; only once.
class SfxDelay : public Behaviour {
    ORVAN_TYPE(SfxDelay, Behaviour)
    static void Describe(TypeInfo& type);

public:
    float delayTime = 0;

    void Active() { GetSceneObject().SetActive(true); }

private:
    void OnObjectStart() override;
};

// Destroys its object.
class SfxDestory : public Behaviour {
    ORVAN_TYPE(SfxDestory, Behaviour)

    static void Describe(auto& type) { type.Field("destoryTime", &SfxDestory::destoryTime); }

public:
    float destoryTime = 0; // 0: never

private:
    void OnObjectStart() override;
};

// Lets an effect that is used again begin without its old trails.
class EffectTrail : public Behaviour {
    ORVAN_TYPE(EffectTrail, Behaviour)

private:
    void OnObjectStart() override;
    void OnObjectDisabled() override;

    std::vector<Ref<TrailRenderer>> trs;
};

// Hides its object when that moves.
class DeactiveIfMove : public Behaviour {
    ORVAN_TYPE(DeactiveIfMove, Behaviour)

    static void Describe(auto& type) { type.Field("MoveDist", &DeactiveIfMove::MoveDist); }

public:
    float MoveDist = 0.1f;

private:
    void OnObjectEnabled() override { startPos = GetTransform().Position(); }
    void OnFrameUpdate() override;

    Vec3 startPos;
};

} // namespace Orvan
