#pragma once

#include "engine/scene/Renderer.h"

namespace Orvan {

// A line through points of the scene.
class LineRenderer : public Renderer {
    ORVAN_TYPE(LineRenderer, Renderer)
    static void Describe(TypeInfo& type);

public:
    std::vector<Vec3> points;
    float startWidth = 0, endWidth = 0; // in the scene; 0: as thin as can be seen
    std::vector<Color> colors;          // evenly spread from its start to its end; none: white

    Color ColorAt(float part) const; // of the way, 0 to 1
};

} // namespace Orvan
