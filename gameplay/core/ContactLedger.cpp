/*
 * Books the touches of a rally and applies the hit rules to them. `Register` asks `Evaluate`
 * first, then updates the running state, then appends a record built from that state, so a refused
 * contact leaves the book unchanged.
 */
#include "gameplay/core/ContactLedger.h"

#include "base/Errors.h"
#include "base/Format.h"
#include "gameplay/core/Checkpoint.h"

namespace gameplay {

void ContactLedger::ResetForRally() {
    _records.clear();
    // The action counter lies outside this state, so contact numbers run on from one rally to the
    // next.
    _state = {};
}

ContactLegality ContactLedger::Evaluate(TeamSide team, AthleteId athlete, ContactKind kind) const {
    // Before the first contact the possession is empty and equals no team, so any opening touch is
    // legal. A team that takes the ball over starts afresh in the same way.
    if (kind == ContactKind::Block || _state.PossessionTeam != team) return ContactLegality::Legal();
    if (_state.HitsUsed >= MaxTeamHits) return ContactLegality::Illegal(ContactIllegality::FourHits);
    // The same athlete may follow his own block with another touch.
    if (_state.LastContactAthlete == athlete && _state.LastKind != ContactKind::Block)
        return ContactLegality::Illegal(ContactIllegality::DoubleContact);
    return ContactLegality::Legal();
}

ContactRecord ContactLedger::Register(std::int32_t rallyId, std::int64_t tick, TeamSide team,
                                      std::span<const AthleteId> participants, ContactKind kind, Vec3 position,
                                      Vec3 incomingVelocity, Vec3 outgoingVelocity, float quality) {
    // Must come before `front()`, which is undefined on an empty span. Only this first participant
    // is checked and remembered for double contacts.
    if (participants.empty()) throw base::ArgumentError("A contact needs at least one participant");
    const AthleteId athlete = participants.front();
    const ContactLegality legality = Evaluate(team, athlete, kind);
    if (!legality.IsLegal)
        throw base::InvalidOperationError(
            base::Format("Illegal contact registered: {0} ({1} by {2} for {3}). The planner must not schedule illegal "
                         "contacts.",
                         legality.Reason, kind, athlete, team));

    // The reset precedes the count, so a new team's touch is its first hit. If Near has used 2 and
    // Far blocks, Far holds the ball with 0 hits used and 3 left; Far's next dig makes it 1 and 2.
    if (_state.PossessionTeam != team) _state.HitsUsed = 0;
    if (ConsumesTeamHit(kind)) ++_state.HitsUsed;
    _state.PossessionTeam = team;
    _state.LastTouchTeam = team;
    _state.LastContactAthlete = athlete;
    _state.LastKind = kind;

    return _records.emplace_back(ContactRecord{.MatchId = _matchId,
                                               .RallyId = rallyId,
                                               .ContactActionId = _nextActionId++,
                                               .SimulationTick = tick,
                                               .Team = team,
                                               .Participants = {participants.begin(), participants.end()},
                                               .Kind = kind,
                                               .Position = position,
                                               .IncomingVelocity = incomingVelocity,
                                               .OutgoingVelocity = outgoingVelocity,
                                               .RemainingLegalHits = MaxTeamHits - _state.HitsUsed,
                                               .Quality = quality});
}

void ContactLedger::SetCheckpointNextActionId(std::int32_t id) {
    CheckpointGuard::Require(id > 0, "Invalid contact counter");
    _nextActionId = id;
}

} // namespace gameplay
