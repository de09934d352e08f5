#pragma once

#include "engine/Component.h"

namespace Orvan {

// Plays the clips of its object, one at a time. Clips are known by their names and lengths.
class Animation : public Behaviour {
    ORVAN_TYPE(Animation, Behaviour)
    static void Describe(TypeInfo& type);

public:
    std::vector<std::string> clips; // the first one is the default
    std::vector<float> lengths;     // of the clips, in seconds
    bool playAutomatically = true;
    float speed = 1;

    bool Play(const std::string& clip = {}); // from its begin; false when there is no such clip
    void Stop() { mClip.clear(); }
    bool IsPlaying() const; // until the clip's length is over
    const std::string& Clip() const { return mClip; }
    float Length(const std::string& clip) const; // 0 for an unknown clip

private:
    void OnObjectEnabled() override;

    std::string mClip;
    double mStart = 0;
};

} // namespace Orvan
