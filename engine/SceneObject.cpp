/*
 * Builds, copies, searches, wakes and destroys the objects of the scene tree. Objects are linked
 * through their transforms, and the tops of the tree are found in EngineWorld's roots. Attach and
 * CopyTree only build; UpdateActivity then brings the callbacks in line with the active flags. A
 * clone therefore goes through CopyTree, CopyFields and waking in this order, so that its
 * callbacks meet a complete copy. Destroyed components can stay in mComponents for a while, which
 * is why lookups test IsAlive.
 */
#include "engine/SceneObject.h"

#include <algorithm>

#include "base/PooledVector.h"
#include "engine/EngineWorld.h"
#include "engine/device/Console.h"

namespace Orvan {

ORVAN_DEFINE(SceneObject)

namespace {

// Visits depth-first, parent before children, until visit returns true; stop carries that result
// out through all levels. Without withInactive, an inactive object hides its whole subtree. Only
// the flags from top downwards are tested, so an inactive parent above top makes no difference.
void Walk(const Transform& top, bool withInactive, const std::function<bool(SceneObject&)>& visit,
          bool& stop) {
    SceneObject& object = top.GetSceneObject();
    if (!object.IsAlive() || (!withInactive && !object.ActiveSelf())) return;
    stop = visit(object);
    for (int i = 0; i < top.ChildCount() && !stop; ++i) {
        if (const Transform* child = top.Child(i)) Walk(*child, withInactive, visit, stop);
    }
}

} // namespace

// A new object belongs to the scene that is active at this moment.
SceneObject::SceneObject(std::string objectName, bool isTemplate)
    : scene(EngineWorld::Get().activeScene),
      mTemplate(isTemplate) {
    name = std::move(objectName);
    mTransform = static_cast<Transform*>(Attach(Transform::StaticType()));
    // The object starts without a parent. CopyTree takes it out of this list again when it links
    // it below another copy.
    mTransform->Siblings().push_back(mTransform);
}

SceneObject* SceneObject::Create(const std::string& name, Transform* parent) {
    auto* object = New<SceneObject>(name, false);
    if (parent) {
        // The layer is taken over once, here; it is a plain field of each object and not looked up
        // through the parent.
        object->layer = parent->GetSceneObject().layer;
        object->mTransform->SetParent(parent, false);
    }
    return object;
}

// Leaves the waking to the caller, so that the constructor and CopyTree can build objects that
// aren't ready for callbacks. A type that is no component throws before anything is created.
Component* SceneObject::Attach(const TypeInfo& type) {
    if (!type.IsA(Component::StaticType()))
        throw InvalidCast(std::string(type.FullName()) + " is not a component");
    auto* component = static_cast<Component*>(ObjectHeap::Create(type));
    component->mSceneObject = this;
    mComponents.push_back(component);
    return component;
}

Component* SceneObject::AddComponent(const TypeInfo& type) {
    if (!IsAlive()) throw NullReference("a component is added to a destroyed object");
    // An object has exactly one transform, so asking for another gives the existing one.
    if (type.IsA(Transform::StaticType())) return mTransform;
    Component* component = Attach(type);
    // On an inactive object or a template nothing runs yet; UpdateActivity does it once the object
    // is shown.
    if (ActiveInHierarchy()) component->UpdateActivity(true, true);
    return component;
}

// Climbs while the flags are set and gets past the top only if all of them are. With A active, B
// below it inactive and C below B active, the climb from C ends at B, so C counts as inactive.
bool SceneObject::ActiveInHierarchy() const {
    if (mTemplate) return false;
    const Transform* at = mTransform;
    while (at && at->GetSceneObject().mActive)
        at = at->Parent();
    return at == nullptr;
}

void SceneObject::SetActive(bool active) {
    if (mActive == active) return;
    // The flag changes even below an inactive parent; UpdateActivity asks ActiveInHierarchy, so
    // the object stays asleep until the parents are active, too.
    mActive = active;
    UpdateActivity();
}

// Handles the object's own components before its children. Templates stop here, so nothing on them
// is woken.
void SceneObject::UpdateActivity() {
    if (mTemplate) return;
    // Callbacks may add, remove and move anything: work on references to what was here.
    PooledVector<Ref<Component>> components;
    components.assign(mComponents.begin(), mComponents.end());
    for (const Ref<Component>& component : components) {
        // ActiveInHierarchy is asked anew for each component, because the callback of the one
        // before may have switched the object or a parent off. A component destroyed meanwhile has
        // an empty reference.
        if (component) component->UpdateActivity(ActiveInHierarchy(), true);
    }
    PooledVector<Ref<Transform>> children;
    children.assign(mTransform->mChildren.begin(), mTransform->mChildren.end());
    for (const Ref<Transform>& child : children) {
        // A child that a callback has moved elsewhere is left out, as it is no longer part of this
        // subtree.
        if (child && child->Parent() == mTransform) child->GetSceneObject().UpdateActivity();
    }
}

// Reaches the whole subtree, since each child's object passes the call on to its own components
// and children.
void SceneObject::Condemn() {
    EngineObject::Condemn();
    for (Component* component : mComponents)
        component->Condemn();
    for (Transform* child : mTransform->mChildren)
        child->GetSceneObject().Condemn();
}

void SceneObject::FinishDestroy() {
    // Everything is disabled before anything is destroyed; the parent comes first in both.
    mActive = false;
    const std::function<void(SceneObject&)> hide = [&](SceneObject& object) {
        // The size is read again in each round, so components that a callback adds during the loop
        // are hidden as well.
        for (std::size_t i = 0; i < object.mComponents.size(); ++i)
            object.mComponents[i]->UpdateActivity(false, true);
        for (std::size_t i = 0; i < object.mTransform->mChildren.size(); ++i) {
            hide(object.mTransform->mChildren[i]->GetSceneObject());
        }
    };
    hide(*this);
    const std::function<void(SceneObject&)> end = [&](SceneObject& object) {
        // An object that is already destroyed isn't ended a second time.
        if (object.Header().state == ObjectHeader::Destroyed) return;
        // Works on copies of both lists, so that changes made to them meanwhile don't disturb the
        // loops.
        const std::vector<Component*> components = object.mComponents;
        for (Component* component : components)
            component->UpdateActivity(false, false);
        const std::vector<Transform*> children = object.mTransform->mChildren;
        for (Transform* child : children)
            end(child->GetSceneObject());
        for (Component* component : components)
            ObjectHeap::Destroy(*component);
        ObjectHeap::Destroy(object);
    };
    end(*this);
    std::erase(mTransform->Siblings(), mTransform);
}

// Splits off the first name and leaves the rest to the transform: for "UI/Panel/Ok" each active
// object named "UI" is asked for "Panel/Ok". If one doesn't have it, the search goes on with the
// next "UI".
SceneObject* SceneObject::Find(std::string_view path) {
    const std::size_t slash = path.find('/');
    const std::string_view first = path.substr(0, slash);
    SceneObject* result = nullptr;
    bool stop = false;
    for (std::size_t i = 0; i < EngineWorld::Get().roots.size() && !stop; ++i) {
        Walk(
            *EngineWorld::Get().roots[i], false,
            [&](SceneObject& object) {
                if (object.name != first) return false;
                if (slash == std::string_view::npos) {
                    result = &object;
                } else if (Transform* found = object.mTransform->Find(path.substr(slash + 1));
                           found && found->GetSceneObject().ActiveInHierarchy()) {
                    result = &found->GetSceneObject();
                }
                return result != nullptr;
            },
            stop);
    }
    return result;
}

Component* SceneObject::FindComponent(const TypeInfo& type) {
    Component* result = nullptr;
    bool stop = false;
    for (std::size_t i = 0; i < EngineWorld::Get().roots.size() && !stop; ++i) {
        Walk(
            *EngineWorld::Get().roots[i], false,
            [&](SceneObject& object) { return (result = object.GetComponent(type)) != nullptr; }, stop);
    }
    return result;
}

// Unlike Find, this includes inactive objects.
std::vector<SceneObject*> SceneObject::Roots() {
    std::vector<SceneObject*> result;
    for (const Transform* root : EngineWorld::Get().roots) {
        if (root->IsAlive()) result.push_back(&root->GetSceneObject());
    }
    return result;
}

Component* SceneObject::GetComponent(const TypeInfo& type) const {
    for (Component* component : mComponents) {
        if (component->IsAlive() && component->GetType().IsA(type)) return component;
    }
    return nullptr;
}

std::vector<Component*> SceneObject::GetComponents(const TypeInfo& type) const {
    std::vector<Component*> result;
    for (Component* component : mComponents) {
        if (component->IsAlive() && component->GetType().IsA(type)) result.push_back(component);
    }
    return result;
}

Component* SceneObject::GetComponentInChildren(const TypeInfo& type, bool withInactive) const {
    Component* result = nullptr;
    bool stop = false;
    Walk(
        *mTransform, withInactive,
        [&](SceneObject& object) { return (result = object.GetComponent(type)) != nullptr; }, stop);
    return result;
}

std::vector<Component*> SceneObject::GetComponentsInChildren(const TypeInfo& type, bool withInactive) const {
    std::vector<Component*> result;
    bool stop = false;
    Walk(
        *mTransform, withInactive,
        [&](SceneObject& object) {
            const std::vector<Component*> own = object.GetComponents(type);
            result.insert(result.end(), own.begin(), own.end());
            // Never stops the walk, as all matches are wanted.
            return false;
        },
        stop);
    return result;
}

// Starts with the object itself and pays no attention to active flags.
Component* SceneObject::GetComponentInParents(const TypeInfo& type) const {
    for (const Transform* at = mTransform; at; at = at->Parent()) {
        if (Component* found = at->GetSceneObject().GetComponent(type)) return found;
    }
    return nullptr;
}

// Looks the method up by name in each component's own type. The list is copied into references
// because a called method may add or destroy components; one destroyed before its turn is skipped.
void SceneObject::SendMessage(std::string_view method, const Value& argument, bool isNeeded) {
    PooledVector<Ref<Component>> components;
    components.assign(mComponents.begin(), mComponents.end());
    bool isHeard = false;
    for (const Ref<Component>& component : components) {
        const MethodInfo* found = component ? component->GetType().FindMethod(method) : nullptr;
        if (!found) continue;
        isHeard = true;
        Guarded(*component, found->name.data(), [&] { found->call(*component, argument); });
    }
    if (!isHeard && isNeeded)
        Console::Warning(name + ": nothing on it has the method " + std::string(method));
}

SceneObject* SceneObject::Clone(const SceneObject& original, Transform* parent) {
    SlotMap<const Object*, Object*> copies;
    // The copy is made as an ordinary object even if the original is a template, otherwise it
    // could never wake.
    SceneObject* copy = CopyTree(original, false, copies);
    CopyFields(copies);
    if (parent) {
        copy->mTransform->SetParent(parent, false); // wakes the copy
    } else {
        copy->UpdateActivity();
    }
    return copy;
}

SceneObject* SceneObject::Clone(const SceneObject& original, const Vec3& position,
                                const Quaternion& rotation) {
    SlotMap<const Object*, Object*> copies;
    SceneObject* copy = CopyTree(original, false, copies);
    CopyFields(copies);
    // Comes after CopyFields, which also writes the described fields of the transform, and before
    // the waking, so that callbacks see the final place.
    copy->mTransform->SetPosition(position);
    copy->mTransform->SetRotation(rotation);
    copy->UpdateActivity();
    return copy;
}

// Copies the tree's structure without callbacks and enters each object, transform and living
// component into copies. CopyFields needs the finished map, because a field may refer to something
// that is copied later than its owner.
SceneObject* SceneObject::CopyTree(const SceneObject& original, bool asTemplate,
                                   SlotMap<const Object*, Object*>& copies) {
    auto* copy = New<SceneObject>(original.name, asTemplate);
    copy->layer = original.layer;
    // Set directly, since SetActive would run callbacks on a half-built copy.
    copy->mActive = original.mActive;
    copies.Set(&original, copy);
    copies.Set(original.mTransform, copy->mTransform);
    for (const Component* component : original.mComponents) {
        if (component != original.mTransform && component->IsAlive()) {
            copies.Set(component, copy->Attach(component->GetType()));
        }
    }
    for (const Transform* child : original.mTransform->mChildren) {
        if (!child->IsAlive()) continue;
        Transform* below = CopyTree(child->GetSceneObject(), asTemplate, copies)->mTransform;
        // Relinks by hand instead of with SetParent, which would wake the copy. The constructor
        // has entered it in another list, so it must leave that one first.
        std::erase(below->Siblings(), below);
        below->mParent = copy->mTransform;
        copy->mTransform->mChildren.push_back(below);
    }
    return copy;
}

// Transfers the field values and redirects references: one to an object in the copied subtree
// becomes one to its copy, while one to anything else, such as a shared sprite, stays as it is.
void SceneObject::CopyFields(const SlotMap<const Object*, Object*>& copies) {
    const std::function<Value(const Value&)> moved = [&](const Value& value) -> Value {
        if (const auto* ref = value.If<Ref<Object>>()) {
            Object* const* copy = copies.Find(static_cast<const Object*>(ref->get()));
            return copy ? Value(*copy) : value;
        }
        if (const ValueList* list = value.AsList()) {
            // Builds a new list so that original and copy don't share one; lists within lists are
            // handled by the recursion.
            ValueList items;
            for (const Value& item : *list)
                items.push_back(moved(item));
            return Value::NewList(std::move(items));
        }
        return value;
    };
    for (const auto& [from, to] : copies) {
        // OwnFields has only what the type itself declares, so the base types are gone through as
        // well.
        for (const TypeInfo* type = &from->GetType(); type; type = type->Base()) {
            for (const FieldInfo& field : type->OwnFields())
                field.set(*to, moved(field.get(*from)));
        }
        if (const auto* source = As<Transform>(from); source && source->mRect) {
            // The original owns its placement alone, so the copy gets one of its own.
            static_cast<Transform*>(to)->mRect = std::make_unique<RectPlacement>(*source->mRect);
        }
    }
}

} // namespace Orvan
