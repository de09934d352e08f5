#pragma once

#include <functional>

#include "core/Singleton.h"
#include "engine/scene/Camera.h"

namespace Orvan {

// Converts between places of the battle's scene, the screen and the UI.
class UICamera : public QSingleton<UICamera> {
    ORVAN_TYPE(UICamera, Object)

public:
    Camera* UIMainCamera(); // that shows the UI; null before the UI is built

    // To the UI's world. Without a camera the battle's is taken.
    Vec2 FromScenePoint(const Vec3& scene, const Camera* camera);
    Vec3 FromScreenPoint(const Vec3& screen);
    Vec3 WorldToScreenPoint(const Vec3& world);

    // On the popup layer: the place in the world, and in the layer's rectangle.
    Vec3 GetRectPos(const Vec3& scene);
    Vec2 GetRectLocalPos(const Vec3& scene);
    Vec3 GetRectLocalPos(const Transform& rect, const Vec3& screen);

    void Shake2DCamera(float level, float time, float fps);

    // Shakes the camera on an object; installed by the layer that has the camera effects.
    static inline std::function<void(SceneObject& camera, float level, float time, float fps)> ShakeCamera;

private:
    Ref<Camera> _uiMainCamera;
};

} // namespace Orvan
