#pragma once

#include <cstdint>

#include "gameplay/core/MatchTerms.h"

namespace presentation {

enum class LessonInputSource : std::int32_t { None = 0, Swipe = 1, BufferedSwipe = 2, Chip = 3, Drag = 4, Tap = 5 };

/// Something that the player did and the display passed on to the match.
struct LessonInput {
    gameplay::PromptKind Prompt = gameplay::PromptKind::Serve;
    LessonInputSource Source = LessonInputSource::None;
    /// -1 for none.
    int ScreenLane = -1;
    gameplay::ShotKind Shot = gameplay::ShotKind::Spike;
    gameplay::AttackDirection Direction = gameplay::AttackDirection::Line;
};

} // namespace presentation
