/*
 * Does the arithmetic behind panels, chips and labels: it paints a small rounded picture, splits a
 * row into chips, shrinks a font to its room and looks for a free place beside an athlete. The
 * functions share no state, and `PlaceBeside` rests on `Overlap`.
 */
#include "presentation/hud/skin/HudSurface.h"

#include <algorithm>
#include <cmath>

#include "base/Numbers.h"

namespace presentation {

using base::Clamp01;
using engine::Color;

int HudSurface::CornerRadius(float designRadius, float uiScale, int low, int high) {
    const float radius = designRadius * uiScale;
    // Checked before the conversion, as an infinite or undefined float has no integer to become.
    return std::isfinite(radius) ? base::Clamp(base::Truncate<int>(base::RoundHalfEven(radius)), low, high) : low;
}

engine::Picture HudSurface::Rounded(int radius, Color top, Color bottom, Color rim) {
    const int size = 2 * radius + 6;
    const float last = static_cast<float>(size - 1);
    const float center = last / 2.0f;
    const float r = static_cast<float>(radius);
    // How far a pixel lies past the straight part of an edge. With radius 10 the picture is 26
    // wide and its center 12.5, so pixel 0 gives 10 and pixel 12 gives 0.
    const auto beyondStraight = [&](int at) {
        return std::max(0.0f, std::abs(static_cast<float>(at) - center) - (center - r));
    };
    engine::Picture picture(size, size);
    for (int row = 0; row < size; ++row) {
        const float height = static_cast<float>(row);
        const Color base = Color::Lerp(bottom, top, Clamp01(height / last));
        const float upper = Clamp01((height - center) / r + 0.35f);
        for (int column = 0; column < size; ++column) {
            const float inside = r - engine::Vec2{beyondStraight(column), beyondStraight(row)}.Length();
            // A band that is strongest 1.5 pixels inside the edge and gone at 0 and 3; `upper`
            // lets it fade towards the bottom rows, which come first.
            const float ring = Clamp01(1.0f - std::abs(inside - 1.5f) / 1.5f);
            const float share = Clamp01(rim.A * upper * ring);
            const Color color = Color::Lerp(base, rim.WithAlpha(std::max(rim.A, base.A)), share);
            // Half a pixel of softness on both sides of the outline: exactly on it, the alpha is
            // halved.
            picture.At(column, row) = color.WithAlpha(Clamp01(inside + 0.5f) * color.A);
        }
    }
    return picture;
}

engine::Rect HudSurface::Chip(engine::Rect content, int index, int count) {
    const float gap = 0.03f * content.Width;
    // Content 100 wide and 4 chips: gaps of 3 and chips of 22.75, the last from 77.25 to 100.
    const float width = (content.Width - gap * static_cast<float>(count - 1)) / static_cast<float>(count);
    return {content.X + (gap + width) * static_cast<float>(index), content.Y + 0.1f * content.Height, width,
            0.8f * content.Height};
}

float HudSurface::FittedFontSize(float size, float textWidth, float room) {
    if (textWidth <= room) return size;
    // Takes the width to grow with the size: 20 for a text of 150 in a room of 100 becomes 13.
    const float fitted = std::floor(room * size / textWidth);
    return std::isfinite(fitted) ? std::max(8.0f, fitted) : 8.0f;
}

bool HudSurface::Overlap(engine::Rect a, engine::Rect b) {
    return a.X < b.XMax() && b.X < a.XMax() && a.Y < b.YMax() && b.Y < a.YMax();
}

std::optional<engine::Rect> HudSurface::PlaceBeside(engine::Rect actor, engine::Vec2 size, float gap,
                                                    engine::Rect bounds, std::span<const engine::Rect> obstacles) {
    if (size.X > bounds.Width || size.Y > bounds.Height) return std::nullopt;
    const float middle = actor.Center().X - 0.5f * size.X, right = actor.XMax() + gap, left = actor.X - gap - size.X;
    const float above = actor.Y - gap - size.Y, higher = above - gap - size.Y;
    const float head = actor.Y + gap, chest = head + size.Y;
    const float waist = actor.Y + 0.4f * actor.Height, knees = actor.Y + 0.6f * actor.Height;
    // In order of preference, as the first free one is taken: over the head, then at the sides,
    // under the feet last.
    const engine::Vec2 corners[]{{middle, above},
                                 {right, head},
                                 {left, head},
                                 {right, chest},
                                 {left, chest},
                                 {right, waist},
                                 {left, waist},
                                 {middle, higher},
                                 {right, knees},
                                 {left, knees},
                                 {right, above},
                                 {left, above},
                                 {middle, higher - size.Y},
                                 {middle, higher - 2.0f * size.Y},
                                 {middle, actor.YMax() + gap}};
    for (const engine::Vec2 corner : corners) {
        const engine::Rect place{std::max(bounds.X, std::min(corner.X, bounds.XMax() - size.X)),
                                 std::max(bounds.Y, std::min(corner.Y, bounds.YMax() - size.Y)), size.X, size.Y};
        const auto covers = [&](engine::Rect other) { return Overlap(place, other); };
        // Tested after the clamping, which may have pushed the place back over the athlete.
        if (!covers(actor) && std::ranges::none_of(obstacles, covers)) return place;
    }
    return std::nullopt;
}

} // namespace presentation
