#pragma once

#include "engine/Routine.h"

namespace Orvan {

// Shows the game's classes to the scripts.
class LuaBinder {
public:
    // Registers everything in five frames, so that none of them takes long.
    static Routine Bind();
};

} // namespace Orvan
