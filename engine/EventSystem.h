#pragma once

#include "engine/Component.h"

namespace Orvan {

// Distributes touches to the UI; the scene holds one on the object "EventSystem".
class EventSystem : public Behaviour {
    ORVAN_TYPE(EventSystem, Behaviour)
};

// Gives the host's pointer and keys to the event system on the same object.
class InputModule : public Behaviour {
    ORVAN_TYPE(InputModule, Behaviour)

    static void Describe(TypeInfo& type) { type.Field("forceActive", &InputModule::forceActive); }

public:
    bool forceActive = false; // works also on devices that have no pointer
};

} // namespace Orvan
