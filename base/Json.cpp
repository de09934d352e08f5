#include "base/Json.h"

#include <array>
#include <charconv>
#include <cmath>

#include "base/Number.h"
#include "base/Text.h"

namespace Orvan {
namespace {

enum CharKind : std::uint8_t { Plain, Space, Mark };

constexpr std::array<CharKind, 256> kKinds = [] {
    std::array<CharKind, 256> kinds{};
    for (unsigned char c : {'\t', '\n', '\v', '\f', '\r', ' '})
        kinds[c] = Space;
    for (unsigned char c : {'{', '}', '[', ']', ',', ':', '"'})
        kinds[c] = Mark;
    return kinds;
}();

CharKind KindOf(char c) {
    return kKinds[static_cast<unsigned char>(c)];
}

// Spaces outside ASCII, in UTF-8.
constexpr std::string_view kWideSpaces[] = {
    "\u0085", "\u00A0", "\u1680", "\u2000", "\u2001", "\u2002", "\u2003", "\u2004", "\u2005", "\u2006",
    "\u2007", "\u2008", "\u2009", "\u200A", "\u2028", "\u2029", "\u202F", "\u205F", "\u3000"};

std::size_t WideSpaceLength(std::string_view text) {
    for (std::string_view space : kWideSpaces) {
        if (text.starts_with(space)) return space.size();
    }
    return 0;
}

int HexDigit(char c) {
    if (c >= '0' && c <= '9') return c - '0';
    if (c >= 'a' && c <= 'f') return c - 'a' + 10;
    if (c >= 'A' && c <= 'F') return c - 'A' + 10;
    throw FormatError("JSON: \\u is not followed by four hexadecimal digits");
}

[[noreturn]] void FailAtDepth() {
    throw FormatError("JSON: nested deeper than " + std::to_string(Json::MaxDepth) + " levels");
}

} // namespace

class Json::Parser {
public:
    explicit Parser(std::string_view text)
        : mBegin(text.data()),
          mAt(text.data()),
          mEnd(text.data() + text.size()) {}

    Value ParseValue() { return ParseByToken(NextToken()); }

private:
    enum class TOKEN {
        NONE,
        CURLY_OPEN,
        CURLY_CLOSE,
        SQUARED_OPEN,
        SQUARED_CLOSE,
        COLON,
        COMMA,
        STRING,
        NUMBER,
        TRUE,
        FALSE,
        NULL_
    };

    Value ParseByToken(TOKEN token) {
        switch (token) {
        case TOKEN::CURLY_OPEN:
            return Nested(&Parser::ParseObject);
        case TOKEN::SQUARED_OPEN:
            return Nested(&Parser::ParseArray);
        case TOKEN::STRING:
            return ParseString();
        case TOKEN::NUMBER:
            return ParseNumber();
        case TOKEN::TRUE:
            return true;
        case TOKEN::FALSE:
            return false;
        default:
            return {};
        }
    }

    Value Nested(Value (Parser::*parse)()) {
        if (++mDepth > MaxDepth) FailAtDepth();
        Value value = (this->*parse)();
        --mDepth;
        return value;
    }

    Value ParseObject() {
        ++mAt;
        Value::Ints ints;
        Value::Texts texts;
        while (true) {
            const TOKEN token = NextToken();
            if (token == TOKEN::COMMA) continue;
            if (token == TOKEN::NONE) return {};
            if (token == TOKEN::CURLY_CLOSE) {
                if (ints) return ints;
                return texts;
            }
            if (token == TOKEN::NUMBER) {
                if (!ints && !texts) ints = std::make_shared<IntMap>();
                const std::int32_t key = ParseKey();
                if (NextToken() != TOKEN::COLON) return {};
                ++mAt;
                Value value = ParseValue();
                if (!ints) FailAtKey();
                ints->Set(key, std::move(value));
            } else {
                if (!ints && !texts) texts = std::make_shared<TextMap>();
                std::string key = ParseString();
                if (NextToken() != TOKEN::COLON) return {};
                ++mAt;
                Value value = ParseValue();
                if (!texts) FailAtKey();
                texts->Set(std::move(key), std::move(value));
            }
        }
    }

    Value ParseArray() {
        ++mAt;
        Value::List list;
        while (true) {
            const TOKEN token = NextToken();
            if (token == TOKEN::COMMA) continue;
            if (token == TOKEN::SQUARED_CLOSE) return list;
            if (token == TOKEN::NONE || token == TOKEN::COLON) return {};
            Value value = ParseByToken(token);
            if (!list) list = std::make_shared<ValueList>();
            list->push_back(std::move(value));
        }
    }

    std::string ParseString() {
        if (mAt == mEnd) FailAtEnd();
        ++mAt; // the opening quote
        std::string text;
        while (true) {
            const char* const run = mAt;
            while (mAt != mEnd && *mAt != '"' && *mAt != '\\')
                ++mAt;
            text.append(run, mAt);
            if (mAt == mEnd) return text;
            if (*mAt++ == '"') return text;
            if (mAt == mEnd) return text;
            ParseEscape(text);
        }
    }

    void ParseEscape(std::string& text) {
        switch (const char c = *mAt++) {
        case '"':
        case '\\':
        case '/':
            text += c;
            break;
        case 'b':
            text += '\b';
            break;
        case 'f':
            text += '\f';
            break;
        case 'n':
            text += '\n';
            break;
        case 'r':
            text += '\r';
            break;
        case 't':
            text += '\t';
            break;
        case 'u': {
            // Halves of a pair come as two escapes in a row.
            std::u16string units(1, ParseUnit());
            while (mEnd - mAt >= 2 && mAt[0] == '\\' && mAt[1] == 'u') {
                mAt += 2;
                units += ParseUnit();
            }
            text += ToUtf8(units);
            break;
        }
        default: // an unknown escape is dropped, with all bytes of its character
            while (mAt != mEnd && (static_cast<unsigned char>(*mAt) & 0xC0) == 0x80)
                ++mAt;
        }
    }

    char16_t ParseUnit() {
        if (mEnd - mAt < 4) FailAtEnd();
        int unit = 0;
        for (int i = 0; i < 4; ++i)
            unit = unit * 16 + HexDigit(*mAt++);
        return static_cast<char16_t>(unit);
    }

    Value ParseNumber() {
        const std::string_view word = NextWord();
        if (word.find('.') != std::string_view::npos) return ParseDouble(word).value_or(0);
        return ParseLong(word).value_or(0);
    }

    std::int32_t ParseKey() {
        const Value number = ParseNumber();
        const auto* whole = number.If<std::int64_t>();
        const double value = whole ? static_cast<double>(*whole) : std::nearbyint(number.Get<double>());
        if (!(value >= INT32_MIN && value <= INT32_MAX)) {
            throw OverflowError("JSON: the key " + number.ToText() + " does not fit 32 bits");
        }
        return static_cast<std::int32_t>(value);
    }

    std::string_view NextWord() {
        const char* const word = mAt;
        while (mAt != mEnd && KindOf(*mAt) == Plain && !SpaceHere())
            ++mAt;
        return {word, mAt};
    }

    TOKEN NextToken() {
        if (mAt == mEnd) FailAtEnd(); // blanks before the end end the text quietly
        EatWhitespace();
        if (mAt == mEnd) return TOKEN::NONE;
        switch (*mAt) {
        case '{':
            return TOKEN::CURLY_OPEN;
        case '}':
            ++mAt;
            return TOKEN::CURLY_CLOSE;
        case '[':
            return TOKEN::SQUARED_OPEN;
        case ']':
            ++mAt;
            return TOKEN::SQUARED_CLOSE;
        case ',':
            ++mAt;
            return TOKEN::COMMA;
        case ':':
            return TOKEN::COLON;
        case '"':
            return TOKEN::STRING;
        default:
            break;
        }
        if (*mAt == '-' || (*mAt >= '0' && *mAt <= '9')) return TOKEN::NUMBER;
        const std::string_view word = NextWord();
        if (word == "false") return TOKEN::FALSE;
        if (word == "true") return TOKEN::TRUE;
        return word == "null" ? TOKEN::NULL_ : TOKEN::NONE;
    }

    void EatWhitespace() {
        while (mAt != mEnd) {
            if (KindOf(*mAt) == Space) {
                ++mAt;
            } else if (const std::size_t length = SpaceHere()) {
                mAt += length;
            } else {
                return;
            }
        }
    }

    // Length of the space outside ASCII that stands here, or 0.
    std::size_t SpaceHere() const {
        return static_cast<unsigned char>(*mAt) < 0x80 ? 0 : WideSpaceLength({mAt, mEnd});
    }

    [[noreturn]] void FailAtEnd() const {
        throw IndexRange("JSON: the text ends too early, after " + std::to_string(mEnd - mBegin) + " bytes");
    }

    [[noreturn]] void FailAtKey() const {
        throw NullReference("JSON: number and text keys in one object, at byte " +
                            std::to_string(mAt - mBegin));
    }

    const char* const mBegin;
    const char* mAt;
    const char* const mEnd;
    int mDepth = 0;
};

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
    const int outside = rowSpaceLenght;
    const int inside = outside + 3;
    bool first = true;
    for (const auto& [key, value] : map) {
        if (!first) builder += ',';
        first = false;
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

void Json::Serializer::SerializeKey(std::int32_t key) {
    builder += ToText(key);
    builder += ':';
}

void Json::Serializer::SerializeKey(const std::string& key) {
    SerializeString(key);
    builder += ':';
}

void Json::Serializer::SerializeString(std::string_view text) {
    static constexpr char kDigits[] = "0123456789abcdef";
    builder += '"';
    for (const char16_t unit : ToUtf16(text)) {
        switch (unit) {
        case '"':
            builder += "\\\"";
            break;
        case '\\':
            builder += "\\\\";
            break;
        case '\b':
            builder += "\\b";
            break;
        case '\f':
            builder += "\\f";
            break;
        case '\n':
            builder += "\\n";
            break;
        case '\r':
            builder += "\\r";
            break;
        case '\t':
            builder += "\\t";
            break;
        default:
            if (unit >= 32 && unit <= 126) {
                builder += static_cast<char>(unit);
            } else {
                builder += "\\u";
                for (int shift = 12; shift >= 0; shift -= 4)
                    builder += kDigits[(unit >> shift) & 15];
            }
        }
    }
    builder += '"';
}

void Json::Serializer::SerializeOther(const Value& value) {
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

int Json::Serializer::getKeyLenght(const Value& value, std::string_view key) const {
    if (value.IsNone()) return 0;
    const int length = static_cast<int>(Utf16Length(key));
    if (value.AsTextMap() || value.AsIntMap()) return length + 6;
    const ValueList* list = value.AsList();
    return list && !list->empty() ? length + 7 : 0;
}

void Json2LuaSerializer::SerializeString(std::string_view text) {
    builder += '"';
    for (const char c : text) {
        switch (c) {
        case '"':
            builder += "\\\"";
            break;
        case '\\':
            builder += "\\\\";
            break;
        case '\n':
            builder += "\\n";
            break;
        case '\r':
            builder += "\\r";
            break;
        case '\t':
            builder += "\\t";
            break;
        default:
            if (static_cast<unsigned char>(c) < 32 || c == 127) {
                // Three digits, so that a digit may follow.
                builder += '\\';
                for (const int unit : {100, 10, 1})
                    builder += static_cast<char>('0' + c / unit % 10);
            } else {
                builder += c;
            }
        }
    }
    builder += '"';
}

void Json2LuaSerializer::SerializeKey(std::int32_t key) {
    SerializeKey(ToText(key));
}

void Json2LuaSerializer::SerializeKey(const std::string& key) {
    builder += '[';
    SerializeString(key);
    builder += "]=";
}

} // namespace Orvan
