/*
 * Finds the battle's camera, frames scenes with it and shakes it. The work is split between two
 * transforms: the root carries the framing, its moves and the shakes, while the camera's own place
 * below it is panned by the MainCamComp that Init adds. CurConfigPos is the root's place of rest,
 * to which shakes return. Init must have succeeded before the methods that use the root, the
 * camera or the controller.
 */
#include "battle/view/MainCamera.h"

#include "ui/ViewMgr.h"
#include "ui/touch/TouchMgr.h"

namespace Orvan {

ORVAN_DEFINE(MainCamera)

namespace {

constexpr int kOrthographic = 1, kFixedView = 3; // types of framing

// Moves that still run would end elsewhere than the new framing.
void StopMoves(const Transform* root) {
    for (Tween* move : Tween::Find(root))
        move->Kill();
}

} // namespace

void MainCamera::Init() {
    _goCamRoot = SceneObject::Find("CamRoot");
    Camera = Camera::Main();
    if (!_goCamRoot || !Camera) throw NullReference("the scene has no object CamRoot with a main camera");
    TSCamera = &Camera->GetTransform();
    Comp = Camera->AddComponent<MainCamComp>();
    // Holds until SetCameraParams chooses the other plane.
    Comp->CameraAxes = CameraPlaneAxes::XZ_TOP_DOWN;
}

Orvan::Camera* MainCamera::FXCam() {
    // Searched for again on each call until it is found, then kept.
    if (!fxCam) {
        const SceneObject* place = SceneObject::Find("CamRoot/2DCam/SeconCam");
        if (place) fxCam = place->GetComponent<Orvan::Camera>();
    }
    return fxCam.get();
}

void MainCamera::MoveDelta(const Vec2& delta) {
    // Moves in world space over the ground: the second component of delta goes to z.
    TSCamera->SetPosition(TSCamera->Position() + Vec3{delta.x, 0, delta.y});
}

Vec3 MainCamera::GetEyesightPos(const Vec2& screenPos) const {
    const Ray ray = Camera->ScreenRay(screenPos);
    // Solves origin.y + t * direction.y = 0: from a height of 10 with a direction of -0.5, t is
    // 20.
    return ray.GetPoint(-ray.origin.y / ray.direction.y);
}

void MainCamera::SetTouch(bool enable) {
    Comp->SetEnabled(enable);
    TouchMgr::SetTouchEnabled(enable);
}

void MainCamera::ShakeCamera(float time, float x, float z, const AnimationCurve& curve) {
    // The old shake is stopped before the root is put back, or it would go on moving it. Starting
    // from a displaced root would let successive shakes add up.
    if (mHasShaken) {
        if (_tweenShake) _tweenShake->Kill();
        RevertPos();
    }
    Transform* root = GetCamRoot();
    _tweenShake = Tween::Create(root, time, [=]() -> Tween::Setter {
        const Vec3 from = root->LocalPosition();
        // With x = 0.5 and a part of 0.4 the root stands 0.2 beside its start. The way back is a
        // jump, made by RevertPos on completion.
        return [=](float part) { root->SetLocalPosition(from + Vec3{x, 0, z} * part); };
    });
    if (curve.Length() > 0) {
        _tweenShake->ease = Ease::Curve;
        _tweenShake->curve = curve;
    }
    _tweenShake->onComplete += [this] { RevertPos(); };
    mHasShaken = true;
}

void MainCamera::RevertPos() {
    GetCamRoot()->SetLocalPosition(CurConfigPos);
}

void MainCamera::SetCameraParams(float posX, float posY, float posZ, float rotationX, float rotationY,
                                 float rotationZ, int type, float fov, float left, float right, float top,
                                 float bottom, float min, float max) {
    StopMoves(GetCamRoot());
    Comp->CameraAxes = CameraPlaneAxes::XY_2D_SIDESCROLL;
    Comp->CamZoomMin = min;
    Comp->SetBoundary(left, right, top, bottom, max);
    // Set before the controller is enabled again, since ComputeCamBoundaries does nothing in a
    // fixed view.
    UseFixedView = type == kFixedView;
    CurConfigPos = {posX, posY, posZ};
    RevertPos();
    GetCamRoot()->SetLocalEuler({rotationX, rotationY, rotationZ});
    // Takes away the panning of the previous scene, which lies in the camera's place below the
    // root.
    TSCamera->SetLocalPosition(Vec3::Zero);
    Comp->SetEnabled(false); // it takes up its settings when it is enabled
    Comp->SetEnabled(true);
    // Comes after enabling, which may have swapped the zoom limits, as it reads CamZoomMax.
    ShowProjection(type, fov);
    ViewMgr::Instance().Update3dUI(*Camera);
}

// Only the root's place and rotation glide; projection and zoom change at once. Boundary and zoom
// limits stay as they were, so type 1 takes its size from the present CamZoomMax.
void MainCamera::TweenCameraParams(float posX, float posY, float posZ, float rotationX, float rotationY,
                                   float rotationZ, int type, float fov, float time) {
    UseFixedView = type == kFixedView;
    Comp->StopMoving();
    TSCamera->SetLocalPosition(Vec3::Zero);
    Transform* root = GetCamRoot();
    StopMoves(root);
    Tween::To(
        root, time, Vec3{posX, posY, posZ}, [root] { return root->LocalPosition(); },
        [root](const Vec3& to) { root->SetLocalPosition(to); });
    const Quaternion end = Quaternion::Euler(rotationX, rotationY, rotationZ);
    Tween::Create(root, time, [=]() -> Tween::Setter {
        // Read when the move begins. Slerp turns along one arc, where three separate angles could
        // swing about.
        const Quaternion from = root->LocalRotation();
        return [=](float part) { root->SetLocalRotation(Quaternion::Slerp(from, end, part)); };
    });
    ShowProjection(type, fov);
}

void MainCamera::ShowProjection(int type, float fov) {
    const bool isOrthographic = type == kOrthographic;
    // Must precede SetCamZoom, which writes the size or the field of view according to the
    // projection. Type 1 ignores fov.
    Comp->SetOrthographic(isOrthographic);
    Comp->SetCamZoom(isOrthographic ? Comp->CamZoomMax : fov);
}

bool MainCamera::SetOtherCameraEnable(bool enable) {
    // Empty references go first, as the loop calls each entry and the answer should count only
    // cameras that still exist.
    std::erase_if(mOtherCameraList, [](const auto& camera) { return !camera; });
    for (const Ref<Orvan::Camera>& camera : mOtherCameraList)
        camera->SetEnabled(enable);
    return !mOtherCameraList.empty();
}

} // namespace Orvan
