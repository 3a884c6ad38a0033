/*
 * Checks how bags are rolled, granted, timed, priced and limited by day, and that the odds and
 * contents announced for a bag agree with bags actually rolled. Clubs are plain profiles built in
 * the test, and the clock is passed in as ticks, so time can move either way without waiting.
 * Rolls follow the seed given, which is why exact contents and sampled counts can be asserted.
 */
#include "app/economy/BagRules.h"

#include <gtest/gtest.h>

#include "app/economy/BagOdds.h"
#include "app/economy/CardCatalog.h"
#include "app/profile/ProfileData.h"
#include "base/Clock.h"
#include "base/Errors.h"

namespace {

using app::BagData;
using app::BagOdds;
using app::BagRules;
using app::BagType;
using app::CardCatalog;
using app::GoldCut;
using app::ProfileData;

constexpr std::int64_t Noon = 638'000'000'000'000'000;

// The offset becomes a whole number before it is added: Noon lies above 2^59, where doubles are
// 128 ticks apart, so a floating sum would lose ticks.
std::int64_t After(double seconds) { return Noon + static_cast<std::int64_t>(seconds * base::TicksPerSecond); }

ProfileData WithEveryCardDone() {
    ProfileData profile;
    // Puts the stacks at their highest useful level with no copies in hand, so no further copy has
    // a use. They follow catalogue order, on which tests that index Cards depend.
    for (const app::CardDefinition& card : CardCatalog::All())
        profile.Cards.push_back({card.Id, CardCatalog::UsefulTop(profile, card), 0});
    return profile;
}

BagData Roll(const ProfileData& profile, BagType type, std::uint64_t seed = 7, std::vector<std::int32_t> credits = {}) {
    return BagRules::Roll(profile, type, "bag", "session", seed, credits, 0);
}

TEST(BagRules, FillsTheFirstBagOfANewClub) {
    const BagData bag = Roll({}, BagType::Small);
    EXPECT_EQ(bag.Gold, 40);
    EXPECT_EQ(bag.DurationSeconds, 60);
    // A small bag holds 8 copies, here split 4 and 4; the single tactics copy comes on top.
    ASSERT_EQ(bag.Cards.size(), 3u);
    EXPECT_EQ(bag.Cards[0], (app::BagCardData{"tactics", 1}));
    EXPECT_EQ(bag.Cards[1].Copies, 4);
    EXPECT_EQ(bag.Cards[2].Copies, 4);
    EXPECT_NE(bag.Cards[1].CardId, bag.Cards[2].CardId);
    EXPECT_EQ(bag, Roll({}, BagType::Small));
    EXPECT_THROW(Roll({}, BagType::Small, 7, {1, 2}), base::ArgumentError);
}

TEST(BagRules, TurnsUselessCopiesIntoGold) {
    const BagData done = Roll(WithEveryCardDone(), BagType::Small);
    EXPECT_TRUE(done.Cards.empty());
    // None of the 8 copies has a use, so they pay 5 gold apiece: 40 + 8 * 5 = 80.
    EXPECT_EQ(done.Gold, 80);

    ProfileData almost = WithEveryCardDone();
    // Index 1 must be reception's own stack, or the club would hold that card twice. It can use 2
    // more copies, so the other 6 of 8 become gold.
    almost.Cards[1] = {"reception", 2, 2};
    const BagData bag = Roll(almost, BagType::Small);
    EXPECT_EQ(bag.Cards, (std::vector<app::BagCardData>{{"reception", 2}}));
    EXPECT_EQ(bag.Gold, 40 + 5 * 6);
    EXPECT_EQ(BagRules::UsefulCopies(almost, bag), 2);
    EXPECT_EQ(BagRules::UsefulCopies(WithEveryCardDone(), bag), 0) << "finished while the bag waited";
}

TEST(BagRules, FavoursTheAthletesWhoScored) {
    int favoured = 0;
    for (std::uint64_t seed = 0; seed < 200; ++seed) {
        const BagData bag = Roll({}, BagType::Practice, seed, {0, 0, 0, 0, 0, 0, 15});
        favoured += bag.Cards.back().CardId == "player-6" ? 1 : 0;
    }
    // The favoured card should come 110 times in 230. Integer division makes that 95 of 200, so
    // counts from 70 to 120 pass.
    EXPECT_NEAR(favoured, 200 * 110 / 230, 25);
}

TEST(BagRules, GrowsWithTheCareer) {
    struct Case {
        BagType Type;
        std::int32_t Gold[4], Copies[4];
    };
    // Columns are career stages, worth 1, 1.5, 2 and 2.5 times the first. Halves go to the even
    // neighbour: 15 * 1.5 = 22.5 gives 22, but 15 * 2.5 = 37.5 gives 38.
    const Case cases[] = {{BagType::Medium, {80, 120, 160, 200}, {15, 22, 30, 38}},
                          {BagType::King, {300, 450, 600, 750}, {60, 90, 120, 150}},
                          {BagType::Practice, {15, 22, 30, 38}, {3, 4, 6, 8}}};
    ProfileData profile;
    for (std::size_t stage = 0; stage < 4; ++stage) {
        for (const Case& c : cases) {
            EXPECT_EQ(BagRules::OwnGold(profile, c.Type), c.Gold[stage]);
            EXPECT_EQ(BagRules::OwnCopies(profile, c.Type), c.Copies[stage]);
        }
        // The trophy comes after the checks, so the first pass sees a career without any; the
        // guard keeps the index inside the three names.
        if (stage < 3) profile.EarnedTrophyIds.push_back(std::vector{"local", "regional", "national"}[stage]);
    }
}

TEST(BagRules, CountsWhatItGrants) {
    ProfileData profile;
    const auto grant = [&](BagType type) {
        const std::uint64_t seed = BagRules::MatchSeed(profile, 5);
        const std::string id = BagRules::Grant(profile, type, "session", seed, {});
        EXPECT_EQ(profile.Bags.back().Id, id);
        return profile.Bags.back().DurationSeconds;
    };
    // The wait grows with the slot bags granted before: 60, 900, then 7200 seconds. The practice
    // bag between them has no wait and does not move that sequence on.
    EXPECT_EQ(grant(BagType::Small), 60);
    EXPECT_EQ(grant(BagType::Practice), 0);
    EXPECT_EQ(grant(BagType::Small), 900) << "practice bags do not count";
    EXPECT_EQ(grant(BagType::Small), 7200);
    EXPECT_EQ(profile.BagsGranted, 4);
    EXPECT_EQ(profile.SlotBagsGranted, 3);
    EXPECT_EQ(BagRules::SlotBags(profile), 3);
}

TEST(BagRules, WaitsByTheClockAndKeepsWhatWasWaited) {
    ProfileData profile;
    profile.Bags = {Roll(profile, BagType::Small)};
    BagData& bag = profile.Bags[0];
    bag.DurationSeconds = 7200;
    EXPECT_EQ(BagRules::RemainingSeconds(bag, After(9999)), 7200) << "not started";
    bag.UnlockStartedUtcTicks = bag.LastSeenUtcTicks = Noon;
    // A tenth of a second left counts as a whole one, so the display cannot reach zero before the
    // bag opens.
    EXPECT_EQ(BagRules::RemainingSeconds(bag, After(7199.9)), 1);
    EXPECT_TRUE(BagRules::IsOpenable(bag, After(7200)));
    EXPECT_EQ(BagRules::Unlocking(profile, After(60)), &bag);
    EXPECT_EQ(BagRules::Unlocking(profile, After(7200)), nullptr);

    // The first Touch books the 1800 seconds waited. Turning the clock back an hour then leaves
    // 7200 - 1800 = 5400, not more.
    BagRules::Touch(profile, After(1800));
    BagRules::Touch(profile, After(-1800));
    EXPECT_EQ(BagRules::RemainingSeconds(bag, After(-1800)), 5400) << "a clock turned back costs nothing";
    BagRules::Touch(profile, 5);
    EXPECT_TRUE(bag.Started());
    bag.CutSeconds = 7200;
    EXPECT_TRUE(BagRules::IsOpenable(bag, 5));
}

TEST(BagRules, PricesGoldCuts) {
    // Waits up to and including 180 seconds are free; one second more already costs 5.
    const std::tuple<GoldCut, int, int> prices[] = {{GoldCut::Finish, 180, 0},     {GoldCut::Finish, 181, 5},
                                                    {GoldCut::Finish, 240, 5},     {GoldCut::Finish, 900, 10},
                                                    {GoldCut::Finish, 3600, 40},   {GoldCut::Finish, 7200, 75},
                                                    {GoldCut::Finish, 43200, 435}, {GoldCut::Hour, 180, 0},
                                                    {GoldCut::Hour, 7200, 50},     {GoldCut::QuarterHour, 7200, 15}};
    for (const auto& [cut, seconds, price] : prices) EXPECT_EQ(BagRules::GoldCutPrice(cut, seconds), price) << seconds;
}

TEST(BagRules, LimitsSmallBagsByDay) {
    ProfileData profile;
    for (int left = 3; left >= 0; --left) {
        EXPECT_EQ(BagRules::SmallBagsLeftToday(profile, "2025-03-01"), left);
        if (left > 0) BagRules::CountSmallBag(profile, "2025-03-01");
    }
    EXPECT_EQ(BagRules::SmallBagsLeftToday(profile, "2025-02-28"), 0) << "a calendar turned back";
    EXPECT_EQ(BagRules::SmallBagsLeftToday(profile, "2025-03-02"), 3);
    EXPECT_EQ(BagRules::CycleType(29), BagType::Big);
    EXPECT_EQ(BagRules::CycleType(6), BagType::Medium);
    EXPECT_THROW(BagRules::CycleType(-1), base::ArgumentOutOfRangeError);
}

TEST(BagOdds, CountsSampleBags) {
    ProfileData profile;
    // Begin keeps the profile as it stands, so the stack added on the next line must not alter the
    // result.
    BagOdds::Calculation odds = BagOdds::Begin(profile, BagType::Small);
    profile.Cards = {{"player-0", 9, 0}};
    odds.Advance(0);
    EXPECT_EQ(odds.Sampled(), 0);
    odds.Advance(10000);
    EXPECT_EQ(odds.Sampled(), BagOdds::Samples);
    ASSERT_NE(odds.Result(), nullptr);
    EXPECT_EQ(odds.Result()->Cards.size(), 11u) << "the profile as it was at the beginning";
    EXPECT_EQ(odds.Result()->Cards[0].Card->Id, "tactics");
    EXPECT_EQ(odds.Result()->Cards[0].Chance, 1.0f);
    for (const auto& [card, chance] : odds.Result()->Cards) {
        // Beside the certain tactics card a new club's small bag draws two stacks, so the other
        // chances add up to about 2: 3 * 0.30 + 7 * 0.157 = 1.999.
        const float exact = card->Kind == app::CardKind::Training ? 0.30f
                            : card->Kind == app::CardKind::Player ? 0.157f
                                                                  : 1.0f;
        EXPECT_NEAR(chance, exact, 0.03f) << card->Id;
    }
    EXPECT_THROW(odds.Advance(-1), base::ArgumentOutOfRangeError);
    // The hit depends on the calculation above having finished for an empty club, so this check
    // must stay after it.
    EXPECT_TRUE(BagOdds::Begin({}, BagType::Small).CacheHit());
    EXPECT_FALSE(BagOdds::Begin(profile, BagType::Small).CacheHit());
    EXPECT_EQ(BagOdds::Key({}, BagType::Small), "|0|Small");
}

TEST(BagOdds, SaysWhatABagBrings) {
    ProfileData onePlayerLeft = WithEveryCardDone();
    // Level 8 with 222 copies leaves room for 3. The other 57 of a king bag's 60 become gold: 300
    // + 57 * 5 = 585.
    CardCatalog::FindStack(onePlayerLeft, "player-3")->Level = 8;
    CardCatalog::FindStack(onePlayerLeft, "player-3")->Copies = 222;
    // A new club's king bag has five stacks of 12 beside tactics. If all three training cards are
    // drawn, 3 * 5 copies turn into 75 gold, giving 46 copies and 375 gold; if none is, 61 copies
    // and 300 gold.
    const struct {
        const char* Name;
        ProfileData Club;
        BagOdds::Contents King;
    } cases[] = {
        // Each of the three training cards takes 7 of its 12 copies, and the tactics card comes on top.
        {"new", {}, {.Gold = {300, 375}, .Copies = {46, 61}, .Stacks = 6}},
        {"one player left", onePlayerLeft, {.Gold = {585, 585}, .Copies = {3, 3}, .Stacks = 1}},
        {"complete", WithEveryCardDone(), {.Gold = {600, 600}, .Complete = true}},
    };
    for (const auto& [name, club, king] : cases) {
        EXPECT_EQ(BagOdds::ContentsFor(club, BagType::King), king) << name;
        EXPECT_EQ(BagOdds::For(club, BagType::King)->Complete(), king.Complete) << name;
        // Starts inverted, so the first bag noted sets both ends.
        BagOdds::Contents found{.Gold = {9999, 0}, .Copies = {9999, 0}};
        const auto note = [](BagOdds::Range& range, std::int32_t amount) {
            range = {std::min(range.Least, amount), std::max(range.Most, amount)};
        };
        for (int sample = 1; sample <= 500; ++sample) {
            const BagData bag = BagOdds::Roll(club, BagType::King, sample);
            std::int32_t copies = 0;
            for (const app::BagCardData& card : bag.Cards) copies += card.Copies;
            note(found.Gold, bag.Gold);
            note(found.Copies, copies);
            EXPECT_EQ(std::ssize(bag.Cards), king.Stacks) << name;
            // Copies and gold trade at a fixed rate, so the total stays put: 300 + 5 * 61 and 375
            // + 5 * 46 are both 605.
            EXPECT_EQ(bag.Gold + BagRules::OverflowGoldPerCopy * copies, king.Worth()) << name;
        }
        // Equality asks the 500 samples to reach both ends of the range, not merely to stay inside
        // it.
        EXPECT_EQ(found.Gold, king.Gold) << name;
        EXPECT_EQ(found.Copies, king.Copies) << name;
    }
}

} // namespace
