#pragma once

#include <vector>

#include "base/Math.h"
#include "battle/pvp/grid/AStarPath.h"

namespace Orvan {

// The grid that heroes walk on: every cell belongs to one hero or to nobody. `UtilGrid` says where the cells
// lie in the world.
class PVPMap {
public:
    static constexpr int NullId = -1;

    // Sizes the grid and frees all cells. Sizes outside 1..128 are logged and change nothing.
    void SetMapSize(int x, int y);
    void Clear(); // frees all cells

    // Takes the square around the cell for the mover, or frees it. Cells of others stay as they are, except
    // for a square of one cell.
    void FillCell(int x, int y, int size, const UserContext& context) {
        Write(x, y, size, context, context.ID);
    }
    void ClearCell(int x, int y, int size, const UserContext& context) { Write(x, y, size, context, NullId); }

    int Get(int x, int y) const { return items[Index(x, y)]; } // of a cell inside

    // Of a cell inside.
    bool IsWalkableAt(int x, int y, const UserContext& context) const {
        const int id = Get(x, y);
        return id == NullId || id == context.TargetId || id == context.ID;
    }

    bool IsInside(int x, int y) const { return x >= 0 && x < mColumns && y >= 0 && y < mRows; }
    bool IsWorldPosInMap(float x, float z) const;                    // false on the border
    bool IsOpen(float x, float z, const UserContext& context) const; // of a place in the world

    unsigned Version() const { return mVersion; } // another one when any cell has changed hands
    int Columns() const { return mColumns; }
    int Rows() const { return mRows; }
    std::size_t Index(int x, int y) const { return static_cast<std::size_t>(x * mRows + y); }

    Vec2 HorizontalMinMax, VerticalMinMax; // of the area in the world
    AStarPath Path;                        // serves all movers

private:
    void Write(int x, int y, int size, const UserContext& context, int id);

    std::vector<int> items; // ids, column by column
    int mColumns = 0, mRows = 0;
    unsigned mVersion = 0;
};

} // namespace Orvan
