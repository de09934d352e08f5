#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/ui/Canvas.h"
#include "engine/SceneObject.h"

namespace Orvan {

// Operations on scene objects. A missing object throws `NullReference`, except where null is named. A copy
// without a name of its own is named after its template; a child without one keeps its name.
class UtilGameObject {
public:
    using Name = std::optional<std::string>;

    static SceneObject* Clone(const SceneObject* original, const Name& name = {});
    static SceneObject* Clone(const SceneObject* original, const Name& name, Transform* parent);
    // At a place in the world, not turned.
    static SceneObject* CloneWithInitPos(const SceneObject* original, const Vec3& position,
                                         const Name& name = {});

    // These return the child.
    static SceneObject* AddChild(SceneObject* parent, SceneObject* child, bool worldPositionStays = false,
                                 const Name& childName = {});
    // Keeps the child's local place and angles, with unit scale; `worldPositionStays` has no effect.
    static SceneObject* AddChildToParent(SceneObject* parent, SceneObject* child, const Name& childName = {},
                                         bool worldPositionStays = false, bool isUpdateLayer = true);
    static SceneObject* AddPrefab(SceneObject* parent, const SceneObject* original,
                                  bool worldPositionStays = false, const Name& childName = {});
    static SceneObject* AddPrefabChildTo(SceneObject* parent, const SceneObject* original,
                                         const Name& childName = {});
    static SceneObject* AddNewChild(SceneObject* parent, const std::string& childName);
    static SceneObject* AddNewChildTo(SceneObject* parent, const std::string& childName); // on its layer
    static SceneObject* AddMissingChild(SceneObject* parent, const std::string& childName);
    // The object at "A/B/C", with all that was missing on the way.
    static SceneObject* AddGameObject(const std::string& path);

    // Null when there is no such child, or no living root.
    static SceneObject* GetChild(const SceneObject* root, std::string_view name); // or "A/B"
    static SceneObject* GetChild(const SceneObject* root, int index);
    static SceneObject* GetChildByIndex(const SceneObject* go, int index) { return GetChild(go, index); }

    // The same at any depth: below earlier children first.
    static SceneObject* FindChild(const SceneObject* root, std::string_view name);

    // The component on the child that is found; null when either is missing.
    template <class T, class Key> static T* GetChild(const SceneObject* root, const Key& nameOrIndex) {
        const SceneObject* child = GetChild(root, nameOrIndex);
        return child ? child->GetComponent<T>() : nullptr;
    }

    template <class T> static T* FindChild(const SceneObject* root, std::string_view name) {
        const SceneObject* child = FindChild(root, name);
        return child ? child->GetComponent<T>() : nullptr;
    }

    template <class T> static T* AddComponetIfNone(SceneObject* go) {
        T* component = Need(go).GetComponent<T>();
        return component ? component : go->AddComponent<T>();
    }

    static std::vector<SceneObject*> GetChilds(const SceneObject* root);
    static void ClearChildren(SceneObject* go);     // destroys them and lets them go at once
    static void RemoveAllChildren(SceneObject* go); // destroys them, the last first

    static void DestroySelf(SceneObject* obj);
    static void RemoveComponent(SceneObject* go, const TypeInfo& type);
    static void RemoveComponent(Component* component);

    template <class T> static void RemoveComponent(SceneObject* go) { // null is ignored
        if (!go) return;
        if (T* component = go->GetComponent<T>()) RemoveComponent(component);
    }

    static void CopyLocalTransform(const SceneObject* src, SceneObject* dst);
    static void Reset(SceneObject* go);    // its local placement
    static void ReParent(SceneObject* go); // to the last place among its siblings, above them

    static void SetLayer(SceneObject* target, int layer, bool recuresively = false); // null is ignored
    static void ChangeLayerRecursively(Transform* root, int layer);
    static void SyncLayer(const SceneObject* src, SceneObject* dst, bool recursive);

    // For UI rectangles, which take the parent's layer. They return the child's place.
    static Transform* AddViewToParent(Transform* parent, SceneObject* child, bool worldPositionStays = false);
    static Transform* AddViewToParentRecusive(Transform* parent, SceneObject* child, bool worldPositionStays,
                                              bool isRecusive);

    static Canvas* AddCanvasComponent(SceneObject* go); // fitted to the screen, takes touches
    static Canvas* AddPanelCanvas(SceneObject* go);     // takes touches

    // Logs an error when there is no animator on the object or below it.
    static void PlayAnimByName(SceneObject* go, const std::string& name);
    static std::string GetFullPath(const SceneObject* go); // "top/.../go"

private:
    template <class T> static T& Need(T* object) {
        if (object && object->IsAlive()) return *object;
        throw NullReference("null object: " + std::string(T::StaticType().Name()));
    }
};

// The one way of copying that `UtilGameObject` does not have.
class UtilVexel {
public:
    static SceneObject* CloneWithInitPosAndParent(const SceneObject* original, Transform* parent,
                                                  const Vec3& position,
                                                  const UtilGameObject::Name& name = {});
};

} // namespace Orvan
