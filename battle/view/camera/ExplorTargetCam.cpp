/*
 * Keeps a camera at an offset in x from a target, within limits, and lets the pointer drag it
 * while the target stands still. Init places the camera and starts the updates; each frame then
 * compares the target's place with the last one and takes either CheckLitmit or Drag. Exit, or the
 * loss of the target, stops this until the next Init.
 */
#include "battle/view/camera/ExplorTargetCam.h"

#include "core/util/Util.h"
#include "engine/SceneObject.h"
#include "engine/device/Input.h"
#include "engine/ui/UiScene.h"

namespace Orvan {

ORVAN_DEFINE(ExplorTargetCam)

namespace {

// How much narrower than 16:9 the screen is.
float MissingWidth() {
    // At 4:3 this is about 0.444, which with an OffsetUnit of 11.25 moves each limit out by 5.
    return std::max(0.0f, 1.7777778f - Util::GetScreenRatio());
}

// The lower end holds where both are crossed.
float Limit(float value, float low, float high) {
    // std::clamp is undefined when low is above high, so it could not take crossed limits.
    return value < low ? low : value > high ? high : value;
}

} // namespace

void ExplorTargetCam::Describe(TypeInfo& type) {
    type.Field("leftLimit", &ExplorTargetCam::leftLimit)
        .Field("rightLimit", &ExplorTargetCam::rightLimit)
        .Field("UpLimit", &ExplorTargetCam::UpLimit)
        .Field("DownLimit", &ExplorTargetCam::DownLimit)
        .Field("CamMoveSpeed", &ExplorTargetCam::CamMoveSpeed)
        .Field("OffsetUnit", &ExplorTargetCam::OffsetUnit);
}

void ExplorTargetCam::Init(SceneObject* target, const Vec3& p, const Vec3& e) {
    Target = target;
    isInit = false;
    if (!target) {
        GetTransform().SetParent(nullptr);
        PivotPos = {};
        return;
    }
    const Vec3 place = GetTransform().Position();
    // Only x of p counts; height and depth are those the camera has now.
    Pos = {p.x, place.y, place.z};
    GetTransform().SetEuler(e);
    PivotPos = target->GetTransform().Position();
    GetTransform().SetPosition({Pos.x + PivotPos.x, Pos.y, Pos.z});
    isInit = true;
    CheckLitmit();
}

void ExplorTargetCam::Exit() {
    isInit = false;
    Target = nullptr;
}

void ExplorTargetCam::SetLeftLimit(float value) {
    leftLimit = value - MissingWidth() * OffsetUnit;
}

void ExplorTargetCam::SetRightLimit(float value) {
    rightLimit = value + MissingWidth() * OffsetUnit;
}

bool ExplorTargetCam::IsPointerOverGameObject(const Vec2& screenPosition) {
    return UiScene::At(screenPosition) != nullptr;
}

float ExplorTargetCam::ClampX(float x) const {
    return Limit(x, leftLimit, rightLimit);
}

void ExplorTargetCam::OnFrameUpdate() {
    if (!isInit) return;
    if (!Target) return Exit(); // the role has gone with its scene
    const Vec3 place = Target->GetTransform().Position();
    if (place != LastTargetPos) {
        CheckLitmit();
        // A drag held on through the movement starts anew from the pointer's place afterwards, so
        // the camera does not jump.
        DragOri.reset();
    } else {
        Drag();
    }
    LastTargetPos = place;
}

// Trails the role by one call.
void ExplorTargetCam::CheckLitmit() {
    const float z = Limit(Pos.z + PivotPos.z, UpLimit, DownLimit);
    GetTransform().SetPosition({ClampX(Pos.x + PivotPos.x), Pos.y, z});
    PivotPos = LastTargetPos = Target->GetTransform().Position();
}

void ExplorTargetCam::Drag() {
    if (!Input::IsHeld(Key::MouseLeft)) return DragOri.reset();
    const Vec2 pointer = Input::PointerPosition();
    if (IsPointerOverGameObject(pointer)) return;
    if (DragOri) {
        Vec3 place = GetTransform().Position();
        // With a speed of 0.06, 100 pixels to the right move the camera 6 units to lower x. Pos
        // stays as it is, so the target's next step takes the camera back to it.
        place.x = ClampX(place.x - (pointer.x - DragOri->x) * CamMoveSpeed);
        GetTransform().SetPosition(place);
    }
    DragOri = pointer;
}

} // namespace Orvan
