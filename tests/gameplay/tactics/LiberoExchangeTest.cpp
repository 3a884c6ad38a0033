/*
 * Drives the walked libero exchange for both court sides: one athlete leaves the court, and then
 * the libero comes on. The fixture snaps the team into formation and begins an exchange before
 * each test body, so a test starts with one under way. From there the tests step it to its end,
 * carry it through a TeamCheckpoint, or cut it short. The last one builds its own team with
 * default tuning, where nothing is left pending.
 */
#include <gtest/gtest.h>

#include <limits>

#include "base/Errors.h"
#include "gameplay/tactics/Formations.h"
#include "tests/gameplay/tactics/TestTeam.h"

namespace gameplay {
namespace {

using T = TestTeam;

class LiberoExchange : public testing::TestWithParam<TeamSide> {
protected:
    LiberoExchange() {
        Team.Coordinator().SnapToFormation(false);
        Start();
    }

    /// The libero comes on for a middle blocker.
    void Start() {
        Team.Coordinator().BeginLiberoExchange(Team.State.Lineup().ApplyLiberoPolicyAtDeadBall(false), false);
    }

    static GameplayTuning Walked() {
        GameplayTuning tuning;
        tuning.SerializeLiberoExchange = true;
        return tuning;
    }

    // This initializer runs before the constructor body, so the exchange begun there already finds
    // SerializeLiberoExchange switched on.
    TestTeam Team{GetParam(), Walked()};
};

TEST_P(LiberoExchange, TheLiberoEntersOnceTheOtherHasLeft) {
    TeamCoordinator& coordinator = Team.Coordinator();
    const Vec3 bench = Team.Get(T::Libero).Position();
    ASSERT_EQ(coordinator.LiberoExchangeIncoming(), T::Libero);
    ASSERT_EQ(coordinator.LiberoExchangeOutgoing(), T::Middle2);

    int steps = 0;
    // The cap of 1200 steps keeps a stuck exchange from hanging the test; the check after the loop
    // then reports it.
    for (; coordinator.LiberoExchangePending() && steps < 1200; ++steps) {
        coordinator.UpdateLiberoExchangeTargets();
        // Checked between the new targets and the step, with exact equality: until the other is
        // clear, the libero may not move at all.
        if (!coordinator.LiberoOutgoingCleared()) {
            EXPECT_EQ(Team.Get(T::Libero).Position(), bench);
        }
        Team.Step();
    }
    EXPECT_LT(steps, 1200) << "never arrived";
    // The lineup was changed before the walk began, so the libero already has a court position to
    // look up.
    const int position = *Team.State.Lineup().CourtPositionOf(T::Libero);
    const TeamPoint anchor = coordinator.ReceiveAnchor(position);
    EXPECT_LE(
        Vec3::HorizontalDistance(Team.Get(T::Libero).Position(), TeamSpace::ToWorld(GetParam(), anchor.U, anchor.V)),
        0.15f);
    EXPECT_GT(Team.Get(T::Middle2).Position().X, 4.9f);
}

TEST_P(LiberoExchange, ContinuesFromACheckpoint) {
    Team.Coordinator().UpdateLiberoExchangeTargets();
    TeamCheckpoint stored;
    Team.Coordinator().CaptureLiberoExchange(stored);

    // This team has no exchange of its own, so what it captures next can come only from the
    // restored checkpoint.
    TestTeam restored(GetParam(), Walked());
    restored.Coordinator().RestoreLiberoExchange(stored);
    TeamCheckpoint again;
    restored.Coordinator().CaptureLiberoExchange(again);
    EXPECT_EQ(again, stored);

    // Spoils a fresh copy each time, so one bad field alone must cause the refusal.
    const auto rejects = [&](auto&& spoil) {
        TeamCheckpoint bad = stored;
        spoil(bad);
        EXPECT_THROW(restored.Coordinator().RestoreLiberoExchange(bad), base::ArgumentError);
    };
    rejects([](TeamCheckpoint& c) { c.LiberoExchangeIncoming = c.LiberoExchangeOutgoing; });
    rejects([](TeamCheckpoint& c) { c.LiberoExchangeIncoming = 999; });
    rejects([](TeamCheckpoint& c) { c.LiberoExchangeWait.X = std::numeric_limits<float>::infinity(); });
    // Even the unspoiled checkpoint is refused by a team whose tuning does not serialize the
    // exchange.
    TestTeam unwalked(GetParam());
    EXPECT_THROW(unwalked.Coordinator().RestoreLiberoExchange(stored), base::ArgumentError);
}

TEST_P(LiberoExchange, CanBeCutShort) {
    Team.Coordinator().FinishLiberoExchangeNow();
    EXPECT_FALSE(Team.Coordinator().LiberoExchangePending());
    EXPECT_EQ(Team.Get(T::Middle2).Position(), Formations::BenchPosition(GetParam()));
}

TEST_P(LiberoExchange, HappensAtOnceWhereNobodyWalks) {
    TestTeam team(GetParam());
    team.Coordinator().BeginLiberoExchange(team.State.Lineup().ApplyLiberoPolicyAtDeadBall(false), false);
    EXPECT_FALSE(team.Coordinator().LiberoExchangePending());
}

INSTANTIATE_TEST_SUITE_P(Sides, LiberoExchange, testing::Values(TeamSide::Near, TeamSide::Far));

} // namespace
} // namespace gameplay
