#pragma once

#include <vector>

#include "base/Math.h"

namespace Orvan {

// A smooth line through the nodes: each part between two of them is cut into `slices` + 1 pieces. Empty for
// fewer than 2 nodes.
std::vector<Vec3> SmoothPath(const std::vector<Vec3>& nodes, int slices);

// The place after a part (0 to 1) of the way along the points.
Vec3 PlaceOnPath(const std::vector<Vec3>& points, float part);

} // namespace Orvan
