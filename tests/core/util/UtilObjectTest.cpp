/*
 * Pins how loosely typed values become int, float and bool: which are rounded, which fall back to
 * zero and which throw.
 */
#include "core/util/UtilObject.h"

#include <gtest/gtest.h>

namespace Orvan {
namespace {

enum class eLevel { High = 3 };

TEST(UtilObjectTest, ConvertsToInt) {
    // A 64-bit integer keeps its low 32 bits, so 2^32 + 1 gives 1. Halves go to the even
    // neighbour, 2.5 to 2 and 3.5 to 4, while unreadable text and true give 0.
    const std::pair<Value, int> cases[] = {
        {Value(), 0}, {std::int64_t{1} << 32 | 1, 1}, {2.5f, 2},        {3.5f, 4},  {2.5, 2},
        {3.5, 4},     {16777217.0, 16777217},         {"7", 7},         {"2.5", 2}, {"abc", 0},
        {true, 0},    {std::uint8_t{200}, 200},       {eLevel::High, 3}};
    for (const auto& [value, expected] : cases)
        EXPECT_EQ(UtilObject::ToInt(value), expected) << value.ToText();
    EXPECT_EQ(UtilObject::ToInt(3.5f), 4); // not cut on the way in
    for (const Value& tooLarge : {Value(3e9f), Value(-3e9), Value("3000000000.5")})
        EXPECT_THROW(UtilObject::ToInt(tooLarge), OverflowError);
}

TEST(UtilObjectTest, ConvertsToFloatAndBool) {
    EXPECT_EQ(UtilObject::ToFloat({}), 0);
    EXPECT_EQ(UtilObject::ToFloat(std::int64_t{3}), 3);
    // Here true counts as 1, and text that is no number throws, where ToInt answers 0 to both.
    EXPECT_EQ(UtilObject::ToFloat(true), 1);
    EXPECT_EQ(UtilObject::ToFloat("-1.5"), -1.5f);
    EXPECT_THROW(UtilObject::ToFloat("x"), FormatError);
    EXPECT_THROW(UtilObject::ToFloat(Vec2()), InvalidCast);

    EXPECT_TRUE(UtilObject::ToBool(" TRUE "));
    EXPECT_FALSE(UtilObject::ToBool("false"));
    EXPECT_FALSE(UtilObject::ToBool(std::int64_t{1}));
    EXPECT_THROW(UtilObject::ToBool("1"), FormatError);
}

} // namespace
} // namespace Orvan
