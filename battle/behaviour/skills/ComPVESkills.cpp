/*
 * Keeps an entity's skills by trigger type and answers for its normal skills as a group. Changing
 * shape empties the normal list and sets the first one aside, and changing back restores it. Both
 * drop the current choice first, so that a skill of the shape left behind isn't begun.
 */
#include "battle/behaviour/skills/ComPVESkills.h"

#include "battle/behaviour/skills/SkillMgr.h"
#include "battle/pve/entities/AttributeEntity.h"
#include "battle/pve/entities/AttributeTower.h"
#include "core/log/Logger.h"

namespace Orvan {

ORVAN_DEFINE(ComPVESkills)

ComPVESkills::Skill ComPVESkills::AddSkill(eSkillTriggerType type, Skill skill) {
    // Has to come before the move below, which leaves `skill` empty.
    if (type == eSkillTriggerType::ProbabilitySkill) AddProbalilityItem(skill);
    return ComSkills::AddSkill(type, std::move(skill));
}

ComPVESkills::Skill ComPVESkills::CreateSkillById(int configId, float rangeRate) {
    return SkillMgr::Instance().GetSkill(configId, rangeRate);
}

void ComPVESkills::CastSkillById(int skillId, AttributeEntity& entity, BattleDatas& datas) {
    SkillCurrent = SkillMgr::Instance().GetSkill(skillId);
    // The local copy keeps the skill alive should the cast replace SkillCurrent. SkillCurrent is
    // set first because a player's buffs around a cast go by it.
    const Skill skill = SkillCurrent;
    if (!skill) return;
    skill->SelectTarget(entity, datas);
    skill->Execute(entity, datas);
}

void ComPVESkills::Clear(AttributeEntity& owner, BattleDatas& datas) {
    // Walks a copy, since clearing a skill can add buffs and the list might change under the loop.
    if (const Skills* list = NormalSkillList())
        for (const Skill& skill : Skills(*list))
            skill->Clear(owner, datas);
}

void ComPVESkills::EnterAttackSpeedBuff(float percent) {
    if (const Skills* list = NormalSkillList())
        for (const Skill& skill : *list)
            skill->EnterAttackSpeedBuff(percent);
    // A skill that is in the list as well is refreshed twice, which changes nothing, as a refresh
    // starts from the configured frames.
    const bool isNormal = NormalSkill && NormalSkill->SkillTriggerType == eSkillTriggerType::NormalSkill;
    if (isNormal) NormalSkill->EnterAttackSpeedBuff(percent); // another shape's, whose cast goes on
}

void ComPVESkills::ExitAttackSpeedBuff(float percent) {
    EnterAttackSpeedBuff(percent); // both go by the speed that holds now
}

float ComPVESkills::GetMaxAttackRange() {
    float range = 0;
    if (const Skills* list = NormalSkillList())
        for (const Skill& skill : *list)
            range = std::max(range, skill->AttackRange());
    return range;
}

float ComPVESkills::GetMaxRingRange() {
    float range = 0;
    if (const Skills* list = NormalSkillList())
        for (const Skill& skill : *list)
            range = std::max(range, skill->AttackRing());
    return range;
}

eAttackDamageType ComPVESkills::GetNormalSkillDamageType() {
    if (const Skills* list = NormalSkillList())
        for (const Skill& skill : *list)
            if (skill->IsNormalSkill()) return skill->DamageType;
    Logger::LogError("没有找到普攻,直接范围物理攻击了");
    return eAttackDamageType::PhysicalAttack;
}

void ComPVESkills::SetTriggerCastSkill(AttributeEntity& en, eSkillTriggerType triggerType) {
    Skills* list = en.Skills ? en.Skills->GetSkills(triggerType) : nullptr;
    if (!CastSkill && list && !list->empty()) CastSkill = list->front();
}

void ComPVESkills::ClearCastSkill() {
    if (const Skill skill = std::exchange(CastSkill, nullptr)) ClearSkill(*skill);
}

void ComPVESkills::DropChoice() {
    if (!NormalSkill) return;
    // With 3 shots configured and 1 done, the count jumps from 1 to 3; the skill stays chosen.
    if (NormalSkill->IsCasted()) {
        NormalSkill->CurrentAtkCount = NormalSkill->ConfigAtkCount; // no more shots
    } else {
        NormalSkill = nullptr;
    }
}

void ComPVESkills::SaveNormalSkill() {
    DropChoice();
    Skills& list = AllSkills[static_cast<int>(eSkillTriggerType::NormalSkill)];
    // Going from shape A to B to C, the second save finds A's list already kept, so B's skills are
    // not saved.
    if (!OriNormalSkillList) OriNormalSkillList = list;
    list.clear();
}

void ComPVESkills::RestorteNormalSkill() {
    DropChoice();
    // Taking the list out lets the next SaveNormalSkill keep a new one. Without a saved list the
    // present skills stay.
    if (const auto saved = std::exchange(OriNormalSkillList, std::nullopt)) {
        AllSkills.Set(static_cast<int>(eSkillTriggerType::NormalSkill), *saved);
        for (const Skill& skill : *saved)
            skill->RefreshAttackSpeed(); // it may have changed meanwhile
    }
    RandomNormalSkillCast();
}

} // namespace Orvan
