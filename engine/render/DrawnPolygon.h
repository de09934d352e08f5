#pragma once

#include <vector>

#include "base/Math.h"

namespace Orvan {

struct Vertex {
    Vec3 place; // pixels from the lower left corner and the distance; before that, as the camera sees it
    Vec2 uv;
    Color color;
};

// The corners of a flat, convex surface.
using DrawnPolygon = std::vector<Vertex>;

// A linear measure over a polygon.
struct Slope {
    Vec3 place;
    Vec2 uv;
    float offset = 0;
    float At(const Vertex& v) const { return Vec3::Dot(place, v.place) + Vec2::Dot(uv, v.uv) + offset; }
};

// Cuts away the part where the measure is negative; fewer than three corners may be left.
void Cut(DrawnPolygon& polygon, const Slope& slope);
void CutToPlace(DrawnPolygon& polygon, const Rect& place);
void CutToUv(DrawnPolygon& polygon, const Rect& uv);
void CutToShape(DrawnPolygon& polygon, const DrawnPolygon& shape); // that lies on the screen as well

// Around the places, and around the texture places.
Rect BoundsOf(const DrawnPolygon& polygon);
Rect UvBoundsOf(const DrawnPolygon& polygon);

} // namespace Orvan
