#pragma once

#include <memory>
#include <span>

#include "engine/Color.h"
#include "engine/Node.h"
#include "engine/Renderer.h"
#include "engine/Texture.h"

namespace presentation {

/// The hall as polished floors show it: one picture all around, taken from above the court.
class ArenaReflection {
public:
    /// Gives the picture to all materials below `root` that reflect. What is `hidden` does not show in it, nor do texts
    /// and sprites. Once the hall stands and is lit.
    static std::shared_ptr<engine::Texture> Capture(engine::Node& root, std::span<engine::Renderer* const> hidden,
                                                    const engine::Color& background);
};

} // namespace presentation
