#include "base/Enum.h"

#include "base/Number.h"
#include "base/Text.h"

namespace Orvan {

EnumInfo::EnumInfo(std::string_view declaration) {
    int value = 0;
    while (!declaration.empty()) {
        const std::size_t comma = declaration.find(',');
        const std::string_view entry = declaration.substr(0, comma);
        declaration.remove_prefix(comma == std::string_view::npos ? declaration.size() : comma + 1);
        const std::size_t equals = entry.find('=');
        if (equals != std::string_view::npos) value = ParseInt(entry.substr(equals + 1)).value();
        mEntries.emplace_back(Trim(entry.substr(0, equals)), value++);
    }
}

std::string_view EnumInfo::NameOf(int value) const {
    for (const auto& [name, number] : mEntries) {
        if (number == value) return name;
    }
    return {};
}

std::optional<int> EnumInfo::ValueOf(std::string_view name) const {
    for (const auto& [text, number] : mEntries) {
        if (text == name) return number;
    }
    return std::nullopt;
}

} // namespace Orvan
