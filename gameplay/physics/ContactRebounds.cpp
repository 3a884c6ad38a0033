/*
 * Computes how the ball leaves a block, the net's body or its tape, and launches the flight that
 * follows. Block condenses all hands into one BlockTouch, lets SimpleBlock or PhysicalBlock find
 * the velocity and starts the ball from BlockReboundStart. NetBodyRebound and TapeDeflection carry
 * on the previous shot's data through SameShot, whereas a block writes an Origin of its own. The
 * spin calculations read IncomingSpin, which has to belong to the arriving ball. Blocks and tape
 * touches draw random numbers, so changing the order of draws changes the outcome.
 */
#include <algorithm>
#include <cmath>

#include "base/Numbers.h"
#include "gameplay/physics/ContactSolver.h"

namespace gameplay {

namespace {

constexpr float Radians = base::Pi / 180.0f;

/// From the nearest hands to the ball's centre; zero when it is within them.
Vec3 OffsetFromHands(std::span<const BlockVolume> volumes, Vec3 ball, float inset) {
    Vec3 nearest;
    float least = std::numeric_limits<float>::infinity();
    for (const BlockVolume& hands : volumes) {
        // The inset must stay below HalfWidth, or the bounds of the clamp change places. For hands
        // 0.3 wide to each side and an inset of 0.1, a ball 0.35 from the centre is 0.15 off.
        const float halfWidth = hands.HalfWidth - inset;
        // Z is the ball's own, so the offset lies in the plane of the hands. The inset trims the
        // sides and the top but not the bottom.
        const Vec3 inside{base::Clamp(ball.X, hands.CenterX - halfWidth, hands.CenterX + halfWidth),
                          base::Clamp(ball.Y, hands.Bottom, hands.Top - inset), ball.Z};
        const Vec3 offset = ball - inside;
        const float square = Vec3::Dot(offset, offset);
        if (square >= least) continue;
        least = square;
        nearest = offset;
    }
    return nearest;
}

} // namespace

// `volumes` must not be empty: its first element is read at once. `firm` is an output and is set
// on each call.
ContactResolution ContactSolver::Block(TeamSide blockingTeam, std::span<const BlockVolume> volumes, Vec3 contactPoint,
                                       Vec3 incoming, float blockSkill, float simTime, float firmEdge, bool& firm) {
    BlockTouch touch{.Team = blockingTeam,
                     .Volumes = volumes,
                     .Point = contactPoint,
                     .Incoming = incoming,
                     .Skill = blockSkill,
                     .FirmEdge = firmEdge};
    std::vector<AthleteId> blockers;
    float lowest = std::numeric_limits<float>::infinity();
    float highest = -lowest;
    const BlockVolume* nearest = &volumes.front();
    for (const BlockVolume& hands : volumes) {
        blockers.push_back(hands.Blocker);
        lowest = std::min(lowest, hands.CenterX - hands.HalfWidth);
        highest = std::max(highest, hands.CenterX + hands.HalfWidth);
        // The latest hands decide for the whole block.
        touch.Lateness = std::max(touch.Lateness, hands.Lateness);
        if (std::fabs(hands.CenterX - contactPoint.X) < std::fabs(nearest->CenterX - contactPoint.X)) nearest = &hands;
    }
    // Center is the middle of the whole wall, Across the place on the nearest hands. With hands at
    // 1 and 2, each 0.3 to a side, the wall spans 0.7 to 2.3 and its centre is 1.5; a ball at 2.15
    // has Across 0.5.
    touch.Center = (highest + lowest) / 2.0f;
    touch.Across = base::Clamp((contactPoint.X - nearest->CenterX) / std::max(0.1f, nearest->HalfWidth), -1.0f, 1.0f);

    const BlockRebound rebound = Aerodynamic() ? PhysicalBlock(touch) : SimpleBlock(touch);
    firm = rebound.Firm;
    // A rebound without any speed along Z counts as going back to where the ball came from.
    const float outgoingSign = base::Sign(rebound.Velocity.Z != 0.0f ? rebound.Velocity.Z : -incoming.Z);
    const Vec3 start = BlockReboundStart(contactPoint, outgoingSign);
    const Origin origin{simTime,          ContactKind::Block, start,     blockingTeam,
                        blockers.front(), firm ? 1.0f : 0.5f, Vec3::Zero};
    ContactResolution block =
        Touch(Launched(start, rebound.Velocity, origin, BallSpin::Carried(rebound.Spin)), rebound.DebugReason);
    // Has to follow the Origin above, which still reads the first blocker from this vector.
    block.Participants = std::move(blockers);
    return block;
}

ContactSolver::BlockRebound ContactSolver::SimpleBlock(const BlockTouch& touch) {
    const Vec3 in = touch.Incoming;
    const float speed = in.Length();
    // Skill shifts the firm zone by a tenth either way: a FirmEdge of 0.6 becomes 0.7 at skill 1.
    const float edge = base::Clamp((base::Clamp01(touch.Skill) - 0.5f) * 0.2f + touch.FirmEdge, 0.2f, 0.95f);
    BlockRebound rebound;
    // A favoured block is firm whatever the touch was like. Otherwise it takes a central, timely
    // touch on a ball faster than 8.5 m/s.
    rebound.Firm = Favoured(touch.Team, UserFavour::Blocks) ||
                   (std::fabs(touch.Across) <= edge && touch.Lateness < 0.5f && speed > 8.5f);
    if (rebound.Firm) {
        // Steeply down where it came from, and a little inwards.
        const float center = base::Clamp(touch.Center / _tuning.LaneOutsideU, -1.0f, 1.0f);
        const float sideways = _rng.BoundedGaussian(0.6f, 2.0f);
        const float downward = _rng.BoundedGaussian(0.6f, 2.0f);
        // Without the random parts, a ball at 20 m/s leaves with -5.4 m/s downwards, and 0.3 to
        // 0.5 of its Z speed is turned back for skills from 0 to 1.
        rebound.Velocity = {3.0f * touch.Across + 0.2f * in.X - 1.2f * center + sideways,
                            -0.12f * speed - 3.0f + downward, -in.Z * (0.3f + 0.2f * touch.Skill)};
    } else {
        // It bounces on over the blockers.
        const float keep = base::Clamp(0.38f - 0.12f * touch.Lateness, 0.2f, 0.4f);
        const float sideways = _rng.BoundedGaussian(0.5f, 2.0f);
        const float upward = _rng.BoundedGaussian(0.4f, 2.0f);
        // Z keeps its sign, so the ball goes on to the blockers' side. Later hands take more of
        // its pace and send it higher.
        rebound.Velocity = {(1.0f - 0.5f * touch.Lateness) * 2.8f * touch.Across + 0.45f * in.X + sideways,
                            2.4f + 1.6f * touch.Lateness + upward, keep * in.Z};
    }
    rebound.DebugReason = std::string("block ") + (rebound.Firm ? "firm" : "soft") + " c=" + TwoDecimals(touch.Across) +
                          " late=" + TwoDecimals(touch.Lateness) + " n=" + std::to_string(touch.Volumes.size());
    return rebound;
}

/// The ball bounces off the palms by how the hands are turned and where it meets them: late hands lean back, and its
/// edge makes it graze. Now and then it breaks through, or the hands take its pace away.
ContactSolver::BlockRebound ContactSolver::PhysicalBlock(const BlockTouch& touch) {
    const Vec3 in = touch.Incoming;
    const float toBlockers = base::Sign(in.Z);
    const bool favoured = Favoured(touch.Team, UserFavour::Blocks);
    // From here on a favoured block counts as perfectly timed and fully skilled; the raw values in
    // `touch` are not used for that.
    const float lateness = favoured ? 0.0f : touch.Lateness;
    const float skill = favoured ? 1.0f : base::Clamp01(touch.Skill);
    const float onTime = base::Clamp01(1.0f - lateness);

    // The palms face the attacker, pressed down when in time and leaning back when late.
    const float press = (0.45f + 0.55f * skill) * onTime * _tuning.BlockPress() - lateness * _tuning.BlockLean() +
                        onTime * 20.0f * base::Clamp(touch.FirmEdge - 0.5f, -0.3f, 0.45f);
    const float pitch = (press + _rng.BoundedGaussian(6.0f, 2.0f)) * Radians;
    const float yaw = _rng.BoundedGaussian(6.0f, 2.0f) * Radians;
    Vec3 normal{std::cos(pitch) * std::sin(yaw), -std::sin(pitch), -toBlockers * std::cos(pitch) * std::cos(yaw)};

    const Vec3 offset =
        OffsetFromHands(touch.Volumes, touch.Point, _tuning.BlockHandsMeetBallSurface ? BallRadius : 0.0f);
    const float distance = offset.Length();
    const bool graze = distance > 0.0001f;
    if (graze) {
        const float within = std::min(distance, BallRadius);
        // Where the ball meets an edge, the normal points from that edge to the ball's centre. An
        // offset of 0.6 radii leaves sqrt(1 - 0.36) = 0.8 radii along the palms' normal and turns
        // it by about 37 degrees. From one full radius on, the offset alone decides.
        normal = (normal * std::sqrt(std::max(0.0f, BallRadius * BallRadius - within * within)) + offset).Normalized();
    }

    const float slide = graze ? 0.75f : 0.25f;
    const float restitution = graze ? 0.3f : 0.3f + 0.25f * skill * onTime;
    const float dot = Vec3::Dot(in, normal);
    // This stands when the ball is already moving away from the surface, that is when `dot` is not
    // negative.
    BlockRebound rebound{.Velocity = in * 0.8f, .Spin = IncomingSpin * _tuning.ReboundSpinKept};
    if (dot < 0.0f) {
        const Vec3 along = (in - normal * dot) * slide;
        // The speed of the ball's surface at the point of contact: its motion along the palms
        // combined with its turning. Friction works against this, with a limit that grows with the
        // strength of the impact.
        const Vec3 sliding = along - Vec3::Cross(rebound.Spin, normal) * BallRadius;
        const Vec3 friction = Shortened(sliding * (1.0f - slide) * (-0.4f * _tuning.SpinTransfer),
                                        (1.0f - slide) * -dot * (1.0f + restitution));
        // `dot` is negative here, so the subtraction pushes the ball off the hands: -10 m/s with a
        // restitution of 0.5 gives 5 m/s outwards.
        rebound.Velocity = along - normal * (restitution * dot) + friction;
        // The contact lies opposite to the normal as seen from the centre, hence the minus sign.
        rebound.Spin -= Vec3::Cross(normal, friction) * SpinPerFriction;
    }
    // Firm means down and back to the attacker's side. The special cases below may revoke it.
    rebound.Firm = rebound.Velocity.Y < 0.0f && base::Sign(rebound.Velocity.Z) == -toBlockers;

    // NaN means that no power was given; it is then estimated from the speed, from 0 at 14 m/s
    // through 0.5 at 18 to 1 at 22.
    const float power =
        base::Clamp01(std::isnan(BlockedHitterPower) ? (in.Length() - 14.0f) * 0.125f : BlockedHitterPower);
    const char* note = "";
    if (!graze && !favoured && _tuning.BlockThroughChance > 0.0f && _rng.Chance(power * _tuning.BlockThroughChance)) {
        note = " through";
        rebound.Firm = false;
        // Still moving on towards the blockers' side, and downwards at no less than 0.5 m/s. The
        // spin from the bounce is kept.
        rebound.Velocity = {0.7f * in.X + _rng.Range(-0.8f, 0.8f), std::min(0.7f * in.Y, -0.5f), 0.6f * in.Z};
    } else if (!favoured && rebound.Firm && _tuning.BlockSoftChance > 0.0f &&
               _rng.Chance(_tuning.SoftChanceFor(skill))) {
        note = " soft";
        rebound.Firm = false;
        const float sideways = _rng.Range(-0.8f, 0.8f);
        const float upward = _rng.Range(5.5f, 7.0f);
        const float onward = _rng.Range(1.2f, 2.4f);
        // A slow, high ball on the blockers' side in place of a firm return.
        rebound.Velocity = {sideways, upward, toBlockers * onward};
    }
    rebound.DebugReason = std::string("block ") + (rebound.Firm ? "stuff" : "touch") + note +
                          (graze ? " graze" : " palms") + " c=" + TwoDecimals(touch.Across) +
                          " late=" + TwoDecimals(lateness) +
                          " press=" + std::to_string(base::Truncate<int>(base::RoundHalfEven(press))) +
                          " n=" + std::to_string(touch.Volumes.size());
    return rebound;
}

Vec3 ContactSolver::BlockReboundStart(Vec3 contact, float outgoingSign) const {
    // Hands that reach over the net release the ball where they met it, 3 cm along its way. In the
    // net's plane it starts 16 cm out on the side it is heading for, so the new flight does not
    // cross that plane at once.
    if (_tuning.BlockHandsOverNet > 0.0f && std::fabs(contact.Z) > 0.05f)
        return contact + Vec3{0.0f, 0.0f, 0.03f * outgoingSign};
    return {contact.X, contact.Y, 0.16f * outgoingSign};
}

ContactSolver::Origin ContactSolver::SameShot(const BallFlightPlan& previous, float simTime) {
    // Just the time is new; target, team, athlete, quality and error remain those of the stroke
    // that sent the ball.
    return {simTime,
            previous.ShotKind(),
            previous.NominalTarget(),
            previous.InitiatingTeam(),
            previous.InitiatingAthlete(),
            previous.ContactQuality(),
            previous.DeterministicErrorSample()};
}

std::shared_ptr<const BallFlightPlan> ContactSolver::NetBodyRebound(const BallFlightPlan& previous, Vec3 point,
                                                                    Vec3 incoming, float simTime) {
    const float back = -base::Sign(incoming.Z);
    const float push = 0.08f * std::fabs(incoming.Z);
    // The net swallows any upward speed: a ball rising at 3 m/s leaves at -0.4, one falling at 5
    // m/s at -1.4. It returns 8 % of the Z speed but at least 0.6 m/s, so balls slower than 7.5
    // m/s get the minimum.
    Vec3 velocity{0.25f * incoming.X, 0.2f * std::min(incoming.Y, 0.0f) - 0.4f, std::max(0.6f, push) * back};
    if (_tuning.NetGivesBack)
        velocity = {velocity.X, _tuning.NetGiveBackLift, std::max(_tuning.NetGiveBackOut, push) * back};
    const Vec3 spin = SpinContacts() ? NetSpin({0.0f, 0.0f, back}, incoming, velocity) : Vec3::Zero;
    return Launched({point.X, point.Y, 0.14f * back}, velocity, SameShot(previous, simTime), BallSpin::Carried(spin));
}

Vec3 ContactSolver::NetSpin(Vec3 normal, Vec3 incoming, Vec3 outgoing) const {
    const Vec3 kept = IncomingSpin * _tuning.ReboundSpinKept;
    const Vec3 change = SpinOff(normal, incoming, outgoing, _tuning.ReboundSpinKept) - kept;
    const float push = std::fabs(Vec3::Dot(outgoing - incoming, normal));
    // The spin may change just as far as the push of the net along its normal can drive it.
    const Vec3 spin = kept + Shortened(change, push * _tuning.SpinTransfer * 1.5f / BallRadius);

    // The ball leaves with no more energy than it came with, its turning included.
    constexpr float Inertia = 0.00735f;
    const auto square = [](Vec3 v) { return Vec3::Dot(v, v); };
    // The velocity is taken as given, and the spin alone has to fit the remainder. From 10 m/s
    // without spin to 9.9 m/s, 1.99 is left, which allows sqrt(1.99 / 0.00735) = 16.5 rad/s. With
    // nothing left, the limit is 0.
    const float left = square(incoming) + square(IncomingSpin) * Inertia - square(outgoing);
    return Shortened(spin, std::sqrt(std::max(0.0f, left) / Inertia));
}

std::shared_ptr<const BallFlightPlan> ContactSolver::TapeDeflection(const BallFlightPlan& previous, Vec3 point,
                                                                    Vec3 incoming, float simTime) {
    const float onward = base::Sign(incoming.Z);
    // 0 when the ball's lowest point is 2 cm above the net, 1 when it is level with the tape's
    // lower edge.
    const float depth = (_geometry.NetHeight() + 0.02f - (point.Y - BallRadius)) / (_geometry.TapeBand() + 0.02f);
    const float noise = _rng.BoundedGaussian(0.25f, 2.0f);
    // A light touch keeps 0.45 of the forward speed, a full one throws back 0.25 of it, and the
    // turn lies at a depth of about 0.64. Noise can tip a slow ball either way.
    float forward = incoming.Z * (0.45f - 0.7f * base::Clamp01(depth)) + noise;
    Vec3 spin;
    if (SpinContacts()) {
        // Topspin makes the ball roll on over the tape in its direction of travel; backspin holds
        // it back.
        forward += BallSpin::Of(IncomingSpin, incoming).Top * onward * _tuning.TapeSpinRoll * BallRadius;
        spin = IncomingSpin * _tuning.ReboundSpinKept;
    }
    // The ball starts on the side it will move to, or on the far side when it has no Z speed left.
    const float side = forward != 0.0f ? base::Sign(forward) : onward;
    return Launched({point.X, point.Y + 0.02f, 0.13f * side},
                    {0.5f * incoming.X, 1.2f + 0.3f * std::fabs(incoming.Y), forward}, SameShot(previous, simTime),
                    BallSpin::Carried(spin));
}

} // namespace gameplay
