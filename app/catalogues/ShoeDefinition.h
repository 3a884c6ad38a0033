#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "app/catalogues/KitColor.h"
#include "app/catalogues/KitSet.h"

namespace app {

enum class ShoeCut : std::int32_t { Low = 0, High = 1 };

/// A shoe as a catalogue's table declares it.
struct ShoeDeclaration {
    std::string Id;
    std::string Name;
    ShoeCut Cut = ShoeCut::Low;
    KitSource Source = KitSource::Shop;
    std::string UnlockHint = {};
    KitSet Set = KitSet::Club;
    KitColor Upper = {};
    KitColor Sole = {};
    std::optional<KitColor> Band = {};
    std::optional<KitColor> Heel = {};
    std::int32_t Design = 0;
};

/// A pair of shoes. The catalogue owns it and never changes it.
struct ShoeDefinition {
    explicit ShoeDefinition(ShoeDeclaration declared);

    std::string Id;
    /// English.
    std::string DisplayName;
    ShoeCut Cut;
    KitColor Upper;
    KitColor Sole;
    /// The stripe; when absent, `ShoeCatalog::Stripe` chooses it to go with the kit.
    std::optional<KitColor> Band;
    KitSource Source;
    KitSet Set;
    /// Chooses printed artwork; 0 for none.
    std::int32_t Design;
    KitColor Heel;

    /// How to get the shoes, in the player's language.
    std::string UnlockHint() const;
    /// The drawing of the fifteen basic shoes, from 1; 0 for all others.
    std::int32_t Pattern() const;

private:
    std::string _unlockHint;
};

} // namespace app
