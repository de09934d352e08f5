#pragma once

#include "base/Math.h"

namespace Orvan {

// The ground as a board of cells: x runs along world x, y along world z. The map of a fight sets its size.
struct UtilGrid {
    static inline int D1 = 7; // the bit at which the row begins in a cell's index
    static inline float GridSizeX = 2, GridSizeY = 2;
    static inline int MaxCellX = 5, MaxCellY = 5;
    static inline int MapOffsetX = 25, MapOffsetY = 25; // the board begins at world -25, -25
    static inline int RoleSize = 2;

    static int GetIndex(int x, int y);
    static int GetIndex(Vec2 cell);

    static int WorldToCellX(float x);
    static int WorldToCellY(float y);
    static Vec2 WorldToCell(float wx, float wy);
    static Vec2 WorldToCell(Vec2 ground) { return WorldToCell(ground.x, ground.y); }
    static Vec2 WorldToCell(const Vec3& position) { return WorldToCell(position.x, position.z); }

    // The edge at the smaller coordinate; parts of cells are allowed.
    static float CellToWorldX(float c) { return GridSizeX * c - static_cast<float>(MapOffsetX); }
    static float CellToWorldY(float c) { return GridSizeY * c - static_cast<float>(MapOffsetY); }
    static Vec3 CellToWorld(float x, float y) { return {CellToWorldX(x), 0, CellToWorldY(y)}; }
    static Vec3 CellToWorld(Vec2 cell) { return CellToWorld(cell.x, cell.y); }
    static int WorldSizeToCell(int size);
};

} // namespace Orvan
