#pragma once

#include "ui/binder/ComViewLoader.h"

// Objects that views make from loaded templates.
namespace Orvan::ViewChildren {

// The template itself, and a copy; these throw `NullReference` when it is not loaded.
SceneObject* GetPrefab(ComViewLoader& view, const std::string& path);
SceneObject* ClonePrefab(ComViewLoader& view, const std::string& path);

// Children out of the pool of view items
SceneObject* AddPrefabChild(ComViewLoader& view, int kind, int hash, const std::string& path);
SceneObject* AddPrefabChildByParent(ComViewLoader& view, SceneObject* parent, const std::string& path,
                                    const std::string& childName);

// A new child, where the template stands
SceneObject* AddPrefabChildByOriPos(ComViewLoader& view, int kind, int hash, const std::string& path);

} // namespace Orvan::ViewChildren
