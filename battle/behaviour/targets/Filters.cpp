/*
 * Target filters as plain functions: each gets a `TargetQuery` with the owner, the battle data and
 * the range, and changes the given list in place. Returning early therefore means that the list
 * passes as it is. `ConAttackRange` does the most work: it settles the start, the direction and
 * the corners of the shape once, then tests the entities against them. The range in `query.target`
 * must be set before a filter that measures runs.
 */
#include "battle/behaviour/skills/PVESkill.h"
#include "battle/behaviour/targets/NewTargetMgr.h"
#include "battle/behaviour/targets/Tests.h"
#include "battle/pve/BattleDatas.h"
#include "battle/pve/entities/AttributeEnemy.h"
#include "battle/pve/entities/BulletKinds.h"
#include "battle/shared/components/ComTarget.h"
#include "core/log/Logger.h"
#include "core/util/UtilMath.h"

namespace Orvan {

namespace {

bool Contains(const std::vector<int>& list, int value) {
    return std::find(list.begin(), list.end(), value) != list.end();
}

int MonsterTypeOf(const AttributeEnemy& enemy) {
    return static_cast<int>(enemy.MonsterType);
}

// Drops the height: the shapes are tested in the plane of x and z.
Vec2 OnGround(const Vec3& point) {
    return {point.x, point.z};
}

// The shape between the owner and the range test: a rectangle laid from one point towards another.
std::array<Vec2, 4> LaidRectangle(const Vec3& from, const Vec3& to, float width, float length) {
    // The height is left out before normalizing, or a target on higher ground would shorten the
    // rectangle.
    const Vec3 along = Vec3{to.x - from.x, 0, to.z - from.z}.Normalized();
    const Vec3 aside = Vec3::Cross(Vec3::Up, along).Normalized() * (width * 0.5f);
    const Vec3 ahead = along * length;
    // The corners go round the outline in order. From (0,0,0) towards (0,0,5) with width 2 and
    // length 10 they are (1,0), (-1,0), (-1,10) and (1,10), so `to` sets the direction and not the
    // length.
    return {OnGround(from + aside), OnGround(from - aside), OnGround(from - aside + ahead),
            OnGround(from + aside + ahead)};
}

// One that has no target, or aims at itself, looks to the front. Walls may have cast at others since.
Vec3 LooksAt(const AttributeEntity& source, const AttributeAOEBullet& area) {
    const Vec3& from = source.PosCurrent();
    const Vec3& to = source.Is(EntityKind::EndPoint) ? area.SourceDst : source.PosDst();
    // Compared on the ground, since points that differ only in height would leave no direction to
    // normalize. The result is a point to look at, not a direction.
    return OnGround(from) == OnGround(to) ? from + Vec3::Back : to;
}

bool IsHidden(const AttributeEntity& entity) {
    // Asked first because the cast below is unchecked and holds only for enemies.
    if (!entity.Is(EntityKind::Enemy)) return false;
    const auto& enemy = static_cast<const AttributeEnemy&>(entity);
    return enemy.IsInStealthMode() || enemy.IsMidSide() || enemy.IsInvisible();
}

} // namespace

bool IsOfType(const AttributeEntity& entity, const std::vector<int>& monsterTypes) {
    const bool isMonster =
        entity.Category == eEntityCategory::Enemy || entity.Category == eEntityCategory::StaticMonster;
    // The tests stand in this order so that the unchecked cast is reached only for entities of the
    // enemy kind. A monster by category that is of another kind passes, as it has no type to
    // compare.
    return monsterTypes.empty() || !isMonster || !entity.Is(EntityKind::Enemy) ||
           Contains(monsterTypes, MonsterTypeOf(static_cast<const AttributeEnemy&>(entity)));
}

void ConAttackRange(const TargetQuery& query, TargetResult& list) {
    constexpr float kEdge = 0.01f; // nobody stands between two pieces of a sweep's way
    const ComTarget& range = query.target;
    const Vec3& position = range.Pos;
    const AttributeEntity* source = query.owner.Source.get();
    // The shapes begin at the source, or at the position of the query when the owner has none.
    const Vec3 start = source ? source->PosCurrent() : position;
    const auto* area = AsKind<AttributeAOEBullet>(&query.owner);
    // Only an area that lies around its source follows the way the source looks. The rest aim at
    // the position of the query.
    const Vec3 aim = source && area && area->IsAroundSource ? LooksAt(*source, *area) : position;
    // The subtracted point borrows the height of `aim`, so the direction comes out level.
    const Vec3 forward = (aim - Vec3{start.x, aim.y, start.z}).Normalized();
    std::array<Vec2, 4> corners;
    if (range.RangeType == eRangeType::RectByTarget) {
        corners = LaidRectangle(start, aim, range.Width, range.Height);
    } else if (range.RangeType == eRangeType::RectByScrape &&
               query.owner.PosCurrent() == query.owner.PosDst()) {
        // A shot that is there looks on as it flew. Its target may have come towards it by a step.
        constexpr float kStep = 0.5f;
        // Begins half a unit behind the shot and is half a unit longer, so the far edge stays
        // where it was: with height 4 it covers from -0.5 to 4 along the flight.
        corners = LaidRectangle(position - forward * kStep, position, range.Width, range.Height + kStep);
    } else if (range.RangeType == eRangeType::RectByScrape) {
        // Still under way, so the rectangle runs from the position of the query towards the
        // destination, for the full height of the range.
        corners = LaidRectangle(position, query.owner.PosDst(), range.Width, range.Height);
    }

    // The bullets of a skill with a ring spare whoever stands inside.
    const AttributeBullet* bullet = source ? AsKind<AttributeBullet>(&query.owner) : nullptr;
    // Zero, for owners that are no such bullet or have no source or skill, switches the test of
    // the ring off.
    const float ring = bullet && bullet->SourceSkill ? bullet->SourceSkill->AttackRing() : 0;

    list.Keep([&](const AttributeEntity& entity) {
        // Hidden enemies are dropped only when the query asks for it; the other two tests count
        // for every query. They stand before the geometry, which is then spared for those that
        // fail.
        if (entity.IsCanNotAttacked() || (range.ExcludeStealthMode && IsHidden(entity)) ||
            !IsGrounded(entity)) {
            return false;
        }
        const Vec3& target = entity.PosCurrent();
        // Measured from the source's place to the near side of the ring: with ring 5 and radius 1,
        // a target at 3.9 is spared and one at 4 goes on to the shape.
        if (ring > 0 && UtilMath::PointDistanceIgnoreY(target, start) < ring - entity.HitRadius())
            return false;
        switch (range.RangeType) {
        case eRangeType::Fan:
            return ComTarget::IsInFan(start, forward, target, range.Width, range.Height, entity.HitRadius());
        case eRangeType::RectByTarget:
        case eRangeType::RectByScrape:
            // Both rectangle types have had their corners laid above; the other types do not read
            // them.
            return ComTarget::RectCircleIntersect(corners, OnGround(target), entity.HitRadius() + kEdge);
        default:
            // Range types without a case of their own leave the decision to the component, around
            // the position of the query.
            return range.IsInRange(position, target, entity.HitRadius());
        }
    });
}

void ConIsAttackAndDead(const TargetQuery& query, TargetResult& list) {
    list.Keep([&query](const AttributeEntity& entity) {
        // All three have to hold, so despite its name the filter keeps no dead.
        return IsGrounded(entity) && UtilBattle::IsCanAttack(query.owner, entity) && !entity.IsDead();
    });
}

void ConUnDead(const TargetQuery& /*query*/, TargetResult& list) {
    list.Keep([](const AttributeEntity& entity) { return !entity.IsDead(); });
}

void ConFireTarget(const TargetQuery& query, TargetResult& list) {
    AttributeEntity* fire = query.datas.GetFireEntity();
    if (!fire || fire->IsDead() || !IsOfType(*fire, query.monsterTypes) ||
        !query.target.IsInRange(fire->PosCurrent(), query.target.Pos, fire->HitRadius())) {
        // The mark cannot be taken, so the list stands and the selection goes on as if there were
        // none.
        return;
    }
    // The mark replaces the whole list and need not have been in it. Its range is taken around the
    // position of the query.
    list.Clear();
    list.Add(*fire);
}

void ConIsExclude(const TargetQuery& query, TargetResult& list) {
    const std::vector<int>* excluded = query.target.ExcludeTargetType;
    if (!excluded || excluded->empty()) return;
    list.Keep(
        [excluded](const AttributeEntity& entity) { return !Contains(*excluded, entity.DefenseType()); });
}

void ConReturnSelf(const TargetQuery& query, TargetResult& list) {
    if (list.IsEmpty()) return;
    // Read before the list is cleared, since afterwards the entity to turn to could not be found.
    AttributeEntity* first = list.GetIndex(0);
    list.Clear();
    list.Add(query.owner);
    list.OrientationResult = first;
}

void ConSelectUnAttacked(const TargetQuery& query, TargetResult& list) {
    const auto* bullet = AsKind<AttributeBounceBullet>(&query.owner);
    // Other owners keep no record of hits, so their list stays whole.
    if (!bullet) return;
    const auto& attacked = bullet->AttackedEntities;
    list.Keep([&attacked](const AttributeEntity& entity) {
        return std::find(attacked.begin(), attacked.end(), &entity) == attacked.end();
    });
}

void ConSelectMonsterType(const TargetQuery& query, TargetResult& list) {
    list.Keep([&query](const AttributeEntity& entity) {
        // The kind is asked before the cast. With no types in the component nobody is kept, unlike
        // in `IsOfType`.
        return entity.Is(EntityKind::Enemy) && IsGrounded(entity) &&
               Contains(query.target.MonsterTypes(),
                        MonsterTypeOf(static_cast<const AttributeEnemy&>(entity)));
    });
}

void ConExcludeSelf(const TargetQuery& query, TargetResult& list) {
    list.Remove(query.owner);
}

void ConAttakRangeFromFirstDamage(const TargetQuery& query, TargetResult& list) {
    const auto* bullet = AsKind<AttributeBounceBullet>(&query.owner);
    if (!bullet) {
        Logger::LogError("从初始爆炸点选择目标暂时只能是弹射子弹");
        // Other owners have no first explosion to measure from, so they get no targets at all.
        list.Clear();
        return;
    }
    // Turns the optional list into a pointer, null while there is none.
    const auto* first = bullet->FirstExplodeTargetList ? &*bullet->FirstExplodeTargetList : nullptr;
    if (bullet->UseFirstExplodeTargetList && !first)
        Logger::LogError("从初始爆炸点选择目标暂时只能第一次爆炸之后用，目标类型20");
    list.Keep([&](const AttributeEntity& entity) {
        // The first explosion's targets limit the choice only when the bullet asks for it and the
        // list exists. If it asks too early, the error is logged and only ground and range decide.
        const bool isAsked = bullet->UseFirstExplodeTargetList && first;
        if (!IsGrounded(entity) ||
            (isAsked && std::find(first->begin(), first->end(), &entity) == first->end())) {
            return false;
        }
        // The centre takes the entity's own height, so a difference in height cannot push it out
        // of range.
        const Vec3 center{bullet->firstExplodePos.x, entity.PosCurrent().y, bullet->firstExplodePos.z};
        return query.target.IsInRange(center, entity.PosCurrent(), entity.HitRadius());
    });
}

void ConIsNotBox(const TargetQuery& /*query*/, TargetResult& list) {
    list.Keep(
        [](const AttributeEntity& entity) { return IsGrounded(entity) && !entity.Is(EntityKind::Box); });
}

void ConUnResurrectable(const TargetQuery& /*query*/, TargetResult& list) {
    // Being dead is not tested here; `IsResurrectable` alone decides.
    list.Keep([](const AttributeEntity& entity) { return entity.IsResurrectable(); });
}

void ConExcludeStaticMonster(const TargetQuery& /*query*/, TargetResult& list) {
    list.Keep(IsNotStatic);
}

} // namespace Orvan
