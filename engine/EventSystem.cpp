/*
 * Defines the type information of both behaviours under their full names.
 */
#include "engine/EventSystem.h"

namespace Orvan {

ORVAN_DEFINE(EventSystem, "Orvan.EventSystem")
ORVAN_DEFINE(InputModule, "Orvan.InputModule")

} // namespace Orvan
