#pragma once

#include "core/SBehaviour.h"
#include "core/Singleton.h"
#include "engine/scene/Collider.h"
#include "ui/touch/TouchMgr.h"

namespace Orvan {

// Tells the scripts where fingers touch the ground while the player places the heroes for a fight.
class PVPEditTouchMgr : public QSingleton<PVPEditTouchMgr> {
    ORVAN_TYPE(PVPEditTouchMgr, Object)

public:
    void Init(); // from here on it hears of touches
    void Clear();
    void SetDrag(bool doDrag) { _isCanDrag = doDrag; } // for one drag

    static Vec3 GetPos(const Vec2& screenPos);                            // on the ground
    static std::optional<BoxCollider::Hit> GetHit(const Vec2& screenPos); // the nearest

private:
    bool OnTouchStart(const TouchGesture& gesture);
    bool OnTouchEnd(const TouchGesture& gesture);
    bool OnDrag(const TouchGesture& gesture);
    bool OnDragBegin(const TouchGesture&) { return _isCanDrag; }
    bool OnDragEnd(const TouchGesture& gesture);
    void CheckTouchEnd(const TouchGesture& gesture);

    TouchMgr::LayerPtr _layer;
    bool _isCanDrag = false;
};

// Ends the slow camera of the last blow at a touch.
class PVPSlowPlayCamera : public SBehaviourForUpdate {
    ORVAN_TYPE(PVPSlowPlayCamera, SBehaviourForUpdate)

protected:
    void OnFrame() override;
};

} // namespace Orvan
