/*
 * Shows a long or looping list of cells of different sizes with views only for the part in sight.
 * The delegate supplies count, sizes and views, and _Resize turns the sizes into running ends, on
 * which the conversions between cell and scroll position rest. Moves of the scroll view lead to
 * _RefreshActive, which exchanges views when the visible range changes, while two padders take the
 * room of the cells left out. A looping list holds three rounds of its cells and jumps by one
 * round when it gets too far from the middle one. Callbacks can come back into the scroller, so
 * mIsBuilding and _reloadData put off what must not happen during a layout.
 */
#include "ui/widgets/lists/ZindleScroller.h"

#include <algorithm>

#include "base/Finally.h"
#include "core/util/UtilGameObject.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Slider.h"
#include "engine/ui/UiSpace.h"
#include "io/assets/ModelPoolMgr.h"
#include "ui/widgets/lists/ZindleScrollerControllerLua.h"
#include "ui/widgets/scroll/ScrollRectEx.h"

namespace Orvan {

ORVAN_DEFINE(ZindleScroller)
ORVAN_DEFINE(ZindleScrollerCellView)

namespace {

SceneObject& NewRect(const std::string& name, Transform& parent, bool keepWorldPlacement) {
    SceneObject* object = SceneObject::Create(name);
    object->GetTransform().AddRect();
    object->GetTransform().SetParent(&parent, keepWorldPlacement);
    return *object;
}

template <class Function, class... Args> void Tell(const Function& function, Args&&... args) {
    if (const Function call = function) call(std::forward<Args>(args)...); // it may be replaced meanwhile
}

} // namespace

void ZindleScroller::Describe(TypeInfo& type) {
    using Z = ZindleScroller;
    type.Field("PrefabCellSize", &Z::PrefabCellSize)
        .Field("scrollDirection", &Z::scrollDirection)
        .Field("spacing", &Z::spacing)
        .Field("padding", &Z::padding)
        .Field("loop", &Z::loop)
        .Field("scrollbarVisibility", &Z::scrollbarVisibility)
        .Field("snapping", &Z::snapping)
        .Field("snapVelocityThreshold", &Z::snapVelocityThreshold)
        .Field("snapWatchOffset", &Z::snapWatchOffset)
        .Field("snapJumpToOffset", &Z::snapJumpToOffset)
        .Field("snapCellCenterOffset", &Z::snapCellCenterOffset)
        .Field("snapUseCellSpacing", &Z::snapUseCellSpacing)
        .Field("snapTweenType", &Z::snapTweenType)
        .Field("snapTweenTime", &Z::snapTweenTime);
}

void ZindleScroller::OnObjectCreated() {
    _scrollRect = GetComponent<ScrollRectEx>();
    if (!_scrollRect) return;
    // The scroller builds its own content below and does not use what the scroll view came with.
    if (_scrollRect->content) EngineObject::DestroyNow(&_scrollRect->content->GetSceneObject());

    SceneObject& container = NewRect("Container", GetTransform(), true);
    _container = &container.GetTransform();
    if (IsVertical()) {
        _layoutGroup = container.AddComponent<VerticalLayoutGroup>();
        // Pinned to the edge where the list starts and stretched across it, so that sizeDelta
        // along the axis is the whole length, which _Resize sets.
        _container->SetAnchors({0, 1}, {1, 1});
        _container->AddRect().pivot = {0.5f, 1};
    } else {
        _layoutGroup = container.AddComponent<HorizontalLayoutGroup>();
        _container->SetAnchors({0, 0}, {0, 1});
        _container->AddRect().pivot = {0, 0.5f};
    }
    _container->SetOffsets({0, 0}, {0, 0});
    _container->SetLocalPosition({0, 0, 0});
    _container->SetLocalRotation({});
    _container->SetLocalScale({1, 1, 1});
    _layoutGroup->spacing = spacing;
    _layoutGroup->padding = padding;

    _scrollRect->content = _container;
    _scrollRect->horizontal = !IsVertical();
    _scrollRect->vertical = IsVertical();
    _scrollbar = IsVertical() ? _scrollRect->verticalScrollbar : _scrollRect->horizontalScrollbar;
    // The padders are made first and stay the first and last children of the container.
    // _AddCellView relies on that when it places a cell between them.
    _firstPadder = NewRect("First Padder", *_container, false).AddComponent<LayoutElement>();
    _lastPadder = NewRect("Last Padder", *_container, false).AddComponent<LayoutElement>();
    _recycledCellViewContainer = &NewRect("Recycled Cells", GetTransform(), false).GetTransform();
    // Inactive, so that views put below it disappear without being switched off themselves.
    _recycledCellViewContainer->GetSceneObject().SetActive(false);

    // The present values are noted so that the first frame does not take them for changes.
    _lastScrollRectSize = ScrollRectSize();
    _lastLoop = loop;
    _lastScrollbarVisibility = scrollbarVisibility;
}

void ZindleScroller::OnObjectEnabled() {
    if (!_scrollRect) return;
    _scrollRect->onValueChanged += {this, &ZindleScroller::_ScrollRect_OnValueChanged};
    _scrollRect->onEndDrag += {this, &ZindleScroller::_onEndDrag};
    _RefreshActive(); // it may have been moved while it was hidden
}

void ZindleScroller::OnObjectDisabled() {
    EndTween();
    if (!_scrollRect) return;
    _scrollRect->onValueChanged -= {this, &ZindleScroller::_ScrollRect_OnValueChanged};
    _scrollRect->onEndDrag -= {this, &ZindleScroller::_onEndDrag};
}

void ZindleScroller::OnObjectDestroyed() {
    if (Controller) Controller->Clear();
}

void ZindleScroller::OnFrameUpdate() {
    if (!_scrollRect) return;
    // New data come before the jump: reloading goes back to the start and would undo it, and the
    // index belongs to the new data.
    if (_reloadData) ReloadData(0);
    if (mFirstDataIndex >= 0) JumpToDataIndex(std::exchange(mFirstDataIndex, -1));
    // The rounds and jump triggers of a looping list depend on the viewport's length, so a new
    // length needs a new layout. A changed loop flag, also one that SetLoop put off, is taken up
    // here too.
    if ((loop && _lastScrollRectSize != ScrollRectSize()) || loop != _lastLoop) {
        _Resize(true);
        _ResetVisibleCellViews();
        _lastScrollRectSize = ScrollRectSize();
        _lastLoop = loop;
    }
    if (scrollbarVisibility != _lastScrollbarVisibility) SetScrollbarVisibility(scrollbarVisibility);
    const bool isMoving = LinearVelocity() != 0;
    // Listeners hear only of the change between standing still and moving, not of each frame.
    if (isMoving == mIsScrolling) return;
    mIsScrolling = isMoving;
    Tell(scrollerScrollingChanged, *this, isMoving);
}

// The data are not read here but in the next frame, when OnFrameUpdate sees the flag.
void ZindleScroller::SetDelegate(IZindleScrollerDelegate* delegate) {
    _delegate = delegate;
    _reloadData = true;
}

int ZindleScroller::NumberOfCells() const {
    return _delegate ? _delegate->GetNumberOfCells(const_cast<ZindleScroller&>(*this)) : 0;
}

int ZindleScroller::DataIndex(int cellIndex) const {
    const int count = NumberOfCells();
    // Cells of repeated rounds lead back to the data: with 5 of them, cell 12 shows number 2.
    // Without data it is 0, since nothing can be divided by a count of 0.
    return count > 0 ? cellIndex % count : 0;
}

void ZindleScroller::ReloadData(float scrollPositionFactor) {
    EndTween(); // its goal is a place in the former data
    _scrollPosition = 0;
    // Later, when it has never been shown, or when a cell that is being filled asks for it.
    _reloadData = !_container || mIsBuilding;
    // Nothing has been laid out in this case. OnFrameUpdate loads the data later, from the start.
    if (_reloadData) {
        mFirstDataIndex = -1; // of the former data
        return;
    }
    _RecycleAllCells();
    if (_delegate) _Resize(false);
    _scrollPosition = std::clamp(scrollPositionFactor * ScrollSize(), 0.0f, LastPosition());
    // The scroll view counts vertical positions from the bottom, so a factor of 0.25 from the top
    // becomes 0.75.
    _scrollRect->SetNormalizedPosition(IsVertical() ? 1 - scrollPositionFactor : scrollPositionFactor,
                                       IsVertical() ? Axis::Vertical : Axis::Horizontal);
    _scrollRect->TellPosition(); // other cells are there now
    _RefreshActive();
}

void ZindleScroller::_Resize(bool keepPosition) {
    if (!_container) return;
    const float old = _scrollPosition;
    // Without a delegate the count is 0, so the loop below does not touch a null one.
    const int count = NumberOfCells();
    _cellViewSizeArray.clear();
    float total = 0;
    for (int i = 0; i < count; ++i) {
        // Each size but the first includes the spacing before the cell. Three cells of 100 with a
        // spacing of 10 are stored as 100, 110 and 110, and their ends become 100, 210 and 320.
        const float size = _delegate->GetCellViewSize(*this, i) + (i > 0 ? _layoutGroup->spacing : 0);
        _cellViewSizeArray.push_back(size);
        total += size;
    }
    // A total of 0 cannot loop, and it is a divisor below.
    mIsLooping = loop && total > 0;
    int unit = count;
    if (mIsLooping) {
        // One round must be longer than the viewport.
        if (total <= ScrollRectSize() + spacing) {
            // With a total of 320 in a viewport of 700, ceil(2.19) = 3 copies are added, so that
            // one round holds the data four times.
            _DuplicateCellViewSizes(static_cast<int>(std::ceil(ScrollRectSize() / total)), count);
            unit = static_cast<int>(_cellViewSizeArray.size());
        }
        // Two more rounds go behind the first. The list rests in the middle one, and the outer
        // ones are what is seen past its ends.
        _DuplicateCellViewSizes(2, unit);
    }
    _cellViewOffsetArray.clear();
    float end = 0;
    for (const float size : _cellViewSizeArray)
        _cellViewOffsetArray.push_back(end += size);

    Vec2& area = _container->AddRect().sizeDelta;
    (IsVertical() ? area.y : area.x) = end + (IsVertical() ? padding.z + padding.w : padding.x + padding.y);
    if (mIsLooping) {
        using enum CellViewPositionEnum;
        // Cell number `unit` is the first of the middle round. The two positions are those where
        // that round begins at the viewport's start and ends at its end, each moved by half the
        // spacing.
        _loopFirstScrollPosition = GetScrollPositionForCellViewIndex(unit, Before) + spacing * 0.5f;
        _loopLastScrollPosition =
            GetScrollPositionForCellViewIndex(2 * unit - 1, After) - ScrollRectSize() + spacing * 0.5f;
        // The triggers lie a whole viewport outside those positions, so small moves to and fro
        // around an end do not cause a jump each time.
        _loopFirstJumpTrigger = _loopFirstScrollPosition - ScrollRectSize();
        _loopLastJumpTrigger = _loopLastScrollPosition + ScrollRectSize();
    }
    // Done after the offsets are complete, because the position is clamped against them.
    SetScrollPosition(keepPosition ? old : mIsLooping ? _loopFirstScrollPosition : 0);
    SetScrollbarVisibility(scrollbarVisibility);
}

void ZindleScroller::_DuplicateCellViewSizes(int numberOfTimes, int cellCount) {
    for (int i = 0; i < numberOfTimes * cellCount; ++i) {
        // Only the first round is read, though the array grows meanwhile. The very first cell was
        // stored without spacing, so its copies get it: 100 and 110 become 100, 110, 110, 110.
        const float size = _cellViewSizeArray[static_cast<std::size_t>(i % cellCount)];
        _cellViewSizeArray.push_back(size + (i % cellCount == 0 ? _layoutGroup->spacing : 0));
    }
}

void ZindleScroller::SetLoop(bool isOn) {
    if (loop == isOn) return;
    // Both are noted before _Resize overwrites them. Adding or taking off the start of the middle
    // round keeps the same cells in view: position 50 becomes 495 when that round starts at 445,
    // and 50 again on the way back.
    const float old = _scrollPosition, first = _loopFirstScrollPosition;
    loop = isOn;
    // _lastLoop is left as it was, and by the difference OnFrameUpdate sees that the layout is
    // still to be done.
    if (mIsBuilding) return; // a cell that is being filled asks for it: in the next frame
    _lastLoop = isOn;
    _Resize(false);
    SetScrollPosition(mIsLooping ? old + _loopFirstScrollPosition : old - first);
    _ResetVisibleCellViews();
}

void ZindleScroller::SetScrollbarVisibility(ScrollbarVisibilityEnum visibility) {
    scrollbarVisibility = _lastScrollbarVisibility = visibility;
    if (!_scrollbar || _cellViewOffsetArray.empty()) return;
    // A looping list has no end that a bar could show, so its bar counts as not needed and appears
    // only with Always.
    const bool isNeeded = _cellViewOffsetArray.back() >= ScrollRectSize() && !mIsLooping;
    _scrollbar->GetSceneObject().SetActive(isNeeded ? visibility != ScrollbarVisibilityEnum::Never
                                                    : visibility == ScrollbarVisibilityEnum::Always);
}

float ZindleScroller::ScrollRectSize() const {
    const Vec2 size = _scrollRect ? GetTransform().RectSize() : Vec2{0, 0};
    return IsVertical() ? size.y : size.x;
}

float ZindleScroller::ScrollSize() const {
    const Vec2 size = _container ? _container->RectSize() : Vec2{0, 0};
    // Content shorter than the viewport gives 0 and not a negative way.
    return std::max((IsVertical() ? size.y : size.x) - ScrollRectSize(), 0.0f);
}

float ZindleScroller::NormalizedScrollPosition() const {
    const float size = ScrollSize();
    return _scrollPosition > 0 && size > 0 ? _scrollPosition / size : 0;
}

// The start of the last cell is the upper limit for positions. With one cell or none it is 0, so
// the clamps that use it keep a valid range.
float ZindleScroller::LastPosition() const {
    return GetScrollPositionForCellViewIndex(static_cast<int>(_cellViewSizeArray.size()) - 1,
                                             CellViewPositionEnum::Before);
}

void ZindleScroller::SetScrollPosition(float position) {
    // A list that fits into its viewport stays at 0.
    position = ScrollSize() > 0 ? std::clamp(position, 0.0f, LastPosition()) : 0;
    if (position == _scrollPosition || !_scrollRect) return;
    // Stored first, because NormalizedScrollPosition reads it in the next step.
    _scrollPosition = position;
    const float part = NormalizedScrollPosition();
    _scrollRect->SetNormalizedPosition(IsVertical() ? 1 - part : part,
                                       IsVertical() ? Axis::Vertical : Axis::Horizontal);
}

Vec2 ZindleScroller::Velocity() const {
    return _scrollRect ? _scrollRect->velocity : Vec2{0, 0};
}

void ZindleScroller::SetVelocity(Vec2 velocity) {
    if (_scrollRect) _scrollRect->velocity = velocity;
}

float ZindleScroller::LinearVelocity() const {
    return IsVertical() ? Velocity().y : Velocity().x;
}

void ZindleScroller::SetLinearVelocity(float velocity) {
    SetVelocity(IsVertical() ? Vec2{0, velocity} : Vec2{velocity, 0});
}

// Gives where a cell starts or ends, counted from the start of the content. With ends of 100, 210
// and 320, a spacing of 10 and no padding, cell 1 is at 110 for Before and 210 for After. Before
// the first cell is 0, with the padding still in view.
float ZindleScroller::GetScrollPositionForCellViewIndex(int index,
                                                        CellViewPositionEnum insertPosition) const {
    const std::vector<float>& ends = _cellViewOffsetArray;
    const bool isBefore = insertPosition == CellViewPositionEnum::Before;
    if (ends.empty() || (index <= 0 && isBefore)) return 0;
    const auto cell = static_cast<std::size_t>(std::max(index, 0));
    if (cell >= ends.size()) return ends.size() > 1 ? ends[ends.size() - 2] : 0;
    return LeadingPadding() + (isBefore ? ends[cell - 1] + spacing : ends[cell]);
}

float ZindleScroller::GetScrollPositionForDataIndex(int dataIndex,
                                                    CellViewPositionEnum insertPosition) const {
    // In a looping list the second run of the data is meant, so that there is content before it as
    // well: number 2 of 5 is cell 7.
    return GetScrollPositionForCellViewIndex(mIsLooping ? dataIndex + NumberOfCells() : dataIndex,
                                             insertPosition);
}

int ZindleScroller::GetCellViewIndexAtPosition(float position) const {
    const std::vector<float>& ends = _cellViewOffsetArray;
    if (ends.empty()) return 0;
    // Finds the first cell that does not end before the position. The last end is left out of the
    // search, so anything further on gives the last cell and not an index past it: with ends of
    // 100, 210 and 320, 150 gives 1 and 999 gives 2.
    const auto found = std::lower_bound(ends.begin(), ends.end() - 1, position,
                                        [this](float end, float at) { return end + LeadingPadding() < at; });
    return static_cast<int>(found - ends.begin());
}

std::pair<int, int> ZindleScroller::_CalculateCurrentActiveCellRange() const {
    return {GetCellViewIndexAtPosition(_scrollPosition),
            GetCellViewIndexAtPosition(_scrollPosition + ScrollRectSize())};
}

void ZindleScroller::_ScrollRect_OnValueChanged(Vec2 value) {
    _scrollPosition = std::clamp(ScrollSize() * (IsVertical() ? 1 - value.y : value.x), 0.0f, LastPosition());
    _RefreshActive(); // whoever hears of it looks at the cells
    Tell(scrollerScrolled, *this, value, _scrollPosition);
    const float speed = std::abs(LinearVelocity());
    // Snapping waits until the list has slowed down to the threshold. A list that stands still
    // does not snap from here.
    if (speed != 0 && speed <= snapVelocityThreshold && CanSnap()) Snap();
    // The listener or the snapping may have moved the list. When the range is still the same, this
    // costs little.
    _RefreshActive();
}

void ZindleScroller::_RefreshActive() {
    if (mIsLooping && _scrollPosition < _loopFirstJumpTrigger) {
        // This moves on by exactly one round. Four cells of 100 with a spacing of 10 make a round
        // of 440; in a viewport of 300 without padding the trigger is 145 and the last position
        // 575, so 140 becomes 575 - 5 + 10 = 580.
        JumpLoop(_loopLastScrollPosition - (_loopFirstJumpTrigger - _scrollPosition) + spacing);
    } else if (mIsLooping && _scrollPosition > _loopLastJumpTrigger) {
        JumpLoop(_loopFirstScrollPosition + (_scrollPosition - _loopLastJumpTrigger) - spacing);
    }
    // The range alone does not tell whether there are views: 0 to 0 is also what _RecycleAllCells
    // leaves behind.
    if (_CalculateCurrentActiveCellRange() !=
            std::pair(_activeCellViewsStartIndex, _activeCellViewsEndIndex) ||
        _activeCellViews.empty())
        _ResetVisibleCellViews();
}

// To where the same is seen; a running drag goes on from there.
void ZindleScroller::JumpLoop(float position) {
    // Taken before the jump, so that the same speed can be set again afterwards and the drag
    // learns how far the content was shifted.
    const Vec2 velocity = Velocity(), old = _container->AddRect().anchoredPosition;
    SetScrollPosition(position);
    _scrollRect->CarryDrag(_container->AddRect().anchoredPosition - old);
    SetVelocity(velocity);
}

void ZindleScroller::_ResetVisibleCellViews() {
    // The delegate and the listeners called below may lead back here. A second run inside the
    // first would change _activeCellViews under its loops.
    if (mIsBuilding || _reloadData) return; // the next frame lays out other data
    mIsBuilding = true;
    const Finally built{[this] { mIsBuilding = false; }};
    const auto [start, end] = _CalculateCurrentActiveCellRange();
    for (std::size_t i = 0; i < _activeCellViews.size();) {
        // A copy, since _RecycleCell erases the entry from the list. The index then stays, because
        // the next view has moved up to it.
        const Ref<CellView> view = _activeCellViews[i];
        if (view && view->cellIndex >= start && view->cellIndex <= end) {
            ++i;
        } else {
            _RecycleCell(view);
        }
    }
    if (_activeCellViews.empty()) {
        for (int i = start; i <= end; ++i)
            _AddCellView(i, false);
    } else {
        // Only the two sides of what is left need new views. With cells 3 to 7 there and 5 to 9
        // wanted, 3 and 4 have gone and 8 and 9 are added behind. The front side counts down, as
        // each new view goes before the former ones.
        const int first = _activeCellViews.front()->cellIndex, last = _activeCellViews.back()->cellIndex;
        for (int i = first - 1; i >= start; --i)
            _AddCellView(i, true);
        for (int i = last + 1; i <= end; ++i)
            _AddCellView(i, false);
    }
    _activeCellViewsStartIndex = start;
    _activeCellViewsEndIndex = end;
    _SetPadders();
    // Makes UpdateCellPosWithDistanceToCenter rebuild the layout before it measures the new views.
    mLaidOutSize = {0, 0};
}

void ZindleScroller::_AddCellView(int cellIndex, bool isFirst) {
    if (NumberOfCells() == 0) return;
    const auto kept = Controller; // the cell's functions may put another one in its place
    const Ref<CellView> view = _delegate->GetCellView(*this, DataIndex(cellIndex), cellIndex);
    // The delegate may have no view for a cell, for instance when its template could not be
    // loaded; the cell is then left out.
    if (!view) return;
    view->cellIndex = cellIndex;
    view->dataIndex = DataIndex(cellIndex);
    view->active = true;
    Transform& place = view->GetTransform();
    place.SetParent(_container.get(), false);
    place.SetLocalScale({1, 1, 1});
    // The layout group adds the spacing itself, so it is taken off the stored size again, except
    // for cell 0, which never had it.
    auto* element = UtilGameObject::AddComponetIfNone<LayoutElement>(&view->GetSceneObject());
    (IsVertical() ? element->minHeight : element->minWidth) =
        _cellViewSizeArray[static_cast<std::size_t>(cellIndex)] - (cellIndex > 0 ? _layoutGroup->spacing : 0);
    // Between the padders.
    _activeCellViews.insert(isFirst ? _activeCellViews.begin() : _activeCellViews.end(), view);
    // Index 1 is right behind the first padder. The new view already counts as a child: with two
    // padders and three views there are 5, so it gets index 3 and the last padder stays at 4.
    place.SetSiblingIndex(isFirst ? 1 : _container->ChildCount() - 2);
    Tell(cellViewVisibilityChanged, *view);
}

// Listeners are told twice: first while the view still has its indexes, then when it is inactive
// and they are 0. A reference whose view is gone is only erased from the list.
void ZindleScroller::_RecycleCell(const Ref<CellView>& view) {
    if (view) Tell(cellViewWillRecycle, *view);
    std::erase(_activeCellViews, view);
    if (!view) return;
    _recycledCellViews.push_back(view);
    view->GetTransform().SetParent(_recycledCellViewContainer.get());
    view->cellIndex = view->dataIndex = 0;
    view->active = false;
    Tell(cellViewVisibilityChanged, *view);
}

void ZindleScroller::_RecycleAllCells() {
    // Each call erases at least the front entry, so the loop ends. A reference of its own is
    // passed, since the one in the list disappears during the call.
    while (!_activeCellViews.empty())
        _RecycleCell(Ref(_activeCellViews.front()));
    _activeCellViewsStartIndex = _activeCellViewsEndIndex = 0;
}

// They stand for all cells before and after those that are there.
void ZindleScroller::_SetPadders() {
    const std::vector<float>& ends = _cellViewOffsetArray;
    if (ends.empty()) return;
    const auto start = static_cast<std::size_t>(_activeCellViewsStartIndex);
    // With ends of 100, 210 and 320 and cells 1 to 2 shown, the first padder gets 210 - 110 = 100
    // and the last one 0. A padder of 0 is switched off, so that the layout puts no spacing beside
    // it.
    const auto set = [this](LayoutElement& padder, float size) {
        (IsVertical() ? padder.minHeight : padder.minWidth) = size;
        padder.GetSceneObject().SetActive(size > 0);
    };
    set(*_firstPadder, ends[start] - _cellViewSizeArray[start]);
    set(*_lastPadder, ends.back() - ends[static_cast<std::size_t>(_activeCellViewsEndIndex)]);
}

// Hands out an idle view made from the same path before it loads another. Views destroyed
// meanwhile are dropped first, because the search looks into each one.
ZindleScroller::CellView* ZindleScroller::GetCellView(const std::string& resPath) {
    std::erase(_recycledCellViews, nullptr);
    const auto idle = std::find_if(_recycledCellViews.begin(), _recycledCellViews.end(),
                                   [&](const Ref<CellView>& view) { return view->resPath == resPath; });
    if (idle != _recycledCellViews.end()) {
        const Ref<CellView> view = *idle;
        // Taken off the idle list before the listener is called, so that the same view cannot be
        // handed out twice.
        _recycledCellViews.erase(idle);
        Tell(cellViewReused, *this, *view);
        return view.get();
    }
    SceneObject* object = ModelPoolMgr::Instance().LoadSync(resPath, ResourceRefType::Other);
    if (!object) return nullptr;
    object->SetActive(true);
    const Ref<CellView> view = UtilGameObject::AddComponetIfNone<CellView>(object);
    view->resPath = resPath;
    Transform& place = object->GetTransform();
    place.SetParent(_container.get());
    place.SetLocalPosition({0, 0, 0});
    place.SetLocalRotation({});
    Tell(cellViewInstantiated, *this, *view);
    return view.get();
}

// Only cells that have a view now are searched. In a looping list several may show the same data,
// and the first in order is given.
ZindleScroller::CellView* ZindleScroller::GetCellViewAtDataIndex(int dataIndex) const {
    const auto found =
        std::find_if(_activeCellViews.begin(), _activeCellViews.end(),
                     [&](const Ref<CellView>& view) { return view && view->dataIndex == dataIndex; });
    return found == _activeCellViews.end() ? nullptr : found->get();
}

void ZindleScroller::RefreshActiveCellViews() {
    // Goes by index and holds each view, because refreshing one may change the list.
    for (std::size_t i = 0; i < _activeCellViews.size(); ++i)
        if (const Ref<CellView> view = _activeCellViews[i]) view->RefreshCellView();
}

void ZindleScroller::ClearActive() {
    // The list is emptied before the views are destroyed, so whatever runs meanwhile does not find
    // them in it.
    for (const Ref<CellView>& view : std::exchange(_activeCellViews, {}))
        if (view) EngineObject::DestroyNow(&view->GetSceneObject());
}

void ZindleScroller::ClearRecycled() {
    for (const Ref<CellView>& view : std::exchange(_recycledCellViews, {}))
        if (view) EngineObject::DestroyNow(&view->GetSceneObject());
}

void ZindleScroller::ClearAll() {
    ClearActive();
    ClearRecycled();
}

// Passes each visible cell of a vertical list a value between min, in the viewport's middle, and
// max, further out.
void ZindleScroller::UpdateCellPosWithDistanceToCenter(
    float min, float max, const std::function<void(SceneObject* cell, float value)>& call) {
    if (!_scrollRect || !_scrollRect->vertical) return;
    // New cells have no place yet, and those of a list that has got wider have another one.
    const Vec2 size = _container->RectSize();
    if (std::exchange(mLaidOutSize, size) != size) Layout::Rebuild(*_container);
    const std::array<Vec3, 4> corners = UiSpace::Corners(GetTransform());
    const Vec3 middle = _container->ToLocal((corners[0] + corners[2]) * 0.5f);
    // Half the viewport and one cell: a height of 600 and a cell size of 100 give 400, so a cell
    // 200 from the middle gets the value halfway between min and max.
    const float range = GetTransform().RectSize().y * 0.5f + PrefabCellSize;
    for (std::size_t i = 0; i < _activeCellViews.size(); ++i) {
        const Ref<CellView> view = _activeCellViews[i];
        if (!view) continue;
        const float distance = Vec3::Distance(view->GetTransform().LocalPosition(), middle);
        call(&view->GetSceneObject(), Lerp(min, max, range > 0 ? distance / range : 1));
    }
}

} // namespace Orvan
