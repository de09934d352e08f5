/*
 * Turns value trees into JSON or Lua text, and checks JSON files before they are parsed.
 * `SerializeValue` picks a writer by the kind of value; lists and maps call it again for their
 * items, and all of them append to one `builder`. They also share the nesting depth and the
 * current indentation, which each list or map puts back before it returns. The Lua variant reuses
 * this walk and replaces just strings, keys and the extra indentation.
 */
#include "base/Json.h"

#include <cmath>

#include <fmt/format.h>
#include <rapidjson/error/en.h>
#include <rapidjson/memorystream.h>
#include <rapidjson/reader.h>

#include "base/File.h"
#include "base/JsonParser.h"
#include "base/Number.h"
#include "base/Text.h"

namespace Orvan {
namespace {

// The letter that stands for a character behind a backslash, in JSON and in Lua; 0 when it has none.
char EscapeOf(char16_t character) {
    switch (character) {
    case '"':
    case '\\':
        return static_cast<char>(character);
    case '\b':
        return 'b';
    case '\f':
        return 'f';
    case '\n':
        return 'n';
    case '\r':
        return 'r';
    case '\t':
        return 't';
    default:
        return 0;
    }
}

} // namespace

void Json::FailAtDepth() {
    throw FormatError("JSON: nested deeper than " + std::to_string(Json::MaxDepth) + " levels");
}

// A null pointer means no text and gives none; an empty text with a real pointer still goes to the
// parser.
Value Json::Deserialize(std::string_view json) {
    return json.data() ? Parser(json).ParseValue() : Value();
}

std::string Json::Serialize(const Value& value) {
    Serializer serializer;
    serializer.SerializeValue(value);
    return serializer.ToString();
}

void Json::Serializer::SerializeValue(const Value& value) {
    if (value.IsNone()) {
        builder += mNotation.null;
    } else if (const auto* text = value.If<std::string>()) {
        SerializeString(*text);
    } else if (const auto* flag = value.If<bool>()) {
        builder += *flag ? "true" : "false";
    } else if (const ValueList* list = value.AsList()) {
        SerializeArray(*list);
    } else if (const TextMap* texts = value.AsTextMap()) {
        SerializeObject(*texts);
    } else if (const IntMap* ints = value.AsIntMap()) {
        SerializeObject(*ints);
    } else {
        SerializeOther(value);
    }
}

// Level 512 passes and level 513 throws, which bounds the recursion. Whoever calls this lowers
// `mDepth` again at its end.
void Json::Serializer::Enter() {
    if (++mDepth > MaxDepth) FailAtDepth();
}

void Json::Serializer::SerializeArray(const ValueList& list) {
    Enter();
    builder += mNotation.listOpen;
    for (std::size_t i = 0; i < list.size(); ++i) {
        if (i > 0) builder += ',';
        SerializeValue(list[i]);
    }
    builder += mNotation.listClose;
    --mDepth;
}

template <class Map> void Json::Serializer::SerializeObject(const Map& map) {
    Enter();
    appNewRow();
    builder += '{';
    // For an outermost map, keys stand at column 3. A map under the key "ab" gets 3 + 2 + 6 = 11,
    // so its brace opens at column 11, behind the key, and its own keys stand at 14.
    const int outside = rowSpaceLenght;
    const int inside = outside + 3;
    bool first = true;
    for (const auto& [key, value] : map) {
        if (!first) builder += ',';
        first = false;
        // Set afresh for each entry, because the previous one added the length of its key.
        rowSpaceLenght = inside;
        appNewRow();
        SerializeKey(key);
        rowSpaceLenght += getKeyLenght(value, ToText(key));
        SerializeValue(value);
    }
    rowSpaceLenght = outside;
    appNewRow();
    builder += '}';
    --mDepth;
}

// The number stays without quotes, which is how the parser tells an `IntMap` from a `TextMap`.
void Json::Serializer::SerializeKey(std::int32_t key) {
    builder += ToText(key);
    builder += ':';
}

void Json::Serializer::SerializeKey(const std::string& key) {
    SerializeString(key);
    builder += ':';
}

// Works on UTF-16 units, so the output is pure ASCII and a character beyond 16 bits becomes two
// escapes, one for each half of its pair.
void Json::Serializer::SerializeString(std::string_view text) {
    static constexpr char kDigits[] = "0123456789abcdef";
    builder += '"';
    for (const char16_t unit : ToUtf16(text)) {
        if (const char escape = EscapeOf(unit)) {
            (builder += '\\') += escape;
        } else if (unit >= 32 && unit <= 126) {
            builder += static_cast<char>(unit);
        } else {
            // Four digits from the highest down: for é, unit 0x00E9, the shifts 12, 8, 4 and 0
            // give 0, 0, e and 9.
            builder += "\\u";
            for (int shift = 12; shift >= 0; shift -= 4)
                builder += kDigits[(unit >> shift) & 15];
        }
    }
    builder += '"';
}

void Json::Serializer::SerializeOther(const Value& value) {
    // The text is made from the float itself; widened to double first, 0.1f would show digits that
    // it does not really have.
    if (const auto* real = value.If<float>()) {
        SerializeReal(*real, ToText(*real));
    } else if (const auto* wide = value.If<double>()) {
        SerializeReal(*wide, ToText(*wide));
    } else if (value.Is<std::int32_t>() || value.Is<std::int64_t>() || value.Is<std::uint8_t>()) {
        builder += value.ToText();
    } else if (value.Is<std::shared_ptr<Bytes>>()) {
        throw InvalidCast("bytes are not a list of values");
    } else {
        SerializeString(value.ToText());
    }
}

// Readers know a real by its point, and have no word for what is not finite.
void Json::Serializer::SerializeReal(double value, const std::string& text) {
    if (!std::isfinite(value)) {
        builder += mNotation.null;
        return;
    }
    // A text like "1E+20" is cut at the E and leaves as "1.0E+20"; one without an exponent is
    // appended whole by the first call.
    const std::size_t power = text.find('E');
    builder.append(text, 0, power);
    if (power == std::string::npos) return;
    if (text.find('.') == std::string::npos) builder += ".0";
    builder.append(text, power);
}

void Json::Serializer::appNewRow() {
    builder += '\n';
    builder.append(static_cast<std::size_t>(rowSpaceLenght), ' ');
}

// Counts UTF-16 units, not bytes, so that a key outside ASCII does not push its value too far
// right. For the key "ab" a map gets 8, a filled list 9, and an empty list or a plain value 0.
int Json::Serializer::getKeyLenght(const Value& value, std::string_view key) const {
    if (value.IsNone()) return 0;
    const int length = static_cast<int>(Utf16Length(key));
    if (value.AsTextMap() || value.AsIntMap()) return length + 6;
    const ValueList* list = value.AsList();
    return list && !list->empty() ? length + 7 : 0;
}

// Goes by bytes, unlike the JSON form: UTF-8 sequences pass unchanged, and control bytes become
// decimal escapes. Byte 1 before the digit 2 gives \0012, which Lua reads as two characters.
void Json2LuaSerializer::SerializeString(std::string_view text) {
    builder += '"';
    for (const char c : text) {
        const auto byte = static_cast<unsigned char>(c);
        if (const char escape = EscapeOf(byte)) {
            (builder += '\\') += escape;
        } else if (byte >= 32 && byte != 127) {
            builder += c;
        } else {
            builder += fmt::format("\\{:03}", byte); // three digits, so that a digit may follow
        }
    }
    builder += '"';
}

void Json2LuaSerializer::SerializeKey(std::int32_t key) {
    SerializeKey(ToText(key));
}

// The bracketed form takes any text as a key, even a reserved word of Lua or one with spaces.
void Json2LuaSerializer::SerializeKey(const std::string& key) {
    builder += '[';
    SerializeString(key);
    builder += "]=";
}

Value ReadJson(const std::string& file, const Bytes& content) {
    const std::string_view text = TextOfFile(content);
    rapidjson::MemoryStream stream(text.data(), text.size());
    rapidjson::BaseReaderHandler<> ignore;
    rapidjson::Reader reader;
    // This strict pass builds nothing; it refuses what the lenient parser would skip, such as text
    // behind the first value. The iterative mode does not recurse, so deep nesting gets through to
    // the depth limit of `Deserialize` and does not exhaust the stack here.
    if (const rapidjson::ParseResult result = reader.Parse<rapidjson::kParseIterativeFlag>(stream, ignore);
        !result) {
        throw Error(fmt::format("{} is no JSON: {} (line {})", file,
                                rapidjson::GetParseError_En(result.Code()), LineOf(text, result.Offset())));
    }
    return Json::Deserialize(text);
}

} // namespace Orvan
