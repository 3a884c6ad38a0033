/*
 * Brings every value that can move into the same form of four numbers, and works out where such a
 * value stands at a given time. The styler compares and stores the numbers, then for each frame
 * passes the time through `Eased`, the share through `Between`, and the result back into the
 * style. Both tables are indexed by an enum, so their rows must keep its order.
 */
#include "engine/menu/style/Transition.h"

#include <cmath>

namespace engine::menu {

namespace {

struct MovingValue {
    Vec4 (*Get)(const Style&);
    void (*Set)(Style&, Vec4);
};

/// By `Moving`.
constexpr MovingValue MovingValues[]{
    {[](const Style& s) { return Vec4(s.Opacity, 0.0f); }, [](Style& s, Vec4 n) { s.Opacity = n.X; }},
    {[](const Style& s) {
         // Units and percent move side by side: halfway from 10 units to 50 percent lie 5 units
         // plus 25 percent.
         return Vec4(s.Translate.Units.X, s.Translate.Units.Y, s.Translate.Percent.X, s.Translate.Percent.Y);
     },
     [](Style& s, Vec4 n) {
         s.Translate.Units = {n.X, n.Y};
         s.Translate.Percent = {n.Z, n.W};
     }},
    {[](const Style& s) { return Vec4(s.Scale.X, s.Scale.Y); },
     [](Style& s, Vec4 n) {
         s.Scale = {n.X, n.Y};
     }},
    {[](const Style& s) { return Vec4(s.Rotate, 0.0f); }, [](Style& s, Vec4 n) { s.Rotate = n.X; }},
    {[](const Style& s) { return s.BackgroundColor.Numbers(); },
     [](Style& s, Vec4 n) {
         s.BackgroundColor = {n.X, n.Y, n.Z, n.W};
     }},
    {[](const Style& s) { return s.TextColor.Numbers(); },
     [](Style& s, Vec4 n) {
         s.TextColor = {n.X, n.Y, n.Z, n.W};
     }},
};

/// By `Easing`: the two inner points of a cubic curve from (0, 0) to (1, 1), time to the right.
constexpr Vec2 Curves[][2]{{{0.0f, 0.0f}, {1.0f, 1.0f}},   {{0.25f, 0.1f}, {0.25f, 1.0f}},
                           {{0.42f, 0.0f}, {1.0f, 1.0f}},  {{0.0f, 0.0f}, {0.58f, 1.0f}},
                           {{0.42f, 0.0f}, {0.58f, 1.0f}}, {{0.34f, 1.56f}, {0.64f, 1.0f}}};

// The corner (0, 0) adds nothing to the sum, so only three terms remain.
Vec2 PointOn(const Vec2 (&curve)[2], float t) {
    const float s = 1.0f - t;
    return curve[0] * (3.0f * s * s * t) + curve[1] * (3.0f * s * t * t) + Vec2{1.0f, 1.0f} * (t * t * t);
}

} // namespace

Vec4 NumbersOf(const Style& style, Moving what) { return MovingValues[static_cast<int>(what)].Get(style); }
void SetNumbers(Style& style, Moving what, Vec4 numbers) { MovingValues[static_cast<int>(what)].Set(style, numbers); }

Vec4 Between(Moving what, Vec4 from, Vec4 to, float share) {
    const float last = std::lerp(from.W, to.W, share);
    // A colour counts as much as it is opaque, so that nothing fades through the black of "transparent".
    const bool isColor = what == Moving::BackgroundColor || what == Moving::TextColor;
    // From transparent black to opaque white, half the way gives an opacity of 0.5 and a share of
    // 0.5 * 1 / 0.5 = 1: white, half opaque.
    if (isColor && last > 0.0f) share *= to.W / last;
    return {std::lerp(from.X, to.X, share), std::lerp(from.Y, to.Y, share), std::lerp(from.Z, to.Z, share), last};
}

float Eased(Easing curve, float time) {
    if (time <= 0.0f) return 0.0f;
    if (time >= 1.0f) return 1.0f;
    const auto& points = Curves[static_cast<int>(curve)];
    float t = 0.5f;
    // Halves its way to the point whose X is the time, which works because X rises along each of
    // the curves. Twelve steps bring `t` to within about 0.0001. The Y there may exceed 1 on the
    // last curve.
    for (float step = 0.25f; step > 1e-4f; step *= 0.5f) t += PointOn(points, t).X < time ? step : -step;
    return PointOn(points, t).Y;
}

} // namespace engine::menu
