/*
 * Keeps only the map from lines to paths and the sum of hit points handed out; the current hit
 * points live in the end points, which are looked up through BattleProxy on each call. The methods
 * that take a line translate it to a path and go on with those that take a path. Damage runs
 * through DelHp, which reads, subtracts, lets the wall correct the result and writes it back.
 */
#include "battle/pve/map/WallHp.h"

#include "base/Number.h"
#include "battle/pve/BattleProxy.h"
#include "battle/pve/entities/AttributeEndPoint.h"
#include "core/log/Logger.h"

namespace Orvan {

ORVAN_DEFINE(WallHp)

namespace {

EndPointsMgr& EndPoints() {
    return BattleProxy::Instance().Datas.EndPointsMgr;
}

int HpOf(AttributeEndPoint& wall) {
    return TruncToInt(static_cast<double>(wall.Hp()));
}

} // namespace

// The end point must exist by now: for an unknown path no hit points are set, while MaxHP still
// grows.
void WallHp::AddLife(int path, int life) {
    SetHpByPath(path, life);
    MaxHP += life;
}

// The second argument is looked up as a line, not as a path. If that line is unknown, the new one
// is stored with path -1.
void WallHp::AddLineByOldLineId(int lineId, int oldPathId) {
    AddLine(lineId, GetPathByLine(oldPathId));
}

int WallHp::GetPathByLine(int lineId) const {
    if (const int* path = LineToPath.Find(lineId)) return *path;
    Logger::LogError(fmt::format("没有lineID {}", lineId));
    return -1;
}

AttributeEndPoint* WallHp::GetEndPoint(int path) const {
    return EndPoints().Find(path);
}

int WallHp::GetLifeByPath(int pathId) const {
    AttributeEndPoint* wall = GetEndPoint(pathId);
    return wall ? HpOf(*wall) : 0;
}

int WallHp::GetHpByLine(int lineId) const {
    const int* path = LineToPath.Find(lineId);
    return path ? GetLifeByPath(*path) : 0;
}

void WallHp::SetHpByPath(int pathId, int hp) {
    if (AttributeEndPoint* wall = GetEndPoint(pathId)) wall->SetHp(hp);
}

void WallHp::SetHpByLine(int lineId, int hp) {
    if (const int* path = LineToPath.Find(lineId)) SetHpByPath(*path, hp);
}

// With 5 hit points left and 8 to take, the check gets -3; unless the wall raises that, the result
// is held at 0.
int WallHp::DelHp(int lineId, int life) {
    const int before = GetHpByLine(lineId);
    const int hp = std::max(CheckEndPointProtect(lineId, before - life), 0);
    SetHpByLine(lineId, hp);
    return hp;
}

// The wall is asked only at 1 or less, so that a hit which leaves more doesn't set off its
// protection.
int WallHp::CheckEndPointProtect(int lineId, int hp) {
    AttributeEndPoint* wall = hp > 1 ? nullptr : GetEndPoint(GetPathByLine(lineId));
    return wall ? static_cast<int>(wall->GetFixedHP(hp)) : hp;
}

int WallHp::CurHP() const {
    int sum = 0;
    for (const auto& [path, wall] : EndPoints().GetPathToEndPoints())
        sum += HpOf(*wall);
    return sum;
}

// MaxHP is 0 until a wall is added, and dividing by it must be avoided.
float WallHp::HPPercent() const {
    return MaxHP == 0 ? 0 : static_cast<float>(CurHP()) / static_cast<float>(MaxHP);
}

bool WallHp::IsEnd() const {
    for (const auto& [path, wall] : EndPoints().GetPathToEndPoints())
        if (wall->Hp() <= 0) return true;
    return false;
}

// The end points keep their hit points, since they belong to EndPointsMgr.
void WallHp::Clear() {
    MaxHP = 0;
    LineToPath.Clear();
}

} // namespace Orvan
