#pragma once

#include "engine/scene/Renderer.h"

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

// Holds the mesh that the renderer on its object draws.
class MeshHolder : public Component {
    ORVAN_TYPE(MeshHolder, Component)

    static void Describe(auto& type) { type.Field("mesh", &MeshHolder::mesh); }

public:
    Ref<Mesh> mesh;
};

// Draws the mesh of the holder beside it.
class MeshRenderer : public Renderer {
    ORVAN_TYPE(MeshRenderer, Renderer)
};

} // namespace Orvan
