#include "ui/SpriteMgr.h"

namespace Orvan {

ORVAN_DEFINE(SpriteMgr, "Orvan.SpriteMgr")

} // namespace Orvan
