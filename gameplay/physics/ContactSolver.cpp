/*
 * Holds the shared machinery behind the contacts: solving launches, building flight plans, finding
 * a time that clears the net, and limiting aims and errors. A contact usually picks a target and
 * time, calls Fly, which solves the velocity and passes it to Launched, and wraps the plan with
 * Touch. Aerodynamic() switches the solving, clearance and plan building between air flight and
 * plain ballistics, and the three must agree or a ball would not follow the path that was checked.
 * Random results depend on _rng, whose state can be captured and restored.
 */
#include "gameplay/physics/ContactSolver.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <utility>

#include "base/Errors.h"
#include "base/Numbers.h"
#include "gameplay/core/Checkpoint.h"
#include "gameplay/physics/BallShooter.h"

namespace gameplay {

namespace {

// Larger than any real clearance, so a flight that does not cross the net passes the clearance
// test at once.
constexpr float NeverAtNet = std::numeric_limits<float>::max();

} // namespace

ContactSolver::ContactSolver(const CourtGeometry& geometry, const GameplayTuning& tuning,
                             DeterministicRandom gameplayRng, std::function<std::int32_t()> allocateSegment,
                             TeamSide userTeam, UserTrainingModifiers userTraining)
    : _geometry(geometry),
      _tuning(tuning),
      _rng(gameplayRng),
      _allocateSegment(std::move(allocateSegment)),
      _userTeam(userTeam),
      _userTraining(userTraining) {
    if (userTeam != TeamSide::Near && userTeam != TeamSide::Far) throw base::ArgumentOutOfRangeError("userTeam");
}

// Built from the tuning on first use and then kept, so later tuning changes do not reach it.
const BallAero& ContactSolver::Aero() const {
    if (!_aero) _aero = BallAero::From(_tuning);
    return *_aero;
}

// The user's team follows FavourUser() for each kind of touch. The other team can be favoured only
// for attacks and sets, and only with ExactFeeds.
bool ContactSolver::Favoured(TeamSide team, UserFavour touch) const {
    if (team == _userTeam) return Has(FavourUser(), touch);
    return ExactFeeds && (touch == UserFavour::Attacks || touch == UserFavour::Sets);
}

float ContactSolver::PrecisionFactor(TeamSide team) const {
    return team == _userTeam ? _userTraining.PrecisionFactor() : 1.0f;
}

RandomCheckpoint ContactSolver::CaptureRandomCheckpoint() const { return _rng.CaptureCheckpoint(); }

// Rewinds the random draws only; segment numbers already handed out by _allocateSegment are not
// taken back.
void ContactSolver::RestoreRandomCheckpoint(const RandomCheckpoint& checkpoint) { _rng.RestoreCheckpoint(checkpoint); }

// With air, the gravity argument is ignored; without air, the spin is.
Vec3 ContactSolver::LaunchVelocity(Vec3 start, Vec3 target, float time, const BallSpin& spin, float gravity) const {
    if (Aerodynamic()) return BallShooter::Solve(start, target, time, spin, Aero()).Velocity;
    return Ballistics::SolveInitialVelocity(start, target, time, gravity);
}

// The wobble is not part of the solve, so a wobbling ball misses target unless the caller has
// shifted it first, as the float serve does.
std::shared_ptr<const BallFlightPlan> ContactSolver::Fly(Vec3 start, Vec3 target, float time, const Origin& origin,
                                                         const BallSpin& spin, float gravity, const Knuckle& wobble) {
    return Launched(start, LaunchVelocity(start, target, time, spin, gravity), origin, spin, gravity, wobble);
}

// Takes one new segment number per plan. Without air, the plan keeps the gravity given but neither
// spin nor wobble.
std::shared_ptr<const BallFlightPlan> ContactSolver::Launched(Vec3 start, Vec3 velocity, const Origin& origin,
                                                              const BallSpin& spin, float gravity,
                                                              const Knuckle& wobble) {
    const std::int32_t segment = _allocateSegment();
    if (!Aerodynamic())
        return std::make_shared<BallFlightPlan>(segment, start, velocity, origin.SimTime, origin.Kind, origin.Nominal,
                                                origin.Team, origin.Athlete, origin.Quality, origin.Error, gravity);

    std::optional<BallTrajectory> steady;
    // For a wobbling ball the plan also carries the path the same launch would take without
    // wobble.
    if (wobble.Active()) steady = BallTrajectory::Integrate(start, velocity, spin, Knuckle::None, Aero());
    return std::make_shared<BallFlightPlan>(
        segment, start, velocity, origin.SimTime, origin.Kind, origin.Nominal, origin.Team, origin.Athlete,
        origin.Quality, origin.Error, Ballistics::Gravity,
        BallTrajectory::Integrate(start, velocity, spin, wobble, Aero()), std::move(steady));
}

float ContactSolver::ChooseFlightTimeClearingNet(Vec3 start, Vec3 target, float minTime, float maxTime, float clearance,
                                                 float gravity, const BallSpin& spin, float step) const {
    // Finding a launch costs much. A flight of T seconds rises over the net by at most gravity * T / 4 for each second
    // more, and by little else through air: one that passes far too low rules out the next few. Not so where it ends at
    // the net, which it may or may not reach.
    const float mostRise =
        std::fabs(target.Z) > 0.5f ? 0.4f * gravity * maxTime * step : std::numeric_limits<float>::infinity();
    float missing = 0.0f;
    // A skipped time still lowers missing through the loop step. With gravity 9.8, maxTime 1.7 and
    // step 0.05, mostRise is about 0.33, so a shortfall of 0.9 skips two times and solves the
    // third. The small tolerance keeps rounding from losing the last step.
    for (float time = minTime; time <= maxTime + 0.0001f; time += step, missing -= mostRise) {
        if (missing > 0.0f) continue;
        missing = clearance - NetClearance(start, target, time, spin, gravity);
        if (missing <= 0.0f) return time;
    }
    // Also the answer when no time clears, or when minTime is above maxTime, so the result is no
    // proof of clearance.
    return maxTime;
}

float ContactSolver::SoftenUntilNetClears(Vec3 start, Vec3 target, float flightTime, float maxTime, float margin,
                                          const BallSpin& spin) const {
    // The search can overshoot maxTime slightly through its tolerance, hence the min.
    return std::min(maxTime, ChooseFlightTimeClearingNet(start, target, flightTime, maxTime, margin,
                                                         Ballistics::Gravity, spin, 0.03f));
}

// Measures from the bottom of the ball to the top of the net: a centre at 2.8 with radius 0.1 over
// a 2.4 net gives 0.3. A negative result means the ball is too low.
float ContactSolver::NetClearance(Vec3 start, Vec3 target, float flightTime, const BallSpin& spin,
                                  float gravity) const {
    if (Aerodynamic()) return AirClearance(start, target, flightTime, spin);
    const Vec3 velocity = Ballistics::SolveInitialVelocity(start, target, flightTime, gravity);
    const auto atNet = Ballistics::TimeToNetPlane(start.Z, velocity.Z);
    if (!atNet || *atNet > flightTime) return NeverAtNet;
    return Ballistics::PositionAt(start, velocity, *atNet, gravity).Y - BallRadius - _geometry.NetHeight();
}

float ContactSolver::AirClearance(Vec3 start, Vec3 target, float time, const BallSpin& spin) const {
    const Vec3 velocity = BallShooter::Solve(start, target, time, spin, Aero()).Velocity;
    const auto passage = BallTrajectory::PassageOverNet(start, velocity, spin, Aero(), time);
    return passage ? passage->Position.Y - BallRadius - _geometry.NetHeight() : NeverAtNet;
}

Vec3 ContactSolver::Elevate(Vec3 v, float radians) {
    const float speed = v.Length();
    const float level = v.HorizontalLength();
    // A still or vertical ball has no heading to keep, and the division by level below would fail.
    if (speed < 0.0001f || level < 0.0001f) return v;
    const float angle = std::atan2(v.Y, level) + radians;
    const float newLevel = speed * std::cos(angle);
    return {v.X * newLevel / level, speed * std::sin(angle), v.Z * newLevel / level};
}

// Finger contact only keeps a share of the spin. Otherwise friction along the surface adds to it,
// based on how the ball's surface slid as it arrived.
Vec3 ContactSolver::SpinOff(Vec3 normal, Vec3 incoming, Vec3 outgoing, float kept, bool fingers) const {
    if (fingers) return IncomingSpin * kept;
    const auto along = [&](Vec3 v) { return v - normal * Vec3::Dot(v, normal); };
    const Vec3 sliding = along(incoming) - Vec3::Cross(IncomingSpin, normal) * BallRadius;
    // For a hollow ball, a push of 0.4 of the sliding speed is what stops the sliding: the ball
    // slows by 0.4 and its surface gains 0.6 from spin. Friction cannot do more than that.
    const Vec3 friction = Shortened(along(outgoing) - along(incoming), 0.4f * sliding.Length());
    // A hollow sphere gains 1.5 / radius of spin for each unit of speed changed along its surface;
    // SpinTransfer scales this.
    return IncomingSpin * kept - Vec3::Cross(normal, friction) * (_tuning.SpinTransfer * 1.5f / BallRadius);
}

// A zero vector comes back unchanged and is never divided by its length, provided longest is not
// negative.
Vec3 ContactSolver::Shortened(Vec3 v, float longest) {
    const float length = v.Length();
    return length > longest ? v * (longest / length) : v;
}

Vec3 ContactSolver::PlacementError(TeamSide team, UserFavour touch, float radius) {
    // Drawn even for a favoured touch that then discards it, so favouring does not shift the draws
    // that follow.
    const Vec3 error = _rng.HorizontalOffset(radius);
    return Favoured(team, touch) ? Vec3::Zero : error;
}

// Returns -1 for too soft, 1 for too hard and 0 for neither. Slack forgives only the soft side:
// with a limit of 0.3 and slack 0.05, power must fall below 0.25.
int ContactSolver::PowerMiss(float power, float slack, float outAbove) const {
    if (!_tuning.UserPowerMisses) return 0;
    if (power < _tuning.UserPowerNetBelow - slack) return -1;
    return power > outAbove ? 1 : 0;
}

// The margin applies to the sidelines and the end line, while shortest sets how near the net an
// aim may be.
ContactSolver::Aim ContactSolver::IntoCourt(Aim aim, float margin, float shortest) {
    return {base::Clamp(aim.U, margin - CourtGeometry::HalfWidth, CourtGeometry::HalfWidth - margin),
            base::Clamp(aim.V, shortest, CourtGeometry::HalfLength - margin)};
}

Vec3 ContactSolver::LandingPoint(TeamSide attacker, Aim aim) {
    return TeamSpace::OpponentCourtToWorld(attacker, aim.U, aim.V, BallRadius);
}

ContactResolution ContactSolver::Touch(std::shared_ptr<const BallFlightPlan> plan, std::string debugReason) {
    // Kind, quality and athlete are read first because the plan is moved away in the return. A
    // plan without an athlete makes value() throw.
    const ContactKind kind = plan->ShotKind();
    const float quality = plan->ContactQuality();
    const AthleteId athlete = plan->InitiatingAthlete().value();
    return {std::move(plan), kind, quality, {athlete}, std::move(debugReason)};
}

std::string ContactSolver::TwoDecimals(float value) {
    char text[64];
    std::snprintf(text, sizeof text, "%.2f", static_cast<double>(value));
    return text;
}

} // namespace gameplay
