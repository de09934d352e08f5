/*
 * Lets a horizontal scroll view come to rest at one of two places, half a view's width apart. The
 * set and move calls go through Go, a finished drag through EndDrag and Decide, and both end in
 * Glide, which runs one tween on the content's position. Fit derives the sizes and the distance
 * from the view, so it has to run before a resting place is computed. Sync then puts the gliding
 * element and the followers where the content's position asks for them.
 */
#include "ui/widgets/scroll/StickOnBorder.h"

#include <algorithm>

#include "engine/scene/Tween.h"
#include "engine/ui/Canvas.h"
#include "ui/LuaPanel.h"
#include "ui/widgets/ScriptCall.h"
#include "ui/widgets/scroll/ScrollRectEx.h"

namespace Orvan {

ORVAN_DEFINE(StickOnBorder)

namespace {

constexpr float kTurn = 100; // a longer drag goes to the other side

// Takes out the first equal entry only, so what was added twice needs two removals. An entry that
// is not there changes nothing.
template <class T> void Remove(std::vector<T>& list, const T& one) {
    const auto found = std::find(list.begin(), list.end(), one);
    if (found != list.end()) list.erase(found);
}

// Copies Position() and not the local one, so a follower need not share the panel's parent. Empty
// entries are skipped.
void Put(const std::vector<Ref<Transform>>& followers, const Ref<Transform>& place) {
    for (const Ref<Transform>& one : followers)
        if (one) one->SetPosition(place->Position());
}

} // namespace

void StickOnBorder::Describe(TypeInfo& type) {
    using S = StickOnBorder;
    type.Field("IsCanDrag", &S::IsCanDrag)
        .Field("IsSetToAdjustSize", &S::IsSetToAdjustSize)
        .Field("ContentMid", &S::ContentMid)
        .Field("ContentRight", &S::ContentRight)
        .Field("ContentLeft", &S::ContentLeft)
        .Field("FullDuration", &S::FullDuration)
        .Field("MinDuration", &S::MinDuration)
        .Field("NearMinDuration", &S::NearMinDuration)
        .Field("PosLeft", &S::PosLeft)
        .Field("PosRight", &S::PosRight);
}

void StickOnBorder::OnObjectCreated() {
    Scv = GetComponent<ScrollRectEx>();
    Content = Scv->content;
    // Comes first: Sync reads PosLeft and PosRight, and a waiting Go needs Offset.
    Fit();
    Sync();
    if (std::exchange(mIsWaiting, false)) Go(LastDirection, 0);
}

// With a view 800 wide the content becomes 1200, the panels stand at 400 and 800 and Offset is
// 400, so the content rests at 0 or at -400.
void StickOnBorder::Fit() {
    const Vec2 size = mSize = GetTransform().RectSize();
    Content->AddRect().sizeDelta = {1.5f * size.x, size.y};
    if (IsSetToAdjustSize) ContentLeft->AddRect().sizeDelta = ContentRight->AddRect().sizeDelta = size;
    ContentLeft->SetLocalPosition({0.5f * size.x, 0, 0});
    ContentRight->SetLocalPosition({size.x, 0, 0});
    Offset = static_cast<int>(0.5f * size.x);
    // Overwrites the x that was set for these two fields, while y and z stay. At a width of 800
    // they become 598 and 618.
    PosLeft.x = ContentLeft->LocalPosition().x + 198;
    PosRight.x = ContentRight->LocalPosition().x - 182;
}

void StickOnBorder::OnFrameUpdate() {
    Canvas* canvas = GetSceneObject().GetComponentInParents<Canvas>();
    const Vec2 window = canvas ? canvas->Root().GetTransform().RectSize() : Vec2();
    if (std::exchange(mWindow, window) != window) Sync(); // it may stand at an edge
    if (GetTransform().RectSize() == mSize) return;
    Fit();
    if (mIsDragged) return; // it goes on from there
    // The running glide heads for a place made from the old Offset, so one without duration to the
    // new place replaces it.
    if (_tweenMove) return Glide(LastDirection, 0);
    Scv->StopMovement();
    Content->AddRect().anchoredPosition = {PositionAt(LastDirection), 0};
    Sync();
}

void StickOnBorder::OnObjectEnabled() {
    // Has to be set before Sync, which leaves the followers alone without it.
    _isNeedSyncPos = true;
    Sync();                    // a glide goes on while it is hidden
    if (mIsDragged) EndDrag(); // it was hidden under the finger
}

// The tween's functions hold this object, so the glide must not outlive it.
void StickOnBorder::OnObjectDestroyed() {
    StopGlide();
    EndCallback.clear();
    BeginCallback.clear();
}

float StickOnBorder::Position() const {
    return Content->Rect()->anchoredPosition.x;
}

float StickOnBorder::PositionAt(eDirection side) const {
    return side == eDirection::Left ? 0 : static_cast<float>(-Offset);
}

void StickOnBorder::Sync() {
    const float part = Scv->GetNormalizedPosition(Axis::Horizontal);
    // Moves before the followers do, since those in ListRectMidSync take its position below.
    ContentMid->SetLocalPosition(Vec3::Lerp(PosLeft, PosRight, part));
    if (!_isNeedSyncPos) return;
    Put(ListRectRightSync, ContentRight);
    Put(ListRectLeftSync, ContentLeft);
    Put(ListRectMidSync, ContentMid);
}

// Places the newcomer at once, even while the object is disabled. The panel must have its ViewGO.
void StickOnBorder::AddRightSync(const LuaPanel& panel) {
    ListRectRightSync.push_back(&panel.ViewGO->GetTransform());
    Put({ListRectRightSync.back()}, ContentRight);
}

void StickOnBorder::AddLeftSync(const LuaPanel& panel) {
    ListRectLeftSync.push_back(&panel.ViewGO->GetTransform());
    Put({ListRectLeftSync.back()}, ContentLeft);
}

void StickOnBorder::AddMidSync(SceneObject& object) {
    ListRectMidSync.push_back(&object.GetTransform());
    Put({ListRectMidSync.back()}, ContentMid);
}

void StickOnBorder::RemoveRightSync(const LuaPanel& panel) {
    if (panel.ViewGO) Remove(ListRectRightSync, Ref(&panel.ViewGO->GetTransform()));
}

void StickOnBorder::RemoveLeftSync(const LuaPanel& panel) {
    if (panel.ViewGO) Remove(ListRectLeftSync, Ref(&panel.ViewGO->GetTransform()));
}

void StickOnBorder::RemoveMidSync(SceneObject& object) {
    Remove(ListRectMidSync, Ref(&object.GetTransform()));
}

void StickOnBorder::RemoveEndDragCall(const ScriptFunction& call) {
    Remove(EndCallback, call);
}

void StickOnBorder::RemoveBeginDragCall(const ScriptFunction& call) {
    Remove(BeginCallback, call);
}

void StickOnBorder::CallBegin() {
    // OnDrag closes this after the first call and EndDrag opens it again, so the listeners hear of
    // a drag once.
    if (!_isCanCallBengin) return;
    // Walks through a copy, as a listener may add or remove calls meanwhile.
    for (const ScriptFunction& call : Calls(BeginCallback))
        CallSafely(call);
}

// Until OnObjectCreated has found Scv only the side is kept, and the last call wins. The listeners
// are called when OnObjectCreated comes back here.
void StickOnBorder::Go(eDirection side, float seconds) {
    if (!Scv) {
        LastDirection = side;
        mIsWaiting = true;
        return;
    }
    CallBegin();
    Glide(side, seconds);
}

void StickOnBorder::StopGlide() {
    if (const Ref<Tween> running = std::exchange(_tweenMove, nullptr)) running->Kill();
}

void StickOnBorder::Glide(eDirection side, float seconds) {
    // Set at the start of the glide, so a short drag that interrupts it still leads to the side it
    // was heading for.
    LastDirection = side;
    StopGlide();
    Scv->StopMovement();
    _tweenMove = Tween::To(
        this, seconds, Vec2{PositionAt(side), 0}, [this] { return Content->Rect()->anchoredPosition; },
        [this](Vec2 at) {
            Scv->StopMovement(); // it pulls a content back that is beyond its ends
            Content->AddRect().anchoredPosition = at;
        });
    _tweenMove->onUpdate += [this] { Sync(); };
    _tweenMove->onComplete += [this] {
        for (const ScriptFunction& call : Calls(EndCallback))
            CallSafely(call, static_cast<int>(LastDirection));
    };
}

void StickOnBorder::OnBeginDrag(PointerData&) {
    if (!IsCanDrag) return;
    mIsDragged = true;
    StopGlide();
    // Read after the glide has stopped: the distance counts from where the content was taken hold
    // of.
    _startPos = Position();
}

void StickOnBorder::OnDrag(PointerData&) {
    if (!IsCanDrag) return;
    if (std::abs(_startPos - Position()) >= 1) {
        CallBegin();
        _isCanCallBengin = false;
    }
    Sync();
}

void StickOnBorder::OnEndDrag(PointerData& data) {
    if (Scv->IsLedBy(data)) EndDrag();
}

void StickOnBorder::EndDrag() {
    _isCanCallBengin = true;
    mIsDragged = false;
    if (IsCanDrag) Decide();
}

// A content dragged to the left gives a positive distance and goes to the right side. With Offset
// 400, half is 200: a drag of 150 takes 0.375 of the default 0.5 seconds, while one of 60 gives
// 0.15, is raised to 0.2 and returns to LastDirection.
void StickOnBorder::Decide() {
    const float moved = _startPos - Position(), half = static_cast<float>(Offset) * 0.5f;
    const float seconds = std::max(MinDuration, Lerp(0, FullDuration, std::abs(moved) / half));
    if (std::abs(moved) <= kTurn) return Glide(LastDirection, std::max(NearMinDuration, seconds));
    Glide(moved > 0 ? eDirection::Right : eDirection::Left, seconds);
}

} // namespace Orvan
