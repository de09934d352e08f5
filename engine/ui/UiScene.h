#pragma once

#include <vector>

#include "base/Math.h"

namespace Orvan {

class Camera;
class Canvas;
class Graphic;
class Mask;
class Selectable;

// A graphic as it is drawn at the moment.
struct UiElement {
    Graphic* graphic;
    Canvas* canvas;            // the nearest one
    const Camera* camera;      // by which its points reach the screen; null: world points are pixels
    const Mask* mask;          // the innermost one whose shape it is cut to, or null
    const Selectable* control; // whose picture it is, or null
    Rect clip;                 // pixels outside are not drawn
    float alpha;               // of the groups above it
    int order;                 // sorting order of its canvas
    int place;                 // in the walk through the trees
    bool isTouchable;          // fingers can reach it
    bool isVisible;            // its view is on a layer that the camera sees, and it is not a hidden mask
};

// All that the canvases show, in drawing order: what comes last lies on top.
class UiScene {
public:
    // Good until the next call.
    static const std::vector<UiElement>& Elements();
    // The topmost graphic that a touch at this point of the screen reaches, or null.
    static Graphic* At(Vec2 screen);
};

} // namespace Orvan
