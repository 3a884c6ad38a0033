/*
 * Circles small stars round the head of a knocked-down athlete and sways his head and neck. Step
 * turns the elapsed time into a weight from 0 to 1 that scales both the stars and the sway, so
 * they fade in and out together. The star nodes are made under the body's root on the first step
 * and from then on only switched, placed and scaled. The pose has to be set afresh before each
 * step, because the sway is added to the rotations that it finds.
 */
#include "presentation/athletes/modelled/DazeStars.h"

#include <cmath>

#include "engine/render/Camera.h"
#include "presentation/venues/court/CourtMaterials.h"

using engine::Quaternion;
using engine::Vec3;

namespace presentation {
namespace {

// Seconds into the knock-down.
constexpr float DazeFrom = 0.9f;
constexpr float DazeUntil = 2.2f;

// Also divides the circle, so another count still spreads evenly.
constexpr int StarCount = 5;
constexpr float StarSize = 0.065f;
constexpr engine::Color StarColor{1.0f, 0.84f, 0.2f};
/// Round the head, and over its joint.
constexpr float RingRadius = 0.24f;
constexpr float RingHeight = 0.26f;

// Rises within 0.25 s and falls over the last 0.3 s: 0.4 at 1.0 s, full from 1.15 to 1.9 s, 0.5 at
// 2.05 s. Outside the span one factor is 0.
float WeightAt(float elapsed) {
    return base::Clamp01((elapsed - DazeFrom) * 4.0f) * base::Clamp01((DazeUntil - elapsed) / 0.3f);
}

/// Five points, seen from both sides.
const std::shared_ptr<engine::Mesh>& StarMesh() {
    // Built on first use and shared by the stars of all athletes.
    static const std::shared_ptr<engine::Mesh> mesh = [] {
        constexpr std::uint32_t Corners = 10;
        engine::MeshData star;
        star.Positions.push_back({});
        star.SubMeshes.emplace_back();
        for (std::uint32_t i = 0; i < Corners; ++i) {
            // Corners lie 36 degrees apart, beginning at the top. Even ones are tips at radius 1,
            // odd ones notches at 0.45.
            const float angle = base::Pi * (0.5f + static_cast<float>(i) / 5.0f), out = i % 2 == 0 ? 1.0f : 0.45f;
            star.Positions.push_back({std::cos(angle) * out, std::sin(angle) * out, 0.0f});
            // Vertex 0 is the centre, so corners count from 1. The last one closes the star:
            // corner 10 is followed by 10 % 10 + 1 = 1.
            const std::uint32_t corner = i + 1, next = corner % Corners + 1;
            // The same triangle is added in both windings, which makes it visible from behind too.
            star.SubMeshes.front().insert(star.SubMeshes.front().end(), {0, corner, next, 0, next, corner});
        }
        star.ComputeNormals();
        return std::make_shared<engine::Mesh>("Daze star", std::move(star));
    }();
    return mesh;
}

void Wobble(const ImportedBody& body, engine::Node& head, float weight, float time) {
    const float side = 24.0f * weight * std::sin(9.0f * time), lean = 12.0f * weight * std::sin(4.5f * time + 1.0f);
    // The turn goes in front of the present rotation, so it adds to the pose instead of replacing
    // it.
    const auto turn = [](engine::Node& bone, Quaternion by) { bone.SetRotation(by * bone.Rotation()); };
    if (engine::Node* neck = body.Bone(engine::HumanBone::Neck)) turn(*neck, Quaternion::Yaw(0.4f * side));
    turn(head, Quaternion::Yaw(0.6f * side) * Quaternion::AngleAxis(lean, body.Root.Forward()));
}

} // namespace

Quaternion DazeStars::Facing(Vec3 star, Vec3 eye, float spin) {
    // The spin is applied first, about the star's own forward axis, and so does not tilt it away
    // from the eye.
    return Quaternion::Look(star - eye) * Quaternion::AngleAxis(spin, engine::Forward);
}

void DazeStars::Make(const ImportedBody& body) {
    const auto material = CourtMaterials::MakeMaterial(StarColor, true);
    for (int i = 0; i < StarCount; ++i) {
        engine::Node& star = engine::Node::Create(std::string(NodeName), &body.Root);
        star.Layer = body.Root.Layer;
        auto& renderer = star.Add<engine::MeshRenderer>(StarMesh(), material);
        renderer.Shadows = engine::ShadowMode::Off;
        renderer.ReceivesShadows = false;
        // Hidden until a step shows it, in agreement with the initial state of _shown.
        star.SetActive(false);
        _stars.emplace_back(star);
    }
}

void DazeStars::Step(const ImportedBody& body, std::optional<float> elapsed, float time, bool reducedMotion) {
    const float weight = elapsed ? WeightAt(*elapsed) : 0.0f;
    engine::Node* head = body.Bone(engine::HumanBone::Head);
    const bool shown = weight > 0.0f && head;
    // Made even while nothing is shown, so the nodes already exist before the first knock-down.
    if (_stars.empty()) Make(body);
    // The frame in which the stars vanish has to get past this line, or they would not be switched
    // off.
    if (!shown && !_shown) return;
    if (shown != _shown)
        for (engine::Node* star : _stars) star->SetActive(shown);
    _shown = shown;
    if (!shown) return;

    if (!reducedMotion) Wobble(body, *head, weight, time);
    // Read after the wobble, so the ring follows the swayed head.
    const Vec3 centre = head->Position();
    const engine::Camera* camera = engine::Camera::Main();
    // Without a main camera they face a point 5 m in front of the body.
    const Vec3 eye = camera ? camera->Owner().Position() : centre + body.Root.Forward() * 5.0f;
    // With reduced motion the ring stands still but still fades in and out.
    const float moved = reducedMotion ? 0.0f : time;
    for (std::size_t i = 0; i < _stars.size(); ++i) {
        const auto place = static_cast<float>(i);
        const float angle = 4.2f * moved + 2.0f * base::Pi * place / StarCount;
        // The height swings by 0.03 twice in each round, so the stars bob as they circle.
        const Vec3 at = centre + Vec3{RingRadius * std::cos(angle), RingHeight + 0.03f * std::sin(2.0f * angle),
                                      RingRadius * std::sin(angle)};
        // Each star is turned 40 degrees further than the one before it, so they do not spin in
        // step.
        _stars[i]->SetWorld(at, Facing(at, eye, 200.0f * moved + 40.0f * place));
        _stars[i]->SetScale(engine::One * (StarSize * weight));
    }
}

} // namespace presentation
