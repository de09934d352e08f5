#include "battle/pve/Bubbles.h"

namespace Orvan {

ORVAN_DEFINE(BubbleData, "Orvan.BubbleData")
ORVAN_DEFINE(BubbleUnit, "Orvan.BubbleUnit")

} // namespace Orvan
