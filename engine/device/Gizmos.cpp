/*
 * Collects spheres: Record runs OnGizmos of the active behaviours, DrawSphere adds to the shared
 * list, and Record hands that over and leaves it empty.
 */
#include "engine/device/Gizmos.h"

#include "engine/EngineWorld.h"

namespace Orvan {
namespace {

std::vector<Gizmos::Sphere> sSpheres;
Color sColor;

} // namespace

std::vector<Gizmos::Sphere> Gizmos::Record() {
    for (SceneObject* root : SceneObject::Roots()) {
        for (Behaviour* one : root->GetComponentsInChildren<Behaviour>()) {
            // Keeps one behaviour's color from reaching the next.
            sColor = Color::White;
            if (one->IsActiveAndEnabled()) Guarded(*one, "OnGizmos", [&] { one->OnGizmos(); });
        }
    }
    return std::exchange(sSpheres, {});
}

void Gizmos::SetColor(Color color) {
    sColor = color;
}

void Gizmos::DrawSphere(Vec3 center, float radius) {
    sSpheres.push_back({center, radius, sColor});
}

} // namespace Orvan
