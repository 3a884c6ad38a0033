/*
 * Sets how fast the simulated clock runs against real time. Open prompts, impacts and the readable
 * scale of a reception each ask for a slowdown; the lowest request wins, capped by the host's
 * scale, and changes are eased in real time. The requests live in _pace and _reception, and
 * whoever changes one calls ApplyTimeScale to put it into effect. An ease moves on only through
 * repeated calls, so the scale has to be applied regularly while one is running.
 */
#include <algorithm>

#include "base/Numbers.h"
#include "gameplay/simulation/MatchSimulation.h"

namespace gameplay {

namespace {

constexpr float LeastHostScale = 0.25f;
/// Scales nearer than this are the same.
constexpr float SameScale = 1e-4f;

} // namespace

bool MatchSimulation::PaceLive() const {
    return Phase() == MatchPhase::InPlay || _serve.Pending || _warmUp.FeedContactSimTime;
}

void MatchSimulation::PaceFollowsTheBall() {
    if (!PaceLive()) {
        // Requests left over from a dead ball would otherwise slow the start of the next rally.
        _pace.ActionWindowSlow = false;
        _pace.DecisionSlowdown = false;
        // A time before the clock's start leaves no impact slowdown remaining.
        _pace.SlowUntilRealTime = -1.0;
    }
    ApplyTimeScale();
}

void MatchSimulation::SetHostTimeScale(float scale) {
    // The lower limit keeps the clock moving: a host that asks for 0.1 gets 0.25.
    const float cap = base::Clamp(scale, LeastHostScale, 1.0f);
    if (cap == _pace.HostTimeScale) return;
    _pace.HostTimeScale = cap;
    ApplyTimeScale();
}

float MatchSimulation::ImpactSlowRemaining() const {
    // Measured in real time; in simulated time the slowdown would prolong itself.
    return static_cast<float>(std::max(0.0, _pace.SlowUntilRealTime - _clock.RealTimeElapsed()));
}

void MatchSimulation::ApplyTimeScale() {
    const float host = _pace.HostTimeScale;
    // Between rallies not even the game speed applies, only the host's cap.
    if (Tuning().PaceOnlyInPlay && !PaceLive()) return SetTimeScaleAtOnce(std::min(1.0f, host));

    float wanted = _config.GameSpeed;
    // Requests do not multiply. At full speed with 0.6 for a decision and 0.4 for an action, the
    // result is 0.4, not 0.24.
    if (_pace.DecisionSlowdown) wanted = std::min(wanted, Tuning().DecisionSlowdownScale);
    if (_pace.ActionWindowSlow) wanted = std::min(wanted, Tuning().ActionSlowdownScale);
    wanted = std::min(wanted, _reception.DigReadableScale);
    if (ImpactSlowRemaining() > 0.0f) wanted = std::min(wanted, Tuning().ImpactSlowScale);
    // A host that holds the game below the wanted pace is obeyed at once, without easing.
    if (Tuning().SlowMotionEnterSeconds > 0.0f && host < wanted) return SetTimeScaleAtOnce(host);

    const float target = std::min(wanted, host);
    const float seconds = EaseSeconds(_clock.TimeScale(), target);
    if (seconds <= 0.0f) return SetTimeScaleAtOnce(target);
    // Starts anew only when the target changes; restarting on each call would keep the ease at its
    // beginning. It sets out from the present scale, so a change midway causes no jump.
    if (!_pace.Returning || _pace.ReturnTo != target) {
        _pace.Returning = true;
        _pace.ReturnFrom = _clock.TimeScale();
        _pace.ReturnTo = target;
        _pace.ReturnSeconds = seconds;
        _pace.ReturnAt = _clock.RealTimeElapsed();
    }
    const double elapsed = _clock.RealTimeElapsed() - _pace.ReturnAt;
    const auto t = static_cast<float>(elapsed / static_cast<double>(_pace.ReturnSeconds));
    if (t >= 1.0f) return SetTimeScaleAtOnce(target);
    // Flat at both ends, so the pace has no visible kink. From 0.4 to 1.0, a quarter of the time
    // gives 0.156 of the way, a scale of about 0.49; half the time gives 0.7.
    const float smooth = t > 0.0f ? t * t * (3.0f - 2.0f * t) : 0.0f;
    _clock.SetTimeScale(_pace.ReturnFrom + smooth * (target - _pace.ReturnFrom));
}

void MatchSimulation::SetTimeScaleAtOnce(float scale) {
    _pace.Returning = false;
    _clock.SetTimeScale(scale);
}

float MatchSimulation::EaseSeconds(float current, float target) const {
    const float enter = Tuning().SlowMotionEnterSeconds;
    const float back = Tuning().SlowMotionReturnSeconds;
    const bool fullPace = target >= _config.GameSpeed - SameScale;
    // Rising to full pace takes the return time, while rising between two slow scales takes the
    // enter time, unless that is switched off.
    if (target > current + SameScale) return fullPace || enter <= 0.0f ? back : enter;
    // Slowing down is eased only towards a scale below the game speed. Zero means at once, which
    // also covers scales that are already equal.
    return target < current - SameScale && !fullPace ? enter : 0.0f;
}

void MatchSimulation::RefreshDecisionSlowdown() {
    if (!_config.DecisionSlowdownEnabled) return;
    const float now = _clock.SimTime();
    const bool slow = std::ranges::any_of(_prompt.Open, [&](const PromptRef& prompt) {
        const float whole = prompt->DeadlineSimTime - prompt->OpenSimTime;
        // The slowdown covers the last part of a prompt's life: with a fraction of 0.5, a prompt
        // open for 2 s slows during its final second.
        return IsUserDecisionPrompt(*prompt) && !prompt->Answered &&
               prompt->DeadlineSimTime - now <= Tuning().SetChoiceSlowFraction * whole;
    });
    if (slow == _pace.DecisionSlowdown) return;
    _pace.DecisionSlowdown = slow;
    ApplyTimeScale();
}

void MatchSimulation::ApplyActionSlowdown(float now) {
    const bool before = _pace.ActionWindowSlow;
    // Set before the decision slowdown is refreshed, because that may apply the scale and must see
    // the new value.
    _pace.ActionWindowSlow =
        std::ranges::any_of(_prompt.Open, [&](const PromptRef& prompt) { return SlowsAction(*prompt, now); });
    RefreshDecisionSlowdown();
    if (_reception.DigReadableScale < 1.0f || Tuning().UserSlowOnlyWhenGreen) RefreshDigReadable();
    if (_pace.ActionWindowSlow != before) ApplyTimeScale();
}

bool MatchSimulation::SlowsAction(const Prompt& prompt, float now) const {
    if (!NeedsUser(prompt.Team) || prompt.AutomaticRecovery) return false;
    const bool reception = prompt.Kind == PromptKind::Reception;
    // An answer ends the slowdown, except that a reception may keep it until the touch.
    if (prompt.Answered && !(reception && Tuning().UserSlowUntilTouch)) return false;
    const float remaining = prompt.DeadlineSimTime - now;
    switch (prompt.Kind) {
        case PromptKind::Reception:
            return SlowsReception(prompt, now);
        case PromptKind::Attack:
            return remaining <= AttackWindow() + Tuning().ActionSlowdownLeadIn;
        case PromptKind::BlockCommit:
            // A block slows once its deadline is no farther off than a high set's flight.
            return remaining <= Tuning().HighSetFlightTime;
        default:
            return false;
    }
}

bool MatchSimulation::SlowsReception(const Prompt& prompt, float now) const {
    // With reaction budgets, the readable scale does it.
    if (ReactionBudgets()) return false;
    const float remaining = prompt.DeadlineSimTime - now;
    const float beforeTouch = Tuning().UserReceptionSlowSeconds;
    bool due = remaining <= ReceptionSlowLead(prompt);
    if (beforeTouch > 0.0f && ManualReception(prompt.Team))
        due = ToTouch(prompt, now) <= beforeTouch * Tuning().ActionSlowdownScale ||
              (Tuning().UserSlowInOnePiece && prompt.Answered && prompt.SlowedWaiting);
    return due && SlowsNow(prompt, remaining);
}

bool MatchSimulation::ReactionBudgets() const {
    return Tuning().UserReactionSecondsSlowBall > 0.0f || Tuning().UserReactionSecondsFastBall > 0.0f ||
           Tuning().UserReactionSecondsDive > 0.0f;
}

bool MatchSimulation::SlowsNow(const Prompt& prompt, float remaining) const {
    if (!Tuning().UserSlowOnlyWhenGreen || !ManualReception(prompt.Team) || Tuning().UserPassReactionOrder) return true;
    const ContactRef planned = PlannedOn(prompt);
    // A settled contact slows within the whole reception window; until then only the perfect zone
    // counts.
    return remaining <= (planned && Settled(*planned) ? ReceptionWindow() : PerfectPassZone(prompt.Team));
}

float MatchSimulation::ReceptionSlowLead(const Prompt& prompt) const {
    float factor = 1.0f;
    // The shot kind belongs to the ball in flight now, so a prompt for another flight keeps the
    // factor of 1.
    if (IsCurrentFlight(prompt.SegmentId)) {
        const ContactKind kind = _ball.Plan()->ShotKind();
        if (kind == ContactKind::Serve) factor = ServeReceiveSlowFactor;
        if (kind == ContactKind::Attack || kind == ContactKind::Block) factor = SpikeReceiveSlowFactor;
    }
    return factor * (ReceptionWindow() + Tuning().ActionSlowdownLeadIn);
}

float MatchSimulation::ToTouch(const Prompt& prompt, float now) const {
    const ContactRef planned = PlannedOn(prompt);
    // The planned contact gives the true moment of touch; the deadline stands in while none is
    // planned.
    return (planned ? planned->SimTime : prompt.DeadlineSimTime) - now;
}

} // namespace gameplay
