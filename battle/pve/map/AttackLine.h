#pragma once

#include <string>
#include <vector>

#include "base/Math.h"

namespace Orvan {

// A place on a path, and the index of the path point a walker heads for from there.
struct AttackData {
    Vec3 end;
    int nextIndex = 0;
};

// One path of the level: a polyline that monsters walk from its first point to its last. Distances are
// straight ones in space unless they say "on the ground".
class AttackLine {
public:
    std::vector<Vec3> Paths; // the points in walking order
    int Id = 0;

    void AddPoint(const Vec3& position) { Paths.push_back(position); }
    int Count() const { return static_cast<int>(Paths.size()); }

    // An index outside the path is logged and stands for the nearest end; a path without points has its
    // point at the origin.
    Vec3 GetPoint(int index) const;
    float GetDistance(const Vec3& position, int index) const;
    // From the position to the point, and on along all later sections.
    float GetDistanceToPathEnd(const Vec3& position, int index) const;
    float GetSectionDistance(int index) const; // of the section that ends at the point; 0 for the first
    float GetCurSctionDistance(const Vec3& position, int curIndex) const;

    // Both measure on the ground, prefer later places among equal ones and give the origin with index 0
    // when everything lies further than some 316 units away.
    AttackData GetNearLinePoint(const Vec3& position) const; // on any section, at height 0
    AttackData GetClosestPoint(const Vec3& position) const;  // among the points but the first

    std::string ToString() const;

private:
    Vec3 PointUpTo(int index) const; // the last point for an index behind it, without a log line

    mutable std::vector<float> mDistance; // section lengths, each from its first use on
};

} // namespace Orvan
