#pragma once

#include "engine/Component.h"

namespace Orvan {

// Recognises the gestures of the fingers on the screen.
class TouchGestures : public Behaviour {
    ORVAN_TYPE(TouchGestures, Behaviour)

    static void Describe(TypeInfo& type) { type.Field("pickLayers", &TouchGestures::pickLayers); }

public:
    int pickLayers = 0; // a bit for each layer whose scene objects a finger can pick
};

} // namespace Orvan
