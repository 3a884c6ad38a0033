/*
 * Maps shapes from a box of 100 by 100 into the room and paints them at once. Fill, Box and Line
 * trace points, Disc and Ring trace a circle, and all end in FillPath or StrokePath. The painter
 * is shared and keeps the last colour and line width, so these are set before every paint.
 */
#include "presentation/widgets/ArtPen.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "base/Numbers.h"

using engine::Color;
using engine::Vec2;

namespace presentation {
namespace {

constexpr std::size_t CircleSides = 40;
constexpr float RingWidth = 3.0f;

// Worked out on first use and then reused. The 40 corners lie 9 degrees apart; corner 10 is (0,
// 1), which points down.
const std::array<Vec2, CircleSides>& UnitCircle() {
    static const auto corners = [] {
        std::array<Vec2, CircleSides> made;
        for (std::size_t i = 0; i < CircleSides; ++i) {
            const float angle = 2.0f * base::Pi * static_cast<float>(i) / CircleSides;
            made[i] = {std::cos(angle), std::sin(angle)};
        }
        return made;
    }();
    return corners;
}

} // namespace

// A room of 200 by 100 at the origin gives a scale of 1 and an offset of (50, 0). The offset uses
// the scale, so _scale must stay declared before _offset.
ArtPen::ArtPen(engine::menu::VectorPainter& painter, const engine::Rect& room)
    : _painter(painter),
      _scale(std::min(room.Width, room.Height) / 100.0f),
      _offset(room.Center() - Vec2{50.0f, 50.0f} * _scale) {}

void ArtPen::Fill(const Color& color, Points points) const {
    Trace(points);
    _painter.ClosePath();
    FillPath(color);
}

void ArtPen::Box(const Color& color, float left, float top, float right, float bottom) const {
    Fill(color, {left, top, right, top, right, bottom, left, bottom});
}

void ArtPen::Line(const Color& color, float width, Points points) const {
    Trace(points);
    StrokePath(color, width);
}

void ArtPen::Disc(const Color& color, float x, float y, float radius) const {
    TraceCircle(x, y, radius);
    FillPath(color);
}

void ArtPen::Ring(const Color& color, float x, float y, float radius) const {
    TraceCircle(x, y, radius);
    StrokePath(color, RingWidth);
}

void ArtPen::Trace(std::span<const float> points) const {
    _painter.BeginPath();
    // Testing i + 1 skips a last number without a partner and copes with an empty list.
    for (std::size_t i = 0; i + 1 < points.size(); i += 2)
        _painter.LineTo(_offset + Vec2{points[i], points[i + 1]} * _scale);
}

void ArtPen::TraceCircle(float x, float y, float radius) const {
    _painter.BeginPath();
    for (const Vec2 corner : UnitCircle()) _painter.LineTo(_offset + (Vec2{x, y} + corner * radius) * _scale);
    _painter.ClosePath();
}

void ArtPen::FillPath(const Color& color) const {
    _painter.FillColor = color;
    _painter.Fill();
}

void ArtPen::StrokePath(const Color& color, float width) const {
    _painter.StrokeColor = color;
    _painter.LineWidth = width * _scale;
    _painter.Stroke();
}

} // namespace presentation
