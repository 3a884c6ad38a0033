/*
 * Draws the simple shapes and ghostly hands of the lessons. The shapes are white textures, painted
 * in code or loaded on first use, then coloured through the GUI's tint and turned through its
 * matrix. Both are shared state, so each method that changes them holds a HudPaint::Restore
 * meanwhile. The gestures are built from these shapes and keep no clock: the caller passes the
 * seconds, and the same seconds give the same picture.
 */
#include "presentation/hud/lessons/Sketch.h"

#include <algorithm>
#include <cmath>

#include "base/Numbers.h"
#include "engine/core/Time.h"
#include "engine/gui/Gui.h"
#include "engine/platform/Resources.h"
#include "engine/render/Texture.h"
#include "presentation/hud/skin/HudPaint.h"

namespace presentation {

namespace {

using engine::Color;
using engine::Gui;
using engine::Rect;
using engine::Texture;
using engine::Vec2;

/// A white picture; `alpha` is asked for the middle of each pixel, from the bottom left.
template <typename Alpha>
std::shared_ptr<Texture> Paint(int width, int height, const Alpha& alpha) {
    // Captures by value, because the texture keeps this function as its source after Paint has
    // returned.
    const auto paint = [=] {
        engine::Picture picture(width, height);
        for (int y = 0; y < height; ++y)
            for (int x = 0; x < width; ++x) {
                // Shapes can return a distance to their edge in pixels, and the clamp turns it
                // into a soft rim one pixel wide. A point half a pixel inside the disc gives 0.5,
                // stored as 127.
                const float share = base::Clamp01(alpha(static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f));
                picture.At(x, y) = {255, 255, 255, static_cast<std::uint8_t>(share * 255.0f)};
            }
        return picture;
    };
    auto texture = std::make_shared<Texture>(
        paint(), engine::TextureOptions{.Wrap = engine::TextureWrap::Clamp, .Mipmaps = false});
    texture->Source = paint;
    return texture;
}

std::shared_ptr<Texture> PaintRing(float inner) {
    return Paint(256, 256, [inner](float x, float y) {
        // `r` is 1 at the outer edge. The smaller distance to the two edges decides, so with
        // `inner` at 0.8 the band is 25.6 pixels wide.
        const float r = std::hypot(x - 128.0f, y - 128.0f) / 128.0f;
        return std::min((1.0f - r) * 128.0f, (r - inner) * 128.0f);
    });
}

/// How far a point lies to the left of the line from `a` to `b`.
float LeftOf(Vec2 a, Vec2 b, Vec2 point) {
    // The cross product over the length gives a signed distance in pixels, with Y upwards. `a` and
    // `b` must differ.
    const Vec2 way = b - a, to = point - a;
    return (way.X * to.Y - way.Y * to.X) / way.Length();
}

/// The bar's picture has clear rows at its edges, so that a turned one is smooth.
constexpr float BarRows = 16.0f, SolidBarRows = 14.0f;
// Corners of an arrowhead that points right, in a picture of 64 by 64 pixels.
constexpr Vec2 HeadTip{63.0f, 32.0f}, HeadTop{4.0f, 60.0f}, HeadFoot{4.0f, 4.0f};

// Y grows downwards on the screen, so positive degrees turn clockwise: straight down is 90.
float DegreesOf(Vec2 way) { return engine::Degrees(std::atan2(way.Y, way.X)); }

// Multiplies instead of replacing, so that a fade set by the caller still applies. Without a
// Restore in the same scope the colours would pile up.
void Tint(Color color) { Gui::Tint = Gui::Tint * color; }

/// Of a finger that shows where a gesture begins, but does not make it.
constexpr float FaintAlpha = 0.45f;
/// Until a finger that comes down touches the screen.
constexpr float PressSeconds = 0.12f;

// The hand never gets smaller than 56 pixels before scaling: a unit of 10 gives 56, one of 20
// gives 84.
float HandSide(float unit) { return std::max(56.0f, 4.2f * unit); }

Rect Around(Vec2 center, float radius) { return {center.X - radius, center.Y - radius, 2.0f * radius, 2.0f * radius}; }

} // namespace

struct Sketch::Shapes {
    std::shared_ptr<Texture> Disc =
        Paint(128, 128, [](float x, float y) { return 64.0f - std::hypot(x - 64.0f, y - 64.0f); });
    std::shared_ptr<Texture> Ring = PaintRing(0.8f);
    std::shared_ptr<Texture> ThinRing = PaintRing(0.9f);
    // Opaque at the bottom and clear at the top; one column is enough, as it is stretched
    // sideways.
    std::shared_ptr<Texture> Shade = Paint(1, 64, [](float, float y) { return engine::Smoothstep(1.0f - y / 64.0f); });
    // Rows 1 to 14 are solid, which is where `SolidBarRows` comes from.
    std::shared_ptr<Texture> Bar = Paint(4, 16, [](float, float y) { return y >= 1.0f && y <= 15.0f ? 1.0f : 0.0f; });
    std::shared_ptr<Texture> Head = Paint(64, 64, [](float x, float y) {
        const Vec2 at{x, y};
        // The corners run anticlockwise, so the inside lies to the left of each edge, and the
        // nearest edge sets the alpha.
        return std::min({LeftOf(HeadFoot, HeadTip, at), LeftOf(HeadTip, HeadTop, at), x - 4.0f});
    });
    // Null while their files are missing.
    std::shared_ptr<Texture> Ball = engine::Resources::Load<Texture>("UiArt/ball");
    std::shared_ptr<Texture> Finger = engine::Resources::Load<Texture>("UiArt/finger");
};

const Sketch::Shapes& Sketch::Painted() const {
    if (!_shapes) _shapes = std::make_shared<const Shapes>();
    return *_shapes;
}

void Sketch::Disc(Vec2 center, float radius, Color color) const {
    const HudPaint::Restore restore;
    Tint(color);
    Gui::Picture(Around(center, radius), Painted().Disc);
}

void Sketch::Ring(Vec2 center, float radius, bool thin, float flat, Color color) const {
    const HudPaint::Restore restore;
    Tint(color);
    // `flat` squeezes the height alone: a radius of 10 with 0.5 gives an ellipse 20 wide and 10
    // high.
    Gui::Picture({center.X - radius, center.Y - radius * flat, 2.0f * radius, 2.0f * radius * flat},
                 thin ? Painted().ThinRing : Painted().Ring);
}

void Sketch::Bar(Vec2 from, Vec2 to, float width, Color color) const {
    const float length = (to - from).Length();
    if (length < 1.0f) return;
    const HudPaint::Restore restore;
    Tint(color);
    Gui::TurnAround(DegreesOf(to - from), from);
    // Makes up for the clear rows: a bar 14 wide needs a picture 16 high.
    const float height = width * BarRows / SolidBarRows;
    Gui::Picture({from.X, from.Y - 0.5f * height, length, height}, Painted().Bar);
}

void Sketch::Arrow(Vec2 from, Vec2 to, float width, Color color) const {
    const float length = (to - from).Length();
    if (length < 2.0f) return;
    const Vec2 ahead = (to - from) / length;
    // A short arrow gets a smaller head. At a width of 7, a length of 100 gives 23.8, and a length
    // of 20 gives 12.
    const float head = std::min(3.4f * width, 0.6f * length);
    const auto draw = [&](float grow, Color ink) {
        // The bar ends inside the head, because its square end would stick out at the point.
        Bar(from, to - ahead * (0.8f * head), width + grow, ink);
        Disc(from, 0.5f * (width + grow), ink);
        const float side = head + 1.6f * grow;
        // The head is laid out pointing right and turned around `to`. When it grows, it also
        // reaches 0.4 of `grow` past the point, so that the rim goes all the way round.
        Head({to.X - side + 0.4f * grow, to.Y - 0.5f * side, side, side}, DegreesOf(ahead), to, ink);
    };
    // The dark, wider copy must come first to lie beneath as an outline; its alpha follows that of
    // the colour, so both fade together.
    draw(0.9f * width, Navy.WithAlpha(0.55f * color.A));
    draw(0.0f, color);
}

void Sketch::Head(Rect area, float degrees, Vec2 pivot, Color color) const {
    const HudPaint::Restore restore;
    Tint(color);
    Gui::TurnAround(degrees, pivot);
    Gui::Picture(area, Painted().Head);
}

void Sketch::Ball(Vec2 center, float radius, float alpha) const {
    const auto& picture = Painted().Ball;
    if (!picture) return Disc(center, radius, Color::White.WithAlpha(alpha));
    const HudPaint::Restore restore;
    Tint(Color::White.WithAlpha(alpha));
    Gui::Picture(Around(center, radius), picture);
}

void Sketch::Shade(Rect area, Color color) const {
    const HudPaint::Restore restore;
    Tint(color);
    Gui::Picture(area, Painted().Shade);
}

// ---- Gestures

float Sketch::HandBelow(float unit) { return 1.25f * HandSide(unit); }

// Tilts the hand away from the path behind the fingertip: up and left swings it to the lower left,
// up and right to the lower right. A way of (-3, -4) is 0.8 upwards and gives 33.6 degrees; level
// or downward ways give none.
float Sketch::Lean(Vec2 way) {
    constexpr float Most = 42.0f;
    const float upwards = base::Clamp01(-way.Y / std::max(way.Length(), 1e-5f));
    return (way.X < 0.0f ? Most : -Most) * upwards;
}

void Sketch::Finger(Vec2 tip, float unit, const FingerLook& look) const {
    const float side = HandSide(unit) * look.Scale;
    const auto& picture = Painted().Finger;
    if (!picture) return Disc(tip, 0.25f * side, Color::White.WithAlpha(look.Alpha));
    const HudPaint::Restore restore;
    Tint(Color::White.WithAlpha(look.Alpha));
    Gui::TurnAround(look.Degrees + (look.FromAbove ? 180.0f : 0.0f), tip);
    // The fingertip sits in the middle of the picture's width, 0.06 below its top edge. This
    // offset puts it on `tip`, which is also the pivot, so turning and scaling leave it in place.
    Gui::Picture({tip.X - 0.5f * side, tip.Y - 0.06f * side, side, side}, picture);
}

void Sketch::TargetMark(Vec2 center, float radius, float width, Color color) {
    for (const float x : {-radius, radius})
        for (const float y : {-radius, radius}) {
            // Each corner sends two strokes inwards for half the radius, which leaves the middle
            // of each side open.
            const Vec2 corner = center + Vec2{x, y};
            HudPaint::Line(corner, corner - Vec2{0.5f * x, 0.0f}, width, color);
            HudPaint::Line(corner, corner - Vec2{0.0f, 0.5f * y}, width, color);
        }
}

void Sketch::GhostDrag(Vec2 from, Vec2 to, float unit, double seconds, bool still) const {
    constexpr double LoopSeconds = 1.5;
    HudPaint::Arrow(from, to, std::max(4.0f, 0.28f * unit), Vec2{1.3f, 0.78f} * unit, Color::White.WithAlpha(0.85f));
    const float lean = Lean(to - from);
    if (seconds <= 0.0) return Finger(from, unit, {.Alpha = FaintAlpha, .Scale = 1.25f, .Degrees = lean});
    // Without motion, a faint finger marks the start and a full one the end.
    if (still) {
        Finger(from, unit, {.Alpha = FaintAlpha, .Degrees = lean});
        return Finger(to, unit, {.Degrees = lean});
    }
    // Brisk: whoever does the same a moment later must be done before the ball is struck.
    const auto t = static_cast<float>(std::fmod(seconds, LoopSeconds));
    // The finger lands at 0.12 seconds, arrives at 0.55, waits until 1.35 and is gone at 1.5, when
    // the loop begins again.
    Finger(Vec2::Lerp(from, to, engine::Smoothstep((t - PressSeconds) / 0.43f)), unit,
           {.Alpha = 1.0f - base::Clamp01((t - 1.35f) / 0.15f),
            .Scale = 1.25f - 0.25f * base::Clamp01(t / PressSeconds),
            .Degrees = lean});
}

// Does not loop: the caller wraps `seconds`. Landing and travel take the same times as in
// GhostDrag.
void Sketch::GhostSwipe(Vec2 from, Vec2 to, float unit, float scale, float seconds, Color color, float covered) const {
    const Vec2 way = to - from, direction = way / std::max(way.Length(), 1e-5f);
    const float grown = engine::Smoothstep((seconds - PressSeconds) / 0.43f);
    // The arrow starts 12 scaled units ahead of the finger's start and is 16 long before it grows,
    // so its direction can be read at once.
    Arrow(from + direction * (12.0f * scale), Vec2::Lerp(from + direction * (28.0f * scale), to, grown), 7.0f * scale,
          color);
    const Vec2 tip = Vec2::Lerp(from, to, grown);
    // At or below this height the finger is left out, while the arrow stays.
    if (tip.Y >= covered) return;
    Finger(tip, 0.85f * unit,
           {.Alpha = 1.0f - base::Clamp01((seconds - 1.55f) / 0.35f),
            .Scale = 1.25f - 0.25f * base::Clamp01(seconds / PressSeconds),
            .Degrees = Lean(way)});
}

void Sketch::GhostTap(Vec2 at, float unit, bool fromAbove, double seconds, bool still, float held) const {
    constexpr float RestSeconds = 0.58f;
    if (seconds <= 0.0) return Finger(at, unit, {.Alpha = FaintAlpha, .Scale = 1.35f, .FromAbove = fromAbove});
    const float lifts = PressSeconds + held;
    // The 0.58 seconds include the 0.2 in which the finger rises. With `held` at 0.15 it lands at
    // 0.12, lifts at 0.27, is up at 0.47 and starts again at 0.85.
    const auto t = static_cast<float>(std::fmod(seconds, lifts + RestSeconds));
    // Falls from 1 to 0 during the press and climbs back after the hold. At 1 the scale is 1.35,
    // the same as at rest, so the gesture starts without a jump.
    const float lifted = still ? 0.0f : 1.0f - base::Clamp01(t / PressSeconds) + base::Clamp01((t - lifts) / 0.2f);
    Finger(at, unit, {.Scale = 1.0f + 0.35f * lifted, .FromAbove = fromAbove});
}

} // namespace presentation
