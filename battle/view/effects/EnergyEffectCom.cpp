/*
 * Registers the marker and lets templates set its level by name.
 */
#include "battle/view/effects/EnergyEffectCom.h"

#include "base/Value.h"

namespace Orvan {

ORVAN_DEFINE(EnergyEffectCom)

void EnergyEffectCom::Describe(TypeInfo& type) {
    type.Field("Index", &EnergyEffectCom::Index);
}

} // namespace Orvan
