/*
 * The PVP side of IHeroBattle, which lets shared code act on the fight without knowing PVP types.
 * Entities passed in must be PVPEntity objects, as they are cast without a check. The object holds
 * no data, so what it does depends on HeroFight() and on the entities alone.
 */
#pragma once

#include "battle/shared/buffs/IBattle.h"

namespace Orvan {

// What buffs, skills and triggers ask of the PVP battle.
class PVPHeroBattle final : public IHeroBattle {
public:
    SkillHolder* GetSkills(AttributeBase& entity) override;
    int GetHitDamage(eAttackDamageType type, AttributeBase& attacker, AttributeBase& defender) override;
    // Does nothing for a buff whose source is null; the same goes for AddHpByBuff.
    void DamageByBuff(const Buff& buff, AttributeBase& owner, int damage, bool isShowUI) override;
    void AddHpByBuff(const Buff& buff, AttributeBase& owner, int amount) override;

    // May write the new effect's id into the buff, which HideBuffEffect needs to find it.
    void ShowBuffEffect(Buff& buff, int effectId, AttributeBase& attacker, AttributeBase& defense) override;
    void HideBuffEffect(Buff& buff, AttributeBase& owner) override;
    void PlayEffect(int effectId, AttributeBase& owner, ISkillAdpator* skill) override;
    void PlayAnimation(AttributeBase& owner, const std::string& clip) override;
    std::shared_ptr<void> DrawLine(AttributeBase& from, AttributeBase& to, int effectId) override;
    void ShowShape(AttributeBase& entity) override;
    void RecoverShape(AttributeBase& entity) override;
    void ChangeModel(AttributeBase& entity, const std::string& resId) override;

    Entities GetHeroes(eBattleSide side) override;
    int GetCampCount(eBattleSide side, int camp) override;
    Entities GetTargets(AttributeBase& entity, int targetId) override;
    std::unique_ptr<IBattleCondition> GetConditions(const std::vector<int>& ids) override;

    int SideEnergy(eBattleSide side) override;
    void AddSideEnergy(eBattleSide side, int count) override;
    // A reference to the battle's own value, for changing in place.
    float& SideEnergyRate(eBattleSide side) override;
    void DecreaseActiveSkillCD(AttributeBase& entity, float seconds) override;
    void ResetActiveSkillCD(AttributeBase& entity) override;
    // Keep the returned function: calling it is what gives the old skills back.
    std::function<void()> ChangeSkills(AttributeBase& entity, const std::vector<int>& skillIds) override;

    void ResetFear(AttributeBase& entity) override;
    void RefreshPauseState(AttributeBase& entity) override;
    void MoveBeside(AttributeBase& entity, AttributeBase& other) override;
    // Ignored for a target that can't move, is already being pushed, or has no free place to go.
    void Push(AttributeBase& source, AttributeBase& target,
              const Config::ConfigItemCfgTriggerEffect& config) override;
    void RebornDeadRole(AttributeBase& entity, float hpPercent, ISkillAdpator* skill) override;
};

} // namespace Orvan
