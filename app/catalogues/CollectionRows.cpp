/*
 * Turns the compact rows of the themed collections into full kit and shoe definitions, and finds a
 * design's slogan by its number. Each row first fills a declaration, converting its 0xRRGGBB
 * numbers to colours, and the definition is then made from that.
 */
#include "app/catalogues/CollectionRows.h"

#include <utility>

#include "app/catalogues/KitCatalog.h"

namespace app {

namespace {

// Keeps a missing colour apart from black, which is the valid value 0x000000.
std::optional<KitColor> Colour(std::optional<std::uint32_t> rgb) {
    return rgb ? std::optional(Hex(*rgb)) : std::nullopt;
}

} // namespace

std::vector<KitDefinition> KitsOf(std::initializer_list<CollectionKit> rows) {
    std::vector<KitDefinition> kits;
    for (const CollectionKit& row : rows) {
        KitDeclaration kit{.Id = row.Id, .Name = row.Name, .UnlockHint = row.UnlockHint, .Set = row.Set};
        kit.Shirt = Hex(row.Shirt);
        kit.Trim = Hex(row.Trim);
        kit.Shorts = Hex(row.Shorts);
        kit.Number = Hex(row.Number);
        kit.Accent = Hex(row.Accent);
        kit.Gradient = Colour(row.Gradient);
        kit.Libero = Colour(row.Libero);
        // Set only for flagged rows; otherwise the declaration keeps its own default.
        if (row.OpponentLiberoIsDark) kit.OpponentLibero = KitCatalog::OpponentLiberoDark;
        kit.Design = row.Design;
        kits.emplace_back(std::move(kit));
    }
    return kits;
}

std::vector<ShoeDefinition> ShoesOf(std::initializer_list<CollectionShoe> rows) {
    std::vector<ShoeDefinition> shoes;
    for (const CollectionShoe& row : rows) {
        ShoeDeclaration shoe{.Id = row.Id, .Name = row.Name, .UnlockHint = row.UnlockHint, .Set = row.Set};
        shoe.Upper = Hex(row.Upper);
        shoe.Sole = Hex(row.Sole);
        shoe.Band = Hex(row.Band);
        shoe.Heel = Hex(row.Heel);
        shoe.Design = row.Design;
        shoes.emplace_back(std::move(shoe));
    }
    return shoes;
}

std::optional<std::string_view> SloganOf(std::int32_t design, std::int32_t first,
                                         std::span<const std::string_view> slogans) {
    // Subtracting in 64 bits cannot overflow, even for the lowest 32-bit design number. Designs
    // before `first` become negative and are refused before the cast.
    const std::int64_t index = std::int64_t{design} - first;
    if (index < 0 || index >= std::ssize(slogans)) return std::nullopt;
    return slogans[static_cast<std::size_t>(index)];
}

} // namespace app
