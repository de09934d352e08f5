#pragma once

#include "battle/pve/entities/AttributeTower.h"

namespace Orvan {

// A tower that a skill summons for a while.
class AttributeAlly : public AttributeTower {
    ORVAN_TYPE(AttributeAlly, AttributeTower)

public:
    static constexpr auto Kind = EntityKind::Ally;
    AttributeAlly() { AddKind(Kind); }

    float liveTime = 0;   // seconds
    void ResetLiveTime(); // from now on
};

} // namespace Orvan
