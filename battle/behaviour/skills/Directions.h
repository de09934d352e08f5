#pragma once

#include "base/Math.h"

namespace Orvan {

// The direction turned on the ground; positive degrees turn forward to the right.
inline Vec3 TurnOnGround(const Vec3& direction, float degrees) {
    return Quaternion::Euler(0, degrees, 0) * direction;
}

// By how much the shots of a fan turn off its middle, 30 degrees from one to the next. An even fan has one
// straight ahead and one more on the left.
inline float FanAngle(int index, int count) {
    if (count % 2 != 0) return static_cast<float>((count / 2 - index) * 30);
    return static_cast<float>((index + 1) / 2 * (index % 2 == 0 ? 30 : -30));
}

} // namespace Orvan
