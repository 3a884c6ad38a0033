/*
 * Lets the drawn ball leave its planned flight and bounce through the hall once the rally is over
 * or the flight has hit something there. Follow decides this, launches the loose ball from the
 * plan, steps it against the athletes and passes its impacts on to sound, net and squash. When the
 * match drops its plan, Follow notes the moment, and HandOver blends to the next ball from there.
 * Both move the same ball and share its clock, so Follow has to come first in a frame.
 */
#include "presentation/ball_and_cameras/ball/BallAfterPlay.h"

#include <algorithm>
#include <limits>

#include "gameplay/simulation/MatchSimulation.h"
#include "presentation/athletes/AthletePresenter.h"
#include "presentation/ball_and_cameras/ball/BallSpin.h"
#include "presentation/live_match/ImpactFeedback.h"
#include "presentation/sound/CourtAudio.h"

namespace presentation {

using engine::Vec3;
using gameplay::BallFlightPlan;
using gameplay::MatchPhase;

namespace {

// Seconds of flight searched for a hall contact when the plan never comes down to floor height.
constexpr float LongestFlight = 8.0f;
constexpr float LeaveSeconds = 0.12f;
constexpr float ArriveSeconds = 0.2f;
/// Speed into a surface from which it shows.
constexpr float StrongImpact = 2.0f;
constexpr float StandingHeight = 1.8f;
constexpr float LyingHeight = 0.5f;

} // namespace

BallAfterPlay::BallAfterPlay(const gameplay::MatchSimulation& match, const engine::Node& hall, ImpactFeedback& feedback,
                             BallSquash& squash, DrawnAthletes& athletes, BallKeepOff& keepOff)
    : _match(match), _hall(hall), _feedback(feedback), _squash(squash), _athletes(athletes), _keepOff(keepOff) {}

LooseBall& BallAfterPlay::InHall() {
    if (!_ball) _ball = LooseBall::ForHall(_hall, _match.Geometry());
    return *_ball;
}

BallAfterPlay::Flight BallAfterPlay::FlightOf(const BallFlightPlan& plan) const {
    return {plan.SegmentId(), _match.Rules().RallyId()};
}

// The search runs once for each flight, known by segment and rally together. A flight that touches
// nothing is remembered too, as an empty time, so it is not searched again in the next frame.
std::optional<float> BallAfterPlay::HallContactOf(const BallFlightPlan& plan) {
    const Flight flight = FlightOf(plan);
    if (!_hallContact || _hallContact->Of != flight) {
        const float start = plan.StartSimTime();
        const float end = plan.SimTimeDescendingTo(gameplay::CourtGeometry::BallRadius).value_or(start + LongestFlight);
        const auto path = [&plan](float simTime) { return plan.PositionAt(simTime); };
        _hallContact = {flight, InHall().FirstContact(path, start, end, gameplay::CourtGeometry::BallRadius)};
    }
    return _hallContact->Time;
}

// A dead ball or a finished match is enough. During play the ball gets loose only if no athlete
// has a contact planned and the drawn time has reached the hall contact; in other phases it never
// does.
bool BallAfterPlay::IsOutOfPlay(const BallFlightPlan& plan, float simTime) {
    const MatchPhase phase = _match.Phase();
    if (phase == MatchPhase::DeadBall || phase == MatchPhase::MatchOver) return true;
    if (phase != MatchPhase::InPlay || _match.Ball().PlannedContact) return false;
    const std::optional<float> contact = HallContactOf(plan);
    return contact && simTime >= *contact;
}

bool BallAfterPlay::Follow(float simTime, float radius) {
    const auto plan = _match.Ball().Plan();
    if (!plan || !IsOutOfPlay(*plan, simTime)) {
        // Only a vanished plan starts the blend. If a new flight is in play already, the ball
        // jumps to it at once.
        if (_followed && !plan) _handOverFrom = simTime;
        _followed.reset();
        return false;
    }
    if (_followed != FlightOf(*plan)) LetGo(*plan, simTime);

    const float seconds = simTime - _time;
    // Time that stands still or runs back moves nothing, but the ball stays loose.
    if (!(seconds > 0.0f)) return true;
    _time = simTime;
    _bodies.clear();
    _bodyAthletes.clear();
    AddBodies(_match.Near());
    AddBodies(_match.Far());
    _impacts.clear();
    _ball->Step(seconds, radius, _bodies, &_impacts);
    for (const LooseBall::Impact& impact : _impacts) Knock(impact, simTime);
    return true;
}

void BallAfterPlay::LetGo(const BallFlightPlan& plan, float simTime) {
    LooseBall& ball = InHall();
    if (!_audio) _audio = _hall.GetBelow<CourtAudio>();
    const float landing = plan.SimTimeDescendingTo(gameplay::CourtGeometry::BallRadius).value_or(simTime);
    const float contact = HallContactOf(plan).value_or(std::numeric_limits<float>::infinity());
    // The launch is set back to the earliest of the three, so that a late frame does not carry the
    // ball through a surface. With a contact at 12.10, a landing at 12.40 and a frame at 12.15, it
    // starts at 12.10, and Follow steps the missing 0.05 seconds.
    _time = std::min({landing, contact, simTime});

    const Vec3 velocity = plan.VelocityAt(_time);
    ball.Launch(plan.PositionAt(_time), velocity, BallSpin::Of(plan, velocity, _time).Vector());
    _followed = FlightOf(plan);
    _handOverFrom.reset();
    _athletes.Renew();
    // The picture lags behind the match, which sounds the landing that ends a rally.
    _isLanding = _match.Clock().SimTime() >= landing;
}

void BallAfterPlay::AddBodies(const gameplay::TeamState& team) {
    for (const gameplay::Athlete& athlete : team.ActiveAthletes()) {
        if (athlete.Away) continue;
        AthletePresenter* const drawn = _athletes.Find(team.Side(), athlete.Id());
        const Vec3 place = drawn ? drawn->Owner().Position() : athlete.Position();
        const gameplay::AthleteActivity activity = athlete.Activity();
        const bool lies =
            activity == gameplay::AthleteActivity::Diving || activity == gameplay::AthleteActivity::Recovering;
        // Both lists grow together, because an impact names its body only by index. The place
        // across the floor is the drawn one, while the height comes from the match.
        _bodyAthletes.push_back(drawn);
        _bodies.push_back({place.WithY(athlete.Position().Y + athlete.AirHeight()), athlete.Velocity(),
                           LooseBall::BodyRadius, lies ? LyingHeight : StandingHeight});
    }
}

void BallAfterPlay::Knock(const LooseBall::Impact& impact, float simTime) {
    // Supporters have bodies too, but belong to the hall.
    if (impact.BodyIndex >= 0)
        if (const AthletePresenter* hit = _bodyAthletes[static_cast<std::size_t>(impact.BodyIndex)])
            _keepOff.LooseHit(*hit, simTime);

    // The first floor bounce stays silent if the match has sounded it. Hits on other surfaces
    // before it are still heard and leave the flag set.
    if (_isLanding && impact.Surface == BallSurface::Floor) {
        _isLanding = false;
    } else {
        if (_audio) _audio->PlayBounce(impact.Surface, impact.Into, impact.Point.X);
        if (impact.Surface == BallSurface::Net && impact.Into >= StrongImpact)
            _feedback.SwayNet(-impact.Normal.Z, ImpactFeedback::NetSwayAmplitude);
    }
    // From 0.06 at 2 m/s through 0.13 at 9 to 0.20 from 16 m/s on.
    if (impact.Into >= StrongImpact)
        _squash.Strike(impact.Normal, 0.06f + 0.14f * base::Clamp01((impact.Into - StrongImpact) / 14.0f), simTime);
}

BallAfterPlay::Change BallAfterPlay::HandOver(float simTime, bool reducedMotion, float radius, Vec3& position) {
    if (!_handOverFrom) return {};
    const float age = simTime - *_handOverFrom;
    // Reduced motion, a new flight or time running back ends the blend at once, with the new ball
    // at full size.
    if (age >= LeaveSeconds + ArriveSeconds || age < 0.0f || reducedMotion || _match.Ball().InFlight()) {
        _handOverFrom.reset();
        return {};
    }
    if (age < LeaveSeconds) {
        // The old ball keeps moving while it shrinks, but meets no athletes and reports no
        // impacts.
        _ball->Step(simTime - _time, radius, {}, nullptr);
        _time = std::max(_time, simTime);
        position = _ball->Position();
        const float gone = age / LeaveSeconds;
        return {1.0f - gone * gone, true};
    }
    // Runs from -1 to 0, and the size from 0 to 1 with some overshoot: halfway, at -0.5, it is
    // about 1.09.
    const float left = (age - LeaveSeconds) / ArriveSeconds - 1.0f;
    return {1.0f + (2.70158f * left + 1.70158f) * left * left};
}

} // namespace presentation
