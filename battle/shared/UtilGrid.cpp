/*
 * Turns ground positions into cells of the board and packs a cell into one integer, the row above
 * the column.
 */
#include "battle/shared/UtilGrid.h"

#include "base/Number.h"

namespace Orvan {

// With `D1` at 7, cell (3, 2) gives 3 | 256 = 259. x has to stay within 0 to 127, or its bits run
// into the row.
int UtilGrid::GetIndex(int x, int y) {
    return x | static_cast<int>(static_cast<unsigned>(y) << (D1 & 31));
}

int UtilGrid::GetIndex(Vec2 cell) {
    return GetIndex(TruncToInt(cell.x), TruncToInt(cell.y));
}

int UtilGrid::WorldToCellX(float x) {
    return FloorToInt((x + static_cast<float>(MapOffsetX)) / GridSizeX);
}

int UtilGrid::WorldToCellY(float y) {
    return FloorToInt((y + static_cast<float>(MapOffsetY)) / GridSizeY);
}

Vec2 UtilGrid::WorldToCell(float wx, float wy) {
    return {static_cast<float>(WorldToCellX(wx)), static_cast<float>(WorldToCellY(wy))};
}

int UtilGrid::WorldSizeToCell(int size) {
    return TruncToInt(static_cast<float>(size) / GridSizeX);
}

} // namespace Orvan
