#pragma once

#include "base/Math.h"
#include "engine/EngineObject.h"

namespace Orvan {

// Triangles in an object's own space. Points without a texture place or colour have (0, 0) and white.
class Mesh : public EngineObject {
    ORVAN_TYPE(Mesh, EngineObject)
    static void Describe(TypeInfo& type);

public:
    std::vector<Vec3> vertices;
    std::vector<Vec2> uv; // of the texture, from its lower left corner
    std::vector<Color> colors;
    std::vector<int> triangles; // three places of `vertices` each; those with a wrong one are not drawn
};

} // namespace Orvan
