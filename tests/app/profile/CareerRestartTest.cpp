/*
 * Checks what happens when a finished career begins again: progress is wiped, titles and known
 * rivals stay, and the next run gets harder. Start may only be called while Offered is true and
 * throws otherwise. The number of runs in the profile then drives the bonus of the rivals and the
 * share of reaction time left to the player, of which good cards give a little back.
 */
#include "app/profile/career/CareerRestart.h"

#include <gtest/gtest.h>

#include "app/profile/ProfileData.h"
#include "app/profile/career/CareerCatalog.h"

namespace {

using app::CareerRestart;
using app::ProfileData;

ProfileData Finished() {
    ProfileData profile;
    for (const app::CareerFixture& fixture : app::CareerCatalog::Fixtures())
        profile.ClearedFixtureIds.push_back(fixture.Id);
    profile.EarnedTrophyIds = {"local", "regional", "national"};
    // One record with both attempts and stars shows which part outlives the restart.
    profile.FixtureRecords = {{.FixtureId = "local-01", .Attempts = 2, .Wins = 1, .StarMask = 7}};
    return profile;
}

TEST(CareerRestart, StartsAgainAgainstKnownRivals) {
    ProfileData profile = Finished();
    ASSERT_TRUE(CareerRestart::Offered(profile));
    CareerRestart::Start(profile);
    EXPECT_EQ(profile.LeagueTitles, (std::vector<std::int32_t>{1, 1, 1}));
    EXPECT_EQ(profile.CareerRuns, 1);
    EXPECT_EQ(profile.Credits, 1000);
    EXPECT_EQ(profile.Gems, 50);
    EXPECT_TRUE(profile.ClearedFixtureIds.empty());
    // Stars go back to 0 so that they can be earned anew, while the count of attempts is kept.
    EXPECT_EQ(profile.FixtureRecords[0].StarMask, 0);
    EXPECT_EQ(profile.FixtureRecords[0].Attempts, 2);
    EXPECT_EQ(profile.RivalsMet.size(), 18u);
    // No fixture is cleared any more, so the rival can only be open because it was met before.
    EXPECT_TRUE(app::CareerCatalog::OpponentUnlocked(profile, "dragons"));
    EXPECT_FALSE(CareerRestart::Offered(profile));
    EXPECT_THROW(CareerRestart::Start(profile), base::InvalidOperationError);

    CareerRestart::AddTitle(profile, 1);
    EXPECT_EQ(profile.LeagueTitles, (std::vector<std::int32_t>{1, 2, 1}));
}

TEST(CareerRestart, WaitsForAnOpenMatchOrResult) {
    // Either flag alone must hold the restart back, so they are tried one at a time.
    for (bool ProfileData::*open : {&ProfileData::HasCheckpoint, &ProfileData::HasPendingResult}) {
        ProfileData profile = Finished();
        profile.*open = true;
        EXPECT_FALSE(CareerRestart::Offered(profile));
    }
}

TEST(CareerRestart, GetsHarderWithEveryRun) {
    struct Case {
        std::int32_t Runs, Bonus, Next;
        float Share, QuickShare;
    };
    // The bonus grows by 2 a run up to 9. The share starts at 0.75 and shrinks by a tenth each
    // run, 0.75 * 0.9 = 0.675, down to 0.5; quick matches lag one run behind. The row with 1000
    // runs shows that the limits hold.
    const Case cases[] = {{0, 0, 2, 1.0f, 1.0f},      {1, 2, 4, 0.75f, 1.0f},      {2, 4, 6, 0.675f, 0.75f},
                          {3, 6, 8, 0.6075f, 0.675f}, {4, 8, 9, 0.5467f, 0.6075f}, {5, 9, 9, 0.5f, 0.5467f},
                          {1000, 9, 9, 0.5f, 0.5f}};
    for (const Case& c : cases) {
        ProfileData profile;
        profile.CareerRuns = c.Runs;
        EXPECT_EQ(CareerRestart::RivalBonus(profile), c.Bonus) << c.Runs;
        EXPECT_EQ(CareerRestart::NextRivalBonus(profile), c.Next) << c.Runs;
        EXPECT_EQ(CareerRestart::ReactionShare(profile), c.Share) << c.Runs;
        EXPECT_EQ(CareerRestart::QuickMatchReactionShare(profile), c.QuickShare) << c.Runs;
    }
    EXPECT_EQ(CareerRestart::PowerFillSpeed(0.75f), 1.25f);
    // The speed is 2 minus the share, kept between 1 and 1.5: 0.4 would give 1.6 and is cut, 1.2
    // would give 0.8 and is raised.
    EXPECT_EQ(CareerRestart::PowerFillSpeed(0.4f), 1.5f);
    EXPECT_EQ(CareerRestart::PowerFillSpeed(1.2f), 1.0f);
}

TEST(CareerRestart, CardsGiveTimeBack) {
    EXPECT_EQ(CareerRestart::GiveBack({}), 0.0f);
    EXPECT_FLOAT_EQ(CareerRestart::CardProgress({3, 3, 3, 3, 3, 3, 3}), 1.0f / 3.0f);
    // One level above 9 counts as 1 of 21 steps, which fits seven cards with three levels each up
    // to 12.
    EXPECT_FLOAT_EQ(CareerRestart::ChampionProgress({10, 9, 9, 9, 9, 9, 9}), 1.0f / 21.0f);
    EXPECT_FLOAT_EQ(CareerRestart::GiveBack({12, 12, 12, 12, 12, 12, 12}), 0.1f);
}

} // namespace
