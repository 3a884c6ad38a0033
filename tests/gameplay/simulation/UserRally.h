/*
 * Sets up rallies in which the near side is played by a user, for tests of prompts, commands and
 * timing. A test first puts a ball in flight and plans a contact, which opens a prompt; it then
 * sends commands that carry the prompt's id and looks at the events or the match's state. The
 * probe opens up private members of MatchSimulation, and the fixture wraps the common sequences
 * around it. Commands are processed as soon as they are sent, so their effect shows without a
 * simulation step.
 */
#pragma once

#include <memory>
#include <string>
#include <utility>

#include "gameplay/simulation/Labels.h"
#include "tests/gameplay/simulation/RallyScene.h"

namespace gameplay {

struct UserRally;
// Tests reach private state through this specialisation instead of through public functions.
// Several members return references, so a test can set the state as well as read it.
template <>
struct MatchProbe<UserRally> {
    static void Process(MatchSimulation& match) { match.ProcessCommands(); }
    static void Update(MatchSimulation& match) { match.UpdatePrompts(); }
    // The temporary copy of the pointer keeps the contact alive until the call returns, even if
    // opening the prompt replaces the ball's planned contact. A contact must have been planned
    // before, because the pointer is dereferenced unchecked.
    static void Offer(MatchSimulation& match) { match.OpenReceivePrompt(*std::shared_ptr(match._ball.PlannedContact)); }
    static void OfferSets(MatchSimulation& match, const PlannedContact& set) {
        match.OpenSetOpportunity(match.Team(set.Team), set);
    }
    static std::shared_ptr<Prompt> Find(const MatchSimulation& match, PromptKind kind, TeamSide side) {
        return match.FindPrompt(kind, side);
    }
    static std::shared_ptr<Prompt> Open(MatchSimulation& match, PromptKind kind, TeamSide side, float deadline) {
        // The prompt is tied to the ball's current segment, so a touch that should start a new
        // flight has to come before this call.
        return match.Open(kind, side, deadline, match._ball.CurrentSegmentId());
    }
    static void Close(MatchSimulation& match, const std::shared_ptr<Prompt>& prompt, PromptOutcome outcome) {
        match.ClosePrompt(prompt, outcome);
    }
    static int& Idle(MatchSimulation& match) { return match._prompt.IdleCounter; }
    static std::optional<ServeDecision>& Serve(MatchSimulation& match) { return match._serve.Pending; }
    static std::optional<AttackDecision>& Attack(MatchSimulation& match, TeamSide side) {
        return match._attack.Decision[side];
    }
    static auto& Reception(MatchSimulation& match) { return match._reception; }
    static int UnchosenSegment(const MatchSimulation& match) { return match._set.UnchosenSegment; }
    static std::optional<PlayPlanResult>& Plan(MatchSimulation& match, TeamSide side) {
        return match._planning.LastPlan[side];
    }
    static void ExpectTouchBy(MatchSimulation& match, TeamSide side) { match._planning.NextContactSide = side; }
    static void MissUntappedDives(MatchSimulation& match) { match.MissUntappedDives(); }
    static void ShowHeldRings(MatchSimulation& match) { match.ShowHeldRings(); }
    static void PlanLateDig(MatchSimulation& match) { match.TryPlanLateDig(); }
    static void FallBackFromFirstBall(MatchSimulation& match) { match.TryFallBackFromFirstBall(); }
    static float ReadableScale(const MatchSimulation& match, float remaining, const Prompt& prompt) {
        return match.DigReadableScale(remaining, prompt);
    }
    static void SetPhase(MatchSimulation& match, MatchPhase phase) { match.SetPhase(phase); }
    static float& PhaseTimer(MatchSimulation& match) { return match._phase.Timer; }
};

/// A rally of a user who plays the near side himself: what he is asked, and what he answers.
struct UserRally : RallyScene {
    using Inside = MatchProbe<UserRally>;

    /// Nothing is received without a tap.
    static MatchConfig Tapped() {
        MatchConfig config = Played();
        config.Tuning.UserDigsNeedTap = true;
        return config;
    }

    // The tap rule applies only when no config is passed. A config handed in is used as it is, so
    // a test that wants both must start from Tapped.
    explicit UserRally(const MatchConfig& config = Tapped()) : RallyScene(config) {}

    /// The rival's ball comes, and the user's athlete in position 6 is to play it that many seconds from now.
    std::shared_ptr<Prompt> Receive(float seconds, ContactKind from = ContactKind::Serve, bool dive = false) {
        // The near side lies at negative depth and the far side at positive, so the ball flies
        // from 9 to -6, across the net at 0.
        Touch(Far, from, {0.0f, 2.6f, 9.0f}, {0.0f, 0.1f, -6.0f});
        // A serve is answered with a reception, and a ball from any other contact with a dig.
        return Plan(seconds, from == ContactKind::Serve ? ContactKind::Receive : ContactKind::Dig, dive);
    }
    std::shared_ptr<Prompt> Plan(float seconds, ContactKind kind = ContactKind::Receive, bool dive = false) {
        PlannedContact contact = Contact(At(Near, 6), kind, {0.0f, 0.9f, -6.0f});
        // The contact holds an absolute time. With the clock at 3.0 and 0.5 seconds asked for, it
        // is due at 3.5.
        contact.SimTime = Match.Clock().SimTime() + seconds;
        contact.RequiresDive = dive;
        return Offer(contact);
    }
    std::shared_ptr<Prompt> Offer(const PlannedContact& contact) {
        // The contact must be in place before the offer, which reads it from the ball. The prompt
        // is then looked up separately.
        Match.Ball().PlannedContact = std::make_shared<const PlannedContact>(contact);
        Inside::Offer(Match);
        return Asked(PromptKind::Reception);
    }
    std::shared_ptr<Prompt> Asked(PromptKind kind, TeamSide side = Near) { return Inside::Find(Match, kind, side); }

    /// The user does it at this moment.
    template <typename Command, typename... Args>
    void Send(const Prompt& prompt, Args... args) {
        // A command sent this way needs a constructor that takes the side, the prompt's id, its
        // own arguments and last the real time. The command type has to be named at the call,
        // since it cannot be deduced.
        Send(std::make_shared<const Command>(Near, prompt.Id, args..., Match.Clock().RealTimeElapsed()));
    }
    void Send(MatchCommandPtr command) {
        // Queued and processed at once, so a test can check the result on its next line.
        Match.Commands().Enqueue(std::move(command));
        Inside::Process(Match);
    }

    /// Empty when nothing was refused.
    std::string Refusal() const {
        const auto refused = Match.Events().OfType<CommandRejectedEvent>();
        // With several refusals this gives the reason of the latest one.
        return refused.empty() ? "" : refused.back()->Reason;
    }
    std::string LastCue() const {
        const auto cues = Cues();
        return cues.empty() ? "" : cues.back();
    }
};

} // namespace gameplay
