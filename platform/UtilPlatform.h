#pragma once

#include "core/modules/VexelFunction.h"

namespace Orvan {

// The kind of device the game runs on.
class UtilPlatform {
public:
    static GamePlatform RunPlatform();                     // Windows for all that have no value of their own
    static std::string GetPlatform() { return "Android"; } // whose assets this build uses, on every device
    static bool IsIOS();                                   // macOS too
    static bool IsWindow();
};

} // namespace Orvan
