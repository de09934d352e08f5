#pragma once

#include "engine/Component.h"

namespace Orvan {

// A line through points of the scene.
class LineRenderer : public Behaviour {
    ORVAN_TYPE(LineRenderer, Behaviour)

    static void Describe(TypeInfo& type) { type.Field("points", &LineRenderer::points); }

public:
    std::vector<Vec3> points;
};

} // namespace Orvan
