/*
 * Tests the rules a TeamCoordinator keeps between and during rallies: what a reset clears, where
 * receivers and servers stand, and how far a blocker may drift. Each test builds its own TestTeam,
 * since tuning and rotation decide the outcome. Rally state lives partly in the coordinator and
 * partly in the athletes, and ResetForRally has to deal with both.
 */
#include "gameplay/tactics/TeamCoordinator.h"

#include <gtest/gtest.h>

#include "base/Errors.h"
#include "gameplay/tactics/Formations.h"
#include "tests/gameplay/tactics/TestTeam.h"

namespace gameplay {
namespace {

using T = TestTeam;

TEST(TeamCoordinator, ANewRallyForgetsTheLastOne) {
    GameplayTuning tuning;
    tuning.BackRowAttack = true;
    TestTeam team(TeamSide::Near, tuning);
    TeamCoordinator& coordinator = team.Coordinator();
    coordinator.SetCheckpointHelperShoulderDirection(-1.0f);
    coordinator.Receiver = coordinator.PrimaryBlocker = coordinator.CommittedThreat = T::Outside1;
    coordinator.KnownAttackX = 2.0f;
    coordinator.Shade = BlockShade::Line;
    coordinator.PassQuality = 0.7f;
    team.Get(T::Outside1).Highlighted = true;
    team.Get(T::Libero).SetRunScale(1.4f);

    coordinator.ResetForRally();

    EXPECT_FALSE(coordinator.Receiver || coordinator.PrimaryBlocker || coordinator.CommittedThreat);
    EXPECT_FALSE(coordinator.KnownAttackX);
    EXPECT_EQ(coordinator.Shade, BlockShade::None);
    EXPECT_EQ(coordinator.PassQuality, 0.0f);
    EXPECT_FALSE(team.Get(T::Outside1).Highlighted);
    EXPECT_EQ(team.Get(T::Libero).RunScale(), 1.0f) << "a restored match knows nothing of it";
    // The shoulder direction outlives the reset, unlike the fields above. It accepts -1 but not a
    // value in between such as 0.5.
    EXPECT_EQ(coordinator.CheckpointHelperShoulderDirection(), -1.0f);
    EXPECT_GT(team.Get(T::Setter).AttackLineHold, 3.5f) << "back row";
    EXPECT_EQ(team.Get(T::Opposite).AttackLineHold, 0.0f);
    EXPECT_THROW(coordinator.SetCheckpointHelperShoulderDirection(0.5f), base::ArgumentError);
}

TEST(TeamCoordinator, ABlockerDoesNotDriftIntoHisNeighbour) {
    GameplayTuning tuning;
    tuning.BlockerSpacing = 0.6f;
    TestTeam team(TeamSide::Near, tuning);
    Athlete& blocker = team.Get(T::Middle1);
    Athlete& neighbour = team.Get(T::Outside1);
    blocker.SnapTo({0, 0, -0.6f});
    neighbour.SnapTo({1.0f, 0, -0.6f});

    EXPECT_EQ(blocker.BlockDriftLimit(blocker, 1.6f, 0.5f), 1.6f) << "he does not block";
    neighbour.SetTarget(neighbour.Position(), AthleteTask::Block);
    // The neighbour is 1.0 m away and 0.6 m must remain, so 0.4 m are free. Spread over 0.5 s that
    // allows a speed of 0.8.
    EXPECT_EQ(blocker.BlockDriftLimit(blocker, 1.6f, 0.5f), 0.8f);
    // Drifting away from the neighbour is not limited.
    EXPECT_EQ(blocker.BlockDriftLimit(blocker, -1.6f, 0.5f), -1.6f);

    neighbour.SnapTo({0.5f, 0, -0.6f});
    // A gap of 0.5 m is below the spacing. The limit stops at 0 and does not turn negative, which
    // would push him back.
    EXPECT_EQ(blocker.BlockDriftLimit(blocker, 1.6f, 0.5f), 0.0f) << "already closer than he should be";
    // A spacing of 0 switches the limit off, and the change takes effect at once.
    team.Tuning.BlockerSpacing = 0.0f;
    EXPECT_EQ(blocker.BlockDriftLimit(blocker, 1.6f, 0.5f), 1.6f);
}

TEST(TeamCoordinator, StandsByTheReceivePatternWhileTheOpponentServes) {
    TestTeam team;
    TeamCoordinator& coordinator = team.Coordinator();
    // Position 3 with the setter at position 1, the same pair that is looked up in the pattern
    // table below.
    const TeamPoint plain = Formations::Receive(3, 1, false);
    EXPECT_EQ(coordinator.ReceiveAnchor(3), plain);

    team.State.ReceivePattern = ReceivePattern::Option1;
    coordinator.PrepareReceivePattern(false);
    EXPECT_EQ(coordinator.ReceiveAnchor(3), ReceivePatterns::Get(ReceivePattern::Option1, 1)->Anchor(3));
    EXPECT_EQ(coordinator.FirstAttackPlan(), nullptr) << "the serve is still to come";

    // When the team serves itself, the pattern is dropped and the plain formation returns.
    coordinator.PrepareReceivePattern(true);
    EXPECT_EQ(coordinator.ReceiveAnchor(3), plain);
}

TEST(TeamCoordinator, ServersTakeSpotsThatTheyCanReach) {
    GameplayTuning tuning;
    tuning.ServiceSpotV = 14.0f;
    tuning.ServiceSpotsVary = true;
    TestTeam team(TeamSide::Near, tuning, 1);
    // Rotation 1 picks the second spot, 3.4, and the wished depth of 14 is cut to 12. Position 6
    // is not serving and keeps its usual place.
    EXPECT_EQ(team.Coordinator().ServeAnchor(1), (TeamPoint{3.4f, 12.0f}));
    EXPECT_EQ(team.Coordinator().ServeAnchor(6), Formations::Serve(6));
    // Five spots repeat in turn, so the sixth and seventh servers get the first two again.
    constexpr std::array Spots{1.2f, 3.4f, -0.4f, 2.6f, -2.0f, 1.2f, 3.4f};
    for (int i = 0; i < std::ssize(Spots); ++i)
        EXPECT_EQ(TeamCoordinator::ServiceSpotU(i), Spots[static_cast<std::size_t>(i)]);
}

} // namespace
} // namespace gameplay
