/*
 * Checks and applies what a player does with bags, cards and equipment, straight on the profile
 * passed in. The Try methods test their conditions before they take gold or copies, and return
 * false when refused. The three that work with a bag's wait first call `BagRules::Touch` with the
 * current time, even if the request is then refused. Card upgrades go through `CanUpgradeCard`, so
 * the check and the payment use the same costs.
 */
#include <algorithm>
#include <limits>

#include "app/catalogues/ClubLooks.h"
#include "app/catalogues/KitCatalog.h"
#include "app/catalogues/ShoeCatalog.h"
#include "app/economy/CardCatalog.h"
#include "app/economy/CardStacks.h"
#include "app/profile/rewards/BagAndCardOperations.h"
#include "app/profile/rewards/ProgressionService.h"
#include "base/EnumNames.h"
#include "gameplay/core/UserTrainingModifiers.h"

namespace app {

using BagAndCardOperations::FindBag;

// A bag can start only when nothing else is unlocking, it has not started yet, and it is not
// openable already. An unknown id gives false.
bool ProgressionService::CanStartUnlock(const ProfileData& profile, std::string_view bagId, std::int64_t nowUtcTicks) {
    const BagData* bag = FindBag(profile, bagId);
    return bag && !bag->Started() && !BagRules::IsOpenable(*bag, nowUtcTicks) &&
           !BagRules::Unlocking(profile, nowUtcTicks);
}

bool ProgressionService::TryStartUnlock(ProfileData& profile, std::string_view bagId, std::int64_t nowUtcTicks) {
    BagRules::Touch(profile, nowUtcTicks);
    if (!CanStartUnlock(profile, bagId, nowUtcTicks)) return false;
    // The lookup can be dereferenced because `CanStartUnlock` has just found this id.
    BagData& bag = *FindBag(profile, bagId);
    bag.UnlockStartedUtcTicks = bag.LastSeenUtcTicks = nowUtcTicks;
    return true;
}

bool ProgressionService::TryCutBagWithGold(ProfileData& profile, std::string_view bagId, GoldCut cut,
                                           std::int64_t nowUtcTicks) {
    BagRules::Touch(profile, nowUtcTicks);
    BagData* bag = FindBag(profile, bagId);
    if (!bag || !base::IsDefined(cut)) return false;
    // The price depends on the seconds left, so it is worked out here and not taken from the
    // caller. With nothing left the request fails and no gold is taken.
    const std::int32_t left = BagRules::RemainingSeconds(*bag, nowUtcTicks);
    const std::int32_t price = BagRules::GoldCutPrice(cut, left);
    if (left == 0 || profile.Credits < price) return false;
    profile.Credits -= price;
    // When the price is 0 the bag is finished whatever cut was asked for. A paid cut takes the
    // seconds of its own kind.
    BagAndCardOperations::Cut(*bag, BagRules::GoldCutSeconds(price > 0 ? cut : GoldCut::Finish, left));
    return true;
}

bool ProgressionService::TryOpenBag(ProfileData& profile, std::string_view bagId, std::int64_t nowUtcTicks) {
    BagRules::Touch(profile, nowUtcTicks);
    const BagData* bag = FindBag(profile, bagId);
    if (!bag || bag->Type == BagType::Practice || !BagRules::IsOpenable(*bag, nowUtcTicks)) return false;
    BagAndCardOperations::Open(profile, bagId);
    return true;
}

bool ProgressionService::TryOpenPracticeWithoutAd(ProfileData& profile, std::string_view bagId) {
    const BagData* bag = FindBag(profile, bagId);
    // Any claim in flight blocks this, since it may be the video for this same bag, whose
    // completion opens the bag itself.
    if (!bag || bag->Type != BagType::Practice || BagAndCardOperations::ClaimInFlight(profile)) return false;
    BagAndCardOperations::Open(profile, bagId);
    return true;
}

bool ProgressionService::CanUpgradeCard(const ProfileData& profile, std::string_view cardId) {
    const CardDefinition* card = CardCatalog::Find(cardId);
    const CardStackData* stack = CardCatalog::FindStack(profile, cardId);
    // Both costs are those of the next level: a stack at level 4 needs the copies and the gold of
    // level 5. A card without a stack cannot be upgraded.
    return card && stack && stack->Level < CardCatalog::LevelCap(profile, *card) &&
           stack->Copies >= CardCatalog::CopiesForLevel(*card, stack->Level + 1) &&
           profile.Credits >= CardCatalog::GoldForLevel(*card, stack->Level + 1);
}

bool ProgressionService::TryUpgradeCard(ProfileData& profile, std::string_view cardId) {
    if (!CanUpgradeCard(profile, cardId)) return false;
    const CardDefinition& card = *CardCatalog::Find(cardId);
    CardStackData& stack = *CardCatalog::FindStack(profile, cardId);
    // The level rises first, so the two lines below charge for the level just reached, the one
    // that `CanUpgradeCard` checked. Charging before this line would take the costs of the old
    // level.
    ++stack.Level;
    stack.Copies -= CardCatalog::CopiesForLevel(card, stack.Level);
    profile.Credits -= CardCatalog::GoldForLevel(card, stack.Level);
    CardStacks::ApplyTeamCard(profile, card, stack.Level);
    return true;
}

// Adds up the gold from each card's next level to its useful top. A card at level 0 or 1 starts at
// 2, so level 1 adds nothing; one at level 3 with a top of 5 adds levels 4 and 5. The sum is kept
// in 64 bits and capped at the largest 32-bit value.
std::int32_t ProgressionService::RemainingUpgradeGold(const ProfileData& profile) {
    std::int64_t gold = 0;
    for (const CardDefinition& card : CardCatalog::All())
        for (std::int32_t level = std::max(2, CardCatalog::Level(profile, card.Id) + 1);
             level <= CardCatalog::UsefulTop(profile, card); ++level)
            gold += CardCatalog::GoldForLevel(card, level);
    return static_cast<std::int32_t>(std::min<std::int64_t>(gold, std::numeric_limits<std::int32_t>::max()));
}

float ProgressionService::TrainingFactor(std::int32_t level) {
    if (level < 0 || level > 3) throw base::ArgumentOutOfRangeError("level");
    return gameplay::UserTrainingModifiers::Factor(level);
}

bool ProgressionService::TryEquipKit(ProfileData& profile, const std::string& kitId) {
    const bool owned = KitCatalog::Owns(profile, kitId);
    if (owned) profile.EquippedKitId = kitId;
    return owned;
}

bool ProgressionService::TryEquipShoe(ProfileData& profile, const std::string& shoeId) {
    const bool owned = ShoeCatalog::Owns(profile, shoeId);
    if (owned) profile.EquippedShoeId = shoeId;
    return owned;
}

// A look in the ball slot replaces the ball, and one in any other slot replaces the court.
bool ProgressionService::TryEquipLook(ProfileData& profile, const std::string& lookId) {
    const LookDefinition* look = ClubLooks::Find(lookId);
    if (!look || !ClubLooks::Owns(profile, *look)) return false;
    (look->Slot == LookSlot::Ball ? profile.EquippedBallId : profile.EquippedCourtId) = look->Id;
    return true;
}

} // namespace app
