#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "gameplay/core/Identifiers.h"
#include "gameplay/core/MatchTerms.h"

namespace presentation {

/// The gesture that a hint demonstrates. `ServeDrag` aims at the guide's target.
enum class TeachingGuideKind : std::int32_t {
    None = 0,
    SwipeLane = 1,
    TapChip = 2,
    SpikeDrag = 3,
    ServeDrag = 4,
    TapAnywhere = 5,
};

/// What a hint says and shows. In the player's language.
struct TeachingGuide {
    TeachingGuideKind Kind = TeachingGuideKind::None;
    std::string Caption;
    std::string Sub;
    bool Frozen = false;
    /// The column that it points at; -1 for none.
    int ScreenLane = -1;
    std::optional<gameplay::AthleteId> Athlete = {};
    gameplay::AttackDirection Direction = gameplay::AttackDirection::Line;
    /// On the other court.
    float TargetU = 0.0f;
    float TargetV = 0.0f;
    bool AthleteIsOpponent = false;
};

} // namespace presentation
