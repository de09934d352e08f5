#pragma once

#include "engine/Component.h"

namespace Orvan {

// A method that an animation calls on its way.
class ClipEvent : public Shared {
    ORVAN_TYPE(ClipEvent, Shared)
    static void Describe(TypeInfo& type);

public:
    std::string clip;
    float time = 0; // seconds from the clip's start
    std::string method;
    Value argument;
};

// Calls methods of its object's behaviours while the animation beside it plays. Each event comes once, until
// the clip is started anew.
class ClipEvents : public Behaviour {
    ORVAN_TYPE(ClipEvents, Behaviour)

    static void Describe(auto& type) { type.Field("events", &ClipEvents::events); }

public:
    std::vector<std::shared_ptr<ClipEvent>> events; // in the order of their times

private:
    void OnFrameUpdate() override;

    std::string mClip;
    float mSeconds = 0; // of the clip that are over; events up to there have come
};

} // namespace Orvan
