#pragma once

#include "battle/behaviour/actions/GeneralActions.h"

namespace Orvan {

class AttributeBullet;
class AttributeEnemy;

namespace Config {
class ConfigItemCfgSkill;
}

// A bullet explodes: first one of these two finds whom it hits, then `ActionExplodeResult` and the damage
// actions follow.
class ActionExplodeSingleDamage : public IAction {
public:
    ORVAN_STEP(OnEnter)

    // What the bullet's row does to the monsters around its target.
    static void CheckSpreadEffect(AttributeBullet& bullet, BattleDatas& datas);

private:
    // Into sweeping ones that go on behind the target.
    static void CheckSplit(AttributeBullet& bullet, AttributeEntity* target);
};

ORVAN_ACTION(ActionExplodeAOEDamage, ORVAN_STEP(OnEnter));

// Effects, ground areas, throwing back and lost buffs; no damage.
class ActionExplodeResult : public IAction {
public:
    ORVAN_STEP(OnEnter)

    // Puts a monster back along its path, as the skill's row says.
    static void DoMonsterReturn(AttributeEnemy& defender, const Config::ConfigItemCfgSkill& row);
};

} // namespace Orvan
