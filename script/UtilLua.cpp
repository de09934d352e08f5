#include "script/UtilLua.h"

#include "core/UtilLog.h"
#include "engine/Console.h"

namespace Orvan {

void UtilLua::LogC(const ValueList& values) {
    Console::Info(UtilLog::GetLog(Color::From({133, 225, 255, 255}), values));
}

} // namespace Orvan
