#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "app/catalogues/KitColor.h"
#include "app/catalogues/KitSet.h"

namespace app {

/// The print on a shirt.
enum class KitPattern : std::int32_t {
    None = 0,
    ChestBand = 1,
    Sash = 2,
    Hoops = 3,
    SidePanels = 4,
    ShoulderYoke = 5,
    Halves = 6,
    Placket = 7,
    Chevron = 8,
    Blade = 9,
    Zigzag = 10,
    Pinstripe = 11,
    Halftone = 12,
    SpeedStripes = 13,
};

/// A kit as a catalogue's table declares it. What is absent follows from the rest.
struct KitDeclaration {
    std::string Id;
    std::string Name;
    KitSource Source = KitSource::Shop;
    std::string UnlockHint = {};
    KitPattern Pattern = KitPattern::None;
    KitSet Set = KitSet::Club;
    KitColor Shirt = {};
    KitColor Trim = {};
    std::optional<KitColor> Shorts = {};
    std::optional<KitColor> Number = {};
    std::optional<KitColor> Gradient = {};
    std::optional<KitColor> OpponentLibero = {};
    std::optional<KitColor> Libero = {};
    std::int32_t Design = 0;
    std::optional<KitColor> Accent = {};
};

/// A kit that the player's club can wear. The catalogue owns it and never changes it.
struct KitDefinition {
    explicit KitDefinition(KitDeclaration declared);

    std::string Id;
    /// English.
    std::string DisplayName;
    KitColor Shirt;
    KitColor Trim;
    KitColor Shorts;
    /// The libero's shirt.
    KitColor Libero;
    /// What the other club's libero has to wear against this kit.
    std::optional<KitColor> OpponentLiberoOverride;
    KitSource Source;
    KitPattern Pattern;
    /// The shoulders of a shirt in two colours.
    std::optional<KitColor> Gradient;
    KitSet Set;
    /// The shirt numbers; when absent, whatever can be read.
    std::optional<KitColor> Number;
    /// Chooses printed artwork; 0 for none.
    std::int32_t Design;
    KitColor Accent;

    /// The libero wears the club's colours swapped.
    KitColor LiberoTrim() const { return Shirt; }
    KitColor Shoulder() const { return Gradient.value_or(Shirt); }
    /// How to get the kit, in the player's language.
    std::string UnlockHint() const;

    /// The libero's shirt when a kit declares none: the first of its colours that stands out from the shirt.
    static KitColor SwappedLibero(KitColor shirt, KitColor trim, KitColor accent, std::optional<KitColor> number);

private:
    std::string _unlockHint;
};

} // namespace app
