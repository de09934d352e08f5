/*
 * Turns the place of a finger into a value, and the value into anchors of a fill or handle, for
 * two kinds of bar. Both measure along their direction as a part of the track, from 0 to 1, and
 * the reversed directions are mirrored on the way in and out. A press notes how far from the
 * handle's middle the finger holds it, and later drags subtract that. SetValue limits a new value,
 * moves the picture and then tells the listeners.
 */
#include "engine/ui/Slider.h"

#include <algorithm>
#include <optional>

#include "engine/ui/EventSystem.h"
#include "engine/ui/UiSpace.h"

namespace Orvan {

ORVAN_DEFINE(Slider)
ORVAN_DEFINE(Scrollbar)

namespace {

bool IsUpright(SlideDirection direction) {
    return direction == SlideDirection::BottomToTop || direction == SlideDirection::TopToBottom;
}

bool IsReversed(SlideDirection direction) {
    return direction == SlideDirection::RightToLeft || direction == SlideDirection::TopToBottom;
}

// Anchors the rectangle to a part of its parent along the direction.
void Span(const Ref<Transform>& rect, SlideDirection direction, float from, float to) {
    if (!rect) return;
    // The pair is built from the old values before either is assigned. From 0 to 0.3 becomes 0.7
    // to 1.
    if (IsReversed(direction)) std::tie(from, to) = std::pair(1 - to, 1 - from);
    RectPlacement& place = rect->AddRect();
    (IsUpright(direction) ? place.anchorMin.y : place.anchorMin.x) = from;
    (IsUpright(direction) ? place.anchorMax.y : place.anchorMax.x) = to;
}

// Where the finger is along the direction: from 0 to 1 over the rectangle, and beyond.
std::optional<float> PartAt(const Transform& rect, SlideDirection direction, const PointerData& data) {
    Vec2 local;
    const Rect area = UiSpace::Local(rect);
    const float length = IsUpright(direction) ? area.height : area.width;
    if (length <= 0 || !UiSpace::ToLocal(rect, data.position, data.pressCamera.get(), local)) return {};
    const float part = (IsUpright(direction) ? local.y - area.y : local.x - area.x) / length;
    return IsReversed(direction) ? 1 - part : part;
}

// How far from its middle the finger holds the handle, as a part of the way. Nothing when it isn't on it.
std::optional<float> HoldOf(const Ref<Transform>& handle, SlideDirection direction, float middle,
                            const PointerData& data) {
    if (!handle || !handle->Parent()) return {};
    const auto part = PartAt(*handle->Parent(), direction, data);
    if (!part || !UiSpace::Contains(*handle, data.position, data.pressCamera.get())) return {};
    return *part - middle;
}

// The room in which a handle or a fill moves.
const Transform& TrackOf(const Ref<Transform>& moving, const Transform& own) {
    return moving && moving->Parent() ? *moving->Parent() : own;
}

} // namespace

void Slider::Describe(TypeInfo& type) {
    type.Field("fillRect", &Slider::fillRect)
        .Field("handleRect", &Slider::handleRect)
        .Field("direction", &Slider::direction)
        .Property("min", &Slider::GetMin, &Slider::SetMin)
        .Property("max", &Slider::GetMax, &Slider::SetMax)
        .Property("wholeNumbers", &Slider::IsWholeNumbers, &Slider::SetWholeNumbers)
        .Property("value", &Slider::GetValue, &Slider::SetValue);
}

float Slider::Fitted(float value) const {
    // Not-a-number fails the comparison and so ends up at mMin.
    const float inside = value > mMin ? std::min(value, mMax) : mMin;
    return mWholeNumbers ? std::nearbyint(inside) : inside;
}

void Slider::SetValue(float value) {
    const float fitted = Fitted(value);
    if (fitted == mValue) return;
    // Stored before the listeners run, so that one which sets the same value again stops at the
    // test above.
    mValue = fitted;
    ShowValue();
    onValueChanged(mValue);
}

void Slider::SetMin(float min) {
    mMin = min;
    SetValue(mValue);
    // SetValue does nothing when the value still fits, yet its place has moved: 5 between 0 and 10
    // lies at 0.5, but between 4 and 10 at about 0.17.
    ShowValue();
}

void Slider::SetMax(float max) {
    mMax = max;
    SetValue(mValue);
    ShowValue();
}

void Slider::SetWholeNumbers(bool isWhole) {
    mWholeNumbers = isWhole;
    SetValue(mValue);
}

float Slider::NormalizedValue() const {
    return mMax == mMin ? 0 : Clamp01((mValue - mMin) / (mMax - mMin));
}

void Slider::ShowValue() {
    Span(fillRect, direction, 0, NormalizedValue());
    Span(handleRect, direction, NormalizedValue(), NormalizedValue());
}

void Slider::OnPointerDown(PointerData& data) {
    Selectable::OnPointerDown(data);
    const auto hold = HoldOf(handleRect, direction, NormalizedValue(), data);
    mHold = hold.value_or(0);
    // Off the handle, with something around that can be dragged, the press may be meant for that,
    // so the value waits for a drag or a tap.
    mIsUndecided = !hold && EventSystem::DraggedAround(GetSceneObject());
    if (!hold && !mIsUndecided) OnDrag(data);
}

void Slider::OnPointerUp(PointerData& data) {
    if (mIsUndecided && data.eligibleForClick) OnDrag(data); // it was a tap
}

bool Slider::TakesDrag(const PointerData& data) const {
    Vec2 from, to;
    const Camera* camera = data.pressCamera.get();
    if (!EventSystem::DraggedAround(GetSceneObject()) ||
        !UiSpace::ToLocal(GetTransform(), data.pressPosition, camera, from) ||
        !UiSpace::ToLocal(GetTransform(), data.position, camera, to))
        return true;
    // Counted from the press, in the slider's own space: 12 across and 5 up is a drag for a
    // horizontal slider, while equal ways are left to what lies around.
    const float across = std::abs(to.x - from.x), upright = std::abs(to.y - from.y);
    return IsUpright(direction) ? upright > across : across > upright;
}

void Slider::OnDrag(PointerData& data) {
    if (!IsInteractable()) return;
    const Transform& track = TrackOf(handleRect ? handleRect : fillRect, GetTransform());
    // Without the hold, the handle's middle would jump to the finger. Held 0.05 past the middle
    // and now at 0.75, it gives 0.7, which is 7 between 0 and 10.
    if (const auto part = PartAt(track, direction, data)) SetValue(mMin + (mMax - mMin) * (*part - mHold));
    mIsUndecided = false;
}

void Scrollbar::Describe(TypeInfo& type) {
    type.Field("handleRect", &Scrollbar::handleRect)
        .Field("direction", &Scrollbar::direction)
        .Property("size", &Scrollbar::GetSize, &Scrollbar::SetSize)
        .Property("value", &Scrollbar::GetValue, &Scrollbar::SetValue);
}

void Scrollbar::SetValue(float value) {
    const float inside = value > 0 ? Clamp01(value) : 0;
    if (inside == mValue) return;
    mValue = inside;
    ShowValue();
    onValueChanged(mValue);
}

void Scrollbar::SetSize(float size) {
    mSize = size > 0 ? Clamp01(size) : 0;
    ShowValue();
}

void Scrollbar::ShowValue() {
    // The near edge has only 1 - mSize to travel, so that the handle stays on the track: value 0.5
    // and size 0.2 cover 0.4 to 0.6.
    const float from = mValue * (1 - mSize);
    Span(handleRect, direction, from, from + mSize);
}

void Scrollbar::OnPointerDown(PointerData& data) {
    Selectable::OnPointerDown(data);
    const auto hold = HoldOf(handleRect, direction, mValue * (1 - mSize) + mSize / 2, data);
    mHold = hold.value_or(0);
    if (!hold) OnDrag(data);
}

void Scrollbar::OnDrag(PointerData& data) {
    // A handle that fills the track has nowhere to go, and the division below would be by zero.
    if (!IsInteractable() || mSize >= 1) return;
    const auto part = PartAt(TrackOf(handleRect, GetTransform()), direction, data);
    // The reverse of ShowValue: half the size is taken off the middle to get the near edge. A
    // middle at 0.6 with size 0.2 gives 0.5 / 0.8 = 0.625.
    if (part) SetValue((*part - mHold - mSize / 2) / (1 - mSize));
}

} // namespace Orvan
