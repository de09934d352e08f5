#pragma once

#include "base/Math.h"
#include "battle/behaviour/damage/ScrapeActions.h"

namespace Orvan {

class AttributeBullet;

// Moves an entity by one tick of its flight. The state says when it has arrived.
class ActionChaseBase : public IAction {
public:
    ORVAN_STEP(OnEnter)
    ORVAN_STEP(Execute)

protected:
    virtual Vec3 GetPos(AttributeEntity& entity, BattleDatas& datas) const = 0;
};

#define ORVAN_CHASE(Name)                                                                                    \
    class Name : public ActionChaseBase {                                                                    \
    protected:                                                                                               \
        Vec3 GetPos(AttributeEntity& entity, BattleDatas& datas) const override;                             \
    }
ORVAN_CHASE(ActionChaseLiner);
ORVAN_CHASE(ActionChaseCurve);
ORVAN_CHASE(ActionChasePoint);       // an effect stays on a point of its target
ORVAN_CHASE(ActionChaseLikeMissile); // ahead, through a loop, then at the target
#undef ORVAN_CHASE

// A bullet that has hit rebounds once and then lies still, if its row says so.
class ActionBulletReflect : public ActionChaseCurve {
public:
    ORVAN_STEP(OnEnter)
};

// Or it stops where it is.
ORVAN_ACTION(ActionShotPlane, ORVAN_STEP(OnEnter));

// A bouncing bullet hits, waits a little and looks for the next target.
ORVAN_ACTION(ActionBounce, ORVAN_STEP(OnEnter) ORVAN_STEP(Execute));

ORVAN_ACTION(ActionCameraShake, ORVAN_STEP(OnEnter));

// A ball circles its start point while it flies out and comes back.
class ActionSpinningBall : public ActionScrapeEnemy {
public:
    ORVAN_STEP(Execute)

protected:
    void SetBulletPos(Bullet& bullet, BattleDatas& datas, ComScrapeBulletData& data) const override;
};

} // namespace Orvan
