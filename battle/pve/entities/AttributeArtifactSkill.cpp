#include "battle/pve/entities/AttributeArtifactSkill.h"

namespace Orvan {

ORVAN_DEFINE(AttributeArtifactSkill, "Orvan.AttributeArtifactSkill")

} // namespace Orvan
