/*
 * Holds a themed set of ten kits as a table of rows and the slogans that go with them. The two
 * tables are linked by the design number alone: the rows carry 101 to 110, and the slogans stand
 * in that same order. A kit added or moved in one table needs the same change in the other.
 */
#include "app/catalogues/CollectionRows.h"
#include "app/catalogues/ThemedCollections.h"

namespace app {

const std::vector<KitDefinition>& TrendCollection::Kits() {
    // Converted by KitsOf on the first call and kept for the rest of the run, so callers may hold
    // on to the reference.
    static const std::vector<KitDefinition> kits = KitsOf({
        {"trend-aura-max", "Aura Max", "Buy the Internet Club set", KitSet::InternetClub, 101, 0x10101F, 0x7D32EC,
         0x191329, 0xF3F0FF, 0x62FCE5},
        {"trend-split-signal", "Split Signal", "Buy the Internet Club set", KitSet::InternetClub, 102, 0xDDF62B,
         0x2154F5, 0x1A34A8, 0x111E40, 0xF7F4DA},
        {"trend-rave-keeper", "Rave Keeper", "Buy the Internet Club set", KitSet::InternetClub, 103, 0x6723B9, 0xFF802B,
         0x321C63, 0xF8F6E8, 0xC6F534},
        {"trend-banana-blocker", "Banana Block", "Buy the Internet Club set", KitSet::InternetClub, 104, 0xFFDC25,
         0x13C6DC, 0x123658, 0x172B43, 0xFFF4D1},
        {"trend-acid-club", "Acid Club", "Buy the Internet Club set", KitSet::InternetClub, 105, 0xC1F325, 0x141919,
         0x151D16, 0xF4F8D9, 0xF5F9DC},
        {"trend-quiet-flex", "Quiet Flex", "Buy the Internet Club set", KitSet::InternetClub, 106, 0xF0E5D0, 0x691E37,
         0x4D192D, 0x591B31, 0xB69C69, LightShirt},
        {"trend-aqua-system", "Aqua System", "Buy the Internet Club set", KitSet::InternetClub, 107, 0x15AADD, 0xEDF8EE,
         0x0873AD, 0x123758, 0xB9F34B},
        {"trend-after-hours", "After Hours", "Buy the Internet Club set", KitSet::InternetClub, 108, 0xEF2900, 0x20DCEC,
         0x241747, 0xFFF0DD, 0xFEAD48},
        {"trend-rainbow-rush", "Rainbow Rush", "Buy the Internet Club set", KitSet::InternetClub, 109, 0x151A4F,
         0x67DCEB, 0x1B2252, 0xF4F4DF, 0xFF6DAC},
        {"trend-tiny-menace", "Tiny Menace", "Buy the Internet Club set", KitSet::InternetClub, 110, 0xFF796D, 0xB39CEB,
         0x574275, 0x253253, 0xFFF0D6},
    });
    return kits;
}

std::optional<std::string_view> TrendCollection::LabelFor(std::int32_t design) {
    static constexpr std::string_view Slogans[] = {
        "AURA +999",        "SIX / SEVEN",       "CLASS OF 96", "PEEL THE PRESSURE", "ACID CLUB",
        "VERY COMPETITIVE", "FUTURE FEELS GOOD", "AFTER HOURS", "PRESS PLAY",        "SMALL BUT LOUD"};
    // The 101 is the design of the first row above and has to change with it. Counting from there,
    // design 104, Banana Block, belongs to the fourth slogan, "PEEL THE PRESSURE".
    return SloganOf(design, 101, Slogans);
}

} // namespace app
