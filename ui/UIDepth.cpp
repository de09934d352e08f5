/*
 * Gives the canvas and the renderers of an object one sorting order. The start collects them,
 * adding a canvas to a UI object that has none, and ResetOrder then writes the order, which is
 * either fixed or counted from the nearest canvas above. Enabled depths are also listed in
 * UIDepthMgr, which can refresh them together. Destroying a depth removes the canvas that it
 * added, or gives the object's own canvas its old order back.
 */
#include "ui/UIDepth.h"

#include <algorithm>
#include <map>

#include "engine/SceneObject.h"

namespace Orvan {

ORVAN_DEFINE(UIDepth)
ORVAN_DEFINE(UIDepthOffset)
ORVAN_DEFINE(UIDepthMgr)

void UIDepth::Describe(TypeInfo& type) {
    type.Field("order", &UIDepth::order)
        .Field("isDynamicCalcOrder", &UIDepth::isDynamicCalcOrder)
        .Field("isUI", &UIDepth::isUI)
        .Field("IsForceUseRender", &UIDepth::IsForceUseRender)
        .Field("IsNeedEvent", &UIDepth::IsNeedEvent)
        .Method("SetEnable", &UIDepth::SetEnable);
}

void UIDepth::InitCacheComponent() {
    // The renderers are collected anew on each refresh, so those added later are found by the next
    // TotalRefresh; the canvas is looked up only once.
    _renders.clear();
    for (Renderer* renderer : GetSceneObject().GetComponentsInChildren<Renderer>(true))
        _renders.emplace_back(renderer);
    if (IsForceUseRender) {
        // Keeps the object out of the canvas code below, and ResetOrder then writes to the
        // renderers alone.
        isUI = false;
        return;
    }
    if (GetTransform().Rect()) isUI = true;
    // mIsCached is set only once isUI holds, so an object that counts as UI later still gets its
    // canvas.
    if (!isUI || std::exchange(mIsCached, true))
        return; // a canvas added here is never taken for the object's own
    _canvas = GetComponent<Canvas>();
    _isOrigHasCavas = static_cast<bool>(_canvas);
    _origCanvasOrder = _canvas ? _canvas->sortingOrder : 0;
    if (_canvas) return;
    _canvas = AddComponent<Canvas>();
    _canvas->overrideSorting = true;
    if (IsNeedEvent) _raycaster = AddComponent<UiRaycaster>();
}

void UIDepth::ResetOrder(bool) {
    // Until the start nothing has been collected, and the start itself does the first full
    // refresh.
    if (!_isStarted) return;
    int value = GetOrder();
    const Transform* parent = GetTransform().Parent();
    // The search begins at the parent. From the object itself it would find its own canvas, and
    // the order would grow with each call. Example: below a canvas of order 100, an order of 5
    // gives 106.
    if (Canvas* above = IsDynamicCalcOrder() && parent
                            ? parent->GetSceneObject().GetComponentInParents<Canvas>()
                            : nullptr)
        value = above->sortingOrder + order + 1;
    if (isUI && _canvas) _canvas->sortingOrder = value;
    for (const Ref<Renderer>& renderer : _renders)
        if (renderer) renderer->sortingOrder = value;
}

void UIDepth::TotalRefresh() {
    InitCacheComponent();
    ResetOrder(true);
}

void UIDepth::SetEnable(bool enable) {
    mEnable = enable;
    if (enable) ResetWithParts();
}

// Its renderers may belong to parts with an order of their own. Those that are switched off keep theirs.
void UIDepth::ResetWithParts() {
    // This depth writes to all renderers below it, those of nested parts included, so the parts
    // have to write theirs again.
    for (UIDepth* part : GetSceneObject().GetComponentsInChildren<UIDepth>(true))
        if (part == this || part->IsEnabled()) part->ResetOrder(true);
}

void UIDepth::SetGuideOrder(int guideOrder) {
    _guideOrder = guideOrder;
    ResetOrder(false);
}

void UIDepth::OnObjectEnabled() {
    // The first enabling comes before the start, when this depth's own reset does nothing. The
    // call matters when the object is enabled again.
    ResetWithParts();
    UIDepthMgr::Instance().AddUIDepth(this);
}

void UIDepth::OnObjectStart() {
    _isStarted = true;
    TotalRefresh();
}

void UIDepth::OnObjectDisabled() {
    UIDepthMgr::Instance().RemoveUIDepth(this);
}

void UIDepth::OnObjectDestroyed() {
    if (!isUI || !_canvas) return;
    if (_isOrigHasCavas) {
        _canvas->sortingOrder = _origCanvasOrder;
        return;
    }
    // The raycaster works on the canvas, so it goes first.
    EngineObject::Destroy(_raycaster.get());
    EngineObject::Destroy(_canvas.get());
}

void UIDepthMgr::RemoveUIDepth(UIDepth* depth) {
    // Its references are empty when the component is being destroyed.
    const auto found = std::find_if(mList.begin(), mList.end(),
                                    [&](const Ref<UIDepth>& one) { return one.Peek() == depth; });
    if (found != mList.end()) mList.erase(found);
}

// From the top down: some stand above the canvas that they lie in.
void UIDepthMgr::ResetOrder() {
    // The level is the number of transforms from the depth up to the root, itself included, and
    // the map sorts by it. A depth at the root has 1 and its direct child 2, so the parent's
    // canvas has its new order before the child counts from it. Empty references get 0 and are
    // skipped.
    std::multimap<int, Ref<UIDepth>> byLevel;
    for (const Ref<UIDepth>& depth : mList) {
        int level = 0;
        for (const Transform* above = depth ? &depth->GetTransform() : nullptr; above;
             above = above->Parent())
            ++level;
        byLevel.emplace(level, depth);
    }
    for (const auto& [level, depth] : byLevel)
        if (depth) depth->ResetOrder(true);
}

} // namespace Orvan
