#include "battle/view/MainCamera.h"

namespace Orvan {

ORVAN_DEFINE(MainCamera, "Orvan.MainCamera")

void MainCamera::Init() {
    mRoot = SceneObject::Find("CamRoot");
    Camera = Camera::Main();
    if (!mRoot || !Camera) throw NullReference("the scene has no object CamRoot with a main camera");
    Comp = Camera->AddComponent<MainCamComp>();
    Comp->CameraAxes = CameraPlaneAxes::XZ_TOP_DOWN;
}

Orvan::Camera* MainCamera::FXCam() {
    if (!mFXCam) {
        const SceneObject* place = SceneObject::Find("CamRoot/2DCam/SeconCam");
        if (place) mFXCam = place->GetComponent<Orvan::Camera>();
    }
    return mFXCam.get();
}

} // namespace Orvan
