/*
 * Plays the career and limits the share of points that are lost after an accepted tap or beside an
 * athlete.
 */
#include "tests/match/CareerPoints.h"

#include <iostream>

#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace match {
namespace {

#ifdef __SANITIZE_ADDRESS__
constexpr std::int32_t Seeds = 1;
#else
constexpr std::int32_t Seeds = 6;
#endif

TEST(CareerPoints, WhoAnswersInTimeIsNotLetDown) {
    const CareerPoints career = PlayCareers(Seeds);
    std::cout << career.Points << " points: " << career.LostAfterTap << " lost after an accepted tap, "
              << career.DroppedBeside << " dropped beside an athlete\n";
    const std::string where = testing::PrintToString(career.Notes);
    // Too few points would make the shares meaningless. At 6 seeds at least 1140 are needed, which
    // allow 4 lost taps and 5 drops.
    EXPECT_GE(career.Points, 190 * Seeds);
    EXPECT_LE(career.LostAfterTap, 0.004 * career.Points) << where;
    EXPECT_LE(career.DroppedBeside, 0.005 * career.Points) << where;
}

} // namespace
} // namespace match
