#pragma once

#include "battle/behaviour/actions/GeneralActions.h"

namespace Orvan {

class AttributeBase;
class AttributeBullet;
class PVESkill;

// Hits all monsters in an exploding bullet's list, one after the other if its row says so. Towers only get
// the skill's buffs.
class ActionDamageEnemy : public IAction {
public:
    ORVAN_STEP(OnEnter)

    // One hit, with all that follows from it; nothing when the attacker or the target is gone or can't be
    // hurt. `bullet` may be null.
    static void DamageBy(int defenseId, AttributeEntity* bullet, AttributeBase* attacker, bool knockDamage,
                         PVESkill& skill, BattleDatas& datas);

private:
    // From the dodge to the lost hit points.
    static void Damage(AttributeEntity& atk, AttributeEntity& def, AttributeBullet* bullet, PVESkill& skill,
                       BattleDatas& datas);
};

// The ground areas in its list lose one hit point each.
class ActionDamageAffect : public IAction {
public:
    ORVAN_STEP(OnEnter)
    static void DamageAffect(AttributeEntity& affect);
};

} // namespace Orvan
