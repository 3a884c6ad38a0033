/*
 * Decides where athletes stand before a rally and holds the receive pattern resolved for it.
 * PrepareReceivePattern stores the plan, and FirstAttackPlan gives it out once the reception has
 * started. A warm-up drill comes before the serve and receive formations, and a pattern replaces
 * the general receive formation. SnapToFormation puts the athletes straight onto the resulting
 * places.
 */
#include <algorithm>

#include "gameplay/tactics/Formations.h"
#include "gameplay/tactics/TeamCoordinator.h"

namespace gameplay {

// The reset must come first, as it clears what is stored here. A serving team keeps no plan, but
// PatternDefense still records that its pattern resolves.
void TeamCoordinator::PrepareReceivePattern(bool serving) {
    ResetReceivePattern();
    const std::optional<ReceiveAttackPlan> plan = ResolvePattern();
    if (!serving) _reception.Plan = plan;
    _reception.PatternDefense = plan.has_value();
}

void TeamCoordinator::ResetReceivePattern() {
    _reception = {};
    _blockExchange = {};
}

std::optional<ReceiveAttackPlan> TeamCoordinator::ResolvePattern() const {
    return ReceivePatterns::TryResolve(_team.ReceivePattern, _team.Lineup(), _team.Roster(), _team.DesignatedSetter(),
                                       Role::Opposite);
}

std::optional<ReceiveAttackPlan> TeamCoordinator::UpcomingReceivePlan() const {
    return SmallCast() ? std::nullopt : ResolvePattern();
}

// The pointer leads into _reception, so it must not be kept across a reset.
const ReceiveAttackPlan* TeamCoordinator::FirstAttackPlan() const {
    return _reception.Started && _reception.Plan ? &*_reception.Plan : nullptr;
}

// Gives 0, which is no court position, when the setter is not on court.
std::int32_t TeamCoordinator::SetterPosition() const {
    return _team.Lineup().CourtPositionOf(_team.DesignatedSetter()).value_or(0);
}

TeamPoint TeamCoordinator::ReceiveAnchor(std::int32_t position, const ReceiveAttackPlan* upcoming) const {
    // A plan already prepared comes before the upcoming one passed in.
    const ReceiveAttackPlan* plan = _reception.Plan ? &*_reception.Plan : upcoming;
    return plan ? plan->Definition().Anchor(position)
                : Formations::Receive(position, SetterPosition(), _tuning.ReceiveHidesOpposite);
}

TeamPoint TeamCoordinator::ServeAnchor(std::int32_t position) const {
    TeamPoint anchor = Formations::Serve(position);
    if (position != 1) return anchor;
    // Nobody gets beyond the free zone, and the match waits until the server stands at his spot.
    if (_tuning.ServiceSpotV > 0.0f)
        anchor.V = std::min(_tuning.ServiceSpotV, CourtGeometry::HalfLength + CourtGeometry::FreeZoneMargin());
    if (_tuning.ServiceSpotsVary) anchor.U = ServiceSpotU(_team.Roster().IndexOf(_team.Lineup().OccupantAtPosition(1)));
    return anchor;
}

// Steps of three through five spots give five neighbouring roster indexes five different places:
// index 0 takes 1.2, index 1 takes 3.4 and index 2 takes -0.4. The index must not be negative, or
// the remainder could point outside the array.
float TeamCoordinator::ServiceSpotU(std::int32_t rosterIndex) {
    constexpr std::array<float, 5> Spots{2.6f, 1.2f, -0.4f, -2.0f, 3.4f};
    return Spots[static_cast<std::size_t>((3 * rosterIndex + 1) % 5)];
}

TeamPoint TeamCoordinator::FormationAnchor(std::int32_t position, AthleteId athlete, bool serving,
                                           const ReceiveAttackPlan* upcoming) const {
    if (const auto drill = WarmUpAnchor(position, athlete)) return *drill;
    return serving ? ServeAnchor(position) : ReceiveAnchor(position, upcoming);
}

void TeamCoordinator::SnapToFormation(bool serving) {
    for (std::int32_t position = 1; position <= 6; ++position) {
        const AthleteId occupant = _team.Lineup().OccupantAtPosition(position);
        _team.Get(occupant).SnapTo(Floor(FormationAnchor(position, occupant, serving)));
    }
    if (Athlete* benched = _team.BenchedAthlete()) benched->SnapTo(Formations::BenchPosition(Side()));
}

// When this returns true the setter already has his target, so the caller must not send him
// elsewhere.
bool TeamCoordinator::HoldOriginalReceiveSetter(Athlete& athlete) {
    const ReceiveAttackPlan* plan = FirstAttackPlan();
    if (!plan || plan->Setter() != athlete.Id()) return false;
    StayPut(athlete, AthleteTask::Cover);
    return true;
}

} // namespace gameplay
