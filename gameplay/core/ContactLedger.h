#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <vector>

#include "gameplay/core/Contact.h"

namespace gameplay {

/// The book of a rally's contacts. Knows how many hits a team has left, and who may touch the ball next.
class ContactLedger {
public:
    static constexpr int MaxTeamHits = 3;

    explicit ContactLedger(std::int32_t matchId) : _matchId(matchId) {}

    void ResetForRally();

    std::int32_t MatchId() const { return _matchId; }
    /// Whose hits are being counted; nobody's before the first contact.
    std::optional<TeamSide> PossessionTeam() const { return _state.PossessionTeam; }
    int HitsUsed() const { return _state.HitsUsed; }
    int HitsUsedBy(TeamSide team) const { return _state.PossessionTeam == team ? _state.HitsUsed : 0; }
    int RemainingHits(TeamSide team) const { return MaxTeamHits - HitsUsedBy(team); }
    std::optional<TeamSide> LastTouchTeam() const { return _state.LastTouchTeam; }
    std::optional<AthleteId> LastContactAthlete() const { return _state.LastContactAthlete; }
    std::optional<ContactKind> LastKind() const { return _state.LastKind; }

    /// This rally's contacts, oldest first. Valid until the next one.
    const std::vector<ContactRecord>& Records() const { return _records; }
    const ContactRecord* LastRecord() const { return _records.empty() ? nullptr : &_records.back(); }
    bool HasAnyContact() const { return !_records.empty(); }

    /// Whether that contact would be legal now.
    ContactLegality Evaluate(TeamSide team, AthleteId athlete, ContactKind kind) const;
    /// Raises when the contact is not legal: none may be planned that is not.
    ContactRecord Register(std::int32_t rallyId, std::int64_t tick, TeamSide team,
                           std::span<const AthleteId> participants, ContactKind kind, Vec3 position,
                           Vec3 incomingVelocity, Vec3 outgoingVelocity, float quality);

    std::int32_t CheckpointNextActionId() const { return _nextActionId; }
    void SetCheckpointNextActionId(std::int32_t id);

private:
    /// What a new rally forgets.
    struct RallyState {
        std::optional<TeamSide> PossessionTeam;
        int HitsUsed = 0;
        std::optional<TeamSide> LastTouchTeam;
        std::optional<AthleteId> LastContactAthlete;
        std::optional<ContactKind> LastKind;
    };

    std::int32_t _matchId;
    std::int32_t _nextActionId = 1;
    RallyState _state;
    std::vector<ContactRecord> _records;
};

} // namespace gameplay
