// The part of the binder that works on grids, pages and pooled children.

#include <algorithm>

#include "core/util/UtilGameObject.h"
#include "ui/binder/ComViewLoader.h"
#include "ui/widgets/lists/PageView.h"
#include "ui/widgets/lists/PoolUIViewItem.h"
#include "ui/widgets/scroll/CenterChild.h"
#include "ui/widgets/scroll/ScrollRectDragEvent.h"
#include "ui/widgets/scroll/ScrollRectEx.h"

namespace Orvan {
namespace {

[[maybe_unused]] const bool kGridKinds = [] {
    // Any declared object becomes a grid or a list of pages.
    WidgetKind::All()[grid_] = {&WrapContent::StaticType(), &WidgetKind::HasOrGets<WrapContent>};
    WidgetKind::All()[pageView_] = {&PageView::StaticType(), &WidgetKind::HasOrGets<PageView>};
    WidgetKind::All()[center_] = WidgetKind::Of<WrapContentCenterChild>();
    return true;
}();

ScrollRectEx& ViewOf(const Component& list) {
    if (auto* view = list.GetSceneObject().GetComponentInParents<ScrollRectEx>()) return *view;
    throw NullReference(list.GetSceneObject().name + " is in no scroll view");
}

ScrollRectDragEvent& DragsOf(const Component& list) {
    return ScrollRectDragEvent::Of(ViewOf(list).GetSceneObject());
}

} // namespace

void ComViewLoader::SetGrid(int hash, const std::string& path, const ScriptFunction& fnInit,
                            const ScriptFunction& fnFill, int maxPerLine) {
    auto& grid = Need<WrapContent>(grid_, hash);
    grid._maxPerLine = std::max(1, maxPerLine);
    grid.Set(path, ForItems<SceneObject*>(fnInit), ForItems<SceneObject*, int>(fnFill));
}

void ComViewLoader::SetGridCount(int hash, int count, bool reposition) {
    Need<WrapContent>(grid_, hash).SetCellCount(count, true, reposition);
}

void ComViewLoader::UpdateGrid(int hash) {
    Need<WrapContent>(grid_, hash).UpdateData();
}

void ComViewLoader::SetGridIndex(int hash, int index) {
    Need<WrapContent>(grid_, hash).MoveToIndex(index);
}

void ComViewLoader::SetGridScollIndex(int hash, int index) {
    Need<WrapContent>(grid_, hash).ScrollToIndex(index);
}

void ComViewLoader::SetGridScollIndexAndSpeed(int hash, int index, float speed) {
    Need<WrapContent>(grid_, hash).ScrollWithSpeed(index, speed);
}

void ComViewLoader::SetGridScollSpeed(int hash, float speed) {
    auto* settings = GetGO(grid_, hash)->GetComponentInChildren<WrapPrefabSize>();
    if (settings) settings->speed = speed;
}

int ComViewLoader::GetGridIndex(int hash) const {
    return Need<WrapContent>(grid_, hash).CurIndex();
}

void ComViewLoader::SetGridCreateFinish(int hash, const ScriptFunction& fn) {
    Need<WrapContent>(grid_, hash).OnCreateFinish = fn;
}

void ComViewLoader::SetGridMoveCall(int hash, const ScriptFunction& fn) {
    ViewOf(*GetComp(grid_, hash)).onValueChanged += [call = _addFunc(fn)](Vec2) { (*call)(); };
}

void ComViewLoader::SetGridMoveBeginCall(int hash, const ScriptFunction& fn) {
    DragsOf(*GetComp(grid_, hash)).onBeginDrag += [call = _addFunc(fn)](PointerData&) { (*call)(); };
}

void ComViewLoader::SetGridMoveEndCall(int hash, const ScriptFunction& fn) {
    DragsOf(*GetComp(grid_, hash)).onEndDrag += [call = _addFunc(fn)](PointerData&) { (*call)(); };
}

void ComViewLoader::AddCenterComp(int hash, const ScriptFunction& fn, float speed) {
    const Component* list = TryGetComp(grid_, hash);
    SceneObject& view = ViewOf(list ? *list : *GetComp(pageView_, hash)).GetSceneObject();
    auto* grid = view.GetComponentInChildren<WrapContent>();
    if (!grid) throw NullReference(view.name + " has no grid");
    if (!grid->GetComponent<PageView>() && !view.GetComponent<CenterChild>())
        view.AddComponent<CenterChild>()->centerSpeed = speed;
    if (fn) grid->AddCenterListener(ForItems<SceneObject*, int>(fn));
}

void ComViewLoader::SetPageView(int hash, const std::string& path, const ScriptFunction& fnInit,
                                const ScriptFunction& fnFill, int /*maxPerLine*/) {
    Need<PageView>(pageView_, hash).Set(path, fnInit, fnFill);
}

void ComViewLoader::SetPageViewCount(int hash, int count, bool reposition) {
    Need<PageView>(pageView_, hash).SetCellCount(count, reposition);
}

void ComViewLoader::SetPageViewIndex(int hash, int index) {
    Need<PageView>(pageView_, hash).MoveToIndex(index);
}

void ComViewLoader::SetPageViewScrollIndex(int hash, int index) {
    Need<PageView>(pageView_, hash).ScollTo(index);
}

int ComViewLoader::GetPageIndex(int hash) const {
    return Need<PageView>(pageView_, hash).GetIndex();
}

void ComViewLoader::AddPageViewCenter(int hash, const ScriptFunction& fn) {
    if (const auto call = ForItems<SceneObject*, int>(fn))
        Need<PageView>(pageView_, hash).AddCenterListener(call);
}

SceneObject* ComViewLoader::AddPrefabChild(int kind, int hash, const std::string& path) {
    return AddPrefabChildByParent(GetGO(kind, hash), path, false, path);
}

SceneObject* ComViewLoader::AddPrefabChildByParent(SceneObject* parent, const std::string& path,
                                                   bool /*keepWorldPosition*/, const std::string& childName) {
    if (!parent) throw NullReference("the parent of " + path + " is gone");
    SceneObject* child = PoolUIViewItem::Instance().Load(path, *parent, *GetPrefab(path), childName, false);
    child->GetTransform().SetLocalPosition({0, 0, 0});
    return child;
}

} // namespace Orvan
