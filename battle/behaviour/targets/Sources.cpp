/*
 * Adds the entities a selection starts from to the end of the list, some by the side of the owner
 * and others regardless of it. Filters and limits can only work on what these steps have put
 * there, so a source has to run before them.
 */
#include "battle/behaviour/targets/Tests.h"
#include "battle/pve/BattleDatas.h"
#include "battle/pve/entities/AttributeTower.h"

namespace Orvan {

namespace {

// The monsters that the query may choose.
template <class Test> void TakeMonsters(const TargetQuery& query, TargetResult& list, Test&& test) {
    // `true` skips monsters that an earlier source has already put in, so two sources in one row
    // don't double them.
    list.AddRange(query.datas.Attacks, true, [&](const AttributeEntity& entity) {
        return test(entity) && IsGrounded(entity) && IsOfType(entity, query.monsterTypes);
    });
}

bool Any(const AttributeEntity& /*entity*/) {
    return true;
}

} // namespace

void ConUnSameSide(const TargetQuery& query, TargetResult& list) {
    if (query.owner.Side == eBattleSide::Attack) {
        list.AddRange(query.datas.Defense, false, Any);
    } else {
        // Any owner that isn't on the attacking side gets here.
        TakeMonsters(query, list, [](const AttributeEntity& entity) { return !entity.IsDestory; });
    }
}

void ConSameSide(const TargetQuery& query, TargetResult& list) {
    if (query.owner.Side == eBattleSide::Defense) {
        list.AddRange(query.datas.Defense, false, Any);
    } else {
        TakeMonsters(query, list, IsNotStatic);
    }
}

void ConSelf(const TargetQuery& query, TargetResult& list) {
    list.Add(query.owner);
}

void ConSelectAffect(const TargetQuery& query, TargetResult& list) {
    list.AddRange(query.datas.Affects, true, [&query](AttributeEntity& affect) {
        return affect.Side != query.owner.Side && affect.Hp() > 0;
    });
}

void ConTowerAll(const TargetQuery& query, TargetResult& list) {
    list.AddRange(query.datas.Towers, true, Any);
}

} // namespace Orvan
