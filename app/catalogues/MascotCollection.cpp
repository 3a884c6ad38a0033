/*
 * Declares the four Mascot Club kits and the slogans for their designs.
 */
#include "app/catalogues/CollectionRows.h"
#include "app/catalogues/ThemedCollections.h"

namespace app {

const std::vector<KitDefinition>& MascotCollection::Kits() {
    // KitCatalog::All keeps pointers to these kits, so the vector must not change once it is
    // built.
    static const std::vector<KitDefinition> kits = KitsOf({
        {"mascot-ribbon-rally", "Ribbon Rally", "Buy the Mascot Club set", KitSet::MascotClub, 301, 0xF24E93, 0xFFF0DC,
         0x70264F, 0x392343, 0x4EE2CE},
        {"mascot-star-hopper", "Star Hopper", "Buy the Mascot Club set", KitSet::MascotClub, 302, 0x4924B6, 0x4DCDEF,
         0x291956, 0xF7F0FF, 0xFFD846},
        {"mascot-turbo-froggy", "Turbo Froggy", "Buy the Mascot Club set", KitSet::MascotClub, 303, 0x102F39, 0xA7F63A,
         0x0A222E, 0xF7F6DB, 0xFF559C},
        {"mascot-cloud-cuddle", "Cloud Cuddle", "Buy the Mascot Club set", KitSet::MascotClub, 304, 0x2869C5, 0xC1B4F3,
         0x303475, 0xF6F2ED, 0xFFD898},
    });
    return kits;
}

std::optional<std::string_view> MascotCollection::LabelFor(std::int32_t design) {
    static constexpr std::string_view Slogans[] = {"PLAY WITH HEART", "HOP TO THE TOP", "READY PLAYER SIX",
                                                   "DREAM TEAM"};
    // The slogans stand in the order of the designs, counted from 301: "HOP TO THE TOP" belongs to
    // 302, Star Hopper. A new kit needs the next design number and its slogan at the matching
    // place.
    return SloganOf(design, 301, Slogans);
}

} // namespace app
