/*
 * Builds the studio collection: thirteen kits, spread over four sets, and fourteen shoes that are
 * sold singly. Both lists number their designs from 1, but the numbers run separately, so a kit
 * and a shoe with the same number are different products with different names. Each list is made
 * on the first call and then shared by reference.
 */
#include "app/catalogues/CollectionRows.h"
#include "app/catalogues/ThemedCollections.h"

namespace app {

const std::vector<KitDefinition>& DesignCollection::Kits() {
    // The values after the accent are optional but read by position: light shirt, gradient,
    // libero. A row that needs a later one must fill those before it. Sunfade writes `!LightShirt`
    // to reach its gradient 0x51253E, and Dusk Club writes `!LightShirt, NoGradient` to reach its
    // libero colour 0xD9BB85. The set in a row and the set named in its hint have to agree, since
    // nothing compares them.
    static const std::vector<KitDefinition> kits = KitsOf({
        {"studio-ivory-club", "Ivory Club", "Buy the Studio set", KitSet::Studio, 1, 0xE9E4D5, 0x173F38, 0x173F38,
         0x173F38, 0xB8A376, LightShirt},
        {"studio-volt-vector", "Volt Vector", "Buy the Graphic set", KitSet::Graphic, 2, 0x2346C8, 0xE8EDDF, 0x162856,
         0xF4F5E8, 0xD8F451},
        {"studio-nocturne", "Dusk Club", "Buy the Studio set", KitSet::Studio, 3, 0x38263E, 0x927A95, 0x28212F,
         0xEADAC0, 0xD9BB85, !LightShirt, NoGradient, 0xD9BB85},
        {"studio-tidal", "Tidal", "Buy the Graphic set", KitSet::Graphic, 4, 0x123F51, 0x75CEBC, 0x123844, 0xF5EDDE,
         0xF08470},
        {"studio-club-86", "Club 86", "Buy the Atelier set", KitSet::Atelier, 5, 0x75233D, 0xEADCC3, 0x292736, 0xF4E6CC,
         0xD79B72},
        {"studio-sunfade", "Sunfade", "Buy the Atelier set", KitSet::Atelier, 6, 0xED855B, 0x51253E, 0x51253E, 0xFFF0D7,
         0xF4C791, !LightShirt, 0x51253E},
        {"studio-porcelain", "Porcelain", "Buy the Atelier set", KitSet::Atelier, 7, 0xEAE6DC, 0x234486, 0x192C54,
         0x193A75, 0xCB805A, LightShirt},
        {"studio-circuit", "Circuit", "Buy the Graphic set", KitSet::Graphic, 8, 0x1A2834, 0x86D8DF, 0x17232D, 0xE4F1ED,
         0xF59761},
        {"studio-palmera", "Palmera", "Buy the Studio set", KitSet::Studio, 9, 0x143F35, 0x82995B, 0x173B32, 0xF1E4C8,
         0xDFCAA1},
        {"studio-twin-current", "Twin Current", "Buy the Chromatic set", KitSet::Chromatic, 10, 0x184FC8, 0xCBEA35,
         0x162F72, 0x10213D, 0xECF3DC},
        {"studio-heat-shift", "Heat Shift", "Buy the Chromatic set", KitSet::Chromatic, 11, 0x752CBF, 0xFF792D,
         0x392455, 0xFFF3DF, 0xFFC641},
        {"studio-pink-circuit", "Pink Circuit", "Buy the Chromatic set", KitSet::Chromatic, 12, 0xDD257F, 0x25D8DD,
         0x542044, 0x152340, 0xFFE166},
        {"studio-solar-cut", "Solar Cut", "Buy the Chromatic set", KitSet::Chromatic, 13, 0xFF7C2D, 0x225DCA, 0x182F67,
         0xFFF2E0, 0xDAF039},
    });
    return kits;
}

const std::vector<ShoeDefinition>& DesignCollection::Shoes() {
    // The colours are upper, sole, band and heel; Ink, for example, has a dark upper, the same
    // pale colour for sole and band, and a coral heel. Rows whose heel matches the band still
    // write it out, because a value left off the end would become 0, which is black.
    static const std::vector<ShoeDefinition> shoes = ShoesOf({
        {"studio-courtline", "Courtline", "Buy in the Store", KitSet::Club, 1, 0xE9E4D5, 0xB8A376, 0x173F38, 0x173F38},
        {"studio-ion", "Ion", "Buy in the Store", KitSet::Club, 2, 0x2346C8, 0xE8EDDF, 0xD8F451, 0xD8F451},
        {"studio-arc", "Arc", "Buy in the Store", KitSet::Club, 3, 0x38263E, 0xD7CBB9, 0xD9BB85, 0xD9BB85},
        {"studio-riptide", "Riptide", "Buy in the Store", KitSet::Club, 4, 0xEE7858, 0xEFE5D1, 0x164951, 0x164951},
        {"studio-glacier", "Glacier", "Buy in the Store", KitSet::Club, 5, 0xBEE5D9, 0xEAECE3, 0x24636B, 0x24636B},
        {"studio-ink", "Ink", "Buy in the Store", KitSet::Club, 6, 0x23272C, 0xF0ECE1, 0xF0ECE1, 0xF07568},
        {"studio-cherry-drop", "Cherry Drop", "Buy in the Store", KitSet::Club, 7, 0x66283E, 0xE8DAC8, 0xE9A7BA,
         0xE9A7BA},
        {"studio-mosaic", "Mosaic", "Buy in the Store", KitSet::Club, 8, 0xE7D6A8, 0xEAE1CF, 0x293B72, 0xC77255},
        {"studio-afterglow", "Afterglow", "Buy in the Store", KitSet::Club, 9, 0x242B55, 0xDAD8E9, 0xAD9BDC, 0xEF9973},
        {"studio-kintsugi", "Kintsugi", "Buy in the Store", KitSet::Club, 10, 0xE5DDC9, 0x333739, 0xB99B59, 0x333739},
        {"studio-twin-spark", "Twin Spark", "Buy in the Store", KitSet::Club, 11, 0xF32E8D, 0xECEDE4, 0x26DCDA,
         0x26DCDA},
        {"studio-solar-diagonal", "Solar Slant", "Buy in the Store", KitSet::Club, 12, 0x692CCD, 0xF0E5D4, 0xFF7829,
         0xFF7829},
        {"studio-acid-split", "Acid Split", "Buy in the Store", KitSet::Club, 13, 0xCDEA35, 0x202C48, 0x215ACB,
         0x215ACB},
        {"studio-hyperwave", "Hyperwave", "Buy in the Store", KitSet::Club, 14, 0x1ECFDA, 0xE7ECDC, 0xF135A5, 0xF135A5},
    });
    return shoes;
}

} // namespace app
