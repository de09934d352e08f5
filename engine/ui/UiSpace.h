#pragma once

#include <array>

#include "base/Math.h"

namespace Orvan {

class Camera;
class Transform;

// Where UI rectangles lie: in their own space, in the world and on the screen. A null camera stands for
// a canvas that lies on the screen itself.
class UiSpace {
public:
    static Rect Local(const Transform& rect);                  // in its own space, whose origin is the pivot
    static std::array<Vec3, 4> Corners(const Transform& rect); // in the world, clockwise from the lower left

    static Vec2 ToScreen(const Vec3& world, const Camera* camera);
    // The point of the rectangle's plane under a screen point. False, and no change, when there is none.
    static bool ToWorld(const Transform& rect, Vec2 screen, const Camera* camera, Vec3& world);
    static bool ToLocal(const Transform& rect, Vec2 screen, const Camera* camera, Vec2& local);
    static bool Contains(const Transform& rect, Vec2 screen, const Camera* camera);
};

} // namespace Orvan
