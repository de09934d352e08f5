#pragma once

#include "engine/SceneObject.h"

namespace Orvan {

// A parent for bars, below all else that stands in the battle's scene.
SceneObject* CreateBarRoot(const std::string& name, int layer, int order);

} // namespace Orvan
