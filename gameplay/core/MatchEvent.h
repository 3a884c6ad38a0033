/*
 * Defines the messages by which a running match reports what happened, one final class for each
 * kind of news, all derived from `MatchEvent`. A constructor fills the payload, the match stamps
 * the shared base fields, and the event then travels as a `MatchEventPtr`. `MatchEventLog` stores
 * that pointer and hands the same one to its listeners, so they all read one object, const to
 * them. Payloads hold their own strings and lists, since an event can stay in the log long after
 * the moment it tells of.
 */
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "gameplay/core/Contact.h"
#include "gameplay/core/ExactClass.h"
#include "gameplay/core/LineupController.h"
#include "gameplay/core/MatchCommand.h"
#include "gameplay/core/PlayOption.h"
#include "gameplay/core/RallyResult.h"
#include "gameplay/core/TeamSkills.h"

/// What a running match tells the world. Ask for the class with `As<RallyEndedEvent>(event)`. Times are match seconds.
namespace gameplay {

struct MatchEvent {
    // Stamped by the match when it publishes the event.
    std::int64_t Tick = 0;
    float SimTime = 0.0f;
    std::int32_t RallyId = 0;

    // Makes the class polymorphic, without which `dynamic_pointer_cast` in `MatchEventLog::OfType`
    // would not compile.
    virtual ~MatchEvent() = default;

protected:
    // Protected, so that nobody outside can create a bare event or copy a derived one into a plain
    // `MatchEvent` and lose its payload. The derived classes can still be copied.
    MatchEvent() = default;
    MatchEvent(const MatchEvent&) = default;
    MatchEvent& operator=(const MatchEvent&) = default;
};

using MatchEventPtr = std::shared_ptr<const MatchEvent>;

// Names one phase only; a listener that needs the phase before it has to remember the last event.
struct PhaseChangedEvent final : MatchEvent {
    explicit PhaseChangedEvent(MatchPhase phase) : Phase(phase) {}

    MatchPhase Phase;
};

struct ContactResolvedEvent final : MatchEvent {
    // Most contacts are played, so the flag is false unless the caller says otherwise.
    explicit ContactResolvedEvent(ContactRecord record, bool isBodyContact = false)
        : Record(std::move(record)), IsBodyContact(isBodyContact) {}

    ContactRecord Record;
    /// The ball struck a body that did not play it.
    bool IsBodyContact;
};

struct ReceivePromptEvent final : MatchEvent {
    // The flags stand side by side and the compiler accepts them in any order, so keep to dig,
    // automatic, committed at each call. The last three arguments may be left out: no attack, no
    // known point, no dive.
    ReceivePromptEvent(TeamSide team, OpportunityId opportunity, AthleteId receiver, float contactSimTime, bool isDig,
                       bool automatic, bool committed, bool canAttack = false,
                       std::optional<Vec3> contactPoint = std::nullopt, bool requiresDive = false)
        : Team(team),
          Opportunity(opportunity),
          Receiver(receiver),
          ContactSimTime(contactSimTime),
          IsDig(isDig),
          Automatic(automatic),
          Committed(committed),
          CanAttack(canAttack),
          ContactPoint(contactPoint),
          RequiresDive(requiresDive) {}

    TeamSide Team;
    OpportunityId Opportunity;
    AthleteId Receiver;
    // A point on the match clock, not a time left. Subtract `SimTime` for that: an event stamped
    // 12.0 with a contact at 13.5 leaves 1.5 seconds.
    float ContactSimTime;
    bool IsDig;
    /// The system makes the contact.
    bool Automatic;
    /// An earlier tap still counts.
    bool Committed;
    /// The ball may be struck straight back.
    bool CanAttack;
    // Empty when no point was given, which is not the same as a point at the origin.
    std::optional<Vec3> ContactPoint;
    bool RequiresDive;
};

struct ServePromptEvent final : MatchEvent {
    ServePromptEvent(TeamSide team, OpportunityId opportunity, float deadlineSimTime)
        : Team(team), Opportunity(opportunity), DeadlineSimTime(deadlineSimTime) {}

    TeamSide Team;
    OpportunityId Opportunity;
    // On the match clock too, like the deadlines of the events below.
    float DeadlineSimTime;
};

struct PlayOptionsChangedEvent final : MatchEvent {
    PlayOptionsChangedEvent(TeamSide team, OpportunityId opportunity, std::vector<PlayOption> options,
                            std::vector<std::string> unavailableReasons, float deadlineSimTime)
        : Team(team),
          Opportunity(opportunity),
          Options(std::move(options)),
          UnavailableReasons(std::move(unavailableReasons)),
          DeadlineSimTime(deadlineSimTime) {}

    TeamSide Team;
    OpportunityId Opportunity;
    // A command chooses by `OptionId`, not by the place in this list.
    std::vector<PlayOption> Options;
    /// Why other sets are not on offer.
    std::vector<std::string> UnavailableReasons;
    float DeadlineSimTime;
};

struct DefenseOptionsChangedEvent final : MatchEvent {
    DefenseOptionsChangedEvent(TeamSide team, OpportunityId opportunity, std::vector<ThreatOption> threats,
                               float deadlineSimTime)
        : Team(team), Opportunity(opportunity), Threats(std::move(threats)), DeadlineSimTime(deadlineSimTime) {}

    TeamSide Team;
    OpportunityId Opportunity;
    // Unlike a `PlayOption`, a threat has no number of its own; its `Attacker` tells it from the
    // others.
    std::vector<ThreatOption> Threats;
    float DeadlineSimTime;
};

struct AttackPromptEvent final : MatchEvent {
    // Three times of the same type follow each other: contact, window start, window end. They are
    // stored as given, neither sorted nor clamped, so a swapped pair would go unnoticed here.
    AttackPromptEvent(TeamSide team, OpportunityId opportunity, AthleteId hitter, float contactSimTime,
                      float windowStartSimTime, float windowEndSimTime)
        : Team(team),
          Opportunity(opportunity),
          Hitter(hitter),
          ContactSimTime(contactSimTime),
          WindowStartSimTime(windowStartSimTime),
          WindowEndSimTime(windowEndSimTime) {}

    TeamSide Team;
    OpportunityId Opportunity;
    AthleteId Hitter;
    float ContactSimTime;
    float WindowStartSimTime;
    float WindowEndSimTime;
};

/// What the user had entered for this attack was dropped, after an interruption.
struct AttackInputResetEvent final : MatchEvent {
    explicit AttackInputResetEvent(OpportunityId opportunity) : Opportunity(opportunity) {}

    OpportunityId Opportunity;
};

struct PromptClosedEvent final : MatchEvent {
    // Team, opportunity and kind together let a listener find the prompt that has closed. Only
    // `Answered` stands for a reply; the other outcomes tell why none was used.
    PromptClosedEvent(TeamSide team, OpportunityId opportunity, PromptKind kind, PromptOutcome outcome,
                      double readableRealSeconds)
        : Team(team),
          Opportunity(opportunity),
          Kind(kind),
          Outcome(outcome),
          ReadableRealSeconds(readableRealSeconds) {}

    TeamSide Team;
    OpportunityId Opportunity;
    PromptKind Kind;
    PromptOutcome Outcome;
    /// How long the user could see the prompt, pauses left out.
    double ReadableRealSeconds;
};

struct BlockCommittedEvent final : MatchEvent {
    // The helper counts as able to come unless the caller passes false.
    BlockCommittedEvent(TeamSide team, AthleteId targetAttacker, std::vector<AthleteId> blockers,
                        bool helperCanReach = true)
        : Team(team), TargetAttacker(targetAttacker), Blockers(std::move(blockers)), HelperCanReach(helperCanReach) {}

    TeamSide Team;
    AthleteId TargetAttacker;
    std::vector<AthleteId> Blockers;
    /// A second blocker can still come.
    bool HelperCanReach;
};

/// A special skill made the difference.
struct SkillMomentEvent final : MatchEvent {
    SkillMomentEvent(TeamSide team, AthleteId athlete, SkillLine line, std::int32_t level)
        : Team(team), Athlete(athlete), Line(line), Level(level) {}

    TeamSide Team;
    AthleteId Athlete;
    SkillLine Line;
    std::int32_t Level;
};

/// A short call for the display, for one side or for both.
struct LiveCueEvent final : MatchEvent {
    LiveCueEvent(std::optional<TeamSide> team, std::string cue) : Team(team), Cue(std::move(cue)) {}

    // Empty when the call is for both sides.
    std::optional<TeamSide> Team;
    std::string Cue;
};

struct RallyEndedEvent final : MatchEvent {
    RallyEndedEvent(RallyResult result, std::string label) : Result(std::move(result)), Label(std::move(label)) {}

    // Carries the score after the point and `MatchEnded`, so a listener need not ask `MatchRules`,
    // which may have moved on by the time a stored event is read.
    RallyResult Result;
    /// The call shown to the player.
    std::string Label;
};

struct RotationChangedEvent final : MatchEvent {
    RotationChangedEvent(TeamSide team, std::int32_t rotationIndex, LiberoTransition libero)
        : Team(team), RotationIndex(rotationIndex), Libero(libero) {}

    TeamSide Team;
    std::int32_t RotationIndex;
    LiberoTransition Libero;
};

struct MatchEndedEvent final : MatchEvent {
    // The scores go by side, not winner first: if Far wins 7-5, `scoreNear` is 5 and `scoreFar` is
    // 7.
    MatchEndedEvent(TeamSide winner, std::int32_t scoreNear, std::int32_t scoreFar)
        : Winner(winner), ScoreNear(scoreNear), ScoreFar(scoreFar) {}

    TeamSide Winner;
    std::int32_t ScoreNear;
    std::int32_t ScoreFar;
};

struct CommandRejectedEvent final : MatchEvent {
    CommandRejectedEvent(MatchCommandPtr command, std::string reason)
        : Command(std::move(command)), Reason(std::move(reason)) {}

    // The refused command itself, so that its sender can tell which one the reason is about.
    MatchCommandPtr Command;
    std::string Reason;
};

/// A rally that could not end is replayed.
struct WatchdogEvent final : MatchEvent {
    explicit WatchdogEvent(std::string message) : Message(std::move(message)) {}

    std::string Message;
};

/// One ball of a warm-up drill is over.
struct RepEndedEvent final : MatchEvent {
    RepEndedEvent(std::optional<RallyEndReason> reason, std::optional<TeamSide> scorer, std::string label,
                  std::string evidence, std::optional<Vec3> landing)
        : Reason(reason), Scorer(scorer), Label(std::move(label)), Evidence(std::move(evidence)), Landing(landing) {}

    // Optional because no number is free to mean "none": 0 is already `Ace`.
    std::optional<RallyEndReason> Reason;
    std::optional<TeamSide> Scorer;
    std::string Label;
    std::string Evidence;
    // Empty when no landing point was given.
    std::optional<Vec3> Landing;
};

} // namespace gameplay
