#include "battle/pvp/skills/ComPVPSkills.h"

#include "battle/pvp/entities/PVPEntity.h"
#include "data/Tables.h"

namespace Orvan {

ORVAN_DEFINE(ComPVPSkills, "Orvan.ComPVPSkills")

bool ComPVPSkills::IsCasting(PVPEntity& en) const {
    return SkillCurrent && SkillCurrent->IsCasting(en);
}

ComPVPSkills::Skill ComPVPSkills::AddSkillByID(int id, PVPEntity& en) {
    Skill skill = CreateSkillById(id, 1);
    skill->SourceEntity = &en;
    return AddSkill(static_cast<eSkillTriggerType>(skill->Config().skillTriggerType), skill);
}

void ComPVPSkills::AddRoundSkill(int skillID, int index, PVPEntity& entity) {
    Skill skill = CreateSkillById(skillID, 1);
    skill->RoundIndex = index;
    skill->SourceEntity = &entity;
    AddSkill(eSkillTriggerType::Round, skill);
}

ComPVPSkills::Skill ComPVPSkills::CreateSkillById(int configId, float) {
    return std::make_shared<PVPSkillBase>(configId);
}

bool ComPVPSkills::TryCastRoundSkill(PVPEntity&, PVPDatas&) {
    return false;
}

bool ComPVPSkills::TryCastProbabilitySkill(PVPEntity&, PVPDatas&) {
    return false;
}

bool ComPVPSkills::TryCastCDSkill(PVPEntity&, PVPDatas&) {
    return false;
}

void ComPVPSkills::DoForRound() {}

void ComPVPSkills::Clear() {
    AllSkills.Clear();
    SkillCurrent = LastCastSkill = nullptr;
}

bool ComPVPSkills::SetAllSkillEnd(PVPDatas&) {
    return false;
}

void ComPVPSkills::OnEntityDead(PVPEntity&, PVPDatas&) {}

void ComPVPSkills::RefreshAttackSpeed() {}

void ComPVPSkills::Update(AttributeBase&, int, IBattleData&) {}

} // namespace Orvan
