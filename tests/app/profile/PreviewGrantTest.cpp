/*
 * Checks a grant that works only once, the repair of card copies and empty bags, and which of the
 * two steps is due. Granting comes first, then repairing, then nothing.
 */
#include "app/profile/rewards/PreviewGrant.h"

#include <gtest/gtest.h>

#include "app/economy/CardCatalog.h"
#include "app/profile/ProfileData.h"

namespace {

using app::PreviewGrant;
using app::ProfileData;

TEST(PreviewGrant, GivesEverythingOnce) {
    ProfileData profile;
    // Starts with a large balance to show that the grant neither adds to it nor lowers it.
    profile.Credits = 200000;
    PreviewGrant::Apply(profile);
    EXPECT_EQ(profile.Credits, 200000);
    EXPECT_EQ(profile.Gems, 10000);
    EXPECT_EQ(profile.Cards.size(), app::CardCatalog::All().size());
    EXPECT_EQ(profile.Training.Precision, 1);
    // The steps add up to 75 copies.
    EXPECT_EQ(app::CardCatalog::FindStack(profile, "player-0")->Copies, 5 + 10 + 20 + 40);
    ProfileData again = profile;
    PreviewGrant::Apply(again);
    EXPECT_EQ(again, profile);
}

TEST(PreviewGrant, RepairsCopiesAndEmptyBags) {
    ProfileData profile;
    profile.Cards = {{"player-0", 4, 500}};
    profile.Bags = {
        {.Id = "a", .SessionId = {}, .Type = app::BagType::Big, .Gold = 1, .DurationSeconds = 9, .Cards = {}}};
    ProfileData other = profile;
    PreviewGrant::Repair(profile);
    PreviewGrant::Repair(other);
    // At level 4 the 500 copies are cut to 40.
    EXPECT_EQ(profile.Cards[0].Copies, 40);
    EXPECT_EQ(profile.Bags[0].DurationSeconds, 9);
    EXPECT_FALSE(profile.Bags[0].Cards.empty());
    // Both copies started alike, so equal bags show that the refill gives the same cards each
    // time.
    EXPECT_EQ(profile.Bags, other.Bags);
}

TEST(PreviewGrant, GrantsThenRepairs) {
    using Step = PreviewGrant::Step;
    EXPECT_EQ(PreviewGrant::NextStep(false, false), Step::Grant);
    EXPECT_EQ(PreviewGrant::NextStep(true, false), Step::Repair);
    EXPECT_EQ(PreviewGrant::NextStep(true, true), Step::None);
}

} // namespace
