/*
 * Moves a wheel item by item to a chosen one: one class turns its object, the other lights effects
 * on its children in turn. In both, the play call stops the running routine, adds the whole rounds
 * to the target to get one running count, and starts a coroutine that waits between steps as a
 * curve says and at last calls the script. The turning wheel keeps its count in `CurIndex` from
 * one animation to the next, while the light's count lives in its routine.
 */
#include "ui/widgets/motion/LotteryWheels.h"

#include "ui/widgets/ScriptCall.h"

namespace Orvan {

ORVAN_DEFINE_AS(WheelRotate, "WheelRotate")
ORVAN_DEFINE(WheelActive)

namespace {

float PartOfTurn(int index, int total) {
    return static_cast<float>(index) / static_cast<float>(total);
}

} // namespace

void WheelRotate::Describe(TypeInfo& type) {
    type.Field("_curve", &WheelRotate::_curve)
        .Field("Target", &WheelRotate::Target)
        .Field("TotalTimeFactor", &WheelRotate::TotalTimeFactor)
        .Field("Offset", &WheelRotate::Offset)
        .Field("Angle", &WheelRotate::Angle)
        .Field("IdelSeconds", &WheelRotate::IdelSeconds);
}

void WheelRotate::PlayAnimation(int targetIndex, int Round, int countPerRound, float angel,
                                const ScriptFunction& callback) {
    StopAllRoutines();
    Angle = angel;
    CountPerRound = countPerRound;
    StartRoutine(Spin(targetIndex + countPerRound * Round, callback));
}

Routine WheelRotate::Spin(int total, ScriptFunction callback) {
    // Target 3 after 2 rounds of 8 items ends at 19, so with a factor of 5 a step takes 5 / 19,
    // about 0.26 seconds, before the curve saves some.
    const float step = TotalTimeFactor / static_cast<float>(total);
    do {
        Point();
        co_await WaitSeconds{(1 - _curve.Evaluate(PartOfTurn(CurIndex, total))) * step};
        ++CurIndex;
        Point();
    } while (CurIndex != total);
    CallSafely(callback);
}

void WheelRotate::PlayIdle(int countPerRound, float angle) {
    StopAllRoutines();
    CountPerRound = countPerRound;
    Angle = angle;
    StartRoutine(Idle());
}

Routine WheelRotate::Idle() {
    for (;;) {
        ++CurIndex;
        // Starting again at 0 after a full round keeps the count small; without a positive
        // `CountPerRound` it stays at 0.
        if (GetFixIndex() == 0) CurIndex = 0;
        Point();
        co_await WaitSeconds{IdelSeconds};
    }
}

void WheelRotate::Point() {
    GetTransform().SetLocalEuler({0, 0, Angle * static_cast<float>(CurIndex) + Offset});
    // Has to follow the turn, which would tilt `Target` too if it hangs below this object.
    if (Target) Target->SetEuler({0, 0, 0});
}

void WheelActive::Describe(TypeInfo& type) {
    type.Field("_curve", &WheelActive::_curve)
        .Field("MaxTime", &WheelActive::MaxTime)
        .Field("MinTime", &WheelActive::MinTime)
        .Field("TimeAfterEnd", &WheelActive::TimeAfterEnd);
}

void WheelActive::OnObjectCreated() {
    const Transform& own = GetTransform();
    for (int i = 0; i < own.ChildCount(); ++i) {
        int effect = 0;
        for (Effects* list : {&_listMoveEffect, &_listOverEffect, &_listAnotherOverEffect})
            list->push_back(&Ref(own.Child(i)->Child(effect++))->GetSceneObject());
    }
}

void WheelActive::PlayAnimation(int startIndex, int targetIndex, int round, int countPerRound,
                                const ScriptFunction& callback, const ScriptFunction& callAtOverIndex) {
    for (const Effects* list : {&_listMoveEffect, &_listOverEffect, &_listAnotherOverEffect}) {
        for (const Ref<SceneObject>& effect : *list)
            effect->SetActive(false);
    }
    StopAllRoutines();
    // `Run` divides by this count to find the item.
    if (countPerRound <= 0) throw IndexRange("a wheel without items");
    const int lastRound = round * countPerRound;
    StartRoutine(
        Run(startIndex, targetIndex + lastRound, lastRound, countPerRound, callback, callAtOverIndex));
}

// The functions are taken by value, since the routine still needs them after the caller's
// references are gone.
Routine WheelActive::Run(int index, int total, int lastRound, int countPerRound, ScriptFunction callback,
                         ScriptFunction callAtOverIndex) {
    do {
        ++index;
        const int item = index % countPerRound;
        const Ref<SceneObject> light = At(_listMoveEffect, item);
        light->SetActive(false); // so that it begins anew
        light->SetActive(true);
        co_await WaitSeconds{Lerp(MinTime, MaxTime, 1 - _curve.Evaluate(PartOfTurn(index, total)))};
        // With 2 rounds of 8 items and target 3 the end is 19, so the counts 16 to 19 report the
        // items 0 to 3.
        if (index >= lastRound && callAtOverIndex)
            CallSafely(callAtOverIndex, At(_listOverEffect, item), At(_listAnotherOverEffect, item), item);
    } while (index != total);
    co_await WaitSeconds{TimeAfterEnd};
    CallSafely(callback);
}

} // namespace Orvan
