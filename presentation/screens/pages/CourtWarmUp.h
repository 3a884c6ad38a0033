#pragma once

#include <array>

#include "presentation/screens/pages/AnimatedDrawing.h"

namespace presentation {

/// A court that lays itself out tile by tile, raises its net, and then keeps a ball in the air.
///
/// On the court x runs from -1 at the left line to 1, z from -1 at the near end to 1; heights and sizes are in units of
/// the drawing, which is 360 wide and 320 high.
class CourtWarmUp final : public AnimatedDrawing {
public:
    static constexpr engine::Color Cyan = engine::Color::Hex(0x60E1F5), Chalk = engine::Color::Hex(0xE3F8FF);

    using AnimatedDrawing::AnimatedDrawing;

protected:
    void Draw(VectorPainter& painter) override;

private:
    /// A part of the court, between two lengths and two depths.
    struct Patch {
        float Left, Right, Near, Far;

        Patch Within(float x, float z) const;
        bool IsEmpty() const { return Left >= Right || Near >= Far; }
    };
    struct Tile {
        Patch Place;
        /// How far it still lies below its place.
        float Drop;
        float Opacity;
    };

    engine::Vec2 At(engine::Vec2 point) const { return _origin + point * _scale; }
    engine::Vec2 OnCourt(float x, float z, float height) const;
    void Quad(const std::array<engine::Vec2, 4>& corners, const engine::Color& color) const;
    void Ellipse(engine::Vec2 center, engine::Vec2 radii, const engine::Color& color, bool isFilled) const;
    void Stretch(engine::Vec2 from, engine::Vec2 to, const engine::Color& color, float width) const;

    void Surroundings(float time) const;
    void BuildCourt(float time) const;
    void LayTile(const Tile& tile) const;
    void BrickMark(const Tile& tile) const;
    void Net(float rise) const;
    void Rally(float time, float spin) const;
    void Ball(float spin, float z, float height, float opacity) const;

    // Set while it is being painted.
    VectorPainter* _painter = nullptr;
    float _scale = 1.0f;
    engine::Vec2 _origin;
};

} // namespace presentation
