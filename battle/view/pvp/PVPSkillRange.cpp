/*
 * Registers the two end transforms by name, so that templates can fill them.
 */
#include "battle/view/pvp/PVPSkillRange.h"

#include "engine/Transform.h"

namespace Orvan {

ORVAN_DEFINE(PVPSkillRange)

void PVPSkillRange::Describe(TypeInfo& type) {
    type.Field("TSBegin", &PVPSkillRange::TSBegin).Field("TSEnd", &PVPSkillRange::TSEnd);
}

} // namespace Orvan
