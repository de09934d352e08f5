/*
 * Passes log texts from the static Logger calls through Sink to one VexelLog, which writes them to
 * the engine's console. The Once variants ask IsNew first and drop a text that it has seen before.
 */
#include "core/log/Logger.h"

#include <mutex>
#include <unordered_set>

#include "engine/device/Console.h"

namespace Orvan {

void VexelLog::Info(const std::string& text) {
    Console::Info(text);
}

void VexelLog::Error(const std::string& text) {
    Console::Error(text);
}

void VexelLog::Warning(const std::string& text) {
    Console::Warning(text);
}

void VexelLog::Normal(const std::string& text) {
    Console::Info(text);
}

void VexelLog::LogException(const std::exception& exception) {
    Console::Write(ConsoleLevel::Exception, TextWithStack(exception));
}

ILog& Logger::Sink() {
    // Made on first use, which C++ guarantees to happen once even when several threads log at the
    // same time.
    static VexelLog mLog;
    return mLog;
}

void Logger::LogNormal(const std::string& text) {
    Sink().Normal(text);
}

void Logger::LogInfo(const std::string& text) {
    Sink().Info(text);
}

void Logger::LogWarning(const std::string& text) {
    Sink().Warning(text);
}

void Logger::LogError(const std::string& text) {
    Sink().Error(text);
}

// Errors and warnings share this set: a text let through once as a warning is then held back as an
// error too. Texts are kept for the whole run, so one with a changing number in it counts as new
// each time.
static bool IsNew(const std::string& text) {
    static std::mutex lock;
    static std::unordered_set<std::string> known;
    const std::lock_guard guard(lock);
    return known.insert(text).second;
}

void Logger::LogErrorOnce(const std::string& text) {
    if (IsNew(text)) LogError(text);
}

void Logger::LogWarningOnce(const std::string& text) {
    if (IsNew(text)) LogWarning(text);
}

void Logger::LogError(const std::exception& exception) {
    Sink().Error(TextWithStack(exception));
}

void Logger::LogException(const std::exception& exception) {
    Sink().LogException(exception);
}

} // namespace Orvan
