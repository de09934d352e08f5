#pragma once

#include <map>

#include "core/SBehaviour.h"
#include "core/Singleton.h"
#include "engine/device/TouchGestures.h"

namespace Orvan {

// Numbers of the gestures that touch layers handle.
struct TouchEventType {
    static constexpr int None = 0;
    static constexpr int Tap = 1;
    static constexpr int TouchStart = 2;
    static constexpr int Swipe = 3;
    static constexpr int SwipeBegin = 4;
    static constexpr int SwipeEnd = 5;
    static constexpr int Drag = 6;
    static constexpr int DragBegin = 7;
    static constexpr int DragEnd = 8;
    static constexpr int PinchBegin = 9;
    static constexpr int PinchIn = 10;
    static constexpr int PinchOut = 11;
    static constexpr int PinchEnd = 12;
    static constexpr int TouchEnd = 13;
    static constexpr int TouchUI = 14;
    static constexpr int Count = 15;
};

// True when it has handled the gesture: later layers are not asked.
using EventCall = Handler<bool(const TouchGesture& gesture)>;

// One who takes gestures, with a handler for each kind. Lower numbers are asked first.
class LayerInfo {
public:
    explicit LayerInfo(int layer) : _layer(layer) {}

    int Layer() const { return _layer; }
    const EventCall& operator[](int type) const { return At(_calls, type); } // empty for none
    EventCall& operator[](int type) { return At(_calls, type); }

private:
    int _layer;
    std::array<EventCall, TouchEventType::Count> _calls;
};

// Offers the gestures of the fingers to the touch layers, one after the other until one takes it, and tells
// the touch channel which one did.
class TouchMgr : public QSingleton<TouchMgr> {
    ORVAN_TYPE(TouchMgr, Object)

public:
    using LayerPtr = std::shared_ptr<LayerInfo>;

    void Init(); // listens to the gestures recognised on the object "Scene/Event"
    void Clear();
    static void SetTouchEnabled(bool enable) { Instance().mIsTouch = enable; } // false drops every gesture

    void AddLayer(const LayerPtr& layer); // nothing when its number is taken
    void RemoveLayer(const LayerPtr& layer) { RemoveLayer(layer->Layer()); } // whichever has its number
    void RemoveLayer(int key) { _allLayers.erase(key); }
    LayerInfo& operator[](int key); // throws `KeyNotFound`

    // Sets or clears one handler; the first one makes the layer.
    void AddEvent(int layer, int type, EventCall call);
    void RemoveEvent(int layer, int type, const EventCall& call);

    void KeepAlone(const TouchGesture& start) const {
        if (mGestures) mGestures->KeepAlone(start);
    }

    void GuideEvent(int type, const TouchGesture& gesture) { Do(type, gesture); } // from the tutorial
    void Do(int type, const TouchGesture& gesture);
    static bool IsPointerOverUIObject(); // the first finger

private:
    void OnTap(const TouchGesture& gesture);
    template <int Type> void On(const TouchGesture& gesture) { Do(Type, gesture); }

    std::map<int, LayerPtr> _allLayers;
    bool mIsTouch = true;
    Ref<TouchGestures> mGestures;
};

// Tells views and scripts where a finger, or the second one, has been lifted.
class TouchScreen : public SBehaviourForUpdate {
    ORVAN_TYPE(TouchScreen, SBehaviourForUpdate)

protected:
    void OnFrame() override;
};

} // namespace Orvan
