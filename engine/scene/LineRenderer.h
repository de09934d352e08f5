#pragma once

#include "engine/scene/Renderer.h"

namespace Orvan {

// A line through points of the scene.
class LineRenderer : public Renderer {
    ORVAN_TYPE(LineRenderer, Renderer)

    static void Describe(TypeInfo& type) { type.Field("points", &LineRenderer::points); }

public:
    std::vector<Vec3> points;
};

} // namespace Orvan
