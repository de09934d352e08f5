#pragma once

#include "battle/pve/entities/AttributeEntity.h"

namespace Orvan {

// A visual effect on the field: it appears after its delay and lives as long as its asset says.
class AttributeEffect : public AttributeEntity {
    ORVAN_TYPE(AttributeEffect, AttributeEntity)

public:
    static constexpr auto Kind = EntityKind::Effect;
    AttributeEffect() { AddKind(Kind); }
};

} // namespace Orvan
