#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <span>

#include "gameplay/core/Identifiers.h"
#include "gameplay/core/TeamRoster.h"

namespace gameplay {

struct TeamCheckpoint;

enum class LiberoTransitionKind : std::int32_t { None = 0, LiberoEntered = 1, RegularReturned = 2 };

/// What the libero did at a dead ball.
struct LiberoTransition {
    LiberoTransitionKind Kind = LiberoTransitionKind::None;
    /// Who left the court for the libero, or came back.
    AthleteId Regular;
    int Slot = -1;

    bool operator==(const LiberoTransition&) const = default;
};

/// Who stands where. Six regulars keep their order of service; the team rotates through it, and the libero stands in
/// for a middle blocker of the back row.
///
///     net          A slot (0..5) is a place in the order of service: it belongs to one regular for the whole match.
///     4  3  2      A position (1..6) is a place on the court; position 1 serves.
///     5  6  1
class LineupController {
public:
    static constexpr int SlotCount = 6;

    /// `serviceOrder` holds the six regulars; `startingRotation` is the slot that begins in position 1.
    LineupController(TeamRoster roster, std::span<const AthleteId> serviceOrder, int startingRotation);
    /// The setter first, then each pair of a role three places apart.
    static LineupController CreateDefault(const TeamRoster& roster, int startingRotation);

    AthleteId LiberoId() const { return _liberoId; }
    /// The slot in position 1.
    int RotationIndex() const { return _rotationIndex; }
    /// How often the libero has come or gone.
    int ReplacementCount() const { return _replacementCount; }

    AthleteId RegularAtSlot(int slot) const { return _serviceOrder[static_cast<std::size_t>(slot)]; }
    AthleteId OccupantAtSlot(int slot) const { return slot == _liberoSlot ? _liberoId : RegularAtSlot(slot); }
    AthleteId OccupantAtPosition(int position) const { return OccupantAtSlot(SlotAtCourtPosition(position)); }
    int SlotAtCourtPosition(int position) const { return (position + _rotationIndex + SlotCount - 1) % SlotCount; }
    int CourtPositionOfSlot(int slot) const { return (slot - _rotationIndex + SlotCount) % SlotCount + 1; }
    /// None for an athlete who is not on court.
    std::optional<int> SlotOf(AthleteId athlete) const;
    std::optional<int> CourtPositionOf(AthleteId athlete) const;

    bool IsActive(AthleteId athlete) const { return SlotOf(athlete).has_value(); }
    bool IsFrontRow(AthleteId athlete) const;
    static constexpr bool IsFrontRowPosition(int position) { return position >= 2 && position <= 4; }
    /// The six on court, by slot.
    std::array<AthleteId, SlotCount> ActiveAthletes() const;
    /// False while the libero stands in position 1, before he leaves it for the serve.
    bool HasServer() const { return OccupantAtPosition(1) != _liberoId; }
    /// Raises when the libero would have to serve.
    AthleteId ServerId() const;

    bool IsLiberoOnCourt() const { return _liberoSlot >= 0; }
    std::optional<AthleteId> LiberoReplacedAthlete() const;

    void Rotate() { _rotationIndex = (_rotationIndex + 1) % SlotCount; }
    /// Lets the libero come on again.
    void OnRallyCompleted() { _rallyCompletedSinceLastReplacement = true; }
    /// Brings the libero on or off as the rules have it; at most one exchange a call.
    LiberoTransition ApplyLiberoPolicyAtDeadBall(bool servesNext);
    void Validate() const;

    /// Write and read the lineup's part of a team's record.
    void CaptureCheckpoint(TeamCheckpoint& checkpoint) const;
    void RestoreCheckpoint(const TeamCheckpoint& checkpoint);

private:
    /// The slot whose regular the libero may replace now, or -1.
    int EligibleSlot(bool servesNext) const;

    TeamRoster _roster;
    std::array<AthleteId, SlotCount> _serviceOrder{};
    AthleteId _liberoId;
    int _rotationIndex = 0;
    int _liberoSlot = -1;
    int _replacementCount = 0;
    bool _rallyCompletedSinceLastReplacement = true;
};

} // namespace gameplay
