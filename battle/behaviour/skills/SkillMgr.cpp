/*
 * Builds skills from their config rows and picks which one an entity casts. `GetSkill` has the
 * object made by `SkillKinds`, copies the row into it, and builds the second skill that some count
 * triggers need. The `TryCast` methods walk one trigger group of the owner's skills, set up its
 * target component for each candidate, and return the first that passes. Groups with a roll are
 * walked from the front, monsters' lists from the back. What has been cast or selected is kept in
 * the skills and in the owner's components, not here.
 */
#include "battle/behaviour/skills/SkillMgr.h"

#include "battle/behaviour/skills/ComPVESkills.h"
#include "battle/behaviour/skills/SkillKinds.h"
#include "battle/pve/entities/AttributeEnemy.h"
#include "battle/shared/PRandom.h"
#include "battle/shared/UtilBattle.h"
#include "battle/shared/components/ComTarget.h"
#include "core/log/Logger.h"
#include "data/ConfigMgr.h"
#include "data/Tables.h"

namespace Orvan {

ORVAN_DEFINE(SkillMgr)

using Config::ConfigMgr;

namespace {

// Copies what the skill reads at every cast.
void Fill(PVESkill& skill, float waitTime, float exeTime) {
    // Enum columns are cast without a check, so the numbers in the rows must match the enums.
    const Config::ConfigItemCfgSkill& row = skill.Config();
    skill.LimitCastCount = row.limitOfReleaseTimes;
    skill.FirstCastWaitFrames = UtilBattle::GetFrameByTime(row.skillstartTime);
    skill.Probability = row.probability;
    skill.TargetConfigId = row.target;
    skill.ConfigExecuteFrame = UtilBattle::GetFrameByTime(exeTime);
    skill.ConfigWaitFrame = UtilBattle::GetFrameByTime(waitTime);
    // The `Config` frames keep the whole numbers from the row, beside float copies of the same
    // values.
    skill.ExecuteFrame = static_cast<float>(skill.ConfigExecuteFrame);
    skill.WaitFrame = static_cast<float>(skill.ConfigWaitFrame);
    // The floor is a hundredth of the configured frames, rounded: 120 frames give 1, and 40 give
    // 0.
    skill.MinExecuteFrame = RoundEvenToInt(skill.ExecuteFrame * 0.01f);
    skill.MinWaitTime = RoundEvenToInt(skill.WaitFrame * 0.01f);
    skill.ConfigAtkCount = row.count;
    skill.TriggerType = static_cast<eSkillCastType>(row.cdType);
    skill.CastType = static_cast<eCastType>(row.castType);
    skill.SkillTriggerType = static_cast<eSkillTriggerType>(row.skillTriggerType);
    skill.atkCountTrigger = row.atkCountTrigger;
    skill.atkCountType = static_cast<eAttackCountTrigger>(row.atkCountType);
    skill.DamageType = static_cast<eAttackDamageType>(row.damageType);
    skill.Points = row.cdPoint;
}

bool CastsAnotherSkill(const PVESkill& skill) {
    return skill.atkCountType == eAttackCountTrigger::CastAnotherSkill ||
           skill.atkCountType == eAttackCountTrigger::CastAnotherSkillWithCount ||
           skill.atkCountType == eAttackCountTrigger::CastAnotherSkillForEveryType;
}

void PrepareTarget(AttributeEntity& owner, const PVESkill& skill) {
    // The owner's skills share one target component, so its range and number must be set again
    // before each candidate is checked. Otherwise the values of the skill before would still
    // apply. Owners without the component are left alone.
    ComTarget* target = owner.Target.get();
    if (!target) return;
    target->SetRange(eRangeType::Circle, skill.AttackRange(), skill.AttackRange());
    target->number = skill.TargetNumber;
}

std::span<const SkillMgr::Skill> SkillsOf(AttributeEntity& owner, eSkillTriggerType type) {
    // No component and no group both give an empty span, so callers can loop without checks. The
    // span views the list and doesn't copy it, so the list must not change during the walk.
    const ComPVESkills::Skills* list = owner.Skills ? owner.Skills->GetSkills(type) : nullptr;
    if (!list) return {};
    return *list;
}

} // namespace

SkillMgr::Skill SkillMgr::GetSkill(int skillId, float rangeRate, float waitTime, float exeTime) {
    const Config::ConfigItemCfgSkill* row = ConfigMgr::GetSkillConfig().GetItem(skillId);
    if (!row) return nullptr;

    // Skills whose rows name each other would never end.
    constexpr int kMostNested = 8;
    // One counter for all calls, as a nested call comes in through the same function. Eight skills
    // may be under construction at once; the ninth is refused with null.
    static int nested = 0;
    if (nested >= kMostNested) {
        Logger::LogError("skills name each other without end: " + ToText(skillId));
        return nullptr;
    }
    struct Nesting {
        Nesting() { ++nested; }
        // The destructor lowers the count on every way out below, including the null returns. A
        // missed one would use up the limit for good.
        ~Nesting() { --nested; }
    } nesting;

    const Skill skill =
        SkillKinds::Make(static_cast<eSkill>(row->type), skillId, row->attackRange * rangeRate);
    if (!skill) return nullptr;
    // Only negative times fall back to the row; 0 is taken as given.
    Fill(*skill, waitTime < 0 ? row->waitTime : waitTime, exeTime < 0 ? row->implementTime : exeTime);
    // `Fill` must have run, since it sets the `atkCountType` read here. A second skill that is
    // already there is kept. The new one uses default arguments, so this skill's range rate and
    // times don't carry over to it.
    if (CastsAnotherSkill(*skill) && !skill->OtherSkill) {
        skill->OtherSkill = GetSkill(row->atkCountSkill);
    }
    // A target id of 0 means no target row. Then, or if the row isn't found, `TargetNumber` stays
    // as it was.
    const auto* target = row->target != 0 ? ConfigMgr::GetTargetConfig().GetItem(row->target) : nullptr;
    if (target) skill->TargetNumber = target->num;
    skill->LoadRenderConfig();
    return skill;
}

SkillMgr::Skill SkillMgr::TryCastNormalSkill(AttributeEntity& owner, BattleDatas& data) {
    return TryCastSkillWithList(owner, data, eSkillTriggerType::NormalSkill);
}

SkillMgr::Skill SkillMgr::TryCaseSingleUseSkill(AttributeEntity& owner, BattleDatas& data) {
    return TryCastSkillWithList(owner, data, eSkillTriggerType::EndPointSingleUse);
}

SkillMgr::Skill SkillMgr::TryCastSkillWithList(AttributeEntity& owner, BattleDatas& data,
                                               eSkillTriggerType type) {
    const std::span<const Skill> list = SkillsOf(owner, type);
    // One roll serves the whole list, so the candidates are measured against the same number. A
    // lone skill gets 0 and draws nothing, so a second skill in the group also changes how many
    // random numbers are used.
    const int ran = list.size() > 1 ? PRandom::PVERange(0, 100) : 0;
    for (const Skill& skill : list) {
        PrepareTarget(owner, *skill);
        if (skill->TryCastCheck(owner, data, ran)) return skill;
    }
    return nullptr;
}

SkillMgr::Skill SkillMgr::TryCastSkillProbabilityFixCount(AttributeEntity& owner, BattleDatas& data) {
    for (const Skill& skill : SkillsOf(owner, eSkillTriggerType::ProbabilitySkill)) {
        constexpr int kProbability = static_cast<int>(eSkillTriggerType::ProbabilitySkill);
        if (skill->Config().skillTriggerType != kProbability) continue;
        // `owner.Skills` can't be null here, because without it the span would be empty.
        if (!owner.Skills->IsVaildProbalility(skill->SkillConfigId)) continue;
        if (!CheckIsCanCastSkill(owner, data, *skill)) continue;
        // Marked only after the cast check has passed, so a skill that can't be cast now isn't
        // counted as cast.
        owner.Skills->SetCasted(skill->SkillConfigId);
        return skill;
    }
    const std::span<const Skill> normal = SkillsOf(owner, eSkillTriggerType::NormalSkill);
    // Only the last normal skill is tried, with no fallback to earlier ones. The empty test comes
    // first because `back()` needs an element.
    if (normal.empty() || !CheckIsCanCastSkill(owner, data, *normal.back())) return nullptr;
    return normal.back();
}

bool SkillMgr::CheckIsCanCastSkill(AttributeEntity& owner, BattleDatas& data, PVESkill& targetSkill) {
    // Stands in for the roll and lies below its lowest value of 0; no random number is drawn on
    // this path.
    constexpr int kAlways = -100;
    PrepareTarget(owner, targetSkill);
    return targetSkill.TryCastCheck(owner, data, kAlways);
}

SkillMgr::Skill SkillMgr::TryCastMonsterSkill(AttributeEntity& owner, BattleDatas& data) {
    return TryCastMonsterSkillWithList(owner, data, SkillsOf(owner, eSkillTriggerType::NormalSkill));
}

SkillMgr::Skill SkillMgr::TryCastMonsterSkillWithList(AttributeEntity& monster, BattleDatas& data,
                                                      std::span<const Skill> sklList) {
    AttributeEnemy* enemy = AsKind<AttributeEnemy>(&monster);
    // The index is tested before it is lowered, so the unsigned value is never used after
    // wrapping. Three skills are visited as 2, 1, 0, and an empty list not at all.
    for (std::size_t i = sklList.size(); i-- > 0;) {
        const Skill& skill = sklList[i];
        PrepareTarget(monster, *skill);
        // Readiness is checked first because `SelectTarget` changes the skill's targets, which
        // should happen only for a skill that could be cast.
        if (!skill->IsVaildCast(monster, data)) continue;
        if (skill->SelectTarget(monster, data)) {
            if (enemy) enemy->CancelSkillReadyFx(skill->SkillConfigId);
            return skill;
        }
        // Ready but without a target: the effect is looked after and the search goes on to the
        // skill before it. Owners that are not an `AttributeEnemy` skip the effects but choose in
        // the same way.
        if (enemy) enemy->CheckSkillReadyFx(skill->SkillConfigId);
    }
    return nullptr;
}

} // namespace Orvan
