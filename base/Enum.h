#pragma once

#include <cstddef>
#include <optional>
#include <string_view>
#include <utility>
#include <vector>

namespace Orvan {

// The names of one enumeration, in the order they were declared.
class EnumInfo {
public:
    // From the text of the declaration: "Back = 1, Forward, Up = 5".
    explicit EnumInfo(std::string_view declaration);

    // The first name of the value; empty when it has none.
    std::string_view NameOf(int value) const;
    std::optional<int> ValueOf(std::string_view name) const;
    const std::vector<std::pair<std::string_view, int>>& Entries() const { return mEntries; }

private:
    std::vector<std::pair<std::string_view, int>> mEntries;
};

// Whether no two names of such a declaration have the same value.
template <std::size_t Size> constexpr bool HasEachValueOnce(const char (&declaration)[Size]) {
    int values[Size]{}, value = 0, sign = 0; // 0: the entry has no number of its own
    std::size_t count = 0;
    for (const char letter : declaration) {
        if (letter == '=') {
            value = 0;
            sign = 1;
        } else if (letter == '-') {
            sign = -1;
        } else if (sign != 0 && letter >= '0' && letter <= '9') {
            value = value * 10 + sign * (letter - '0');
        } else if (letter == ',' || letter == '\0') {
            for (std::size_t i = 0; i < count; ++i)
                if (values[i] == value) return false;
            values[count++] = value++;
            sign = 0;
        }
    }
    return true;
}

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
    static_assert(::Orvan::HasEachValueOnce(#__VA_ARGS__), #Name " has a value twice");                      \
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
