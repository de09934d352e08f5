#pragma once

#include "core/Singleton.h"

namespace Orvan {

// Keeps the sprites that images show, and idle ones for a while.
class SpriteMgr : public QSingleton<SpriteMgr> {
    ORVAN_TYPE(SpriteMgr, Object)

public:
    // Releases at most one sprite that has been idle for long. Images don't ask for sprites here yet, so
    // there is none.
    void CheckUnusedSprite() {}
};

} // namespace Orvan
