/*
 * Brings scene points to the UI in two steps: the battle's camera turns them into screen points,
 * and the UI camera turns those into places in the UI's world or in a rectangle. The UI camera
 * comes from ViewMgr and is kept after the first success.
 */
#include "ui/UICamera.h"

#include "engine/ui/UiSpace.h"
#include "ui/ViewMgr.h"

namespace Orvan {

ORVAN_DEFINE(UICamera)

namespace {

// The battle's camera, when none is given.
const Camera& SceneCamera(const Camera* camera) {
    const Camera* found = camera ? camera : Camera::Main();
    if (!found) throw NullReference("the scene has no main camera");
    return *found;
}

} // namespace

Camera* UICamera::UIMainCamera() {
    // While there is no camera yet, each call asks again, so a call that comes too early does no
    // lasting harm.
    if (!_uiMainCamera) _uiMainCamera = ViewMgr::Instance().GetCam2D();
    return _uiMainCamera.get();
}

Vec2 UICamera::FromScenePoint(const Vec3& scene, const Camera* camera) {
    // The depth from the first conversion goes into the second one, and is dropped only from the
    // result.
    return FromScreenPoint(SceneCamera(camera).WorldToScreen(scene)).ToVec2();
}

Vec3 UICamera::FromScreenPoint(const Vec3& screen) {
    return Ref(UIMainCamera())->ScreenToWorld(screen);
}

Vec3 UICamera::WorldToScreenPoint(const Vec3& world) {
    return Ref(UIMainCamera())->WorldToScreen(world);
}

Vec3 UICamera::GetRectPos(const Vec3& scene) {
    Vec3 world;
    UiSpace::ToWorld(ViewMgr::Instance().GetCanvasRect(ROOT_POPUP),
                     SceneCamera(nullptr).WorldToScreen(scene).ToVec2(), UIMainCamera(), world);
    return world;
}

Vec2 UICamera::GetRectLocalPos(const Vec3& scene) {
    return GetRectLocalPos(ViewMgr::Instance().GetCanvasRect(ROOT_POPUP),
                           SceneCamera(nullptr).WorldToScreen(scene))
        .ToVec2();
}

Vec3 UICamera::GetRectLocalPos(const Transform& rect, const Vec3& screen) {
    Vec2 local;
    UiSpace::ToLocal(rect, screen.ToVec2(), UIMainCamera(), local);
    return local.ToVec3();
}

void UICamera::Shake2DCamera(float level, float time, float fps) {
    Camera* camera = ViewMgr::Instance().GetCam2D();
    // Without a UI camera or an installed ShakeCamera, nothing happens.
    if (camera && ShakeCamera) ShakeCamera(camera->GetSceneObject(), level, time, fps);
}

} // namespace Orvan
