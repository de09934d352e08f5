#include "script/LuaController.h"

namespace Orvan {

ORVAN_DEFINE(LuaController)

} // namespace Orvan
