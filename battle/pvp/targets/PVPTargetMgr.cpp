#include "battle/pvp/targets/PVPTargetMgr.h"

namespace Orvan {

ORVAN_DEFINE(PVPTargetMgr, "Orvan.PVPTargetMgr")

PVPTargets PVPTargetMgr::GetTargets(PVPEntity&, int, PVPDatas&, bool) {
    return {};
}

PVPTargets PVPTargetMgr::_getTargets(PVPEntity&, const std::vector<int>&, PVPDatas&, int, bool) {
    return {};
}

PVPEntity* PVPTargetMgr::GetTauntTarget(const PVPEntity&, PVPDatas&) {
    return nullptr;
}

} // namespace Orvan
