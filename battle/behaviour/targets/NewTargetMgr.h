#pragma once

#include "base/Math.h"
#include "battle/behaviour/targets/TargetCondition.h"
#include "battle/types/Bullet.h"
#include "battle/types/Target.h"

namespace Orvan {

// Chooses the targets of the PVE battle.
class NewTargetMgr {
public:
    static ICondition GetCondition(eTargetConType t); // throws `IndexRange` for an unknown code

    // Runs the conditions of a target row one after the other. An owner without `ComTarget` and an unknown
    // row, which is logged, find nobody.
    static TargetResult GetTargets(AttributeEntity& owner, BattleDatas& data, int targetConfigId, int number,
                                   float rangeWdith, float rangeHeight, eRangeType rangeType, const Vec3& pos,
                                   bool excludeStealthMode);
};

namespace UtilBattle {

// Whether one may attack the other at all.
bool IsCanAttack(const AttributeEntity& atk, const AttributeEntity& def);

// The monster or hostile ground area next to the place that can be attacked; null when none is in range.
AttributeEntity* GetClosestMonster(float aoeRange, const Vec3& worldPos, const AttributeEntity* excludeAttr);

} // namespace UtilBattle

} // namespace Orvan
