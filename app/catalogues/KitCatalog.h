#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "app/catalogues/KitDefinition.h"

namespace app {

struct ProfileData;

/// Every kit that the player's club can wear.
class KitCatalog {
public:
    static constexpr std::string_view DefaultId = "harbor";
    static constexpr std::string_view SupporterId = "supporter";
    static constexpr std::string_view UnbeatenId = "unbeaten";
    static constexpr std::string_view CenturyId = "century";
    static constexpr std::string_view CrownId = "crown";
    static constexpr std::string_view ShutoutId = "shutout";
    static constexpr std::string_view QuayId = "quay";
    static constexpr std::string_view RidgeId = "ridge";
    static constexpr std::string_view SplitId = "split";
    /// The wins that earn the kit "century".
    static constexpr std::int32_t CenturyWins = 100;

    static constexpr KitColor LiberoDefault{0.99f, 0.79f, 0.13f};
    static constexpr KitColor OpponentShirt{0.96f, 0.26f, 0.15f};
    static constexpr KitColor OpponentLiberoDefault{0.94f, 0.96f, 0.89f};
    /// For the other club's libero against kits with a light shirt.
    static constexpr KitColor OpponentLiberoDark{0.12f, 0.23f, 0.28f};

    static constexpr KitColor Cobalt{0.06f, 0.38f, 0.86f};
    static constexpr KitColor Chalk{0.93f, 0.96f, 0.98f};
    static constexpr KitColor Navy{0.07f, 0.10f, 0.18f};
    static constexpr KitColor Green{0.07f, 0.42f, 0.22f};
    static constexpr KitColor Violet{0.42f, 0.10f, 0.70f};
    static constexpr KitColor Mint{0.40f, 0.93f, 0.80f};
    static constexpr KitColor Indigo{0.05f, 0.05f, 0.55f};
    static constexpr KitColor Sky{0.45f, 0.65f, 1.00f};
    static constexpr KitColor Teal{0.08f, 0.58f, 0.60f};
    static constexpr KitColor Amber{0.98f, 0.62f, 0.05f};
    static constexpr KitColor Ink{0.10f, 0.06f, 0.16f};
    static constexpr KitColor Magenta{0.98f, 0.05f, 0.98f};
    static constexpr KitColor Aqua{0.05f, 0.79f, 0.98f};
    static constexpr KitColor Palm{0.25f, 0.72f, 0.25f};
    static constexpr KitColor Gold{0.85f, 0.62f, 0.12f};

    // What `KitColor::Distance` must reach, or stay within.
    static constexpr float MinTrimContrast = 1.0f;
    static constexpr float MinNumberContrast = 1.2f;
    static constexpr float MinShirtDistanceFromOpponent = 1.2f;
    static constexpr float MinLiberoDistanceFromOpponentLibero = 0.6f;
    static constexpr float MinKitSeparation = 0.6f;
    static constexpr float MinShortsContrast = 0.6f;
    static constexpr float MinGradientTravel = 0.6f;
    static constexpr float MaxGradientTravel = 2.4f;

    /// Never empty; the first is the default kit.
    static const std::vector<const KitDefinition*>& All();
    /// Null when no kit has that id.
    static const KitDefinition* Find(std::string_view id);
    /// The default kit when no kit has that id.
    static const KitDefinition& Resolve(std::string_view id);
    static KitColor Shirt(std::string_view id) { return Resolve(id).Shirt; }
    static KitColor Libero(std::string_view id) { return Resolve(id).Libero; }
    static std::vector<const KitDefinition*> OfSet(KitSet set);
    static const std::vector<const KitDefinition*>& Equippable() { return All(); }

    static bool Owns(const ProfileData& profile, std::string_view kitId);
    /// The id itself when a kit has it, else the default kit's.
    static std::string ResolvePresentation(std::string_view requested);
    /// The kit awarded for winning a career league, 0 to 2.
    static std::string_view ChapterKitId(std::int32_t chapter);

    /// What the other club's libero wears against the user's kit.
    static KitColor OpponentLibero(std::string_view userKitId);

    struct LiberoColours {
        KitColor Shirt;
        KitColor Trim;
        /// The shirt numbers.
        KitColor Ink;
    };
    static LiberoColours LiberoDesign(const KitDefinition& kit);
    /// The shoulders of the libero's shirt, when the kit has a gradient.
    static std::optional<KitColor> LiberoGradient(const KitDefinition& kit);
    static KitPattern LiberoPattern(const KitDefinition& kit);

private:
    /// Those that belong to no themed collection.
    static std::vector<KitDefinition> OwnKits();
};

} // namespace app
