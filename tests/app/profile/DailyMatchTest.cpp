/*
 * Checks the daily match, whose twist, seed and rival are computed from the date alone, so the
 * same day gives the same match. Record keeps the last seven days in order along with the best
 * margin and a count of matches. Apply puts a twist on a rival, which must still validate
 * afterwards.
 */
#include "app/profile/matches/DailyMatch.h"

#include <gtest/gtest.h>

#include "app/profile/ProfileData.h"
#include "gameplay/core/OpponentProfile.h"

namespace {

using app::DailyMatch;
using Modifier = app::DailyMatch::Modifier;

TEST(DailyMatch, FollowsFromTheDay) {
    struct Case {
        const char* Day;
        Modifier Twist;
        std::int64_t Seed;
        const char* Rival;
    };
    // Fixed results for fixed days: any change to the way they are derived shows up here. The last
    // row is a leap day.
    const Case cases[] = {{"2025-01-01", Modifier::LongRallies, 1434686146, "river_hawks"},
                          {"2026-12-20", Modifier::IronDefense, 314037194, "foxes"},
                          {"2024-02-29", Modifier::IronDefense, 608049284, "floor_defense"}};
    for (const Case& c : cases) {
        EXPECT_EQ(DailyMatch::ModifierFor(c.Day), c.Twist);
        EXPECT_EQ(DailyMatch::SeedFor(c.Day), c.Seed);
        EXPECT_EQ(DailyMatch::RivalFor(c.Day), c.Rival);
    }
}

TEST(DailyMatch, KeepsAWeekInOrder) {
    app::ProfileData profile;
    DailyMatch::Record(profile, "2025-01-05", -2);
    EXPECT_EQ(profile.DailyMatchBest, -2) << "the first match is the best so far";
    // With the fifth already recorded, these six days arrive out of order and fill the week of
    // seven.
    for (const char* day : {"2025-01-03", "2025-01-01", "2025-01-02", "2025-01-04", "2025-01-06", "2025-01-07"})
        DailyMatch::Record(profile, day, 3);
    // A second match on the same day replaces the entry, even with a lower margin, while the best
    // stays at 3.
    DailyMatch::Record(profile, "2025-01-07", 1);
    ASSERT_EQ(profile.DailyHistory.size(), 7u);
    EXPECT_EQ(profile.DailyHistory.back().Margin, 1);
    EXPECT_EQ(profile.DailyMatchBest, 3);
    DailyMatch::Record(profile, "2025-01-08", 0);
    ASSERT_EQ(profile.DailyHistory.size(), 7u);
    // The eighth day pushes out the oldest, the first of January.
    EXPECT_EQ(profile.DailyHistory.front().Day, "2025-01-02");
    // Replays count here: 1 + 6 + 1 + 1 = 9 matches on eight days.
    EXPECT_EQ(profile.DailyMatchesPlayed, 9);
    EXPECT_TRUE(DailyMatch::PlayedToday(profile, "2025-01-08"));
}

TEST(DailyMatch, TwistsStayWithinWhatAProfileAllows) {
    for (int twist = 0; twist < 7; ++twist) {
        gameplay::OpponentProfile rival;
        // Each twist gets a fresh rival with these values. Only twist 1 may change the block
        // multiplier, from 1.1 to 1.2.
        rival.BlockMultiplier = 1.1f;
        rival.AttackMultiplier = 0.75f;
        rival.DigReflexReach = 1.4f;
        DailyMatch::Apply(rival, static_cast<Modifier>(twist));
        EXPECT_NO_THROW(rival.Validate()) << twist;
        EXPECT_EQ(rival.BlockMultiplier, twist == 1 ? 1.2f : 1.1f);
        EXPECT_FALSE(DailyMatch::Line(static_cast<Modifier>(twist)).empty());
    }
    // A value outside the seven twists falls back to the long rallies.
    EXPECT_EQ(DailyMatch::Badge(static_cast<Modifier>(9)), "mod-long-rally");
    EXPECT_EQ(DailyMatch::Name(static_cast<Modifier>(9)), DailyMatch::Name(Modifier::LongRallies));
}

} // namespace
