/*
 * Turns two fixed tables, one of clubs and one of their shoes, into the kit and shoe objects that
 * other code looks up. A club row names its shoe by id, and that id leads through
 * `ShoeCatalog::ForOpponent` to the pair built here. Both lists are built on the first call and
 * shared until the program ends, so references to their entries stay valid. Kits can be searched
 * by club id or by motif, and a miss raises an exception in the first case but gives -1 in the
 * second.
 */
#include "app/catalogues/OpponentWardrobe.h"

#include <algorithm>
#include <array>

#include "app/catalogues/OpponentKitCatalog.h"
#include "base/Errors.h"

namespace app {

namespace {

/// Colours are 0xRRGGBB.
struct ClubRow {
    const char* Id;
    // Differs from row to row; if two rows shared a number, `TileForMotif` would find just the
    // first.
    std::int32_t Motif;
    std::uint32_t Home;
    std::uint32_t Accent;
    std::uint32_t Shorts;
    // Must equal an `Id` in `ClubShoes`. `ShoeCatalog::ForOpponent` answers an unknown id with a
    // fallback pair, so a mistyped one raises no error.
    const char* ShoeId;
};

// The order matters: a row's index is the tile that `TileForMotif` returns, so inserting or moving
// a row shifts the tiles of those after it.
constexpr ClubRow Clubs[] = {
    {"local_club", 8, 0xBF4334, 0xF4D6A4, 0x1D2938, "opponent-local-club-shoes"},
    {"river_hawks", 24, 0x245570, 0x38DED3, 0x142C3B, "opponent-river-hawks-shoes"},
    {"heavy_hitters", 4, 0xAD3328, 0xFF7A24, 0x211F2D, "opponent-heavy-hitters-shoes"},
    {"floor_defense", 1, 0x2368AB, 0x63F3F0, 0x101F3D, "opponent-floor-defense-shoes"},
    {"foxes", 19, 0xC05A27, 0xFFBA57, 0x1C2029, "opponent-foxes-shoes"},
    {"net_wall", 9, 0x3A4651, 0x80DFD9, 0x121C26, "opponent-net-wall-shoes"},
    {"vipers", 13, 0x285338, 0xBFFF34, 0x101E18, "opponent-vipers-shoes"},
    {"guardians", 17, 0x214E70, 0xEFD080, 0x142335, "opponent-guardians-shoes"},
    {"falcons", 14, 0x7A293D, 0xFF726D, 0x241A29, "opponent-falcons-shoes"},
    {"storm", 15, 0x31366B, 0x9AEBFF, 0x181C32, "opponent-storm-shoes"},
    {"shadows", 22, 0x232735, 0xBE91FF, 0x151522, "opponent-shadows-shoes"},
    {"titans", 6, 0x3A3F47, 0xFFC947, 0x22252D, "opponent-titans-shoes"},
    {"phoenix", 23, 0xAC3A47, 0xFFAF45, 0x261724, "opponent-phoenix-shoes"},
    {"quick_tempo", 5, 0x146C71, 0x54F6B2, 0x122C2D, "opponent-quick-tempo-shoes"},
    {"wolves", 11, 0x536777, 0xDCECF8, 0x1B2935, "opponent-wolves-shoes"},
    {"dragons", 16, 0x8C2731, 0xFFCE58, 0x301921, "opponent-dragons-shoes"},
    {"monarchs", 12, 0x612D78, 0xF6B7EB, 0x2B1C3B, "opponent-monarchs-shoes"},
    {"balanced_finalist", 3, 0x205842, 0xB9FFDA, 0x142720, "opponent-balanced-finalist-shoes"},
};

struct ShoeRow {
    const char* Id;
    const char* Name;
    std::int32_t Design;
    std::uint32_t Upper;
    std::uint32_t Sole;
    std::uint32_t Band;
    std::uint32_t Heel;
};

// In the order of `Clubs`, with designs that run without a gap from `FirstShoeDesign` to
// `LastShoeDesign`: 18 rows from 802 end at 819.
constexpr ShoeRow ClubShoes[] = {
    {"opponent-local-club-shoes", "Founders Court", 802, 0xECE4D4, 0x22314A, 0xD65B43, 0xBF9A67},
    {"opponent-river-hawks-shoes", "River Flight", 803, 0x17343E, 0xE7EFEA, 0x38DED3, 0x477B8F},
    {"opponent-heavy-hitters-shoes", "Heatwave", 804, 0x3B1922, 0xF2DEC4, 0xFF7A24, 0xC95330},
    {"opponent-floor-defense-shoes", "Undertow", 805, 0x1C3870, 0xF4EFE7, 0x63F3F0, 0x447BAF},
    {"opponent-foxes-shoes", "Quickfire", 806, 0xEEE6D7, 0x1C2029, 0xFF8A39, 0xDB582B},
    {"opponent-net-wall-shoes", "Ironclad", 807, 0x202830, 0xEEEFEA, 0x7EE8E0, 0x657B8C},
    {"opponent-vipers-shoes", "Venom Edge", 808, 0x14251C, 0xE8F0D2, 0xBFFF34, 0x497748},
    {"opponent-guardians-shoes", "Sentinel", 809, 0x162338, 0xF4ECDE, 0xEFD080, 0x4777A0},
    {"opponent-falcons-shoes", "Skyblade", 810, 0x2C172D, 0xEEE8E2, 0xFF726D, 0xA34E6A},
    {"opponent-storm-shoes", "Eye of Storm", 811, 0x212744, 0xE3EFF5, 0x9AEBFF, 0x627ED4},
    {"opponent-shadows-shoes", "Ghost Shift", 812, 0x161523, 0x65748F, 0xBE91FF, 0x66539C},
    {"opponent-titans-shoes", "Colossus", 813, 0x30333A, 0xF3EBCE, 0xFFC947, 0x847550},
    {"opponent-phoenix-shoes", "Rise Again", 814, 0x331622, 0xFFE8CF, 0xFFAF45, 0xDB5260},
    {"opponent-quick-tempo-shoes", "Spin Velocity", 815, 0x153935, 0xE8F5E9, 0x54F6B2, 0x3C9991},
    {"opponent-wolves-shoes", "Pack Signal", 816, 0x2D3E50, 0xDDE9EF, 0xA9DFFD, 0x748FA4},
    {"opponent-dragons-shoes", "Dragon Strike", 817, 0x3A1722, 0xEFDDAC, 0xFFCE58, 0xB8453C},
    {"opponent-monarchs-shoes", "Royal Court", 818, 0xEAE6EF, 0x352442, 0xD789D1, 0x734E9D},
    {"opponent-balanced-finalist-shoes", "Summit Elite", 819, 0xE9EEE6, 0x183323, 0x83DFB0, 0x459F77},
};

} // namespace

const std::vector<OpponentKitDefinition>& OpponentWardrobe::Kits() {
    static const std::vector<OpponentKitDefinition> kits = [] {
        std::vector<OpponentKitDefinition> clubs;
        // The rows hold no away colour, so each club gets the same chalk one. The braces fill the
        // fields by position, and swapping two colours would still compile.
        for (const ClubRow& row : Clubs)
            clubs.push_back({row.Id, row.Motif, Hex(row.Home), OpponentKitCatalog::Chalk, Hex(row.Accent),
                             Hex(row.Shorts), row.ShoeId});
        return clubs;
    }();
    return kits;
}

const std::vector<ShoeDefinition>& OpponentWardrobe::Shoes() {
    static const std::vector<ShoeDefinition> shoes = [] {
        std::vector<ShoeDefinition> pairs;
        // `Start` does not give these pairs to the player: `ShoeCatalog::Owns` searches
        // `ShoeCatalog::All`, which leaves them out.
        for (const ShoeRow& row : ClubShoes)
            pairs.emplace_back(ShoeDeclaration{row.Id, row.Name, ShoeCut::Low, KitSource::Start, "", KitSet::Club,
                                               Hex(row.Upper), Hex(row.Sole), Hex(row.Band), Hex(row.Heel),
                                               row.Design});
        return pairs;
    }();
    return shoes;
}

const OpponentKitDefinition& OpponentWardrobe::ForTeam(std::string_view id) {
    const auto found = std::find_if(Kits().begin(), Kits().end(), [&](const auto& kit) { return kit.Id == id; });
    // The comparison is exact, so a different case or an empty id ends here too.
    if (found == Kits().end()) throw base::ArgumentError("Unknown authored opponent: " + std::string(id));
    return *found;
}

// Motif 4 is on the third row and gives 2; motif 2 is on no row and gives -1, which a caller must
// rule out before using the result as an index.
std::int32_t OpponentWardrobe::TileForMotif(std::int32_t motif) {
    const auto found = std::find_if(Kits().begin(), Kits().end(), [&](const auto& kit) { return kit.Motif == motif; });
    return found == Kits().end() ? -1 : static_cast<std::int32_t>(found - Kits().begin());
}

} // namespace app
