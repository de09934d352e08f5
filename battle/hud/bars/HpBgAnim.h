#pragma once

#include "core/SBehaviour.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"

namespace Orvan {

// On the templates of bars: an image behind the bar that follows its value slowly, so that a loss is seen.
class HpBgAnim : public SBehaviour {
    ORVAN_TYPE(HpBgAnim, SBehaviour)
    static void Describe(TypeInfo& type);

public:
    Ref<Slider> TargetSlider;
    Ref<Image> BgImage;

    void SetCurValue(float value) { CurValue = StartValue = TargetValue = value; }

protected:
    void OnFrameUpdate() override;

private:
    float CurValue = 0, StartValue = 0, TargetValue = 0;
    double TweenStartTime = 0;
};

} // namespace Orvan
