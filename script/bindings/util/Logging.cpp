/*
 * Lets scripts format messages and write them to the log. UtilLog::GetLog turns values, with or
 * without a colour, into a text; LogColor and LogNormal send that text to the console, and LogInfo
 * sends it to UtilLog. AppendFileLog and DebugBreak accept their calls without effect.
 */
#include "core/log/UtilLog.h"
#include "engine/device/Console.h"
#include "script/UtilLua.h"
#include "script/runtime/Binder.h"

namespace Orvan::Script {
namespace {

const Binding kLogging("Orvan.UtilLua", [](const Module& util) {
    util.bind<[](const Color& color, const Rest& values) { return UtilLog::GetLog(color, values); },
              [](const Rest& values) { return UtilLog::GetLog(values); }>("GetLog")
        .bind<[](const Value& message, const Color& color) {
            // Here the message comes before the colour, and the braces make it a list of one
            // value, the form GetLog takes.
            Console::Info(UtilLog::GetLog(color, {message}));
        },
              [](const Color& color, const Rest& values) { Console::Info(UtilLog::GetLog(color, values)); }>(
            "LogColor")
        .bind<[](const Rest& values) { UtilLua::LogC(values); }>("LogC")
        .bind<[](const Value& value) { Console::Info(UtilLog::GetLog({value})); }>("LogNormal")
        .bind<[](const Value& value) { UtilLog::LogInfo(UtilLog::GetLog({value})); }>("LogInfo")
        .members<&UtilLua::LogTime>()
        .bind<[](std::string_view) {}>("AppendFileLog")
        .bind<[] {}>("DebugBreak") // pauses the engine's editor, which this build does not have
        .bind<[] { return std::string(); }>("GetBranchInfoDesc");
});

} // namespace
} // namespace Orvan::Script
