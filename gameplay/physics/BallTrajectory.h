#pragma once

#include <algorithm>
#include <optional>
#include <vector>

#include "gameplay/physics/BallAero.h"

namespace gameplay {

/// One flight through air, integrated once at its launch. Times count from the launch; after the last sample the ball
/// goes on without air.
class BallTrajectory {
public:
    /// Integrates a launch. `rate` is in samples per second; 0 chooses by speed.
    static BallTrajectory Integrate(Vec3 start, Vec3 v0, const BallSpin& spun, const Knuckle& knuckle,
                                    const BallAero& aero, float rate = 0.0f);

    struct NetPassage {
        float Time;
        Vec3 Position;
    };
    /// Where a launch without wobble meets the net plane, if it does within `seconds`. The same answer as that of the
    /// whole flight, for less work.
    static std::optional<NetPassage> PassageOverNet(Vec3 start, Vec3 v0, const BallSpin& spun, const BallAero& aero,
                                                    float seconds);

    /// A ball in mid-integration.
    struct State {
        double X, Y, Z;
        double Vx, Vy, Vz;

        State(Vec3 position, Vec3 velocity);
        Vec3 Position() const { return {static_cast<float>(X), static_cast<float>(Y), static_cast<float>(Z)}; }
        Vec3 Velocity() const { return {static_cast<float>(Vx), static_cast<float>(Vy), static_cast<float>(Vz)}; }
    };
    /// Advances `state` by one step of `dt` seconds from time `t`.
    static void Rk4(State& state, float t, float dt, Vec3 spin, float omega, const Knuckle& knuckle,
                    const BallAero& aero);

    Vec3 PositionAt(float t) const;
    Vec3 VelocityAt(float t) const;
    /// The spin that is left, radians per second.
    Vec3 SpinAt(float t) const;
    /// How far the ball has turned by then, radians about each axis.
    Vec3 RotationAt(float seconds) const;

    /// The spin at the launch.
    Vec3 Spin() const { return _spin; }
    const gameplay::Knuckle& Knuckle() const { return _knuckle; }
    float Duration() const { return _dt * static_cast<float>(_positions.size() - 1); }
    float Apex() const { return _positions[_apex].Y; }

    /// The first time after `t0` and up to `t1` at which `distance(position)` has come down to 0; none when it is there
    /// already at `t0`. `distance` is in metres: it changes no faster than the position.
    template <typename Distance>
    std::optional<float> FirstCrossing(float t0, float t1, Distance distance) const;
    std::optional<float> TimeDescendingTo(float height) const;
    std::optional<float> TimeAtNetPlane() const;

private:
    struct Place {
        std::size_t Index;
        float Share;
    };

    BallTrajectory(float dt, Vec3 spin, const gameplay::Knuckle& knuckle, float spinHalfLife)
        : _dt(dt), _spin(spin), _knuckle(knuckle), _spinHalfLife(spinHalfLife) {}

    template <typename Enough>
    static BallTrajectory IntegrateUntil(Vec3 start, Vec3 v0, const BallSpin& spun, const gameplay::Knuckle& knuckle,
                                         const BallAero& aero, float rate, Enough enough);
    Place Segment(float t) const;

    float _dt;
    std::vector<Vec3> _positions;
    std::vector<Vec3> _velocities;
    std::size_t _apex = 0;
    Vec3 _spin;
    gameplay::Knuckle _knuckle;
    float _spinHalfLife;
};

template <typename Distance>
std::optional<float> BallTrajectory::FirstCrossing(float t0, float t1, Distance distance) const {
    if (distance(PositionAt(t0)) <= 0.0f) return std::nullopt;
    // At a sample's time the flight is at that sample but for rounding, so only near misses need a closer look.
    constexpr float Clear = 0.001f;
    for (auto k = static_cast<std::size_t>(t0 / _dt) + 1; t0 < t1; ++k) {
        const float sampled = _dt * static_cast<float>(k);
        float late = std::min(sampled, t1);
        const bool clear = k < _positions.size() && late == sampled && distance(_positions[k]) > Clear;
        if (!clear && distance(PositionAt(late)) <= 0.0f) {
            for (int i = 0; i < 28; ++i) {
                const float middle = (late + t0) * 0.5f;
                (distance(PositionAt(middle)) > 0.0f ? t0 : late) = middle;
            }
            return late;
        }
        t0 = late;
    }
    return std::nullopt;
}

} // namespace gameplay
