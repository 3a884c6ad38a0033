#include "presentation/venues/arena/BallCarts.h"

#include <array>
#include <cmath>

#include "engine/render/Renderer.h"
#include "presentation/startup/PresentationResources.h"
#include "presentation/venues/court/BoxRow.h"

namespace presentation {

using engine::Matrix4;
using engine::Mesh;
using engine::MeshData;
using engine::Quaternion;
using engine::Vec3;

namespace {

constexpr float BallDiameter = 0.21f;
constexpr std::array<float, 4> Layers{0.43f, 0.593f, 0.7505f, 0.98f};
constexpr float TopLayer = 0.9f;
constexpr std::array<engine::Color, 3> BallColors{{{0.56f, 0.25f, 0.03f}, {0.03f, 0.24f, 0.56f}, {0.8f, 0.8f, 0.78f}}};

/// A cube blown up to a ball of diameter 1, whose opposite sides share a colour.
MeshData ThreeColoredBall() {
    constexpr std::uint32_t Cells = 4;
    const std::array<Vec3, 3> axes{engine::Right, engine::Up, engine::Forward};
    MeshData ball;
    ball.SubMeshes.resize(3);
    for (std::size_t axis = 0; axis < 3; ++axis)
        for (const float side : {-1.0f, 1.0f}) {
            const Vec3 u = axes[(axis + 1) % 3] * side, v = axes[(axis + 2) % 3];
            const auto first = static_cast<std::uint32_t>(ball.Positions.size());
            for (std::uint32_t i = 0; i <= Cells * (Cells + 2); ++i) {
                const auto along = [](std::uint32_t cell) {
                    return std::tan((2.0f * static_cast<float>(cell) / Cells - 1.0f) * base::Pi / 4.0f);
                };
                ball.Normals.push_back(
                    (axes[axis] * side + u * along(i % (Cells + 1)) + v * along(i / (Cells + 1))).Normalized());
                ball.Positions.push_back(ball.Normals.back() * 0.5f);
            }
            for (std::uint32_t row = 0; row < Cells; ++row)
                for (std::uint32_t column = 0; column < Cells; ++column) {
                    const std::uint32_t a = first + row * (Cells + 1) + column, c = a + Cells + 1;
                    for (const std::uint32_t corner : {a, a + 1, c + 1, a, c + 1, c})
                        ball.SubMeshes[axis].push_back(corner);
                }
        }
    return ball;
}

/// The same for the same number, from 0 to 1.
float Hash(int i, int seed) {
    const float wave = std::sin(static_cast<float>(i + 97 * seed) * 12.9898f) * 43758.547f;
    return wave - std::floor(wave);
}

/// Heaped as if by hand.
MeshData Heap(int seed) {
    const MeshData ball = ThreeColoredBall();
    MeshData heap;
    int n = 0;
    for (const float height : Layers)
        for (const float z : {-1.0f, 1.0f})
            for (const float x : {-1.0f, 1.0f}) {
                if (height > TopLayer && x == z) continue;
                const auto nudged = [&](float corner, int draw) {
                    return corner * 0.115f + (Hash(draw, seed) - 0.5f) * 0.04f;
                };
                const Vec3 at{nudged(x, n), height, nudged(z, n + 50)};
                const Vec3 turn{Hash(n + 100, seed) * 360.0f, Hash(n + 150, seed) * 360.0f,
                                Hash(n + 200, seed) * 360.0f};
                heap.Append(ball, Matrix4::Place(at, Quaternion::Euler(turn), engine::One * BallDiameter));
                ++n;
            }
    return heap;
}

} // namespace

void BallCarts::Build(engine::Node& root, float side, float end) {
    auto& owner = PresentationResources::For(root);
    const auto painted = [&](const engine::Color& color, float smoothness) {
        auto material = owner.Own(CourtMaterials::MakeMaterial(color));
        material->Set("_Smoothness", smoothness);
        return material;
    };
    const auto steel = painted({0.8f, 0.81f, 0.82f}, 0.55f), plastic = painted({0.16f, 0.16f, 0.17f}, 0.45f);
    std::vector<CourtMaterials::MaterialPtr> skins;
    for (const engine::Color& color : BallColors) skins.push_back(painted(color, 0.32f));

    constexpr auto Through = std::nullopt;
    constexpr float Half = 0.27f, Rail = 0.025f, Rim = 0.9f, Bed = 0.3f;
    const Vec3 across{2.0f * Half, 0.0f, 0.0f}, along{0.0f, 0.0f, 2.0f * Half};
    for (const float s : {-1.0f, 1.0f}) {
        engine::Node& cart = engine::Node::Create("Ball cart", &root);
        cart.SetLocalPosition({(side - 1.0f) * s, 0.0f, end - 1.0f});
        for (const float z : {-Half, Half})
            BoxRow::Build(cart, {
                                    {"Cart post", {-Half, 0.5f, z}, {Rail, 0.8f, Rail}, steel, Through, 2, across},
                                    {"Cart wheel", {-Half, 0.05f, z}, {0.04f, 0.1f, 0.1f}, plastic, Through, 2, across},
                                });
        for (const float height : {Bed, 0.6f, Rim})
            BoxRow::Build(
                cart, {
                          {"Cart rail", {0.0f, height, -Half}, {2.0f * Half, Rail, Rail}, steel, Through, 2, along},
                          {"Cart rail", {-Half, height, 0.0f}, {Rail, Rail, 2.0f * Half}, steel, Through, 2, across},
                      });
        BoxRow::Build(cart, {{"Cart bed", {0.0f, Bed, 0.0f}, {2.0f * Half, 0.02f, 2.0f * Half}, plastic}});

        const auto heap = owner.Own(std::make_shared<Mesh>("Cart balls", Heap(s < 0.0f ? 17 : 29)));
        auto& balls = engine::Node::Create("Cart balls", &cart).Add<engine::MeshRenderer>(heap);
        balls.Materials = skins;
        balls.Shadows = engine::ShadowMode::Off;
    }
}

} // namespace presentation
