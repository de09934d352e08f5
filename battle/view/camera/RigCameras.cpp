#include "battle/view/camera/RigCameras.h"

#include "battle/view/MainCamera.h"

namespace Orvan {

ORVAN_DEFINE(ComCameraGo, "Orvan.ComCameraGo")
ORVAN_DEFINE(MainCameraHider, "Orvan.MainCameraHider")
ORVAN_DEFINE(Bloom, "Orvan.Bloom")

void ComCameraGo::OnObjectCreated() {
    for (Camera* camera : GetSceneObject().GetComponentsInChildren<Camera>(true)) {
        mCameras.emplace_back(camera);
        MainCamera::Instance().AddCameraGo(camera);
    }
}

void ComCameraGo::OnObjectDestroyed() {
    for (const Ref<Camera>& camera : mCameras)
        MainCamera::Instance().RemoveCameraGo(camera.Peek());
}

void MainCameraHider::OnObjectEnabled() {
    MainCamera::Instance().SetCamRootActive(false);
}

void MainCameraHider::OnObjectDisabled() {
    if (MainCamera::Instance().GetRoot()) MainCamera::Instance().SetCamRootActive(true);
}

} // namespace Orvan
