/*
 * Passes recognised gestures to numbered layers until one handler returns true, then announces
 * that layer and the kind of gesture on NotifyTouch. Init ties the gesture sources to handlers
 * that end in Do; taps pass the UtilClick check in OnTap on the way. TouchScreen works apart from
 * the layers and reports pointer releases to views and scripts.
 */
#include "ui/touch/TouchMgr.h"

#include "core/modules/EventKeys.h"
#include "core/modules/Facade.h"
#include "core/util/Util.h"
#include "core/util/UtilClick.h"
#include "engine/EngineTime.h"
#include "engine/device/Input.h"
#include "engine/ui/EventSystem.h"
#include "platform/GameSettings.h"

namespace Orvan {

ORVAN_DEFINE(TouchMgr)
ORVAN_DEFINE(TouchScreen)

namespace {

struct Source {
    Gesture gesture;
    void (TouchMgr::*handler)(const TouchGesture&);
};

} // namespace

// Without the object or its component no gestures are heard, but GuideEvent still reaches the
// layers through Do.
void TouchMgr::Init() {
    const SceneObject* event = SceneObject::Find("Scene/Event");
    mGestures = event ? event->GetComponent<TouchGestures>() : nullptr;
    if (!mGestures) return;
    using T = TouchEventType;
    // A double tap is handled as a further tap, and the start and end of a two-finger touch stand
    // for those of a pinch.
    const Source sources[] = {{Gesture::Tap, &TouchMgr::OnTap},
                              {Gesture::DoubleTap, &TouchMgr::OnTap},
                              {Gesture::TouchStart, &TouchMgr::On<T::TouchStart>},
                              {Gesture::TouchUp, &TouchMgr::On<T::TouchEnd>},
                              {Gesture::SwipeStart, &TouchMgr::On<T::SwipeBegin>},
                              {Gesture::Swipe, &TouchMgr::On<T::Swipe>},
                              {Gesture::SwipeEnd, &TouchMgr::On<T::SwipeEnd>},
                              {Gesture::DragStart, &TouchMgr::On<T::DragBegin>},
                              {Gesture::Drag, &TouchMgr::On<T::Drag>},
                              {Gesture::DragEnd, &TouchMgr::On<T::DragEnd>},
                              {Gesture::TwoFingerStart, &TouchMgr::On<T::PinchBegin>},
                              {Gesture::PinchIn, &TouchMgr::On<T::PinchIn>},
                              {Gesture::PinchOut, &TouchMgr::On<T::PinchOut>},
                              {Gesture::TwoFingerUp, &TouchMgr::On<T::PinchEnd>},
                              {Gesture::TouchUpOverUi, &TouchMgr::On<T::TouchUI>}};
    for (const Source& source : sources)
        mGestures->On(source.gesture) += {this, source.handler};
}

// Layers stay registered, so they get gestures again after another Init.
void TouchMgr::Clear() {
    if (!mGestures) return;
    for (int i = 0; i < static_cast<int>(Gesture::Count); ++i)
        mGestures->On(static_cast<Gesture>(i)).Clear(); // nobody else listens
    mGestures = nullptr;
}

void TouchMgr::AddLayer(const LayerPtr& layer) {
    _allLayers.emplace(layer->Layer(), layer);
}

LayerInfo& TouchMgr::operator[](int key) {
    const auto found = _allLayers.find(key);
    if (found == _allLayers.end()) throw KeyNotFound("there is no touch layer " + std::to_string(key));
    return *found->second;
}

void TouchMgr::AddEvent(int layer, int type, EventCall call) {
    if (!_allLayers.contains(layer)) AddLayer(std::make_shared<LayerInfo>(layer));
    (*this)[layer][type] = std::move(call);
}

// Clears whatever handler is set, whichever call is passed. Unlike AddEvent it throws when the
// layer doesn't exist, and a layer left without handlers remains.
void TouchMgr::RemoveEvent(int layer, int type, const EventCall&) {
    (*this)[layer][type] = nullptr;
}

void TouchMgr::OnTap(const TouchGesture& gesture) {
    if (!UtilClick::IsVaildTouch()) return;
    // Noted before the layers are asked, so a tap that nobody takes counts as well.
    UtilClick::last = EngineTime::UnscaledTime();
    Do(TouchEventType::Tap, gesture);
}

void TouchMgr::Do(int type, const TouchGesture& gesture) {
    if (!mIsTouch) return;
    // A handler that throws ends the round: the failure is reported and later layers are not asked
    // about this gesture.
    try {
        // By number: a handler may add and remove layers.
        for (auto next = _allLayers.begin(); next != _allLayers.end();) {
            // The shared pointer keeps the layer alive if its handler removes it; the copy of the
            // call below does the same for a handler that clears itself.
            const LayerPtr layer = next->second;
            const EventCall& call = std::as_const(*layer)[type];
            if (call && EventCall(call)(gesture)) {
                Facade::Channel(NotifyTouch).Dispatch<int>(layer->Layer(), type);
                return;
            }
            // With layers 1, 5 and 9, if the handler of 5 removes its layer and adds 7, the search
            // for a number above 5 finds 7 next.
            next = _allLayers.upper_bound(layer->Layer());
        }
    } catch (const std::exception& failure) {
        Util::ReportError(failure);
    }
}

// Without a finger on the screen this is false, even if a mouse is over the UI.
bool TouchMgr::IsPointerOverUIObject() {
    const EventSystem* system = EventSystem::Current();
    const std::vector<Finger>& fingers = Input::Fingers();
    return system && !fingers.empty() && system->IsPointerOverObject(fingers.front().id);
}

void TouchScreen::OnFrame() {
    if (!GameSettings::IsStarter()) return;
    // The right mouse button stands for the second finger. When both are released in one frame,
    // only the first is reported.
    const bool isFirst = Input::WasReleased(Key::MouseLeft);
    if (!isFirst && !Input::WasReleased(Key::MouseRight)) return;
    const std::int32_t key = isFirst ? ConstView::PLAY_TOUCH_EFFECT : ConstView::SECOND_FINGER_UP;
    const Vec3 place = Input::PointerPosition().ToVec3();
    Facade::View<Vec3>(key, place);
    Facade::DispatchLuaView(key, place);
}

} // namespace Orvan
