#pragma once

#include "battle/view/MainCamComp.h"
#include "core/Singleton.h"
#include "engine/scene/Camera.h"

namespace Orvan {

// The battle's camera: the object "CamRoot" places it, the controller on it follows the fingers.
class MainCamera : public QSingleton<MainCamera> {
    ORVAN_TYPE(MainCamera, Object)

public:
    Ref<Orvan::Camera> Camera;
    Ref<MainCamComp> Comp;

    Orvan::Camera* FXCam(); // draws what stands on the effect layer; null while the scene has none

    void Init(); // throws `NullReference` when the scene has no such object or no main camera

private:
    Ref<SceneObject> mRoot;
    Ref<Orvan::Camera> mFXCam;
};

} // namespace Orvan
