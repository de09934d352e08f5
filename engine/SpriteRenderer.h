#pragma once

#include "engine/Assets.h"
#include "engine/Renderer.h"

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
