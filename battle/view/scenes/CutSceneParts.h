#pragma once

#include "engine/SceneObject.h"

namespace Orvan {

class CommonCutSceneController;

// Hands the steps that other animations of a cut-scene's template call on to the scene. They do nothing when
// none runs.
class CutSceneTool : public Behaviour {
    ORVAN_TYPE(CutSceneTool, Behaviour)
    static void Describe(TypeInfo& type);

public:
    static bool IsInited();

private:
    template <void (CommonCutSceneController::*step)()> void Forward();
};

// Settings that templates carry. Nothing reads them.
class CutSceneConfig : public Behaviour {
    ORVAN_TYPE(CutSceneConfig, Behaviour)
    static void Describe(TypeInfo& type);

public:
    float WalkTime = 3, ToIdleTime = 4;
    float WalkEulerAngle = 0, IdleEulerAngle = -90;
    std::string Cam2InitAnim = "anim_4011_gc_c02_2", Cam2AnimSecond = "anim_4011_gc_c02_3";
};

// Makes a copy of an effect whenever it is enabled.
class CutSceneCreateFx : public Behaviour {
    ORVAN_TYPE(CutSceneCreateFx, Behaviour)
    static void Describe(TypeInfo& type);

public:
    Ref<SceneObject> FxTemplate;
    Ref<Transform> Parent; // its own object unless the template sets one

private:
    void OnObjectCreated() override;
    void OnObjectEnabled() override;
};

// Lets the scripts show a line of text whenever it is enabled.
class CutSceneLineTip : public Behaviour {
    ORVAN_TYPE(CutSceneLineTip, Behaviour)
    static void Describe(TypeInfo& type);

public:
    std::string Tip;
    float ShowTime = 0; // seconds

private:
    void OnObjectEnabled() override;
};

} // namespace Orvan
