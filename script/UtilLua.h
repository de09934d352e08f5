#pragma once

#include "base/Value.h"

namespace Orvan {

// The static functions that scripts call for everything that is not a method of a bound object.
class UtilLua {
public:
    // Logs the values' texts in light blue.
    static void LogC(const ValueList& values);
};

} // namespace Orvan
