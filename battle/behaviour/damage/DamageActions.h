#pragma once

#include "battle/behaviour/actions/GeneralActions.h"

namespace Orvan {

class AttributeBullet;
class AttributePlayer;
class IBattleData;
class PVESkill;

// Hits all monsters in an exploding bullet's list, one after the other if its row says so. Towers only get
// the skill's buffs.
class ActionDamageEnemy : public IAction {
public:
    ORVAN_STEP(OnEnter)

    // One hit; nothing when the target is gone or can't be hurt. `bullet` may be null.
    static void DamageBy(int defenseId, AttributeEntity* bullet, AttributeEntity* attacker, bool knockDamage,
                         int skillId, PVESkill* skill, IBattleData& datas);

    // From the dodge to the lost hit points.
    static void Damage(AttributeEntity& atk, AttributeEntity& def, int skillId, AttributeBullet* bullet,
                       PVESkill& skillData, IBattleData& datas);

private:
    static void CheckAddAttackMark(AttributeEntity& target, AttributeEntity* bullet);
    static void CheckSlowFrameEffect(AttributeEntity& atk, AttributePlayer& def, int skillId);
};

// The ground areas in its list lose one hit point each.
class ActionDamageAffect : public IAction {
public:
    ORVAN_STEP(OnEnter)
    static void DamageAffect(AttributeEntity& affect);
};

} // namespace Orvan
