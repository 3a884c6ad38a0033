#pragma once

#include <initializer_list>
#include <optional>

#include "engine/core/Math.h"
#include "engine/scene/Node.h"
#include "presentation/venues/court/CourtMaterials.h"

namespace presentation {

/// Equal boxes of a hall, side by side: a row of the tables of which courts and halls are built.
struct BoxRow {
    const char* Name;
    /// Where the first one is.
    engine::Vec3 Center;
    engine::Vec3 Size;
    /// Null for what only the loose ball meets.
    CourtMaterials::MaterialPtr Material;
    /// What a loose ball keeps of its speed; without it the ball flies through.
    std::optional<float> Bounce = std::nullopt;
    int Count = 1;
    /// From one to the next.
    engine::Vec3 Step{};

    /// What the ball comes to rest on.
    static constexpr float Ground = 0.0f;

    static void Build(engine::Node& parent, std::initializer_list<BoxRow> rows);
};

} // namespace presentation
