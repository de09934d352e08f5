#pragma once

#include <cfloat>
#include <span>

#include "base/Math.h"
#include "engine/Transform.h"

namespace Orvan {

// Vectors that the game names.
struct Vector2Ex {
    static constexpr Vec2 half{0.5f, 0.5f};
    static constexpr Vec2 Max{FLT_MAX, FLT_MAX};

    static bool IsAlmostZero(Vec2 v); // at most 0.01 on both axes
};

struct Vector3Ex {
    static constexpr Vec3 half{0.5f, 0.5f, 0.5f};
    static constexpr Vec3 max{FLT_MAX, FLT_MAX, FLT_MAX};
    static constexpr Vec3 farAway{50000, 50000, 50000}; // outside any scene
};

// Distances in space and on the ground.
class UtilMath {
public:
    static float Distance(const Transform& a, const Transform& b) {
        return Distance(a.Position(), b.Position());
    }

    static float Distance(const Vec3& a, const Vec3& b) { return Vec3::Distance(a, b); }
    static float DistanceLocal(const Vec3& a, const Vec3& b) { return Vec3::Distance(a, b); }
    static float DistanceGrid(const Vec3& a, const Vec3& b) { return Vec3::Distance(a, b); }
    static float PointDistanceIgnoreY(const Vec3& a, const Vec3& b); // on the ground
    // Centre of the box around the points; infinity for none.
    static Vec3 GetCenterForPoints(std::span<const Vec3> points);
};

// The same in the plane.
class UtilVector {
public:
    static float Distance(Vec2 a, Vec2 b) { return Vec2::Distance(a, b); }
};

// A segment on the ground.
struct Line {
    Vec2 p0, p1;

    // Not a number for a segment without length.
    static Vec2 ClosestPointOnSegment(Vec2 a, Vec2 b, Vec2 p);
    static float distanceFromPointToSegment(Vec2 a, Vec2 b, Vec2 p);
    // Touching counts; a segment without length meets no circle.
    static bool IsCircleIntersectLineSeg(float x, float y, float r, float x1, float y1, float x2, float y2);
};

// An area on the ground, given by its corners.
struct Polygon {
    // Whether the point lies inside. Of the points on an edge, those on a right edge do.
    static bool isBelong(std::span<const Vec2> points, Vec2 p);
};

} // namespace Orvan
