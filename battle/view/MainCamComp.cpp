/*
 * Turns touch gestures into panning and zooming of the battle's camera. The gesture handlers only
 * record state: a target place, the pinch's distance and centre, or a speed to coast with. The
 * late frame update then applies it, first the zoom, then the position, and without fingers it
 * springs the zoom back into its range. The frame update meanwhile brakes the coasting. Each
 * change of zoom recomputes the limits of the camera's place, because they depend on how much is
 * seen. While MainCamera has UseFixedView set, gestures and updates do nothing.
 */
#include "battle/view/MainCamComp.h"

#include "battle/view/MainCamera.h"
#include "core/log/Logger.h"
#include "core/util/Util.h"
#include "engine/EngineTime.h"
#include "engine/device/Screen.h"

namespace Orvan {

ORVAN_DEFINE_AS(MainCamComp, "Orvan.Cam.MainCamComp")

namespace {

constexpr int kTouchLayer = 90000; // after those of the battle
constexpr float kZoomBackSpringFactor = 20;
constexpr float kAutoScrollVelocityMax = 60;
constexpr std::size_t kMomentumSamplesCount = 5;
constexpr float kFixedStep = 0.02f;

// The tolerance is a millionth of the larger value, but at least 1e-6, so that values near zero
// can still match. For 20 and 20.00001 it is 0.00002, which makes them close.
bool IsClose(float a, float b) {
    return std::abs(a - b) < std::max(1e-6f * std::max(std::abs(a), std::abs(b)), 1e-6f);
}

// Where a range is upside down, both ends become its middle.
void Order(float& min, float& max) {
    // GetClampToBoundaries needs min <= max: with min 8 and max 2 it would put everything at 2,
    // while here both become 5.
    if (max < min) min = max = (min + max) / 2;
}

} // namespace

// Pairs a gesture with its handler. One table serves both adding and removing, so the two can't
// drift apart.
struct MainCamComp::Gestures {
    int type;
    GestureHandler handler;

    static const Gestures kAll[12];
};

// Swipe and Drag share their handlers, so either gesture pans the camera.
const MainCamComp::Gestures MainCamComp::Gestures::kAll[12] = {
    {TouchEventType::Tap, &MainCamComp::Tap},
    {TouchEventType::TouchStart, &MainCamComp::TouchStart},
    {TouchEventType::Swipe, &MainCamComp::OnDrag},
    {TouchEventType::SwipeBegin, &MainCamComp::BeginDrag},
    {TouchEventType::SwipeEnd, &MainCamComp::EndDrag},
    {TouchEventType::Drag, &MainCamComp::OnDrag},
    {TouchEventType::DragBegin, &MainCamComp::BeginDrag},
    {TouchEventType::DragEnd, &MainCamComp::EndDrag},
    {TouchEventType::PinchBegin, &MainCamComp::OnPinchStart},
    {TouchEventType::PinchIn, &MainCamComp::OnPinchIn},
    {TouchEventType::PinchOut, &MainCamComp::OnPinchOut},
    {TouchEventType::PinchEnd, &MainCamComp::OnPinchStop},
};

// Cam comes first, since GetCamZoom reads it. The planes follow only the camera's turn about the
// vertical axis, not its tilt, and they are made once: a later turn doesn't change them.
void MainCamComp::InitMono() {
    Cam = GetComponent<Camera>();
    const Transform* second = GetTransform().Find("SeconCam");
    if (second) SecondCam = second->GetComponent<Camera>();
    ScreenRatio = Util::GetScreenRatio();
    const Quaternion turn = Quaternion::Euler(0, GetTransform().Euler().y, 0);
    refPlaneXY = {turn * Vec3::Back, groundLevelOffset};
    refPlaneXZ = {turn * Vec3::Up, -groundLevelOffset};
    InitCamZoom = GetCamZoom();
}

// Takes up the settings made since the last time. Gestures that had begun are dropped, smoothing
// is switched on whatever it was before, and zoom limits in the wrong order are swapped, as the
// clamps rely on min <= max.
void MainCamComp::OnObjectEnabled() {
    IsSmoothingEnabled = true;
    dragStartCamPos = {};
    timeRealDragStop = 0;
    pinchStartCamZoomSize = 0;
    StopMoving();
    ComputeCamBoundaries();

    if (CamZoomMin > CamZoomMax) {
        Logger::LogWarning("camZoomMax (" + ToText(CamZoomMax) + ") is below camZoomMin (" +
                           ToText(CamZoomMin) + "): swapped");
        std::swap(CamZoomMin, CamZoomMax);
    }
    if (isStarted) CheckAxes();
}

// Only logs and changes nothing. Only a view straight down (forward.y = -1) or straight along z
// (forward.z = 1) is judged; a tilted camera passes both tests.
void MainCamComp::CheckAxes() const {
    const Vec3 forward = GetTransform().Forward();
    if (IsClose(forward.y, -1) && CameraAxes != CameraPlaneAxes::XZ_TOP_DOWN) {
        Logger::LogError("the camera looks down, but cameraAxes is not XZ_TOP_DOWN");
    }
    if (IsClose(forward.z, 1) && CameraAxes != CameraPlaneAxes::XY_2D_SIDESCROLL) {
        Logger::LogError("the camera looks sideways, but cameraAxes is not XY_2D_SIDESCROLL");
    }
}

// targetPositionClamped may keep its old value, since it is only followed during a drag or pinch
// and both set it anew when they begin. Further OnDrag and EndDrag calls of a stopped drag are
// refused, as IsDragging is false.
void MainCamComp::StopMoving() {
    IsPinching = IsDragging = false;
    cameraScrollVelocity = {};
    DragCameraMoveVector.clear();
}

void MainCamComp::OnObjectStart() {
    for (const Gestures& gesture : Gestures::kAll)
        TouchMgr::Instance().AddEvent(kTouchLayer, gesture.type, {this, gesture.handler});
    isStarted = true;
    CheckAxes(); // not before: whoever adds it sets the axes afterwards
}

void MainCamComp::DestroyMono() {
    // The handlers are added in OnObjectStart, so an object that never started has none to remove.
    if (!isStarted) return;
    for (const Gestures& gesture : Gestures::kAll)
        TouchMgr::Instance().RemoveEvent(kTouchLayer, gesture.type, {this, gesture.handler});
}

bool MainCamComp::IsCannotControl() {
    return MainCamera::Instance().UseFixedView;
}

// Only stores the values; the limits of the camera's place follow with the next
// ComputeCamBoundaries, which enabling or SetCamZoom brings about. The last argument is the
// largest zoom, not a coordinate.
void MainCamComp::SetBoundary(float left, float right, float top, float bottom, float max) {
    BoundaryMax = {right, top};
    BoundaryMin = {left, bottom};
    CamZoomMax = max;
}

void MainCamComp::SetBoundary(float left, float right) {
    // The height that fits the width on this screen: from -10 to 10 with a ratio of 2 gives 20 / 2
    // / 2 = 5, so top 5, bottom -5 and a largest orthographic size of 5.
    const float half = (right - left) / ScreenRatio / 2;
    SetBoundary(left, right, half, -half, half);
}

float MainCamComp::ZoomOf(const Camera& camera) {
    return camera.orthographic ? camera.orthographicSize : camera.fieldOfView;
}

// Writes the field that the present projection uses, so the projection must be set before the
// zoom. The second camera gets the same value to stay in line with the first.
void MainCamComp::SetCamZoom(float zoom) {
    if (Cam->orthographic) {
        Cam->orthographicSize = zoom == 0 ? 0.001f : zoom;
        if (SecondCam) SecondCam->orthographicSize = Cam->orthographicSize;
    } else {
        Cam->fieldOfView = zoom;
        if (SecondCam) SecondCam->fieldOfView = zoom;
    }
    ComputeCamBoundaries();
}

// Positive amounts zoom in. With a zoom of 10 and limits 4 and 12, an amount of 8 ends at 4 and
// gives 6; an amount of -5 ends at 12 and gives -2.
float MainCamComp::DoEditorCameraZoom(float amount) {
    const float old = GetCamZoom();
    const float zoom = std::min(std::max(old - amount, CamZoomMin), CamZoomMax);
    SetCamZoom(zoom);
    return old - zoom;
}

Routine MainCamComp::ZoomToTargetValue(float target) {
    constexpr float kSeconds = 0.3f;
    const float from = GetCamZoom();
    if (IsClose(from, target)) co_return;
    const double start = EngineTime::Time();
    for (;;) {
        const auto passed = static_cast<float>(EngineTime::Time() - start);
        if (passed >= kSeconds) break;
        // Half a sine wave, from -Pi/2 to Pi/2, is mapped to 0 to 1, which starts and ends gently:
        // after 0.075 s about 0.15 of the way is done, after 0.15 s half.
        SetCamZoom(Lerp(from, target, std::sin(passed / kSeconds * Pi - Pi / 2) * 0.5f + 0.5f));
        co_await NextFrame();
    }
    // The loop ends before its part reaches 1, so the exact target is set here. It isn't clamped:
    // SpringZoomBack pulls a target outside the limits back again.
    SetCamZoom(target);
}

void MainCamComp::SetOrthographic(bool isOrthographic) {
    Cam->orthographic = isOrthographic;
    if (SecondCam) SecondCam->orthographic = isOrthographic;
}

void MainCamComp::SetEffectCamera(bool enable) {
    if (SecondCam) SecondCam->SetEnabled(enable);
}

float MainCamComp::GetEffectCamDepth() const {
    if (SecondCam) return SecondCam->depth;
    Logger::LogError("the main camera has no child SeconCam with a camera: nothing is lifted above the UI");
    return 0;
}

void MainCamComp::SetEffectCamDepth(float depth) {
    if (SecondCam) SecondCam->depth = depth;
}

const Plane& MainCamComp::RefPlane() const {
    return CameraAxes == CameraPlaneAxes::XZ_TOP_DOWN ? refPlaneXZ : refPlaneXY;
}

// Gives a reference into the argument, so callers can write the axis as well as read it.
float& MainCamComp::Vertical(Vec3& position) const {
    return CameraAxes == CameraPlaneAxes::XZ_TOP_DOWN ? position.z : position.y;
}

Vec3 MainCamComp::GetIntersectionPoint(const Ray& ray) const {
    // Starts at 0, so if Raycast leaves it untouched the result is the ray's origin.
    float along = 0;
    RefPlane().Raycast(ray, along);
    return ray.GetPoint(along);
}

// Both rays start from the camera's present place, so a shift of the camera along the plane since
// the drag began cancels out. This is why the drag's start is kept as a screen position and not as
// a point on the ground.
Vec3 MainCamComp::GetDragVector(const Vec3& start, const Vec3& current) const {
    return GetIntersectionPoint(Cam->ScreenRay(current.ToVec2())) -
           GetIntersectionPoint(Cam->ScreenRay(start.ToVec2()));
}

// The mean of the samples, with the second axis moved into y whatever the plane: for a view from
// above, samples with z 4 and z 6 give (0, 5, 0).
Vec3 MainCamComp::GetVelocityFromMoveHistory() const {
    if (DragCameraMoveVector.empty()) return {};
    Vec3 sum;
    for (const Vec3& sample : DragCameraMoveVector)
        sum += sample;
    sum = sum / static_cast<float>(DragCameraMoveVector.size());
    return {sum.x, Vertical(sum), 0};
}

void MainCamComp::ComputeCamBoundaries() {
    if (IsCannotControl()) return;
    if (Cam->orthographic) {
        // The camera must stay half a view away from each edge: with a boundary from -20 to 20,
        // size 5 and ratio 2, half is 10 wide, so x may run from -10 to 10.
        const Vec2 half{Cam->orthographicSize * ScreenRatio, Cam->orthographicSize};
        CamPosMin = BoundaryMin + half;
        CamPosMax = BoundaryMax - half;
    } else {
        const auto [width, height] = Screen::Size();
        const auto seen = [&](float x, float y) {
            Vec3 point = GetIntersectionPoint(Cam->ScreenRay({x, y}));
            return Vec2{point.x, Vertical(point)};
        };
        // In perspective the reach of the view is measured with rays through the middle of the
        // screen and of its four edges. A tilted camera sees further on one side than on the
        // other, hence separate margins for min and max.
        const Vec2 center = seen(width / 2, height / 2);
        const Vec2 toMin = center - Vec2{seen(0, height / 2).x, seen(width / 2, 0).y};
        const Vec2 toMax = Vec2{seen(width, height / 2).x, seen(width / 2, height).y} - center;
        CamPosMin = BoundaryMin == Vec2::Zero ? Vec2::Zero : BoundaryMin + toMin;
        CamPosMax = BoundaryMax == Vec2::Zero ? Vec2::Zero : BoundaryMax - toMax;
    }
    // Where the view is larger than the boundary the limits cross, and the camera is then held in
    // the middle.
    Order(CamPosMin.x, CamPosMax.x);
    Order(CamPosMin.y, CamPosMax.y);
}

// Works on the place below the root. The axis across the plane is set to 0 in a side view and kept
// in a view from above.
Vec3 MainCamComp::GetClampToBoundaries(const Vec3& position) const {
    Vec3 result = position;
    if (CameraAxes == CameraPlaneAxes::XY_2D_SIDESCROLL) result.z = 0;
    result.x = std::min(std::max(result.x, CamPosMin.x), CamPosMax.x);
    float& vertical = Vertical(result);
    vertical = std::min(std::max(vertical, CamPosMin.y), CamPosMax.y);
    return result;
}

bool MainCamComp::TouchStart(const TouchGesture&) {
    if (IsCannotControl()) return false;
    // A finger put down stops the coasting at once.
    cameraScrollVelocity = {};
    return true;
}

bool MainCamComp::Tap(const TouchGesture&) {
    return !IsCannotControl();
}

bool MainCamComp::BeginDrag(const TouchGesture& gesture) {
    if (IsCannotControl() || IsPinching) return false;
    _timeSinceDragStart = 0;
    _dragStartPos = gesture.position.ToVec3();
    cameraScrollVelocity = {};
    // The target starts at the present place, or the camera would run towards the one of an
    // earlier gesture until the first OnDrag.
    dragStartCamPos = targetPositionClamped = GetTransform().LocalPosition();
    IsDragging = true;
    DragCameraMoveVector.clear();
    return true;
}

bool MainCamComp::OnDrag(const TouchGesture& gesture) {
    if (IsCannotControl() || !IsDragging) return false;
    _timeSinceDragStart += EngineTime::DeltaTime();
    // Measured from the start of the drag and not from the last event, so errors don't add up. The
    // camera moves against the finger: if the finger goes 3 to the right on the ground, the camera
    // goes 3 to the left and the ground seems to follow.
    const Vec3 drag = GetDragVector(_dragStartPos, gesture.position.ToVec3());
    targetPositionClamped = GetClampToBoundaries(dragStartCamPos - drag);
    return true;
}

bool MainCamComp::EndDrag(const TouchGesture&) {
    if (IsCannotControl() || !IsDragging) return false;
    // Must come before the samples are cleared below.
    cameraScrollVelocity = GetVelocityFromMoveHistory();
    if (cameraScrollVelocity.LengthSquared() >= kAutoScrollVelocityMax * kAutoScrollVelocityMax) {
        // Keeps the direction: (48, 64) has length 80 and becomes (36, 48).
        cameraScrollVelocity = cameraScrollVelocity.Normalized() * kAutoScrollVelocityMax;
    }
    timeRealDragStop = EngineTime::UnscaledTime();
    IsDragging = false;
    DragCameraMoveVector.clear();
    return true;
}

bool MainCamComp::OnPinchStart(const TouchGesture& gesture) {
    if (IsCannotControl()) return false;
    pinchStartCamZoomSize = GetCamZoom();
    pinchStartIntersectionCenter = GetIntersectionPoint(Cam->ScreenRay(gesture.position));
    pinchCenterCurrent = pinchCenterCurrentLerp = gesture.position.ToVec3();
    // The pinch's distance is relative and starts at 1, so the first frame leaves the zoom as it
    // was.
    pinchDistanceStart = pinchDistanceCurrent = pinchDistanceCurrentLerp = 1;
    targetPositionClamped = GetTransform().LocalPosition();
    IsPinching = true;
    return true;
}

bool MainCamComp::OnPinch(const TouchGesture& gesture, float direction) {
    if (IsCannotControl()) return false;
    pinchCenterCurrent = gesture.position.ToVec3();
    // With the default factor, 250 of outward pinch raise the distance from 1 to 1.25, and
    // UpdateZoom turns a starting zoom of 10 into 10 / 1.25 = 8, which is closer.
    pinchDistanceCurrent += direction * gesture.deltaPinch * PinchFactor;
    return true;
}

bool MainCamComp::OnPinchStop(const TouchGesture&) {
    if (IsCannotControl()) return false;
    IsPinching = false;
    // UpdatePosition takes samples during a pinch too; they must not count in the speed with which
    // a drag ends.
    DragCameraMoveVector.clear();
    return true;
}

void MainCamComp::OnFrameUpdate() {
    if (IsCannotControl()) return;
    mUnbrakedTime += EngineTime::DeltaTime();
    // Coasting is braked in fixed steps: a frame of 0.05 s makes two of them and carries 0.01 s
    // over to the next.
    for (; mUnbrakedTime >= kFixedStep; mUnbrakedTime -= kFixedStep) {
        ScreenRatio = Util::GetScreenRatio();
        if (IsAutoScrolling()) {
            Brake(kFixedStep);
        } else {
            mUnbrakedTime = std::fmod(mUnbrakedTime, kFixedStep);
        }
    }
}

void MainCamComp::Brake(float seconds) {
    // Fully after half a second.
    const float part = Clamp01(2 * static_cast<float>(EngineTime::UnscaledTime() - timeRealDragStop));
    // With a damping of 300 a full step takes 300 * 0.02 = 6 off the speed, and half of that 0.25
    // s after the finger has left.
    const Vec3 lost = cameraScrollVelocity.Normalized() * (part * AutoScrollDamp * seconds);
    // Taking off more than is left would turn the movement round, so it ends at zero.
    const bool stops = lost.LengthSquared() >= cameraScrollVelocity.LengthSquared();
    cameraScrollVelocity = stops ? Vec3() : cameraScrollVelocity - lost;
}

void MainCamComp::OnLateFrameUpdate() {
    if (IsCannotControl()) return;
    const float deltaTime = EngineTime::DeltaTime();
    // Zoom comes before position, as it sets the limits to which the position is clamped. The
    // spring waits until no finger drags or pinches, or it would fight the margin that a pinch may
    // use.
    if (IsPinching) UpdateZoom(deltaTime);
    UpdatePosition(deltaTime);
    if (!IsPinching && !IsDragging) SpringZoomBack(deltaTime);
}

void MainCamComp::UpdateZoom(float deltaTime) {
    // The part of the remaining way covered in this frame: 15 * 0.02 s = 0.3. The clamp keeps a
    // long frame from overshooting.
    const float part = IsSmoothingEnabled ? Clamp01(deltaTime * CamFollowFactor) : 1;
    pinchDistanceCurrentLerp = Lerp(pinchDistanceCurrentLerp, pinchDistanceCurrent, part);
    pinchCenterCurrentLerp = Vec3::Lerp(pinchCenterCurrentLerp, pinchCenterCurrent, part);
    const float zoom =
        pinchStartCamZoomSize * pinchDistanceStart / std::max(pinchDistanceCurrentLerp, 0.0001f);
    SetCamZoom(std::min(std::max(zoom, CamZoomMin - CamOverzoomMargin), CamZoomMax + CamOverzoomMargin));
    // What is between the fingers stays there.
    const Vec3 center = GetIntersectionPoint(Cam->ScreenRay(pinchCenterCurrentLerp.ToVec2()));
    targetPositionClamped =
        GetClampToBoundaries(GetTransform().LocalPosition() - (center - pinchStartIntersectionCenter));
    GetTransform().SetLocalPosition(targetPositionClamped);
}

void MainCamComp::UpdatePosition(float deltaTime) {
    Vec3 position = GetTransform().LocalPosition();
    if (IsDragging || IsPinching) {
        const Vec3 before = position;
        const float part = IsSmoothingEnabled ? Clamp01(deltaTime * CamFollowFactor) : 1;
        position = Vec3::Lerp(position, targetPositionClamped, part);
        // A frame without time would divide by zero.
        if (deltaTime > 0) {
            // The sample points against the camera's movement, which is why the coasting below is
            // subtracted.
            DragCameraMoveVector.push_back((before - position) / deltaTime);
            if (DragCameraMoveVector.size() > kMomentumSamplesCount) {
                DragCameraMoveVector.erase(DragCameraMoveVector.begin());
            }
        }
    }
    position.x -= cameraScrollVelocity.x * deltaTime;
    Vertical(position) -= cameraScrollVelocity.y * deltaTime;
    // Coasting is clamped too: at the edge the camera stands still while Brake uses up the
    // remaining speed.
    GetTransform().SetLocalPosition(GetClampToBoundaries(position));
}

void MainCamComp::SpringZoomBack(float deltaTime) {
    const float zoom = GetCamZoom();
    const float over = zoom > CamZoomMax ? zoom - CamZoomMax : zoom < CamZoomMin ? zoom - CamZoomMin : 0;
    if (IsClose(over, 0)) return;
    // With a zoom of 12, a maximum of 10 and 0.02 s, 0.4 of the excess of 2 goes, which leaves
    // 11.2. Below the minimum the excess is negative and the zoom rises.
    SetCamZoom(zoom - Lerp(0, over, deltaTime * kZoomBackSpringFactor));
}

} // namespace Orvan
