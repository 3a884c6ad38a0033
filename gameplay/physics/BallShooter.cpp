#include "gameplay/physics/BallShooter.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "base/Numbers.h"
#include "gameplay/physics/BallTrajectory.h"
#include "gameplay/physics/Ballistics.h"

namespace gameplay::BallShooter {

namespace {

/// How the place of arrival answers to the launch velocity: an estimate that every attempt improves.
class Jacobian {
public:
    explicit Jacobian(float diagonal) : _rows{Vec3{diagonal, 0, 0}, Vec3{0, diagonal, 0}, Vec3{0, 0, diagonal}} {}

    /// Learns that a change of velocity by `step` moved the arrival by `moved`.
    void Learn(Vec3 step, Vec3 moved) {
        const float square = Vec3::Dot(step, step);
        if (!(square > 1e-12f)) return;
        const Vec3 wrong = moved - Mul(step);
        _rows[0] += (wrong.X / square) * step;
        _rows[1] += (wrong.Y / square) * step;
        _rows[2] += (wrong.Z / square) * step;
    }

    /// The change of velocity that moves the arrival by `move`; none when the estimate is degenerate.
    Vec3 Solve3(Vec3 move) const {
        const auto& [a, b, c] = _rows;
        const float determinant =
            a.X * (b.Y * c.Z - b.Z * c.Y) - a.Y * (b.X * c.Z - b.Z * c.X) + a.Z * (b.X * c.Y - b.Y * c.X);
        if (std::fabs(determinant) < 1e-9f) return Vec3::Zero;
        const Vec3 x{a.X, b.X, c.X};
        const Vec3 y{a.Y, b.Y, c.Y};
        const Vec3 z{a.Z, b.Z, c.Z};
        return {Vec3::Dot(move, Vec3::Cross(y, z)) / determinant, Vec3::Dot(x, Vec3::Cross(move, z)) / determinant,
                Vec3::Dot(x, Vec3::Cross(y, move)) / determinant};
    }

private:
    Vec3 Mul(Vec3 v) const { return {Vec3::Dot(_rows[0], v), Vec3::Dot(_rows[1], v), Vec3::Dot(_rows[2], v)}; }

    std::array<Vec3, 3> _rows;
};

} // namespace

Result Solve(Vec3 start, Vec3 target, float seconds, const BallSpin& topspin, const BallAero& aero, int maxIterations,
             float rate) {
    Vec3 velocity = Ballistics::SolveInitialVelocity(start, target, seconds, Ballistics::Gravity);
    const float speed = velocity.Length();
    if (rate <= 0.0f) rate = speed > 15.0f ? 60.0f : 30.0f;
    const auto missOf = [&](Vec3 v) { return PositionAfter(start, v, topspin, aero, seconds, rate) - target; };

    Vec3 miss = missOf(velocity);
    if (miss.Length() <= Tolerance) return {velocity, 0, miss.Length()};

    // Drag takes away some of what a change of velocity does; without air it does `seconds` times its size.
    const float response = seconds / (aero.K() * 0.5f * aero.DragCoefficient(speed) * speed * seconds + 1.0f);
    Jacobian jacobian(response);
    Vec3 step = -miss * (1.0f / response);
    for (int iterations = 1;; ++iterations) {
        velocity += step;
        const Vec3 next = missOf(velocity);
        if (next.Length() <= Tolerance || iterations >= maxIterations) return {velocity, iterations, next.Length()};
        jacobian.Learn(step, next - miss);
        miss = next;
        step = jacobian.Solve3(-miss);
    }
}

Vec3 PositionAfter(Vec3 start, Vec3 v0, const BallSpin& topspin, const BallAero& aero, float seconds, float rate) {
    const int steps = std::max(4, base::Truncate<int>(std::ceil(seconds * rate)));
    const float h = seconds / static_cast<float>(steps);
    const Vec3 spin = topspin.For(v0);
    const float omega = spin.Length();
    BallTrajectory::State state{start, v0};
    for (int i = 0; i < steps; ++i)
        BallTrajectory::Rk4(state, h * static_cast<float>(i), h, spin, omega, Knuckle::None, aero);
    return state.Position.Narrow();
}

} // namespace gameplay::BallShooter
