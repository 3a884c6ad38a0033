/*
 * Creates prompts, lists them, and drives them to an answer or a timeout. Open gives each new
 * prompt an id and adds it to _prompt.Open, and its callers fill in the rest through the shared
 * pointer. UpdatePrompts then walks that list, lets the computer decide where its time has come,
 * and hands overdue prompts to ApplyTimeout. What a timeout does depends on the kind: serve, set
 * and block are settled here, while attack and reception are left to their contact.
 */
#include <limits>

#include "base/Format.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "gameplay/tactics/TeamCoordinator.h"

namespace gameplay {

namespace {

/// The serve of a side that has not decided in time: standing, into the middle of the other court.
constexpr TeamPoint UndecidedServe{0.0f, 5.5f};
/// How long the computer waits with a drill's serve.
constexpr float DrillServePause = 0.15f;

} // namespace

// An older prompt of the same kind and side is closed as invalidated first, so a side has one at
// most and FindPrompt stays unambiguous.
MatchSimulation::PromptRef MatchSimulation::Open(PromptKind kind, TeamSide team, float deadline,
                                                 std::int32_t segmentId) {
    ClosePrompt(kind, team, PromptOutcome::Invalidated);
    const auto prompt = std::make_shared<Prompt>();
    prompt->Kind = kind;
    prompt->Team = team;
    prompt->Id = {_prompt.NextOpportunity++};
    prompt->OpenSimTime = _clock.SimTime();
    prompt->DeadlineSimTime = deadline;
    prompt->OpenRealTime = _clock.ActiveRealTimeElapsed();
    prompt->SegmentId = segmentId;
    _prompt.Open.push_back(prompt);
    return prompt;
}

MatchSimulation::PromptRef MatchSimulation::FindPrompt(OpportunityId opportunity) const {
    for (const PromptRef& prompt : _prompt.Open)
        if (prompt->Id == opportunity) return prompt;
    return nullptr;
}

// Held receptions are left out, though both FindPrompt overloads still return them.
std::vector<MatchSimulation::OpenPrompt> MatchSimulation::OpenPrompts() const {
    std::vector<OpenPrompt> open;
    for (const PromptRef& prompt : _prompt.Open)
        if (!prompt->Hidden) open.push_back({prompt->Kind, prompt->Team, prompt->Id, prompt->DeadlineSimTime});
    return open;
}

void MatchSimulation::OpenServePrompt() {
    const TeamSide side = _rules.ServingTeam();
    const bool waits = NeedsUser(side) && (IsWarmUp() || Tuning().UserServeWaits);
    // No clock time reaches infinity, so a serve that waits for the user is not timed out by
    // UpdatePrompts.
    const float deadline =
        waits ? std::numeric_limits<float>::infinity() : _clock.TimeAfter(Tuning().ServePromptDuration);
    const PromptRef prompt = Open(PromptKind::Serve, side, deadline, 0);
    if (!NeedsUser(side)) {
        const float pause = IsWarmUp() ? DrillServePause : Tuning().ServeAiPause;
        // A warm-up serve draws no random number and comes after the fixed pause.
        const float spread = IsWarmUp() ? 0.0f : _rng.Range(0.0f, Tuning().ServeAiPauseSpread);
        prompt->AiDecisionSimTime = _clock.SimTime() + pause + spread;
    }
    Publish(std::make_shared<ServePromptEvent>(side, prompt->Id, deadline));
}

void MatchSimulation::UpdatePrompts() {
    const float now = _clock.SimTime();
    // From the newest, because prompts close on the way.
    for (std::size_t i = _prompt.Open.size(); i-- > 0;) {
        // A copy, so the prompt outlives its removal from the list during this pass.
        const PromptRef prompt = _prompt.Open[i];
        if (!prompt->Answered && prompt->AiDecisionSimTime && now >= *prompt->AiDecisionSimTime)
            DecideWithBrain(prompt);
        // The brain's answer is seen in the same pass. An answered block goes on to the deadline
        // test, because it stays open until then.
        if (prompt->Answered && prompt->Kind != PromptKind::BlockCommit) continue;
        if (now >= prompt->DeadlineSimTime) ApplyTimeout(prompt);
    }
    if (_config.DecisionSlowdownEnabled) ApplyActionSlowdown(now);
}

void MatchSimulation::ApplyTimeout(const PromptRef& prompt) {
    switch (prompt->Kind) {
        case PromptKind::Serve:
            // If the serve cannot be scheduled the prompt stays open, and the next update tries
            // again.
            if (ScheduleServe(UndecidedServe.U, UndecidedServe.V, false))
                ClosePrompt(prompt, PromptOutcome::TimedOutFallback);
            return;
        case PromptKind::SetChoice: {
            // A reference, so the assignment below writes into the coordinator. A play already
            // chosen is left alone.
            std::optional<PlayOption>& play = Team(prompt->Team).Coordinator().ChosenPlay;
            const std::optional<PlayPlanResult>& plan = _planning.LastPlan[prompt->Team];
            // Where a choice is demanded no play is filled in; the flight is marked as unchosen
            // instead.
            if (!play && SetNeedsChoice(*prompt))
                _set.UnchosenSegment = prompt->SegmentId;
            else if (!play && plan)
                play = plan->Conservative();
            return ClosePrompt(prompt, PromptOutcome::TimedOutFallback);
        }
        case PromptKind::BlockCommit:
            // The end of a block prompt is its normal close, so it is not reported as a timeout.
            return ClosePrompt(prompt, PromptOutcome::Answered);
        case PromptKind::Attack:
        case PromptKind::Reception:
            // Their contact decides what becomes of them.
            return;
    }
    // Reached by a kind the switch does not list, so a new kind must be added there.
    throw base::InvalidOperationError(
        base::Format("Unhandled prompt kind {0}", static_cast<std::int32_t>(prompt->Kind)));
}

bool MatchSimulation::IsUserDecisionPrompt(const Prompt& prompt) const {
    return prompt.Kind == PromptKind::SetChoice && prompt.Team == _config.UserTeam;
}

} // namespace gameplay
