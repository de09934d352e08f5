/*
 * Passes log entries to the sink, or to standard error without one, under a lock that lets one
 * thread in at a time.
 */
#include "engine/device/Console.h"

#include <cstdio>
#include <exception>
#include <mutex>
#include <utility>

namespace Orvan {
namespace {

std::recursive_mutex sLock; // a sink may log
Console::Sink sSink;

} // namespace

void Console::Write(ConsoleLevel level, const std::string& text) {
    std::lock_guard guard(sLock);
    if (sSink) {
        // The sink may replace itself through SetSink while it runs; the copy keeps the running
        // function alive.
        const Sink sink = sSink;
        sink(level, text);
        return;
    }
    static constexpr const char* kPrefix[] = {"", "warning: ", "error: ", "exception: "};
    std::fprintf(stderr, "%s%s\n", kPrefix[static_cast<int>(level)], text.c_str());
}

void Console::Exception(std::string_view where, const std::exception& failure) {
    Write(ConsoleLevel::Exception, std::string(where) + ": " + failure.what());
}

Console::Sink Console::SetSink(Sink sink) {
    std::lock_guard guard(sLock);
    return std::exchange(sSink, std::move(sink));
}

} // namespace Orvan
