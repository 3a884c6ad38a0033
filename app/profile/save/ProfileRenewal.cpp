/*
 * Edits a profile in place until it fits the limits, prices and catalogues in force, so that the
 * checks of ProfileData::Validate do not refuse it for what has changed since it was stored. Renew
 * caps the counts first, then goes through owned content, cards, bags, offers and matches. Simple
 * values are lowered or computed anew, while a draw, session or result is put to its own check and
 * forgotten if that raises. The outcome is left in the caller's profile; nothing is saved here.
 */
#include <algorithm>

#include "app/catalogues/ClubIdentity.h"
#include "app/catalogues/ClubLooks.h"
#include "app/catalogues/ShoeCatalog.h"
#include "app/economy/BagRules.h"
#include "app/economy/CardCatalog.h"
#include "app/economy/CardStacks.h"
#include "app/economy/ShopRules.h"
#include "app/economy/StoreCatalog.h"
#include "app/profile/ProfileLifecycle.h"
#include "app/profile/career/CareerCatalog.h"
#include "app/profile/matches/DailyMatch.h"
#include "app/profile/matches/QuickMatchRules.h"
#include "app/profile/rewards/DailyQuickRewardRules.h"
#include "app/profile/save/ProfileRepository.h"
#include "app/profile/save/ProfileValidation.h"
#include "base/Numbers.h"
#include "gameplay/core/TeamCatalog.h"

namespace app {

using namespace ProfileValidation;

namespace {

/// Counts and amounts with a highest value of today.
constexpr std::pair<std::int32_t ProfileData::*, std::int32_t> Limits[] = {
    {&ProfileData::RewardClaimsToday, BagRules::MostRewardedViewsADay},
    {&ProfileData::AdCutClaimsToday, BagRules::MostRewardedViewsADay},
    {&ProfileData::GoldVideosToday, BagRules::MostRewardedViewsADay},
    {&ProfileData::GemsVideosToday, BagRules::MostRewardedViewsADay},
    {&ProfileData::BagGoldDoublesToday, BagRules::MostRewardedViewsADay},
    {&ProfileData::SmallBagsToday, BagRules::SmallBagsPerDay},
    {&ProfileData::QuickBagsEarnedToday, DailyQuickRewardRules::DailyLimit},
    {&ProfileData::MatchesTowardPracticeBag, BagRules::MatchesPerPracticeBag - 1},
    {&ProfileData::LastGiftGold, BagRules::MostRewardedGold},
    {&ProfileData::LastGiftGems, BagRules::MostRewardedGems},
    {&ProfileData::LastOpenedBagGold, BagRules::MostDoubledBagGold},
};

/// Whether that part of the club could be saved today.
bool IsOfToday(const ProfileData& profile, void (*check)(const ProfileData&)) {
    // The check's exception becomes the answer, so renewal shares the validation's rules instead
    // of stating them twice. Errors other than InvalidOperationError pass on to the caller.
    try {
        check(profile);
        return true;
    } catch (const base::InvalidOperationError&) {
        return false;
    }
}

// Erases the ids for which find gives null or false; the others keep their order.
template <typename Find>
void KeepKnown(std::vector<std::string>& ids, Find find) {
    std::erase_if(ids, [&](const std::string& id) { return !find(id); });
}

// Expects the oldest entry first, since it erases from the front: of 7 entries with a limit of 5,
// the first two go. Without the size test, a short list would put the end of the range before its
// beginning.
template <typename Entry>
void KeepNewest(std::vector<Entry>& entries, std::size_t most) {
    if (entries.size() > most) entries.erase(entries.begin(), entries.end() - static_cast<std::ptrdiff_t>(most));
}

/// What the career no longer has, and what was bought and now is everybody's.
void ForgetRemovedContent(ProfileData& profile) {
    KeepKnown(profile.ClearedFixtureIds, CareerCatalog::Find);
    std::erase_if(profile.FixtureRecords,
                  [](const FixtureRecordData& record) { return !CareerCatalog::Find(record.FixtureId); });
    KeepKnown(profile.RivalsMet, gameplay::TeamCatalog::Find);
    KeepKnown(profile.BonusPaidProductIds, StoreCatalog::FindPack);
    // A look the catalogue does not know stays, as it may have been bought in another version.
    // What goes is a known look that the shop does not sell.
    std::erase_if(profile.OwnedLookIds, [](const std::string& id) {
        const LookDefinition* look = ClubLooks::Find(id);
        return look && look->Source != KitSource::Shop;
    });
    // CheckShoes refuses starting shoes in the owned list, so they have to leave it here.
    std::erase_if(profile.OwnedShoeIds, [](const std::string& id) {
        const ShoeDefinition* shoe = ShoeCatalog::Find(id);
        return shoe && shoe->Source == KitSource::Start;
    });
    // Asked after the list above has shrunk, because CheckShoes will judge the equipped pair by
    // that same list.
    if (!ShoeCatalog::Owns(profile, profile.EquippedShoeId)) profile.EquippedShoeId = ShoeCatalog::DefaultId;
    if (!IsOfToday(profile, ClubIdentity::Validate)) profile.CrestShield = profile.CrestEmblem = "";
}

// Stacks of unknown cards are passed over. With a highest level of 10, a stack at 12 goes down to
// 10, and ApplyTeamCard is then given the new level; stacks within the limit are not applied
// again.
void RenewCards(ProfileData& profile) {
    for (CardStackData& stack : profile.Cards) {
        const CardDefinition* card = CardCatalog::Find(stack.CardId);
        if (!card || stack.Level <= card->MaxLevel) continue;
        stack.Level = card->MaxLevel;
        CardStacks::ApplyTeamCard(profile, *card, stack.Level);
    }
}

/// Nothing could be made of them when the bag is opened.
void SellUnknownCards(BagData& bag) {
    // The predicate also pays: it runs once for each card, adding the surplus gold of an unknown
    // one before that card is erased. A negative number of copies counts as none.
    std::erase_if(bag.Cards, [&](const BagCardData& card) {
        if (CardCatalog::Find(card.CardId)) return false;
        bag.Gold = base::CheckedAdd(bag.Gold, CardStacks::SurplusGold(std::max(0, card.Copies)));
        return true;
    });
}

// Cards are sold before a bag is rebuilt, so the copied gold includes their price. Practice bags
// do not count towards the slots. With four slots, the fifth other bag becomes a practice bag and
// its remaining fields, such as the start of its unlocking, return to their defaults.
void RenewBags(ProfileData& profile) {
    std::int32_t slots = 0;
    for (BagData& bag : profile.Bags) {
        SellUnknownCards(bag);
        // Without a slot it opens at once, as practice bags do.
        if (bag.Type != BagType::Practice && ++slots > BagRules::Slots)
            bag = {.Id = bag.Id,
                   .SessionId = bag.SessionId,
                   .Type = BagType::Practice,
                   .Gold = bag.Gold,
                   .Cards = bag.Cards};
        // The duration is capped before the cut, which may not exceed it: with a maximum of 100, a
        // duration of 120 and a cut of 110 both end at 100.
        bag.DurationSeconds = std::min(bag.DurationSeconds, BagRules::MaxDurationSeconds);
        bag.CutSeconds = std::min(bag.CutSeconds, bag.DurationSeconds);
    }
}

/// The cards on offer stay the same all day, at today's prices.
void RenewOffers(ProfileData& profile) {
    // Unknown cards are dropped before the count is reached, so they use up no purchase. With two
    // purchases a day, the third purchased offer in the list is erased.
    std::int32_t bought = 0;
    std::erase_if(profile.ShopOffers, [&](const ShopOfferData& offer) {
        return !CardCatalog::Find(offer.CardId) || (offer.Purchased && ++bought > ShopRules::PurchasesPerDay);
    });
    for (ShopOfferData& offer : profile.ShopOffers) {
        // The lookup cannot give null here, since offers of unknown cards were erased above.
        const CardDefinition& card = *CardCatalog::Find(offer.CardId);
        // The level is lowered before the price is computed from it.
        offer.TargetLevel = std::min(offer.TargetLevel, card.MaxLevel);
        offer.Copies = ShopRules::Copies(card);
        offer.GoldPrice = ShopRules::GoldPrice(offer.TargetLevel);
    }
}

// Flag and data go together: IsResultCommitted refuses a raised flag without a session.
void ForgetResult(ProfileData& profile) {
    profile.HasPendingResult = false;
    profile.PendingResult = {};
}

/// Matches that could not be played, or not end so, today. What they paid is in the club's purse.
void ForgetMatches(ProfileData& profile) {
    // A day stays if its rival is still the one that RivalFor gives for it. The history is cut to
    // length afterwards, so dropped days take no place from valid ones.
    std::erase_if(profile.DailyHistory,
                  [](const DailyDayData& played) { return played.RivalId != DailyMatch::RivalFor(played.Day); });
    KeepNewest(profile.DailyHistory, DailyMatch::HistoryDays);
    if (!IsOfToday(profile, QuickMatchRules::Validate)) profile.QuickMatchDraw = {};
    if (!profile.ActiveSession.Id.empty() && !IsOfToday(profile, CheckActiveSession))
        ProfileLifecycle::AbandonMatchForgettingProgress(profile);
    if (!profile.PendingResult.SessionId.empty() && !IsOfToday(profile, CheckPendingResult)) ForgetResult(profile);
    if (IsOfToday(profile, CheckRewardClaims)) return;
    // Without its claims, a result could be doubled again.
    ForgetResult(profile);
    profile.RewardClaims.clear();
}

} // namespace

// The cap is an upper one alone: a negative count stays as it is, for Validate to refuse. Matches
// come last, so their checks see the profile with its counts, cards and bags already renewed.
void ProfileRepository::Renew(ProfileData& profile) {
    for (const auto& [count, most] : Limits) profile.*count = std::min(profile.*count, most);
    KeepNewest(profile.GemLedger, StoreCatalog::MaxLedgerEntries);
    ForgetRemovedContent(profile);
    RenewCards(profile);
    RenewBags(profile);
    RenewOffers(profile);
    ForgetMatches(profile);
}

} // namespace app
