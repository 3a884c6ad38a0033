#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "app/catalogues/KitSet.h"
#include "app/profile/ProfileTypes.h"

namespace app {

struct KitDefinition;
struct ProfileData;
struct ShoeDefinition;

// Reference prices are US dollars to compare values with; what the player pays comes from the platform's store.

struct GemPack {
    std::string ProductId;
    std::string DisplayName;
    std::int32_t Gems;
    std::string ReferencePrice;
    /// No longer sold when false, but still credited.
    bool Listed;
};

struct GoldPack {
    std::string ProductId;
    std::string DisplayName;
    std::int32_t Gold;
    std::string ReferencePrice;
};

struct StarterPack {
    std::string ProductId;
    std::int32_t Gems;
    std::int32_t Gold;
    std::string ReferencePrice;
};

/// Gold and a King bag, offered once a league is won.
struct TrophyOffer {
    std::int32_t League;
    std::int32_t Gold;
    /// The price.
    std::int32_t Gems;
};

struct BagOffer {
    BagType Type;
    /// The price at the start of the career.
    std::int32_t Gems;

    std::int32_t GemsAt(std::int32_t stage) const;
    std::int32_t GemsFor(const ProfileData& profile) const;
};

struct GiftStep {
    std::int32_t Gold;
    std::int32_t Gems;

    bool operator==(const GiftStep&) const = default;
};

/// Gold for gems.
struct GoldTier {
    std::int32_t Gold;
    std::int32_t Gems;
};

/// What the store sells and what the daily gift gives.
class StoreCatalog {
public:
    struct SetOffer {
        KitSet Set;
        /// The most that the whole set costs.
        std::int32_t GemPrice;
    };

    static constexpr std::size_t MaxLedgerEntries = 128;
    static constexpr std::string_view Prefix = "com.velbrix.brimvale.gems.";
    static constexpr std::string_view GoldPrefix = "com.velbrix.brimvale.gold.";
    static constexpr double GoldPerGem = 4.0;
    static constexpr std::int32_t SetPrice = 350;
    static constexpr float SetDiscount = 0.22f;
    static constexpr std::int32_t KitPrice = 150;
    static constexpr std::int32_t ShoePrice = 150;
    static constexpr std::int32_t GiftLadderSteps = 28;
    /// After the last step the ladder goes on from here.
    static constexpr std::int32_t GiftLoopStartIndex = 14;
    static constexpr double GiftStreakStep = 0.1;
    static constexpr double GiftStreakCap = 2.0;

    static const std::vector<GemPack>& GemPacks();
    static const std::vector<GoldPack>& GoldPacks();
    static const StarterPack& Starter();
    static const std::vector<std::string>& StarterKitIds();
    static const std::vector<std::string>& StarterShoeIds();
    /// By league.
    static const std::vector<TrophyOffer>& TrophyOffers();
    static const std::vector<SetOffer>& SetOffers();
    static const std::vector<KitSet>& RetiredSets();
    static const std::vector<std::string>& RetiredKitIds();
    static const std::vector<std::string>& RetiredShoeIds();
    static const std::vector<BagOffer>& BagOffers();
    static const std::vector<GoldTier>& GoldTiers();
    static const std::vector<GiftStep>& GiftLadder();

    static std::vector<GemPack> ListedGemPacks();
    // Null when nothing of that kind is sold.
    static const GemPack* FindPack(std::string_view productId);
    static const GoldPack* FindGoldPack(std::string_view productId);
    static const SetOffer* Offer(KitSet set);
    static const BagOffer* FindBagOffer(BagType type);
    static std::vector<std::string> ConsumableProductIds(bool includeRetired);
    /// What a bundle costs whose pieces cost `full`.
    static std::int32_t Discounted(std::int32_t full);
    /// The price of a single piece; absent when it is not sold.
    static std::optional<std::int32_t> KitOffer(const KitDefinition& kit);
    static std::optional<std::int32_t> ShoeOffer(const ShoeDefinition& shoe);
    /// No longer sold.
    static bool Retired(const KitDefinition& kit);
    static bool Retired(const ShoeDefinition& shoe);

    /// The gift that follows so many earlier ones.
    static std::int32_t GiftIndex(std::int32_t claimed);
    static const GiftStep& Gift(std::int32_t claimed);
    static double GiftStreakBoost(std::int32_t streak);
    static std::int32_t Boosted(std::int32_t amount, std::int32_t streak);

    /// The product in analytics; 0 for an unknown one.
    static std::int32_t ProductCode(std::string_view productId);
    static std::int32_t GemFinishPrice(std::int32_t remainingSeconds);
};

} // namespace app
