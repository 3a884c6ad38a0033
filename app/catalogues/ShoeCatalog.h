#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "app/catalogues/KitDefinition.h"
#include "app/catalogues/ShoeDefinition.h"

namespace app {

struct ProfileData;

/// Every pair of shoes that the player can own, and what opponents wear.
class ShoeCatalog {
public:
    static constexpr std::string_view DefaultId = "court";
    /// The `KitColor::Distance` from the upper that a stripe in a kit's colour must reach.
    static constexpr float MinShoeContrast = 1.0f;

    /// Never empty; the first is the default pair.
    static const std::vector<const ShoeDefinition*>& All();
    /// Null when no shoe has that id.
    static const ShoeDefinition* Find(std::string_view id);
    /// The default pair when no shoe has that id.
    static const ShoeDefinition& Resolve(std::string_view id);
    static std::vector<const ShoeDefinition*> OfSet(KitSet set);

    static bool Owns(const ProfileData& profile, std::string_view shoeId);
    /// The id itself when the profile owns the shoe, else the default pair's.
    static std::string ResolvePresentation(const ProfileData& profile, std::string_view requested);

    static KitColor Stripe(const ShoeDefinition& shoe, const KitDefinition& kit);
    /// What a computer club wears for the shoe id of its kit; never one of `All`.
    static const ShoeDefinition& ForOpponent(std::string_view id);
};

} // namespace app
