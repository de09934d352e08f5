#pragma once

#include <optional>

#include "engine/Component.h"

namespace Orvan {

// A box that rays can hit.
class BoxCollider : public Listed<BoxCollider> {
    ORVAN_TYPE(BoxCollider, Behaviour)
    static void Describe(TypeInfo& type);

public:
    Vec3 center{0, 0, 0}, size{1, 1, 1}; // in its object's space

    std::optional<float> Raycast(const Ray& ray) const; // the distance, when it is hit

    struct Hit {
        BoxCollider* collider;
        float distance;
    };

    // All enabled ones on the layers that the ray hits, the nearest first.
    static std::vector<Hit> RaycastAll(const Ray& ray, int layerMask = -1);
};

} // namespace Orvan
