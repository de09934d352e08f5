#pragma once

#include "base/Curve.h"
#include "base/Math.h"
#include "battle/shared/BattleEntity.h"
#include "battle/types/Bullet.h"

namespace Orvan {

// A flight between two points, raised by a curve over the part of the way that is done.
class ComCurve : public ICom {
    ORVAN_TYPE(ComCurve, ICom)

public:
    int StartFrame = 0;
    int TotalFrame = 0;
    AnimationCurve Curve;
    Vec3 StartPos, EndPos;

    void CalcTotalTime(float a, float speed); // of a way of length `a`
    Vec3 PositionAt(int frame) const;
    float High() const; // the curve's highest key, 0 without keys
    float Distance() const { return Vec3::Distance(StartPos, EndPos); }
};

// A knock-back.
class ComKnock : public ComCurve {
    ORVAN_TYPE(ComKnock, ComCurve)

public:
    bool IsKnock = false; // one is running
    eKnockType CurKnockType = eKnockType::Back;
    float KnockDist = 0;
    int KnockCount = 0;
};

// Where a frightened monster runs.
class ComFear : public ICom {
    ORVAN_TYPE(ComFear, ICom)

public:
    Vec3 FearDir;           // on the ground
    int FearMoveFrames = 0; // left in that direction

    void InitFear(); // draws both
};

// Stands still for a while.
class ComDelayIdle : public ICom {
    ORVAN_TYPE(ComDelayIdle, ICom)

public:
    int AfterFrame = -1;

    bool IsStand(int now) const { return now < AfterFrame && AfterFrame > 0; }
};

// The hero whose company a PVP trigger asks for.
class ComNeedIdTarget : public ICom {
    ORVAN_TYPE(ComNeedIdTarget, ICom)

public:
    int needGeneralId = -1;
};

} // namespace Orvan
