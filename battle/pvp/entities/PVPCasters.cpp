#include "battle/pvp/entities/PVPCasters.h"

#include "battle/pvp/skills/ComPVPSkills.h"

namespace Orvan {

ORVAN_DEFINE(PVPVirtualEntity, "Orvan.PVPVirtualEntity")
ORVAN_DEFINE(PVPGod, "Orvan.PVPGod")
ORVAN_DEFINE(PVPElf, "Orvan.PVPElf")
ORVAN_DEFINE(PVPArtifactSkill, "Orvan.PVPArtifactSkill")

void PVPVirtualEntity::Init(PVPDatas&) {
    InitCaster();
}

float PVPElf::GetCD(int) const {
    return 0;
}

void PVPArtifactSkill::Init(PVPDatas&) {
    InitCaster();
}

int PVPArtifactSkill::GetSkillId() const {
    const PVPSkillBase* skill = SkillData()->GetFirstSkill(eSkillTriggerType::ArtifactSkill);
    return skill ? skill->SkillConfigId : 0;
}

int PVPArtifactSkill::GetCD() const {
    return 0;
}

int PVPArtifactSkill::GetMaxCD() const {
    const PVPSkillBase* skill = SkillData()->GetFirstSkill(eSkillTriggerType::ArtifactSkill);
    return skill ? skill->ConfigWaitFrame : 0;
}

} // namespace Orvan
