#pragma once

#include <optional>
#include <vector>

#include "engine/scene/Camera.h"

namespace Orvan {

struct CamEventConfig;

// Moves the cameras along with an active skill. Meanwhile the player cannot.
class PVPSkillCamera {
public:
    // The places on the ground that the steps name.
    struct Focus {
        Vec3 center, attacker, defender; // the center lies between the attacker and its farthest target
        Vec3 defenders;                  // the middle of all
    };

    void PlayCamFocus(const Focus& focus, const std::vector<CamEventConfig>& events);
    void Clear(); // the cameras are back at once

private:
    // A camera as it was before.
    struct Shot {
        Ref<Camera> camera;
        Vec3 position;
        float fieldOfView;
    };

    void PlayCam(const Shot& shot, const Focus& focus, const std::vector<CamEventConfig>& events);
    void End();

    std::vector<Shot> mShots; // of the running steps
};

} // namespace Orvan
