/*
 * Fills `ret` with the entities a selection starts from, taken from the lists in `BattleDatas` or
 * from the owner itself. Each condition adds to what is there, so several sources can be joined,
 * and filters have to come after them.
 */
#include "battle/behaviour/targets/Conditions.h"
#include "battle/pve/BattleDatas.h"
#include "battle/pve/entities/AttributeEffect.h"
#include "battle/pve/entities/AttributeTower.h"

namespace Orvan {

TargetResult& ConUnSameSide::GetList(AttributeEntity& owner, BattleDatas& data, TargetResult& ret,
                                     const std::vector<int>& monsterTypes) {
    // The defenders are taken without a test here, whereas monsters are checked one by one. An
    // owner on neither side adds nobody.
    if (owner.Side == eBattleSide::Attack) ret.AddRange(data.Defense);
    if (owner.Side == eBattleSide::Defense) {
        ret.AddIf(data.Attacks, [&](const AttributeEntity& entity) {
            return !entity.IsDestory && CanSelect(entity) && CanSelectByMonsterType(entity, monsterTypes);
        });
    }
    return ret;
}

TargetResult& ConSameSide::GetList(AttributeEntity& owner, BattleDatas& data, TargetResult& ret,
                                   const std::vector<int>& monsterTypes) {
    if (owner.Side == eBattleSide::Defense) ret.AddRange(data.Defense);
    if (owner.Side == eBattleSide::Attack) {
        ret.AddIf(data.Attacks, [&](const AttributeEntity& entity) {
            // Static monsters are left out by category, a test that `ConUnSameSide` doesn't make.
            return entity.Category != eEntityCategory::StaticMonster && CanSelect(entity) &&
                   CanSelectByMonsterType(entity, monsterTypes);
        });
    }
    return ret;
}

TargetResult& ConSelf::GetList(AttributeEntity& owner, BattleDatas&, TargetResult& ret,
                               const std::vector<int>&) {
    ret.Add(owner);
    return ret;
}

TargetResult& ConTowerAll::GetList(AttributeEntity&, BattleDatas& data, TargetResult& ret,
                                   const std::vector<int>&) {
    ret.AddIf(data.Towers, [](const AttributeEntity&) { return true; });
    return ret;
}

TargetResult& ConSelectAffect::GetList(AttributeEntity& owner, BattleDatas& data, TargetResult& ret,
                                       const std::vector<int>&) {
    ret.AddIf(data.Affects, [&owner](AttributeEntity& entity) {
        AttributeAffect* affect = AsKind<AttributeAffect>(&entity);
        // An entity of another kind gives null, which has to be ruled out before its side is read.
        return affect && affect->Side != owner.Side && affect->IsCanAttacked();
    });
    return ret;
}

} // namespace Orvan
