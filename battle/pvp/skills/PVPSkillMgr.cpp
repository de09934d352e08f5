#include "battle/pvp/skills/PVPSkillMgr.h"

#include "battle/pvp/skills/PVPHalfPauseMgr.h"

namespace Orvan {

void PVPSkillMgr::CastNormalSkill(PVPEntity&, PVPDatas&) {}

void PVPSkillMgr::CastDieSkill(PVPEntity&, PVPDatas&) {}

void PVPSkillMgr::CastBattleStart(PVPEntity&, PVPDatas&) {}

void PVPSkillMgr::Clear() {
    PVPHalfPauseMgr::Clear();
}

} // namespace Orvan
