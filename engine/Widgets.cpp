/*
 * Defines the type data of the widgets under fixed names.
 */
#include "engine/Widgets.h"

namespace Orvan {

ORVAN_DEFINE(Text, "Orvan.Text")
ORVAN_DEFINE(RawImage, "Orvan.RawImage")
ORVAN_DEFINE(Slider, "Orvan.Slider")
ORVAN_DEFINE(Button, "Orvan.Button")

} // namespace Orvan
