/*
 * Paints a box's background, picture and border as triangles with soft edges and round corners.
 * `Paint` turns the style into a `Shape` measured in pixels, and `Trace` lays ribs round it, each
 * running from the border's inner edge to its outer edge. `Fill` and `PaintBorder` set vertices
 * along the ribs, and `JoinRibs` links neighbours into a closed ring. The ribs, vertices and
 * indices are members used again by each step, so `Trace` must come before the painting, and each
 * list is handed to the canvas before the next is built.
 */
#include "engine/menu/paint/BoxPainter.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/render/Texture.h"

namespace engine::menu {

namespace {

// The order has to match `AllBorders`, since its entry i becomes `Borders[i]`.
enum Side : std::uint8_t { Top, Right, Bottom, Left };

struct Corner {
    /// Away from the centre.
    Vec2 Sign;
    Side Upright, Level;
};
// Clockwise from the top left, so that side i runs between corners i and i + 1, as the shrinking
// of the radii assumes.
constexpr Corner Corners[]{
    {{-1, -1}, Left, Top}, {{1, -1}, Right, Top}, {{1, 1}, Right, Bottom}, {{-1, 1}, Left, Bottom}};

/// Edges fade over one pixel, half of it on either side; so this is the sharpest corner.
constexpr float HalfPixel = 0.5f;

/// Directions from level to upright, fine enough for the radius.
const std::vector<Vec2>& QuarterCircle(float radius) {
    constexpr int mostSteps = 24;
    static const auto quarters = [] {
        std::array<std::vector<Vec2>, mostSteps + 1> all;
        for (int steps = 1; steps <= mostSteps; ++steps)
            for (int i = 0; i <= steps; ++i) {
                const double angle = std::numbers::pi / 2.0 * i / steps;
                all[steps].push_back({static_cast<float>(std::cos(angle)), static_cast<float>(std::sin(angle))});
            }
        return all;
    }();
    // A radius of 16 gives 1 + 1.5 * 4 = 7 steps, thus 8 directions. The empty entry 0 is not
    // reached.
    return quarters[radius > HalfPixel ? static_cast<int>(std::min<float>(mostSteps, 1.0f + 1.5f * std::sqrt(radius)))
                                       : 1];
}

Vec2 Times(Vec2 a, Vec2 b) { return {a.X * b.X, a.Y * b.Y}; }
Color32 Cleared(Color32 color) { return {color.R, color.G, color.B, 0}; }

bool IsBorderSolid(const Style& style) {
    for (std::size_t side = 0; side < 4; ++side)
        if (style.*AllBorders[side] > 0.0f && (style.*AllBorderColors[side]).A < 1.0f) return false;
    return true;
}

/// Where the whole picture lies.
Rect FrameOf(const Texture& picture, Fit fit, const Rect& room) {
    if (fit == Fit::Stretch) return room;
    const Vec2 own{static_cast<float>(picture.Width()), static_cast<float>(picture.Height())};
    const float across = room.Width / own.X, down = room.Height / own.Y;
    // A picture of 100 by 50 in a room of 200 by 200 becomes 200 by 100 with `Contain`, else 400
    // by 200, which covers the room.
    const Vec2 size = own * (fit == Fit::Contain ? std::min(across, down) : std::max(across, down));
    const Vec2 corner = room.Center() - size * 0.5f;
    return {corner.X, corner.Y, size.X, size.Y};
}

} // namespace

BoxPainter::Shape::Shape(const Surface& surface, const Style& style) : Outer(surface.Box) {
    for (std::size_t i = 0; i < 4; ++i) {
        const float border = style.*AllBorders[i] * surface.Scale;
        // Whole pixels keep the edges sharp, and a thin border doesn't vanish: 0.4 becomes 1, 2.6
        // becomes 3.
        Borders[i] = border > 0.0f ? std::max(1.0f, std::round(border)) : 0.0f;
        Radii[i] = std::max(0.0f, style.*AllRadii[i] * surface.Scale);
    }
    // Corners that are too large for a side all shrink alike.
    float share = 1.0f;
    for (std::size_t side = 0; side < 4; ++side) {
        const float both = Radii[side] + Radii[(side + 1) % 4], length = side % 2 ? Outer.Height : Outer.Width;
        // Two radii of 80 on a side of 100 give a share of 0.625, so both become 50 and just meet.
        if (both > length) share = std::min(share, length / both);
    }
    for (float& radius : Radii) radius *= share;
}

Rect BoxPainter::Shape::Inner() const {
    return {Outer.X + Borders[Left], Outer.Y + Borders[Top],
            std::max(0.0f, Outer.Width - Borders[Left] - Borders[Right]),
            std::max(0.0f, Outer.Height - Borders[Top] - Borders[Bottom])};
}

void BoxPainter::Paint(const Surface& surface, const Style& style) {
    if (surface.Box.Width <= 0.0f || surface.Box.Height <= 0.0f) return;
    const Shape shape(surface, style);
    const bool hasColor = style.BackgroundColor.A > 0.0f, hasPicture = style.Picture && !style.Picture->IsReleased();
    if (!hasColor && !hasPicture && !shape.HasBorder()) return;
    // `Fill` reads this to decide how far it reaches under the border.
    _hasSolidBorder = IsBorderSolid(style);
    Trace(shape);
    if (hasColor) Fill(surface.Target, surface.Faded(style.BackgroundColor));
    if (hasPicture) PaintPicture(surface, style, shape);
    if (shape.HasBorder()) PaintBorder(surface, style, shape);
}

void BoxPainter::Trace(const Shape& shape) {
    _ribs.clear();
    for (std::size_t i = 0; i < 4; ++i) {
        const Corner& corner = Corners[i];
        const float radius = std::max(shape.Radii[i], HalfPixel);
        const Vec2 tip = shape.Outer.Center() + Times(corner.Sign, shape.Outer.Size() * 0.5f);
        const Vec2 border{shape.Borders[corner.Upright], shape.Borders[corner.Level]};
        // The inner curve is an ellipse when the borders differ: a radius of 10 with borders of 4
        // and 2 leaves 6 by 8. A border wider than the radius leaves a nearly sharp corner.
        const Vec2 innerRadii{std::max(radius - border.X, HalfPixel), std::max(radius - border.Y, HalfPixel)};
        const Vec2 center = tip - corner.Sign * radius, innerCenter = tip - Times(corner.Sign, border + innerRadii);
        for (const Vec2 turn : QuarterCircle(radius)) {
            // Every other corner swaps the parts of the direction, so that the ribs run clockwise
            // throughout and neighbours in the list are neighbours on the outline.
            const Vec2 outwards = Times(corner.Sign, i % 2 ? Vec2{turn.Y, turn.X} : turn);
            _ribs.push_back({center + outwards * radius, innerCenter + Times(outwards, innerRadii), outwards,
                             corner.Upright, corner.Level});
        }
    }
}

void BoxPainter::PaintPicture(const Surface& surface, const Style& style, const Shape& shape) {
    const Rect frame = FrameOf(*style.Picture, style.PictureFit, shape.Inner());
    // Written as a negation so that NaN, as from a picture without size, is turned away too.
    if (!(frame.Width > 0.0f && frame.Height > 0.0f)) return;
    const Color tint = surface.Faded(style.PictureTint);
    // A picture that covers the inside, give or take a pixel, is cut to the round shape; a smaller
    // one is drawn as a plain rectangle.
    const bool fills = frame.Width + 1.0f > shape.Inner().Width && frame.Height + 1.0f > shape.Inner().Height;
    fills ? Fill(surface.Target, tint, style.Picture, frame) : surface.Target.Draw(frame, style.Picture, tint);
}

void BoxPainter::Fill(Canvas& canvas, Color32 color, const std::shared_ptr<Texture>& texture, const Rect& frame) {
    const Vec2 perPixel{1.0f / frame.Width, 1.0f / frame.Height};
    const auto add = [&](Vec2 at, Color32 tint) {
        _vertices.push_back({at, Times({at.X - frame.X, frame.YMax() - at.Y}, perPixel), tint});
    };
    _vertices.clear();
    for (const Rib& rib : _ribs) {
        // Under a solid border the fill ends half a pixel beyond its inner edge, so its colour
        // can't shine through at the outer rim. Under a translucent one it reaches the outer edge.
        const float share = _hasSolidBorder ? HalfPixel / std::max(1.0f, Vec2::Distance(rib.Inner, rib.Outer)) : 1.0f;
        const Vec2 edge = Vec2::Lerp(rib.Inner, rib.Outer, share);
        add(edge - rib.Outwards * HalfPixel, color);
        add(edge + rib.Outwards * HalfPixel, Cleared(color));
    }
    JoinRibs(2);
    // A fan from the first rib fills the middle, using the even vertices, which carry the full
    // colour. It must follow `JoinRibs`, which clears the indices.
    for (std::uint32_t rib = 2; rib < _ribs.size(); ++rib) _indices.insert(_indices.end(), {0, 2 * rib - 2, 2 * rib});
    canvas.Add(texture, _vertices, _indices);
}

void BoxPainter::PaintBorder(const Surface& surface, const Style& style, const Shape& shape) {
    _vertices.clear();
    for (const Rib& rib : _ribs) {
        // Round a corner, each side lends its colour as much as it lends its width.
        const float upright = shape.Borders[rib.Upright] * (rib.Outwards.X * rib.Outwards.X + 1e-4f);
        // The small addend keeps a side's weight above 0 where the direction has no part in it, so
        // that beside a side without width the other's colour is still taken.
        const float level = shape.Borders[rib.Level] * (rib.Outwards.Y * rib.Outwards.Y + 1e-4f);
        const Color ink = Color::Lerp(style.*AllBorderColors[rib.Upright], style.*AllBorderColors[rib.Level],
                                      level > 0.0f ? level / (upright + level) : 0.0f);
        // What is thinner than a pixel is drawn a pixel wide, and fainter.
        const float width = Vec2::Dot(rib.Outer - rib.Inner, rib.Outwards);
        const Color32 color = surface.Faded(ink.WithAlpha(ink.A * std::clamp(width, 0.0f, 1.0f)));
        const Vec2 half = rib.Outwards * HalfPixel;
        // At a width of 0.25 the inner edge moves 0.75 inwards, and the alpha above is a quarter.
        const Vec2 inner = rib.Inner - rib.Outwards * std::max(0.0f, 1.0f - width);
        _vertices.insert(_vertices.end(), {{inner - half, {}, Cleared(color)},
                                           {inner + half, {}, color},
                                           {rib.Outer - half, {}, color},
                                           {rib.Outer + half, {}, Cleared(color)}});
    }
    JoinRibs(4);
    surface.Target.Add(nullptr, _vertices, _indices);
}

void BoxPainter::JoinRibs(std::uint32_t verticesEach) {
    _indices.clear();
    const auto count = static_cast<std::uint32_t>(_vertices.size());
    // Starts with the last rib as the neighbour of the first, which closes the ring. There must be
    // at least one rib, or the subtraction would wrap round.
    for (std::uint32_t before = count - verticesEach, rib = 0; rib < count; before = rib, rib += verticesEach) {
        // Leaves out stretches that can't be seen, such as a side without a border. A fill has its
        // colour in a rib's first vertex, a border in its second, so both are looked at.
        if (_vertices[before + 1].Tint.A + _vertices[rib + 1].Tint.A + _vertices[rib].Tint.A == 0) continue;
        for (std::uint32_t a = before, b = rib; b + 1 < rib + verticesEach; ++a, ++b)
            _indices.insert(_indices.end(), {a, a + 1, b, a + 1, b + 1, b});
    }
}

} // namespace engine::menu
