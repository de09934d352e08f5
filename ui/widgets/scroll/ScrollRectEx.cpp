/*
 * Turns the place of the content into a number from 0 to 1 and back, takes the item size from
 * settings found below the view, fades scrollbars and switches the arrows. The late update tells
 * of a changed viewport size and then runs the base frame, which calls back into the overrides
 * here for bounds, handle sizes and scrollbars. The bounds are padded to the viewport, and reading
 * or setting the normalised position measures them anew. The functions at the end let scripts
 * steer such a view through its object.
 */
#include "ui/widgets/scroll/ScrollRectEx.h"

#include <algorithm>

#include "engine/EngineTime.h"
#include "engine/scene/Tween.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "ui/ViewTool.h"

namespace Orvan {

ORVAN_DEFINE(ScrollRectEx)

void ScrollRectEx::Describe(TypeInfo& type) {
    using S = ScrollRectEx;
    type.Field("contentMoveEnable", &S::contentMoveEnable)
        .Field("ElasticLimitRate", &S::ElasticLimitRate)
        .Field("GOArrowLeft", &S::GOArrowLeft)
        .Field("GOArrowRight", &S::GOArrowRight)
        .Field("IsBarHideWithAlpha", &S::IsBarHideWithAlpha)
        .Field("IsBarHideWithDrag", &S::IsBarHideWithDrag)
        .Field("TimeBarHide", &S::TimeBarHide)
        .Field("ForceBarSizeRate", &S::ForceBarSizeRate)
        .Method("SetEnable", &S::SetEnable);
}

void ScrollRectEx::OnObjectEnabled() {
    ScrollView::OnObjectEnabled();
    UpdateArrows();
}

void ScrollRectEx::OnLateFrameUpdate() {
    // Without the base frame nobody updates the speed, so it is set to zero here; otherwise IsFast
    // would go on reporting the last glide.
    if (!mIsEnable) return StandStill();
    const Vec2 size = viewRect().RectSize();
    // The new size is stored before the listeners run, so one change is told once even when a
    // listener hides the list and the frame ends early.
    if (std::exchange(mViewSize, size) != size) onResized();
    if (!IsActiveAndEnabled()) return; // a row that came has hidden the list
    ScrollView::OnLateFrameUpdate();
}

PageViewConfig* ScrollRectEx::PageConfig() {
    if (!pageConfig) pageConfig = GetSceneObject().GetComponentInChildren<PageViewConfig>();
    return pageConfig.get();
}

// The distance from one item to the next: cells of 100 with a spacing of 10 give 110. The settings
// of a grid win over those of pages. While neither is found, the children are searched once per
// frame and further calls in that frame return zero.
Vec2 ScrollRectEx::itemSize() {
    if (!config && !pageConfig) {
        if (mSearchFrame == EngineTime::FrameCount()) return {0, 0};
        mSearchFrame = EngineTime::FrameCount();
    }
    if (!config) config = GetSceneObject().GetComponentInChildren<WrapPrefabSize>();
    if (config) return config->CellSize + config->Spacing;
    const PageViewConfig* pages = PageConfig();
    return pages ? pages->CellSize + pages->Spacing : Vec2{0, 0};
}

// Pads the measured content to at least the size of the viewport, so the code that uses these
// bounds finds no content smaller than the view. Without a content they stay empty.
void ScrollRectEx::UpdateBounds() {
    Measure();
    if (content) m_ContentBounds = Padded(m_ContentBounds);
}

// A zero offset means that nothing pulls the content back, neither during a drag nor after it.
Vec2 ScrollRectEx::CalculateOffset(Vec2 delta) {
    return IsDragByOther ? Vec2{0, 0} : ScrollView::CalculateOffset(delta);
}

void ScrollRectEx::SetContentAnchoredPosition(Vec2 position) {
    if (contentMoveEnable) ScrollView::SetContentAnchoredPosition(position);
}

// A clamped content that lies still outside its bounds stays there.
bool ScrollRectEx::IsAtRest(Vec2 offset) const {
    return ScrollView::IsAtRest(movementType == MovementType::Clamped ? Vec2{0, 0} : offset);
}

// ElasticLimitRate scales the limit that the stretch approaches: a viewport of 400 with a rate of
// 0.5 lets the content be pulled by less than 200.
float ScrollRectEx::Stretch(float offset, Axis axis) const {
    return RubberDelta(offset, Along(m_ViewBounds.Size(), axis) * Along(ElasticLimitRate, axis));
}

float ScrollRectEx::GetNormalizedPosition(Axis axis) {
    UpdateBounds();
    const bool isAcross = axis == Axis::Horizontal;
    const float view = Along(m_ViewBounds.Size(), axis), viewMin = isAcross ? m_ViewBounds.x : m_ViewBounds.y;
    float size = Along(m_ContentBounds.Size(), axis), min = isAcross ? m_ContentBounds.x : m_ContentBounds.y;
    // There is no way to scroll and the division below would be by zero, so the answer is one of
    // the two ends.
    if (size <= view) return viewMin > min + kRounding ? 1 : 0;
    // The way grows at both ends until the first and the last item can stand in the middle. With a
    // view of 500 and items of 100, beyond is 200, and a content of 1000 counts as 1400.
    if (!isAcross && movementType == MovementType::Center) { // it can go beyond both ends
        const float beyond = (view - itemSize().y) * 0.5f;
        size += beyond * 2;
        min -= beyond;
    }
    return (viewMin - min) / (size - view);
}

void ScrollRectEx::SetNormalizedPosition(float value, Axis axis) {
    if (!content) return;
    EnsureLayout();
    UpdateBounds();
    const bool isAcross = axis == Axis::Horizontal;
    const float view = Along(m_ViewBounds.Size(), axis), size = Along(m_ContentBounds.Size(), axis);
    if (movementType == MovementType::Center && PageConfig() && !PageConfig()->IsFullSize && size > 0) {
        const float beyond = (view * 0.5f + Along(itemSize(), axis)) / size;
        value = Lerp(-beyond, 1 + beyond, value);
    }
    const float min = isAcross ? m_ContentBounds.x : m_ContentBounds.y;
    // The content's lower edge belongs at the view's edge minus the scrolled part of the way. With
    // a view of 400 from 0, a content of 1000 and a value of 0.25 that is -150. Where the padded
    // content is as large as the view, the value has no effect.
    const float move = (isAcross ? m_ViewBounds.x : m_ViewBounds.y) - value * (size - view) - min;
    // Written as a negation so that a move that is not a number also ends here and does not reach
    // the content.
    if (!(std::abs(move) > kRounding)) return;
    // Set directly and not through SetContentAnchoredPosition, which would refuse while
    // contentMoveEnable is false or the axis does not scroll.
    Along(content->AddRect().anchoredPosition, axis) += move;
    Along(velocity, axis) = 0;
    TellPosition();
    UpdateBounds();
}

void ScrollRectEx::ScrolllToHorizontalPercent(float endValue, float time) {
    StopMovement();
    // Routines run only on shown objects.
    if (time <= 0 || !GetSceneObject().ActiveInHierarchy())
        return SetNormalizedPosition(endValue, Axis::Horizontal);
    StartRoutine(ScrollTo(endValue, time));
}

Routine ScrollRectEx::ScrollTo(float endValue, float time) {
    const float start = GetNormalizedPosition(Axis::Horizontal);
    for (float passed = 0; passed < time; passed += EngineTime::DeltaTime()) {
        SetNormalizedPosition(start + (endValue - start) * passed / time, Axis::Horizontal);
        co_await NextFrame();
    }
    SetNormalizedPosition(endValue, Axis::Horizontal);
}

bool ScrollRectEx::IsScrollingNeeded(Axis axis) const {
    return (!IsBarHideWithDrag || IsDragging()) && ScrollView::IsScrollingNeeded(axis);
}

// A content pulled beyond its end shrinks the handle: a view of 400, a content of 1000 and an
// offset of 100 give 0.3 in place of 0.4.
float ScrollRectEx::HandleSize(Axis axis, float offset) const {
    if (ForceBarSizeRate != -1) return ForceBarSizeRate;
    const float size = Along(m_ContentBounds.Size(), axis);
    return size > 0 ? Clamp01((Along(m_ViewBounds.Size(), axis) - std::abs(offset)) / size) : 1;
}

void ScrollRectEx::ShowScrollbar(Scrollbar& bar, bool isNeeded) {
    if (!IsBarHideWithAlpha) return ScrollView::ShowScrollbar(bar, isNeeded);
    const int id = bar.InstanceId();
    // The images are collected once for each scrollbar, so those added to it later do not fade.
    if (!mFadings.Contains(id)) {
        Fading& fading = mFadings[id];
        for (Image* image : bar.GetSceneObject().GetComponentsInChildren<Image>())
            fading.images.push_back(image);
    }
    Fading& fading = mFadings[id];
    const Color goal = isNeeded ? Color::White : Color::Clear;
    // The base asks in each frame, but a fade starts only when the goal changes.
    if (fading.color == goal) return;
    fading.color = goal;
    for (const Ref<Image>& image : fading.images) {
        if (!image) continue;
        // An older fade would go on writing the same colour against the new one.
        for (Tween* running : Tween::Find(image.get()))
            running->Kill();
        Tween::To(
            image.get(), TimeBarHide, goal, [image] { return image->color; },
            [image](const Color& color) { image->color = color; });
    }
}

void ScrollRectEx::ShowPosition(Vec2 offset) {
    ScrollView::ShowPosition(offset);
    UpdateArrows();
}

void ScrollRectEx::UpdateArrows() {
    if (!horizontal || (!GOArrowLeft && !GOArrowRight)) return;
    // This call comes first because it also refreshes the bounds that the rounding is derived
    // from. A tenth of a unit on a way of 600 is about 0.00017.
    const float place = GetNormalizedPosition(Axis::Horizontal);
    // A content at its end may be a rounding away from it.
    const float rounding = 0.1f / std::max(1.0f, m_ContentBounds.width - m_ViewBounds.width);
    if (GOArrowLeft) GOArrowLeft->SetActive(place > rounding);
    if (GOArrowRight) GOArrowRight->SetActive(place < 1 - rounding);
}

// Small operations of scripts on scroll views.

namespace {

// An object without a ScrollRectEx is passed over silently.
template <class Call> void OnView(const SceneObject& object, Call&& call) {
    if (auto* view = object.GetComponent<ScrollRectEx>()) call(*view);
}

} // namespace

void ViewTool::SetHorizontalNormalizedPosition(SceneObject& object, float percent) {
    OnView(object, [&](ScrollRectEx& view) {
        // SetNormalizedPosition by itself clears the velocity of one axis, and not even that when
        // the content is already in place.
        view.StopMovement();
        view.SetHorizontalNormalizedPosition(percent);
    });
}

void ViewTool::SetVerticalNormalizedPosition(SceneObject& object, float percent) {
    OnView(object, [&](ScrollRectEx& view) {
        view.StopMovement();
        view.SetVerticalNormalizedPosition(percent);
    });
}

void ViewTool::SetHorizontalNormalizedPositionWithTime(SceneObject& object, float percent, float time) {
    OnView(object, [&](ScrollRectEx& view) { view.ScrolllToHorizontalPercent(percent, time); });
}

void ViewTool::SetScrollRectContentMoveEnable(SceneObject& object, bool enable) {
    OnView(object, [&](ScrollRectEx& view) { view.contentMoveEnable = enable; });
}

} // namespace Orvan
