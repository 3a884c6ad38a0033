/*
 * Paints an element's content box as a mesh of coloured points. `Draw` asks `ColorAt` for a colour
 * at 25 by 49 evenly spaced points, and the triangles between them blend those colours, so a fade
 * can be no sharper than one grid step. `ColorAt` picks a formula by kind, and the small functions
 * before it give opacities by share of the height. A `Page` also gets a net of thin lines on top
 * of its mesh.
 */
#include "presentation/widgets/NavigationPaint.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <vector>

#include "engine/menu/paint/VectorPainter.h"
#include "presentation/widgets/Gradients.h"

using base::Clamp01;
using engine::Color;
using engine::Rect;
using engine::Vec2;
using engine::menu::VectorPainter;

namespace presentation {
namespace {

constexpr std::uint32_t Columns = 25;
constexpr std::uint32_t Rows = 49;
/// Of its two triangles.
constexpr std::uint32_t CellCorners = 6;
constexpr float NetCell = 26.0f;

// Each cell becomes two triangles that share a diagonal, with indices counted row by row. The cell
// at row 1, column 2 starts at 1 * 25 + 2 = 27 and yields 27, 28, 52 and 28, 53, 52. `Draw` must
// number its vertices in the same way.
constexpr auto GridTriangles = [] {
    std::array<std::uint32_t, (Columns - 1) * (Rows - 1) * CellCorners> indices{};
    auto next = indices.begin();
    for (std::uint32_t row = 0; row + 1 < Rows; ++row)
        for (std::uint32_t column = 0; column + 1 < Columns; ++column)
            for (const std::uint32_t corner : {0u, 1u, Columns, 1u, Columns + 1, Columns})
                *next++ = row * Columns + column + corner;
    return indices;
}();

constexpr Color Bytes(float red, float green, float blue, float alpha = 1.0f) {
    return {red / 255.0f, green / 255.0f, blue / 255.0f, alpha};
}

constexpr Color Navy = Bytes(12, 37, 82);
constexpr Color Lit = Bytes(28, 70, 144);

Color Glow(float across, float down) {
    const float strength = Clamp01(1.0f - std::hypot(1.5f * (across - 0.5f), 1.3f * (down - 0.24f)));
    return Color::Lerp(Navy, Lit, down <= 0.64f ? strength : 0.0f).WithAlpha(0.94f);
}

// Half covered at the top, clear from 0.2 to 0.64, then rising to full cover at 0.77.
float StageCover(float down) {
    return down < 0.64f ? 0.5f * (1.0f - engine::Smoothstep(down / 0.2f)) : Clamp01((down - 0.64f) / 0.13f);
}

// Full cover down to 0.073, clear from 0.1 to 0.26, and full again from 0.34 on.
float ClubStageCover(float down) {
    return down < 0.1f ? Clamp01(1.0f - (down - 0.073f) / 0.027f) : Clamp01((down - 0.26f) / 0.08f);
}

// The two branches meet at 0.6, so no edge shows at 0.13: cover falls from 1 to 0.6 there, then to
// 0 at 0.47.
float ClubOpenCover(float down) {
    return down < 0.13f ? 1.0f - 0.4f * down / 0.13f : 0.6f * (1.0f - Clamp01((down - 0.13f) / 0.34f));
}

/// Of a card with round corners that is smaller by the shadow's width all round.
float CardShadow(float across, float down, Vec2 size) {
    constexpr float width = 32.0f, drop = 12.0f, radius = 19.0f;
    // `x` and `y` are measured from the centre of a corner's arc, after moving the card down by
    // `drop`. The next step turns them into a distance from the card's outline, negative inside.
    const float x = std::abs((across - 0.5f) * size.X) - (size.X / 2.0f - width) + radius;
    const float y = std::abs((down - 0.5f) * size.Y - drop) - (size.Y / 2.0f - width) + radius;
    const float distance = std::min(std::max(x, y), 0.0f) + std::hypot(std::max(x, 0.0f), std::max(y, 0.0f)) - radius;
    // On the outline this gives half of 0.2. It is full 16 units inside and gone 16 units outside;
    // with the drop of 12 that makes 28, which still fits in the margin of 32 below the card.
    return 0.2f * engine::Smoothstep(0.5f - distance / width);
}

void DrawNet(VectorPainter& painter, const Rect& area) {
    // The inner loop runs two cells past both sides, so an area without width would still get
    // strands. One without height ends the outer loop at once.
    if (area.Width <= 0.0f) return;
    const float depth = 0.58f * area.Height;
    // Each on its own: cutting crossed strands apart takes four times the triangles, for knots that nobody sees.
    const auto strand = [&](Vec2 from, Vec2 way) {
        painter.BeginPath();
        painter.MoveTo(area.Position() + from);
        painter.LineTo(area.Position() + from + way);
        painter.Stroke();
    };
    painter.LineWidth = 1.0f;
    for (float top = 0.0f; top < depth; top += NetCell) {
        // The last row is cut at `depth`. With a height of 200 the depth is 116, and the row that
        // starts at 104 drops by 12 instead of 26. Strands go as far sideways as down, so they
        // keep their slant.
        const float drop = std::min(top + NetCell, depth) - top;
        painter.StrokeColor =
            Color::White.WithAlpha((1.0f - engine::Smoothstep((top + NetCell / 2.0f) / depth)) * 0.055f);
        for (float x = -2.0f * NetCell; x < area.Width + 2.0f * NetCell; x += NetCell) {
            strand({x, top}, {drop, drop});
            strand({x + NetCell, top}, {-drop, drop});
        }
    }
}

} // namespace

NavigationPaint::NavigationPaint(Kind kind) : _kind(kind) {
    SetPickable(false).Cover().SetPainter([this](VectorPainter& painter) { Draw(painter); });
}

// `size` matters just to the kinds that measure in units: `ReelEdges`, `CareerShadow` and
// `ResultStage`. The others depend on the shares alone.
Color NavigationPaint::ColorAt(float across, float down, Vec2 size) const {
    switch (_kind) {
        case Kind::Page:
            return Color::Lerp(PageTop, PageBottom, engine::Smoothstep((down - 0.2f) / 0.8f));
        case Kind::Stage:
            return Navy.WithAlpha(StageCover(down));
        case Kind::ModalStage:
            return Glow(across, down);
        case Kind::Sheet:
            return Color::Lerp(Lit.WithAlpha(0.9f), Navy.WithAlpha(0.96f), Clamp01(0.85f * down + 0.15f * across));
        case Kind::BrightSheet:
            return Color::Lerp(Bytes(30, 78, 172, 0.98f), Bytes(14, 42, 112, 0.99f),
                               Clamp01(0.9f * down + 0.1f * across));
        case Kind::Roulette:
            return Color::Lerp(Bytes(45, 99, 184, 0.5f), Lit.WithAlpha(0.6f),
                               Clamp01(1.5f * std::hypot(across - 0.5f, down - 0.3f)));
        case Kind::ClubStage:
            return Navy.WithAlpha(ClubStageCover(down));
        case Kind::ClubBanner:
            return Bytes(6, 22, 58, 0.8f * Clamp01(1.0f - down / 0.3f));
        case Kind::ClubOpen:
            return Bytes(8, 25, 61, ClubOpenCover(down));
        case Kind::ClubFoot:
            return Navy.WithAlpha(Clamp01((down - 0.8f) / 0.2f));
        case Kind::Status:
            return Navy.WithAlpha(0.35f);
        case Kind::ModalStatus:
            // Runs from -0.055 at the top to 0 at the bottom, so its lower edge has the colours of
            // the top edge of a `ModalStage` and the two join without a seam.
            return Glow(across, 0.055f * down - 0.055f);
        case Kind::ReelEdges:
            // Fades over 70 units from the nearer side: at a width of 400, 0.1 across is 40 units
            // in and gives about 0.43.
            return Lit.WithAlpha(Clamp01(1.0f - std::min(across, 1.0f - across) * size.X / 70.0f));
        case Kind::CareerCard:
            return Color::Lerp(Bytes(32, 74, 150), Lit, Clamp01(0.35f * down + 0.65f * across));
        case Kind::CareerAccent:
            return Bytes(255, 210, 63, 1.0f - across);
        case Kind::CareerShadow:
            return Color::Black.WithAlpha(CardShadow(across, down, size));
        case Kind::ResultStage:
            // Halfway between the bounds, at 290 units by default, this is 40 / 80 = 0.5. The
            // minimum of 1 avoids a division by zero when both bounds are equal.
            return Navy.WithAlpha(Clamp01((down * size.Y - FadeFrom) / std::max(FadeTo - FadeFrom, 1.0f)));
    }
    return Color::Clear;
}

void NavigationPaint::Draw(VectorPainter& painter) const {
    const Rect area = ContentBox();
    std::array<engine::Canvas::Vertex, Columns * Rows> grid;
    for (std::uint32_t i = 0; i < grid.size(); ++i) {
        // Dividing by one less than the count puts the last column and row exactly on the far
        // edges.
        const float across = static_cast<float>(i % Columns) / (Columns - 1);
        const float down = static_cast<float>(i / Columns) / (Rows - 1);
        grid[i].At = {area.X + across * area.Width, area.Y + down * area.Height};
        grid[i].Tint = ColorAt(across, down, area.Size());
    }
    // Without a graphics card, clear areas take as long as others.
    const auto shows = [&grid](std::uint32_t corner) { return grid[corner].Tint.A > 0; };
    // A cell is left out when all its corners are clear; one visible corner keeps both triangles,
    // so fades reach their end. The indices still point into the full grid.
    std::vector<std::uint32_t> seen;
    for (auto cell = GridTriangles.begin(); cell != GridTriangles.end(); cell += CellCorners)
        if (std::any_of(cell, cell + CellCorners, shows)) seen.insert(seen.end(), cell, cell + CellCorners);
    painter.AddMesh(grid, seen);
    if (_kind == Kind::Page) DrawNet(painter, area);
}

} // namespace presentation
