#pragma once

#include "engine/Component.h"

namespace Orvan {

// Looks along its object's forward axis and converts between the screen and the scene. Screen points are
// pixels from the lower left corner, with the distance along the view axis as z.
class Camera : public Behaviour {
    ORVAN_TYPE(Camera, Behaviour)
    static void Describe(TypeInfo& type);

public:
    bool isMain = false;
    bool orthographic = false;
    float orthographicSize = 5; // half the height of the view
    float fieldOfView = 60;     // vertical, degrees
    float nearDistance = 0.3f;  // where the rays begin

    // The first enabled camera in the scene that is marked as the main one, or null.
    static Camera* Main();

    Vec3 ScreenToWorld(Vec3 point) const;
    Vec3 WorldToScreen(Vec3 point) const;
    Ray ScreenRay(Vec2 point) const;

private:
    Vec2 HalfView(float depth) const; // half the view's size at a distance

    void OnObjectEnabled() override;
    void OnObjectDisabled() override;
};

} // namespace Orvan
