/*
 * Reads lenient JSON in one pass, with `mAt` as the cursor that all methods move towards `mEnd`.
 * `NextToken` names what comes next, and `ParseByToken` hands it to the method for that kind;
 * objects and arrays come back here for their items, with `Nested` counting the levels. Plain
 * numbers and strings without escapes take short ways that avoid copies and general conversions.
 * The `Take` methods let a caller that knows the type read numbers directly; when they refuse, the
 * cursor is back where it was and the general way is still open.
 */
#include "base/JsonParser.h"

#include <array>
#include <bit>
#include <cmath>

#include "base/Number.h"
#include "base/Text.h"

namespace Orvan {
namespace {

// `Plain` has to stay 0, since the table below starts zeroed and sets just the other kinds.
enum CharKind : std::uint8_t { Plain, Space, Mark };

constexpr std::array<CharKind, 256> kKinds = [] {
    std::array<CharKind, 256> kinds{};
    for (unsigned char c : {'\t', '\n', '\v', '\f', '\r', ' '})
        kinds[c] = Space;
    for (unsigned char c : {'{', '}', '[', ']', ',', ':', '"'})
        kinds[c] = Mark;
    return kinds;
}();

// Where `char` is signed, bytes from 128 up would be negative indices without the cast.
CharKind KindOf(char c) {
    return kKinds[static_cast<unsigned char>(c)];
}

// Spaces outside ASCII, in UTF-8.
constexpr std::string_view kWideSpaces[] = {
    "\u0085", "\u00A0", "\u1680", "\u2000", "\u2001", "\u2002", "\u2003", "\u2004", "\u2005", "\u2006",
    "\u2007", "\u2008", "\u2009", "\u200A", "\u2028", "\u2029", "\u202F", "\u205F", "\u3000"};

// Gives the length in bytes, 2 or 3 for the spaces listed, and 0 when the text starts with none of
// them.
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

} // namespace

Value Json::Parser::ParseByToken(TOKEN token) {
    switch (token) {
    case TOKEN::CURLY_OPEN:
        return Nested(&Parser::ParseObject);
    case TOKEN::SQUARED_OPEN:
        return Nested(&Parser::ParseArray);
    case TOKEN::STRING: {
        std::string buffer;
        return ParseString(buffer);
    }
    case TOKEN::NUMBER:
        return ParseNumber();
    case TOKEN::TRUE:
        return true;
    case TOKEN::FALSE:
        return false;
    case TOKEN::CURLY_CLOSE:
    case TOKEN::SQUARED_CLOSE:
    case TOKEN::COLON:
        Break();
        return {};
    // A null and an unknown word both end up as none here.
    default:
        return {};
    }
}

// Lists and maps share one count: a list in a map in a list is level 3. The check comes before the
// parse, so level 513 is refused before it uses more stack.
Value Json::Parser::Nested(Value (Parser::*parse)()) {
    if (++mDepth > MaxDepth) FailAtDepth();
    Value value = (this->*parse)();
    --mDepth;
    return value;
}

// On true, the key is filled and the cursor is behind its colon. False means either the closing
// brace, with `kind` left from the last key, or a broken text, with `kind` set to none. `expected`
// is a guess at the next key: when it matches, the string need not be scanned.
bool Json::Parser::NextKey(Key& key, std::string_view expected) {
    // Stops with one byte left, because `NextToken` throws at the very end but returns `NONE` for
    // trailing blanks.
    while (mEnd - mAt > 1 && (*mAt == ',' || KindOf(*mAt) == Space)) // `NextToken` knows how texts end
        ++mAt;
    const bool isExpected = !expected.empty() && TextHere(expected);
    const bool isText = isExpected || (mEnd - mAt > 1 && *mAt == '"');
    TOKEN token = isText ? TOKEN::STRING : NextToken();
    while (token == TOKEN::COMMA)
        token = NextToken();
    if (token == TOKEN::CURLY_CLOSE) return false;
    const Key::Kind kind = token == TOKEN::NUMBER ? Key::Number : Key::Text;
    if (token == TOKEN::NUMBER) {
        key.number = ParseKey();
    } else if (isExpected) {
        // The 2 is for the quotes: "id" takes 4 bytes.
        mAt += expected.size() + 2;
        key.text = expected;
    } else if (token != TOKEN::NONE) {
        key.text = ParseString(key.buffer);
    }
    const bool isAtColon = mAt != mEnd && *mAt == ':'; // mostly; spares looking for a token
    if (token == TOKEN::NONE || (!isAtColon && NextToken() != TOKEN::COLON)) {
        key.kind = Key::None;
        Break();
        return false;
    }
    // `NextToken` leaves a colon unread, so both ways arrive with the cursor on it.
    ++mAt;
    // The first key decides for the whole object: {1:2,"a":3} fails at its second key.
    if (key.kind != Key::None && key.kind != kind) FailAtKey();
    key.kind = kind;
    return true;
}

Value Json::Parser::ParseObject() {
    EnterObject();
    Value::Ints ints;
    Value::Texts texts;
    Key key;
    while (NextKey(key)) {
        if (key.kind == Key::Number) {
            if (!ints) ints = std::make_shared<IntMap>();
            ints->Set(key.number, ParseValue());
        } else {
            if (!texts) texts = std::make_shared<TextMap>();
            std::string name(key.text);
            texts->Set(name, ParseValue());
        }
    }
    // Holds for an empty object and for one that broke off; in the latter case the entries read so
    // far are dropped.
    if (key.kind == Key::None) return {};
    if (ints) return ints;
    return texts;
}

Value Json::Parser::ParseArray() {
    ++mAt;
    Value::List list;
    while (true) {
        const TOKEN token = NextToken();
        // Commas are merely skipped, so [1,,2] has two items and one before the bracket adds none.
        if (token == TOKEN::COMMA) continue;
        if (token == TOKEN::SQUARED_CLOSE) return list;
        if (token == TOKEN::NONE || token == TOKEN::COLON) {
            Break();
            return {};
        }
        Value value = ParseByToken(token);
        // Made after the first item is read: in [[1]] the inner list gets `mSpare` and the outer
        // one a new list. The exchange empties `mSpare`, so that no two lists share it.
        if (!list) list = mSpare ? std::exchange(mSpare, {}) : std::make_shared<ValueList>();
        list->push_back(std::move(value));
    }
}

namespace {

// Goes on, eight characters at a time, to the quote or backslash that comes next, or near the end.
const char* SkipPlain(const char* at, const char* end) {
    constexpr std::uint64_t kOnes = 0x0101010101010101;
    for (; end - at >= 8; at += 8) {
        std::uint64_t word;
        std::memcpy(&word, at, 8);
        // The XOR turns each wanted byte into 0. Subtracting 1 from that byte gives 0xFF, whose
        // top bit survives the masks; `& ~quote` drops bytes that had the top bit before. A borrow
        // can mark bytes above a real match by mistake, hence only the lowest mark counts. With a
        // quote in byte 3 that is bit 31, and 31 / 8 = 3.
        const std::uint64_t quote = word ^ kOnes * '"', slash = word ^ kOnes * '\\';
        // The lowest bit that is set belongs to the first byte that is 0.
        const std::uint64_t found = (((quote - kOnes) & ~quote) | ((slash - kOnes) & ~slash)) & (kOnes << 7);
        if (found) return at + std::countr_zero(found) / 8;
    }
    return at;
}

} // namespace

// Without escapes the result points into the text and `buffer` stays untouched; from the first
// escape on, the pieces are joined in `buffer`. The result is therefore good only while both live.
// A string that lacks its closing quote ends with the text, without a failure.
std::string_view Json::Parser::ParseString(std::string& buffer) {
    if (mAt == mEnd) FailAtEnd();
    ++mAt; // the opening quote
    const char* run = mAt;
    const auto next = [&] {
        mAt = SkipPlain(mAt, mEnd);
        // `SkipPlain` may stop up to seven bytes before the end, and this loop covers the rest.
        while (mAt != mEnd && *mAt != '"' && *mAt != '\\')
            ++mAt;
        return std::string_view(run, mAt);
    };
    const std::string_view plain = next();
    if (mAt == mEnd) return plain;
    if (*mAt++ == '"') return plain;
    buffer = plain;
    while (mAt != mEnd) {
        ParseEscape(buffer);
        run = mAt;
        buffer += next();
        // Steps over the quote or the backslash; after a backslash the next round starts at the
        // letter of the escape.
        if (mAt == mEnd || *mAt++ == '"') break;
    }
    return buffer;
}

// Needs a byte under the cursor, which the loop in `ParseString` has checked.
void Json::Parser::ParseEscape(std::string& text) {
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
        // Converted once the run is complete, as half a pair has no UTF-8 form: d83d and de00
        // together are U+1F600.
        text += ToUtf8(units);
        break;
    }
    default: // an unknown escape is dropped, with all bytes of its character
        while (mAt != mEnd && (static_cast<unsigned char>(*mAt) & 0xC0) == 0x80)
            ++mAt;
    }
}

char16_t Json::Parser::ParseUnit() {
    // Checked once for all four digits, so the loop may read freely. 0041 goes through 0, 0, 4 and
    // 4 * 16 + 1 = 65, an A.
    if (mEnd - mAt < 4) FailAtEnd();
    int unit = 0;
    for (int i = 0; i < 4; ++i)
        unit = unit * 16 + HexDigit(*mAt++);
    return static_cast<char16_t>(unit);
}

// The short way for common numbers. Anything else, such as an exponent, too many digits or a
// number that touches the end of the text, returns an empty result and leaves the cursor in place
// for the general way.
Json::Parser::PlainNumber Json::Parser::TakePlainNumber() {
    // Up to 15 digits and powers of ten up to 15 are exact, so one division rounds right.
    constexpr std::ptrdiff_t kExactDigits = 15;
    static constexpr double kPowers[] = {1,   1e1, 1e2,  1e3,  1e4,  1e5,  1e6,  1e7,
                                         1e8, 1e9, 1e10, 1e11, 1e12, 1e13, 1e14, 1e15};
    const bool negative = mAt != mEnd && *mAt == '-';
    const char* const digits = negative ? mAt + 1 : mAt;
    // Room for 15 characters of digits and point plus the one that ends them; reaching `end` means
    // that the number is too long or may go on.
    const char* const end = mEnd - digits > kExactDigits ? digits + kExactDigits + 1 : mEnd;
    const char* at = digits;
    std::int64_t number = 0;
    const auto readDigits = [&] {
        for (; at != end && *at >= '0' && *at <= '9'; ++at)
            number = number * 10 + (*at - '0');
    };
    readDigits();
    if (at == digits || at == end) return {};
    const char* const point = *at == '.' ? at++ : nullptr;
    if (point) readDigits();
    // A plain character here, as the e in 1.5e3, belongs to the number, so what was read is just a
    // part of it.
    if (at == end || KindOf(*at) == Plain) return {};
    mAt = at;
    if (!point) return {.kind = PlainNumber::Whole, .whole = negative ? -number : number};
    // For 12.5 the digits make 125 and one of them is behind the point: 125 / 10.
    const double real = static_cast<double>(number) / kPowers[at - point - 1];
    return {.kind = PlainNumber::Real, .real = negative ? -real : real};
}

// Ints refuse a point, even in 3.0, and values beyond their range; floats take whole numbers too.
// On refusal `number` is unchanged and the skipped blanks are given back.
template <class T> bool Json::Parser::TakeNumber(T& number) {
    const char* const begin = mAt;
    EatWhitespace();
    constexpr bool kReal = std::is_same_v<T, float>;
    const PlainNumber plain = TakePlainNumber();
    if (plain.kind == PlainNumber::Whole && (kReal || std::in_range<int>(plain.whole))) {
        number = static_cast<T>(plain.whole);
    } else if (plain.kind == PlainNumber::Real && kReal) {
        number = static_cast<T>(plain.real);
    } else {
        mAt = begin;
        return false;
    }
    return true;
}

// All or nothing: `numbers` is assigned once the closing bracket is met. Empty lists, lists of
// more than 16 and blanks behind a number are refused: [1, 2] passes, [1 ,2] does not.
template <class T> bool Json::Parser::TakeNumbers(std::vector<T>& numbers) {
    const char* const begin = mAt;
    EatWhitespace();
    T items[16]; // tables hold short lists
    std::size_t count = 0;
    char mark = '[';
    while (mAt != mEnd && *mAt == mark && count < std::size(items)) {
        ++mAt;
        if (!TakeNumber(items[count])) break;
        ++count;
        mark = ',';
        if (mAt != mEnd && *mAt == ']') {
            ++mAt;
            numbers.assign(items, items + count);
            return true;
        }
    }
    mAt = begin;
    return false;
}

bool Json::Parser::Take(int& number) {
    return TakeNumber(number);
}

bool Json::Parser::Take(float& number) {
    return TakeNumber(number);
}

bool Json::Parser::Take(std::vector<int>& numbers) {
    return TakeNumbers(numbers);
}

bool Json::Parser::Take(std::vector<float>& numbers) {
    return TakeNumbers(numbers);
}

// What the short way refuses is read as a word, where a point decides between double and int64. A
// word that does not convert counts as 0.
Value Json::Parser::ParseNumber() {
    const PlainNumber plain = TakePlainNumber();
    if (plain.kind == PlainNumber::Whole) return plain.whole;
    if (plain.kind == PlainNumber::Real) return plain.real;

    const std::string_view word = NextWord();
    if (word.find('.') != std::string_view::npos) return ParseDouble(word).value_or(0);
    return ParseLong(word).value_or(0);
}

std::int32_t Json::Parser::ParseKey() {
    const Value number = ParseNumber();
    const auto* whole = number.If<std::int64_t>();
    // Keys with a point are rounded, by default with halves to even, so 2.5 becomes 2.
    const double value = whole ? static_cast<double>(*whole) : std::nearbyint(number.Get<double>());
    // Written as a negation so that NaN, which fails every comparison, is refused as well.
    if (!(value >= INT32_MIN && value <= INT32_MAX)) {
        throw OverflowError("JSON: the key " + number.ToText() + " does not fit 32 bits");
    }
    return static_cast<std::int32_t>(value);
}

std::string_view Json::Parser::NextWord() {
    const char* const word = mAt;
    while (mAt != mEnd && KindOf(*mAt) == Plain && !SpaceHere())
        ++mAt;
    return {word, mAt};
}

// Closing brackets, commas and words are consumed here. Opening brackets, colons, quotes and
// numbers stay under the cursor, because the methods that read them start on that character.
Json::Parser::TOKEN Json::Parser::NextToken() {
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
    // The difference matters in lists: null is an item, while an unknown word breaks the list off.
    return word == "null" ? TOKEN::NULL_ : TOKEN::NONE;
}

void Json::Parser::EatWhitespace() {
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

// Compares bytes, so a key written with escapes does not match and is parsed in full. For "id" the
// closing quote is at index 3, and the size test ahead of the others keeps both index reads inside
// the text.
bool Json::Parser::TextHere(std::string_view text) const {
    const std::string_view rest(mAt, mEnd);
    const std::size_t last = text.size() + 1;
    return rest.size() > last && rest[0] == '"' && rest[last] == '"' && rest.substr(1).starts_with(text);
}

// Must not be called at the end of the text. ASCII bytes answer at once, which keeps the list of
// wide spaces out of the common case.
std::size_t Json::Parser::SpaceHere() const {
    return static_cast<unsigned char>(*mAt) < 0x80 ? 0 : WideSpaceLength({mAt, mEnd});
}

// Reports the length of the whole text, not the cursor.
void Json::Parser::FailAtEnd() const {
    throw IndexRange("JSON: the text ends too early, after " + std::to_string(mEnd - mBegin) + " bytes");
}

// The position is just behind the colon of the key that differs: byte 9 in {1:2,"a":3}.
void Json::Parser::FailAtKey() const {
    throw NullReference("JSON: number and text keys in one object, at byte " + std::to_string(mAt - mBegin));
}

} // namespace Orvan
