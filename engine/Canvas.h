#pragma once

#include "engine/Component.h"

namespace Orvan {

// Top of a group of UI elements that is drawn, sorted and hidden together.
class Canvas : public Behaviour {
    ORVAN_TYPE(Canvas, Behaviour)

    static void Describe(TypeInfo& type) { type.Field("sortingOrder", &Canvas::sortingOrder); }

public:
    int sortingOrder = 0; // higher ones lie above
};

// Fits a canvas to the screen.
class CanvasScaler : public Behaviour {
    ORVAN_TYPE(CanvasScaler, Behaviour)
};

// Lets the UI elements of a canvas be touched while it is enabled.
class UiRaycaster : public Behaviour {
    ORVAN_TYPE(UiRaycaster, Behaviour)
};

} // namespace Orvan
