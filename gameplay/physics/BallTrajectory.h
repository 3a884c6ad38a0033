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

    /// A ball in mid-integration. Its many small steps are summed in double precision.
    struct State {
        struct Wide {
            double X, Y, Z;

            Wide(Vec3 v) : X(static_cast<double>(v.X)), Y(static_cast<double>(v.Y)), Z(static_cast<double>(v.Z)) {}
            Vec3 Narrow() const { return {static_cast<float>(X), static_cast<float>(Y), static_cast<float>(Z)}; }
        };

        Wide Position;
        Wide Velocity;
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
    float Duration() const { return _dt * static_cast<float>(_samples.size() - 1); }
    float Apex() const { return _samples[_apex].Position.Y; }

    /// The first time after `t0` and up to `t1` at which `distance(position)` has come down to 0; none when it is there
    /// already at `t0`. `distance` is in metres: it changes no faster than the position.
    template <typename Distance>
    std::optional<float> FirstCrossing(float t0, float t1, Distance distance) const;
    std::optional<float> TimeDescendingTo(float height) const;
    std::optional<float> TimeAtNetPlane() const;

private:
    struct Sample {
        Vec3 Position;
        Vec3 Velocity;
    };

    /// A place between the sample `Index` and the next.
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
    /// Finds what later questions need of the samples.
    void Survey();

    float _dt;
    std::vector<Sample> _samples;
    std::size_t _apex = 0;
    /// The longest way between two samples.
    float _stride = 0.0f;
    Vec3 _spin;
    gameplay::Knuckle _knuckle;
    float _spinHalfLife;
};

template <typename Distance>
std::optional<float> BallTrajectory::FirstCrossing(float t0, float t1, Distance distance) const {
    if (distance(PositionAt(t0)) <= 0.0f) return std::nullopt;
    const std::size_t last = std::min(_samples.size() - 1, static_cast<std::size_t>(t1 / _dt));
    for (std::size_t k = static_cast<std::size_t>(t0 / _dt) + 1; t0 < t1; ++k) {
        if (k <= last) {
            // From a sample this far off, the ball needs several more to arrive; a millimetre covers the rounding.
            const float off = distance(_samples[k].Position) - 0.001f;
            if (off > 0.0f) {
                k = std::min(last, k + static_cast<std::size_t>(off / _stride));
                t0 = _dt * static_cast<float>(k);
                continue;
            }
        }
        float late = std::min(_dt * static_cast<float>(k), t1);
        if (distance(PositionAt(late)) <= 0.0f) {
            // 28 halvings at most; they end sooner where no float is left between the two.
            for (int i = 0; i < 28; ++i) {
                const float middle = (late + t0) * 0.5f;
                if (middle == t0 || middle == late) break;
                (distance(PositionAt(middle)) > 0.0f ? t0 : late) = middle;
            }
            return late;
        }
        t0 = late;
    }
    return std::nullopt;
}

} // namespace gameplay
