/*
 * Checks formatting by numbered placeholders and the recognition of enum values.
 */
#include "base/Format.h"

#include <gtest/gtest.h>

namespace {

// The gap between 0 and 3 lets the test ask for an undefined value in between.
enum class Shade { Dark = 0, Light = 3 };

TEST(Format, FillsInNumbersAndNames) {
    EXPECT_EQ(base::Format("{1} is {0}, not {2}.", 0.1f, "it", Shade::Light), "it is 0.1, not Light.");
    EXPECT_EQ(base::Format("plain"), "plain");
}

TEST(EnumNames, KnowsWhichValuesThereAre) {
    EXPECT_TRUE(base::IsDefined(Shade::Dark));
    for (const int value : {-1, 1, 4, 64}) EXPECT_FALSE(base::IsDefined(static_cast<Shade>(value))) << value;
}

} // namespace
