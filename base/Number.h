#pragma once

#include <concepts>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace Orvan {

// Real to whole number: what is too large stops at the type's limit, not-a-number gives 0.
int TruncToInt(double value);
int FloorToInt(double value);
int CeilToInt(double value);
// A half goes to the even neighbour.
int RoundEvenToInt(double value);
std::int64_t TruncToLong(double value);

// The whole text must be a number; white space around it is allowed. Nothing when it is not, or when it
// does not fit the type.
std::optional<int> ParseInt(std::string_view text);
std::optional<std::int64_t> ParseLong(std::string_view text);
std::optional<float> ParseFloat(std::string_view text);
std::optional<double> ParseDouble(std::string_view text);

// The shortest text that reads back as the same number: "1", "0.5", "1E+16", "NaN", "-Infinity".
std::string ToText(float value);
std::string ToText(double value);
// Seven significant digits at most.
std::string ToText7(float value);

inline std::string ToText(std::string_view value) {
    return std::string(value);
}

// "True" and "False" for bool.
template <std::integral T> std::string ToText(T value) {
    if constexpr (std::same_as<T, bool>) {
        return value ? "True" : "False";
    } else {
        return std::to_string(value);
    }
}

} // namespace Orvan
