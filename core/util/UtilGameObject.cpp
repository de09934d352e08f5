/*
 * Builds, searches and changes the tree of scene objects. The variants for cloning, attaching and
 * creating end in a few basic steps: `Named` gives the name, `AddChild` sets the parent, and
 * `AddChildToParent` also resets the scale and can pass on the layer. Searches go through
 * `GetChild`, which answers null for a missing or destroyed root, as `SetLayer` quietly ignores
 * one. Other methods pass the objects they require through `Need`. Destruction is left to
 * `VexelFunction`.
 */
#include "core/util/UtilGameObject.h"

#include "base/Text.h"
#include "core/log/Logger.h"
#include "core/modules/VexelFunction.h"
#include "engine/scene/Animator.h"

namespace Orvan {
namespace {

SceneObject* Named(SceneObject* object, const UtilGameObject::Name& name) {
    // An empty `name` keeps the one that the object already has.
    if (name) object->name = *name;
    return object;
}

} // namespace

SceneObject* UtilGameObject::Clone(const SceneObject* original, const Name& name) {
    return Named(SceneObject::Clone(Need(original)), name);
}

SceneObject* UtilGameObject::Clone(const SceneObject* original, const Name& name, Transform* parent) {
    return Named(SceneObject::Clone(Need(original), parent), name);
}

SceneObject* UtilGameObject::CloneWithInitPos(const SceneObject* original, const Vec3& position,
                                              const Name& name) {
    return Named(SceneObject::Clone(Need(original), position, Quaternion::Identity), name);
}

SceneObject* UtilVexel::CloneWithInitPosAndParent(const SceneObject* original, Transform* parent,
                                                  const Vec3& position, const UtilGameObject::Name& name) {
    SceneObject* copy = UtilGameObject::Clone(original, name, parent);
    // Set after the parent, so that attaching can't move the copy away from the position asked
    // for.
    copy->GetTransform().SetPosition(position);
    return copy;
}

SceneObject* UtilGameObject::AddChild(SceneObject* parent, SceneObject* child, bool worldPositionStays,
                                      const Name& childName) {
    Need(child).GetTransform().SetParent(&Need(parent).GetTransform(), worldPositionStays);
    return Named(child, childName);
}

SceneObject* UtilGameObject::AddChildToParent(SceneObject* parent, SceneObject* child, const Name& childName,
                                              bool /*worldPositionStays*/, bool isUpdateLayer) {
    // The world position is never kept here, whatever the caller passes. `AddChild` also puts both
    // pointers through `Need`, so the lines below use them directly.
    AddChild(parent, child, false, childName);
    child->GetTransform().SetLocalScale({1, 1, 1});
    // Only the child itself changes its layer; what lies below it keeps its own. `SetLayer` can do
    // the whole branch.
    if (isUpdateLayer) child->layer = parent->layer;
    return child;
}

SceneObject* UtilGameObject::AddPrefab(SceneObject* parent, const SceneObject* original,
                                       bool worldPositionStays, const Name& childName) {
    return AddChild(&Need(parent), Clone(original), worldPositionStays, childName);
}

SceneObject* UtilGameObject::AddPrefabChildTo(SceneObject* parent, const SceneObject* original,
                                              const Name& childName) {
    return AddChildToParent(&Need(parent), Clone(original), childName, false, true);
}

SceneObject* UtilGameObject::AddNewChild(SceneObject* parent, const std::string& childName) {
    return AddChild(&Need(parent), SceneObject::Create(childName), false);
}

SceneObject* UtilGameObject::AddNewChildTo(SceneObject* parent, const std::string& childName) {
    // Unlike `AddNewChild`, this also gives the child the parent's layer and a scale of 1.
    return AddChildToParent(&Need(parent), SceneObject::Create(childName), {}, false, true);
}

SceneObject* UtilGameObject::AddMissingChild(SceneObject* parent, const std::string& childName) {
    SceneObject* child = GetChild(parent, childName);
    return child ? child : AddNewChildTo(parent, childName);
}

SceneObject* UtilGameObject::AddGameObject(const std::string& path) {
    if (SceneObject* found = SceneObject::Find(path)) return found;
    SceneObject* go = nullptr;
    for (const std::string& part : Split(path, '/')) {
        // Only the first part is searched in the whole scene. Later parts must be children of the
        // object before them, or an object of the same name elsewhere would be taken. For "A/B/C"
        // with only A there, A is reused, B is created in it and C in B.
        SceneObject* next = go ? GetChild(go, part) : SceneObject::Find(part);
        if (!next) next = go ? AddNewChild(go, part) : SceneObject::Create(part);
        go = next;
    }
    return go;
}

SceneObject* UtilGameObject::GetChild(const SceneObject* root, std::string_view name) {
    if (!root || !root->IsAlive()) return nullptr;
    const Transform* child = root->GetTransform().Find(name);
    return child ? &child->GetSceneObject() : nullptr;
}

SceneObject* UtilGameObject::GetChild(const SceneObject* root, int index) {
    if (!root || !root->IsAlive()) return nullptr;
    const Transform* child = root->GetTransform().Child(index);
    return child ? &child->GetSceneObject() : nullptr;
}

// A direct child wins over deeper ones. Below that the search goes branch by branch to the bottom,
// so a deep match in the first branch comes before a nearer one in the second.
SceneObject* UtilGameObject::FindChild(const SceneObject* root, std::string_view name) {
    if (SceneObject* child = GetChild(root, name)) return child;
    for (const SceneObject* child : GetChilds(root)) {
        if (SceneObject* found = FindChild(child, name)) return found;
    }
    return nullptr;
}

// The list is a copy, so callers may move or destroy children while they go through it. It is
// empty for a null or destroyed root, and for an object without children, which ends the recursion
// of `FindChild` and `SetLayer`.
std::vector<SceneObject*> UtilGameObject::GetChilds(const SceneObject* root) {
    std::vector<SceneObject*> children;
    const int count = root && root->IsAlive() ? root->GetTransform().ChildCount() : 0;
    for (int i = 0; i < count; ++i) {
        if (SceneObject* child = GetChild(root, i)) children.push_back(child);
    }
    return children;
}

void UtilGameObject::ClearChildren(SceneObject* go) {
    Transform& transform = Need(go).GetTransform();
    // Counting upwards relies on `DestroySelf` leaving the child in its place for now. If children
    // left the list at once, the next would slide into index i and be skipped.
    for (int i = 0; i < transform.ChildCount(); ++i) {
        if (SceneObject* child = GetChild(go, i)) DestroySelf(child);
    }
    // Empties the list right away, so that code running after this doesn't meet the old children.
    transform.DetachChildren();
}

void UtilGameObject::RemoveAllChildren(SceneObject* go) {
    // Counts down, so that a child leaving the list doesn't shift those still to come. Unlike
    // `ClearChildren`, this detaches nothing itself.
    for (int i = Need(go).GetTransform().ChildCount() - 1; i >= 0; --i) {
        if (SceneObject* child = GetChild(go, i)) DestroySelf(child);
    }
}

void UtilGameObject::DestroySelf(SceneObject* obj) {
    VexelFunction::DestroySelf(obj);
}

void UtilGameObject::RemoveComponent(SceneObject* go, const TypeInfo& type) {
    RemoveComponent(Need(go).GetComponent(type));
}

void UtilGameObject::RemoveComponent(Component* component) {
    VexelFunction::DestoryObject(component);
}

void UtilGameObject::CopyLocalTransform(const SceneObject* src, SceneObject* dst) {
    const Transform& from = Need(src).GetTransform();
    Transform& to = Need(dst).GetTransform();
    // The values are relative to each object's own parent, so the two coincide in the world only
    // if their parents do.
    to.SetLocalPosition(from.LocalPosition());
    to.SetLocalRotation(from.LocalRotation());
    to.SetLocalScale(from.LocalScale());
}

void UtilGameObject::Reset(SceneObject* go) {
    Transform& transform = Need(go).GetTransform();
    transform.SetLocalPosition({0, 0, 0});
    transform.SetLocalRotation(Quaternion::Identity);
    transform.SetLocalScale({1, 1, 1});
}

void UtilGameObject::ReParent(SceneObject* go) {
    // The parent stays the same, in spite of the method's name; only the place among the siblings
    // changes, to the last.
    Need(go).GetTransform().SetAsLast();
}

void UtilGameObject::SetLayer(SceneObject* target, int layer, bool recuresively) {
    if (!target || !target->IsAlive()) return;
    // The object's own layer is set before the choice of `recuresively`, so it changes in both
    // cases.
    target->layer = layer;
    if (!recuresively) return;
    for (SceneObject* child : GetChilds(target))
        SetLayer(child, layer, true);
}

void UtilGameObject::ChangeLayerRecursively(Transform* root, int layer) {
    SetLayer(&Need(root).GetSceneObject(), layer, true);
}

void UtilGameObject::SyncLayer(const SceneObject* src, SceneObject* dst, bool recursive) {
    // The layer is read from `src` once and then goes to `dst`, with its whole branch if
    // `recursive` is set.
    SetLayer(dst, Need(src).layer, recursive);
}

Transform* UtilGameObject::AddViewToParent(Transform* parent, SceneObject* child, bool worldPositionStays) {
    // Gives the parent's layer to the child alone; views whose inner objects must follow need
    // `AddViewToParentRecusive` with `isRecusive` set.
    return AddViewToParentRecusive(parent, child, worldPositionStays, false);
}

Transform* UtilGameObject::AddViewToParentRecusive(Transform* parent, SceneObject* child,
                                                   bool worldPositionStays, bool isRecusive) {
    Transform& transform = Need(child).GetTransform();
    transform.SetParent(&Need(parent), worldPositionStays);
    // `parent` has passed `Need` in the line above, so it is used directly here.
    SetLayer(child, parent->GetSceneObject().layer, isRecusive);
    return &transform;
}

Canvas* UtilGameObject::AddCanvasComponent(SceneObject* go) {
    auto* canvas = Need(go).AddComponent<Canvas>();
    go->AddComponent<CanvasScaler>();
    go->AddComponent<UiRaycaster>();
    return canvas;
}

Canvas* UtilGameObject::AddPanelCanvas(SceneObject* go) {
    // The same as `AddCanvasComponent` but without a `CanvasScaler`, so the panel brings no
    // scaling of its own.
    auto* canvas = Need(go).AddComponent<Canvas>();
    go->AddComponent<UiRaycaster>();
    return canvas;
}

void UtilGameObject::PlayAnimByName(SceneObject* go, const std::string& name) {
    // The first search leaves out hidden objects, so an animator that is visible wins over a
    // hidden one that stands earlier in the tree.
    auto* animator = Need(go).GetComponentInChildren<Animator>();
    if (!animator) animator = go->GetComponentInChildren<Animator>(true); // it plays once it is shown
    if (!animator) {
        Logger::LogError(go->name + "没有动画组件");
        return;
    }
    // Switched on before `Play`, so that an animator that was disabled plays as well.
    animator->SetEnabled(true);
    animator->Play(name);
}

std::string UtilGameObject::GetFullPath(const SceneObject* go) {
    std::string path = Need(go).name;
    // Each ancestor goes in front: "Icon" becomes "Panel/Icon", then "Root/Panel/Icon". The
    // separator is the one by which `AddGameObject` splits its path.
    for (const Transform* up = go->GetTransform().Parent(); up; up = up->Parent())
        path.insert(0, up->GetSceneObject().name + "/");
    return path;
}

} // namespace Orvan
