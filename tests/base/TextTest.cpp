/*
 * Checks text conversion, formatting and cutting, mostly where input is malformed, empty or
 * overlapping.
 */
#include "base/Text.h"

#include <gtest/gtest.h>

#include "base/Error.h"

namespace Orvan {
namespace {

TEST(TextTest, ConvertsBetweenUtf8AndUtf16) {
    const std::string text = "a\u00e9\u4f60\U0001F600";
    EXPECT_EQ(ToUtf16(text), u"a\u00e9\u4f60\U0001F600");
    EXPECT_EQ(ToUtf8(ToUtf16(text)), text);
    // One unit each for the first three characters and a surrogate pair for the last.
    EXPECT_EQ(Utf16Length(text), 5u);
}

TEST(TextTest, ReplacesMalformedText) {
    // A lone continuation, an overlong slash, a surrogate half, a cut-off character.
    EXPECT_EQ(ToUtf16("\x80|\xC0\xAF|\xED\xA0\x80|\xE4\xBD"),
              u"\uFFFD|\uFFFD\uFFFD|\uFFFD\uFFFD\uFFFD|\uFFFD");
    const char16_t halves[] = {0xDE00, u'x', 0xD83D};
    // Each unpaired half gets its own replacement. The length is passed because the array has no
    // terminator.
    EXPECT_EQ(ToUtf8({halves, 3}), "\uFFFDx\uFFFD");
}

TEST(TextTest, FormatsRunTimePatterns) {
    // Doubled braces stand for single ones, so the outer pair around {2} survives.
    EXPECT_EQ(Format("{1}/{0} {{{2}}}", 3, "x", true), "x/3 {True}");
    EXPECT_EQ(Format("{0} {1}", 1.0f, 0.25), "1 0.25");
    for (const char* bad : {"{1}", "{0", "}", "{name}"})
        EXPECT_THROW(Format(bad, 1), FormatError) << bad;
}

TEST(TextTest, CutsAndJoins) {
    EXPECT_EQ(Split("a,,b,", ','), (std::vector<std::string>{"a", "", "b", ""}));
    EXPECT_EQ(Split("", ',').size(), 1u);
    EXPECT_EQ(Join(Split("a,b,c", ','), "; "), "a; b; c");
    // The search goes on behind each match, so the third a is left over.
    EXPECT_EQ(Replace("aaa", "aa", "b"), "ba");
    EXPECT_EQ(Replace("abc", "", "x"), "abc");
    EXPECT_EQ(Trim("\t a b \r\n"), "a b");
    // Letters outside ASCII keep their case.
    EXPECT_EQ(ToLower("aZ\u00c9"), "az\u00c9");
    const std::uint8_t bytes[] = {0x90, 0x01, 0xAF};
    EXPECT_EQ(Hex(bytes, "-"), "90-01-AF");
}

} // namespace
} // namespace Orvan
