/*
 * Drives the JSON reader and the two writers with small texts and compares the results exactly.
 * Reading goes through Show, which turns a value tree into one line that keeps the kinds apart, so
 * a table row can tell an integer from a real. The later tests go from values to JSON or to Lua
 * tables, and one reads its own output back.
 */
#include "base/Json.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <limits>

#include "base/Number.h"

namespace Orvan {
namespace {

// A value with its kinds on one line: longs bare, reals with "r", texts quoted, int maps with "#".
std::string Show(const Value& value) {
    std::string text;
    // Relies on the caller having put the opening brace into text: back() needs a character, and a
    // brace there means that no separator is due yet.
    const auto entries = [&](const auto& map) {
        for (const auto& [key, item] : map)
            text += (text.back() == '{' ? "" : " ") + ToText(key) + "=" + Show(item);
        return text + "}";
    };
    if (value.IsNone()) return "none";
    if (const ValueList* list = value.AsList()) {
        for (const Value& item : *list)
            text += (text.empty() ? "" : " ") + Show(item);
        return "[" + text + "]";
    }
    if (const IntMap* map = value.AsIntMap()) return text = "#{", entries(*map);
    if (const TextMap* map = value.AsTextMap()) return text = "{", entries(*map);
    if (value.Is<std::string>()) return "'" + value.ToText() + "'";
    if (value.Is<double>()) return value.ToText() + "r";
    // A 32-bit int falls through to "?", so a row that expects 12 also proves that the reader made
    // a 64-bit integer.
    return value.Is<std::int64_t>() || value.Is<bool>() ? value.ToText() : "?";
}

TEST(JsonTest, Reads) {
    // A repeated key keeps its first place but takes the last value. Real keys round to even, so
    // 1.5 and 2.5 both become 2. A number with an exponent but no point, or one beyond 64 bits,
    // reads as 0, and unknown escapes such as \q vanish.
    const std::pair<const char*, const char*> cases[] = {
        {"{}", "none"},
        {"[]", "none"},
        {"  ", "none"},
        {"[[]]", "[none]"},
        {"[1,,2]", "[1 2]"},
        {R"({"a":1,"b":2,"a":3})", "{a=3 b=2}"},
        {R"({5:"x",-3:"y"})", "#{5='x' -3='y'}"},
        {"{1.5:0}", "#{2=0}"},
        {"{2.5:0}", "#{2=0}"},
        {R"({"1001":[true,false,null]})", "{1001=[True False none]}"},
        {"12", "12"},
        {"12.0", "12r"},
        {"-0.25", "-0.25r"},
        {"1.0E+16", "1E+16r"},
        {"1e3", "0"},
        {"99999999999999999999", "0"},
        {R"("\u00e9\ud83d\ude00\/\q\é!\n")", "'\u00e9\U0001F600/!\n'"},
        {R"("never closed)", "'never closed'"},
        {R"({"a":oops,"b":1})", "{a=none b=1}"},
        {"[1, ", "none"},
        {"[[1 oops],2]", "[none]"}, // goes on where the inner list stopped
        {R"([{"a" 1}])", "[none 1 none]"},
        {"[1:2]", "none"},
        {"\uFEFF[1]", "none"},
        {"\u3000[1\u00A0, 2]", "[1 2]"},
        {"7 and more", "7"},
    };
    for (const auto& [text, expected] : cases)
        EXPECT_EQ(Show(Json::Deserialize(text)), expected) << text;
    EXPECT_TRUE(Json::Deserialize({}).IsNone());
}

TEST(JsonTest, RejectsBrokenText) {
    // Text that stops short throws here, while "[1, " with its trailing space gives none in the
    // table above.
    for (const char* text : {"", "[1,", "{\"a\"", "{\"a\":", "{\"a\":1", R"("\u00e)"})
        EXPECT_THROW(Json::Deserialize(text), IndexRange) << text;
    EXPECT_THROW(Json::Deserialize(R"("\u00eg")"), FormatError);
    EXPECT_THROW(Json::Deserialize(R"({1:"x","2":"y"})"), NullReference);
    EXPECT_THROW(Json::Deserialize(R"({"2":"y",1:"x"})"), NullReference);
    EXPECT_THROW(Json::Deserialize("{2147483648:0}"), OverflowError);
    // Rounds to even as 2147483648, one more than an int key can hold.
    EXPECT_THROW(Json::Deserialize("{2147483647.5:0}"), OverflowError);
    // Nesting this deep has to end in an exception before it uses up the call stack.
    EXPECT_THROW(Json::Deserialize(std::string(100000, '[')), FormatError);
}

TEST(JsonTest, Writes) {
    // 1.0E+300 keeps its .0 because the reader needs the point to see a real: 1e3 came back as 0
    // above. 3.0 loses its point and would come back as an integer.
    const std::pair<Value, const char*> cases[] = {
        {Value(), "null"},
        {true, "true"},
        {"\u00e9\t\"\\\x7f\U0001F600", R"("\u00e9\t\"\\\u007f\ud83d\ude00")"},
        {0.5f, "0.5"},
        {0.1f, "0.1"},
        {3.0, "3"},
        {1e300, "1.0E+300"},
        {1.25e-9, "1.25E-09"},
        {std::numeric_limits<double>::infinity(), "null"},
        {std::uint8_t{200}, "200"},
        {Value::NewList({1, std::int64_t{2}, Value(), "x"}), R"([1,2,null,"x"])"},
        {Vec2{}, R"("vec2")"},
    };
    for (const auto& [value, expected] : cases)
        EXPECT_EQ(Json::Serialize(value), expected);
    EXPECT_THROW(Json::Serialize(std::make_shared<Bytes>(3)), InvalidCast);

    const Value::List endless = std::make_shared<ValueList>();
    endless->push_back(endless);
    EXPECT_THROW(Json::Serialize(endless), FormatError);
    // The list owns itself through the shared pointer, so it would leak unless emptied here.
    endless->clear();
}

TEST(JsonTest, LaysObjectsOutOverLines) {
    const Value value = Json::Deserialize(R"({"Id":{"X":1,"L":[{5:"x"}]},"e":2})");
    const std::string text = Json::Serialize(value);
    // A nested brace stands three columns beyond the text before it: 3 spaces and the 5 characters
    // of "Id": make 8, so 11 spaces precede it.
    EXPECT_EQ(text, "\n{"
                    "\n   \"Id\":"
                    "\n           {"
                    "\n              \"X\":1,"
                    "\n              \"L\":["
                    "\n                      {"
                    "\n                         5:\"x\""
                    "\n                      }]"
                    "\n           },"
                    "\n   \"e\":2"
                    "\n}");
    EXPECT_EQ(Show(Json::Deserialize(text)), Show(value));
}

TEST(JsonTest, WritesLuaTables) {
    Json2LuaSerializer lua;
    lua.SerializeValue(Json::Deserialize(R"({"Id":{5:"a\u00e9\u00012\"\n"},"n":[1,null,true]})"));
    // Control character 1 is written with three digits, so that Lua doesn't take the 2 after it
    // for part of the number. The integer key 5 becomes a text key here.
    EXPECT_EQ(lua.ToString(), "\n{"
                              "\n   [\"Id\"]="
                              "\n   {"
                              "\n      [\"5\"]=\"a\u00e9\\0012\\\"\\n\""
                              "\n   },"
                              "\n   [\"n\"]={1,nil,true}"
                              "\n}");
}

} // namespace
} // namespace Orvan
