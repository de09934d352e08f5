/*
 * Flies an energy ball in two stages, an arc and then a turn towards the target, and pays its
 * energy out on arrival. ResetFx starts the flight but leaves the tower, the amount and both
 * places to its caller. Speed grows with each frame, not with time.
 */
#include "battle/view/effects/EnergyBallFx.h"

#include "base/Random.h"
#include "core/util/ConstLayer.h"
#include "core/util/UtilGameObject.h"
#include "io/assets/ModelPoolMgr.h"

namespace Orvan {

ORVAN_DEFINE(EnergyBallFx)

void EnergyBallFx::InitMono() {
    UtilGameObject::SetLayer(&GetSceneObject(), ConstLayer::FxLayer, true);
}

void EnergyBallFx::ResetFx() {
    Random& random = Random::Presentation();
    if (random.Value() > 0.5f) { // else the last circle again
        direction = random.OnUnitSphere();
        direction.y = 0;
        // A direction straight up or down has no level part left and could not be normalized.
        direction = direction == Vec3() ? Vec3::Right : direction.Normalized();
        radius = static_cast<float>(random.Range(3, 7));
        MaxCircleAngle = random.Range(0.2f, 2.0f) * Pi;
        distance = 0;
        angelLerp = 0;
    }
    MovingCircle = true;
    curSpeed = speed;
}

void EnergyBallFx::OnFrameUpdate() {
    curSpeed += addSpeed;
    MovingCircle ? MoveOnCircle() : MoveToTarget();
}

void EnergyBallFx::MoveOnCircle() {
    distance += curSpeed;
    // Way divided by radius is the angle in radians: 6 along a radius of 5 is 1.2. The cap below
    // makes the arc end exactly at MaxCircleAngle.
    MovingCircle = distance / radius <= MaxCircleAngle;
    const float angle = std::min(distance / radius, MaxCircleAngle);
    // The centre lies one radius above the start: angle 0 is the start, half of Pi is one radius
    // out and one up.
    const Vec3 place = circleInitPos + direction * (radius * std::sin(angle)) +
                       Vec3::Up * (radius - radius * std::cos(angle));
    curDir = (place - GetTransform().Position()).Normalized();
    GetTransform().SetPosition(place);
}

void EnergyBallFx::MoveToTarget() {
    const Vec3 place = GetTransform().Position();
    if (Vec3::Distance(place, targetPos) <= curSpeed) return EndFx();
    // Passes 1 in the 13th step, when the ball heads straight for the target.
    angelLerp += angelLerpSpeed;
    const Vec3 way = Vec3::Lerp(curDir, (targetPos - place).Normalized(), angelLerp);
    GetTransform().SetPosition(place + way.Normalized() * curSpeed);
}

void EnergyBallFx::EndFx() {
    // If the tower is gone by now, the energy is lost.
    if (targetTower && !targetTower->IsDeleteFun()) targetTower->AddEnergy(EnergyCount);
    targetTower = nullptr;
    ModelPoolMgr::Instance().UnLoad(&GetSceneObject());
}

} // namespace Orvan
