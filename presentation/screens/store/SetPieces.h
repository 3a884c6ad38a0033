#pragma once

#include <string>
#include <vector>

#include "app/catalogues/KitCatalog.h"
#include "app/catalogues/ShoeCatalog.h"
#include "app/economy/StoreCatalog.h"
#include "app/profile/ProfileData.h"

namespace presentation {

/// What belongs to a collection, as far as it is still sold.
struct SetPieces {
    explicit SetPieces(app::KitSet set) : Kits(app::KitCatalog::OfSet(set)), Shoes(app::ShoeCatalog::OfSet(set)) {
        std::erase_if(Kits, [](const app::KitDefinition* kit) { return app::StoreCatalog::Retired(*kit); });
        std::erase_if(Shoes, [](const app::ShoeDefinition* shoe) { return app::StoreCatalog::Retired(*shoe); });
    }

    /// Empty when it has none.
    std::string FirstKit() const { return Kits.empty() ? std::string() : Kits.front()->Id; }
    /// What its shoes are shown with.
    const app::KitDefinition& WornWith(const app::ProfileData& profile) const {
        return Kits.empty() ? app::KitCatalog::Resolve(profile.EquippedKitId) : *Kits.front();
    }

    std::vector<const app::KitDefinition*> Kits;
    std::vector<const app::ShoeDefinition*> Shoes;
};

} // namespace presentation
