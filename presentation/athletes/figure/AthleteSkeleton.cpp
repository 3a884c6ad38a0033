/*
 * Poses an athlete's bones from target points for pelvis, shoulders, hands and feet. The
 * constructor builds the joints in a rest pose, arms straight out and legs straight down, and
 * binds the skin to them. Apply goes from gait to stretch, torso, planted feet and limbs, because
 * the later steps start from what the earlier ones have set. Points that a foot must hold while
 * the body moves are kept in world space; the bones are solved in the space of the parent node.
 * ApplyBallContact and ApplySocialContact change the arms afterwards, so they belong after Apply.
 */
#include "presentation/athletes/figure/AthleteSkeleton.h"

#include "engine/text/TextMesh.h"
#include "presentation/athletes/figure/AthleteSkinMesh.h"
#include "presentation/body/BoundedContactPose.h"
#include "presentation/body/SkinnedContactSurface.h"
#include "presentation/body/TwoBone.h"
#include "presentation/venues/boards/SignText.h"

using engine::Node;
using engine::Quaternion;
using engine::Smoothstep;
using engine::Vec3;

namespace presentation {
namespace {

// Thigh and shin add up to 0.86, the height of the pelvis at rest, which puts the ankles at 0.
constexpr float Thigh = 0.44f;
constexpr float Shin = 0.42f;
// The sum of the rest offsets: 0.86 + 0.24 + 0.3 + 0.04. A change to one of those joints has to be
// matched here, or the arms get the wrong length.
constexpr float ShoulderHeight = 1.44f;

constexpr float RunningCrouch = 0.07f;
/// Metres a second at which the body gets taller for a high ball.
constexpr float StretchSpeed = 2.0f;
/// Metres from the shoulder within which no hand can be.
constexpr float ShoulderRoom = 0.3f;
/// Degrees a second at which an elbow swings round the arm.
constexpr float ElbowSpeed = 1200.0f;
/// Seconds in which feet change from one way of standing to another.
constexpr float FootEase = 0.15f;
// A release time so far back that the step of the feet counts as finished and they go straight to
// their targets.
constexpr float LongAgo = -10.0f;
/// Metres that the body may turn or lean away from a standing foot before it steps.
constexpr float LongestStance = 0.25f;

/// How feet run: a jog's short steps, or a sprint's long ones with both feet in the air.
struct Gait {
    float Stride;
    /// The part of a stride for which a foot stands.
    float Stance;
    float Lift;
    /// Degrees by which the lifted foot hangs down.
    float ToesDown;

    /// Metres by which a foot lands ahead of the body.
    float Lead() const { return Stride * Stance / 2.0f; }

    // Up to a stride of 1.6 a foot stands for half of it, lifts 0.16 and hangs by 20 degrees; from
    // 2.6 on these are 0.33, 0.36 and 55. The feet are half a stride apart, so a stance below 0.5
    // leaves moments with neither on the floor.
    explicit Gait(float stride) : Stride(stride) {
        const float sprint = base::Clamp01(stride - 1.6f);
        Stance = 0.5f - 0.17f * sprint;
        Lift = 0.16f + 0.2f * sprint;
        ToesDown = 20.0f + 35.0f * sprint;
    }
};

/// From the chest.
constexpr Vec3 ShoulderAt(float side) { return {side * 0.235f, 0.04f, 0.0f}; }

Quaternion Pitch(float degrees) { return Quaternion::AngleAxis(degrees, engine::Right); }

/// A hand that swings past the shoulder passes outside it, not through it. `way` leads from there to the hand.
Vec3 AroundShoulder(Vec3 way, float side) {
    // A hand 0.1 straight ahead of the shoulder is moved sqrt(0.09 - 0.01) = 0.283 outwards, which
    // makes it 0.3 away. From 0.3 on nothing is added.
    const float inside = ShoulderRoom * ShoulderRoom - engine::LengthSquared(way);
    return way + engine::Right * (side * std::sqrt(std::max(0.0f, inside)));
}

} // namespace

// ---- Building

AthleteSkeleton::AthleteSkeleton(Node& parent, const Looks& looks, float standingReach)
    : _space(parent), _root(Node::Create("Connected athlete", &parent)), _releaseTime(LongAgo) {
    // The three shares add up to 1, so a straight arm is as long as `reach`. A standing reach of
    // 2.44 gives 0.47, 0.43 and 0.1; reaches below 2.14 or above 2.8 are treated as those.
    const float reach = base::Clamp(standingReach - ShoulderHeight, 0.7f, 1.36f);
    _arm = 0.47f * reach;
    _forearm = 0.43f * reach;
    _palm = 0.1f * reach;

    _pelvis = &Joint("Pelvis", *_root, {0.0f, 0.86f, 0.0f});
    _spine = &Joint("Spine", *_pelvis, {0.0f, 0.24f, 0.0f});
    _chest = &Joint("Chest", *_spine, {0.0f, 0.3f, 0.0f});
    _neck = &Joint("Neck", *_chest, {0.0f, 0.13f, 0.0f});
    _head = &Joint("Head bone", *_neck, {0.0f, 0.14f, 0.0f});
    _sides[0] = BuildSide(-1.0f);
    _sides[1] = BuildSide(1.0f);
    // The skin needs the finished list of bones, so it comes after both sides.
    BuildSkin(looks);
    BuildNumbers(looks.Appearance);
}

AthleteSkeleton::~AthleteSkeleton() {
    if (_root) _root->Destroy();
}

Node& AthleteSkeleton::Joint(std::string name, Node& parent, Vec3 offset) {
    Node& bone = Node::Create(std::move(name), &parent);
    bone.SetLocalPosition(offset);
    // The order of creation is the order of the bones in the skin, so a joint that is added or
    // moved shifts the indices of those after it.
    _bones.push_back(&bone);
    return bone;
}

// Arm bones run sideways and leg bones down. PoseArm and PoseLeg pass these same directions to
// Orient as the rest, so they must change together.
AthleteSkeleton::Side AthleteSkeleton::BuildSide(float sign) {
    const std::string name = sign < 0.0f ? "Left" : "Right";
    Node& shoulder = Joint(name + " shoulder", *_chest, ShoulderAt(sign));
    Node& elbow = Joint(name + " elbow", shoulder, {sign * _arm, 0.0f, 0.0f});
    Node& wrist = Joint(name + " wrist", elbow, {sign * _forearm, 0.0f, 0.0f});
    Node& fingertips = Joint(name + " fingertips", wrist, {sign * _palm, 0.0f, 0.0f});
    Node& hip = Joint(name + " hip", *_pelvis, {sign * 0.135f, 0.0f, 0.0f});
    Node& knee = Joint(name + " knee", hip, {0.0f, -Thigh, 0.0f});
    Node& ankle = Joint(name + " ankle", knee, {0.0f, -Shin, 0.0f});
    return {sign, &shoulder, &elbow, &wrist, &fingertips, &hip, &knee, &ankle};
}

void AthleteSkeleton::BuildSkin(const Looks& looks) {
    _renderer = &Node::Create("Player skin", _root).Add<engine::SkinnedMeshRenderer>();
    _renderer->Mesh = AthleteSkinMesh::Build(*_root, _bones, looks.Appearance);
    // The same list, in the same order, as the mesh was just built with.
    _renderer->Bones.assign(_bones.begin(), _bones.end());
    _renderer->RootBone = *_pelvis;
    _renderer->Materials = {looks.Kit, looks.Skin, looks.Dark, looks.Trim ? looks.Trim : looks.Kit};
    _renderer->BoneWeights = 2;
    _renderer->LocalBounds = engine::Bounds{{0.0f, 1.6f, 0.0f}, {2.5f, 3.5f, 2.5f}};
}

void AthleteSkeleton::BuildNumbers(int appearance) {
    for (const float side : {-1.0f, 1.0f}) {
        Node& node = Node::Create("Jersey number", _chest);
        node.SetLocal({0.0f, -0.075f, side * 0.135f}, Quaternion::Yaw(side > 0.0f ? 180.0f : 0.0f));
        auto& number = node.Add<engine::TextMesh>();
        // Appearance 0 wears 1 and 99 wears 100; 100 starts again at 1.
        number.Text = std::to_string(appearance % 100 + 1);
        number.CharacterSize = 0.055f;
        number.Anchor = engine::TextAnchor::MiddleCenter;
        number.Tint = {0.98f, 0.98f, 0.91f};
        SignText::Apply(number);
    }
}

// ---- Posing

Vec3 AthleteSkeleton::Local(const Node& bone) const { return _space.ToLocal(bone.Position()); }

void AthleteSkeleton::Orient(Node& bone, Vec3 rest, Vec3 direction) {
    // A direction shorter than about 0.3 millimetres has no usable heading, so the bone keeps its
    // rotation.
    if (engine::LengthSquared(direction) > 1e-7f)
        bone.SetRotation(_space.Rotation() * Quaternion::FromTo(rest, direction));
}

// StepGait comes first because it sets the elapsed time, the crouch and whether the athlete runs.
// Torso must precede the limbs, which start from the actual places of shoulders and hips, and
// StepPlants must precede the legs.
void AthleteSkeleton::Apply(const AthleteShotMotion::Frame& given, const Posture& posture, float simTime) {
    AthleteShotMotion::Frame pose = given;
    StepGait(posture, simTime);
    _stretch = engine::MoveTowards(_stretch, Missing(pose, posture.Airborne), StretchSpeed * _elapsed);
    // Pelvis and shoulder move by the same amount, so the lean of the trunk stays as given. The
    // targets of hands and feet are not moved.
    const float higher = _stretch - _crouch;
    pose.Pelvis.Y += higher;
    pose.Shoulder.Y += higher;
    Torso(pose);
    StepPlants(pose, posture, simTime);
    PoseArm(_sides[0], pose.LeftHand, pose.LeftElbow);
    PoseLeg(_sides[0], pose.LeftFoot, posture, simTime);
    PoseArm(_sides[1], pose.RightHand, pose.RightElbow);
    PoseLeg(_sides[1], pose.RightFoot, posture, simTime);
    _contactError = Vec3::Distance(Local(RightContact()), pose.RightHand);
}

// Tells how far the body must rise for a raised hand to reach its target; hands below the shoulder
// do not count. If the arm is 0.1 too short, the answer is 0.1 in the air but 0.05 on the ground,
// where that is the limit.
float AthleteSkeleton::Missing(const AthleteShotMotion::Frame& pose, bool airborne) const {
    float missing = 0.0f;
    for (const Side& side : _sides) {
        const Vec3 hand = side.Sign < 0.0f ? pose.LeftHand : pose.RightHand;
        const Vec3 way = hand - (pose.Shoulder + Quaternion::Yaw(pose.ChestYaw) * ShoulderAt(side.Sign));
        if (way.Y > 0.0f) missing = std::max(missing, way.Length() - _arm - _forearm - _palm);
    }
    return std::min(missing, airborne ? 0.16f : 0.05f);
}

void AthleteSkeleton::Torso(const AthleteShotMotion::Frame& pose) {
    const Quaternion space = _space.Rotation();
    const Quaternion tilt = Quaternion::FromTo(engine::Up, pose.Shoulder - pose.Pelvis);
    _pelvis->SetLocalPosition(pose.Pelvis);
    // Rotations are set in world space, parents first, so the shares do not add up. For a chest
    // yaw of 40 degrees the pelvis turns 8.8, the spine 18 and the chest 40; the head turns 10
    // back and faces 30.
    _pelvis->SetRotation(space * Quaternion::Yaw(0.22f * pose.ChestYaw));
    _spine->SetRotation(space * tilt * Quaternion::Yaw(0.45f * pose.ChestYaw));
    _chest->SetRotation(space * tilt * Quaternion::Yaw(pose.ChestYaw));
    _neck->SetLocalRotation({});
    _head->SetLocalRotation(Quaternion::Yaw(-0.25f * pose.ChestYaw));
    const float lift = base::Clamp(pose.ClavicleElevationDegrees, 0.0f, 7.0f);
    for (const Side& side : _sides)
        side.Shoulder->SetLocalPosition(Quaternion::AngleAxis(side.Sign * lift, engine::Forward) *
                                        ShoulderAt(side.Sign));
}

// Keeps an elbow from jumping to the other side when its target flips. Old and new direction are
// compared square to the arm, and the turn is limited by the elapsed time: 20 degrees in a
// sixtieth of a second. With no usable last direction, as on the first call, the wanted one is
// taken at once. The result is stored for the next call.
Vec3 AthleteSkeleton::SwingElbow(Side& side, Vec3 arm, Vec3 pole) const {
    const Vec3 wanted = engine::ProjectOnPlane(pole, arm).Normalized();
    const Vec3 last = engine::ProjectOnPlane(side.Bend, arm).Normalized();
    const Quaternion turn = Quaternion::TurnTowards({}, Quaternion::FromTo(last, wanted), ElbowSpeed * _elapsed);
    return side.Bend = last == Vec3{} ? wanted : turn * last;
}

void AthleteSkeleton::PoseArm(Side& side, Vec3 hand, Vec3 elbow) {
    const Vec3 start = Local(*side.Shoulder);
    const Vec3 rest = engine::Right * side.Sign;
    const Vec3 way = AroundShoulder(hand - start, side.Sign);
    // A hand close to its shoulder leaves the elbow no room but outside.
    const float folded = std::max(0.0f, 1.5f * ShoulderRoom - way.Length());
    // At 0.3 from the shoulder the elbow is drawn outwards by 0.15; from 0.45 on, by nothing.
    const Vec3 pole = start + SwingElbow(side, way, elbow - start + rest * folded);
    // The wrist stays straight, so forearm and palm count as one bone and the fingertips, not the
    // wrist, arrive at the hand's target.
    const ChainSolution arm = SolveTwoBone(start, start + way, pole, _arm, _forearm + _palm);
    Orient(*side.Shoulder, rest, arm.Joint - start);
    Orient(*side.Elbow, rest, arm.End - arm.Joint);
    side.Wrist->SetLocalRotation({});
}

void AthleteSkeleton::PoseLeg(Side& side, Vec3 wanted, const Posture& posture, float simTime) {
    const Vec3 foot = FootTarget(side, wanted, posture, simTime);
    const Vec3 start = Local(*side.Hip);
    // The pole lies in front of the hip and slightly outwards, so the knee bends forwards.
    const ChainSolution leg = SolveTwoBone(start, foot, start + Vec3{side.Sign * 0.06f, -0.22f, 0.6f}, Thigh, Shin);
    Orient(*side.Hip, -engine::Up, leg.Joint - start);
    Orient(*side.Knee, -engine::Up, leg.End - leg.Joint);

    float toesDown = _gaitActive ? side.ToesDown : 0.0f;
    if (posture.Airborne)
        toesDown = 18.0f;
    else if (!_gaitActive && side.Sign > 0.0f && foot.Y > 0.12f)
        toesDown = 20.0f;
    // The ankle is set against the space and not the shin, so a standing foot stays level however
    // the knee bends.
    side.Ankle->SetRotation(_space.Rotation() * Pitch(posture.FloorRecovery ? 0.0f : toesDown));
    // Stores where the ankle really came to be, which may fall short of the target. The next step
    // or stride starts from here, so the foot does not jump.
    side.Foot = side.Ankle->Position();
}

// ---- Feet

void AthleteSkeleton::StepGait(const Posture& posture, float simTime) {
    const Vec3 root = _space.Position();
    const Vec3 travel = (root - _lastRoot).Horizontal();
    const float distance = travel.Length();
    const float elapsed = simTime - _lastTime;
    // Time that runs backwards counts as a new start, just like the first call.
    const bool reset = !_initialized || elapsed < 0.0f;
    // When no time has passed, speed cannot be judged, so the athlete goes on running or standing
    // as before.
    const bool moves = elapsed > 0.0f ? distance > SteppingSpeed * elapsed : _gaitActive;
    const bool runs = moves && !reset && !posture.Airborne;
    const bool takesOff = posture.Airborne && !_airborne;
    _initialized = true;
    _elapsed = std::max(0.0f, elapsed);
    _lastTime = simTime;
    _lastRoot = root;
    _airborne = posture.Airborne;
    // Short steps need no bent knees.
    const float crouch = runs ? RunningCrouch * base::Clamp01((posture.Stride - 1.0f) / 0.6f) : 0.0f;
    _crouch = engine::MoveTowards(_crouch, crouch, RunningCrouch * _elapsed / FootEase);

    // _gaitActive still holds the state of the last call here, which is why it is assigned at the
    // very end.
    if (takesOff || (_gaitActive && !runs)) LetFeetGo(simTime);
    // Must follow the ordinary release, so that after a reset the feet do not glide over from an
    // old place.
    if (reset) LetFeetGo(LongAgo);
    if (runs && !_gaitActive) {
        _gaitStarted = simTime;
        // The left foot begins at phase 0.25, within its stance, and the right at 0.75, in its
        // swing. This agrees with InStance below.
        _strides = 0.25f;
        for (Side& side : _sides) {
            side.Stance = side.GaitFrom = side.Foot;
            side.InStance = side.Sign < 0.0f;
        }
    }
    if (runs) {
        // The phase grows with the distance and not with time, so the steps fit the ground covered
        // at any speed. The stride must be above zero.
        _strides += distance / posture.Stride;
        // A move of a millimetre or less gives no reliable direction, so the last one is kept.
        if (distance > 0.001f) _travelDirection = travel / distance;
    }
    // A swinging foot is up to three times as fast as the body.
    _longestMove = 3.0f * distance + _elapsed;
    _gaitActive = runs;
}

void AthleteSkeleton::LetFeetGo(float simTime) {
    // The plant now serves as the starting point from which FootTarget leads the foot to its new
    // target.
    for (Side& side : _sides) side.Plant = side.Foot;
    _planted = false;
    _releaseTime = simTime;
}

// Feet that stand are fixed to the floor until the athlete stops standing or one foot is more than
// 0.25 from its target; then both are released. After the 0.15 seconds of the step they are
// planted again where the pose wants them.
void AthleteSkeleton::StepPlants(const AthleteShotMotion::Frame& pose, const Posture& posture, float simTime) {
    const std::array wanted{_space.ToWorld(pose.LeftFoot), _space.ToWorld(pose.RightFoot)};
    const auto strays = [&](std::size_t side) {
        return Vec3::HorizontalDistance(_sides[side].Plant, wanted[side]) > LongestStance;
    };
    const bool stands = posture.PlantFeet && !posture.Airborne && !_gaitActive;
    if (_planted && (!stands || strays(0) || strays(1))) {
        LetFeetGo(simTime);
    } else if (stands && !_planted && simTime - _releaseTime >= FootEase) {
        for (std::size_t side = 0; side < 2; ++side) _sides[side].Plant = wanted[side];
        _planted = true;
    }
}

Vec3 AthleteSkeleton::FootTarget(Side& side, Vec3 wanted, const Posture& posture, float simTime) {
    if (_gaitActive) return RunningFoot(side, wanted, posture.Stride, simTime);
    // The plant is a point of the world, so turning it into local space anew each time holds the
    // foot still under a moving body.
    const Vec3 plant = _space.ToLocal(side.Plant);
    // The right foot may be lifted where it stands.
    if (_planted) return side.Sign < 0.0f ? plant : plant.WithY(wanted.Y);
    const float step = base::Clamp01((simTime - _releaseTime) / FootEase);
    // A step of 0.1 lifts the foot by at most 0.03; from 0.2 on the limit of 0.06 holds. The sine
    // makes the lift zero at both ends.
    const float lift = posture.Airborne ? 0.0f : std::min(0.3f * Vec3::HorizontalDistance(plant, wanted), 0.06f);
    return Vec3::Lerp(plant, wanted, Smoothstep(step)) + engine::Up * (lift * std::sin(base::Pi * step));
}

Vec3 AthleteSkeleton::RunningFoot(Side& side, Vec3 wanted, float stride, float simTime) {
    const Gait gait(stride);
    const float strides = _strides + (side.Sign < 0.0f ? 0.0f : 0.5f);
    const float phase = strides - std::floor(strides);
    // The body covers Stride * Stance while a foot stands, so landing half of that ahead lets the
    // foot leave the floor equally far behind.
    const Vec3 landing = _space.ToWorld({wanted.X, AnkleHeight, 0.0f}) + _travelDirection * gait.Lead();

    Vec3 foot;
    side.ToesDown = 0.0f;
    if (phase < gait.Stance) {
        // The spot is chosen once, on entering the stance, and then held; taking it anew each
        // frame would make the foot slide along with the body.
        if (!side.InStance) side.Stance = landing;
        side.InStance = true;
        foot = side.Stance;
    } else {
        side.InStance = false;
        // Runs from 0 when the foot leaves the floor to 1 when it lands. The landing point moves
        // on with the body meanwhile, and the swing ends on it, where the next stance begins.
        const float swing = (phase - gait.Stance) / (1.0f - gait.Stance);
        const float lift = std::sin(base::Pi * swing);
        foot = Vec3::Lerp(side.Stance, landing, Smoothstep(swing)).WithY(landing.Y + gait.Lift * lift);
        side.ToesDown = gait.ToesDown * lift;
    }
    foot = Vec3::Lerp(side.GaitFrom, foot, Smoothstep((simTime - _gaitStarted) / 0.1f));
    // The limit set in StepGait smooths out jumps of the target, for instance when the runner
    // turns sharply.
    return _space.ToLocal(engine::MoveTowards(side.Foot, foot, _longestMove));
}

// ---- Hands

void AthleteSkeleton::ApplyBallContact(Vec3 ball, gameplay::AthleteActionKind kind, float weight) {
    if (weight <= 0.0f) return;
    const auto& [left, right] = _sides;
    // Made at the first contact and then kept for later ones.
    if (!_contactSurface) {
        engine::SkinnedMeshRenderer* const skin = _renderer;
        _contactSurface = std::make_unique<SkinnedContactSurface>(
            std::span(&skin, 1),
            SkinnedContactSurface::Regions{left.Wrist, right.Wrist, left.Elbow, right.Elbow, nullptr});
    }
    const auto capture = [](const Side& side) {
        return BoundedContactPose::Capture(*side.Shoulder, *side.Elbow, *side.Wrist, side.Fingertips);
    };
    // Captured from the present pose, so the correction builds on what Apply has just set. Apply
    // poses the arms from scratch, so a contact that lasts has to be applied again after each one.
    BoundedContactPose::Arm leftArm = capture(left), rightArm = capture(right);
    BoundedContactPose::Apply(*_contactSurface, leftArm, rightArm, ball, kind, weight);
}

void AthleteSkeleton::ApplySocialContact(Vec3 left, Vec3 right, float weight, bool bothHands, Vec3 leftForward,
                                         Vec3 rightForward) {
    // With one hand it is the right that reaches; `left` and `leftForward` are then ignored.
    if (bothHands) ReachForMate(_sides[0], left, weight, leftForward);
    ReachForMate(_sides[1], right, weight, rightForward);
}

void AthleteSkeleton::ReachForMate(Side& side, Vec3 target, float weight, Vec3 forward) {
    const float w = base::Clamp01(weight);
    const Vec3 rest = engine::Right * side.Sign;
    // Taken before shoulder and elbow turn, since turning them carries the wrist along; the blend
    // at the end starts from this rotation.
    const Quaternion hand = side.Wrist->Rotation();
    // With a forward direction longer than about 0.32 the hand is laid along it; otherwise the
    // fingertips simply reach for the target.
    const bool lays = engine::LengthSquared(forward) > 0.1f;
    const Vec3 flat = forward.Horizontal().Normalized();

    const Vec3 start = Local(*side.Shoulder);
    Vec3 pole = Local(*side.Elbow) + Vec3{0.0f, 0.0f, 0.2f};
    Vec3 goal = _space.ToLocal(Vec3::Lerp(side.Fingertips->Position(), target, w));
    float lower = _forearm + _palm;
    if (lays) {
        // The wrist stops one palm short of the target, so the fingertips lie on it. The wrist is
        // then the end of the chain, which leaves the forearm alone as the lower bone.
        goal = _space.ToLocal(Vec3::Lerp(side.Wrist->Position(), target - flat * _palm, w));
        // Moves the elbow outwards and behind the shoulder as the weight grows.
        pole = Vec3::Lerp(pole, start + Vec3{side.Sign * 0.45f, 0.12f, -0.4f}, w);
        lower = _forearm;
    }
    const ChainSolution arm = SolveTwoBone(start, goal, pole, _arm, lower);
    Orient(*side.Shoulder, rest, arm.Joint - start);
    Orient(*side.Elbow, rest, arm.End - arm.Joint);
    side.Wrist->SetLocalRotation({});
    if (lays) side.Wrist->SetRotation(Quaternion::Slerp(hand, Quaternion::FromTo(rest, flat), weight));
}

} // namespace presentation
