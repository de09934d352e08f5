/*
 * Tests whether a target of a given thickness touches a circle, ring, rectangle or fan, mostly by
 * growing the shape by that thickness. The tests are static and work only on their arguments,
 * while SetRange stores the shape that the member IsInRange passes on to the static one.
 */
#include "battle/shared/components/ComTarget.h"

#include "core/util/Util.h"
#include "core/util/UtilMath.h"

namespace Orvan {

ORVAN_DEFINE(ComTarget)

void ComTarget::SetRange(eRangeType t, float w, float h) {
    RangeType = t;
    Width = w;
    Height = h;
}

bool ComTarget::IsInRange(const Vec3& curPos, const Vec3& targetPos, float Width, float Height,
                          eRangeType RangeType, float hitRaidus) {
    if (RangeType == eRangeType::Rect) {
        return Util::PointInRect(targetPos, curPos, Width + hitRaidus, Height + hitRaidus);
    }
    const float distance = UtilMath::PointDistanceIgnoreY(targetPos, curPos);
    if (RangeType == eRangeType::Circle) return distance < Width + hitRaidus;
    // Width is the outer radius and Height the inner one. With 5, 3 and a thickness of 0.5,
    // distances strictly between 2.5 and 5.5 count.
    return RangeType == eRangeType::Ring && distance < Width + hitRaidus && distance > Height - hitRaidus;
}

bool ComTarget::IsInFan(const Vec3& oriPos, const Vec3& forwardDir, const Vec3& targetPos, float radius,
                        float angle, float targetRadius) {
    const Vec3 toTarget{targetPos.x - oriPos.x, 0, targetPos.z - oriPos.z};
    if (toTarget.Length() > radius + targetRadius) return false;
    if (Vec3::Angle(forwardDir, toTarget) <= angle) return true;
    if (targetRadius <= 0) return false;
    // The target's centre lies outside the opening here, but its body may still reach over one of
    // the two straight edges.
    for (const float side : {-angle, angle}) {
        const Vec3 end = oriPos + Quaternion::Euler(0, side, 0) * forwardDir.Normalized() * radius;
        if (Line::IsCircleIntersectLineSeg(targetPos.x, targetPos.z, targetRadius, oriPos.x, oriPos.z, end.x,
                                           end.z)) {
            return true;
        }
    }
    return false;
}

bool ComTarget::RectCircleIntersect(std::span<const Vec2> rectPoints, Vec2 circleCenter, float circleRadius) {
    // A small circle deep inside touches no edge, so the outline tests below would miss it.
    if (Polygon::isBelong(rectPoints, circleCenter)) return true;
    for (std::size_t i = 0; i < rectPoints.size(); ++i) {
        // The modulo joins the last corner to the first and so closes the outline.
        const Vec2 corner = rectPoints[i], next = rectPoints[(i + 1) % rectPoints.size()];
        if (Vec2::Distance(corner, circleCenter) <= circleRadius ||
            Line::distanceFromPointToSegment(corner, next, circleCenter) < circleRadius) {
            return true;
        }
    }
    return false;
}

bool ComTarget::InInRect(const Matrix4& worldTolocalMatirx, const Vec3& targetWorldPos, float width,
                         float height, float hitRadius) {
    const Vec3 local = worldTolocalMatirx.TransformPoint(targetWorldPos);
    // With width 2, height 6 and hitRadius 0.5, x must lie within 2.5 to either side and z between
    // -0.5 and 6.5.
    return std::abs(local.x) < width + hitRadius && local.z > -hitRadius && local.z < height + hitRadius;
}

} // namespace Orvan
