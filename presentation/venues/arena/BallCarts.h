#pragma once

#include "engine/scene/Node.h"

namespace presentation {

/// Two carts full of balls behind the far end of the arena's court.
class BallCarts {
public:
    /// `side` and `end`: how far the free zone reaches from the middle of the court.
    static void Build(engine::Node& root, float side, float end);
};

} // namespace presentation
