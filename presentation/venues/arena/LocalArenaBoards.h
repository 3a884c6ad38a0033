#pragma once

#include "engine/scene/Node.h"

namespace presentation {

/// Frames, cabinets and edge lights of the arena's scoreboard and of the long board behind the far end.
class LocalArenaBoards {
public:
    /// Once for a hall; a second call adds nothing.
    static void Build(engine::Node& hall);
};

} // namespace presentation
