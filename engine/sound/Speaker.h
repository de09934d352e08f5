#pragma once

#include <array>
#include <memory>
#include <mutex>
#include <span>
#include <vector>

#include "engine/scene/AudioSource.h"

namespace Orvan {

// Makes heard what the scene's audio sources play.
class Speaker {
public:
    static std::unique_ptr<Speaker> Open(); // null when there is no sound device
    Speaker();                              // without a device: only `Mix` tells what is heard
    ~Speaker();
    Speaker(const Speaker&) = delete;
    Speaker& operator=(const Speaker&) = delete;

    void Update();                             // after a frame
    void Mix(std::span<std::int16_t> samples); // the next ones, as `SoundOutput` has them; on any thread

private:
    class Sound;

    // A source that plays.
    struct Voice {
        Ref<AudioSource> source;
        int turn;                     // of the source
        std::unique_ptr<Sound> sound; // null: it has played to its end, or isn't heard
    };

    void Follow(Voice& voice);
    void Start(AudioSource& source);

    std::mutex mLock; // for the sounds
    std::vector<Voice> mVoices;
    std::array<std::int16_t, 1024> mEnds{}; // fading, of what has been stopped since the last `Mix`
    std::uint32_t mDevice = 0;
};

} // namespace Orvan
