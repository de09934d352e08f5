/*
 * Keeps the children of an object in step with a count and fills each by its index. `Get` finds or
 * attaches the list, `Init` gives it template and functions, and `SetCount` does the work: it
 * fills the children that are there, then has `CreateOne` make the missing ones, at once or in a
 * routine. A count that can't be applied yet is stored, and `InitMono`, `OnObjectEnabled` and
 * `OnLoad` call `SetCount` again with it. Functions are copied before they are called, because a
 * callback may replace them or change the list.
 */
#include "ui/widgets/lists/ReloadChildCompoent.h"

#include <algorithm>

#include "core/log/Logger.h"
#include "core/modules/VexelFunction.h"
#include "core/util/UtilGameObject.h"
#include "io/assets/GameMgr.h"
#include "ui/ViewTool.h"
#include "ui/widgets/ScriptCall.h"
#include "ui/widgets/lists/PoolUIViewItem.h"

namespace Orvan {

ORVAN_DEFINE(ReloadChildCompoent)

void ReloadChildCompoent::Describe(TypeInfo& type) {
    type.Field("IsSync", &ReloadChildCompoent::IsSync).Method("UnLoad", &ReloadChildCompoent::UnLoad);
}

ReloadChildCompoent* AllReloadChildComponent::GetComponent(const SceneObject& go) {
    auto* list = go.GetComponent<ReloadChildCompoent>();
    // A component that is there but was not set up through `Get` counts as none, so that `Get`
    // still runs `Init` on it.
    return list && list->mIsKnown ? list : nullptr;
}

void AllReloadChildComponent::RemoveComponent(const SceneObject& go) {
    EngineObject::DestroyNow(go.GetComponent<ReloadChildCompoent>());
}

ReloadChildCompoent& ReloadChildCompoent::Get(SceneObject& parent, OnInitItem onCreate, OnFillItem onFill,
                                              const std::string& path, SceneObject* temp,
                                              OnComplete onComplete) {
    if (auto* known = AllReloadChildComponent::GetComponent(parent)) return *known;
    auto& list = *UtilGameObject::AddComponetIfNone<ReloadChildCompoent>(&parent);
    if (path.empty()) {
        list.Init(temp, std::move(onCreate), std::move(onFill), std::move(onComplete));
    } else {
        list.Init(path, std::move(onCreate), std::move(onFill), std::move(onComplete));
    }
    AllReloadChildComponent::SetComponnet(list);
    return list;
}

ReloadChildCompoent& ReloadChildCompoent::Get(SceneObject& parent, const ScriptFunction& onCreate,
                                              const ScriptFunction& onFill, const std::string& path,
                                              SceneObject* temp, const ScriptFunction& onComplete) {
    const OnInitItem init = ItemCall<SceneObject*, int>(onCreate);
    const OnFillItem fill = ItemCall<SceneObject*, int>(onFill);
    const OnComplete complete = ItemCall<>(onComplete);
    auto* known = AllReloadChildComponent::GetComponent(parent);
    if (!known) return Get(parent, init, fill, path, temp, complete);
    // `temp` matters on first use only: with an empty path, `Init` leaves a known list the
    // template it has.
    known->Init(path, init, fill, complete);
    return *known;
}

void ReloadChildCompoent::SetCalls(OnInitItem init, OnFillItem fill, OnComplete complete) {
    onIniteItem = std::move(init);
    onFillItem = std::move(fill);
    onComplete = std::move(complete);
}

void ReloadChildCompoent::Init(const std::string& newPath, OnInitItem init, OnFillItem fill,
                               OnComplete complete) {
    if (newPath != path) UnLoad(); // or its items would be parked as those of the other template
    path = newPath;
    if (!path.empty()) {
        Resource* loaded = GameMgr::Loader().Load(path);
        if (!loaded) Logger::LogError("res 没有加载 需要加载到各个系统里面" + path);
        // A null result is stored as well. It clears the former template, so that `SetCount` can
        // ask for the load once no child is left to copy.
        SetResource(loaded);
    }
    SetCalls(std::move(init), std::move(fill), std::move(complete));
}

void ReloadChildCompoent::Init(SceneObject* prefab, OnInitItem init, OnFillItem fill, OnComplete complete) {
    _prefab = prefab;
    SetCalls(std::move(init), std::move(fill), std::move(complete));
}

void ReloadChildCompoent::SetResource(Resource* resource) {
    res = resource;
    _prefab = resource ? resource->Prefab() : nullptr;
}

SceneObject* ReloadChildCompoent::Prefab() {
    if (!_prefab && res) _prefab = res->Prefab();
    return _prefab || childs.empty() ? _prefab.get() : childs.front().get();
}

void ReloadChildCompoent::InitMono() {
    // Must come before `SetCount`, which does nothing but store the number until this is set.
    isInied = true;
    for (SceneObject* child : UtilGameObject::GetChilds(&GetSceneObject()))
        childs.push_back(child);
    resChildCountByPrefab = Size();
    SetCount(count);
}

void ReloadChildCompoent::OnObjectEnabled() {
    // Takes up a count that was set while the object was hidden, or goes on when creation was cut
    // short: with 3 of 5 children made, those 3 are filled again and 2 follow.
    if (lastSetCountInUnVisible || Size() < count) SetCount(count);
}

void ReloadChildCompoent::DestroyMono() {
    SetCalls(nullptr, nullptr, nullptr);
}

void ReloadChildCompoent::SetCount(int newCount) {
    // Stored ahead of the early returns below, since the later retries read it from here. A
    // negative count becomes 0.
    count = std::max(0, newCount);
    if (!isInied) return;
    lastSetCountInUnVisible = !GetSceneObject().ActiveInHierarchy();
    if (lastSetCountInUnVisible) return;
    // Closes the gaps left by destroyed children, so that the position in the list is the index of
    // the data again.
    std::erase_if(childs, [](const Ref<SceneObject>& child) { return !child; });
    if (!Prefab()) return Load();

    if (const OnInitItem init = onIniteItem) {
        // The number is reset before the first call, so a `SetCount` from within `init` does not
        // present the same children twice. Without an init function it is kept for a later one.
        const int authored = std::min(std::exchange(resChildCountByPrefab, 0), Size());
        for (int i = 0; i < authored && i < Size(); ++i)
            init(childs[static_cast<std::size_t>(i)].get(), i);
    }
    const OnFillItem fill = onFillItem;
    for (int i = 0; i < Size(); ++i) { // the callback may change the list
        // The copy keeps the reference valid when `fill` makes the vector grow. With 5 children
        // and a count of 3, the first three are shown and filled, the last two only switched off.
        const Ref<SceneObject> child = childs[static_cast<std::size_t>(i)];
        if (!child) continue;
        child->SetActive(i < count);
        if (i < count && fill) fill(child.get(), i);
    }
    if (Size() >= count) return callCompelete();
    // Otherwise the routine of an earlier call would go on beside the new one, and two children
    // would come each frame.
    StopRoutine(mCoroutine);
    if (!GetSceneObject().ActiveInHierarchy())
        return; // a fill function has hidden the list: once it is shown again
    if (IsSync) {
        while (Size() < count)
            CreateOne(false);
        Finish();
    } else {
        mCoroutine = VexelFunction::InvokeStart(*this, createChildInColoutine());
    }
}

void ReloadChildCompoent::CreateOne(bool isPooled) {
    const int index = Size();
    SceneObject *original = Prefab(), &parent = GetSceneObject();
    // Checked for each child, because the template can go away between two frames of the routine.
    if (!original) throw NullReference("the template of " + parent.name + " is gone");
    SceneObject* child =
        isPooled ? PoolUIViewItem::Instance().Load(path, parent, *original, std::to_string(index), true)
                 : UtilGameObject::AddPrefab(&parent, original, false, std::to_string(index));
    // In the list before the callbacks run, so that a `SetCount` from one of them counts this
    // child and does not make its index again.
    childs.push_back(child);
    // An item from the pool may still be switched off. It gets `init` like a new copy, for it
    // comes without the functions of its former list.
    child->SetActive(true);
    if (const OnInitItem init = onIniteItem) init(child, index);
    if (const OnFillItem fill = onFillItem) fill(child, index);
}

Routine ReloadChildCompoent::createChildInColoutine() {
    co_await NextFrame();
    // From 2 children to a count of 5, one comes in each of three frames and `Finish` runs in the
    // fourth. `count` is read anew each time, so a change takes effect midway.
    for (; Size() < count; co_await NextFrame())
        CreateOne(true);
    // Cleared first, so that a `SetCount` from the complete function does not stop the routine it
    // is running in.
    mCoroutine = {};
    Finish();
}

void ReloadChildCompoent::Finish() {
    // A callback may have lowered `count` while children were being made; those past it are hidden
    // here.
    for (int i = count; i < Size(); ++i)
        if (const auto& child = childs[static_cast<std::size_t>(i)]) child->SetActive(false);
    callCompelete();
}

void ReloadChildCompoent::callCompelete() const {
    if (const OnComplete call = onComplete) call();
}

void ReloadChildCompoent::Load() {
    if (res || path.empty()) return;
    GameMgr::Loader().LoadAsyncAsset(path, LoadHandler(this, &ReloadChildCompoent::OnLoad), {});
}

void ReloadChildCompoent::OnLoad(Resource* resource, const Value&) {
    // The answer can come after the list has ended or `Init` has moved it to another path; it is
    // then dropped.
    if (!IsAlive() || !resource || resource->Path() != path) return;
    SetResource(resource);
    SetCount(count);
}

void ReloadChildCompoent::UnLoad() {
    // Children that the object brought along and `onIniteItem` has not seen hold this back, since
    // they need not be copies of the template at `path`.
    if (!childs.empty() && !path.empty() && resChildCountByPrefab == 0)
        PoolUIViewItem::Instance().UnLoad(path, childs);
}

void ViewTool::ReloadChild(SceneObject& parent, SceneObject& original, int count,
                           const OnFillItem& onFillItem, const OnInitItem& onIniteItem) {
    const auto init = [onIniteItem](SceneObject* item, int) {
        // The wrapper itself is not empty even when the function is, so `SetCount` marks existing
        // children as seen either way.
        if (onIniteItem) onIniteItem(item);
    };
    ReloadChildCompoent::Get(parent, init, onFillItem, {}, &original, nullptr).SetCount(count);
}

void ViewTool::ReloadLuaChild(SceneObject& parent, SceneObject& original, int count,
                              const ScriptFunction& onCreate, const ScriptFunction& onFill,
                              const ScriptFunction& onComplete, bool /*isSync*/) {
    auto& list = ReloadChildCompoent::Get(parent, onCreate, onFill, {}, &original, onComplete);
    list.IsSync = false;
    list.SetCount(count);
}

void ViewTool::ReloadLuaChildWithPath(SceneObject& parent, const std::string& path, int count,
                                      const ScriptFunction& onCreate, const ScriptFunction& onFill,
                                      const ScriptFunction& onComplete, bool /*isSync*/) {
    // A path other than the list's present one first offers the old children to the pool, through
    // `Init`.
    auto& list = ReloadChildCompoent::Get(parent, onCreate, onFill, path, nullptr, onComplete);
    list.IsSync = false;
    list.SetCount(count);
}

} // namespace Orvan
