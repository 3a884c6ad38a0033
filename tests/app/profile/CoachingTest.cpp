/*
 * Checks the help a player gets around a match: next steps after losses, notes and a tip drawn
 * from the statistics, and weaker rivals for beginners. The advisor reads the profile and its
 * pending result, so the tests play matches into a profile first. The coaching needs only a
 * result, and trusts its counts just as far as the two availability flags allow. The rookie help
 * depends on the number of completed matches.
 */
#include "app/economy/CardCatalog.h"
#include "app/profile/career/NextStepAdvisor.h"
#include "app/profile/matches/ResultCoaching.h"
#include "app/profile/matches/RookieHelp.h"
#include "base/Errors.h"
#include "gameplay/core/OpponentProfile.h"
#include "tests/app/profile/PlayedMatches.h"

namespace {

using app::AppMatchMode;
using app::MatchResultData;
using app::NextStepAdvisor;
using app::NextStepKind;
using app::ProfileData;
using app::ResultCoaching;
using app::RookieHelp;
using namespace played;

// Returns the kinds in the order offered, since the tests compare the order too, and checks in
// passing that no step lacks its text or label.
std::vector<NextStepKind> Offered(const ProfileData& profile) {
    std::vector<NextStepKind> kinds;
    for (const app::NextStep& step : NextStepAdvisor::Offer(profile, profile.PendingResult)) {
        kinds.push_back(step.Kind);
        EXPECT_FALSE(step.Text.empty() || NextStepAdvisor::ActionLabel(step).empty());
    }
    return kinds;
}

TEST(NextStepAdvisor, HelpsAfterThreeLossesInARow) {
    using enum NextStepKind;
    ProfileData profile;
    // With relaxed timing already chosen, Comfort is not offered; it appears once the level is
    // Standard.
    profile.Preferences.TimingLevelId = "Relaxed";
    Career(profile, "local-01", 5, 7);
    Career(profile, "local-01", 5, 7);
    EXPECT_TRUE(Offered(profile).empty());
    Career(profile, "local-01", 5, 7);
    EXPECT_EQ(Offered(profile), (std::vector{QuickMatch}));
    profile.Preferences.TimingLevelId = "Standard";
    // The rows for player-3 and player-4 are equal, which makes the tie that the order of the list
    // has to settle.
    profile.Cards = {{"precision", 1, 2}, {"player-1", 1, 5}, {"player-3", 2, 10}, {"player-4", 2, 10}};
    profile.Credits = 200;
    EXPECT_EQ(Offered(profile), (std::vector{Upgrade, Comfort}));
    EXPECT_EQ(NextStepAdvisor::BestAffordableUpgrade(profile)->Id, "player-3") << "the dearest, and the first of them";
}

TEST(NextStepAdvisor, HasOneStepForAnyLoss) {
    ProfileData profile;
    profile.Cards = {{"player-1", 1, 5}};
    profile.Credits = 100;
    const auto one = [&](const MatchResultData& result) { return NextStepAdvisor::One(profile, result); };
    const auto step = one(Exhibition(profile, 5, 7));
    // The step may be absent, so this must hold before it is read.
    ASSERT_TRUE(step);
    EXPECT_EQ(step->TargetId, "player-1");
    EXPECT_FALSE(one(Exhibition(profile)));
    EXPECT_FALSE(one(Tutorial(profile, 1, 3)));
    // With no card left to upgrade, even a loss brings no step.
    profile.Cards.clear();
    EXPECT_FALSE(one(Exhibition(profile, 5, 7)));
}

TEST(ResultCoaching, ReadsTheStatistics) {
    MatchResultData result;
    result.UserScore = 4;
    result.OpponentScore = 7;
    result.MissedTapReceptions = 1;
    result.AttacksBlocked = result.FastSetsOffered = result.BlockCommits = 3;
    // The lambda reads the result by reference, so every call sees the changes made since the last
    // one.
    const auto topics = [&] {
        std::string topics;
        for (const app::CoachingNote& note : ResultCoaching::Notes(result)) topics += std::string(note.Topic) + " ";
        return topics;
    };
    // The counts are filled in, but neither flag is set, so they yield no note.
    EXPECT_EQ(topics(), "");
    EXPECT_EQ(ResultCoaching::LossTip(result), "");
    result.MetricsAvailable = true;
    EXPECT_EQ(topics(), "reception ");
    result.ExtendedStatsAvailable = true;
    EXPECT_EQ(topics(), "reception attack setting blocking ");
    EXPECT_EQ(ResultCoaching::Lines(result).size(), 4u);
    result.MissedTapReceptions = 0;
    // A single tip kill silences the attack note although three attacks were blocked. Setting is
    // then the first topic left, and the tip below is about it.
    result.TipKills = 1;
    EXPECT_EQ(topics(), "setting blocking ");
    EXPECT_EQ(ResultCoaching::LossTip(result), "Take the fast set: their block has no time to form.");
    result.UserScore = 9;
    EXPECT_EQ(ResultCoaching::LossTip(result), "");
}

TEST(ResultCoaching, AdvisesOnTapsOnlyWhereEveryThirdWasMissed) {
    const std::string taps = "Tap as soon as the ring is green.";
    const std::string tips = "Two pairs of hands over the net? Tip the ball behind them.";
    struct Match {
        std::int32_t Missed, Receptions, Blocked;
        std::string Tip;
    };
    // The tap advice starts at exactly one third: 4 of 12 gets it, 4 of 13 does not. It goes
    // before the advice on blocks, and 0 of 0 receptions does not count as missed.
    for (const Match& match : {Match{1, 14, 5, tips},
                               {1, 14, 0, ""},
                               {4, 13, 5, tips},
                               {4, 13, 0, ""},
                               {4, 12, 5, taps},
                               {4, 12, 0, taps},
                               {1, 1, 5, taps},
                               {0, 0, 5, tips}}) {
        MatchResultData result;
        result.OpponentScore = 7;
        result.MetricsAvailable = result.ExtendedStatsAvailable = true;
        result.MissedTapReceptions = match.Missed;
        result.ReceptionAttempts = match.Receptions;
        result.AttacksBlocked = match.Blocked;
        EXPECT_EQ(ResultCoaching::LossTip(result), match.Tip)
            << match.Missed << " of " << match.Receptions << " missed, " << match.Blocked << " attacks blocked";
        // The lines have no such threshold: 4 of 13 missed with no block gives one line but no
        // tip. The signed size matches the sum of the two conditions.
        EXPECT_EQ(std::ssize(ResultCoaching::Lines(result)), (match.Missed > 0) + (match.Blocked > 0))
            << "the statistics tell of both";
    }
}

TEST(RookieHelp, FadesWithTheFirstMatches) {
    ProfileData profile;
    // Help is 3 minus the matches played and never below 0. The tutorial keeps the full 3, while
    // the last argument switches it off for the exhibition.
    for (const auto& [matches, help] : {std::pair{0, 3}, {1, 2}, {2, 1}, {3, 0}, {50, 0}}) {
        profile.CompletedMatches = matches;
        EXPECT_EQ(RookieHelp::For(profile, AppMatchMode::Career, false), help);
        EXPECT_EQ(RookieHelp::For(profile, AppMatchMode::Tutorial, false), 3);
        EXPECT_EQ(RookieHelp::For(profile, AppMatchMode::Exhibition, true), 0);
    }
    gameplay::OpponentProfile rival;
    RookieHelp::Apply(rival, 0);
    // Help of 0 must leave the rival exactly as it was.
    EXPECT_EQ(rival, gameplay::OpponentProfile());
    RookieHelp::Apply(rival, 3);
    EXPECT_FLOAT_EQ(rival.DigReflexReach, 0.3f);
    EXPECT_FLOAT_EQ(rival.BlockReadWeight, 0.4f);
    EXPECT_THROW(RookieHelp::Apply(rival, 4), base::ArgumentOutOfRangeError);
}

} // namespace
