/*
 * Converts between a rectangle's own space, the world and screen pixels. The hit test goes
 * backwards from the screen: it sends a ray through the point, meets it with the rectangle's plane
 * and compares the result in local space, which also works for turned and tilted rectangles.
 */
#include "engine/ui/UiSpace.h"

#include "engine/Transform.h"
#include "engine/scene/Camera.h"

namespace Orvan {

Rect UiSpace::Local(const Transform& rect) {
    const Vec2 size = rect.RectSize();
    const Vec2 pivot = rect.Rect() ? rect.Rect()->pivot : Vec2{0, 0};
    // The pivot is at (0, 0), so a size of 100 by 40 with pivot (0.5, 0.5) starts at (-50, -20).
    return {-pivot.x * size.x, -pivot.y * size.y, size.x, size.y};
}

std::array<Vec3, 4> UiSpace::Corners(const Transform& rect) {
    const Rect own = Local(rect);
    return {rect.ToWorld({own.x, own.y, 0}), rect.ToWorld({own.x, own.YMax(), 0}),
            rect.ToWorld({own.XMax(), own.YMax(), 0}), rect.ToWorld({own.XMax(), own.y, 0})};
}

Vec2 UiSpace::ToScreen(const Vec3& world, const Camera* camera) {
    return (camera ? camera->WorldToScreen(world) : world).ToVec2();
}

bool UiSpace::ToWorld(const Transform& rect, Vec2 screen, const Camera* camera, Vec3& world) {
    // Without a camera pixels are world points, so the ray starts at the pixel itself, far back at
    // z = -10000 to have the plane ahead of it.
    const Ray ray = camera ? camera->ScreenRay(screen) : Ray{screen.ToVec3(-10000), Vec3::Forward};
    const Plane plane = Plane::Through(rect.Position(), rect.Rotation() * Vec3::Back);
    float along = 0;
    if (!plane.Raycast(ray, along)) return false;
    world = ray.GetPoint(along);
    return true;
}

bool UiSpace::ToLocal(const Transform& rect, Vec2 screen, const Camera* camera, Vec2& local) {
    Vec3 world;
    if (!ToWorld(rect, screen, camera, world)) return false;
    local = rect.ToLocal(world).ToVec2();
    return true;
}

bool UiSpace::Contains(const Transform& rect, Vec2 screen, const Camera* camera) {
    Vec2 local;
    const Vec3 scale = rect.WorldScale(); // without a size, all points would lie on its pivot
    return scale.x != 0 && scale.y != 0 && ToLocal(rect, screen, camera, local) &&
           Local(rect).Contains(local);
}

} // namespace Orvan
