/*
 * Feeds a scroller from script functions. The constructor hooks into the scroller's callbacks and
 * becomes its delegate; SetData then stores a count and reloads, upon which the scroller asks back
 * for count, size and views. GetCellView fills a view before handing it over.
 */
#include "ui/widgets/lists/ZindleScrollerControllerLua.h"

#include <algorithm>

#include "engine/SceneObject.h"
#include "ui/widgets/scroll/ScrollRectEx.h"

namespace Orvan {

// PrefabCellSize is read once here, so it must be set beforehand.
ZindleScrollerControllerLua::ZindleScrollerControllerLua(ZindleScroller& target, std::string resPath,
                                                         OnInit init, OnFill fill)
    : _target(&target),
      ResPath(std::move(resPath)),
      _onInitFunc(std::move(init)),
      _onFillFunc(std::move(fill)),
      CellSize(target.PrefabCellSize) {
    target.cellViewInstantiated = [this](ZindleScroller&, ZindleScrollerCellView& view) {
        // Calls a copy, so the function survives its own run even if it calls Clear().
        if (const OnInit call = _onInitFunc) call(&view.GetSceneObject());
    };
    target.scrollerScrolled = [this](ZindleScroller& scroller, Vec2, float) {
        if (const OnAdjustPos call = _onAdjustPosFunc)
            scroller.UpdateCellPosWithDistanceToCenter(_adjustPosMin, _adjustPosMax, call);
    };
    target.SetDelegate(this);
}

void ZindleScrollerControllerLua::SetData(int count) {
    // Set before the reload, which asks for it; -3 becomes 0, an empty list.
    Count = std::max(count, 0);
    _target->ReloadData(0);
}

void ZindleScrollerControllerLua::SetAdjustPosCall(OnAdjustPos call, float min, float max) {
    _onAdjustPosFunc = std::move(call);
    _adjustPosMin = min;
    _adjustPosMax = max;
    if (ScrollRectEx* view = _target->ScrollRect()) view->TellPosition(); // it hears of the present cells
}

ZindleScrollerCellView* ZindleScrollerControllerLua::GetCellView(ZindleScroller& scroller, int dataIndex,
                                                                 int cellIndex) {
    // Null while the template is not loaded; filling is then skipped.
    const Ref<ZindleScrollerCellView> view = scroller.GetCellView(ResPath);
    if (const OnFill call = _onFillFunc; call && view) call(&view->GetSceneObject(), dataIndex, cellIndex);
    return view.get();
}

// The scroller keeps its hooks and delegate, so cells still come, but unfilled.
void ZindleScrollerControllerLua::Clear() {
    _onInitFunc = nullptr;
    _onFillFunc = nullptr;
    _onAdjustPosFunc = nullptr;
}

} // namespace Orvan
