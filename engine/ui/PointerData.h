#pragma once

#include "base/Event.h"
#include "engine/SceneObject.h"

namespace Orvan {

class Camera;

// What a finger does to the UI. There is one for each finger, used again for its next touch.
class PointerData : public Object {
    ORVAN_TYPE(PointerData, Object)

public:
    int pointerId = 0;
    Vec2 position, delta; // pixels
    Vec2 pressPosition;
    Vec2 scrollDelta;              // of the wheel
    Ref<Camera> pressCamera;       // of the canvas that was pressed; empty when it lies on the screen itself
    Ref<SceneObject> pointerEnter; // what lies under the finger
    Ref<SceneObject> pointerPress; // gets the release, and the click when the finger is still on it
    Ref<SceneObject> pointerDrag;  // gets the drags
    bool eligibleForClick = false;
    bool dragging = false;
};

using PointerEvent = Event<PointerData&>;

// Behaviours implement these to be told about fingers. The nearest object above the touched graphic that has
// a handler of the kind gets the event, in all its enabled handlers.
class IHoverHandler {
public:
    virtual ~IHoverHandler() = default;
    virtual void OnPointerEnter(PointerData&) {}
    virtual void OnPointerExit(PointerData&) {}
};

class IPressHandler {
public:
    virtual ~IPressHandler() = default;
    virtual void OnPointerDown(PointerData&) {}
    virtual void OnPointerUp(PointerData&) {}
};

class IClickHandler {
public:
    virtual ~IClickHandler() = default;
    virtual void OnPointerClick(PointerData& data) = 0;
};

class IDragHandler {
public:
    virtual ~IDragHandler() = default;
    // False leaves a drag that begins this way to what lies around, if that can be dragged.
    virtual bool TakesDrag(const PointerData&) const { return true; }
    virtual void OnInitializePotentialDrag(PointerData&) {} // pressed; it may become a drag
    virtual void OnBeginDrag(PointerData&) {}
    virtual void OnDrag(PointerData&) {}
    virtual void OnEndDrag(PointerData&) {}
};

class IScrollHandler {
public:
    virtual ~IScrollHandler() = default;
    virtual void OnScroll(PointerData& data) = 0;
};

class ISelectHandler {
public:
    virtual ~ISelectHandler() = default;
    virtual void OnSelect() {}
    virtual void OnDeselect() {}
    virtual void OnUpdateSelected() {} // every frame while selected
};

} // namespace Orvan
