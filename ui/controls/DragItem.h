#pragma once

#include "core/SBehaviour.h"
#include "ui/LuaComponent.h"
#include "ui/controls/ButtonEx.h"

namespace Orvan {

class GuideDragData;
class ScrollRectEx;

// An item of a list whose drags also scroll the list. It follows the finger upwards, and is pulled out of the
// list when that goes far enough.
class DragItem : public UIBehaviour, public IPressHandler, public IDragHandler {
    ORVAN_TYPE(DragItem, UIBehaviour)

    static void Describe(auto& type) { type.Field("Threadhold", &DragItem::Threadhold); }

public:
    ButtonEx::EventDataEvent onDrag, onDragBegin, onDragEnd, onDown, onUp;
    ButtonEx::EventDataEvent onDragOutAtFirst; // pulled out; after that only `onDragOut` until the drag ends
    ButtonEx::EventDataEvent onDragOut;
    float Threadhold = 60; // height above its place from which on it is pulled out

    void OnPointerDown(PointerData& data) override { onDown(data); }
    void OnPointerUp(PointerData& data) override { onUp(data); }
    void OnBeginDrag(PointerData& data) override;
    void OnDrag(PointerData& data) override;
    void OnEndDrag(PointerData& data) override;

private:
    void OnObjectCreated() override;
    void OnObjectEnabled() override;
    void OnObjectDisabled() override;
    void OnApplicationPause(bool) override { BreakOff(); }
    void OnApplicationFocus(bool) override { BreakOff(); }
    void BreakOff();
    void OnGuideDrag(std::int32_t key, GuideDragData* drag); // the tutorial moves it
    Vec3 Home() const;                                       // where it goes back to

    Ref<ScrollRectEx> _scv;
    Vec3 _place; // before the drag, below `_home`
    Ref<Transform> _home;
    bool _isDragging = false, _isDraggingOut = false;
    int mFinger = 0; // that pulls
};

// A panel that follows the finger inside an area.
class DragUI : public SBehaviour, public IPressHandler, public IDragHandler {
    ORVAN_TYPE(DragUI, SBehaviour)
    static void Describe(TypeInfo& type);

public:
    Ref<Transform> panelRectTransform; // that moves; its own when not set
    Ref<Transform> AreaRectTransform;  // the canvas above when not set

    void OnPointerDown(PointerData& data) override;
    // A control on it may have got the press itself.
    void OnInitializePotentialDrag(PointerData& data) override { OnPointerDown(data); }
    void OnDrag(PointerData& data) override;
    void ClampToWindow();

protected:
    void InitMono() override;

private:
    Vec2 originalLocalPointerPosition;
    Vec3 originalPanelLocalPosition;
};

// A button that tells where a finger that holds it goes.
class DragButton : public Button, public IDragHandler {
    ORVAN_TYPE(DragButton, Button)

public:
    using DragEvent = PointerEvent;
    enum class DragState { None, In, Out };

    Event<> onDragExit, onDragEnter;
    DragEvent onDragOutside, onDragInside;

    void OnPointerDown(PointerData& data) override;
    void OnPointerUp(PointerData& data) override;
    void OnPointerEnter(PointerData& data) override;
    void OnPointerExit(PointerData& data) override;
    void OnDrag(PointerData& data) override;

private:
    void OnObjectDisabled() override { _isPointerDown = false; }

    bool _isPointerDown = false;
    DragState _state = DragState::None;
};

// Tells the buttons in a scroll view when a drag on it has ended.
class DragClickButtonConfig : public SBehaviour, public IDragHandler {
    ORVAN_TYPE(DragClickButtonConfig, SBehaviour)

    static void Describe(auto& type) { type.Field("dragDistance", &DragClickButtonConfig::dragDistance); }

public:
    using EndDragEvent = PointerEvent::Item;

    float dragDistance = 10; // pixels; a shorter drag is a click

    void AddListener(EndDragEvent listener) { myEvents += std::move(listener); }
    void RemoveListener(const EndDragEvent& listener) { myEvents -= listener; }
    void OnEndDrag(PointerData& data) override { myEvents(data); }

private:
    PointerEvent myEvents;
};

// A button in a scroll view that is clicked also when the finger has moved a little.
class DragClickButton : public ButtonEx {
    ORVAN_TYPE(DragClickButton, ButtonEx)

public:
    void OnPointerDown(PointerData& data) override;
    void OnPointerUp(PointerData& data) override;
    void OnEndDrag(PointerData& data); // from the scroll view

private:
    void OnObjectEnabled() override; // a hidden button stops looking for its list
    void OnObjectDisabled() override { isPointerDown = false; }
    void OnObjectDestroyed() override;
    Routine FindList();

    Vec2 m_StartDrag, m_EndDrag;
    bool isPointerDown = false;
    Ref<DragClickButtonConfig> config;
};

// A script-backed part of a view that hears of drags, and of every frame while it is shown.
class DragLuaComponent : public LuaComponent, public IDragHandler {
    ORVAN_TYPE(DragLuaComponent, LuaComponent)

public:
    void OnEnter() override;
    void OnExit() override;
    void OnDrag(PointerData& data) override { CallLuaFunction("OnDrag", &data); }
    void OnEndDrag(PointerData& data) override { CallLuaFunction("OnEndDrag", &data); }

private:
    void Update(const Value& data);

    int _timer = -1;
};

// Shows whether the finger is on it, and tells the scripts.
class CheckInsideItem : public UIBehaviour, public IHoverHandler {
    ORVAN_TYPE(CheckInsideItem, UIBehaviour)
    static void Describe(TypeInfo& type);

public:
    using Event = Orvan::Event<bool>;

    Ref<SceneObject> GOInsideActive, GOOutsideActive; // one of them is shown
    bool IsInside = false;

    void SetIsInside(bool isInside);
    void OnPointerEnter(PointerData&) override { SetIsInside(true); }
    void OnPointerExit(PointerData&) override { SetIsInside(false); }

private:
    void OnObjectEnabled() override { SetIsInside(false); }
};

class iMonoEventListener {
public:
    virtual ~iMonoEventListener() = default;
    virtual void OnDrawGizmos() = 0;
};

// Tells listeners when developers' shapes are drawn.
class MonoEventHooker : public Behaviour {
    ORVAN_TYPE(MonoEventHooker, Behaviour)

public:
    static MonoEventHooker& Instance(); // made on first use

    void AddListener(iMonoEventListener& listener); // once
    void RemoveListener(iMonoEventListener& listener) { std::erase(mListeners, &listener); }

private:
    void OnGizmos() override;

    static inline Ref<MonoEventHooker> _instance;
    std::vector<iMonoEventListener*> mListeners;
};

} // namespace Orvan
