#pragma once

#include <vector>

#include "core/Singleton.h"

namespace Orvan {

class PVPDatas;
class PVPEntity;

using PVPTargets = std::vector<PVPEntity*>;

// Chooses whom an entity affects, by the filters of a target row.
class PVPTargetMgr : public QSingleton<PVPTargetMgr> {
    ORVAN_TYPE(PVPTargetMgr, Object)

public:
    PVPTargets GetTargets(PVPEntity& en, int configId, PVPDatas& datas, bool isIgnoreRange);
    // By a list of `ePVPTargetCondition`.
    PVPTargets _getTargets(PVPEntity& en, const std::vector<int>& conList, PVPDatas& datas, int configId,
                           bool isIgnoreRange);
    PVPEntity* GetTauntTarget(const PVPEntity& en,
                              PVPDatas& datas); // an enemy that must be attacked, or null
};

} // namespace Orvan
