#pragma once

#include <cstdint>

#include "engine/Node.h"

namespace gameplay {
class MatchSimulation;
}

namespace presentation {

/// The light and mood of the club's gym, which does not stand yet: nothing happens.
class LocalLook {
public:
    enum class Mood : std::int32_t { Afternoon, Evening, Overcast, Golden };
    /// How much darker the people behind the first row are.
    static constexpr float StandShade = 0.3f;

    static Mood For(const gameplay::MatchSimulation&) { return Mood::Evening; }
    static void Set(Mood) {}
    static void Clear() {}
    static void Light(engine::Node*) {}
    /// `showing`: a replay, or a team that celebrates.
    static void Update(const gameplay::MatchSimulation&, bool /*showing*/, float /*seconds*/) {}
    static bool Golden() { return false; }
};

} // namespace presentation
