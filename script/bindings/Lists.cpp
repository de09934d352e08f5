#include "script/bindings/util/Arguments.h"
#include "ui/LuaPanel.h"
#include "ui/ViewTool.h"
#include "ui/binder/ComViewLoader.h"
#include "ui/widgets/lists/PageView.h"
#include "ui/widgets/scroll/CenterChild.h"
#include "ui/widgets/scroll/StickOnBorder.h"

namespace Orvan::Script {
namespace {

using Path = const std::string&;
using Function = const ScriptFunction&;

const Binding kLists("Orvan", [](const Module& orvan) {
    using C = ComViewLoader;
    orvan.Class<C>()
        .bind<With<int, Path, Function, Function, int>(&C::SetGrid),
              With<Path, Path, Function, Function, int>(&C::SetGrid)>("SetGrid")
        .members<&C::SetGridCount, &C::SetGriUpdate, &C::UpdateGrid, &C::SetGridIndex, &C::SetGridScollIndex,
                 &C::SetGridScollIndexAndSpeed, &C::SetGridScollSpeed, &C::GetGridIndex,
                 &C::SetGridCreateFinish, &C::SetGridMoveCall, &C::SetGridMoveBeginCall,
                 &C::SetGridMoveEndCall, &C::AddCenterComp>()
        .bind<[](C& loader, int hash, Path path, Function init, Function fill, std::optional<int>) {
            loader.SetPageView(hash, path, init, fill);
        }>("SetPageView")
        .members<&C::SetPageViewCount, &C::SetPageViewIndex, &C::SetPageViewScrollIndex, &C::GetPageIndex,
                 &C::AddPageViewCenter, &C::AddPrefabChild>()
        .bind<[](C& loader, SceneObject* parent, Path path, std::optional<bool>,
                 const std::optional<std::string>& name) {
            return loader.AddPrefabChildByParent(parent, path, false, name.value_or(path));
        }>("AddPrefabChildByParent")
        .members<&C::SetLoopRect, &C::SetLoopRectCount, &C::SetLoopRectIndex, &C::SetLoopRectRefresh,
                 &C::SetZindleSCVController, &C::SetZindleSCVCount, &C::SetZindleSCVIndex,
                 &C::SetZindleSCVLoop, &C::SetAdjustPosCall>();
    using V = ViewTool;
    orvan.Sub("ViewTool")
        .members<&V::ReloadLuaChild, &V::ReloadLuaChildWithPath, &V::AddDragScrollViewItem,
                 &V::SetDragScrollViewItemEnable>()
        .members<&V::SetHorizontalNormalizedPosition, &V::SetHorizontalNormalizedPositionWithTime,
                 &V::SetVerticalNormalizedPosition, &V::SetScrollRectContentMoveEnable>();

    using W = WrapContent;
    orvan.Class<W>()
        .bind<With<Path, Function, Function, int>(&W::Set)>("Set")
        .bind<With<int, int>(&W::SetCellSize)>("SetCellSize")
        .members<&W::MoveToIndex, &W::_cellHeight>()
        .property<&W::Count, &W::SetCount>("Count");
    using S = StickOnBorder;
    orvan.Class<S>()
        .members<&S::IsCanDrag, &S::SetToLeft, &S::SetToRight, &S::MoveToLeft, &S::MoveToRight,
                 &S::AddRightSync, &S::RemoveRightSync, &S::AddLeftSync, &S::RemoveLeftSync, &S::AddMidSync,
                 &S::RemoveMidSync, &S::AddEndDragCall, &S::RemoveEndDragCall, &S::AddBeginDragCall,
                 &S::RemoveBeginDragCall>();
});

const Binding kPages("", [](const Module& globals) { globals.Class<PageView>(); });

const Binding kCentring("Orvan.UtilLua", [](const Module& util) {
    util.bind<[](const SceneObject& go, int index) {
        if (auto* centre = go.GetComponent<CenterToPoint>()) centre->CenterToChildByIndex(index);
    }>("SetCenterToLevelIndex");
});

} // namespace
} // namespace Orvan::Script
