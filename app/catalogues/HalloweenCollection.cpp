/*
 * Declares two Halloween kits and one shoe in tables that are built on first use, and tells which
 * designs are Halloween kits.
 */
#include "app/catalogues/CollectionRows.h"
#include "app/catalogues/ThemedCollections.h"

namespace app {

const std::vector<KitDefinition>& HalloweenCollection::Kits() {
    static const std::vector<KitDefinition> kits = KitsOf({
        {"halloween-pumpkin-riot", "Pumpkin Riot", "Included in the starter pack", KitSet::Halloween, 1101, 0xFF6A00,
         0x121318, 0x121318, 0xFFF0CD, 0xFFF0CD},
        {"halloween-moonhex", "Moonhex", "Included in the starter pack", KitSet::Halloween, 1102, 0x7438DF, 0xCBFF3D,
         0x121318, 0xEDF2FF, 0x121318},
    });
    return kits;
}

const std::vector<ShoeDefinition>& HalloweenCollection::Shoes() {
    static const std::vector<ShoeDefinition> shoes = ShoesOf({
        {"halloween-ghost-step-shoes", "Ghost Step", "Included in the starter pack", KitSet::Club, 1101, 0x121318,
         0xFFF0CD, 0xCBFF3D, 0x7438DF},
    });
    return shoes;
}

// These numbers repeat the designs in Kits(), so a new kit has to be added in both places. Shoes()
// uses 1101 too, so a shoe's design would also answer true here.
bool HalloweenCollection::IsKit(std::int32_t design) { return design == 1101 || design == 1102; }

} // namespace app
