/*
 * Turns the stream of match events into running counts for both teams and for the user's
 * decisions. Publish sorts events by type; contacts drive a small state of rally, open attack,
 * awaited reception and user block, which later contacts or the rally's end resolve into tallies.
 * Handlers also read the match itself, such as its clock, ball and chosen play, so an event has to
 * arrive while the match is still in the state that it tells of. A serve starts the rally state
 * and the rally's end clears it.
 */
#include "gameplay/simulation/PlaytestMetrics.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "base/Format.h"
#include "base/Numbers.h"
#include "gameplay/simulation/Labels.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "gameplay/tactics/TeamCoordinator.h"

namespace gameplay {
namespace {

constexpr float ShortWindow = 0.6f;
constexpr int LongChain = 2;
constexpr std::string_view NoTempo = "none";

// Free balls have no tempo, and quick is tested before fast, so a play that is both counts as
// quick. Attack and Rally keep the result as a view, which works because these are string
// literals.
std::string_view TempoOf(const PlayOption* play) {
    if (!play || play->Template == PlayTemplateKind::FreeBall) return NoTempo;
    return play->IsQuick() ? "quick" : play->IsFast() ? "fast" : "high";
}

/// What became of an attack, told by the next contact.
std::string_view OutcomeOf(ContactKind next) {
    switch (next) {
        case ContactKind::Receive:
        case ContactKind::Dig:
            return "dug";
        case ContactKind::Block:
            return "blocked";
        default:
            return "other";
    }
}

/// The same, told by the end of the rally.
std::string_view OutcomeOf(RallyEndReason reason) {
    switch (reason) {
        case RallyEndReason::AttackKill:
        case RallyEndReason::TipKill:
            return "kill";
        case RallyEndReason::AttackOut:
        case RallyEndReason::AttackAntenna:
            return "out";
        case RallyEndReason::AttackIntoNet:
        case RallyEndReason::NoHitsRemaining:
            return "net";
        default:
            return "other";
    }
}

bool IsServeError(RallyEndReason reason) {
    return reason == RallyEndReason::ServeIntoNet || reason == RallyEndReason::ServeOut ||
           reason == RallyEndReason::ServeAntenna;
}

} // namespace

void PlaytestMetrics::Tally::Add(std::string_view name) {
    const auto found = std::ranges::find(Names, name);
    if (found != Names.end()) {
        ++Counts[static_cast<std::size_t>(found - Names.begin())];
        return;
    }
    Names.emplace_back(name);
    Counts.push_back(1);
}

std::int32_t PlaytestMetrics::Tally::Count(std::string_view name) const {
    const auto found = std::ranges::find(Names, name);
    return found == Names.end() ? 0 : Counts[static_cast<std::size_t>(found - Names.begin())];
}

PlaytestMetrics::PlaytestMetrics(const MatchSimulation& sim)
    : HumanControlled(!sim.Config().UserTeamAutopilot), _sim(sim) {}

std::int32_t PlaytestMetrics::AttackOutcome(TeamSide team, ContactKind kind, std::string_view outcome) const {
    return AttackOutcomes.Count(base::Format("{0}/{1}/{2}", team, kind, outcome));
}

std::int32_t PlaytestMetrics::AttackTempoOutcome(TeamSide team, std::string_view tempo,
                                                 std::string_view outcome) const {
    return AttackTempoOutcomes.Count(base::Format("{0}/{1}/{2}", team, tempo, outcome));
}

std::int32_t PlaytestMetrics::PointsByReason(TeamSide scorer, RallyEndReason reason) const {
    return PointReasons.Count(base::Format("{0}/{1}", scorer, reason));
}

std::int32_t PlaytestMetrics::AttacksByKind(TeamSide team, ContactKind kind) const {
    // The closing slash keeps a kind from matching a longer name that starts with it. An attack
    // still open isn't in the sum, as ResolveAttack adds its entry later.
    const std::string start = base::Format("{0}/{1}/", team, kind);
    std::int32_t sum = 0;
    for (std::size_t i = 0; i < AttackOutcomes.Names.size(); ++i)
        if (AttackOutcomes.Names[i].starts_with(start)) sum += AttackOutcomes.Counts[i];
    return sum;
}

void PlaytestMetrics::Publish(const MatchEventPtr& event) {
    if (const auto* contact = As<ContactResolvedEvent>(event)) {
        On(contact->Record);
    } else if (const auto* serve = As<ServePromptEvent>(event)) {
        RecordWindow(serve->Team, serve->Opportunity, serve->DeadlineSimTime);
    } else if (const auto* options = As<PlayOptionsChangedEvent>(event)) {
        On(*options);
    } else if (const auto* attack = As<AttackPromptEvent>(event)) {
        RecordWindow(attack->Team, attack->Opportunity, attack->ContactSimTime);
    } else if (const auto* reception = As<ReceivePromptEvent>(event)) {
        On(*reception);
    } else if (const auto* closed = As<PromptClosedEvent>(event)) {
        On(*closed);
    } else if (const auto* block = As<BlockCommittedEvent>(event)) {
        On(*block);
    } else if (const auto* cue = As<LiveCueEvent>(event)) {
        if (cue->Team && IsUser(*cue->Team) && cue->Cue == labels::OutOfReach) ++PhysicalReachMisses;
    } else if (const auto* rally = As<RallyEndedEvent>(event)) {
        On(*rally);
    }
}

bool PlaytestMetrics::IsUser(TeamSide team) const { return team == _sim.Config().UserTeam; }

const PlayOption* PlaytestMetrics::ChosenPlay(TeamSide team) const {
    const std::optional<PlayOption>& play = _sim.Team(team).Coordinator().ChosenPlay;
    return play ? &*play : nullptr;
}

// --- Prompts

void PlaytestMetrics::RecordWindow(TeamSide team, OpportunityId opportunity, float time) {
    // Without a finite deadline no window is kept, and CountDecision then counts the decision
    // without adding seconds.
    if (!IsUser(team) || !HumanControlled || !std::isfinite(time)) return;
    const GameplayClock& clock = _sim.Clock();
    // The first window for an opportunity stays, since try_emplace ignores repeats. A time already
    // past gives 0.
    _windows.try_emplace(opportunity.Value, std::max(0.0f, clock.RealSecondsFor(time - clock.SimTime())));
}

void PlaytestMetrics::On(const PlayOptionsChangedEvent& event) {
    RecordWindow(event.Team, event.Opportunity, event.DeadlineSimTime);
    // Options for one opportunity may be published again; only the first list is counted.
    if (!IsUser(event.Team) || !_setOffers.insert(event.Opportunity.Value).second) return;
    const auto isFreeBall = [](const PlayOption& play) { return play.Template == PlayTemplateKind::FreeBall; };
    ++UserSetOpportunities;
    UserFastSetOpportunities += std::ranges::any_of(event.Options, &PlayOption::IsFast);
    // all_of is true for an empty list, so an offer with no options counts here as well.
    UserNoHitterOpportunities += std::ranges::all_of(event.Options, isFreeBall);
    for (const std::string& reason : event.UnavailableReasons) SetLimitations.Add(reason);
}

void PlaytestMetrics::On(const ReceivePromptEvent& event) {
    RecordWindow(event.Team, event.Opportunity, event.ContactSimTime);
    if (!IsUser(event.Team)) return;
    // Whether the ball is a tip is taken from the flight at the time of asking and kept for the
    // contact.
    const auto& flight = _sim.Ball().Plan();
    const bool isTip = flight && flight->ShotKind() == ContactKind::Tip;
    _reception = Reception{event.Opportunity, event.Receiver, event.RequiresDive, isTip};
}

void PlaytestMetrics::On(const PromptClosedEvent& event) {
    if (_reception && _reception->Opportunity == event.Opportunity) {
        const bool missed = event.Outcome == PromptOutcome::TimedOutFallback;
        if (missed && _reception->IsTip) ++UserMissedTips;
        // A reception closed in another way stays, as CountUserReception needs it at the contact.
        if (missed || event.Outcome == PromptOutcome::Invalidated) _reception.reset();
    }
    // Invalidated is tested before the insert, so such a closing doesn't use up the opportunity's
    // one count.
    if (IsUser(event.Team) && HumanControlled && event.Outcome != PromptOutcome::Invalidated &&
        _decisions.insert(event.Opportunity.Value).second)
        CountDecision(event);
}

void PlaytestMetrics::CountDecision(const PromptClosedEvent& event) {
    if (event.Kind == PromptKind::BlockCommit) return;
    const bool isReception = event.Kind == PromptKind::Reception;
    // An automatic recovery leaves here, before HumanDecisions and the readable seconds are
    // touched.
    if (isReception && event.Outcome == PromptOutcome::AutomaticRecovery) {
        ++EmergencyReceptions;
        return;
    }
    ++HumanDecisions;
    if (isReception && event.Outcome == PromptOutcome::TimedOutFallback) ++MissedReceptions;
    if (const auto window = _windows.find(event.Opportunity.Value); window != _windows.end()) {
        DecisionReadableSeconds += window->second;
        ShortDecisions += window->second < ShortWindow;
    }
}

void PlaytestMetrics::On(const BlockCommittedEvent& event) {
    if (!IsUser(event.Team)) return;
    ++UserBlockCommits;
    UserLateBlockCommits += !event.HelperCanReach;
    // Committed outlasts Target: StartAttack clears the target, but a block point later in the
    // rally still counts as committed.
    _userBlock = {event.TargetAttacker, true};
}

// --- Contacts

void PlaytestMetrics::On(const ContactRecord& contact) {
    const TeamSide team = contact.Team;
    const ContactKind kind = contact.Kind;
    ++Contacts;
    if (kind == ContactKind::Serve) {
        BeginRally(team);
    } else {
        // The first contact after the serve, by either team, puts the serve in play. BeginRally
        // sets Server together with ServePending, so it can be read here.
        if (std::exchange(_rally.ServePending, false)) ++ServesInPlay[*_rally.Server];
        _rally.ReceivingContacts += team != _rally.Server;
    }

    if (kind == ContactKind::Set) _rally.SetTempo[team] = TempoOf(ChosenPlay(team));
    if (kind == ContactKind::EmergencySet) _rally.SetTempo[team] = NoTempo;
    // This contact settles the attack before it. It must come ahead of StartAttack, which would
    // overwrite the open one.
    ResolveAttack(OutcomeOf(kind));
    if (kind == ContactKind::Attack || kind == ContactKind::Tip) StartAttack(contact);
    if (kind == ContactKind::FreeBall || kind == ContactKind::SafeReturn)
        ++_chain;
    else
        CloseChain();
    if (kind == ContactKind::Receive || kind == ContactKind::Dig) CountReception(contact);
    if (IsUser(team)) CountUserContact(kind);
    // Comes last, because CountReception still needs the previous contact to recognise a ball off
    // the team's own block.
    _lastContact = contact;
}

void PlaytestMetrics::BeginRally(TeamSide server) {
    // A rally that was replayed told nobody of its end.
    _attack.reset();
    _userBlock = {};
    _rally = {};
    _rally.Start = _sim.Clock().ActiveRealTimeElapsed();
    _rally.Server = server;
    _rally.ServePending = true;
}

void PlaytestMetrics::StartAttack(const ContactRecord& contact) {
    // The tempo is taken out, so a second attack without a new set counts as none.
    _attack = Attack{contact.Team, contact.Kind, std::exchange(_rally.SetTempo[contact.Team], NoTempo)};
    // At most one attack by the other team is judged for each commitment, as the target is cleared
    // afterwards.
    if (!_userBlock.Target || IsUser(contact.Team)) return;
    ++(contact.PrimaryAthlete() == *_userBlock.Target ? UserBlockReadsCorrect : UserBlockReadsWrong);
    _userBlock.Target.reset();
}

void PlaytestMetrics::ResolveAttack(std::string_view outcome) {
    // An attack is settled once: if a dig followed, the rally's end finds nothing open and the
    // outcome stays dug.
    const std::optional<Attack> attack = std::exchange(_attack, std::nullopt);
    if (!attack) return;
    AttackOutcomes.Add(base::Format("{0}/{1}/{2}", attack->Team, attack->Kind, outcome));
    AttackTempoOutcomes.Add(base::Format("{0}/{1}/{2}", attack->Team, attack->Tempo, outcome));
    UserAttacksBlocked += IsUser(attack->Team) && outcome == "blocked";
}

void PlaytestMetrics::CountReception(const ContactRecord& contact) {
    if (IsUser(contact.Team)) CountUserReception(contact);
    ++Receives;
    ReceptionQualityTotal += contact.Quality;
    if (contact.Kind != ContactKind::Dig) return;
    ++Recoveries;
    // The rally id is compared because _lastContact isn't cleared between rallies.
    BlockRecoveries += _lastContact && _lastContact->Kind == ContactKind::Block && _lastContact->Team == contact.Team &&
                       _lastContact->RallyId == contact.RallyId;
}

void PlaytestMetrics::CountUserReception(const ContactRecord& contact) {
    ReceiverStats& stats = StatsOf(contact.PrimaryAthlete());
    ++stats.Passes;
    // A quality of 0.5 gives 2.5 and so index 2; 1.0 gives 5, which the clamp brings back to 4,
    // the last slot.
    const int fifth = base::Clamp(base::Truncate<std::int32_t>(contact.Quality * 5.0f), 0, 4);
    ++UserContactQualityHistogram[static_cast<std::size_t>(fifth)];
    // If someone other than the asked receiver plays the ball, his pass counts, but not as
    // standing or diving.
    if (!_reception || _reception->Receiver != contact.PrimaryAthlete()) return;
    stats.Dives += _reception->RequiresDive;
    ++(_reception->RequiresDive ? UserDivingSaves : UserStandingPasses);
    UserTipPasses += _reception->IsTip;
    _reception.reset();
}

// Adds the athlete at his first reception. The reference points into a vector, so a later call
// that adds somebody can make it invalid.
PlaytestMetrics::ReceiverStats& PlaytestMetrics::StatsOf(AthleteId athlete) {
    const auto found = std::ranges::find(UserReceivers, athlete, &ReceiverStats::Athlete);
    if (found != UserReceivers.end()) return *found;
    const RosterAthlete& member = _sim.UserTeam().Roster().Get(athlete);
    return UserReceivers.emplace_back(ReceiverStats{athlete, 0, 0, member.Name, base::ToText(member.Role)});
}

void PlaytestMetrics::CountUserContact(ContactKind kind) {
    // They sent the ball over without the attack that he waited for.
    _userBlock.Target.reset();
    switch (kind) {
        case ContactKind::Set: {
            const PlayOption* play = ChosenPlay(_sim.Config().UserTeam);
            UserFastSetsTaken += play && play->IsFast();
            break;
        }
        case ContactKind::EmergencySet:
            ++UserEmergencySets;
            break;
        case ContactKind::Attack:
            ++Spikes;
            break;
        case ContactKind::Tip:
            ++Tips;
            break;
        case ContactKind::FreeBall:
            ++UserFreeBalls;
            break;
        default:
            break;
    }
}

void PlaytestMetrics::CloseChain() {
    const std::int32_t length = std::exchange(_chain, 0);
    // Three in a row are the first to count as a chain, but the maximum also takes shorter runs.
    SafeReturnChains += length > LongChain;
    SafeReturnChainMax = std::max(SafeReturnChainMax, length);
}

// --- The end of a rally

void PlaytestMetrics::On(const RallyEndedEvent& event) {
    const RallyResult& result = event.Result;
    const bool userScored = IsUser(result.Scorer);
    UserUnreachableTips +=
        !userScored && result.Reason == RallyEndReason::TipKill && result.Evidence == labels::OutOfReach;
    PointReasons.Add(base::Format("{0}/{1}", result.Scorer, result.Reason));
    // CountServe reads _rally and the committed block points read _userBlock, so both are reset
    // only afterwards.
    if (_rally.Server) CountServe(result.Reason, result.Scorer);
    ResolveAttack(OutcomeOf(result.Reason));
    if (userScored) {
        UserAttacksTooledOut += result.Reason == RallyEndReason::TouchOut;
        UserBlockPoints += result.Reason == RallyEndReason::BlockPoint;
        UserCommittedBlockPoints += result.Reason == RallyEndReason::BlockPoint && _userBlock.Committed;
    }
    _userBlock = {};
    CloseChain();

    // If no serve was seen, the rally has no start and adds no duration, though its points still
    // count.
    if (_rally.Start) {
        const auto duration = static_cast<float>(_sim.Clock().ActiveRealTimeElapsed() - *_rally.Start);
        ++CompletedRallies;
        ActiveRallySeconds += duration;
        LongestRallySeconds = std::max(LongestRallySeconds, duration);
        RallyDurations.push_back(duration);
    }
    _rally = {};
}

void PlaytestMetrics::CountServe(RallyEndReason reason, TeamSide scorer) {
    const TeamSide server = *_rally.Server;
    // The receivers may have made at most one contact in the whole rally: a failed receive counts,
    // a receive and a set don't.
    ServeWonPoints[server] += scorer == server && _rally.ReceivingContacts <= 1;
    if (reason == RallyEndReason::Ace) {
        ++ServeAces[server];
        // A touch that could not be played had counted the serve as returned.
        if (!_rally.ServePending) --ServesInPlay[server];
    } else if (_rally.ServePending) {
        // Nobody touched the serve and it was no ace: a serve fault goes to ServeErrors, and any
        // other reason counts it as in play.
        ++(IsServeError(reason) ? ServeErrors : ServesInPlay)[server];
    }
}

} // namespace gameplay
