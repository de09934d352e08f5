/*
 * Starts clips by name from their beginning and keeps a speed for each name, from which the base
 * class gets its pace.
 */
#include "engine/scene/Animation.h"

namespace Orvan {

ORVAN_DEFINE(Animation)

void Animation::Describe(TypeInfo& type) {
    type.Field("playAutomatically", &Animation::playAutomatically);
}

void Animation::OnObjectEnabled() {
    UpdatePace();
    if (playAutomatically) Play();
}

bool Animation::Play(const std::string& clip) {
    const std::string* found = clip.empty() ? DefaultClip() : &clip;
    if (!found || !HasClip(*found)) return false;
    Start(*found, 0);
    return true;
}

bool Animation::IsPlaying() const {
    return Length(Clip()) > 0 && Part() < 1;
}

void Animation::SetSpeed(const std::string& clip, float speed) {
    mSpeeds.Set(clip, speed);
    // The changed clip may be the current one, so its pace is renewed.
    UpdatePace();
}

} // namespace Orvan
