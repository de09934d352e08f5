#pragma once

#include "engine/Component.h"
#include "engine/assets/AudioClip.h"

namespace Orvan {

// Plays a sound. It keeps the time alone, so that a game without a sound device behaves alike; `Speaker`
// makes it heard.
class AudioSource : public Listed<AudioSource> {
    ORVAN_TYPE(AudioSource, Behaviour)
    static void Describe(TypeInfo& type);

public:
    Ref<AudioClip> clip;
    float volume = 1; // 0 to 1
    bool loop = false;
    bool playOnAwake = true; // whenever it is enabled

    void Play(); // from the start, or on from where it was paused
    void Pause() { mIsPlaying = false; }
    void Stop();
    bool IsPlaying() const { return mIsPlaying; }
    float Time() const { return mTime; } // seconds into the clip; its length when it has played to its end
    int Turn() const { return mTurn; }   // another one for each time that it began at the start

private:
    void OnObjectEnabled() override;
    void OnObjectDisabled() override;
    void OnFrameUpdate() override;

    bool mIsPlaying = false;
    float mTime = 0;
    int mTurn = 0;
};

} // namespace Orvan
