/*
 * Tells how far a clip is without any work per frame: it keeps the seconds reached at one moment
 * and the pace since then, and works out the rest when asked. A change of pace has to settle the
 * seconds at the old pace first, or the time already played would be counted at the new one.
 */
#include "engine/scene/ClipPlayer.h"

#include <algorithm>
#include <cmath>

#include "engine/EngineTime.h"

namespace Orvan {

ORVAN_DEFINE(ClipPlayer)

void ClipPlayer::Describe(TypeInfo& type) {
    type.Field("clips", &ClipPlayer::clips).Field("lengths", &ClipPlayer::lengths);
}

bool ClipPlayer::HasClip(const std::string& clip) const {
    return std::find(clips.begin(), clips.end(), clip) != clips.end();
}

float ClipPlayer::Length(const std::string& clip) const {
    const auto index = static_cast<std::size_t>(std::find(clips.begin(), clips.end(), clip) - clips.begin());
    return index < lengths.size() ? lengths[index] : 0;
}

double ClipPlayer::Seconds() const {
    return mSeconds + (EngineTime::Time() - mSince) * static_cast<double>(mPace);
}

float ClipPlayer::Part() const {
    const float length = Length(mClip);
    // A clip without a length counts as over at once.
    return length > 0 ? static_cast<float>(Seconds()) / length : 1;
}

float ClipPlayer::PartOfRound() const {
    constexpr double kHour = 3600;
    const float length = Length(mClip);
    if (length <= 0) return 0;
    double seconds = Seconds();
    if (seconds > kHour) seconds = std::fmod(seconds, length); // after days a float would lose whole frames
    const float rounds = static_cast<float>(seconds) / length;
    // 2.25 rounds give 0.25. Rounding down also serves times below 0: -0.25 gives 0.75.
    return rounds - std::floor(rounds);
}

void ClipPlayer::Start(const std::string& clip, float part) {
    mClip = clip;
    mSeconds = static_cast<double>(part * Length(clip));
    // Has to come before `UpdatePace`, which would otherwise add the time since the last change to
    // the new clip.
    mSince = EngineTime::Time();
    UpdatePace();
}

void ClipPlayer::UpdatePace() {
    mSeconds = Seconds();
    mSince = EngineTime::Time();
    mPace = IsActiveAndEnabled() ? Pace() : 0;
}

} // namespace Orvan
