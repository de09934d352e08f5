/*
 * Turns script and native values into log lines, with a time stamp if asked, and hands them to
 * Logger at the level that fits their type. LogStr is the centre: it builds the line, stores a
 * copy through UtilLogFile in debug builds, then chooses colour and level. The copies lie in one
 * Capture that all threads share, so each access takes its lock.
 */
#include "core/log/UtilLog.h"

#include <map>
#include <mutex>

#include <fmt/chrono.h>

#include "core/Settings.h"
#include "core/log/Logger.h"
#include "engine/EngineLoop.h"

namespace Orvan {
namespace {

std::string TimeStamp() {
    const std::time_t now = std::chrono::system_clock::to_time_t(EngineTime::Now());
    return fmt::format("{:%Y/%m/%d %H:%M:%S}", fmt::localtime(now));
}

std::string Tagged(const char* color, const std::string& text) {
    return fmt::format("<color={}>{}</color>", color, text);
}

struct Capture {
    std::mutex lock;
    std::map<SCLogType, std::string> data; // of any number: scripts pass theirs on
    int count = 0;
};

Capture& Captured() {
    static Capture capture;
    return capture;
}

} // namespace

void UtilLog::LogStr(const Value& value, SCLogType type, bool isLogWithTime) {
    const std::string line =
        isLogWithTime ? fmt::format("【Time: {} 】 {}", TimeStamp(), value.ToText()) : value.ToText();
    // Comes before the switch, so the copy has the time stamp but no colour tags.
    if (Settings::IsDebug) UtilLogFile::AppendLog(type, line, false);
    // There is no default: a number outside the enum, as scripts may pass, is kept in the debug
    // copy but logged nowhere.
    switch (type) {
    case SCLogType::Warning:
        Logger::LogWarning(line);
        break;
    case SCLogType::Exception:
    case SCLogType::Error:
        Logger::LogError(line);
        break;
    case SCLogType::Special:
        DebugLog(line);
        break;
    case SCLogType::Net:
        NetLog(line);
        break;
    case SCLogType::Info:
        Logger::LogInfo(GetLog(COLOR::ORANGE, {line}));
        break;
    case SCLogType::Normal:
    case SCLogType::Debug:
        Logger::LogNormal(line);
        break;
    }
}

void UtilLog::DebugLog(const Value& value) {
    Logger::LogNormal(Tagged("#00ff00", value.ToText()));
}

void UtilLog::NetLog(const Value& value) {
    Logger::LogNormal(Tagged("#00ffff", value.ToText()));
}

std::string UtilLog::GetLog(const ValueList& params) {
    std::string text;
    for (std::size_t i = 0; i < params.size(); ++i) {
        if (i > 0) text += ", ";
        // An absent element keeps its separator, so the positions stay readable: 1, none, 3 gives
        // "1, , 3".
        if (!params[i].IsNone()) text += params[i].ToText();
    }
    return text;
}

std::string UtilLog::GetLog(const Color& color, const ValueList& params) {
    // Cuts off the fraction: ORANGE gives 255, 138 and 33, so "#ff8a21". Components must lie
    // between 0 and 1, as 1.1 would give 280 and a third hex digit.
    const auto part = [](float component) { return static_cast<int>(component * 255); };
    return Tagged(fmt::format("#{:02x}{:02x}{:02x}", part(color.r), part(color.g), part(color.b)).c_str(),
                  GetLog(params));
}

void UtilLogFile::AppendLog(SCLogType type, const std::string& text, bool /*isFlush*/) {
    Capture& capture = Captured();
    std::lock_guard guard(capture.lock);
    ++capture.count;
    (capture.data[type] += text) += '\n';
}

int UtilLogFile::Count() {
    Capture& capture = Captured();
    std::lock_guard guard(capture.lock);
    return capture.count;
}

std::string UtilLogFile::Data(SCLogType type) {
    Capture& capture = Captured();
    std::lock_guard guard(capture.lock);
    // Returns a copy made under the lock. A type without lines gets an empty entry here, which
    // leaves Count unchanged.
    return capture.data[type];
}

} // namespace Orvan
