/*
 * Holds the owner of each cell and serves both the movers and the path search with it.
 * `SetMapSize` has to succeed before any cell exists. Every change of owner goes through `Write`,
 * and each one raises the version, by which a mover knows that an earlier failed search may now
 * succeed.
 */
#include "battle/pvp/grid/PVPMap.h"

#include <algorithm>

#include "battle/shared/UtilGrid.h"
#include "core/log/Logger.h"

namespace Orvan {

void PVPMap::SetMapSize(int x, int y) {
    const int max = 1 << UtilGrid::D1; // a cell's index has room for so many
    if (x < 1 || y < 1 || x > max || y > max) {
        Logger::LogError("error map size " + std::to_string(x) + " " + std::to_string(y));
        return;
    }
    UtilGrid::MaxCellX = mColumns = x;
    UtilGrid::MaxCellY = mRows = y;
    items.assign(static_cast<std::size_t>(x * y), NullId);
    ++mVersion;
    HorizontalMinMax = {UtilGrid::CellToWorldX(0), UtilGrid::CellToWorldX(static_cast<float>(x))};
    VerticalMinMax = {UtilGrid::CellToWorldY(0), UtilGrid::CellToWorldY(static_cast<float>(y))};
}

void PVPMap::Clear() {
    std::fill(items.begin(), items.end(), NullId);
    ++mVersion;
}

bool PVPMap::IsWorldPosInMap(float x, float z) const {
    return x > HorizontalMinMax.x && x < HorizontalMinMax.y && z > VerticalMinMax.x && z < VerticalMinMax.y;
}

bool PVPMap::IsOpen(float x, float z, const UserContext& context) const {
    if (!IsWorldPosInMap(x, z)) return false;
    const int cx = UtilGrid::WorldToCellX(x), cy = UtilGrid::WorldToCellY(z);
    // Checked in cells as well, because `Index` of a cell outside would name another cell or none.
    return IsInside(cx, cy) && IsWalkableAt(cx, cy, context);
}

void PVPMap::Write(int x, int y, int size, const UserContext& context, int id) {
    const bool isSingle = size >= -1 && size <= 1;
    // Size 3 gives a half of 1 and a square of 3 by 3; size 4 gives 2 and a square of 5 by 5. At
    // the edge of the grid the square is cut off.
    const int half = isSingle ? 0 : size / 2;
    for (int column = std::max(x - half, 0); column <= std::min(x + half, mColumns - 1); ++column) {
        for (int row = std::max(y - half, 0); row <= std::min(y + half, mRows - 1); ++row) {
            int& item = items[Index(column, row)];
            const bool isOpen = isSingle || item == NullId || item == context.ID;
            // A cell that already has the id doesn't raise the version, so a hero who fills the
            // same square again doesn't set off new searches.
            if (!isOpen || item == id) continue;
            item = id;
            ++mVersion;
        }
    }
}

} // namespace Orvan
