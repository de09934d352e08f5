#pragma once

#include <string>
#include <vector>

#include "base/Math.h"
#include "battle/shared/BattleEntity.h"

namespace Orvan {

// A place where an NPC stumbles.
struct NpcFallDownPoint {
    Vec3 pos;
    std::string FallDownAnim, StandUpAnim; // clips
    float SpeedRatio = 1;                  // of its walk afterwards
    float AnimSpeedRatio = 1;
    int FallDownFrames = 0;
    int FallDownMoveFrames = 0; // of them, those in which it moves on
};

class ComFallDown : public ICom {
    ORVAN_TYPE(ComFallDown, ICom)

public:
    void AddFallDownPoint(NpcFallDownPoint point) { mFallDownPoints.push_back(std::move(point)); }
    void ClearFallDownList() { mFallDownPoints.clear(); }
    const std::vector<NpcFallDownPoint>& GetFallDownPoints() const { return mFallDownPoints; }

private:
    std::vector<NpcFallDownPoint> mFallDownPoints;
};

} // namespace Orvan
