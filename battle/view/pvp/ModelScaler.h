#pragma once

#include "core/SBehaviour.h"

namespace Orvan {

// Lets a hero's model grow for a moment and shrink again, while its active skill is shown.
class ModelScaler : public SBehaviourForUpdate {
    ORVAN_TYPE(ModelScaler, SBehaviourForUpdate)

public:
    // Times are seconds; growing and shrinking take half a second when they are 0.
    void OnDoScale(float minScale, float timeScaleMax, float timeScaleMin, float timeScaleDuration,
                   float scaleFactor);
    bool IsAtWork() const { return IsScaling; }

protected:
    void OnFrame() override;

private:
    void SetScale(float scale) { GetTransform().SetLocalScale({scale, scale, scale}); }

    int ScaleUpTime = 0, ScaleDownTime = 0, ScaleDuration = 0; // frames; 0 once the phase is over
    int curScaleTime = 0;                                      // of the running phase
    bool IsScaling = false;
    float mCurrentScale = 1, ScaleFactor = 1;
};

} // namespace Orvan
