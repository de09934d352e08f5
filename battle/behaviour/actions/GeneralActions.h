#pragma once

#include "battle/behaviour/actions/Action.h"

namespace Orvan {

// One line declares an action and its steps; what they do stands in the .cpp.
#define ORVAN_STEP(Step) void Step(AttributeEntity& entity, BattleDatas& datas) const override;
#define ORVAN_ACTION(Name, Steps)                                                                            \
    class Name : public IAction {                                                                            \
    public:                                                                                                  \
        Steps                                                                                                \
    }

// Animations
ORVAN_ACTION(ActionIdle, ORVAN_STEP(OnEnter));
ORVAN_ACTION(ActionForceIdle, ORVAN_STEP(OnExit) ORVAN_STEP(Execute)); // counts how long a tower idles
ORVAN_ACTION(ActionAct, ORVAN_STEP(Execute));
ORVAN_ACTION(ActionGotHurt, ORVAN_STEP(OnEnter) ORVAN_STEP(Execute));
ORVAN_ACTION(ActionWaitResurrection, ORVAN_STEP(OnEnter));
ORVAN_ACTION(ActionPlayBuffAnim, ORVAN_STEP(OnEnter) ORVAN_STEP(OnExit));
ORVAN_ACTION(ActionWanderStateChange, ORVAN_STEP(OnEnter) ORVAN_STEP(Execute));
ORVAN_ACTION(ActionWandererSkill, ORVAN_STEP(OnEnter));
ORVAN_ACTION(ActionBorn, ORVAN_STEP(OnEnter) ORVAN_STEP(Execute)); // walks on once it may
ORVAN_ACTION(ActionNearMonster, ORVAN_STEP(OnEnter));

// The entity disappears from the next tick on.
ORVAN_ACTION(ActionNowDisappear, ORVAN_STEP(OnEnter));

// Skills
ORVAN_ACTION(ActionSkill, ORVAN_STEP(Execute)); // the current one chooses its target and runs
ORVAN_ACTION(ActionMonsterSkill, ORVAN_STEP(OnEnter));
ORVAN_ACTION(ActionClearSkillCast, ORVAN_STEP(Execute));
ORVAN_ACTION(ActionClearDeadSkill, ORVAN_STEP(Execute));
using ActionActiveSkill = ActionSkill;

// The monster has reached the end of its path: the wall there loses hit points.
ORVAN_ACTION(ActionCastle, ORVAN_STEP(OnEnter));

// The tower that killed the monster gets energy.
ORVAN_ACTION(ActionAddEnergy, ORVAN_STEP(OnEnter));

// A tower that has idled for 3 seconds turns to the camera.
class ActionMoveCamera : public IAction {
public:
    ORVAN_STEP(OnEnter)
    ORVAN_STEP(OnExit)

private:
    mutable int timer = -1; // the one started last, by whichever tower
};

} // namespace Orvan
