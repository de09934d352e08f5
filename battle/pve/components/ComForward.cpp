/*
 * Keeps track of which path point a walker heads for and works out places at a given distance
 * along the path. The walking state is an index, a direction and an optional one-time position
 * that stands in for the next point. The distance queries are const: they start from the position
 * passed in and leave that state alone.
 */
#include "battle/pve/components/ComForward.h"

#include "battle/pve/BattleProxy.h"

namespace Orvan {

ORVAN_DEFINE(ComForward)

int ComForward::SectionEnd() const {
    // Between points 2 and 3 the index is 3 forwards and 2 backwards; both give 3.
    return std::max(mIsReverse ? NextAttackPathIndex + 1 : NextAttackPathIndex, 0);
}

void ComForward::SetNextPos(const Vec3& position) {
    mNextPos = position;
    mIsNextPos = true;
}

void ComForward::ContinueFrom(int sectionEnd) {
    // The reverse of SectionEnd: a section end of 3 is stored as 2 when walking backwards.
    NextAttackPathIndex = mIsReverse ? std::max(sectionEnd - 1, 0) : sectionEnd;
    mIsNextPos = false;
}

void ComForward::GoNextPoint() {
    // Reaching a one-time position only uses it up; the index already names the point after it.
    if (std::exchange(mIsNextPos, false)) return;
    if (!mIsReverse) {
        ++NextAttackPathIndex;
    } else if (NextAttackPathIndex > 0) {
        --NextAttackPathIndex;
    }
}

void ComForward::SetIsReverseForward(bool isReverse) {
    // Without this check, a repeated call would move the index again.
    if (isReverse == mIsReverse) return;
    mIsReverse = isReverse;
    // A pending position would make GoNextPoint use that up instead of moving the index.
    mIsNextPos = false;
    GoNextPoint();
    SetNextPos(GetPoint(NextAttackPathIndex));
}

void ComForward::MoveTo(const Vec3& pos, int line) {
    const auto path = BattleProxy::Instance().Map.GetPath(line);
    if (!path) return;
    AttackPaths = path;
    const AttackData near = path->GetNearLinePoint(pos);
    // This drops any pending position, so the new one has to be set afterwards.
    ContinueFrom(near.nextIndex);
    SetNextPos(near.end);
}

ComForwardData ComForward::GetData(float dis, const Vec3& curPos) const {
    if (dis > 0) return GetForwardData(dis, curPos);
    if (dis < 0) return GetReturnData(-dis, curPos);
    return {curPos, SectionEnd()};
}

ComForwardData ComForward::GetForwardData(float distance, const Vec3& curPos) const {
    Vec3 from = curPos;
    for (int i = SectionEnd(); AttackPaths && i < AttackPaths->Count(); ++i) {
        const Vec3 to = AttackPaths->Paths[static_cast<std::size_t>(i)];
        const float length = Vec3::Distance(from, to);
        // Strictly less, so a section of length 0 is skipped and never divides by zero. With 5 to
        // go and 3 to the next point, 2 are left for the section after it.
        if (distance < length) return {Vec3::Lerp(from, to, distance / length), i};
        distance -= length;
        from = to;
    }
    const int last = AttackPaths ? AttackPaths->Count() - 1 : 0;
    return {AttackPaths ? GetPoint(last) : curPos, last};
}

ComForwardData ComForward::GetReturnData(float distance, const Vec3& curPos) const {
    const int end = SectionEnd();
    if (!AttackPaths) return {curPos, end};
    Vec3 from = curPos;
    for (int next = std::clamp(end, 1, AttackPaths->Count()); next > 0; --next) {
        const Vec3 to = AttackPaths->Paths[static_cast<std::size_t>(next - 1)];
        const float length = Vec3::Distance(from, to);
        // With a section end of 3, 5 to go back and point 2 lying 2 away, 3 are left towards point
        // 1, and the following index is 2.
        if (distance < length) return {Vec3::Lerp(from, to, distance / length), std::min(next, end)};
        distance -= length;
        from = to;
    }
    return {GetPoint(0), 1};
}

} // namespace Orvan
