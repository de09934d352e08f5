#pragma once

#include "base/Event.h"
#include "engine/Component.h"
#include "engine/Routine.h"

namespace Orvan {

class LayoutElement;
class LinearLayoutGroup;
class ScrollRectEx;
class Scrollbar;
class ZindleScroller;
class ZindleScrollerControllerLua;

// On the object of every cell of a `ZindleScroller`.
class ZindleScrollerCellView : public Behaviour {
    ORVAN_TYPE(ZindleScrollerCellView, Behaviour)

public:
    std::string resPath; // of its template
    int cellIndex = 0, dataIndex = 0;
    bool active = false;

    virtual void RefreshCellView() {}
};

// Answers what the cells of a scroller are.
class IZindleScrollerDelegate {
public:
    virtual ~IZindleScrollerDelegate() = default;
    virtual int GetNumberOfCells(ZindleScroller& scroller) = 0;
    virtual float GetCellViewSize(ZindleScroller& scroller, int dataIndex) = 0;
    virtual ZindleScrollerCellView* GetCellView(ZindleScroller& scroller, int dataIndex, int cellIndex) = 0;
};

// A list of any number of cells of any sizes, of which only those in the viewport exist. It can go round
// endlessly: then its cells are laid out three times, and the position jumps by a third without being seen. A
// cell index counts all copies, a data index does not. Positions are the units before the viewport. It takes
// the place of the content of the scroll view on its object.
class ZindleScroller : public Behaviour {
    ORVAN_TYPE(ZindleScroller, Behaviour)
    static void Describe(TypeInfo& type);

public:
    using CellView = ZindleScrollerCellView;
    enum class ScrollDirectionEnum { Vertical, Horizontal };
    enum class ScrollbarVisibilityEnum { OnlyIfNeeded, Always, Never };
    enum class CellViewPositionEnum { Before, After };
    enum class LoopJumpDirectionEnum { Closest, Up, Down };
    enum class TweenType {
        immediate,
        linear,
        spring,
        easeInQuad,
        easeOutQuad,
        easeInOutQuad,
        easeInCubic,
        easeOutCubic,
        easeInOutCubic,
        easeInQuart,
        easeOutQuart,
        easeInOutQuart,
        easeInQuint,
        easeOutQuint,
        easeInOutQuint,
        easeInSine,
        easeOutSine,
        easeInOutSine,
        easeInExpo,
        easeOutExpo,
        easeInOutExpo,
        easeInCirc,
        easeOutCirc,
        easeInOutCirc,
        easeInBounce,
        easeOutBounce,
        easeInOutBounce,
        easeInBack,
        easeOutBack,
        easeInOutBack,
        easeInElastic,
        easeOutElastic,
        easeInOutElastic
    };

    std::shared_ptr<ZindleScrollerControllerLua> Controller; // of a scroller that scripts drive
    float PrefabCellSize = 0;                                // of the cells that they fill
    ScrollDirectionEnum scrollDirection = ScrollDirectionEnum::Vertical;
    float spacing = 0;
    Vec4 padding; // left, right, top, bottom
    bool loop = false;
    ScrollbarVisibilityEnum scrollbarVisibility = ScrollbarVisibilityEnum::OnlyIfNeeded;
    // A list that has slowed down goes on to the next cell. The offsets are parts of the viewport, and of the
    // cell.
    bool snapping = false;
    float snapVelocityThreshold = 0;
    float snapWatchOffset = 0;      // where that cell is looked up
    float snapJumpToOffset = 0;     // where it is brought to
    float snapCellCenterOffset = 0; // which point of it
    bool snapUseCellSpacing = false;
    TweenType snapTweenType = TweenType::immediate;
    float snapTweenTime = 0;

    std::function<void(CellView&view)> cellViewVisibilityChanged, cellViewWillRecycle;
    std::function<void(ZindleScroller&, Vec2 normalized, float position)> scrollerScrolled;
    std::function<void(ZindleScroller&, int cellIndex, int dataIndex, CellView* view)> scrollerSnapped;
    std::function<void(ZindleScroller&, bool isOn)> scrollerScrollingChanged, scrollerTweeningChanged;
    std::function<void(ZindleScroller&, CellView&view)> cellViewInstantiated, cellViewReused;

    IZindleScrollerDelegate* GetDelegate() const { return _delegate; }
    void SetDelegate(IZindleScrollerDelegate* delegate); // must outlive the scroller; loads in the next frame
    void ReloadData(float scrollPositionFactor = 0);     // at once, and goes to that part of the way
    int NumberOfCells() const;

    void SetLoop(bool isOn); // the same cells stay in view
    void ToggleLoop() { SetLoop(!loop); }
    void SetScrollbarVisibility(ScrollbarVisibilityEnum visibility);

    float ScrollPosition() const { return _scrollPosition; }
    void SetScrollPosition(float position);
    float ScrollSize() const; // the way from the first position to the last
    float NormalizedScrollPosition() const;
    ScrollRectEx* ScrollRect() const { return _scrollRect.get(); }
    float ScrollRectSize() const; // of the viewport, in the direction of the list
    Vec2 Velocity() const;
    void SetVelocity(Vec2 velocity);
    float LinearVelocity() const; // in the direction of the list
    void SetLinearVelocity(float velocity);
    bool IsScrolling() const { return mIsScrolling; }
    bool IsTweening() const { return mIsTweening; }

    int StartCellViewIndex() const { return _activeCellViewsStartIndex; }
    int EndCellViewIndex() const { return _activeCellViewsEndIndex; }
    int StartDataIndex() const { return DataIndex(_activeCellViewsStartIndex); }
    int EndDataIndex() const { return DataIndex(_activeCellViewsEndIndex); }
    float GetScrollPositionForCellViewIndex(int cellViewIndex, CellViewPositionEnum insertPosition) const;
    float GetScrollPositionForDataIndex(int dataIndex, CellViewPositionEnum insertPosition) const;
    int GetCellViewIndexAtPosition(float position) const;

    // A parked view of that template, else a new one. Null when the template is not loaded.
    CellView* GetCellView(const std::string& resPath);
    CellView* GetCellViewAtDataIndex(int dataIndex) const; // null when it is not shown
    void RefreshActiveCellViews();
    void ClearActive();
    void ClearRecycled();
    void ClearAll();
    // Tells a value for every cell: `min` for one in the middle, up to `max` for one outside. Vertical lists
    // only.
    void UpdateCellPosWithDistanceToCenter(float min, float max,
                                           const std::function<void(SceneObject* cell, float value)>& call);

    // Brings a point of the cell to a point of the viewport; both are parts, from 0 at the start. A list that
    // goes round takes the copy in that direction.
    void JumpToDataIndex(int dataIndex, float scrollerOffset = 0, float cellOffset = 0,
                         bool useSpacing = true, TweenType tweenType = TweenType::immediate,
                         float tweenTime = 0, std::function<void()> jumpComplete = nullptr,
                         LoopJumpDirectionEnum loopJumpDirection = LoopJumpDirectionEnum::Closest);
    void Snap();
    static float Eased(TweenType type, float start, float end, float value); // 0 to 1 of the way

private:
    void OnObjectCreated() override;
    void OnObjectEnabled() override;
    void OnObjectDisabled() override;
    void OnObjectDestroyed() override;
    void OnFrameUpdate() override;

    bool IsVertical() const { return scrollDirection == ScrollDirectionEnum::Vertical; }
    float LeadingPadding() const { return IsVertical() ? padding.z : padding.x; }
    int DataIndex(int cellIndex) const;
    float LastPosition() const; // where the last cell begins

    void _Resize(bool keepPosition);
    void _DuplicateCellViewSizes(int numberOfTimes, int cellCount);
    void _ResetVisibleCellViews();
    std::pair<int, int> _CalculateCurrentActiveCellRange() const;
    void _AddCellView(int cellIndex, bool isFirst);
    void _RecycleCell(const Ref<CellView>& view);
    void _RecycleAllCells();
    void _SetPadders();
    void _RefreshActive();
    void JumpLoop(float position);
    void _ScrollRect_OnValueChanged(Vec2 value);
    void _onEndDrag(Vec2 value);
    bool CanSnap() const;

    float JumpTarget(int dataIndex, float scrollerOffset, float cellOffset, bool useSpacing,
                     LoopJumpDirectionEnum direction) const;
    void Move(float target, TweenType type, float time, std::function<void()> complete);
    void Arrive(float position, const std::function<void()>& complete);
    Routine TweenPosition(TweenType type, float time, float start, float end, std::function<void()> complete);
    void SetTweening(bool isOn);
    void EndTween(); // where it is
    void EndSnap();
    void SnapJumpComplete();

    IZindleScrollerDelegate* _delegate = nullptr;
    bool _reloadData = false;
    int mFirstDataIndex = -1; // to jump to when it has its cells
    bool mIsBuilding = false; // cells are being shown
    Vec2 mLaidOutSize;        // of the container when its cells got their places; 0: others have come
    Ref<ScrollRectEx> _scrollRect;
    Ref<Scrollbar> _scrollbar;
    Ref<Transform> _container, _recycledCellViewContainer;
    Ref<LinearLayoutGroup> _layoutGroup;
    Ref<LayoutElement> _firstPadder, _lastPadder;
    std::vector<Ref<CellView>> _activeCellViews, _recycledCellViews; // the active ones in cell order
    std::vector<float> _cellViewSizeArray, _cellViewOffsetArray; // with the spacing before; ends of the cells
    int _activeCellViewsStartIndex = 0, _activeCellViewsEndIndex = 0;
    float _scrollPosition = 0;

    bool mIsLooping = false; // `loop`, and there are cells
    float _loopFirstScrollPosition = 0, _loopLastScrollPosition = 0;
    float _loopFirstJumpTrigger = 0, _loopLastJumpTrigger = 0;

    float _lastScrollRectSize = 0; // these three as they were in the last frame
    bool _lastLoop = false;
    ScrollbarVisibilityEnum _lastScrollbarVisibility = ScrollbarVisibilityEnum::OnlyIfNeeded;

    bool mIsScrolling = false, mIsTweening = false;
    RoutineHandle mTween;
    bool _snapJumping = false, _snapInertia = false;
    int _snapCellViewIndex = 0, _snapDataIndex = 0;
};

} // namespace Orvan
