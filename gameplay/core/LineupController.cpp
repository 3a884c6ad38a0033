/*
 * Works out who stands where from two numbers laid over a fixed order of service: the rotation
 * index and the slot the libero covers, -1 for none. Rotating moves no athlete in the array;
 * positions are computed from the index on each query, and the libero is laid over his slot only
 * when occupants are read. At a dead ball the policy step moves him on or off, so it has to run
 * after the rotation and before the server is asked for. A checkpoint carries the same state out
 * and back.
 */
#include "gameplay/core/LineupController.h"

#include <algorithm>
#include <utility>

#include "base/Errors.h"
#include "base/Format.h"
#include "gameplay/core/Checkpoint.h"

namespace gameplay {

// The libero is looked up in the member, since the parameter has been moved from by then; this
// relies on _roster being declared before _liberoId. A starting rotation of any sign is wrapped
// into 0..5: -1 gives (-1 + 6) % 6 = 5.
LineupController::LineupController(TeamRoster roster, std::span<const AthleteId> serviceOrder, int startingRotation)
    : _roster(std::move(roster)),
      _liberoId(_roster.Find(Role::Libero, 0)),
      _rotationIndex((startingRotation % SlotCount + SlotCount) % SlotCount) {
    if (serviceOrder.size() != SlotCount)
        throw base::InvalidOperationError(
            base::Format("Service order must have {0} slots, has {1}", SlotCount, serviceOrder.size()));
    for (std::size_t slot = 0; slot < serviceOrder.size(); ++slot) {
        const AthleteId id = serviceOrder[slot];
        if (!_roster.Contains(id))
            throw base::InvalidOperationError(base::Format("Service order references unknown athlete {0}", id));
        if (id == _liberoId) throw base::InvalidOperationError("Libero cannot be part of the service order");
        // Looks only at earlier slots, so a repeated athlete is caught at his second place.
        if (std::ranges::count(serviceOrder.first(slot), id) > 0)
            throw base::InvalidOperationError(base::Format("Athlete {0} appears twice in the service order", id));
        _serviceOrder[slot] = id;
    }
}

LineupController LineupController::CreateDefault(const TeamRoster& roster, int startingRotation) {
    const std::array order{roster.Find(Role::Setter, 0),        roster.Find(Role::OutsideHitter, 0),
                           roster.Find(Role::MiddleBlocker, 0), roster.Find(Role::Opposite, 0),
                           roster.Find(Role::OutsideHitter, 1), roster.Find(Role::MiddleBlocker, 1)};
    return {roster, order, startingRotation};
}

std::optional<int> LineupController::SlotOf(AthleteId athlete) const {
    // Compares occupants, not regulars: the athlete whom the libero replaces has no slot until he
    // returns.
    for (int slot = 0; slot < SlotCount; ++slot)
        if (OccupantAtSlot(slot) == athlete) return slot;
    return std::nullopt;
}

std::optional<int> LineupController::CourtPositionOf(AthleteId athlete) const {
    const std::optional<int> slot = SlotOf(athlete);
    return slot ? std::optional(CourtPositionOfSlot(*slot)) : std::nullopt;
}

bool LineupController::IsFrontRow(AthleteId athlete) const {
    const std::optional<int> position = CourtPositionOf(athlete);
    return position && IsFrontRowPosition(*position);
}

std::array<AthleteId, LineupController::SlotCount> LineupController::ActiveAthletes() const {
    auto athletes = _serviceOrder;
    if (IsLiberoOnCourt()) athletes[static_cast<std::size_t>(_liberoSlot)] = _liberoId;
    return athletes;
}

AthleteId LineupController::ServerId() const {
    const AthleteId server = OccupantAtPosition(1);
    if (server == _liberoId)
        throw base::InvalidOperationError("The libero never serves: it must leave position 1 before its team serves");
    return server;
}

std::optional<AthleteId> LineupController::LiberoReplacedAthlete() const {
    return IsLiberoOnCourt() ? std::optional(RegularAtSlot(_liberoSlot)) : std::nullopt;
}

// With the default order the middle blockers hold slots 2 and 5. At rotation 0 slot 5 is in
// position 6 and is chosen; at rotation 5 it is in position 1 and counts only if the team receives
// next.
int LineupController::EligibleSlot(bool servesNext) const {
    // Who serves next stands in position 1 himself.
    constexpr std::array Positions{6, 5, 1};
    for (const int position : std::span(Positions).first(servesNext ? 2 : 3)) {
        const int slot = SlotAtCourtPosition(position);
        if (_roster.RoleOf(RegularAtSlot(slot)) == Role::MiddleBlocker) return slot;
    }
    return -1;
}

LiberoTransition LineupController::ApplyLiberoPolicyAtDeadBall(bool servesNext) {
    LiberoTransition transition;
    if (IsLiberoOnCourt()) {
        const int position = CourtPositionOfSlot(_liberoSlot);
        // He stays in positions 5 and 6, and in 1 while his team receives. Covering slot 2 at
        // rotation 4 he is in position 5; one rotation later he is in 4 and must go off.
        if (position >= 5 || (position == 1 && !servesNext)) return {};
        transition = {LiberoTransitionKind::RegularReturned, RegularAtSlot(_liberoSlot), _liberoSlot};
        _liberoSlot = -1;
    } else {
        // Only coming on waits for a completed rally; going off never does, or he could be held in
        // the front row.
        const int slot = _rallyCompletedSinceLastReplacement ? EligibleSlot(servesNext) : -1;
        if (slot < 0) return {};
        transition = {LiberoTransitionKind::LiberoEntered, RegularAtSlot(slot), slot};
        _liberoSlot = slot;
    }
    // Reached only after an exchange, so a call that changes nothing leaves the permission to come
    // on intact.
    _rallyCompletedSinceLastReplacement = false;
    ++_replacementCount;
    return transition;
}

void LineupController::Validate() const {
    const auto athletes = ActiveAthletes();
    for (std::size_t slot = 0; slot < athletes.size(); ++slot)
        if (std::ranges::count(std::span(athletes).first(slot), athletes[slot]) > 0)
            throw base::InvalidOperationError(base::Format("Athlete {0} is active twice", athletes[slot]));
    if (!IsLiberoOnCourt()) return;
    const int position = CourtPositionOfSlot(_liberoSlot);
    // Position 1 passes, because he may stand there until the policy step takes him off for the
    // serve.
    if (IsFrontRowPosition(position))
        throw base::InvalidOperationError(base::Format("Libero occupies illegal position {0}", position));
}

void LineupController::CaptureCheckpoint(TeamCheckpoint& checkpoint) const {
    checkpoint.ServiceOrder.clear();
    for (const AthleteId id : _serviceOrder) checkpoint.ServiceOrder.push_back(id.Value);
    checkpoint.RotationIndex = _rotationIndex;
    checkpoint.LiberoSlot = _liberoSlot;
    checkpoint.ReplacementCount = _replacementCount;
    checkpoint.RallyCompletedSinceLastReplacement = _rallyCompletedSinceLastReplacement;
}

void LineupController::RestoreCheckpoint(const TeamCheckpoint& checkpoint) {
    const std::vector<std::int32_t>& order = checkpoint.ServiceOrder;
    bool valid = order.size() == SlotCount;
    for (std::size_t slot = 0; valid && slot < order.size(); ++slot) {
        const AthleteId id{order[slot]};
        // Counts over the whole list, so either copy of a duplicate fails; the loop stops at the
        // first bad entry.
        valid = _roster.Contains(id) && id != _liberoId && std::ranges::count(order, id.Value) == 1;
    }
    CheckpointGuard::Require(valid, "Invalid service order");
    // Checked before any field is written, since these values later serve as array indices and in
    // the modulo arithmetic.
    CheckpointGuard::Require(checkpoint.RotationIndex >= 0 && checkpoint.RotationIndex < SlotCount &&
                                 checkpoint.LiberoSlot >= -1 && checkpoint.LiberoSlot < SlotCount &&
                                 checkpoint.ReplacementCount >= 0,
                             "Invalid lineup");
    std::ranges::transform(order, _serviceOrder.begin(), [](std::int32_t id) { return AthleteId{id}; });
    _rotationIndex = checkpoint.RotationIndex;
    _liberoSlot = checkpoint.LiberoSlot;
    _replacementCount = checkpoint.ReplacementCount;
    _rallyCompletedSinceLastReplacement = checkpoint.RallyCompletedSinceLastReplacement;
    // Comes last because it needs rotation and libero slot together: each may be in range, yet
    // slot 2 at rotation 0 puts the libero in position 3.
    Validate();
}

} // namespace gameplay
