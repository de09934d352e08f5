/*
 * Puts the candidates of a selection in order or cuts them down to the number in the owner's
 * `ComTarget`. The sorting steps insert each entity into a scratch vector and then refill `list`
 * from it, while the limits copy a part of `ret` into `list`. When there is nothing to cut, the
 * limits hand back `ret` itself, so a caller has to go on with the returned reference.
 */
#include "battle/behaviour/targets/Conditions.h"
#include "battle/pve/entities/AttributeEnemy.h"
#include "battle/shared/PRandom.h"
#include "battle/shared/UtilBattle.h"
#include "battle/shared/components/ComTarget.h"
#include "core/util/UtilMath.h"

namespace Orvan {

namespace {

// Brings all of them into `list`, by rising keys.
template <class Key, class KeyOf>
TargetResult& SortByKey(const TargetResult& ret, std::vector<std::pair<Key, AttributeEntity*>>& sorted,
                        TargetResult& list, KeyOf&& keyOf) {
    sorted.clear();
    for (AttributeEntity* entity : ret.results) {
        const Key key = keyOf(*entity);
        // The new entry goes before those with the same key, so equal ones end up reversed: keys
        // 3a, 1, 3b come out as 1, 3b, 3a.
        const auto place = std::partition_point(sorted.begin(), sorted.end(),
                                                [key](const auto& other) { return other.first < key; });
        sorted.insert(place, {key, entity});
    }
    list.Clear();
    for (const auto& [key, entity] : sorted)
        list.Add(*entity);
    return list;
}

// A list exactly as long as the number still counts as limited: with 3 of 3 `ConNumber` brings its
// favoured entity to the front, with 2 of 3 the order stays.
bool IsUnlimited(int number, const TargetResult& ret) {
    return number < 0 || ret.Count() < number;
}

} // namespace

TargetResult& ConLast::GetList(AttributeEntity&, BattleDatas&, TargetResult& ret, const std::vector<int>&) {
    mSorted.clear();
    for (AttributeEntity* entity : ret.results) {
        const PathProgress progress(*entity);
        // A search from the front needs no consistent order among the entries already there, as a
        // binary search would.
        const auto place = std::find_if(mSorted.begin(), mSorted.end(), [&progress](const auto& other) {
            return PathProgress::Compare(other, progress) >= 0;
        });
        mSorted.insert(place, progress);
    }
    list.Clear();
    for (const PathProgress& progress : mSorted)
        list.Add(*progress.entity);
    return list;
}

TargetResult& ConNearest::GetList(AttributeEntity& owner, BattleDatas&, TargetResult& ret,
                                  const std::vector<int>&) {
    return SortByKey(ret, mSorted, list, [center = owner.PosCurrent()](const AttributeEntity& entity) {
        return UtilMath::DistanceGrid(center, entity.PosCurrent());
    });
}

TargetResult& ConSortByMonsterType::GetList(AttributeEntity&, BattleDatas&, TargetResult& ret,
                                            const std::vector<int>&) {
    return SortByKey(ret, mSorted, list, [](const AttributeEntity& entity) {
        const AttributeEnemy* monster = AsKind<AttributeEnemy>(&entity);
        return monster ? static_cast<int>(monster->MonsterType) : INT_MIN;
    });
}

TargetResult& ConNumber::GetList(AttributeEntity& owner, BattleDatas&, TargetResult& ret,
                                 const std::vector<int>&) {
    const int number = GetCom(owner).number;
    if (IsUnlimited(number, ret)) return ret;
    std::vector<AttributeEntity*>& all = ret.results;
    const auto first = std::find_if(all.begin(), all.end(), [](const AttributeEntity* entity) {
        return entity->IsCanTrriger(eAttribute::FirstSelectTarget);
    });
    // Those before it move back by one and keep their order: A, B, C, D with C favoured and number
    // 2 gives C, A.
    if (first != all.end()) std::rotate(all.begin(), first, first + 1);
    list.Clear();
    for (int i = 0; i < number && i < ret.Count(); ++i)
        list.Add(*ret[i]);
    return list;
}

TargetResult& ConRandomPick::GetList(AttributeEntity& owner, BattleDatas&, TargetResult& ret,
                                     const std::vector<int>&) {
    const int number = GetCom(owner).number;
    if (IsUnlimited(number, ret)) return ret;
    list.Clear();
    for (int i = 0; i < number && ret.Count() > 0; ++i) {
        const int index = PRandom::PVERange(0, ret.Count());
        list.Add(*ret[index]);
        // Each draw takes its entry out of `ret`, so the next range is one smaller and the same
        // entry can't come up twice.
        ret.RemoveAt(index);
    }
    return list;
}

TargetResult& ConNumberRandom::GetList(AttributeEntity& owner, BattleDatas&, TargetResult& ret,
                                       const std::vector<int>&) {
    int& number = GetCom(owner).number;
    // The reference changes the component itself, so limits that run later see the new number.
    // Zero and negative numbers stay, since below zero means no limit.
    if (number > 0) number = PRandom::PVERange(1, number + 1);
    return ret;
}

} // namespace Orvan
