/*
 * Moves a background fill towards the slider's value over about a second, reading the slider each
 * frame.
 */
#include "battle/hud/bars/HpBgAnim.h"

#include "engine/EngineTime.h"

namespace Orvan {

ORVAN_DEFINE(HpBgAnim)

void HpBgAnim::Describe(TypeInfo& type) {
    type.Field("TargetSlider", &HpBgAnim::TargetSlider).Field("BgImage", &HpBgAnim::BgImage);
}

void HpBgAnim::OnFrameUpdate() {
    if (!TargetSlider || !BgImage) return;
    const float value = TargetSlider->GetValue();
    const double now = EngineTime::RealTime();
    if (value != TargetValue) {
        // A change midway starts from the fill reached so far: 1 towards 0.6 stands at 0.8 after
        // half a second.
        StartValue = CurValue;
        TargetValue = value;
        TweenStartTime = now;
    }
    CurValue = Lerp(StartValue, TargetValue, static_cast<float>(now - TweenStartTime));
    BgImage->SetFillAmount(CurValue);
}

} // namespace Orvan
