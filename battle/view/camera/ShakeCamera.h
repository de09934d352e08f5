#pragma once

#include "engine/scene/Camera.h"

namespace Orvan {

// Shakes the picture of the camera on its object for a while, each time that it is enabled.
class ShakeCamera : public Behaviour {
    ORVAN_TYPE(ShakeCamera, Behaviour)
    static void Describe(TypeInfo& type);

public:
    float shakeLevel = 3;
    float setShakeTime = 0.5f; // seconds
    float shakeFps = 45;       // changes a second

    void SetShakeParams(float shakeLevelPara, float shakeTimePara, float shakeFpsPara);

private:
    void OnObjectEnabled() override;
    void OnFrameUpdate() override;
    void OnObjectDisabled() override;

    bool isshakeCamera = false;
    float fps = 0, shakeTime = 0;
    float frameTime = 0; // since the last change
    Ref<Camera> selfCamera;
};

} // namespace Orvan
