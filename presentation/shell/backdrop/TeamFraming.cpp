/*
 * Searches for a camera place from which the team fits between two heights of the picture. Seen
 * turns a stage point into shares of the picture; Search moves the camera back step by step and,
 * at each distance, halves the range of aim heights to set the team in the band. Fit calls Search
 * with weaker demands in turn and takes the first answer.
 */
#include "presentation/shell/backdrop/TeamFraming.h"

#include <cmath>

#include "base/Numbers.h"
#include "presentation/shell/backdrop/MenuStage.h"
#include "presentation/venues/MobileVenue.h"

namespace presentation {

using engine::Vec2;
using engine::Vec3;

namespace {

/// The arena is seen from higher up.
constexpr float EyeHeight = 1.5f, ArenaEyeHeight = 2.4f;
constexpr float Farthest = 24.0f, Step = 0.25f;
// Halving 14 m 18 times leaves about 0.05 mm.
constexpr int Halvings = 18;
constexpr float LowestAim = -8.0f, HighestAim = 6.0f;

// Of the team as a whole: above the heads behind, before the feet in front, and beside the outer shoulder.
constexpr Vec3 Heads{0.0f, 2.2f, -2.45f};
constexpr float FeetZ = -3.85f;
constexpr Vec3 Side{1.75f, 1.0f, -3.6f};
constexpr float RoomAbove = 0.01f, RoomBelow = 0.005f, Widest = 0.98f;

constexpr float GroundedGap = 0.012f;
constexpr float Knees = 0.55f;

} // namespace

Vec2 TeamFraming::Seen(const View& view, float aspect, Vec3 point) {
    const engine::Quaternion turn = engine::Quaternion::Look(view.Aim - view.Position);
    const Vec3 at = turn.Inverse() * (point - view.Position);
    // The lens is the full angle, so dividing by 360 gives half of it in radians. At 46 degrees
    // and 10 m, half the picture is 4.24 m high, and a point 2.12 m above the axis is seen at
    // 0.75. The point must lie in front of the camera.
    const float half = at.Z * std::tan(view.Lens * base::Pi / 360.0f);
    return {0.5f + 0.5f * at.X / (half * aspect), 0.5f + 0.5f * at.Y / half};
}

std::optional<TeamFraming::View> TeamFraming::Search(Band band, float aspect) {
    const float eye = MobileVenue::Local() ? EyeHeight : ArenaEyeHeight;
    // The nearest place is tried first, so the first fit shows the team at its largest.
    for (float away = band.Nearest; away <= Farthest; away += Step) {
        float low = LowestAim, high = HighestAim;
        View view{{0.0f, eye, -away}, {}, band.Lens};
        float heads = 0.0f, feet = 0.0f;
        for (int i = 0; i < Halvings; ++i) {
            const float middle = (low + high) / 2.0f;
            view.Aim = MenuStage::GroupCentre.WithY(middle);
            heads = Seen(view, aspect, Heads).Y;
            feet = Seen(view, aspect, {0.0f, band.Floor, FeetZ}).Y;
            // Aiming higher moves the team down in the picture, so a positive error raises the
            // lower limit. Grounded with a bottom of 0.2, the feet are brought to 0.212.
            const float error = band.Ground ? feet - (band.Bottom + *band.Ground)
                                            : (heads + feet) / 2.0f - (band.Top + band.Bottom) / 2.0f;
            (error > 0.0f ? low : high) = middle;
        }
        const bool fits = heads <= band.Top - RoomAbove && feet >= band.Bottom + RoomBelow;
        // Camera and aim both have X 0, so one point at the side stands for both sides.
        if (fits && Seen(view, aspect, Side).X <= Widest) return view;
    }
    return std::nullopt;
}

std::optional<TeamFraming::View> TeamFraming::Fit(float top, float bottom, bool grounded, float aspect) {
    Band band{.Top = top, .Bottom = bottom};
    if (grounded) {
        band.Ground = GroundedGap;
        if (const auto view = Search(band, aspect)) return view;
        band.Ground.reset();
    }
    if (const auto view = Search(band, aspect)) return view;
    // The last try lets the picture cut the legs below 0.55 m.
    band.Floor = Knees;
    return Search(band, aspect);
}

} // namespace presentation
