#pragma once

#include "engine/SceneObject.h"
#include "engine/assets/AssetSource.h"

namespace Orvan {

// Makes an object template, outside the scene, from its JSON tree:
//
//   {"name": "tower", "active": true, "layer": 8, "localPosition": [0, 1, 0],
//    "rect": {"anchorMin": [0, 0], "sizeDelta": [200, 60]},
//    "components": [{"type": "Orvan.RawImage", "texture": {"$asset": "UI/Login/bg.png"}}],
//    "children": [...]}
//
// Everything but the name may be left out; a layer is then the parent's. A component's keys are its
// described fields. {"$asset": "UI/icons.png", "$sprite": "hp"} is a sprite of a texture. {"$object":
// "turn/shot", "$component": "Orvan.Animator"} refers to an object of the tree by its path below the top (""
// is the top), or to one of its components. What a tree has wrong in a component or field is logged, and the
// rest is made.
SceneObject* ReadTemplate(const Value& tree, AssetSource& source);

// The fields and component types of a template or data asset that no class has, as "Animator.sped of tower".
std::vector<std::string> FindUnreadFields(const Value& tree);

} // namespace Orvan
