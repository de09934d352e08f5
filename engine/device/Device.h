#pragma once

#include <string>

namespace Orvan {

// The device that the program runs on: set before the first frame, and by tests.
class Device {
public:
    static inline std::string uniqueId, model, name, system;
    static inline std::string clipboard; // the computer's, while there is a window
    static inline int quality = 3;       // of the graphics: 0 low, 1 middle, 2 high, 3 very high
    static inline int vibrations = 0;    // how often it has been made to vibrate
};

} // namespace Orvan
