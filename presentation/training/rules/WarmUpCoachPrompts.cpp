/*
 * Decides which prompt of the match the player may answer now, and sends the set where the coach
 * sets for the player. OwnPrompt picks the stored event that fits the exercise, then asks IsOpen
 * whether the match still waits for it and IsAnswered whether NoteAccepted has already ticked it
 * off. AutoCommand takes its own path through IsOpen, IsPending and SetChip. The answers and the
 * sent command live in _rep, so they last for one rep.
 */
#include <algorithm>

#include "gameplay/simulation/MatchSimulation.h"
#include "gameplay/tactics/PlayPlanner.h"
#include "gameplay/tactics/TeamState.h"
#include "presentation/training/rules/WarmUpCoach.h"

namespace presentation {

using gameplay::PromptKind;

// Empty until the threats are known, and also when no rival attacks in _rivalLane.
std::optional<gameplay::AthleteId> WarmUpCoach::RivalHitter() const {
    if (!_rep.Threats) return std::nullopt;
    const auto& threats = _rep.Threats->Threats;
    const auto threat = std::ranges::find(threats, _rivalLane, &gameplay::ThreatOption::Lane);
    return threat == threats.end() ? std::nullopt : std::optional(threat->Attacker);
}

// Goes by the lane planned for each front row athlete, so it has an answer before any attack
// prompt exists. The setter is passed over, and the result is empty if nobody is planned for
// _spikeLane.
std::optional<gameplay::AthleteId> WarmUpCoach::SpikeHitter() const {
    const gameplay::TeamState& team = _match.UserTeam();
    const gameplay::AthleteId setter = team.DesignatedSetter();
    for (const gameplay::Athlete& athlete : team.FrontRowAthletes())
        if (athlete.Id() != setter &&
            gameplay::PlayPlanner::AttackLane(team.Lineup(), team.Roster(), setter, athlete.Id()) == _spikeLane)
            return athlete.Id();
    return std::nullopt;
}

std::optional<WarmUpCoach::OwnedPrompt> WarmUpCoach::OwnPrompt() const {
    // A newly chosen exercise counts only once EndRep has copied it to _playing. Until then the
    // prompts still belong to the old one.
    if (_rep.Judged || _playing != _exercise) return std::nullopt;
    const auto owned = [&](PromptKind kind, const auto& event) -> std::optional<OwnedPrompt> {
        if (!event) return std::nullopt;
        const OwnedPrompt prompt{kind, event->Opportunity};
        return IsOpen(prompt) && !IsAnswered(prompt.Opportunity) ? std::optional(prompt) : std::nullopt;
    };
    switch (_playing) {
        case WarmUpExercise::Serve:
            return owned(PromptKind::Serve, _rep.Serve);
        case WarmUpExercise::Pass:
        case WarmUpExercise::Dive:
            // The player has nothing left to decide on a reception that is automatic or already
            // committed.
            if (_rep.Receive && (_rep.Receive->Automatic || _rep.Receive->Committed)) return std::nullopt;
            return owned(PromptKind::Reception, _rep.Receive);
        case WarmUpExercise::Set:
            return owned(PromptKind::SetChoice, _rep.Sets);
        case WarmUpExercise::Spike:
            return owned(PromptKind::Attack, _rep.Attack);
        case WarmUpExercise::Block:
            // The block waits for a known hitter, which is also the athlete that Guide points at.
            if (!TargetLit() || !RivalHitter()) return std::nullopt;
            return owned(PromptKind::BlockCommit, _rep.Threats);
    }
    return std::nullopt;
}

// Compares the opportunity as well as the kind, so an event kept from an earlier prompt of the
// same kind does not pass for the open one.
bool WarmUpCoach::IsOpen(const OwnedPrompt& prompt) const {
    const auto open = _match.OpenPrompts();
    return std::ranges::any_of(open, [&](const gameplay::MatchSimulation::OpenPrompt& each) {
        return each.Kind == prompt.Kind && each.Team == User() && each.Opportunity == prompt.Opportunity;
    });
}

bool WarmUpCoach::IsAnswered(gameplay::OpportunityId opportunity) const {
    return std::ranges::find(_rep.Answered, opportunity) != _rep.Answered.end();
}

// Once noted, OwnPrompt is empty for this opportunity, which also takes the hint away. A second
// call for the same prompt therefore adds nothing.
void WarmUpCoach::NoteAccepted(const LessonInput& input) {
    const auto prompt = OwnPrompt();
    if (prompt && prompt->Kind == input.Prompt) _rep.Answered.push_back(prompt->Opportunity);
}

// _rep.Sets must be held; AutoCommand tests that first. Columns whose chip is unavailable or a
// free ball give nothing.
std::optional<gameplay::LaneChip> WarmUpCoach::SetChip(int column) const {
    const auto chips =
        gameplay::LaneChoiceChips::ForSet(_rep.Sets->Options, _rep.Sets->UnavailableReasons, User(), false);
    const auto chip = std::ranges::find_if(chips, [column](const gameplay::LaneChip& each) {
        return each.ScreenLane == column && each.Available && !each.FreeBall;
    });
    return chip == chips.end() ? std::nullopt : std::optional(*chip);
}

// A command is still on its way during the tick it was sent in, and later while its stamp maps to
// a time ahead of the simulation. With a due time of 12.4, it is pending at 12.3 but not at 12.4.
// A stamp that no longer maps counts as lost.
bool WarmUpCoach::IsPending(const SentCommand& command) const {
    const gameplay::GameplayClock& clock = _match.Clock();
    if (clock.Tick() == command.Tick) return true;
    const std::optional<float> due = clock.TryMapTimestamp(command.Stamp);
    return due && *due > clock.SimTime();
}

// Repeated calls give one command as long as it is pending. If the prompt is still open after
// that, the set is sent again.
gameplay::MatchCommandPtr WarmUpCoach::AutoCommand(double now) {
    if (_match.Clock().IsPaused() || !SetsForPlayer() || !_rep.Sets) return nullptr;
    // A set that the match has taken closes its prompt. Long frames and pauses can lose one.
    const gameplay::OpportunityId opportunity = _rep.Sets->Opportunity;
    if (!IsOpen({PromptKind::SetChoice, opportunity}) || (_rep.SetSent && IsPending(*_rep.SetSent))) return nullptr;
    // The lane of the spike lesson comes first, then middle, left and right. For column 2 that is
    // 2, 1, 0, 2; the repeat can only fail again.
    for (const int column : {gameplay::LaneChoiceChips::ScreenLaneIndex(User(), _spikeLane), 1, 0, 2}) {
        const auto chip = SetChip(column);
        if (!chip) continue;
        _rep.SetSent = {now, _match.Clock().Tick()};
        return std::make_shared<gameplay::ChooseSetOptionCommand>(User(), opportunity, chip->OptionId, now,
                                                                  gameplay::SetTempo::High);
    }
    return nullptr;
}

// Score takes an exercise out of _teach when it reaches TaughtBalls, so a set that is not empty
// here means that other lessons are still to come.
bool WarmUpCoach::PointsAtControlSwitch() const {
    return !_teach.empty() && _exercise == WarmUpExercises::Order.front() && _ball >= TaughtBalls;
}

} // namespace presentation
