/*
 * Checks what a match looks like as soon as it is built, before a single step: phase, rosters,
 * clock speed, the help given to the user and the first point checkpoint. Each test changes a few
 * fields of MatchConfig and reads the result from the match, its coordinators or, through the
 * probe, its contact solver.
 */
#include "gameplay/simulation/MatchSimulation.h"

#include <gtest/gtest.h>

#include "gameplay/core/DefaultRosters.h"
#include "gameplay/simulation/MatchFingerprint.h"
#include "gameplay/tactics/TeamCoordinator.h"

namespace gameplay {

struct BuildingTest;
template <>
struct MatchProbe<BuildingTest> {
    static const ContactSolver& Solver(const MatchSimulation& match) { return match._solver; }
};
using Probe = MatchProbe<BuildingTest>;

namespace {

TEST(MatchSimulation, BeginsBeforeTheFirstServeWithAPointToReturnTo) {
    const MatchSimulation match{MatchConfig()};
    EXPECT_EQ(match.Phase(), MatchPhase::PreServe);
    EXPECT_EQ(match.Rules().RallyId(), 1);
    ASSERT_TRUE(match.LatestPointStartCheckpoint());
    EXPECT_EQ(match.UserTeam().Roster(), DefaultRosters::PlayerClub());
    EXPECT_EQ(match.Far().Roster(), DefaultRosters::Opponent(match.Config().OpponentProfile));
    // Compares addresses, not values: the team must refer to the profile inside the match's own
    // config, so a change there reaches it.
    EXPECT_EQ(&match.Far().Profile(), &match.Config().OpponentProfile);
    EXPECT_EQ(MatchFingerprint::Exact(match), "0,0,0,0\n");
}

TEST(MatchSimulation, HelpsOnlyAUserWhoPlays) {
    MatchConfig config;
    // The user is put on the far side so that the help has to follow the config; the near
    // coordinator must stay without human input in both rounds.
    config.UserTeam = TeamSide::Far;
    config.ManualBlockJump = true;
    config.FavourUser = UserFavour::Serves;
    config.UserCannotLose = true;
    for (const bool autopilot : {true, false}) {
        config.UserTeamAutopilot = autopilot;
        const MatchSimulation match(config);
        const TeamCoordinator& coordinator = match.Far().Coordinator();
        EXPECT_EQ(coordinator.HumanInput, !autopilot);
        EXPECT_EQ(coordinator.ManualBlockJump, !autopilot);
        EXPECT_FALSE(match.Near().Coordinator().HumanInput);
        EXPECT_EQ(Probe::Solver(match).FavourUser(), autopilot ? UserFavour::None : UserFavour::Serves);
        // Only whether UserSpared is set matters here, hence the cast to bool.
        EXPECT_EQ(static_cast<bool>(Probe::Solver(match).UserSpared), !autopilot);
    }
}

TEST(MatchSimulation, RunsAtTheChosenSpeedFromTheStartUnlessPaceFollowsTheBall) {
    MatchConfig config;
    config.GameSpeed = 0.5f;
    EXPECT_EQ(MatchSimulation(config).Clock().TimeScale(), 0.5f);
    config.Tuning.PaceOnlyInPlay = true;
    EXPECT_EQ(MatchSimulation(config).Clock().TimeScale(), 1.0f);
}

TEST(MatchSimulation, KeepsTheUsersReadDelayWithinWhatAStoredMatchAccepts) {
    MatchConfig config;
    config.UserReadReactionDelay = 0.05f;
    config.UserTeamForm = 6;
    const MatchSimulation match(config);
    EXPECT_EQ(match.UserTeam().ReadReactionDelay, 0.05f);
    // Restoring validates the checkpoint and throws on a delay out of range, so a team form that
    // pushed the delay too far would show up here.
    EXPECT_NO_THROW(MatchSimulation::RestorePointStart(*match.LatestPointStartCheckpoint()));
}

TEST(MatchSimulation, RefusesAnInvalidConfiguration) {
    MatchConfig config;
    config.GameSpeed = 0.1f;
    // The braces matter: as a statement, MatchSimulation(config) would declare a new variable
    // called config instead of building a match from this one.
    EXPECT_THROW(MatchSimulation{config}, base::InvalidOperationError);
}

} // namespace
} // namespace gameplay
