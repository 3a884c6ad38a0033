/*
 * Takes gems from a profile and gives designs, gold or bags for them. A kit, shoe, look or set is
 * first turned into a DesignOffer, which joins price and ownership, so that the refusal shown
 * beforehand and the later payment rest on the same test. Gold, bags and trophy offers pay through
 * TrySpendGems instead. Either way the gems are taken first, and goods are added after that has
 * succeeded. Bags bought alone or with a trophy offer end in RollAndOpen, which stores and opens
 * them in the same call.
 */
#include <algorithm>

#include "app/catalogues/ClubLooks.h"
#include "app/catalogues/KitCatalog.h"
#include "app/catalogues/ShoeCatalog.h"
#include "app/economy/BagRules.h"
#include "app/economy/StoreService.h"
#include "app/profile/career/CareerCatalog.h"
#include "app/profile/rewards/BagAndCardOperations.h"
#include "app/profile/rewards/ProgressionService.h"
#include "base/Lists.h"
#include "base/Numbers.h"

namespace app {
namespace {

/// A design as it is offered to one profile.
struct DesignOffer {
    /// Absent when it is not sold.
    std::optional<std::int32_t> Price;
    bool Owned = false;

    // The order decides which text wins: an owned design says so even when the gems would not
    // reach. A default DesignOffer, as returned for an unknown id, is unavailable.
    std::string_view Refusal(const ProfileData& profile) const {
        if (!Price) return StoreService::Unavailable;
        if (Owned) return StoreService::Owned;
        return StoreService::CanSpendGems(profile, *Price) ? std::string_view() : StoreService::NotEnoughGems;
    }
    // Price can be read here because Refusal is never empty without one. The caller adds the
    // design itself once this returns true.
    bool TryPay(ProfileData& profile) const {
        if (!Refusal(profile).empty()) return false;
        profile.Gems -= *Price;
        return true;
    }
};

// The catalogue is asked first since SetGemPrice gives 0 for a set without an offer, which would
// otherwise look like a price.
DesignOffer OfferOf(const ProfileData& profile, KitSet set) {
    if (!StoreCatalog::Offer(set)) return {};
    return {StoreService::SetGemPrice(profile, set), StoreService::Missing(profile, set).Count() == 0};
}

DesignOffer KitOffer(const ProfileData& profile, const std::string& id) {
    const KitDefinition* kit = KitCatalog::Find(id);
    if (!kit) return {};
    return {StoreCatalog::KitOffer(*kit), KitCatalog::Owns(profile, id)};
}

DesignOffer ShoeOffer(const ProfileData& profile, const std::string& id) {
    const ShoeDefinition* shoe = ShoeCatalog::Find(id);
    if (!shoe) return {};
    return {StoreCatalog::ShoeOffer(*shoe), ShoeCatalog::Owns(profile, id)};
}

DesignOffer LookOffer(const ProfileData& profile, const std::string& id) {
    const LookDefinition* look = ClubLooks::Find(id);
    if (!look || look->Source != KitSource::Shop) return {};
    return {look->GemPrice, ClubLooks::Owns(profile, *look)};
}

/// A bag that was paid for does not wait.
BagData RollAndOpen(ProfileData& profile, BagType type, std::int64_t nowUtcTicks) {
    // Counting before the seed is made gives two bags bought at the same tick different seeds: the
    // multiplier is odd, so different counts give different 64-bit products.
    profile.BagsBought = base::CheckedAdd(profile.BagsBought, 1);
    const std::uint64_t seed = static_cast<std::uint64_t>(nowUtcTicks) ^
                               (static_cast<std::uint64_t>(profile.BagsBought) * 0x9E3779B97F4A7C15u);
    BagData bag = BagRules::Roll(profile, type, base::NewIdentifier(), {}, seed, {}, BagRules::ManySlotBagsBefore);
    bag.DurationSeconds = 0;
    profile.Bags.push_back(bag);
    // The caller has taken the gems by now, so a failure can no longer be answered as a refusal.
    // The opening works on the profile by id; the local copy is what the buyer gets back.
    if (!ProgressionService().TryOpenBag(profile, bag.Id, nowUtcTicks))
        throw base::InvalidOperationError("A bought bag must open.");
    return bag;
}

bool IsTrophyOfferOpen(const ProfileData& profile, const TrophyOffer& offer) {
    const std::string& chapter = CareerCatalog::ChapterId(offer.League);
    return CareerCatalog::LeagueWon(profile, offer.League) && !base::Contains(profile.TrophyOffersTaken, chapter);
}

} // namespace

// --- Designs ---

MissingPieces StoreService::Missing(const ProfileData& profile, KitSet set) {
    // Retired kits are left out, so a set can be completed without them.
    MissingPieces missing;
    for (const KitDefinition* kit : KitCatalog::OfSet(set))
        if (!StoreCatalog::Retired(*kit) && !KitCatalog::Owns(profile, kit->Id)) missing.KitIds.push_back(kit->Id);
    for (const ShoeDefinition* shoe : ShoeCatalog::OfSet(set))
        if (!ShoeCatalog::Owns(profile, shoe->Id)) missing.ShoeIds.push_back(shoe->Id);
    return missing;
}

MissingPieces StoreService::MissingOfStarter(const ProfileData& profile) {
    MissingPieces missing{StoreCatalog::StarterKitIds(), StoreCatalog::StarterShoeIds()};
    std::erase_if(missing.KitIds, [&](const std::string& id) { return KitCatalog::Owns(profile, id); });
    std::erase_if(missing.ShoeIds, [&](const std::string& id) { return ShoeCatalog::Owns(profile, id); });
    return missing;
}

// Appends without looking for duplicates, so the lists must be fresh from Missing or
// MissingOfStarter for the same profile.
void MissingPieces::GrantTo(ProfileData& profile) const {
    profile.OwnedKitIds.insert(profile.OwnedKitIds.end(), KitIds.begin(), KitIds.end());
    profile.OwnedShoeIds.insert(profile.OwnedShoeIds.end(), ShoeIds.begin(), ShoeIds.end());
}

void StoreService::GrantMissing(ProfileData& profile, KitSet set) { Missing(profile, set).GrantTo(profile); }

std::string_view StoreService::SetRefusal(const ProfileData& profile, KitSet set) {
    return OfferOf(profile, set).Refusal(profile);
}

std::int32_t StoreService::SetGemPrice(const ProfileData& profile, KitSet set) {
    const StoreCatalog::SetOffer* offer = StoreCatalog::Offer(set);
    if (!offer) return 0;
    // With three pieces missing, the price is the discounted sum of three singles or the set's own
    // price, whichever is lower. A last single piece gets no discount. A complete set has singles
    // of 0, but OfferOf reports it as owned.
    const std::int32_t singles = SetSinglesPrice(profile, set);
    const bool bundle = Missing(profile, set).Count() > 1;
    return std::min(offer->GemPrice, bundle ? StoreCatalog::Discounted(singles) : singles);
}

std::int32_t StoreService::SetSinglesPrice(const ProfileData& profile, KitSet set) {
    // One multiplication covers kits and shoes together, which holds while both cost the same.
    static_assert(StoreCatalog::KitPrice == StoreCatalog::ShoePrice);
    return StoreCatalog::KitPrice * Missing(profile, set).Count();
}

bool StoreService::TryBuySet(ProfileData& profile, KitSet set) {
    if (!OfferOf(profile, set).TryPay(profile)) return false;
    // Missing is worked out again here; paying changed nothing but the gems, so these are the
    // pieces that the price was made from.
    GrantMissing(profile, set);
    return true;
}

std::string_view StoreService::KitRefusal(const ProfileData& profile, const std::string& kitId) {
    return KitOffer(profile, kitId).Refusal(profile);
}

bool StoreService::TryBuyKit(ProfileData& profile, const std::string& kitId) {
    if (!KitOffer(profile, kitId).TryPay(profile)) return false;
    profile.OwnedKitIds.push_back(kitId);
    return true;
}

std::string_view StoreService::ShoeRefusal(const ProfileData& profile, const std::string& shoeId) {
    return ShoeOffer(profile, shoeId).Refusal(profile);
}

bool StoreService::TryBuyShoe(ProfileData& profile, const std::string& shoeId) {
    if (!ShoeOffer(profile, shoeId).TryPay(profile)) return false;
    profile.OwnedShoeIds.push_back(shoeId);
    return true;
}

std::string_view StoreService::LookRefusal(const ProfileData& profile, const std::string& lookId) {
    return LookOffer(profile, lookId).Refusal(profile);
}

bool StoreService::TryBuyLook(ProfileData& profile, const std::string& lookId) {
    if (!LookOffer(profile, lookId).TryPay(profile)) return false;
    profile.OwnedLookIds.push_back(lookId);
    return true;
}

// --- Gems ---

bool StoreService::CanSpendGems(const ProfileData& profile, std::int32_t gems) {
    // A negative amount is refused, as subtracting it would add gems.
    return gems >= 0 && profile.Gems >= gems;
}

bool StoreService::TrySpendGems(ProfileData& profile, std::int32_t gems) {
    if (!CanSpendGems(profile, gems)) return false;
    profile.Gems -= gems;
    return true;
}

bool StoreService::TryBuyGoldWithGems(ProfileData& profile, std::int32_t tierIndex) {
    const std::vector<GoldTier>& tiers = StoreCatalog::GoldTiers();
    if (tierIndex < 0 || tierIndex >= std::ssize(tiers)) return false;
    const GoldTier& tier = tiers[static_cast<std::size_t>(tierIndex)];
    if (!TrySpendGems(profile, tier.Gems)) return false;
    profile.Credits = base::CheckedAdd(profile.Credits, tier.Gold);
    return true;
}

// --- Bags ---

std::optional<BagData> StoreService::TryBuyBag(ProfileData& profile, BagType type, std::int64_t nowUtcTicks) {
    const BagOffer* offer = StoreCatalog::FindBagOffer(type);
    if (!offer || !TrySpendGems(profile, offer->GemsFor(profile))) return std::nullopt;
    return RollAndOpen(profile, type, nowUtcTicks);
}

bool StoreService::TryFinishBagWithGems(ProfileData& profile, std::string_view bagId, std::int64_t nowUtcTicks) {
    BagRules::Touch(profile, nowUtcTicks);
    BagData* bag = BagAndCardOperations::FindBag(profile, bagId);
    // An unknown bag and one with no time left both give 0 and are refused without payment, so bag
    // is not null further down.
    const std::int32_t left = bag ? BagRules::RemainingSeconds(*bag, nowUtcTicks) : 0;
    if (left == 0 || !TrySpendGems(profile, StoreCatalog::GemFinishPrice(left))) return false;
    BagAndCardOperations::Cut(*bag, left);
    return true;
}

const TrophyOffer* StoreService::OpenTrophyOffer(const ProfileData& profile) {
    for (const TrophyOffer& offer : StoreCatalog::TrophyOffers())
        if (IsTrophyOfferOpen(profile, offer)) return &offer;
    return nullptr;
}

std::optional<BagData> StoreService::TryBuyTrophyOffer(ProfileData& profile, std::int32_t league,
                                                       std::int64_t nowUtcTicks) {
    const std::vector<TrophyOffer>& offers = StoreCatalog::TrophyOffers();
    // The league doubles as the position in the list, so TrophyOffers has to be ordered by league
    // from 0: the open check reads offer.League, while the record below uses league.
    if (league < 0 || league >= std::ssize(offers)) return std::nullopt;
    const TrophyOffer& offer = offers[static_cast<std::size_t>(league)];
    if (!IsTrophyOfferOpen(profile, offer) || !TrySpendGems(profile, offer.Gems)) return std::nullopt;
    profile.Credits = base::CheckedAdd(profile.Credits, offer.Gold);
    profile.TrophyOffersTaken.push_back(CareerCatalog::ChapterId(league));
    return RollAndOpen(profile, BagType::King, nowUtcTicks);
}

} // namespace app
