/*
 * Turns match events into brief signs: a cue text, a skill tier, a trail, a swaying net and haptic
 * beats. Most are kept as end times on the match clock, which Cue, SkillTier and StrongTrail
 * compare with Now(), so that nothing has to switch them off. A skill moment waits for the next
 * contact, which uses it up, and PreServe clears what the last point left. The net alone is moved
 * in OnTick.
 */
#include "presentation/live_match/ImpactFeedback.h"

#include <cmath>

#include "base/EnumNames.h"
#include "base/Numbers.h"
#include "gameplay/simulation/Labels.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "presentation/hud/rules/CueCopy.h"
#include "presentation/live_match/ContactHaptics.h"
#include "presentation/live_match/LiveMatch.h"
#include "presentation/text/Loc.h"

namespace presentation {

namespace {

using gameplay::ContactKind;
using gameplay::RallyEndReason;
namespace labels = gameplay::labels;

/// The ball touched the net or its tape.
bool IsNetCue(std::string_view cue) { return cue == labels::Net || cue == labels::Tape; }
/// ... and was played on.
bool IsRecoveryCue(std::string_view cue) {
    return cue.starts_with(CueCopy::NetPrefix) || cue.starts_with(CueCopy::TapePrefix);
}

/// How a rally ended whose ball had come off the net.
std::string_view NetResult(RallyEndReason reason) {
    switch (reason) {
        case RallyEndReason::ServeIntoNet:
            return labels::ServeIntoNet;
        case RallyEndReason::ServeOut:
        case RallyEndReason::AttackOut:
        case RallyEndReason::TouchOut:
            return CueCopy::NetDeflectionOut;
        case RallyEndReason::ServeAntenna:
        case RallyEndReason::AttackAntenna:
            return CueCopy::NetDeflectionAntenna;
        case RallyEndReason::AttackIntoNet:
            return labels::CallAttackIntoNet;
        case RallyEndReason::NoHitsRemaining:
            return labels::Joined<labels::Net, labels::Separator, labels::NoHitsLeft>::Text;
        // All other reasons, a kill among them, are told as a rebound that dropped.
        default:
            return CueCopy::NetReboundDropped;
    }
}

} // namespace

ImpactFeedback& ImpactFeedback::Create(engine::Node& parent, gameplay::MatchSimulation& match) {
    return engine::Node::Create("Contact feedback", &parent).Add<ImpactFeedback>(match);
}

void ImpactFeedback::OnCreated() { _listening = _match.Events().AddListener(*this); }

void ImpactFeedback::OnDestroyed() { ContactHaptics::Stop(); }

void ImpactFeedback::OnPaused(bool paused) {
    if (paused) ContactHaptics::Stop();
}

// ---- What touches leave behind

void ImpactFeedback::Publish(const gameplay::MatchEventPtr& event) {
    if (const auto* live = gameplay::As<gameplay::LiveCueEvent>(event)) {
        if (IsNetCue(live->Cue) || IsRecoveryCue(live->Cue)) {
            const gameplay::BallSimulation& ball = _match.Ball();
            // The net gives way in the direction in which the ball flies; a ball at rest pushes it
            // towards positive Z.
            SwayNet(ball.InFlight() ? ball.VelocityAt(Now()).Z : 1.0f, NetSwayAmplitude);
        }
        if (IsRecoveryCue(live->Cue)) {
            ShowCue(live->Cue, 1.2f);
            // Stays set until the next touch or the rally's end, and decides there whether the net
            // is named as the cause.
            _netRecovery = true;
            _trailUntil = Never;
        }
    } else if (const auto* phase = gameplay::As<gameplay::PhaseChangedEvent>(event)) {
        if (phase->Phase == gameplay::MatchPhase::PreServe) BeginPoint();
    } else if (gameplay::As<gameplay::SkillMomentEvent>(event)) {
        // Shares ownership of the event, which must live on until the contact that it belongs to.
        _pendingMoment = std::static_pointer_cast<const gameplay::SkillMomentEvent>(event);
    } else if (const auto* contact = gameplay::As<gameplay::ContactResolvedEvent>(event)) {
        FeelContact(contact->Record);
    } else if (const auto* ended = gameplay::As<gameplay::RallyEndedEvent>(event)) {
        FeelRallyEnd(ended->Result);
    }
}

// A sway is left to swing out, since MoveNet must still bring the net back to rest.
void ImpactFeedback::BeginPoint() {
    _pendingMoment.reset();
    _firePending = false;
    _fireSegment = -1;
    _trailUntil = _cueUntil = _skillUntil = Never;
    _netRecovery = false;
}

void ImpactFeedback::FeelContact(const gameplay::ContactRecord& contact) {
    // Somebody has played the ball on, so the net cue goes at once and a later end of the rally is
    // not put down to the net.
    if (std::exchange(_netRecovery, false)) _cueUntil = Never;
    // Both belong to the touch before. This must precede the lines below, which may set them
    // again.
    _trailUntil = _skillUntil = Never;

    const bool isUser = contact.Team == _match.Config().UserTeam;
    const bool running = !_match.Clock().IsPaused();
    const float speed = contact.OutgoingVelocity.Length();
    if (isUser && (contact.Kind == ContactKind::Receive || contact.Kind == ContactKind::Dig))
        ShowCue(CueCopy::PassContact, 0.5f);
    if (isUser && contact.Kind == ContactKind::Set) ShowCue(CueCopy::SetContact, 0.5f);
    if (isUser && running) {
        // A great dig is felt as the two knocks of a block instead of the soft beat of a dig.
        if (gameplay::MatchSimulation::IsGreatDig(contact, _match.Tuning()))
            ContactHaptics::PlayContact(ContactKind::Block, contact.IncomingVelocity.Length());
        else
            ContactHaptics::PlayContact(contact.Kind, speed);
    }
    // Attacks reach 0.5 at 16 m/s. The trail is counted from the flight's start, not from the
    // event.
    if (contact.Kind == ContactKind::Attack && running && Strength(contact.Kind, speed) >= 0.5f)
        _trailUntil = FlightStart() + 0.24f;
    if (contact.Kind == ContactKind::Block) {
        ShowCue(labels::BlockTouch, 0.65f);
        SwayNet(gameplay::SignZ(contact.Team), BlockSwayAmplitude);
    }
    // Taken out even if it is the other team's, so that it cannot cling to a later touch. It comes
    // last because FeelSkill replaces the cue and may lengthen the trail set above.
    const auto moment = std::exchange(_pendingMoment, nullptr);
    if (moment && moment->Team == contact.Team) FeelSkill(*moment);
}

void ImpactFeedback::FeelSkill(const gameplay::SkillMomentEvent& moment) {
    const gameplay::RosterAthlete& athlete = _match.Team(moment.Team).Get(moment.Athlete).Info();
    ShowCue(Callout(athlete.Name, moment.Line, moment.Level), 1.1f);
    _skillLine = moment.Line;
    // A setter's tip is called out by name, but counts as tier 0 and so adds no weight and no
    // beats.
    _skillTier = moment.Line == gameplay::SkillLine::SetterTip ? 0 : gameplay::SkillRules::Tier(moment.Level);
    const auto tier = static_cast<float>(_skillTier);
    // Tier 2 lasts 0.5 s here; the trail of its CannonSpike lasts 0.4 s.
    _skillUntil = FlightStart() + 0.3f + 0.1f * tier;
    if (_match.Clock().IsPaused()) return;
    if (moment.Line == gameplay::SkillLine::CannonSpike) _trailUntil = FlightStart() + 0.24f + 0.08f * tier;
    if (_skillTier > 0 && moment.Team == _match.Config().UserTeam) ContactHaptics::PlaySkill(_skillTier);
}

void ImpactFeedback::FeelRallyEnd(const gameplay::RallyResult& result) {
    _trailUntil = Never;
    const bool userScored = result.Scorer == _match.Config().UserTeam;
    // The net comes first, whoever scored; otherwise only the user's points are explained. An
    // empty cue still replaces the one on show.
    const std::string_view cue = _netRecovery ? NetResult(result.Reason)
                                 : userScored ? ResultCue(result.Reason, result.Evidence)
                                              : std::string_view{};
    _netRecovery = false;
    ShowCue(cue, 1.2f);
}

void ImpactFeedback::ShowCue(std::string_view cue, float seconds) {
    // `_cue` has to own its text: FeelSkill passes a temporary string.
    _cue = cue;
    _cueUntil = Now() + seconds;
}

float ImpactFeedback::Now() const { return _match.Clock().SimTime(); }

float ImpactFeedback::FlightStart() const {
    const auto& flight = _match.Ball().Plan();
    return flight ? flight->StartSimTime() : Now();
}

float ImpactFeedback::Strength(ContactKind kind, float speed) {
    // From 0.25 at 8 m/s to 0.75 at 24. ImpactAccents::Weight divides by that upper end, so the
    // two must change together.
    if (kind == ContactKind::Attack) return 0.25f + 0.5f * base::Clamp01((speed - 8.0f) / 16.0f);
    return kind == ContactKind::Tip ? 0.18f : 0.0f;
}

std::string ImpactFeedback::Callout(std::string_view athleteName, gameplay::SkillLine line, int level) {
    const auto tier = static_cast<std::size_t>(gameplay::SkillRules::Tier(level));
    // The tier is written in strokes, 3 as "III". It must not be negative, as it becomes a length.
    return Loc::F("cue.skill-callout", Loc::UpperName(athleteName),
                  Loc::T("cue.skill." + std::string(base::NameOf(line))), std::string(tier, 'I'));
}

std::string_view ImpactFeedback::ResultCue(RallyEndReason reason, std::string_view evidence) {
    const bool kill = reason == RallyEndReason::AttackKill || reason == RallyEndReason::TipKill;
    // The evidence counts only with a kill; reasons without a cue give an empty text.
    if (kill && evidence == labels::OpenCourt) return labels::OpenCourt;
    return reason == RallyEndReason::TouchOut ? CueCopy::BlockTouchOut : "";
}

// ---- What others read

std::string_view ImpactFeedback::Cue() const { return Now() < _cueUntil ? std::string_view(_cue) : ""; }

int ImpactFeedback::SkillTier() const { return !_match.Clock().IsPaused() && Now() < _skillUntil ? _skillTier : 0; }

bool ImpactFeedback::StrongTrail() const { return !_match.Clock().IsPaused() && Now() < _trailUntil; }

// The segment of the attack's flight is not known here; FireBall fills it in.
void ImpactFeedback::NotePerfectAttack() {
    _firePending = true;
    _fireSegment = -1;
}

// The first call with a ball in flight claims its `segment`, even in a pause. If that is 7, later
// calls with 7 are true while the clock runs, and those with 8 are false.
bool ImpactFeedback::FireBall(std::int32_t segment) {
    if (_firePending && _match.Ball().InFlight()) {
        _firePending = false;
        _fireSegment = segment;
    }
    return segment == _fireSegment && !_match.Clock().IsPaused();
}

// ---- The net

void ImpactFeedback::SwayNet(float towardsZ, float amplitude) {
    _swayAt = Now();
    _swayAmplitude = amplitude;
    _swayDirection = towardsZ < 0.0f ? -1.0f : 1.0f;
}

void ImpactFeedback::OnTick() {
    const bool paused = _match.Clock().IsPaused();
    // Only at the moment of pausing, not on each paused tick.
    if (paused && !_wasPaused) ContactHaptics::Stop();
    _wasPaused = paused;
    // Searched once, found or not; parts added to the hall later do not sway.
    if (!std::exchange(_netSearched, true)) FindNet();
    MoveNet();
}

void ImpactFeedback::FindNet() {
    const engine::Node* hall = Owner().Parent();
    if (!hall || !hall->Child("Net")) return;
    static constexpr std::array Names{"Net", "Tape", "BottomTape"};
    // `_net` must not have more places than there are names. Each part's position at this moment
    // becomes its rest.
    for (std::size_t i = 0; i < _net.size(); ++i)
        if (engine::Node* part = hall->Child(Names[i])) _net[i] = {part, part->LocalPosition()};
}

void ImpactFeedback::MoveNet() {
    const float t = Now() - _swayAt;
    const bool swings = t >= 0.0f && t < NetSwaySeconds;
    // `_swaying` allows one more pass after the time is up, which puts the parts back at rest.
    if (!swings && !_swaying) return;
    _swaying = swings;
    const auto* runner = Owner().GetAbove<LiveMatch>();
    const bool still = !swings || (runner && runner->ReducedMotion());
    // A damped swing that starts at full amplitude, first passes through rest after about 0.06 s
    // and has lost half its reach after 0.1 s.
    const float offset = still ? 0.0f : _swayDirection * _swayAmplitude * std::exp(-7.0f * t) * std::cos(26.0f * t);
    // Always set from the rest position, so that offsets do not add up from tick to tick.
    for (const Part& part : _net)
        if (part.Node) part.Node->SetLocalPosition(part.Rest + engine::Forward * offset);
}

} // namespace presentation
