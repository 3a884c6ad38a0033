#pragma once

#include <memory>
#include <span>

#include "engine/core/Color.h"
#include "engine/render/Renderer.h"
#include "engine/render/Texture.h"
#include "engine/scene/Node.h"

namespace presentation {

/// The hall as polished floors show it: one picture all around, taken from above the court. Once the hall stands and is
/// lit.
///
///     ArenaReflection reflection(hall, sky);
///     while (reflection.Draw(players)) co_yield engine::NextFrame;
class ArenaReflection {
public:
    ArenaReflection(engine::Node& root, const engine::Color& background);

    /// One side; false after the last one, when all materials below the root that reflect have the picture. What is
    /// `hidden` does not show in it, nor do texts and sprites.
    bool Draw(std::span<engine::Renderer* const> hidden);

private:
    void Hand() const;

    engine::Node& _root;
    engine::Ref<engine::Node> _eye;
    std::shared_ptr<engine::RenderTexture> _picture;
    int _side = 0;
};

} // namespace presentation
