#pragma once

#include "core/SBehaviour.h"
#include "engine/scene/Camera.h"
#include "ui/touch/TouchMgr.h"

namespace Orvan {

// The plane in which the camera moves.
enum class CameraPlaneAxes { XY_2D_SIDESCROLL, XZ_TOP_DOWN };

// Lets the fingers move the battle's camera: one finger pans it, two zoom it. It stays within a rectangle of
// the ground, coasts after a drag, and goes back into its range of zoom.
class MainCamComp : public SBehaviour {
    ORVAN_TYPE(MainCamComp, SBehaviour)

public:
    // What is set here counts from the next time that the controller is enabled.
    CameraPlaneAxes CameraAxes = CameraPlaneAxes::XY_2D_SIDESCROLL;
    float CamZoomMin = -9999, CamZoomMax = 9999; // orthographic size, or field of view
    float CamOverzoomMargin = 0;                 // how far a pinch may go beyond them
    Vec2 BoundaryMin, BoundaryMax;               // what may be seen; y is z for a view from above
    float CamFollowFactor = 15;                  // how fast the camera follows the finger, per second
    float AutoScrollDamp = 300;                  // braking of the coasting, units per second and second
    bool IsSmoothingEnabled = false;
    bool IsDragging = false, IsPinching = false;
    float PinchFactor = 0.001f;
    float ScreenRatio = 1;
    Ref<Camera> Cam, SecondCam; // the second one draws the effect layer, and is null where there is none
    Vec2 CamPosMin, CamPosMax;  // for the camera's place below its root
    std::vector<Vec3> DragCameraMoveVector; // the last speeds of a drag

    void SetBoundary(float left, float right, float top, float bottom, float max);
    void SetBoundary(float left, float right); // for a view without perspective that is as wide as this

    float GetCamZoom() const { return ZoomOf(*Cam); }
    void SetCamZoom(float zoom);
    void ResetCamZoom() { SetCamZoom(InitCamZoom); }
    float DoEditorCameraZoom(float amount); // gives by how much it has zoomed in
    Routine ZoomToTargetValue(float target);
    void SetOrthographic(bool isOrthographic);
    void SetEffectCamera(bool enable);
    float GetEffectCamDepth() const; // logs when there is none
    void SetEffectCamDepth(float depth);

    const Plane& RefPlane() const;
    bool IsAutoScrolling() const { return cameraScrollVelocity.LengthSquared() > 0; }
    static bool IsCannotControl();

    void StopMoving(); // whatever the fingers have begun
    void SetTargetPosition(const Vec3& position) { targetPositionClamped = position; }
    void InputControllerOnFingerDown(const Vec3&) { cameraScrollVelocity = {}; }
    void OnStartBattle(const Value&) {}

    Vec3 GetIntersectionPoint(const Ray& ray) const; // with the ground, also behind the camera
    Vec3 GetDragVector(const Vec3& start, const Vec3& current) const;
    Vec3 GetVelocityFromMoveHistory() const;
    Vec3 GetClampToBoundaries(const Vec3& position) const;
    void ComputeCamBoundaries();

protected:
    void InitMono() override;
    void DestroyMono() override;
    void OnObjectEnabled() override;
    void OnObjectStart() override;
    void OnFrameUpdate() override;
    void OnLateFrameUpdate() override;

private:
    using GestureHandler = bool (MainCamComp::*)(const TouchGesture&);
    struct Gestures;

    static float ZoomOf(const Camera& camera);
    void CheckAxes() const; // logs when they don't fit the view
    bool TouchStart(const TouchGesture& gesture);
    bool Tap(const TouchGesture& gesture);
    bool BeginDrag(const TouchGesture& gesture);
    bool OnDrag(const TouchGesture& gesture);
    bool EndDrag(const TouchGesture& gesture);
    bool OnPinchStart(const TouchGesture& gesture);
    bool OnPinchIn(const TouchGesture& gesture) { return OnPinch(gesture, -1); }
    bool OnPinchOut(const TouchGesture& gesture) { return OnPinch(gesture, 1); }
    bool OnPinch(const TouchGesture& gesture, float direction);
    bool OnPinchStop(const TouchGesture& gesture);

    float& Vertical(Vec3& position) const; // the second axis of the camera's plane
    void UpdateZoom(float deltaTime);
    void UpdatePosition(float deltaTime);
    void SpringZoomBack(float deltaTime);
    void Brake(float seconds);

    bool isStarted = false;
    float InitCamZoom = 0;
    float groundLevelOffset = 0;
    Plane refPlaneXY, refPlaneXZ;
    Vec3 dragStartCamPos, targetPositionClamped;
    Vec3 cameraScrollVelocity; // x and the second axis
    Vec3 _dragStartPos;
    float _timeSinceDragStart = 0;
    double timeRealDragStop = 0;
    float mUnbrakedTime = 0; // since the last fixed step
    float pinchStartCamZoomSize = 0;
    Vec3 pinchStartIntersectionCenter, pinchCenterCurrent, pinchCenterCurrentLerp;
    float pinchDistanceStart = 0, pinchDistanceCurrent = 0, pinchDistanceCurrentLerp = 0;
};

} // namespace Orvan
