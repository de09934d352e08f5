#pragma once

#include "engine/ui/UIBehaviour.h"

namespace Orvan {

class Camera;

enum class CanvasMode {
    Screen,
    Camera,
    World
}; // on the screen; filling a camera's view; a place in the scene

// Top of a group of UI elements that is drawn, sorted and hidden together.
class Canvas : public Listed<Canvas> {
    ORVAN_TYPE(Canvas, Behaviour)
    static void Describe(TypeInfo& type);

public:
    int sortingOrder = 0;         // higher ones lie above
    bool overrideSorting = false; // below another canvas: sorted by its own order, not in its place there
    bool isUncut = false;         // masks above it don't cut it
    CanvasMode mode = CanvasMode::World;
    Ref<Camera> camera;        // for the two modes that need one
    float planeDistance = 100; // from the camera

    Canvas& Root(); // the canvas furthest above, or this one
    int Order();    // the sorting order that counts
    // By which its screen points convert; null while it lies on the screen itself.
    Camera* EventCamera();

    // Gives a root canvas that follows the screen its size and place. Done for all before each frame is
    // drawn.
    void Fit();
    static void FitAll();
};

// Decides how many pixels a UI unit takes on the screen.
class CanvasScaler : public Behaviour {
    ORVAN_TYPE(CanvasScaler, Behaviour)
    static void Describe(TypeInfo& type);

public:
    Vec2 referenceResolution{0, 0}; // of the design; zero: a unit is a pixel
    float match = 0;                // 0: keeps the design's width, 1: its height
    bool isWhole = false;           // keeps whichever leaves the whole design on the screen
    float referencePixelsPerUnit = 100;

    float PixelsPerUnit() const;
};

// Fades and locks all elements below it.
class CanvasGroup : public Behaviour {
    ORVAN_TYPE(CanvasGroup, Behaviour)
    static void Describe(TypeInfo& type);

public:
    float alpha = 1;
    bool interactable = true;
    bool blocksRaycasts = true;
    bool ignoreParentGroups = false;
};

// Lets the UI elements of the canvas on its object be touched while it is enabled.
class UiRaycaster : public Behaviour {
    ORVAN_TYPE(UiRaycaster, Behaviour)
};

} // namespace Orvan
