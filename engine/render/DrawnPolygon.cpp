/*
 * Cuts convex polygons to a rectangle of the screen, a rectangle of the texture or another convex
 * polygon. Each border becomes a `Slope` that is negative outside, and `Cut` is applied for one
 * border after the other, so the result of one is the input of the next.
 */
#include "engine/render/DrawnPolygon.h"

#include <algorithm>

namespace Orvan {
namespace {

Vertex Between(const Vertex& a, const Vertex& b, float part) {
    return {a.place + (b.place - a.place) * part, a.uv + (b.uv - a.uv) * part,
            a.color + (b.color - a.color) * part};
}

template <class Place> Rect Bounds(const DrawnPolygon& polygon, Place&& place) {
    if (polygon.empty()) return {};
    // Starts from a corner and not from zero, which would draw the origin into the bounds.
    Vec2 low = place(polygon[0]), high = low;
    for (const Vertex& one : polygon) {
        const Vec2 at = place(one);
        low = {std::min(low.x, at.x), std::min(low.y, at.y)};
        high = {std::max(high.x, at.x), std::max(high.y, at.y)};
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

bool IsInside(const Rect& inner, const Rect& outer) {
    return inner.x >= outer.x && inner.y >= outer.y && inner.XMax() <= outer.XMax() &&
           inner.YMax() <= outer.YMax();
}

// Rectangles that only share an edge do not count, as nothing with a surface would be left.
bool Touch(const Rect& a, const Rect& b) {
    return a.x < b.XMax() && b.x < a.XMax() && a.y < b.YMax() && b.y < a.YMax();
}

} // namespace

void Cut(DrawnPolygon& polygon, const Slope& slope) {
    // Swapped with the polygon at the end, so its memory is used again. Being shared by all calls,
    // it allows one thread only.
    static DrawnPolygon rest;
    rest.clear();
    for (std::size_t i = 0; i < polygon.size(); ++i) {
        const Vertex &from = polygon[i], &to = polygon[(i + 1) % polygon.size()];
        const float begin = slope.At(from), end = slope.At(to);
        if (begin >= 0) rest.push_back(from);
        // Signs differ here, so the divisor is never 0. Measures of 3 and -1 give 3 / 4: the new
        // corner lies three quarters along the edge.
        if ((begin < 0) != (end < 0)) rest.push_back(Between(from, to, begin / (begin - end)));
    }
    polygon.swap(rest);
}

void CutToPlace(DrawnPolygon& polygon, const Rect& place) {
    if (IsInside(BoundsOf(polygon), place)) return;
    // With `place.x` at 100, a corner at 80 measures -20 and is cut away, one at 100 measures 0
    // and stays.
    Cut(polygon, {{1, 0, 0}, {}, -place.x});
    Cut(polygon, {{0, 1, 0}, {}, -place.y});
    Cut(polygon, {{-1, 0, 0}, {}, place.XMax()});
    Cut(polygon, {{0, -1, 0}, {}, place.YMax()});
}

void CutToUv(DrawnPolygon& polygon, const Rect& uv) {
    if (IsInside(UvBoundsOf(polygon), uv)) return;
    Cut(polygon, {{}, {1, 0}, -uv.x});
    Cut(polygon, {{}, {0, 1}, -uv.y});
    Cut(polygon, {{}, {-1, 0}, uv.XMax()});
    Cut(polygon, {{}, {0, -1}, uv.YMax()});
}

void CutToShape(DrawnPolygon& polygon, const DrawnPolygon& shape) {
    float area = 0; // its sign tells which way round the corners go
    const auto edge = [&](std::size_t i) {
        return std::pair(shape[i].place.ToVec2(), shape[(i + 1) % shape.size()].place.ToVec2());
    };
    for (std::size_t i = 0; i < shape.size(); ++i) {
        const auto [a, b] = edge(i);
        area += a.x * b.y - b.x * a.y;
    }
    const float side = area < 0 ? -1 : 1;
    // One without a surface would cut nothing away.
    if (area == 0 || !Touch(BoundsOf(polygon), BoundsOf(shape))) return polygon.clear();
    for (std::size_t i = 0; i < shape.size() && polygon.size() > 2; ++i) {
        const auto [a, b] = edge(i);
        // The edge turned by a quarter to the left, which is inwards when the corners go
        // counterclockwise; `side` flips it otherwise. From (0, 0) to (10, 0) it is (0, 10). Its
        // length does not matter, since `Cut` uses only signs and ratios.
        const Vec3 inwards = Vec3{a.y - b.y, b.x - a.x, 0} * side;
        Cut(polygon, {inwards, {}, -Vec3::Dot(inwards, a.ToVec3())});
    }
}

Rect BoundsOf(const DrawnPolygon& polygon) {
    return Bounds(polygon, [](const Vertex& one) { return one.place.ToVec2(); });
}

Rect UvBoundsOf(const DrawnPolygon& polygon) {
    return Bounds(polygon, [](const Vertex& one) { return one.uv; });
}

} // namespace Orvan
