/*
 * Turns pointer events on the tutorial's touch area into gestures for the battle and drag messages
 * for listeners. OnDown decides whether the finger may drag. Check then compares the finger with
 * the appointed point or entity, moves an accepted one onto it and leaves the result in
 * _isCastValid and _posTarget, from which OnUp takes the place where the touch ends. Messages
 * start with OnDragBegin and close once, whether OnDragEnd or BreakOff comes first.
 */
#include "ui/guide/GuideDrag.h"

#include "base/Finally.h"
#include "core/modules/EventKeys.h"
#include "core/modules/Facade.h"
#include "ui/UICamera.h"
#include "ui/guide/GuideBattle.h"
#include "ui/guide/GuideMgr.h"
#include "ui/touch/TouchMgr.h"

namespace Orvan {

ORVAN_DEFINE_AS(GuideDragData, "Orvan.Guide.GuideDragData")

namespace {

Vec2 OnScreen(const Vec3& scene) {
    const Camera* camera = Camera::Main();
    return camera ? camera->WorldToScreen(scene).ToVec2() : Vec2{0, 0};
}

} // namespace

TouchGesture GuideDrag::GestureOf(const PointerData& data, Vec2 position) const {
    return {.position = position,
            .deltaPosition = data.delta,
            .pickedObject = mGuide._currentRaycastGO,
            .pickedCamera = Camera::Main()};
}

void GuideDrag::Tap(PointerData& data) {
    const Ref<Transform>& target = mGuide._currentSceneRaycastTransform;
    const TouchGesture gesture = GestureOf(data, target ? OnScreen(target->Position()) : Vec2{0, 0});
    // The three events make a whole touch, during which IsCanDrag has to answer true; the real
    // finger's state is put back afterwards.
    const bool couldDrag = std::exchange(_isCanDrag, true);
    for (const int type : {TouchEventType::TouchStart, TouchEventType::Tap, TouchEventType::TouchEnd})
        TouchMgr::Instance().GuideEvent(type, gesture);
    _isCanDrag = couldDrag;
}

void GuideDrag::OnDown(PointerData& data) {
    TouchGesture gesture = GestureOf(data, data.position);
    const Ref<Transform>& target = mGuide._currentSceneRaycastTransform;
    // An appointed transform allows the drag from anywhere on the area; without one the finger
    // must come down on the target itself.
    _isCanDrag = _isCanDrag || _appointedTransform ||
                 (target && &target->GetSceneObject() == IGuideBattle::Get().FindViewAt(data.position));
    // With nothing appointed, Check accepts the point under the finger, so lifting without a drag
    // ends the touch there. With a goal, the cast stays invalid until a drag reaches it.
    if (_isCanDrag && !HasAppointedPos() && _appointedAttrID == kNone) Check(gesture);
    // While no step runs, the battle would begin a cast, and never hear that the finger is lifted.
    if (_isCanDrag || mGuide.IsRunning())
        TouchMgr::Instance().GuideEvent(TouchEventType::TouchStart, gesture);
}

void GuideDrag::OnDragBegin(PointerData& data) {
    _isDraging = true;
    TouchMgr::Instance().GuideEvent(TouchEventType::DragBegin, GestureOf(data, data.position));
    // End brings the focus and the finger back.
    if (_isCanDrag) {
        Facade::DispatchLuaCtrl(ConstCtrl::GuideSetFocus, false);
        mGuide.ShowFinger(false);
    }
    _dragged = mGuide._currentRaycastGO;
    _isSent = true;
    Send(ConstCtrl::GuideDragBegin, data);
}

void GuideDrag::OnDrag(PointerData& data) {
    if (_isCanDrag) {
        TouchGesture gesture = GestureOf(data, data.position);
        Check(gesture);
        TouchMgr::Instance().GuideEvent(TouchEventType::Drag, gesture);
        IGuideBattle::Get().SetCastRangeVisible(_isCastValid); // the drag has shown it
    }
    // After BreakOff the listeners have had their end, so later moves of the same finger are not
    // passed on.
    if (_isSent) Send(ConstCtrl::GuideDrag, data);
}

void GuideDrag::OnDragEnd(PointerData& data) {
    if (_isCanDrag) TouchMgr::Instance().GuideEvent(TouchEventType::DragEnd, GestureOf(data, data.position));
    End();
    SendEnd(data);
}

void GuideDrag::OnUp(PointerData& data) {
    // End clears this flag, so OnUp has to come before OnDragEnd if the touch is to be closed
    // here.
    if (std::exchange(_isCanDrag, false)) {
        // A refused point becomes Vector2Ex::Max, the position with which BreakOff casts nothing.
        const Vec2 place = _isCastValid ? _posTarget : Vector2Ex::Max;
        TouchMgr::Instance().GuideEvent(TouchEventType::TouchEnd, GestureOf(data, place));
        End();
    }
    _isCastValid = false;
    IGuideBattle::Get().SetCastRangeVisible(false);
    Facade::DispatchLuaCtrl(ConstCtrl::GuideSetFocus, true);
}

void GuideDrag::BreakOff() {
    if (std::exchange(_isCanDrag, false)) {
        TouchMgr::Instance().GuideEvent(TouchEventType::TouchEnd,
                                        {.position = Vector2Ex::Max}); // casts nothing
        End();
    } else if (_isDraging) {
        End();
    }
    if (!_isSent) return;
    // There is no pointer event to pass on, so a temporary one carries the end. It is destroyed
    // right after, and listeners must not keep it.
    const Ref<PointerData> none = New<PointerData>();
    none->position = Vector2Ex::Max;
    SendEnd(*none);
    ObjectHeap::Destroy(*none);
}

void GuideDrag::End() {
    mGuide.ShowFinger(true);
    IGuideBattle::Get().HideRanges();
    Facade::DispatchLuaCtrl(ConstCtrl::GuideSetFocus, true);
    _isCanDrag = _isDraging = _isCastValid = false;
}

void GuideDrag::SendEnd(PointerData& data) {
    if (std::exchange(_isSent, false)) Send(ConstCtrl::GiodeDragEnd, data);
}

void GuideDrag::Send(std::int32_t key, PointerData& data) {
    auto* drag = ObjectPoolMgr::Instance().GetObject<GuideDragData>("GuideDragData");
    // The data returns to the pool on leaving, so listeners have to take what they need during the
    // dispatch.
    const Finally giveBack{[drag] { ObjectPoolMgr::Instance().DisposeObject(drag); }};
    drag->GO = _dragged;
    drag->Data = &data;
    Facade::Channel(NotifyCtrl).DispatchCSAndLua<GuideDragData*>(key, drag);
}

void GuideDrag::Check(TouchGesture& gesture) {
    IGuideBattle& battle = IGuideBattle::Get();
    const Ref<Transform>& target = mGuide._currentSceneRaycastTransform;
    // A reference into the caller's gesture: moving the finger here also moves the touch that the
    // caller sends to the battle.
    Vec2& finger = gesture.position;
    std::optional<Vec2> goal;
    // Stays true when nothing is appointed or the appointed entity has no position; the finger is
    // then taken as it is.
    bool isAccepted = true;
    if (HasAppointedPos()) {
        using Skill = IGuideBattle::Skill;
        const Skill skill = target ? battle.GetActiveSkill(target->GetSceneObject()) : Skill::None;
        // With no skill to cast there is nothing to judge, and the former result stays.
        if (skill == Skill::None) return;
        goal = AppointedScreenPos();
        // A horizontal scrape is judged by height alone, the angle mode by direction from the
        // target, and other skills by distance to the goal.
        isAccepted = skill == Skill::HorizontalScrape ? IsValidByHorizontalScrape(finger)
                     : _isAdjustPosByAngle
                         ? IsValidMaskByDir(finger)
                         : Vec2::Distance(finger, *goal) <= GuideMgr::DISTANCE_APPOINTED_POS;
        if (isAccepted) finger = *goal;
    } else if (const auto place = battle.GetPosition(_appointedAttrID); _appointedAttrID != kNone && place) {
        isAccepted = Vec2::Distance(finger, OnScreen(*place)) <= GuideMgr::DISTANCE_APPOINTED_ID;
        if (isAccepted) finger = OnScreen(*place);
    }
    _isCastValid = isAccepted;
    _posTarget = finger;
    // The ranges guide a finger that is off the goal, and they need a target to be drawn for.
    if (isAccepted || !target) {
        battle.HideRanges();
    } else {
        battle.ShowRanges(target->GetSceneObject(), finger, goal, _appointedAttrID);
    }
    battle.SetCastRangeVisible(isAccepted);
}

Vec2 GuideDrag::AppointedScreenPos() const {
    // The appointed point lies in the UI camera's world and the target in the main camera's, so
    // both are compared as points of the screen.
    return UICamera::Instance().WorldToScreenPoint(_appointedPos.ToVec3()).ToVec2();
}

bool GuideDrag::IsValidByHorizontalScrape(Vec2 screen) const {
    constexpr float kHeight = 80;
    if (!HasAppointedPos() || !mGuide._currentSceneRaycastTransform) return true;
    // A goal at y 300 accepts y from 220 to 380, at whatever x.
    return std::abs(screen.y - AppointedScreenPos().y) <= kHeight;
}

bool GuideDrag::IsValidMaskByDir(Vec2 screen) const {
    const Ref<Transform>& target = mGuide._currentSceneRaycastTransform;
    if (!HasAppointedPos() || !target) return true;
    const Vec2 from = OnScreen(target->Position());
    // Distance plays no part: with the target at (0, 0) and the goal at (100, 0), a finger at
    // (300, 0) is off by an angle of 0.
    return Vec2::Angle(screen - from, AppointedScreenPos() - from) < GuideMgr::ANGLE_FOR_ADSORB;
}

} // namespace Orvan
