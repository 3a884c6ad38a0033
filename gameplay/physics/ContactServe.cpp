/*
 * Turns a serve stroke into a flight, or into a ball sent at the net. ServeFromContact limits the
 * aim, settles power misses, adds scatter, picks the shortest flight that clears the net at the
 * nominal target, and then applies wobble and stray before launching. Several helpers apply only
 * to the user's team, and some of those only when power pace is on. The steps draw from or depend
 * on the shared _rng, so their order is part of the result.
 */
#include <algorithm>
#include <cmath>

#include "base/Numbers.h"
#include "gameplay/physics/AirContactFrame.h"
#include "gameplay/physics/ContactSolver.h"

namespace gameplay {

namespace {

constexpr float LongestServe = 1.7f;

} // namespace

ContactResolution ContactSolver::Serve(TeamSide team, AthleteId server, Vec3 serverPosition, float targetU,
                                       float targetV, float serveSkill, float simTime, float power,
                                       float standingReach) {
    const Vec3 hand = AirContactFrame::LocalBallCenter(AthleteActionKind::Serve, standingReach);
    return ServeFromContact(
        {.Team = team,
         .Server = server,
         .ContactPoint = serverPosition + AirContactFrame::Transform(hand, {0.0f, 0.0f, -SignZ(team)}),
         .TargetU = targetU,
         .TargetV = targetV,
         .ServeSkill = serveSkill,
         .SimTime = simTime,
         .Power = power});
}

// The origin records the nominal spot and the placement error only. Wobble correction and stray
// shape the launch but do not appear in it.
ContactResolution ContactSolver::ServeFromContact(const ServeStroke& serve) {
    const bool users = serve.Team == _userTeam;
    Aim aim = ServeAim(serve.Team, serve.TargetU, serve.TargetV);
    // Power can cause a miss only for a user power stroke whose serves are not favoured; otherwise
    // miss is 0.
    const int miss = serve.UserPower && users && !Favoured(serve.Team, UserFavour::Serves)
                         ? PowerMiss(serve.Power, 0.0f, _tuning.UserPowerOutAbove)
                         : 0;
    if (miss < 0 || (!users && Spared())) return ServeIntoNet(serve, aim);
    // Replaces the depth after ServeAim has limited it, since limiting afterwards would bring the
    // long serve back into court.
    if (miss > 0) aim.V = 10.0f + _rng.NextFloat();

    const Vec3 nominal = LandingPoint(serve.Team, aim);
    const float errorRadius = ServeErrorRadius(serve.ServeSkill, serve.Power, serve.Jump, serve.JumpErrorGain, users);
    const Vec3 error = PlacementError(serve.Team, UserFavour::Serves, errorRadius);
    Vec3 target = nominal + error;

    const BallSpin spin{.Top = serve.Jump ? _tuning.ServeTopspin : 0.0f};
    // Without air, more gravity stands in for the dip that topspin gives.
    const float gravity = serve.Jump && !Aerodynamic() ? _tuning.ServeJumpTopspinGravity : Ballistics::Gravity;
    // More power shortens the fastest flight allowed. A standing serve at power 1 may take 0.85 s;
    // at 0.55 or less it takes about 1.55 s.
    const float shortest = serve.Jump ? _tuning.ServeJumpMinFlight / base::Clamp(serve.Power, 0.9f, 1.0f)
                                      : 0.85f / base::Clamp(serve.Power, 0.55f, 1.0f);
    // The net is checked on the way to the nominal spot, not the scattered one, so the error
    // changes where the ball goes without changing its time.
    const float time = ChooseFlightTimeClearingNet(serve.ContactPoint, nominal, shortest, LongestServe,
                                                   ServeClearance(serve), gravity, spin);

    // FloatWobble shifts target to offset the drift, so it must run before the launch is solved.
    // It also keys its stream on the draw count, so drawing the stray first would change the
    // wobble.
    const Knuckle wobble = serve.Jump ? Knuckle::None : FloatWobble(serve.ContactPoint, time, target);
    const std::optional<float> stray = ServeStray(serve);
    Vec3 velocity = LaunchVelocity(serve.ContactPoint, target, time, spin, gravity);
    // The stray is in degrees. It tilts the finished launch, so the speed stays and the landing
    // point moves.
    if (stray) velocity = Elevate(velocity, *stray * (base::Pi / 180.0f));
    const Origin origin{serve.SimTime, ContactKind::Serve, nominal, serve.Team, serve.Server, serve.ServeSkill, error};
    return Touch(Launched(serve.ContactPoint, velocity, origin, spin, gravity, wobble), "serve T=" + TwoDecimals(time));
}

// Aims just past the net at half the sideways aim and does not look for a flight that clears it.
// Time is distance over 15, so 9 gives 0.6 s, with a floor of 0.45 s for near targets.
ContactResolution ContactSolver::ServeIntoNet(const ServeStroke& serve, Aim aim) {
    const Vec3 target = LandingPoint(serve.Team, {aim.U * 0.5f, 0.3f});
    const float time = std::max(0.45f, Vec3::Distance(serve.ContactPoint, target) / 15.0f);
    const Origin origin{serve.SimTime, ContactKind::Serve, target,    serve.Team,
                        serve.Server,  serve.ServeSkill,   Vec3::Zero};
    const BallSpin spin{.Top = serve.Jump ? _tuning.ServeTopspin : 0.0f};
    return Touch(Fly(serve.ContactPoint, target, time, origin, spin), "serve too soft: net");
}

Vec3 ContactSolver::JumpServeContactPoint(Vec3 standingContactPoint) const {
    return standingContactPoint + Vec3::Up * _tuning.ServeJumpContactLift;
}

// The user's aim is kept away from the lines by a margin, while the other team may aim right at
// them.
ContactSolver::Aim ContactSolver::ServeAim(TeamSide team, float targetU, float targetV) const {
    return IntoCourt({targetU, targetV}, team == _userTeam ? _tuning.UserAimMargin : 0.0f, 0.5f);
}

float ContactSolver::ServeErrorRadius(float serveSkill, float power, bool jump, float jumpErrorGain, bool user) const {
    // Power up to 0.55 adds no error; 0.775 adds half of the full gain and 1.0 all of it.
    const float powerShare = base::Clamp01((power - 0.55f) / 0.45f);
    float radius = (_tuning.ServeErrorRadiusBase + _tuning.ServeErrorRadiusSkill * (1.0f - base::Clamp01(serveSkill))) *
                   (1.0f + _tuning.ServePowerErrorGain * powerShare);
    // A jumpErrorGain of zero or less means the tuned gain applies.
    if (jump) radius *= jumpErrorGain > 0.0f ? jumpErrorGain : _tuning.ServeJumpErrorGain;
    if (user) radius *= _tuning.UserServeErrorScale;
    return radius;
}

float ContactSolver::UserServeHardness(float power) const {
    // With a soft power of 0.6, a power of 0.8 gives 0.5. The 0.01 floor prevents division by zero
    // when soft power is 1.
    return base::Clamp01((power - _tuning.UserServeSoftPower) / std::max(0.01f, 1.0f - _tuning.UserServeSoftPower));
}

float ContactSolver::UserServeClearance(float power, float hard) const {
    // The negated test also catches NaN. Without a valid start clearance, one straight blend runs
    // from soft to hard.
    if (!(_tuning.UserServeHardStartClearance >= 0.0f))
        return base::Lerp(_tuning.UserServeSoftClearance, _tuning.UserServeHardClearance, hard);
    if (power < _tuning.UserServeHardPower) return _tuning.UserServeSoftClearance;
    // From the hard power on, clearance starts at its own value and reaches the hard one at power
    // 0.9. With a hard power of 0.7, power 0.8 is halfway.
    const float ramp =
        base::Clamp01((power - _tuning.UserServeHardPower) / std::max(0.01f, 0.9f - _tuning.UserServeHardPower));
    return base::Lerp(_tuning.UserServeHardStartClearance, _tuning.UserServeHardClearance, ramp);
}

bool ContactSolver::Paced(const ServeStroke& serve) const {
    return serve.UserPower && _tuning.UserServePowerPace && serve.Team == _userTeam;
}

float ContactSolver::ServeClearance(const ServeStroke& serve) const {
    const float usual = serve.Jump ? _tuning.ServeJumpNetClearance : _tuning.ServeNetClearance;
    if (!Paced(serve)) return usual;
    // A finite clearance on the stroke overrides the tuned ones, so a non-finite value means none
    // was given.
    if (std::isfinite(serve.UserClearance)) return serve.UserClearance;
    const float hard = UserServeHardness(serve.Power);
    return serve.Jump ? base::Lerp(usual, _tuning.UserJumpServeHardClearance, hard)
                      : UserServeClearance(serve.Power, hard);
}

// Returns nothing, and draws nothing from _rng, unless the stroke is paced, sigma is positive and
// the user's serves are not favoured.
std::optional<float> ContactSolver::ServeStray(const ServeStroke& serve) {
    const float sigma = serve.Jump ? _tuning.UserJumpServeElevationSigma : _tuning.UserServeElevationSigma;
    if (!Paced(serve) || !(sigma > 0.0f) || Favoured(serve.Team, UserFavour::Serves)) return std::nullopt;
    // The curve shapes how spread grows with hardness: with hardness 0.5 and curve 2, a quarter of
    // sigma is used.
    const float share = std::pow(UserServeHardness(serve.Power), _tuning.UserServeStrayCurve);
    const float stray = _rng.BoundedGaussian(sigma * share, 2.5f);
    return stray < 0.0f ? stray * _tuning.UserServeLowStray : stray;
}

// Draws the wobble and moves aim so that the wobbling ball still lands near the original target.
// Slow floats and a solver without air get no wobble and leave aim alone.
Knuckle ContactSolver::FloatWobble(Vec3 start, float time, Vec3& aim) const {
    if (!Aerodynamic() || !(_tuning.FloatServeKnuckle > 0.0f)) return Knuckle::None;
    const Vec3 target = aim;
    Vec3 velocity = LaunchVelocity(start, target, time, BallSpin::None, Ballistics::Gravity);
    const float firmness = (velocity.Length() - _tuning.FloatKnuckleSoftSpeed) /
                           (_tuning.FloatKnuckleFirmSpeed - _tuning.FloatKnuckleSoftSpeed);
    if (!(firmness > 0.0f)) return Knuckle::None;

    // A stream of its own: the solver's does not move on.
    DeterministicRandom stream = _rng.Fork(static_cast<std::uint64_t>(_rng.DrawCount()) ^ FloatWobbleStream);
    const Knuckle wobble = Knuckle::Draw(stream, std::min(firmness, 1.0f) * _tuning.FloatServeKnuckle);
    // Each pass flies the ball and shifts aim by the horizontal miss: landing 0.3 too far moves
    // aim 0.3 shorter. The second pass starts from the corrected aim, and what it leaves over
    // after its own shift is accepted.
    for (int correction = 0; correction < 2; ++correction) {
        if (correction > 0) velocity = LaunchVelocity(start, aim, time, BallSpin::None, Ballistics::Gravity);
        const auto flight = BallTrajectory::Integrate(start, velocity, BallSpin::None, wobble, Aero(), 60.0f);
        const auto landing = flight.TimeDescendingTo(BallRadius);
        // With no landing there is no miss to measure, so aim stays as it is.
        if (!landing) break;
        aim -= (flight.PositionAt(*landing) - target).Horizontal();
    }
    return wobble;
}

} // namespace gameplay
