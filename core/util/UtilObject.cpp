/*
 * Converts dynamic values to plain ones by testing which type they hold, one after the other, and
 * parses text where no direct case fits.
 */
#include "core/util/UtilObject.h"

#include <cmath>

#include "base/Number.h"
#include "base/Text.h"

namespace Orvan {
namespace {

int Round(float real) {
    // The range is tested as double, since a float cannot hold INT32_MAX exactly. Not-a-number
    // fails the test and throws as well.
    const double whole = std::nearbyint(static_cast<double>(real));
    if (whole >= INT32_MIN && whole <= INT32_MAX) return static_cast<int>(whole);
    throw OverflowError(ToText(real) + " does not fit 32 bits");
}

} // namespace

int UtilObject::ToInt(const Value& value) {
    if (const auto* whole = value.If<std::int64_t>()) return static_cast<int>(*whole);
    if (const auto* whole = value.If<std::int32_t>()) return *whole;
    if (const auto* whole = value.If<std::uint8_t>()) return *whole;
    if (const auto* real = value.If<float>()) return Round(*real);
    if (value.IsNone()) return 0;
    // Other kinds, such as a double, go through their text: "2.5" is refused by `ParseInt`, read
    // by `ParseFloat` and rounded to 2.
    const std::string text = value.ToText();
    if (const auto whole = ParseInt(text)) return *whole;
    const auto real = ParseFloat(text);
    return real ? Round(*real) : 0;
}

float UtilObject::ToFloat(const Value& value) {
    if (value.IsNone()) return 0;
    if (const auto* flag = value.If<bool>()) return *flag ? 1.0f : 0.0f;
    const auto* text = value.If<std::string>();
    if (!text) return FromValue<float>(value);
    if (const auto real = ParseFloat(*text)) return *real;
    throw FormatError('"' + *text + "\" is no number");
}

bool UtilObject::ToBool(const Value& value) {
    if (const auto* flag = value.If<bool>()) return *flag;
    const auto* text = value.If<std::string>();
    // Numbers end here too, so even 1 is false.
    if (!text) return false;
    const std::string word = ToLower(Trim(*text));
    if (word != "true" && word != "false") throw FormatError('"' + *text + "\" is neither true nor false");
    return word == "true";
}

} // namespace Orvan
