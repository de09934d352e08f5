#pragma once

#include "core/ObjectPools.h"
#include "core/util/UtilMath.h"
#include "engine/device/TouchGestures.h"
#include "engine/ui/PointerData.h"

namespace Orvan {

class GuideMgr;

// What the tutorial tells of a drag on its touch area. Pooled.
class GuideDragData : public Object, public IPoolableObject {
    ORVAN_TYPE(GuideDragData, Object)

    static void Describe(auto& type) {
        type.Field("GO", &GuideDragData::GO).Field("Data", &GuideDragData::Data);
    }

public:
    Ref<SceneObject> GO; // the present target
    Ref<PointerData> Data;

    std::string GetPoolType() const override { return "GuideDragData"; }
};

// The finger on the tutorial's touch area. The battle gets its touches as if they were on the scene, but
// casts only where the tutorial wants it; `DragItem` and the scripts hear of its drags.
class GuideDrag {
public:
    static constexpr int kNone = -1;

    explicit GuideDrag(GuideMgr& guide) : mGuide(guide) {}

    void OnDown(PointerData& data);
    void OnDragBegin(PointerData& data);
    void OnDrag(PointerData& data);
    void OnDragEnd(PointerData& data);
    void OnUp(PointerData& data);
    void BreakOff();             // a hidden touch area hears nothing more of the finger
    void Tap(PointerData& data); // on the target, wherever the finger is
    bool IsCanDrag() const { return _isCanDrag; }

    // Where it has to go
    int _appointedAttrID = kNone;
    Vec2 _appointedPos = Vector2Ex::Max; // in the UI camera's world
    Ref<Transform> _appointedTransform;
    bool _isAdjustPosByAngle = false;
    bool HasAppointedPos() const { return _appointedPos != Vector2Ex::Max; }
    bool IsValidMask(int entityId) const { return _appointedAttrID == kNone || _appointedAttrID == entityId; }
    bool IsValidMaskByDir(Vec2 screen) const;
    bool IsValidByHorizontalScrape(Vec2 screen) const;

private:
    TouchGesture GestureOf(const PointerData& data, Vec2 position) const;
    void Check(TouchGesture& gesture);
    void End();
    void Send(std::int32_t key, PointerData& data);
    void SendEnd(PointerData& data); // once a drag
    Vec2 AppointedScreenPos() const;

    GuideMgr& mGuide;
    bool _isCanDrag = false, _isDraging = false;
    Ref<SceneObject> _dragged; // the target when the drag began, whichever the next step has
    bool _isSent = false;      // the drag's begin, and not its end
    bool _isCastValid = false; // the drag would end on an accepted point,
    Vec2 _posTarget;           // this one of the screen
};

} // namespace Orvan
