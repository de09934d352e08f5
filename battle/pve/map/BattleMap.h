#pragma once

#include <memory>

#include "base/SlotMap.h"
#include "battle/pve/map/AttackLine.h"

namespace Orvan {

// The level's paths, and the points where monsters may appear.
class BattleMap {
public:
    using PathMap = SlotMap<int, std::shared_ptr<AttackLine>>;

    virtual ~BattleMap() = default;

    int MapId = 0;
    std::vector<int> UnNomalLineIndex; // paths without a start point of their own
    std::vector<Vec3> BirthPoints;

    void AddAttackLine(int id, const Vec3& position); // appends a point; the first one makes the path
    void AddBirthPoint(float x, float y, float z) { BirthPoints.push_back({x, y, z}); }
    void AddUnNormalLine(int index) { UnNomalLineIndex.push_back(index); }

    const PathMap& Paths() const { return mAttackPaths; }
    // Null when there is no such path; that is logged.
    std::shared_ptr<AttackLine> GetPath(int key) const;
    Vec3 GetBirthPoint(int index) const; // the origin for a missing one, which is logged

    // These give the origin when there is no such path.
    Vec3 GetPathEndPointPos(int pathIndex) const;
    Vec3 GetPathPointPos(int pathIndex, int pointIndex) const;
    AttackData GetNearPoint(int pathIndex, const Vec3& position) const;
    AttackData GetClosestPoint(int pathIndex, const Vec3& position) const;

    // Where normal paths begin, moved so far along their first section.
    std::vector<Vec3> GetStartPointListByOffSet(float offset) const;

    // Makes two paths one unit to the left and right of this one, which lead to the same wall. Call it
    // once a path: the lanes' points are appended.
    void SplitAttackLine(int pathId);

    virtual void Clear(); // all but the map's id

private:
    PathMap mAttackPaths;
};

} // namespace Orvan
