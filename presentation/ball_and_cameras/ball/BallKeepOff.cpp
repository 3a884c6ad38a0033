#include "presentation/ball_and_cameras/ball/BallKeepOff.h"

#include <algorithm>
#include <utility>

#include "engine/scene/Node.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "presentation/athletes/AthletePresenter.h"
#include "presentation/ball_and_cameras/ball/DrawnAthletes.h"

namespace presentation {

using engine::Vec3;

namespace {

/// Seconds before and after a strike that the drawn ball follows the skin.
constexpr float StrikeSeconds = 0.15f;
/// Metres a second at which it finds back to its flight.
constexpr float ReturnSpeed = 2.5f;

/// Metres that fingers may stand out of their limb.
constexpr float MostFingers = 0.08f;

Vec3 Faded(Vec3 offset, float seconds) {
    return engine::MoveTowards(offset, {}, std::max(0.0f, seconds) * ReturnSpeed);
}

} // namespace

void BallKeepOff::Hear(const gameplay::MatchEventPtr& event) {
    if (const auto* touch = gameplay::As<gameplay::ContactResolvedEvent>(event)) {
        _limbs.Hear(*touch);
        _strike.reset();
        if (!touch->IsBodyContact) return;
        const gameplay::ContactRecord& record = touch->Record;
        _strike = {record.Team, record.PrimaryAthlete(), record.Position, record.IncomingVelocity, touch->SimTime};
        _athletes.Renew();
    } else if (const auto* phase = gameplay::As<gameplay::PhaseChangedEvent>(event)) {
        if (phase->Phase == gameplay::MatchPhase::PreServe) _strike.reset();
    }
}

void BallKeepOff::LooseHit(const AthletePresenter& athlete, float simTime) {
    if (!_match.Tuning().BodyContacts) return;
    _strike = {.Side = athlete.Team(), .Athlete = athlete.Id(), .SimTime = simTime, .IsToTouch = true};
}

Vec3 BallKeepOff::Correct(Vec3 position, const BallShape& ball, float simTime) {
    position = OnBody(position, ball, simTime);
    position = _limbs.Correct(position, ball.Radii.X, _last ? _last->At : position, simTime);
    // Fingers are not as round as the limbs they are taken for.
    if (const AthletePresenter* athlete = _limbs.Touched()) {
        const auto free = _skin.Place(athlete->Owner(), position, ball, SkinFit::Goal::Leave);
        if (free && Vec3::Distance(*free, position) < MostFingers) position = *free;
    }
    _last = {position, simTime};
    return position;
}

/// Until the strike, the ball flies straight to the skin. Then it follows its flight again, still outside the body.
Vec3 BallKeepOff::OnBody(Vec3 position, const BallShape& ball, float simTime) {
    if (!_strike) return position;
    const float age = simTime - _strike->SimTime;
    const AthletePresenter* athlete = _athletes.Find(_strike->Side, _strike->Athlete);
    const bool isOver = age >= StrikeSeconds && _strike->Offset == Vec3{};
    if (!athlete || isOver || (_last && simTime < _last->SimTime)) {
        _strike.reset();
        return position;
    }
    Vec3 drawn;
    if (age < 0.0f) {
        drawn = BeforeStrike(athlete->Owner(), position, ball, simTime);
    } else {
        const float since = _last ? std::max(_last->SimTime, _strike->SimTime) : _strike->SimTime;
        drawn = position + Faded(_strike->Offset, simTime - since);
    }
    const auto goal = std::exchange(_strike->IsToTouch, false) ? SkinFit::Goal::Touch : SkinFit::Goal::Leave;
    if (age < StrikeSeconds) drawn = _skin.Place(athlete->Owner(), drawn, ball, goal).value_or(drawn);
    _strike->Offset = drawn - position;
    return drawn;
}

Vec3 BallKeepOff::BeforeStrike(const engine::Node& athlete, Vec3 position, const BallShape& ball, float simTime) {
    const Strike& strike = *_strike;
    const auto touch = _skin.Place(athlete, strike.At, ball, SkinFit::Goal::Touch);
    if (!touch) return position;
    const Drawn before =
        _last ? *_last : Drawn{strike.At - strike.Incoming * StrikeSeconds, strike.SimTime - StrikeSeconds};
    return Vec3::Lerp(before.At, *touch, base::Share(simTime, before.SimTime, strike.SimTime));
}

Vec3 BallKeepOff::CorrectLoose(Vec3 position, const BallShape& ball, float simTime) {
    // The body may also be the one whose touch has ended the rally.
    position = OnBody(position, ball, simTime);
    _last = {position, simTime};
    return position;
}

} // namespace presentation
