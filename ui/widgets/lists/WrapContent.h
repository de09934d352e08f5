#pragma once

#include "engine/ui/PointerData.h"
#include "engine/ui/UIBehaviour.h"
#include "io/assets/Resource.h"

namespace Orvan {

class ScrollRectDragEvent;
class ScrollRectEx;
class WrapPrefabSize;

// A grid for any number of data with hardly more items than its viewport shows. It is the content of a scroll
// view: items that are left behind go to the other end of the pool and are filled anew. Its settings stand in
// the `WrapPrefabSize` on its object.
//
// Places count from the grid's upper left corner. The way along the scrolling axis counts onwards: to the
// right, or down.
class WrapContent : public UIBehaviour {
    ORVAN_TYPE(WrapContent, UIBehaviour)
    static void Describe(TypeInfo& type);

public:
    using OnCreateItem = std::function<void(SceneObject* item)>;
    using OnFillItem = std::function<void(SceneObject* item, int index)>;
    using OnCenterItem = Event<SceneObject*, int>::Item;

    int _cellWidth = 0, _cellHeight = 0; // from one item to the next
    int _maxPerLine = 1;
    ScriptFunction OnCreateFinish; // the items of a new count are there

    // The template, or the path of one that is loaded first. `onCreate` is called once for each item.
    void Set(SceneObject* childModel, OnCreateItem onCreate, OnFillItem onFill);
    void Set(const std::string& path, OnCreateItem onCreate, OnFillItem onFill);
    void Set(const std::string& path, const ScriptFunction& onCreate, const ScriptFunction& onFill,
             int maxPerLine);
    void Init(SceneObject* childModel, int cellWidth, int cellHeight, int maxPerLine,
              const ScriptFunction& onCreate, const ScriptFunction& onFill);
    void Init(const std::string& path, int cellWidth, int cellHeight, int maxPerLine,
              const ScriptFunction& onCreate, const ScriptFunction& onFill);
    void ClearLuaFunction();

    int Count() const { return _cellCount; }
    void SetCount(int count) { SetCellCount(count, false, true); }
    // `isCallback`: tells `OnCreateFinish`; `rePosition`: back to the start.
    void SetCellCount(int count, bool isCallback, bool rePosition);
    void UpdateData(); // fills all items again

    // To an item, at once or gliding there; others are ignored. Waits until the grid is shown and has its
    // items.
    void MoveToIndex(int index);
    void ScrollToIndex(int index);
    void ScrollWithSpeed(int index, float speed);
    void StopScroll(bool isStopScrollRectEx);

    // The item in the middle of the viewport.
    int CurIndex() const;                                 // -1 when there is none
    int Goal() const { return _moveToIndex; }             // where it has been sent and is not yet, or -1
    Transform* CurCenterChild() const;                    // null likewise
    void AddCenterListener(const OnCenterItem& listener); // hears of each new one

    void SetCellSize(Vec2 size); // from the next `Set` on
    void SetCellSize(int width, int height);
    void RefreshCellSize();
    Vec2 GetGridRootPos() const { return GetTransform().Rect()->anchoredPosition; }
    void SetGridRootPos(Vec2 position);
    void FitView(); // when the viewport has got another size
    void UnLoad();  // its items go to the pool that all views share

protected:
    void OnObjectCreated() override;
    void OnObjectStart() override;
    void OnObjectEnabled() override;
    void OnObjectDisabled() override;
    void OnObjectDestroyed() override;
    void OnEnd() override { _res = nullptr; }

private:
    void SetCalls(OnCreateItem onCreate, OnFillItem onFill);
    void SetUp();
    WrapPrefabSize& Config();
    void StopRoutines();

    // Places
    float Way(Vec2 v) const { return axis == Axis::Horizontal ? v.x : -v.y; }
    Vec2 Onwards(float way) const { return axis == Axis::Horizontal ? Vec2{way, 0} : Vec2{0, -way}; }
    int CellLength() const { return axis == Axis::Horizontal ? _cellWidth : _cellHeight; }
    float PoolLength() const { return static_cast<float>(CellLength() * mLines); }
    float ViewLength() const { return Along(scrollSize, axis); }
    void MeasureView();
    int LinesInView() const; // and one more
    int PoolSize() const { return mLines * _maxPerLine; }
    int Size() const { return static_cast<int>(childTrans.size()); }
    int Lines() const { return (_cellCount + _maxPerLine - 1) / _maxPerLine; } // of the data
    Vec2 PlaceOf(int index) const;
    int IndexAt(Vec2 place) const; // -1 when there is no data
    void SetFirstItemPos();
    void SetSize();
    void ResetPosition();
    void Rearrange();

    // Items
    Routine CreateItems(bool isCallback);
    void Prepare(Transform& item);
    Routine FillItems();
    void StopFilling();
    void FillOne(int position);
    void Fill(Transform& item, int index);
    bool NeedsPause(int position);
    void CreateFinish(bool isAsked);

    // Moves
    void OnChange(Vec2 position);
    void OnBeginDrag(PointerData&) { StopScroll(true); }
    bool Follow(Transform& item) const; // the viewport; true when the item has got another place
    void OnMoved();
    void ShowArrows();
    void ScaleItems();
    Vec2 MoveTo(int index);
    void StopSnapping();
    Routine Scroll(float end);
    float GetMoveDelta(float current, float end, float seconds, float start);

    Ref<SceneObject> _childModel;
    std::string childPath;
    std::vector<Ref<Transform>> childTrans; // in order of their making
    std::vector<Transform*> _listTsForScale;
    int _cellCount = 0;
    OnCreateItem onCreateItem;
    std::shared_ptr<const OnFillItem> onFillItem; // shared with the call that may replace it
    Event<SceneObject*, int> onCenterItem;
    Axis axis = Axis::Horizontal;
    int mLines = 0;             // of the pool
    Vec2 sizeDelta, scrollSize; // of the content and the viewport
    Vec2 mFirstItemPos, mStartGridRootPos;
    Ref<ScrollRectEx> scroll;
    Ref<WrapPrefabSize> config;
    Ref<ScrollRectDragEvent> _dragEvent;
    Kept<Resource> _res;
    int _moveToIndex = -1; // where it has been sent
    int lastCenterIndex = -1;
    bool isStarted = false, initSuccess = false;
    bool lastSetCountInUnVisible = false;
    bool needRePosition = true;
    bool IsNeedCreateFinish = false;
    RoutineHandle mCreating, mFilling, _coMove; // empty when they do not run
};

} // namespace Orvan
