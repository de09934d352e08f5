#pragma once

#include <vector>

#include "base/Math.h"

namespace Orvan {

// Helper shapes that behaviours draw for developers in `Behaviour::OnGizmos`. They are recorded, and only
// when somebody asks for them.
class Gizmos {
public:
    struct Sphere {
        Vec3 center;
        float radius;
        Color color;
    };

    // Runs the gizmo callbacks of all running behaviours and returns what they drew.
    static std::vector<Sphere> Record();

    static void SetColor(Color color);
    static void DrawSphere(Vec3 center, float radius);
};

} // namespace Orvan
