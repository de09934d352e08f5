#include "battle/pve/Bubbles.h"

namespace Orvan {

ORVAN_DEFINE(BubbleData, "Orvan.BubbleData")

} // namespace Orvan
