#pragma once

#include "engine/SceneObject.h"

namespace Orvan {

// Turns its object about z, item by item, until it points at the prize. A new animation takes the place of
// the running one, whose callback is not called.
class WheelRotate : public Behaviour {
    ORVAN_TYPE(WheelRotate, Behaviour)
    static void Describe(TypeInfo& type);

public:
    AnimationCurve _curve; // over the way from 0 to 1: how much of a step's time is saved
    Ref<Transform> Target; // kept upright; may be empty
    int CurIndex = 0;      // grows beyond a round while it spins
    int CountPerRound = 0;
    float TotalTimeFactor = 5; // seconds for all steps, when none is saved
    float Offset = 0;          // degrees of item 0
    float Angle = 0;           // degrees from item to item
    float IdelSeconds = 0.3f;  // for an item, while idle

    // Whole rounds, then on to the target. It begins at `CurIndex`, which must not lie beyond the end.
    void PlayAnimation(int targetIndex, int Round, int countPerRound, float angel,
                       const ScriptFunction& callback);
    void PlayIdle(int countPerRound, float angle); // until it is stopped
    void StopAnim() { StopAllRoutines(); }
    void SetCurIndex(int index) { CurIndex = index; } // the next step shows it
    int GetFixIndex() const { return CountPerRound > 0 ? CurIndex % CountPerRound : 0; }

private:
    Routine Spin(int total, ScriptFunction callback);
    Routine Idle();
    void Point();
};

// Lets a light run around the items of a wheel, the children of its object. Each item has an effect for the
// light as its first child, and two for the last round behind it.
class WheelActive : public Behaviour {
    ORVAN_TYPE(WheelActive, Behaviour)
    static void Describe(TypeInfo& type);

public:
    AnimationCurve _curve; // over the way from 0 to 1: how near a step is to `MinTime`
    float MaxTime = 0.2f, MinTime = 0.08f;
    float TimeAfterEnd = 1.5f;

    // In the last round `callAtOverIndex` is called at each item, with its two effects and its number.
    void PlayAnimation(int startIndex, int targetIndex, int round, int countPerRound,
                       const ScriptFunction& callback, const ScriptFunction& callAtOverIndex);
    void StopAnim() { StopAllRoutines(); }

private:
    using Effects = std::vector<Ref<SceneObject>>; // one an item

    void OnObjectCreated() override;
    Routine Run(int index, int total, int lastRound, int countPerRound, ScriptFunction callback,
                ScriptFunction callAtOverIndex);

    Effects _listMoveEffect, _listOverEffect, _listAnotherOverEffect;
};

} // namespace Orvan
