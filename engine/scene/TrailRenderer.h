#pragma once

#include "engine/scene/LineRenderer.h"

namespace Orvan {

// A line along the way that its object has taken in the last seconds.
class TrailRenderer : public LineRenderer {
    ORVAN_TYPE(TrailRenderer, LineRenderer)

    static void Describe(auto& type) { type.Field("time", &TrailRenderer::time); }

public:
    float time = 5; // seconds

    void Clear();

private:
    void OnFrameUpdate() override;

    std::vector<double> mTimes; // of the points
};

} // namespace Orvan
