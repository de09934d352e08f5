#include "battle/behaviour/skills/SkillMgr.h"

#include "battle/pve/entities/AttributeTower.h"

namespace Orvan {

ORVAN_DEFINE(SkillMgr, "Orvan.SkillMgr")

std::shared_ptr<PVESkill> SkillMgr::GetSkill(int, float, float, float) {
    return nullptr;
}

} // namespace Orvan
