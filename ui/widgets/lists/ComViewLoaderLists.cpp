// The part of the binder that works on loop lists and scrollers.

#include "core/log/Logger.h"
#include "io/assets/GameMgr.h"
#include "ui/binder/ComViewLoader.h"
#include "ui/widgets/lists/PivrowRect.h"
#include "ui/widgets/lists/ZindleScrollerControllerLua.h"
#include "ui/widgets/scroll/ListSettings.h"

namespace Orvan {
namespace {

// Objects with the settings of a list get the list itself.
Component* FindLoopRect(SceneObject& object) {
    const auto* settings = object.GetComponent<WrapPrefabSize>();
    if (!settings) return nullptr;
    if (auto* known = object.GetComponent<PivrowRect>()) return known;
    const bool isVertical = settings->scrollType == WrapPrefabSize::eScrollType::Verticle;
    PivrowRect* list = isVertical ? static_cast<PivrowRect*>(object.AddComponent<PivrowVerticalRect>())
                                  : object.AddComponent<PivrowHorizontalRect>();
    if (settings->IsCenter) list->movementType = MovementType::Center;
    list->reverseDirection = settings->IsReversDirection;
    list->horizontal = !isVertical;
    list->vertical = isVertical;
    return list;
}

[[maybe_unused]] const bool kListKinds = [] {
    WidgetKind::All()[loop_rect_] = {&PivrowRect::StaticType(), &FindLoopRect};
    WidgetKind::All()[zindle_scv_] = WidgetKind::Of<ZindleScroller>();
    return true;
}();

// Unlike grids, these lists load nothing themselves: they stay empty until the template is there.
void CheckTemplate(const std::string& path) {
    if (!GameMgr::Loader().Load(path))
        Logger::LogWarning("the template " + path + " of a list is not loaded yet");
}

} // namespace

void ComViewLoader::SetLoopRect(int hash, const std::string& path, const ScriptFunction& fnInit,
                                const ScriptFunction& fnFill, Component* content) {
    CheckTemplate(path);
    Need<PivrowRect>(loop_rect_, hash)
        .Set(path, ForItems<SceneObject*>(fnInit), ForItems<SceneObject*, int>(fnFill), content);
}

void ComViewLoader::SetLoopRectCount(int hash, int count) {
    Need<PivrowRect>(loop_rect_, hash).totalCount = count;
}

void ComViewLoader::SetLoopRectIndex(int hash, int index) {
    Need<PivrowRect>(loop_rect_, hash).RefillCells(index);
}

void ComViewLoader::SetLoopRectRefresh(int hash) {
    Need<PivrowRect>(loop_rect_, hash).RefreshCells();
}

void ComViewLoader::SetZindleSCVController(int hash, const std::string& path, const ScriptFunction& fnInit,
                                           const ScriptFunction& fnFill) {
    CheckTemplate(path);
    auto& scroller = Need<ZindleScroller>(zindle_scv_, hash);
    scroller.Controller = std::make_shared<ZindleScrollerControllerLua>(
        scroller, path, ForItemsIfAny<SceneObject*>(fnInit), ForItemsIfAny<SceneObject*, int, int>(fnFill));
}

void ComViewLoader::SetZindleSCVCount(int hash, int count) {
    ControllerOf(hash).SetData(count);
}

void ComViewLoader::SetZindleSCVIndex(int hash, int index) {
    ControllerOf(hash).JumpToIndex(index);
}

void ComViewLoader::SetZindleSCVLoop(int hash, bool on) {
    Need<ZindleScroller>(zindle_scv_, hash).SetLoop(on);
}

void ComViewLoader::SetAdjustPosCall(int hash, const ScriptFunction& fn, float min, float max) {
    ControllerOf(hash).SetAdjustPosCall(ForItemsIfAny<SceneObject*, float>(fn), min, max);
}

ZindleScrollerControllerLua& ComViewLoader::ControllerOf(int hash) const {
    const auto& controller = Need<ZindleScroller>(zindle_scv_, hash).Controller;
    if (!controller) throw NullReference("the scroller has no controller yet");
    return *controller;
}

} // namespace Orvan
