#pragma once

#include "engine/assets/Assets.h"
#include "engine/scene/Renderer.h"

namespace Orvan {

// What a sprite does while the animation above it plays the clip. Curves run from 0 to 1 over the clip's
// length.
class SpriteClip : public Shared {
    ORVAN_TYPE(SpriteClip, Shared)
    static void Describe(TypeInfo& type);

public:
    std::string clip;
    bool isOnce = false;              // stays at the end; else it begins anew
    std::vector<Ref<Sprite>> sprites; // shown in turn; none: the renderer's own one
    AnimationCurve x, y, turn;        // added to its place, and to its angle in degrees
    AnimationCurve size, alpha;       // factors
};

// The clips of a kind of sprites.
class SpriteClips : public DataAsset {
    ORVAN_TYPE(SpriteClips, DataAsset)

    static void Describe(auto& type) { type.Field("list", &SpriteClips::list); }

public:
    std::vector<std::shared_ptr<SpriteClip>> list;
};

// Draws a sprite in the scene, around its pivot.
class SpriteRenderer : public Renderer {
    ORVAN_TYPE(SpriteRenderer, Renderer)
    static void Describe(TypeInfo& type);

public:
    static constexpr float PixelsPerUnit = 100;

    Ref<Sprite> sprite;
    Color color = Color::White;
    // Turned to the camera, whatever its object's angle; mirrored when the object looks to the left.
    bool facesCamera = false;
    Ref<SpriteClips> clips; // or empty

    struct Pose {
        const Sprite* sprite; // or null
        Vec2 shift;
        float turn = 0, size = 1, alpha = 1;
    };

    Pose GetPose() const; // in this moment
};

} // namespace Orvan
