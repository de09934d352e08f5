#pragma once

#include "battle/behaviour/actions/FlightActions.h"
#include "battle/behaviour/damage/DamageActions.h"
#include "battle/behaviour/damage/ExplodeActions.h"
#include "battle/behaviour/states/PathStates.h"

namespace Orvan {

// In flight, until the target is close
using StateChaseLiner = WithActions<StateChase, ActionChaseLiner>;
using StateChaseCurve = WithActions<StateChase, ActionChaseCurve>;
ORVAN_STATE(StateChaseLikeMissile, StateChase, , ActionChaseLikeMissile);
ORVAN_STATE(StateChasePoint, StateChase, , ActionChasePoint); // an effect that has left its place

// A bullet that has not exploded yet does so, each in its way.
class StateUnexploded : public State {
public:
    bool Check(AttributeEntity& entity, BattleDatas& datas) const override;
};
using StateExplode = WithActions<StateUnexploded, ActionExplodeSingleDamage, ActionExplodeResult,
                                 ActionDamageEnemy, ActionDamageAffect, ActionCameraShake, ActionShotPlane>;
using StateExplodeAOE =
    WithActions<StateUnexploded, ActionExplodeAOEDamage, ActionExplodeResult, ActionNowDisappear,
                ActionDamageEnemy, ActionDamageAffect, ActionCameraShake>;
using StateExplodeBulletBounce =
    WithActions<StateUnexploded, ActionBounce, ActionDamageEnemy, ActionDamageAffect, ActionCameraShake>;
ORVAN_STATE(StateReflect, State, , ActionBulletReflect); // and afterwards

// Sweeping over the field; they disappear behind its edges or when they are back.
ORVAN_STATE(StateScrapeByDirection, State, , ActionScrapeEnemy);

class StateComingBack : public State {
public:
    bool Check(AttributeEntity& entity, BattleDatas& datas) const override;
};
using StateBoomerang = WithActions<StateComingBack, ActionBoomerangScrape>;
using StateSpinningBall = WithActions<StateComingBack, ActionSpinningBall>;

} // namespace Orvan
