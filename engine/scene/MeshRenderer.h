#pragma once

#include "engine/assets/Mesh.h"
#include "engine/scene/Renderer.h"

namespace Orvan {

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

enum class WrapMode { Default = 0, Once = 1, Loop = 2 }; // what follows the end of a clip

// How the points of a mesh lie while the animation above it plays the clip.
class MeshClip : public Shared {
    ORVAN_TYPE(MeshClip, Shared)
    static void Describe(TypeInfo& type);

public:
    std::string clip;
    WrapMode wrapMode = WrapMode::Default;
    std::vector<std::vector<Vec3>> poses; // evenly spread from the clip's start to its end
};

// Draws a mesh that moves with the animation of its model.
class SkinnedMeshRenderer : public Renderer {
    ORVAN_TYPE(SkinnedMeshRenderer, Renderer)
    static void Describe(TypeInfo& type);

public:
    Ref<Mesh> mesh; // as it lies without an animation
    std::vector<std::shared_ptr<MeshClip>> clips;

    const MeshClip* GetClip(const std::string& clip) const; // null when the mesh does nothing in it
    // The points after a part (0 to 1) of the clip; those of the mesh when it does nothing in it.
    std::vector<Vec3> GetPose(const std::string& clip, float part) const;
};

} // namespace Orvan
