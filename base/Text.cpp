/*
 * Converts between UTF-8 and UTF-16 and offers small helpers for formatting, cutting and searching
 * text. Both directions go through whole code points: NextCharacter decodes UTF-8, CharacterAt
 * decodes UTF-16, and malformed input becomes a replacement character instead of an error. The
 * other helpers work on bytes, and those that return a view point into the caller's text, which
 * must outlive it.
 */
#include "base/Text.h"

#include <algorithm>
#include <functional>

#include <fmt/args.h>
#include <fmt/format.h>
#include <fmt/ranges.h>

#include "base/Error.h"

namespace Orvan {
namespace {

constexpr char32_t Replacement = 0xFFFD;

// Reads one character at `at` and moves past it, or past the longest run that could have begun one.
char32_t NextCharacter(std::string_view text, std::size_t& at) {
    auto first = static_cast<unsigned char>(text[at++]);
    if (first < 0x80) return first;
    // A continuation byte cannot begin a character, 0xC0 and 0xC1 would only begin overlong forms,
    // and above 0xF4 lies nothing valid.
    if (first < 0xC2 || first > 0xF4) return Replacement;

    int following = first < 0xE0 ? 1 : first < 0xF0 ? 2 : 3;
    // The second byte's limits shut out overlong forms, surrogates and what lies above U+10FFFF.
    unsigned char low = first == 0xE0 ? 0xA0 : first == 0xF0 ? 0x90 : 0x80;
    unsigned char high = first == 0xED ? 0x9F : first == 0xF4 ? 0x8F : 0xBF;
    // Keeps the payload bits of the first byte: five, four or three of them for one, two or three
    // following bytes.
    char32_t character = first & (0x3Fu >> following);
    for (; following > 0; --following, ++at) {
        if (at == text.size()) return Replacement;
        auto next = static_cast<unsigned char>(text[at]);
        // The offending byte is not consumed, so it is read as the start of the next character: E2
        // 82 41 gives one replacement and then "A".
        if (next < low || next > high) return Replacement;
        character = character << 6 | (next & 0x3Fu);
        // The narrower limits hold for the second byte only.
        low = 0x80;
        high = 0xBF;
    }
    return character;
}

// Writes the lead byte, then six bits per following byte: U+20AC becomes E2 82 AC.
void AppendUtf8(std::string& text, char32_t c) {
    auto add = [&](char32_t byte) { text += static_cast<char>(byte); };
    if (c < 0x80) return add(c);
    if (c < 0x800) {
        add(0xC0 | c >> 6);
    } else {
        if (c < 0x10000) {
            add(0xE0 | c >> 12);
        } else {
            add(0xF0 | c >> 18);
            add(0x80 | (c >> 12 & 0x3F));
        }
        add(0x80 | (c >> 6 & 0x3F));
    }
    add(0x80 | (c & 0x3F));
}

bool IsHighSurrogate(char32_t c) {
    return c >= 0xD800 && c < 0xDC00;
}

bool IsLowSurrogate(char32_t c) {
    return c >= 0xDC00 && c < 0xE000;
}

} // namespace

std::u16string ToUtf16(std::string_view text) {
    std::u16string units;
    // Enough in every case: no UTF-8 byte yields more than one unit, and four bytes yield two.
    units.reserve(text.size());
    for (std::size_t at = 0; at < text.size();) {
        char32_t c = NextCharacter(text, at);
        if (c >= 0x10000) {
            // 0xD7C0 is 0xD800 less 0x10000 >> 10, which takes off the offset in one step: U+1F600
            // becomes D83D DE00.
            units += static_cast<char16_t>(0xD7C0 + (c >> 10));
            c = 0xDC00 | (c & 0x3FF);
        }
        units += static_cast<char16_t>(c);
    }
    return units;
}

// Leaves `place` on the last unit it read, so the caller's own step moves on to the next
// character. A surrogate without its partner gives the replacement.
char32_t CharacterAt(std::u16string_view units, std::size_t& place) {
    const char32_t c = units[place];
    if (IsHighSurrogate(c) && place + 1 < units.size() && IsLowSurrogate(units[place + 1]))
        return 0x10000 + ((c & 0x3FF) << 10) + (units[++place] & 0x3FFu);
    return IsHighSurrogate(c) || IsLowSurrogate(c) ? Replacement : c;
}

std::string ToUtf8(std::u16string_view units) {
    std::string text;
    text.reserve(units.size());
    for (std::size_t at = 0; at < units.size(); ++at)
        AppendUtf8(text, CharacterAt(units, at));
    return text;
}

// Counts what ToUtf16 would produce, malformed input included, without building it.
std::size_t Utf16Length(std::string_view text) {
    std::size_t length = 0;
    for (std::size_t at = 0; at < text.size();)
        length += NextCharacter(text, at) >= 0x10000 ? 2 : 1;
    return length;
}

std::string FormatTexts(std::string_view pattern, std::span<const std::string> texts) {
    // Holds references instead of copies, which is enough as the texts outlive the call.
    fmt::dynamic_format_arg_store<fmt::format_context> store;
    for (const std::string& text : texts)
        store.push_back(std::cref(text));
    try {
        return fmt::vformat(pattern, store);
    } catch (const fmt::format_error& error) {
        // The pattern is added to the message so that the faulty text can be found.
        throw FormatError(std::string(error.what()) + ": " + std::string(pattern));
    }
}

std::string_view Trim(std::string_view text) {
    constexpr std::string_view White = " \t\n\v\f\r";
    std::size_t begin = text.find_first_not_of(White);
    if (begin == std::string_view::npos) return {};
    return text.substr(begin, text.find_last_not_of(White) + 1 - begin);
}

// Gives one part more than there are separators: "a,,b" gives "a", "" and "b", and an empty text
// gives one empty part.
std::vector<std::string> Split(std::string_view text, char separator) {
    std::vector<std::string> parts;
    for (;;) {
        std::size_t end = text.find(separator);
        parts.emplace_back(text.substr(0, end));
        if (end == std::string_view::npos) return parts;
        text.remove_prefix(end + 1);
    }
}

std::string Join(std::span<const std::string> parts, std::string_view separator) {
    return fmt::format("{}", fmt::join(parts, separator));
}

std::string Replace(std::string_view text, std::string_view from, std::string_view to) {
    std::string result;
    // An empty `from` would be found at the start again and again without end, so the text is then
    // returned unchanged.
    if (!from.empty()) {
        for (std::size_t at; (at = text.find(from)) != std::string_view::npos;) {
            result.append(text.substr(0, at)).append(to);
            // The search goes on behind the match and never looks into inserted text: "aaa" with
            // "aa" to "b" gives "ba".
            text.remove_prefix(at + from.size());
        }
    }
    return result.append(text);
}

// Changes ASCII letters only; the bytes of longer UTF-8 characters are all above 0x7F and stay as
// they are.
std::string ToLower(std::string_view text) {
    std::string result(text);
    for (char& c : result) {
        if (c >= 'A' && c <= 'Z') c = static_cast<char>(c + ('a' - 'A'));
    }
    return result;
}

bool IsWebAddress(std::string_view text) {
    const std::string begin = ToLower(text.substr(0, 8));
    return begin.starts_with("http://") || begin == "https://";
}

// Lines count from 1, and a line break at `place` itself still belongs to the line it ends. A
// place past the end gives the last line.
std::ptrdiff_t LineOf(std::string_view text, std::size_t place) {
    const std::string_view before = text.substr(0, place);
    return 1 + std::count(before.begin(), before.end(), '\n');
}

std::string_view FileNameOf(std::string_view path) {
    return path.substr(path.rfind('/') + 1); // all of it without a slash
}

// Cuts at the last dot only: "a/b.tar.gz" gives "b.tar", and a name without a dot stays whole.
std::string_view StemOf(std::string_view path) {
    const std::string_view name = FileNameOf(path);
    return name.substr(0, name.rfind('.'));
}

// Two capital digits for each byte, with the separator only between them: 10 and 255 with ":" give
// "0A:FF".
std::string Hex(std::span<const std::uint8_t> bytes, std::string_view separator) {
    return fmt::format("{:02X}", fmt::join(bytes, separator));
}

} // namespace Orvan
