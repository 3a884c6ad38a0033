/*
 * Checks how AppMatchConfigFactory turns a saved session into the configuration of a match. The
 * helpers build a small valid session, and each test changes the fields it is about before calling
 * Create. Two kinds of bad input are kept apart: odd speeds and team form are brought into range,
 * while an unusable mode, difficulty, id or list makes Create throw. The result must depend on the
 * session alone, so that the same session gives the same match again.
 */
#include "app/profile/matches/AppMatchConfigFactory.h"

#include <cmath>
#include <limits>

#include <gtest/gtest.h>

#include "app/catalogues/ClubSquad.h"
#include "app/economy/PlayerCards.h"
#include "app/profile/ProfileData.h"
#include "app/profile/career/CareerCatalog.h"
#include "app/profile/matches/DailyMatch.h"
#include "gameplay/core/DefaultRosters.h"
#include "gameplay/core/MatchConfig.h"

namespace {

using app::AppMatchConfigFactory;
using app::AppMatchMode;
using app::MatchSessionData;
using gameplay::MatchConfig;
using gameplay::TeamSide;

// The seed matters to the tests: 42 gives the near side rotation 1, which differs from the
// tutorial's fixed 0.
MatchSessionData Session(AppMatchMode mode = AppMatchMode::Career) {
    MatchSessionData session;
    session.Id = "session";
    session.Mode = mode;
    session.Seed = 42;
    return session;
}

// Passes 1 as the id, since the factory refuses 0.
MatchConfig Create(const MatchSessionData& session) { return AppMatchConfigFactory::Create(session, 1); }

TEST(AppMatchConfigFactory, BuildsEveryFixtureAndTheSameEachTime) {
    for (const app::CareerFixture& fixture : app::CareerCatalog::Fixtures()) {
        MatchSessionData session = Session();
        session.OpponentId = fixture.OpponentId;
        session.Difficulty = fixture.Difficulty;
        session.OpponentSkillLevels = app::PlayerCards::Saved(
            app::CareerCatalog::OpponentSkills(fixture.OpponentId, app::CareerCatalog::LeagueOf(fixture), 9).ToArray());
        // Built twice from one session; any chance or leftover state inside the factory would make
        // the comparisons below fail.
        const MatchConfig config = Create(session), again = Create(session);
        EXPECT_EQ(config.OpponentProfile, again.OpponentProfile);
        EXPECT_EQ(config.OpponentRoster, again.OpponentRoster);
        EXPECT_EQ(config.UserRoster, again.UserRoster);
        EXPECT_EQ(config.Tuning, again.Tuning);
        // Any must agree with the list itself: it is true exactly when the 35 levels are not all
        // zero.
        EXPECT_EQ(config.OpponentSkills.Any(), config.OpponentSkills.ToArray() != std::vector<std::int32_t>(35));
    }
}

TEST(AppMatchConfigFactory, TheTutorialCannotBeLost) {
    const MatchConfig tutorial = Create(Session(AppMatchMode::Tutorial)), career = Create(Session());
    EXPECT_EQ(tutorial.Scoring, gameplay::ScoringProfile::Tutorial());
    EXPECT_EQ(tutorial.FirstServer, TeamSide::Far);
    EXPECT_TRUE(tutorial.UserCannotLose);
    EXPECT_TRUE(tutorial.RelaxedTiming && tutorial.DecisionSlowdownEnabled);
    // The tutorial session has seed 42 as well, yet starts at 0, so its rotation is fixed and not
    // drawn from the seed.
    EXPECT_EQ(tutorial.UserStartingRotation, 0);
    EXPECT_EQ(career.Scoring, gameplay::ScoringProfile::QuickMatch());
    EXPECT_EQ(career.FirstServer, TeamSide::Near);
    EXPECT_FALSE(career.UserCannotLose || career.RelaxedTiming || career.DecisionSlowdownEnabled);
    EXPECT_EQ(career.UserStartingRotation, 1);
}

TEST(AppMatchConfigFactory, RotationsFollowTheSeed) {
    // The two sides get separate results from one seed: 1 gives 5 to the near side and 3 to the
    // far one. These values are pinned, as another derivation would change the line-ups that a
    // saved seed produces.
    const std::tuple<std::int64_t, int, int> cases[] = {{0, 1, 2}, {1, 5, 3}, {42, 1, 0}};
    for (const auto& [seed, user, rival] : cases) {
        EXPECT_EQ(AppMatchConfigFactory::StartingRotation(seed, TeamSide::Near), user);
        EXPECT_EQ(AppMatchConfigFactory::StartingRotation(seed, TeamSide::Far), rival);
    }
}

TEST(AppMatchConfigFactory, BringsOddValuesIntoRange) {
    const float notANumber = std::nanf(""), infinite = std::numeric_limits<float>::infinity();
    // The range is 0.5 to 1 with both ends included. Anything else is played at full speed and not
    // moved to the nearest end, so 0.49 gives 1. Not-a-number has to be caught as well, although
    // it compares false with both limits.
    const std::pair<float, float> speeds[] = {{0.5f, 0.5f},  {1.0f, 1.0f},       {0.49f, 1.0f},
                                              {1.01f, 1.0f}, {notANumber, 1.0f}, {infinite, 1.0f}};
    for (const auto& [asked, played] : speeds) {
        MatchSessionData session = Session();
        session.GameSpeed = asked;
        // Only the 0.49 row gets -2, which is raised to 0. The others get 9, lowered to 6,
        // including not-a-number, because comparing it with 0.5 is false.
        session.TeamForm = asked < 0.5f ? -2 : 9;
        EXPECT_EQ(Create(session).GameSpeed, played);
        EXPECT_EQ(Create(session).UserTeamForm, asked < 0.5f ? 0 : 6);
    }
}

TEST(AppMatchConfigFactory, RaisesTheAthletesOfTheClub) {
    MatchSessionData session = Session();
    EXPECT_EQ(Create(session).UserRoster->Athletes()[1].Name,
              gameplay::DefaultRosters::PlayerClub().Athletes()[1].Name);
    // The level at index 1 belongs to the athlete at index 1 of the roster, and level 9 brings the
    // attack to its full 1.0.
    session.PlayerLevels = {0, 9, 0, 0, 0, 0, 0};
    session.WomensTeams = true;
    // Copied by value, because the configuration it is read from is a temporary that ends with
    // this statement.
    const gameplay::RosterAthlete hitter = Create(session).UserRoster->Athletes()[1];
    EXPECT_EQ(hitter.Attributes.Attack, 1.0f);
    EXPECT_EQ(hitter.Name, app::ClubSquad::PlayerClub(true).Athletes()[1].Name);
}

TEST(AppMatchConfigFactory, TheDayTwistsTheRival) {
    MatchSessionData session = Session(AppMatchMode::Exhibition);
    session.OpponentId = "foxes";
    const float plain = Create(session).OpponentProfile.PassingMultiplier;
    // The day brings in a twist on the rival. The check relies on this date having one that raises
    // passing, so another date could need another comparison.
    session.DailyDay = "2026-12-20";
    EXPECT_GT(Create(session).OpponentProfile.PassingMultiplier, plain);
}

TEST(AppMatchConfigFactory, RefusesWhatIsNoMatch) {
    // Starts from a valid session and applies one change, so that the change is what gets refused.
    // Catching std::exception leaves the kind of error open.
    const auto refused = [](auto change, int id = 1) {
        MatchSessionData session = Session();
        change(session);
        EXPECT_THROW(AppMatchConfigFactory::Create(session, id), std::exception);
    };
    refused([](MatchSessionData&) {}, 0);
    refused([](MatchSessionData& s) { s.Mode = AppMatchMode::Practice; });
    // An enum class can hold any number of its underlying type, so the factory has to check modes
    // and difficulties itself.
    refused([](MatchSessionData& s) { s.Mode = static_cast<AppMatchMode>(4); });
    refused([](MatchSessionData& s) { s.Difficulty = static_cast<app::MatchDifficulty>(3); });
    refused([](MatchSessionData& s) { s.LessonId = "serve"; });
    refused([](MatchSessionData& s) { s.RookieHelp = 4; });
    refused([](MatchSessionData& s) { s.SkillLevels.resize(13); });
}

} // namespace
