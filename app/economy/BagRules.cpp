/*
 * Decides what a bag holds, how long it takes to open and what shortening that wait costs. Roll
 * draws different cards from a weighted pool, and Filled then divides the type's copies among them
 * and turns the surplus into gold. Grant stores the result in the profile, so contents are fixed
 * from then on while their usefulness may still change. The waiting time is not counted down
 * anywhere: RemainingSeconds works it out from the start time, the cuts and the current time,
 * which is why Touch must first correct the start after a clock change.
 */
#include "app/economy/BagRules.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "app/economy/CardCatalog.h"
#include "app/profile/DayCounts.h"
#include "app/profile/ProfileData.h"
#include "base/Clock.h"
#include "base/EnumNames.h"
#include "base/Errors.h"
#include "base/Numbers.h"
#include "gameplay/core/DeterministicRandom.h"
#include "presentation/text/Loc.h"

namespace app {

using gameplay::DeterministicRandom;

namespace {

// Base values of a type. Gold and copies grow with the career stage; the number of different cards
// and the seconds do not.
struct TypeRow {
    std::int32_t Gold;
    std::int32_t Copies;
    std::int32_t Stacks;
    std::int32_t Seconds;
};

const TypeRow& RulesOf(BagType type) {
    static constexpr std::array<TypeRow, 5> rows = {{
        {40, 8, 2, 7200},    // Small
        {80, 15, 3, 14400},  // Medium
        {150, 32, 4, 28800}, // Big
        {300, 60, 5, 43200}, // King
        {15, 3, 1, 0},       // Practice
    }};
    // Indexed by the enum's value, so the rows must stay in the order of BagType. An undefined
    // type gets the King row.
    return rows[static_cast<std::size_t>(base::IsDefined(type) ? type : BagType::King)];
}

std::int32_t Scaled(const ProfileData& profile, std::int32_t value) {
    // Halves go to the even neighbour: a practice bag's 15 gold at stage 1 is 15 * 1.5 = 22.5,
    // which becomes 22.
    return static_cast<std::int32_t>(base::RoundHalfEven(static_cast<float>(value) * BagRules::ChapterScale(profile)));
}

/// The cards that a bag may hold, and how likely each is.
struct Pool {
    std::vector<const CardDefinition*> Cards;
    std::vector<float> Weights;

    // Removes the card and its weight together, since the two lists are matched by index. A card
    // taken once can't be drawn again for the same bag.
    const CardDefinition* Take(std::size_t index) {
        const CardDefinition* card = Cards[index];
        Cards.erase(Cards.begin() + static_cast<std::ptrdiff_t>(index));
        Weights.erase(Weights.begin() + static_cast<std::ptrdiff_t>(index));
        return card;
    }
};

float BagWeight(const CardDefinition& card, const std::vector<std::int32_t>& athleteCredits) {
    const float weight = card.Rarity == CardRarity::Common ? 10.0f : 4.0f;
    // Training cards belong to no athlete here, so they get a fixed double weight and return
    // before AthleteIndex is used.
    if (card.Kind == CardKind::Training) return weight * 2.0f;
    if (athleteCredits.empty()) return weight;
    const std::int32_t credit = athleteCredits[static_cast<std::size_t>(card.AthleteIndex)];
    // Credit counts from 0 to 10 and multiplies the weight by 1 to 11. A rare card whose athlete
    // has credit 3 weighs 4 * 4 = 16; with credit 0 it weighs the same as without any credits.
    return weight * static_cast<float>(std::clamp(credit, 0, 10) + 1);
}

Pool PoolFor(const ProfileData& profile, const std::vector<std::int32_t>& athleteCredits) {
    Pool pool;
    for (const CardDefinition& card : CardCatalog::All()) {
        // Tactics cards are left out because Filled adds them outside the draw. Cards with no use
        // for copies are left out too, so each drawn card can take at least one.
        if (card.Kind == CardKind::TeamTactics || !CardCatalog::IsDiscoverable(profile, card) ||
            CardCatalog::CopiesStillUseful(profile, card) == 0)
            continue;
        pool.Cards.push_back(&card);
        pool.Weights.push_back(BagWeight(card, athleteCredits));
    }
    return pool;
}

bool HoldsTactics(const ProfileData& profile, BagType type) {
    // Practice bags stop bringing the tactics card once the profile has it at level 1 or higher;
    // other types go on while copies are useful.
    if (type == BagType::Practice && CardCatalog::Level(profile, CardCatalog::TacticsId) > 0) return false;
    return CardCatalog::CopiesStillUseful(profile, *CardCatalog::Find(CardCatalog::TacticsId)) > 0;
}

/// A bag with these cards drawn. Copies that a card has no use for are gold.
BagData Filled(const ProfileData& profile, BagType type, const std::vector<const CardDefinition*>& drawn) {
    BagData bag;
    bag.Type = type;
    bag.Gold = BagRules::OwnGold(profile, type);
    if (HoldsTactics(profile, type)) bag.Cards.push_back({std::string(CardCatalog::TacticsId), 1});
    const std::int32_t total = BagRules::OwnCopies(profile, type), count = static_cast<std::int32_t>(drawn.size());
    // With nothing left to draw, all copies become gold: a small bag at stage 0 gives 40 + 5 * 8 =
    // 80. This also keeps the division below from being reached with a count of zero.
    if (count == 0) bag.Gold += BagRules::OverflowGoldPerCopy * total;
    for (std::int32_t i = 0; i < count; ++i) {
        const CardDefinition& card = *drawn[static_cast<std::size_t>(i)];
        // The remainder goes to the first cards drawn, one each: 32 copies over 3 cards are 11, 11
        // and 10.
        std::int32_t share = total / count + (i < total % count ? 1 : 0);
        // Rare cards get half, rounded up, so 11 becomes 6. This happens before the surplus is
        // measured, so the other half isn't paid out in gold.
        if (card.Rarity == CardRarity::Rare) share = (share + 1) / 2;
        const std::int32_t kept = std::min(share, CardCatalog::CopiesStillUseful(profile, card));
        bag.Gold += BagRules::OverflowGoldPerCopy * (share - kept);
        bag.Cards.push_back({card.Id, kept});
    }
    return bag;
}

} // namespace

BagData BagRules::Roll(const ProfileData& profile, BagType type, const std::string& bagId, const std::string& sessionId,
                       std::uint64_t seed, const std::vector<std::int32_t>& athleteCredits,
                       std::int32_t slotBagsGrantedBefore) {
    if (!athleteCredits.empty() && athleteCredits.size() != RosterSize)
        throw base::ArgumentError("Credits must cover the roster.");
    // The same seed, profile and credits give the same cards. Adding, dropping or reordering a
    // draw changes the contents for every seed.
    DeterministicRandom random(seed);
    Pool pool = PoolFor(profile, athleteCredits);
    std::vector<const CardDefinition*> drawn;
    // Ends early when the pool runs dry. The bag then has fewer cards, each with a larger share.
    for (std::int32_t left = Stacks(type); left > 0 && !pool.Cards.empty(); --left) {
        // The first card of a King bag is rare if the pool has a rare one; its other cards are
        // drawn from the whole remaining pool.
        const bool rareFirst = type == BagType::King && drawn.empty();
        drawn.push_back(pool.Take(rareFirst ? PickRare(pool.Cards, pool.Weights, random) : Pick(pool.Weights, random)));
    }
    BagData bag = Filled(profile, type, drawn);
    bag.Id = bagId;
    bag.SessionId = sessionId;
    bag.DurationSeconds = DurationSeconds(type, slotBagsGrantedBefore);
    return bag;
}

std::pair<BagData, BagData> BagRules::FewestAndMostCards(const ProfileData& profile, BagType type) {
    // Credits can be left empty because they change the weights and not which cards are in the
    // pool.
    std::vector<const CardDefinition*> cards = PoolFor(profile, {}).Cards;
    std::ranges::stable_sort(
        cards, {}, [&](const CardDefinition* card) { return CardCatalog::CopiesStillUseful(profile, *card); });
    const auto drawn = std::min<std::ptrdiff_t>(Stacks(type), std::ssize(cards));
    // After sorting by useful copies, the front of the list gives the bag that wastes the most
    // copies and the back gives the one that wastes the fewest.
    return {Filled(profile, type, {cards.begin(), cards.begin() + drawn}),
            Filled(profile, type, {cards.rbegin(), cards.rbegin() + drawn})};
}

std::int32_t BagRules::UsefulCopies(const ProfileData& profile, const BagData& bag) {
    std::int32_t copies = 0;
    // Usefulness is asked again for the current profile, so copies that lost their use since the
    // roll don't count. Ids that the catalogue doesn't find are skipped.
    for (const BagCardData& held : bag.Cards)
        if (const CardDefinition* card = CardCatalog::Find(held.CardId))
            copies += std::min(held.Copies, CardCatalog::CopiesStillUseful(profile, *card));
    return copies;
}

std::string BagRules::Grant(ProfileData& profile, BagType type, const std::string& sessionId, std::uint64_t seed,
                            const std::vector<std::int32_t>& athleteCredits) {
    const std::string id = base::NewIdentifier();
    // Roll has to see SlotBagsGranted before it is raised below: the first slot bag must find 0
    // there to get its short wait.
    profile.Bags.push_back(Roll(profile, type, id, sessionId, seed, athleteCredits, profile.SlotBagsGranted));
    profile.BagsGranted = base::CheckedAdd(profile.BagsGranted, 1);
    if (type != BagType::Practice) profile.SlotBagsGranted = base::CheckedAdd(profile.SlotBagsGranted, 1);
    return id;
}

std::uint64_t BagRules::MatchSeed(const ProfileData& profile, std::int64_t sessionSeed) {
    // The number of the next bag is mixed in, so bags from one session seed get different seeds.
    // Take the seed before Grant, which raises BagsGranted.
    const std::int64_t number = base::CheckedAdd(profile.BagsGranted, 1);
    return static_cast<std::uint64_t>(sessionSeed) ^ (static_cast<std::uint64_t>(number) * 0x9E3779B97F4A7C15u);
}

float BagRules::ChapterScale(const ProfileData& profile) {
    return 1.0f + 0.5f * static_cast<float>(CardCatalog::Stage(profile));
}

std::int32_t BagRules::Gold(BagType type) { return RulesOf(type).Gold; }

std::int32_t BagRules::Copies(BagType type) { return RulesOf(type).Copies; }

std::int32_t BagRules::Stacks(BagType type) { return RulesOf(type).Stacks; }

std::int32_t BagRules::OwnGold(const ProfileData& profile, BagType type) { return Scaled(profile, Gold(type)); }

std::int32_t BagRules::OwnCopies(const ProfileData& profile, BagType type) { return Scaled(profile, Copies(type)); }

BagType BagRules::CycleType(std::int32_t winBagsGranted) {
    using enum BagType;
    constexpr std::array<BagType, 10> cycle = {Small, Small, Medium, Small, Small, Small, Medium, Small, Small, Big};
    if (winBagsGranted < 0) throw base::ArgumentOutOfRangeError("winBagsGranted");
    // Starts over after ten bags: 9 gives the Big one, and 12 is 12 % 10 = 2, a Medium.
    return cycle[static_cast<std::size_t>(winBagsGranted) % cycle.size()];
}

std::int32_t BagRules::DurationSeconds(BagType type) {
    // Checked here because RulesOf would quietly answer with the King's time.
    if (!base::IsDefined(type)) throw base::ArgumentOutOfRangeError("type");
    return RulesOf(type).Seconds;
}

std::int32_t BagRules::DurationSeconds(BagType type, std::int32_t slotBagsGrantedBefore) {
    if (type == BagType::Practice) return 0;
    // The first slot bag takes 60 seconds and the second 900, whatever their type. Practice bags
    // have left above and never wait.
    return slotBagsGrantedBefore == 0 ? 60 : slotBagsGrantedBefore == 1 ? 900 : DurationSeconds(type);
}

std::string BagRules::DisplayName(BagType type) {
    return presentation::Loc::T("bag.name." + std::string(base::NameOf(type)));
}

std::int32_t BagRules::SmallBagsLeftToday(const ProfileData& profile, const std::string& localDay) {
    return DayCounts::Left(profile.SmallBagLocalDay, profile.SmallBagsToday, SmallBagsPerDay, localDay);
}

void BagRules::CountSmallBag(ProfileData& profile, const std::string& localDay) {
    // Turn must run before the increment, so the new bag is added to the count that it leaves for
    // this day.
    DayCounts::Turn(profile.SmallBagLocalDay, profile.SmallBagsToday, localDay);
    ++profile.SmallBagsToday;
}

std::int32_t BagRules::PracticeBags(const ProfileData& profile) {
    return static_cast<std::int32_t>(std::count_if(profile.Bags.begin(), profile.Bags.end(),
                                                   [](const BagData& bag) { return bag.Type == BagType::Practice; }));
}

bool BagRules::PracticeRoom(const ProfileData& profile) { return PracticeBags(profile) < MostPracticeBagsWaiting; }

std::int32_t BagRules::SlotBags(const ProfileData& profile) {
    // Whatever isn't a practice bag takes a slot, including bags that are ready but still
    // unopened.
    return static_cast<std::int32_t>(profile.Bags.size()) - PracticeBags(profile);
}

// Walks through the weights until the drawn amount is used up. With weights 10, 4 and 6 and a draw
// of 0.6, the amount is 12; it falls to 2, then to -2, so index 1 is returned. The list must not
// be empty.
std::size_t BagRules::Pick(const std::vector<float>& weights, DeterministicRandom& random) {
    float sum = 0.0f;
    for (const float weight : weights) sum += weight;
    float rest = sum * random.NextFloat();
    for (std::size_t i = 0; i < weights.size(); ++i) {
        rest -= weights[i];
        if (rest < 0.0f) return i;
    }
    // Reached when rounding leaves a tiny rest after the last weight.
    return weights.size() - 1;
}

std::size_t BagRules::PickRare(const std::vector<const CardDefinition*>& pool, const std::vector<float>& weights,
                               DeterministicRandom& random) {
    std::vector<std::size_t> rare;
    std::vector<float> rareWeights;
    for (std::size_t i = 0; i < pool.size(); ++i) {
        if (pool[i]->Rarity != CardRarity::Rare) continue;
        rare.push_back(i);
        rareWeights.push_back(weights[i]);
    }
    // The pick among the rare cards is an index into the short list, so it is mapped back to the
    // pool's own index. Either way one random number is used.
    return rare.empty() ? Pick(weights, random) : rare[Pick(rareWeights, random)];
}

std::int32_t BagRules::RemainingSeconds(const BagData& bag, std::int64_t nowUtcTicks) {
    // Cuts count even before the clock starts. A bag of 7200 seconds with 900 cut and 600 waited
    // has 5700 left.
    std::int64_t left = std::int64_t{bag.DurationSeconds} - bag.CutSeconds;
    if (bag.Started())
        left -= std::max<std::int64_t>(0, (nowUtcTicks - bag.UnlockStartedUtcTicks) / base::TicksPerSecond);
    return static_cast<std::int32_t>(std::clamp<std::int64_t>(left, 0, MaxDurationSeconds));
}

bool BagRules::IsOpenable(const BagData& bag, std::int64_t nowUtcTicks) {
    // Needs no start: a practice bag with its duration of 0 can be opened at once.
    return RemainingSeconds(bag, nowUtcTicks) == 0;
}

const BagData* BagRules::Unlocking(const ProfileData& profile, std::int64_t nowUtcTicks) {
    for (const BagData& bag : profile.Bags)
        if (bag.Started() && !IsOpenable(bag, nowUtcTicks)) return &bag;
    return nullptr;
}

void BagRules::Touch(ProfileData& profile, std::int64_t nowUtcTicks) {
    for (BagData& bag : profile.Bags) {
        if (!bag.Started()) continue;
        if (nowUtcTicks < bag.LastSeenUtcTicks) {
            const std::int64_t waited = bag.LastSeenUtcTicks - bag.UnlockStartedUtcTicks;
            // Moves the start so that the time already waited stays the same. Started at 5000,
            // last seen at 5600 and now at 3000 means 600 waited, so the new start is 2400.
            bag.UnlockStartedUtcTicks = std::max<std::int64_t>(1, nowUtcTicks - waited);
        }
        // Written on each call, because the next one can notice a clock set back only by comparing
        // with it.
        bag.LastSeenUtcTicks = nowUtcTicks;
    }
}

std::int32_t BagRules::GoldCutSeconds(GoldCut cut, std::int32_t remainingSeconds) {
    switch (cut) {
        case GoldCut::QuarterHour:
            // Never more than what is left, so a cut can't go past the end of the wait.
            return std::min(900, remainingSeconds);
        case GoldCut::Hour:
            return std::min(3600, remainingSeconds);
        case GoldCut::Finish:
            break;
    }
    return remainingSeconds;
}

std::int32_t BagRules::GoldCutPrice(GoldCut cut, std::int32_t remainingSeconds) {
    // Checked before the kind of cut, so all three are free from 180 seconds down.
    if (remainingSeconds <= FreeFinishSeconds) return 0;
    switch (cut) {
        case GoldCut::QuarterHour:
            return 15;
        case GoldCut::Hour:
            return 50;
        case GoldCut::Finish:
            break;
    }
    // Begun minutes count in full, and the price is rounded up to a multiple of 5: 3601 seconds
    // are 61 minutes, 36.6 becomes 37, and the price is 40.
    const std::int32_t minutes = (remainingSeconds + 59) / 60;
    const auto price = static_cast<std::int32_t>(std::ceil(minutes * 0.6));
    return (price + 4) / 5 * 5;
}

} // namespace app
