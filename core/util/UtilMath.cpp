/*
 * Stateless geometry on plain coordinates: distances, the centre of a bounding box, the nearest
 * point of a segment, and whether a circle meets a segment or a point lies in a polygon.
 */
#include "core/util/UtilMath.h"

#include <algorithm>
#include <cmath>

namespace Orvan {

bool Vector2Ex::IsAlmostZero(Vec2 v) {
    return std::abs(v.x) <= 0.01f && std::abs(v.y) <= 0.01f;
}

float UtilMath::PointDistanceIgnoreY(const Vec3& a, const Vec3& b) {
    return Vec2::Distance({a.x, a.z}, {b.x, b.z});
}

Vec3 UtilMath::GetCenterForPoints(std::span<const Vec3> points) {
    Vec3 min = Vector3Ex::max;
    Vec3 max = -Vector3Ex::max;
    for (const Vec3& point : points) {
        min = {std::min(min.x, point.x), std::min(min.y, point.y), std::min(min.z, point.z)};
        max = {std::max(max.x, point.x), std::max(max.y, point.y), std::max(max.z, point.z)};
    }
    // Points at 2 and 6 on an axis give 6 + (2 - 6) * 0.5 = 4. Without points the difference
    // overflows, hence the infinity.
    return max + (min - max) * 0.5f;
}

Vec2 Line::ClosestPointOnSegment(Vec2 a, Vec2 b, Vec2 p) {
    const Vec2 d = b - a;
    return a + d * Clamp01(Vec2::Dot(p - a, d) / Vec2::Dot(d, d));
}

float Line::distanceFromPointToSegment(Vec2 a, Vec2 b, Vec2 p) {
    return Vec2::Distance(p, ClosestPointOnSegment(a, b, p));
}

bool Line::IsCircleIntersectLineSeg(float x, float y, float r, float x1, float y1, float x2, float y2) {
    const Vec2 start{x1, y1}, end{x2, y2}, center{x, y};
    const float length = Vec2::Distance(start, end);
    const Vec2 direction = (end - start) / length;
    const float along = Vec2::Dot(center - start, direction);
    // For a segment without length `along` is not a number, so both tests fail, and so does the
    // comparison below.
    const Vec2 closest = along <= 0 ? start : along >= length ? end : start + direction * along;
    return (center - closest).LengthSquared() <= r * r;
}

bool Polygon::isBelong(std::span<const Vec2> points, Vec2 p) {
    bool inside = false;
    for (std::size_t k = 0; k < points.size(); ++k) {
        const Vec2 a = points[k];
        const Vec2 b = points[k == 0 ? points.size() - 1 : k - 1];
        // An edge owns its lower end but not its upper one, so a corner between two rising edges
        // counts once. Level edges never cross, which keeps the divisor below from being zero.
        const bool crosses = (a.y <= p.y && p.y < b.y) || (b.y <= p.y && p.y < a.y);
        if (crosses && p.x > (b.x - a.x) * (p.y - a.y) / (b.y - a.y) + a.x) inside = !inside;
    }
    return inside;
}

} // namespace Orvan
