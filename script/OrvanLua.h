#pragma once

#include <functional>
#include <optional>

#include "base/Value.h"

namespace Orvan {

// The only way by which scripts read script files.
struct OrvanLua {
    // Gives the file's bytes; nothing when there is no such file.
    using LoadFileHandler = std::function<std::optional<Bytes>(const std::string& fileName)>;

    static inline LoadFileHandler handler;
};

} // namespace Orvan
