/*
 * Makes objects for views out of templates that are already loaded. The makers all go through
 * `GetPrefab`, so a missing template ends in an exception and not in an empty object. Two of them
 * ask the pool of view items first.
 */
#include "ui/widgets/lists/ViewChildren.h"

#include "core/util/UtilGameObject.h"
#include "io/assets/GameMgr.h"
#include "ui/widgets/lists/PoolUIViewItem.h"

namespace Orvan::ViewChildren {

SceneObject* GetPrefab(ComViewLoader&, const std::string& path) {
    Resource* resource = GameMgr::Loader().Load(path);
    SceneObject* original = resource ? resource->Prefab() : nullptr;
    if (!original) throw NullReference("the template " + path + " is not loaded");
    return original;
}

SceneObject* ClonePrefab(ComViewLoader& view, const std::string& path) {
    return UtilGameObject::Clone(GetPrefab(view, path));
}

SceneObject* AddPrefabChild(ComViewLoader& view, int kind, int hash, const std::string& path) {
    return AddPrefabChildByParent(view, view.GetGO(kind, hash), path, path);
}

SceneObject* AddPrefabChildByParent(ComViewLoader& view, SceneObject* parent, const std::string& path,
                                    const std::string& childName) {
    if (!parent) throw NullReference("the parent of " + path + " is gone");
    // The template is fetched before the pool is asked, so it must be loaded even when a parked
    // item is waiting. With `false`, a copy made here does not lengthen `CheckWaitFrame`.
    SceneObject* child =
        PoolUIViewItem::Instance().Load(path, *parent, *GetPrefab(view, path), childName, false);
    // The pool places only parked items at the origin; this does it for fresh copies too.
    child->GetTransform().SetLocalPosition({0, 0, 0});
    return child;
}

SceneObject* AddPrefabChildByOriPos(ComViewLoader& view, int kind, int hash, const std::string& path) {
    const SceneObject* original = GetPrefab(view, path);
    SceneObject* child = UtilGameObject::AddPrefabChildTo(view.GetGO(kind, hash), original);
    // The same local numbers as the template, now relative to the new parent.
    child->GetTransform().SetLocalPosition(original->GetTransform().LocalPosition());
    return child;
}

} // namespace Orvan::ViewChildren
