/*
 * Turns match events into the prompts, marks and texts that the HUD reads from HudState. Publish
 * tries an event against a list of types, leaves out opportunities of the other team, and passes
 * it to the matching Hear overload. Opening events store a prompt and spend input made ahead of
 * it; a closing event clears the prompt with the same opportunity and settles the drag that went
 * with it. Contacts carry a primed set from the reception to the next set, and the end of a rally
 * writes its result before the prompts are reset.
 */
#include "presentation/hud/PromptIntake.h"

#include <utility>

#include "gameplay/simulation/Labels.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "presentation/live_match/LiveMatch.h"
#include "presentation/text/Loc.h"

namespace presentation {

using namespace gameplay;

namespace {

constexpr float PoorPassQuality = 0.35f;
constexpr int ShortestStreak = 3;
constexpr float StreakSeconds = 2.5f;

// An empty prompt is not open for any opportunity, and a newer prompt does not answer to an older
// id.
template <typename Prompt>
bool IsOpen(const std::shared_ptr<const Prompt>& prompt, OpportunityId opportunity) {
    return prompt && prompt->Opportunity == opportunity;
}

} // namespace

// An event type that has both fields is heard for the user's team alone. Types without both pass
// for either team, so their handlers must look at the team themselves.
template <typename Event>
bool PromptIntake::Concerns(const Event& event) const {
    if constexpr (requires { event.Team, event.Opportunity; })
        return event.Team == _state.User;
    else
        return true;
}

template <typename... Events>
void PromptIntake::Dispatch(const MatchEventPtr& event) {
    const auto offer = [&]<typename Event>(const Event* exact) {
        // The cast shares ownership with the incoming event, so a handler can keep the pointer in
        // the state after Publish returns.
        if (exact && Concerns(*exact)) Hear(std::static_pointer_cast<const Event>(event));
    };
    (offer(As<Events>(event)), ...);
}

void PromptIntake::Publish(const MatchEventPtr& event) {
    // A new Hear overload stays silent until its event type is added to this list.
    Dispatch<ServePromptEvent, ReceivePromptEvent, PlayOptionsChangedEvent, AttackPromptEvent,
             DefenseOptionsChangedEvent, PromptClosedEvent, AttackInputResetEvent, CommandRejectedEvent, LiveCueEvent,
             ContactResolvedEvent, RotationChangedEvent, PhaseChangedEvent, RallyEndedEvent, RepEndedEvent,
             MatchEndedEvent>(event);
}

// ---- Prompts open

void PromptIntake::Hear(const Shared<ServePromptEvent>& prompt) {
    _state.Serve = prompt;
    _serve.SendQueued();
    // A drag begun before the prompt turns into an ordinary aim and takes over its opportunity, so
    // the finger need not start again.
    if (!_state.Dragging(GestureKind::PendingServe)) return;
    _state.Drag->Kind = GestureKind::Aim;
    _state.Drag->Opportunity = prompt->Opportunity;
}

void PromptIntake::Hear(const Shared<ReceivePromptEvent>& prompt) {
    _state.ClearSelectionBuffer();
    // Tested before the new prompt is stored, since it compares with the old one. The same
    // opportunity again is an update and keeps its marks.
    if (!IsOpen(_state.Receive, prompt->Opportunity)) {
        _state.Marks.ReceiveTapGrade.reset();
        _state.Marks.ReleasedAttackLead.reset();
    }
    _state.Receive = prompt;
    if (HudState::Now() < _state.BufferedReceiveUntil && !prompt->Automatic && !_state.Paused() &&
        !_state.OverlayOpen) {
        // Emptied before the tap is sent, so one early tap answers one prompt.
        _state.BufferedReceiveUntil = {};
        _choices.SendReceiveTap(_state.Stamp());
    }

    std::optional<Gesture>& drag = _state.Drag;
    const bool receiving = _state.Dragging(GestureKind::Reception) || _state.Dragging(GestureKind::FirstBall);
    // A drag without a segment doesn't count as the same ball, even if no segment is planned
    // either.
    const bool sameBall = receiving && drag->Segment && drag->Segment == _state.PlannedSegment();
    if (sameBall && !prompt->Automatic && drag->Opportunity != prompt->Opportunity)
        drag->Opportunity = prompt->Opportunity;
    else
        _state.CancelGesture();
}

void PromptIntake::Hear(const Shared<PlayOptionsChangedEvent>& prompt) {
    // When a lesson makes the set, the options are not stored and the primed swipe stays
    // untouched.
    if (_state.Lessons->SetMadeForPlayer()) return;
    const RealMoment now = HudState::Now();
    // The time of showing restarts for a new opportunity alone; an update of the open one keeps
    // it.
    if (!IsOpen(_state.Options, prompt->Opportunity)) _state.OptionsShown = now;
    _state.Options = prompt;
    _state.Marks.ChosenOption.reset();

    HudState::PrimedSet& primed = _state.Primed;
    // Taken out before the checks below, so a swipe that fails them is gone and can't be played on
    // a later set.
    const std::optional<Gesture> swipe = std::exchange(primed.Swipe, std::nullopt);
    // FromReception must have been cleared by FollowPrimedSet at the user's pass. Rally and
    // segment must also still match, or the swipe was meant for another ball.
    const bool forThisBall = !primed.FromReception && primed.Rally == _state.Match.Rules().RallyId() &&
                             primed.Segment == _state.Match.Ball().CurrentSegmentId();
    if (!forThisBall || !_state.InputOpen()) return;
    if (_state.Dragging(GestureKind::PrimedSet)) {
        _state.Drag->Kind = GestureKind::SetLane;
        _state.Drag->Opportunity = prompt->Opportunity;
    }
    if (swipe && now <= primed.Until) _gestures.PlayPrimedSet(*swipe);
}

void PromptIntake::Hear(const Shared<AttackPromptEvent>& prompt) {
    if (_state.Lessons->SwingMadeForPlayer()) return;
    _state.ClearSelectionBuffer();
    _state.Attack = prompt;
    // Picks up a drag that CloseAttack left without an attack. Withdrawn at 10.0, it is held until
    // 10.3: a prompt at 10.2 adopts it, one at 10.3 does not. The exchange ends the grace period
    // either way.
    if (_state.Drag && HudState::Now() < std::exchange(_state.Drag->OrphanedUntil, {}))
        _state.Drag->Opportunity = prompt->Opportunity;
}

void PromptIntake::Hear(const Shared<DefenseOptionsChangedEvent>& prompt) {
    _state.ClearSelectionBuffer();
    // Only a new opportunity clears the committed threat and restarts the clock; an update of the
    // same one keeps both.
    if (!IsOpen(_state.Threats, prompt->Opportunity)) {
        _state.Marks.CommittedThreat.reset();
        _state.ThreatsShown = HudState::Now();
    }
    _state.Threats = prompt;
    _story.Threatened(prompt->Threats);
}

// ---- They close

void PromptIntake::Hear(const Shared<PromptClosedEvent>& closed) {
    const OpportunityId opportunity = closed->Opportunity;
    const bool answered = closed->Outcome == PromptOutcome::Answered;
    // The prompts are matched by id, so a late close for an opportunity already replaced changes
    // nothing here.
    if (IsOpen(_state.Receive, opportunity)) CloseReception(answered);
    if (IsOpen(_state.Attack, opportunity)) CloseAttack(answered);
    if (IsOpen(_state.Serve, opportunity)) {
        _state.Serve.reset();
        _state.ServeHold.reset();
        _state.CancelGesture();
    }
    if (IsOpen(_state.Options, opportunity)) {
        _state.Options.reset();
        _band.ArmChipDeadZone();
    }
    if (IsOpen(_state.Threats, opportunity)) {
        _state.Threats.reset();
        // The mark outlives the prompt, so the story can still be told which threat was chosen.
        _story.Committed(_state.Marks.CommittedThreat);
        _band.ArmChipDeadZone();
    }
}

void PromptIntake::CloseReception(bool answered) {
    _state.Receive.reset();
    if (!answered) _state.ClearSelectionBuffer();
    // After an answered reception a primed-set drag goes on, because it is meant for the set that
    // follows. Other gestures end, and an unanswered reception ends this one too.
    if (!answered || !_state.Dragging(GestureKind::PrimedSet)) _state.CancelGesture();
}

void PromptIntake::CloseAttack(bool answered) {
    // Needs an open attack, which the caller has tested. The id is copied out before the prompt is
    // released.
    const OpportunityId opportunity = std::exchange(_state.Attack, nullptr)->Opportunity;
    if (answered) {
        _state.SpikeHold.reset();
        _state.ArmedTip.reset();
    }
    // A drag survives only if the attack was withdrawn unanswered and the drag was aiming at that
    // very attack.
    if (answered || !_state.Dragging(GestureKind::Aim) || _state.Drag->Opportunity != opportunity)
        return _state.CancelGesture();
    // Cut loose from the closed attack; the next attack prompt may give it a new opportunity
    // within the grace period.
    _state.Drag->Opportunity = OpportunityId::None;
    _state.Drag->OrphanedUntil = HudState::Now() + EarlyReleaseBufferSeconds;
}

void PromptIntake::Hear(const Shared<AttackInputResetEvent>& reset) {
    if (_state.Marks.AnsweredAttack == reset->Opportunity) _state.Marks.AnsweredAttack = OpportunityId::None;
    _state.ArmedTip.reset();
    if (IsOpen(_state.Attack, reset->Opportunity)) _state.CancelGesture();
}

void PromptIntake::Hear(const Shared<CommandRejectedEvent>& rejected) { _state.TakeBack(*rejected->Command); }

// ---- The rally

void PromptIntake::Hear(const Shared<LiveCueEvent>& cue) {
    if (cue->Team == Opponent(_state.User)) return _state.Cue.HearRival(cue->Cue, HudState::Now());
    const bool gradesSwing = cue->Cue == labels::PerfectAttack || cue->Cue == labels::EarlyAttack;
    // The player is not graded for a swing that the lesson made.
    if (gradesSwing && _state.Lessons->SwingMadeForPlayer()) return;
    _state.Cue.Hear(cue->Cue, _state.TrainingFeedback, HudState::Now());
}

void PromptIntake::Hear(const Shared<ContactResolvedEvent>& contact) {
    const ContactRecord& record = contact->Record;
    const bool byUser = record.Team == _state.User;
    _story.Touched(record);
    // Reads the flag left by the previous contact, so it must come before the update below. After
    // the user's serve, a rival reception of 0.30 is called poor and one of 0.35 is not; the
    // contact after it finds the flag cleared.
    if (_userServed && !byUser && record.Kind == ContactKind::Receive && record.Quality < PoorPassQuality)
        _state.Say("hud.cue.poor-pass");
    _userServed = byUser && record.Kind == ContactKind::Serve;
    // A thumb may still lie on a chip of the last attack or block.
    if (!byUser && !_state.Threats) _state.OnChip.reset();
    FollowPrimedSet(record);
}

void PromptIntake::FollowPrimedSet(const ContactRecord& contact) {
    HudState::PrimedSet& primed = _state.Primed;
    // Concerns a set primed during the reception that is still waiting as a swipe or under the
    // finger.
    if (!primed.FromReception || !(primed.Swipe || _state.Dragging(GestureKind::PrimedSet))) return;
    const bool passed =
        contact.Team == _state.User && (contact.Kind == ContactKind::Receive || contact.Kind == ContactKind::Dig);
    // Another touch came instead of the user's pass, so the primed set has lost its ball.
    if (!passed) return _state.ClearSelectionBuffer();
    primed.FromReception = false;
    // The pass began a new segment; the swipe is tied to it, and the set options later compare
    // against it.
    primed.Segment = _state.Match.Ball().CurrentSegmentId();
}

void PromptIntake::Hear(const Shared<RotationChangedEvent>& rotation) {
    if (rotation->Team != _state.User) _state.ScoutAfterRotation = true;
}

void PromptIntake::Hear(const Shared<PhaseChangedEvent>& change) {
    switch (change->Phase) {
        case MatchPhase::PreServe:
        case MatchPhase::DeadBall:
            _state.Marks.ServeSent = false;
            return;
        case MatchPhase::ServeAim:
            _state.Result.Label.clear();
            _state.Streak.Text.clear();
            // Picks the counter by the serving side and raises it once per aiming phase.
            ++(_state.Match.Rules().ServingTeam() == _state.User ? _state.UserServesSeen : _state.OpponentServesSeen);
            return;
        case MatchPhase::InPlay:
            _serve.DropQueued();
            _state.ScoutAfterRotation = false;
            return;
        default:
            return;
    }
}

// ---- Its end

void PromptIntake::Hear(const Shared<RallyEndedEvent>& ended) {
    const RallyResult& result = ended->Result;
    // Label and evidence come from the story, so both must be read before EndRally makes it
    // forget.
    _state.Result = {_story.Label(ended->Label, result), EvidenceOf(result), result.Scorer, HudState::Now()};
    CountStreak(result.Scorer);
    EndRally();
}

void PromptIntake::Hear(const Shared<RepEndedEvent>&) { EndRally(); }
void PromptIntake::Hear(const Shared<MatchEndedEvent>&) { _state.MatchOver = true; }

std::string PromptIntake::EvidenceOf(const RallyResult& result) const {
    if (const auto& serve = _state.Match.LastServe(); serve && serve->Team == _state.User) {
        const PowerBar bar = _state.ServeBar();
        // A serve that can't miss passes 0 as its net limit. Empty advice falls through to the
        // story's evidence.
        const std::string_view advice =
            ServeCoaching::ForRallyEnd(result.Reason, *serve, bar.CanMiss ? bar.NetBelow : 0.0f, bar.HardFrom);
        if (!advice.empty()) return std::string(advice);
    }
    return _story.Evidence(result);
}

void PromptIntake::CountStreak(TeamSide scorer) {
    HudState::PointStreak& streak = _state.Streak;
    // The exchange stores the new scorer and compares the old one: three points in a row count 1,
    // 2, 3 and show a text at 3, and a point for the other side starts again at 1.
    streak.Count = std::exchange(streak.Team, scorer) == scorer ? streak.Count + 1 : 1;
    if (streak.Count < ShortestStreak) return;
    streak.Text = Loc::F("hud.streak", streak.Count);
    if (scorer != _state.User) streak.Text += " · " + Loc::UpperName(_state.Runner.TeamName(scorer));
    streak.Until = HudState::Now() + StreakSeconds;
}

void PromptIntake::EndRally() {
    _story.Forget();
    _serve.DropQueued();
    _state.ResetPrompts();
}

} // namespace presentation
