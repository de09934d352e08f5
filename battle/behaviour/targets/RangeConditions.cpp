/*
 * Keeps the candidates that lie in the owner's range and may be chosen. `Area` works out the shape
 * from the owner's `ComTarget`, and `ConAttackRange` then asks it about one entity after another.
 * `ConAttakRangeFromFirstDamage` measures from the place where a bouncing bullet first exploded
 * instead, and gives an empty list to any other owner.
 */
#include "battle/behaviour/skills/PVESkill.h"
#include "battle/behaviour/targets/Conditions.h"
#include "battle/pve/entities/AttributeEnemy.h"
#include "battle/pve/entities/BulletKinds.h"
#include "battle/shared/components/ComTarget.h"
#include "core/log/Logger.h"
#include "core/util/UtilMath.h"

namespace Orvan {

namespace {

// The shape in which an entity looks for targets, worked out once for all of them.
class Area {
public:
    // A fan or `RectByTarget` starts at the source and points to the owner, `RectByScrape` starts
    // at the owner and points to its `PosDst`; other shapes lie around the owner. The component is
    // held by reference, so it has to outlive the area.
    explicit Area(const AttributeEntity& owner)
        : mCom(ConSelectTarget::GetCom(owner)),
          mCenter(owner.PosCurrent()) {
        const AttributeEntity& source = owner.Source ? *owner.Source : owner;
        switch (mCom.RangeType) {
        case eRangeType::Fan:
            mCenter = source.PosCurrent();
            // The owner's height is used for both ends, which keeps the direction level: from (0,
            // 5, 0) to (3, 2, 4) the difference is (3, 0, 4), which gives (0.6, 0, 0.8).
            mForward = (owner.PosCurrent() - Vec3{mCenter.x, owner.PosCurrent().y, mCenter.z}).Normalized();
            break;
        case eRangeType::RectByTarget:
            LayRect(source.PosCurrent(), owner.PosCurrent());
            break;
        case eRangeType::RectByScrape:
            LayRect(owner.PosCurrent(), owner.PosDst());
            break;
        default:
            break;
        }
    }

    bool Touches(const AttributeEntity& entity) const {
        const Vec3& place = entity.PosCurrent();
        switch (mCom.RangeType) {
        case eRangeType::Fan:
            return ComTarget::IsInFan(mCenter, mForward, place, mCom.Width, mCom.Height, entity.HitRadius());
        case eRangeType::RectByTarget:
        case eRangeType::RectByScrape:
            return ComTarget::RectCircleIntersect(mCorners, {place.x, place.z}, entity.HitRadius());
        default:
            return mCom.IsInRange(mCenter, place, entity.HitRadius());
        }
    }

private:
    void LayRect(const Vec3& from, const Vec3& towards) {
        const Vec3 along = (towards - from).Normalized();
        // Normalized again, since the cross product gets shorter than 1 when `along` slopes, and
        // the rectangle would come out too narrow.
        const Vec3 side = Vec3::Cross(Vec3::Up, along).Normalized() * (mCom.Width * 0.5f);
        const Vec3 length = along * mCom.Height;
        // The corners go around the edge in turn. From the origin along z, width 2 and height 5
        // give (1, 0), (-1, 0), (-1, 5), (1, 5) in x and z.
        const Vec3 corners[] = {from + side, from - side, from - side + length, from + side + length};
        for (std::size_t i = 0; i < mCorners.size(); ++i)
            mCorners[i] = {corners[i].x, corners[i].z};
    }

    const ComTarget& mCom;
    Vec3 mCenter, mForward;
    std::array<Vec2, 4> mCorners;
};

bool IsHidden(const AttributeEntity& entity) {
    const AttributeEnemy* monster = AsKind<AttributeEnemy>(&entity);
    return monster && (monster->IsInStealthMode() || monster->IsMidSide() || monster->IsInvisible());
}

} // namespace

TargetResult& ConAttackRange::GetList(AttributeEntity& owner, BattleDatas&, TargetResult& ret,
                                      const std::vector<int>&) {
    const AttributeBullet* bullet = AsKind<AttributeBullet>(&owner);
    const float ring = bullet && bullet->SourceSkill && owner.Source ? bullet->SourceSkill->AttackRing() : 0;
    const bool isExcludingHidden = GetCom(owner).ExcludeStealthMode;
    const Area area(owner);
    return Keep(ret, [&](const AttributeEntity& entity) {
        if (entity.IsCanNotAttacked() || (isExcludingHidden && IsHidden(entity)) || !CanSelect(entity))
            return false;
        // A bullet's skill can leave a gap around its source: with ring 3 a target at 2 is
        // dropped, one at exactly 3 is not. A ring above 0 also means that `Source` is set.
        if (ring > 0 &&
            UtilMath::PointDistanceIgnoreY(entity.PosCurrent(), owner.Source->PosCurrent()) < ring)
            return false;
        return area.Touches(entity);
    });
}

TargetResult& ConAttakRangeFromFirstDamage::GetList(AttributeEntity& owner, BattleDatas&, TargetResult& ret,
                                                    const std::vector<int>&) {
    const auto* bullet = AsKind<AttributeBounceBullet>(&owner);
    if (!bullet) {
        Logger::LogError("从初始爆炸点选择目标暂时只能是弹射子弹");
        list.Clear();
        return list;
    }
    const auto* first = bullet->FirstExplodeTargetList ? &*bullet->FirstExplodeTargetList : nullptr;
    return Keep(ret, [&](AttributeEntity& entity) {
        if (!CanSelect(entity)) return false;
        if (bullet->UseFirstExplodeTargetList) {
            // A missing list is only logged, and the range alone decides; a list that is there but
            // empty drops everyone.
            if (!first) {
                Logger::LogError("从初始爆炸点选择目标暂时只能第一次爆炸之后用，目标类型20");
            } else if (std::find(first->begin(), first->end(), &entity) == first->end()) {
                return false;
            }
        }
        // Taking the entity's own height leaves only the distance on the ground.
        const Vec3 center{bullet->firstExplodePos.x, entity.PosCurrent().y, bullet->firstExplodePos.z};
        return GetCom(owner).IsInRange(center, entity.PosCurrent(), entity.HitRadius());
    });
}

} // namespace Orvan
