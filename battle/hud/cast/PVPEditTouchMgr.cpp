/*
 * Turns touches into events for the scripts while a line-up is edited, each with the matching
 * point on the ground. Init registers the handlers as a touch layer and Clear removes it. Moves
 * and releases are reported only while _isCanDrag is set, but the start of a touch is reported
 * regardless. The small camera class at the end skips the final camera on a press.
 */
#include "battle/hud/cast/PVPEditTouchMgr.h"

#include "battle/pvp/PVPController.h"
#include "battle/shared/UtilBattle.h"
#include "battle/view/MainCamera.h"
#include "core/modules/EventKeys.h"
#include "core/modules/Facade.h"
#include "engine/device/Input.h"

namespace Orvan {

ORVAN_DEFINE(PVPEditTouchMgr)
ORVAN_DEFINE(PVPSlowPlayCamera)

void PVPEditTouchMgr::Init() {
    constexpr int kPriority = 88888;
    _layer = std::make_shared<LayerInfo>(kPriority);
    LayerInfo& calls = *_layer;
    calls[TouchEventType::TouchStart] = {this, &PVPEditTouchMgr::OnTouchStart};
    calls[TouchEventType::TouchEnd] = {this, &PVPEditTouchMgr::OnTouchEnd};
    calls[TouchEventType::Drag] = calls[TouchEventType::Swipe] = {this, &PVPEditTouchMgr::OnDrag};
    calls[TouchEventType::DragBegin] =
        calls[TouchEventType::SwipeBegin] = {this, &PVPEditTouchMgr::OnDragBegin};
    calls[TouchEventType::DragEnd] = calls[TouchEventType::SwipeEnd] = {this, &PVPEditTouchMgr::OnDragEnd};
    TouchMgr::Instance().AddLayer(_layer);
}

void PVPEditTouchMgr::Clear() {
    // Clear may come twice or without Init; there is then no layer to remove.
    if (!_layer) return;
    TouchMgr::Instance().RemoveLayer(_layer);
    _layer = nullptr;
}

Vec3 PVPEditTouchMgr::GetPos(const Vec2& screenPos) {
    const Ray ray = MainCamera::Instance().Camera->ScreenRay(screenPos);
    float along = 0;
    UtilBattle::_rayPlane.Raycast(ray, along);
    return ray.GetPoint(along);
}

std::optional<BoxCollider::Hit> PVPEditTouchMgr::GetHit(const Vec2& screenPos) {
    const auto hits = BoxCollider::RaycastAll(MainCamera::Instance().Camera->ScreenRay(screenPos));
    return hits.empty() ? std::nullopt : std::optional(hits.front());
}

bool PVPEditTouchMgr::OnTouchStart(const TouchGesture& gesture) {
    Facade::DispatchLuaView(ConstView::PVPTouchStartEvent, GetPos(gesture.position));
    return _isCanDrag;
}

bool PVPEditTouchMgr::OnTouchEnd(const TouchGesture& gesture) {
    // CheckTouchEnd clears the flag, so its value is saved first for the answer.
    const bool wasDragging = _isCanDrag;
    CheckTouchEnd(gesture);
    return wasDragging;
}

bool PVPEditTouchMgr::OnDrag(const TouchGesture& gesture) {
    if (_isCanDrag) {
        Facade::DispatchLuaView(ConstView::PVPEditDragEvent, gesture.position, GetPos(gesture.position));
    }
    return _isCanDrag;
}

bool PVPEditTouchMgr::OnDragEnd(const TouchGesture& gesture) {
    CheckTouchEnd(gesture);
    return _isCanDrag;
}

// Both the end of a touch and the end of a drag lead here. The first to arrive reports the release
// and clears the flag, so the second finds it cleared and the scripts hear of one drag's end once.
void PVPEditTouchMgr::CheckTouchEnd(const TouchGesture& gesture) {
    if (!_isCanDrag) return;
    Facade::DispatchLuaView(ConstView::PVPEditDragEnd, GetPos(gesture.position));
    _isCanDrag = false;
}

void PVPSlowPlayCamera::OnFrame() {
    if (Input::WasPressed(Key::MouseLeft)) PVPController::Instance().SkipFinalCam();
}

} // namespace Orvan
