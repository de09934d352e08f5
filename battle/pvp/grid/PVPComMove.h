#pragma once

#include "base/PooledVector.h"
#include "battle/pvp/grid/PVPMap.h"
#include "battle/shared/BattleEntity.h"

namespace Orvan {

// Walks a hero over the grid: the cells it takes, and its way to a goal.
class PVPComMove : public ICom {
    ORVAN_TYPE(PVPComMove, ICom)

public:
    void Init(int id, PVPMap* map);
    void SetTargetId(int id) { mContext.TargetId = id; } // whose cells are open to the hero

    // Take the square around a cell or a place on the ground; `UpdatePos` gives up the old one before.
    void FillCurrentCell(int cx, int cy);
    void SetCellByWorld(float x, float z);
    void UpdatePos(float x, float z);
    void Clear(); // gives up the hero's square
    void Clear(int cx, int cy);
    bool IsCanMoveTo(float x, float z) const; // also to the one for whom the hero goes
    // Whether the place is nobody's, for a guest who comes to stand beside the hero. Where the guest stands
    // already counts as free only if the hero goes for it.
    bool IsFree(float x, float z, int guestId) const;

    // Looks for a way from the hero's cell. False without one; the hero then has no path.
    bool Search(int ex, int ey, int now);
    bool IsVaild() const;              // the next cell of the path is there and open
    PathCell GetNextPosByCell() const; // the last one at the end
    Vec3 GetNextPosByWorld() const;
    void FillNext(); // moves the hero's square on to the next cell
    const std::vector<PathCell>& GetPos() const { return mReturnPos; }

    // Battle frames since the last search.
    bool IsOverMoveTime(int now) const { return now - mSearchTime >= 30; }
    bool IsUpdateSearchNear(int now) const { return now - mSearchTime >= 60; }
    void ClearMoveCount() { mSearchTime = 99999999; } // false for both until the next search

    int CX = 0, CY = 0; // the hero's cell

private:
    // A search in vain, which needn't be made again as long as nothing has changed.
    struct Failure {
        PathCell start, end;
        int targetId;
        unsigned version;

        bool operator==(const Failure&) const = default;
    };

    PVPMap* mMap = nullptr;
    UserContext mContext;
    PooledVector<PathCell> mReturnPos;
    std::optional<Failure> mFailure;
    int mNextIndex = -1;
    int mSearchTime = 0;
};

} // namespace Orvan
