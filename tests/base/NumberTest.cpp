/*
 * Checks conversions between numbers and text, and from reals to integers, at the edges of their
 * ranges. Conversions from reals saturate, whereas parsing gives an empty result for text it can't
 * take as a whole.
 */
#include "base/Number.h"

#include <cmath>
#include <limits>

#include <gtest/gtest.h>

namespace Orvan {
namespace {

TEST(NumberTest, WholeNumbersSaturate) {
    EXPECT_EQ(TruncToInt(-2.9), -2);
    EXPECT_EQ(FloorToInt(-2.1), -3);
    EXPECT_EQ(CeilToInt(2.1), 3);
    EXPECT_EQ(RoundEvenToInt(2.5), 2);
    EXPECT_EQ(RoundEvenToInt(3.5), 4);
    // A plain C++ cast of NaN or of a real out of range is undefined, so these results have to be
    // chosen explicitly.
    EXPECT_EQ(TruncToInt(std::nan("")), 0);
    EXPECT_EQ(TruncToInt(1e10), std::numeric_limits<int>::max());
    EXPECT_EQ(TruncToInt(-1e10), std::numeric_limits<int>::min());
    EXPECT_EQ(TruncToLong(9.3e18), std::numeric_limits<std::int64_t>::max());
}

TEST(NumberTest, ParsesWholeTextsOnly) {
    EXPECT_EQ(ParseInt(" +12\n"), 12);
    EXPECT_EQ(ParseLong("-9223372036854775808"), std::numeric_limits<std::int64_t>::min());
    for (const char* bad : {"", " ", "+-1", "--1", "1.0", "1 2", "2147483648", "0x10"}) {
        EXPECT_FALSE(ParseInt(bad)) << bad;
    }
    EXPECT_EQ(ParseFloat("1.5e2"), 150.0f);
    EXPECT_EQ(ParseDouble(" .5 "), 0.5);
    // Too small for a float gives 0, but too large, as 1e60 below, is refused.
    EXPECT_EQ(ParseFloat("1e-60"), 0.0f);
    EXPECT_EQ(ParseDouble("-Infinity"), -std::numeric_limits<double>::infinity());
    for (const char* bad : {"", "1,5", "1e", "inf", "nan", "1e60", "1f", "."}) {
        EXPECT_FALSE(ParseFloat(bad)) << bad;
    }
}

TEST(NumberTest, WritesTheShortestText) {
    struct Case {
        double value;
        const char* text;
    };

    // Minus zero loses its sign, and small values change to an exponent between 0.0001 and
    // 0.00001.
    for (const auto& [value, text] :
         {Case{0, "0"}, Case{-0.0, "0"}, Case{1, "1"}, Case{-60, "-60"}, Case{0.5, "0.5"}, Case{0.1, "0.1"},
          Case{123.456, "123.456"}, Case{0.0001, "0.0001"}, Case{0.00001, "1E-05"},
          Case{1e14, "100000000000000"}, Case{1e16, "1E+16"}, Case{-1.5e300, "-1.5E+300"},
          Case{1.0 / 3, "0.3333333333333333"}}) {
        EXPECT_EQ(ToText(value), text);
    }
    EXPECT_EQ(ToText(0.1f), "0.1");
    EXPECT_EQ(ToText(16777216.0f), "16777216");
    EXPECT_EQ(ToText(1e7f), "1E+07");
    // Seven digits at most: 1.6777216 rounds to 1.677722, where ToText above keeps all eight.
    EXPECT_EQ(ToText7(16777216.0f), "1.677722E+07");
    EXPECT_EQ(ToText7(-12345.0f), "-12345");
    EXPECT_EQ(ToText(true), "True");
    EXPECT_EQ(ToText(std::int64_t{-5}), "-5");
}

} // namespace
} // namespace Orvan
