#pragma once

#include "engine/ui/PointerData.h"
#include "engine/ui/UIBehaviour.h"

namespace Orvan {

class Graphic;

// Hands the fingers' touches to the UI. For each finger the order is: enter, down, begin drag, drag, up,
// click, end drag, exit. What a handler throws is logged and stops nothing else. The scene holds one system
// on the object "EventSystem".
class EventSystem : public Listed<EventSystem> {
    ORVAN_TYPE(EventSystem, Behaviour)

    static void Describe(auto& type) { type.Field("dragThreshold", &EventSystem::dragThreshold); }

public:
    float dragThreshold = 10; // pixels of a screen that is 640 high

    static EventSystem* Current(); // the enabled one, or null

    bool IsPointerOverObject() const; // any finger's
    bool IsPointerOverObject(int finger) const;
    // A finger holds it down: it has pressed the object, and is still on it or drags it.
    bool IsPressed(const SceneObject& object) const;
    bool HasMoved(const PointerData& data) const; // too far from where it was pressed for a tap
    // The nearest object around this one that can be dragged, such as a list, or null.
    static SceneObject* DraggedAround(const SceneObject& object);

    // The object that typed text goes to. Null for none.
    SceneObject* Selected() const { return mSelected.get(); }
    void Select(SceneObject* object);

private:
    void OnFrameUpdate() override;
    void OnObjectDestroyed() override;

    PointerData& DataOf(int finger);
    void Press(PointerData& data, Graphic* hit);
    void Move(PointerData& data);
    void Release(PointerData& data, Graphic* hit);
    void Scroll();

    std::vector<Ref<PointerData>> mPointers; // one a finger that has ever touched
    Ref<SceneObject> mSelected;
};

// Gives the host's pointer and keys to the event system on the same object.
class InputModule : public Behaviour {
    ORVAN_TYPE(InputModule, Behaviour)

    static void Describe(auto& type) { type.Field("forceActive", &InputModule::forceActive); }

public:
    bool forceActive = false; // works also on devices that have no pointer
};

// Tells its listeners about the fingers on its object.
class EventTrigger : public UIBehaviour, public IPressHandler, public IClickHandler, public IDragHandler {
    ORVAN_TYPE(EventTrigger, UIBehaviour)

public:
    PointerEvent onDown, onUp, onClick, onBeginDrag, onDrag, onEndDrag;

    void OnPointerDown(PointerData& data) override { onDown(data); }
    void OnPointerUp(PointerData& data) override { onUp(data); }
    void OnPointerClick(PointerData& data) override { onClick(data); }
    void OnBeginDrag(PointerData& data) override { onBeginDrag(data); }
    void OnDrag(PointerData& data) override { onDrag(data); }
    void OnEndDrag(PointerData& data) override { onEndDrag(data); }
};

} // namespace Orvan
