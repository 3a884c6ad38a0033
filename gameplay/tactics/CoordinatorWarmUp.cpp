/*
 * Runs warm-up drills in which only part of the team may take part. SetWarmUp stores the drill,
 * works out who belongs to the cast and snaps those affected to their places; the rest are marked
 * Away. The other methods read that stored state to answer where an athlete stands, who takes the
 * first ball and who may block.
 */
#include "gameplay/tactics/Formations.h"
#include "gameplay/tactics/PlayPlanner.h"
#include "gameplay/tactics/TeamCoordinator.h"

namespace gameplay {
namespace {

constexpr TeamPoint FeedSpot{-0.6f, 5.6f};
/// Athletes who take no part wait in a line this far off the middle of the court.
constexpr float OffCourtU = 7.3f;

bool HasHitters(WarmUpCast cast) {
    return Has(cast, WarmUpCast::Hitters) || Has(cast, WarmUpCast::Middle) || Has(cast, WarmUpCast::LeftHitter) ||
           Has(cast, WarmUpCast::RightHitter);
}

WarmUpCast HitterIn(Lane lane) {
    switch (lane) {
        case Lane::Left:
            return WarmUpCast::LeftHitter;
        case Lane::Middle:
            return WarmUpCast::Middle;
        // Shares the final return, so a value that matches no case also counts as a right hitter.
        case Lane::Right:
            break;
    }
    return WarmUpCast::RightHitter;
}

} // namespace

void TeamCoordinator::SetWarmUp(WarmUpCast cast, bool fed, bool defending, bool serving) {
    // Compared before _warmUp is replaced, and _warmUp is replaced before InCast reads the new
    // cast.
    const bool changed = fed != _warmUp.Fed || defending != _warmUp.Defending;
    _warmUp = {true, fed, defending, cast};
    for (Athlete& athlete : _team.Athletes()) {
        const bool takesPart = InCast(athlete.Id());
        // Skips athletes whose part stays the same, except that participants are placed again when
        // feeding or defending changes.
        if (takesPart != athlete.Away && !(changed && takesPart)) continue;
        // Set before the place is looked up, because WarmUpAnchor sends those who are Away to the
        // waiting line.
        athlete.Away = !takesPart;
        if (const auto position = _team.Lineup().CourtPositionOf(athlete.Id()))
            athlete.SnapTo(Floor(FormationAnchor(*position, athlete.Id(), serving)));
    }
}

bool TeamCoordinator::InCast(AthleteId athlete) const {
    const std::optional<std::int32_t> position = _team.Lineup().CourtPositionOf(athlete);
    const WarmUpCast cast = _warmUp.Cast;
    if (!position) return false;
    if (cast == WarmUpCast::Everyone) return true;
    // Tested before the positions, so a setter in position 1 needs the Setter flag and not Server.
    if (athlete == _team.DesignatedSetter()) return Has(cast, WarmUpCast::Setter);
    if (*position == 1) return Has(cast, WarmUpCast::Server);
    if (!LineupController::IsFrontRowPosition(*position)) return HasPasser() && athlete == WarmUpFeeder();
    return Has(cast, WarmUpCast::Hitters) ||
           Has(cast,
               HitterIn(PlayPlanner::AttackLane(_team.Lineup(), _team.Roster(), _team.DesignatedSetter(), athlete)));
}

// Prefers a libero, then the first of positions 6, 5 and 1 that is not the setter: with the setter
// in 6 and no libero, position 5 feeds.
AthleteId TeamCoordinator::WarmUpFeeder() const {
    std::optional<AthleteId> first;
    for (const std::int32_t position : {6, 5, 1}) {
        const AthleteId athlete = _team.Lineup().OccupantAtPosition(position);
        if (athlete == _team.DesignatedSetter()) continue;
        if (_team.Roster().RoleOf(athlete) == Role::Libero) return athlete;
        if (!first) first = athlete;
    }
    // Filled in any case, since the setter can occupy only one of the three positions.
    return *first;
}

// An empty result means that the drill has no place of its own for this athlete.
std::optional<TeamPoint> TeamCoordinator::WarmUpAnchor(std::int32_t position, AthleteId athlete) const {
    if (!_warmUp.On) return std::nullopt;
    // The line is spaced by position: position 1 waits at v = 3.5 and position 6 at v = 11.
    if (_team.Get(athlete).Away)
        return TeamPoint{OffCourtU * SignZ(Side()), 1.5f * static_cast<float>(position) + 2.0f};
    if (_warmUp.Cast == WarmUpCast::Everyone && !_warmUp.Fed) return std::nullopt;

    const bool frontRow = LineupController::IsFrontRowPosition(position);
    if (_warmUp.Defending) {
        if (frontRow) return BlockBaseOf(DesiredBlockSpotOf(athlete));
        return athlete == WarmUpFeeder() ? std::optional(PasserSpot) : std::nullopt;
    }
    const AthleteId setter = _team.DesignatedSetter();
    // Comes before the front-row test, so a front-row setter is not sent to a hitter's approach.
    if (athlete == setter) return TeamPoint{_tuning.SetterSpotU, _tuning.SetterSpotV + 0.4f};
    if (frontRow)
        return Formations::ApproachStart(PlayPlanner::AttackLane(_team.Lineup(), _team.Roster(), setter, athlete),
                                         _tuning.ApproachStartV);
    if (athlete == WarmUpFeeder()) return _warmUp.Fed ? FeedSpot : PasserSpot;
    if (position == 1 && !_warmUp.Fed) return std::nullopt;
    return Formations::Base(position);
}

bool TeamCoordinator::TakesFirstBall(AthleteId athlete) const {
    return !SmallCast() || (HasPasser() && athlete == WarmUpFeeder());
}

bool TeamCoordinator::SmallCast() const { return _warmUp.On && _warmUp.Cast != WarmUpCast::Everyone; }
bool TeamCoordinator::CanBlock() const { return !_warmUp.On || HasHitters(_warmUp.Cast); }
// Does not look at _warmUp.On, so callers test that themselves.
bool TeamCoordinator::BlocksInWarmUp() const { return _warmUp.Defending && HasHitters(_warmUp.Cast); }
bool TeamCoordinator::BlocksOnCommitOnly() const { return SmallCast() && _team.IsUserControlled(); }
bool TeamCoordinator::HasPasser() const { return Has(_warmUp.Cast, WarmUpCast::Passer); }

bool TeamCoordinator::WarmUpBlocker(std::int32_t position, const Athlete& athlete) const {
    return _warmUp.On && BlocksInWarmUp() && !athlete.Away && LineupController::IsFrontRowPosition(position);
}

} // namespace gameplay
