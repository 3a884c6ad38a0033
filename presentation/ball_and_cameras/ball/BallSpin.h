#pragma once

#include <limits>
#include <memory>

#include "engine/core/Math.h"
#include "gameplay/physics/BallSimulation.h"

namespace presentation {

/// How the drawn ball turns. A flight goes on from where the one before has left the ball, so it never jumps.
class BallSpin {
public:
    using Plan = std::shared_ptr<const gameplay::BallFlightPlan>;

    /// Degrees per second about an axis.
    struct Turn {
        float Rate = 0.0f;
        engine::Vec3 Axis;

        /// Radians per second.
        engine::Vec3 Vector() const { return Axis * engine::Radians(Rate); }
    };
    /// How a ball at that velocity turns; flights through air know it themselves.
    static Turn Of(const gameplay::BallFlightPlan& plan, engine::Vec3 velocity, float simTime);

    /// For every launch, at once.
    void Launch(const Plan& plan, const gameplay::BallSimulation& ball);
    /// Turns the ball up to `simTime` as the match has it.
    void Fly(const gameplay::BallSimulation& ball, float simTime);
    /// Turns the ball up to `simTime` by `spin` radians a second.
    void Roll(engine::Vec3 spin, float simTime);

    engine::Quaternion Rotation() const { return _rotation; }

private:
    /// A flight, and how the ball lay at its start.
    struct Flight {
        BallSpin::Plan Plan;
        engine::Quaternion Start;

        bool TurnsItself() const { return Plan && Plan->Trajectory(); }
        engine::Quaternion At(float simTime) const;
    };

    /// Seconds since the last call, few enough not to whirl the ball after a pause.
    float Elapse(float simTime);

    engine::Quaternion _rotation;
    float _time = std::numeric_limits<float>::quiet_NaN();
    Flight _flight;
    /// The one that led to it without a stop, if it turned by itself.
    Flight _previous;
};

} // namespace presentation
