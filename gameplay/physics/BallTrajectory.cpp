/*
 * Turns a launch into a table of evenly spaced samples and answers questions about the flight from
 * that table. IntegrateUntil steps a double-precision State with Rk4, stores a float copy after
 * each step and ends with Survey, on whose results the searches rely. Integrate runs the flight to
 * its end, while PassageOverNet stops once the net question is settled. Look-ups inside the table
 * go through Segment; after the last sample they follow a plain parabola. Spin and turning come
 * from closed formulas, not from the samples.
 */
#include "gameplay/physics/BallTrajectory.h"

#include <cmath>

#include "base/Numbers.h"
#include "gameplay/physics/Ballistics.h"

namespace gameplay {

namespace {

/// Samples a second for fast balls; slow ones make do with half.
constexpr float TableRate = 240.0f;
// Metres per second at the launch; a ball at exactly this speed counts as slow.
constexpr float SlowBall = 15.0f;
/// The table ends when the ball's centre is this deep below the floor, or after so many seconds.
constexpr float FloorOfTable = -0.25f;
constexpr float MaxSeconds = 8.0f;

using Wide = BallTrajectory::State::Wide;

Wide Plus(const Wide& a, Vec3 b) {
    Wide sum(b);
    sum.X += a.X;
    sum.Y += a.Y;
    sum.Z += a.Z;
    return sum;
}

/// How many samples a ball without air would need, and a quarter more.
std::size_t ExpectedSamples(Vec3 start, Vec3 v0, float rate, std::size_t most) {
    // A level launch from 3 m gives fall = sqrt(3.25 * 19.62) = 7.99 m/s, so 0.81 s, and at 240
    // samples a second about 244 + 8 places. This sizes the reserve and limits nothing: a longer
    // flight makes the vector grow.
    const float fall = std::sqrt(std::max(0.0f, (start.Y - FloorOfTable) * (2.0f * Ballistics::Gravity) + v0.Y * v0.Y));
    const float samples = rate * ((v0.Y + fall) / Ballistics::Gravity * 1.25f);
    return std::min(most, base::Truncate<std::size_t>(samples)) + 8;
}

} // namespace

// Fourth-order Runge-Kutta: the acceleration is taken at the start, twice at the middle and at the
// end, weighted 1, 2, 2, 1. The position advances by the same weighting of the velocities u1 to
// u4, which are copies, so the state can be written in place.
void BallTrajectory::Rk4(State& state, float t, float dt, Vec3 spin, float omega, const gameplay::Knuckle& knuckle,
                         const BallAero& aero) {
    const float half = dt * 0.5f;
    const Wide u1 = state.Velocity;
    const Vec3 a1 = aero.Accelerate(u1.Narrow(), t, spin, omega, knuckle);
    const Wide u2 = Plus(u1, half * a1);
    const Vec3 a2 = aero.Accelerate(u2.Narrow(), t + half, spin, omega, knuckle);
    const Wide u3 = Plus(u1, half * a2);
    const Vec3 a3 = aero.Accelerate(u3.Narrow(), t + half, spin, omega, knuckle);
    const Wide u4 = Plus(u1, dt * a3);
    const Vec3 a4 = aero.Accelerate(u4.Narrow(), t + dt, spin, omega, knuckle);

    const double sixth = static_cast<double>(dt) / 6.0;
    const Vec3 a = a1 + 2.0f * (a2 + a3) + a4;
    state.Position.X += sixth * (u4.X + (2.0 * (u2.X + u3.X) + u1.X));
    state.Position.Y += sixth * (u4.Y + (2.0 * (u2.Y + u3.Y) + u1.Y));
    state.Position.Z += sixth * (u4.Z + (2.0 * (u2.Z + u3.Z) + u1.Z));
    state.Velocity.X += sixth * static_cast<double>(a.X);
    state.Velocity.Y += sixth * static_cast<double>(a.Y);
    state.Velocity.Z += sixth * static_cast<double>(a.Z);
}

template <typename Enough>
BallTrajectory BallTrajectory::IntegrateUntil(Vec3 start, Vec3 v0, const BallSpin& spun,
                                              const gameplay::Knuckle& knuckle, const BallAero& aero, float rate,
                                              Enough enough) {
    if (rate <= 0.0f) rate = v0.Length() > SlowBall ? TableRate : TableRate * 0.5f;
    const Vec3 spin = spun.For(v0);
    const float omega = spin.Length();
    // 1922 samples at 240 a second, 962 at 120.
    const std::size_t most = static_cast<std::size_t>(rate * MaxSeconds) + 2;

    BallTrajectory flight(1.0f / rate, spin, knuckle, aero.SpinHalfLife());
    auto& samples = flight._samples;
    samples.reserve(ExpectedSamples(start, v0, rate, most));
    samples.push_back({start, v0});
    State state{start, v0};
    // The time is worked out anew from the sample count, so no rounding piles up. A start at or
    // below FloorOfTable leaves a single sample and a Duration of 0.
    for (float t = 0.0f;
         samples.size() < most && !(state.Position.Y <= static_cast<double>(FloorOfTable)) && !enough(samples, t);
         t = flight.Duration()) {
        Rk4(state, t, flight._dt, spin, omega, knuckle, aero);
        samples.push_back({state.Position.Narrow(), state.Velocity.Narrow()});
    }
    flight.Survey();
    return flight;
}

BallTrajectory BallTrajectory::Integrate(Vec3 start, Vec3 v0, const BallSpin& spun, const gameplay::Knuckle& knuckle,
                                         const BallAero& aero, float rate) {
    return IntegrateUntil(start, v0, spun, knuckle, aero, rate, [](const auto&, float) { return false; });
}

std::optional<BallTrajectory::NetPassage> BallTrajectory::PassageOverNet(Vec3 start, Vec3 v0, const BallSpin& spun,
                                                                         const BallAero& aero, float seconds) {
    // One sample beyond the net makes every look-up up to there the same as in the whole flight.
    const float side = base::Sign(start.Z);
    const auto beyondNet = [&](const auto& samples, float t) {
        return t >= seconds || (samples.size() > 1 && samples[samples.size() - 2].Position.Z * side <= 0.0f);
    };
    const BallTrajectory flight = IntegrateUntil(start, v0, spun, Knuckle::None, aero, 0.0f, beyondNet);
    const auto time = flight.TimeAtNetPlane();
    // A table cut off at `seconds` can still yield a crossing from the parabola behind it; that
    // one is later than `seconds` and is dropped here.
    if (!time || *time > seconds) return std::nullopt;
    return NetPassage{*time, flight.PositionAt(*time)};
}

void BallTrajectory::Survey() {
    float longest = 0.0f;
    for (std::size_t i = 1; i < _samples.size(); ++i) {
        const Vec3 way = _samples[i].Position - _samples[i - 1].Position;
        longest = std::max(longest, Vec3::Dot(way, way));
        if (_samples[i].Position.Y > _samples[_apex].Position.Y) _apex = i;
    }
    // FirstCrossing skips samples by this length: 1.05 m away with a stride of 0.1 m, it can jump
    // ten.
    _stride = std::sqrt(longest);
}

Vec3 BallTrajectory::PositionAt(float t) const {
    // The negated test sends NaN to the launch sample too, as it does negative times.
    if (!(t > 0.0f)) return _samples.front().Position;
    const float duration = Duration();
    if (t > duration) {
        const float late = t - duration;
        const Sample& end = _samples.back();
        return end.Position + end.Velocity * late + Vec3{0.0f, -4.905f * (late * late), 0.0f};
    }
    const auto [i, s] = Segment(t);
    const Sample& a = _samples[i];
    const Sample& b = _samples[i + 1];
    const float s2 = s * s;
    const float s3 = s2 * s;
    // Cubic Hermite curve: it passes through both samples with their stored velocities. `_dt`
    // turns those velocities into metres per segment.
    return a.Position * (2.0f * s3 - 3.0f * s2 + 1.0f) + a.Velocity * _dt * (s3 - 2.0f * s2 + s) +
           b.Position * (3.0f * s2 - 2.0f * s3) + b.Velocity * _dt * (s3 - s2);
}

Vec3 BallTrajectory::VelocityAt(float t) const {
    if (!(t > 0.0f)) return _samples.front().Velocity;
    const float duration = Duration();
    if (t > duration) return _samples.back().Velocity + Vec3{0.0f, -Ballistics::Gravity * (t - duration), 0.0f};
    const auto [i, s] = Segment(t);
    const Sample& a = _samples[i];
    const Sample& b = _samples[i + 1];
    const float s2 = s * s;
    // The time derivative of the curve in PositionAt, hence the division by `_dt` for the position
    // terms alone. Change the two together.
    return (a.Position * (6.0f * s2 - 6.0f * s) + b.Position * (6.0f * s - 6.0f * s2)) / _dt +
           a.Velocity * (3.0f * s2 - 4.0f * s + 1.0f) + b.Velocity * (3.0f * s2 - 2.0f * s);
}

// Needs at least two samples. With one, Duration is 0 and the look-ups answer from their tail
// before they get here. A time that rounds up to the last sample becomes the end of the last
// segment.
BallTrajectory::Place BallTrajectory::Segment(float t) const {
    const float x = t / _dt;
    const auto i = static_cast<std::size_t>(x);
    if (i < _samples.size() - 1) return {i, x - static_cast<float>(i)};
    return {_samples.size() - 2, 1.0f};
}

Vec3 BallTrajectory::SpinAt(float t) const {
    if (!(t > 0.0f && _spinHalfLife > 0.0f)) return _spin;
    // Half the spin is left after one half-life, a third after two.
    return _spin * _spinHalfLife / (_spinHalfLife + t);
}

Vec3 BallTrajectory::RotationAt(float seconds) const {
    float turned = std::max(0.0f, seconds);
    // The integral of the fading in SpinAt: with a half-life of 5 s, 5 s of flight turn the ball
    // as far as 5 * ln 2 = 3.47 s at full spin.
    if (_spinHalfLife > 0.0f) turned = _spinHalfLife * std::log(turned / _spinHalfLife + 1.0f);
    return _spin * turned;
}

std::optional<float> BallTrajectory::TimeDescendingTo(float height) const {
    const auto above = [&](Vec3 p) { return p.Y - height; };
    const float end = Duration() + 1.0f;
    // Finds nothing for a ball that starts at or below `height`. Such a ball has to rise first, so
    // the second search begins at the highest sample.
    if (const auto time = FirstCrossing(0.0f, end, above)) return time;
    if (height >= Apex()) return std::nullopt;
    return FirstCrossing(_dt * static_cast<float>(_apex), end, above);
}

std::optional<float> BallTrajectory::TimeAtNetPlane() const {
    // Multiplying by the starting side makes the distance positive from either half of the court,
    // as FirstCrossing requires.
    const float side = base::Sign(_samples.front().Position.Z);
    if (side == 0.0f) return std::nullopt;
    return FirstCrossing(0.0f, Duration() + 1.0f, [&](Vec3 p) { return p.Z * side; });
}

} // namespace gameplay
