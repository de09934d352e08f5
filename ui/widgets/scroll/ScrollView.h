#pragma once

#include "base/Event.h"
#include "engine/ui/PointerData.h"
#include "ui/widgets/scroll/ISCVCenter.h"

namespace Orvan {

class Scrollbar;

enum class ScrollbarVisibility { Permanent, AutoHide, AutoHideAndExpandViewport };

// What all scroll views share: a content that fingers and the wheel move inside a viewport. It glides on, is
// held at its ends and drives two scrollbars. All bounds are in the viewport's own space.
class ScrollView : public ISCVCenter, public IDragHandler, public IScrollHandler {
    ORVAN_TYPE(ScrollView, ISCVCenter)
    static void Describe(TypeInfo& type);

public:
    using ScrollRectEvent = Event<Vec2>;

    bool vertical = true;
    float elasticity = 0.1f;         // seconds that the way back inside the bounds takes
    float decelerationRate = 0.135f; // part of the velocity that is left after a second
    float scrollSensitivity = 1;     // units for a unit of the wheel
    Ref<Transform> viewport;         // empty: the own rectangle
    Ref<Scrollbar> horizontalScrollbar, verticalScrollbar;
    ScrollbarVisibility horizontalScrollbarVisibility = ScrollbarVisibility::Permanent;
    ScrollbarVisibility verticalScrollbarVisibility = ScrollbarVisibility::Permanent;
    float horizontalScrollbarSpacing = 0, verticalScrollbarSpacing = 0; // from the viewport that it expands
    ScrollRectEvent onValueChanged; // the normalised position, after every frame that has changed something
    ScrollRectEvent onWheeled;      // how far the wheel has moved the content, as soon as it rests

    Transform& viewRect() const { return viewport ? *viewport : GetTransform(); }
    bool IsDragging() const { return m_Dragging; }
    bool IsFast() const { return mSpeed > 100; } // slower rows are hit where they are seen
    // The content has been moved to a place that looks the same: a running drag goes on from there.
    void CarryDrag(Vec2 by);
    // The listeners hear of the place in this frame, also when it turns out to be the former one.
    void TellPosition() { mIsToTell = true; }

    // Which part of the way has been scrolled, from the left and from below: 0 to 1 between the ends.
    Vec2 GetNormalizedPosition() {
        return {GetNormalizedPosition(Axis::Horizontal), GetNormalizedPosition(Axis::Vertical)};
    }
    void SetNormalizedPosition(Vec2 value) {
        SetNormalizedPosition(value.x, Axis::Horizontal);
        SetNormalizedPosition(value.y, Axis::Vertical);
    }
    virtual float GetNormalizedPosition(Axis axis) = 0;
    virtual void SetNormalizedPosition(float value, Axis axis) = 0;
    void SetHorizontalNormalizedPosition(float value) { SetNormalizedPosition(value, Axis::Horizontal); }
    void SetVerticalNormalizedPosition(float value) { SetNormalizedPosition(value, Axis::Vertical); }

    Vec2 CalculateOffset(Vec2 delta) override;
    bool IsLedBy(const PointerData& data) const override { return data.pointerId == mFinger; }
    int LayoutPriority() const override { return -1; }
    virtual void UpdateBounds() { Measure(); }
    virtual Vec2 itemSize() { return {0, 0}; } // for `MovementType::Center`

    void OnInitializePotentialDrag(PointerData& data) override;
    void OnBeginDrag(PointerData& data) override;
    void OnDrag(PointerData& data) override;
    void OnEndDrag(PointerData& data) override {
        if (IsLedBy(data)) EndDrag();
    }
    void EndDrag() { m_Dragging = false; }
    void OnScroll(PointerData& data) override;

protected:
    static constexpr float kRounding = 0.01f; // shorter ways are none

    void OnObjectEnabled() override;
    void OnObjectDisabled() override;
    void OnLateFrameUpdate() override;

    virtual void SetContentAnchoredPosition(Vec2 position); // an axis that does not scroll stays
    virtual Rect HeldBounds() const {
        return Padded(m_ContentBounds);
    } // what must not leave the viewport free
    virtual bool IsAtRest(Vec2 offset) const { return offset == Vec2{0, 0} && velocity == Vec2{0, 0}; }
    virtual bool IsScrollingNeeded(Axis axis) const;
    virtual float HandleSize(Axis axis, float offset) const = 0; // of a scrollbar
    virtual void ShowScrollbar(Scrollbar& bar, bool isNeeded);
    virtual void ShowPosition(Vec2 offset);                   // on the scrollbars
    virtual float Stretch(float offset, Axis axis) const = 0; // what an elastic content yields to the finger
    static float RubberDelta(float offset, float viewSize);

    Vec2 ContentPosition() const { return content->Rect() ? content->Rect()->anchoredPosition : Vec2{0, 0}; }
    void Measure();
    Rect ContentBounds() const;     // measured now
    Rect Padded(Rect bounds) const; // enlarged to the viewport where it is smaller
    void EnsureLayout();            // has run since the view was enabled
    void StandStill() { mSpeed = 0; }

    Rect m_ContentBounds, m_ViewBounds;
    bool m_HasRebuiltLayout = false;

private:
    const Ref<Scrollbar>& BarOf(Axis axis) const;
    ScrollbarVisibility VisibilityOf(Axis axis) const;
    bool Expands(Axis axis) const;
    float Thickness(Axis axis) const; // of the scrollbar, with its spacing
    void LayoutViewport();
    void HearScrollbars(bool isOn);
    template <Axis axis> void OnScrollbar(float value) {
        if (value != mShownValue) SetNormalizedPosition(value, axis);
    }
    void Move(Vec2 offset);
    void EndWheel();
    void StorePrevious();

    int mFinger = 0; // the last one that has begun to drag
    int mEnabledFrame = 0;
    bool mIsKnown = false; // has been laid out before
    bool m_Dragging = false;
    bool mIsToTell = false;
    float mSpeed = 0;     // of the content in the last frame, whatever has moved it
    float mWheelLeft = 0; // seconds until the wheel counts as resting
    Vec2 mWheeled;        // how far it has moved the content until then
    Vec2 m_PointerStartLocalCursor, m_ContentStartPosition; // when the drag began
    Vec2 m_PrevPosition;                                    // these three at the last change
    Rect m_PrevContentBounds, m_PrevViewBounds;
    Vec2 mLaidOutContent, mLaidOutSize, mLaidOutBars; // when the viewport was laid out
    float mShownValue = -1; // while a scrollbar is told of it, which must not move the content for that
    Ref<Scrollbar> mHeard[2];
};

} // namespace Orvan
