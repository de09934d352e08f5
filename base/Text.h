#pragma once

#include <array>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "base/Number.h"

namespace Orvan {

using Bytes = std::vector<std::uint8_t>;

// The same bytes, read as text.
inline std::string_view AsText(std::span<const std::uint8_t> bytes) {
    return {reinterpret_cast<const char*>(bytes.data()), bytes.size()};
}

// Stands before the text in many files.
inline constexpr std::string_view ByteOrderMark = "\xEF\xBB\xBF";

// Text is UTF-8. What is malformed becomes U+FFFD, in both directions.
std::u16string ToUtf16(std::string_view text);
std::string ToUtf8(std::u16string_view units);
std::size_t Utf16Length(std::string_view text);
// The character that begins at a place, which moves on to the character's last unit. Half a pair gives
// U+FFFD.
char32_t CharacterAt(std::u16string_view units, std::size_t& place);

// For patterns known only at run time: puts texts in place of {0}, {1}...; {{ and }} are braces.
// Throws FormatError for a bad pattern or a missing argument.
std::string FormatTexts(std::string_view pattern, std::span<const std::string> texts);

// The same with any values that have a ToText.
template <class... Args> std::string Format(std::string_view pattern, const Args&... args) {
    std::array<std::string, sizeof...(Args)> texts{ToText(args)...};
    return FormatTexts(pattern, texts);
}

// White space of ASCII at both ends.
std::string_view Trim(std::string_view text);
// Always one part more than there are separators.
std::vector<std::string> Split(std::string_view text, char separator);
std::string Join(std::span<const std::string> parts, std::string_view separator);
// Every occurrence, from the left; an empty `from` changes nothing.
std::string Replace(std::string_view text, std::string_view from, std::string_view to);

inline bool Contains(std::string_view text, std::string_view part) {
    return text.find(part) != std::string_view::npos;
}

std::string ToLower(std::string_view text); // letters of ASCII only

// Whether it begins with http:// or https://, in small or capital letters.
bool IsWebAddress(std::string_view text);

// The line of a text that a place is in, from 1.
std::ptrdiff_t LineOf(std::string_view text, std::size_t place);

// The last part of a path, with and without its extension.
std::string_view FileNameOf(std::string_view path);
std::string_view StemOf(std::string_view path);

// Two upper-case digits a byte.
std::string Hex(std::span<const std::uint8_t> bytes, std::string_view separator = "");

} // namespace Orvan
