/*
 * Checks the card and bag part of a profile: first the counters, then the card stacks, then the
 * bags with their contents. CheckCardsAndBags is the entry that ProfileData::Validate calls, and
 * the first broken rule raises with its text. Unknown cards are accepted in a stack but refused in
 * a bag.
 */
#include "app/economy/BagRules.h"
#include "app/economy/CardCatalog.h"
#include "app/profile/save/ProfileValidation.h"
#include "base/EnumNames.h"

namespace app::ProfileValidation {
namespace {

// The grants are nested: win bags are part of slot bags, and those part of all bags, so 5, 7 and
// 12 pass but 7, 5 and 12 fail. With three matches per practice bag, the progress may be 0 to 2.
void CheckBagCounts(const ProfileData& profile) {
    const bool valid =
        profile.BagsBought >= 0 && profile.WinBagsGranted >= 0 && profile.SlotBagsGranted >= profile.WinBagsGranted &&
        profile.BagsGranted >= profile.SlotBagsGranted &&
        IsWithin(profile.MatchesTowardPracticeBag, 0, BagRules::MatchesPerPracticeBag - 1) &&
        IsWithin(profile.AdCutClaimsToday, 0, BagRules::MostRewardedViewsADay) && profile.KingBagsOwed >= 0;
    Require(valid, "Invalid bag counters.");
    RequireDay(profile.LastAdCutLocalDay, profile.AdCutClaimsToday, "Ad-cut count requires its local day.");
    Require(IsWithin(profile.SmallBagsToday, 0, BagRules::SmallBagsPerDay), "Invalid daily Small-bag count.");
    RequireDay(profile.SmallBagLocalDay, profile.SmallBagsToday, "Small-bag count requires its local day.");
}

void CheckCards(const ProfileData& profile) {
    const auto isValid = [](const CardStackData& stack) {
        // An unknown card has no highest level to compare with, so just the lower bound applies to
        // it.
        const CardDefinition* card = CardCatalog::Find(stack.CardId);
        return !IsBlank(stack.CardId) && stack.Level >= 1 && (!card || stack.Level <= card->MaxLevel) &&
               stack.Copies >= 0;
    };
    Require(AreValidOnce(profile.Cards, isValid, &CardStackData::CardId), "Invalid card stack.");
    // Training levels are stored twice, in the profile and as cards; a change to one without the
    // other is refused here.
    for (const TrainingTrack track : {TrainingTrack::Reception, TrainingTrack::Precision, TrainingTrack::Coordination})
        Require(CardCatalog::Level(profile, CardCatalog::TrainingId(track)) == profile.Training.Level(track),
                "Training levels do not match their cards.");
}

// The cut is measured against the bag's own duration, not the general maximum. A bag that has not
// started must have no last-seen time.
bool IsValidBag(const BagData& bag) {
    return !IsBlank(bag.Id) && base::IsDefined(bag.Type) && bag.Gold >= 0 &&
           IsWithin(bag.DurationSeconds, 0, BagRules::MaxDurationSeconds) &&
           IsWithin(bag.CutSeconds, 0, bag.DurationSeconds) && bag.UnlockStartedUtcTicks >= 0 &&
           bag.LastSeenUtcTicks >= 0 && (bag.Started() || bag.LastSeenUtcTicks == 0);
}

// Stricter than for stacks, which is why renewal sells unknown cards out of bags.
bool IsValidContent(const BagCardData& card) { return CardCatalog::Find(card.CardId) && card.Copies >= 1; }

void CheckBags(const ProfileData& profile) {
    // Holds views of the ids inside the profile, which outlives this set.
    std::unordered_set<std::string_view> seen;
    std::int32_t slots = 0;
    for (const BagData& bag : profile.Bags) {
        Require(IsValidBag(bag) && seen.insert(bag.Id).second, "Invalid bag.");
        // The slot count rises in the second branch alone: practice bags take no slot but must
        // have no duration.
        const bool fits = bag.Type == BagType::Practice ? bag.DurationSeconds == 0 : ++slots <= BagRules::Slots;
        Require(fits, "Invalid bag slots.");
        Require(AreValidOnce(bag.Cards, IsValidContent, &BagCardData::CardId), "Invalid bag contents.");
    }
}

} // namespace

void CheckCardsAndBags(const ProfileData& profile) {
    CheckBagCounts(profile);
    CheckCards(profile);
    CheckBags(profile);
}

} // namespace app::ProfileValidation
