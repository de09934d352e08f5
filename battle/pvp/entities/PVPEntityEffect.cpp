#include "battle/pvp/entities/PVPEntityEffect.h"

namespace Orvan {

ORVAN_DEFINE(PVPEntityEffect, "Orvan.PVPEntityEffect")

} // namespace Orvan
