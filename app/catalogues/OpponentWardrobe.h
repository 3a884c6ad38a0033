#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "app/catalogues/KitColor.h"
#include "app/catalogues/ShoeDefinition.h"

namespace app {

/// The colours and shoes of a computer club.
struct OpponentKitDefinition {
    /// The club's id, as in the team catalogue.
    std::string Id;
    /// Which artwork is on the kit, from 1 to 24.
    std::int32_t Motif = 0;
    KitColor Home;
    KitColor Away;
    KitColor Accent;
    KitColor Shorts;
    std::string ShoeId;
};

/// What the 18 authored computer clubs wear.
class OpponentWardrobe {
public:
    static constexpr std::int32_t FirstShoeDesign = 802;
    static constexpr std::int32_t LastShoeDesign = 819;

    static const std::vector<OpponentKitDefinition>& Kits();
    /// In the order of `Kits`.
    static const std::vector<ShoeDefinition>& Shoes();
    /// Raises `ArgumentError` for any other club.
    static const OpponentKitDefinition& ForTeam(std::string_view id);
    /// Where a motif stands in the sheet of kit art, or -1.
    static std::int32_t TileForMotif(std::int32_t motif);
};

} // namespace app
