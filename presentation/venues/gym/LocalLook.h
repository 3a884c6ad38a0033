#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string_view>

#include "engine/core/Color.h"
#include "engine/scene/Node.h"

namespace engine {
class Material;
}
namespace gameplay {
class MatchSimulation;
}

namespace presentation {

/// The time of day in the club's gym, and how its light answers to the moments of a match. Set the mood before the hall
/// is dressed: floor, roof, lamps and windows read it once.
class LocalLook {
public:
    enum class Mood : std::int32_t { Afternoon, Evening, Overcast, Golden };

    /// A light that shines from far away.
    struct Beam {
        float Intensity;
        engine::Color Tint;
        /// Degrees.
        engine::Vec3 Angles;
    };
    /// What differs between the moods. The `Show...` values hold during a replay or a celebration.
    struct Values {
        /// Amounts of light, before the exposure.
        engine::Color Sky, Equator, Ground;
        Beam Key, Fill;
        float Shadow, ShowShadow;
        /// A factor of the key light.
        float ShowKey;
        /// How much darker the upper hall is, and the heights between which it gets so.
        engine::Vec3 Shade;
        float ShowShade;
        float ShaftStrength, ShowShaftStrength;
        /// The floor away from the court.
        float PoolStrength;
        engine::Color PoolColor;
        engine::Color AthleteLight, RimColor;
        float BallRim;
    };

    // Skies behind the windows, and the air in the low sun.
    static constexpr engine::Color CloudTop{0.58f, 0.62f, 0.68f}, CloudBottom{0.8f, 0.82f, 0.84f};
    static constexpr engine::Color SunsetTop{0.3f, 0.36f, 0.58f}, SunsetBottom{1.0f, 0.62f, 0.3f};
    static constexpr engine::Color GoldenHaze{1.0f, 0.72f, 0.4f};
    static constexpr engine::Color AirGlowColor{1.0f, 0.74f, 0.46f};
    static constexpr float AirGlow = 0.16f;
    /// The height at which shafts of golden light end.
    static constexpr float GoldenHazeFloor = 2.7f;
    /// The floor's smoothness in the low sun.
    static constexpr float GoldenSheen = 0.21f;
    static constexpr engine::Vec3 GoldenSun{34.0f, 145.0f, 0.0f}, GoldenLamps{62.0f, 10.0f, 0.0f};
    static constexpr engine::Color GoldenKeyColor{1.0f, 0.76f, 0.46f};
    /// Metres from the court at which the floor begins to darken, and within which it does.
    static constexpr float PoolFrom = 1.5f, PoolFade = 4.0f;
    /// What lettering and banners keep of their colour.
    static constexpr float SignDim = 0.8f;
    /// How much darker the people behind the first row are.
    static constexpr float StandShade = 0.3f;

    /// A developer's word goes before what has been set.
    static Mood Current();
    static bool Evening() { return Current() == Mood::Evening; }
    static bool Overcast() { return Current() == Mood::Overcast; }
    static bool Golden() { return Current() == Mood::Golden; }
    static bool LampsLit() { return Evening() || Golden(); }
    static Values Now();

    static Mood For(const gameplay::MatchSimulation&) { return Mood::Evening; }
    /// In any case, with any white space around it.
    static std::optional<Mood> Named(std::string_view word);
    static void Set(Mood mood);
    /// Takes the look out of all shaders; the mood is the afternoon again.
    static void Clear();

    /// Lights the hall. The lights below the key light, which may be null, are its fill.
    static void Light(engine::Node* keyLight);
    /// The light that falls through the windows; it swells with a show.
    static void SetShafts(const std::shared_ptr<engine::Material>& shafts);
    /// Every frame. `showing`: a replay, or a team that celebrates.
    static void Update(const gameplay::MatchSimulation& match, bool showing, float seconds);
    /// Each 0 to 1: the hall dims for a match point, the key light swells for a show.
    static void Moments(float point, float show);

    /// A club's colour as dyed cloth shows it.
    static engine::Color Muted(const engine::Color& color);
    /// To the eye, 0 to 1.
    static float Luminance(const engine::Color& color) {
        return 0.299f * color.R + 0.587f * color.G + 0.114f * color.B;
    }
};

} // namespace presentation
