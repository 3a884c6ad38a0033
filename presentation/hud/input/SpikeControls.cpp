/*
 * Turns the user's spike and tip input into attack commands for the match. A held chip gathers
 * power from BeginHold until ReleaseHold, or until SwingHeldSpike on the last frame before
 * contact; both go through Swing, which answers either the set or the first ball. A tapped tip
 * waits in ArmedTip until SwingArmedTip may send it. Holds, prompts and marks live in the shared
 * HudState, while the class itself keeps only the cached flight preview.
 */
#include "presentation/hud/input/SpikeControls.h"

#include <algorithm>
#include <utility>

#include "engine/core/Time.h"
#include "gameplay/core/TeamSpace.h"
#include "gameplay/simulation/AttackLaneCoverage.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "gameplay/tactics/TeamCoordinator.h"
#include "presentation/hud/rules/SpikeHoldTime.h"
#include "presentation/live_match/LiveMatch.h"

namespace presentation {

using gameplay::PromptKind;
using gameplay::ShotKind;

bool SpikeControls::ChipsOffered() const {
    const bool attacks = _state.Attack && !_state.AttackAnswered() && !_state.ArmedTip;
    return (attacks || _state.FirstBallChoice()) && _state.ChipsShow();
}

SpikeChip SpikeControls::Chip(int column) const {
    SpikeChip chip = SpikeChipSpots::Chip(SpikeChipSpots::SideOf(_state.HitterU()), column);
    // Coverage is asked afresh on each call, so a chip can close or open as the match moves on.
    // value() throws without a hitter, which is why BeginHold checks for one before it calls this.
    chip.Open = !gameplay::AttackLaneCoverage::Covers(_state.Match, _state.User, _state.SpikeHitter().value(),
                                                      chip.Aim.U, chip.Aim.V);
    return chip;
}

float SpikeControls::HoldPower() const {
    return _state.SpikeHold ? _state.SpikeBar().HoldPower(_state.SpikeHold->HeldShare(HudState::Now())) : 0.0f;
}

float SpikeControls::ContactSimTime() const {
    // With no attack this reads the reception, so one of the two must be present.
    return _state.Attack ? _state.Attack->ContactSimTime : _state.Receive->ContactSimTime;
}

float SpikeControls::RealSecondsLeft() const {
    const gameplay::MatchSimulation& match = _state.Match;
    // Only a set brings a slowdown lead, made of the attack window and its lead-in. A first ball
    // passes 0.
    const float slowLead = _state.Attack ? match.AttackWindow() + match.Tuning().ActionSlowdownLeadIn : 0.0f;
    return SpikeHoldTime::RealSecondsLeft(_state.SecondsTo(ContactSimTime()), match.Clock().TimeScale(), slowLead,
                                          match.Tuning().ActionSlowdownScale);
}

void SpikeControls::BeginHold(int column, const Press& press, float leastSeconds) {
    if (!_state.SpikeHitter()) return;
    // A fill speed above 1 shortens the charge and one below 1 does not lengthen it: speed 2 gives
    // 0.8 / 2 = 0.4 seconds, speed 0.5 still gives 0.8.
    const float full = ChargeSeconds / std::max(_state.Runner.PowerFillSpeed, 1.0f);
    const RealMoment now = HudState::Now();
    // The fill time also depends on the real time left before contact. The last value is the
    // moment from which a lift counts as a swing.
    _state.SpikeHold = {Chip(column), press, now, SpikeHoldTime::Fill(full, RealSecondsLeft()), now + leastSeconds};
}

void SpikeControls::ReleaseHold(InputStamp stamp) {
    // A lift before CountsFrom discards the hold and sends nothing; a lift exactly at that moment
    // swings.
    if (HudState::Now() < _state.SpikeHold.value().CountsFrom)
        _state.SpikeHold.reset();
    else
        Swing(stamp);
}

void SpikeControls::Swing(InputStamp stamp) {
    const SpikeChip chip = _state.SpikeHold.value().Chip;
    // The power must be read before the reset below, because HoldPower returns 0 once the hold is
    // gone.
    const Shot shot{ShotKind::Spike, chip.Direction, chip.Aim, HoldPower()};
    _state.SpikeHold.reset();
    // When neither prompt is open any more, the hold is simply over and no command is sent.
    if (_state.Attack)
        AttackRelease(shot, stamp);
    else if (_state.FirstBallChoice())
        FirstBallRelease(shot, stamp, LessonInputSource::Chip);
}

bool SpikeControls::MustWait(MatchMoment at) const {
    return _state.Match.Tuning().UserAttackWaitsForWindow && !_state.AttackWindowOpen(at);
}

void SpikeControls::TapTip(int column) {
    if (!_state.Attack) return;
    // Columns 0 to 2 become -1 to 1. The tip is armed even when the window is already open, as
    // SwingArmedTip is what sends it; the cue is only for a tip that has to wait.
    _state.ArmedTip = SpikeChipSpots::Tip(column - 1);
    if (MustWait(_state.MatchNow())) _state.Say("hud.cue.tip-ready");
}

void SpikeControls::Tip(CourtAim aim, InputStamp stamp) {
    AttackRelease({ShotKind::Tip, gameplay::AttackDirection::Short, aim, TipPower}, stamp);
}

void SpikeControls::AttackRelease(const Shot& shot, InputStamp stamp) {
    if (!_state.Attack || _state.AttackAnswered()) return;
    // The input's own stamp is mapped to match time, so the swing is judged by that moment and not
    // by when this call happens to run.
    const MatchMoment at = _state.MappedOrNow(stamp);
    // An early swing is turned away only when early swings are worth nothing. With a quality above
    // 0 it is sent even before the window opens.
    if (MustWait(at) && _state.Match.Tuning().UserEarlySwingQuality <= 0.0f)
        return _state.Say("hud.cue.too-early-swipe-on-green");

    const gameplay::AttackPromptEvent& attack = *_state.Attack;
    const auto source = shot.Kind == ShotKind::Tip ? LessonInputSource::Tap : LessonInputSource::Drag;
    _state.Answer(std::make_shared<gameplay::CommitAttackCommand>(_state.User, attack.Opportunity, shot.Aim.U,
                                                                  shot.Aim.V, shot.Kind, stamp.Seconds, shot.Power),
                  {PromptKind::Attack, source, -1, shot.Kind, shot.Direction});
    HudMarks& marks = _state.Marks;
    marks.AnsweredAttack = attack.Opportunity;
    marks.Shot = shot.Kind;
    // Positive when released before contact: a contact at 12.5 and a release at 12.2 give a lead
    // of 0.3 seconds.
    marks.ReleasedAttackLead = static_cast<float>(MatchMoment{attack.ContactSimTime} - at);
    marks.FirstBallLead = false;
}

void SpikeControls::FirstBallRelease(const Shot& shot, InputStamp stamp, LessonInputSource source) {
    const gameplay::ReceivePromptEvent& receive = *_state.Receive;
    _state.Answer(std::make_shared<gameplay::CommitFirstBallAttackCommand>(_state.User, receive.Opportunity, shot.Aim.U,
                                                                           shot.Aim.V, stamp.Seconds, shot.Power),
                  {PromptKind::Reception, source, -1, ShotKind::Spike, shot.Direction});
    HudMarks& marks = _state.Marks;
    marks.ReleasedAttackLead = static_cast<float>(MatchMoment{receive.ContactSimTime} - _state.MappedOrNow(stamp));
    // Tells readers of the marks that the lead was measured against a reception and not against a
    // set.
    marks.FirstBallLead = true;
    marks.ReceiveSettled = _state.Match.ReceptionSettled(_state.User);
}

void SpikeControls::SwingHeldSpike() {
    if (!_state.SpikeHold || !_state.SpikeHitter() || _state.AttackAnswered()) return;
    // A finger that never lifts would otherwise miss the ball, so its spike goes out on the last
    // frame that still precedes contact.
    if (!_state.LastFrameBefore(ContactSimTime())) return;
    Swing(_state.Stamp());
    // The finger is still down after this swing, and its later lift must not act on anything else.
    _state.DropFingers();
}

void SpikeControls::SwingArmedTip() {
    if (!_state.ArmedTip || !_state.Attack || _state.AttackAnswered() || MustWait(_state.MatchNow())) return;
    // What waits gives way to a finger that draws a spike, or still may, unless that one never lifts.
    const bool mayDraw = _state.Dragging(GestureKind::Aim) || (_state.OnChip && HudState::SwipesAllowed());
    if (mayDraw && !_state.LastFrameBefore(_state.Attack->ContactSimTime)) return;
    // The exchange empties ArmedTip as it is read, so the same tip cannot go out again next frame.
    Tip(*std::exchange(_state.ArmedTip, std::nullopt), _state.Stamp());
}

const SpikeControls::Preview& SpikeControls::SpikePreview(CourtAim aim, float power) {
    const gameplay::MatchSimulation& match = _state.Match;
    const auto& play = match.UserTeam().Coordinator().ChosenPlay;
    // The key gathers what the cached answer is compared by: the aim and power, but also the
    // opportunity, the ball's flight segment, its planned contact and the chosen play. A change in
    // any of them makes the preview stale.
    const AimKey key{aim,
                     power,
                     _state.CurrentAimOpportunity(),
                     match.Ball().CurrentSegmentId(),
                     match.Ball().PlannedContact,
                     play ? std::optional(play->OptionId) : std::nullopt};
    // A second question within one frame gets the previous answer, even for another aim. The key
    // is left as it was then, so the next frame sees the difference and solves.
    if (key != _previewKey && _previewFrame != engine::Time::Frame()) {
        _preview = match.PreviewUserSpike(aim.U, aim.V, power);
        _previewKey = key;
        _previewFrame = engine::Time::Frame();
        ++_solves;
    }
    return _preview;
}

float SpikeControls::SpikeKmh(CourtAim aim, float power) {
    const auto hitter = _state.SpikeHitter();
    const Preview preview = hitter ? SpikePreview(aim, power) : std::nullopt;
    // Also keeps the division below from a flight time of zero.
    if (!preview || preview->FlightSeconds <= 0.0f) return 0.0f;
    const engine::Vec3 way = gameplay::TeamSpace::OpponentCourtToWorld(_state.User, aim.U, aim.V) -
                             _state.Match.UserTeam().Get(*hitter).Position();
    // Level distance from hitter to target over flight time, with 3.6 turning metres per second
    // into km/h: 9 metres in 0.5 seconds is 18 m/s, or 64.8 km/h.
    return way.HorizontalLength() / preview->FlightSeconds * 3.6f;
}

} // namespace presentation
