#pragma once

#include <map>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Color.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Node.h"
#include "engine/text/TextMesh.h"

namespace presentation {

/// What the things of a warm-up are made of. Metres.
class WarmUpKit {
public:
    using MaterialPtr = std::shared_ptr<engine::Material>;

    static constexpr engine::Color GoldInk{1.0f, 0.84f, 0.3f};
    static constexpr engine::Color NavyPaint{0.07f, 0.15f, 0.34f};
    static constexpr float BallDiameter = 0.336f;

    WarmUpKit();

    // Solid.
    MaterialPtr Tube, Rim, RimLit, Cloth, Wood, Towel, Paper, Bottle, Board;
    // See-through: floors, edges and panes, plain and lit.
    MaterialPtr Floor, FloorLit, Edge, EdgeLit, Pane, PaneLit;
    MaterialPtr Netting, Logo;

    /// A see-through picture; the same one for the same name and tint.
    MaterialPtr Pictured(const std::string& path, engine::Color tint = engine::Color::White);

    /// All of them are drawn together.
    engine::Node& Ball(engine::Node& parent, engine::Vec3 at, int turn = 0);
    /// With balls at those places. The rim, which can be lit, is its own renderer.
    engine::MeshRenderer& Cart(engine::Node& cart, float half, std::span<const engine::Vec3> balls);

private:
    std::map<std::string, MaterialPtr> _pictured;
    /// How the first ball is painted, piece by piece.
    std::vector<std::vector<MaterialPtr>> _ballPaint;
};

} // namespace presentation
