#pragma once

#include "engine/scene/Node.h"

namespace presentation {

/// Modelled pieces that take the place of the arena's boxes. Where a model is missing, its boxes stay.
class MobileArenaModels {
public:
    /// Once the hall has its paint. Without `modeledWalls` the end walls stay as they are.
    static void Dress(engine::Node& hall, bool modeledWalls);
};

} // namespace presentation
