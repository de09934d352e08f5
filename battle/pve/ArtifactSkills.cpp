/*
 * Passes each call on to the artifact entity of a side, which is looked up anew through
 * BattleProxy every time, so no pointer outlives a battle here. Without an entity, commands do
 * nothing.
 */
#include "battle/pve/ArtifactSkills.h"
#include "battle/pve/BattleProxy.h"
#include "battle/pve/entities/AttributeArtifactSkill.h"

namespace Orvan {

namespace {

// The default side 1 is what makes the functions without a side speak of the player's artifact.
AttributeArtifactSkill* Artifact(int side = 1) {
    return BattleProxy::Instance().Datas.GetArtifactEntity(side);
}

} // namespace

void ArtifactSkills::CastArtifact(int side) {
    if (AttributeArtifactSkill* artifact = Artifact(side)) artifact->Cast();
}

void ArtifactSkills::SetArtifactSkillData(int side, int type, float data) {
    if (AttributeArtifactSkill* artifact = Artifact(side)) artifact->SetBasicData(type, data);
}

int ArtifactSkills::GetArtifactSkillCDFrame() {
    return Artifact() ? Artifact()->GetCD() : 0;
}

int ArtifactSkills::GetArtifactSkillMaxCD() {
    return Artifact() ? Artifact()->GetMaxCD() : 0;
}

int ArtifactSkills::GetArtifactSkillId() {
    return Artifact() ? Artifact()->GetSkillId() : 0;
}

bool ArtifactSkills::IsCasted() {
    return Artifact() && Artifact()->IsCasted();
}

int ArtifactSkills::GetCanCastNum() {
    return Artifact() ? Artifact()->GetCanCastNum() : 0;
}

void ArtifactSkills::AddCanCastNum(int addValue) {
    // Adds straight to the counter with no limit applied here: 2 and -1 give 1.
    if (AttributeArtifactSkill* artifact = Artifact()) artifact->mCanCastNum += addValue;
}

void ArtifactSkills::SetArtifactSkillSecondCDValue(int cdValue) {
    if (AttributeArtifactSkill* artifact = Artifact()) artifact->SetArtifactSkillSecondCDValue(cdValue);
}

} // namespace Orvan
