/*
 * Connects the list widgets of a view with script functions. Each call finds its widget by kind
 * and hash, has the view wrap the functions, and hands them on. Calls about moving and dragging go
 * to the scroll view around a grid, not to the grid itself. For the scroller,
 * `SetZindleSCVController` has to come first: count, index and position calls go through the
 * controller it creates.
 */
#include "ui/widgets/lists/ViewLists.h"

#include <algorithm>

#include "core/log/Logger.h"
#include "io/assets/GameMgr.h"
#include "ui/widgets/lists/PageView.h"
#include "ui/widgets/lists/PivrowRect.h"
#include "ui/widgets/lists/ZindleScrollerControllerLua.h"
#include "ui/widgets/scroll/CenterChild.h"
#include "ui/widgets/scroll/ListSettings.h"
#include "ui/widgets/scroll/ScrollRectDragEvent.h"
#include "ui/widgets/scroll/ScrollRectEx.h"

namespace Orvan::ViewLists {
namespace {

ScrollRectEx& ViewOf(const Component& list) {
    if (auto* view = list.GetSceneObject().GetComponentInParents<ScrollRectEx>()) return *view;
    throw NullReference(list.GetSceneObject().name + " is in no scroll view");
}

ScrollRectDragEvent& DragsOf(const Component& list) {
    return ScrollRectDragEvent::Of(ViewOf(list).GetSceneObject());
}

// Unlike grids, these lists load nothing themselves: they stay empty until the template is there.
void CheckTemplate(const std::string& path) {
    if (!GameMgr::Loader().Load(path))
        Logger::LogWarning("the template " + path + " of a list is not loaded yet");
}

ZindleScrollerControllerLua& ControllerOf(ComViewLoader& view, int hash) {
    // Empty until `SetZindleSCVController` has run for this scroller, hence the exception for a
    // call that comes too early.
    const auto& controller = view.Need<ZindleScroller>(zindle_scv_, hash).Controller;
    if (!controller) throw NullReference("the scroller has no controller yet");
    return *controller;
}

} // namespace

void SetGrid(ComViewLoader& view, int hash, const std::string& path, const ScriptFunction& fnInit,
             const ScriptFunction& fnFill, int maxPerLine) {
    auto& grid = view.Need<WrapContent>(grid_, hash);
    // A maximum of 0 or less gives one cell per line. It is in place before `Set` hands over the
    // template.
    grid._maxPerLine = std::max(1, maxPerLine);
    grid.Set(path, view.ForItems<SceneObject*>(fnInit), view.ForItems<SceneObject*, int>(fnFill));
}

void SetGridCount(ComViewLoader& view, int hash, int count, bool reposition) {
    view.Need<WrapContent>(grid_, hash).SetCellCount(count, true, reposition);
}

void SetGridScollSpeed(ComViewLoader& view, int hash, float speed) {
    auto* settings = view.GetGO(grid_, hash)->GetComponentInChildren<WrapPrefabSize>();
    // Without settings below the grid the speed is dropped silently.
    if (settings) settings->speed = speed;
}

void SetGridMoveCall(ComViewLoader& view, int hash, const ScriptFunction& fn) {
    // The scroll position ends here; the script function is called without arguments.
    ViewOf(*view.GetComp(grid_, hash)).onValueChanged += [call = view._addFunc(fn)](Vec2) { (*call)(); };
}

void SetGridMoveBeginCall(ComViewLoader& view, int hash, const ScriptFunction& fn) {
    DragsOf(*view.GetComp(grid_, hash)).onBeginDrag +=
        [call = view._addFunc(fn)](PointerData&) { (*call)(); };
}

void SetGridMoveEndCall(ComViewLoader& view, int hash, const ScriptFunction& fn) {
    DragsOf(*view.GetComp(grid_, hash)).onEndDrag += [call = view._addFunc(fn)](PointerData&) { (*call)(); };
}

void AddCenterComp(ComViewLoader& view, int hash, const ScriptFunction& fn, float speed) {
    // The hash may name a grid or a page view. The grid is tried first, and its absence is no
    // error yet.
    const Component* list = view.TryGetComp(grid_, hash);
    SceneObject& scroll = ViewOf(list ? *list : *view.GetComp(pageView_, hash)).GetSceneObject();
    auto* grid = scroll.GetComponentInChildren<WrapContent>();
    if (!grid) throw NullReference(scroll.name + " has no grid");
    // With a `PageView` on the grid or a `CenterChild` already there, nothing is added and `speed`
    // goes unused. A first call with 10 and a second with 20 leave the speed at 10.
    if (!grid->GetComponent<PageView>() && !scroll.GetComponent<CenterChild>())
        scroll.AddComponent<CenterChild>()->centerSpeed = speed;
    // Without a function the call still sets up centring, just with no listener.
    if (fn) grid->AddCenterListener(view.ForItems<SceneObject*, int>(fn));
}

void AddPageViewCenter(ComViewLoader& view, int hash, const ScriptFunction& fn) {
    // When the view gives no wrapper for `fn`, the page view is not even looked up, so its absence
    // goes unnoticed.
    if (const auto call = view.ForItems<SceneObject*, int>(fn))
        view.Need<PageView>(pageView_, hash).AddCenterListener(call);
}

void SetLoopRect(ComViewLoader& view, int hash, const std::string& path, const ScriptFunction& fnInit,
                 const ScriptFunction& fnFill, Component* content) {
    CheckTemplate(path);
    // Asks for the base class, so horizontal and vertical lists are both found. A template that is
    // not loaded only causes the warning above; the list is set up all the same.
    view.Need<PivrowRect>(loop_rect_, hash)
        .Set(path, view.ForItems<SceneObject*>(fnInit), view.ForItems<SceneObject*, int>(fnFill), content);
}

void SetZindleSCVController(ComViewLoader& view, int hash, const std::string& path,
                            const ScriptFunction& fnInit, const ScriptFunction& fnFill) {
    CheckTemplate(path);
    auto& scroller = view.Need<ZindleScroller>(zindle_scv_, hash);
    // A repeated call puts a new controller in place of the former one, so a reference from
    // `ControllerOf` should not be kept across it.
    scroller.Controller = std::make_shared<ZindleScrollerControllerLua>(
        scroller, path, view.ForItemsIfAny<SceneObject*>(fnInit),
        view.ForItemsIfAny<SceneObject*, int, int>(fnFill));
}

void SetZindleSCVCount(ComViewLoader& view, int hash, int count) {
    ControllerOf(view, hash).SetData(count);
}

void SetZindleSCVIndex(ComViewLoader& view, int hash, int index) {
    ControllerOf(view, hash).JumpToIndex(index);
}

void SetAdjustPosCall(ComViewLoader& view, int hash, const ScriptFunction& fn, float min, float max) {
    // Reaches only the controller that is there at this moment, with both limits, so it belongs
    // after `SetZindleSCVController`.
    ControllerOf(view, hash).SetAdjustPosCall(view.ForItemsIfAny<SceneObject*, float>(fn), min, max);
}

} // namespace Orvan::ViewLists
