#pragma once

#include "battle/pve/entities/AttributeTower.h"
#include "core/SBehaviour.h"

namespace Orvan {

// The energy of a killed monster: rises on a part of a circle, flies to the tower and is added there.
class EnergyBallFx : public SBehaviour {
    ORVAN_TYPE(EnergyBallFx, SBehaviour)

public:
    Ref<AttributeTower> targetTower;
    int EnergyCount = 0;
    Vec3 targetPos, circleInitPos;

    void ResetFx(); // begins the flight
    void EndFx();   // arrives: back to the pool

protected:
    void InitMono() override;

private:
    void OnFrameUpdate() override;
    void MoveOnCircle();
    void MoveToTarget();

    // Lengths are units a rendered frame.
    static constexpr float speed = 1.3f, addSpeed = 0.1f, angelLerpSpeed = 0.08f;
    float curSpeed = 0;
    float distance = 0; // along the circle
    float radius = 5;
    float MaxCircleAngle = 0; // radians
    bool MovingCircle = true;
    Vec3 direction{-1, 0, 0}; // of the circle, level
    Vec3 curDir;              // in which it left the circle
    float angelLerp = 0;      // how far it has turned to the target
};

} // namespace Orvan
