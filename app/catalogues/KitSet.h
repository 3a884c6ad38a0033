#pragma once

#include <cstdint>

namespace app {

/// How a kit, shoe or look reaches a profile.
enum class KitSource : std::int32_t {
    Start = 0,
    ChapterTrophy = 1,
    Milestone = 2,
    /// Owned by every profile without being listed.
    Purchase = 3,
    /// Sold in the store.
    Shop = 4,
};

/// The collection that a kit or shoe belongs to; `Club` is none. The profile stores the names.
enum class KitSet : std::int32_t {
    Club = 0,
    Neon = 1,
    Retro = 2,
    Beach = 3,
    Samurai = 4,
    Cyber = 5,
    Street = 6,
    Velocity = 7,
    Heritage = 8,
    Pixel = 9,
    Studio = 10,
    Graphic = 11,
    Atelier = 12,
    Chromatic = 13,
    InternetClub = 14,
    Revival = 15,
    MascotClub = 16,
    AnimeClub = 17,
    Safari = 18,
    Idol = 19,
    Kawaii = 20,
    Y2K = 21,
    Nocturne = 22,
    Orbit = 23,
    Candy = 24,
    Retro92 = 25,
    Arcade = 26,
    Coastal = 27,
    Halloween = 28,
};

} // namespace app
