#pragma once

#include "tests/gameplay/tactics/TestFlight.h"
#include "tests/gameplay/tactics/TestTeam.h"

namespace gameplay {

/// The far team's set is in the air from second 0 on, and the near team's front row waits at the net. It stands as the
/// rotation has it: Outside1 right (x = 3), Middle1 in the middle, Opposite left.
struct TestBlock {
    static constexpr AthleteId Attacker{203};

    /// The attack comes `flight` seconds after the set, at world x `attackX`.
    TestBlock(const GameplayTuning& tuning, float attackX, float flight, bool user = false, std::int32_t segment = 1)
        : Us(TeamSide::Near, tuning, 0, user),
          Set(TestFlight(ContactKind::Set, TeamSide::Far, {-1.0f, 2.3f, 1.0f}, {attackX, 3.0f, 1.2f}, flight, segment)),
          Attack{.Team = TeamSide::Far,
                 .Athlete = Attacker,
                 .Point = {attackX, 3.0f, 1.2f},
                 .SimTime = flight,
                 .Kind = ContactKind::Attack,
                 .SegmentId = segment} {
        Coordinator.HumanInput = user;
        Context.Phase = MatchPhase::InPlay;
        Context.Plan = &Set;
        Context.Ledger = &Ledger;
        Context.NextContactSide = TeamSide::Far;
        Context.PlannedContact = &Attack;
        Context.OpponentSetContactTime = 0.0f;
        StandAt(T::Opposite, 4);
        StandAt(T::Middle1, 3);
        StandAt(T::Outside1, 2);
    }

    void StandAt(AthleteId athlete, std::int32_t spot) {
        const TeamPoint base = TeamCoordinator::BlockBaseOf(spot);
        Us.Get(athlete).SnapTo(TeamSpace::ToWorld(TeamSide::Near, base.U, base.V));
    }

    void RunUntil(float time) {
        for (; Context.Now < time; Context.Now += 1.0f / 60.0f) {
            Coordinator.UpdateMovement(Context);
            Us.Step();
        }
    }

    /// The hands above the net at the moment when they should be highest.
    std::vector<BlockVolume> Hands() {
        RunUntil(Attack.SimTime + Us.Tuning.BlockJumpPeakDelay);
        return Coordinator.BuildBlockVolumes();
    }

    using T = TestTeam;
    TestTeam Us;
    TeamCoordinator& Coordinator = Us.Coordinator();
    ContactLedger Ledger = TestLedger(TeamSide::Far, {ContactKind::Dig, ContactKind::Set});
    BallFlightPlan Set;
    PlannedContact Attack;
    CoordinatorContext Context;
};

} // namespace gameplay
