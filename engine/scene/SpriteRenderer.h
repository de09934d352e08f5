#pragma once

#include "engine/assets/Assets.h"
#include "engine/scene/Renderer.h"

namespace Orvan {

// Draws a sprite in the scene, around its pivot.
class SpriteRenderer : public Renderer {
    ORVAN_TYPE(SpriteRenderer, Renderer)
    static void Describe(TypeInfo& type);

public:
    static constexpr float PixelsPerUnit = 100;

    Ref<Sprite> sprite;
    Color color = Color::White;
};

} // namespace Orvan
