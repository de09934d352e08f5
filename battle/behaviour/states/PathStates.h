#pragma once

#include "base/Curve.h"
#include "base/Value.h"
#include "battle/behaviour/actions/WalkActions.h"
#include "battle/behaviour/states/GeneralStates.h"
#include "battle/types/Bullet.h"

namespace Orvan {

class AttributeEnemy;
class ComBeAttack;
class ComKnock;

// Walks the path until its end. The check moves on to the next point.
class StateForward : public WithActions<State, ActionForward> {
public:
    bool Check(AttributeEntity& entity, BattleDatas& datas) const override;
    ORVAN_STEP(Exit)
    static bool IsArrive(const AttributeEntity& entity); // on the point it walks to
};

// Never holds: its check plays a pending hit and knocks the monster back.
class StateDamage : public State {
public:
    bool Check(AttributeEntity& entity, BattleDatas& datas) const override;
    static void OnBattleKnock(AttributeEntity& entity, ComBeAttack& hit); // as the hit says
};

// Flies at its target until it is close.
class StateChase : public State {
public:
    bool Check(AttributeEntity& entity, BattleDatas& datas) const override;

protected:
    virtual bool IsVaild(const Vec3& current, const Vec3& end) const; // still too far
    virtual void Clear(AttributeEntity& entity) const;                // it is there, and chases no more
};

// Flies back from a hit, several times in a row if the knock says so.
class StateKnock : public StateChase {
public:
    StateKnock();
    bool Check(AttributeEntity& entity, BattleDatas& datas) const override;

    // Nothing for a monster that is too heavy, is being knocked already or can't be.
    static void KnockEnemyWithKnockId(int knockId, AttributeEnemy* enemy, const Vec3& position);
    static void InitKnockWithConfig(AttributeEntity& enemy, const Vec3& position, eKnockType knockType,
                                    float distance, int totalTime, const AnimationCurve& curve);
    static void SetKnock(AttributeEntity& attr, const Vec3& start, const Vec3& end, int totalTime,
                         const AnimationCurve& curve, int now);
    static void KnockOn(AttributeEntity& entity, ComKnock& knock); // again, in the same direction
    // Puts a monster elsewhere; a knock-back that is running goes on there.
    static void PutAt(AttributeEntity& entity, const Vec3& place);

protected:
    bool IsVaild(const Vec3& current, const Vec3& end) const override;
};

} // namespace Orvan
