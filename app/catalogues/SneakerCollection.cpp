/*
 * Declares ten pairs of shoes that come without kits, and turns them into a shared list on the
 * first call. All are put in `Club` with the same hint, as they are sold singly and not as part of
 * a themed set. `ShoeCatalog::All` adds them after the design collection's shoes and keeps
 * pointers to them, so the list must stay as built.
 */
#include "app/catalogues/CollectionRows.h"
#include "app/catalogues/ThemedCollections.h"

namespace app {

const std::vector<ShoeDefinition>& SneakerCollection::Shoes() {
    // Designs run from 201 to 210 in row order, one for each pair. The ids start with "drop-" and
    // are what a profile stores for an owned pair, so changing one would make `ShoeCatalog::Owns`
    // false for those who have it.
    static const std::vector<ShoeDefinition> shoes = ShoesOf({
        {"drop-volt-viper", "Volt Viper", "Buy individually in the Store", KitSet::Club, 201, 0xC6F427, 0xB4DA41,
         0xFF4838, 0x19362B},
        {"drop-crimson-viper", "Red Viper", "Buy individually in the Store", KitSet::Club, 202, 0xEE292F, 0xAD1624,
         0xCEEF32, 0x22252D},
        {"drop-heritage-85", "Heritage 85", "Buy individually in the Store", KitSet::Club, 203, 0xF1EBDF, 0xE3DACA,
         0xC52A36, 0x24242C},
        {"drop-mono-block", "Mono Block", "Buy individually in the Store", KitSet::Club, 204, 0xEEEDE7, 0xC7C5BC,
         0x202329, 0x202329},
        {"drop-prism-court", "Prism Court", "Buy individually in the Store", KitSet::Club, 205, 0xAEA0E7, 0xDFE8F1,
         0x3070DE, 0xFF6C63},
        {"drop-cell-shock", "Cell Shock", "Buy individually in the Store", KitSet::Club, 206, 0x202830, 0xC9E9E2,
         0xFF813C, 0x83D9CE},
        {"drop-track-red", "Track Red", "Buy individually in the Store", KitSet::Club, 207, 0xB92033, 0x242027,
         0xF2E5CD, 0x512A32},
        {"drop-terrace-club", "Terrace Club", "Buy individually in the Store", KitSet::Club, 208, 0xEFE7D6, 0x997042,
         0x742A3F, 0xADB0A3},
        {"drop-chrome-runner", "Chrome Dash", "Buy individually in the Store", KitSet::Club, 209, 0xE3E5E3, 0xABB8C9,
         0x263C60, 0xDAF05D},
        {"drop-neon-contour", "Neon Contour", "Buy individually in the Store", KitSet::Club, 210, 0x3C434B, 0x191E25,
         0xDEFA36, 0xC3CDD0},
    });
    return shoes;
}

} // namespace app
