/*
 * Lays out, creates and fills the items of a scrolling grid whose pool is limited to the lines the
 * viewport needs. A template leads through SetUp, which measures the viewport and listens to the
 * scroll view, to SetCellCount, which sizes the content and starts a routine for the missing
 * items. Which datum an item shows is not stored: IndexAt reads it from the item's place, as the
 * inverse of PlaceOf, so places must be right before a fill. Counts and goals that come while the
 * grid is hidden or not set up are kept for later. Creating, filling and gliding each have a
 * handle, and a handle that is set means that the routine runs.
 */
#include "ui/widgets/lists/WrapContent.h"

#include <algorithm>

#include "core/log/Logger.h"
#include "core/util/UtilGameObject.h"
#include "io/assets/GameMgr.h"
#include "platform/GameSettings.h"
#include "ui/controls/ImageEx.h"
#include "ui/widgets/ScriptCall.h"
#include "ui/widgets/lists/PoolUIViewItem.h"
#include "ui/widgets/scroll/ScrollRectDragEvent.h"
#include "ui/widgets/scroll/ScrollRectEx.h"

namespace Orvan {

ORVAN_DEFINE(WrapContent)

void WrapContent::Describe(TypeInfo& type) {
    type.Method("UnLoad", &WrapContent::UnLoad);
}

// Looks the settings up whenever the reference is empty and adds them when the object has none, so
// the result can be used without a test. On an added one maxPerLine is 0, which lets the script's
// value stand in SetUp.
WrapPrefabSize& WrapContent::Config() {
    if (!config) config = GetComponent<WrapPrefabSize>();
    if (!config) {
        config = AddComponent<WrapPrefabSize>();
        config->maxPerLine = 0; // as the script says
    }
    return *config;
}

void WrapContent::OnObjectCreated() {
    GetTransform().AddRect();
    scroll = GetSceneObject().GetComponentInParents<ScrollRectEx>();
    if (!scroll) return Logger::LogError("cant find ScrollRectEx in parent");
    SceneObject& view = scroll->GetSceneObject();
    if (!view.GetComponent<Graphic>()) view.AddComponent<Empty4Raycast>(); // takes the drags
    _dragEvent = &ScrollRectDragEvent::Of(view);
    ScrollRectDragEvent::Join(_dragEvent->onBeginDrag, {this, &WrapContent::OnBeginDrag});
}

// A template set before the start is only stored; it is set up here.
void WrapContent::OnObjectStart() {
    isStarted = true;
    SetUp();
}

// Catches up on what could not be done while hidden: a new count, a fill that was cut off, or
// items still missing. With 30 data, a pool of 12 and 5 items made, 5 < 12 starts the creation
// again.
void WrapContent::OnObjectEnabled() {
    const bool isShort = initSuccess && Size() < std::min(_cellCount, PoolSize());
    if (std::exchange(lastSetCountInUnVisible, false) || isShort) SetCellCount(_cellCount, false, false);
    if (_moveToIndex > 0) MoveToIndex(std::min(_moveToIndex, _cellCount)); // there may be fewer data by now
}

void WrapContent::OnObjectDisabled() {
    // Looks at the handle before StopRoutines empties it. A fill stopped halfway has to be
    // repeated when the grid is shown.
    lastSetCountInUnVisible |= static_cast<bool>(mFilling);
    StopRoutines();
}

void WrapContent::StopRoutines() {
    // Each handle is emptied before its routine is stopped, so nothing that runs during the stop
    // takes it for a running one.
    for (RoutineHandle* one : {&mCreating, &mFilling, &_coMove})
        StopRoutine(std::exchange(*one, {}));
}

void WrapContent::OnObjectDestroyed() {
    OnCreateFinish.Release();
    if (!Settings::IsStarter) return;
    ClearLuaFunction();
    if (_dragEvent) _dragEvent->onBeginDrag -= {this, &WrapContent::OnBeginDrag};
}

void WrapContent::ClearLuaFunction() {
    SetCalls(nullptr, nullptr);
}

// An empty fill function becomes a null pointer, which Fill skips.
void WrapContent::SetCalls(OnCreateItem onCreate, OnFillItem onFill) {
    onCreateItem = std::move(onCreate);
    onFillItem = onFill ? std::make_shared<const OnFillItem>(std::move(onFill)) : nullptr;
}

// A null template keeps the former one and changes only the functions. Once the grid has started,
// each call builds it anew.
void WrapContent::Set(SceneObject* childModel, OnCreateItem onCreate, OnFillItem onFill) {
    SetCalls(std::move(onCreate), std::move(onFill));
    if (childModel) _childModel = childModel;
    if (isStarted) SetUp();
}

void WrapContent::Set(const std::string& path, OnCreateItem onCreate, OnFillItem onFill) {
    childPath = path;
    // Until the template is there, the items of the last one keep their own calls.
    const auto arrived = [self = Ref(this), onCreate = std::move(onCreate),
                          onFill = std::move(onFill)](Resource* resource, const Value&) {
        if (!self || !resource || resource->Path() != self->childPath) return; // it has got another one since
        self->_res = resource;
        self->Set(resource->Prefab(), onCreate, onFill);
    };
    GameMgr::Loader().LoadAsyncAsset(path, arrived, {});
}

void WrapContent::Set(const std::string& path, const ScriptFunction& onCreate, const ScriptFunction& onFill,
                      int maxPerLine) {
    // At least 1, because PlaceOf and Lines divide by it.
    _maxPerLine = std::max(1, maxPerLine);
    Set(path, ItemCall<SceneObject*>(onCreate), ItemCall<SceneObject*, int>(onFill));
}

void WrapContent::Init(SceneObject* childModel, int cellWidth, int cellHeight, int maxPerLine,
                       const ScriptFunction& onCreate, const ScriptFunction& onFill) {
    _cellWidth = cellWidth;
    _cellHeight = cellHeight;
    _maxPerLine = std::max(1, maxPerLine);
    Set(childModel, ItemCall<SceneObject*>(onCreate), ItemCall<SceneObject*, int>(onFill));
}

// The cell size is not used here. SetUp takes it from the settings or from the template.
void WrapContent::Init(const std::string& path, int /*cellWidth*/, int /*cellHeight*/, int maxPerLine,
                       const ScriptFunction& onCreate, const ScriptFunction& onFill) {
    Set(path, onCreate, onFill, maxPerLine);
}

// Starts over with the present template and count. initSuccess is false until everything is
// measured, so calls that come earlier only store what they are given. A cell smaller than 2
// either way leaves it false.
void WrapContent::SetUp() {
    if (!_childModel) return;
    if (!scroll) return Logger::LogError("cant find ScrollRectEx in parent");
    StopRoutines();
    UtilGameObject::RemoveAllChildren(&GetSceneObject());
    childTrans.clear();
    initSuccess = false;

    RefreshCellSize();
    if (Config().maxPerLine >= 1) _maxPerLine = Config().maxPerLine;
    // RefreshCellSize has just replaced both sizes by those of the settings, so 1 or less means
    // that none are given there, and the template's own size is taken.
    if (_cellWidth <= 1) {
        const Vec2 size = _childModel->GetTransform().RectSize();
        _cellWidth = static_cast<int>(size.x);
        _cellHeight = static_cast<int>(size.y);
        if (_cellWidth <= 10) Logger::LogError("滑动条缺少WrapPrefabSize配置组件");
    }
    if (_cellWidth < 2 || _cellHeight < 2) return;

    _maxPerLine = std::max(_maxPerLine, 1);
    axis = scroll->horizontal ? Axis::Horizontal : Axis::Vertical;
    // MeasureView only raises this number unless one is forced, so the lines of the former
    // template must not remain.
    mLines = 0;
    MeasureView();
    sizeDelta = scrollSize;
    GetTransform().SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
    RectPlacement& rect = GetTransform().AddRect();
    rect.sizeDelta = sizeDelta;
    rect.pivot = {0, 1};
    rect.anchoredPosition = mStartGridRootPos;
    const Event<Vec2>::Item listener(this, &WrapContent::OnChange);
    // Taken off first, so that setting up again does not make the grid hear each change twice.
    scroll->onValueChanged -= listener;
    scroll->onValueChanged += listener;
    scroll->onResized -= {this, &WrapContent::FitView};
    scroll->onResized += {this, &WrapContent::FitView};
    initSuccess = true;
    SetCount(_cellCount);
    // When SetCount has just started the creation, this only keeps the goal, and CreateItems goes
    // there at its end.
    MoveToIndex(_moveToIndex);
}

// Places

void WrapContent::RefreshCellSize() {
    // Half the spacing is added to the cell: a size of 100 with a spacing of 10 gives 105 from one
    // item to the next. Fractions are cut off below.
    const Vec2 pitch = Config().CellSize + Config().Spacing * 0.5f;
    _cellWidth = static_cast<int>(pitch.x);
    _cellHeight = static_cast<int>(pitch.y);
}

void WrapContent::SetCellSize(Vec2 size) {
    Config().CellSize = size;
}

void WrapContent::SetCellSize(int width, int height) {
    SetCellSize(Vec2{static_cast<float>(width), static_cast<float>(height)});
    _cellWidth = width;
    _cellHeight = height;
    if (!initSuccess || CellLength() <= 0) return;
    // Smaller cells need more lines. The number is not lowered for larger ones, since the items
    // that exist are kept.
    mLines = std::max(mLines, LinesInView());
    SetCellCount(_cellCount, false, true);
    OnMoved();
}

void WrapContent::SetGridRootPos(Vec2 position) {
    if (scroll && position != GetGridRootPos()) scroll->TellPosition();
    GetTransform().AddRect().anchoredPosition = position;
}

// Keeps the distance scrolled when the viewport changes its size: it is taken from the old start
// and added to the new one. OnChange calls this each time, so an unchanged size returns at once.
void WrapContent::FitView() {
    if (!initSuccess || scrollSize == scroll->viewRect().RectSize()) return;
    const Vec2 passed = GetGridRootPos() - mStartGridRootPos;
    // A running glide aims at a position worked out for the old viewport, so its index is noted
    // and a new glide is started at the end.
    const int goal = _coMove ? _moveToIndex : -1;
    MeasureView();
    SetCellCount(_cellCount, false, true);
    SetGridRootPos(mStartGridRootPos + passed);
    scroll->UpdateBounds();
    SetGridRootPos(GetGridRootPos() + scroll->CalculateOffset({0, 0}));
    // SetCellCount has put the items back to their first places. They must be near the viewport
    // again before UpdateData reads their indexes.
    for (const Ref<Transform>& item : childTrans)
        if (item) Follow(*item);
    UpdateData();
    if (goal >= 0) ScrollToIndex(goal);
}

void WrapContent::MeasureView() {
    scrollSize = scroll->viewRect().RectSize();
    // The grid is anchored to the viewport's middle and has its pivot in the upper left corner, so
    // a view of 400 by 600 starts at (-200, 300).
    mStartGridRootPos = {-scrollSize.x / 2, scrollSize.y / 2};
    mLines = Config().ForceChildCount == -1 ? std::max(mLines, LinesInView()) : Config().ForceChildCount;
}

int WrapContent::LinesInView() const {
    // A view of 500 with cells of 120 needs 4.17 lines, rounded up to 5. The extra one covers the
    // line that comes in while the first is only partly gone, which makes 6.
    return static_cast<int>(std::ceil(ViewLength() / static_cast<float>(CellLength()))) + 1;
}

Vec2 WrapContent::PlaceOf(int index) const {
    int column = index / _maxPerLine, row = index % _maxPerLine;
    if (axis == Axis::Vertical) std::swap(column, row);
    return mFirstItemPos +
           Vec2{static_cast<float>(column * _cellWidth), static_cast<float>(-row * _cellHeight)};
}

// Undoes PlaceOf. Rounding to hundredths before the division makes 199.998 with a cell of 100
// count as 2 and not 1. A place outside the data gives -1, for which Fill hides the item.
int WrapContent::IndexAt(Vec2 place) const {
    const auto cells = [](float way, int cell) { // places are not quite exact after many moves
        return static_cast<int>(std::round(static_cast<double>(way) * 100) / 100 / cell);
    };
    const Vec2 way = place - mFirstItemPos;
    const int column = cells(way.x, _cellWidth), row = cells(-way.y, _cellHeight);
    const int index = axis == Axis::Horizontal ? column * _maxPerLine + row : row * _maxPerLine + column;
    return index >= 0 && index < _cellCount ? index : -1;
}

// The items are in the middle across the scrolling axis; few of them along it, too, when that is set.
void WrapContent::SetFirstItemPos() {
    const bool isAcross = axis == Axis::Horizontal;
    const bool isCentred =
        Config().CenterAlignment && static_cast<float>(Lines() * CellLength()) <= ViewLength();
    // A single line that is not full is centred by the items it has: 2 of 5 possible ones stand in
    // the middle as a pair.
    const int beside = isCentred ? std::min(_cellCount, _maxPerLine) : _maxPerLine;
    const Vec2 cell{static_cast<float>(_cellWidth), static_cast<float>(_cellHeight)};
    // The centre of the first cell when all are centred together. Three cells of 100 in a view of
    // 500 give (500 - 200) / 2 = 150, so they stand at 150, 250 and 350.
    const auto middle = [](float view, float size, int cells) {
        return (view - size * static_cast<float>(cells - 1)) / 2;
    };
    mFirstItemPos = {cell.x / 2, -cell.y / 2};
    if (isCentred || !isAcross) mFirstItemPos.x = middle(scrollSize.x, cell.x, isAcross ? Lines() : beside);
    if (isCentred || isAcross) mFirstItemPos.y = -middle(scrollSize.y, cell.y, isAcross ? beside : Lines());
}

void WrapContent::SetSize() {
    Vec2 size = scrollSize;
    float& length = Along(size, axis);
    length = static_cast<float>(Lines() * CellLength());
    // Centred places are worked out over the whole viewport, so the content must not be shorter
    // than that.
    if (Config().CenterAlignment) length = std::max(length, ViewLength());
    if (size != sizeDelta) GetTransform().AddRect().sizeDelta = sizeDelta = size;
}

// Another count leaves items where there are no data any more, or misses some where there are.
void WrapContent::Rearrange() {
    for (int i = 0; i < Size(); ++i) {
        const Ref<Transform>& item = childTrans[static_cast<std::size_t>(i)];
        if (!item) continue;
        // When the count falls from 50 to 8 with 10 items, those that had travelled on return to
        // places 0 to 9, and UpdateData hides the last two.
        if (_cellCount <= Size()) item->AddRect().anchoredPosition = PlaceOf(i); // all of them fit
        Follow(*item);
    }
}

void WrapContent::ResetPosition() {
    const bool isMoved = GetGridRootPos() != mStartGridRootPos;
    SetGridRootPos(mStartGridRootPos);
    for (int i = 0; i < Size(); ++i)
        if (const auto& item = childTrans[static_cast<std::size_t>(i)])
            item->AddRect().anchoredPosition = PlaceOf(i);
    UpdateData();
    if (isMoved) OnMoved();
}

// Items

void WrapContent::SetCellCount(int count, bool isCallback, bool rePosition) {
    // Stored before the early returns below, so that SetUp or OnObjectEnabled finds it. A negative
    // count becomes 0.
    const int before = std::exchange(_cellCount, std::max(0, count));
    needRePosition = rePosition;
    // Once asked for, the notice stays due through later calls that do not ask, until CreateFinish
    // clears the flag.
    IsNeedCreateFinish |= isCallback;
    if (!_childModel || !initSuccess) return;
    if (!GetSceneObject().ActiveInHierarchy()) {
        lastSetCountInUnVisible = true;
        return;
    }
    const Vec2 size = sizeDelta;
    SetSize();
    if (scroll->movementType == MovementType::Clamped) { // such a view does not come back by itself
        scroll->UpdateBounds();
        SetGridRootPos(GetGridRootPos() + scroll->CalculateOffset({0, 0}));
    }
    const Vec2 first = mFirstItemPos;
    SetFirstItemPos();
    // With centring, another count can shift every place, so the items are laid out again from the
    // start.
    if (Config().CenterAlignment && (_cellCount != before || mFirstItemPos != first)) needRePosition = true;
    if (_cellCount == 0 || needRePosition) {
        scroll->StopMovement(); // or a glide would carry it on from there
        ResetPosition();
    } else {
        Rearrange();
        UpdateData();
    }
    if (sizeDelta != size) OnMoved();      // not before the items are in their places
    if (_coMove && _cellCount != before) { // its goal may lie beyond the new end
        // Read before StopScroll, which sets the goal to -1. A glide to 40 ends at 29 when 30 data
        // remain; after a reposition the goal is kept, and ScrollToIndex ignores it if it is
        // beyond the end.
        const int goal = needRePosition ? _moveToIndex : std::min(_moveToIndex, _cellCount - 1);
        StopScroll(true);
        ScrollToIndex(goal);
    }
    // A running creation reads the count anew in each round, so it need not be started again.
    if (mCreating || Size() >= std::min(_cellCount, PoolSize()))
        return CreateFinish(isCallback || IsNeedCreateFinish);
    // CreateItems puts item n at place n, so the items already there go back to their own numbers,
    // or two could share a place.
    ResetPosition();
    StopFilling();
    if (!GetSceneObject().ActiveInHierarchy())
        return; // a fill function has hidden it: once it is shown again
    mCreating = StartRoutine(CreateItems(isCallback || IsNeedCreateFinish));
}

// Clears the flag before the call and calls a copy, since the script may set another count or
// another function from within.
void WrapContent::CreateFinish(bool isAsked) {
    if (!isAsked || !OnCreateFinish) return;
    IsNeedCreateFinish = false;
    CallSafely(ScriptFunction(OnCreateFinish));
}

Routine WrapContent::CreateItems(bool isCallback) {
    // The first wait lets the caller store the handle before this routine can come to its end and
    // empty it.
    co_await NextFrame();
    while (_childModel && Size() < std::min(_cellCount, PoolSize())) {
        const int position = Size();
        const std::string name = std::to_string(position);
        SceneObject* item =
            GameSettings::WrapContentIsCache
                ? PoolUIViewItem::Instance().Load(childPath, GetSceneObject(), *_childModel, name, true)
                : UtilGameObject::AddPrefabChildTo(&GetSceneObject(), _childModel.get(), name);
        Transform& place = item->GetTransform();
        childTrans.push_back(&place);
        Prepare(place);
        place.AddRect().anchoredPosition = PlaceOf(position);
        // The grid may have been scrolled meanwhile. The new item goes to where it is needed first
        // and is then filled once, for that place.
        Follow(place);
        FillOne(position);
        if (NeedsPause(position)) co_await WaitSeconds{Config().CoroutineWaitSeconds};
        co_await NextFrame();
    }
    // Emptied first, because MoveToIndex only keeps its goal while this is set.
    mCreating = {};
    MoveToIndex(std::exchange(_moveToIndex, -1)); // which may be gone by now
    OnChange({});
    CreateFinish(isCallback);
}

void WrapContent::Prepare(Transform& item) {
    // With the pivot in its middle, an item's anchoredPosition is its centre, which is what
    // PlaceOf gives.
    item.SetAnchors({0, 1}, {0, 1});
    item.AddRect().pivot = {0.5f, 0.5f};
    const Vec3 scale = _childModel->GetTransform().LocalScale();
    // A template that is scaled overrules the setting, by its x alone. ScaleItems multiplies by
    // the same value later.
    if (scale != Vec3::One) Config().prefabScale = scale.x;
    item.SetLocalScale(Vec3::One * Config().prefabScale);
    if (const OnCreateItem call = onCreateItem) call(&item.GetSceneObject());
}

bool WrapContent::NeedsPause(int position) {
    const int every = Config().CoroutineWaitCount;
    // With a wait count of 5 the pauses come after positions 4, 9 and 14. The count is a divisor,
    // so 0 means no pauses.
    return Config().CoroutineWaitSeconds > 0 && every != 0 && (position + 1) % every == 0;
}

void WrapContent::Fill(Transform& item, int index) {
    SceneObject& object = item.GetSceneObject();
    if (object.ActiveSelf() != (index >= 0)) object.SetActive(index >= 0);
    if (index < 0) return;
    if (const auto call = onFillItem) (*call)(&object, index);
}

void WrapContent::FillOne(int position) {
    if (position >= Size()) return; // the last fill has changed the list
    // Holds a copy of the reference, since the fill function may change the list it came from.
    if (const Ref<Transform> item = childTrans[static_cast<std::size_t>(position)])
        Fill(*item, IndexAt(item->Rect()->anchoredPosition));
}

void WrapContent::StopFilling() {
    if (!mFilling) return;
    StopRoutine(std::exchange(mFilling, {}));
    // FillItems may have hidden items that it did not get to, so all are shown; UpdateData then
    // hides those beyond the count.
    for (const Ref<Transform>& item : std::vector(childTrans)) // what is shown or hidden may change the list
        if (item) item->GetSceneObject().SetActive(true);
}

void WrapContent::UpdateData() {
    StopFilling();
    for (int i = _cellCount; i < Size(); ++i)
        if (const auto& item = childTrans[static_cast<std::size_t>(i)])
            item->GetSceneObject().SetActive(false);
    if (Config().FillChildInCoroutine && GetSceneObject().ActiveInHierarchy()) {
        // Without a pause the routine ends within its start.
        const RoutineHandle filling = StartRoutine(FillItems());
        // mFilling was still empty when the grid was hidden, so OnObjectDisabled could not note
        // the unfinished fill.
        if (!GetSceneObject().ActiveInHierarchy()) {
            lastSetCountInUnVisible = true; // the first item has hidden the grid: once it is shown again
        } else if (!filling.IsDone()) {
            // Kept only while it runs. A finished routine has already emptied mFilling, and its
            // handle would pass for a running fill.
            mFilling = filling;
        }
        return;
    }
    for (int i = 0; i < std::min(_cellCount, Size()); ++i)
        FillOne(i);
}

Routine WrapContent::FillItems() {
    // After a reposition with pauses, all items are hidden first and then appear in groups as they
    // are filled.
    if (Config().CoroutineWaitSeconds > 0 && needRePosition) {
        for (const Ref<Transform>& item : std::vector(childTrans))
            if (item) item->GetSceneObject().SetActive(false);
    }
    for (int i = 0; i < std::min(_cellCount, Size()); ++i) {
        FillOne(i);
        if (NeedsPause(i)) co_await WaitSeconds{Config().CoroutineWaitSeconds};
    }
    mFilling = {};
}

void WrapContent::UnLoad() {
    if (!childTrans.empty() && !childPath.empty()) PoolUIViewItem::Instance().UnLoad(childPath, childTrans);
}

} // namespace Orvan
