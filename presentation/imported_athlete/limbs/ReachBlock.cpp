#include "gameplay/core/CourtGeometry.h"
#include "presentation/imported_athlete/limbs/NetClearance.h"
#include "presentation/imported_athlete/limbs/Reach.h"

namespace presentation {

using engine::Quaternion;
using engine::Vec3;
using gameplay::CourtGeometry;

namespace {

/// Metres by which the hips rise for a target, at most.
constexpr float PressLift = 0.24f;
/// Degrees that a pressing arm leans off the vertical, at most.
constexpr float MostPressLean = 40.0f;
/// Nearly all of the arm's length: an elbow is never quite straight.
constexpr float PressStraight = 0.999f;
constexpr float FingerSkin = 0.02f;
/// Height of the wrist over the shoulder, as a share of the arm's length, from which on an arm begins to press.
constexpr float HangsBelow = -0.1f;

// By how much a touch turns the shoulders and lowers the body, at most.
constexpr float TouchTurn = 28.0f;
constexpr float TouchLower = 0.1f;
/// By which the other hand must be nearer to the ball to take over.
constexpr float HandKept = 0.15f;

/// A straight arm as it would go up from the shoulder.
struct PressingArm {
    Vec3 Shoulder;
    /// To the wrist, and from there to the fingertips.
    float Length;
    float Hand;

    PressingArm(const ImportedBody& body, bool left) {
        const Limb arm = body.Arm(left);
        Shoulder = arm[0]->Position();
        const Vec3 elbow = arm[1]->Position(), wrist = arm[2]->Position();
        Length = Vec3::Distance(Shoulder, elbow) + Vec3::Distance(elbow, wrist);
        Hand = Vec3::Distance(wrist, BodyMeasure::Fingertip(body, left)) + FingerSkin;
    }

    float Reach() const { return Length + Hand; }

    /// By how much it is too short for a target.
    float Missing(Vec3 target) const {
        const float across = Vec3::HorizontalDistance(target, Shoulder), lean = engine::Radians(MostPressLean);
        const float up = across >= Reach() * std::sin(lean) ? Reach() * std::cos(lean)
                                                            : std::sqrt(Reach() * Reach() - across * across);
        return std::max(0.0f, target.Y - Shoulder.Y - up);
    }

    /// Up to a target; straight up over one that is nearer than the arm is long.
    Vec3 Towards(Vec3 target) const {
        Vec3 way = target - Shoulder;
        const float across = way.HorizontalLength();
        if (way.Length() < Reach() && across < Reach()) way.Y = std::sqrt(Reach() * Reach() - across * across);
        const Vec3 direction = engine::LengthSquared(way) > 1e-8f ? way.Normalized() : engine::Up;
        return engine::Angle(engine::Up, direction) > MostPressLean
                   ? Quaternion::TurnTowards({}, Quaternion::FromTo(engine::Up, direction), MostPressLean) * engine::Up
                   : direction;
    }

    float In(const NetRoom& net, Vec3 direction) const {
        const Vec3 wrist = Shoulder + direction * Length;
        return std::max(BodyMeasure::Along(Shoulder, wrist, BodyMeasure::ArmRadius, net),
                        BodyMeasure::Along(wrist, wrist + direction * Hand, BodyMeasure::HandRadius, net));
    }

    /// As far across the net as it can go without touching.
    Vec3 ClearOf(const NetRoom& net, Vec3 aim) const {
        if (aim.Z * net.Across <= 0.0f || In(net, aim) <= 0.0f) return aim;
        const auto at = [&](float share) { return Vec3{aim.X, aim.Y, aim.Z * share}.Normalized(); };
        float clear = 0.0f, deep = 1.0f;
        for (int i = 0; i < 14; ++i) {
            const float middle = (clear + deep) * 0.5f;
            (In(net, at(middle)) <= 0.0f ? clear : deep) = middle;
        }
        return at(clear);
    }
};

/// Turns an arm that still touches the net up until it does not, or little more than it must.
void TurnUpClear(const ImportedBody& body, bool left, const NetRoom& net, float weight) {
    constexpr float NotWorthATurn = 0.02f;
    const float depth = BodyMeasure::Arm(body, left, net);
    if (depth <= BodyMeasure::Negligible) return;
    const Limb arm = body.Arm(left);
    const Quaternion start = arm[0]->Rotation();
    const Vec3 way = arm[2]->Position() - arm[0]->Position(), axis = Vec3::Cross(way, engine::Up);
    if (engine::LengthSquared(axis) < 1e-8f) return;
    const auto turn = [&](float degrees) { arm[0]->SetRotation(Quaternion::AngleAxis(degrees, axis) * start); };
    float deep = 0.0f, clear = engine::Angle(way, engine::Up);
    turn(clear);
    const float allowed = std::max(BodyMeasure::Negligible, BodyMeasure::Arm(body, left, net) + NotWorthATurn);
    if (depth <= allowed) return turn(0.0f);
    for (int i = 0; i < 10; ++i) {
        const float middle = (deep + clear) * 0.5f;
        turn(middle);
        (BodyMeasure::Arm(body, left, net) <= allowed ? clear : deep) = middle;
    }
    turn(clear * base::Clamp01(weight));
}

void PressArm(const ImportedBody& body, bool left, Vec3 target, float weight, const NetRoom& net) {
    const PressingArm pressing(body, left);
    const Limb arm = body.Arm(left);
    const Vec3 aim = pressing.Towards(target);
    const Vec3 direction = net.Across != 0.0f ? pressing.ClearOf(net, aim) : aim;
    const Vec3 wrist = pressing.Shoulder + direction * (PressStraight * pressing.Length);
    // An arm that still hangs is raised by the clip, which knows the way.
    const float raised = (arm[2]->Position().Y - pressing.Shoulder.Y) / pressing.Length;
    weight *= engine::Smoothstep((raised - HangsBelow) / (1.0f - HangsBelow));
    SolveArm(body, left, wrist, arm[1]->Position(), weight);
    if (net.Across != 0.0f) TurnUpClear(body, left, net, weight);
}

/// From a point of the skin to the surface of a ball whose centre it is seen from. Out of a ball it goes to its own
/// side, where hands stop the ball.
Vec3 WayToSurface(Vec3 skin, Vec3 ownSide) {
    constexpr float Radius = CourtGeometry::BallRadius;
    const float far = skin.Length();
    if (far >= Radius || engine::LengthSquared(ownSide) == 0.0f) return skin.Normalized() * (Radius - far);
    const float along = Vec3::Dot(skin, ownSide);
    return ownSide * (std::sqrt(along * along + Radius * Radius - far * far) - along);
}

} // namespace

void Reach::PressOverTape(const BodyFrame& frame) const {
    const ImportedBody& body = frame.Body;
    const float weight = frame.Ask.ContactWeight;
    const Vec3 right = frame.ToWorld(frame.Ask.Targets.RightHand), left = frame.ToWorld(frame.Ask.Targets.LeftHand);
    const Footing feet = Footing::Of(body);
    const float missing = std::max(PressingArm(body, false).Missing(right), PressingArm(body, true).Missing(left));
    body.Hips.SetPosition(body.Hips.Position() + engine::Up * (std::min(missing, PressLift) * weight));
    const NetRoom net{frame.Ask.NetAcross, frame.Ask.NetTop};
    PressArm(body, false, right, weight, net);
    PressArm(body, true, left, weight, net);
    feet.Restore(body);
}

std::optional<Reach::HandPoint> Reach::NearestHand(const ImportedBody& body, Vec3 ball) {
    SkinnedContactSurface& surface = SurfaceOf(body);
    surface.Update();
    std::optional<HandPoint> nearest;
    float least = std::numeric_limits<float>::infinity();
    for (const bool left : {false, true}) {
        Vec3 at;
        if (!surface.Closest(ball, left, true, at, gameplay::AthleteActionKind::Block)) continue;
        // The hand that has begun to go to the ball goes on.
        const float far = Vec3::Distance(at, ball) - (_blocksWithLeft == left ? HandKept : 0.0f);
        if (far < least) nearest = HandPoint{at, left};
        least = std::min(least, far);
    }
    if (nearest) _blocksWithLeft = nearest->Left;
    return nearest;
}

void Reach::TouchBlock(const BodyFrame& frame, bool pressing) {
    if (pressing)
        TouchStraight(frame);
    else
        Touch(frame, *frame.Ask.BlockTouch, gameplay::AthleteActionKind::Block, frame.Ask.BlockTouchWeight,
              {.OneArm = 0.25f, .UpperArmCap = 35.0f});
}

/// The body goes down to a ball under its hands, and both arms turn as one from the shoulders.
void Reach::TouchStraight(const BodyFrame& frame) {
    const ImportedBody& body = frame.Body;
    const Vec3 ball = *frame.Ask.BlockTouch;
    const float weight = frame.Ask.BlockTouchWeight;
    if (const auto hand = NearestHand(body, ball)) {
        const float far = Vec3::Distance(hand->At, ball);
        const float over =
            far > CourtGeometry::BallRadius ? (hand->At.Y - ball.Y) * (far - CourtGeometry::BallRadius) / far : 0.0f;
        body.Move(engine::Up * -(base::Clamp(over, 0.0f, TouchLower) * weight));
    }
    float turned = 0.0f;
    for (int pass = 0; pass < 5; ++pass) {
        const auto hand = NearestHand(body, ball);
        if (!hand) return;
        const Vec3 from = hand->At - body.Arm(hand->Left)[0]->Position();
        const Vec3 to = from + WayToSurface(hand->At - ball, {0.0f, 0.0f, -frame.Ask.NetAcross});
        const float angle = std::min(engine::Angle(from, to) * weight, TouchTurn * weight - turned);
        if (angle <= 0.01f) return;
        const Quaternion turn = Quaternion::AngleAxis(angle, Vec3::Cross(from, to));
        for (const bool left : {true, false}) Turn(*body.Arm(left)[0], turn);
        turned += angle;
    }
}

} // namespace presentation
