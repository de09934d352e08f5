/*
 * Answers where a position lies along a polyline path and how far it is from there to the end.
 * Indexes are clamped in PointUpTo, on which the other queries rest. Of the two searches,
 * GetNearLinePoint can return a place in the middle of a section, GetClosestPoint returns one of
 * the path's points.
 */
#include "battle/pve/map/AttackLine.h"

#include "base/Number.h"
#include "core/log/Logger.h"
#include "core/log/UtilLog.h"

namespace Orvan {

namespace {

constexpr float kFarthest = 99999; // squared

// The place on the segment that is nearest on the ground, at height 0.
Vec3 Project(const Vec3& from, const Vec3& to, const Vec3& position) {
    const Vec2 a{from.x, from.z}, step{to.x - from.x, to.z - from.z};
    const float length = step.LengthSquared();
    // A section of length 0 would divide by zero, so its start is taken. From (0, 0, 0) to (10, 0,
    // 0), the position (4, 3, 2) gives t = 0.4 and the place (4, 0, 0).
    const float t = length > 0 ? Clamp01(Vec2::Dot(Vec2{position.x, position.z} - a, step) / length) : 0;
    const Vec2 place = a + step * t;
    return {place.x, 0, place.y};
}

} // namespace

Vec3 AttackLine::PointUpTo(int index) const {
    // std::clamp needs a low bound that is not above the high one, which Count() - 1 would break
    // on an empty path.
    if (Paths.empty()) return {};
    return Paths[static_cast<std::size_t>(std::clamp(index, 0, Count() - 1))];
}

Vec3 AttackLine::GetPoint(int index) const {
    if (index < 0) {
        Logger::LogError(fmt::format("index 小于0 {}", index));
    } else if (index >= Count()) {
        UtilLog::LogInfo(fmt::format("获取越界索引， 自动修正 {}", index));
    }
    return PointUpTo(index);
}

float AttackLine::GetDistance(const Vec3& position, int index) const {
    return Vec3::Distance(position, PointUpTo(index));
}

float AttackLine::GetDistanceToPathEnd(const Vec3& position, int index) const {
    float distance = GetDistance(position, index);
    // Points at x = 0, 10 and 20, a position at x = 4 and index 1 give 6 + 10 = 16.
    for (int i = std::max(index, 0) + 1; i < Count(); ++i)
        distance += GetSectionDistance(i);
    return distance;
}

float AttackLine::GetSectionDistance(int index) const {
    if (index <= 0 || index >= Count()) return 0;
    // Growing keeps the known lengths and adds zeros, which mean not measured yet. Points may be
    // appended later, but moving a measured one leaves its old length here.
    mDistance.resize(Paths.size());
    float& length = mDistance[static_cast<std::size_t>(index)];
    if (length == 0) length = Vec3::Distance(PointUpTo(index - 1), PointUpTo(index));
    return length;
}

float AttackLine::GetCurSctionDistance(const Vec3& position, int curIndex) const {
    return Vec3::Distance(PointUpTo(curIndex), position);
}

AttackData AttackLine::GetNearLinePoint(const Vec3& position) const {
    AttackData best;
    float least = kFarthest;
    for (int i = 1; i < Count(); ++i) {
        const Vec3 place = Project(PointUpTo(i - 1), PointUpTo(i), position);
        const float distance = (place - position).LengthSquared();
        // At a corner two sections give the same place; the later one wins, so the walker heads
        // past the corner and not back to it.
        if (distance > least) continue;
        least = distance;
        best = {place, i};
    }
    return best;
}

AttackData AttackLine::GetClosestPoint(const Vec3& position) const {
    AttackData best;
    float least = kFarthest;
    for (int i = 1; i < Count(); ++i) {
        const Vec3 point = PointUpTo(i);
        // Height plays no part in the choice, yet the returned point keeps its own.
        const float distance = Vec2{point.x - position.x, point.z - position.z}.LengthSquared();
        if (distance > least) continue;
        least = distance;
        best = {point, i};
    }
    return best;
}

std::string AttackLine::ToString() const {
    std::string text;
    for (int i = 0; i < Count(); ++i) {
        const Vec3 point = PointUpTo(i);
        text += fmt::format("[{} : {}_{}_{}] ", i, ToText(point.x), ToText(point.y), ToText(point.z));
    }
    return text;
}

} // namespace Orvan
