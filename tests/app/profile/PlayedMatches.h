/*
 * Provides ready-made matches and clubs for the profile tests. A helper such as Career or Quick
 * acknowledges the last result, creates a session and gives it to Finish, which makes it the
 * active one, builds a matching result and lets ProgressionService apply it. All state lives in
 * the profile passed in, so the calls have to come in the order the matches are meant to be
 * played. BeforeTheFinal and BusyClub build starting points without playing every match.
 * Expectations inside the helpers fail the test that called them.
 */
#pragma once

#include <gtest/gtest.h>

#include <string>

#include "app/economy/CardCatalog.h"
#include "app/economy/ShopRules.h"
#include "app/profile/ProfileData.h"
#include "app/profile/ProfileLifecycle.h"
#include "app/profile/career/CareerCatalog.h"
#include "app/profile/matches/DailyMatch.h"
#include "app/profile/matches/QuickMatchRules.h"
#include "app/profile/rewards/MatchRewards.h"
#include "app/profile/rewards/ProgressionService.h"

/// Matches as the app plays them, from the session to the rewards, but without a court. Every profile that comes out
/// can be saved.
namespace played {

// Two consecutive days, so a test can step past a daily limit.
inline const std::string Day = "2025-03-01";
inline const std::string NextDay = "2025-03-02";

/// A result with statistics that meet every goal.
inline app::MatchResultData Result(const app::MatchSessionData& session, std::int32_t own, std::int32_t rival) {
    app::MatchResultData result;
    // These four are copied from the session because ApplyResult refuses a result that does not
    // match the live one.
    result.SessionId = session.Id;
    result.FixtureId = session.FixtureId;
    result.OpponentId = session.OpponentId;
    result.Mode = session.Mode;
    result.UserScore = own;
    result.OpponentScore = rival;
    // Without these flags the detailed numbers below would not be added to the lifetime
    // statistics.
    result.MetricsAvailable = result.ExtendedStatsAvailable = true;
    result.ReceptionAttempts = result.SpikeKills = 9;
    result.TipKills = result.BlockPoints = 1;
    // Equal values mean that every fast set offered was taken and every block read was correct.
    result.FastSetsOffered = result.FastSetsTaken = result.BlockCommits = result.BlockReadsCorrect = 3;
    result.AthleteCredits = {3, 0, 0, 0, 0, 0, 1};
    return result;
}

// Expects the result to be accepted, so a test of a refused one must call ApplyResult itself. The
// reference returned points into the profile and shows the next result once another match is
// finished; copy it to keep the values.
inline const app::MatchResultData& Finish(app::ProfileData& profile, const app::MatchSessionData& session,
                                          std::int32_t own, std::int32_t rival, const std::string& day = Day) {
    profile.ActiveSession = session;
    // Validated before and after, so a profile that a test prepared wrongly is not mistaken for a
    // fault in the rewards.
    EXPECT_NO_THROW(profile.Validate());
    EXPECT_TRUE(app::ProgressionService().ApplyResult(profile, Result(session, own, rival), day));
    EXPECT_NO_THROW(profile.Validate());
    return profile.PendingResult;
}

inline app::MatchSessionData CareerSession(app::ProfileData& profile, const std::string& fixtureId) {
    // Also called on a new profile, where no result is waiting yet.
    app::ProfileLifecycle::AcknowledgeResult(profile);
    // The ID must be in the catalogue, as what Find returns is dereferenced at once.
    const app::CareerFixture& fixture = *app::CareerCatalog::Find(fixtureId);
    // The 7 is the seed, and the tests that roll bags again count on it.
    return app::ProfileLifecycle::CreateSession(profile, app::AppMatchMode::Career, fixture.Id, fixture.OpponentId,
                                                fixture.Difficulty, 7);
}

// The default score is a win by three; 5 and 7 give a valid loss.
inline const app::MatchResultData& Career(app::ProfileData& profile, const std::string& fixtureId, std::int32_t own = 7,
                                          std::int32_t rival = 4, const std::string& day = Day) {
    return Finish(profile, CareerSession(profile, fixtureId), own, rival, day);
}

inline const app::MatchResultData& Exhibition(app::ProfileData& profile, std::int32_t own = 7, std::int32_t rival = 4,
                                              const std::string& day = Day) {
    app::ProfileLifecycle::AcknowledgeResult(profile);
    const app::MatchSessionData session = app::ProfileLifecycle::CreateSession(
        profile, app::AppMatchMode::Exhibition, {}, "local_club", app::MatchDifficulty::Introductory, 7);
    return Finish(profile, session, own, rival, day);
}

inline app::MatchSessionData QuickSession(app::ProfileData& profile) {
    app::ProfileLifecycle::AcknowledgeResult(profile);
    // Opponent, difficulty and seed all come from the draw, which is what sets this session apart
    // from the one in Exhibition.
    const app::QuickMatchDrawData& draw = app::QuickMatchRules::Redraw(profile, 7);
    return app::ProfileLifecycle::CreateSession(profile, app::AppMatchMode::Exhibition, {}, draw.OpponentId,
                                                draw.Difficulty, draw.Seed);
}

inline const app::MatchResultData& Quick(app::ProfileData& profile, std::int32_t own = 7, std::int32_t rival = 4,
                                         const std::string& day = Day) {
    return Finish(profile, QuickSession(profile), own, rival, day);
}

// Tutorial matches end at 3 points, so the usual 7-4 would not do as a default here.
inline const app::MatchResultData& Tutorial(app::ProfileData& profile, std::int32_t own = 3, std::int32_t rival = 1) {
    app::ProfileLifecycle::AcknowledgeResult(profile);
    const app::MatchSessionData session = app::ProfileLifecycle::CreateSession(
        profile, app::AppMatchMode::Tutorial, {}, "local_club", app::MatchDifficulty::Introductory, 7);
    return Finish(profile, session, own, rival);
}

/// Just before the last fixture of a league, with every match won and every star earned.
inline app::ProfileData BeforeTheFinal(std::int32_t league, std::int32_t careerRuns = 0) {
    // Match counts, wins and league titles keep their defaults although fixtures are cleared, so a
    // test that needs them must set them.
    app::ProfileData profile;
    profile.CareerRuns = careerRuns;
    // Relies on the catalogue listing the fixtures league by league. For league 1 the loop takes
    // all of league 0 with its final, then league 1 up to but not including its own final.
    for (const app::CareerFixture& fixture : app::CareerCatalog::Fixtures()) {
        if (app::CareerCatalog::LeagueOf(fixture) > league) break;
        if (app::CareerCatalog::LeagueOf(fixture) == league && app::CareerCatalog::IsLeagueFinal(fixture)) break;
        profile.ClearedFixtureIds.push_back(fixture.Id);
        // Star mask 7 has three bits set, one for each star. The scores agree with each other: 7-0
        // gives a margin of 7.
        profile.FixtureRecords.push_back({.FixtureId = fixture.Id,
                                          .Attempts = 1,
                                          .Wins = 1,
                                          .BestUserScore = 7,
                                          .BestOpponentScore = 0,
                                          .BestMargin = 7,
                                          .StarMask = 7});
    }
    // Only leagues already finished have a trophy: league 2 gets those of 0 and 1, and league 0
    // gets none. The chapter ID serves as trophy ID and, with its prefix, as grant ID.
    for (std::int32_t won = 0; won < league; ++won) {
        const std::string& chapter = app::CareerCatalog::ChapterId(won);
        profile.EarnedTrophyIds.push_back(chapter);
        profile.GemGrantIds.push_back("trophy:" + chapter);
    }
    return profile;
}

inline std::string FinalOf(std::int32_t league) { return app::CareerCatalog::FixturesOf(league).back()->Id; }

/// Puts bags of a type into the profile.
inline void Hold(app::ProfileData& profile, app::BagType type, int count) {
    // A count of zero adds nothing, which the table tests use for empty slots.
    for (int i = 0; i < count; ++i) app::BagRules::Grant(profile, type, {}, 1, {});
}

/// A club with something of everything: a career win that was seen, a quick match being played, bags, cards, offers.
inline app::ProfileData BusyClub() {
    app::ProfileData club;
    Career(club, "local-01");
    // With the bag from the career win this fills all four slots, while two of the four practice
    // places stay free.
    Hold(club, app::BagType::Big, 3);
    Hold(club, app::BagType::Practice, 2);
    club.Cards = {{"tactics", 1, 0}, {"player-0", 9, 4}};
    // Uses the session ID of the career result, so it comes while that result is still pending.
    club.RewardClaims = {{"claim", club.PendingResult.SessionId, Day, app::RewardClaimState::Awarded,
                          app::MatchRewards::WinGold, app::RewardClaimKind::ResultCredits, "", 0, 0}};
    club.LastRewardLocalDay = Day;
    club.GemLedger = {{"transaction", "product", Day, 100, 0}};
    club.GemsPurchasedLifetime = 100;
    club.ShopLocalDay = Day;
    // Built from the club as it stands, so the cards have to be set before.
    club.ShopOffers = {app::ShopRules::Offer(club, app::CardCatalog::All()[0]),
                       app::ShopRules::Offer(club, app::CardCatalog::All()[5])};
    // The last number is the margin: a win by three, then a loss by two.
    club.DailyHistory = {{Day, app::DailyMatch::RivalFor(Day), 3}, {NextDay, app::DailyMatch::RivalFor(NextDay), -2}};
    // Comes last, since QuickSession acknowledges the career result. The session is not finished,
    // which leaves the club in the middle of a match.
    club.ActiveSession = QuickSession(club);
    return club;
}

} // namespace played
