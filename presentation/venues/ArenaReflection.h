#pragma once

#include <span>

#include "engine/Color.h"
#include "engine/Node.h"
#include "engine/Renderer.h"

namespace presentation {

/// The hall as polished floors show it. Not captured yet: floors shine without it.
class ArenaReflection {
public:
    static void Capture(engine::Node& /*root*/, std::span<engine::Renderer* const> /*hidden*/,
                        const engine::Color& /*background*/) {}
};

} // namespace presentation
