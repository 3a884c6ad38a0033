#include "presentation/venues/arena/ArenaGlow.h"

#include <span>

#include "engine/render/Renderer.h"
#include "presentation/startup/PresentationResources.h"

namespace presentation {

using engine::Color;
using engine::Mesh;
using engine::MeshData;
using engine::Vec3;

namespace {

/// A flat patch of light that fades out.
struct Patch {
    Vec3 Center;
    float Width, Height;
    /// Its strength is the alpha.
    Color Light;
    /// Degrees; 90 looks down.
    float Pitch = 0.0f;
    int Count = 1;
    Vec3 Step{};
};

constexpr Vec3 NextLamp{5.5f, 0.0f, 0.0f};
constexpr Color Warm{1.0f, 0.9f, 0.74f}, Blue{0.2f, 0.42f, 0.85f};

constexpr Patch Round[] = {
    // The glare of the lamps, and what they throw onto the roof.
    {{-11.0f, 12.8f, 6.55f}, 5.6f, 3.0f, Warm.WithAlpha(0.2f), 0.0f, 5, NextLamp},
    {{-11.0f, 12.8f, 13.55f}, 5.6f, 3.0f, Warm.WithAlpha(0.2f), 0.0f, 5, NextLamp},
    {{-11.0f, 14.58f, 7.6f}, 5.4f, 3.4f, Warm.WithAlpha(0.16f), -90.0f, 5, NextLamp},
    {{-11.0f, 14.58f, 14.0f}, 5.4f, 5.0f, Warm.WithAlpha(0.16f), -90.0f, 5, NextLamp},
    // The scoreboard on the wall behind it.
    {{0.0f, 8.2f, 19.7f}, 20.0f, 9.0f, Blue.WithAlpha(0.22f)},
};

constexpr Patch Strips[] = {
    {{0.0f, 8.2f, 19.72f}, 33.0f, 4.4f, Blue.WithAlpha(0.16f)},
    {{0.0f, 6.3f, 19.72f}, 33.0f, 2.4f, Blue.WithAlpha(0.12f)},
};

MeshData MeshOf(std::span<const Patch> patches) {
    MeshData all;
    for (const Patch& patch : patches)
        for (int i = 0; i < patch.Count; ++i) {
            MeshData quad = Mesh::Quad()->Data();
            quad.Colors.assign(quad.Positions.size(), patch.Light);
            all.Append(quad,
                       engine::Matrix4::Place(patch.Center + patch.Step * static_cast<float>(i),
                                              engine::Quaternion::Euler(patch.Pitch, 0.0f, 0.0f),
                                              {patch.Width, patch.Height, 1.0f}),
                       true);
        }
    return all;
}

} // namespace

void ArenaGlow::Add(engine::Node& hall) {
    const auto shader = engine::Shader::Find("Glow");
    if (!shader) return;
    auto& owner = PresentationResources::For(hall);
    const auto add = [&](std::span<const Patch> patches, const char* shape) {
        const auto light = owner.Own(std::make_shared<engine::Material>(shader, "Arena glow"));
        light->Switch(shape, true);
        const auto mesh = owner.Own(std::make_shared<Mesh>("Arena glow", MeshOf(patches)));
        engine::Node::Create("Arena glow", &hall).Add<engine::MeshRenderer>(mesh, light).Shadows =
            engine::ShadowMode::Off;
    };
    add(Round, "ROUND");
    add(Strips, "SOFT_SIDES");
}

} // namespace presentation
