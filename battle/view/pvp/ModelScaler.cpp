/*
 * Scales a model up, holds it and scales it back, counted in frames. OnDoScale sets the lengths of
 * the three phases, and OnFrame runs the first whose length is above 0 and sets that to 0 when it
 * is done. While the fight is paused the counters stand still.
 */
#include "battle/view/pvp/ModelScaler.h"

#include "battle/pvp/PVPDatas.h"
#include "battle/shared/UtilBattle.h"

namespace Orvan {

ORVAN_DEFINE_AS(ModelScaler, "Orvan.Render.ModelScaler")

namespace {

float Lerp(float from, float to, int time, int length) {
    return from + (to - from) * Clamp01(static_cast<float>(time) / static_cast<float>(length));
}

} // namespace

void ModelScaler::OnDoScale(float minScale, float timeScaleMax, float timeScaleMin, float timeScaleDuration,
                            float scaleFactor) {
    mCurrentScale = minScale;
    ScaleFactor = scaleFactor;
    IsScaling = true;
    curScaleTime = 0;
    ScaleUpTime = timeScaleMax == 0 ? ConstPVP::SKILL_CAST_MODEL_SCALE_UP_TIME
                                    : UtilBattle::GetFrameByTime(timeScaleMax);
    ScaleDownTime = timeScaleMin == 0 ? ConstPVP::SKILL_CAST_MODEL_SCALE_DOWN_TIME
                                      : UtilBattle::GetFrameByTime(timeScaleMin);
    ScaleDuration = UtilBattle::GetFrameByTime(timeScaleDuration);
}

void ModelScaler::OnFrame() {
    if (!IsScaling || HeroFight().IsPauseNow()) return;
    const float peak = mCurrentScale * ScaleFactor;
    if (ScaleUpTime > 0) {
        // With a length of 10, a scale of 1 and a factor of 1.5, frame 5 gives 1.25 and frame 10
        // gives 1.5; frame 11 just ends the phase.
        if (++curScaleTime <= ScaleUpTime)
            return SetScale(Lerp(mCurrentScale, peak, curScaleTime, ScaleUpTime));
        curScaleTime = ScaleUpTime = 0;
    } else if (ScaleDuration > 0) {
        if (++curScaleTime > ScaleDuration) curScaleTime = ScaleDuration = 0;
    } else if (ScaleDownTime > 0) {
        if (++curScaleTime <= ScaleDownTime)
            return SetScale(Lerp(peak, mCurrentScale, curScaleTime, ScaleDownTime));
        ScaleDownTime = 0;
    } else {
        SetScale(mCurrentScale);
        IsScaling = false;
    }
}

} // namespace Orvan
