/*
 * Moves a content by finger, wheel and its own velocity, and keeps scrollbars and viewport in step
 * with it. The pointer methods place the content at once, while the late update measures, lays out
 * the viewport, lets a released content glide or return, and tells the listeners when something
 * has changed. The offset that pulls the content back is computed from the bounds, so these are
 * measured before it. Drags, wheel and glide place the content through SetContentAnchoredPosition,
 * which subclasses can override. The place stored at the last change serves both to notice the
 * next one and to derive the speed.
 */
#include "ui/widgets/scroll/ScrollView.h"

#include <algorithm>

#include "engine/EngineTime.h"
#include "engine/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Slider.h"
#include "engine/ui/UiSpace.h"

namespace Orvan {

ORVAN_DEFINE(ISCVCenter)
ORVAN_DEFINE(ScrollView)

namespace {

constexpr Axis kAxes[] = {Axis::Horizontal, Axis::Vertical};

// Climbs from one transform to its parents and applies scale, rotation and position at each level
// until it meets the space. The space's own transform is then not involved at all. If the space is
// no ancestor, the climb ends above the root with a world point, which ToLocal converts.
Vec2 PointIn(const Transform& space, const Transform& from, Vec3 point) {
    const Transform* at = &from;
    for (; at && at != &space; at = at->Parent())
        point = at->LocalPosition() + at->LocalRotation() * Vec3::Scale(at->LocalScale(), point);
    return (at ? point : space.ToLocal(point)).ToVec2();
}

// A step to the target like that of a damped spring, without swinging.
float SmoothDamp(float from, float target, float& speed, float smoothTime, float seconds) {
    // The lower limit keeps an elasticity of zero from dividing by zero.
    const float omega = 2 / std::max(0.0001f, smoothTime);
    const float x = omega * seconds;
    const float decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
    const float change = from - target;
    const float step = (speed + omega * change) * seconds;
    speed = (speed - omega * step) * decay;
    const float result = target + (change + step) * decay;
    // A step that reaches or passes the target ends exactly on it without speed, which is what
    // prevents swinging.
    if ((target > from) != (result > target)) return result;
    speed = 0;
    return target;
}

} // namespace

void ISCVCenter::Describe(TypeInfo& type) {
    type.Field("content", &ISCVCenter::content)
        .Field("inertia", &ISCVCenter::inertia)
        .Field("horizontal", &ISCVCenter::horizontal)
        .Field("movementType", &ISCVCenter::movementType);
}

void ScrollView::Describe(TypeInfo& type) {
    using S = ScrollView;
    type.Field("vertical", &S::vertical)
        .Field("elasticity", &S::elasticity)
        .Field("decelerationRate", &S::decelerationRate)
        .Field("scrollSensitivity", &S::scrollSensitivity)
        .Field("viewport", &S::viewport)
        .Field("horizontalScrollbar", &S::horizontalScrollbar)
        .Field("verticalScrollbar", &S::verticalScrollbar)
        .Field("horizontalScrollbarVisibility", &S::horizontalScrollbarVisibility)
        .Field("verticalScrollbarVisibility", &S::verticalScrollbarVisibility)
        .Field("horizontalScrollbarSpacing", &S::horizontalScrollbarSpacing)
        .Field("verticalScrollbarSpacing", &S::verticalScrollbarSpacing);
}

void ScrollView::OnObjectEnabled() {
    // EnsureLayout compares this with the current frame to learn whether the layout must be
    // forced.
    mEnabledFrame = EngineTime::FrameCount();
    HearScrollbars(true);
}

// The next enabling lays out anew, as the flag is cleared. A turn of the wheel that has not come
// to rest is dropped without onWheeled. The stored previous place stays, so a move made while the
// view was hidden can still be noticed.
void ScrollView::OnObjectDisabled() {
    HearScrollbars(false);
    m_HasRebuiltLayout = m_Dragging = false;
    velocity = {0, 0};
    mSpeed = mWheelLeft = 0;
}

// The box around all four corners, since a rotated content can have its extremes at any of them.
Rect ScrollView::ContentBounds() const {
    if (!content) return {};
    const Transform& view = viewRect();
    const Rect own = UiSpace::Local(*content);
    Vec2 low = PointIn(view, *content, {own.x, own.y, 0}), high = low;
    for (const Vec3& corner :
         {Vec3{own.x, own.YMax(), 0}, Vec3{own.XMax(), own.YMax(), 0}, Vec3{own.XMax(), own.y, 0}}) {
        const Vec2 at = PointIn(view, *content, corner);
        low = {std::min(low.x, at.x), std::min(low.y, at.y)};
        high = {std::max(high.x, at.x), std::max(high.y, at.y)};
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

void ScrollView::Measure() {
    m_ViewBounds = UiSpace::Local(viewRect());
    m_ContentBounds = ContentBounds();
}

// The room that is missing is split by the pivot of the content, which decides where a small
// content sits. A content of 300 in a view of 400 grows by 100 to the right with pivot 0, to the
// left with pivot 1 and by 50 on both sides with 0.5. It relies on m_ViewBounds, so Measure must
// have run.
Rect ScrollView::Padded(Rect bounds) const {
    const Vec2 pivot = content && content->Rect() ? content->Rect()->pivot : Vec2{0, 0};
    const float beside = std::max(0.0f, m_ViewBounds.width - bounds.width);
    const float below = std::max(0.0f, m_ViewBounds.height - bounds.height);
    return {bounds.x - beside * pivot.x, bounds.y - below * pivot.y, bounds.width + beside,
            bounds.height + below};
}

// Tells how far the content would have to be moved back after a move by delta. If content and view
// both begin at 0 and delta is 50 to the right, the result is -50.
Vec2 ScrollView::CalculateOffset(Vec2 delta) {
    if (movementType == MovementType::Unrestricted || !content) return {0, 0};
    Rect place = m_ViewBounds, bounds;
    if (movementType == MovementType::Center) {
        // The place to be covered is one item in the middle of the view, so the end items can come
        // to rest there. A view of 500 with items of 100 gives 200 to 300.
        const Vec2 size = itemSize(), corner = m_ViewBounds.Center() - size * 0.5f;
        place = {corner.x, corner.y, size.x, size.y};
        bounds = ContentBounds();
        // One that is smaller than the place, such as an empty one, would never come to rest.
        const float missing = std::max(0.0f, size.y - bounds.height);
        // The missing height is added below, so the upper edge of a short content is the one that
        // counts.
        bounds = {bounds.x, bounds.y - missing, std::max(bounds.width, size.x), bounds.height + missing};
    } else {
        bounds = HeldBounds();
    }
    // How far the content's edges are from those of the place that they must not leave free. Where the
    // content is too small for both, its left and its upper edge count.
    const Vec2 low = Vec2{place.x, place.y} - Vec2{bounds.x, bounds.y} - delta;
    const Vec2 high = Vec2{place.XMax(), place.YMax()} - Vec2{bounds.XMax(), bounds.YMax()} - delta;
    // IsAtRest compares with exact zero, so a remainder within kRounding must become zero here or
    // the content would be moved on for nothing.
    const float across = low.x < -kRounding ? low.x : high.x > kRounding ? high.x : 0;
    const float upright = high.y > kRounding ? high.y : low.y < -kRounding ? low.y : 0;
    return {horizontal ? across : 0, vertical ? upright : 0};
}

// Needs a content. The bounds are measured again after a move, as callers go on to use them.
void ScrollView::SetContentAnchoredPosition(Vec2 position) {
    const Vec2 old = ContentPosition();
    if (!horizontal) position.x = old.x;
    if (!vertical) position.y = old.y;
    if (position == old) return;
    content->AddRect().anchoredPosition = position;
    UpdateBounds();
}

// Both places shift together: the start, so the next OnDrag does not jump back, and the previous
// place, so the jump does not count as speed.
void ScrollView::CarryDrag(Vec2 by) {
    m_PrevPosition += by;
    m_ContentStartPosition += by;
}

void ScrollView::EnsureLayout() {
    if (m_HasRebuiltLayout || !IsActiveAndEnabled()) return;
    // In the frame of enabling, the regular layout may not have run yet, and the bounds would be
    // measured from stale sizes.
    if (mEnabledFrame == EngineTime::FrameCount()) {
        Canvas::FitAll();
        Layout::RebuildAll();
    }
    UpdateBounds();
    LayoutViewport();
    // Set before the position is shown, because a scrollbar's listener may lead back into this
    // method.
    m_HasRebuiltLayout = true;
    ShowPosition({0, 0});
    if (!std::exchange(mIsKnown, true)) StorePrevious(); // a move while it was hidden is still to be told
}

// Whoever touches a content that glides by means to stop it, and no row. It may be that of a view around.
void ScrollView::OnInitializePotentialDrag(PointerData& data) {
    for (const Transform* at = &GetTransform(); at; at = at->Parent()) {
        auto* view = at->GetComponent<ScrollView>();
        if (!view || view->m_Dragging) continue; // another finger moves it
        if (view->velocity != Vec2{0, 0} && view->IsFast()) data.eligibleForClick = false;
        view->velocity = {0, 0};
    }
    // The loop skips this view while another finger drags it, but its velocity is cleared all the
    // same.
    velocity = {0, 0};
}

void ScrollView::OnBeginDrag(PointerData& data) {
    // A second finger that begins a drag takes over; IsLedBy then turns down the moves and the
    // release of the first.
    mFinger = data.pointerId;
    if (!IsActiveAndEnabled() || !content) return;
    mWheelLeft = 0; // the drag decides where it comes to rest
    UpdateBounds();
    if (!IsActiveAndEnabled()) return; // a row that came has hidden the list
    m_PointerStartLocalCursor = {0, 0};
    UiSpace::ToLocal(viewRect(), data.position, data.pressCamera.get(), m_PointerStartLocalCursor);
    m_ContentStartPosition = ContentPosition();
    m_Dragging = true;
}

void ScrollView::OnDrag(PointerData& data) {
    Vec2 cursor;
    if (!m_Dragging || !IsLedBy(data) || !content ||
        !UiSpace::ToLocal(viewRect(), data.position, data.pressCamera.get(), cursor))
        return;
    UpdateBounds();
    // Measuring can hide the list, and that ends the drag.
    if (!m_Dragging) return;
    // Computed from where the drag began and not added up from move to move, so what the stretch
    // held back is not lost when the finger returns.
    Vec2 position = m_ContentStartPosition + cursor - m_PointerStartLocalCursor;
    const Vec2 offset = CalculateOffset(position - ContentPosition());
    position += offset;
    for (const Axis axis : kAxes) {
        const float beyond = Along(offset, axis);
        if (movementType == MovementType::Elastic) {
            // The position already stands at the edge, and the stretch moves it out again by a
            // part: with a limit of 400, a finger 100 beyond moves the content about 48.
            Along(position, axis) -= Stretch(beyond, axis);
        } else if (movementType == MovementType::Center) {
            // The limit is half of view and item together. With 500 and 100 it is 300, the way
            // that takes an end item from the middle just out of sight.
            const float room = Along(m_ViewBounds.Size(), axis) + Along(itemSize(), axis);
            Along(position, axis) -= RubberDelta(beyond, room * 0.5f);
        }
    }
    SetContentAnchoredPosition(position);
}

// Follows at first with 0.55 of the way, then ever less, and approaches viewSize without reaching
// it. The sign of the offset is kept, and a view without size yields nothing.
float ScrollView::RubberDelta(float offset, float viewSize) {
    if (offset == 0 || viewSize <= 0) return 0;
    return (1 - 1 / (std::abs(offset) * 0.55f / viewSize + 1)) * std::copysign(viewSize, offset);
}

void ScrollView::OnScroll(PointerData& data) {
    if (!IsActiveAndEnabled() || !content) return;
    EnsureLayout();
    UpdateBounds();
    Vec2 delta{data.scrollDelta.x, -data.scrollDelta.y};
    // A view with one axis takes the larger part of the turn. Down leads on, as to the right does.
    if (vertical && !horizontal) {
        delta = {0, std::abs(delta.x) > std::abs(delta.y) ? -delta.x : delta.y};
    } else if (horizontal && !vertical) {
        delta = {std::abs(delta.y) > std::abs(delta.x) ? -delta.y : delta.x, 0};
    }
    delta *= scrollSensitivity;
    // A clamped content is held at once; an elastic or centred one may go beyond and is brought
    // back by Move.
    if (movementType == MovementType::Clamped) delta += CalculateOffset(delta);
    SetContentAnchoredPosition(ContentPosition() + delta);
    UpdateBounds();
    constexpr float kRest = 0.15f;
    // Steps that follow each other before the rest time has run out count as one turn and are
    // summed up for onWheeled.
    mWheeled = mWheelLeft > 0 ? mWheeled + delta : delta;
    mWheelLeft = kRest;
}

// Runs on unscaled time, so a turn also ends while the game is paused. Each new step in OnScroll
// starts the wait again, and a drag or disabling cancels it.
void ScrollView::EndWheel() {
    if (mWheelLeft <= 0) return;
    mWheelLeft -= EngineTime::UnscaledDeltaTime();
    if (mWheelLeft <= 0) onWheeled(mWheeled);
}

void ScrollView::OnLateFrameUpdate() {
    if (!content) return;
    EnsureLayout();
    // Repeated in each frame because the scrollbar fields are public and can be given another
    // scrollbar at any time.
    HearScrollbars(true);
    for (const Axis axis : kAxes) {
        if (BarOf(axis) && VisibilityOf(axis) != ScrollbarVisibility::Permanent)
            ShowScrollbar(*BarOf(axis), IsScrollingNeeded(axis));
    }
    UpdateBounds();
    LayoutViewport();
    EndWheel();
    // Taken after LayoutViewport, which can change the size of the viewport and with it the
    // bounds.
    const Vec2 offset = CalculateOffset({0, 0});
    if (m_Dragging || !IsAtRest(offset)) Move(offset);
    const float seconds = EngineTime::UnscaledDeltaTime();
    // Must come before StorePrevious, which would make the distance zero.
    mSpeed = seconds > 0 ? Vec2::Distance(ContentPosition(), m_PrevPosition) / seconds : 0;
    // The flag stands first in the condition so that it is cleared in each frame that gets here,
    // whatever the other comparisons yield.
    if (!std::exchange(mIsToTell, false) && m_ViewBounds == m_PrevViewBounds &&
        m_ContentBounds == m_PrevContentBounds && ContentPosition() == m_PrevPosition)
        return;
    ShowPosition(offset);
    const Vec2 position = GetNormalizedPosition();
    StorePrevious(); // what the listeners change is told in the next frame
    onValueChanged(position);
}

void ScrollView::Move(Vec2 offset) {
    const float seconds = EngineTime::UnscaledDeltaTime();
    const Vec2 old = ContentPosition();
    if (m_Dragging) {
        // The velocity follows the finger smoothly, so one last jerk does not decide the glide: a
        // frame of 0.02 seconds takes over a fifth of the difference.
        if (inertia && seconds > 0)
            velocity = Vec2::Lerp(velocity, (old - m_PrevPosition) / seconds, seconds * 10);
        return;
    }
    Vec2 next = old;
    const bool isSprung = movementType == MovementType::Elastic || movementType == MovementType::Center;
    for (const Axis axis : kAxes) {
        float &place = Along(next, axis), &speed = Along(velocity, axis);
        const float beyond = Along(offset, axis);
        if (beyond != 0 && isSprung) {
            place = SmoothDamp(place, place + beyond, speed, elasticity, seconds);
        } else {
            // The power makes the glide independent of the frame rate: with 0.135, a speed of 1000
            // is down to 135 after one second. Multiplying alone would not bring it to exact zero,
            // which IsAtRest asks for, so speeds below 1 are cut off.
            speed *= inertia ? std::pow(decelerationRate, seconds) : 0;
            if (std::abs(speed) < 1) speed = 0;
            place += speed * seconds;
        }
    }
    // The offset passed in belongs to the old place, so the new one is checked again and cut at
    // the edge.
    if (movementType == MovementType::Clamped) next += CalculateOffset(next - old);
    SetContentAnchoredPosition(next);
}

void ScrollView::StorePrevious() {
    m_PrevPosition = content ? ContentPosition() : Vec2{0, 0};
    m_PrevContentBounds = m_ContentBounds;
    m_PrevViewBounds = m_ViewBounds;
}

const Ref<Scrollbar>& ScrollView::BarOf(Axis axis) const {
    return axis == Axis::Horizontal ? horizontalScrollbar : verticalScrollbar;
}

ScrollbarVisibility ScrollView::VisibilityOf(Axis axis) const {
    return axis == Axis::Horizontal ? horizontalScrollbarVisibility : verticalScrollbarVisibility;
}

// Keeps the listener on the current scrollbar and takes it off the former one, so it can be called
// repeatedly. The values of Axis serve as indices into mHeard and must stay 0 and 1.
void ScrollView::HearScrollbars(bool isOn) {
    for (const Axis axis : kAxes) {
        Ref<Scrollbar>& heard = mHeard[static_cast<std::size_t>(axis)];
        const Ref<Scrollbar> now = isOn ? BarOf(axis) : nullptr;
        if (now == heard) continue;
        const Event<float>::Item listener(this, axis == Axis::Horizontal
                                                    ? &ScrollView::OnScrollbar<Axis::Horizontal>
                                                    : &ScrollView::OnScrollbar<Axis::Vertical>);
        if (heard) heard->onValueChanged -= listener;
        if (now) now->onValueChanged += listener;
        heard = now;
    }
}

bool ScrollView::IsScrollingNeeded(Axis axis) const {
    return Along(m_ContentBounds.Size(), axis) > Along(m_ViewBounds.Size(), axis) + kRounding;
}

void ScrollView::ShowScrollbar(Scrollbar& bar, bool isNeeded) {
    bar.GetSceneObject().SetActive(isNeeded);
}

void ScrollView::ShowPosition(Vec2 offset) {
    for (const Axis axis : kAxes) {
        const Ref<Scrollbar> bar = BarOf(axis);
        if (!bar) continue;
        bar->SetSize(HandleSize(axis, Along(offset, axis)));
        // The value is clamped, so a content stretched beyond its end shows 0 or 1. OnScrollbar
        // ignores a value equal to mShownValue; otherwise the echo would pull the stretched
        // content back to the end. Afterwards -1 matches no value between 0 and 1.
        mShownValue = Clamp01(GetNormalizedPosition(axis));
        bar->SetValue(mShownValue);
        mShownValue = -1;
    }
}

// The viewport and the scrollbars must be direct children of this view, because LayoutViewport
// places them by anchors relative to their parent.
bool ScrollView::Expands(Axis axis) const {
    const auto isOwn = [&](const Component* part) {
        return part->GetTransform().Parent() == &GetTransform();
    };
    return BarOf(axis) && VisibilityOf(axis) == ScrollbarVisibility::AutoHideAndExpandViewport && viewport &&
           isOwn(viewport.get()) && (!horizontalScrollbar || isOwn(horizontalScrollbar.get())) &&
           (!verticalScrollbar || isOwn(verticalScrollbar.get()));
}

// Needs a scrollbar on the axis, which Expands has checked for the callers. A horizontal one takes
// height, a vertical one width.
float ScrollView::Thickness(Axis axis) const {
    const Vec2 size = BarOf(axis)->GetTransform().RectSize();
    return axis == Axis::Horizontal ? size.y + horizontalScrollbarSpacing : size.x + verticalScrollbarSpacing;
}

// Scrollbars that are not needed leave their room to the viewport.
void ScrollView::LayoutViewport() {
    const bool across = Expands(Axis::Horizontal), upright = Expands(Axis::Vertical);
    if (!across && !upright) return;
    const Vec2 bars{upright ? Thickness(Axis::Vertical) : 0, across ? Thickness(Axis::Horizontal) : 0};
    // With the same content, view and scrollbar sizes the result would be the same, and rebuilding
    // the layout in each frame is spared.
    if (mLaidOutContent == m_ContentBounds.Size() && mLaidOutSize == GetTransform().RectSize() &&
        mLaidOutBars == bars)
        return;
    RectPlacement& view = viewport->AddRect();
    // The content may arrange itself differently in the smaller viewport, so it is rebuilt and
    // measured before the next scrollbar is decided on.
    const auto shrink = [&](float Vec2::*side, Axis bar) {
        view.sizeDelta.*side = -Thickness(bar);
        Layout::Rebuild(*content);
        Measure();
    };
    // Starts with the whole room, as if no scrollbar were needed, and takes some away from there.
    // It needs a content, which the callers of EnsureLayout check.
    viewport->SetAnchors({0, 0}, {1, 1});
    view.anchoredPosition = {0, 0};
    view.sizeDelta = {0, 0};
    Layout::Rebuild(*content);
    Measure();
    // In a view of 400 by 300 with scrollbars of 20, a content of 500 by 295 needs no upright one
    // at first. The horizontal one lowers the viewport to 280, and then it does.
    if (upright && IsScrollingNeeded(Axis::Vertical)) shrink(&Vec2::x, Axis::Vertical);
    if (across && IsScrollingNeeded(Axis::Horizontal)) shrink(&Vec2::y, Axis::Horizontal);
    // The lower viewport may need the upright scrollbar after all.
    if (upright && view.sizeDelta.x == 0 && IsScrollingNeeded(Axis::Vertical))
        shrink(&Vec2::x, Axis::Vertical);

    if (upright && horizontalScrollbar) {
        RectPlacement& bar = horizontalScrollbar->GetTransform().AddRect();
        bar.anchorMin.x = bar.anchoredPosition.x = 0;
        bar.anchorMax.x = 1;
        // The horizontal scrollbar ends where the upright one begins, so they do not overlap in
        // the corner.
        bar.sizeDelta.x = IsScrollingNeeded(Axis::Vertical) ? -Thickness(Axis::Vertical) : 0;
    }
    if (across && verticalScrollbar) {
        RectPlacement& bar = verticalScrollbar->GetTransform().AddRect();
        bar.anchorMin.y = bar.anchoredPosition.y = 0;
        bar.anchorMax.y = 1;
        bar.sizeDelta.y = IsScrollingNeeded(Axis::Horizontal) ? -Thickness(Axis::Horizontal) : 0;
    }
    // Measure has left the bounds without what subclasses add to them. The sizes stored below must
    // come from UpdateBounds, like those they are compared with in the next frame.
    UpdateBounds();
    mLaidOutContent = m_ContentBounds.Size();
    mLaidOutSize = GetTransform().RectSize();
    mLaidOutBars = bars;
}

} // namespace Orvan
