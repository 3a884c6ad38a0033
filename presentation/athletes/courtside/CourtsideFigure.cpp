/*
 * Builds a person out of boxes and poses it by placing a few points. The constructor makes the
 * root, then hangs head, limbs and trunk from it; RefereePose and CoachPose choose an elbow and a
 * hand point for each arm, and Arms lays the boxes between them. The points are in the figure's
 * own space, so turning the root turns the whole pose. Nothing is kept from one pose to the next:
 * movement comes from the time passed in. Once there is a body, CoachPose and Watch hand over to
 * it, while RefereePose still moves the boxes.
 */
#include "presentation/athletes/courtside/CourtsideFigure.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "base/Numbers.h"
#include "engine/render/Renderer.h"
#include "presentation/venues/court/BoxRow.h"

namespace presentation {

using engine::Node;
using engine::Quaternion;
using engine::Vec3;
using gameplay::TeamSide;

namespace {

constexpr Vec3 LeftShoulder{-0.27f, 1.48f, 0.0f}, RightShoulder{0.27f, 1.48f, 0.0f};
/// Degrees to each side.
constexpr float HeadTurn = 45.0f;

Node& BuildHead(Node& root, const CourtsideFigure::Clothes& clothes) {
    Node& head = Node::Create("Head", &root);
    head.SetLocalPosition({0.0f, 1.78f, 0.0f});
    Node& face = Node::Create("Face", &head);
    face.SetLocalScale({0.32f, 0.38f, 0.32f});
    face.Add<engine::MeshRenderer>(engine::Mesh::Sphere(), clothes.Skin);
    constexpr auto Through = std::nullopt;
    const Vec3 otherEye{0.13f, 0.0f, 0.0f};
    BoxRow::Build(head,
                  {
                      {"Hair", {0.0f, 0.15f, -0.025f}, {0.3f, 0.09f, 0.26f}, clothes.Dark},
                      {"Eye", {-0.065f, 0.035f, 0.145f}, {0.035f, 0.03f, 0.025f}, clothes.Dark, Through, 2, otherEye},
                  });
    return head;
}

/// Stretches a part from one point to another.
void Stretch(Node& part, Vec3 start, Vec3 end, float width) {
    // The length of a part runs along its own Y: the part is centred between the points, turned
    // until Y follows the way, and scaled to the distance. From a height of 1.48 straight down to
    // 1.16, the centre is at 1.32 and the length 0.32.
    const Vec3 way = end - start;
    part.SetLocal((start + end) * 0.5f, Quaternion::FromTo(engine::Up, way));
    part.SetLocalScale({width, way.Length(), width});
}

} // namespace

CourtsideFigure::Limb CourtsideFigure::Limb::Make(Node& root, const char* side, const Clothes& clothes) {
    const auto part = [&](const char* name, Vec3 size, const auto& material) -> Node& {
        return CourtMaterials::Box(root, std::string(side) + name, {}, size, material);
    };
    // Sleeve and forearm can start at unit size because Stretch sets their scale in each pose. The
    // hand gets its final size here, since Arms only moves and turns it.
    return {part("Sleeve", engine::One, clothes.Shirt), part("Forearm", engine::One, clothes.Skin),
            part("Hand", {0.13f, 0.2f, 0.065f}, clothes.Skin)};
}

// The root must be made before head and limbs, which hang from it. Members are initialised in the
// order in which the class declares them, so that order matters as well.
CourtsideFigure::CourtsideFigure(Node& parent, std::string name, Vec3 position, float yaw, const Clothes& clothes)
    : _root(Node::Create(std::move(name), &parent)),
      _head(BuildHead(_root, clothes)),
      _left(Limb::Make(_root, "Left", clothes)),
      _right(Limb::Make(_root, "Right", clothes)) {
    _root.SetLocal(position, Quaternion::AngleAxis(yaw, engine::Up));
    constexpr auto Through = std::nullopt;
    const Vec3 otherLeg{0.28f, 0.0f, 0.0f};
    BoxRow::Build(_root,
                  {
                      {"Torso", {0.0f, 1.17f, 0.0f}, {0.5f, 0.58f, 0.3f}, clothes.Shirt},
                      {"Neck", {0.0f, 1.53f, 0.0f}, {0.13f, 0.18f, 0.14f}, clothes.Skin},
                      {"Trousers", {0.0f, 0.79f, 0.0f}, {0.44f, 0.24f, 0.28f}, clothes.Dark},
                      {"Leg", {-0.14f, 0.43f, 0.0f}, {0.17f, 0.67f, 0.19f}, clothes.Dark, Through, 2, otherLeg},
                      {"Shoe", {-0.14f, 0.075f, 0.07f}, {0.2f, 0.13f, 0.32f}, clothes.Dark, Through, 2, otherLeg},
                  });
}

// The elbows are given, not solved, so sleeve and forearm take whatever length the points ask for.
void CourtsideFigure::Arms(const Arm& left, const Arm& right, bool palmsIn) {
    const auto place = [&](const Limb& limb, Vec3 shoulder, const Arm& arm) {
        Stretch(limb.Upper, shoulder, arm.Elbow, 0.14f);
        Stretch(limb.Lower, arm.Elbow, arm.Hand, 0.1f);
        // The hand continues the line of the forearm. The half turn stands on the right of the
        // product, so it goes round the hand's own length: the palm faces the other way and the
        // fingers still point along the arm.
        const Quaternion turn = Quaternion::FromTo(engine::Up, arm.Hand - arm.Elbow);
        limb.Hand.SetLocal(arm.Hand, palmsIn ? turn * Quaternion::AngleAxis(180.0f, engine::Up) : turn);
    };
    place(_left, LeftShoulder, left);
    place(_right, RightShoulder, right);
}

// The near team is on the referee's right, at positive X, and the far team on his left; Point and
// Serve choose their arms by that, and the other signals ignore `side`.
void CourtsideFigure::RefereePose(RefereeSignal signal, TeamSide side, float age, bool reducedMotion) {
    static constexpr Arm LeftDown{{-0.32f, 1.16f, 0.02f}, {-0.32f, 0.87f, 0.06f}};
    static constexpr Arm RightDown{{0.32f, 1.16f, 0.02f}, {0.32f, 0.87f, 0.06f}};
    const bool near = side == TeamSide::Near;
    switch (signal) {
        case RefereeSignal::In:
            return Arms(LeftDown, {{0.22f, 1.19f, 0.24f}, {0.16f, 0.89f, 0.48f}});
        case RefereeSignal::Out:
            return Arms({{-0.47f, 1.4f, 0.12f}, {-0.47f, 1.8f, 0.12f}}, {{0.47f, 1.4f, 0.12f}, {0.47f, 1.8f, 0.12f}},
                        true);
        case RefereeSignal::Touch: {
            // The fingers of one hand brush over the other.
            const float brush = reducedMotion ? 0.0f : 0.13f * std::sin(8.0f * age);
            // The brushing hand swings round the X of the other one, from -0.31 to -0.05 and back
            // in about 0.79 seconds. With reduced motion it rests above it.
            return Arms({{-0.18f, 1.35f, 0.22f}, {-0.18f, 1.75f, 0.22f}},
                        {{0.35f, 1.6f, 0.25f}, {brush - 0.18f, 1.86f, 0.22f}});
        }
        case RefereeSignal::Net:
            return Arms(LeftDown, {{0.15f, 1.25f, 0.28f}, {0.0f, 1.08f, 0.6f}});
        case RefereeSignal::MatchOver:
            return Arms({{-0.36f, 1.2f, 0.18f}, {0.2f, 1.6f, 0.32f}}, {{0.36f, 1.2f, 0.18f}, {-0.2f, 1.6f, 0.35f}});
        case RefereeSignal::Point:
            return near ? Arms(LeftDown, {{0.58f, 1.48f, 0.0f}, {0.93f, 1.48f, 0.0f}})
                        : Arms({{-0.58f, 1.48f, 0.0f}, {-0.93f, 1.48f, 0.0f}}, RightDown);
        case RefereeSignal::Serve:
            return near ? Arms({{-0.2f, 1.3f, 0.2f}, {-0.02f, 1.5f, 0.22f}},
                               {{0.55f, 1.42f, 0.06f}, {0.92f, 1.36f, 0.1f}})
                        : Arms({{-0.55f, 1.42f, 0.06f}, {-0.92f, 1.36f, 0.1f}},
                               {{0.2f, 1.3f, 0.2f}, {0.02f, 1.5f, 0.22f}});
        case RefereeSignal::Idle:
            break;
    }
    Arms(LeftDown, RightDown);
}

void CourtsideFigure::CoachPose(bool reacting, bool won, float time, bool reducedMotion) {
    if (_body) return _body->CoachPose(reacting, won, time, reducedMotion);
    static constexpr Arm LeftCalm{{-0.33f, 1.15f, 0.12f}, {-0.22f, 1.02f, 0.2f}};
    if (!reacting) return Arms(LeftCalm, {{0.33f, 1.15f, 0.12f}, {0.22f, 1.02f, 0.2f}});
    if (won) {
        // Half the gap between the clapping hands: it goes from 0.08 to 0.22 and back about twice
        // a second, and stays at 0.1 with reduced motion.
        const float apart = reducedMotion ? 0.1f : 0.08f + 0.14f * (0.5f + 0.5f * std::sin(13.0f * time));
        return Arms({{-0.4f, 1.28f, 0.18f}, {-apart, 1.42f, 0.44f}}, {{0.4f, 1.28f, 0.18f}, {apart, 1.42f, 0.44f}});
    }
    // The right hand is held near the head and moves between heights of 1.605 and 1.695.
    const float atHead = 1.65f + (reducedMotion ? 0.0f : 0.045f * std::sin(5.0f * time));
    Arms(LeftCalm, {{0.4f, 1.36f, 0.2f}, {0.38f, atHead, 0.4f}});
}

void CourtsideFigure::Watch(Vec3 ball) {
    if (_body) return _body->Watch(_root.ToLocal(ball));
    // Measured from the head in the figure's space, where straight ahead is +Z and gives a yaw of
    // 0. A ball at X 1, Z 1 gives 45 degrees; one at X 3, Z 0 gives 90, which is held at 45. The
    // height of the ball plays no part.
    const Vec3 way = _root.ToLocal(ball) - _head.LocalPosition();
    const float yaw = std::atan2(way.X, way.Z) * 180.0f / base::Pi;
    _head.SetLocalRotation(Quaternion::AngleAxis(base::Clamp(yaw, -HeadTurn, HeadTurn), engine::Up));
}

} // namespace presentation
