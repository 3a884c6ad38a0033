#pragma once

#include <optional>

#include "engine/core/Math.h"

namespace gameplay {
class MatchSimulation;
}

namespace presentation {

/// The scorer's gesture that is seen now, for those who wait for it or look at it.
class GestureStage {
public:
    /// Every frame while the scorer makes it: where his chest is, and until when in match time.
    static void Playing(const gameplay::MatchSimulation& match, engine::Vec3 chest, float until);
    /// Replays wait that long.
    static bool Holding(const gameplay::MatchSimulation& match);
    /// What the camera keeps in the picture, a moment longer.
    static std::optional<engine::Vec3> Framing(const gameplay::MatchSimulation& match);
    /// The match is over, and its memory may be used again.
    static void Clear();
};

} // namespace presentation
