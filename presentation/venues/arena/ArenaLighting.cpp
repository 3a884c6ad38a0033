/*
 * Lights a match hall and switches the shadow settings for a match. Quality::Current() is shared
 * by the whole program, so HoldQuality has to come before ApplyShadowQuality, and Restore on the
 * held value ends the match settings. Both changes finish with MobilePipeline::FromQuality, which
 * passes them on.
 */
#include "presentation/venues/arena/ArenaLighting.h"

#include <utility>

#include "engine/render/Light.h"
#include "presentation/device/MobilePipeline.h"

namespace presentation {

using engine::Color;
using engine::Light;
using engine::Node;
using engine::Quality;

// The fill light hangs below the key light's node, so the caller has one node to handle for both.
Node& ArenaLighting::Create(std::string name) {
    Node& node = Node::Create(std::move(name));
    node.SetRotation(engine::Quaternion::Euler(55.0f, -25.0f, 0.0f));
    auto& key = node.Add<Light>();
    key.Intensity = KeyIntensity * Exposure;
    key.Tint = {1.0f, 0.95f, 0.86f};
    key.Shadows = Light::Softness::Soft;
    key.ShadowStrength = 0.6f;
    key.ShadowBias = 0.035f;
    key.NormalBias = 0.2f;

    Node& below = Node::Create("Gym Fill Light", &node);
    below.SetRotation(engine::Quaternion::Euler(38.0f, 150.0f, 0.0f));
    auto& fill = below.Add<Light>();
    fill.Intensity = 0.28f * Exposure;
    fill.Tint = {0.78f, 0.87f, 1.0f};
    return node;
}

void ArenaLighting::ApplyAmbient() {
    // Exposure is applied before the conversion to linear, which is not a plain factor, so the
    // order matters. It brings the largest channel, 1.15, down to 0.989.
    const auto exposed = [](float r, float g, float b) { return Color{r, g, b}.Scaled(Exposure).Linear(); };
    engine::Ambient::Current() = {exposed(0.92f, 1.035f, 1.15f), exposed(0.43f, 0.5f, 0.615f),
                                  exposed(0.27f, 0.26f, 0.25f)};
}

ArenaLighting::HeldQuality ArenaLighting::HoldQuality() {
    HeldQuality held;
    held._quality = Quality::Current();
    return held;
}

// Puts back the fields that ApplyShadowQuality writes and no others; a setting added there must be
// added here as well.
void ArenaLighting::HeldQuality::Restore() const {
    Quality& quality = Quality::Current();
    quality.Shadows = _quality.Shadows;
    quality.ShadowResolution = _quality.ShadowResolution;
    quality.ShadowDistance = _quality.ShadowDistance;
    quality.CascadeSplit = _quality.CascadeSplit;
    quality.ShadowCascades = _quality.ShadowCascades;
    MobilePipeline::FromQuality();
}

void ArenaLighting::ApplyShadowQuality() {
    Quality& quality = Quality::Current();
    quality.Shadows = Quality::ShadowUse::All;
    quality.ShadowResolution = 2;
    quality.ShadowDistance = 42.0f;
    quality.ShadowCascades = 2;
    quality.CascadeSplit = 0.55f;
    MobilePipeline::FromQuality();
}

} // namespace presentation
