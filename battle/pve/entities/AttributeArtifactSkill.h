#pragma once

#include "battle/pve/entities/AttributeEntity.h"

namespace Orvan {

// Holds the artifact skill of one side. It stands on no field and has no view.
class AttributeArtifactSkill : public AttributeEntity {
    ORVAN_TYPE(AttributeArtifactSkill, AttributeEntity)

public:
    static constexpr auto Kind = EntityKind::ArtifactSkill;
    AttributeArtifactSkill() { AddKind(Kind); }
};

} // namespace Orvan
