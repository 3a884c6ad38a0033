/*
 * Holds what the parts of the match display share, and answers their questions from the open
 * prompts, the marks and the match. The clock maps real input times to match time, so that a
 * window is judged by the moment of the touch and not by the last step. Commands leave through one
 * queue; an answer also keeps a copy of the marks, which a rejection puts back. The resets build
 * on one another, from dropping a gesture up to forgetting the prompts.
 */
#include "presentation/hud/HudState.h"

#include <algorithm>
#include <utility>

#include "engine/core/Time.h"
#include "engine/gui/Gui.h"
#include "gameplay/core/TeamSpace.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "gameplay/tactics/TeamCoordinator.h"
#include "presentation/hud/rules/ControlStyles.h"
#include "presentation/live_match/LiveMatch.h"
#include "presentation/services/GameSettings.h"
#include "presentation/text/Loc.h"

namespace presentation {

using gameplay::ContactKind;
using gameplay::MatchPhase;
using gameplay::OpportunityId;

namespace {

/// Match seconds, far below a step.
constexpr double Rounding = 1e-4;

// It has no fields, so all displays can share one.
HudLessons& NoLessons() {
    static HudLessons none;
    return none;
}

} // namespace

HudState::HudState(LiveMatch& runner, gameplay::MatchSimulation& match)
    : Runner(runner), Match(match), User(match.Config().UserTeam), Lessons(&NoLessons()) {}

RealMoment HudState::Now() { return {engine::Time::NowExact()}; }

InputStamp HudState::Stamp() const {
    const InputStamp now{Runner.InputTimestamp()};
    if (!Receive && !Attack) return now;
    const MatchMoment contact{Receive ? Receive->ContactSimTime : Attack->ContactSimTime};
    // The clock runs up to a step ahead of what the match has played.
    const double late = MappedOrNow(now) - contact + Rounding;
    // Moves a late stamp back to just before the contact. If it maps to 0.01 match seconds past it
    // at half speed, late is 0.0101 and the stamp goes back by 0.0202 real seconds. With both
    // prompts open, the reception's contact counts.
    return late > 0.0 ? now - late / Match.Clock().TimeScale() : now;
}

MatchMoment HudState::MatchNow() const { return MappedOrNow({Match.Clock().RealTimeElapsed()}); }
float HudState::SecondsTo(float simTime) const { return static_cast<float>(MatchMoment{simTime} - MatchNow()); }

MatchMoment HudState::MappedOrNow(InputStamp stamp) const {
    const gameplay::GameplayClock& clock = Match.Clock();
    // The clock is asked only about times it has reached; the rest is added below. A stamp 0.008
    // real seconds ahead at half speed gets 0.004 match seconds more.
    const double reached = std::min(stamp.Seconds, clock.RealTimeElapsed());
    const std::optional<float> mapped = clock.TryMapTimestamp(reached);
    // Without a mapping for that time, the match's present time has to do.
    if (!mapped) return {clock.SimTime()};
    // A stamp of this frame lies a little ahead of the clock, which will cover that at its present speed.
    return MatchMoment{*mapped} + (stamp.Seconds - reached) * clock.TimeScale();
}

bool HudState::LastFrameBefore(float simTime) const {
    // The last frame's length stands for the next one's: 0.02 real seconds at half speed leave
    // 0.01 match seconds, plus one step.
    return SecondsTo(simTime) <= engine::Time::Delta() * Match.Clock().TimeScale() + gameplay::GameplayClock::FixedStep;
}

bool HudState::ChipsAllowed() { return ControlStyles::AllowsChips(ControlStyles::Of(GameSettings::Current())); }
bool HudState::SwipesAllowed() { return ControlStyles::AllowsSwipes(ControlStyles::Of(GameSettings::Current())); }
bool HudState::SwipeWords() { return SwipesAllowed() && !GameSettings::Current().HideSwipeHints; }

bool HudState::Paused() const { return Match.Clock().IsPaused(); }
bool HudState::ChipsShow() const { return ChipsAllowed() && !Drag && !Paused() && !Runner.ReplayPlaying(); }
bool HudState::WarmUpHolds() const { return Match.IsWarmUp() && (Match.HoldReps || Match.HoldBall); }

OpportunityId HudState::CurrentAimOpportunity() const {
    // A reception drag stays with its reception: once that prompt is gone it answers nothing, even
    // if an attack is open.
    if (Dragging(GestureKind::Reception)) return Receive ? Receive->Opportunity : OpportunityId::None;
    if (FirstBallChoice()) return Receive->Opportunity;
    if (Attack) return Attack->Opportunity;
    if (Serve) return Serve->Opportunity;
    if (Options) return Options->Opportunity;
    return Threats ? Threats->Opportunity : OpportunityId::None;
}

std::optional<std::int32_t> HudState::PlannedSegment() const {
    const auto& planned = Match.Ball().PlannedContact;
    return planned ? std::optional(planned->SegmentId) : std::nullopt;
}

bool HudState::CanPrimeServe() const {
    // In some drills somebody throws the ball in.
    if (Match.Feeder()) return false;
    if (Serve || MatchOver || Match.Rules().IsMatchOver() || Match.Rules().ServingTeam() != User) return false;
    const MatchPhase phase = Match.Phase();
    // In the aim phase a serve can be primed only until one has been sent.
    return phase == MatchPhase::PreServe || phase == MatchPhase::DeadBall ||
           (phase == MatchPhase::ServeAim && !Marks.ServeSent);
}

bool HudState::CanPrimeSet() const {
    const auto& planned = Match.Ball().PlannedContact;
    // Priming is for the time before a prompt: as soon as a gesture could answer one, it goes
    // there instead.
    if (!_selectionBufferEnabled || !CurrentAimOpportunity().IsNone() || Match.Phase() != MatchPhase::InPlay)
        return false;
    if (!planned || planned->Team != User) return false;
    const auto& drill = Match.Feed();
    // A drill without a setter in its cast has nobody to play the set.
    if (drill && !Has(drill->Cast, gameplay::WarmUpCast::Setter)) return false;
    // Either the set is the next contact, or the user's own reception is settled and the set
    // follows it, unless that first ball is to be spiked.
    return planned->Kind == ContactKind::Set ||
           (Receive && Receive->Committed && !Receive->Automatic && !Match.FirstBallSpikeCommitted(User));
}

bool HudState::ReceptionWindowOpen() const {
    // There is no lower limit: the window counts as open until the prompt is gone, even past the
    // contact time.
    return Receive && SecondsTo(Receive->ContactSimTime) <= Match.ReceptionWindow();
}

bool HudState::HardDig() const {
    const auto& flight = Match.Ball().Plan();
    return Receive && Receive->IsDig && flight &&
           (flight->ShotKind() == ContactKind::Attack || flight->ShotKind() == ContactKind::Block);
}

bool HudState::LeaveBallOffered() const {
    // A committed reception can still be left if it was tapped before its window.
    if (!Receive || Receive->Automatic || (Receive->Committed && !EarlyArmed())) return false;
    const auto& planned = Match.Ball().PlannedContact;
    return Match.Config().HumanPlayOrLeaveOutBalls && Match.Phase() == MatchPhase::InPlay && !Paused() &&
           !Runner.ReplayPlaying() && Match.Ball().Plan() && SecondsTo(Receive->ContactSimTime) >= 0.0f && planned &&
           planned->Team == User;
}

bool HudState::AttackWindowOpen(MatchMoment at) const {
    // The extra step opens the window slightly early. Here, too, nothing closes it but the end of
    // the prompt.
    return Attack &&
           MatchMoment{Attack->ContactSimTime} - at <= Match.AttackWindow() + gameplay::GameplayClock::FixedStep;
}

std::optional<gameplay::AthleteId> HudState::SpikeHitter() const {
    if (Attack) return Attack->Hitter;
    return FirstBallChoice() ? std::optional(Receive->Receiver) : std::nullopt;
}

float HudState::HitterU() const {
    const gameplay::TeamState& team = Match.UserTeam();
    // A chosen play tells the lane in which the hitter will strike. A first ball has no open
    // attack, so there his present position is used.
    if (const auto& play = team.Coordinator().ChosenPlay; play && Attack)
        return gameplay::PlayPlanner::LaneU(play->Lane, Match.Tuning(), play->IsQuick());
    // Throws without a hitter, so callers must have made sure of one.
    return gameplay::TeamSpace::ToLocal(User, team.Get(SpikeHitter().value()).Position()).U;
}

std::string HudState::InputReceipt() const {
    return Now() < ReceiptUntil && !Paused() ? Loc::T("hud.input-received") : std::string();
}

void HudState::Send(gameplay::MatchCommandPtr command) { Match.Commands().Enqueue(std::move(command)); }

void HudState::Answer(gameplay::MatchCommandPtr command, const LessonInput& input) {
    // Keeping the pointer also keeps the command alive, so its address cannot pass to another one
    // while TakeBack compares it.
    _lastAnswer = command;
    // Must be copied before the caller enters the marks of this answer, or a rejection would
    // restore them as well.
    _marksBefore = Marks;
    Send(std::move(command));
    Lessons->LessonInputAccepted(input);
}

void HudState::TakeBack(const gameplay::MatchCommand& rejected) {
    // Compares identity, not content: only the latest answer can be undone, and the rejection of
    // an older one changes nothing.
    if (&rejected == _lastAnswer.get()) Marks = _marksBefore;
}

void HudState::Say(std::string_view key) { Cue.Show(Loc::T(key), Now()); }

void HudState::EnableSelectionBuffer(bool enabled) {
    _selectionBufferEnabled = enabled;
    if (enabled) return;
    ClearSelectionBuffer();
    // Ends a primed set that is still being dragged, not just one already stored.
    if (Dragging(GestureKind::PrimedSet)) CancelGesture();
}

// Touches only what fingers are doing now; the prompts and the marks stay.
void HudState::DropFingers() {
    CancelGesture();
    ClearSelectionBuffer();
    ServeHold.reset();
    SpikeHold.reset();
    OnChip.reset();
    ReceiptUntil = {};
}

void HudState::AwaitRelease() {
    DropFingers();
    // Or the button that holds a finger would act when it is lifted.
    engine::Gui::SetHotControl(0);
    // InputOpen is false for as long as this is set.
    WaitsForRelease = true;
}

void HudState::SuspendInteraction() {
    AwaitRelease();
    Resuming.reset();
}

void HudState::ShowResumeCountdown(float seconds) {
    // Goes first because it resets Resuming, which is set anew below.
    SuspendInteraction();
    OverlayOpen = false;
    // A wait of 1 second or less is silent, one of 3 seconds is not.
    Resuming = Countdown{Now() + seconds, seconds <= 1.0f};
}

void HudState::ResumeAfterCountdown() {
    // HudControls::Tick calls this once the time is up; a countdown left standing would send the
    // command again on the next frame.
    Resuming.reset();
    Send(std::make_shared<gameplay::ResumeMatchCommand>(User, Stamp().Seconds));
}

void HudState::ResetPrompts() {
    DropFingers();
    Serve.reset();
    Receive.reset();
    Options.reset();
    Attack.reset();
    Threats.reset();
    ArmedTip.reset();
    // The other marks stay, among them the tap's grade and the attack's lead, which whoever grades
    // the contact clears.
    Marks.ChosenOption.reset();
    Marks.CommittedThreat.reset();
    Marks.AnsweredAttack = OpportunityId::None;
    TipMoment = false;
    // From here on TakeBack matches nothing, so a late rejection cannot bring back marks from
    // before the reset.
    _lastAnswer.reset();
}

} // namespace presentation
