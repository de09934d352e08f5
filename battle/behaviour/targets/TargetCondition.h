#pragma once

#include <vector>

#include "battle/behaviour/targets/TargetResult.h"

namespace Orvan {

class BattleDatas;
class ComTarget;

// Who looks for targets, and by what.
struct TargetQuery {
    AttributeEntity& owner;
    BattleDatas& datas;
    ComTarget& target; // the owner's: range, number, excluded kinds
    const std::vector<int>& monsterTypes;
};

// One step of a selection: adds targets, drops some or puts them in order.
using ICondition = void (*)(const TargetQuery& query, TargetResult& list);

// Sources
void ConUnSameSide(const TargetQuery& query, TargetResult& list);
void ConSameSide(const TargetQuery& query, TargetResult& list);
void ConSelf(const TargetQuery& query, TargetResult& list);
void ConSelectAffect(const TargetQuery& query, TargetResult& list);
void ConTowerAll(const TargetQuery& query, TargetResult& list);

// Filters
void ConAttackRange(const TargetQuery& query, TargetResult& list);
void ConIsAttackAndDead(const TargetQuery& query, TargetResult& list); // can be attacked and lives
void ConUnDead(const TargetQuery& query, TargetResult& list);
void ConFireTarget(const TargetQuery& query,
                   TargetResult& list); // the marked entity alone, if it is in range
void ConIsExclude(const TargetQuery& query, TargetResult& list);
void ConReturnSelf(const TargetQuery& query, TargetResult& list); // the owner, turned to the first target
void ConSelectUnAttacked(const TargetQuery& query, TargetResult& list);
void ConSelectMonsterType(const TargetQuery& query, TargetResult& list);
void ConExcludeSelf(const TargetQuery& query, TargetResult& list);
void ConAttakRangeFromFirstDamage(const TargetQuery& query, TargetResult& list);
void ConIsNotBox(const TargetQuery& query, TargetResult& list);
void ConUnResurrectable(const TargetQuery& query, TargetResult& list); // those that can be raised
void ConExcludeStaticMonster(const TargetQuery& query, TargetResult& list);

// Orders. Equal ones come out in reverse.
void ConLast(const TargetQuery& query, TargetResult& list); // furthest along its path first
void ConNearest(const TargetQuery& query, TargetResult& list);
void ConSortByMonsterType(const TargetQuery& query, TargetResult& list);

// Limits to the query's number
void ConNumber(const TargetQuery& query, TargetResult& list);
void ConRandomPick(const TargetQuery& query, TargetResult& list);
void ConNumberRandom(const TargetQuery& query, TargetResult& list); // lowers the number at random

} // namespace Orvan
