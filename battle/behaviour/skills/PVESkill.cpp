#include "battle/behaviour/skills/PVESkill.h"

#include "battle/pve/entities/AttributeTower.h"
#include "data/Tables.h"

namespace Orvan {

ORVAN_DEFINE(PVESkill, "Orvan.PVESkill")

PVESkill::PVESkill(int id) : SkillBase(id), SkillType(static_cast<eSkillType>(Config().skillType)) {}

void PVESkill::SetOwnerTower(AttributeTower* tower) {
    mOwnerTower = tower;
}

bool PVESkill::SelectTarget(AttributeEntity&, BattleDatas&) {
    return false;
}

void PVESkill::Execute(AttributeEntity&, BattleDatas&) {}

bool PVESkill::Cast(AttributeEntity&, BattleDatas&) {
    return false;
}

void PVESkill::Clear(AttributeEntity&, BattleDatas&) {}

bool PVESkill::IsCasting(BattleDatas&) const {
    return false;
}

bool PVESkill::IsVaildCD() const {
    return false;
}

void PVESkill::EnterAttackSpeedBuff(float) {}

void PVESkill::ExitAttackSpeedBuff(float) {}

bool PVESkill::IsForSkillAttack(AttributeEntity& attr) {
    return !attr.IsDestory && !attr.IsDead() && attr.Category != eEntityCategory::Npc;
}

AttributeBase* PVESkill::GetSource() const {
    return OwnerTower();
}

} // namespace Orvan
