/*
 * Breaks one validation rule after another on a single ProfileData and checks that Validate throws
 * the message of the rule just broken. The table runs opposite to the order in which Validate
 * tests, and no fault is taken back on purpose, so the newest one has to hide those from the rows
 * above. A row's place is therefore part of the check. A rule added to Validate needs its row at
 * the mirrored place, or the test gets another rule's message.
 */
#include <string>

#include <gtest/gtest.h>

#include "app/profile/ProfileData.h"

namespace {

using app::ProfileData;

/// From the last rule to the first: each is broken on top of those before it, and is the one that is told.
TEST(SaveGate, TellsTheFirstBrokenRule) {
    constexpr const char* preserved = ". Original data is preserved.";
    const struct {
        std::string Problem;
        // Lambdas without captures convert to this plain function pointer, with `auto&` becoming
        // ProfileData&. In many rows resize(1) adds one blank entry, and the blank itself breaks
        // the rule.
        void (*Break)(ProfileData&);
    } rules[] = {
        {"Invalid reward claim.", [](auto& p) { p.RewardClaims.resize(1); }},
        {"Reward count requires its local day.", [](auto& p) { p.RewardClaimsToday = 1; }},
        {"Pending result has not been committed.", [](auto& p) { p.PendingResult.SessionId = "match"; }},
        {"Invalid processed session identity.", [](auto& p) { p.ProcessedSessionIds = {" "}; }},
        {"Invalid active session identity or configuration.",
         [](auto& p) {
             // A checkpoint without an active session. The text is given so that the rule on
             // missing data passes; a later row clears it while HasCheckpoint stays true, and that
             // rule then speaks.
             p.HasCheckpoint = true;
             p.CheckpointJson = "{}";
         }},
        {"Invalid checkpoint rally.", [](auto& p) { p.CheckpointRallyId = -1; }},
        {"Checkpoint data is missing.", [](auto& p) { p.CheckpointJson.clear(); }},
        {"Invalid rivals met.", [](auto& p) { p.RivalsMet = {"nobody"}; }},
        {"Invalid career titles.", [](auto& p) { p.CareerRuns = -1; }},
        {"Invalid career progress.", [](auto& p) { p.ClearedFixtureIds = {"nothing"}; }},
        {"Invalid owned looks.", [](auto& p) { p.OwnedLookIds = {"classic-ball"}; }},
        {"Invalid equipped shoes.", [](auto& p) { p.EquippedShoeId = "none"; }},
        {"Invalid owned shoes.", [](auto& p) { p.OwnedShoeIds = {"court"}; }},
        {"Shop offers require their local day.", [](auto& p) { p.ShopOffers.resize(1); }},
        {"A claimed gift requires its local day.", [](auto& p) { p.DailyGiftsClaimed = 1; }},
        {"Invalid local reward date.", [](auto& p) { p.GiftDoubledLocalDay = "today"; }},
        {"Invalid bag-gold record.", [](auto& p) { p.LastOpenedBagGold = -1; }},
        {"Gems videos require their local day.", [](auto& p) { p.GemsVideosToday = 1; }},
        {"Gold videos require their local day.", [](auto& p) { p.GoldVideosToday = 1; }},
        {"Invalid ad record.", [](auto& p) { p.MatchesSinceAd = -1; }},
        {"Invalid first-purchase record.", [](auto& p) { p.BonusPaidProductIds = {"nothing"}; }},
        {"Invalid gem purchase record.", [](auto& p) { p.GemLedger.resize(1); }},
        {"Invalid earned-gem record.", [](auto& p) { p.GemsEarnedLifetime = -1; }},
        {"Invalid trophy offer record.", [](auto& p) { p.TrophyOffersShown = {"none"}; }},
        {"Invalid daily match history.", [](auto& p) { p.DailyHistory.resize(1); }},
        {"Invalid daily match record.", [](auto& p) { p.DailyMatchesPlayed = -1; }},
        {"Invalid club crest.", [](auto& p) { p.CrestShield = "none"; }},
        {"Gem ledger is over its bound.", [](auto& p) { p.GemLedger.resize(129); }},
        {"Invalid lifetime statistics.", [](auto& p) { p.Lifetime.Wins = 1; }},
        {"Invalid fixture record.", [](auto& p) { p.FixtureRecords.resize(1); }},
        {"Invalid bag.", [](auto& p) { p.Bags.resize(1); }},
        {"Training levels do not match their cards.", [](auto& p) { p.Training.Precision = 1; }},
        {"Invalid card stack.", [](auto& p) { p.Cards.resize(1); }},
        {"Small-bag count requires its local day.", [](auto& p) { p.SmallBagsToday = 1; }},
        {"Ad-cut count requires its local day.", [](auto& p) { p.AdCutClaimsToday = 1; }},
        {"Invalid bag counters.", [](auto& p) { p.BagsBought = -1; }},
        {"Invalid training level.", [](auto& p) { p.Training.Precision = 4; }},
        {"Invalid warm-up record.", [](auto& p) { p.WarmUpBests = {11}; }},
        {"Invalid hint history.", [](auto& p) { p.SeenHints.resize(65); }},
        {"Invalid daily Quick reward ledger.", [](auto& p) { p.QuickBagsEarnedToday = 5; }},
        {"Quick match assignment is unavailable.",
         [](auto& p) {
             // In the rows above, the draw is still blank and raises no complaint, so one has to
             // be filled in before this rule can fail.
             p.QuickMatchDraw = {"draw", "titans", 1, {}};
         }},
        {"Invalid volume preference.", [](auto& p) { p.Preferences.MusicVolume = 2.0f; }},
        {"Invalid camera view.", [](auto& p) { p.Preferences.CameraView = 3; }},
        {"Invalid profile counters or identity.", [](auto& p) { p.Credits = -1; }},
        {std::string("Unsupported rules version 2") + preserved, [](auto& p) { p.RulesVersion = 2; }},
        {std::string("Unsupported content version 6") + preserved, [](auto& p) { p.ContentVersion = 6; }},
        {std::string("Unsupported save version 4") + preserved, [](auto& p) { p.SchemaVersion = 4; }},
    };
    // One profile serves every row. Made anew inside the loop, it would show that each rule works
    // alone but nothing about their order.
    ProfileData profile;
    for (const auto& rule : rules) {
        // A field may be broken twice. GemLedger gets one blank entry, which fails as a record,
        // and later 129, which fails the rule on its bound. Training.Precision is first 1, at odds
        // with the cards, and later 4, out of range.
        rule.Break(profile);
        try {
            profile.Validate();
            // Reached only when Validate throws nothing; an exception of another type leaves the
            // test and fails it.
            ADD_FAILURE() << "accepted: " << rule.Problem;
        } catch (const base::InvalidOperationError& error) {
            EXPECT_EQ(error.what(), rule.Problem);
        }
    }
}

} // namespace
