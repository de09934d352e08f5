/*
 * Gives configured skills to entities of the running fight, which HeroFight() hands out. Heroes
 * are looked up by id and take the skill through their own skill component, while artifact, god
 * and elf skills go to caster entities that stand beside them. A skill id is checked against the
 * table before it is added, so an unknown one adds nothing.
 */
#include "battle/pvp/PVPSkillSetup.h"

#include "battle/pvp/PVPDatas.h"
#include "battle/pvp/entities/PVPCasters.h"
#include "battle/pvp/skills/ComPVPSkills.h"
#include "data/ConfigMgr.h"
#include "data/Tables.h"

namespace Orvan {

namespace {

// Callers run this before they create or fetch a caster, so a bad side throws with the fight
// unchanged.
eBattleSide CheckedSide(int side) {
    if (side != 0 && side != 1) throw Error("pvp side error");
    return static_cast<eBattleSide>(side);
}

// The table logs an error for an id that it lacks.
bool IsSkill(int skillId) {
    return Config::ConfigMgr::GetSkillConfig().GetItem(skillId) != nullptr;
}

ComPVPSkills* SkillsOf(int id) {
    const PVPEntity* entity = HeroFight().Get(id);
    return entity ? entity->SkillData() : nullptr;
}

} // namespace

std::shared_ptr<PVPSkillBase> PVPSkillSetup::AddSkill(int id, int skillId) {
    ComPVPSkills* skills = SkillsOf(id);
    // The second lookup can be dereferenced because SkillsOf gives null when the id has no entity.
    return skills && IsSkill(skillId) ? skills->AddSkillByID(skillId, *HeroFight().Get(id)) : nullptr;
}

void PVPSkillSetup::AddRoundSkill(int id, int skillID, int roundIndex) {
    ComPVPSkills* skills = SkillsOf(id);
    if (skills && IsSkill(skillID)) {
        skills->AddRoundSkill(skillID, roundIndex, *HeroFight().Get(id));
    }
}

void PVPSkillSetup::SetSkillRound(int id, int round) {
    if (ComPVPSkills* skills = SkillsOf(id)) skills->RoundCount = round;
}

int PVPSkillSetup::AddArtifactSkill(int skillId, int side, int atk) {
    const eBattleSide battleSide = CheckedSide(side);
    // 0 stands for no caster here; the row is checked first so that no entity without a skill is
    // left in the fight.
    if (!IsSkill(skillId)) return 0;
    auto* caster = HeroFight().CreateEntity<PVPArtifactSkill>();
    caster->Init(HeroFight());
    caster->SkillData()->AddSkill(eSkillTriggerType::ArtifactSkill, skillId, 1);
    caster->BaseData().Side = battleSide;
    caster->SetBasicData(eAttribute::CritK1, 1);
    caster->SetBasicData(eAttribute::PhysicalAttack, static_cast<float>(atk));
    HeroFight().AddArtifactSkill(battleSide, *caster);
    return caster->ID();
}

void PVPSkillSetup::AddGodSkill(int skillId) {
    if (!IsSkill(skillId)) return;
    // A reference to the fight's own pointer: the assignment below stores the new god there, and
    // later calls add their skills to that same god.
    PVPGod*& god = HeroFight().God;
    if (!god) {
        god = HeroFight().CreateEntity<PVPGod>();
        god->Init(HeroFight());
    }
    god->SkillData()->AddSkillByID(skillId, *god);
}

int PVPSkillSetup::AddElfSkill(int side, int skillId) {
    PVPElf& elf = HeroFight().TryGetElf(CheckedSide(side));
    // The elf is fetched before the skill is checked, so its id comes back even when nothing was
    // added.
    if (IsSkill(skillId)) elf.SkillData()->AddSkillByID(skillId, elf);
    return elf.ID();
}

} // namespace Orvan
