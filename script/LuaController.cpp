#include "script/LuaController.h"

namespace Orvan {

ORVAN_DEFINE(LuaController, "Orvan.LuaController")

} // namespace Orvan
