#pragma once

#include "core/SBehaviour.h"
#include "engine/ui/PointerData.h"

namespace Orvan {

class Animator;

// Plays the reactions of a figure, which holds a thing in some of them.
class LadyAnimation : public Behaviour {
    ORVAN_TYPE(LadyAnimation, Behaviour)
    static void Describe(TypeInfo& type);

public:
    Ref<Animator> animator; // empty: the one on its object
    std::string IdleName = "stand";
    Ref<SceneObject> HandItem;  // the thing's template
    Ref<SceneObject> HandPivot; // the hand
    std::vector<std::string> ShowItemAnimation;

    void PlayLadyAnimation(const std::string& name); // only while the figure is idle
    void SetHandItem(bool isShown);

private:
    void OnObjectStart() override;
    void OnObjectDisabled() override;

    Ref<SceneObject> handItem;
};

// Turns the figure of a screen as a finger is drawn over its object, and lets the figure react to taps. It
// takes touches as a part of the UI, or by a collider in the scene.
class RotaLady : public SBehaviour, public IDragHandler, public IClickHandler {
    ORVAN_TYPE(RotaLady, SBehaviour)
    static void Describe(TypeInfo& type);

public:
    float speed = -0.35f; // degrees a pixel
    float lightSpeedRate = -2;
    Ref<Transform> lightTran; // turns, too; may be empty
    bool isRota = true;       // may turn
    bool isAction = false;    // reacts to taps

    void Rota(float dx, float dy);
    void OnChildChange() { FindLady(); } // the figure may be another one now

private:
    void OnFrameUpdate() override;
    void OnDrag(PointerData& data) override { Rota(data.delta.x, data.delta.y); }
    void OnPointerClick(PointerData&) override { Tap(); }
    void Tap();
    void FindLady();

    Ref<Transform> ladyTran;
    bool mIsPressed = false; // by the collider
    Vec2 mouseDownPos, oldPosition;
};

} // namespace Orvan
