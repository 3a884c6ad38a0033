/*
 * Sets up one side of a match and answers questions about its athletes by id. The constructor
 * turns the roster into athletes on the bench, gives them the same tuning, and only then builds
 * the coordinator, which receives the team itself. The athletes in turn call back into the
 * coordinator to limit their drift in a block.
 */
#include "gameplay/tactics/TeamState.h"

#include "base/Errors.h"
#include "gameplay/tactics/Formations.h"
#include "gameplay/tactics/TeamCoordinator.h"

namespace gameplay {

std::size_t TeamAthletes::IndexOf(AthleteId id) const {
    for (std::size_t i = 0; i < _athletes.size(); ++i)
        if (_athletes[i].Id() == id) return i;
    throw base::ArgumentError("Athlete " + id.ToString() + " is not in the team");
}

TeamState::TeamState(TeamSide side, const TeamRoster& roster, const LineupController& lineup,
                     const OpponentProfile& profile, bool isUserControlled, const CourtGeometry& geometry,
                     const GameplayTuning& tuning)
    : ReadReactionDelay(profile.ReactionDelay),
      _side(side),
      _roster(roster),
      _lineup(lineup),
      _profile(profile),
      _isUserControlled(isUserControlled),
      _designatedSetter(_roster.Find(Role::Setter, 0)) {
    std::optional<Athlete::RunThroughProfile> runThrough;
    if (tuning.ApproachRunThrough)
        runThrough = {tuning.ApproachRunAccel, tuning.ApproachPlantSpeed, tuning.ApproachPlantBrake,
                      tuning.ApproachRunSlack, tuning.BroadJumpMax,       tuning.SpikeBroadJump,
                      tuning.TipBroadJump,     tuning.BackRowBroadJumpMax};

    // With room for `TeamRoster::Size` athletes from the start, `emplace_back` does not relocate
    // those already built.
    _athletes._athletes.reserve(TeamRoster::Size);
    for (const RosterAthlete& info : _roster.Athletes()) {
        Athlete& athlete = _athletes._athletes.emplace_back(info, side, Formations::BenchPosition(side));
        athlete.SetFacingDegrees = tuning.SetFacingDegrees;
        athlete.BlockDriftCarry = tuning.BlockDriftCarry;
        athlete.PreparedJumpOnly = tuning.AttackAfterFollowThrough;
        athlete.RunThrough = runThrough;
    }
    _coordinator = std::make_unique<TeamCoordinator>(*this, geometry, tuning);
    // The callback keeps `this`, which stays valid because a team can be neither copied nor moved.
    for (Athlete& athlete : _athletes)
        athlete.BlockDriftLimit = [this](const Athlete& blocker, float drift, float airTime) {
            return _coordinator->LimitBlockDrift(blocker, drift, airTime);
        };
}

// Defined here because `unique_ptr` needs the complete `TeamCoordinator` to delete it.
TeamState::~TeamState() = default;

std::int32_t TeamState::SkillLevel(AthleteId athlete, SkillLine line) const {
    // Without any skills the roster is not searched at all.
    return Skills.Any() ? Skills.Level(_roster.IndexOf(athlete), line) : 0;
}

Athlete* TeamState::BenchedAthlete() {
    for (Athlete& athlete : _athletes)
        if (!_lineup.IsActive(athlete.Id())) return &athlete;
    // Null when the lineup has everybody on court.
    return nullptr;
}

} // namespace gameplay
