#include "engine/scene/SpriteRenderer.h"

namespace Orvan {

ORVAN_DEFINE(SpriteRenderer, "Orvan.SpriteRenderer")

void SpriteRenderer::Describe(TypeInfo& type) {
    type.Field("sprite", &SpriteRenderer::sprite).Field("color", &SpriteRenderer::color);
}

} // namespace Orvan
