/*
 * Filters for the selection in `NewTargetMgr::GetTargets`, reading what that wrote into the
 * owner's `ComTarget`. Most copy the passing entities into their own `list` through `Keep` and
 * return that. Some hand back `ret` itself when they have nothing to test, and `ConExcludeSelf`
 * erases from it in place. As `Keep` clears `list` first, `ret` must not be the same condition's
 * own list.
 */
#include "battle/behaviour/targets/Conditions.h"
#include "battle/pve/BattleDatas.h"
#include "battle/pve/entities/AttributeEnemy.h"
#include "battle/pve/entities/BulletKinds.h"
#include "battle/shared/components/ComTarget.h"

namespace Orvan {

namespace {

bool Has(const std::vector<int>& list, int value) {
    return std::find(list.begin(), list.end(), value) != list.end();
}

} // namespace

TargetResult& ConIsAttackAndDead::GetList(AttributeEntity& owner, BattleDatas&, TargetResult& ret,
                                          const std::vector<int>&) {
    return Keep(ret, [&owner](const AttributeEntity& entity) {
        return CanSelect(entity) && UtilBattle::IsCanAttack(owner, entity) && !entity.IsDead();
    });
}

TargetResult& ConUnDead::GetList(AttributeEntity&, BattleDatas&, TargetResult& ret, const std::vector<int>&) {
    return Keep(ret, [](const AttributeEntity& entity) { return !entity.IsDead(); });
}

// When the mark is missing, dead, of another type or out of range, `ret` goes on unchanged, so the
// selection falls back to what the earlier steps found.
TargetResult& ConFireTarget::GetList(AttributeEntity& owner, BattleDatas& data, TargetResult& ret,
                                     const std::vector<int>& monsterTypes) {
    AttributeEntity* marked = data.GetFireEntity();
    if (!marked || marked->IsDead() || !CanSelectByMonsterType(*marked, monsterTypes)) return ret;
    // Measured from where the owner stands now, and not from the `Pos` of the query.
    if (!GetCom(owner).IsInRange(marked->PosCurrent(), owner.PosCurrent(), marked->HitRadius())) return ret;
    list.Clear();
    // Nothing asks whether `ret` holds the marked monster, so it is chosen even if an earlier step
    // left it out.
    list.Add(*marked);
    return list;
}

TargetResult& ConIsExclude::GetList(AttributeEntity& owner, BattleDatas&, TargetResult& ret,
                                    const std::vector<int>&) {
    const std::vector<int>* excluded = GetCom(owner).ExcludeTargetType;
    // Without excluded types there is nothing to drop, and the copying is saved.
    if (!excluded || excluded->empty()) return ret;
    return Keep(ret, [&](const AttributeEntity& entity) { return !Has(*excluded, entity.DefenseType()); });
}

TargetResult& ConReturnSelf::GetList(AttributeEntity& owner, BattleDatas&, TargetResult& ret,
                                     const std::vector<int>&) {
    AttributeEntity* first = ret.First();
    list.Clear();
    // An empty selection stays empty: the owner is put in only when there is somebody to turn to.
    if (!first) return list;
    list.Add(owner);
    list.OrientationResult = first;
    return list;
}

TargetResult& ConSelectUnAttacked::GetList(AttributeEntity& owner, BattleDatas&, TargetResult& ret,
                                           const std::vector<int>&) {
    const auto* bullet = AsKind<AttributeBounceBullet>(&owner);
    // Only bounce bullets remember whom they hit, so for other owners the filter lets everyone
    // through.
    if (!bullet) return ret;
    const auto& attacked = bullet->AttackedEntities;
    return Keep(ret, [&attacked](const AttributeEntity& entity) {
        // Compared by address: it is the same entity that is spared, not one of the same type.
        return std::find(attacked.begin(), attacked.end(), &entity) == attacked.end();
    });
}

TargetResult& ConSelectMonsterType::GetList(AttributeEntity& owner, BattleDatas&, TargetResult& ret,
                                            const std::vector<int>&) {
    // `GetTargets` filled these from the same row. An empty list keeps nobody here, while
    // `CanSelectByMonsterType` takes it as no restriction.
    const std::vector<int>& types = GetCom(owner).MonsterTypes();
    return Keep(ret, [&types](const AttributeEntity& entity) {
        const AttributeEnemy* monster = AsKind<AttributeEnemy>(&entity);
        return monster && CanSelect(entity) && Has(types, static_cast<int>(monster->MonsterType));
    });
}

TargetResult& ConExcludeSelf::GetList(AttributeEntity& owner, BattleDatas&, TargetResult& ret,
                                      const std::vector<int>&) {
    // Works on the list it was given and removes one entry at most; without the owner in it
    // nothing changes.
    const auto self = std::find(ret.results.begin(), ret.results.end(), &owner);
    if (self != ret.results.end()) ret.results.erase(self);
    return ret;
}

TargetResult& ConIsNotBox::GetList(AttributeEntity&, BattleDatas&, TargetResult& ret,
                                   const std::vector<int>&) {
    // Drops those still in the air as well as the boxes.
    return Keep(
        ret, [](const AttributeEntity& entity) { return CanSelect(entity) && !entity.Is(EntityKind::Box); });
}

TargetResult& ConUnResurrectable::GetList(AttributeEntity&, BattleDatas&, TargetResult& ret,
                                          const std::vector<int>&) {
    // The entity's own answer decides alone; whether it is dead is not asked separately.
    return Keep(ret, [](const AttributeEntity& entity) { return entity.IsResurrectable(); });
}

TargetResult& ConExcludeStaticMonster::GetList(AttributeEntity&, BattleDatas&, TargetResult& ret,
                                               const std::vector<int>&) {
    // Goes by category, so whatever is no static monster stays, towers and areas included.
    return Keep(
        ret, [](const AttributeEntity& entity) { return entity.Category != eEntityCategory::StaticMonster; });
}

} // namespace Orvan
