/*
 * Holds the kits and shoes of seven small sets as two tables, each turned into a shared list on
 * its first use. A set takes two neighbouring kit rows and one shoe row, and the sets come in the
 * same order in both tables. Designs are numbered separately for kits and shoes, so equal numbers
 * do not mean that a kit and a shoe belong together.
 */
#include "app/catalogues/CollectionRows.h"
#include "app/catalogues/ThemedCollections.h"

namespace app {

const std::vector<KitDefinition>& SevenCollections::Kits() {
    // Designs run from 601 to 614, two to a set. Counting sets from 0, set n has 601 + 2n and 602
    // + 2n: Y2K is set 2, with 605 and 606. `LightShirt` is an optional last value, given on five
    // rows whose first colour is pale; a row without it takes the default.
    static const std::vector<KitDefinition> kits = KitsOf({
        {"idol-stage-star", "Stage Star", "Buy the Idol set", KitSet::Idol, 601, 0x14141D, 0xFF3D91, 0x14141D, 0xF5F3F8,
         0xC8C8CF},
        {"idol-neon-encore", "Neon Encore", "Buy the Idol set", KitSet::Idol, 602, 0xF5F3F8, 0x7653EF, 0xF5F3F8,
         0x262253, 0x36DBEE, LightShirt},
        {"kawaii-lucky-cat", "Lucky Cat", "Buy the Kawaii set", KitSet::Kawaii, 603, 0xFFF3DF, 0xF49BC7, 0xFFF3DF,
         0x50364E, 0xDF477B, LightShirt},
        {"kawaii-cloud-bunny", "Cloud Bunny", "Buy the Kawaii set", KitSet::Kawaii, 604, 0xA8DBF0, 0xB7A2E9, 0xA8DBF0,
         0x343156, 0xFFF3DF, LightShirt},
        {"y2k-chrome-angel", "Chrome Angel", "Buy the Y2K set", KitSet::Y2K, 605, 0x2855DF, 0xCED5E0, 0x2855DF,
         0xF0F4FB, 0xACDDF1},
        {"y2k-pink-crush", "Pink Crush", "Buy the Y2K set", KitSet::Y2K, 606, 0xFF79C9, 0x161522, 0x161522, 0x161522,
         0xCED5E0},
        {"nocturne-crimson-rose", "Crimson Rose", "Buy the Nocturne set", KitSet::Nocturne, 607, 0x171720, 0xBE2E4D,
         0x171720, 0xF3EBDD, 0xF3EBDD},
        {"nocturne-bone-court", "Bone Court", "Buy the Nocturne set", KitSet::Nocturne, 608, 0x202027, 0xEFE5D2,
         0x202027, 0xEFE5D2, 0xA800BE},
        {"orbit-alien-acid", "Alien Acid", "Buy the Orbit set", KitSet::Orbit, 609, 0x151C21, 0xB9F839, 0x151C21,
         0xF5F3E9, 0xCED5E0},
        {"orbit-stardust", "Stardust", "Buy the Orbit set", KitSet::Orbit, 610, 0x5122A6, 0x40E2EF, 0x5122A6, 0xF3F1FF,
         0xBA96F5},
        {"candy-gummy-riot", "Gummy Riot", "Buy the Candy set", KitSet::Candy, 611, 0x7034AF, 0x47DCC7, 0x7034AF,
         0xFFF6DD, 0xFC5A83},
        {"candy-cherry-pop", "Cherry Pop", "Buy the Candy set", KitSet::Candy, 612, 0xFFF2D9, 0xE9415D, 0xFFF2D9,
         0x176B66, 0x176B66, LightShirt},
        {"retro92-sunset-serve", "Sunset Serve", "Buy the Retro '92 set", KitSet::Retro92, 613, 0xF3ECD8, 0x168B89,
         0x168B89, 0x17283F, 0xEF765F, LightShirt},
        {"retro92-rally-club", "Rally Club", "Buy the Retro '92 set", KitSet::Retro92, 614, 0x17283F, 0x27C9B4,
         0x17283F, 0xF3ECD8, 0xF14C91},
    });
    return kits;
}

const std::vector<ShoeDefinition>& SevenCollections::Shoes() {
    // One pair for each set, so set n has design 601 + n: Y2K, as set 2, has 603, while kit design
    // 603 is Lucky Cat of the Kawaii set. The ids end in "-shoes", which keeps them apart from the
    // kit ids. `ShoeCatalog::All` stores the addresses of these entries, so the list must not
    // change once built.
    static const std::vector<ShoeDefinition> shoes = ShoesOf({
        {"idol-backstage-shoes", "Backstage", "Buy the Idol set", KitSet::Idol, 601, 0xF5F3F8, 0xEEECE7, 0xFF3D91,
         0x7653EF},
        {"kawaii-mochi-shoes", "Mochi", "Buy the Kawaii set", KitSet::Kawaii, 602, 0xFFF3DF, 0xEDABC5, 0xB7A2E9,
         0xA8DBF0},
        {"y2k-millennium-shoes", "Millennium", "Buy the Y2K set", KitSet::Y2K, 603, 0xCED5E0, 0xF6F5EE, 0x2855DF,
         0xFF79C9},
        {"nocturne-nightfall-shoes", "Nightfall", "Buy the Nocturne set", KitSet::Nocturne, 604, 0x171720, 0xEFE5D2,
         0xEFE5D2, 0xBE2E4D},
        {"orbit-runner-shoes", "Orbit Runner", "Buy the Orbit set", KitSet::Orbit, 605, 0xE8E9EB, 0xF3F1EA, 0xB9F839,
         0x5122A6},
        {"candy-jelly-court-shoes", "Jelly Court", "Buy the Candy set", KitSet::Candy, 606, 0xFFFFFF, 0xFFE53D,
         0x47DCC7, 0x7034AF},
        {"retro92-court-classic-shoes", "Retro Court", "Buy the Retro '92 set", KitSet::Retro92, 607, 0xF3ECD8,
         0xAD7946, 0x168B89, 0xEF765F},
    });
    return shoes;
}

} // namespace app
