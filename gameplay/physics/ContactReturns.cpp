/*
 * Launches the balls that are not planned passes, sets or serves: easy returns over the net, short
 * recovery lifts and rebounds off a body. The two returns share Over, which adds scatter and picks
 * a time that clears the net. The rebound is different, since its velocity follows from the
 * collision and goes straight to Launched with no target to solve for.
 */
#include <algorithm>

#include "gameplay/physics/ContactSolver.h"

namespace gameplay {

ContactResolution ContactSolver::SafeReturn(TeamSide team, AthleteId athlete, Vec3 ballPosition, float quality,
                                            ContactKind kind, float simTime) {
    return Over({simTime, kind, LandingPoint(team, {0.0f, 6.5f}), team, athlete, quality, Vec3::Zero}, ballPosition,
                "safe return");
}

ContactResolution ContactSolver::FreeBallTo(TeamSide team, AthleteId athlete, Vec3 ballPosition, float targetU,
                                            float targetV, float quality, float simTime) {
    return Over(
        {simTime, ContactKind::FreeBall, LandingPoint(team, {targetU, targetV}), team, athlete, quality, Vec3::Zero},
        ballPosition, "free ball");
}

// Takes the origin by value because it replaces the zero Error that the callers pass in.
ContactResolution ContactSolver::Over(Origin touch, Vec3 ballPosition, const char* debugReason) {
    // Even a perfect touch scatters on a radius of 0.4; quality 0.5 widens it to 1.1.
    touch.Error = _rng.HorizontalOffset((1.0f - touch.Quality) * 1.4f + 0.4f);
    const Vec3 target = touch.Nominal + touch.Error;
    // Tries longer flights up to 2.4 s until the ball clears the net by 0.6, and settles for 2.4 s
    // if none does.
    const float time = ChooseFlightTimeClearingNet(ballPosition, target, _tuning.FreeBallFlightTime, 2.4f, 0.6f);
    return Touch(Fly(ballPosition, target, time, touch), debugReason);
}

ContactResolution ContactSolver::RecoveryPass(TeamSide team, AthleteId athlete, Vec3 start, Vec3 target, float quality,
                                              float simTime) {
    const Vec3 error = _rng.HorizontalOffset((1.0f - quality) * 0.3f);
    const Origin origin{simTime, ContactKind::EmergencySet, target, team, athlete, quality, error};
    return Touch(Fly(start, target + error, RecoveryFlightTime, origin), "recovery lift");
}

ContactResolution ContactSolver::OffTheBody(const BodyCapsule& body, Vec3 point, Vec3 incoming, ContactKind kind,
                                            float simTime) {
    const Vec3 off = point - body.AxisPointNearest(point);
    // A point on the capsule's axis gives no direction, so the ball is then sent back against its
    // own path.
    const Vec3 normal = (off.Length() > 0.0001f ? off : -incoming).Normalized();
    const float dot = Vec3::Dot(incoming, normal);
    Vec3 outgoing = incoming;
    // Only a ball moving into the body bounces. One arriving at 10 along the normal and 4 along
    // the surface leaves at 3.5 and 2.4; one already moving away keeps its velocity.
    if (dot < 0.0f) outgoing = 0.6f * (incoming - normal * dot) - normal * (0.35f * dot);

    Vec3 spin;
    if (SpinContacts()) {
        const Vec3 kept = IncomingSpin * _tuning.ReboundSpinKept;
        const Vec3 sliding = outgoing - normal * Vec3::Dot(outgoing, normal) - Vec3::Cross(kept, normal) * BallRadius;
        // Friction acts against the sliding of the ball's surface. Its cap follows the change in
        // normal speed, 1.35 times the approach speed, so a ball that does not press on the body
        // gets none.
        const Vec3 friction =
            Shortened(sliding * (-0.4f * _tuning.SpinTransfer), std::max(0.0f, -1.35f * dot * _tuning.SpinTransfer));
        outgoing += friction;
        spin = kept - Vec3::Cross(normal, friction) * SpinPerFriction;
    }
    const Origin origin{simTime, kind, point, body.Team, body.Athlete, 0.05f, Vec3::Zero};
    return Touch(Launched(point, outgoing, origin, BallSpin::Carried(spin)), "off the body");
}

} // namespace gameplay
