/*
 * Turns the fingers of a frame into gesture events. New and moved fingers are handled first, then
 * the pinch of two, and lifted fingers last, so that a final movement is told before its end. What
 * lies under a finger is looked up once, when it comes down, and makes its movement a drag or a
 * swipe. Handlers run in between and may change the list of touches, so events are raised from
 * copies.
 */
#include "engine/device/TouchGestures.h"

#include <algorithm>

#include "engine/EngineTime.h"
#include "engine/EngineWorld.h"
#include "engine/device/Input.h"
#include "engine/device/Screen.h"
#include "engine/scene/Collider.h"
#include "engine/ui/UiScene.h"

namespace Orvan {

ORVAN_DEFINE(TouchGestures)

void TouchGestures::OnFrameUpdate() {
    const std::vector<Finger> fingers = Input::Fingers();
    for (const Finger& finger : fingers) {
        if (finger.phase == Finger::Down) {
            Begin(finger.id, finger.position);
        } else if (Touch* touch = Find(finger.id)) {
            Move(*touch, finger.position);
        }
    }
    Pinch();
    for (const Finger& finger : fingers) {
        if (finger.phase != Finger::Up) continue;
        const auto touch = std::find_if(mTouches.begin(), mTouches.end(),
                                        [&](const Touch& one) { return one.state.fingerIndex == finger.id; });
        if (touch == mTouches.end()) continue;
        Touch ended = std::move(*touch);
        // Out of the list before `End`, which gives the touches still in it a new start.
        mTouches.erase(touch);
        End(std::move(ended));
    }
}

TouchGestures::Touch* TouchGestures::Find(int finger) {
    const auto found = std::find_if(mTouches.begin(), mTouches.end(),
                                    [&](const Touch& one) { return one.state.fingerIndex == finger; });
    return found == mTouches.end() ? nullptr : &*found;
}

void TouchGestures::KeepAlone(const TouchGesture& start) {
    Touch* touch = Find(start.fingerIndex);
    // A gesture that is made up, such as the tutorial's, may have the number of a finger elsewhere.
    if (touch && touch->start == start.position) touch->isAlone = true;
}

void TouchGestures::Raise(Gesture gesture, const TouchGesture& state) {
    const TouchGesture copy = state; // a handler may end the touch it stands in
    Guarded(*this, "gesture", [&] { On(gesture)(copy); });
}

void TouchGestures::Pick(TouchGesture& gesture) const {
    const auto pick = [&](Camera* camera) {
        if (!camera || !camera->IsActiveAndEnabled()) return false;
        const auto hits = BoxCollider::RaycastAll(camera->ScreenRay(gesture.position), pickLayers);
        if (hits.empty()) return false;
        gesture.pickedObject = &hits.front().collider->GetSceneObject();
        gesture.pickedCamera = camera;
        return true;
    };
    // The first camera that hits something wins, even if a later one would hit too. Without a hit
    // `pickedObject` stays null and the finger swipes.
    if (pick(Camera::Main())) return;
    for (const Ref<Camera>& camera : cameras)
        if (pick(camera.get())) return;
}

void TouchGestures::Begin(int finger, Vec2 position) {
    Touch touch;
    touch.state.fingerIndex = finger;
    touch.state.position = touch.start = position;
    touch.state.isOverUi = isUiMode && UiScene::At(position);
    touch.startTime = EngineTime::Time();
    if (!touch.state.isOverUi) Pick(touch.state);
    // Added before the event is raised, so that a handler of `TouchStart` can already find it
    // through `KeepAlone`.
    mTouches.push_back(touch);
    if (!touch.state.isOverUi) Raise(Gesture::TouchStart, touch.state);
}

void TouchGestures::Move(Touch& touch, Vec2 position) {
    TouchGesture& state = touch.state;
    // Updated even for a touch that raises nothing below, as `Pinch` takes the middle of both
    // movements.
    state.deltaPosition = position - state.position;
    state.position = position;
    if (state.isOverUi || (mIsPinching && !touch.isAlone) || state.deltaPosition == Vec2{0, 0}) return;
    const bool isDrag = static_cast<bool>(state.pickedObject);
    const TouchGesture now = state;
    if (!touch.isMoving) {
        // Measured from the start and not from the last frame, so slow movement adds up. On a
        // screen whose shorter side is 1280, a threshold of 10 means 20 pixels.
        if (Vec2::Distance(position, touch.start) < moveThreshold * Screen::Fineness()) return;
        touch.isMoving = true;
        touch.isTap = false;
        Raise(isDrag ? Gesture::DragStart : Gesture::SwipeStart, now);
    }
    Raise(isDrag ? Gesture::Drag : Gesture::Swipe, now);
}

void TouchGestures::EndMovement(Touch& touch) {
    if (!std::exchange(touch.isMoving, false)) return;
    Raise(touch.state.pickedObject ? Gesture::DragEnd : Gesture::SwipeEnd, touch.state);
}

void TouchGestures::Pinch() {
    std::vector<Touch*> pair;
    for (Touch& touch : mTouches) {
        if (!touch.state.isOverUi && pair.size() < 2) pair.push_back(&touch);
    }
    if (pair.size() < 2) return;
    TouchGesture both = pair[0]->state;
    both.touchCount = 2;
    both.position = (pair[0]->state.position + pair[1]->state.position) / 2;
    both.deltaPosition = (pair[0]->state.deltaPosition + pair[1]->state.deltaPosition) / 2;
    const float distance = Vec2::Distance(pair[0]->state.position, pair[1]->state.position);
    // At the first frame of a pinch the stored distance is an old one, but `change` is used only
    // from the second on. From 200 to 230 pixels it is 30, a `PinchOut`.
    const float change = distance - std::exchange(mPinchDistance, distance);
    if (!std::exchange(mIsPinching, true)) {
        // Copied while `isMoving` still tells who was moving. The live touches are reset before
        // the first handler runs, and the copies then raise the end of their swipe or drag.
        const Touch ended[] = {*pair[0], *pair[1]};
        for (Touch* touch : pair) {
            touch->isMoving &= touch->isAlone;
            touch->isTap = false;
        }
        for (Touch touch : ended)
            if (!touch.isAlone) EndMovement(touch);
        Raise(Gesture::TwoFingerStart, both);
    } else if (change != 0 && std::ranges::none_of(mTouches, &Touch::isAlone)) {
        both.deltaPinch = std::abs(change);
        Raise(change < 0 ? Gesture::PinchIn : Gesture::PinchOut, both);
    }
}

void TouchGestures::End(Touch touch) {
    if (touch.state.isOverUi) return Raise(Gesture::TouchUpOverUi, touch.state);
    const bool isPinch = mIsPinching;
    if (isPinch) {
        // Any finger off the UI that is lifted ends the pinch, a third one too. If two others
        // stay, the next frame starts a new one.
        mIsPinching = false;
        for (Touch& other : mTouches) // the finger that stays begins a new movement
            other.start = other.state.position;
        TouchGesture both = touch.state;
        both.touchCount = 2;
        Raise(Gesture::TwoFingerUp, both);
    }
    EndMovement(touch);
    const double now = EngineTime::Time();
    if (touch.isTap && !isPinch && now - touch.startTime <= static_cast<double>(longTapSeconds)) {
        // A second tap forgets the first, so that a third begins anew: taps ending at 1.0, 1.2 and
        // 1.4 seconds in one place give `Tap`, `DoubleTap`, `Tap`.
        const bool isSecond =
            mLastTap >= 0 && now - mLastTap <= static_cast<double>(doubleTapSeconds) &&
            Vec2::Distance(mLastTapPlace, touch.state.position) < 4 * moveThreshold * Screen::Fineness();
        mLastTap = isSecond ? -1 : now;
        mLastTapPlace = touch.state.position;
        Raise(isSecond ? Gesture::DoubleTap : Gesture::Tap, touch.state);
    }
    Raise(Gesture::TouchUp, touch.state);
}

} // namespace Orvan
