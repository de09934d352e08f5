/*
 * Passes events to the scripts and builds log lines and time texts, with each time read from
 * `EngineTime::Now` and turned into local time by one helper.
 */
#include "script/UtilLua.h"

#include <ctime>

#include <fmt/chrono.h>

#include "core/log/Logger.h"
#include "core/log/UtilLog.h"
#include "core/modules/ScriptHost.h"
#include "engine/EngineLoop.h"
#include "engine/device/Console.h"

namespace Orvan {
namespace {

std::tm Local(std::chrono::system_clock::time_point time) {
    const std::time_t seconds = std::chrono::system_clock::to_time_t(time);
    std::tm local{};
    localtime_r(&seconds, &local);
    return local;
}

} // namespace

void UtilLua::CSToLua(int type, const std::string& data) {
    ScriptHost::Call("Starter.CSToLua", type, data);
}

void UtilLua::LogC(const ValueList& values) {
    Console::Info(UtilLog::GetLog(Color::From({133, 225, 255, 255}), values));
}

std::string UtilLua::GetCurTime() {
    const std::tm now = Local(EngineTime::Now());
    // `tm_year` counts from 1900 and `tm_mon` from 0, hence the additions. No number is padded, so
    // the time 09:07:02 ends the text as "972".
    return fmt::format("{}{}{}{}{}{}", now.tm_year + 1900, now.tm_mon + 1, now.tm_mday, now.tm_hour,
                       now.tm_min, now.tm_sec);
}

void UtilLua::LogTime(const std::string& name) {
    const auto now = std::chrono::floor<std::chrono::milliseconds>(EngineTime::Now());
    // Leaves the part below the second: 12:00:05.250 less 12:00:05 gives 250.
    const auto milliseconds = now - std::chrono::floor<std::chrono::seconds>(now);
    Logger::LogError(fmt::format("{}{:%Y/%m/%d %H:%M:%S} {}", name, Local(now), milliseconds.count()));
}

} // namespace Orvan
