/*
 * Keeps a hero's square on the shared map in step with its cell and leads it along the way that
 * the map's `Path` finds. `Init` has to come first, since without a map no cells are taken and no
 * search succeeds. After a successful `Search`, `IsVaild` tells whether the next cell can be
 * entered, and `FillNext` moves the square there and the index on.
 */
#include "battle/pvp/grid/PVPComMove.h"

#include "battle/shared/UtilBattle.h"
#include "battle/shared/UtilGrid.h"

namespace Orvan {

ORVAN_DEFINE(PVPComMove)

void PVPComMove::Init(int id, PVPMap* map) {
    mContext = {id, 0};
    mMap = map;
}

void PVPComMove::FillCurrentCell(int cx, int cy) {
    UtilBattle::LogDebug("[FillCurrentCell] cx ", cx, " cy ", cy);
    CX = cx;
    CY = cy;
    if (mMap) mMap->FillCell(cx, cy, UtilGrid::RoleSize, mContext);
}

void PVPComMove::SetCellByWorld(float x, float z) {
    UtilBattle::LogDebug("PVPActionMoveForward SetCellByWorld ");
    FillCurrentCell(UtilGrid::WorldToCellX(x), UtilGrid::WorldToCellY(z));
}

void PVPComMove::UpdatePos(float x, float z) {
    UtilBattle::LogDebug("PVPActionMoveForward UpdatePos ");
    const int cx = UtilGrid::WorldToCellX(x), cy = UtilGrid::WorldToCellY(z);
    // In the same cell nothing is freed, but the square is still filled again, which takes cells
    // around the hero that others have left since.
    if (cx != CX || cy != CY) Clear();
    FillCurrentCell(cx, cy);
}

void PVPComMove::Clear() {
    Clear(CX, CY);
}

void PVPComMove::Clear(int cx, int cy) {
    if (mMap) mMap->ClearCell(cx, cy, UtilGrid::RoleSize, mContext);
}

bool PVPComMove::IsCanMoveTo(float x, float z) const {
    return mMap && mMap->IsOpen(x, z, mContext);
}

bool PVPComMove::IsFree(float x, float z, int guestId) const {
    // The hero's own id is left out, so its own cells count as taken here, unlike in
    // `IsCanMoveTo`.
    return mMap && mMap->IsOpen(x, z, {0, guestId == mContext.TargetId ? guestId : 0});
}

bool PVPComMove::Search(int ex, int ey, int now) {
    // Noted before anything can fail, so the waiting times count from the last attempt and not
    // from the last success.
    mSearchTime = now;
    if (!mMap) return false;
    const Failure search{{CX, CY}, {ex, ey}, mContext.TargetId, mMap->Version()};
    // Same start, goal, target and map version give the same failure. The path is still empty from
    // that search.
    if (mFailure == search) return false;
    if (!mMap->Path.FindPath(*mMap, mContext, search.start, search.end, mReturnPos)) {
        mFailure = search;
        return false;
    }
    mFailure.reset();
    // Index 0 is normally the start. A path of the goal alone has no index 1, so `IsVaild` is
    // false at once, while `GetNextPosByCell` gives the goal.
    mNextIndex = 1;
    if (ConstPVP::LOGBattleDebug) {
        std::string cells;
        for (const PathCell cell : mReturnPos)
            cells += " (" + ToText(cell.x) + ", " + ToText(cell.y) + ")";
        UtilBattle::LogDebug("[PVPComMove] frame ", now, " pos ", ex, " ", ey, cells);
    }
    return true;
}

bool PVPComMove::IsVaild() const {
    if (mNextIndex <= 0 || mNextIndex >= static_cast<int>(mReturnPos.size())) return false;
    const PathCell cell = GetNextPosByCell();
    return mMap->IsWalkableAt(cell.x, cell.y, mContext);
}

PathCell PVPComMove::GetNextPosByCell() const {
    return At(mReturnPos, std::min(mNextIndex, static_cast<int>(mReturnPos.size()) - 1));
}

Vec3 PVPComMove::GetNextPosByWorld() const {
    const PathCell cell = GetNextPosByCell();
    return UtilGrid::CellToWorld(static_cast<float>(cell.x), static_cast<float>(cell.y));
}

void PVPComMove::FillNext() {
    UtilBattle::LogDebug("PVPActionMoveForward  FillNext ");
    const PathCell cell = GetNextPosByCell();
    // Must come before the fill, which overwrites `CX` and `CY`, the only record of the old
    // square.
    Clear();
    FillCurrentCell(cell.x, cell.y);
    ++mNextIndex;
}

} // namespace Orvan
