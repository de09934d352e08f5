/*
 * Defines the type data of the touch component under a fixed name.
 */
#include "engine/TouchGestures.h"

namespace Orvan {

ORVAN_DEFINE(TouchGestures, "Orvan.TouchGestures")

} // namespace Orvan
