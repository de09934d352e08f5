/*
 * Finds which attack-side entities a PVE skill hits, by geometry alone. Area queries build an
 * `Area` from the skill's rows and test each entity's position and hit radius against a centre.
 * Sweep queries turn the skill's path into upright planes and test the distance to them. The
 * queries that go through `Find` collect monsters first and attackable affects after them, while
 * others take monsters only. Nothing is stored between calls: each query walks the live
 * collections in `BattleProxy` and returns pointers to their entities.
 */
#include "battle/behaviour/skills/Directions.h"
#include "battle/behaviour/skills/kinds/SweepSkills.h"
#include "battle/pve/BattleProxy.h"
#include "battle/pve/entities/AttributeEffect.h"
#include "battle/pve/entities/AttributeEnemy.h"
#include "battle/shared/components/ComTarget.h"
#include "data/Tables.h"

namespace Orvan {

namespace {

// The skill's area: that of its bullet, or its own reach.
struct Area {
    eRangeType shape;
    float width, height;

    // `height` copies `width`, so `width` must stay declared before `height`: members are
    // initialised in the order of declaration.
    explicit Area(const PVESkill& skill)
        : shape(static_cast<eRangeType>(skill.BulletConfig().aoeRangeType)),
          width(skill.AttackRange()),
          height(width) {
        // Only bullets whose `isAOE` is 1 bring their own sizes. For others a reach of 5 gives 5
        // by 5, though the shape still comes from the bullet's row.
        if (skill.BulletConfig().isAOE != 1) return;
        width = static_cast<float>(skill.BulletConfig().aoeRangeWidth);
        height = static_cast<float>(skill.BulletConfig().aoeRangeHeight);
    }

    bool Covers(const AttributeEntity& entity, const Vec3& center) const {
        return ComTarget::IsInRange(center, entity.PosCurrent(), width, height, shape, entity.HitRadius());
    }
};

template <class Test> void AddMonsters(PVESkill::Entities& found, Test&& test) {
    BattleProxy::Instance().Datas.Attacks.ForEach([&](AttributeEntity& entity) {
        if (PVESkill::IsForSkillAttack(entity) && test(entity)) found.push_back(&entity);
    });
}

template <class Test> void AddAffects(PVESkill::Entities& found, Test&& test) {
    BattleProxy::Instance().Datas.Affects.ForEach([&](AttributeEntity& entity) {
        // The cast gives null for entities of another kind, so they drop out before any affect
        // member is read.
        auto* affect = AsKind<AttributeAffect>(&entity);
        const bool isOpen = affect && affect->IsCanAttacked() && affect->Side == eBattleSide::Attack;
        if (isOpen && test(entity)) found.push_back(&entity);
    });
}

// `test` is handed on as an lvalue both times, because the second walk still needs it after the
// first.
template <class Test> PVESkill::Entities Find(Test&& test) {
    PVESkill::Entities found;
    AddMonsters(found, test);
    AddAffects(found, test);
    return found;
}

// A sweep covers whoever stands close enough to its line.
float HalfWidth(const PVESkill& skill) {
    // The row gives the full width and the planes run along the middle, so a width of 3 reaches
    // 1.5 to each side.
    return static_cast<float>(skill.BulletConfig().aoeRangeWidth) * 0.5f;
}

bool IsOnLine(const Plane& line, const AttributeEntity& entity, float halfWidth) {
    // The absolute value accepts both sides of the plane. With a hit radius of 0.5 and a half
    // width of 1.5, an entity counts up to 2 away. The line has no ends, so a caller that wants
    // one direction must cut it with a side plane.
    return std::abs(line.SignedDistance(entity.PosCurrent())) <= entity.HitRadius() + halfWidth;
}

} // namespace

PVESkill::Entities PVESkill::GetEnemiesInRange(AttributeEntity& owner) const {
    Entities found;
    AddMonsters(found, [area = Area(*this), center = owner.PosCurrent()](const AttributeEntity& entity) {
        return area.Covers(entity, center);
    });
    return found;
}

bool PVESkill::HasAnyInRange(AttributeEntity& owner) const {
    const Area area(*this);
    const auto& attacks = BattleProxy::Instance().Datas.Attacks;
    for (int i = 0; i < attacks.Count(); ++i) {
        const AttributeEntity& entity = *attacks.GetIndex(i);
        // This walk has its own filter, apart from `IsForSkillAttack`, so a change to that rule
        // doesn't reach here. It stops at the first hit and builds no list.
        if (entity.IsDead() || entity.Category == eEntityCategory::Box) continue;
        if (area.Covers(entity, owner.PosCurrent())) return true;
    }
    return false;
}

PVESkill::Entities PVESkill::GetEnemiesInRangeBySkillPos(const Vec3& pos) const {
    const Area area(*this);
    const auto isCovered = [&](const AttributeEntity& entity) { return area.Covers(entity, pos); };
    Entities found;
    BattleProxy::Instance().Datas.Attacks.ForEach([&](AttributeEntity& entity) {
        // Monsters are filtered here by `IsCanNotAttacked` instead of through `AddMonsters`;
        // affects still go through the shared helper below.
        if (!entity.IsDead() && !entity.IsCanNotAttacked() && isCovered(entity)) found.push_back(&entity);
    });
    AddAffects(found, isCovered);
    return found;
}

PVESkill::Entities PVESkill::GetEnemiesInScrapeDirection(const Vec3&, const Plane& scrapePlane,
                                                         const Plane& sidePlane, bool isPositiveSide) const {
    // The planes are captured by reference, which holds because `Find` runs the test before it
    // returns. The half width is read once, not for each entity.
    return Find([&, width = HalfWidth(*this)](const AttributeEntity& entity) {
        return IsOnLine(scrapePlane, entity, width) &&
               sidePlane.IsPositiveSide(entity.PosCurrent()) == isPositiveSide;
    });
}

PVESkill::Entities PVESkill::GetEnemiesInSplitFan(const Vec3& atkPos, const Plane& sidePlane,
                                                  const Vec3& selectPos, bool isPositiveSide) const {
    // The directions are those of `SkillFanSplit`, so a skill of another class hits nobody here.
    if (!As<SkillFanSplit>(this)) return {};
    std::array<Plane, SkillFanSplit::BulletCount> lines;
    for (int i = 0; i < SkillFanSplit::BulletCount; ++i) {
        // The cross product with up gives a level normal at right angles to the flight, so the
        // plane stands upright along the path. It is normalised so that `SignedDistance` is a real
        // length that can be compared with radii.
        const Vec3 direction = SkillFanSplit::GetMoveDir(i, selectPos - atkPos);
        lines[static_cast<std::size_t>(i)] =
            Plane::Through(atkPos, Vec3::Cross(Vec3::Up, direction).Normalized());
    }
    return Find([&, width = HalfWidth(*this)](const AttributeEntity& entity) {
        // Each plane also runs on behind `atkPos`; the side test keeps only the half that was
        // asked for.
        if (sidePlane.IsPositiveSide(entity.PosCurrent()) != isPositiveSide) return false;
        // The lines meet at `atkPos`, so an entity there may touch several. `any_of` still adds it
        // only once.
        return std::any_of(lines.begin(), lines.end(),
                           [&](const Plane& line) { return IsOnLine(line, entity, width); });
    });
}

PVESkill::Entities PVESkill::GetEnemiesInEightScrapeDirection(const Vec3& atkPos) const {
    std::array<Plane, 4> lines; // each carries two directions
    // The normals are turned by 0, 45, 90 and 135 degrees. Going on to 180 would only give the
    // first plane again, facing the other way.
    for (int i = 0; i < 4; ++i) {
        lines[static_cast<std::size_t>(i)] =
            Plane::Through(atkPos, TurnOnGround(Vec3::Left, static_cast<float>(45 * i)));
    }
    return Find([&, width = HalfWidth(*this)](const AttributeEntity& entity) {
        return std::any_of(lines.begin(), lines.end(),
                           [&](const Plane& line) { return IsOnLine(line, entity, width); });
    });
}

PVESkill::Entities PVESkill::GetEnemiesInScrapeHorizontal(float zPos) const {
    Entities found;
    AddMonsters(found, [zPos, width = HalfWidth(*this)](const AttributeEntity& entity) {
        // The strip runs along x without end. With `zPos` 10, a half width of 1 and a hit radius
        // of 0.5, z from 8.5 to 11.5 is hit. Affects are left out.
        return std::abs(entity.PosCurrent().z - zPos) <= width + entity.HitRadius();
    });
    return found;
}

} // namespace Orvan
