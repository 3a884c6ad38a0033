/*
 * Checks the three stars of a career fixture: one for winning, one for the margin and one for a
 * tactical goal that depends on the rival. Earned judges a single result, while Record also books
 * the match in the profile and returns the credits for stars that are new there. The tests start
 * from a bare score or from a perfect win and change one thing at a time.
 */
#include "app/profile/career/CareerObjectives.h"

#include <gtest/gtest.h>

#include "app/profile/ProfileData.h"
#include "app/profile/career/CareerCatalog.h"

namespace {

using app::CareerCatalog;
using app::CareerObjectives;
using app::CareerStars;
using app::MatchResultData;

constexpr CareerStars WinAndMargin = CareerStars::Win | CareerStars::Margin;
// The stars are bit flags, and all three together make the mask 7 that the records below expect.
constexpr CareerStars All = WinAndMargin | CareerStars::Tactical;

// Sets the score alone. The extended statistics stay marked as unavailable, so such a result can
// earn the win and margin stars but not the tactical one.
MatchResultData Played(std::int32_t own, std::int32_t rival) {
    MatchResultData result;
    result.UserScore = own;
    result.OpponentScore = rival;
    return result;
}

/// A win in which every tactical goal is met.
MatchResultData Perfect() {
    // A lead of five covers the margin star. Missed receptions and blocked attacks keep their
    // default, because some goals set an upper limit on them.
    MatchResultData result = Played(7, 2);
    result.ExtendedStatsAvailable = true;
    result.ReceptionAttempts = 9;
    result.SpikeKills = 9;
    result.TipKills = result.BlockPoints = 1;
    result.FastSetsTaken = result.BlockReadsCorrect = 3;
    return result;
}

TEST(CareerObjectives, StarsNeedAWin) {
    const app::CareerFixture& fixture = *CareerCatalog::Find("local-01");
    EXPECT_EQ(CareerObjectives::Earned(fixture, Played(5, 7)), CareerStars::None);
    // A lead of two brings only the win star; from three on, as in 7:4, the margin star comes with
    // it.
    EXPECT_EQ(CareerObjectives::Earned(fixture, Played(7, 5)), CareerStars::Win);
    EXPECT_EQ(CareerObjectives::Earned(fixture, Played(7, 4)), WinAndMargin);
    EXPECT_EQ(CareerObjectives::Earned(fixture, Perfect()), All);
    // The counts are still perfect, but without the flag they must not be used, so the tactical
    // star is withheld.
    MatchResultData unknown = Perfect();
    unknown.ExtendedStatsAvailable = false;
    EXPECT_EQ(CareerObjectives::Earned(fixture, unknown), WinAndMargin);
    MatchResultData exhibition = Perfect();
    exhibition.Mode = app::AppMatchMode::Exhibition;
    EXPECT_EQ(CareerObjectives::Earned(fixture, exhibition), CareerStars::None);
}

TEST(CareerObjectives, EachRivalAsksForSomethingElse) {
    struct Case {
        const char* Rival;
        // A pointer to member lets one loop change whichever statistic a row names.
        std::int32_t MatchResultData::*Measure;
        std::int32_t Enough;
        std::int32_t Missed;
    };
    // Each row holds the last value that meets the goal and the first that fails it. Rivals with
    // two rows need both conditions: against dragons seven kills do not help once three attacks
    // were blocked.
    const Case cases[] = {
        {"river_hawks", &MatchResultData::MissedTapReceptions, 0, 1},
        {"river_hawks", &MatchResultData::ReceptionAttempts, 5, 4},
        {"heavy_hitters", &MatchResultData::SpikeKills, 6, 5},
        {"heavy_hitters", &MatchResultData::AttacksBlocked, 3, 4},
        {"dragons", &MatchResultData::SpikeKills, 7, 6},
        {"dragons", &MatchResultData::AttacksBlocked, 2, 3},
        {"vipers", &MatchResultData::AttacksBlocked, 2, 3},
        {"wolves", &MatchResultData::AttacksBlocked, 1, 2},
        {"foxes", &MatchResultData::FastSetsTaken, 2, 1},
        {"monarchs", &MatchResultData::BlockReadsCorrect, 3, 2},
        {"phoenix", &MatchResultData::TipKills, 1, 0},
        {"local_club", &MatchResultData::ReceptionAttempts, 5, 4},
    };
    for (const Case& c : cases) {
        const auto* goal = CareerObjectives::For(c.Rival);
        // Starting afresh from a perfect result keeps the other conditions met, so only the
        // measured statistic can decide.
        MatchResultData result = Perfect();
        result.*c.Measure = c.Enough;
        EXPECT_TRUE(goal->Met(result, CareerObjectives::LeagueOf(c.Rival))) << c.Rival;
        result.*c.Measure = c.Missed;
        EXPECT_FALSE(goal->Met(result, CareerObjectives::LeagueOf(c.Rival))) << c.Rival;
    }
    EXPECT_EQ(CareerObjectives::For("nobody"), nullptr);
}

TEST(CareerObjectives, PaysEachStarOnce) {
    const app::CareerFixture& fixture = *CareerCatalog::Find("local-01");
    app::ProfileData profile;
    MatchResultData lost = Played(3, 7), won = Played(7, 4), again = Perfect();
    EXPECT_EQ(CareerObjectives::Record(profile, fixture, lost), 0);
    // The 7:4 win pays 20 for two stars. The perfect win then pays 30 for the tactical star alone,
    // so a fixture yields 50 in total.
    EXPECT_EQ(CareerObjectives::Record(profile, fixture, won), 20);
    EXPECT_EQ(CareerObjectives::Record(profile, fixture, again), 30);
    EXPECT_EQ(again.StarMask, 7);
    // Record writes the masks into the result as well. The profile already held 3, so of the 7
    // only the tactical bit, 4, is fresh.
    EXPECT_EQ(again.FreshStarMask, 4);
    MatchResultData third = Played(9, 7);
    EXPECT_EQ(CareerObjectives::Record(profile, fixture, third), 0);
    // The best scores belong to the match with the widest margin: 7:2 stays, although 9:7 had more
    // points. The later wins have set the run of losses back to 0.
    EXPECT_EQ(profile.FixtureRecords, (std::vector<app::FixtureRecordData>{{.FixtureId = "local-01",
                                                                            .Attempts = 4,
                                                                            .Wins = 3,
                                                                            .LossesSinceWin = 0,
                                                                            .BestUserScore = 7,
                                                                            .BestOpponentScore = 2,
                                                                            .BestMargin = 5,
                                                                            .StarMask = 7}}));
    EXPECT_EQ(CareerObjectives::EarnedStars(profile), 3);
    // 18 fixtures with three stars each.
    EXPECT_EQ(CareerObjectives::TotalStars(), 54);
}

TEST(CareerObjectives, EveryRivalsGoalHasATextAndACaption) {
    for (const std::string& rival : CareerCatalog::ProfileIds())
        for (const CareerStars star : {CareerStars::Win, CareerStars::Margin, CareerStars::Tactical}) {
            EXPECT_EQ(CareerObjectives::Describe(star, rival).find("⟦"), std::string::npos) << rival;
            EXPECT_EQ(CareerObjectives::Caption(star, rival).find("⟦"), std::string::npos) << rival;
            // An empty text would pass the search for the bracket, so the description must also
            // have content.
            EXPECT_FALSE(CareerObjectives::Describe(star, rival).empty());
        }
}

} // namespace
