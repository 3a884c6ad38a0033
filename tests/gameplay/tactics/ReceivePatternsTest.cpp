/*
 * Checks the table of receive patterns and how a pattern is matched to a lineup. TryResolve yields
 * a plan when the lineup fits and nothing otherwise; Get reads a table entry directly by pattern
 * and setter position. The tests go through the six rotations of the usual lineup and then through
 * cases that have no plan.
 */
#include "gameplay/tactics/ReceivePatterns.h"

#include <gtest/gtest.h>

#include "base/Errors.h"
#include "tests/gameplay/tactics/TestTeam.h"

namespace gameplay {
namespace {

using enum ReceivePattern;

std::optional<ReceiveAttackPlan> Resolve(const LineupController& lineup, ReceivePattern pattern = Option1) {
    return ReceivePatterns::TryResolve(pattern, lineup, DefaultRosters::PlayerClub(), TestTeam::Setter, Role::Opposite);
}

TEST(ReceivePatterns, TheTableKeepsItsOwnRules) { EXPECT_EQ(ReceivePatterns::Validate(), std::nullopt); }

TEST(ReceivePatterns, EveryRotationOfTheUsualLineupHasAPlan) {
    const TeamRoster roster = DefaultRosters::PlayerClub();
    for (int rotation = 0; rotation < 6; ++rotation) {
        LineupController lineup = LineupController::CreateDefault(roster, rotation);
        for (const bool withLibero : {false, true}) {
            // The second pass changes the same lineup, so the plan has to hold with the libero on
            // court too.
            if (withLibero) lineup.ApplyLiberoPolicyAtDeadBall(false);
            const auto plan = Resolve(lineup, Option2);
            ASSERT_TRUE(plan);
            EXPECT_EQ(plan->Definition().SetterPosition(), lineup.CourtPositionOf(TestTeam::Setter));
            EXPECT_FALSE(plan->IsReceiver(TestTeam::Setter));
            EXPECT_EQ(plan->TryLane(TestTeam::Setter), std::nullopt);
            int receivers = 0;
            // Each receiver adds one; the setter is never among the three.
            for (const AthleteId athlete : lineup.ActiveAthletes()) receivers += plan->IsReceiver(athlete);
            EXPECT_EQ(receivers, 3);
        }
    }
}

TEST(ReceivePatterns, OtherLineupsHaveNone) {
    using T = TestTeam;
    const TeamRoster roster = DefaultRosters::PlayerClub();
    // The usual order with Outside1 and Middle1 swapped, which puts a middle blocker next to the
    // setter.
    const std::array middleBesideSetter{T::Setter, T::Middle1, T::Outside1, T::Opposite, T::Outside2, T::Middle2};
    EXPECT_FALSE(Resolve(LineupController(roster, middleBesideSetter, 0)));

    LineupController liberoAtTheNet = LineupController::CreateDefault(roster, 0);
    // Rotating on without applying the policy again carries the libero into the front row, where
    // no plan fits.
    liberoAtTheNet.ApplyLiberoPolicyAtDeadBall(false);
    while (!liberoAtTheNet.IsFrontRow(T::Libero)) liberoAtTheNet.Rotate();
    EXPECT_FALSE(Resolve(liberoAtTheNet));

    EXPECT_FALSE(Resolve(LineupController::CreateDefault(roster, 0), Legacy));
}

TEST(ReceivePatterns, AsksOnlyForPatternsThatExist) {
    // The legacy pattern and setter position 0 answer with null, whereas position 7 or an unknown
    // pattern value throws.
    EXPECT_EQ(ReceivePatterns::Get(Legacy, 3), nullptr);
    EXPECT_EQ(ReceivePatterns::Get(Option1, 0), nullptr);
    EXPECT_EQ(ReceivePatterns::Get(Option2, 6)->Anchor(6), (TeamPoint{1.4f, 3}));
    EXPECT_THROW(ReceivePatterns::Get(Option2, 7), base::ArgumentOutOfRangeError);
    EXPECT_THROW(ReceivePatterns::Get(static_cast<ReceivePattern>(3), 1), base::ArgumentOutOfRangeError);
}

} // namespace
} // namespace gameplay
