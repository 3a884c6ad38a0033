/*
 * Turns the spine and the right wrist of a spiker towards the aim, then moves the whole body aside
 * to bring the hand back to the ball. The angle follows the aim at a limited rate and is shown by
 * a weight that depends on the time since the contact. Until shortly after the contact the move
 * aside is measured anew in each frame, by comparing the hand before and after the turn; later the
 * last one measured is kept and fades out. A new action clears all of this state.
 */
#include "presentation/imported_athlete/limbs/SwingTurn.h"

#include "gameplay/core/CourtGeometry.h"
#include "presentation/imported_athlete/limbs/BallSeats.h"
#include "presentation/imported_athlete/limbs/LimbSolvers.h"

namespace presentation {

using engine::Quaternion;
using engine::Smoothstep;
using engine::Vec3;
using gameplay::CourtGeometry;

namespace {

// Degrees, and degrees a second.
constexpr float MostAngle = 40.0f;
constexpr float SwingRate = 260.0f;
/// What spine and wrist each take of the turn.
constexpr float TorsoShare = 0.5f;
// With the spine's share this makes 0.95 of the angle: of 40 degrees the spine takes 20 and the
// wrist 18.
constexpr float WristShare = 0.45f;
/// Seconds after the contact from which the move aside is no longer measured.
constexpr float HeldFrom = 0.034f;
constexpr float MostShift = 0.2f;
/// The centre of a ball that the right hand strikes now.
std::optional<Vec3> Seat(const BodyFrame& frame) {
    const auto palm = Palm::Of(frame.Body, false);
    if (!palm) return std::nullopt;
    const engine::Node* fingertip = frame.ArmsTip() ? frame.Body.Bone(engine::HumanBone::RightMiddle3) : nullptr;
    return (fingertip ? fingertip->Position() : palm->Centre) + palm->Facing * CourtGeometry::BallRadius;
}

/// Degrees to the right from one direction to another, across the floor.
float YawBetween(Vec3 from, Vec3 to) {
    const float angle = engine::Angle(from.Horizontal(), to.Horizontal());
    // The Y of the cross product depends on X and Z only, so its sign tells the side without
    // flattening the two directions first.
    return Vec3::Cross(from, to).Y < 0.0f ? -angle : angle;
}

} // namespace

// Rises from 0.24 to 0.06 seconds before the contact, stays at 1 until 0.12 after it, and is back
// at 0 by 0.4.
float SwingTurn::Weight(float sinceContact) {
    return Smoothstep((sinceContact + 0.24f) / 0.18f) * (1.0f - Smoothstep((sinceContact - 0.12f) / 0.28f));
}

// Stays at 1 for 0.034 seconds after the contact and reaches 0 at 0.2.
float SwingTurn::ShiftLeft(float sinceContact) { return 1.0f - Smoothstep((sinceContact - HeldFrom) / 0.166f); }

void SwingTurn::Turn(const BodyFrame& frame) {
    const ImportedBody& body = frame.Body;
    const float since = frame.SinceContact(), weight = Weight(since);
    if (frame.Ask.Action->Identity != _action) {
        *this = {};
        // The reset has wiped these two as well. With the time set to now, the first step is 0
        // seconds long and the angle starts from 0.
        _action = frame.Ask.Action->Identity;
        _time = frame.Time;
    }
    const float dt = base::Clamp(frame.Time - _time, 0.0f, 0.1f);
    _time = frame.Time;
    if (weight <= 0.0f || body.Spine.empty()) {
        _angle = 0.0f;
        return;
    }
    const Vec3 forward = body.Root.Forward(), way = *frame.Ask.SwingAim - body.Hips.Position();
    // A direction that is almost vertical has no yaw to measure.
    if (forward.HorizontalLength() < 0.01f || way.HorizontalLength() < 0.01f) return;
    _angle = engine::MoveTowards(_angle, base::Clamp(YawBetween(forward, way), -MostAngle, MostAngle), SwingRate * dt);

    const std::optional<Vec3> before = Seat(frame);
    const float torso = weight * _angle * TorsoShare;
    // Equal parts add up along the chain: 20 degrees over four bones are 5 for each.
    for (const auto& vertebra : body.Spine)
        presentation::Turn(vertebra.Bone, Quaternion::Yaw(torso / static_cast<float>(body.Spine.size())));
    presentation::Turn(*body.Arm(false)[2], Quaternion::Yaw(weight * _angle * WristShare));

    // Where the hand should be is its old offset from the ball, turned with the spine about the
    // ball. A hand that was right on the ball is thus brought back to it, whatever the wrist
    // added.
    if (since < HeldFrom) {
        const std::optional<Vec3> after = Seat(frame);
        _shift = {};
        if (before && after && frame.Ask.ContactBall) {
            const Vec3 ball = *frame.Ask.ContactBall;
            const Vec3 turned = Quaternion::Yaw(torso) * (*before - ball);
            _shift = engine::MoveTowards({}, (ball + turned - *after).Horizontal(), MostShift);
        }
    }
    if (const float left = ShiftLeft(since); left > 0.0f) body.Move(_shift * left);
}

} // namespace presentation
