#pragma once

#include <string>

namespace Orvan::Config {

class IConfigItem;

// A static variable of this type looks at each row of a table as it is loaded, for faults that only a layer
// above can tell. They go to the log.
struct RowCheck {
    using Check = std::string (*)(const IConfigItem& row); // what is wrong, or empty

    RowCheck(const std::string& configName, Check check);
    static Check Of(const std::string& configName); // or null
};

} // namespace Orvan::Config
