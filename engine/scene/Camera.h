#pragma once

#include "engine/Component.h"
#include "engine/assets/Texture.h"

namespace Orvan {

enum class CameraClear { Color, Depth, Nothing }; // what it clears away before it draws

// Looks along its object's forward axis and converts between the screen and the scene. Screen points are
// pixels from the lower left corner, with the distance along the view axis as z.
class Camera : public Listed<Camera> {
    ORVAN_TYPE(Camera, Behaviour)
    static void Describe(TypeInfo& type);

public:
    bool isMain = false;
    bool orthographic = false;
    float orthographicSize = 5; // half the height of the view
    float fieldOfView = 60;     // vertical, degrees
    float aspect = 0;           // width by height of the view; 0: that of what it fills
    float nearDistance = 0.3f;  // where the rays begin
    float farDistance = 1000;
    float depth = 0;      // cameras with higher ones draw over those with lower ones
    int cullingMask = -1; // a bit for each layer that it sees
    CameraClear clear = CameraClear::Color;
    Color background{0.19f, 0.3f, 0.47f, 0};
    Rect viewport{0, 0, 1, 1};  // that it fills, as fractions of the screen
    Ref<Texture> targetTexture; // drawn into; empty: the screen

    // The first enabled camera in the scene that is marked as the main one, or null.
    static Camera* Main();

    Vec3 ScreenToWorld(Vec3 point) const;
    Vec3 WorldToScreen(Vec3 point) const;
    Ray ScreenRay(Vec2 point) const;
    float ViewHeight(float distance) const { return 2 * HalfView(distance).y; }
    Rect Pixels() const; // of the viewport

private:
    Vec2 HalfView(float depth) const; // half the view's size at a distance
};

} // namespace Orvan
