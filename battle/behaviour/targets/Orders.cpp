/*
 * Orders a target list or cuts it to the query's number, in place. The sorts take one key from
 * each target and let `SortList` arrange the pairs, while the cuts gather their choice in a static
 * list; both ways end in `Assign`, which also makes the new first target the one to turn to.
 * `ConNumberRandom` leaves the list alone and only changes the number that a later cut reads.
 */
#include "battle/behaviour/targets/PathProgress.h"
#include "battle/behaviour/targets/Tests.h"
#include "battle/pve/entities/AttributeEnemy.h"
#include "battle/shared/UtilBattle.h"
#include "battle/shared/components/ComTarget.h"

namespace Orvan {

namespace {

// Sorts by what `key` says of each target, asked once; `compare` may be inconsistent.
template <class Key, class Compare> void Sort(TargetResult& list, Key&& key, Compare&& compare) {
    using Item = std::pair<decltype(key(*list.GetIndex(0))), AttributeEntity*>;
    // These are kept between calls to reuse their memory, so `key` and `compare` must not start a
    // sort of the same kind themselves.
    static std::vector<Item> items, sorted;
    static TargetResult::List order;
    items.clear();
    sorted.clear();
    order.clear();
    for (AttributeEntity* entity : list)
        items.emplace_back(key(*entity), entity);
    UtilBattle::SortList(items, sorted,
                         [&compare](const Item& a, const Item& b) { return compare(a.first, b.first); });
    for (const Item& item : sorted)
        order.push_back(item.second);
    list.Assign(order);
}

int CompareNumbers(float a, float b) {
    return (a > b) - (a < b);
}

// The query's number when it sets a limit to the list, else -1.
int LimitOf(const TargetQuery& query, const TargetResult& list) {
    const int number = query.target.number;
    // With number 3, a list of 2 gives -1 and one of 3 gives 3, so a list that just fits can still
    // be reordered by `ConNumber`. A negative number passes through and means no limit as well.
    return list.Count() < number ? -1 : number;
}

} // namespace

void ConLast(const TargetQuery& /*query*/, TargetResult& list) {
    Sort(
        list, [](const AttributeEntity& entity) { return PathProgress(entity); }, ComparePathProgress);
}

void ConNearest(const TargetQuery& query, TargetResult& list) {
    const Vec3 center = query.target.Pos;
    Sort(
        list,
        [&center](const AttributeEntity& entity) { return Vec3::Distance(entity.PosCurrent(), center); },
        CompareNumbers);
}

void ConSortByMonsterType(const TargetQuery& /*query*/, TargetResult& list) {
    // Whoever is no monster comes first.
    const auto type = [](const AttributeEntity& entity) {
        return entity.Is(EntityKind::Enemy)
                   ? static_cast<int>(static_cast<const AttributeEnemy&>(entity).MonsterType)
                   : INT_MIN;
    };
    Sort(list, type, [](int a, int b) { return (a > b) - (a < b); });
}

void ConNumber(const TargetQuery& query, TargetResult& list) {
    const int limit = LimitOf(query, list);
    if (limit < 0) return;
    static TargetResult::List chosen;
    chosen.clear();
    for (AttributeEntity* entity : list) { // one may stand in front of all others
        if (!entity->IsCanTrriger(eAttribute::FirstSelectTarget)) continue;
        chosen.push_back(entity);
        // Taken out so that the loop below can't choose it again. Erasing invalidates the
        // iterators of this loop, hence the `break` right after.
        list.Remove(*entity);
        break;
    }
    for (AttributeEntity* entity : list) {
        if (static_cast<int>(chosen.size()) >= limit) break;
        chosen.push_back(entity);
    }
    list.Assign(chosen);
}

void ConRandomPick(const TargetQuery& query, TargetResult& list) {
    const int limit = LimitOf(query, list);
    if (limit < 0) return;
    static TargetResult::List chosen;
    chosen.clear();
    while (static_cast<int>(chosen.size()) < limit) {
        // `LimitOf` has made sure that the list holds at least `limit` targets, so the range isn't
        // empty in any round.
        chosen.push_back(list.GetIndex(PRandom::PVERange(0, list.Count())));
        list.Remove(*chosen.back());
    }
    list.Assign(chosen);
}

void ConNumberRandom(const TargetQuery& query, TargetResult& /*list*/) {
    int& number = query.target.number;
    if (number > 0) number = PRandom::PVERange(1, number + 1);
}

} // namespace Orvan
