#pragma once

#include <array>

#include "base/Event.h"
#include "engine/scene/Camera.h"

namespace Orvan {

enum class Gesture {
    Tap,
    DoubleTap,
    TouchStart,
    TouchUp,
    SwipeStart,
    Swipe,
    SwipeEnd,
    DragStart,
    Drag,
    DragEnd,
    TwoFingerStart,
    PinchIn,
    PinchOut,
    TwoFingerUp,
    TouchUpOverUi,
    Count
};

// One moment of a gesture.
struct TouchGesture {
    int fingerIndex = 0;
    int touchCount = 1;
    bool isOverUi = false;
    Vec2 position, deltaPosition;  // pixels; between two fingers their middle
    float deltaPinch = 0;          // by how much two fingers have come closer, or gone apart
    Ref<SceneObject> pickedObject; // with a collider, under the finger when it came down
    Ref<Camera> pickedCamera;
};

// Recognises the gestures of the fingers on the scene. A finger that comes down on the UI only tells when it
// is lifted. One finger drags when there is an object under it, else it swipes; a tap ends before `TouchUp`.
class TouchGestures : public Behaviour {
    ORVAN_TYPE(TouchGestures, Behaviour)

    static void Describe(auto& type) { type.Field("pickLayers", &TouchGestures::pickLayers); }

public:
    using Event = Orvan::Event<const TouchGesture&>;

    int pickLayers = 0;               // a bit for each layer whose scene objects a finger can pick
    std::vector<Ref<Camera>> cameras; // they pick after the main one, in this order
    bool isUiMode = true;             // false: the UI stops no finger
    float moveThreshold = 10;         // pixels until a touch is a movement, on a screen that is 640 high
    float longTapSeconds = 1;         // a longer touch is no tap
    float doubleTapSeconds = 0.3f;

    // The finger of this `TouchStart` drags or swipes until it is lifted, whatever others do. Nobody pinches
    // meanwhile.
    void KeepAlone(const TouchGesture& start);

    Event& On(Gesture gesture) { return mEvents[static_cast<std::size_t>(gesture)]; }

private:
    struct Touch {
        TouchGesture state;
        Vec2 start;
        double startTime = 0;
        bool isMoving = false;
        bool isTap = true; // as long as nothing speaks against it
        bool isAlone = false;
    };

    void OnFrameUpdate() override;
    void OnObjectDisabled() override { mTouches.clear(); }
    void Begin(int finger, Vec2 position);
    void Move(Touch& touch, Vec2 position);
    void End(Touch touch);
    void EndMovement(Touch& touch);
    void Pinch();
    void Pick(TouchGesture& gesture) const;
    void Raise(Gesture gesture, const TouchGesture& state);
    Touch* Find(int finger);

    std::array<Event, static_cast<std::size_t>(Gesture::Count)> mEvents;
    std::vector<Touch> mTouches;
    bool mIsPinching = false;
    float mPinchDistance = 0;
    double mLastTap = -1; // when the last tap ended
    Vec2 mLastTapPlace;
};

} // namespace Orvan
