/*
 * Checks the rules that the profile data keeps by itself, without playing a match: new IDs,
 * training levels, lifetime totals, reward days and version messages. Where a call must fail, the
 * expected text shows which check caught it.
 */
#include "app/profile/ProfileData.h"
#include "tests/ErrorOf.h"

#include <gtest/gtest.h>

namespace {

using app::LifetimeStatsData;
using app::MatchResultData;
using app::ProfileData;
using app::TrainingTrack;

TEST(ProfileData, BeginsAsANewClub) {
    const ProfileData profile, other;
    // Each new profile makes its own ID of 32 lowercase hex digits.
    EXPECT_NE(profile.ProfileId, other.ProfileId);
    EXPECT_EQ(profile.ProfileId.size(), 32u);
    EXPECT_EQ(profile.ProfileId.find_first_not_of("0123456789abcdef"), std::string::npos);
    int fields = 0;
    ProfileData::ForEachField([&](const char*, auto) { ++fields; });
    // The callback runs once per field, so this number has to change whenever a field is added or
    // removed.
    EXPECT_EQ(fields, 112);
}

TEST(ProfileData, TrainingTracksHoldLevelsUpToThree) {
    app::TrainingLevels training;
    training.Set(TrainingTrack::Precision, 3);
    EXPECT_EQ(training.Level(TrainingTrack::Precision), 3);
    // Both arguments are wrong, and the level is the one reported, so it is checked first. With a
    // valid level the track is reported.
    EXPECT_EQ(ErrorOf<std::exception>([&] { training.Set(static_cast<TrainingTrack>(3), 4); }), "level");
    EXPECT_EQ(ErrorOf<std::exception>([&] { training.Set(static_cast<TrainingTrack>(3), 2); }), "track");
}

TEST(ProfileData, LifetimeCountsWhatAResultHas) {
    MatchResultData result;
    // An equal score counts as a loss, because a win needs more points than the rival.
    result.UserScore = 7;
    result.OpponentScore = 7;
    result.ReceptionAttempts = 5;
    result.SpikeKills = 4;
    result.Aces = 2;
    result.LongestRallySeconds = 8.0f;
    LifetimeStatsData lifetime;
    lifetime.Add(result);
    // With the flags unset, receptions, kills and aces are left out, while points and the longest
    // rally still count.
    EXPECT_EQ(
        lifetime,
        (LifetimeStatsData{
            .TrackedMatches = 1, .Losses = 1, .PointsScored = 7, .PointsConceded = 7, .LongestRallySeconds = 8.0f}));
    result.MetricsAvailable = result.ExtendedStatsAvailable = true;
    lifetime.Add(result);
    // Still 5 and not 10, since the first Add skipped the details.
    EXPECT_EQ(lifetime.ReceptionAttempts, 5);
    EXPECT_EQ(lifetime.SpikeKills, 4);
    EXPECT_EQ(lifetime.TrackedDetailMatches, 1);
}

TEST(ProfileData, DaysMustExist) {
    // Covers days missing from the calendar, such as 29 February in 2023, as well as a missing
    // zero, a leading space, another order and an empty text.
    for (const char* day : {"2024-02-30", "2024-2-03", "2023-02-29", " 2024-02-03", "03/02/2024", ""})
        EXPECT_EQ(ErrorOf<std::exception>([&] { ProfileData::ValidateRewardDay(day); }), "Invalid local reward date.")
            << day;
    EXPECT_NO_THROW(ProfileData::ValidateRewardDay("2024-02-29"));
}

TEST(ProfileData, UnsupportedVersionsSayWhich) {
    EXPECT_STREQ(app::UnsupportedProfileVersionException(4).what(),
                 "Unsupported save version 4. Original data is preserved.");
    EXPECT_STREQ(app::UnsupportedProfileVersionException("rules", -1).what(),
                 "Unsupported rules version -1. Original data is preserved.");
}

} // namespace
