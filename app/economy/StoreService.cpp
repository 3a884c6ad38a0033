/*
 * Applies store actions to a profile: it credits money purchases, pays the daily gift and sells
 * the day's card offers for gold. Money purchases go through a bounded ledger of transactions,
 * which stops repeats and lets purchases from another copy of the profile be carried over. Gifts
 * depend on the last claimed day, the streak and the total number of claims. For cards,
 * RefreshShop has to run first, since the purchase methods work on the stored offers and their
 * flags. Days are compared as text, so their format must sort in date order.
 */
#include "app/economy/StoreService.h"

#include <algorithm>
#include <array>
#include <functional>
#include <iterator>
#include <limits>
#include <utility>

#include "app/economy/CardCatalog.h"
#include "app/economy/ShopRules.h"
#include "app/profile/rewards/EarnedGems.h"
#include "base/Lists.h"
#include "base/LocalDay.h"
#include "base/Numbers.h"
#include "base/Text.h"
#include "presentation/text/Loc.h"

namespace app {

using base::CheckedAdd;
using presentation::Loc;

namespace {

// Counted in claims, not in consecutive days.
constexpr std::int32_t DaysInGiftWeek = 7;

// Pairs the fixed text that identifies a refusal in code with the key of its translated message.
struct Refusal {
    std::string_view Id;
    const char* Key;
};

/// Those of the card shop first, by `ShopRefusalReason` from 1 on.
constexpr std::array<Refusal, 9> Refusals = {{
    {"No such offer.", "store.refusal.no-such-offer"},
    {"Already bought today.", "store.refusal.bought-today"},
    {"Your club has no use for it now.", "store.refusal.no-use"},
    {"Come back tomorrow.", "store.refusal.tomorrow"},
    {"Not enough gold.", "store.refusal.gold"},
    {"That would leave an upgrade unaffordable.", "store.refusal.reserve"},
    {StoreService::Unavailable, "store.refusal.unavailable"},
    {StoreService::Owned, "store.refusal.owned"},
    {StoreService::NotEnoughGems, "store.refusal.gems"},
}};

/// What a product of the platform's store brings; nothing for an unknown one.
struct Contents {
    std::int32_t Gems;
    std::int32_t Gold;
};

// Unlisted gem packs are found as well, so a late purchase of one still brings its gems.
std::optional<Contents> ProductContents(const std::string& productId) {
    if (const GemPack* pack = StoreCatalog::FindPack(productId)) return Contents{pack->Gems, 0};
    if (const GoldPack* pack = StoreCatalog::FindGoldPack(productId)) return Contents{0, pack->Gold};
    const StarterPack& starter = StoreCatalog::Starter();
    if (productId == starter.ProductId) return Contents{starter.Gems, starter.Gold};
    return std::nullopt;
}

} // namespace

// --- Purchases for money ---

bool StoreService::CreditGemPurchase(ProfileData& profile, const std::string& transactionId,
                                     const std::string& productId, const std::string& localDay) {
    if (base::Trim(transactionId).empty()) throw base::ArgumentError("A credit needs its transaction.");
    ProfileData::ValidateRewardDay(localDay);
    const std::optional<Contents> bought = ProductContents(productId);
    std::vector<GemPurchaseData>& ledger = profile.GemLedger;
    const bool credited = std::any_of(ledger.begin(), ledger.end(), [&](const GemPurchaseData& purchase) {
        return purchase.TransactionId == transactionId;
    });
    // An unknown product and a repeated transaction both leave the profile untouched. Repeats are
    // recognised only while the ledger still holds the transaction.
    if (!bought || credited) return false;

    if (productId == StoreCatalog::Starter().ProductId) {
        // The flag comes first because GrantStarterDesigns does nothing without it.
        profile.StarterPackBought = true;
        GrantStarterDesigns(profile);
    }
    profile.Gems = CheckedAdd(profile.Gems, bought->Gems);
    profile.GemsPurchasedLifetime = CheckedAdd(profile.GemsPurchasedLifetime, bought->Gems);
    profile.Credits = CheckedAdd(profile.Credits, bought->Gold);
    profile.PurchasesLifetime = CheckedAdd(profile.PurchasesLifetime, 1);
    ledger.push_back({transactionId, productId, localDay, bought->Gems, bought->Gold});
    // Dropping from the front keeps the new entry at the back, where CreditPurchasesOf reads it.
    if (ledger.size() > StoreCatalog::MaxLedgerEntries) ledger.erase(ledger.begin());
    return true;
}

std::vector<GemPurchaseData> StoreService::PurchasesOnlyIn(const ProfileData& left, const ProfileData& profile) {
    const std::vector<GemPurchaseData>&known = profile.GemLedger, &all = left.GemLedger;
    auto first = all.begin();
    // A full ledger has forgotten its beginning, which was credited, too.
    if (known.size() == StoreCatalog::MaxLedgerEntries) {
        // Entries before the oldest known one are taken as credited and forgotten. If that
        // transaction is absent from the other ledger, the search starts at the first later day:
        // with an oldest day of the 5th, entries of the 5th are skipped and those of the 6th are
        // considered.
        const GemPurchaseData& oldest = known.front();
        first = std::ranges::find(all, oldest.TransactionId, &GemPurchaseData::TransactionId);
        if (first == all.end())
            first = std::ranges::find_if(
                all, [&](const std::string& day) { return day > oldest.LocalDay; }, &GemPurchaseData::LocalDay);
    }
    std::vector<GemPurchaseData> missing;
    std::copy_if(first, all.end(), std::back_inserter(missing), [&](const GemPurchaseData& purchase) {
        // Starting at the oldest known entry is harmless, because this filter drops it again.
        return std::ranges::count(known, purchase.TransactionId, &GemPurchaseData::TransactionId) == 0;
    });
    return missing;
}

bool StoreService::CreditPurchasesOf(const ProfileData& left, ProfileData& profile) {
    // Works on a copy because CreditGemPurchase appends at the back and trims the front, which
    // would misplace an older purchase carried over late. The copy may exceed the limit until the
    // end.
    std::vector<GemPurchaseData> ledger = profile.GemLedger;
    const std::size_t known = ledger.size();
    for (const GemPurchaseData& purchase : PurchasesOnlyIn(left, profile)) {
        // Skips purchases that bring nothing, such as those of an unknown product, so that they
        // never enter the merged ledger.
        if (!CreditGemPurchase(profile, purchase.TransactionId, purchase.ProductId, purchase.LocalDay)) continue;
        // By its day: what a full ledger forgets is its oldest.
        const auto earlier = std::find_if(ledger.rbegin(), ledger.rend(), [&](const GemPurchaseData& one) {
            return one.LocalDay <= purchase.LocalDay;
        });
        // The base of the reverse iterator is the place just after the entry found. With days 1, 3
        // and 5, a purchase of day 3 goes between 3 and 5; one older than all goes to the front.
        ledger.insert(earlier.base(), profile.GemLedger.back());
    }
    if (ledger.size() == known) return false;
    if (ledger.size() > StoreCatalog::MaxLedgerEntries)
        ledger.erase(ledger.begin(), ledger.end() - StoreCatalog::MaxLedgerEntries);
    profile.GemLedger = std::move(ledger);
    return true;
}

void StoreService::GrantStarterDesigns(ProfileData& profile) {
    if (profile.StarterPackBought) MissingOfStarter(profile).GrantTo(profile);
}

// --- The daily gift ---

bool StoreService::CanClaimGift(const ProfileData& profile, const std::string& localDay) {
    ProfileData::ValidateRewardDay(localDay);
    // Strictly later, so a clock set back to an earlier day gives no second gift.
    return localDay > profile.LastDailyGiftLocalDay;
}

GiftStep StoreService::ClaimGift(ProfileData& profile, const std::string& localDay) {
    if (!CanClaimGift(profile, localDay)) throw base::InvalidOperationError(Loc::T("gift.already-claimed"));
    // Streak and step have to be read before the claim count and last day change below. With 28
    // claims and a streak of 28, the new streak is 29 and the step is 14: 25 gold * 1.1^4 = 36.6,
    // so 37 gold.
    const std::int32_t streak = StreakIfClaimed(profile, localDay);
    const GiftStep& step = StoreCatalog::Gift(profile.DailyGiftsClaimed);
    const GiftStep gift{StoreCatalog::Boosted(step.Gold, streak), StoreCatalog::Boosted(step.Gems, streak)};
    profile.Credits = CheckedAdd(profile.Credits, gift.Gold);
    profile.Gems = CheckedAdd(profile.Gems, gift.Gems);
    profile.DailyGiftsClaimed = CheckedAdd(profile.DailyGiftsClaimed, 1);
    profile.LastDailyGiftLocalDay = localDay;
    // A streak can never be longer than the number of gifts claimed.
    profile.GiftStreak = std::min(streak, profile.DailyGiftsClaimed);
    profile.LastGiftGold = gift.Gold;
    profile.LastGiftGems = gift.Gems;
    // Missed days do not reset this: the 7th, 14th and 21st claims pay it whatever the streak.
    if (profile.DailyGiftsClaimed % DaysInGiftWeek == 0) EarnedGems::PayGiftWeek(profile);
    return gift;
}

std::int32_t StoreService::StreakIfClaimed(const ProfileData& profile, const std::string& localDay) {
    const std::string& last = profile.LastDailyGiftLocalDay;
    // A stored streak below 1 counts as 1, since a gift was claimed the day before; the result is
    // then 2. Any gap starts again at 1.
    return !last.empty() && base::LocalDay::Next(last) == localDay ? std::max(1, profile.GiftStreak) + 1 : 1;
}

std::int32_t StoreService::CurrentStreak(const ProfileData& profile, const std::string& localDay) {
    const std::string& last = profile.LastDailyGiftLocalDay;
    // Yesterday's claim still counts, because today's gift can continue the streak.
    const bool runs = !last.empty() && (last == localDay || base::LocalDay::Next(last) == localDay);
    return runs ? std::max(1, profile.GiftStreak) : 0;
}

// --- Cards for gold ---

void StoreService::RefreshShop(ProfileData& profile, const std::string& localDay) {
    ProfileData::ValidateRewardDay(localDay);
    // The same or an earlier day keeps the offers and their purchase flags; a new roll replaces
    // both.
    if (localDay <= profile.ShopLocalDay) return;
    profile.ShopOffers = ShopRules::Roll(profile, localDay);
    profile.ShopLocalDay = localDay;
}

std::int32_t StoreService::ShopPurchasesToday(const ProfileData& profile) {
    return static_cast<std::int32_t>(
        std::count_if(profile.ShopOffers.begin(), profile.ShopOffers.end(), std::mem_fn(&ShopOfferData::Purchased)));
}

std::int32_t StoreService::ShopPurchasesLeft(const ProfileData& profile) {
    using enum ShopRefusalReason;
    std::int32_t useful = 0;
    for (std::int32_t slot = 0; slot < std::ssize(profile.ShopOffers); ++slot) {
        const ShopRefusalReason reason = ShopRefusalReasonOf(profile, slot);
        if (reason == None || reason == NotEnoughGold || reason == UpgradeReserve) ++useful;
    }
    // Once the daily limit is reached, each slot reports another reason and useful is 0, so the
    // early 0 also avoids a negative result. Three useful offers with nothing bought give min(3,
    // 1) = 1.
    return useful == 0 ? 0 : std::min(useful, ShopRules::PurchasesPerDay - ShopPurchasesToday(profile));
}

// The first reason that applies wins. The offer is checked against the current profile because the
// card may have lost its use since the roll.
ShopRefusalReason StoreService::ShopRefusalReasonOf(const ProfileData& profile, std::int32_t slot) {
    using enum ShopRefusalReason;
    if (slot < 0 || slot >= std::ssize(profile.ShopOffers)) return NoSuchOffer;
    const ShopOfferData& offer = profile.ShopOffers[static_cast<std::size_t>(slot)];
    if (offer.Purchased) return BoughtToday;
    const CardDefinition* card = CardCatalog::Find(offer.CardId);
    if (!card || !CardCatalog::IsDiscoverable(profile, *card) || CardCatalog::CopiesStillUseful(profile, *card) == 0)
        return NoUse;
    if (ShopPurchasesToday(profile) >= ShopRules::PurchasesPerDay) return ComeBackTomorrow;
    const std::int32_t reserve = ShopRules::CheapestReadyUpgradeGold(profile);
    // The largest number means that no upgrade is ready; taken as a real reserve, it would refuse
    // nearly every purchase.
    const bool upgradeReady = reserve != std::numeric_limits<std::int32_t>::max();
    // With 150 gold, a price of 80 and a ready upgrade for 100, the remaining 70 is too little.
    // This also hides NotEnoughGold while an upgrade is ready.
    if (upgradeReady && profile.Credits - offer.GoldPrice < reserve) return UpgradeReserve;
    return profile.Credits < offer.GoldPrice ? NotEnoughGold : None;
}

std::string_view StoreService::RefusalId(ShopRefusalReason reason) {
    // None has no row, and subtracting 1 from it would index outside the table.
    if (reason == ShopRefusalReason::None) return {};
    return Refusals[static_cast<std::size_t>(reason) - 1].Id;
}

std::string_view StoreService::ShopRefusal(const ProfileData& profile, std::int32_t slot) {
    return RefusalId(ShopRefusalReasonOf(profile, slot));
}

std::string StoreService::RefusalText(std::string_view refusal) {
    for (const auto& [id, key] : Refusals)
        if (id == refusal) return Loc::T(key);
    // A text without a row is returned as it is.
    return std::string(refusal);
}

bool StoreService::PickWantsOnlyGold(const ProfileData& profile, std::int32_t slot) {
    const ShopRefusalReason reason = ShopRefusalReasonOf(profile, slot);
    // An offer that can be bought at once counts too, but one held back for an upgrade does not.
    return reason == ShopRefusalReason::None || reason == ShopRefusalReason::NotEnoughGold;
}

bool StoreService::TryBuyShopOffer(ProfileData& profile, std::int32_t slot) {
    // An empty refusal also proves that the slot exists, its card is found and the gold suffices,
    // so the steps below do not check again.
    if (!ShopRefusal(profile, slot).empty()) return false;
    ShopOfferData& offer = profile.ShopOffers[static_cast<std::size_t>(slot)];
    profile.Credits -= offer.GoldPrice;
    offer.Purchased = true;
    ShopRules::GrantCopies(profile, *CardCatalog::Find(offer.CardId), offer.Copies);
    return true;
}

} // namespace app
