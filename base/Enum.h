#pragma once

#include <algorithm>
#include <optional>
#include <string_view>
#include <utility>
#include <vector>

#include "base/Error.h"

namespace Orvan {

// The names of one enumeration, in the order they were declared.
class EnumInfo {
public:
    // From the text of the declaration: "Back = 1, Forward, Up = 5".
    constexpr explicit EnumInfo(std::string_view declaration) {
        int value = 0;
        while (!declaration.empty()) {
            const std::string_view entry = declaration.substr(0, declaration.find(','));
            declaration.remove_prefix(std::min(entry.size() + 1, declaration.size()));
            const std::size_t equals = entry.find('=');
            if (equals != entry.npos) value = NumberOf(entry.substr(equals + 1));
            const std::string_view name = entry.substr(entry.find_first_not_of(' '));
            mEntries.emplace_back(name.substr(0, name.find_first_of(" =")), value++);
        }
    }

    // The first name of the value; empty when it has none.
    constexpr std::string_view NameOf(int value) const {
        for (const auto& [name, number] : mEntries)
            if (number == value) return name;
        return {};
    }

    constexpr bool HasEachValueOnce() const {
        for (const auto& [name, value] : mEntries)
            if (NameOf(value) != name) return false;
        return true;
    }

    std::optional<int> ValueOf(std::string_view name) const;
    const std::vector<std::pair<std::string_view, int>>& Entries() const { return mEntries; }

private:
    static constexpr int NumberOf(std::string_view text) {
        int number = 0;
        for (const char letter : text) {
            if (letter >= '0' && letter <= '9') {
                number = number * 10 + letter - '0';
            } else if (letter != ' ' && letter != '-') {
                throw FormatError("no plain number");
            }
        }
        return text.find('-') == text.npos ? number : -number;
    }

    std::vector<std::pair<std::string_view, int>> mEntries;
};

// Declares an enumeration together with its names: ORVAN_ENUM(eSide, Left = 1, Right = 2). A value is the
// one before plus 1, or a plain number, and has one name only.
#define ORVAN_ENUM(Name, ...)                                                                                \
    enum class Name : int { __VA_ARGS__ };                                                                   \
    ORVAN_ENUM_INFO(Name, __VA_ARGS__)

// The same for keys that code uses as plain ints: eKey::First converts by itself.
#define ORVAN_KEYS(Name, ...)                                                                                \
    struct Name {                                                                                            \
        enum Key : int { __VA_ARGS__ };                                                                      \
    };                                                                                                       \
    ORVAN_ENUM_INFO(Name, __VA_ARGS__)

#define ORVAN_ENUM_INFO(Name, ...)                                                                           \
    static_assert(::Orvan::EnumInfo(#__VA_ARGS__).HasEachValueOnce(), #Name " has a value twice");           \
    inline const ::Orvan::EnumInfo& EnumInfoOf(std::type_identity<Name>) {                                   \
        static const ::Orvan::EnumInfo info(#__VA_ARGS__);                                                   \
        return info;                                                                                         \
    }

template <class E> const EnumInfo& EnumOf() {
    return EnumInfoOf(std::type_identity<E>());
}

// The value's name; empty when it has none.
template <class E> std::string_view EnumName(E value) {
    return EnumOf<E>().NameOf(static_cast<int>(value));
}

} // namespace Orvan
