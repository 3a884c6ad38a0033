/*
 * Checks the one line of advice a server gets after the rally, from its end reason, the serve's
 * power, kind and aim, and how far it passed below the net's top. Rows in pairs differ in one
 * input, to show which one decides.
 */
#include "gameplay/simulation/ServeCoaching.h"

#include <gtest/gtest.h>

#include "gameplay/simulation/Labels.h"

namespace gameplay {
namespace {

// The default aim, 4.2 and 7.0, is near the side line; safeAim replaces it with a middle one at
// the same power.
constexpr ServeSummary Serve(float power, bool jump = false) { return {TeamSide::Near, power, jump, 4.2f, 7.0f, 0.5f}; }

TEST(ServeCoaching, SaysWhatWentWrongOrRight) {
    struct Row {
        RallyEndReason Reason;
        ServeSummary Serve;
        float NetBelow;
        std::string_view Line;
    };
    constexpr ServeSummary safeAim{TeamSide::Near, 0.65f, false, 0.0f, 5.0f, 0.5f};
    // A power of 0.7 is already hard and 0.69 is not, for an ace. On a miss at 0.65 the aim
    // decides: near the line it is blamed, in the middle the power is. A jump serve has lines of
    // its own.
    const Row rows[] = {
        {RallyEndReason::ServeIntoNet, Serve(0.6f), 0.62f, labels::ServeTooSoft},
        {RallyEndReason::ServeIntoNet, Serve(0.6f), 0.0f, labels::ServeAimDeeper},
        {RallyEndReason::ServeIntoNet, Serve(0.9f, true), 0.62f, labels::JumpServeIntoNet},
        {RallyEndReason::ServeOut, Serve(0.65f), 0.0f, labels::ServeAimedAtLine},
        {RallyEndReason::ServeOut, Serve(0.7f), 0.0f, labels::ServeTooHard},
        {RallyEndReason::ServeAntenna, safeAim, 0.0f, labels::ServeTooHard},
        {RallyEndReason::ServeOut, Serve(0.65f, true), 0.0f, labels::JumpServeMissed},
        {RallyEndReason::Ace, Serve(0.7f), 0.0f, labels::HardServeAce},
        {RallyEndReason::Ace, Serve(0.69f), 0.0f, labels::PlacedAce},
        {RallyEndReason::Ace, Serve(0.69f, true), 0.0f, labels::JumpServeAce},
        {RallyEndReason::AttackKill, Serve(1.0f), 0.0f, ""},
    };
    for (const Row& row : rows) EXPECT_EQ(ServeCoaching::ForRallyEnd(row.Reason, row.Serve, row.NetBelow), row.Line);
}

} // namespace
} // namespace gameplay
