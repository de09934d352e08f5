#pragma once

#include "base/SlotMap.h"
#include "base/TypeInfo.h"

namespace Orvan {

class AttributeEndPoint;

// Which wall each line leads to, and the hit points of all walls. A wall is the end point of its path.
class WallHp : public Shared {
    ORVAN_TYPE(WallHp, Shared)

public:
    SlotMap<int, int> LineToPath; // the path of the line's wall
    int MaxHP = 0;                // of all walls, when they were added

    void AddLife(int path, int life);
    void AddLine(int lineId, int pathId) { LineToPath.Set(lineId, pathId); }
    void AddLineByOldLineId(int lineId, int oldPathId); // to the wall that the other line leads to

    int GetPathByLine(int lineId) const;            // -1 for an unknown line, which is logged
    AttributeEndPoint* GetEndPoint(int path) const; // null when there is none
    int GetLifeByPath(int pathId) const;
    int GetHpByLine(int lineId) const; // 0 for an unknown line
    void SetHpByPath(int pathId, int hp);
    void SetHpByLine(int lineId, int hp);

    // Takes hit points off the line's wall and gives what is left; a protected wall keeps one.
    int DelHp(int lineId, int life);
    // What a wall keeps of `hp`: 1 instead of less when it is protected, which then shows.
    int CheckEndPointProtect(int lineId, int hp);

    int CurHP() const;       // of all walls
    float HPPercent() const; // 0 without walls
    bool IsEnd() const;      // whether a wall has fallen
    void Clear();
};

} // namespace Orvan
