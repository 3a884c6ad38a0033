/*
 * Plays a season with each tuning, prints both side by side, and checks that the matches end
 * properly and look like volleyball.
 */
#include "tests/match/Season.h"

#include <iostream>
#include <numeric>

#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace match {
namespace {

#ifdef __SANITIZE_ADDRESS__
constexpr std::int32_t Matches = 8;
#else
constexpr std::int32_t Matches = 100;
#endif

void ExpectVolleyball(const Season& season) {
    EXPECT_THAT(season.Failures, testing::IsEmpty());
    EXPECT_EQ(season.Matches, Matches);
    EXPECT_EQ(season.ReadinessTimeouts, 0);
    EXPECT_EQ(season.OpenPrompts, 0);
    // Any watchdog other than that for an overlong rally fails here.
    EXPECT_EQ(season.Watchdogs, season.LongLets);
    EXPECT_LE(season.LongLets, 3) << "phone play has long rallies, but they end";
    // Every rally must have ended in a point with exactly one reason.
    EXPECT_EQ(std::accumulate(season.Points.begin(), season.Points.end(), 0), season.Rallies);
    // A short run leaves too much to chance for the expectations below, so it stops at those that
    // hold for any number of matches.
    if (Matches < 100) return;

    EXPECT_GT(season.WonByTheStronger, season.Unequal / 2);
    EXPECT_GT(season.Aces, 0);
    EXPECT_GT(season.ServeErrors, 0);
    for (const std::int32_t sets : season.Sets) EXPECT_GT(sets, 0);
}

/// The table that it prints stands in docs/volleyball.md.
TEST(Season, ClubsPlayVolleyball) {
    const Season plain = PlaySeason(Matches, Play::Plain);
    const Season phone = PlaySeason(Matches, Play::Phone);
    Print(std::cout, plain, phone);
    {
        // Both tunings share the same checks, and the trace tells which one failed.
        SCOPED_TRACE("plain");
        ExpectVolleyball(plain);
    }
    {
        SCOPED_TRACE("phone");
        ExpectVolleyball(phone);
    }
}

} // namespace
} // namespace match
