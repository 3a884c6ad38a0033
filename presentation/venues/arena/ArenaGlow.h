#pragma once

#include "engine/scene/Node.h"

namespace presentation {

/// The air and the dark walls around the arena's lamps, which take up some of their light.
class ArenaGlow {
public:
    static void Add(engine::Node& hall);
};

} // namespace presentation
