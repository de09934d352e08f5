/*
 * Scans compact table text by hand, with one `index` that the caller passes from field to field.
 * The field readers ignore the name they are given, so a row must call them in the order in which
 * its fields stand in the text. Numbers go through `BareValue`, lists through `BracketedList`, and
 * both move `index` past the separator that follows.
 */
#include "data/ConfigSerialize.h"

#include "base/Json.h"
#include "base/Text.h"
#include "core/util/UtilObject.h"

namespace Orvan::Config {
namespace {

// Readers step over a separator without checking that one is there, so `index` may lie beyond the
// end; this test then stops the next scan.
bool IsInside(std::string_view json, int index) {
    return index >= 0 && index < static_cast<int>(json.size());
}

// A field's bare value: from the colon to the next comma or closing brace.
std::string_view BareValue(std::string_view json, int& index) {
    int begin = -1;
    while (IsInside(json, index)) {
        const char c = json[static_cast<std::size_t>(index++)];
        if (c == ',' || c == '}') {
            if (begin < 0) return {};
            // `index` is already past the separator, hence the -1: in `"time":2,` the value begins
            // at 7, `index` is 9 and the length is 1.
            return json.substr(static_cast<std::size_t>(begin), static_cast<std::size_t>(index - 1 - begin));
        }
        if (c == ':') begin = index;
    }
    return begin < 0 ? std::string_view() : json.substr(static_cast<std::size_t>(begin));
}

template <class T> T Number(std::string_view text, std::optional<T> number) {
    if (number) return *number;
    throw FormatError('"' + std::string(text) + "\" is no number");
}

// The first list with its brackets; steps past the separator after it.
std::string_view BracketedList(std::string_view json, int& index) {
    int begin = -1;
    int depth = 0;
    while (IsInside(json, index)) {
        const char c = json[static_cast<std::size_t>(index++)];
        // Only the outermost bracket sets the start, so `[[1,2],[3]]` comes back in one piece.
        if (c == '[' && depth++ == 0) begin = index - 1;
        if (c == ']' && depth > 0 && --depth == 0) {
            // `index` is one past the closing bracket, which therefore counts: `"a":[1,2],` gives
            // 9 - 4 = 5 characters, and `index` ends at 10.
            const auto length = static_cast<std::size_t>(index - begin);
            ++index;
            return json.substr(static_cast<std::size_t>(begin), length);
        }
    }
    return {};
}

template <class T, class Convert> std::vector<T> NumberList(std::string_view list, Convert convert) {
    std::vector<T> numbers;
    // Covers both no list at all and a bare `[]`; for an empty text the subtraction below would
    // wrap around.
    if (list.size() <= 2) return numbers;
    for (const std::string& part : Split(list.substr(1, list.size() - 2), ','))
        numbers.push_back(convert(part));
    return numbers;
}

} // namespace

// Takes the text up to the colon and steps past it: from 1 in `{12:` it reads 12 and leaves
// `index` at 4.
int OrvanConfigSerialize::GetInt(std::string_view json, int& index) {
    const int begin = index;
    while (IsInside(json, index) && json[static_cast<std::size_t>(index)] != ':')
        ++index;
    const auto length = static_cast<std::size_t>(index - begin);
    ++index;
    return UtilObject::ToInt(Value(json.substr(static_cast<std::size_t>(begin), length)));
}

std::string OrvanConfigSerialize::GetString(std::string_view json, int& index, std::string_view) {
    std::string text;
    // While this is false, the quotes around the name are passed over. At the colon two increments
    // skip it and the opening quote, so the next quote ends the value: `"name":"a",` gives a and
    // leaves `index` at 11.
    bool inValue = false;
    while (IsInside(json, index)) {
        const char c = json[static_cast<std::size_t>(index)];
        if (c == '"' && inValue) {
            index += 2; // and the separator
            break;
        }
        if (c == ':') {
            inValue = true;
            ++index; // the opening quote
        } else if (inValue) {
            text += c;
        }
        ++index;
    }
    return text;
}

int OrvanConfigSerialize::GetInt(std::string_view json, int& index, std::string_view) {
    const std::string_view text = BareValue(json, index);
    return Number(text, ParseInt(text));
}

float OrvanConfigSerialize::GetFloat(std::string_view json, int& index, std::string_view) {
    const std::string_view text = BareValue(json, index);
    return Number(text, ParseFloat(text));
}

std::vector<int> OrvanConfigSerialize::GetIntList(std::string_view json, int& index, std::string_view) {
    return NumberList<int>(BracketedList(json, index),
                           [](const Value& part) { return UtilObject::ToInt(part); });
}

std::vector<float> OrvanConfigSerialize::GetFloatList(std::string_view json, int& index, std::string_view) {
    return NumberList<float>(BracketedList(json, index),
                             [](const Value& part) { return UtilObject::ToFloat(part); });
}

ValueList OrvanConfigSerialize::GetObjectList(std::string_view json, int& index, std::string_view) {
    const std::string_view text = BracketedList(json, index);
    // A missing list becomes an empty value without going to the parser.
    const Value value = text.empty() ? Value() : Json::Deserialize(text);
    const ValueList* list = value.AsList();
    // Returned as a copy, since `list` points into the local `value`.
    return list ? *list : ValueList();
}

} // namespace Orvan::Config
