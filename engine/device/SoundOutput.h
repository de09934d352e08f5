#pragma once

#include <cstdint>
#include <span>

namespace Orvan {

// Takes sound that is made while it plays, such as that of a video.
class SoundOutput {
public:
    static constexpr int Rate = 44100; // samples a second, each for the left and the right ear

    // Whether sound can have so many samples a second. Only damaged files name others, and resampling those
    // takes seconds.
    static constexpr bool IsRate(long rate) { return rate >= 1000 && rate <= 1000000; }

    // Plays the samples after those that it has already. Null: nobody listens.
    static inline void (*play)(std::span<const std::int16_t> samples) = nullptr;
    static inline void (*clear)() = nullptr; // drops what has not been played
};

} // namespace Orvan
