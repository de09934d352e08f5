#include "ui/TouchMgr.h"

namespace Orvan {

ORVAN_DEFINE(TouchMgr, "Orvan.TouchMgr")

} // namespace Orvan
