#include "core/log/UtilLog.h"
#include "engine/Console.h"
#include "script/UtilLua.h"
#include "script/bindings/util/Families.h"

namespace Orvan::Bindings {

void Util::Logging(const Module& module) {
    module
        .bind<[](const Color& color, const Rest& values) { return UtilLog::GetLog(color, values); },
              [](const Rest& values) { return UtilLog::GetLog(values); }>("GetLog")
        .bind<[](const Value& message, const Color& color) {
            Console::Info(UtilLog::GetLog(color, {message}));
        },
              [](const Color& color, const Rest& values) { Console::Info(UtilLog::GetLog(color, values)); }>(
            "LogColor")
        .bind<[](const Rest& values) { Orvan::UtilLua::LogC(values); }>("LogC")
        .bind<[](const Value& value) { Console::Info(UtilLog::GetLog({value})); }>("LogNormal")
        .bind<[](const Value& value) { UtilLog::LogInfo(UtilLog::GetLog({value})); }>("LogInfo")
        .bind<&Orvan::UtilLua::LogTime>("LogTime")
        .bind<[](std::string_view) {}>("AppendFileLog")
        .bind<[] {}>("DebugBreak") // pauses the engine's editor, which this build does not have
        .bind<[] { return std::string(); }>("GetBranchInfoDesc");
}

} // namespace Orvan::Bindings
