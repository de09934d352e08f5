/*
 * Connects scripts to the scrolling widgets of a view: grids, page views, loop lists and zindle
 * scrollers, with helpers for scroll positions, prefab children and centring. Scripts mostly talk
 * to the view, not to the widget. An alias such as Grid pairs a key like grid_ with a widget type,
 * and its Call turns a widget method into a function of the view. ComViewLoader gets its functions
 * from several bindings, here and in the files for motion and texts.
 */
#include "script/bindings/util/Arguments.h"
#include "script/bindings/util/WidgetCalls.h"
#include "ui/LuaPanel.h"
#include "ui/ViewTool.h"
#include "ui/widgets/lists/PageView.h"
#include "ui/widgets/lists/PivrowRect.h"
#include "ui/widgets/lists/ViewChildren.h"
#include "ui/widgets/lists/ViewLists.h"
#include "ui/widgets/lists/ZindleScroller.h"
#include "ui/widgets/scroll/CenterChild.h"
#include "ui/widgets/scroll/StickOnBorder.h"

namespace Orvan::Script {
namespace {

using Path = const std::string&;
using Function = const ScriptFunction&;

// The order in which C++ builds constants of different files isn't fixed, so no binding may count
// on one from another file having come first.
const Binding kLists("Orvan", [](const Module& orvan) {
    using namespace ViewLists;
    using C = ComViewLoader;
    using Grid = On<grid_, WrapContent>;
    using Pages = On<pageView_, PageView>;
    using Loop = On<loop_rect_, PivrowRect>;
    // Script names given as strings are what scripts look up, so a respelled one breaks its
    // callers. UpdateGrid and SetGriUpdate are two names for the same UpdateData.
    orvan.Class<C>()
        .bind<&SetGrid,
              [](C& view, Path name, Path path, Function init, Function fill, int maxPerLine) {
                  // The name is hashed first, then the call goes on to the overload that takes a
                  // hash, so both forms end in the same SetGrid.
                  SetGrid(view, view.GetHash(name), path, init, fill, maxPerLine);
              }>("SetGrid")
        .members<&SetGridCount, &SetGridScollSpeed, &SetGridMoveCall, &SetGridMoveBeginCall,
                 &SetGridMoveEndCall, &AddCenterComp>()
        .bind<Grid::Call<&WrapContent::UpdateData>>("UpdateGrid")
        .bind<Grid::Call<&WrapContent::UpdateData>>("SetGriUpdate")
        .bind<Grid::Call<&WrapContent::MoveToIndex>>("SetGridIndex")
        .bind<Grid::Call<&WrapContent::ScrollToIndex>>("SetGridScollIndex")
        .bind<Grid::Call<&WrapContent::ScrollWithSpeed>>("SetGridScollIndexAndSpeed")
        .bind<Grid::Call<&WrapContent::CurIndex>>("GetGridIndex")
        .bind<Grid::Call<&WrapContent::OnCreateFinish>>("SetGridCreateFinish")
        .bind<[](C&, const Rest&) {}>("SetGridCenter") // grids decide these by themselves
        .bind<[](C&, const Rest&) {}>("SetGridCoroutine")

        .bind<[](C& view, int hash, Path path, Function init, Function fill, std::optional<int>) {
            // The last, optional number is accepted and ignored; only path, init and fill reach
            // the page view.
            view.Need<PageView>(pageView_, hash).Set(path, init, fill);
        }>("SetPageView")
        .bind<Pages::Call<&PageView::SetCellCount>>("SetPageViewCount")
        .bind<Pages::Call<&PageView::MoveToIndex>>("SetPageViewIndex")
        .bind<Pages::Call<&PageView::ScollTo>>("SetPageViewScrollIndex")
        .bind<Pages::Call<&PageView::GetIndex>>("GetPageIndex")
        .members<&AddPageViewCenter>()

        .members<&SetLoopRect>()
        .bind<Loop::Call<&PivrowRect::totalCount>>("SetLoopRectCount")
        .bind<Loop::Call<&PivrowRect::RefillCells>>("SetLoopRectIndex")
        .bind<Loop::Call<&PivrowRect::RefreshCells>>("SetLoopRectRefresh")

        .members<&SetZindleSCVController, &SetZindleSCVCount, &SetZindleSCVIndex, &SetAdjustPosCall>()
        .bind<On<zindle_scv_, ZindleScroller>::Call<&ZindleScroller::SetLoop>>("SetZindleSCVLoop");
    using V = ViewTool;
    orvan.Sub("ViewTool")
        .members<&V::ReloadLuaChild, &V::ReloadLuaChildWithPath, &V::AddDragScrollViewItem,
                 &V::SetDragScrollViewItemEnable>()
        .members<&V::SetHorizontalNormalizedPosition, &V::SetHorizontalNormalizedPositionWithTime,
                 &V::SetVerticalNormalizedPosition, &V::SetScrollRectContentMoveEnable>();

    using W = WrapContent;
    // Count is a property: reading calls Count and writing calls SetCount. With spells out the
    // parameter types, which settles the overload whose address is taken.
    orvan.Class<W>()
        .bind<With<Path, Function, Function, int>(&W::Set)>("Set")
        .bind<With<int, int>(&W::SetCellSize)>("SetCellSize")
        .members<&W::MoveToIndex, &W::_cellHeight>()
        .property<&W::Count, &W::SetCount>("Count");
    using S = StickOnBorder;
    // Each Add method has a matching Remove, so a script can take back what it added. Keep the
    // pairs complete when adding another kind.
    orvan.Class<S>()
        .members<&S::IsCanDrag, &S::SetToLeft, &S::SetToRight, &S::MoveToLeft, &S::MoveToRight,
                 &S::AddRightSync, &S::RemoveRightSync, &S::AddLeftSync, &S::RemoveLeftSync, &S::AddMidSync,
                 &S::RemoveMidSync, &S::AddEndDragCall, &S::RemoveEndDragCall, &S::AddBeginDragCall,
                 &S::RemoveBeginDragCall>();
});

const Binding kChildren("Orvan", [](const Module& orvan) {
    using namespace ViewChildren;
    // Adds to the class that kLists extends too; the functions come from ViewChildren instead of
    // ViewLists.
    orvan.Class<ComViewLoader>()
        .members<&GetPrefab, &ClonePrefab, &AddPrefabChild, &AddPrefabChildByOriPos>()
        .bind<[](ComViewLoader& view, SceneObject* parent, Path path, std::optional<bool>,
                 const std::optional<std::string>& name) {
            // A child without a name is called after its path: with path "a/b" and no name, the
            // name passed on is "a/b". The optional bool before the name is ignored, but it holds
            // its place in the argument order.
            return AddPrefabChildByParent(view, parent, path, name.value_or(path));
        }>("AddPrefabChildByParent");
});

const Binding kPages("", [](const Module& globals) { globals.Class<PageView>(); });

const Binding kCentring("Orvan.UtilLua", [](const Module& util) {
    util.bind<[](const SceneObject& go, int index) {
        // An object without a CenterToPoint is skipped silently, so the script gets no sign that
        // nothing was centred.
        if (auto* centre = go.GetComponent<CenterToPoint>()) centre->CenterToChildByIndex(index);
    }>("SetCenterToLevelIndex");
});

} // namespace
} // namespace Orvan::Script
