#pragma once

#include "engine/scene/ClipPlayer.h"

namespace Orvan {

// Plays clips that carry their own speeds. The first clip is the default.
class Animation : public ClipPlayer {
    ORVAN_TYPE(Animation, ClipPlayer)
    static void Describe(TypeInfo& type);

public:
    bool playAutomatically = true;

    bool Play(const std::string& clip = {}); // from its begin; false when there is no such clip
    using ClipPlayer::Stop;
    bool IsPlaying() const; // until the clip's length is over
    const std::string* DefaultClip() const { return clips.empty() ? nullptr : &clips.front(); }

    float Speed(const std::string& clip) const { return mSpeeds.GetOr(clip, 1); }
    void SetSpeed(const std::string& clip, float speed);

private:
    void OnObjectEnabled() override;
    float Pace() const override { return Speed(Clip()); }

    SlotMap<std::string, float> mSpeeds;
};

} // namespace Orvan
