/*
 * Finds where rays meet boxes. A ray is brought into the box's own space, where the faces are
 * square with the axes, and cut against one pair of faces after the other; it hits if some stretch
 * of it lies between all three pairs.
 */
#include "engine/scene/Collider.h"

#include <algorithm>
#include <limits>

#include "engine/Layers.h"
#include "engine/SceneObject.h"

namespace Orvan {

ORVAN_DEFINE(BoxCollider)

void BoxCollider::Describe(TypeInfo& type) {
    type.Field("center", &BoxCollider::center).Field("size", &BoxCollider::size);
}

std::optional<float> BoxCollider::Raycast(const Ray& ray) const {
    const Vec3 scale = GetTransform().WorldScale();
    if ((scale.x == 0) + (scale.y == 0) + (scale.z == 0) > 1) return {}; // no surface is left
    const Vec3 origin = GetTransform().ToLocal(ray.origin) - center;
    // Left at its length, so that distances count along the ray itself and can be compared between
    // boxes of different scales.
    const Vec3 way = GetTransform().ToLocal(ray.GetPoint(1)) - center - origin; // for each unit along the ray
    // Beginning at 0 leaves out what is behind the origin; a ray that starts inside the box gets
    // 0.
    float enter = 0, leave = std::numeric_limits<float>::max();
    for (float Vec3::*const axis : {&Vec3::x, &Vec3::y, &Vec3::z}) {
        const float half = std::abs(size.*axis) / 2;
        // Along these faces the ray stays either between them or outside, and dividing by its way
        // would fail.
        if (std::abs(way.*axis) < 1e-7f) {
            if (std::abs(origin.*axis) > half) return {};
            continue;
        }
        // A half of 1, an origin of -3 and a way of 2 give 1 and 2. A negative way swaps the two,
        // hence min and max below.
        const float a = (-half - origin.*axis) / way.*axis, b = (half - origin.*axis) / way.*axis;
        enter = std::max(enter, std::min(a, b));
        leave = std::min(leave, std::max(a, b));
    }
    if (enter > leave) return {};
    return enter;
}

std::vector<BoxCollider::Hit> BoxCollider::RaycastAll(const Ray& ray, int layerMask) {
    std::vector<Hit> hits;
    for (BoxCollider* collider : All()) {
        if (!Layers::Has(layerMask, collider->GetSceneObject().layer)) continue;
        if (const std::optional<float> distance = collider->Raycast(ray))
            hits.push_back({collider, *distance});
    }
    std::stable_sort(hits.begin(), hits.end(),
                     [](const Hit& a, const Hit& b) { return a.distance < b.distance; });
    return hits;
}

} // namespace Orvan
