/*
 * Adds the object's place to the line as it moves and drops the points that are older than the
 * trail's time.
 */
#include "engine/scene/TrailRenderer.h"

#include <algorithm>

#include "engine/EngineTime.h"
#include "engine/Transform.h"

namespace Orvan {

ORVAN_DEFINE(TrailRenderer)

void TrailRenderer::Clear() {
    // Both lists have to change together, as each time belongs to the point at the same index.
    points.clear();
    mTimes.clear();
}

void TrailRenderer::OnFrameUpdate() {
    const double now = EngineTime::Time();
    const auto alive =
        std::ranges::find_if(mTimes, [&](double then) { return now - then <= static_cast<double>(time); });
    // Times rise along the list, so all before the first one young enough are too old.
    points.erase(points.begin(), points.begin() + (alive - mTimes.begin()));
    mTimes.erase(mTimes.begin(), alive);
    const Vec3 place = GetTransform().Position();
    // At rest nothing is added until the last point has expired.
    if (!points.empty() && points.back() == place) return;
    points.push_back(place);
    mTimes.push_back(now);
}

} // namespace Orvan
