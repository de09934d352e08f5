/*
 * Small reactions to the drags and the position of a scroll view: handing drags on to an outer
 * view, pulling an item out of its list, and fading graphics. Most of them join the events of a
 * view or grid above them or on their object when they are created or started; the handlers only
 * note a state. The fades then compute their alpha in OnFrameUpdate from a start time, a start
 * value and a target, using Part. Pulls and handed-on drags remember their finger, so that another
 * finger cannot end them.
 */
#include "ui/widgets/scroll/ScrollGestures.h"

#include <algorithm>

#include "core/util/UtilGameObject.h"
#include "engine/EngineTime.h"
#include "engine/ui/Image.h"
#include "engine/ui/UiSpace.h"
#include "ui/UICamera.h"
#include "ui/ViewTool.h"
#include "ui/widgets/ScriptCall.h"
#include "ui/widgets/lists/WrapContent.h"
#include "ui/widgets/scroll/CenterChild.h"
#include "ui/widgets/scroll/ScrollRectDragEvent.h"
#include "ui/widgets/scroll/ScrollRectEx.h"

namespace Orvan {

ORVAN_DEFINE(DoubleScrollRectDrag)
ORVAN_DEFINE(DragScrollViewItem)
ORVAN_DEFINE(HideOnDrag)
ORVAN_DEFINE(ScrollArrow)
ORVAN_DEFINE(SetAlphaByDistToTarget)
ORVAN_DEFINE(SetAlphaByDragScrollView)

namespace {

// How much of a fade is over, from 0 to 1.
float Part(double start, float seconds) {
    // Subtracted as doubles, since a float would lose fractions of a second after a long run.
    // Unscaled time lets fades go on while the game is slowed or paused.
    const auto passed = static_cast<float>(EngineTime::UnscaledTime() - start);
    // 0.15 seconds into a fade of 0.3 this is 0.5. A duration of 0 gives 1 without a division.
    return passed < seconds ? Clamp01(passed / seconds) : 1;
}

ScrollRectDragEvent& DragsAbove(const SceneObject& object) {
    const auto* view = object.GetComponentInParents<ScrollRectEx>();
    if (!view) throw NullReference(object.name + " is in no scroll view");
    return ScrollRectDragEvent::Of(view->GetSceneObject());
}

Vec3 ToUi(Vec2 screen) {
    return UICamera::Instance().FromScreenPoint({screen.x, screen.y, 0});
}

} // namespace

ScrollRectEx* DoubleScrollRectDrag::ParentScrollRect() const {
    // Starts at the parent, so that a scroll view on this very object is not taken for the outer
    // one.
    const Transform* parent = GetTransform().Parent();
    return parent ? parent->GetSceneObject().GetComponentInParents<ScrollRectEx>() : nullptr;
}

void DoubleScrollRectDrag::OnBeginDrag(PointerData& data) {
    // The latest finger takes over; OnEndDrag then ignores the end of an earlier one.
    mFinger = &data;
    mDragged = ParentScrollRect();
    if (mDragged) mDragged->OnBeginDrag(data);
}

void DoubleScrollRectDrag::EndDrag() {
    // Ends the drag on the view that was told of its beginning, even if this object has another
    // parent by now. It is cleared first, so a disabling after the end does not end the drag
    // twice.
    const Ref<ScrollRectEx> outer = std::exchange(mDragged, nullptr);
    if (outer && mFinger) outer->OnEndDrag(*mFinger); // another finger may move it by now
}

void DoubleScrollRectDrag::OnDrag(PointerData& data) {
    ScrollRectEx* outer = ParentScrollRect();
    const float across = std::abs(data.delta.x), upright = std::abs(data.delta.y);
    // A move of (8, 3) goes to an outer view that scrolls horizontally, one of (3, 8) to a
    // vertical one. Equal parts go to neither.
    if (outer && ((outer->horizontal && across > upright) || (outer->vertical && across < upright)))
        outer->OnDrag(data);
}

void DragScrollViewItem::OnObjectCreated() {
    ScrollRectDragEvent& drags = DragsAbove(GetSceneObject());
    ScrollRectDragEvent::Join(drags.onBeginDrag, {this, &DragScrollViewItem::OnBeginDrag});
    ScrollRectDragEvent::Join(drags.onDrag, {this, &DragScrollViewItem::OnDrag});
    ScrollRectDragEvent::Join(drags.onEndDrag, {this, &DragScrollViewItem::OnEndDrag});
}

void DragScrollViewItem::SetCallBack(const ScriptFunction& begin, const ScriptFunction& drag,
                                     const ScriptFunction& end) {
    beginDragCallBack = begin;
    dragCallBack = drag;
    dragEndCallBack = end;
}

void DragScrollViewItem::OnBeginDrag(PointerData& data) {
    // During a pull, other fingers that begin to drag the list are ignored.
    if (IsDragging && data.pointerId != mFinger) return;
    mFinger = data.pointerId;
    // Every item of the list hears of every drag, so each checks whether the finger is on itself.
    IsDragging = IsActiveAndEnabled() &&
                 UiSpace::Contains(GetTransform(), data.position, UICamera::Instance().UIMainCamera());
    // A copy is called, because the script may replace the callbacks or destroy the item, which
    // clears them.
    if (IsDragging) CallSafely(ScriptFunction(beginDragCallBack));
}

void DragScrollViewItem::OnDrag(PointerData& data) {
    if (!IsDragging || data.pointerId != mFinger) return;
    Vec3 place = GetTransform().Position();
    const Transform* home = GetTransform().Parent();
    // Only the height follows the finger, and never below the parent: with the parent at 2, a
    // finger at 1.5 leaves the item at 2 and one at 3 lifts it to 3. The script still gets the
    // finger's true place on the screen.
    place.y = std::max(ToUi(data.position).y, home ? home->Position().y : 0);
    GetTransform().SetPosition(place);
    CallSafely(ScriptFunction(dragCallBack), data.position);
}

void DragScrollViewItem::OnEndDrag(PointerData& data) {
    if (data.pointerId == mFinger) End(data.position);
}

void DragScrollViewItem::End(Vec2 position) {
    // Pause, loss of focus, disabling and the finger's own end can follow one another; the script
    // hears only of the first.
    if (!std::exchange(IsDragging, false)) return;
    // The place of rest is the parent's origin, so an item laid out anywhere else would not return
    // to where it was.
    GetTransform().SetLocalPosition({0, 0, 0});
    CallSafely(ScriptFunction(dragEndCallBack), position);
}

void DragScrollViewItem::OnObjectDisabled() {
    GetTransform().SetLocalPosition({0, 0, 0});
    End(kBrokenOff);
}

void ViewTool::AddDragScrollViewItem(SceneObject& object, const ScriptFunction& begin,
                                     const ScriptFunction& drag, const ScriptFunction& end) {
    UtilGameObject::AddComponetIfNone<DragScrollViewItem>(&object)->SetCallBack(begin, drag, end);
}

void ViewTool::SetDragScrollViewItemEnable(SceneObject& object, bool enable) {
    // A disabled item begins no pull, because OnBeginDrag asks for IsActiveAndEnabled.
    if (auto* item = object.GetComponent<DragScrollViewItem>()) item->SetEnabled(enable);
}

void HideOnDrag::Describe(TypeInfo& type) {
    type.Field("Root", &HideOnDrag::Root)
        .Field("Graphic", &HideOnDrag::Graphic)
        .Field("MinAlpha", &HideOnDrag::MinAlpha)
        .Field("MaxAlpha", &HideOnDrag::MaxAlpha)
        .Field("FadeTime", &HideOnDrag::FadeTime);
}

void HideOnDrag::OnObjectStart() {
    if (auto* grid = GetSceneObject().GetComponentInParents<WrapContent>())
        grid->AddCenterListener({this, &HideOnDrag::OnCenterChild});
}

void HideOnDrag::OnCenterChild(SceneObject* child, int) {
    if (!Graphic) return;
    // Starts from the present alpha, so a change of the middle item during a fade causes no jump.
    StartAlpha = Graphic->alpha;
    StartTime = EngineTime::UnscaledTime();
    TargetAlpha = Root == child ? MaxAlpha : MinAlpha;
    IsTweenIng = true;
}

void HideOnDrag::OnFrameUpdate() {
    if (!Graphic || !IsTweenIng) return;
    const float part = Part(StartTime, FadeTime);
    Graphic->alpha = Lerp(StartAlpha, TargetAlpha, part);
    // Cleared only after the frame that has written the full target. From then on the alpha is
    // left alone until the next change of the middle item.
    IsTweenIng = part < 1;
}

void ScrollArrow::Describe(TypeInfo& type) {
    type.Field("Arrow_Vetical", &ScrollArrow::Arrow_Vetical)
        .Field("Arrow_Horizontal", &ScrollArrow::Arrow_Horizontal);
}

void ScrollArrow::OnObjectStart() {
    Ref(GetComponent<ScrollRectEx>())->onValueChanged += {this, &ScrollArrow::OnValueChange};
}

void ScrollArrow::OnValueChange(Vec2 value) {
    const auto fade = [](const Ref<Image>& arrow, float place) {
        if (!arrow) return;
        Color color = arrow->color;
        // Near the start of an axis the value itself is the alpha: 0.2 gives 0.2. Above 0.3 the
        // arrow is fully opaque.
        color.a = place <= 0.3f ? place : 1;
        // The images below the arrow take over its whole colour, not just the alpha.
        for (Image* image : arrow->GetSceneObject().GetComponentsInChildren<Image>())
            image->color = color;
    };
    fade(Arrow_Vetical, value.y);
    fade(Arrow_Horizontal, value.x);
}

void SetAlphaByDistToTarget::Describe(TypeInfo& type) {
    using S = SetAlphaByDistToTarget;
    type.Field("Graphic", &S::Graphic)
        .Field("MinAlpha", &S::MinAlpha)
        .Field("MaxAlpha", &S::MaxAlpha)
        .Field("MaxDistance", &S::MaxDistance);
}

void SetAlphaByDistToTarget::OnObjectEnabled() {
    // Looked up at each enabling, as the item may have come under another list meanwhile. If there
    // is none above, the former target stays.
    if (auto* centre = GetSceneObject().GetComponentInParents<CenterChild>())
        targetTrans = &centre->GetTransform();
}

void SetAlphaByDistToTarget::OnFrameUpdate() {
    if (!Graphic || !targetTrans) return;
    const float far = Vec3::Distance(GetTransform().Position(), targetTrans->Position());
    // With the default values, a distance of 25 is half of MaxDistance and gives an alpha of 0.25.
    Graphic->alpha = Lerp(MinAlpha, MaxAlpha, far / MaxDistance);
}

void SetAlphaByDragScrollView::Describe(TypeInfo& type) {
    using S = SetAlphaByDragScrollView;
    type.Field("_scrollView", &S::_scrollView)
        .Field("ResetForEnable", &S::ResetForEnable)
        .Field("InitInParent", &S::InitInParent)
        .Field("Graphic", &S::Graphic)
        .Field("MinAlpha", &S::MinAlpha)
        .Field("MaxAlpha", &S::MaxAlpha)
        .Field("FadeTime", &S::FadeTime)
        .Field("FadeBackTime", &S::FadeBackTime);
}

void SetAlphaByDragScrollView::InitMono() {
    // The view found above replaces one that was set in `_scrollView`.
    if (InitInParent) _scrollView = GetSceneObject().GetComponentInParents<ScrollRectEx>();
    ScrollRectDragEvent& drags = ScrollRectDragEvent::Of(_scrollView->GetSceneObject());
    ScrollRectDragEvent::Join(drags.onBeginDrag, {this, &SetAlphaByDragScrollView::OnBeginDrag});
    ScrollRectDragEvent::Join(drags.onEndDrag, {this, &SetAlphaByDragScrollView::OnEndDrag});
}

void SetAlphaByDragScrollView::OnObjectEnabled() {
    if (!ResetForEnable || !Graphic) return;
    ViewTool::SetAlpha(*Graphic, MinAlpha);
    // A fade of 0 seconds is over at once, so the next frame writes MinAlpha instead of a value of
    // the old fade.
    if (StartTime > 0) Fade(MinAlpha, 0); // or the last fade would go on
}

void SetAlphaByDragScrollView::Fade(float alpha, float seconds) {
    if (!Graphic) return;
    // A drag that begins 0.25 seconds into a hiding of 0.5 finds the alpha at 0.5 and goes on from
    // there to 1.
    StartAlpha = Graphic->color.a;
    StartTime = EngineTime::UnscaledTime();
    TargetAlpha = alpha;
    TweenTime = seconds;
}

void SetAlphaByDragScrollView::OnFrameUpdate() {
    // Written in every frame, even after a fade is over, so an alpha set elsewhere does not last
    // while this component is enabled.
    if (Graphic) ViewTool::SetAlpha(*Graphic, Lerp(StartAlpha, TargetAlpha, Part(StartTime, TweenTime)));
}

} // namespace Orvan
