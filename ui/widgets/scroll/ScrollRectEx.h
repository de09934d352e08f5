#pragma once

#include "ui/widgets/scroll/ListSettings.h"
#include "ui/widgets/scroll/ScrollView.h"

namespace Orvan {

class Image;

// The scroll view under lists and pages.
class ScrollRectEx : public ScrollView {
    ORVAN_TYPE(ScrollRectEx, ScrollView)
    static void Describe(TypeInfo& type);

public:
    using MovementType = Orvan::MovementType;
    using ScrollView::GetNormalizedPosition;
    using ScrollView::SetNormalizedPosition;

    bool contentMoveEnable = true;              // false: only the normalised position still moves the content
    Vec2 ElasticLimitRate{1, 1};                // of the viewport's size, for the stretch beyond the ends
    Ref<SceneObject> GOArrowLeft, GOArrowRight; // shown while there is more on that side
    bool IsBarHideWithAlpha = false;            // scrollbars fade in place of being switched off
    bool IsBarHideWithDrag = false;             // they are needed only during drags
    float TimeBarHide = 0.8f;                   // seconds of the fading
    float ForceBarSizeRate = -1;                // size of the handles; -1: how much of the content is seen
    bool IsDragByOther = false;                 // the content is not held at its ends
    ScrollRectEvent onEndDrag;                  // for others to raise
    Event<> onResized; // the viewport, before the content moves back inside it: lists fit themselves

    // Off: a released content neither glides nor returns, and nobody is told of changes.
    void SetEnable(bool isEnabled) { mIsEnable = isEnabled; }
    // Goes there evenly, in seconds of game time.
    void ScrolllToHorizontalPercent(float endValue, float time);

    float GetNormalizedPosition(Axis axis) override;
    void SetNormalizedPosition(float value, Axis axis) override;
    Vec2 CalculateOffset(Vec2 delta) override;
    void UpdateBounds() override;
    Vec2 itemSize() override; // from the settings of the grid or of the pages below
    PageViewConfig* PageConfig();

protected:
    void OnObjectEnabled() override;
    void OnLateFrameUpdate() override;
    void SetContentAnchoredPosition(Vec2 position) override;
    bool IsAtRest(Vec2 offset) const override;
    bool IsScrollingNeeded(Axis axis) const override;
    float HandleSize(Axis axis, float offset) const override;
    void ShowScrollbar(Scrollbar& bar, bool isNeeded) override;
    void ShowPosition(Vec2 offset) override;
    float Stretch(float offset, Axis axis) const override;

private:
    struct Fading { // of a scrollbar
        std::vector<Ref<Image>> images;
        Color color = Color::Clear; // it went to last
    };

    void UpdateArrows();
    Routine ScrollTo(float endValue, float time);

    bool mIsEnable = true;
    SlotMap<int, Fading> mFadings; // by the scrollbar's id
    Ref<WrapPrefabSize> config;
    Ref<PageViewConfig> pageConfig;
    Vec2 mViewSize;        // in the last frame
    int mSearchFrame = -1; // in which the settings were missing
};

} // namespace Orvan
