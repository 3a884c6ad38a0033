#pragma once

#include <initializer_list>
#include <span>

#include "engine/menu/paint/VectorPainter.h"

namespace presentation {

/// Draws in a box of 100 by 100, y down, which lies as large as it fits in the middle of a room. Points come as
/// x, y, x, y and so on.
class ArtPen {
public:
    using Points = std::initializer_list<float>;

    static constexpr engine::Color Dark{0.03f, 0.1f, 0.17f};
    static constexpr engine::Color Light{0.91f, 0.96f, 0.98f};

    ArtPen(engine::menu::VectorPainter& painter, const engine::Rect& room);

    void Fill(const engine::Color& color, Points points) const;
    void Box(const engine::Color& color, float left, float top, float right, float bottom) const;
    void Line(const engine::Color& color, float width, Points points) const;
    void Disc(const engine::Color& color, float x, float y, float radius) const;
    void Ring(const engine::Color& color, float x, float y, float radius) const;

private:
    void Trace(std::span<const float> points) const;
    void TraceCircle(float x, float y, float radius) const;
    void FillPath(const engine::Color& color) const;
    void StrokePath(const engine::Color& color, float width) const;

    engine::menu::VectorPainter& _painter;
    float _scale;
    engine::Vec2 _offset;
};

} // namespace presentation
