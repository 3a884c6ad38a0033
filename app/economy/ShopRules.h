#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace app {

struct CardDefinition;
struct ProfileData;
struct ShopOfferData;

/// The cards that the store offers for gold each day. The same profile and day always give the same offers.
class ShopRules {
public:
    static constexpr std::size_t Slots = 3;
    static constexpr std::size_t MaxStoredSlots = 6;
    static constexpr std::int32_t PurchasesPerDay = 1;
    static constexpr std::int32_t CommonCopiesPerOffer = 4;

    static std::uint64_t Seed(std::string_view profileId, std::string_view localDay);
    static std::vector<ShopOfferData> Roll(const ProfileData& profile, std::string_view localDay);

    static std::int32_t Tier(std::int32_t targetLevel);
    static std::int32_t Copies(const CardDefinition& card);
    static std::int32_t GoldPrice(std::int32_t targetLevel);
    /// The level that the copies lead to.
    static std::int32_t TargetLevel(const ProfileData& profile, const CardDefinition& card);
    static ShopOfferData Offer(const ProfileData& profile, const CardDefinition& card);
    static bool Offerable(const ProfileData& profile, const CardDefinition& card);
    /// The owned card that lacks the fewest copies for its next level, or null.
    static const CardDefinition* ClosestToDone(const ProfileData& profile);
    /// The gold that the cheapest upgrade needs whose copies are there; the largest number when there is none.
    static std::int32_t CheapestReadyUpgradeGold(const ProfileData& profile);
    /// Copies that the card cannot use become gold.
    static void GrantCopies(ProfileData& profile, const CardDefinition& card, std::int32_t copies);
};

} // namespace app
