#pragma once

#include <cmath>
#include <string>

#include "engine/Application.h"

namespace Orvan {

// Frame rates, and the name of the resource folder.
struct ConstApp {
    static inline int FRAME_PER_SECOND = 30;
    static inline float TIME_PER_FRAME = 0;
    static inline int BattleFrame = 30; // logic frames a second in battles
    static inline float PVP_RENDER_FACTOR = 1;
    static inline float PVP_BULLET_MOVE_FACTOR = 1;

    static inline const std::string ResourcesName = "Resources_";
    static inline const std::string Resources = "/" + ResourcesName + "/";

    // Sets the frame rate of the application; with 0 it has none of its own, and a frame lasts for ever.
    static void SetDefault(int fps) {
        FRAME_PER_SECOND = fps;
        Application::targetFrameRate = fps;
        TIME_PER_FRAME = fps == 0 ? HUGE_VALF : 1.0f / static_cast<float>(fps);
    }

    static void Init(int fps) { SetDefault(fps); }
};

} // namespace Orvan
