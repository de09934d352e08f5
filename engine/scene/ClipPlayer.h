#pragma once

#include "engine/Component.h"

namespace Orvan {

// Base of what plays the clips of an object, one at a time. Clips are known by their names and lengths;
// sprites below the object say what they do in each.
class ClipPlayer : public Behaviour {
    ORVAN_TYPE(ClipPlayer, Behaviour)
    static void Describe(TypeInfo& type);

public:
    std::vector<std::string> clips;
    std::vector<float> lengths; // of the clips, in seconds

    bool HasClip(const std::string& clip) const;
    float Length(const std::string& clip) const;      // 0 for an unknown clip
    const std::string& Clip() const { return mClip; } // the one played last; empty when it was stopped
    float Part() const;                               // of the clip that is over; goes on above 1
    float PartOfRound() const;                        // the same when it begins anew at its end

protected:
    void Start(const std::string& clip, float part);
    void Stop() { mClip.clear(); }
    void UpdatePace(); // to be called when `Pace` changes
    virtual float Pace() const = 0;

private:
    void OnObjectEnabled() override { UpdatePace(); }
    void OnObjectDisabled() override { UpdatePace(); }
    double Seconds() const; // of the clip

    std::string mClip;
    double mSeconds = 0, mSince = 0; // how far it was at that time
    float mPace = 0;                 // since then
};

} // namespace Orvan
