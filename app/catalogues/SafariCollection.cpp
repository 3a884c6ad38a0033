/*
 * Declares the two Safari kits and two pairs of shoes, and finds the slogan for a shirt design.
 * Kits and shoes share both ids and design numbers, so neither tells which of the two is meant
 * without the list it came from. The lists are built once, on first use.
 */
#include "app/catalogues/CollectionRows.h"
#include "app/catalogues/ThemedCollections.h"

namespace app {

const std::vector<KitDefinition>& SafariCollection::Kits() {
    static const std::vector<KitDefinition> kits = KitsOf({
        {"safari-leopard-luxe", "Leopard Luxe", "Buy the Safari set", KitSet::Safari, 501, 0xD6A45F, 0x181B18, 0x181B18,
         0x181B18, 0xF2D58C},
        {"safari-tiger-rush", "Tiger Rush", "Buy the Safari set", KitSet::Safari, 502, 0xFF711F, 0x121A20, 0x121A20,
         0xFFF4DE, 0xFFF1D0},
    });
    return kits;
}

const std::vector<ShoeDefinition>& SafariCollection::Shoes() {
    // Declared as `Club` and sold singly, unlike the kits, which belong to `Safari`.
    static const std::vector<ShoeDefinition> shoes = ShoesOf({
        {"safari-leopard-luxe", "Leopard Luxe", "Buy individually in the Store", KitSet::Club, 501, 0xD6A45F, 0xEEE0BB,
         0x181B18, 0xF2D58C},
        {"safari-tiger-rush", "Tiger Rush", "Buy individually in the Store", KitSet::Club, 502, 0xFF711F, 0x121A20,
         0xFFF1D0, 0xFFB443},
    });
    return shoes;
}

std::optional<std::string_view> SafariCollection::LabelFor(std::int32_t design) {
    static constexpr std::string_view Slogans[] = {"WILD BY DESIGN", "BORN TO ROAR"};
    // 501 is the first kit's design, and the slogans follow the order of the kits.
    return SloganOf(design, 501, Slogans);
}

} // namespace app
