#pragma once

#include <chrono>
#include <optional>

#include "base/Value.h"

namespace Orvan {

// What native code shares of the functions that scripts call for everything that is not a method of a bound
// object. The scripts' list of them is in bindings/util/.
class UtilLua {
public:
    static inline std::chrono::system_clock::time_point Last; // the scripts measure the time since then
    static inline bool IsDownloading = false;                 // what the package left out
    static inline std::optional<std::vector<std::string>> SkillResList; // assets to load before a battle

    // Calls the scripts' "Starter.CSToLua", if there is one. The scripts choose the types; 0 tells of a
    // reported failure.
    static void CSToLua(int type, const std::string& data);

    // Logs the values' texts in light blue.
    static void LogC(const ValueList& values);

    // The local time's numbers from the year to the second, run together without zeros before them.
    static std::string GetCurTime();
    // Logs the name and the local time to the millisecond.
    static void LogTime(const std::string& name);
};

} // namespace Orvan
