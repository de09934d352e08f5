/*
 * Sends the engine's log to standard output as plain text and counts the errors in it. An error
 * that a thread repeats at short intervals is printed once, but each repeat counts.
 */
#include "Log.h"

#include <atomic>
#include <chrono>
#include <cstdio>

#include "engine/device/Console.h"

namespace Orvan {

namespace {

std::atomic<int> sErrorLines = 0;

// Whether the thread's last error goes on: what fails in a frame often fails in each.
bool IsAgain(const std::string& text) {
    using Clock = std::chrono::steady_clock;
    // One memory per thread: errors of another thread in between don't make a repeat look new.
    thread_local std::string last;
    thread_local Clock::time_point time;
    const Clock::time_point now = Clock::now();
    const bool isAgain = text == last && now < time + std::chrono::milliseconds(200);
    last = text;
    // Repeats renew the time, too: an error every 16 ms stays silent for as long as it goes on,
    // and shows again after a pause of 200 ms.
    time = now;
    return isAgain;
}

} // namespace

int ErrorLines() {
    return sErrorLines;
}

std::string WithoutTags(std::string_view text) {
    std::string plain;
    while (!text.empty()) {
        const bool isTag = text.starts_with("<color=") || text.starts_with("</color>");
        // A tag that is never closed stays in the text, letter by letter.
        const std::size_t end = isTag ? text.find('>') : text.npos;
        if (end != text.npos) {
            text.remove_prefix(end + 1);
        } else {
            plain += text.front();
            text.remove_prefix(1);
        }
    }
    return plain;
}

void PrintLog() {
    Console::SetSink([](ConsoleLevel level, const std::string& text) {
        static constexpr const char* kLevels[] = {"", "warning: ", "error: ", "error: "};
        if (level >= ConsoleLevel::Error) {
            ++sErrorLines;
            if (IsAgain(text)) return;
        }
        std::printf("  %s%s\n", kLevels[static_cast<int>(level)], WithoutTags(text).c_str());
    });
}

} // namespace Orvan
