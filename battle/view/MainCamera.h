#pragma once

#include "base/Curve.h"
#include "battle/view/MainCamComp.h"
#include "core/Singleton.h"
#include "engine/scene/Camera.h"
#include "engine/scene/Tween.h"

namespace Orvan {

// The battle's camera: the object "CamRoot" places it, the controller on it follows the fingers.
class MainCamera : public QSingleton<MainCamera> {
    ORVAN_TYPE(MainCamera, Object)

public:
    Ref<Orvan::Camera> Camera;
    Ref<Transform> TSCamera; // the main camera's place
    Ref<MainCamComp> Comp;
    bool UseFixedView = false; // fingers don't move the camera
    Vec3 CurConfigPos;         // of the root; shakes end here

    Orvan::Camera* FXCam(); // draws what stands on the effect layer; null while the scene has none

    void Init(); // throws `NullReference` when the scene has no such object or no main camera

    SceneObject* GetRoot() const { return _goCamRoot.get(); }
    Transform* GetCamRoot() const { return &_goCamRoot->GetTransform(); }
    void SetCamRootActive(bool isActive) { _goCamRoot->SetActive(isActive); }
    void MoveToPos(const Vec3& pos) { TSCamera->SetPosition(pos); }
    void MoveDelta(const Vec2& delta);

    Vec3 GetEyesightPos(const Vec2& screenPos) const; // on the ground; not finite for a level view
    Vec3 FromScreenPoint(const Vec3& screenPoint) const { return Camera->ScreenToWorld(screenPoint); }
    Vec3 WorldToScreenPoint(const Vec3& worldPos) const { return Camera->WorldToScreen(worldPos); }

    void SetCameraEnable(bool) {}
    void SetTouch(bool enable); // of the camera and of the whole scene
    void SetEffectCamera(bool enable) { Comp->SetEffectCamera(enable); }

    // The curve gives the part of the way (x, 0, z) after a part of the time.
    void ShakeCamera(float time, float x, float z, const AnimationCurve& curve = {});
    void RevertPos();

    // Frames a scene. Type 1 looks straight ahead, without perspective; type 3 is a fixed view.
    void SetCameraParams(float posX, float posY, float posZ, float rotationX, float rotationY,
                         float rotationZ, int type, float fov, float left, float right, float top,
                         float bottom, float min, float max);
    void TweenCameraParams(float posX, float posY, float posZ, float rotationX, float rotationY,
                           float rotationZ, int type, float fov, float time);

    void SetUseCamera(bool use) { mIsUse = use; }
    void AddCameraGo(Orvan::Camera* cam) { mOtherCameraList.emplace_back(cam); }
    void RemoveCameraGo(Orvan::Camera* cam) { std::erase(mOtherCameraList, cam); }
    bool SetOtherCameraEnable(bool enable); // whether there are any

private:
    void ShowProjection(int type, float fov);

    Ref<SceneObject> _goCamRoot;
    Ref<Orvan::Camera> fxCam;
    Ref<Tween> _tweenShake;
    bool mHasShaken = false;
    bool mIsUse = true;
    std::vector<Ref<Orvan::Camera>> mOtherCameraList;
};

} // namespace Orvan
