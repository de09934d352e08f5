#pragma once

#include "base/Math.h"
#include "battle/behaviour/targets/Condition.h"
#include "battle/behaviour/targets/PathProgress.h"

namespace Orvan {

class AttributeEntity;

// One line declares a condition; what it does stands in the .cpp of its sort. `ConditionTable.cpp` names the
// type of each.
#define ORVAN_CONDITION(Name, ...)                                                                           \
    class Name : public ConSelectTarget {                                                                    \
    public:                                                                                                  \
        TargetResult& GetList(AttributeEntity& owner, BattleDatas& data, TargetResult& ret,                  \
                              const std::vector<int>& monsterTypes) override;                                \
        __VA_ARGS__                                                                                          \
    }

// Sources
ORVAN_CONDITION(ConUnSameSide);
ORVAN_CONDITION(ConSameSide);
ORVAN_CONDITION(ConSelf);
ORVAN_CONDITION(ConTowerAll);
ORVAN_CONDITION(ConSelectAffect); // ground areas of the other side

// Filters
ORVAN_CONDITION(ConAttackRange);               // the owner's shape
ORVAN_CONDITION(ConAttakRangeFromFirstDamage); // the same around a bounce bullet's first hit
ORVAN_CONDITION(ConIsAttackAndDead);           // alive and open to the owner's attacks
ORVAN_CONDITION(ConUnDead);
ORVAN_CONDITION(ConFireTarget); // only the monster that the player marked, when it can be reached
ORVAN_CONDITION(ConIsExclude);
ORVAN_CONDITION(ConReturnSelf);       // the owner takes the place of all, but turns to the first
ORVAN_CONDITION(ConSelectUnAttacked); // by the same bounce bullet
ORVAN_CONDITION(ConSelectMonsterType);
ORVAN_CONDITION(ConExcludeSelf);
ORVAN_CONDITION(ConIsNotBox);
ORVAN_CONDITION(ConUnResurrectable); // the dead that can be raised
ORVAN_CONDITION(ConExcludeStaticMonster);

// Sorters: of equal ones the last comes first
ORVAN_CONDITION(ConLast, private : std::vector<PathProgress> mSorted;); // furthest along its path
ORVAN_CONDITION(ConNearest, private : std::vector<std::pair<float, AttributeEntity*>> mSorted;);
ORVAN_CONDITION(ConSortByMonsterType, private : std::vector<std::pair<int, AttributeEntity*>> mSorted;);

// Limiters: as many as the owner's target row says
ORVAN_CONDITION(ConNumber);
ORVAN_CONDITION(ConRandomPick);
ORVAN_CONDITION(ConNumberRandom); // draws how many the next one may keep
#undef ORVAN_CONDITION

} // namespace Orvan
