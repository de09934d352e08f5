#pragma once

#include <cstdint>
#include <string>

#include "base/Value.h"

namespace Orvan {

enum class SCLogType : std::uint8_t { Normal, Debug, Warning, Exception, Error, Special, Net, Info };

// Typed log lines, coloured by tags; debug builds keep a copy of each in memory. For any thread.
class UtilLog {
public:
    struct COLOR {
        static constexpr Color ORANGE{1, 0.545f, 0.133f, 1};
    };

    static void LogStr(const Value& value, SCLogType type, bool isLogWithTime);
    static void LogError(const Value& value) { LogStr(value, SCLogType::Error, true); }
    static void LogInfo(const Value& value) { LogStr(value, SCLogType::Info, true); }
    static void LogSpecial(const Value& value) { LogStr(value, SCLogType::Special, true); }
    static void LogNet(const Value& value) { LogStr(value, SCLogType::Net, true); }
    static void DebugLog(const Value& value); // green, without time stamp and copy
    static void NetLog(const Value& value);   // cyan, likewise

    // The texts of the elements joined by ", "; an absent element gives an empty text.
    static std::string GetLog(const ValueList& params);
    // The same between colour tags.
    static std::string GetLog(const Color& color, const ValueList& params);
};

// The lines that debug builds keep in memory, one text per type.
class UtilLogFile {
public:
    static void AppendLog(SCLogType type, const std::string& text, bool isFlush); // isFlush has no effect
    static int Count();                                                           // lines of all types
    static std::string Data(SCLogType type); // each line ends with a line feed
};

} // namespace Orvan
