/*
 * Strokes a simple line as one strip. Ribs are set across the band at its ends and corners,
 * checked, rounded off if the cap asks for it, and turned into vertices and indices. The target is
 * touched only in that last step, so a refusal on the way leaves it as it was and the caller can
 * stroke the line by other means. The buffers are kept between calls and reset at the start of
 * one.
 */
#include "engine/menu/paint/VectorBand.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "base/Numbers.h"
#include "engine/menu/paint/VectorFiller.h"

namespace engine::menu {

namespace {

/// A join whose tip would lie further out, in half widths, is cut off.
constexpr float MiterLimit = 10.0f;

Vec2 AheadOf(Vec2 left) { return {-left.Y, left.X}; }

} // namespace

bool VectorPen::IsPointed(float cos) const {
    // The tip lies sqrt(2 / (1 + cos)) half widths out, 1.41 at a right angle. Joins other than a
    // miter pass only if the tip sticks out by no more than the curve tolerance.
    const float limit = Join == LineJoin::Miter ? MiterLimit : 1.0f + CurveTolerance * Pixel / (HalfWidth + Pixel);
    return (1.0f + cos) * limit * limit >= 2.0f;
}

float VectorPen::Overhang(float piece) const {
    // A butt end is drawn back so that half of its rim lies within the line. The bound of 0.45
    // keeps the two ends of a short piece from passing each other.
    return Cap == LineCap::Butt ? -std::min(0.5f * Pixel, 0.45f * piece) : HalfWidth;
}

bool VectorBand::Stroke(std::span<const Vec2> line, bool isClosed, const VectorPen& pen, Color32 color,
                        VectorMesh& target) {
    _pen = pen;
    _turn = 0.0f;
    _ribs.clear();
    // Needs two points or more, and no two neighbours in one place, since the length divides
    // below.
    _pieces.resize(isClosed ? line.size() : line.size() - 1);
    for (std::size_t i = 0; i < _pieces.size(); ++i) {
        const Vec2 way = line[i + 1 == line.size() ? 0 : i + 1] - line[i];
        const float length = way.Length();
        _pieces[i] = {Vec2{way.Y, -way.X} / length, length};
    }

    if (!isClosed)
        AddEnd(line.front(), _pieces.front(), -1.0f);
    else if (!AddJoin(line.front(), _pieces.back(), _pieces.front()))
        return false;
    for (std::size_t i = 1; i < _pieces.size(); ++i)
        if (!AddJoin(line[i], _pieces[i - 1], _pieces[i])) return false;
    if (!isClosed) AddEnd(line.back(), _pieces.back(), 1.0f);
    if (!IsConvexInside()) return false;

    if (!isClosed && pen.Cap == LineCap::Round) {
        RoundOff(line.back(), _pieces.back(), 1.0f);
        // RoundOff works on the last rib, so the order is reversed to bring the start there.
        std::ranges::reverse(_ribs);
        RoundOff(line.front(), _pieces.front(), -1.0f);
    }
    Emit(isClosed, color, target);
    return true;
}

bool VectorBand::AddJoin(Vec2 corner, const Piece& before, const Piece& after) {
    const float sin = Cross(before.Left, after.Left), cos = Vec2::Dot(before.Left, after.Left);
    if (!_pen.IsPointed(cos) || !_pen.HasRoomInside(std::abs(sin), cos, std::min(before.Length, after.Length)))
        return false;
    _turn += sin;
    const Vec2 sum = before.Left + after.Left;
    // At a half width of 1, the lefts (0, -1) and (1, 0) give the side (1, -1), which is 1 away
    // from both pieces.
    const Vec2 side = sum * (_pen.HalfWidth / (1.0f + cos)), step = Miter(before.Left, after.Left) * _pen.Pixel;
    _ribs.push_back({corner + side, corner - side, step, step * -1.0f});
    return true;
}

// `way` is 1 at the line's end and -1 at its start.
void VectorBand::AddEnd(Vec2 end, const Piece& piece, float way) {
    const Vec2 ahead = AheadOf(piece.Left) * way, side = piece.Left * _pen.HalfWidth;
    const Vec2 tip = end + ahead * _pen.Overhang(piece.Length);
    _ribs.push_back({tip + side, tip - side, (ahead + piece.Left) * _pen.Pixel, (ahead - piece.Left) * _pen.Pixel});
}

// Then each part of the band stands outside on a side of its own, and none can reach another.
bool VectorBand::IsConvexInside() const {
    if (_ribs.size() == 2) return true;
    const Vec2 Rib::*inside = _turn > 0.0f ? &Rib::Right : &Rib::Left;
    Vec2 corner = _ribs.back().*inside, before = corner - _ribs[_ribs.size() - 2].*inside;
    int rounds = 0;
    for (const Rib& rib : _ribs) {
        const Vec2 side = rib.*inside - corner;
        // The inner edge, closed by a line from its last point to its first, must keep bending the
        // way the band turns.
        if (!(Cross(before, side) * _turn > 0.0f)) return false;
        // Counts full rounds by the change from rising to falling; a spiral of two rounds gives 2
        // and is refused.
        rounds += before.Y < 0.0f && side.Y >= 0.0f;
        corner = rib.*inside;
        before = side;
    }
    return rounds == 1;
}

// The last rib, which is the square around the cap, gives way to ever shorter ones.
void VectorBand::RoundOff(Vec2 end, const Piece& piece, float way) {
    _ribs.pop_back();
    const Vec2 ahead = AheadOf(piece.Left) * way;
    // The first new rib has the full width at the line's end, and the last shrinks to a point at
    // the tip.
    const int pieces = PiecesOfArc(_pen.HalfWidth / _pen.Pixel, base::Pi / 2.0f);
    const float step = base::Pi / 2.0f / static_cast<float>(pieces), cos = std::cos(step), sin = std::sin(step);
    Vec2 ray{1.0f, 0.0f};
    for (int i = 0; i <= pieces; ++i) {
        const Vec2 left = ahead * ray.Y + piece.Left * ray.X, right = ahead * ray.Y - piece.Left * ray.X;
        _ribs.push_back(
            {end + left * _pen.HalfWidth, end + right * _pen.HalfWidth, left * _pen.Pixel, right * _pen.Pixel});
        ray = {ray.X * cos - ray.Y * sin, ray.X * sin + ray.Y * cos};
    }
}

// Four vertices to a rib, from the left: clear, full, full, clear.
void VectorBand::Emit(bool isClosed, Color32 color, VectorMesh& target) const {
    const Color32 clear{color.R, color.G, color.B, 0};
    const auto first = static_cast<std::uint32_t>(target.Vertices.size());
    const auto last = static_cast<std::uint32_t>(first + 4 * (_ribs.size() - 1));
    target.Vertices.resize(last + 4);
    Canvas::Vertex* vertex = &target.Vertices[first];
    for (const Rib& rib : _ribs) {
        *vertex++ = {rib.Left + rib.LeftStep, {}, clear};
        *vertex++ = {rib.Left, {}, color};
        *vertex++ = {rib.Right, {}, color};
        *vertex++ = {rib.Right + rib.RightStep, {}, clear};
    }

    // Must match the quads written below, as they go through a bare pointer: one straight piece
    // has 2 ribs, so 3 + 2 quads and 30 indices.
    const std::size_t quads = 3 * (_ribs.size() - 1) + (isClosed ? 3 : 2), used = target.Indices.size();
    target.Indices.resize(used + 6 * quads);
    std::uint32_t* index = &target.Indices[used];
    const auto quad = [&](std::uint32_t a, std::uint32_t b, std::uint32_t c, std::uint32_t d) {
        index = std::ranges::copy(std::array{a, b, c, a, c, d}, index).out;
    };
    const auto connect = [&](std::uint32_t from, std::uint32_t to) {
        for (std::uint32_t lane = 0; lane < 3; ++lane) quad(from + lane, from + lane + 1, to + lane + 1, to + lane);
    };
    for (std::uint32_t rib = first; rib < last; rib += 4) connect(rib, rib + 4);
    if (isClosed) return connect(last, first);
    for (const std::uint32_t end : {first, last}) quad(end, end + 1, end + 2, end + 3);
}

} // namespace engine::menu
