/*
 * Defines the type entries of the canvas behaviours under their full names.
 */
#include "engine/Canvas.h"

namespace Orvan {

ORVAN_DEFINE(Canvas, "Orvan.Canvas")
ORVAN_DEFINE(CanvasScaler, "Orvan.CanvasScaler")
ORVAN_DEFINE(UiRaycaster, "Orvan.UiRaycaster")

} // namespace Orvan
