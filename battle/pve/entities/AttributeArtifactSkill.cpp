/*
 * Decides when an artifact skill may be cast, and casts it. The cast and the cooldown shown for it
 * both rest on GetCastedFrame, which works out the next permitted frame from the number of casts
 * made so far. Without a skill, Cast does nothing and the getters give 0.
 */
#include "battle/pve/entities/AttributeArtifactSkill.h"

#include "battle/behaviour/ai/AIKinds.h"
#include "battle/behaviour/skills/ComPVESkills.h"
#include "battle/pve/BattleProxy.h"
#include "battle/shared/UtilBattle.h"

namespace Orvan {

ORVAN_DEFINE(AttributeArtifactSkill)

void AttributeArtifactSkill::InitAttri(int configId) {
    AttributeEntity::InitAttri(configId);
    AddKept(Skills);
    SetPhysicalAttack(500);
    SetBasicData(eAttribute::AttackRange, 999999);
    Source = this;
    SetAI<AIIndependentSkill>();
    Category = eEntityCategory::IndependentSkill;
    SetNeedShowTotalDamage(true);
}

PVESkill* AttributeArtifactSkill::GetArtifactSkill() const {
    return Skills ? Skills->GetFirstSkill(eSkillTriggerType::ArtifactSkill) : nullptr;
}

int AttributeArtifactSkill::GetSkillId() const {
    const PVESkill* skill = GetArtifactSkill();
    return skill ? skill->GetSkillId() : 0;
}

void AttributeArtifactSkill::Cast() {
    PVESkill* skill = GetArtifactSkill();
    BattleDatas& datas = BattleProxy::Instance().Datas;
    if (mCanCastNum <= 0 || !skill) return;
    // The cast is allowed on the very frame itself: with a wait of 30, the first one can go off at
    // frame 30.
    if (GetCastedFrame(*skill) > static_cast<float>(datas.FrameCount())) return;
    --mCanCastNum;
    ++mCastedNum;
    skill->CastInTurn(*this, datas);
}

// Gives a frame on the battle's clock, not a duration. With a wait of 60 and a second value worth
// 300 frames, it is 60 before the first cast and 300 + 60 = 360 after it.
float AttributeArtifactSkill::GetCastedFrame(const PVESkill& skill) const {
    const int wait = skill.ConfigWaitFrame;
    if (mCastedNum <= 0) return static_cast<float>(wait);
    return static_cast<float>(UtilBattle::GetFrameByTime(static_cast<float>(secondCDValue)) +
                              wait * mCastedNum);
}

int AttributeArtifactSkill::GetCD() const {
    const PVESkill* skill = GetArtifactSkill();
    if (!skill) return 0;
    const int left = TruncToInt(GetCastedFrame(*skill) - static_cast<float>(BattleModel::Instance().Now));
    // The remaining wait counts only between two casts; otherwise the skill's own cooldown stands
    // alone.
    if (left <= 0 || mCanCastNum <= 0 || mCastedNum <= 0) return skill->CDFrame();
    return left + skill->CDFrame();
}

int AttributeArtifactSkill::GetMaxCD() const {
    const PVESkill* skill = GetArtifactSkill();
    if (!skill) return 0;
    if (!IsCasted() || secondCDValue == 0) return skill->ConfigWaitFrame;
    return UtilBattle::GetFrameByTime(static_cast<float>(secondCDValue));
}

} // namespace Orvan
