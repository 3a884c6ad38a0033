#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "app/economy/StoreCatalog.h"
#include "app/profile/ProfileData.h"

namespace app {

enum class ShopRefusalReason : std::int32_t {
    None = 0,
    NoSuchOffer = 1,
    BoughtToday = 2,
    NoUse = 3,
    ComeBackTomorrow = 4,
    NotEnoughGold = 5,
    /// The purchase would leave too little gold for an upgrade that is ready.
    UpgradeReserve = 6,
};

/// The kits and shoes of a set or a pack that a profile lacks, of those still sold.
struct MissingPieces {
    std::vector<std::string> KitIds;
    std::vector<std::string> ShoeIds;

    std::int32_t Count() const { return static_cast<std::int32_t>(KitIds.size() + ShoeIds.size()); }
    void GrantTo(ProfileData& profile) const;
};

/// How purchases and the daily gift change a profile. A `...Refusal` tells why a purchase is not possible, as an
/// English text that `RefusalText` translates, or is empty; the purchase itself asks again and answers false when
/// refused. Run the changing operations inside `ProfileRepository::TryUpdate`.
class StoreService {
public:
    static constexpr std::string_view Unavailable = "Unavailable";
    static constexpr std::string_view Owned = "Owned";
    static constexpr std::string_view NotEnoughGems = "Not enough gems";

    /// Credits a purchase from the platform's store; false when it was credited before or the product is unknown.
    bool CreditGemPurchase(ProfileData& profile, const std::string& transactionId, const std::string& productId,
                           const std::string& localDay);
    /// The same for all that was bought for a club which its player has left for this one. False when there was nothing
    /// to credit.
    bool CreditPurchasesOf(const ProfileData& left, ProfileData& profile);
    /// What was bought for the one club, and not for the other.
    static std::vector<GemPurchaseData> PurchasesOnlyIn(const ProfileData& left, const ProfileData& profile);
    /// What the starter pack would add to the club's wardrobe.
    static MissingPieces MissingOfStarter(const ProfileData& profile);
    /// Gives owners of the starter pack the designs that belong to it.
    static void GrantStarterDesigns(ProfileData& profile);

    static bool CanClaimGift(const ProfileData& profile, const std::string& localDay);
    /// Returns what it paid; raises `InvalidOperationError` when today's gift was claimed already.
    GiftStep ClaimGift(ProfileData& profile, const std::string& localDay);
    static std::int32_t StreakIfClaimed(const ProfileData& profile, const std::string& localDay);
    static std::int32_t CurrentStreak(const ProfileData& profile, const std::string& localDay);

    /// Makes new card offers on a new day.
    void RefreshShop(ProfileData& profile, const std::string& localDay);
    static std::int32_t ShopPurchasesToday(const ProfileData& profile);
    /// How many of today's cards the club can still buy once it has the gold.
    static std::int32_t ShopPurchasesLeft(const ProfileData& profile);
    static ShopRefusalReason ShopRefusalReasonOf(const ProfileData& profile, std::int32_t slot);
    static std::string_view RefusalId(ShopRefusalReason reason);
    static std::string_view ShopRefusal(const ProfileData& profile, std::int32_t slot);
    /// In the player's language; a text that is no refusal comes back unchanged.
    static std::string RefusalText(std::string_view refusal);
    static bool PickWantsOnlyGold(const ProfileData& profile, std::int32_t slot);
    bool TryBuyShopOffer(ProfileData& profile, std::int32_t slot);

    static MissingPieces Missing(const ProfileData& profile, KitSet set);
    /// Adds the missing pieces to what the profile owns.
    static void GrantMissing(ProfileData& profile, KitSet set);
    static std::string_view SetRefusal(const ProfileData& profile, KitSet set);
    static std::int32_t SetGemPrice(const ProfileData& profile, KitSet set);
    /// What the missing pieces cost one by one.
    static std::int32_t SetSinglesPrice(const ProfileData& profile, KitSet set);
    bool TryBuySet(ProfileData& profile, KitSet set);

    static std::string_view KitRefusal(const ProfileData& profile, const std::string& kitId);
    bool TryBuyKit(ProfileData& profile, const std::string& kitId);
    static std::string_view ShoeRefusal(const ProfileData& profile, const std::string& shoeId);
    bool TryBuyShoe(ProfileData& profile, const std::string& shoeId);
    static std::string_view LookRefusal(const ProfileData& profile, const std::string& lookId);
    bool TryBuyLook(ProfileData& profile, const std::string& lookId);

    static bool CanSpendGems(const ProfileData& profile, std::int32_t gems);
    bool TrySpendGems(ProfileData& profile, std::int32_t gems);
    bool TryBuyGoldWithGems(ProfileData& profile, std::int32_t tierIndex);
    /// The bag is opened at once; what was in it is returned, or nothing when refused.
    std::optional<BagData> TryBuyBag(ProfileData& profile, BagType type, std::int64_t nowUtcTicks);
    bool TryFinishBagWithGems(ProfileData& profile, std::string_view bagId, std::int64_t nowUtcTicks);

    /// Null when there is none.
    static const TrophyOffer* OpenTrophyOffer(const ProfileData& profile);
    /// The King bag that came with it, opened, or nothing when refused.
    std::optional<BagData> TryBuyTrophyOffer(ProfileData& profile, std::int32_t league, std::int64_t nowUtcTicks);
};

} // namespace app
