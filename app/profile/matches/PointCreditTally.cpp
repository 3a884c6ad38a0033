/*
 * Listens to match events and counts which of the user's athletes earned points, by kills, aces,
 * blocks and clean digs. Publish remembers the team's latest contact of each kind and the latest
 * of any kind. When a rally ends in the team's favour, CreditPoint picks the contact that fits the
 * reason, and Credit adds to the counts. Clean digs count at once, whoever wins the rally.
 */
#include "app/profile/matches/PointCreditTally.h"

#include "gameplay/core/DefaultRosters.h"
#include "gameplay/core/MatchEvent.h"

namespace app {

using gameplay::ContactKind;
using gameplay::ContactRecord;
using gameplay::RallyEndReason;

namespace {

// The limit is on an athlete's credits of all kinds together.
constexpr std::int32_t MostCredits = 99;

/// The kind of contact that wins a point in that way; touch-outs follow any.
std::optional<ContactKind> WinningKind(RallyEndReason reason) {
    switch (reason) {
        case RallyEndReason::Ace:
            return ContactKind::Serve;
        case RallyEndReason::AttackKill:
            return ContactKind::Attack;
        case RallyEndReason::TipKill:
            return ContactKind::Tip;
        case RallyEndReason::BlockPoint:
            return ContactKind::Block;
        default:
            return std::nullopt;
    }
}

} // namespace

PointCreditTally::PointCreditTally(gameplay::TeamSide user) : _user(user) {
    const gameplay::TeamRoster club = gameplay::DefaultRosters::PlayerClub();
    // The size before insertion is the next free index, so athletes get 0, 1, 2 and so on in
    // roster order.
    for (const gameplay::RosterAthlete& athlete : club.Athletes()) _index.emplace(athlete.Id.Value, _index.size());
}

void PointCreditTally::Publish(const gameplay::MatchEvent& event) {
    if (const auto* contact = gameplay::As<gameplay::ContactResolvedEvent>(event)) {
        const ContactRecord& record = contact->Record;
        if (record.Team != _user) return;
        _last[record.Kind] = record;
        _lastAny = record;
        if (record.Kind == ContactKind::Dig && record.Quality >= CleanDigQuality)
            Credit(record.PrimaryAthlete(), _digs);
    } else if (const auto* rally = gameplay::As<gameplay::RallyEndedEvent>(event)) {
        if (rally->Result.Scorer == _user) CreditPoint(rally->Result.Reason);
        // Cleared after every rally, won or lost, so that an old contact cannot earn the next
        // point.
        _last.clear();
        _lastAny.reset();
    }
}

void PointCreditTally::CreditPoint(RallyEndReason reason) {
    // A touch-out goes to the team's last contact of any kind, other reasons to the last contact
    // of their own kind. If there is none, nobody gets the point.
    const ContactRecord* contact = reason == RallyEndReason::TouchOut && _lastAny ? &*_lastAny : nullptr;
    if (const auto kind = WinningKind(reason)) {
        const auto last = _last.find(*kind);
        if (last != _last.end()) contact = &last->second;
    }
    if (!contact) return;
    // All who took part in a block get a credit each, so one point can give several.
    if (contact->Kind == ContactKind::Block)
        for (const gameplay::AthleteId blocker : contact->Participants) Credit(blocker, _blocks);
    else
        Credit(contact->PrimaryAthlete(), reason == RallyEndReason::Ace ? _aces : _kills);
}

void PointCreditTally::Credit(gameplay::AthleteId athlete, Counts& kind) {
    const auto found = _index.find(athlete.Value);
    // Athletes outside the default club are skipped. At the limit the count by kind stops too,
    // which keeps it in step with the total.
    if (found == _index.end() || _credits[found->second] >= MostCredits) return;
    ++_credits[found->second];
    ++kind[found->second];
}

} // namespace app
