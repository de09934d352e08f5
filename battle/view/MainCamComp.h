#pragma once

#include "core/SBehaviour.h"

namespace Orvan {

// The plane in which the camera moves.
enum class CameraPlaneAxes { XY_2D_SIDESCROLL, XZ_TOP_DOWN };

// Lets the fingers move the battle's camera.
class MainCamComp : public SBehaviour {
    ORVAN_TYPE(MainCamComp, SBehaviour)

public:
    CameraPlaneAxes CameraAxes = CameraPlaneAxes::XY_2D_SIDESCROLL;

protected:
    void InitMono() override {}
    void DestroyMono() override {}
};

} // namespace Orvan
