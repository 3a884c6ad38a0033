#pragma once

#include <memory>
#include <span>

#include "engine/core/Color.h"
#include "engine/render/Renderer.h"
#include "engine/render/Texture.h"
#include "engine/scene/Node.h"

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
