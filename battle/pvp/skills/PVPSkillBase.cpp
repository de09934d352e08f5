#include "battle/pvp/skills/PVPSkillBase.h"

#include "battle/pvp/entities/PVPEntity.h"
#include "battle/shared/UtilBattle.h"
#include "data/Tables.h"

namespace Orvan {

ORVAN_DEFINE(PVPSkillBase, "Orvan.PVPSkillBase")

PVPSkillBase::PVPSkillBase(int id)
    : SkillBase(id),
      AttackRange(Config().attackRange),
      mRenderConfig(UtilBattle::GetPVP_SkillRenderConfig(id)) {}

bool PVPSkillBase::IsCanCast(PVPEntity&, bool) {
    return false;
}

bool PVPSkillBase::IsCasting(PVPEntity&) const {
    return false;
}

int PVPSkillBase::GetTargetID(const PVPEntity&) const {
    return Config().target;
}

void PVPSkillBase::ResetCD(const PVPEntity&) {}

void PVPSkillBase::DecreaseCD(float, PVPEntity&) {}

std::string PVPSkillBase::LogSkill() const {
    return " skill id:" + ToText(SkillConfigId);
}

AttributeBase* PVPSkillBase::GetSource() const {
    return SourceEntity.get();
}

eAttackDamageType PVPSkillBase::GetDamageType() const {
    return static_cast<eAttackDamageType>(Config().damageType);
}

int PVPSkillBase::GetRealProbability() const {
    return Probability;
}

} // namespace Orvan
