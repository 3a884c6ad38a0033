/*
 * Fakes the glow of the lamps in the air with flat tinted quads instead of real lights. Two
 * constant tables describe the patches, and Add bakes each table into one mesh under the hall,
 * drawn by a material of its own with one shape of the shader switched on. Meshes and materials
 * belong to the PresentationResources of the hall node.
 */
#include "presentation/venues/arena/ArenaGlow.h"

#include <span>

#include "engine/render/Renderer.h"
#include "presentation/device/PresentationResources.h"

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
    // Copy i stands at Center + Step * i, so five copies from x = -11 with a step of 5.5 end at x
    // = 11.
    int Count = 1;
    Vec3 Step{};
};

// Matches the spacing of the lamps in ArenaHall::BuildShell; if the lamps move, this and the
// centres below have to follow.
constexpr Vec3 NextLamp{5.5f, 0.0f, 0.0f};
constexpr Color Warm{1.0f, 0.9f, 0.74f}, Blue{0.2f, 0.42f, 0.85f};

constexpr Patch Round[] = {
    // The glare of the lamps, and what they throw onto the roof.
    {{-11.0f, 13.2f, 6.5f}, 5.6f, 3.0f, Warm.WithAlpha(0.16f), 0.0f, 5, NextLamp},
    {{-11.0f, 13.2f, 13.5f}, 5.6f, 3.0f, Warm.WithAlpha(0.16f), 0.0f, 5, NextLamp},
    {{-11.0f, 17.3f, 7.0f}, 5.4f, 4.0f, Warm.WithAlpha(0.14f), -90.0f, 5, NextLamp},
    {{-11.0f, 17.3f, 14.0f}, 5.4f, 5.0f, Warm.WithAlpha(0.14f), -90.0f, 5, NextLamp},
};

/// Along the edges of the band around the hall.
constexpr Patch Strips[] = {
    {{0.0f, 9.46f, 19.56f}, 32.8f, 1.8f, Blue.WithAlpha(0.16f)},
    {{0.0f, 11.5f, 19.56f}, 32.8f, 1.8f, Blue.WithAlpha(0.16f)},
};

MeshData MeshOf(std::span<const Patch> patches) {
    MeshData all;
    for (const Patch& patch : patches)
        for (int i = 0; i < patch.Count; ++i) {
            MeshData quad = Mesh::Quad()->Data();
            // Colour and strength go into the vertices, so patches of different alpha can share
            // one mesh and one material.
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
    // Nothing has been created yet, so without the shader the hall just has no glow.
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
