/*
 * Turns a sprite's pixel rectangle into fractions of its texture.
 */
#include "engine/assets/Assets.h"

namespace Orvan {

ORVAN_DEFINE(TextAsset)
ORVAN_DEFINE(Sprite)
ORVAN_DEFINE(DataAsset)
ORVAN_DEFINE(CurveAsset)
ORVAN_DEFINE(SceneAsset)

Rect Sprite::Uv() const {
    // A width of 0 would divide by zero below. With 256, an x of 64 gives 0.25.
    if (!texture || texture->Width() == 0) return {0, 0, 1, 1};
    const auto width = static_cast<float>(texture->Width()), height = static_cast<float>(texture->Height());
    return {rect.x / width, rect.y / height, rect.width / width, rect.height / height};
}

} // namespace Orvan
