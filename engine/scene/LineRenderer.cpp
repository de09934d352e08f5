#include "engine/scene/LineRenderer.h"

namespace Orvan {

ORVAN_DEFINE(LineRenderer, "Orvan.LineRenderer")

void LineRenderer::Describe(TypeInfo& type) {
    type.Field("points", &LineRenderer::points)
        .Field("startWidth", &LineRenderer::startWidth)
        .Field("endWidth", &LineRenderer::endWidth)
        .Field("colors", &LineRenderer::colors);
}

} // namespace Orvan
