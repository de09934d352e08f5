/*
 * Defines the touch effects' controller under its full name, "Orvan.GlobalUITouchMgr".
 */
#include "ui/GlobalUITouchMgr.h"

namespace Orvan {

ORVAN_DEFINE(GlobalUITouchMgr, "Orvan.GlobalUITouchMgr")

} // namespace Orvan
