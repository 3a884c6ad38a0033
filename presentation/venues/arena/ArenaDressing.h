#pragma once

#include "engine/core/Color.h"
#include "engine/core/Math.h"
#include "engine/scene/Node.h"
#include "engine/scene/Routine.h"

namespace presentation {

class GrayboxCourtBuilder;

/// Turns the built hall into the arena: dark walls, a bright court, lit boards. Where matches are played in the club's
/// gym, it dresses that one instead.
class ArenaDressing {
public:
    // The arena's colours.
    static constexpr engine::Color Court{0.8f, 0.46f, 0.24f};
    static constexpr engine::Color FrontZone{0.7f, 0.36f, 0.19f};
    static constexpr engine::Color FreeZone{0.07f, 0.42f, 0.47f};
    static constexpr engine::Color HallWall{0.045f, 0.055f, 0.075f};
    static constexpr engine::Color Navy{0.015f, 0.025f, 0.05f};
    static constexpr engine::Color Ribbon{0.015f, 0.14f, 0.48f};
    static constexpr engine::Color HallFloor{0.05f, 0.07f, 0.12f};

    // Daylight of the club's gym. Amounts of light.
    static constexpr engine::Color LocalSky{1.564f, 1.495f, 1.38f};
    static constexpr engine::Color LocalEquator{1.24f, 1.13f, 1.0f};
    static constexpr engine::Color LocalGround{0.74f, 0.62f, 0.5f};
    static constexpr float LocalKey = 1.4f;
    static constexpr float LocalShadow = 0.9f;
    static constexpr float LocalFill = 0.38f;
    /// Degrees.
    static constexpr engine::Vec3 LocalSun{45.0f, 40.0f, 0.0f};

    /// `modeledWalls`: with the modelled pieces of the arena, where there are any.
    static void Dress(GrayboxCourtBuilder& builder, engine::Node& hall, bool modeledWalls);
    /// `Dress` with a part in each step.
    static engine::Routine Steps(GrayboxCourtBuilder& builder, engine::Node& hall, bool modeledWalls);

    /// The light of a match, once `ArenaLighting` has set ambient and key light. The key light may be null.
    static void Light(engine::Node* keyLight);
    static void Light(engine::Node* keyLight, float ambientFactor, float keyFactor);
};

} // namespace presentation
