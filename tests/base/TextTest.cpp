/*
 * Checks text helpers that count UTF-8 strings in UTF-16 units, replace what cannot be decoded and
 * trim Unicode white space.
 */
#include "base/Text.h"

#include <gtest/gtest.h>

TEST(Text, CountsAndCutsUtf16Units) {
    EXPECT_EQ(base::Units("Ace 🏐"), 6u);
    EXPECT_EQ(base::FirstUnits("Ace 🏐", 6), "Ace 🏐");
    // The ball is a surrogate pair, units 5 and 6, so a cut at 5 drops it whole.
    EXPECT_EQ(base::FirstUnits("Ace 🏐", 5), "Ace ");
    EXPECT_EQ(base::FirstUnits("ééé", 2), "éé");
}

TEST(Text, BytesThatAreNoTextBecomeReplacements) {
    EXPECT_EQ(base::ToUtf8(base::ToUtf16("a\xFF"
                                         "b")),
              "a\uFFFDb");
    EXPECT_EQ(base::ToUtf8(std::u16string{u'a', 0xD83C}), "a\uFFFD");
}

TEST(Text, TrimsTheWhiteSpaceOfEveryScript) {
    EXPECT_EQ(base::Trim(" \t\u3000Harbor Six\u00A0\n"), "Harbor Six");
    EXPECT_EQ(base::Trim("\u3000 "), "");
    EXPECT_EQ(base::Trim(""), "");
}
