#pragma once

#include <future>
#include <memory>
#include <unordered_map>
#include <vector>

#include "engine/scene/AudioSource.h"

struct Mix_Chunk;

namespace Orvan {

// Makes heard what the scene's audio sources play.
class Speaker {
public:
    static std::unique_ptr<Speaker> Open(); // null when there is no sound device
    ~Speaker();
    Speaker(const Speaker&) = delete;
    Speaker& operator=(const Speaker&) = delete;

    void Update(); // after a frame

private:
    using Chunk = std::unique_ptr<Mix_Chunk, void (*)(Mix_Chunk*)>;

    // An unpacked clip, or one that is being unpacked.
    struct Sound {
        Ref<AudioClip> clip;
        std::future<Chunk> coming;
        Chunk chunk{nullptr, nullptr}; // null for a damaged clip

        bool IsReady(int milliseconds) const; // unpacked, after waiting so long at most
    };

    // A source that plays.
    struct Voice {
        Ref<AudioSource> source;
        int turn;    // of the source
        int channel; // of the device; -1: it has played to its end
    };

    Speaker() = default;
    void Follow(Voice& voice) const;
    void Start(AudioSource& source);

    std::unordered_map<int, Sound> mSounds; // by the clip's number
    std::vector<Voice> mVoices;
};

} // namespace Orvan
