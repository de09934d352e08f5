/*
 * Runs the skills that entities hold ready, one call per step of an action. RunCurrent is the
 * shared path: it takes SkillCurrent, lets it choose a target and then execute, and hands it back
 * for those who need its row. The two clearing actions leave the running to others and only tidy
 * the entity's Skills.
 */
#include "battle/behaviour/actions/GeneralActions.h"
#include "battle/behaviour/skills/ComPVESkills.h"
#include "battle/pve/entities/AttributeEnemy.h"
#include "battle/shared/UtilBattle.h"
#include "data/Tables.h"

namespace Orvan {

namespace {

// The skill that the entity runs now, after it has chosen its target and taken a step; null when there is
// none.
std::shared_ptr<PVESkill> RunCurrent(AttributeEntity& entity, BattleDatas& datas) {
    const auto skill = entity.Skills ? entity.Skills->SkillCurrent : nullptr;
    if (!skill) return nullptr;
    // The target must be chosen first, since Execute works with it in the same tick.
    skill->SelectTarget(entity, datas);
    skill->Execute(entity, datas);
    return skill;
}

} // namespace

void ActionSkill::Execute(AttributeEntity& entity, BattleDatas& datas) const {
    RunCurrent(entity, datas);
}

void ActionMonsterSkill::OnEnter(AttributeEntity& entity, BattleDatas& datas) const {
    const auto skill = RunCurrent(entity, datas);
    AttributeEnemy* monster = AsKind<AttributeEnemy>(&entity);
    if (!skill || !monster) return;
    const float idleTime = skill->Config().IdleTime;
    // A pause after the skill: the seconds of the row become frames. A row with zero leaves the
    // monster's idle frames as they are.
    if (idleTime > 0) monster->SetStayIdleFrames(UtilBattle::GetFrameByTime(idleTime));
}

void ActionClearSkillCast::Execute(AttributeEntity& entity, BattleDatas&) const {
    if (entity.Skills) entity.Skills->ClearCastSkill();
}

void ActionClearDeadSkill::Execute(AttributeEntity& entity, BattleDatas&) const {
    if (entity.Skills && entity.Skills->SkillCurrent) entity.Skills->ClearSkill(*entity.Skills->SkillCurrent);
}

} // namespace Orvan
