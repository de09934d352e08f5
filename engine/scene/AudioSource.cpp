/*
 * Keeps the clock of a sound without making it heard. Playing sets the clock going, each frame
 * adds unscaled time to it, and at the end of the clip it either wraps round or halts; disabling
 * stops it and puts it back to 0.
 */
#include "engine/scene/AudioSource.h"

#include <cmath>

#include "engine/EngineTime.h"

namespace Orvan {

ORVAN_DEFINE(AudioSource)

void AudioSource::Describe(TypeInfo& type) {
    type.Field("clip", &AudioSource::clip)
        .Field("volume", &AudioSource::volume)
        .Field("loop", &AudioSource::loop)
        .Field("playOnAwake", &AudioSource::playOnAwake);
}

void AudioSource::OnObjectEnabled() {
    Listed::OnObjectEnabled();
    if (playOnAwake) Play();
}

void AudioSource::OnObjectDisabled() {
    Stop();
    Listed::OnObjectDisabled();
}

void AudioSource::Play() {
    if (!clip || !IsActiveAndEnabled()) return;
    // A paused sound goes on from its place; one that is playing, stopped or over starts anew and
    // raises the turn.
    if (mIsPlaying || mTime == 0 || mTime >= clip->Length()) {
        mTime = 0;
        ++mTurn;
    }
    mIsPlaying = true;
}

void AudioSource::Stop() {
    mIsPlaying = false;
    mTime = 0;
}

void AudioSource::OnFrameUpdate() {
    if (!mIsPlaying) return;
    if (!clip) return Stop();
    const float length = clip->Length();
    mTime += EngineTime::UnscaledDeltaTime();
    if (mTime < length) return;
    if (loop && length > 0) {
        // Keeps what ran over: 2.3 s into a clip of 2 s becomes 0.3 s.
        mTime = std::fmod(mTime, length);
    } else {
        mTime = length;
        mIsPlaying = false;
    }
}

} // namespace Orvan
