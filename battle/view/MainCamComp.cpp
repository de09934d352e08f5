#include "battle/view/MainCamComp.h"

namespace Orvan {

ORVAN_DEFINE(MainCamComp, "Orvan.Cam.MainCamComp")

} // namespace Orvan
