/*
 * Small tests that the target conditions share, about who may be attacked, who stands on the
 * ground and which monster types are wanted.
 */
#include "battle/behaviour/targets/Condition.h"

#include "battle/pve/entities/AttributeEnemy.h"
#include "battle/shared/UtilBattle.h"
#include "battle/shared/components/ComTarget.h"

namespace Orvan {

// Both must agree: the pair of attack and defence type, and the target's present state.
bool UtilBattle::IsCanAttack(const AttributeEntity& owner, const AttributeEntity& target) {
    return IsCanAttack(owner.AttackType(), target.DefenseType()) && !target.IsCanNotAttacked();
}

ComTarget& ConSelectTarget::GetCom(const AttributeEntity& owner) {
    return *owner.Target;
}

bool ConSelectTarget::CanSelect(const AttributeEntity& target) {
    return target.GetFallingHeight() <= 0;
}

bool ConSelectTarget::CanSelectByMonsterType(const AttributeEntity& target,
                                             const std::vector<int>& monsterTypes) {
    if (monsterTypes.empty()) return true;
    if (target.Category != eEntityCategory::Enemy && target.Category != eEntityCategory::StaticMonster)
        return true;
    const AttributeEnemy* monster = AsKind<AttributeEnemy>(&target);
    // With types 2 and 3, a monster of type 1 fails. An entity of a monster category that is no
    // `AttributeEnemy` has no type to compare and passes.
    return !monster || std::find(monsterTypes.begin(), monsterTypes.end(),
                                 static_cast<int>(monster->MonsterType)) != monsterTypes.end();
}

} // namespace Orvan
