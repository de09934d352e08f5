#pragma once

#include <functional>
#include <string>
#include <string_view>

namespace Orvan {

enum class ConsoleLevel { Info, Warning, Error, Exception };

// The engine's log. Entries come from any thread and go to one sink.
class Console {
public:
    using Sink = std::function<void(ConsoleLevel level, const std::string& text)>;

    static void Write(ConsoleLevel level, const std::string& text);
    static void Info(const std::string& text) { Write(ConsoleLevel::Info, text); }
    static void Warning(const std::string& text) { Write(ConsoleLevel::Warning, text); }
    static void Error(const std::string& text) { Write(ConsoleLevel::Error, text); }

    // "where: text of the failure".
    static void Exception(std::string_view where, const std::exception& failure);

    // Replaces the sink and returns the old one; an empty sink writes plain lines to standard error.
    static Sink SetSink(Sink sink);
};

} // namespace Orvan
