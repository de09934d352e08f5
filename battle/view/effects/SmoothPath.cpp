/*
 * Turns a few nodes into a denser curve that passes through all of them, and finds places along a
 * line of points by distance.
 */
#include "battle/view/effects/SmoothPath.h"

#include <algorithm>

namespace Orvan {

std::vector<Vec3> SmoothPath(const std::vector<Vec3>& nodes, int slices) {
    if (nodes.size() < 2) return {};
    const std::size_t last = nodes.size() - 1;
    std::vector<Vec3> points{nodes.front()};
    for (std::size_t i = 0; i < last; ++i) {
        // The first and last stretch lack a neighbour, so the end node stands in for it.
        const Vec3 &previous = nodes[i == 0 ? 0 : i - 1], &start = nodes[i], &end = nodes[i + 1];
        const Vec3& next = nodes[std::min(i + 2, last)];
        for (int step = 1; step <= slices + 1; ++step) {
            const float u = static_cast<float>(step) / static_cast<float>(slices + 1);
            const float u2 = u * u, u3 = u2 * u;
            // These are Catmull-Rom weights. They add up to 1, and at u = 1 only `end` counts, so
            // the curve meets every node.
            points.push_back(previous * (u2 - u3 / 2 - u / 2) + start * (1.5f * u3 - 2.5f * u2 + 1) +
                             end * (u / 2 + 2 * u2 - 1.5f * u3) + next * (u3 / 2 - u2 / 2));
        }
    }
    return points;
}

Vec3 PlaceOnPath(const std::vector<Vec3>& points, float part) {
    float length = 0;
    for (std::size_t i = 1; i < points.size(); ++i)
        length += Vec3::Distance(points[i - 1], points[i]);
    float rest = length * part;
    for (std::size_t i = 1; i < points.size(); ++i) {
        const float step = Vec3::Distance(points[i - 1], points[i]);
        // With steps of 2 and 6 and a part of 0.5, the rest is 4, then 2, which gives a third of
        // the second step.
        if (rest < step) return Vec3::Lerp(points[i - 1], points[i], rest / step);
        rest -= step;
    }
    return points.empty() ? Vec3() : points.back();
}

} // namespace Orvan
