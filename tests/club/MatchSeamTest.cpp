/*
 * Turns each session of a broad list into a match twice and checks that both begin alike. The list
 * holds the tutorial, every career fixture, a quick match for each available rival and difficulty,
 * and thirty daily matches. Nothing is stepped: the first point's checkpoint, the tuning and the
 * opponent profile are compared as construction leaves them.
 */
#include "app/profile/matches/AppMatchConfigFactory.h"
#include "app/profile/matches/DailyMatch.h"
#include "base/LocalDay.h"
#include "gameplay/core/Checkpoint.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "tests/app/profile/PlayedMatches.h"

namespace {

using app::AppMatchMode;
using app::MatchDifficulty;
using app::MatchSessionData;
using app::ProfileLifecycle;

/// One of every match that can be asked for late in a career, and the daily ones of a month.
std::vector<MatchSessionData> Sessions() {
    using enum MatchDifficulty;
    app::ProfileData club = played::BeforeTheFinal(2);
    club.Cards = {{"player-0", 4, 0}, {"player-5", 8, 0}};
    std::vector<MatchSessionData> sessions = {
        ProfileLifecycle::CreateSession(club, AppMatchMode::Tutorial, {}, "local_club", Introductory, 1)};
    for (const app::CareerFixture& fixture : app::CareerCatalog::Fixtures())
        sessions.push_back(played::CareerSession(club, fixture.Id));
    for (const std::string& rival : app::QuickMatchRules::AvailableOpponents(club))
        for (const MatchDifficulty difficulty : {Introductory, Standard, Challenging})
            sessions.push_back(
                ProfileLifecycle::CreateSession(club, AppMatchMode::Exhibition, {}, rival, difficulty, 2));
    // Rival and seed of a daily match come from its date, so thirty successive days, from
    // played::Day on, give thirty such pairs.
    std::string day = played::Day;
    for (int i = 0; i < 30; ++i, day = base::LocalDay::Next(day))
        sessions.push_back(ProfileLifecycle::CreateSession(club, AppMatchMode::Exhibition, {},
                                                           app::DailyMatch::RivalFor(day), Introductory,
                                                           app::DailyMatch::SeedFor(day), day));
    return sessions;
}

TEST(MatchSeam, OneSessionAlwaysBeginsTheSameMatch) {
    for (const MatchSessionData& session : Sessions()) {
        SCOPED_TRACE(session.FixtureId + session.OpponentId + session.DailyDay);
        const gameplay::MatchSimulation match(app::AppMatchConfigFactory::Create(session, 1));
        // Config and match are both built anew, so chance drawn in either step from anything but
        // the session would show as a difference.
        const gameplay::MatchSimulation again(app::AppMatchConfigFactory::Create(session, 1));
        EXPECT_TRUE(*match.LatestPointStartCheckpoint() == *again.LatestPointStartCheckpoint());
        EXPECT_TRUE(match.Tuning() == again.Tuning());
        EXPECT_TRUE(match.Config().OpponentProfile == again.Config().OpponentProfile);
    }
}

} // namespace
