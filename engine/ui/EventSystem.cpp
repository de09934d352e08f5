/*
 * Turns the frame's fingers and the wheel into handler calls on scene objects. Once a frame the
 * current system updates the lasting record of each finger, finds the graphic under it and runs
 * the press, move or release step; the wheel and the selected object come last. An event goes to
 * the nearest object, from the hit one upwards, with a live and enabled handler of the wanted
 * kind. The record carries what is hovered, pressed and dragged from one step to the next. Since
 * handlers may end objects or change the selection, state is mostly taken or replaced before they
 * are called.
 */
#include "engine/ui/EventSystem.h"

#include <algorithm>

#include "engine/EngineWorld.h"
#include "engine/device/Input.h"
#include "engine/device/Screen.h"
#include "engine/scene/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/UiScene.h"

namespace Orvan {

ORVAN_DEFINE(PointerData)
ORVAN_DEFINE(EventSystem)
ORVAN_DEFINE(InputModule)
ORVAN_DEFINE(EventTrigger)

namespace {

// A dead, disabled or other component counts as no handler, so the search goes on to the parent.
// The handler interfaces stand beside Behaviour in a class, not below it, which is why this needs
// a dynamic_cast.
template <class Kind> Kind* AsHandler(Component* component) {
    Behaviour* behaviour = component->IsAlive() ? As<Behaviour>(component) : nullptr;
    return behaviour && behaviour->IsActiveAndEnabled() ? dynamic_cast<Kind*>(behaviour) : nullptr;
}

template <class Kind> bool Handles(const SceneObject& object) {
    const auto components = object.Components();
    return std::any_of(components.begin(), components.end(),
                       [](Component* one) { return AsHandler<Kind>(one) != nullptr; });
}

// The nearest object from this one upwards that has a handler, or null.
template <class Kind> SceneObject* HandlerOf(SceneObject* object) {
    for (const Transform* at = object ? &object->GetTransform() : nullptr; at; at = at->Parent()) {
        if (Handles<Kind>(at->GetSceneObject())) return &at->GetSceneObject();
    }
    return nullptr;
}

// Calls every handler on the object; callbacks may end any of them.
template <class Kind, class... Args, class... Given>
void Send(const Ref<SceneObject>& object, void (Kind::*event)(Args...), Given&... given) {
    // Callers pass on what a search has found without looking, so null must do nothing here.
    if (!object) return;
    const auto components = object->Components();
    // A copy, since a handler may add or remove components during the walk. Each one is tested
    // again right before its call, so one that an earlier handler has disabled is passed over.
    const std::vector<Ref<Component>> all(components.begin(), components.end());
    for (const Ref<Component>& one : all) {
        if (Kind* handler = one ? AsHandler<Kind>(one.get()) : nullptr)
            Guarded(*one, "pointer event", [&] { (handler->*event)(given...); });
    }
}

bool IsAbove(const SceneObject* above, const SceneObject* object) {
    return above && object && object->GetTransform().IsBelow(above->GetTransform());
}

// Leaves what the finger is no longer on, and enters what it is on now, with all that lies above them.
void Hover(PointerData& data, SceneObject* now) {
    // Replaced before any call, so handlers already see the new target. Going from C in A/B/C to D
    // in A/D, C and B get the exit, the walk stops at A because it holds both, and then D gets the
    // enter.
    const Ref<SceneObject> old = std::exchange(data.pointerEnter, now);
    if (old == now) return;
    for (Ref<SceneObject> at = old; at && !IsAbove(at.get(), data.pointerEnter.get());) {
        const Transform* parent = at->GetTransform().Parent();
        // Taken before the call, as the handler may end the object or move it elsewhere.
        const Ref<SceneObject> next = parent ? &parent->GetSceneObject() : nullptr;
        Send(at, &IHoverHandler::OnPointerExit, data);
        at = next;
    }
    for (Ref<SceneObject> at = now; at && !IsAbove(at.get(), old.get());) {
        const Transform* parent = at->GetTransform().Parent();
        const Ref<SceneObject> next = parent ? &parent->GetSceneObject() : nullptr;
        Send(at, &IHoverHandler::OnPointerEnter, data);
        at = next;
    }
}

// One refusing handler is enough to refuse for the object. An object without drag handlers passes,
// so this is asked of objects that HandlerOf has found.
bool TakesDrag(const SceneObject& object, const PointerData& data) {
    const auto components = object.Components();
    return std::none_of(components.begin(), components.end(), [&](Component* one) {
        const IDragHandler* handler = AsHandler<IDragHandler>(one);
        return handler && !handler->TakesDrag(data);
    });
}

SceneObject* ObjectOf(const Graphic* hit) {
    return hit ? &hit->GetSceneObject() : nullptr;
}

} // namespace

EventSystem* EventSystem::Current() {
    // When several are listed the first counts. The others return at once from OnFrameUpdate, so a
    // touch is handled once.
    return All().empty() ? nullptr : All().front();
}

void EventSystem::OnObjectDestroyed() {
    // The records were made by DataOf and end with the system. The list is emptied first, so
    // nothing called meanwhile finds a record that is going away.
    for (const Ref<PointerData>& data : std::exchange(mPointers, {}))
        if (data) ObjectHeap::Destroy(*data);
}

PointerData& EventSystem::DataOf(int finger) {
    for (const Ref<PointerData>& data : mPointers) {
        if (data->pointerId == finger) return *data;
    }
    // The record is an object of its own, so the returned reference holds even when the list
    // grows. It stays after the finger is lifted and serves the next touch with the same id.
    PointerData* data = New<PointerData>();
    data->pointerId = finger;
    mPointers.push_back(data);
    return *data;
}

bool EventSystem::IsPointerOverObject() const {
    // Release empties pointerEnter, so the records of lifted fingers don't count.
    return std::any_of(mPointers.begin(), mPointers.end(),
                       [](const Ref<PointerData>& data) { return static_cast<bool>(data->pointerEnter); });
}

bool EventSystem::IsPointerOverObject(int finger) const {
    return std::any_of(mPointers.begin(), mPointers.end(), [&](const Ref<PointerData>& data) {
        return data->pointerId == finger && data->pointerEnter;
    });
}

bool EventSystem::IsPressed(const SceneObject& object) const {
    return std::any_of(mPointers.begin(), mPointers.end(), [&](const Ref<PointerData>& data) {
        // While the object itself is dragged the finger may leave it. If a list around a button
        // takes the drag, Move empties pointerPress and the button is no longer pressed.
        return data->pointerPress == &object &&
               (data->pointerDrag == &object || IsAbove(&object, data->pointerEnter.get()));
    });
}

bool EventSystem::HasMoved(const PointerData& data) const {
    // Measured straight from the press, not along the path. With a threshold of 10 and a fineness
    // of 2, 20 pixels are enough and 19 are not.
    return Vec2::Distance(data.position, data.pressPosition) >= dragThreshold * Screen::Fineness();
}

SceneObject* EventSystem::DraggedAround(const SceneObject& object) {
    // Starts at the parent, so each step of the loops in Press and Move climbs and they end at the
    // root.
    const Transform* parent = object.GetTransform().Parent();
    return parent ? HandlerOf<IDragHandler>(&parent->GetSceneObject()) : nullptr;
}

void EventSystem::Select(SceneObject* object) {
    if (mSelected == object) return;
    const Ref<SceneObject> old = std::exchange(mSelected, object);
    Send(old, &ISelectHandler::OnDeselect);
    // OnDeselect may have selected something else, and that inner call has already told the newer
    // object. The one chosen here is then no longer told.
    if (mSelected == object) Send(mSelected, &ISelectHandler::OnSelect);
}

void EventSystem::OnFrameUpdate() {
    if (Current() != this) return;
    const std::vector<Finger> fingers = Input::Fingers(); // a handler may touch again
    for (const Finger& finger : fingers) {
        PointerData& data = DataOf(finger.id);
        // A new touch has no way behind it, but its record may still hold the last place of an
        // earlier one. Lifted at x 100 and put down at 300, the finger has a delta of 0, not 200.
        data.delta = finger.phase == Finger::Down ? Vec2{0, 0} : finger.position - data.position;
        data.position = finger.position;
        Graphic* hit = UiScene::At(finger.position);
        if (finger.phase == Finger::Down) {
            Press(data, hit);
        } else {
            Hover(data, ObjectOf(hit));
            if (data.delta != Vec2{0, 0}) Move(data);
        }
        // Looked up again, since the handlers called above may have hidden, moved or ended what
        // was hit.
        if (finger.phase == Finger::Up) Release(data, UiScene::At(finger.position));
    }
    if (Input::Wheel() != Vec2{0, 0}) Scroll();
    Send(mSelected, &ISelectHandler::OnUpdateSelected);
}

void EventSystem::Press(PointerData& data, Graphic* hit) {
    const Ref<SceneObject> object = ObjectOf(hit);
    Canvas* canvas = hit ? hit->GetCanvas() : nullptr;
    data.pressCamera = canvas ? canvas->EventCamera() : nullptr;
    data.pressPosition = data.position;
    data.eligibleForClick = true;
    data.dragging = false;
    Hover(data, object.get());
    // A press on a child of the selected object keeps the selection, as the search upwards ends at
    // the same object. Selecting something new is left to the handlers.
    if (mSelected && HandlerOf<ISelectHandler>(object.get()) != mSelected.get()) Select(nullptr);

    const Ref<SceneObject> pressed = HandlerOf<IPressHandler>(object.get());
    data.pointerDrag = HandlerOf<IDragHandler>(object.get());
    // An object that takes only clicks is remembered as pressed too, because Release wants the
    // same object at both ends. It gets no OnPointerDown.
    data.pointerPress = pressed ? pressed : Ref<SceneObject>(HandlerOf<IClickHandler>(object.get()));
    Send(pressed, &IPressHandler::OnPointerDown, data);
    // What lies around may get the drag in the end.
    for (Ref<SceneObject> at = data.pointerDrag; at;) {
        // Each object that refuses is told, up to and including the first that accepts.
        // pointerDrag stays the innermost one, since Move asks again once the finger has gone far
        // enough.
        const Ref<SceneObject> next = TakesDrag(*at, data) ? nullptr : DraggedAround(*at);
        Send(at, &IDragHandler::OnInitializePotentialDrag, data);
        at = next;
    }
}

void EventSystem::Move(PointerData& data) {
    if (!data.pointerDrag) return;
    if (!data.dragging) {
        // Until then nothing is sent, and a trembling finger can still click.
        if (!HasMoved(data)) return;
        // If all refuse, pointerDrag ends up null and later moves of this touch stop at the first
        // line.
        while (data.pointerDrag && !TakesDrag(*data.pointerDrag, data))
            data.pointerDrag = DraggedAround(*data.pointerDrag);
        if (!data.pointerDrag) return; // it remains a press
        data.dragging = true;
        Send(data.pointerDrag, &IDragHandler::OnBeginDrag, data);
    }
    // Whoever drags something else clicks nothing.
    if (data.pointerPress != data.pointerDrag) {
        data.eligibleForClick = false;
        // Emptied here, so Release sends no second OnPointerUp. On later moves this sends to null,
        // which does nothing. An object that takes both the press and the drag keeps its press.
        Send(std::exchange(data.pointerPress, nullptr), &IPressHandler::OnPointerUp, data);
    }
    Send(data.pointerDrag, &IDragHandler::OnDrag, data);
}

void EventSystem::Release(PointerData& data, Graphic* hit) {
    const Ref<SceneObject> pressed = std::exchange(data.pointerPress, nullptr);
    // Found before OnPointerUp runs, as that may change what lies under the finger.
    const Ref<SceneObject> clicked = HandlerOf<IClickHandler>(ObjectOf(hit));
    Send(pressed, &IPressHandler::OnPointerUp, data);
    // Pressing a button's label and releasing on its icon is a click, because both lead up to the
    // button.
    if (pressed && pressed == clicked && data.eligibleForClick)
        Send(clicked, &IClickHandler::OnPointerClick, data);
    data.eligibleForClick = false;
    const Ref<SceneObject> dragged = std::exchange(data.pointerDrag, nullptr);
    // pointerDrag is set by the press alone, so only a drag that has begun gets an end. The flag
    // is cleared after the call, and the handler still sees it set.
    if (data.dragging) Send(dragged, &IDragHandler::OnEndDrag, data);
    data.dragging = false;
    Hover(data, nullptr);
}

void EventSystem::Scroll() {
    PointerData& data = DataOf(Finger::Mouse);
    // Set here as well, since the mouse's record may be new or left from an earlier touch.
    data.position = Input::PointerPosition();
    data.scrollDelta = Input::Wheel();
    Send(Ref<SceneObject>(HandlerOf<IScrollHandler>(ObjectOf(UiScene::At(data.position)))),
         &IScrollHandler::OnScroll, data);
}

} // namespace Orvan
