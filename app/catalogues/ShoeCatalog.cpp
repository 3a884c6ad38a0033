/*
 * Joins the basic shoes and those of the themed collections into one list of pointers, which
 * serves lookup, ownership and selection by set. What computer clubs wear is kept outside that
 * list and reached only through `ForOpponent`, since some of those pairs reuse the player's ids
 * with other colours. Unknown ids mostly end in a default pair instead of an error, which relies
 * on "court" being the first row of both tables here. The lists are built on first use and must
 * stay unchanged afterwards, because callers hold pointers and references into them.
 */
#include "app/catalogues/ShoeCatalog.h"

#include <algorithm>
#include <iterator>

#include "app/catalogues/OpponentWardrobe.h"
#include "app/catalogues/ThemedCollections.h"
#include "app/profile/ProfileData.h"

namespace app {

namespace {

using enum ShoeCut;
using enum KitSource;
using enum KitSet;

// "court" must stay first and be `Start`: `Resolve` returns the first shoe, and
// `ResolvePresentation` counts on everyone owning it. No row gives a heel, so the heel takes the
// band's colour.
std::vector<ShoeDefinition> BasicShoes() {
    // Upper, sole, band.
    const ShoeDeclaration rows[] = {
        {"court", "Pearl Gold", Low, Start, "", Club, Hex(0xF2F1EA), Hex(0x24282D), Hex(0xC3A259)},
        {"pulse", "Crimson", High, Shop, "Part of the Neon set", Neon, Hex(0xEF3949), Hex(0x202125), Hex(0xC8ED3E)},
        {"boardwalk", "Mint Court", Low, Shop, "Part of the Retro set", Retro, Hex(0xB7E7D6), Hex(0xF4F5F0),
         Hex(0x20252A)},
        {"sandbar", "Sandstone", Low, Shop, "Part of the Beach set", Beach, Hex(0xE5D7BF), Hex(0x4E3D36),
         Hex(0xA6533F)},
        {"tabi", "Bone", Low, Shop, "Part of the Samurai set", Samurai, Hex(0xEDE6D7), Hex(0x655044), Hex(0xBCA587)},
        {"circuit", "Cobalt", High, Shop, "Part of the Cyber set", Cyber, Hex(0x233A91), Hex(0xF1EEE6), Hex(0x62DCDD)},
        {"blacktop", "Infrared", High, Shop, "Part of the Street set", Street, Hex(0x191B20), Hex(0xF2F1EC),
         Hex(0xE63C42)},
        {"panda", "Domino", Low, Shop, "", Club, Hex(0x1B2129), Hex(0xB9A17C), Hex(0xF2F0E7)},
        {"gum", "Rally", Low, Shop, "", Club, Hex(0xEBA436), Hex(0xF5EAD2), Hex(0x25384A)},
        {"stealth", "Obsidian", Low, Shop, "", Club, Hex(0x181E2B), Hex(0xB0B9C5), Hex(0xA2ADBD)},
        {"volt", "Voltage", Low, Shop, "", Club, Hex(0xD5ED46), Hex(0x191C22), Hex(0x35304F)},
        {"glacier", "Polar", Low, Shop, "", Club, Hex(0xD8EAF0), Hex(0x273C54), Hex(0x37628B)},
        {"gold-rush", "Gilt", Low, Shop, "", Club, Hex(0x202625), Hex(0xE9DFC8), Hex(0xC3A259)},
        {"sunset", "Ember", Low, Shop, "", Club, Hex(0xBD4338), Hex(0xF4E4CD), Hex(0xFFBC7A)},
        {"blossom", "Orchid", Low, Shop, "", Club, Hex(0xDAC4DF), Hex(0x413449), Hex(0x725778)},
    };
    // The range constructor builds each shoe directly from its row, which the explicit constructor
    // of `ShoeDefinition` allows.
    return {std::begin(rows), std::end(rows)};
}

// The palette of `OpponentPairs`, in components from 0 to 1. The `using enum` lines above share
// this scope, so a new colour cannot have the name of a cut, source or set.
constexpr KitColor Chalk{0.95f, 0.96f, 0.98f};
constexpr KitColor Ink{0.07f, 0.09f, 0.15f};
constexpr KitColor Black{0.1f, 0.1f, 0.14f};
constexpr KitColor Steel{0.16f, 0.17f, 0.21f};
constexpr KitColor Ash{0.62f, 0.62f, 0.68f};
constexpr KitColor Sand{0.88f, 0.76f, 0.52f};
constexpr KitColor Cocoa{0.42f, 0.2f, 0.1f};
constexpr KitColor Espresso{0.24f, 0.12f, 0.06f};
constexpr KitColor Bone{0.9f, 0.86f, 0.74f};
constexpr KitColor Cream{0.96f, 0.92f, 0.78f};
constexpr KitColor Indigo{0.05f, 0.05f, 0.55f};
constexpr KitColor Teal{0.08f, 0.58f, 0.6f};
constexpr KitColor Magenta{0.98f, 0.05f, 0.98f};
constexpr KitColor Aqua{0.05f, 0.79f, 0.98f};
constexpr KitColor White{0.93f, 0.96f, 0.98f};
constexpr KitColor Gum{0.62f, 0.4f, 0.22f};
constexpr KitColor Volt{0.8f, 0.95f, 0.1f};
constexpr KitColor Ice{0.55f, 0.8f, 0.98f};
constexpr KitColor Gold{0.85f, 0.65f, 0.2f};
constexpr KitColor Coral{0.98f, 0.45f, 0.35f};
constexpr KitColor Violet{0.42f, 0.1f, 0.7f};
constexpr KitColor Blush{0.96f, 0.78f, 0.8f};

/// What the computer clubs wore before each had shoes of its own.
std::vector<ShoeDefinition> OpponentPairs() {
    // Upper, sole, band.
    const ShoeDeclaration rows[] = {
        {"court", "Court", Low, Start, "", Club, Chalk, Ink},
        {"pulse", "Pulse", High, Shop, "Part of the Neon set", Neon, Black, Ash, Magenta},
        {"boardwalk", "Boardwalk", Low, Shop, "Part of the Retro set", Retro, Cream, Teal, Teal},
        {"sandbar", "Sandbar", Low, Shop, "Part of the Beach set", Beach, Sand, Cocoa, Espresso},
        {"tabi", "Tabi", Low, Shop, "Part of the Samurai set", Samurai, Bone, Indigo, Indigo},
        {"circuit", "Circuit", High, Shop, "Part of the Cyber set", Cyber, Steel, Aqua, Aqua},
        {"blacktop", "Blacktop", High, Shop, "Part of the Street set", Street, Black, White, White},
        {"panda", "Panda", Low, Shop, "Buy in the Store", Club, Black, Gum, White},
        {"gum", "Gum", Low, Shop, "Buy in the Store", Club, Bone, Gum, Gum},
        {"stealth", "Stealth", Low, Shop, "Buy in the Store", Club, Black, Ash, Ash},
        {"volt", "Volt", Low, Shop, "Buy in the Store", Club, Volt, Black, Black},
        {"glacier", "Glacier", Low, Shop, "Buy in the Store", Club, Steel, Ice, Ice},
        {"gold-rush", "Gold Rush", Low, Shop, "Buy in the Store", Club, Gold, Chalk, Black},
        {"sunset", "Sunset", Low, Shop, "Buy in the Store", Club, Coral, Cream, Violet},
        {"blossom", "Blossom", Low, Shop, "Buy in the Store", Club, Blush, Violet, Violet},
    };
    // The first row, "court", is the only one without a band, so its stripe depends on the kit,
    // and it is the fallback of `ForOpponent`.
    return {std::begin(rows), std::end(rows)};
}

/// Null when none of them has that id.
const ShoeDefinition* FindIn(const std::vector<ShoeDefinition>& shoes, std::string_view id) {
    // The result points into `shoes`, so the vector must outlive it.
    const auto found = std::find_if(shoes.begin(), shoes.end(), [&](const auto& shoe) { return shoe.Id == id; });
    return found == shoes.end() ? nullptr : &*found;
}

} // namespace

const std::vector<const ShoeDefinition*>& ShoeCatalog::All() {
    // Must come before `all`, whose initialiser takes addresses inside it.
    static const std::vector<ShoeDefinition> basic = BasicShoes();
    static const std::vector<const ShoeDefinition*> all = [] {
        std::vector<const ShoeDefinition*> shoes;
        // The basic shoes go first so that "court" heads the list. This order also decides between
        // equal ids, because `Find` stops at the first. Each collection must return a list that
        // lives on, since only addresses are stored.
        for (const auto* part :
             {&basic, &DesignCollection::Shoes(), &SneakerCollection::Shoes(), &AnimeCollection::Shoes(),
              &SafariCollection::Shoes(), &HalloweenCollection::Shoes(), &SevenCollections::Shoes()})
            for (const ShoeDefinition& shoe : *part) shoes.push_back(&shoe);
        return shoes;
    }();
    return all;
}

const ShoeDefinition* ShoeCatalog::Find(std::string_view id) {
    const auto found = std::find_if(All().begin(), All().end(), [&](const auto* shoe) { return shoe->Id == id; });
    return found == All().end() ? nullptr : *found;
}

const ShoeDefinition& ShoeCatalog::Resolve(std::string_view id) {
    const ShoeDefinition* shoe = Find(id);
    // The list always has the basic shoes, so there is a first one to return.
    return shoe ? *shoe : *All().front();
}

// Keeps the order of `All`, and is empty when no shoe belongs to the set. It compares the set
// fixed by the constructor of `ShoeDefinition`, not the one declared in the table.
std::vector<const ShoeDefinition*> ShoeCatalog::OfSet(KitSet set) {
    std::vector<const ShoeDefinition*> shoes;
    std::copy_if(All().begin(), All().end(), std::back_inserter(shoes),
                 [&](const auto* shoe) { return shoe->Set == set; });
    return shoes;
}

bool ShoeCatalog::Owns(const ProfileData& profile, std::string_view shoeId) {
    const ShoeDefinition* shoe = Find(shoeId);
    // An id that is in the profile but no longer in the catalogue does not count as owned.
    if (!shoe) return false;
    const auto& owned = profile.OwnedShoeIds;
    // `Start` shoes belong to everyone without being listed in the profile.
    return shoe->Source == Start || std::find(owned.begin(), owned.end(), shoeId) != owned.end();
}

std::string ShoeCatalog::ResolvePresentation(const ProfileData& profile, std::string_view requested) {
    return std::string(Owns(profile, requested) ? requested : DefaultId);
}

// The shoe's own band wins. Otherwise the shirt is tried before the trim, and the first at least
// `MinShoeContrast` from the upper is used. For the opponents' "court", with a chalk upper, a kit
// whose shirt and trim are both nearer than 1.0 leaves the ink of the sole.
KitColor ShoeCatalog::Stripe(const ShoeDefinition& shoe, const KitDefinition& kit) {
    if (shoe.Band) return *shoe.Band;
    for (const KitColor colour : {kit.Shirt, kit.Trim})
        if (KitColor::Distance(colour, shoe.Upper) >= MinShoeContrast) return colour;
    return shoe.Sole;
}

// Searches from the most specific source to the most general: "opponent-vipers-shoes" is found in
// the wardrobe, "gum" among the older pairs, and an unknown id gives their "court". The result
// refers to static data, so callers may keep it.
const ShoeDefinition& ShoeCatalog::ForOpponent(std::string_view id) {
    static const std::vector<ShoeDefinition> pairs = OpponentPairs();
    if (id == ThunderUniform::ShoeId) return ThunderUniform::Shoe();
    if (const ShoeDefinition* own = FindIn(OpponentWardrobe::Shoes(), id)) return *own;
    const ShoeDefinition* pair = FindIn(pairs, id);
    return pair ? *pair : pairs.front();
}

} // namespace app
