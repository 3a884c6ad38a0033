/*
 * Lets tests make up a rally touch by touch instead of simulating one. RallyScene owns a match,
 * puts it in play at once and builds touches, ball events and planned contacts, while the probe
 * passes them to the match's internal steps. All of these are tied to the flight segment that is
 * current when they are made, so a test touches the ball first and then creates the events,
 * contacts and prompts for that flight. Nothing here advances the clock.
 */
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "gameplay/physics/Ballistics.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "gameplay/tactics/TeamCoordinator.h"

namespace gameplay {

// Declared ahead because the probe must be complete before the scene, whose constructor and
// methods call it.
struct RallyScene;
template <>
struct MatchProbe<RallyScene> {
    static void PutInPlay(MatchSimulation& match) { match.SetPhase(MatchPhase::InPlay); }
    static void Register(MatchSimulation& match, const ContactResolution& touch, TeamSide side) {
        match.RegisterAndLaunch(touch, side, Vec3::Zero, false);
    }
    static void Handle(MatchSimulation& match, const BallEvent& event) { match.HandleBallEvent(event); }
    // Belongs to the current segment, so open it after the touch that starts the flight.
    static std::shared_ptr<Prompt> Open(MatchSimulation& match, PromptKind kind, TeamSide side) {
        return match.Open(kind, side, 100.0f, match._ball.CurrentSegmentId());
    }
    // Looks the prompt up by id, since a test may still hold a prompt that the match has closed.
    static bool IsOpen(MatchSimulation& match, const Prompt& prompt) { return match.FindPrompt(prompt.Id) != nullptr; }

    static void FirstContact(MatchSimulation& match, const PlannedContact& contact, const BallEvent& event) {
        // The temporary shared pointer keeps the old plan alive until the call returns, even if
        // resolving the contact launches a new flight. The set and the attack below do the same.
        match.ResolveFirstContact(contact, match.Team(contact.Team).Get(contact.Athlete), event,
                                  *std::shared_ptr(match._ball.Plan()));
    }
    static void Set(MatchSimulation& match, const PlannedContact& contact, const BallEvent& event) {
        match.ResolveSet(contact, match.Team(contact.Team).Get(contact.Athlete), event,
                         *std::shared_ptr(match._ball.Plan()));
    }
    static void Attack(MatchSimulation& match, const PlannedContact& contact, const BallEvent& event) {
        match.ResolveAttack(contact, match.Team(contact.Team).Get(contact.Athlete), event,
                            *std::shared_ptr(match._ball.Plan()), 1.0f);
    }

    // These accessors return references, so a test can change the match's state as well as read
    // it.
    static auto& Planning(MatchSimulation& match) { return match._planning; }
    static auto& SetChoice(MatchSimulation& match) { return match._set; }
    static auto& AttackState(MatchSimulation& match) { return match._attack; }
    static auto& Serve(MatchSimulation& match) { return match._serve; }
    static auto& Reception(MatchSimulation& match) { return match._reception; }
    // Marks the failure with the current segment; after the next touch it refers to an older
    // flight.
    static void FailReception(MatchSimulation& match, TeamSide side, std::string_view label) {
        match.RecordReceptionFailure(side, match._ball.CurrentSegmentId(), label);
    }
    static void FaceSetter(MatchSimulation& match) { match.FaceSetterToTarget(); }
};

/// A rally whose touches and flights the test makes up. The near side is the user's.
struct RallyScene {
    using Probe = MatchProbe<RallyScene>;
    static constexpr TeamSide Near = TeamSide::Near;
    static constexpr TeamSide Far = TeamSide::Far;

    explicit RallyScene(const MatchConfig& config = MatchConfig()) : Match(config) { Probe::PutInPlay(Match); }

    /// A user who plays himself.
    static MatchConfig Played() {
        MatchConfig config;
        config.UserTeamAutopilot = false;
        return config;
    }

    /// Court position 1 to 6.
    Athlete& At(TeamSide side, int position) {
        // Goes through the lineup, so the athlete found depends on the rotation and not on a fixed
        // number.
        TeamState& team = Match.Team(side);
        return team.Get(team.Lineup().OccupantAtPosition(position));
    }

    /// The back row's athletes take turns at touching the ball, which then flies for a second.
    void Touch(TeamSide side, ContactKind kind, Vec3 from = {0.0f, 2.0f, 0.0f}, Vec3 to = {0.0f, 0.1f, 0.0f},
               float quality = 1.0f) {
        // With 0, 1 and 2 hits used this gives positions 6, 5 and 4, so successive hits come from
        // different athletes.
        const AthleteId athlete = At(side, 6 - Match.Ledger().HitsUsedBy(side)).Id();
        const float now = Match.Clock().SimTime();
        // Solved for a flight of exactly one second from `from` to `to` under gravity.
        const Vec3 velocity = Ballistics::SolveInitialVelocity(from, to, 1.0f, Ballistics::Gravity);
        ContactResolution touch;
        touch.Kind = kind;
        touch.Quality = quality;
        touch.Participants = {athlete};
        // Takes a fresh segment id for each touch, which makes anything recorded for the previous
        // flight recognisable as old.
        touch.Plan =
            std::make_shared<const BallFlightPlan>(Match.Ball().AllocateSegmentId(), from, velocity, now, kind, to,
                                                   side, athlete, quality, Vec3::Zero, Ballistics::Gravity);
        Probe::Register(Match, touch, side);
    }

    BallEvent Event(BallEventKind kind, Vec3 position, Vec3 velocity = {0.0f, -5.0f, 0.0f}) const {
        BallEvent event;
        event.EventId = 7;
        event.Kind = kind;
        // Half a second ahead, the middle of a flight made by Touch. The position is the caller's
        // and need not lie on that flight.
        event.SimTime = Match.Clock().SimTime() + 0.5f;
        event.Position = position;
        event.Velocity = velocity;
        event.SegmentId = Match.Ball().CurrentSegmentId();
        return event;
    }
    void Meet(BallEventKind kind, Vec3 position, Vec3 velocity = {0.0f, -5.0f, 0.0f}) {
        Probe::Handle(Match, Event(kind, position, velocity));
    }

    PlannedContact Contact(const Athlete& athlete, ContactKind kind, Vec3 point) const {
        PlannedContact contact;
        contact.Team = athlete.Side();
        contact.Athlete = athlete.Id();
        contact.Point = point;
        // A default that suits Event; tests about timing overwrite it.
        contact.SimTime = Match.Clock().SimTime() + 0.5f;
        contact.Kind = kind;
        contact.SegmentId = Match.Ball().CurrentSegmentId();
        return contact;
    }

    // Texts in the order they were published, so the last is the newest. The list is empty if
    // there was no cue, so check that before using back().
    std::vector<std::string> Cues() const {
        std::vector<std::string> cues;
        for (const auto& event : Match.Events().OfType<LiveCueEvent>()) cues.push_back(event->Cue);
        return cues;
    }
    // Needs at least one registered touch, as the value is dereferenced unchecked.
    ContactKind LastKind() const { return *Match.Ledger().LastKind(); }

    MatchSimulation Match;
};

} // namespace gameplay
