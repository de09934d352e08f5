/*
 * Translates a touch on the screen into places, targets and marked entities. ScreenRay makes a ray
 * from the screen point and GetPos carries it to the battle plane; ClampPos then keeps the result
 * within the skill's range. On top of that, the GetFirstHit functions choose a single target, and
 * AddMask marks everyone a skill would affect, according to its cast type. SkillCasts uses AddMask
 * without a range display and also takes ClampOnGround, GetAOERange and SetActiveSkillPoint for
 * automatic casts.
 */
#include "battle/pve/TouchPicking.h"

#include "battle/behaviour/skills/ComPVESkills.h"
#include "battle/behaviour/targets/NewTargetMgr.h"
#include "battle/pve/BattleProxy.h"
#include "battle/pve/entities/AttributeTower.h"
#include "battle/pve/views/ITutorial.h"
#include "battle/shared/UtilBattle.h"
#include "core/util/UtilMath.h"
#include "data/Tables.h"
#include "engine/scene/Camera.h"

namespace Orvan::UtilBattle {

namespace {

constexpr float kTowerRadius = 5.5f;

// The line on the ground from the caster through the touched point.
struct Sweep {
    // The start takes the height of the touched point, which keeps the direction level. Caster (0,
    // 1, 0) and touch (3, 0, 4) give from (0, 0, 0) and along (0.6, 0, 0.8). `line` is the upright
    // plane that contains this direction, and `side` the one across it at the caster. Each member
    // uses those before it, so their order of declaration must stay from, along, line, side,
    // isAhead.
    Sweep(const Vec3& caster, const Vec3& touched)
        : from{caster.x, touched.y, caster.z},
          along((touched - from).Normalized()),
          line(Plane::Through(from, Vec3::Cross(Vec3::Up, along))),
          side(Plane::Through(from, along)),
          isAhead(side.IsPositiveSide(touched)) {}

    Vec3 from, along;
    Plane line, side;
    bool isAhead;
};

} // namespace

Ray ScreenRay(const Vec2& screen) {
    const Camera* camera = Camera::Main();
    // Without a main camera the caller gets a default ray, not an error.
    return camera ? camera->ScreenRay(screen) : Ray{};
}

Vec3 GetPos(const Vec2& screen) {
    const Ray ray = ScreenRay(screen);
    float along = 0;
    _rayPlane.Raycast(ray, along);
    return ray.GetPoint(along);
}

Vec3 ClampPos(const Vec3& b, const Vec3& center, float radius) {
    // Measures in all three dimensions, so height counts. Around (0, 0, 0) with radius 5, the
    // point (6, 0, 8) is 10 away and becomes (3, 0, 4).
    if (Vec3::Distance(b, center) < radius) return b;
    return center + (b - center).Normalized() * radius;
}

Vec3 ClampOnGround(const Vec3& center, float radius, const Vec3& target) {
    // Height is ignored in the comparison. A target within reach keeps its own height, and one
    // beyond it takes the centre's: from (0, 1, 0) with radius 5, the target (6, 3, 8) becomes (3,
    // 1, 4).
    if (UtilMath::PointDistanceIgnoreY(center, target) <= radius) return target;
    return center + (Vec3{target.x, center.y, target.z} - center).Normalized() * radius;
}

std::vector<BoxCollider::Hit> GetHits(const Vec2& screen) {
    return BoxCollider::RaycastAll(ScreenRay(screen));
}

float GetAOERange(const PVESkill& skill) {
    return static_cast<float>(skill.BulletConfig().aoeRangeWidth);
}

void SetActiveSkillPoint(const AttributeTower& tower, const Vec3& point) {
    constexpr float kWholeField = 50;
    const auto* skills = tower.Skills ? tower.Skills->ActiveSkillList() : nullptr;
    if (!skills) return;
    // Each active skill of the tower gets the point, not just the current one. A skill whose area
    // exceeds 50 is placed at the origin wherever the aim was.
    for (const auto& skill : *skills)
        skill->ActivePos = GetAOERange(*skill) > kWholeField ? Vec3::Zero : point;
}

AttributeEntity* GetFirstHitMonster(const Vec2& screen, float aoeRange, const Vec3& center, float radius) {
    // The touch is first pulled into the skill's reach, and the closest monster within the area
    // around that place is taken.
    return GetClosestMonster(aoeRange, ClampPos(GetPos(screen), center, radius), nullptr);
}

bool IsVallidTowerTarget(const AttributeEntity& owner, const AttributeEntity& target,
                         const PVESkill& activeSkill) {
    const auto current = owner.CurActiveSkill();
    const float area = current ? GetAOERange(*current) : 0;
    // Reach is the preview range plus the area of the owner's current skill, or plus 0 without
    // one. With 10 and 4, a target 13 away passes and one exactly 14 away does not.
    return UtilMath::PointDistanceIgnoreY(owner.PosCurrent(), target.PosCurrent()) <
           activeSkill.CastPreviewRange() + area;
}

AttributeEntity* GetFirstHitTower(const Vec2& screen, AttributeEntity& owner, const PVESkill& skill) {
    const Vec3 touched = ClampPos(GetPos(screen), owner.PosCurrent(), skill.CastPreviewRange());
    AttributeEntity* best = nullptr;
    // Starting at the skill's area makes it the outer limit: with area 4, a tower 4 away is
    // refused. Of towers at distances 3, 2 and 2 the second wins, since a tie does not replace the
    // best so far.
    float bestDistance = GetAOERange(skill);
    BattleProxy::Instance().Datas.Towers.ForEach([&](AttributeTower& tower) {
        if (!IsVallidTowerTarget(owner, tower, skill)) return;
        const float distance = UtilMath::PointDistanceIgnoreY(tower.PosCurrent(), touched);
        if (distance >= bestDistance) return;
        best = &tower;
        bestDistance = distance;
    });
    return best;
}

void AddMask(const PVESkill& curSkill, const Vec3& screenPos, AttributePlayer& attr,
             ISkillRangeDisplay* rangeComp) {
    // Marks from an earlier skill are removed first, or they would mix with the new ones. The
    // caster is then marked whatever the cast type.
    attr.RestoreSkillTargetLayer();
    attr.AddMaskAttribute(attr);
    const ITutorial& tutorial = ITutorial::Get();
    const Vec2 screen{screenPos.x, screenPos.y};
    const Vec3 touched = GetPos(screen), place = attr.PosCurrent();
    const float range = curSkill.CastPreviewRange();
    const auto mark = [&attr](const PVESkill::Entities& entities) {
        for (AttributeEntity* entity : entities)
            attr.AddMaskAttribute(*entity);
    };
    switch (curSkill.CastType) {
    case eCastType::ReselectTarget:
    case eCastType::SelfAOE:
        // Centred on the caster, so the touched point plays no part.
        return mark(curSkill.GetEnemiesInRangeBySkillPos(place));
    case eCastType::CurSelectPos:
        return mark(curSkill.GetEnemiesInRangeBySkillPos(ClampPos(touched, place, range)));
    case eCastType::EightDirByPoint:
        return mark(curSkill.GetEnemiesInEightScrapeDirection(ClampPos(touched, place, range)));
    case eCastType::HorizontalScrape:
        if (tutorial.IsValidByHorizontalScrape(screen))
            mark(curSkill.GetEnemiesInScrapeHorizontal(touched.z));
        return;
    case eCastType::ScrapeByDirection: {
        if (!tutorial.IsValidMaskByDir(screen)) return;
        const Sweep sweep(place, touched);
        return mark(curSkill.GetEnemiesInScrapeDirection(place, sweep.line, sweep.side, sweep.isAhead));
    }
    case eCastType::FanSplit: {
        const Sweep sweep(place, touched);
        return mark(curSkill.GetEnemiesInSplitFan(place, sweep.side, touched, sweep.isAhead));
    }
    case eCastType::CurSelectedTarget: {
        const float area = GetAOERange(curSkill);
        AttributeEntity* monster = GetFirstHitMonster(screen, area, place, range);
        // The tutorial may refuse a monster that was hit. The display is told the outcome either
        // way, so that an indicator shown earlier is switched off when the target is lost.
        const bool isValid = monster && tutorial.IsValidMask(monster->ID());
        if (rangeComp) rangeComp->SetShowSingleTarget(isValid);
        if (!isValid) return;
        if (rangeComp) rangeComp->SetTargetLink(place, kTowerRadius, monster->PosCurrent(), area);
        return attr.AddMaskAttribute(*monster);
    }
    case eCastType::SelectTower: {
        AttributeEntity* tower = GetFirstHitTower(screen, attr, curSkill);
        // The tower that owns the skill does not count as a choice, even when it is the nearest
        // one.
        const bool isOther = tower && tower != curSkill.OwnerTower();
        if (rangeComp) rangeComp->SetShowAllySingleTarget(isOther);
        if (!isOther) return;
        // The link needs both a display and a current skill for its area. Without them the chosen
        // tower is still marked.
        const auto current = rangeComp ? attr.CurActiveSkill() : nullptr;
        if (current) {
            rangeComp->SetAllyTargetLink(place, kTowerRadius, tower->PosCurrent(), GetAOERange(*current));
        }
        return attr.AddMaskAttribute(*tower);
    }
    default:
        return;
    }
}

} // namespace Orvan::UtilBattle
