/*
 * Works out where an athlete must stand and how high he must be for his hand to meet a ball. The
 * constructor takes the offset from feet to ball, turned to his facing, away from the ball's
 * point, and splits the rest into a floor target and a height. `BallCenterAt` runs the same sum
 * forwards, and `Contains` and `AdjustedTo` compare its result with a real ball.
 */
#include "gameplay/physics/AirContactFrame.h"

#include <array>
#include <cmath>

#include "base/Errors.h"
#include "gameplay/core/CourtGeometry.h"

namespace gameplay {

namespace {

/// The hand that strikes, for an athlete of 2.4 m standing reach, and the way it strikes.
struct Hand {
    AthleteActionKind Kind;
    Vec3 Patch;
    Vec3 Direction;
};

const Hand& HandOf(AthleteActionKind kind) {
    static const std::array<Hand, 4> hands{{
        {AthleteActionKind::Spike, {-0.067583f, 2.581156f, 0.187142f}, {0.0f, 0.0f, 1.0f}},
        {AthleteActionKind::Tip,
         {-0.009124f, 2.818024f, 0.277264f},
         Vec3{-0.480983f, -0.450024f, 0.7521f}.Normalized()},
        {AthleteActionKind::Serve, {0.08655f, 2.454876f, 0.35146f}, {0.0f, 0.0f, 1.0f}},
        {AthleteActionKind::JumpServe,
         {-0.132605f, 2.457855f, 0.328513f},
         Vec3{-0.263297f, 0.097118f, 0.959814f}.Normalized()},
    }};
    for (const Hand& hand : hands)
        if (hand.Kind == kind) return hand;
    // A kind without a row in the table, such as Block, raises here, and so does every method that
    // looks up a hand.
    throw base::ArgumentOutOfRangeError("kind");
}

} // namespace

AirContactFrame::AirContactFrame(AthleteActionKind kind, float standingReach, Vec3 point, Vec3 forward)
    : _kind(kind), _standingReach(standingReach), _point(point) {
    if (!point.IsFinite() || !forward.IsFinite() || forward.HorizontalLength() < 0.001f ||
        !std::isfinite(standingReach) || standingReach <= 0.0f)
        throw base::ArgumentError("Air contact requires finite anatomy, point and horizontal facing.");
    _contactForward = forward.Horizontal().Normalized();
    const Vec3 center = Transform(LocalBallCenter(kind, standingReach), _contactForward);
    _rootTarget = (point - center).Horizontal();
    // A spike at 2.4 m reach has its hand 2.581 m up and strikes level, so a ball at 3.1 m needs a
    // jump of about 0.519 m.
    _contactAirHeight = point.Y - center.Y;
}

Vec3 AirContactFrame::BallCenterAt(Vec3 root, float airHeight, AthleteActionKind kind) const {
    return root + Vec3::Up * airHeight + Transform(LocalBallCenter(kind, _standingReach), _contactForward) +
           _contactAdjustment;
}

bool AirContactFrame::Contains(Vec3 root, float airHeight, Vec3 point, AthleteActionKind kind) const {
    return Vec3::Distance(BallCenterAt(root, airHeight, kind), point) <= Residual + 0.0001f;
}

AirContactFrame AirContactFrame::AdjustedTo(Vec3 point, Vec3 root, float airHeight, float maximumAdjustment) const {
    const Vec3 adjustment = point - BallCenterAt(root, airHeight, _kind);
    // The limit is measured from where the hand already is, earlier adjustments included. The
    // floor target and the jump height stay as they were; only the hand moves.
    if (adjustment.Length() > maximumAdjustment + 0.0001f) throw base::ArgumentOutOfRangeError("point");
    AirContactFrame adjusted = *this;
    adjusted._point = point;
    adjusted._contactAdjustment += adjustment;
    return adjusted;
}

Vec3 AirContactFrame::LocalPatch(AthleteActionKind kind) { return HandOf(kind).Patch; }

Vec3 AirContactFrame::LocalContactDirection(AthleteActionKind kind) { return HandOf(kind).Direction; }

Vec3 AirContactFrame::LocalBallCenter(AthleteActionKind kind, float reach) {
    const Hand& hand = HandOf(kind);
    // The hand's place grows with the athlete's reach, but the ball's radius does not, so it is
    // added after the scaling.
    return hand.Patch * (reach / 2.4f) + hand.Direction * CourtGeometry::BallRadius;
}

Vec3 AirContactFrame::Transform(Vec3 local, Vec3 forward) {
    // Turns about the vertical axis only and expects a level `forward` of length 1. Facing (0, 0,
    // 1) puts his right at (1, 0, 0), facing (0, 0, -1) at (-1, 0, 0).
    return forward * local.Z + Vec3{forward.Z, 0.0f, -forward.X} * local.X + Vec3::Up * local.Y;
}

} // namespace gameplay
