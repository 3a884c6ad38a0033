/*
 * Stacks the pictures of hall, shadow and team on a stage, with ShowTeam working out one scale in
 * pixels per metre and Centred placing each picture by it.
 */
#include <algorithm>

#include "tools/gallery/pages/Pages.h"

namespace gallery {
namespace {

Piece Centred(std::string_view picture, const Room& room, float top, float width, float height) {
    const Piece piece = Pictured(Box({}), picture);
    piece->Set(&Style::Position, engine::menu::Position::Absolute).SetPickable(false);
    piece->Set(&Style::Left, (room.Width - width) / 2).Set(&Style::Top, top);
    piece->Set(&Style::Width, width).Set(&Style::Height, height);
    return piece;
}

} // namespace

// Both pictures were taken from 1.5 m above the floor, so that height joins them.
void ShowTeam(Element& stage, const Room& room, const TeamPlace& place) {
    constexpr float hallShape = 1900.0f / 1500.0f;
    const float metre = place.Width / 3.95f, eye = place.Feet - 1.5f * metre;
    // The widest of three needs wins: the room's width and a little more, a minimum size, and a
    // lower half long enough to reach from eye height down to Floor.
    const float hall = std::max({room.Width * 1.02f, 620 * place.HallScale, 2 * (place.Floor - eye) / hallShape});
    const float team = 4.6f * metre, teamTop = place.Feet - (place.HasWon ? 2.78f : 2.16f) * metre;
    // Clearing first lets the same stage be filled again. Later pictures lie over earlier ones.
    stage.Clear();
    stage.Add(Centred("Gallery/hall", room, eye - hall * hallShape / 2, hall, hall * hallShape));
    stage.Add(Centred("Gallery/shadow", room, place.Feet - 0.17f * metre, team * 0.9f, 0.26f * metre));
    stage.Add(place.HasWon ? Centred("Gallery/won", room, teamTop, team, team * 870 / 1380)
                           : Centred("Gallery/ready", room, teamTop, team, team * 684 / 1380));
}

} // namespace gallery
