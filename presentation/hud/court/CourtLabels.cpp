/*
 * Gives out room for words on the court in order of asking: the first claim stands, and a later
 * one must move or go undrawn.
 */
#include "presentation/hud/court/CourtLabels.h"

#include <algorithm>

#include "presentation/hud/skin/HudPaint.h"
#include "presentation/hud/skin/HudSurface.h"

namespace presentation {

// An area 20 high at Y 100 claims 82 to 138, and 7 more on either side.
bool CourtLabels::Reserve(engine::Rect area, std::string_view text) {
    const float h = area.Height;
    const engine::Rect box{area.X - 0.35f * h, area.Y - 0.9f * h, area.Width + 0.7f * h, 2.8f * h};
    if (std::ranges::any_of(_labels, [&](const Label& other) { return HudSurface::Overlap(box, other.Box); }))
        return false;
    Add(box, text);
    return true;
}

bool CourtLabels::Place(engine::Rect area, std::string_view text, const engine::GuiStyle& style, engine::Color ink) {
    const auto repeats = [&](const Label& other) {
        return other.Text == text && engine::Vec2::Distance(other.Box.Center(), area.Center()) < 6.0f * area.Height;
    };
    if (std::ranges::any_of(_labels, repeats)) return false;
    // Tries the spot itself, then 1.3 heights up, then down.
    for (const float shift : {0.0f, -1.3f, 1.3f}) {
        const engine::Rect place = area.Moved({0.0f, shift * area.Height});
        if (!Reserve(place, text)) continue;
        HudPaint::Shadowed(place, text, style, ink);
        return true;
    }
    return false;
}

} // namespace presentation
