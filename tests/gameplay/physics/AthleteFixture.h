/*
 * Gives the athlete tests one athlete, Ada, on an empty court, and the means to drive her by hand.
 * Time passes only through Step, at 60 steps a second, so a test knows exactly how much has gone
 * by. Planned builds a contact for Ada on the common segment, ready for the ground contact and
 * dive calls.
 */
#pragma once

#include <gtest/gtest.h>

#include "gameplay/physics/Athlete.h"
#include "tests/ExpectNear.h"

namespace gameplay {

/// One athlete of the near side, 2.4 m of standing reach, facing the net toward +Z.
class AthleteFixture : public testing::Test {
protected:
    static constexpr float StepSeconds = 1.0f / 60.0f;
    static constexpr std::int32_t Segment = 7;

    static RosterAthlete Person(float speed = 5.2f) {
        RosterAthlete person;
        person.Id = {3};
        person.Attributes.Speed = speed;
        person.Attributes.StandingReach = 2.4f;
        person.Attributes.JumpHeight = 0.9f;
        return person;
    }

    PlannedContact Planned(Vec3 point, ContactKind kind, bool dives = false) const {
        PlannedContact contact;
        contact.Athlete = Ada.Id();
        contact.Point = point;
        contact.Kind = kind;
        contact.SegmentId = Segment;
        contact.RequiresDive = dives;
        return contact;
    }

    void Step(int count = 1) {
        for (int i = 0; i < count; ++i) Ada.Step(StepSeconds, Court);
    }

    /// Steps until `done` holds; the seconds it took, infinite after five.
    template <typename Done>
    float SecondsUntil(Done done) {
        // The condition is tested before the first step, so one that already holds gives 0. After
        // 300 steps, 300 / 60 = 5 s, it gives up.
        for (int i = 0; i <= 300; ++i) {
            if (done()) return static_cast<float>(i) * StepSeconds;
            Step();
        }
        // Infinity fails both an upper limit and a comparison with a tolerance, so a condition
        // that is never met cannot pass unnoticed.
        return std::numeric_limits<float>::infinity();
    }

    static constexpr Athlete::RunThroughProfile RunThrough{.Accel = 9.0f,
                                                           .PlantSpeed = 2.4f,
                                                           .Brake = 8.0f,
                                                           .Slack = 0.35f,
                                                           .BroadJumpMax = 0.8f,
                                                           .SpikeBroadJump = 0.33f,
                                                           .TipBroadJump = 0.27f,
                                                           .BackRowBroadJumpMax = 1.9f};

    CourtGeometry Court;
    // Has to stand before Ada: members are built in the order they are declared, and she is built
    // from it.
    RosterAthlete Info = Person();
    Athlete Ada{Info, TeamSide::Near, {0.0f, 0.0f, -5.0f}};
};

} // namespace gameplay
