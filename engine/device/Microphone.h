#pragma once

#include <cstdint>
#include <vector>

namespace Orvan {

// Hears one voice at `SoundOutput::Rate`. Null: the device has no microphone.
class Microphone {
public:
    static inline bool (*start)() = nullptr; // false when it cannot be used
    static inline void (*stop)() = nullptr;
    static inline std::vector<std::int16_t> (*take)() = nullptr; // what has been heard since
};

} // namespace Orvan
