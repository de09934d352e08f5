#pragma once

#include "battle/pve/entities/AttributeTower.h"

namespace Orvan {

// A tower that a skill summons for a while.
class AttributeAlly : public AttributeTower {
    ORVAN_TYPE(AttributeAlly, AttributeTower)

public:
    static constexpr auto Kind = EntityKind::Ally;
    AttributeAlly() { AddKind(Kind); }

    float liveTime = 0; // seconds

    void InitAttri(int configId) override;
    void LoadConfig() override;
    void ResetLiveTime(); // from now on
};

// A tower that doesn't turn.
class AttributeSimpleTower : public AttributeTower {
    ORVAN_TYPE(AttributeSimpleTower, AttributeTower)

public:
    static constexpr auto Kind = EntityKind::SimpleTower;
    AttributeSimpleTower() { AddKind(Kind); }

    void InitAttri(int configId) override;
};

} // namespace Orvan
