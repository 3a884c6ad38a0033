/*
 * Saves the state of a match at the start of a point and builds a match again from that saved
 * state. Capturing gathers rules, clock, counters, random streams and the state of both teams into
 * one new checkpoint and stores it as the latest. Restoring checks the outer frame, constructs a
 * match from the saved configuration, writes the parts back with further checks on the way, and
 * finishes by capturing again. Both directions must agree on the stream places and on the team
 * index, and the order of restoring matters because later steps read what earlier ones put back.
 */
#include <algorithm>
#include <array>
#include <bit>
#include <cmath>
#include <exception>
#include <set>

#include "gameplay/simulation/ConfigurationCheckpoint.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "gameplay/tactics/TeamCoordinator.h"

namespace gameplay {

using CheckpointGuard::Require;

namespace {

// The places of the streams in a checkpoint. The brains follow by side.
constexpr std::size_t RootPlace = 0;
constexpr std::size_t SolverPlace = 1;
constexpr std::size_t FirstBrainPlace = 2;
// Root, solver and one brain for each of two sides: the brains sit at 2 + side index, so at 2 and
// 3. CheckFrame refuses any other number of streams, so a new stream needs both a place and a
// higher count.
constexpr std::size_t StreamCount = 4;

// A restore accepts these rules versions and refuses any other. Capturing writes only the current
// one.
constexpr std::array SupportedRules{
    PointStartCheckpoint::CurrentRulesVersion,         PointStartCheckpoint::AirContactFrameRulesVersion,
    PointStartCheckpoint::ContactStanceRulesVersion,   PointStartCheckpoint::TrimmedDiveRulesVersion,
    PointStartCheckpoint::NaturalMovementRulesVersion, PointStartCheckpoint::PreviousRulesVersion,
    PointStartCheckpoint::LegacyRulesVersion};

// Runs before a match is built, since Restore and RestoreTeam index the teams and streams without
// checking their sizes. Checks that need the restored clock or the roster wait for RestoreTeam.
void CheckFrame(const PointStartCheckpoint& c) {
    Require(c.SchemaVersion == PointStartCheckpoint::CurrentSchemaVersion &&
                std::ranges::find(SupportedRules, std::string_view(c.RulesVersion)) != SupportedRules.end() &&
                c.RandomVersion == DeterministicRandom::AlgorithmVersion,
            "Unsupported version");
    Require(c.Teams.size() == 2 && c.RandomStreams.size() == StreamCount, "Missing point state");
    // The prepaid steps must stay below the clock's limit for one advance: with a limit of 8, the
    // values 0 to 7 pass.
    Require(c.NextOpportunity >= 1 && c.PrepaidSteps >= 0 && c.PrepaidSteps < c.Clock.MaxStepsPerAdvance &&
                c.IdleCounter >= 0 && c.WatchdogCount >= 0,
            "Invalid counters");
    // Infinity would pass the comparisons that follow, so finiteness has its own check.
    RequireFinite(c.PhaseTimer, c.RallyStartSimTime, c.ServeContactSimTime);
    Require(c.PhaseTimer > 0.0f && c.RallyStartSimTime >= 0.0f && c.ServeContactSimTime >= 0.0f &&
                c.ReceptionFailureSegment >= -1 && c.OfferedReceptionSegment >= -1,
            "Invalid point boundary");
    // Restore casts this number straight to TeamSide, so it has to pass the guard first.
    CheckpointGuard::Side(c.ReceptionFailureTeam);
}

} // namespace

// The new checkpoint replaces Latest only once it is complete. If a step throws, the previous one
// stays in place and CaptureDue is not cleared.
void MatchSimulation::CapturePointStart() {
    auto checkpoint = std::make_shared<PointStartCheckpoint>();
    PointStartCheckpoint& c = *checkpoint;
    c.SchemaVersion = PointStartCheckpoint::CurrentSchemaVersion;
    c.RulesVersion = PointStartCheckpoint::CurrentRulesVersion;
    c.RandomVersion = DeterministicRandom::AlgorithmVersion;
    c.RallyId = _rules.RallyId();
    c.CourtReadinessRevision = _court.Revision;
    c.CourtPresentationRequired = _court.PresentationRequired;
    c.CourtPresentationReady = _court.PresentationReady;
    c.Config = ConfigurationCheckpoint::Capture(*this);
    c.Rules = _rules.CaptureCheckpoint();
    c.Clock = _clock.CaptureCheckpoint();
    c.NextContactAction = _ledger.CheckpointNextActionId();
    c.NextOpportunity = _prompt.NextOpportunity;
    c.PrepaidSteps = _phase.PrepaidSteps;
    c.IdleCounter = _prompt.IdleCounter;
    c.WatchdogCount = _phase.WatchdogCount;
    c.PhaseTimer = _phase.Timer;
    c.RallyStartSimTime = _phase.RallyStartSimTime;
    c.ServeContactSimTime = _serve.ContactSimTime;
    c.ReceptionFailureSegment = _reception.FailureSegment;
    c.OfferedReceptionSegment = _reception.OfferedSegment;
    c.ReceptionFailureTeam = static_cast<std::int32_t>(_reception.FailureTeam);
    c.ReceptionFailure = _reception.Failure;
    CaptureTraitState(c);
    _ball.CaptureCheckpoint(c);

    // Both vectors get their full size before CaptureTeam runs, because it writes into them by
    // index.
    c.RandomStreams.resize(StreamCount);
    c.RandomStreams[RootPlace] = _rng.CaptureCheckpoint();
    c.RandomStreams[SolverPlace] = _solver.CaptureRandomCheckpoint();
    c.Teams.resize(2);
    for (const TeamSide side : BothSides) CaptureTeam(side, c);

    _checkpoint.Latest = std::move(checkpoint);
    _checkpoint.CaptureDue = false;
}

// Athletes are appended, so the team entry must start empty, as it does in a new checkpoint. The
// brain writes its own state into the team entry and returns the state of its random stream.
void MatchSimulation::CaptureTeam(TeamSide side, PointStartCheckpoint& c) const {
    const auto index = static_cast<std::size_t>(side);
    const TeamState& team = Team(side);
    TeamCheckpoint& t = c.Teams[index];
    t.QuickUnlocked = team.QuickUnlocked;
    t.ReadReactionDelay = team.ReadReactionDelay;
    t.HelperShoulderDirection = team.Coordinator().CheckpointHelperShoulderDirection();
    for (const Athlete& athlete : team.Athletes()) t.Athletes.push_back(athlete.CaptureCheckpoint());
    team.Coordinator().CaptureLiberoExchange(t);
    team.Lineup().CaptureCheckpoint(t);
    c.RandomStreams[FirstBrainPlace + index] = _brains[side]->CaptureCheckpoint(t);

    const double blockInput = _command.LastHumanBlockInput[side];
    // A time that is not finite is saved as a cleared flag with zero bits. A finite one is saved
    // by its bit pattern, so it comes back exactly.
    c.HasLastHumanBlockInput[index] = std::isfinite(blockInput);
    c.LastHumanBlockInputBits[index] = std::isfinite(blockInput) ? std::bit_cast<std::int64_t>(blockInput) : 0;
}

void MatchSimulation::CaptureTraitState(PointStartCheckpoint& checkpoint) const {
    checkpoint.TraitLostInARow = _rival.LostInARow;
    checkpoint.TraitWonInARow = _rival.WonInARow;
    checkpoint.TraitWonLastOnBlock = _rival.WonLastOnBlock;
}

// The caller gets a completely restored match or an exception. A failed check comes out as an
// ArgumentError with the original error nested in it; other kinds of exception pass through
// unchanged.
std::unique_ptr<MatchSimulation> MatchSimulation::RestorePointStart(const PointStartCheckpoint& checkpoint) {
    try {
        CheckFrame(checkpoint);
        std::unique_ptr<MatchSimulation> match(
            new MatchSimulation(ConfigurationCheckpoint::Restore(checkpoint.Config), false));
        match->Restore(checkpoint);
        return match;
    } catch (const base::InvalidOperationError&) {
        std::throw_with_nested(base::ArgumentError("Invalid point checkpoint"));
    }
}

// Rules and clock go first: the trait state reads the last result, and RestoreTeam reads the
// serving team and the elapsed real time.
void MatchSimulation::Restore(const PointStartCheckpoint& c) {
    _rules.RestoreCheckpoint(c.Rules, c.RallyId);
    _clock.RestoreCheckpoint(c.Clock);
    RestoreTraitState(c);
    _rng.RestoreCheckpoint(c.RandomStreams[RootPlace]);
    _solver.RestoreRandomCheckpoint(c.RandomStreams[SolverPlace]);
    _ledger.SetCheckpointNextActionId(c.NextContactAction);

    _reception.Failure = c.ReceptionFailure;
    _reception.FailureSegment = c.ReceptionFailureSegment;
    _reception.FailureTeam = static_cast<TeamSide>(c.ReceptionFailureTeam);
    _reception.OfferedSegment = c.OfferedReceptionSegment;
    _prompt.NextOpportunity = c.NextOpportunity;
    _prompt.IdleCounter = c.IdleCounter;
    _phase.PrepaidSteps = c.PrepaidSteps;
    _phase.WatchdogCount = c.WatchdogCount;
    _phase.Timer = c.PhaseTimer;
    _phase.RallyStartSimTime = c.RallyStartSimTime;
    _serve.ContactSimTime = c.ServeContactSimTime;

    for (const TeamSide side : BothSides) RestoreTeam(side, c);

    // Comes before the ball's own checkpoint, so that the saved ball state is written last.
    HoldBallAtServer();
    _ball.RestoreCheckpoint(c);
    Require(c.CourtReadinessRevision >= 0, "Invalid court readiness revision");
    _court.Revision = c.CourtReadinessRevision;
    // The restored match holds a checkpoint of its own from the start, marked with the current
    // rules version even if the source had an older one.
    CapturePointStart();
}

void MatchSimulation::RestoreTeam(TeamSide side, const PointStartCheckpoint& c) {
    const auto index = static_cast<std::size_t>(side);
    const TeamCheckpoint& t = c.Teams[index];
    const bool hasBlockInput = c.HasLastHumanBlockInput[index];
    const auto blockInput = std::bit_cast<double>(c.LastHumanBlockInputBits[index]);
    // The bits are checked even when the flag says there was no input; the zero bits written by
    // CaptureTeam decode to 0.0 and pass.
    RequireFinite(t.ReadReactionDelay, blockInput);
    // An input cannot be later than the restored clock: with 12.0 seconds elapsed, 12.0 passes and
    // 12.5 fails.
    Require(t.ReadReactionDelay >= 0.05f && t.ReadReactionDelay <= 0.6f &&
                (!hasBlockInput || (blockInput >= 0.0 && blockInput <= _clock.RealTimeElapsed())),
            "Invalid team timing");

    TeamState& team = Team(side);
    TeamCoordinator& coordinator = team.Coordinator();
    team.Lineup().RestoreCheckpoint(t);
    team.QuickUnlocked = t.QuickUnlocked;
    team.ReadReactionDelay = t.ReadReactionDelay;
    // The reset comes before the saved coordinator values, so that they are written onto the new
    // rally state and not under it.
    coordinator.ResetForRally();
    coordinator.SetCheckpointHelperShoulderDirection(t.HelperShoulderDirection);

    // Collects the different ids that belong to the roster. Since the list and the set must both
    // have the roster's size, each player appears exactly once: a duplicate or a stranger leaves
    // the set one short. No athlete is changed before this holds.
    std::set<std::int32_t> ids;
    for (const AthleteCheckpoint& athlete : t.Athletes)
        if (team.Roster().Contains(AthleteId{athlete.Id})) ids.insert(athlete.Id);
    Require(t.Athletes.size() == TeamRoster::Size && ids.size() == TeamRoster::Size, "Invalid athlete state");
    for (const AthleteCheckpoint& athlete : t.Athletes) team.Get(AthleteId{athlete.Id}).RestoreCheckpoint(athlete);

    coordinator.PrepareReceivePattern(side == _rules.ServingTeam());
    coordinator.RestoreLiberoExchange(t);
    _brains[side]->RestoreCheckpoint(t, c.RandomStreams[FirstBrainPlace + index]);
    if (hasBlockInput) _command.LastHumanBlockInput[side] = blockInput;
}

// At most one streak may be above zero: 3 lost and 0 won passes, 3 lost and 1 won does not.
void MatchSimulation::RestoreTraitState(const PointStartCheckpoint& c) {
    Require(c.TraitLostInARow >= 0 && c.TraitWonInARow >= 0 && (c.TraitLostInARow == 0 || c.TraitWonInARow == 0),
            "Invalid trait streak");
    _rival.LostInARow = c.TraitLostInARow;
    _rival.WonInARow = c.TraitWonInARow;
    _rival.WonLastOnBlock = c.TraitWonLastOnBlock;
    // Not saved in the checkpoint but taken from the restored rules, with -1 when there is no
    // result yet.
    _rival.CountedRally = _rules.LastResult() ? _rules.LastResult()->RallyId : -1;
    ApplyRivalTraitForPoint();
}

} // namespace gameplay
