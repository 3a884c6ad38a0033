/*
 * Tests the checkpoint taken at the start of a point: that it survives the trip through JSON, that
 * old ones are repaired on loading and that damaged ones are refused with a precise reason. Most
 * tests start from one shared pristine checkpoint, change a copy and pass it to RestorePointStart,
 * which validates it and builds a new match. The probe forces rally ends and odd counter values
 * that would take long to reach by playing.
 */
#include <bit>
#include <functional>
#include <limits>

#include <gtest/gtest.h>

#include "base/RecordJson.h"
#include "gameplay/simulation/MatchSimulation.h"

namespace gameplay {

struct PointStartTest;
template <>
struct MatchProbe<PointStartTest> {
    static void Play(MatchSimulation& match, TeamSide scorer) {
        // Passes the current rally id, so the end applies to the rally being played.
        match.EndRally(RallyEndReason::AttackOut, scorer, match._rules.RallyId(), "OUT");
    }
    // Goes through the ball's own restore with an otherwise default checkpoint, so more than the
    // event counter is reset; it is meant for a match that has not got going yet.
    static void CountBallEventsFrom(MatchSimulation& match, std::int32_t next) {
        PointStartCheckpoint counters;
        counters.NextBallEvent = next;
        counters.NextBallSegment = 1;
        match._ball.RestoreCheckpoint(counters);
    }
    static void BlockInputAt(MatchSimulation& match, double time) {
        match._command.LastHumanBlockInput[TeamSide::Near] = time;
    }
};
using Probe = MatchProbe<PointStartTest>;

namespace {

// Built once and shared, as making a match for every case is needless work. The checkpoint is
// copied out before the temporary match dies; callers copy it again before changing it.
const PointStartCheckpoint& First() {
    static const PointStartCheckpoint checkpoint = *MatchSimulation(MatchConfig()).LatestPointStartCheckpoint();
    return checkpoint;
}

// Takes the detour through text on purpose, so that a field lost or rounded in JSON shows up as a
// difference.
std::unique_ptr<MatchSimulation> Reloaded(const PointStartCheckpoint& checkpoint) {
    return MatchSimulation::RestorePointStart(base::FromJson<PointStartCheckpoint>(base::ToJson(checkpoint)));
}

TEST(PointStart, ComesBackFromItsTextAsItWas) {
    MatchConfig config;
    // Uses the top bit and more digits than a double can hold, so a seed that passed through a
    // signed or floating-point number would come back changed.
    config.Seed = 0xFEDC'BA98'7654'3210u;
    config.UserTeam = TeamSide::Far;
    config.OpponentProfile.Trait = TeamTrait::SecondWind;
    MatchSimulation match(config);
    Probe::CountBallEventsFrom(match, 10);
    for (int i = 0; i < 10; ++i) match.Step();
    // Dividing by three tends to give a time without a short decimal form, which must still come
    // back to the last bit.
    Probe::BlockInputAt(match, match.Clock().RealTimeElapsed() / 3.0);
    // The user plays Far, so the rival loses both points. That streak wakes its SecondWind trait,
    // and stepping past the dead ball brings the match to the next point start, whose checkpoint
    // is the one compared.
    for (int i = 0; i < 2; ++i) {
        Probe::Play(match, TeamSide::Far);
        while (match.Phase() == MatchPhase::DeadBall) match.Step();
    }
    const auto restored = Reloaded(*match.LatestPointStartCheckpoint());
    EXPECT_EQ(*restored->LatestPointStartCheckpoint(), *match.LatestPointStartCheckpoint());
    EXPECT_EQ(restored->Config().OpponentProfile, match.Config().OpponentProfile);
    // The altered profile has to be stored beside the base one; otherwise a restored match could
    // not find its way back once the streak ends.
    EXPECT_NE(restored->Config().OpponentProfile, restored->RivalBaseProfile()) << "two points lost in a row";
    EXPECT_EQ(restored->Phase(), MatchPhase::PreServe);
}

TEST(PointStart, RepairsWhatOldMatchesCouldNotKnow) {
    PointStartCheckpoint checkpoint = First();
    // The version is what asks for the repair: speed 0.3 becomes 1, a zero acceleration time 0.12
    // and a zero reaction 1.
    checkpoint.RulesVersion = PointStartCheckpoint::LegacyRulesVersion;
    checkpoint.Config.GameSpeed = 0.3f;
    checkpoint.Config.UserRoster.Athletes[0].Attributes.AccelerationSeconds = 0.0f;
    checkpoint.Config.UserRoster.Athletes[0].Attributes.Reaction = 0.0f;
    const auto restored = Reloaded(checkpoint);
    EXPECT_EQ(restored->Config().GameSpeed, 1.0f);
    const AthleteAttributes& attributes = restored->UserTeam().Roster().Athletes()[0].Attributes;
    EXPECT_EQ(attributes.AccelerationSeconds, 0.12f);
    EXPECT_EQ(attributes.Reaction, 1.0f);
}

TEST(PointStart, SaysWhatIsWrongWithIt) {
    using C = PointStartCheckpoint;
    // Each row gives the tail of the expected message and one change that breaks an otherwise
    // valid checkpoint, so the check under test is the one that has to speak up.
    const struct {
        std::string Reason;
        std::function<void(C&)> Spoil;
    } cases[] = {
        {": Unsupported version", [](C& c) { c.RulesVersion = "another"; }},
        {": Unsupported version", [](C& c) { c.RandomVersion = "another"; }},
        {": Missing point state", [](C& c) { c.RandomStreams.pop_back(); }},
        {": Invalid counters", [](C& c) { c.PrepaidSteps = c.Clock.MaxStepsPerAdvance; }},
        {": Non-finite number", [](C& c) { c.PhaseTimer = std::numeric_limits<float>::infinity(); }},
        {": Invalid point boundary", [](C& c) { c.PhaseTimer = 0.0f; }},
        {": Invalid point boundary", [](C& c) { c.ReceptionFailureSegment = -2; }},
        {": Invalid team side", [](C& c) { c.Config.UserTeam = 2; }},
        {": Non-finite number", [](C& c) { c.Config.Tuning.TipBroadJump = std::numeric_limits<float>::quiet_NaN(); }},
        {": Invalid skill levels",
         [](C& c) {
             c.Config.UserSkillLevels = {1, 2, 3};
         }},
        {": Invalid skill levels",
         [](C& c) {
             c.Config.UserSkillLevels.resize(4);
             c.Config.SkillLineCount = 1227133514; // times seven, in 32 bits, that is 6
         }},
        {": Invalid skill level", [](C& c) { c.Config.UserSkillLevels.assign(35, 10); }},
        {": Invalid roster", [](C& c) { c.Config.OpponentRoster.Athletes.pop_back(); }},
        {": Invalid role", [](C& c) { c.Config.UserRoster.Athletes[0].Role = 9; }},
        {": Invalid clock", [](C& c) { c.Clock.MaxStepsPerAdvance = 601; }},
        {": Invalid trait streak", [](C& c) { c.TraitLostInARow = c.TraitWonInARow = 1; }},
        {": Random stream mismatch", [](C& c) { ++c.RandomStreams[3].Seed; }},
        {": Invalid contact counter", [](C& c) { c.NextContactAction = 0; }},
        {": Invalid team timing", [](C& c) { c.Teams[1].ReadReactionDelay = 0.7f; }},
        {": Invalid team timing",
         [](C& c) {
             // The time is stored as the raw bits of a double and counts only with its flag set.
             // Five seconds lies ahead of a match that has not been stepped, so the input would
             // come from the future.
             c.HasLastHumanBlockInput[0] = true;
             c.LastHumanBlockInputBits[0] = std::bit_cast<std::int64_t>(5.0);
         }},
        {": Invalid athlete state", [](C& c) { c.Teams[0].Athletes[1] = c.Teams[0].Athletes[0]; }},
        {": Invalid athlete velocity", [](C& c) { c.Teams[0].Athletes[1].Velocity.Y = 0.01f; }},
        {": Invalid ball counters", [](C& c) { c.NextBallEvent = 0; }},
        {": Invalid court readiness revision", [](C& c) { c.CourtReadinessRevision = -1; }},
        {"", [](C& c) { c.Config.UserReadReactionDelay = 5.0f; }},
    };
    for (const auto& [reason, spoil] : cases) {
        // A fresh copy for every row, or the damage would pile up and an earlier check would
        // answer for a later one.
        PointStartCheckpoint checkpoint = First();
        spoil(checkpoint);
        try {
            // Restored directly and not by Reloaded, since JSON has no number for the infinity and
            // NaN that some rows plant.
            MatchSimulation::RestorePointStart(checkpoint);
            // Reached only if nothing was thrown.
            ADD_FAILURE() << "accepted: " << reason;
        } catch (const base::ArgumentError& error) {
            // The right-hand side is a std::string, so the text is compared and not the pointer.
            // The last row has an empty reason and expects the bare message.
            EXPECT_EQ(error.what(), "Invalid point checkpoint" + reason);
        }
    }
}

} // namespace
} // namespace gameplay
