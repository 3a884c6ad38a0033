#include "presentation/ball_and_cameras/ball/BallKeepOff.h"

#include <algorithm>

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

void BallKeepOff::LooseHit(const AthletePresenter& athlete, float simTime) { _looseStrike = {&athlete, simTime}; }

Vec3 BallKeepOff::Correct(Vec3 position, const BallShape& ball, float simTime) {
    _looseStrike.reset();
    position = OnBody(position, ball, simTime);
    position = _limbs.Correct(position, ball.Radii.X, _last ? _last->At : position, simTime);
    _last = {position, simTime};
    return position;
}

Vec3 BallKeepOff::OnBody(Vec3 position, const BallShape& ball, float simTime) {
    if (!_strike) return position;
    const float age = simTime - _strike->SimTime;
    if (age >= StrikeSeconds || (_last && simTime < _last->SimTime)) {
        _strike.reset();
        return position;
    }
    if (!_strike->IsSettled) Settle(*_strike, position, ball, simTime);
    if (!_strike->Offset) return position;

    const Drawn& before = _strike->Before;
    if (age >= 0.0f || before.SimTime >= _strike->SimTime) return position + Faded(*_strike->Offset, age);
    const float share = base::Share(simTime, before.SimTime, _strike->SimTime);
    return Vec3::Lerp(before.At, _strike->At + *_strike->Offset, share);
}

void BallKeepOff::Settle(Strike& strike, Vec3 position, const BallShape& ball, float simTime) {
    const bool isOver = simTime > strike.SimTime;
    const Vec3 wanted = isOver ? position : strike.At;
    strike.IsSettled = simTime >= strike.SimTime;
    strike.Offset.reset();
    strike.Before = _last ? *_last : Drawn{wanted - strike.Incoming * StrikeSeconds, strike.SimTime - StrikeSeconds};
    if (const AthletePresenter* athlete = _athletes.Find(strike.Side, strike.Athlete))
        if (const auto place =
                _skin.Place(athlete->Owner(), wanted, ball, isOver ? SkinFit::Goal::Leave : SkinFit::Goal::Touch))
            strike.Offset = *place - wanted;
}

Vec3 BallKeepOff::CorrectLoose(Vec3 position, const BallShape& ball, float simTime) {
    if (_looseStrike) {
        const float age = simTime - _looseStrike->SimTime;
        const AthletePresenter* athlete = _looseStrike->Athlete;
        if (!_looseStrike->IsSettled && athlete && age < StrikeSeconds && _match.Tuning().BodyContacts) {
            _looseStrike->IsSettled = true;
            _looseStrike->Offset =
                _skin.Place(athlete->Owner(), position, ball, SkinFit::Goal::Touch).value_or(position) - position;
        }
        position += Faded(_looseStrike->Offset, age);
    }
    _last = {position, simTime};
    return position;
}

} // namespace presentation
