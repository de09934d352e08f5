/*
 * Finds the color at a part of a line by blending the two nearest of its evenly spread colors.
 */
#include "engine/scene/LineRenderer.h"

#include <algorithm>

namespace Orvan {

ORVAN_DEFINE(LineRenderer)

void LineRenderer::Describe(TypeInfo& type) {
    type.Field("points", &LineRenderer::points)
        .Field("startWidth", &LineRenderer::startWidth)
        .Field("endWidth", &LineRenderer::endWidth)
        .Field("colors", &LineRenderer::colors);
}

Color LineRenderer::ColorAt(float part) const {
    if (colors.empty()) return Color::White;
    const std::size_t last = colors.size() - 1;
    // Of three colors, 0.75 gives place 1.5: halfway between the second and the third. At 1 the
    // index is already the last, so its neighbor has to be limited.
    const float place = Clamp01(part) * static_cast<float>(last);
    const auto index = static_cast<std::size_t>(place);
    return Color::Lerp(colors[index], colors[std::min(index + 1, last)], place - static_cast<float>(index));
}

} // namespace Orvan
