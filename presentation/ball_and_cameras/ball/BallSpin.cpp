/*
 * Keeps the orientation of the drawn ball. Fly serves a ball with a flight plan and Roll one that
 * turns by a given spin; both go through Elapse, so they share one clock and one stored rotation.
 * A plan with a trajectory yields the rotation for a moment directly, whereas for other plans a
 * rate from Of is added up frame by frame.
 */
#include "presentation/ball_and_cameras/ball/BallSpin.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace presentation {

using engine::Quaternion;
using engine::Vec3;
using gameplay::ContactKind;

namespace {

/// Radians per second of a poor set.
constexpr float SetTopspin = 9.0f;
constexpr float JumpServeHeight = 2.8f;
constexpr float LongestGap = 0.1f;

Quaternion About(Vec3 radians) { return Quaternion::AngleAxis(engine::Degrees(radians.Length()), radians); }

} // namespace

BallSpin::Turn BallSpin::Of(const gameplay::BallFlightPlan& plan, Vec3 velocity, float simTime) {
    // Up crossed with the velocity: a ball flying along +Z turns about +X. Straight up or down
    // leaves nothing to normalize, hence the fixed axis.
    const Vec3 across{velocity.Z, 0.0f, -velocity.X};
    const Vec3 forward = engine::LengthSquared(across) < 1e-4f ? engine::Right : across.Normalized();
    if (plan.Trajectory()) {
        const Vec3 spin = plan.SpinAt(simTime);
        const float rate = spin.Length();
        return {engine::Degrees(rate), rate > 1e-6f ? spin / rate : forward};
    }
    switch (plan.ShotKind()) {
        case ContactKind::Serve:
            if (plan.StartPosition().Y > JumpServeHeight) return {1100.0f, forward};
            return {40.0f * std::sin(9.0f * simTime), (forward + engine::Up * 0.6f).Normalized()};
        case ContactKind::Set:
        case ContactKind::EmergencySet: {
            // Quality 0.5 gives fault 0.5 and a quarter of the full rate, 2.25 radians or about
            // 129 degrees a second.
            const float fault = 1.0f - base::Clamp01(plan.ContactQuality());
            return {fault * fault * engine::Degrees(SetTopspin), forward};
        }
        case ContactKind::Attack:
            return {1500.0f, forward};
        case ContactKind::Tip:
            return {0.0f, forward};
        case ContactKind::Block:
            return {700.0f, (forward + engine::Up + engine::Forward * 0.5f).Normalized()};
        default:
            return {-200.0f, forward};
    }
}

Quaternion BallSpin::Flight::At(float simTime) const {
    return About(Plan->Trajectory()->RotationAt(Plan->Local(simTime))) * Start;
}

void BallSpin::Launch(const Plan& plan, const gameplay::BallSimulation& ball) {
    // Only if the stored flight is the ball's previous plan can it say how the ball lies at the
    // new start; otherwise the last drawn rotation is taken.
    const bool follows = _flight.TurnsItself() && _flight.Plan == ball.PreviousPlan();
    const Quaternion start = follows ? _flight.At(plan->StartSimTime()) : _rotation;
    _previous = follows ? _flight : Flight{};
    _flight = {plan, start};
}

float BallSpin::Elapse(float simTime) {
    const float before = std::exchange(_time, simTime);
    // The first call has no earlier time and turns nothing, nor does time that runs backwards.
    return std::isnan(before) ? 0.0f : base::Clamp(simTime - before, 0.0f, LongestGap);
}

void BallSpin::Fly(const gameplay::BallSimulation& ball, float simTime) {
    const float seconds = Elapse(simTime);
    const Plan& plan = ball.Plan();
    if (!plan) return;
    if (!plan->Trajectory()) {
        const Turn turn = Of(*plan, ball.VelocityAt(simTime), simTime);
        _rotation = (Quaternion::AngleAxis(seconds * turn.Rate, turn.Axis) * _rotation).Normalized();
        return;
    }
    if (plan != _flight.Plan) Launch(plan, ball);
    // The picture may still show the flight before.
    const bool isLate = simTime < plan->StartSimTime() && _previous.TurnsItself();
    _rotation = (isLate ? _previous : _flight).At(simTime);
}

void BallSpin::Roll(Vec3 spin, float simTime) {
    const float seconds = Elapse(simTime);
    if (spin.Length() > 0.001f) _rotation = (About(spin * seconds) * _rotation).Normalized();
}

} // namespace presentation
