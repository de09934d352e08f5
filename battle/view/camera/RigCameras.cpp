/*
 * Ties what MainCamera shows to the life of other objects: cameras are registered with it from
 * creation to destruction of their object, and its root is switched off while a hider is enabled.
 */
#include "battle/view/camera/RigCameras.h"

#include "battle/view/MainCamera.h"
#include "core/log/Logger.h"

namespace Orvan {

ORVAN_DEFINE(ComCameraGo)
ORVAN_DEFINE(MainCameraHider)
ORVAN_DEFINE(Bloom)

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

bool MainCameraHider::IsOutside() const {
    const SceneObject* root = MainCamera::Instance().GetRoot();
    // Below the root, the hider would be disabled together with it, and OnObjectDisabled would
    // then switch the root on again.
    return root && !GetTransform().IsBelow(root->GetTransform());
}

void MainCameraHider::OnObjectEnabled() {
    if (IsOutside()) return MainCamera::Instance().SetCamRootActive(false);
    Logger::LogError("a MainCameraHider needs a CamRoot, and stands outside of it: " + GetSceneObject().name);
}

void MainCameraHider::OnObjectDisabled() {
    if (IsOutside()) MainCamera::Instance().SetCamRootActive(true);
}

} // namespace Orvan
