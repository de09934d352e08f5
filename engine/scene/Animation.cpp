#include "engine/scene/Animation.h"

#include <algorithm>

#include "engine/EngineTime.h"

namespace Orvan {

ORVAN_DEFINE(Animation, "Orvan.Animation")

void Animation::Describe(TypeInfo& type) {
    type.Field("clips", &Animation::clips)
        .Field("lengths", &Animation::lengths)
        .Field("playAutomatically", &Animation::playAutomatically)
        .Field("speed", &Animation::speed);
}

void Animation::OnObjectEnabled() {
    if (playAutomatically) Play();
}

bool Animation::Play(const std::string& clip) {
    const auto found = clip.empty() ? clips.begin() : std::find(clips.begin(), clips.end(), clip);
    if (found == clips.end()) return false;
    mClip = *found;
    mStart = EngineTime::Time();
    return true;
}

float Animation::Length(const std::string& clip) const {
    const auto index = static_cast<std::size_t>(std::find(clips.begin(), clips.end(), clip) - clips.begin());
    return index < lengths.size() ? lengths[index] : 0;
}

bool Animation::IsPlaying() const {
    return !mClip.empty() &&
           (EngineTime::Time() - mStart) * static_cast<double>(speed) < static_cast<double>(Length(mClip));
}

} // namespace Orvan
