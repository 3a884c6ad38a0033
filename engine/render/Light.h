#pragma once

#include <cstdint>

#include "engine/core/Color.h"
#include "engine/scene/Component.h"

namespace engine {

/// A light shines along its node's +Z. Colour times intensity is an amount of light, already linear. Drawn are the main
/// light (the brightest directional one with shadows, or of all when none has any), the brightest other directional
/// one without shadows, and the first point light.
class Light : public Component {
public:
    enum class Kind : std::int32_t { Directional, Point };
    enum class Softness : std::int32_t { None, Hard, Soft };

    ~Light() override;

    Kind Shape = Kind::Directional;
    Color Tint = Color::White;
    float Intensity = 1.0f;
    Softness Shadows = Softness::None;
    /// 0 to 1: how dark the shadow is.
    float ShadowStrength = 1.0f;
    /// Metres by which a caster must lie nearer to the lamp.
    float ShadowBias = 0.05f;
    /// How far a caster is moved along its surface's normal, in texels of the shadow map.
    float NormalBias = 0.4f;
    /// Metres, of a point light.
    float Range = 10.0f;
    /// A bit for each layer that it lights.
    std::uint32_t Layers = ~0u;

protected:
    void OnEnabled() override;
    void OnDisabled() override;
};

/// The light that comes from everywhere, by the direction that a surface faces. Linear amounts.
struct Ambient {
    Color Sky{0.21f, 0.23f, 0.26f};
    Color Equator{0.11f, 0.12f, 0.13f};
    Color Ground{0.05f, 0.04f, 0.04f};

    static Ambient& Current();
};

/// How amounts of light become colours on the screen; every program ends with it.
struct ColorGrade {
    float Exposure = 1.2f;
    /// 0 to 1: how far colours are drawn apart about the middle gray.
    float Contrast = 0.35f;
    float Saturation = 1.12f;
    /// How gently bright things end in white.
    float Shoulder = 0.28f;

    static ColorGrade& Current();
};

} // namespace engine
