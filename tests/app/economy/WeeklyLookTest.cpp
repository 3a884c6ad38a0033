/*
 * Tests the weekly bundle of a set, a court and a ball, and the separate set of the week. Both are
 * chosen from the week number and the profile, so the same week can be asked for repeatedly. Pin
 * stores the bundle in the profile, which keeps it in place when the player's belongings change
 * later in the week.
 */
#include "app/economy/WeeklyLook.h"

#include <set>

#include <gtest/gtest.h>

#include "app/catalogues/ClubLooks.h"
#include "app/economy/StoreService.h"

namespace {

using app::KitSet;
using app::ProfileData;
using app::StoreCatalog;
using app::StoreService;
using app::WeeklyLook;

// Grants the sets alone, leaving the shop's courts and balls unowned.
ProfileData OwnerOfEverySet() {
    ProfileData profile;
    for (const auto& offer : StoreCatalog::SetOffers()) StoreService::GrantMissing(profile, offer.Set);
    return profile;
}

TEST(WeeklyLook, WeeksBeginOnMonday) {
    // Week 0 starts on Monday 2024-01-01. Earlier days must round down: 2023-12-24 is 8 days
    // before, which is week -2, where plain integer division by 7 would give -1.
    for (const auto& [day, week] :
         {std::pair{"2024-01-01", 0}, {"2024-01-07", 0}, {"2024-01-08", 1}, {"2023-12-31", -1}, {"2023-12-24", -2}})
        EXPECT_EQ(WeeklyLook::WeekOf(day), week) << day;
}

TEST(WeeklyLook, GoesThroughEverythingBeforeItRepeats) {
    // Counted from the catalogue, so the test keeps its meaning when courts are added.
    std::int32_t courts = 0;
    for (const app::LookDefinition* look : app::ClubLooks::OfSlot(app::LookSlot::Court))
        if (look->Source == app::KitSource::Shop) ++courts;
    for (const ProfileData& profile : {ProfileData(), OwnerOfEverySet()}) {
        std::set<KitSet> sets;
        std::set<std::string> shown;
        // Six weeks in a row across zero show all six sets, so negative week numbers have to
        // rotate like positive ones.
        for (std::int32_t week = -3; week < 3; ++week) sets.insert(WeeklyLook::For(profile, week).Set());
        for (std::int32_t week = 0; week < courts; ++week) shown.insert(WeeklyLook::For(profile, week).Court().Id);
        EXPECT_EQ(sets.size(), 6u);
        EXPECT_EQ(std::ssize(shown), courts);
    }
    // Someone who owns all the sets gets no set of the week, although the bundle above still names
    // one.
    EXPECT_FALSE(WeeklyLook::SetOfWeek(OwnerOfEverySet(), 5));
}

TEST(WeeklyLook, StaysOnceItWasShown) {
    ProfileData profile;
    const WeeklyLook first = WeeklyLook::For(profile, 60);
    const KitSet other = *WeeklyLook::SetOfWeek(profile, 60);
    EXPECT_NE(other, first.Set());
    EXPECT_TRUE(WeeklyLook::Pin(profile, 60));
    EXPECT_FALSE(WeeklyLook::Pin(profile, 60));
    // Owning the set and court would otherwise count in the choice; the pin must keep the bundle
    // as it was first shown.
    StoreService::GrantMissing(profile, first.Set());
    profile.OwnedLookIds = {first.Court().Id};
    EXPECT_EQ(WeeklyLook::For(profile, 60).Set(), first.Set());
    EXPECT_EQ(WeeklyLook::For(profile, 60).Court().Id, first.Court().Id);
    EXPECT_EQ(WeeklyLook::SetOfWeek(profile, 60), other);
    // Buying the set of the week uses it up for that week.
    profile.WeeklySetBoughtWeek = 60;
    EXPECT_FALSE(WeeklyLook::SetOfWeek(profile, 60));
    profile.WeeklyLookSet = "Neon";
    EXPECT_FALSE(WeeklyLook::IsPinned(profile, 60)) << "no longer sold";
    EXPECT_FALSE(WeeklyLook::IsPinned(profile, 61));
}

TEST(WeeklyLook, CostsWhatIsMissing) {
    ProfileData profile;
    StoreService store;
    const WeeklyLook look = WeeklyLook::For(profile, 60);
    const std::int32_t looks = *look.Court().GemPrice + *look.Ball().GemPrice;
    EXPECT_EQ(look.FullPrice(profile), StoreService::SetSinglesPrice(profile, look.Set()) + looks);
    EXPECT_EQ(look.Price(profile), StoreCatalog::Discounted(look.FullPrice(profile)));
    // The set counts as one here, next to the court and the ball.
    EXPECT_EQ(look.Missing(profile), 3);
    EXPECT_EQ(look.Refusal(profile), "Not enough gems");

    StoreService::GrantMissing(profile, look.Set());
    EXPECT_EQ(look.PiecesMissing(profile), 2);
    // Exactly the discounted price of court and ball, as the set is already owned, so the balance
    // ends at 0.
    profile.Gems = StoreCatalog::Discounted(looks);
    EXPECT_TRUE(look.TryBuy(profile, store));
    EXPECT_EQ(profile.Gems, 0);
    EXPECT_EQ(profile.OwnedLookIds, (std::vector<std::string>{look.Court().Id, look.Ball().Id}));
    EXPECT_TRUE(WeeklyLook::BoughtIn(profile, 60));

    profile.Gems = 5000;
    EXPECT_EQ(WeeklyLook::For(profile, 60).Refusal(profile), "Owned") << "one bundle a week";
    profile.OwnedLookIds.pop_back();
    // Built directly for week 61, because the purchase in week 60 blocks a second bundle there
    // whatever is missing.
    const WeeklyLook later(look.Set(), look.Court(), look.Ball(), 61);
    EXPECT_EQ(later.Price(profile), *look.Ball().GemPrice) << "a single piece has no discount";
    EXPECT_TRUE(later.TryBuy(profile, store));
    EXPECT_NO_THROW(profile.Validate());
}

} // namespace
