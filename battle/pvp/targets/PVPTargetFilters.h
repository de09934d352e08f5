#pragma once

#include "battle/pvp/targets/PVPTargetMgr.h"

namespace Orvan {

namespace Config {
class ConfigItemCfgTarget;
}

// Each changes the selection of an entity in place. `row` is null for lists that code gives.
struct PVPTargetQuery {
    PVPEntity& en;
    PVPTargets& ret;
    PVPDatas& datas;
    const Config::ConfigItemCfgTarget* row;
};

using PVPTargetFilter = void (*)(const PVPTargetQuery& query);

PVPTargetFilter GetPVPTargetFilter(int condition); // null for none

} // namespace Orvan
