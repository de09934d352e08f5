/*
 * Parks list items by the path of their template and hands them out again before anything is
 * copied. `UnLoad` strips an item of what the closing view put on it, queues it under its path and
 * moves it below an inactive root for that path. `Load` takes from the same queue, oldest first,
 * so both sides must use the same path string. The copies that `Load` is told to count are what
 * `CheckWaitFrame` waits for.
 */
#include "ui/widgets/lists/PoolUIViewItem.h"

#include <algorithm>

#include "core/SceneRoot.h"
#include "core/util/UtilGameObject.h"
#include "engine/EngineTime.h"
#include "engine/ui/Layout.h"
#include "ui/LuaComponent.h"
#include "ui/widgets/lists/ReloadChildCompoent.h"

namespace Orvan {

ORVAN_DEFINE(PoolUIViewItem)

namespace {

constexpr std::string_view kCachePath[] = {"UI/MainPanel/tmpRes.prefab", "UI/Activity/SignGrid.prefab",
                                           "UIParts/Partner/partner_icon_grid.prefab",
                                           "prefab_top_rank_detail_partner_icon.prefab"};

// At once: the next view may take the item within the same frame.
template <class T> void End(const SceneObject& go) {
    EngineObject::DestroyNow(go.GetComponent<T>());
}

} // namespace

SceneObject* PoolUIViewItem::Load(const std::string& path, SceneObject& root, const SceneObject& prefab,
                                  const std::string& name, bool isRecordWait) {
    auto* idle = PathToUIItem.Find(path);
    while (idle && !idle->empty()) {
        const Ref<SceneObject> item = idle->Dequeue();
        // An entry whose object has been destroyed meanwhile is dropped and the next one tried.
        if (!item) continue;
        UtilGameObject::AddChild(&root, item.get(), true, name);
        // Undoes the far position and zero scale that `UnLoad` gave the item, without which it
        // would not be seen. The rotation was already zeroed there.
        item->GetTransform().SetLocalPosition({0, 0, 0});
        item->GetTransform().SetLocalScale({1, 1, 1});
        return item.get();
    }
    if (isRecordWait) ++mWaitFrame;
    return UtilGameObject::AddPrefab(&root, &prefab, false, name);
}

bool PoolUIViewItem::IsCache(const std::string& path) {
    // A match anywhere in the path is enough, so the entries above may be just its last part.
    return std::any_of(std::begin(kCachePath), std::end(kCachePath),
                       [&](std::string_view part) { return path.find(part) != std::string::npos; });
}

bool PoolUIViewItem::UnLoad(const std::string& path, std::vector<Ref<SceneObject>>& childs) {
    if (!IsCache(path)) return false;
    // The caller's list is empty before the first item moves. An item without children leaves the
    // list too, but stays under its parent.
    for (const Ref<SceneObject>& item : std::exchange(childs, {}))
        if (item && item->GetTransform().ChildCount() > 0) UnLoad(path, *item);
    return true;
}

bool PoolUIViewItem::UnLoad(const std::string& path, std::vector<Ref<Transform>>& childs) {
    if (!IsCache(path)) return false;
    for (const Ref<Transform>& item : std::exchange(childs, {}))
        if (item && item->ChildCount() > 0) UnLoad(path, item->GetSceneObject());
    return true;
}

void PoolUIViewItem::UnLoad(const std::string& path, SceneObject& go) {
    End<LuaUIComponent>(go);
    // A list left inside the item would still be known, and the next view's `Get` would return it
    // with the functions of the closed view.
    for (ReloadChildCompoent* list : go.GetComponentsInChildren<ReloadChildCompoent>(true))
        AllReloadChildComponent::RemoveComponent(list->GetSceneObject());
    End<LayoutElement>(go);
    PathToUIItem[path].Enqueue(&go);
    Ref<SceneObject>& root = PathToPoolRoot[path];
    if (!root) {
        root = SceneRoot::Instance().AddTo(RootTag::UIPool, SceneObject::Create(path));
        root->SetActive(false);
    }
    UtilGameObject::AddChildToParent(root.get(), &go);
    Transform& place = go.GetTransform();
    place.SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
    place.SetLocalPosition({99999, 99999, 99999});
    place.SetLocalEuler({0, 0, 0});
    place.SetLocalScale({0, 0, 0});
}

Routine PoolUIViewItem::CheckWaitFrame() {
    while (mWaitFrame > 0) {
        // All waiting routines share the last counted frame, so a frame counts once. With
        // `mWaitFrame` 3 and two waiters, the first lowers it to 2 in frame 10 and the second,
        // finding 10 stored, leaves it.
        if (std::exchange(mWaitTimeFrameCount, EngineTime::FrameCount()) != EngineTime::FrameCount())
            --mWaitFrame;
        co_await NextFrame();
    }
}

} // namespace Orvan
