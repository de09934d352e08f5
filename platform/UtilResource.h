#pragma once

#include <string>
#include <vector>

#include "engine/EngineObject.h"

namespace Orvan {

// Assets of an editor's project folder. This build has no editor, so there are none.
class UtilResource {
public:
    static EngineObject* LoadEditorRes(const std::string& /*path*/) { return nullptr; }
    static std::vector<EngineObject*> GetSprites(const std::string& /*path*/) { return {}; }
};

} // namespace Orvan
