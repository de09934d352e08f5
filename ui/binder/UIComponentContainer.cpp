/*
 * Keeps the script-backed components of a view in one list, to pass visibility and exit on to
 * them, and reuses objects through a pool. LoadPoolObject takes an idle object or loads a new one,
 * and attaches a table only if the object has none recorded. UnloadGO queues the object again, and
 * ClearPool hands the idle ones to ModelPoolMgr.
 */
#include "ui/binder/UIComponentContainer.h"

#include "core/SceneRoot.h"
#include "core/util/UtilGameObject.h"
#include "io/assets/ModelPoolMgr.h"
#include "ui/LuaComponent.h"
#include "ui/binder/UIComWithLoaderBase.h"

namespace Orvan {

ORVAN_DEFINE(UIBase)

ScriptTable UIComponentContainer::AddUIComponent(SceneObject& go, const ScriptTable& table) {
    mList.emplace_back(As<LuaUIComponent>(LuaComponent::Attach(go, table, LuaUIComponent::StaticType())));
    return table;
}

void UIComponentContainer::RemoveUIComponent(SceneObject& go) {
    if (const auto* component = go.GetComponent<LuaUIComponent>()) std::erase(mList, Ref(component));
    UtilGameObject::RemoveComponent<LuaUIComponent>(&go);
}

void UIComponentContainer::SetVisible(bool visible) {
    // Runs over a copy, since a component may add or remove parts during the call and so change
    // mList.
    for (const Ref<LuaUIComponent>& component : std::vector(mList))
        if (component) component->SetVisibleByCheckState(visible);
}

void UIComponentContainer::OnBeginExit() {
    for (const Ref<LuaUIComponent>& component : std::vector(mList))
        if (component) component->OnBeginExit();
}

ScriptTable UIComponentContainer::LoadPoolObject(const std::string& path, SceneObject* parent,
                                                 const ScriptTable& table) {
    Queue<Ref<SceneObject>>& idle = _dictPoolGO[path];
    Ref<SceneObject> object;
    // Idle objects may have been destroyed meanwhile; their empty entries are discarded here.
    while (!object && !idle.empty())
        object = idle.Dequeue();
    if (!object) object = ModelPoolMgr::Instance().LoadSync(path, ResourceRefType::Loader);
    if (!object) throw NullReference("there is no template " + path);
    object->GetTransform().SetParent(parent ? &parent->GetTransform() : nullptr);
    const int id = object->InstanceId();
    if (!_dictPoolObject.Contains(id)) {
        AddUIComponent(*object, table);
        _dictPoolObject.Set(id, table);
    }
    object->SetActive(true);
    return _dictPoolObject.Get(id);
}

void UIComponentContainer::UnloadGO(SceneObject& object) {
    // The pool type has to equal the path given to LoadPoolObject, or the object is not found
    // again.
    Queue<Ref<SceneObject>>& idle = _dictPoolGO[Ref(object.GetComponent<ResourceRef>())->GetPoolType()];
    for (std::size_t i = 0; i < idle.size(); ++i)
        if (idle[i] == &object) return; // back already
    idle.Enqueue(&object);
    object.SetActive(false);
    SceneRoot::Instance().AddTo(RootTag::Pool, &object);
}

void UIComponentContainer::ClearPool() {
    _dictPoolObject.Clear();
    // Emptied before the loop, so that anything pooled during the removals lands in a fresh map
    // and leaves the iteration alone.
    SlotMap<std::string, Queue<Ref<SceneObject>>> pools = std::exchange(_dictPoolGO, {});
    for (auto& [path, idle] : pools) {
        while (!idle.empty()) {
            const Ref<SceneObject> object = idle.Dequeue();
            if (!object) continue;
            UtilGameObject::RemoveComponent<LuaUIComponent>(object.get());
            ModelPoolMgr::Instance().UnLoad(object.get());
        }
    }
}

} // namespace Orvan
