#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "app/economy/CardCatalog.h"

namespace app {
struct BagData;
}

namespace presentation {

/// A card that came out of a bag.
struct RevealEntry {
    const app::CardDefinition* Card = nullptr;
    /// With those that were turned into gold.
    std::int32_t Copies = 0;
    bool IsNew = false;
    /// Copies that nobody needs any more, paid in gold instead.
    std::int32_t Converted = 0;
};

/// What one opening brought.
struct BagReveal {
    std::string Title;
    app::BagType Type = app::BagType::Small;
    /// Gained in all.
    std::int32_t Gold = 0;
    std::int32_t Gems = 0;
    /// The part of `Gold` that does not come from converted copies; none shows all of it as the bag's own.
    std::optional<std::int32_t> BaseGold;
    /// In the order in which they are shown.
    std::vector<RevealEntry> Entries;

    /// The cards of a bag for the club as it is before the opening; what it gains is not known yet.
    static BagReveal RevealFor(const app::ProfileData& before, const app::BagData& bag);

    /// A rolled bag holds gold in place of copies that were of no use even then. This gives that gold its cards back:
    /// always the same ones for the same bag.
    void AddConvertedCards(const app::ProfileData& before, const app::BagData& bag);
    std::int32_t ConvertedGold() const;
};

} // namespace presentation
