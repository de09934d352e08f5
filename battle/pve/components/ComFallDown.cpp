/*
 * Holds the ORVAN_DEFINE of ComFallDown, whose methods are all inline.
 */
#include "battle/pve/components/ComFallDown.h"

namespace Orvan {

ORVAN_DEFINE(ComFallDown)

} // namespace Orvan
