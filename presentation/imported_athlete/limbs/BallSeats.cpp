/*
 * Finds where a ball lies in the hands, from the wrist and two knuckles of each. HeldBallCentre
 * keeps the time of its last call and how far the ball has passed to the right, so one object must
 * follow one body with a steady clock. The other functions keep no state.
 */
#include "presentation/imported_athlete/limbs/BallSeats.h"

namespace presentation {

using engine::Vec3;
using enum engine::HumanBone;

namespace {

/// From the palm to the centre of a ball that is held.
constexpr float HeldSeat = 0.115f;
// Measured from the wrist, in place of the distance asked for.
constexpr float SeatWithoutFingers = 0.16f;
constexpr float HandOverSeconds = 0.15f;
constexpr float HandOverLift = 0.05f;
/// The ball goes to the right hand when its palm looks up by so much more, and back when by less than this.
constexpr float ToRight = 0.6f;
constexpr float ToLeft = 0.2f;

} // namespace

std::optional<Palm> Palm::Of(const ImportedBody& body, bool left) {
    const engine::Node* hand = body.Bone(left ? LeftHand : RightHand);
    const engine::Node* index = body.Bone(left ? LeftIndex1 : RightIndex1);
    const engine::Node* little = body.Bone(left ? LeftLittle1 : RightLittle1);
    if (!hand || !index || !little) return std::nullopt;
    const Vec3 at = hand->Position(), first = index->Position(), last = little->Position();
    const Vec3 normal = Vec3::Cross(first - at, last - at);
    const float length = normal.Length();
    // The hands mirror each other, so the same cross product points out of one palm and into the
    // other; the sign evens this out.
    return Palm{(at + first + last) / 3.0f, length < 1e-5f ? Vec3{} : normal * ((left ? 1.0f : -1.0f) / length)};
}

Vec3 Palm::Seat(const ImportedBody& body, bool left, float distance) {
    const auto palm = Of(body, left);
    return palm ? palm->Centre + palm->Facing * distance
                : body.Arm(left)[2]->Position() + engine::Up * SeatWithoutFingers;
}

Vec3 BallSeats::HeldBallCentre(const ImportedBody& body, ImportedMotion playing, float time) {
    // A clock that jumps back moves nothing; a long gap counts as 0.25 s, enough to finish a
    // hand-over of 0.15 s.
    const float dt = base::Clamp(time - _time, 0.0f, 0.25f);
    _time = time;
    const auto up = [&](bool left) {
        const auto palm = Palm::Of(body, left);
        return palm ? palm->Facing.Y : 0.0f;
    };
    // Between 0.2 and 0.6 the ball keeps its side, so palms nearly level do not toss it to and
    // fro.
    const float rather = up(false) - up(true);
    if (playing != ImportedMotion::ServeIdleOther || rather < ToLeft)
        _goesRight = false;
    else if (rather > ToRight)
        _goesRight = true;
    _inRight = engine::MoveTowards(_inRight, _goesRight ? 1.0f : 0.0f, dt / HandOverSeconds);

    const Vec3 inLeft = Palm::Seat(body, true, HeldSeat);
    if (_inRight <= 0.0f) return inLeft;
    const float way = engine::Smoothstep(_inRight);
    // The lift is 5 cm halfway and zero at both ends, so the ball leaves and arrives without a
    // jump.
    return Vec3::Lerp(inLeft, Palm::Seat(body, false, HeldSeat), way) +
           engine::Up * (HandOverLift * std::sin(base::Pi * way));
}

Vec3 BallSeats::JumpServeRelease(const ImportedBody& body, Vec3 origin) {
    // The library must hold a jump serve.
    const MotionRecord& serve = *body.Library->Find(ImportedMotion::JumpServe);
    return origin + body.Root.LocalRotation() * (body.Support(serve).TossReleaseHand * body.ReachScale) +
           engine::Up * 0.01f;
}

} // namespace presentation
