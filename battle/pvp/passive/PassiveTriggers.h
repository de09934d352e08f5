#pragma once

#include "battle/shared/CompTrigger.h"

namespace Orvan {

// What a hero's passive skills wait for.
class PassiveCommonTrigger : public IBattleTrigger {
public:
    void Run(AttributeBase& en, IBattleData& battleDatas, AttributeBase* target) override;
};

class PassiveAddHpTrigger : public PassiveCommonTrigger {};
class PassiveCastProbabilitySkillTrigger : public PassiveCommonTrigger {};
class PassiveEnemyDeadTrigger : public PassiveCommonTrigger {};
class PassiveGetAttackTrigger : public PassiveCommonTrigger {};
class PassiveHitTargetTrigger : public PassiveCommonTrigger {};
class PassiveHurtTrigger : public PassiveCommonTrigger {};

// The hero has lost HP: skills and buffs that wait for that.
class TriggerCastHpChangeSkill : public IBattleTrigger {
public:
    void Run(AttributeBase& en, IBattleData& battleDatas, AttributeBase* target) override;
};

// The entity was hit: bombs on it count.
class TriggerGotHit : public IBattleTrigger {
public:
    void Run(AttributeBase& en, IBattleData& battleDatas, AttributeBase* target) override;
};

} // namespace Orvan
