#pragma once

#include <string>

#include "base/Math.h"

namespace Orvan {

enum class AmbientMode { Skybox = 0, Trilight = 1, Flat = 3 };

// What the device draws with, and how much it is asked to.
class Graphics {
public:
    static inline std::string deviceName; // these two are set by whoever draws
    static inline int memorySize = 0;     // megabytes
    static inline int maximumLOD = 0;     // of all shaders; 0: no limit
};

// The light of a scene that comes from everywhere.
class AmbientLight {
public:
    static inline AmbientMode mode = AmbientMode::Skybox;
    static inline Color sky = Color::White, equator = Color::White, ground = Color::White;
};

} // namespace Orvan
