#pragma once

#include "battle/behaviour/actions/GeneralActions.h"

namespace Orvan {

class ShapeShiftData;

// Walks along the path, unless an obstacle stands in the way.
class ActionForward : public IAction {
public:
    ORVAN_STEP(OnEnter)
    ORVAN_STEP(Execute)

protected:
    virtual void SetAnimState(AttributeEntity& entity) const;
};

// Runs one and a half times as fast, in a new direction every few ticks.
ORVAN_ACTION(ActionFear, ORVAN_STEP(OnEnter) ORVAN_STEP(Execute));
ORVAN_ACTION(ActionFalling, ORVAN_STEP(OnEnter) ORVAN_STEP(Execute));      // out of the sky
ORVAN_ACTION(ActionNpcFallDown, ORVAN_STEP(OnEnter) ORVAN_STEP(Execute));  // stumbles on
ORVAN_ACTION(ActionMoveToTarget, ORVAN_STEP(OnEnter) ORVAN_STEP(Execute)); // a piece flies back
ORVAN_ACTION(ActionWandering, ORVAN_STEP(OnEnter) ORVAN_STEP(Execute));    // about the field

// Thrown back by a hit. It lands and is thrown again as long as the knock says so.
ORVAN_ACTION(ActionKnock, ORVAN_STEP(OnEnter) ORVAN_STEP(OnExit) ORVAN_STEP(Execute));

// Changes the shape of a monster, and changes it back.
class ActionShifting : public IAction {
public:
    ORVAN_STEP(OnEnter)
    ORVAN_STEP(Execute)

    // The time for the change back is running.
    static bool IsShiftingBack(const ShapeShiftData& data);
    static void DoShapeShift(AttributeEntity& entity, ShapeShiftData& data);
    static void CheckShiftBackForTime(AttributeEntity& entity, ShapeShiftData& data);
    // A change whose time has passed while a hit held the monster back happens at once.
    static void CatchUp(AttributeEntity& entity, ShapeShiftData& data);

private:
    static void Shift(AttributeEntity& entity, ShapeShiftData& data);
};

} // namespace Orvan
