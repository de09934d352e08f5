#pragma once

#include <span>
#include <vector>

#include "engine/Transform.h"

namespace Orvan {

// An object of the scene tree: a name, a layer, an active flag and components; its transform holds the
// place in the tree.
class SceneObject : public EngineObject {
    ORVAN_TYPE(SceneObject, EngineObject)

public:
    // Made by `Create`, or by the engine for templates.
    explicit SceneObject(std::string name, bool isTemplate);

    // A new active object, at the top of the scene or under a parent (with unit placement).
    static SceneObject* Create(const std::string& name, Transform* parent = nullptr);

    // A copy of an object or template with its whole subtree, components and described fields; references
    // inside the subtree point into the copy. It is named after the original.
    static SceneObject* Clone(const SceneObject& original, Transform* parent = nullptr);
    // The same at the top of the scene, placed before its callbacks run.
    static SceneObject* Clone(const SceneObject& original, const Vec3& position, const Quaternion& rotation);

    // By name or by a path "A/B/C" that starts at any object; active objects only. Null when absent.
    static SceneObject* Find(std::string_view path);
    // The first living component of the type on active objects, in tree order. Null when absent.
    static Component* FindComponent(const TypeInfo& type);
    template <class T> static T* FindComponent() { return static_cast<T*>(FindComponent(T::StaticType())); }
    static std::vector<SceneObject*> Roots();
    Transform& GetTransform() const { return *mTransform; }
    bool ActiveSelf() const { return mActive; }
    bool ActiveInHierarchy() const; // false below a template
    void SetActive(bool active);

    int layer = 0;             // 0..31
    int scene;                 // it belongs to while it is at the top, see `Scenes`
    bool survivesLoad = false; // stays when scenes are replaced
    bool IsTemplate() const { return mTemplate; }

    // On an active object the component's creation and enable callbacks run inside the call; otherwise
    // when the object is first shown.
    Component* AddComponent(const TypeInfo& type);
    template <class T> T* AddComponent() { return static_cast<T*>(AddComponent(T::StaticType())); }

    // The first living component of the type or one derived from it, or null.
    Component* GetComponent(const TypeInfo& type) const;
    Component* GetComponentInChildren(const TypeInfo& type, bool withInactive = false) const;
    Component* GetComponentInParents(const TypeInfo& type) const;
    // This object first, then depth-first in sibling order.
    std::vector<Component*> GetComponentsInChildren(const TypeInfo& type, bool withInactive = false) const;
    std::vector<Component*> GetComponents(const TypeInfo& type) const;
    std::span<Component* const> Components() const { return mComponents; } // destroyed ones included
    template <class T> T* GetComponent() const { return static_cast<T*>(GetComponent(T::StaticType())); }

    template <class T> T* GetComponentInChildren(bool withInactive = false) const {
        return static_cast<T*>(GetComponentInChildren(T::StaticType(), withInactive));
    }

    template <class T> T* GetComponentInParents() const {
        return static_cast<T*>(GetComponentInParents(T::StaticType()));
    }

    template <class T> std::vector<T*> GetComponentsInChildren(bool withInactive = false) const {
        std::vector<T*> result;
        for (Component* one : GetComponentsInChildren(T::StaticType(), withInactive)) {
            result.push_back(static_cast<T*>(one));
        }
        return result;
    }

    // Calls the named method on every behaviour of this object that has it. When none has, that is a warning,
    // unless the message isn't needed.
    void SendMessage(std::string_view method, const Value& argument = {}, bool isNeeded = true);

protected:
    void Condemn() override;
    void FinishDestroy() override;

private:
    friend class Component;
    friend class Transform;

    Component* Attach(const TypeInfo& type); // without callbacks
    // Brings the callbacks of the whole subtree in line with its active flags.
    void UpdateActivity();
    static SceneObject* CopyTree(const SceneObject& original, bool asTemplate,
                                 SlotMap<const Object*, Object*>& copies);
    static void CopyFields(const SlotMap<const Object*, Object*>& copies);

    std::vector<Component*> mComponents; // the transform first
    Transform* mTransform = nullptr;
    bool mActive = true;
    bool mTemplate = false;
};

} // namespace Orvan
