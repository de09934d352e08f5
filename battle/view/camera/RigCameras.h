#pragma once

#include "engine/scene/Camera.h"

namespace Orvan {

// Lets the battle's camera switch the cameras on and below its object.
class ComCameraGo : public Behaviour {
    ORVAN_TYPE(ComCameraGo, Behaviour)

private:
    void OnObjectCreated() override;
    void OnObjectDestroyed() override;

    std::vector<Ref<Camera>> mCameras;
};

// Hides the battle's camera while its object is shown. The object stands outside of the camera's own.
class MainCameraHider : public Behaviour {
    ORVAN_TYPE(MainCameraHider, Behaviour)

private:
    bool IsOutside() const;
    void OnObjectEnabled() override;
    void OnObjectDisabled() override;
};

// Lets bright places of a camera's picture glow. It is kept and not drawn.
class Bloom : public Behaviour {
    ORVAN_TYPE(Bloom, Behaviour)
};

} // namespace Orvan
