#pragma once

#include "engine/ui/Selectable.h"
#include "engine/ui/Toggle.h"

namespace Orvan {

// A button with a name, which also tells about the finger that clicked.
class ButtonEx : public Button {
    ORVAN_TYPE(ButtonEx, Button)

    static void Describe(auto& type) { type.Field("mName", &ButtonEx::mName); }

public:
    using EventDataEvent = PointerEvent;

    const std::string& Name(); // its own, or else what its object was called when it was first asked for
    void AddListener(std::function<void()> action) { onClick += std::move(action); }
    virtual void RemoveAllListeners() { onClick.Clear(); } // not those of `AddPointerClick`
    void AddPointerClick(EventDataEvent::Item action) { mOnPointerClick += std::move(action); }
    void OnPointerClick(PointerData& data) override;

private:
    EventDataEvent mOnPointerClick;
    std::string mName;
};

// A button that can be held.
class LongPressButton : public ButtonEx {
    ORVAN_TYPE(LongPressButton, ButtonEx)
    static void Describe(TypeInfo& type);

public:
    float PressTime = 0.4f; // seconds until a press is a long one
    bool IsRepeatLongPress = false;

    EventDataEvent onLongPress;
    Event<> onLongPressUp; // released after a long press
    Event<> onPressDown, onPressUp;
    Event<> onDownEnter, onDownExit; // the finger comes back onto the button, or leaves it, while pressed
    Event<> onNormalClick;           // also after a long press

    void RemoveAllListeners() override; // of all events
    void OnPointerDown(PointerData& data) override;
    void OnPointerUp(PointerData& data) override;
    void OnPointerEnter(PointerData& data) override;
    void OnPointerExit(PointerData& data) override;
    void OnPointerClick(PointerData& data) override;

private:
    void OnObjectDisabled() override; // nobody tells a hidden button of the release
    void OnApplicationFocus(bool) override { Up(); }
    void LongPress();
    void Up();

    Ref<PointerData> _currentEventData;
    bool _isLongPressed = false, _isDown = false;
};

// Raises the pointer's events on its object again, for script functions.
class OrvanEventTrigger : public UIBehaviour, public IPressHandler, public IDragHandler {
    ORVAN_TYPE(OrvanEventTrigger, UIBehaviour)

public:
    ButtonEx::EventDataEvent onDrag, onDragBegin, onDragEnd, onDown, onUp;

    void OnPointerDown(PointerData& data) override { onDown(data); }
    void OnPointerUp(PointerData& data) override { onUp(data); }
    void OnBeginDrag(PointerData& data) override { onDragBegin(data); }
    void OnDrag(PointerData& data) override { onDrag(data); }
    void OnEndDrag(PointerData& data) override { onDragEnd(data); }
};

// Gives the pointer's callbacks on an object to handlers that can be set.
class EventTriggerListener : public UIBehaviour,
                             public IPressHandler,
                             public IHoverHandler,
                             public IClickHandler,
                             public ISelectHandler {
    ORVAN_TYPE(EventTriggerListener, UIBehaviour)

public:
    using VoidDelegate = std::function<void(SceneObject* go)>;

    VoidDelegate onClick, onDown, onEnter, onExit, onUp, onSelect, onUpdateSelect;

    static EventTriggerListener& Get(SceneObject& go); // the object's, added when missing

    void OnPointerClick(PointerData&) override { Call(onClick); }
    void OnPointerDown(PointerData&) override { Call(onDown); }
    void OnPointerUp(PointerData&) override { Call(onUp); }
    void OnPointerEnter(PointerData&) override { Call(onEnter); }
    void OnPointerExit(PointerData&) override { Call(onExit); }
    void OnSelect() override { Call(onSelect); }
    void OnUpdateSelected() override { Call(onUpdateSelect); }

private:
    void Call(const VoidDelegate& handler) {
        if (const VoidDelegate call = handler) call(&GetSceneObject());
    }
};

// Shows one object while the toggle on its own is on, and another one while it is off.
class UIToggleCheck : public Behaviour {
    ORVAN_TYPE(UIToggleCheck, Behaviour)
    static void Describe(TypeInfo& type);

public:
    Ref<SceneObject> ObjectOn, ObjectOff;
    Ref<Toggle> mToggle;

    void Refresh();
    void BindEvent(); // listens to the toggle, whose listeners may all have been removed

private:
    void OnObjectCreated() override;
    void OnObjectEnabled() override { Refresh(); }
    void OnValueChanged(bool) { Refresh(); }
};

class ToggleEx : public Toggle {
    ORVAN_TYPE(ToggleEx, Toggle)
};

} // namespace Orvan
