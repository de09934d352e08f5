#include "battle/pve/entities/AttributeEffect.h"

namespace Orvan {

ORVAN_DEFINE(AttributeEffect, "Orvan.AttributeEffect")
ORVAN_DEFINE(AttributeAffect, "Orvan.AttributeAffect")

} // namespace Orvan
