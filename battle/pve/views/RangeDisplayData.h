#pragma once

#include "base/Math.h"
#include "base/TypeInfo.h"

namespace Orvan {

// The ring that shows how far a tower attacks.
class RangeDisplayData : public Shared {
    ORVAN_TYPE(RangeDisplayData, Shared)

public:
    float Range = 0;
    int OwnerId = 0;
    float RingRadius = 0; // 0: a plain disc
    Color Col = Color::White;
};

} // namespace Orvan
