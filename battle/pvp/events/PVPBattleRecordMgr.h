#pragma once

#include <memory>
#include <string>
#include <vector>

#include "base/Enum.h"
#include "base/SlotMap.h"
#include "base/TypeInfo.h"

namespace Orvan {

class PVPDatas;

ORVAN_ENUM(ePVPBattleEvent, CastAtkLadySkill = 1, CastDefLadySkill = 2, CastAtkHeroSkill = 3,
           CastDefHeroSkill = 4, CastAtkActiveSkill = 5, ShowAtkSkillInfo = 6, CastArtifactSkill = 7,
           CastElfSkill = 8)

// One decision from outside the fight, such as a player's cast. Scripts keep its type and argument, and hand
// them in again to watch the fight.
class BattleEventUnit : public Shared {
    ORVAN_TYPE(BattleEventUnit, Shared)

public:
    int Type = 0; // `ePVPBattleEvent`; 0 once removed
    std::string Argument;

    virtual void Run(PVPDatas& datas) = 0;
};

// The events of a battle, by frame.
class PVPBattleRecordMgr {
public:
    using Unit = std::shared_ptr<BattleEventUnit>;

    // Null, and an error, for a type that cannot be recorded.
    Unit AddBattleEvent(int time, ePVPBattleEvent ev, std::string arg);
    void Update(PVPDatas& datas);                   // runs those of this frame
    static void RemoveEvent(BattleEventUnit& unit); // it will not run
    void Clear() { DictEvent.Clear(); }

private:
    static Unit CreateEvent(ePVPBattleEvent ev); // null for a type without a unit

    SlotMap<int, std::vector<Unit>> DictEvent;
};

} // namespace Orvan
