/*
 * Paints a volleyball court in slanted projection as a pure function of time: tiles rise into
 * place, the net goes up, and a ball flies to and fro. Draw first sets the painter, scale and
 * origin that the other methods share, so they work only during a Draw call. Depth comes from
 * painting order alone, far things before near ones. Points pass through At or OnCourt into screen
 * coordinates, while most sizes stay in drawing units until the stroke helpers scale them.
 */
#include "presentation/screens/pages/CourtWarmUp.h"

#include <algorithm>
#include <cmath>

#include "base/Numbers.h"
#include "engine/core/Math.h"

namespace presentation {

using base::Pi;
using engine::Color;
using engine::Smoothstep;
using engine::Vec2;

namespace {

constexpr float DrawingWidth = 360.0f, DrawingHeight = 320.0f;
constexpr Color CourtClay = Color::Hex(0xF7A370), AttackClay = Color::Hex(0xE08C66), Surround = Color::Hex(0x3B96A1);
constexpr Color CourtInk = Color::Hex(0xFAF5DB), Tape = Color::Hex(0xF5F5E3), Post = Color::Hex(0x294566);
constexpr Color MeshShade = Color::Hex(0x14242E), BallOrange = Color::Hex(0xFFA84D), BallBlue = Color::Hex(0x2274A0);

/// The court's lines, and those of the attack.
constexpr float LineAt = 0.9f, AttackLineAt = 0.3f;
constexpr int TilesAcross = 6;
constexpr float TileThickness = 9.0f, TileRise = 46.0f;

// Late enough for a finished picture: the last tile lies still at 1.47 s, the net stands at 2.0 s
// and the ball is opaque at 2.35 s.
constexpr float StillPicture = 3.0f;
constexpr float BallAt = -0.08f, NetEnd = 1.02f;
constexpr float NetFoot = 13.0f, NetTop = 43.0f, PostTop = 52.0f;

Color Darker(const Color& color, float share) { return {color.R * share, color.G * share, color.B * share, color.A}; }
Color Shade(float alpha) { return Color::Black.WithAlpha(alpha); }

} // namespace

CourtWarmUp::Patch CourtWarmUp::Patch::Within(float x, float z) const {
    // Cuts the patch to the area from -x to x and -z to z. A tile from 0.67 to 1 across, cut at
    // 0.9, keeps 0.67 to 0.9; one wholly outside gets crossed edges, which IsEmpty detects.
    return {std::max(Left, -x), std::min(Right, x), std::max(Near, -z), std::min(Far, z)};
}

void CourtWarmUp::Draw(VectorPainter& painter) {
    const engine::Rect room = ContentBox();
    _painter = &painter;
    // The smaller ratio keeps the whole drawing visible: a room of 720 by 320 gives scale 1, with
    // the spare width split evenly by the centred origin.
    _scale = std::min(room.Width / DrawingWidth, room.Height / DrawingHeight);
    _origin = room.Center() - Vec2{DrawingWidth, DrawingHeight} * (0.5f * _scale);
    const float time = ReducedMotion ? StillPicture : Elapsed();
    // Under reduced motion this receives the fixed moment from Elapsed, while court and ball use
    // StillPicture; both are constant, so the picture stands still.
    Surroundings(Elapsed());
    BuildCourt(std::min(time, StillPicture));
    Rally(time, ReducedMotion ? 0.3f : 2.0f * time);
}

// ---- Strokes

Vec2 CourtWarmUp::OnCourt(float x, float z, float height) const {
    // The middle of the court lands at (180, 184). The right edge, x = 1, lies at (308, 210) and
    // the far end, z = 1, at (214, 121). Height is subtracted because y grows downwards.
    return At({180.0f + 128.0f * x + 34.0f * z, 184.0f + 26.0f * x - 63.0f * z - height});
}

// The corners must follow one another around the edge, or the filled shape would cross itself.
void CourtWarmUp::Quad(const std::array<Vec2, 4>& corners, const Color& color) const {
    _painter->FillColor = color;
    _painter->BeginPath();
    for (const Vec2 corner : corners) _painter->LineTo(corner);
    _painter->ClosePath();
    _painter->Fill();
}

// The centre is already in screen coordinates but the radii are in drawing units and scaled here.
// Disc differs: its radius has to be scaled by the caller.
void CourtWarmUp::Ellipse(Vec2 center, Vec2 radii, const Color& color, bool isFilled) const {
    constexpr int Corners = 48;
    _painter->BeginPath();
    for (int i = 0; i <= Corners; ++i) {
        const float angle = static_cast<float>(i) * 2.0f * Pi / Corners;
        _painter->LineTo(center + Vec2{radii.X * std::cos(angle), radii.Y * std::sin(angle)} * _scale);
    }
    _painter->ClosePath();
    if (isFilled) {
        _painter->FillColor = color;
        return _painter->Fill();
    }
    _painter->StrokeColor = color;
    _painter->LineWidth = _scale;
    _painter->Stroke();
}

void CourtWarmUp::Stretch(Vec2 from, Vec2 to, const Color& color, float width) const {
    Line(*_painter, from, to, color, width * _scale);
}

// ---- The court

void CourtWarmUp::Surroundings(float time) const {
    // Six faint ellipses lie on top of each other, from 166 by 118 down to 106 by 73, so their
    // glow adds up towards the middle.
    for (int i = 0; i < 6; ++i) {
        const auto step = static_cast<float>(i);
        Ellipse(At({180, 189}), {166.0f - 12.0f * step, 118.0f - 9.0f * step}, Cyan.WithAlpha(0.014f), true);
    }
    constexpr Vec2 Orbit{168.0f, 126.0f};
    Ellipse(At({180, 176}), Orbit, Cyan.WithAlpha(0.12f), false);
    for (int i = 0; i < 8; ++i) {
        // The eight dots sit 45 degrees apart and take about 52 s for a full round.
        const float angle = 0.12f * time + static_cast<float>(i) * Pi / 4.0f;
        const bool isLarge = i % 2 == 0;
        Disc(*_painter, At({180.0f + Orbit.X * std::cos(angle), 176.0f + Orbit.Y * std::sin(angle)}),
             (isLarge ? 2.0f : 1.1f) * _scale, Cyan.WithAlpha(isLarge ? 0.65f : 0.3f));
    }
    Ellipse(At({180, 263}), {117, 20}, Shade(0.18f), true);
}

void CourtWarmUp::BuildCourt(float time) const {
    // Turns a tile border into a court coordinate: 0 gives -1, 3 gives 0 and 6 gives 1. The
    // divisor is half of TilesAcross and must change with it.
    const auto edge = [](int tile) { return static_cast<float>(tile) / 3.0f - 1.0f; };
    // Near tiles cover far ones.
    for (int row = TilesAcross - 1; row >= 0; --row)
        for (int column = 0; column < TilesAcross; ++column) {
            // The near left tile starts first and the far right one last, at 0.75 + 0.3 = 1.05 s.
            // A tile starts 46 below its place; at three quarters of its time the sine term has
            // lifted it about 3 above, and at the end both terms vanish.
            const float delay = 0.15f * static_cast<float>(row) + 0.06f * static_cast<float>(column);
            const float share = base::Clamp01((time - delay) / 0.42f), left = 1.0f - share;
            if (share <= 0.0f) continue;
            // A little too far up at first.
            const float drop = (left * left * left - 0.12f * std::sin(Pi * share)) * TileRise;
            LayTile({{edge(column), edge(column + 1), edge(row), edge(row + 1)}, drop, Smoothstep(share)});
        }
}

void CourtWarmUp::LayTile(const Tile& tile) const {
    const auto& [left, right, near, far] = tile.Place;
    // Drop and thickness both point downwards, hence the negative height.
    const auto at = [&](float x, float z, float below = 0.0f) { return OnCourt(x, z, -tile.Drop - below); };
    const auto top = [&](const Patch& part, const Color& color) {
        if (!part.IsEmpty())
            Quad({at(part.Left, part.Far), at(part.Right, part.Far), at(part.Right, part.Near),
                  at(part.Left, part.Near)},
                 color.WithAlpha(tile.Opacity));
    };
    // Only the right and near sides are painted, as the projection turns the other two away. Their
    // different darkness sets them apart.
    Quad({at(right, far), at(right, near), at(right, near, TileThickness), at(right, far, TileThickness)},
         Darker(Surround, 0.52f).WithAlpha(tile.Opacity));
    Quad({at(right, near), at(left, near), at(left, near, TileThickness), at(right, near, TileThickness)},
         Darker(Surround, 0.7f).WithAlpha(tile.Opacity));
    // Each layer covers the one before it. A tile from 0.33 to 0.67 in depth has no part within
    // the attack line at 0.3, so its last layer is empty and skipped.
    top(tile.Place, Surround);
    top(tile.Place.Within(LineAt, LineAt), CourtClay);
    top(tile.Place.Within(LineAt, AttackLineAt), AttackClay);
    Stretch(at(left, far), at(right, far), Shade(0.12f * tile.Opacity), 0.6f);
    Stretch(at(right, far), at(right, near), Shade(0.12f * tile.Opacity), 0.6f);
    BrickMark(tile);
}

void CourtWarmUp::BrickMark(const Tile& tile) const {
    constexpr float Width = 1.35f;
    const Patch inside = tile.Place.Within(LineAt, LineAt);
    const Color ink = CourtInk.WithAlpha(tile.Opacity);
    // The test includes the lower border and excludes the upper one, so a line on a shared border
    // is drawn once: the centre line at 0 belongs to the tile starting there, not to the one
    // ending there.
    for (const float x : {-LineAt, LineAt})
        if (tile.Place.Left <= x && x < tile.Place.Right)
            Stretch(OnCourt(x, inside.Near, -tile.Drop), OnCourt(x, inside.Far, -tile.Drop), ink, Width);
    for (const float z : {-LineAt, -AttackLineAt, 0.0f, AttackLineAt, LineAt})
        if (tile.Place.Near <= z && z < tile.Place.Far)
            Stretch(OnCourt(inside.Left, z, -tile.Drop), OnCourt(inside.Right, z, -tile.Drop), ink, Width);
}

void CourtWarmUp::Net(float rise) const {
    constexpr int Cords = 20, Rows = 3;
    // Scaling each height by rise lets the net grow out of the ground, while the same value fades
    // it in.
    const auto at = [&](float x, float height) { return OnCourt(x, 0.0f, height * rise); };
    const auto across = [&](float height, const Color& color, float width) {
        Stretch(at(-NetEnd, height), at(NetEnd, height), color, width);
    };
    Quad({at(-NetEnd, NetFoot), at(NetEnd, NetFoot), at(NetEnd, NetTop), at(-NetEnd, NetTop)},
         MeshShade.WithAlpha(0.5f * rise));
    const Color cord = Tape.WithAlpha(0.36f * rise);
    for (int i = 0; i <= Cords; ++i) {
        const float x = -NetEnd + 2.0f * NetEnd * static_cast<float>(i) / Cords;
        Stretch(at(x, NetFoot), at(x, NetTop), cord, 0.65f);
    }
    // Four cords at 13, 20.5, 28 and 35.5 divide the mesh evenly; the tape at 43 closes the next
    // step.
    for (int i = 0; i <= Rows; ++i) across(NetFoot + 7.5f * static_cast<float>(i), cord, 0.65f);
    across(NetTop, Tape.WithAlpha(rise), 2.6f);
    for (const float x : {-NetEnd, NetEnd}) {
        Stretch(at(x, 0.0f), at(x, PostTop), Post.WithAlpha(rise), 4.0f);
        Disc(*_painter, at(x, PostTop), 2.5f * _scale, Tape.WithAlpha(rise));
    }
}

// ---- The ball

void CourtWarmUp::Rally(float time, float spin) const {
    // Phase 0 falls at 2.1 s, with the ball on the ground at the far side, z = 0.72. The next
    // bounce follows 1.26 s later at z = -0.72. Between them it passes over the net at height 109,
    // well above the tape at 43.
    const float phase = (time - 2.1f) * 2.5f;
    const float z = 0.72f * std::cos(phase), height = 18.0f + 91.0f * std::abs(std::sin(phase));
    const float opacity = Smoothstep(base::Clamp01((time - 2.0f) / 0.35f));
    const float rise = Smoothstep(base::Clamp01((time - 1.4f) / 0.6f));
    const Vec2 ground = OnCourt(BallAt, z, 0.0f);
    if (opacity > 0.0f)
        Ellipse(ground, {13.0f + 0.035f * height, 4.0f + 0.018f * height}, Shade(0.26f * opacity), true);
    const bool isBehindNet = z >= 0.0f;
    // Beyond the net the ball is painted first and the mesh covers it; on the near side it is
    // painted after the net.
    if (opacity > 0.0f && isBehindNet) Ball(spin, z, height, opacity);
    if (rise > 0.0f) Net(rise);
    if (opacity > 0.0f && !isBehindNet) Ball(spin, z, height, opacity);
    // The high power leaves a flash only close to a bounce. The ring is smallest, 17 by 6, at the
    // bounce itself and widens as it fades.
    const float flash = std::pow(std::abs(std::cos(phase)), 18.0f) * opacity;
    if (flash > 0.01f)
        Ellipse(ground, {17.0f + 18.0f * (1.0f - flash), 6.0f + 6.0f * (1.0f - flash)}, Cyan.WithAlpha(0.7f * flash),
                false);
}

void CourtWarmUp::Ball(float spin, float z, float height, float opacity) const {
    const Vec2 center = OnCourt(BallAt, z, height);
    Disc(*_painter, center, 18.0f * _scale, Cyan.WithAlpha(0.07f * opacity));
    Disc(*_painter, center, 13.0f * _scale, Chalk.WithAlpha(opacity));
    for (int panel = 0; panel < 3; ++panel) {
        // The panels are 120 degrees apart and turn with spin. Each is drawn along its own outward
        // and sideways axes, from just inside the rim to the centre and back.
        const float angle = spin + 2.0f * Pi * static_cast<float>(panel) / 3.0f;
        const Vec2 out{std::cos(angle), std::sin(angle)}, side{-out.Y, out.X};
        const auto at = [&](float outwards, float sideways) {
            return center + (out * outwards + side * sideways) * _scale;
        };
        _painter->FillColor = (panel == 1 ? BallOrange : BallBlue).WithAlpha(opacity);
        _painter->BeginPath();
        _painter->MoveTo(at(12.4f, 0.0f));
        _painter->CurveTo(at(2.0f, 11.0f), at(-4.0f, 4.0f), center);
        _painter->CurveTo(at(4.0f, -1.0f), at(10.0f, -6.0f), at(12.4f, 0.0f));
        _painter->ClosePath();
        _painter->Fill();
    }
    // The highlight ignores spin, so the light seems to stay in place while the ball turns.
    Disc(*_painter, center + Vec2{-4.0f, -5.0f} * _scale, 3.0f * _scale, Color::White.WithAlpha(0.55f * opacity));
}

} // namespace presentation
