/*
 * Computes the figures and localised texts shown beside store offers, without changing a profile
 * or keeping state. Pack values are compared as amounts per price, with prices read from text by
 * ReferenceDollars. The gift functions all build on Gift, which gives one day's contents, and the
 * routes to more gems or gold take the nearest suitable gift from there. GoldWorth and GemWorth
 * turn an amount into what it would buy at catalogue prices.
 */
#include "app/economy/StoreShelf.h"

#include <algorithm>
#include <charconv>

#include "app/catalogues/ShoeCatalog.h"
#include "app/economy/CardCatalog.h"
#include "app/profile/career/CareerCatalog.h"
#include "app/profile/rewards/EarnedGems.h"
#include "app/profile/rewards/MatchRewards.h"
#include "base/Errors.h"
#include "base/Lists.h"
#include "base/Numbers.h"
#include "base/Text.h"
#include "presentation/text/Loc.h"

namespace app {

using presentation::Loc;

namespace {

constexpr std::int32_t DaysInWeek = 7;
constexpr std::int32_t GemGiftHorizon = 14;

std::string Arrives(const std::string& what, std::int32_t days) {
    if (days < 1) return Loc::T("gift." + what + ".today");
    if (days == 1) return Loc::T("gift." + what + ".tomorrow");
    return Loc::F("gift." + what + ".in-days", days);
}

/// Small numbers as words.
std::string Number(std::int32_t number) {
    if (number >= 0 && number <= 10) return Loc::T("store.count." + std::to_string(number));
    return Loc::Culture().Format(number, "N0");
}

/// The first pack with enough of something, else the last.
template <typename Pack>
Pack Covering(const std::vector<Pack>& packs, std::int32_t Pack::*amount, std::int32_t shortfall) {
    // Packs are tried in list order, so they must rise in amount for the first match to be the
    // smallest. The list must not be empty, because back() is read when none is enough.
    const auto enough =
        std::find_if(packs.begin(), packs.end(), [&](const Pack& pack) { return pack.*amount >= shortfall; });
    return enough == packs.end() ? packs.back() : *enough;
}

} // namespace

// --- Values ---

double StoreShelf::ReferenceDollars(std::string_view referencePrice) {
    std::string_view number = base::Trim(referencePrice);
    number.remove_prefix(std::min(number.find_first_not_of('$'), number.size()));
    double dollars = 0.0;
    const char* end = number.data() + number.size();
    const auto parsed = std::from_chars(number.data(), end, dollars);
    // The number has to reach the end of the text: "$4.99" gives 4.99, while "4.99 USD" or
    // "1,299.00" stops early and gives 0.
    return parsed.ec == std::errc() && parsed.ptr == end ? dollars : 0.0;
}

std::int32_t StoreShelf::ValuePercent(double amount, double price, double baseAmount, double basePrice) {
    if (baseAmount <= 0.0 || price <= 0.0 || basePrice <= 0.0) return 0;
    // Compares amounts per unit of price: 1200 for 10 against 500 for 5 is 120 to 100, hence 20
    // percent more.
    return static_cast<std::int32_t>(base::RoundHalfEven((amount / price) / (baseAmount / basePrice) * 100.0 - 100.0));
}

std::string StoreShelf::ValueTag(std::int32_t percent) {
    if (percent < 1) return {};
    // From 100 percent on it reads as a multiple: 150 percent more becomes 2.5 times.
    return percent < 100 ? Loc::F("price.value-percent", percent) : TimesValue(percent / 100.0 + 1.0);
}

std::string StoreShelf::TimesValue(double times) {
    return Loc::F("price.value-times", Loc::Culture().Format(times, "0.0"));
}

double StoreShelf::TrophyOfferValue(const TrophyOffer& offer) {
    const BagOffer* bag = StoreCatalog::FindBagOffer(BagType::King);
    const std::int32_t bagGems = bag ? bag->GemsAt(offer.League + 1) : 0;
    return (bagGems + offer.Gold / StoreCatalog::GoldPerGem) / offer.Gems;
}

double StoreShelf::StarterValue() {
    const GemPack gems = StoreCatalog::ListedGemPacks().front();
    const GoldPack& gold = StoreCatalog::GoldPacks().front();
    const StarterPack& starter = StoreCatalog::Starter();
    // Gems and gold are priced at the rate of the first pack of each kind: if 500 gems cost $5,
    // 1000 count as $10. With $5 worth of gold and a starter price of $5, the result is 3.0. Kits
    // and shoes are not counted. The reference prices must be readable, since they end up as
    // divisors.
    const double gemDollars = starter.Gems / (gems.Gems / ReferenceDollars(gems.ReferencePrice));
    const double goldDollars = starter.Gold / (gold.Gold / ReferenceDollars(gold.ReferencePrice));
    return (gemDollars + goldDollars) / ReferenceDollars(starter.ReferencePrice);
}

// --- The daily gift ---

StoreShelf::GiftDay StoreShelf::Gift(std::int32_t index, bool claimed, bool today, std::int32_t streak) {
    const GiftStep& step = StoreCatalog::Gift(index);
    // Indexes 6, 13 and so on close a gift week. Their extra gems are added after the boost, so
    // they do not depend on the streak.
    const std::int32_t weekGems = (index + 1) % DaysInWeek == 0 ? EarnedGems::GiftWeekGems : 0;
    return {index, StoreCatalog::Boosted(step.Gold, streak), StoreCatalog::Boosted(step.Gems, streak) + weekGems,
            claimed, today};
}

std::vector<StoreShelf::GiftDay> StoreShelf::GiftWeek(std::int32_t claimed, bool ready, std::int32_t todayStreak) {
    if (claimed < 0) throw base::ArgumentOutOfRangeError("claimed");
    // Today stands on the next gift while it can be claimed, else on the one claimed last. With 7
    // claimed and the next ready, the week shown is 7 to 13; with none ready it stays 0 to 6, so a
    // finished week remains in view until another gift is ready.
    const std::int32_t current = ready || claimed == 0 ? claimed : claimed - 1;
    const std::int32_t start = current / DaysInWeek * DaysInWeek;
    std::vector<GiftDay> week;
    // Streaks are counted from today in both directions: with today at gift 9 and a streak of 3,
    // gift 7 gets 1 and gift 13 gets 7. Days before the streak began are held at 1.
    for (std::int32_t index = start; index < start + DaysInWeek; ++index)
        week.push_back(
            Gift(index, index < claimed, ready && index == claimed, std::max(1, todayStreak + index - current)));
    return week;
}

StoreShelf::GemGift StoreShelf::NextGemGift(std::int32_t claimed, bool ready) {
    // Amounts assume a streak of 1, whatever the real one is. Once today's gift is claimed the
    // next comes tomorrow, so a find at next = 1 is 2 days away.
    for (std::int32_t next = 0; next < GemGiftHorizon; ++next) {
        const std::int32_t gems = Gift(claimed + next, false, false, 1).Gems;
        if (gems >= 1) return {next + (ready ? 0 : 1), gems};
    }
    return {-1, 0};
}

std::string StoreShelf::InDays(std::int32_t days) {
    if (days < 1) return Loc::T("gift.in-days.today");
    return days == 1 ? Loc::T("gift.in-days.tomorrow") : Loc::F("gift.in-days.other", days);
}

// --- Cards ---

StoreShelf::PickProgress StoreShelf::Progress(const ProfileData& profile, const ShopOfferData& offer) {
    const CardDefinition* card = CardCatalog::Find(offer.CardId);
    if (!card) return {};
    const CardStackData* stack = CardCatalog::FindStack(profile, card->Id);
    if (!stack) return {.NextLevel = 1, .State = PickState::NewCard};
    // At the cap State stays Full by default, and NextLevel holds the present level.
    if (stack->Level >= CardCatalog::LevelCap(profile, *card)) return {.NextLevel = stack->Level};
    // Copies that the card can no longer use are not counted: 3 held, 10 offered and 4 useful give
    // 7, and a need of 5 makes that a LevelUp.
    const std::int32_t after = stack->Copies + std::min(offer.Copies, CardCatalog::CopiesStillUseful(profile, *card));
    const std::int32_t need = CardCatalog::CopiesForLevel(*card, stack->Level + 1);
    return {stack->Copies, after, need, stack->Level + 1, after >= need ? PickState::LevelUp : PickState::Progress};
}

// --- When something is short ---

std::vector<StoreShelf::Route> StoreShelf::GemRoutes(const ProfileData& profile, bool giftReady) {
    std::vector<Route> routes;
    const GemGift gift = NextGemGift(profile.DailyGiftsClaimed, giftReady);
    if (gift.Gems >= 1) routes.push_back({"gift", Loc::T("gift.title"), Arrives("gems", gift.Days), gift.Gems});
    for (std::int32_t league = 0; league < CareerCatalog::PlayableLeagues; ++league) {
        const std::string& chapter = CareerCatalog::ChapterId(league);
        // Leagues whose trophy gems were granted are passed over; the break below stops at the
        // first one left, so at most one league is listed.
        if (base::Contains(profile.GemGrantIds, EarnedGems::TrophyKey(chapter))) continue;
        const std::int32_t fixtures = CareerCatalog::FixtureCount(league);
        const std::int32_t left = fixtures - CareerCatalog::ChapterClears(profile, league);
        routes.push_back({"trophy", Loc::F("store.route.win-league", CareerCatalog::LeagueName(league)),
                          Loc::F("store.route.rivals-left", left, fixtures), EarnedGems::TrophyGems});
        break;
    }
    return routes;
}

std::vector<StoreShelf::Route> StoreShelf::GoldRoutes(const ProfileData& profile, bool giftReady) {
    std::vector<Route> routes = {
        {"trophy", Loc::T("store.route.win-match"), Loc::T("store.route.win-match.note"), MatchRewards::WinGold}};
    for (std::int32_t next = 0; next < DaysInWeek; ++next) {
        const std::int32_t gold = Gift(profile.DailyGiftsClaimed + next, false, false, 1).Gold;
        if (gold < 1) continue;
        routes.push_back({"gift", Loc::T("gift.title"), Arrives("gold", next + (giftReady ? 0 : 1)), gold});
        break;
    }
    return routes;
}

GemPack StoreShelf::GemPackFor(std::int32_t shortfall) {
    return Covering(StoreCatalog::ListedGemPacks(), &GemPack::Gems, shortfall);
}

GoldPack StoreShelf::GoldPackFor(std::int32_t shortfall) {
    return Covering(StoreCatalog::GoldPacks(), &GoldPack::Gold, shortfall);
}

// --- What an amount is worth ---

std::string StoreShelf::GoldWorth(std::int32_t gold) {
    const CardDefinition* card = CardCatalog::Find(CardCatalog::PlayerId(0));
    if (gold < 1 || !card) return {};
    const std::int32_t top = std::min(card->MaxLevel, CardCatalog::SkillMaxLevel);
    std::int32_t total = 0;
    for (std::int32_t level = 2; level <= top; ++level) total += CardCatalog::GoldForLevel(*card, level);
    if (gold >= total) return Loc::F("store.worth.whole-player", top);
    // Searches from the top so that the highest upgrade within reach is named: if level 5 cost 800
    // and level 4 cost 400, 900 gold would read as one upgrade to level 5. GoldForLevel must be
    // above 0 for these levels.
    for (std::int32_t level = top; level >= 2; --level) {
        const std::int32_t upgrades = gold / CardCatalog::GoldForLevel(*card, level);
        if (upgrades > 0) return Loc::P("store.worth.upgrades", upgrades, Number(upgrades), level);
    }
    return {};
}

std::string StoreShelf::GemWorth(std::int32_t gems) {
    if (gems < 1) return {};
    const LookShelf shelf = LookShelfGems();
    if (gems >= shelf.Gems) return Loc::T("store.worth.every-set-and-pair");
    // From here the limits are tested in rising order, and each branch relies on those before it.
    // If a set cost 500 and all sets together 2000, 1200 gems would read as 2 sets.
    if (gems < StoreCatalog::SetPrice) return Loc::F("store.worth.pairs", Number(gems / StoreCatalog::ShoePrice));
    if (gems < 2 * StoreCatalog::SetPrice) return Loc::T("store.worth.one-set");
    if (gems < shelf.SetGems) return Loc::F("store.worth.sets", Number(gems / StoreCatalog::SetPrice));
    const std::string sets = Number(static_cast<std::int32_t>(StoreCatalog::SetOffers().size()));
    // What is left after all sets buys loose pairs: 2500 gems, with the sets at 2000 and a pair at
    // 200, give 2.
    const std::int32_t pairs = (gems - shelf.SetGems) / StoreCatalog::ShoePrice;
    if (pairs < 1) return Loc::F("store.worth.all-sets", sets);
    return Loc::P("store.worth.all-sets-and-pairs", pairs, sets, Number(pairs));
}

StoreShelf::LookShelf StoreShelf::LookShelfGems() {
    LookShelf shelf{};
    for (const StoreCatalog::SetOffer& offer : StoreCatalog::SetOffers()) shelf.SetGems += offer.GemPrice;
    // Shoes of an offered set are skipped, since the set's price already covers them.
    for (const ShoeDefinition* shoe : ShoeCatalog::All())
        if (StoreCatalog::ShoeOffer(*shoe) && !StoreCatalog::Offer(shoe->Set)) ++shelf.Pairs;
    shelf.Gems = shelf.SetGems + StoreCatalog::ShoePrice * shelf.Pairs;
    return shelf;
}

} // namespace app
