#pragma once

#include "battle/behaviour/targets/TargetResult.h"
#include "battle/types/Bullet.h"
#include "battle/types/Target.h"
#include "core/Singleton.h"

namespace Orvan {

struct Vec3;
class BattleDatas;
class ICondition;

// Chooses targets in the PVE battle: a target row names conditions, and each hands its list on to the next.
class NewTargetMgr : public QSingleton<NewTargetMgr> {
    ORVAN_TYPE(NewTargetMgr, Object)

public:
    NewTargetMgr();
    ~NewTargetMgr() override;

    ICondition& GetCondition(eTargetConType type) const; // throws `IndexRange` for an unknown one

    // `number` is -1 for no limit; sizes are those of the shape. Empty when there is no such row. The next
    // selection overwrites the result: whoever acts on the targets copies them first.
    const TargetResult& GetTargets(AttributeEntity& owner, BattleDatas& data, int targetConfigId, int number,
                                   float rangeWdith, float rangeHeight, eRangeType rangeType, const Vec3& pos,
                                   bool excludeStealthMode);

private:
    std::vector<std::unique_ptr<ICondition>> mConList; // by type
    TargetResult mResult;
};

} // namespace Orvan
