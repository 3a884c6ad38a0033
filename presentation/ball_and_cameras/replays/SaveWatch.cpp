/*
 * Gathers the saves and knock-downs of a rally and picks one to show after it. A contact first
 * settles the save before it and may then become the next candidate, so a save counts only once
 * another contact has followed. Knock-downs are found by looking at the athletes, which has to
 * happen while they are down. In the choice, a knock-down from before the finish goes ahead of the
 * kept save. Apart from this, the last function finds where a flight comes down.
 */
#include "presentation/ball_and_cameras/replays/SaveWatch.h"

#include "base/Format.h"
#include "gameplay/simulation/MatchSimulation.h"

using engine::Vec3;
using gameplay::ContactKind;
using gameplay::ContactRecord;
using gameplay::RallyEndReason;
using gameplay::TeamSide;

namespace presentation {
namespace {

/// Room for rounding between two clocks.
constexpr float SameMoment = 0.001f;

/// A point that somebody gave away shows the save alone.
SaveShowing ShowingAfter(RallyEndReason reason) {
    switch (reason) {
        case RallyEndReason::ServeIntoNet:
        case RallyEndReason::ServeOut:
        case RallyEndReason::ServeAntenna:
        case RallyEndReason::AttackOut:
        case RallyEndReason::AttackIntoNet:
        case RallyEndReason::AttackAntenna:
        case RallyEndReason::NoHitsRemaining:
            return SaveShowing::SaveOnly;
        // Every reason not named above, a newly added one included, shows the finish too.
        default:
            return SaveShowing::SaveThenFinish;
    }
}

// Gives each athlete a slot of his own as long as ids stay between 0 and 127: side index 1 and id
// 5 give 133. Two athletes in one slot would overwrite each other's noted action, and their falls
// would be spotted again and again.
std::size_t NoteOf(TeamSide side, gameplay::AthleteId athlete) {
    return static_cast<std::size_t>(gameplay::Index(side) * 128 + athlete.Value) % 256;
}

} // namespace

std::string SaveMoment::ToString() const {
    char time[24];
    std::snprintf(time, sizeof time, "%.2f", static_cast<double>(At));
    return base::Format("{0} by {1} {2} at {3}s", Kind, Team, Athlete, time);
}

Vec3 SaveMoment::FacingAlong(Vec3 source, TeamSide team) {
    const Vec3 flat = source.Horizontal();
    // A source of {3, 5, -4} becomes {0.6, 0, -0.8}. One that points almost straight up or down
    // has no usable direction on the floor, so a fixed one along z is taken for the team.
    return flat.Length() > 0.001f ? flat / flat.Length() : Vec3{0.0f, 0.0f, -SignZ(team)};
}

void SaveWatch::Publish(const gameplay::MatchEventPtr& event) {
    const auto* contact = gameplay::As<gameplay::ContactResolvedEvent>(event);
    if (!contact) return;
    Hear(contact->Record);
    // Shares ownership of the whole event while pointing at its record, so the record lives on
    // after the event was delivered.
    if (contact->IsBodyContact) _bodyContact = std::shared_ptr<const ContactRecord>(event, &contact->Record);
}

void SaveWatch::Hear(const ContactRecord& contact) {
    const float now = _match.Clock().SimTime();
    // A serve, or a clock that has run back, empties everything first, so this contact cannot
    // prove a save from before it.
    if (contact.Kind == ContactKind::Serve || WentBack(now)) Clear();
    if (_unproved && IsBetter(*_unproved, _kept, _match.Config().UserTeam)) _kept = _unproved;
    _unproved.reset();

    const SaveKind kind = KindOf(contact);
    if (kind == SaveKind::None) return;
    const auto& stance = _match.Team(contact.Team).Get(contact.PrimaryAthlete()).Action().ContactStance;
    // Without a stance, the athlete is taken to face the coming ball.
    const Vec3 facing = stance ? stance->ContactForward() : -contact.IncomingVelocity;
    _unproved = SaveMoment{.Number = ++_numbers,
                           .Kind = kind,
                           .Team = contact.Team,
                           .Athlete = contact.PrimaryAthlete(),
                           .At = now,
                           .Position = contact.Position,
                           .Incoming = contact.IncomingVelocity,
                           .Facing = SaveMoment::FacingAlong(facing, contact.Team)};
}

/// A point has been begun anew.
bool SaveWatch::WentBack(float now) const {
    // The time of a fall is worked out from the elapsed time of an action and may lie a hair after
    // the clock: a fall at 12.0004 with the clock at 12.0 does not count as gone back.
    return (_kept && now < _kept->At) || (_unproved && now < _unproved->At) ||
           (_knockdown && now < _knockdown->At - SameMoment);
}

SaveKind SaveWatch::KindOf(const ContactRecord& contact) const {
    if (contact.Kind != ContactKind::Dig) return SaveKind::None;
    // Reads what the athlete is doing now, so this has to be asked at the moment of the contact. A
    // dig in a dive counts in any case, one without a dive only when it is a great one.
    const gameplay::AthleteAction& action = _match.Team(contact.Team).Get(contact.PrimaryAthlete()).Action();
    if (action.Kind() != gameplay::AthleteActionKind::Dive)
        return gameplay::MatchSimulation::IsGreatDig(contact, _match.Tuning()) ? SaveKind::HardDig : SaveKind::None;
    return action.ContactStance && action.ContactStance->Pancake() ? SaveKind::Pancake : SaveKind::Dive;
}

bool SaveWatch::IsBetter(const SaveMoment& save, const std::optional<SaveMoment>& kept, TeamSide user) {
    if (!kept) return true;
    // The team goes before the kind: a hard dig of the user's team replaces a pancake of the
    // opponents. Within one team the order of `SaveKind` decides, and a later save of the same
    // kind replaces the earlier.
    if ((save.Team == user) != (kept->Team == user)) return save.Team == user;
    return save.Kind >= kept->Kind;
}

void SaveWatch::SpotKnockdowns() {
    const gameplay::MatchPhase phase = _match.Phase();
    if (phase != gameplay::MatchPhase::InPlay && phase != gameplay::MatchPhase::DeadBall) return;
    for (const TeamSide side : gameplay::BothSides) {
        for (const gameplay::Athlete& athlete : _match.Team(side).ActiveAthletes()) {
            if (!athlete.IsKnockedDown()) continue;
            std::int64_t& noted = _noted[NoteOf(side, athlete.Id())];
            // Notes the present action and compares it with the one noted before, so a fall that
            // lasts over many calls is taken once.
            if (std::exchange(noted, athlete.Action().Identity) == athlete.Action().Identity) continue;
            const SaveMoment fall = KnockdownOf(side, athlete.Id());
            if (!_knockdown || fall.At >= _knockdown->At) _knockdown = fall;
        }
    }
}

SaveMoment SaveWatch::KnockdownOf(TeamSide side, gameplay::AthleteId id) const {
    const gameplay::Athlete& athlete = _match.Team(side).Get(id);
    SaveMoment fall;
    // Shares its counter with the saves in `Hear`, so no two moments get the same number, by which
    // `SaveJudge` tells them apart.
    fall.Number = ++_numbers;
    fall.Kind = SaveKind::Knockdown;
    fall.Team = side;
    fall.Athlete = id;
    // Dated back to the start of the action: 0.1 s into it, with the clock at 20.5, gives 20.4.
    fall.At = _match.Clock().SimTime() - athlete.Action().Elapsed;
    // The last body contact is used only if it was this athlete's. Otherwise the height comes from
    // his reach: 2.34 m gives 1.7 m.
    if (_bodyContact && _bodyContact->Team == side && _bodyContact->PrimaryAthlete() == id) {
        fall.Position = _bodyContact->Position;
        fall.Incoming = _bodyContact->IncomingVelocity;
    } else {
        // At the head.
        fall.Position = athlete.Position().WithY(athlete.Attributes().StandingReach / 1.3f - 0.1f);
        fall.Incoming = {0.0f, 0.0f, SignZ(side)};
    }
    fall.Facing = SaveMoment::FacingAlong(-fall.Incoming, side);
    return fall;
}

SaveWatch::Choice SaveWatch::Choose(const gameplay::RallyResult& result, float finishFrom) const {
    const TeamSide user = _match.Config().UserTeam;
    // The 0 has no effect, as knock-downs do not have to wait for a number of rallies.
    if (_knockdown && finishFrom > _knockdown->At) return Choose(_knockdown, result, user, 0);
    return Choose(_kept, result, user, result.RallyId - _lastShown);
}

SaveWatch::Choice SaveWatch::Choose(const std::optional<SaveMoment>& save, const gameplay::RallyResult& result,
                                    TeamSide user, std::int64_t ralliesSinceLast) {
    if (!save || (result.MatchEnded && result.Scorer != user)) return {};
    // A save that is no knock-down needs enough rallies since the last one shown, and its team
    // must have won the point.
    if (!save->IsKnockdown() && (ralliesSinceLast < SaveEvery || save->Team != result.Scorer)) return {};
    return {save, ShowingAfter(result.Reason)};
}

// Leaves `_noted` and `_numbers` alone, so a fall still going on is not spotted twice and no
// number is given out again.
void SaveWatch::Clear() {
    _unproved.reset();
    _kept.reset();
    _knockdown.reset();
}

std::optional<ReplayLanding::Landing> ReplayLanding::Of(const gameplay::BallFlightPlan* flight, float after,
                                                        float last) {
    const auto at = flight ? flight->SimTimeDescendingTo(gameplay::CourtGeometry::BallRadius) : std::optional<float>();
    // With `after` at 5.0 and `last` at 6.0, a landing at 5.0 is refused and one at 6.0 is taken.
    if (!at || *at <= after || *at > last) return std::nullopt;
    return Landing{*at, flight->PositionAt(*at)};
}

} // namespace presentation
