/*
 * Builds a selection of targets step by step: small functions fill, narrow, sort or cut one shared
 * list in place. `GetPVPTargetFilter` finds the function for a condition number in `kFilters`, and
 * the caller runs those it wants, one after another, on the same `PVPTargetQuery`. A step sees
 * just what the earlier ones left, so order decides the result: a source such as `NotSide` belongs
 * before the range checks, and a sort before `Number`. Limit and range come from the asking
 * entity's `TargetData()`, which must be set up before the steps run.
 */
#include "battle/pvp/targets/PVPTargetFilters.h"

#include <algorithm>
#include <cfloat>

#include "battle/pvp/PVPDatas.h"
#include "battle/pvp/entities/PVPEntity.h"
#include "battle/shared/PVPRndUtil.h"
#include "battle/shared/UtilBattle.h"
#include "battle/shared/components/ComMotion.h"
#include "battle/types/Target.h"
#include "core/util/UtilMath.h"
#include "data/Tables.h"

namespace Orvan {

namespace {

using Query = PVPTargetQuery;

// `test` says who stays. Erasing keeps the order of the rest, so a filter may follow a sort
// without undoing it.
template <class Test> void Keep(const Query& query, Test&& test) {
    std::erase_if(query.ret, [&](PVPEntity* target) { return !test(*target); });
}

// The test is a template argument and not a captured value, so that an instance is a plain
// function whose address fits into `kFilters`.
template <bool (*Test)(PVPEntity& en, PVPEntity& target)> void KeepIf(const Query& query) {
    Keep(query, [&](PVPEntity& target) { return Test(query.en, target); });
}

// Lowest key first, or highest; of equal ones the later made.
template <auto Key, bool IsHighestFirst = false> void SortBy(const Query& query) {
    std::sort(query.ret.begin(), query.ret.end(), [&](PVPEntity* a, PVPEntity* b) {
        // Keys are worked out anew for each comparison, so a key must not change during one sort.
        // The ID settles ties, since `std::sort` may shuffle equal elements and the result would
        // not be repeatable.
        const auto first = Key(query.en, *a), second = Key(query.en, *b);
        if (first != second) return IsHighestFirst ? first > second : first < second;
        return a->ID() > b->ID();
    });
}

// Squared: only the order counts, and 9 before 16 sorts just as 3 before 4. Height is part of it,
// unlike in `SelectNearSearchEnemy`.
float Distance(const PVPEntity& en, const PVPEntity& target) {
    const Vec3 way = target.Position() - en.Position();
    return way.x * way.x + way.y * way.y + way.z * way.z;
}

int Hp(const PVPEntity&, PVPEntity& target) {
    return static_cast<int>(target.Hp());
}

int Attack(const PVPEntity&, const PVPEntity& target) {
    return target.PhysicalAttack();
}

void MostAttack(const Query& query) {
    SortBy<Attack, true>(query);
    if (!ConstPVP::LOGBattleDebug) return;
    std::string ids;
    for (const PVPEntity* target : query.ret)
        ids += ToText(target->ID());
    UtilBattle::LogDebug("[target PVPCondMostAttack]", ids);
}

// How far a hero stands back from the other side.
float FrontLine(const PVPEntity& en, const PVPEntity& target) {
    // The lowest key is sorted first. For an attacking hero, targets at x = 3 and x = 7 get the
    // keys -3 and -7, so the one at 7 leads; for the other side the one at 3 does.
    return en.Side() == eBattleSide::Attack ? -target.Position().x : target.Position().x;
}

void AddSelectable(const Query& query, const PVPHeroes& heroes) {
    for (const auto& [id, hero] : heroes) {
        if (PVPTargetMgr::IsCanBeSelectAsTarget(*hero)) query.ret.push_back(hero);
    }
}

void NotSide(const Query& query) {
    const PVPEntity* source = query.en.Source.get();
    // Charm is read from the source and not from `en` itself. While it lasts the sides are
    // swapped: the partners become the targets, and the source has to be left out because it may
    // be among them.
    const bool isCharmed = source && source->IsCharmed();
    for (const auto& [id, hero] :
         isCharmed ? query.datas.Partners(query.en) : query.datas.Opponents(query.en)) {
        if (hero != source && PVPTargetMgr::IsCanBeSelectAsTarget(*hero)) query.ret.push_back(hero);
    }
}

void AllSameSide(const Query& query) {
    for (const auto& [id, hero] : query.datas.Partners(query.en)) {
        // Looser than `IsCanBeSelectAsTarget`: the dead and those who can't be selected pass too,
        // as long as `IsRun` is set.
        if (hero->IsRun) query.ret.push_back(hero);
    }
}

void AllRole(const Query& query) {
    // Starts over, so whatever earlier steps gathered is lost. The other sources, such as
    // `NotSide` and `AllDead`, append instead.
    query.ret.clear();
    AddSelectable(query, query.datas.AttackGenerals);
    AddSelectable(query, query.datas.DefenseGenerals);
}

void Number(const Query& query) {
    const int most = query.en.TargetData().number;
    // A number of 0 or less means no limit here, while `Random` takes it as nobody.
    if (most > 0 && static_cast<std::size_t>(most) < query.ret.size()) {
        query.ret.resize(static_cast<std::size_t>(most));
    }
}

void Random(const Query& query) {
    // Raised to 0 before the cast: -1 would turn into a huge unsigned number and nothing would be
    // removed.
    const auto most = static_cast<std::size_t>(std::max(query.en.TargetData().number, 0));
    while (query.ret.size() > most) {
        // One draw for each target too many: five targets and a number of 2 take three draws.
        // Those left keep their order. The list can't be empty here, so the upper bound is at
        // least 0.
        const int index = PVPRndUtil::RangeIncludeEnd(0, static_cast<int>(query.ret.size()) - 1);
        query.ret.erase(query.ret.begin() + index);
    }
}

void RemoveSelf(const Query& query) {
    const auto self = std::ranges::find(query.ret, &query.en);
    if (self != query.ret.end()) query.ret.erase(self);
}

void AddSelf(const Query& query) {
    // Added at the end and only when absent, so a second call changes nothing.
    if (std::ranges::find(query.ret, &query.en) == query.ret.end()) query.ret.push_back(&query.en);
}

void SelfOnly(const Query& query) {
    query.ret.assign(1, &query.en);
}

void NormalSkillTarget(const Query& query) {
    query.ret.clear();
    // The old selection is gone even when the ID leads to no entity; the result is then empty.
    if (PVPEntity* target = query.datas.Get(query.en.TargetData().MoveTargetId()))
        query.ret.push_back(target);
}

// The entity's range around a point. A fan opens from the attacker towards it.
void KeepInRange(const Query& query, const Vec3& centre) {
    const ComTarget& range = query.en.TargetData();
    if (range.RangeType != eRangeType::Fan) {
        return Keep(query, [&](PVPEntity& target) { return range.IsInRange(centre, target.Position(), 0); });
    }
    const PVPEntity* attacker = query.datas.Get(query.en.AttackData().AttackId);
    // Without its attacker a fan has no origin, so nobody is hit.
    if (!attacker) return query.ret.clear();
    const Vec3 origin = attacker->Position();
    // Taking the height from `centre` makes the direction level: from (1, 2, 3) towards (4, 5, 7)
    // the way is (3, 0, 4), which becomes (0.6, 0, 0.8).
    const Vec3 forward = (centre - Vec3{origin.x, centre.y, origin.z}).Normalized();
    Keep(query, [&](PVPEntity& target) {
        return ComTarget::IsInFan(origin, forward, target.Position(), range.Width, range.Height, 0);
    });
}

void InRange(const Query& query) {
    // Measures around the point that was aimed at, `InRangeByPos` around where the entity is now.
    // Only this one is skipped when a caller ignores the range.
    KeepInRange(query, query.en.BaseData().TargetPosition);
}

void InRangeByPos(const Query& query) {
    KeepInRange(query, query.en.Position());
}

bool IsNotFullHp(PVPEntity&, PVPEntity& target) {
    return !target.IsFullHp();
}

bool IsSameSide(PVPEntity& en, PVPEntity& target) {
    return en.Side() == target.Side();
}

bool IsAlive(PVPEntity&, PVPEntity& target) {
    return !target.IsDead();
}

template <eAttackDamageType Type> bool IsAttacker(PVPEntity&, PVPEntity& target) {
    return target.DamageType == Type;
}

// Those with a sticky bullet first; both parts keep their order.
void SortByHasStickyBullet(const Query& query) {
    const auto isHit = [](const PVPEntity* target) { return target->HasStickyBullet(); };
    PVPTargets sorted;
    std::ranges::copy_if(query.ret, std::back_inserter(sorted), isHit);
    std::ranges::copy_if(query.ret, std::back_inserter(sorted), std::not_fn(isHit));
    // The old buffer leaves with `sorted`, whose destructor puts it among the spare ones.
    query.ret.swap(sorted);
}

void LowestMagDef(const Query& query) {
    // Everyone who shares the lowest value stays: of 5, 3 and 3 both threes are kept. With an
    // empty list the start value is never compared.
    int lowest = INT_MAX;
    for (const PVPEntity* target : query.ret)
        lowest = std::min(lowest, target->MagicDefense());
    Keep(query, [lowest](PVPEntity& target) { return target.MagicDefense() <= lowest; });
}

void NeedGeneralId(const Query& query) {
    ComNeedIdTarget* need = query.en.GetComp<ComNeedIdTarget>();
    // The wanted ID is used up: it is set back to -1 as it is read, so it has to be given again
    // before the next query. Without the component -1 is looked for as well.
    const int id = need ? std::exchange(need->needGeneralId, -1) : -1;
    Keep(query, [id](PVPEntity& target) { return target.ConfigId == id; });
}

void SelectNearSearchEnemy(const Query& query) {
    const Vec3 pos = query.en.Position();
    const float range = query.en.SearchTargetRange();
    PVPEntity* nearest = nullptr;
    float best = FLT_MAX;
    for (const auto& [id, hero] : query.datas.Opponents(query.en)) {
        if (hero->IsDead() || hero->IsNotSelectable()) continue;
        // Along x alone the gap must be below the range; with a range of 5, an enemy exactly 5
        // away is out.
        if (std::abs(hero->Position().x - pos.x) >= range) continue;
        const float distance = UtilMath::PointDistanceIgnoreY(hero->Position(), pos);
        // Of equally near enemies the first one found wins.
        if (distance >= best) continue;
        best = distance;
        nearest = hero;
    }
    if (nearest) query.ret.push_back(nearest);
}

void Carrer(const Query& query) {
    Keep(query, [&](PVPEntity& target) {
        // A target stays if its career is anywhere in the row's list. Without a row nobody does.
        return query.row && std::ranges::find(query.row->targetNeedData, static_cast<int>(target.Career())) !=
                                query.row->targetNeedData.end();
    });
}

void PartnerID(const Query& query) {
    // Only the first entry of the row's list counts. With no row or an empty list nobody stays.
    const bool isGiven = query.row && !query.row->targetNeedData.empty();
    Keep(query,
         [&](PVPEntity& target) { return isGiven && target.ConfigId == query.row->targetNeedData.front(); });
}

// Stations of one part of the line-up first, then by station from the last one.
template <int From, int To> void TowerIndex(const Query& query) {
    // Nobody is removed, only reordered. The flag weighs most, and true sorts before false as the
    // order is descending: for stations 4 to 6, the indices 2, 5, 7, 4 become 5, 4, 7, 2. The ID
    // breaks ties.
    const auto key = [](const PVPEntity* target) {
        const int index = target->PosIndex;
        return std::tuple(From <= index && index <= To, index, target->ID());
    };
    std::sort(query.ret.begin(), query.ret.end(),
              [&](const PVPEntity* a, const PVPEntity* b) { return key(a) > key(b); });
}

void AllDead(const Query& query) {
    query.ret.insert(query.ret.end(), query.datas.DeadRoleList.begin(), query.datas.DeadRoleList.end());
}

// By `ePVPTargetCondition`, from 100.
constexpr PVPTargetFilter kFilters[] = {
    NotSide,
    AllSameSide,
    Number,
    SortBy<Distance>,
    SortBy<Hp>,
    KeepIf<IsNotFullHp>,
    RemoveSelf,
    InRange,
    AddSelf,
    SelfOnly,
    NormalSkillTarget,
    Random,
    SortBy<Distance, true>,
    SortBy<FrontLine>,
    KeepIf<IsAttacker<eAttackDamageType::PhysicalAttack>>,
    KeepIf<IsAttacker<eAttackDamageType::MagicAttack>>,
    SortByHasStickyBullet,
    LowestMagDef,
    MostAttack,
    NeedGeneralId,
    SelectNearSearchEnemy,
    InRangeByPos,
    SortBy<Attack, true>,
    Carrer,
    PartnerID,
    TowerIndex<INT_MIN, 3>,
    TowerIndex<4, 6>,
    TowerIndex<7, INT_MAX>,
    KeepIf<IsSameSide>,
    AllDead,
    AllRole,
    KeepIf<IsAlive>,
};

} // namespace

PVPTargetFilter GetPVPTargetFilter(int condition) {
    // A condition below the first one wraps round to a huge index, so the single comparison turns
    // away both ends: 99 as well as 132. The table must keep the order of the enum, without gaps.
    const auto at = static_cast<std::size_t>(condition - static_cast<int>(ePVPTargetCondition::NotSide));
    return at < std::size(kFilters) ? kFilters[at] : nullptr;
}

} // namespace Orvan
