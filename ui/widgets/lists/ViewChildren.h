#pragma once

#include "ui/binder/ComViewLoader.h"

// Objects that views make from loaded templates.
namespace Orvan::ViewChildren {

SceneObject* GetPrefab(ComViewLoader& view,
                       const std::string& path); // throws `NullReference` when it is not loaded
SceneObject* ClonePrefab(ComViewLoader& view, const std::string& path);
// Out of the pool of view items
SceneObject* AddPrefabChild(ComViewLoader& view, int kind, int hash, const std::string& path);
SceneObject* AddPrefabChildByParent(ComViewLoader& view, SceneObject* parent, const std::string& path,
                                    const std::string& childName);
SceneObject* AddPrefabChildByOriPos(ComViewLoader& view, int kind, int hash,
                                    const std::string& path); // a new one

} // namespace Orvan::ViewChildren
