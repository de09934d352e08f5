/*
 * Rounds doubles to whole numbers that saturate instead of overflowing, and converts numbers from
 * and to text. Parsing trims the text and accepts it only when all that remains is one number.
 * Writing takes scientific digits from std::to_chars and lays them out plainly or with an
 * exponent. That layout reads the exponent back through `ParseInt`, so writing relies on parsing.
 */
#include "base/Number.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>
#include <limits>

#include "base/Text.h"

namespace Orvan {
namespace {

// Without its fraction.
template <class Int> Int Saturate(double value) {
    constexpr auto Min = static_cast<double>(std::numeric_limits<Int>::min());
    if (std::isnan(value)) return 0;
    if (value < Min) return std::numeric_limits<Int>::min();
    // -Min is a power of two and exact as a double. The largest std::int64_t is not: it would
    // round up to 2^63, and a test against it with > would let 2^63 through to an undefined cast.
    if (value >= -Min) return std::numeric_limits<Int>::max();
    return static_cast<Int>(value);
}

// Gives an empty text when a second sign follows the plus.
std::string_view NumberPart(std::string_view text) {
    text = Trim(text);
    if (!text.starts_with('+')) return text;
    // std::from_chars takes a minus but no plus. Without the check that follows, "+-5" would read
    // as -5.
    text.remove_prefix(1);
    return text.starts_with('-') ? std::string_view{} : text;
}

template <class Int> std::optional<Int> ParseWhole(std::string_view text) {
    text = NumberPart(text);
    Int value = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    if (error != std::errc{} || end != text.data() + text.size()) return std::nullopt;
    return value;
}

template <class Real> std::optional<Real> ParseReal(std::string_view text) {
    text = NumberPart(text);
    if (text == "NaN") return std::numeric_limits<Real>::quiet_NaN();
    if (text == "Infinity") return std::numeric_limits<Real>::infinity();
    if (text == "-Infinity") return -std::numeric_limits<Real>::infinity();
    // std::from_chars also knows words such as "inf" and "nan"; only the three spellings above may
    // pass.
    if (text.find_first_not_of("0123456789+-.eE") != std::string_view::npos) return std::nullopt;

    Real value = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    if (end != text.data() + text.size() || error == std::errc::invalid_argument) return std::nullopt;
    if (error == std::errc::result_out_of_range) {
        // Too small reads as zero; only too large is refused.
        long double wide = 0;
        // The first error does not tell which way the value left the range. As a float, "1e-50"
        // reads as 0 and "1e50" is refused.
        auto again = std::from_chars(text.data(), text.data() + text.size(), wide);
        if (again.ec != std::errc{} || std::abs(wide) > 1) return std::nullopt;
        return Real{0};
    }
    return value;
}

// Lays out "d.ddde±xx": plain digits while the point stands within the digits kept, else with exponent.
std::string LayOut(std::string_view scientific, int plainDigits) {
    std::string result;
    if (scientific.starts_with('-')) {
        result = "-";
        scientific.remove_prefix(1);
    }
    std::size_t mark = scientific.find('e');
    int exponent = *ParseInt(scientific.substr(mark + 1));
    std::string digits(scientific.substr(0, mark));
    if (digits.size() > 1) digits.erase(1, 1);
    // A fixed precision leaves trailing zeros. Zero itself loses all its digits here and returns
    // as "0", without a minus sign.
    digits.erase(digits.find_last_not_of('0') + 1);
    if (digits.empty()) return "0";

    int count = static_cast<int>(digits.size());
    // The number of digits before the decimal point. With 7 plain digits, 1e6 has 7 and stays
    // "1000000", while 1e7 has 8 and becomes "1E+07". 0.0001 has -3 and stays plain.
    int point = exponent + 1;
    if (point > std::max(count, plainDigits) || point < -3) {
        result += digits[0];
        if (count > 1) result.append(".").append(digits, 1);
        std::string power = std::to_string(std::abs(exponent));
        return result + (exponent < 0 ? "E-" : "E+") + (power.size() < 2 ? "0" : "") + power;
    }
    if (point <= 0) return result + "0." + std::string(static_cast<std::size_t>(-point), '0') + digits;
    if (point >= count) return result + digits + std::string(static_cast<std::size_t>(point - count), '0');
    return result + digits.insert(static_cast<std::size_t>(point), ".");
}

// `precision` is the number of digits after the first, when given.
template <class Real, class... Precision>
std::string RealText(Real value, int plainDigits, Precision... precision) {
    if (std::isnan(value)) return "NaN";
    if (std::isinf(value)) return value > 0 ? "Infinity" : "-Infinity";
    std::array<char, 64> buffer;
    // Without a precision this gives the fewest digits that read back as the same value.
    char* end = std::to_chars(buffer.data(), buffer.data() + buffer.size(), value,
                              std::chars_format::scientific, precision...)
                    .ptr;
    return LayOut({buffer.data(), end}, plainDigits);
}

} // namespace

int TruncToInt(double value) {
    return Saturate<int>(value);
}

int FloorToInt(double value) {
    return Saturate<int>(std::floor(value));
}

int CeilToInt(double value) {
    return Saturate<int>(std::ceil(value));
}

int RoundEvenToInt(double value) {
    // In the default rounding mode 2.5 gives 2 and 3.5 gives 4.
    return Saturate<int>(std::nearbyint(value));
}

std::int64_t TruncToLong(double value) {
    return Saturate<std::int64_t>(value);
}

std::optional<int> ParseInt(std::string_view text) {
    return ParseWhole<int>(text);
}

std::optional<std::int64_t> ParseLong(std::string_view text) {
    return ParseWhole<std::int64_t>(text);
}

std::optional<float> ParseFloat(std::string_view text) {
    return ParseReal<float>(text);
}

std::optional<double> ParseDouble(std::string_view text) {
    return ParseReal<double>(text);
}

std::string ToText(float value) {
    return RealText(value, 7);
}

std::string ToText(double value) {
    return RealText(value, 15);
}

std::string ToText7(float value) {
    // Six digits after the first make seven: 16777216 gives "1.677722E+07", where `ToText` keeps
    // all eight digits.
    return RealText(value, 7, 6);
}

} // namespace Orvan
