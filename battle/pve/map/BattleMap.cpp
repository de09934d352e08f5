/*
 * Holds the level's paths by id and the birth points, and derives new places from them.
 * AddAttackLine builds a path point by point; the queries fetch it with GetPath and hand on to
 * AttackLine, with a default result when it is missing. SplitAttackLine lays two lanes beside a
 * path as it stands, so all points of that path must have been added before.
 */
#include "battle/pve/map/BattleMap.h"

#include "battle/pve/BattleProxy.h"
#include "battle/shared/UtilBattle.h"
#include "core/log/Logger.h"

namespace Orvan {

namespace {

// The left-hand side of a direction, one unit long.
Vec3 SideOf(const Vec3& direction) {
    return Vec3::Cross(direction, Vec3::Up).Normalized();
}

// How far the left lane runs from the path at a point; the right one runs as far the other way.
Vec3 LaneOffset(const std::vector<Vec3>& path, std::size_t at) {
    // An end of the path has one section, whose side is enough. Two points are needed here, which
    // SplitAttackLine checks.
    if (at == 0) return SideOf((path[1] - path[0]).Normalized());
    const Vec3 in = path[at] - path[at - 1];
    if (at + 1 == path.size()) return SideOf(in.Normalized());
    const Vec3 out = path[at + 1] - path[at];
    const Vec3 direction = out.Normalized();
    constexpr float kSharpest = 170; // degrees: the lanes of a sharper corner would meet far beyond it
    const float angle = Vec3::Angle(out, in);
    // The shift along the outgoing section puts the corner where the lane's two sections meet: a
    // turn of 90 degrees gives tan 45 = 1. From (0, 0, 0) over (0, 0, 10) to (-10, 0, 10) the left
    // lane turns at (-1, 0, 9).
    const float shift = angle > kSharpest ? 0 : Tan(angle * 0.5f * 0.017453292f);
    const bool isLeftTurn = Vec3::Dot(SideOf(in), path[at + 1] - path[at - 1]) > 0;
    // On the inside of a turn the lane's next section starts further along, on the outside further
    // back, hence the sign. Negating the whole offset therefore fits the right lane too.
    return SideOf(direction) + direction * (isLeftTurn ? shift : -shift);
}

} // namespace

void BattleMap::AddAttackLine(int id, const Vec3& position) {
    std::shared_ptr<AttackLine>& line = mAttackPaths[id];
    if (!line) {
        line = std::make_shared<AttackLine>();
        line->Id = id;
    }
    line->AddPoint(position);
}

std::shared_ptr<AttackLine> BattleMap::GetPath(int key) const {
    if (const std::shared_ptr<AttackLine>* line = mAttackPaths.Find(key)) return *line;
    Logger::LogError(fmt::format("路径不存在{}  BrushInfo: {}", key, BattleProxy::Instance().BrushInfo));
    return nullptr;
}

Vec3 BattleMap::GetBirthPoint(int index) const {
    if (index >= 0 && index < static_cast<int>(BirthPoints.size())) {
        return BirthPoints[static_cast<std::size_t>(index)];
    }
    // The log counts from one: a request for index 3 is reported as 4.
    Logger::LogError(fmt::format("怪物出生点只有{}  但是尝试获取{}", BirthPoints.size(), index + 1));
    return {};
}

Vec3 BattleMap::GetPathEndPointPos(int pathIndex) const {
    const auto path = GetPath(pathIndex);
    return path ? path->GetPoint(path->Count() - 1) : Vec3{};
}

Vec3 BattleMap::GetPathPointPos(int pathIndex, int pointIndex) const {
    const auto path = GetPath(pathIndex);
    return path ? path->GetPoint(pointIndex) : Vec3{};
}

AttackData BattleMap::GetNearPoint(int pathIndex, const Vec3& position) const {
    const auto path = GetPath(pathIndex);
    return path ? path->GetNearLinePoint(position) : AttackData{};
}

AttackData BattleMap::GetClosestPoint(int pathIndex, const Vec3& position) const {
    const auto path = GetPath(pathIndex);
    return path ? path->GetClosestPoint(position) : AttackData{};
}

std::vector<Vec3> BattleMap::GetStartPointListByOffSet(float offset) const {
    std::vector<Vec3> points;
    for (const auto& [id, path] : mAttackPaths) {
        if (std::find(UnNomalLineIndex.begin(), UnNomalLineIndex.end(), id) != UnNomalLineIndex.end())
            continue;
        // AddAttackLine makes a path together with its first point, so front() has something to
        // return.
        const Vec3 start = path->Paths.front();
        // A path with a single point uses it again instead of reading past the end.
        const Vec3 next = path->Paths[path->Count() > 1 ? 1 : 0];
        // The offset is not limited to the section's length, and a negative one moves the place
        // back behind the start.
        points.push_back(start + (next - start).Normalized() * offset);
    }
    return points;
}

void BattleMap::SplitAttackLine(int pathId) {
    const auto path = GetPath(pathId);
    if (!path || path->Count() < 2) return;
    // A copy keeps the source points fixed while the lanes are added to the map.
    const std::vector<Vec3> points = path->Paths;
    for (const int lane : {1, 2}) {
        const int id = UtilBattle::GetSplitPathIndex(pathId, lane);
        for (std::size_t i = 0; i < points.size(); ++i)
            AddAttackLine(id, points[i] + LaneOffset(points, i) * (lane == 1 ? 1.0f : -1.0f));
        BattleProxy::Instance().Datas.comWallHP.AddLineByOldLineId(id, pathId);
    }
}

void BattleMap::Clear() {
    // A path that a caller still holds through its shared pointer lives on after this.
    mAttackPaths.Clear();
    BirthPoints.clear();
    UnNomalLineIndex.clear();
}

} // namespace Orvan
