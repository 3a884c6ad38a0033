/*
 * Follows bags, cards and equipment through ProgressionService: a bag is unlocked by waiting or by
 * gold, opening it pays gold and copies into the profile, copies and gold raise cards, and owned
 * designs can be worn. Time is passed in as ticks, so the tests step through waits without a
 * clock. Profiles are set up with just enough gold or copies, which makes a wrong charge show up
 * at once.
 */
#include "app/catalogues/ClubLooks.h"
#include "base/Clock.h"
#include "base/Errors.h"
#include "tests/app/profile/PlayedMatches.h"

namespace {

using app::BagData;
using app::BagType;
using app::GoldCut;
using app::ProfileData;
using app::ProgressionService;

constexpr std::int64_t Now = 638'000'000'000'000'000;
constexpr std::int64_t Minute = 60 * base::TicksPerSecond;

// The 30 gold stays below the 40 that a Small bag may pay, so the cap does not interfere unless a
// test raises the amount.
BagData Bag(const std::string& id, BagType type, std::int32_t seconds, std::vector<app::BagCardData> cards = {}) {
    BagData bag;
    bag.Id = id;
    bag.Type = type;
    bag.Gold = 30;
    bag.DurationSeconds = seconds;
    bag.Cards = std::move(cards);
    return bag;
}

TEST(Bags, UnlockOneAtATime) {
    ProfileData profile;
    ProgressionService service;
    profile.Bags = {Bag("a", BagType::Small, 60), Bag("b", BagType::Small, 900)};
    EXPECT_FALSE(service.TryStartUnlock(profile, "none", Now));
    EXPECT_TRUE(service.TryStartUnlock(profile, "a", Now));
    EXPECT_FALSE(service.TryStartUnlock(profile, "b", Now));
    EXPECT_FALSE(service.TryOpenBag(profile, "a", Now));
    // After its 60 seconds bag a needs no further unlocking, and it no longer holds up bag b,
    // which can start before a is opened.
    EXPECT_FALSE(service.TryStartUnlock(profile, "a", Now + Minute)) << "it is ready";
    EXPECT_TRUE(service.TryStartUnlock(profile, "b", Now + Minute));
    EXPECT_TRUE(service.TryOpenBag(profile, "a", Now + Minute));
    EXPECT_EQ(profile.Bags.size(), 1u);
}

TEST(Bags, GoldShortensTheWait) {
    // A quarter of an hour takes 900 seconds off 7200 and leaves 6300. In the last row 120 seconds
    // are too few to cost anything, and the remainder stops at 0 instead of going negative.
    const struct {
        std::int32_t Seconds;
        GoldCut Cut;
        std::int32_t Price, Left;
    } cases[] = {{7200, GoldCut::QuarterHour, 15, 6300},
                 {7200, GoldCut::Hour, 50, 3600},
                 {7200, GoldCut::Finish, 75, 0},
                 {120, GoldCut::QuarterHour, 0, 0}};
    for (const auto& row : cases) {
        ProfileData profile;
        ProgressionService service;
        profile.Bags = {Bag("a", BagType::Small, row.Seconds)};
        // Exactly the price, so the refused cut with an invalid value must not have taken any of
        // it.
        profile.Credits = row.Price;
        EXPECT_FALSE(service.TryCutBagWithGold(profile, "a", static_cast<GoldCut>(3), Now));
        EXPECT_TRUE(service.TryCutBagWithGold(profile, "a", row.Cut, Now));
        EXPECT_EQ(profile.Credits, 0);
        EXPECT_EQ(app::BagRules::RemainingSeconds(profile.Bags[0], Now), row.Left);
        EXPECT_FALSE(service.TryCutBagWithGold(profile, "a", GoldCut::Finish, Now)) << "no gold or no wait is left";
    }
}

TEST(Bags, PayCardsAndGoldForSurplusCopies) {
    ProfileData profile;
    // Of 10 reception copies one unlocks level 1 and 6 are kept, which is what the next two levels
    // use. The other 3 pay 5 gold each. Player-2 keeps 2 of its 3 and has no surplus.
    profile.Bags = {Bag("a", BagType::Small, 0, {{"reception", 10}, {"player-2", 3}})};
    ASSERT_TRUE(ProgressionService().TryOpenBag(profile, "a", Now));
    EXPECT_EQ(profile.Cards, (std::vector<app::CardStackData>{{"reception", 1, 6}, {"player-2", 1, 2}}));
    EXPECT_EQ(profile.Training.Reception, 1);
    EXPECT_EQ(profile.Credits, 30 + 3 * 5);
    EXPECT_EQ(profile.LastOpenedBagId, "a");
    // Records the bag's own 30 gold, without the 15 paid for surplus copies.
    EXPECT_EQ(profile.LastOpenedBagGold, 30);

    profile.Bags = {Bag("b", BagType::Small, 0)};
    profile.Bags[0].Gold = 500;
    ASSERT_TRUE(ProgressionService().TryOpenBag(profile, "b", Now));
    EXPECT_EQ(profile.LastOpenedBagGold, 40) << "no more than a Small bag's own gold";
}

TEST(Bags, AnOwedKingBagTakesTheFreedSlot) {
    ProfileData profile;
    ProgressionService service;
    profile.KingBagsOwed = 2;
    for (const char* id : {"a", "b", "c", "d"}) profile.Bags.push_back(Bag(id, BagType::Small, 0));
    // The four Small bags fill the slots, and the Practice bag is held as a fifth beside them.
    profile.Bags.push_back(Bag("p", BagType::Practice, 0));
    // A Practice bag has a method of its own: the ordinary one refuses it, and that method in turn
    // refuses the Small bag below.
    EXPECT_FALSE(service.TryOpenBag(profile, "p", Now));
    EXPECT_TRUE(service.TryOpenPracticeWithoutAd(profile, "p"));
    // Opening the Practice bag frees no slot for a won bag, so nothing owed is paid out yet.
    EXPECT_EQ(profile.KingBagsOwed, 2);
    EXPECT_FALSE(service.TryOpenPracticeWithoutAd(profile, "a"));
    EXPECT_TRUE(service.TryOpenBag(profile, "a", Now));
    EXPECT_EQ(profile.KingBagsOwed, 1);
    // Opening a leaves three, and one King bag joins at the end. The second stays owed until
    // another slot is free.
    ASSERT_EQ(profile.Bags.size(), 4u);
    EXPECT_EQ(profile.Bags.back().Type, BagType::King);
    EXPECT_EQ(profile.WinBagsGranted, 1);
    EXPECT_NO_THROW(profile.Validate());
}

TEST(Cards, RiseForCopiesAndGold) {
    ProfileData profile;
    ProgressionService service;
    // For an empty profile this includes 14000 for each of seven players, the cost of taking one
    // to level 9.
    EXPECT_EQ(ProgressionService::RemainingUpgradeGold(profile), 770 + 3 * 280 + 7 * 14000);
    profile.Cards = {{"coordination", 1, 6}};
    // The card's level and the training level describe the same thing, so the test sets both to 1.
    profile.Training.Coordination = 1;
    // 280 gold and 6 copies are exactly what the two upgrades from level 1 to 3 use, so both end
    // at 0.
    profile.Credits = 280;
    EXPECT_FALSE(service.TryUpgradeCard(profile, "tactics")) << "not owned";
    EXPECT_TRUE(service.TryUpgradeCard(profile, "coordination"));
    EXPECT_EQ(profile.Training.Coordination, 2);
    // One coin short refuses the second upgrade; giving it back lets the same call succeed.
    --profile.Credits;
    EXPECT_FALSE(service.TryUpgradeCard(profile, "coordination"));
    ++profile.Credits;
    EXPECT_TRUE(service.TryUpgradeCard(profile, "coordination"));
    EXPECT_EQ(profile.Cards[0], (app::CardStackData{"coordination", 3, 0}));
    EXPECT_EQ(profile.Credits, 0);

    // Copies and gold are plentiful, so the cap is the reason that remains for refusing.
    profile.Cards = {{"player-0", 5, 1000}};
    profile.Credits = 100000;
    EXPECT_FALSE(service.TryUpgradeCard(profile, "player-0")) << "the first league caps it";
    EXPECT_THROW(ProgressionService::TrainingFactor(4), base::ArgumentOutOfRangeError);
}

TEST(Equipment, MustBeOwned) {
    ProfileData profile;
    ProgressionService service;
    // A new profile may already wear this kit, with no purchase before.
    EXPECT_TRUE(service.TryEquipKit(profile, "away"));
    EXPECT_FALSE(service.TryEquipKit(profile, "champion"));
    EXPECT_FALSE(service.TryEquipShoe(profile, "panda"));
    profile.OwnedShoeIds = {"panda"};
    EXPECT_TRUE(service.TryEquipShoe(profile, "panda"));
    EXPECT_FALSE(service.TryEquipLook(profile, "no-look"));
    // Takes the last ball in the catalogue, which a new profile must not own for the refusal below
    // to hold.
    const auto balls = app::ClubLooks::OfSlot(app::LookSlot::Ball);
    const std::string ball = balls.back()->Id;
    EXPECT_FALSE(service.TryEquipLook(profile, ball));
    profile.OwnedLookIds = {ball};
    EXPECT_TRUE(service.TryEquipLook(profile, ball));
    EXPECT_EQ(profile.EquippedKitId, "away");
    EXPECT_EQ(profile.EquippedShoeId, "panda");
    EXPECT_EQ(profile.EquippedBallId, ball);
    // The court was not touched, which shows that equipping a ball changes its own slot and no
    // other look.
    EXPECT_EQ(profile.EquippedCourtId, "harbor-court");
}

} // namespace
