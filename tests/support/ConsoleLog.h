#pragma once

#include <vector>

#include "engine/device/Console.h"

namespace Orvan {

// The console's lines, taken from it as long as this lives.
class ConsoleLog : public std::vector<std::string> {
public:
    ConsoleLog()
        : mOld(Console::SetSink([this](ConsoleLevel, const std::string& text) { push_back(text); })) {}

    ~ConsoleLog() { Console::SetSink(mOld); }
    ConsoleLog(const ConsoleLog&) = delete;

private:
    const Console::Sink mOld;
};

} // namespace Orvan
