#pragma once

#include "battle/shared/triggers/TriggerAction.h"

namespace Orvan {

// What changes the HP, the skills and the place of PVP heroes.

// Brings dead heroes back beside the entity.
class TriggerActionReborn : public TriggerActionWithSelectTargetBase {
protected:
    bool RunAction(AttributeBase& source, AttributeBase& target, IBattleData& battleData) override;
};

// Heals by a share of the hit that the entity is taking.
class TriggerActionAddHPWithDamage : public TriggerActionWithSelectTargetBase {
protected:
    bool RunAction(AttributeBase& source, AttributeBase& target, IBattleData& battleData) override;
};

// Damage by one of the attacker's attributes.
class TriggerActionAddDamage : public TriggerActionWithConditionBase {
protected:
    bool RunAction(AttributeBase* source, AttributeBase& target, IBattleData& battleData) override;
};

// Increases the hit that the entity is taking.
class TriggerActionAddComAttackDamage : public TriggerActionWithConditionBase {
protected:
    bool RunAction(AttributeBase* source, AttributeBase& target, IBattleData& battleData) override;
};

class TriggerActionDecreaseCDWithSelectTarget : public TriggerActionWithSelectTargetBase {
protected:
    bool RunAction(AttributeBase& source, AttributeBase& target, IBattleData& battleData) override;
};

// The entity jumps to the target.
class TriggerActionFlash : public TriggerActionWithSelectTargetBase {
protected:
    bool RunAction(AttributeBase& source, AttributeBase& target, IBattleData& battleData) override;
};

class TriggerActionPush : public TriggerActionWithSelectTargetBase {
protected:
    bool RunAction(AttributeBase& source, AttributeBase& target, IBattleData& battleData) override;
};

} // namespace Orvan
