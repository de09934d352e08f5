#include "battle/pve/entities/AttributeEffect.h"

namespace Orvan {

ORVAN_DEFINE(AttributeEffect, "Orvan.AttributeEffect")

} // namespace Orvan
