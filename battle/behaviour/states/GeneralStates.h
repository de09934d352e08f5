#pragma once

#include "battle/behaviour/actions/DeathActions.h"
#include "battle/behaviour/actions/WalkActions.h"
#include "battle/behaviour/states/State.h"

namespace Orvan {

// One line declares a state: its base, its own steps besides the check, its actions in their order.
#define ORVAN_STATE(Name, Base, Steps, ...)                                                                  \
    class Name : public WithActions<Base __VA_OPT__(, ) __VA_ARGS__> {                                       \
    public:                                                                                                  \
        bool Check(AttributeEntity& entity, BattleDatas& datas) const override;                              \
        Steps                                                                                                \
    }

// Always hold
ORVAN_STATE(StateIdle, State, , ActionForceIdle);
ORVAN_STATE(StateMoveCameraAndIdle, State, , ActionMoveCamera, ActionForceIdle);
ORVAN_STATE(StateEffectIdle, State, );
ORVAN_STATE(StateForwardByProgress, State, );

// Standing still
ORVAN_STATE(StateAct, State, , ActionAct, ActionMoveCamera); // a tower that has idled long enough
ORVAN_STATE(StateDelayIdle, State, , ActionForceIdle);
ORVAN_STATE(StateEnemyIdleByFrames, State, ORVAN_STEP(Execute), ActionIdle);

// Appearing, being hurt, ending
ORVAN_STATE(StateFalling, State, , ActionFalling);
ORVAN_STATE(StateBorn, State, ORVAN_STEP(Execute), ActionBorn);
ORVAN_STATE(StateHurt, State, ORVAN_STEP(Exit) ORVAN_STEP(Execute), ActionGotHurt);
ORVAN_STATE(StatePlayBuffAnim, State, , ActionPlayBuffAnim);
ORVAN_STATE(StateFear, State, , ActionFear);
ORVAN_STATE(StateAddEnergy, State, , ActionAddEnergy); // once, when it has died
ORVAN_STATE(StateWaitResurrection, State, , ActionWaitResurrection);
ORVAN_STATE(StateDead, State, , ActionDead);
ORVAN_STATE(StateDisappear, State, , ActionDeleteEntity);
ORVAN_STATE(StateAttackCastle, State, , ActionCastle, ActionDeleteEntity);

// Other shapes
ORVAN_STATE(StateChangingShape, State, ORVAN_STEP(Exit) ORVAN_STEP(Execute), ActionIdle);
ORVAN_STATE(StateSheep, State, ORVAN_STEP(Enter) ORVAN_STEP(Exit) ORVAN_STEP(Execute), ActionIdle);

// Wanderers and pieces
ORVAN_STATE(StateWander, State, , ActionWandering);
ORVAN_STATE(StateWandererStateChange, State, , ActionWanderStateChange);
ORVAN_STATE(StateMoveToTargetPoint, State, ORVAN_STEP(Enter), ActionMoveToTarget);

} // namespace Orvan
