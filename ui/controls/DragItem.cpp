/*
 * Turns pointer drags into movement and events for several kinds of controls. A `DragItem` hands
 * its drag to the scroll view above it and follows the finger upwards as well, until it is pulled
 * out and just reports; drags from the guide go through the same three methods. `DragUI` stores
 * where panel and finger were at the press and moves the panel by the difference.
 * `DragClickButton` hears of the end of a drag through a component on its list, and turns a short
 * one into a click.
 */
#include "ui/controls/DragItem.h"

#include <algorithm>

#include "base/Finally.h"
#include "core/SEntity.h"
#include "core/modules/EventKeys.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/UiSpace.h"
#include "ui/UICamera.h"
#include "ui/guide/GuideMgr.h"
#include "ui/widgets/scroll/ScrollRectEx.h"

namespace Orvan {

ORVAN_DEFINE(DragItem)
ORVAN_DEFINE(DragUI)
ORVAN_DEFINE(DragButton)
ORVAN_DEFINE(DragClickButtonConfig)
ORVAN_DEFINE(DragClickButton)
ORVAN_DEFINE(DragLuaComponent)
ORVAN_DEFINE(CheckInsideItem)
ORVAN_DEFINE(MonoEventHooker)

namespace {

// Subscribing and unsubscribing both walk this list, so they stay in step. `OnGuideDrag` takes a
// key other than the first two for the end of the drag.
constexpr std::int32_t kGuideEvents[] = {ConstCtrl::GuideDragBegin, ConstCtrl::GuideDrag,
                                         ConstCtrl::GiodeDragEnd};

} // namespace

void DragItem::OnObjectCreated() {
    _scv = GetSceneObject().GetComponentInParents<ScrollRectEx>();
}

// Its former place counts only below its former parent.
Vec3 DragItem::Home() const {
    // Local coordinates mean nothing below another parent, so an item that has been moved there
    // goes to that parent's origin.
    return GetTransform().Parent() == _home ? _place : Vec3::Zero;
}

void DragItem::OnObjectEnabled() {
    for (const std::int32_t key : kGuideEvents)
        Facade::Channel(NotifyCtrl).AddListener<GuideDragData*>(key, {this, &DragItem::OnGuideDrag});
}

void DragItem::OnObjectDisabled() {
    // Comes first, so that the drag is also ended when there is no channel and the method returns
    // early.
    BreakOff();
    CompNotifyLuaAndCS* channel = Facade::GetNotifyByIndex(1);
    if (!channel) return;
    for (const std::int32_t key : kGuideEvents)
        channel->RemoveListener<GuideDragData*>(key, {this, &DragItem::OnGuideDrag});
}

// Nobody tells a hidden item of the end of its drag.
void DragItem::BreakOff() {
    // Clearing the flag at once makes further calls harmless, as when the focus is lost and the
    // item is then disabled.
    if (!std::exchange(_isDragging, false)) return;
    // For an item that was pulled out, `OnDrag` has already ended the list's drag.
    if (!std::exchange(_isDraggingOut, false) && _scv) _scv->EndDrag();
    GetTransform().SetLocalPosition(Home());
}

void DragItem::OnGuideDrag(std::int32_t key, GuideDragData* drag) {
    if (drag->GO != &GetSceneObject() || !drag->Data) return;
    // The drag methods compare the pointer's number with `mFinger`. Setting it here lets the
    // guide's data pass, whichever finger held the item before.
    mFinger = drag->Data->pointerId; // one that is broken off has no number of its own
    if (key == ConstCtrl::GuideDragBegin) {
        OnBeginDrag(*drag->Data);
    } else if (key == ConstCtrl::GuideDrag) {
        OnDrag(*drag->Data);
    } else {
        OnEndDrag(*drag->Data);
    }
}

void DragItem::OnBeginDrag(PointerData& data) {
    if (_isDragging && data.pointerId != mFinger) return;
    mFinger = data.pointerId;
    // When the same finger begins again, the first place is kept, because the item may have moved
    // away from it by now.
    if (!_isDragging) {
        _place = GetTransform().LocalPosition();
        _home = GetTransform().Parent();
    }
    if (_scv) _scv->OnBeginDrag(data);
    // Has to be set before `BreakOff`, which returns at once without it and would leave the list
    // in its drag.
    _isDragging = true;
    if (!IsActiveAndEnabled()) return BreakOff(); // the list has hidden it
    onDragBegin(data);
}

void DragItem::OnDrag(PointerData& data) {
    if (!_isDragging || data.pointerId != mFinger) return;
    if (_isDraggingOut) return onDragOut(data);
    if (_scv) _scv->OnDrag(data);
    const Ref<DragItem> self = this; // a listener may end it, or the drag
    onDrag(data);
    // If a listener has stopped the drag, the item is back in its place, and the lines below must
    // not move it to the finger again.
    if (!self || !_isDragging) return;
    Transform& place = GetTransform();
    const Vec3 world = place.Position();
    place.SetPosition({world.x, UICamera::Instance().FromScreenPoint(data.position.ToVec3()).y, world.z});
    // With a home at y = -40 and a `Threadhold` of 60, a local y of -50 is put back to -40, 10
    // (height 50) stays, and 25 (height 65) pulls the item out.
    const float height = place.LocalPosition().y - Home().y;
    if (height < 0) return place.SetLocalPosition(Home());
    if (height <= Threadhold) return;
    if (_scv) _scv->EndDrag();
    place.SetLocalPosition(Home());
    // Set before the event, so that a listener who hides the item does not end the list's drag a
    // second time.
    _isDraggingOut = true;
    onDragOutAtFirst(data);
}

void DragItem::OnEndDrag(PointerData& data) {
    // The finger is compared first, so the release of another one leaves `_isDragging` as it is.
    // After `BreakOff` nothing is reported here.
    if (data.pointerId != mFinger || !std::exchange(_isDragging, false)) return;
    if (!std::exchange(_isDraggingOut, false) && _scv) _scv->EndDrag();
    Transform& place = GetTransform();
    const auto stored = [&place] {
        return place.Rect() ? place.Rect()->anchoredPosition.ToVec3() : place.LocalPosition();
    };
    // Both are taken before the listeners run: one tells later whether the item was moved within
    // its parent, the other where it was in the world.
    const Vec3 before = stored(), dropped = place.Position();
    const Ref<Transform> parent = place.Parent();
    const Ref<DragItem> self = this; // the list may take it away
    // This comes after `onDragEnd`, also when a listener fails. A place that a listener has set stays.
    // Another parent alone is none, and keeps it where it was.
    const Finally settle{[&] {
        constexpr float kRounding = 0.01f;
        // `place` belongs to the item, so it must not be touched once the item is gone.
        if (!self) return;
        // Where the item ends up if just its parent has changed. Dropped at world x = 100, below
        // an unscaled parent at 30, that is 70: an item found there goes to the new parent's
        // origin, one that a listener has put at 50 stays.
        const Vec3 kept = place.Parent() ? place.Parent()->ToLocal(dropped) : dropped;
        const bool isCarried =
            place.Parent() != parent && Vec3::Distance(place.LocalPosition(), kept) < kRounding;
        if (stored() == before || isCarried) place.SetLocalPosition(Home());
    }};
    onDragEnd(data);
}

void DragUI::Describe(TypeInfo& type) {
    type.Field("panelRectTransform", &DragUI::panelRectTransform)
        .Field("AreaRectTransform", &DragUI::AreaRectTransform);
}

void DragUI::InitMono() {
    if (!panelRectTransform) panelRectTransform = &GetTransform();
    const Canvas* canvas = GetSceneObject().GetComponentInParents<Canvas>();
    // Without a canvas above, the area stays empty, and presses and drags are ignored.
    if (!AreaRectTransform && canvas) AreaRectTransform = &canvas->GetTransform();
}

void DragUI::OnPointerDown(PointerData& data) {
    if (!panelRectTransform || !AreaRectTransform) return;
    originalPanelLocalPosition = panelRectTransform->LocalPosition();
    UiSpace::ToLocal(*AreaRectTransform, data.position, data.pressCamera.get(), originalLocalPointerPosition);
}

void DragUI::OnDrag(PointerData& data) {
    if (!panelRectTransform || !AreaRectTransform) return;
    Vec2 local;
    // Counted from the press and not from the last move, so a finger that overshoots the edge and
    // returns finds the panel under it as before. Pressed at 20 with the panel at 100, a finger at
    // 50 puts it at 130.
    if (UiSpace::ToLocal(*AreaRectTransform, data.position, data.pressCamera.get(), local))
        panelRectTransform->SetLocalPosition(originalPanelLocalPosition +
                                             (local - originalLocalPointerPosition).ToVec3());
    ClampToWindow();
}

void DragUI::ClampToWindow() {
    const Rect area = UiSpace::Local(*AreaRectTransform), panel = UiSpace::Local(*panelRectTransform);
    // When the panel is larger than the area, `low` exceeds `high` and wins, which aligns the left
    // and lower edges. `std::clamp` does not allow such limits.
    const auto inside = [](float value, float low, float high) {
        return std::max(low, std::min(value, high));
    };
    const Vec3 place = panelRectTransform->LocalPosition();
    // An area from -400 to 400 and a panel from -50 to 50 leave -350 to 350 for the panel's
    // position.
    panelRectTransform->SetLocalPosition({inside(place.x, area.x - panel.x, area.XMax() - panel.XMax()),
                                          inside(place.y, area.y - panel.y, area.YMax() - panel.YMax()),
                                          place.z});
}

void DragButton::OnPointerDown(PointerData& data) {
    Button::OnPointerDown(data);
    _isPointerDown = true;
}

void DragButton::OnPointerUp(PointerData& data) {
    Button::OnPointerUp(data);
    _isPointerDown = false;
}

void DragButton::OnPointerEnter(PointerData& data) {
    Button::OnPointerEnter(data);
    // Kept up without a press too, since the finger comes onto the button before it presses;
    // `OnDrag` reports nothing while the state is `None`.
    _state = DragState::In;
    if (_isPointerDown) onDragEnter();
}

void DragButton::OnPointerExit(PointerData& data) {
    Button::OnPointerExit(data);
    _state = DragState::Out;
    if (_isPointerDown) onDragExit();
}

void DragButton::OnDrag(PointerData& data) {
    if (!_isPointerDown || _state == DragState::None) return;
    (_state == DragState::Out ? onDragOutside : onDragInside)(data);
}

void DragClickButton::OnObjectEnabled() {
    // A config that has been found is kept, so showing the button again does not add its listener
    // twice.
    if (!config) StartRoutine(FindList());
}

Routine DragClickButton::FindList() {
    co_await NextFrame();
    ScrollRectEx* list;
    // Looks again every half second, so the button may be put below a list later.
    while (!(list = GetSceneObject().GetComponentInParents<ScrollRectEx>()))
        co_await WaitSeconds{0.5f};
    config = list->GetComponent<DragClickButtonConfig>();
    // The first button adds the component and the others on the list share it. One that is already
    // there keeps its own `dragDistance`.
    if (!config) config = list->AddComponent<DragClickButtonConfig>();
    config->AddListener({this, &DragClickButton::OnEndDrag});
}

void DragClickButton::OnObjectDestroyed() {
    // The config sits on the list and may outlive the button.
    if (config) config->RemoveListener({this, &DragClickButton::OnEndDrag});
}

void DragClickButton::OnPointerDown(PointerData& data) {
    ButtonEx::OnPointerDown(data);
    m_StartDrag = data.position;
    isPointerDown = true;
}

void DragClickButton::OnPointerUp(PointerData& data) {
    ButtonEx::OnPointerUp(data);
    if (!data.dragging) isPointerDown = false; // else the end of the drag decides
}

void DragClickButton::OnEndDrag(PointerData& data) {
    // The config tells all its buttons, and just the pressed one has this flag.
    if (!std::exchange(isPointerDown, false)) return;
    m_EndDrag = data.position;
    // With a distance of 10, a move by (6, 7) is about 9.2 and clicks; one by (6, 8) is exactly 10
    // and does not.
    if (Vec2::Distance(m_StartDrag, m_EndDrag) < config->dragDistance) OnPointerClick(data);
}

void DragLuaComponent::OnEnter() {
    LuaComponent::OnEnter();
    if (!IsActiveAndEnabled()) return; // the script has hidden it again
    const Ref<CompTimer> timer = Gamer::Get<CompTimer>();
    // Entering twice without an exit must not leave two timers running.
    timer->RemoveFrame(_timer);
    _timer = timer->EveryFrame(1, {this, &DragLuaComponent::Update});
}

void DragLuaComponent::OnExit() {
    if (const Ref<CompTimer> timer = Gamer::Get<CompTimer>()) timer->RemoveFrame(_timer);
    _timer = -1;
    LuaComponent::OnExit();
}

void DragLuaComponent::Update(const Value&) {
    CallLuaFunction("Update");
}

void CheckInsideItem::Describe(TypeInfo& type) {
    type.Field("GOInsideActive", &CheckInsideItem::GOInsideActive)
        .Field("GOOutsideActive", &CheckInsideItem::GOOutsideActive);
}

void CheckInsideItem::SetIsInside(bool isInside) {
    // Set before the objects are switched, so that whatever reacts to that reads the new state.
    IsInside = isInside;
    if (GOInsideActive) GOInsideActive->SetActive(isInside);
    if (GOOutsideActive) GOOutsideActive->SetActive(!isInside);
    Facade::DispatchLuaCtrl(ConstCtrl::OnCheckInsideItem, &GetSceneObject(), isInside);
}

MonoEventHooker& MonoEventHooker::Instance() {
    if (!_instance) {
        SceneObject* object = SceneObject::Create("MonoEventHooker");
        object->survivesLoad = true;
        _instance = object->AddComponent<MonoEventHooker>();
    }
    return *_instance;
}

void MonoEventHooker::AddListener(iMonoEventListener& listener) {
    // The list does not own its listeners: each has to be removed before it is destroyed.
    if (std::find(mListeners.begin(), mListeners.end(), &listener) == mListeners.end())
        mListeners.push_back(&listener);
}

void MonoEventHooker::OnGizmos() {
    // Runs over a copy, so that listeners may add or remove some meanwhile. One removed in this
    // round is still called.
    for (iMonoEventListener* listener : std::vector(mListeners))
        listener->OnDrawGizmos();
}

} // namespace Orvan
