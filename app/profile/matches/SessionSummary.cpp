/*
 * Condenses the event stream of a match into a few counters and copies them into a result at the
 * end. Publish follows each reception of the user by its opportunity id: a prompt opens it, then a
 * contact, a closing prompt or the rally's end settles it. Result can be trusted to add up only if
 * the events came in order, since one open reception is held at a time. Points by athlete are left
 * to the credit tally, which sees the same events.
 */
#include "app/profile/matches/SessionSummary.h"

#include <algorithm>
#include <cmath>

#include "app/profile/ProfileData.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "gameplay/simulation/PlaytestMetrics.h"

namespace app {

using gameplay::ContactKind;
using gameplay::PromptOutcome;
using gameplay::RallyEndReason;

namespace {

// Measurements that are not finite become 0, as do negative ones, so a result holds plain seconds.
float Seconds(double measured) {
    const auto seconds = static_cast<float>(measured);
    return std::isfinite(seconds) ? std::max(0.0f, seconds) : 0.0f;
}

std::vector<std::int32_t> List(const PointCreditTally::Counts& counts) { return {counts.begin(), counts.end()}; }

/// No profile is saved in which more succeeded than was tried.
std::int32_t Successes(std::int32_t counted, std::int32_t tried) { return std::min(counted, tried); }

void AddDetails(MatchResultData& result, const gameplay::PlaytestMetrics& metrics, gameplay::TeamSide user) {
    result.ExtendedStatsAvailable = true;
    result.Aces = metrics.ServeAces[user];
    result.ServeErrors = metrics.ServeErrors[user];
    result.SpikeKills = metrics.AttackOutcome(user, ContactKind::Attack, "kill");
    result.TipKills = metrics.AttackOutcome(user, ContactKind::Tip, "kill");
    result.LongestRallySeconds = Seconds(metrics.LongestRallySeconds);
    // Of their attacks, not of the player's choices: he may change his mind up to the last moment.
    result.BlockCommits = metrics.UserBlockReadsCorrect + metrics.UserBlockReadsWrong;
    result.BlockReadsCorrect = metrics.UserBlockReadsCorrect;
    result.FastSetsOffered = metrics.UserFastSetOpportunities;
    result.FastSetsTaken = Successes(metrics.UserFastSetsTaken, metrics.UserFastSetOpportunities);
    result.AttacksBlocked = metrics.UserAttacksBlocked;
}

} // namespace

void SessionSummary::Publish(const gameplay::MatchEvent& event) {
    // Must stay ahead of the branches below, which return early for events that the tally may
    // still need.
    _credits.Publish(event);
    if (const auto* prompt = gameplay::As<gameplay::ReceivePromptEvent>(event)) {
        if (prompt->Team != _user) return;
        if (prompt->Automatic || prompt->CanAttack) {
            // An opportunity already entered as an attempt is taken back when a later prompt for
            // it is automatic or allows an attack.
            Forget(prompt->Opportunity);
        } else {
            // A set, so repeated prompts for one opportunity count as one attempt.
            _attempts.insert(prompt->Opportunity.Value);
            _reception = prompt->Opportunity.Value;
        }
    } else if (const auto* contact = gameplay::As<gameplay::ContactResolvedEvent>(event)) {
        const ContactKind kind = contact->Record.Kind;
        if (contact->Record.Team != _user || !_reception || (kind != ContactKind::Receive && kind != ContactKind::Dig))
            return;
        ++_receptions;
        // Closing the attempt here lets it yield at most one success, however many contacts
        // follow.
        _reception.reset();
    } else if (const auto* closed = gameplay::As<gameplay::PromptClosedEvent>(event)) {
        if (closed->Team != _user || closed->Kind != gameplay::PromptKind::Reception ||
            !_attempts.contains(closed->Opportunity.Value))
            return;
        // A timed-out prompt remains an attempt and is also a miss. The reception is closed so
        // that a contact made afterwards is not counted as a success. An answered prompt changes
        // nothing here: its success waits for the contact.
        if (closed->Outcome == PromptOutcome::TimedOutFallback) {
            _missed.insert(closed->Opportunity.Value);
            _reception.reset();
        } else if (closed->Outcome != PromptOutcome::Answered) {
            Forget(closed->Opportunity);
        }
    } else if (const auto* rally = gameplay::As<gameplay::RallyEndedEvent>(event)) {
        // Done before the scorer is checked, so that a reception left open in a lost rally does
        // not reach into the next one.
        _reception.reset();
        if (rally->Result.Scorer != _user) return;
        const RallyEndReason reason = rally->Result.Reason;
        if (reason == RallyEndReason::AttackKill || reason == RallyEndReason::TipKill) ++_attacks;
        if (reason == RallyEndReason::BlockPoint) ++_blocks;
    }
}

void SessionSummary::Forget(gameplay::OpportunityId opportunity) {
    _attempts.erase(opportunity.Value);
    // Another opportunity may be open by now, and that one must stay open.
    if (_reception == opportunity.Value) _reception.reset();
}

MatchResultData SessionSummary::Result(const MatchSessionData& session,
                                       const gameplay::MatchSimulation& simulation) const {
    MatchResultData result;
    result.SessionId = session.Id;
    result.FixtureId = session.FixtureId;
    result.OpponentId = session.OpponentId;
    result.Mode = session.Mode;
    result.UserScore = simulation.Rules().Score(_user);
    result.OpponentScore = simulation.Rules().Score(gameplay::Opponent(_user));
    result.MetricsAvailable = _available;
    // Without statistics the result carries just the session's details and the score, which comes
    // from the simulation and not from the events.
    if (!_available) return result;

    result.ReceptionAttempts = static_cast<std::int32_t>(_attempts.size());
    // The cap matters when a contact was counted and its attempt then forgotten: 1 reception
    // against 0 attempts gives 0.
    result.SuccessfulReceptions = Successes(_receptions, result.ReceptionAttempts);
    result.MissedTapReceptions = static_cast<std::int32_t>(_missed.size());
    result.AttackPoints = _attacks;
    result.BlockPoints = _blocks;
    result.ActiveSeconds = Seconds(simulation.Clock().ActiveRealTimeElapsed());
    result.AthleteCredits = List(_credits.Credits());
    result.AthleteKills = List(_credits.Kills());
    result.AthleteBlocks = List(_credits.Blocks());
    result.AthleteAces = List(_credits.Aces());
    result.AthleteDigs = List(_credits.Digs());
    // The pointer is not owned. When set, it must still be valid at this call; when null, the
    // detailed fields are left as they were.
    if (Metrics) AddDetails(result, *Metrics, _user);
    return result;
}

} // namespace app
