/*
 * Works out flights along a curve and the random way of a frightened entity. CalcTotalTime has to
 * run before PositionAt, which divides by its result.
 */
#include "battle/shared/components/ComMotion.h"

#include "base/Random.h"
#include "battle/shared/UtilBattle.h"

namespace Orvan {

ORVAN_DEFINE(ComCurve)
ORVAN_DEFINE(ComKnock)
ORVAN_DEFINE(ComFear)
ORVAN_DEFINE(ComDelayIdle)
ORVAN_DEFINE(ComNeedIdTarget)

float ComCurve::High() const {
    float high = Curve.Length() > 0 ? Curve.Keys().front().value : 0;
    for (const Keyframe& key : Curve.Keys())
        high = std::max(high, key.value);
    return high;
}

void ComCurve::CalcTotalTime(float a, float speed) {
    const float length = Curve.Length() == 0 ? a : UtilBattle::GetEllipseC(a, High());
    // A length of 10 at speed 0.5 takes 20 frames. Without speed it is 0, and PositionAt then
    // answers with the end point at once.
    TotalFrame = speed > 0 ? TruncToInt(length / speed) : 0;
}

Vec3 ComCurve::PositionAt(int frame) const {
    if (TotalFrame == 0) return EndPos;
    // Started at frame 100 with 20 in all, frame 105 gives 0.25: a quarter of the way, raised by
    // the curve's value there.
    const float t = static_cast<float>(frame - StartFrame) / static_cast<float>(TotalFrame);
    return Vec3::Lerp(StartPos, EndPos, t) + Vec3::Up * Curve.Evaluate(t);
}

void ComFear::InitFear() {
    Random& random = Random::Global();
    const Vec3 direction = random.OnUnitSphere();
    // The height is dropped before normalizing, so the direction keeps length 1 on the ground.
    FearDir = Vec3{direction.x, 0, direction.z}.Normalized();
    FearMoveFrames = random.Range(5, 10);
}

} // namespace Orvan
