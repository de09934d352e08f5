/*
 * Converts between pixels and the scene by way of half the view's size at a distance. Both
 * directions pass through the same steps: the viewport's pixels, a range from -1 to 1 across it,
 * and the camera's own axes. A ray is made from two points converted that way.
 */
#include "engine/scene/Camera.h"

#include "engine/Transform.h"
#include "engine/device/Screen.h"

namespace Orvan {

ORVAN_DEFINE(Camera)

void Camera::Describe(TypeInfo& type) {
    type.Field("isMain", &Camera::isMain)
        .Field("orthographic", &Camera::orthographic)
        .Field("orthographicSize", &Camera::orthographicSize)
        .Field("fieldOfView", &Camera::fieldOfView)
        .Field("aspect", &Camera::aspect)
        .Field("nearDistance", &Camera::nearDistance)
        .Field("farDistance", &Camera::farDistance)
        .Field("depth", &Camera::depth)
        .Field("cullingMask", &Camera::cullingMask)
        .Field("clear", &Camera::clear)
        .Field("background", &Camera::background)
        .Field("viewport", &Camera::viewport);
}

Camera* Camera::Main() {
    for (Camera* camera : All()) {
        if (camera->isMain && camera->IsAlive()) return camera;
    }
    return nullptr;
}

Vec2 Camera::HalfView(float depth) const {
    // An orthographic view is equally large at any distance, while a perspective one grows with
    // it: 60 degrees at a distance of 10 give tan(30 degrees) * 10, about 5.77.
    const float half = orthographic ? orthographicSize : std::tan(fieldOfView * 0.5f * DegToRad) * depth;
    const Rect pixels = Pixels();
    return {half * (aspect > 0 ? aspect : pixels.width / pixels.height), half};
}

Rect Camera::Pixels() const {
    const auto [width, height] = Screen::Size();
    return {viewport.x * width, viewport.y * height, viewport.width * width, viewport.height * height};
}

Vec3 Camera::ScreenToWorld(Vec3 point) const {
    const Vec2 half = HalfView(point.z);
    const Rect pixels = Pixels();
    // In a viewport that begins at 0 and is 800 wide, x = 600 gives 0.5: halfway from the middle
    // to the right edge.
    const Vec3 seen{((point.x - pixels.x) / pixels.width * 2 - 1) * half.x,
                    ((point.y - pixels.y) / pixels.height * 2 - 1) * half.y, point.z};
    return GetTransform().Position() + GetTransform().Rotation() * seen;
}

Vec3 Camera::WorldToScreen(Vec3 point) const {
    const Vec3 seen = GetTransform().Rotation().Inverse() * (point - GetTransform().Position());
    // Behind a perspective camera z is negative, and so is the half size, which mirrors the point.
    // Callers can tell by the z that they get back.
    const Vec2 half = HalfView(seen.z);
    if (half.y == 0) return {0, 0, seen.z}; // beside the camera: on no screen
    const Rect pixels = Pixels();
    return {pixels.x + (seen.x / half.x + 1) * 0.5f * pixels.width,
            pixels.y + (seen.y / half.y + 1) * 0.5f * pixels.height, seen.z};
}

Ray Camera::ScreenRay(Vec2 point) const {
    const Vec3 origin = ScreenToWorld(point.ToVec3(nearDistance));
    // The second point lies one unit deeper under the same pixel, so this holds for both kinds of
    // view.
    return {origin, (ScreenToWorld(point.ToVec3(nearDistance + 1)) - origin).Normalized()};
}

} // namespace Orvan
