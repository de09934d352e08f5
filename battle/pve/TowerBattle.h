/*
 * Declares the PVE implementation of ITowerBattle, reached through one shared instance. Parameters
 * are AttributeBase references because the callers do not know the PVE types; the implementation
 * casts them, so only PVE entities may be passed.
 */
#pragma once

#include "battle/shared/buffs/IBattle.h"

namespace Orvan {

// What buffs, skills and triggers reach of the PVE battle.
class TowerBattle final : public ITowerBattle {
public:
    static TowerBattle& Instance();

    // Null when the entity has no skills.
    SkillHolder* GetSkills(AttributeBase& entity) override;

    int GetHitDamage(eAttackDamageType type, AttributeBase& attacker, AttributeBase& defender) override;
    // A negative damage heals instead.
    void DamageByBuff(const Buff& buff, AttributeBase& owner, int damage, bool isShowUI) override;
    void AddHpByBuff(const Buff& buff, AttributeBase& owner, int amount) override;

    void ShowBuffEffect(Buff& buff, int effectId, AttributeBase& attacker, AttributeBase& defense) override;
    void HideBuffEffect(Buff& buff, AttributeBase& owner) override;
    void PlayEffect(int effectId, AttributeBase& owner, ISkillAdpator* skill) override;
    void PlayAnimation(AttributeBase& owner, const std::string& clip) override;
    // The line stays until the last copy of the returned handle is released; null when none was
    // drawn.
    std::shared_ptr<void> DrawLine(AttributeBase& from, AttributeBase& to, int effectId) override;
    void ShowShape(AttributeBase& entity) override;
    void RecoverShape(AttributeBase& entity) override;

    bool IsImmune(AttributeBase& target, int attributeType) override;
    void SetAnimation(AttributeBase& entity, int state) override;
    bool IsFrozenEnd(AttributeBase& entity) override;
    void SetReverseForward(AttributeBase& entity, bool isReverse) override;
    void ClearSkillCD(AttributeBase& entity, int value) override;
    // With isPercent, the value is a percentage of what the tower's first active skill needs.
    void AddSkillEnergy(AttributeBase& entity, float value, bool isPercent) override;
    void EnterAttackSpeedBuff(AttributeBase& entity, float percent) override;
    void ExitAttackSpeedBuff(AttributeBase& entity, float percent) override;
    // True only if a running cast was ended.
    bool InterruptSkill(AttributeBase& entity) override;
    void EnterShapeShift(AttributeBase& entity, int shapeId) override;
    // Does nothing for an enemy without shape-shift data.
    void ExitShapeShift(AttributeBase& entity) override;
};

} // namespace Orvan
