/*
 * Holds the store's fixed tables and the rules that turn them into prices, gifts and product
 * codes. Each table is a function-local static built on first use, so the Find methods can return
 * pointers into it that stay valid. Retired entries matter to several rules: they withhold single
 * pieces from sale, while an unlisted gem pack can still be found and credited. The daily gift
 * runs from the number of claims through GiftIndex to a ladder step, whose amounts Boosted then
 * scales by the streak. No method here changes a profile.
 */
#include "app/economy/StoreCatalog.h"

#include <algorithm>
#include <cmath>

#include "app/catalogues/KitDefinition.h"
#include "app/catalogues/ShoeDefinition.h"
#include "app/economy/BagRules.h"
#include "app/economy/CardCatalog.h"
#include "base/Errors.h"
#include "base/Lists.h"
#include "base/Numbers.h"

namespace app {
namespace {

// Halves go away from zero, so 2.5 gives 3, whereas the half-even rounding in Discounted would
// give 2.
std::int32_t RoundHalfAway(double value) { return static_cast<std::int32_t>(std::round(value)); }

// Returns the first match or null. The pointer leads into the given rows, so they must outlive it;
// the callers here pass only static tables.
template <typename Rows, typename Member, typename Key>
const typename Rows::value_type* FindBy(const Rows& rows, Member member, const Key& key) {
    const auto found = std::find_if(rows.begin(), rows.end(), [&](const auto& row) { return row.*member == key; });
    return found == rows.end() ? nullptr : &*found;
}

/// The place in a table, from 1.
template <typename Rows>
std::int32_t Place(const Rows& rows, const typename Rows::value_type* row) {
    // Subtracting pointers is valid only when the row lies in this same table, not in a copy such
    // as ListedGemPacks returns.
    return static_cast<std::int32_t>(row - rows.data()) + 1;
}

} // namespace

std::int32_t BagOffer::GemsAt(std::int32_t stage) const {
    // Each stage adds half the base price, and the result is rounded to a multiple of 5: 340 gems
    // at stage 1 give 1.5 * 340 / 5 = 102, so 510. Negative stages count as 0.
    return RoundHalfAway((std::max(0, stage) * 0.5 + 1.0) * Gems / 5.0) * 5;
}

std::int32_t BagOffer::GemsFor(const ProfileData& profile) const { return GemsAt(CardCatalog::Stage(profile)); }

// ProductCode derives a pack's code from its row, so inserting, removing or reordering rows
// changes the codes of others. Unlisted rows also have to stay for purchases of them to be
// credited.
const std::vector<GemPack>& StoreCatalog::GemPacks() {
    static const std::vector<GemPack> packs = {
        {std::string(Prefix) + "handful", "Handful", 100, "$0.99", false},
        {std::string(Prefix) + "pouch", "Pouch", 330, "$2.99", false},
        {std::string(Prefix) + "crate", "Crate", 500, "$4.99", true},
        {std::string(Prefix) + "locker", "Locker", 1250, "$9.99", true},
        {std::string(Prefix) + "vault", "Club Vault", 3000, "$19.99", true},
    };
    return packs;
}

// Row order matters here as well: these packs get the codes 11 to 13.
const std::vector<GoldPack>& StoreCatalog::GoldPacks() {
    static const std::vector<GoldPack> packs = {
        {std::string(GoldPrefix) + "stack", "Stack", 1200, "$2.99"},
        {std::string(GoldPrefix) + "pile", "Pile", 3750, "$7.99"},
        {std::string(GoldPrefix) + "sack", "Sack", 12000, "$19.99"},
    };
    return packs;
}

const StarterPack& StoreCatalog::Starter() {
    static const StarterPack pack = {"com.velbrix.brimvale.starter", 800, 3000, "$4.99"};
    return pack;
}

// KitOffer refuses these kits, so they have no single price.
const std::vector<std::string>& StoreCatalog::StarterKitIds() {
    static const std::vector<std::string> ids = {"halloween-pumpkin-riot", "halloween-moonhex"};
    return ids;
}

const std::vector<std::string>& StoreCatalog::StarterShoeIds() {
    static const std::vector<std::string> ids = {"studio-twin-spark", "studio-solar-diagonal", "studio-acid-split",
                                                 "studio-hyperwave", "halloween-ghost-step-shoes"};
    return ids;
}

const std::vector<TrophyOffer>& StoreCatalog::TrophyOffers() {
    static const std::vector<TrophyOffer> offers = {{0, 1200, 550}, {1, 2000, 800}, {2, 3000, 1000}};
    return offers;
}

// Safari's price comes from Discounted: 600 less 22 percent is 468, which rounds to 470.
const std::vector<StoreCatalog::SetOffer>& StoreCatalog::SetOffers() {
    static const std::vector<SetOffer> offers = {{KitSet::Safari, Discounted(600)}, {KitSet::AnimeClub, SetPrice},
                                                 {KitSet::Nocturne, SetPrice},      {KitSet::Orbit, SetPrice},
                                                 {KitSet::Y2K, SetPrice},           {KitSet::Candy, SetPrice}};
    return offers;
}

const std::vector<KitSet>& StoreCatalog::RetiredSets() {
    using enum KitSet;
    static const std::vector<KitSet> sets = {Neon, Beach, Cyber, Retro92, Idol, Kawaii, Arcade, Atelier, Coastal};
    return sets;
}

const std::vector<std::string>& StoreCatalog::RetiredKitIds() {
    static const std::vector<std::string> ids = {"quay",
                                                 "street-block",
                                                 "shutout",
                                                 "mascot-ribbon-rally",
                                                 "mascot-cloud-cuddle",
                                                 "trend-quiet-flex",
                                                 "trend-aqua-system",
                                                 "trend-after-hours",
                                                 "trend-tiny-menace",
                                                 "mascot-star-hopper",
                                                 "mascot-turbo-froggy"};
    return ids;
}

const std::vector<std::string>& StoreCatalog::RetiredShoeIds() {
    static const std::vector<std::string> ids = {"drop-crimson-viper",
                                                 "drop-track-red",
                                                 "drop-mono-block",
                                                 "studio-mosaic",
                                                 "studio-afterglow",
                                                 "studio-cherry-drop",
                                                 "panda",
                                                 "gum",
                                                 "stealth",
                                                 "volt",
                                                 "glacier",
                                                 "gold-rush",
                                                 "sunset",
                                                 "blossom"};
    return ids;
}

const std::vector<BagOffer>& StoreCatalog::BagOffers() {
    static const std::vector<BagOffer> offers = {{BagType::Small, 100}, {BagType::Big, 340}, {BagType::King, 580}};
    return offers;
}

const std::vector<GoldTier>& StoreCatalog::GoldTiers() {
    static const std::vector<GoldTier> tiers = {{1200, 320}, {3600, 900}, {10000, 2300}};
    return tiers;
}

// The number of rows must equal GiftLadderSteps, because Gift indexes without a bounds check. Rows
// 15 to 28 are the part that repeats.
const std::vector<GiftStep>& StoreCatalog::GiftLadder() {
    static const std::vector<GiftStep> ladder = {
        {15, 0}, {15, 0}, {0, 10}, {20, 0}, {20, 0}, {20, 0}, {25, 0},  //
        {0, 10}, {25, 0}, {25, 0}, {25, 0}, {25, 0}, {0, 15}, {40, 20}, //
        {25, 0}, {25, 0}, {0, 10}, {30, 0}, {30, 0}, {30, 0}, {30, 0},  //
        {0, 15}, {30, 0}, {30, 0}, {30, 0}, {30, 0}, {0, 20}, {45, 25}, //
    };
    return ladder;
}

// Returns copies, so the result can be changed or kept without touching the table.
std::vector<GemPack> StoreCatalog::ListedGemPacks() {
    std::vector<GemPack> listed;
    std::copy_if(GemPacks().begin(), GemPacks().end(), std::back_inserter(listed),
                 [](const GemPack& pack) { return pack.Listed; });
    return listed;
}

// Searches unlisted packs too, which lets a purchase of one still be resolved.
const GemPack* StoreCatalog::FindPack(std::string_view productId) {
    return FindBy(GemPacks(), &GemPack::ProductId, productId);
}

const GoldPack* StoreCatalog::FindGoldPack(std::string_view productId) {
    return FindBy(GoldPacks(), &GoldPack::ProductId, productId);
}

const StoreCatalog::SetOffer* StoreCatalog::Offer(KitSet set) { return FindBy(SetOffers(), &SetOffer::Set, set); }

const BagOffer* StoreCatalog::FindBagOffer(BagType type) { return FindBy(BagOffers(), &BagOffer::Type, type); }

// The flag affects gem packs only; gold packs and the starter pack are in the list either way.
std::vector<std::string> StoreCatalog::ConsumableProductIds(bool includeRetired) {
    std::vector<std::string> ids;
    for (const GemPack& pack : GemPacks())
        if (includeRetired || pack.Listed) ids.push_back(pack.ProductId);
    for (const GoldPack& pack : GoldPacks()) ids.push_back(pack.ProductId);
    ids.push_back(Starter().ProductId);
    return ids;
}

std::int32_t StoreCatalog::Discounted(std::int32_t full) {
    // Single precision decides the halves: 1250 costs 970, not 980.
    const float price = static_cast<float>(full) * (1.0f - SetDiscount);
    return static_cast<std::int32_t>(base::RoundHalfEven(static_cast<double>(price) / 10.0)) * 10;
}

// A kit needs to come from the shop and pass every exclusion; then all kits cost the same.
// Halloween kits have no single price even when they are not retired.
std::optional<std::int32_t> StoreCatalog::KitOffer(const KitDefinition& kit) {
    if (kit.Source != KitSource::Shop || Retired(kit) || kit.Set == KitSet::Halloween ||
        base::Contains(StarterKitIds(), kit.Id))
        return std::nullopt;
    return KitPrice;
}

std::optional<std::int32_t> StoreCatalog::ShoeOffer(const ShoeDefinition& shoe) {
    if (shoe.Source != KitSource::Shop || Retired(shoe) || shoe.Set == KitSet::Halloween) return std::nullopt;
    return ShoePrice;
}

// A retired id counts whatever the kit's source, but a retired set affects only its shop kits. A
// kit of such a set from another source is therefore not retired.
bool StoreCatalog::Retired(const KitDefinition& kit) {
    return base::Contains(RetiredKitIds(), kit.Id) ||
           (kit.Source == KitSource::Shop && base::Contains(RetiredSets(), kit.Set));
}

// Unlike kits, shoes from any source except the starting ones fall with their set. A starting shoe
// is never retired, even if its id is listed.
bool StoreCatalog::Retired(const ShoeDefinition& shoe) {
    return shoe.Source != KitSource::Start &&
           (base::Contains(RetiredSets(), shoe.Set) || base::Contains(RetiredShoeIds(), shoe.Id));
}

std::int32_t StoreCatalog::GiftIndex(std::int32_t claimed) {
    if (claimed < 0) throw base::ArgumentOutOfRangeError("claimed");
    if (claimed < GiftLadderSteps) return claimed;
    // Claims past the ladder cycle through its second half: 28 gives 14, 41 gives 27, and 42 gives
    // 14 again.
    return GiftLoopStartIndex + (claimed - GiftLadderSteps) % (GiftLadderSteps - GiftLoopStartIndex);
}

const GiftStep& StoreCatalog::Gift(std::int32_t claimed) {
    return GiftLadder()[static_cast<std::size_t>(GiftIndex(claimed))];
}

double StoreCatalog::GiftStreakBoost(std::int32_t streak) {
    if (streak <= 7) return 1.0;
    // The integer division raises the boost once per full week: streak 8 gives 1.1 and streak 15
    // gives 1.21. Streak 56 gives about 1.95, and from 57 on the cap of 2 holds.
    return std::min(GiftStreakCap, std::pow(1.0 + GiftStreakStep, (streak - 1) / 7));
}

// A step of 20 at streak 15 gives 20 * 1.21 = 24.2, so 24. An amount of 0 stays 0.
std::int32_t StoreCatalog::Boosted(std::int32_t amount, std::int32_t streak) {
    return RoundHalfAway(GiftStreakBoost(streak) * amount);
}

// Gem packs start at 1, gold packs at 11, and the starter pack is 21. More than ten rows in either
// table would run into the next range.
std::int32_t StoreCatalog::ProductCode(std::string_view productId) {
    if (const GemPack* pack = FindPack(productId)) return Place(GemPacks(), pack);
    if (const GoldPack* pack = FindGoldPack(productId)) return 10 + Place(GoldPacks(), pack);
    return productId == Starter().ProductId ? 21 : 0;
}

std::int32_t StoreCatalog::GemFinishPrice(std::int32_t remainingSeconds) {
    if (remainingSeconds <= BagRules::FreeFinishSeconds) return 0;
    // A started minute counts in full, and so does a started gem: when it is above the free limit,
    // 3601 seconds make 61 minutes, 9.15 gems, and so a price of 10.
    const std::int32_t minutes = (remainingSeconds + 59) / 60;
    return static_cast<std::int32_t>(std::ceil(minutes * 0.15));
}

} // namespace app
