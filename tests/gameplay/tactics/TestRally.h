#pragma once

#include <optional>

#include <gtest/gtest.h>

#include "gameplay/tactics/Formations.h"
#include "tests/gameplay/tactics/TestFlight.h"
#include "tests/gameplay/tactics/TestTeam.h"

namespace gameplay {

/// The near team in the middle of a rally, and what it is told at each step. Its athletes stand at their bases.
struct TestRally : TestTeam {
    explicit TestRally(const GameplayTuning& tuning = {}, bool isUserControlled = false, int rotation = 0)
        : TestTeam(TeamSide::Near, tuning, rotation, isUserControlled) {
        Context.Phase = MatchPhase::InPlay;
        Context.Ledger = &Ledger;
        for (std::int32_t position = 1; position <= 6; ++position)
            Get(State.Lineup().OccupantAtPosition(position)).SnapTo(Place(Formations::Base(position)));
    }

    static Vec3 Place(TeamPoint place) { return TeamSpace::ToWorld(TeamSide::Near, place.U, place.V); }

    /// The ball flies, after those contacts of `team`, towards the side `next`.
    void Fly(const BallFlightPlan& flight, TeamSide team, std::initializer_list<ContactKind> contacts, TeamSide next) {
        Ledger = TestLedger(team, contacts);
        Flight.emplace(flight);
        Context.Plan = &*Flight;
        Context.NextContactSide = next;
        Expect(std::nullopt);
    }
    /// The next touch that is planned.
    void Expect(const std::optional<PlannedContact>& contact) {
        Contact = contact;
        Context.PlannedContact = Contact ? &*Contact : nullptr;
    }

    /// Decides without moving.
    void Decide(float now) {
        Context.Now = now;
        Coordinator().UpdateMovement(Context);
    }
    void RunUntil(float time) {
        while (Context.Now < time) {
            Decide(Context.Now + 1.0f / 60.0f);
            Step();
        }
    }

    TeamPoint TargetOf(AthleteId athlete) { return TeamSpace::ToLocal(TeamSide::Near, Get(athlete).Target()); }

    ContactLedger Ledger{1};
    CoordinatorContext Context;
    std::optional<BallFlightPlan> Flight;
    std::optional<PlannedContact> Contact;
};

inline void ExpectPlace(TeamPoint actual, TeamPoint expected) {
    EXPECT_NEAR(actual.U, expected.U, 1e-4f);
    EXPECT_NEAR(actual.V, expected.V, 1e-4f);
}

} // namespace gameplay
