#pragma once

#include "battle/behaviour/skills/PVESkill.h"
#include "battle/shared/skills/ComSkills.h"

namespace Orvan {

// The skills of a PVE entity, and what its view plays while one is cast.
class ComPVESkills : public ComSkills<PVESkill> {
    ORVAN_TYPE(ComPVESkills, SkillHolder)

public:
    Skill NormalSkill; // chosen by the normal-skill state
    Skill SingleSkill; // chosen by the single-use state
    Skill CastSkill;   // waits to be cast, once
    std::string AnimationName;
    float AnimationRenderFactor = 1;
    float CurrentConfigAnimTime = 0; // seconds

    // Null when there never was one.
    Skills* NormalSkillList() { return GetSkills(eSkillTriggerType::NormalSkill); }
    Skills* ActiveSkillList() { return GetSkills(eSkillTriggerType::Active); }
    Skills* SingleUseSkillList() { return GetSkills(eSkillTriggerType::EndPointSingleUse); }
    Skills* DeadSkillList() { return GetSkills(eSkillTriggerType::DieSkill); }
    Skills* GotDamageSkill() { return GetSkills(eSkillTriggerType::EndPointDamageSkill); }
    PVESkill* FirstNormalSkill() { return GetFirstSkill(eSkillTriggerType::NormalSkill); }

    using ComSkills::AddSkill;
    Skill AddSkill(eSkillTriggerType type, Skill skill) override;
    Skill CreateSkillById(int configId, float rangeRate) override;
    void AddActiveSkill(Skill skill) { AddSkill(eSkillTriggerType::Active, std::move(skill)); }
    bool IsActiveSkill() { return IsHasSkillByTriggerType(eSkillTriggerType::Active); }

    void CastSkillById(int skillId, AttributeEntity& entity, BattleDatas& datas); // at once, and never again
    void Clear(AttributeEntity& owner, BattleDatas& datas);                       // resets the normal skills
    void EnterAttackSpeedBuff(float percent);
    void ExitAttackSpeedBuff(float percent);

    // Of the normal skills; 0 without any.
    float GetMaxAttackRange();
    float GetMaxRingRange();
    eAttackDamageType GetNormalSkillDamageType(); // logs when there is no plain attack

    // Makes the entity's first skill of that type wait to be cast, unless one does.
    void SetTriggerCastSkill(AttributeEntity& en, eSkillTriggerType triggerType);
    void ClearCastSkill(); // it is gone for good

    // Another shape has other normal skills; the first ones saved come back.
    void SaveNormalSkill();
    void RestorteNormalSkill();
    void RandomNormalSkillCast() { ResetAllProbalilitySkill(); }

private:
    void DropChoice(); // the other shape has to choose anew; a cast that goes on shoots no more

    std::optional<Skills> OriNormalSkillList;
};

} // namespace Orvan
