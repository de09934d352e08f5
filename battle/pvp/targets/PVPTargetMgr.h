#pragma once

#include <vector>

#include "core/Singleton.h"

namespace Orvan {

class PVPDatas;
class PVPEntity;
enum class ePVPTargetCondition : int;

// A selection. It belongs to whoever asked for it; its memory comes from earlier ones.
class PVPTargets : public std::vector<PVPEntity*> {
public:
    PVPTargets();
    PVPTargets(PVPTargets&&) = default;
    PVPTargets& operator=(PVPTargets&&) = default;
    ~PVPTargets();
};

// Chooses whom an entity affects, by the filters of a target row. An enemy that taunts comes first in any
// case.
class PVPTargetMgr : public QSingleton<PVPTargetMgr> {
    ORVAN_TYPE(PVPTargetMgr, Object)

public:
    // Nobody for an unknown row.
    PVPTargets GetTargets(PVPEntity& en, int configId, PVPDatas& datas, bool isIgnoreRange);
    // By a list of `ePVPTargetCondition`.
    PVPTargets _getTargets(PVPEntity& en, const std::vector<int>& conList, PVPDatas& datas, int configId,
                           bool isIgnoreRange);

    // These give null when there is nobody.
    PVPEntity* GetTauntTarget(const PVPEntity& en, PVPDatas& datas); // an enemy that must be attacked
    PVPEntity* GetLowestSameSideEntity(PVPEntity& en, PVPDatas& datas);
    PVPEntity* GetLowestOtherSideEntity(PVPEntity& en, PVPDatas& datas);
    PVPEntity* GetSameSideNeedEntity(PVPEntity& en, PVPDatas& datas); // the hero of `ComNeedIdTarget`

    static bool IsCanBeSelectAsTarget(const PVPEntity& entity);
    // Whom a hero goes for: its living enemies, or its allies while it is charmed. Those who can't be chosen
    // are among them only when there is nobody else.
    static PVPTargets GetFoes(const PVPEntity& hero, const PVPDatas& datas);

private:
    PVPEntity* GetFirst(PVPEntity& en, std::initializer_list<ePVPTargetCondition> conList, PVPDatas& datas);
};

} // namespace Orvan
