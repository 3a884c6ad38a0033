/*
 * Follows the match's contacts and keeps the latest serve, attack, tip or block, together with the
 * combination that an attack completed. A set prepares a play from the team's chosen combination,
 * and the next of those four strokes takes it up or drops it. Events must therefore arrive in
 * match order. Other contacts leave both the stroke and the prepared play as they are.
 */
#include "presentation/ball_and_cameras/replays/StrokeWatch.h"

#include "gameplay/simulation/MatchSimulation.h"
#include "gameplay/tactics/TeamCoordinator.h"

using gameplay::ContactKind;
using gameplay::ContactRecord;

namespace presentation {

void StrokeWatch::Publish(const gameplay::MatchEventPtr& event) {
    const auto* resolved = gameplay::As<gameplay::ContactResolvedEvent>(event);
    if (!resolved) return;
    const ContactRecord& contact = resolved->Record;
    switch (contact.Kind) {
        case ContactKind::Serve:
        case ContactKind::Attack:
        case ContactKind::Tip:
        case ContactKind::Block: {
            const bool finishes = contact.Kind == ContactKind::Attack && _prepared && _prepared->Side == contact.Team &&
                                  _prepared->Hitter == contact.PrimaryAthlete();
            // The pointer shares ownership of the whole event while it points at the record
            // inside, so the record lives as long as the stroke does.
            _last = {std::shared_ptr<const ContactRecord>(event, &contact), _match.Clock().SimTime(),
                     finishes ? _prepared : std::nullopt};
            _prepared.reset();
            break;
        }
        case ContactKind::Set:
            _prepared = PlayOf(contact);
            break;
        default:
            break;
    }
}

std::optional<CombinationPlay> StrokeWatch::PlayOf(const ContactRecord& set) const {
    const gameplay::TeamState& team = _match.Team(set.Team);
    const auto& play = team.Coordinator().ChosenPlay;
    if (!play || !play->Combination()) return std::nullopt;
    // A decoy who jumps is preferred to a front-row middle blocker who is not the hitter.
    std::optional<gameplay::AthleteId> jumper, middle;
    for (const gameplay::Athlete& athlete : team.ActiveAthletes()) {
        if (athlete.DecoyJump) jumper = athlete.Id();
        if (athlete.Id() != play->Hitter && athlete.Info().Role == gameplay::Role::MiddleBlocker &&
            team.Lineup().IsFrontRow(athlete.Id()))
            middle = athlete.Id();
    }
    const float now = _match.Clock().SimTime();
    return CombinationPlay{play->Hitter, jumper ? jumper : middle, set.Team, now,
                           now + _match.Tuning().QuickSetFlightTime};
}

void StrokeWatch::Clear() {
    _last = {};
    _prepared.reset();
}

} // namespace presentation
