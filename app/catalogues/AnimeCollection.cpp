/*
 * Builds the anime club's kits, their matching shoes and the slogans printed for their designs.
 * The three are tied together by design number: kit, shoe and slogan of one look share a number
 * from 401 to 406. Both lists are made on the first call and then kept, so callers hold references
 * to the same vectors for the rest of the program.
 */
#include "app/catalogues/CollectionRows.h"
#include "app/catalogues/ThemedCollections.h"

namespace app {

const std::vector<KitDefinition>& AnimeCollection::Kits() {
    // The five colours are read by position as shirt, trim, shorts, number and accent. The two
    // pale shirts, Moon Bloom and Manga Riot, end with `LightShirt`, which gives the opposing
    // libero a dark shirt.
    static const std::vector<KitDefinition> kits = KitsOf({
        {"anime-sky-ace", "Sky Ace", "Buy the Anime Club set", KitSet::AnimeClub, 401, 0xFF6B24, 0x161D2C, 0x161D2C,
         0xF5F2DC, 0xF5F2DC},
        {"anime-neon-ronin", "Neon Ronin", "Buy the Anime Club set", KitSet::AnimeClub, 402, 0x18D9ED, 0xEC2C9B,
         0x191B48, 0x18233C, 0xFFD947},
        {"anime-solar-burst", "Solar Burst", "Buy the Anime Club set", KitSet::AnimeClub, 403, 0x234BC2, 0xFF7633,
         0x172850, 0xF9F4DE, 0xFFE466},
        {"anime-moon-bloom", "Moon Bloom", "Buy the Anime Club set", KitSet::AnimeClub, 404, 0xF8ECDD, 0x223453,
         0x223453, 0x24304A, 0xF28CB8, LightShirt},
        {"anime-mecha-unit", "Mecha Unit", "Buy the Anime Club set", KitSet::AnimeClub, 405, 0x6829B5, 0xC7F52C,
         0x201C3E, 0xF9F4DE, 0x37D8E8},
        {"anime-manga-riot", "Manga Riot", "Buy the Anime Club set", KitSet::AnimeClub, 406, 0xF5F0E5, 0x1B2131,
         0x1B2131, 0x1B2131, 0xF3374B, LightShirt},
    });
    return kits;
}

const std::vector<ShoeDefinition>& AnimeCollection::Shoes() {
    // Here the four colours are upper, sole, band and heel, and the set is `Club`, because shoes
    // are bought singly.
    static const std::vector<ShoeDefinition> shoes = ShoesOf({
        {"anime-sky-ace-shoes", "Sky Ace", "Buy individually in the Store", KitSet::Club, 401, 0xF5F2DC, 0x161D2C,
         0xFF6B24, 0x243348},
        {"anime-neon-ronin-shoes", "Neon Ronin", "Buy individually in the Store", KitSet::Club, 402, 0x161D2C, 0x171E3F,
         0x18D9ED, 0xFF7633},
        {"anime-solar-burst-shoes", "Solar Burst", "Buy individually in the Store", KitSet::Club, 403, 0xFF7633,
         0x18305C, 0x234BC2, 0xFFE466},
        {"anime-moon-bloom-shoes", "Moon Bloom", "Buy individually in the Store", KitSet::Club, 404, 0xF5E8E0, 0x273451,
         0xA94979, 0xF28CB8},
        {"anime-mecha-unit-shoes", "Mecha Unit", "Buy individually in the Store", KitSet::Club, 405, 0x6829B5, 0x20283A,
         0xC7F52C, 0x37D8E8},
        {"anime-manga-riot-shoes", "Manga Riot", "Buy individually in the Store", KitSet::Club, 406, 0xF5F0E5, 0x202838,
         0xEF3549, 0x1B2131},
    });
    return shoes;
}

std::optional<std::string_view> AnimeCollection::LabelFor(std::int32_t design) {
    // The order follows the design numbers, so a new design needs its slogan at the matching
    // place.
    static constexpr std::string_view Slogans[] = {"RISE ABOVE",   "OWN THE NIGHT",   "BEYOND LIMITS",
                                                   "BLOOM BRIGHT", "UNIT SIX ONLINE", "MAKE AN IMPACT"};
    // Design 403 gives index 2, "BEYOND LIMITS"; 400 and 407 fall outside and give nothing.
    return SloganOf(design, 401, Slogans);
}

} // namespace app
