/*
 * Estimates what a bag would hold by rolling it 4000 times with fixed seeds and counting the
 * cards. Begin makes a Calculation, Advance feeds it samples in portions of the caller's choice,
 * and the last sample turns the counts into shared, constant Odds. Finished results go into a
 * cache for the whole process, found by Key, so an equal question is answered without rolling.
 * ContentsFor needs no samples: it reads its ranges from the two extreme bags.
 */
#include "app/economy/BagOdds.h"

#include <algorithm>

#include "app/economy/BagRules.h"
#include "app/economy/CardCatalog.h"
#include "base/EnumNames.h"
#include "presentation/text/Loc.h"

namespace app {

using presentation::Loc;

namespace {

constexpr std::size_t MostCached = 32;

using Cache = std::map<std::string, std::shared_ptr<const BagOdds::Odds>>;

Cache& Known() {
    static Cache cache;
    return cache;
}

} // namespace

std::string BagOdds::Range::Text() const { return Loc::Amount(Least) + (Most > Least ? "+" : ""); }

// Both numbers come from the same extreme bag, the one with the most useful copies and therefore
// the least gold. A bag with 40 gold and 8 copies is worth 40 + 5 * 8 = 80.
std::int32_t BagOdds::Contents::Worth() const { return Gold.Least + BagRules::OverflowGoldPerCopy * Copies.Most; }

// The key is made from the member because the parameter has been moved from by then; this relies
// on _profile being declared before _key.
BagOdds::Calculation::Calculation(ProfileData profile, BagType type)
    : _profile(std::move(profile)), _type(type), _key(Key(_profile, type)) {
    const auto known = Known().find(_key);
    if (known == Known().end()) return;
    _result = known->second;
    _cacheHit = true;
    // Marks the count as full, so a later Advance rolls nothing.
    _sampled = Samples;
}

void BagOdds::Calculation::Advance(std::int32_t maxSamples) {
    if (maxSamples < 0) throw base::ArgumentOutOfRangeError("maxSamples");
    // Samples run from 1 to 4000 however the calls divide them, so the result doesn't depend on
    // the portion size; a request beyond the end is cut short.
    for (std::int32_t left = std::min(maxSamples, Samples - _sampled); left > 0; --left)
        Count(Roll(_profile, _type, ++_sampled));
    if (_sampled == Samples && !_result) Complete();
}

void BagOdds::Calculation::Count(const BagData& bag) {
    bool rare = false;
    for (const BagCardData& entry : bag.Cards) {
        if (entry.Copies < 1) continue;
        ++_counts[entry.CardId];
        rare |= CardCatalog::Find(entry.CardId)->Rarity == CardRarity::Rare;
    }
    // Once per bag, even when it holds several rare cards.
    if (rare) ++_rare;
}

void BagOdds::Calculation::Complete() {
    const auto chance = [](std::int32_t count) { return static_cast<float>(count) / static_cast<float>(Samples); };
    Odds odds{.Type = _type, .RareChance = chance(_rare), .Cards = {}};
    for (const CardDefinition& card : CardCatalog::All())
        if (const auto count = _counts.find(card.Id); count != _counts.end())
            odds.Cards.push_back({&card, chance(count->second)});
    // Cards were added in catalogue order, and the stable sort keeps that order among equal
    // chances.
    std::stable_sort(odds.Cards.begin(), odds.Cards.end(),
                     [](const CardChance& a, const CardChance& b) { return a.Chance > b.Chance; });

    _result = std::make_shared<const Odds>(std::move(odds));
    // Emptied before the new result is stored, so that one survives. Callers that still hold older
    // results keep them alive through their shared pointers.
    if (Known().size() > MostCached) Known().clear();
    Known()[_key] = _result;
}

BagData BagOdds::Roll(const ProfileData& profile, BagType type, std::int32_t sample) {
    const std::uint64_t seed = static_cast<std::uint64_t>(sample) * 0x9E3779B97F4A7C15u;
    return BagRules::Roll(profile, type, "odds", "", seed, {}, BagRules::ManySlotBagsBefore);
}

BagOdds::Contents BagOdds::ContentsFor(const ProfileData& profile, BagType type) {
    const auto [fewest, most] = BagRules::FewestAndMostCards(profile, type);
    return {.Gold = {most.Gold, fewest.Gold},
            .Copies = {BagRules::UsefulCopies(profile, fewest), BagRules::UsefulCopies(profile, most)},
            .Stacks = static_cast<std::int32_t>(most.Cards.size()),
            .Complete = most.Cards.empty()};
}

BagOdds::Calculation BagOdds::Begin(const ProfileData& profile, BagType type) {
    // Holds just the fields that the rolls depend on. If a rule for bags starts to read another
    // field, it must be copied here too, or the odds are counted with its default.
    ProfileData copy;
    copy.ClearedFixtureIds = profile.ClearedFixtureIds;
    copy.EarnedTrophyIds = profile.EarnedTrophyIds;
    copy.CareerRuns = profile.CareerRuns;
    copy.Cards = profile.Cards;
    return Calculation(std::move(copy), type);
}

std::shared_ptr<const BagOdds::Odds> BagOdds::For(const ProfileData& profile, BagType type) {
    Calculation calculation = Begin(profile, type);
    calculation.Advance(Samples);
    return calculation.Result();
}

std::string BagOdds::Key(const ProfileData& profile, BagType type) {
    std::vector<std::string> parts = {std::string(base::NameOf(type)), std::to_string(CardCatalog::Stage(profile)),
                                      CardCatalog::ChampionOpen(profile) ? "champion" : ""};
    for (const CardStackData& stack : profile.Cards)
        parts.push_back(stack.CardId + ":" + std::to_string(stack.Level) + ":" + std::to_string(stack.Copies));
    // Sorting makes the key independent of the order in which the profile lists its cards.
    std::sort(parts.begin(), parts.end());
    std::string key = parts.front();
    for (std::size_t i = 1; i < parts.size(); ++i) key += "|" + parts[i];
    return key;
}

} // namespace app
