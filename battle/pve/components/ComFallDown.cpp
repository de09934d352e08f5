#include "battle/pve/components/ComFallDown.h"

namespace Orvan {

ORVAN_DEFINE(ComFallDown, "Orvan.ComFallDown")

} // namespace Orvan
