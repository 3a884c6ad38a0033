/*
 * Decides which touches of the ball get special effects and drives their trace and dust. Match
 * events arrive in Publish, which drops the staged flight and may set a new one in _flight; a
 * rally's end can raise dust instead. OnLateTick then follows the ball as it is drawn, not as it
 * is simulated, and lets the trace begin once the ball is clear of the touch. Trail hands the
 * matching width, duration and colour to the drawn ball. Replays, reduced motion and a paused
 * clock keep new effects from being staged.
 */
#include "presentation/ball_and_cameras/ball/BallStaging.h"

#include <algorithm>

#include "engine/core/Time.h"
#include "engine/scene/Node.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "presentation/ball_and_cameras/ball/BallPresenter.h"
#include "presentation/ball_and_cameras/ball/EffectParticles.h"
#include "presentation/live_match/LiveMatch.h"

namespace presentation {

using engine::Color;
using engine::Vec3;
using gameplay::ContactKind;
using gameplay::ContactRecord;
using gameplay::RallyEndReason;

namespace {

// The least contact quality at which a receive or dig can count as a save.
constexpr float SaveQuality = 0.18f;
/// Metres from the touch after which a flight shows that it is special.
constexpr float ClearOfTheHands = 1.0f;
/// A save below this height raises dust.
constexpr float LowSave = 0.5f;
constexpr float LowSaveDust = 0.3f;
/// A ball above this height has not come down yet.
constexpr float OnTheFloor = 0.8f;
// Caps the step by which the trace ages, so that one long frame does not use up its whole life at
// once.
constexpr float LongestFrame = 0.1f;

struct StagedLook {
    float TrailWidth;
    float TrailSeconds;
    FlightTrace::Look Trace;
};
StagedLook LookOf(BallStaging::Touch touch) {
    using enum BallStaging::Touch;
    switch (touch) {
        case Spike:
            return {0.42f, 0.36f, {3, 7.0f, true}};
        case Serve:
            return {0.32f, 0.40f, {2, 5.0f, true}};
        case Pass:
            return {0.20f, 0.30f, {0, 5.0f, false}};
        case Save:
            return {0.26f, 0.32f, {0, 4.0f, false}};
        case None:
            break;
    }
    return {};
}

// Only these reasons raise dust in Land; a rally that ends in another way leaves the floor as it
// is.
bool IsStruckToTheFloor(RallyEndReason reason) {
    return reason == RallyEndReason::Ace || reason == RallyEndReason::AttackKill || reason == RallyEndReason::TipKill ||
           reason == RallyEndReason::BlockPoint;
}

} // namespace

BallStaging& BallStaging::Create(engine::Node& hall, gameplay::MatchSimulation& match, BallPresenter& ball) {
    engine::Node& node = engine::Node::Create("Ball staging", &hall);
    auto& staging = node.Add<BallStaging>(node, match, ball);
    // From here on the ball holds a plain pointer to this component, which does not keep it alive.
    ball.Staging = &staging;
    return staging;
}

BallStaging::BallStaging(engine::Node& node, gameplay::MatchSimulation& match, const BallPresenter& ball)
    : _match(match), _ball(ball), _trace(node), _dust(node) {}

void BallStaging::OnCreated() {
    _runner = Owner().GetAbove<LiveMatch>();
    _listening = _match.Events().AddListener(*this);
}

// Without a LiveMatch above the node there is nobody to ask, and the match counts as not quiet.
bool BallStaging::IsQuiet() const { return _runner && (_runner->ReducedMotion() || _runner->ReplayPlaying()); }
bool BallStaging::IsStill() const { return IsQuiet() || _match.Clock().IsPaused(); }

void BallStaging::Publish(const gameplay::MatchEventPtr& event) {
    if (const auto* phase = gameplay::As<gameplay::PhaseChangedEvent>(event)) {
        if (phase->Phase == gameplay::MatchPhase::PreServe) _flight.reset();
    } else if (const auto* touch = gameplay::As<gameplay::ContactResolvedEvent>(event)) {
        // The old flight ends with every touch, even while nothing may be staged; otherwise its
        // look would carry over to an ordinary touch.
        _flight.reset();
        if (!IsStill()) Stage(touch->Record);
    } else if (const auto* ended = gameplay::As<gameplay::RallyEndedEvent>(event)) {
        _flight.reset();
        if (!IsStill()) Land(ended->Result);
    }
}

void BallStaging::Stage(const ContactRecord& record) {
    const Color ink = record.Team == _match.Config().UserTeam ? Ours : Theirs;
    const float speed = record.OutgoingVelocity.Length();
    // A strike below its threshold falls through to the save test, which turns it down by its
    // kind. An attack at 14 m/s is staged, a serve at that speed is not.
    if (record.Kind == ContactKind::Serve && speed >= HardServe) {
        Fly(Touch::Serve, ink, record.Position);
    } else if (record.Kind == ContactKind::Attack && speed >= HardSpike) {
        Fly(Touch::Spike, ink, record.Position);
    } else if (IsSave(record)) {
        Fly(Touch::Save, ink, record.Position);
        if (record.Position.Y < LowSave)
            _dust.Raise(record.Position.Horizontal(), LowSaveDust, FarFactor(record.Position.Horizontal()));
    }
}

bool BallStaging::IsSave(const ContactRecord& record) const {
    if (record.Kind != ContactKind::Receive && record.Kind != ContactKind::Dig) return false;
    if (record.Quality < SaveQuality) return false;
    const gameplay::Athlete& athlete = _match.Team(record.Team).Get(record.PrimaryAthlete());
    const auto& stance = athlete.Action().ContactStance;
    // A pancake or a dive makes a save at any ball speed. Without one, only a dig can still
    // qualify, by the speed of the incoming ball; a receive cannot.
    if (stance && (stance->Pancake() || stance->Kind() == gameplay::AthleteActionKind::Dive)) return true;
    if (athlete.Activity() == gameplay::AthleteActivity::Diving) return true;
    return record.Kind == ContactKind::Dig && record.IncomingVelocity.Length() >= _match.Tuning().BigDigSpeed;
}

void BallStaging::PerfectPass(const ContactRecord& pass) {
    // Replaces what the contact itself has staged, unless that is a save.
    if (!IsStill() && FlightKind() != Touch::Save) Fly(Touch::Pass, Gold, pass.Position);
}

void BallStaging::Fly(Touch kind, Color ink, Vec3 from) {
    // The segment id ties the look to the ball's present stretch of flight. Once the ball reports
    // another id, FlightKind gives None, even if no event has cleared _flight.
    _flight = {kind, ink, from, _match.Ball().CurrentSegmentId()};
    _trace.Begin();
}

void BallStaging::Land(const gameplay::RallyResult& result) {
    const auto& plan = _match.Ball().Plan();
    if (!plan || !IsStruckToTheFloor(result.Reason)) return;
    const float now = _match.Clock().SimTime();
    const Vec3 at = plan->PositionAt(now);
    if (at.Y > OnTheFloor) return;
    const float speed = plan->VelocityAt(now).Length();
    // The strength is 0 at 5 m/s, 0.5 at 13.5 and 1 at 22; slower balls give a negative value.
    _dust.Raise(at.Horizontal(), (speed - 5.0f) / 17.0f, FarFactor(at.Horizontal()));
}

BallStaging::Touch BallStaging::FlightKind() const {
    const bool isStaged = _flight && _flight->Segment == _match.Ball().CurrentSegmentId() && !IsStill();
    return isStaged ? _flight->Kind : Touch::None;
}

std::optional<BallStaging::Streak> BallStaging::Trail(std::int32_t segment) const {
    const Touch kind = FlightKind();
    // FlightKind is None when _flight is empty, so it has to be tested before _flight is read. The
    // segment asked for may also differ from the staged one, and then gets no streak.
    if (kind == Touch::None || segment != _flight->Segment || !_flight->HasLeftTheHands) return std::nullopt;
    const StagedLook look = LookOf(kind);
    return Streak{_flight->Ink, look.TrailWidth, look.TrailSeconds};
}

void BallStaging::OnLateTick() {
    // The trace does not age during a pause, so it can go on from the same state afterwards.
    if (!_match.Clock().IsPaused()) _trace.Pass(std::min(engine::Time::Delta(), LongestFrame));
    FollowFlight();
    if (IsQuiet()) {
        // Else they would hang in the replay of what has raised them.
        _trace.Clear();
        _dust.Clear();
    } else if (_match.Clock().IsPaused()) {
        _trace.HideRings();
    } else {
        _trace.DrawRings();
    }
}

void BallStaging::FollowFlight() {
    const BallPresenter* const ball = _ball;
    if (!ball) return;
    const Vec3 at = ball->Owner().Position();
    const auto& plan = _match.Ball().Plan();
    const bool flies = plan && FlightKind() != Touch::None && _match.Phase() == gameplay::MatchPhase::InPlay;
    // Follow is still called without a flight, with no look, so that the trace keeps up with the
    // ball's place.
    if (!flies) return _trace.Follow(at, 0.0f, std::nullopt, Color::White);

    const float flown = Vec3::Distance(at, _flight->From);
    // The picture may not have come to the touch yet.
    if (!_flight->HasLeftTheHands && flown >= ClearOfTheHands && ball->DrawnTime() >= plan->StartSimTime()) {
        // Stays set for the rest of the flight, so a ball that comes back within a metre of the
        // touch keeps its trail. Begin runs a second time here, as the trace proper starts only
        // now.
        _flight->HasLeftTheHands = true;
        _trace.Begin();
    }
    std::optional<FlightTrace::Look> look;
    if (_flight->HasLeftTheHands) look = LookOf(_flight->Kind).Trace;
    _trace.Follow(at, flown, look, _flight->Ink);
}

} // namespace presentation
