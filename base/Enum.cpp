/*
 * Looks a name up by its exact letters, entry after entry.
 */
#include "base/Enum.h"

namespace Orvan {

std::optional<int> EnumInfo::ValueOf(std::string_view name) const {
    for (const auto& [text, number] : mEntries) {
        if (text == name) return number;
    }
    return std::nullopt;
}

} // namespace Orvan
