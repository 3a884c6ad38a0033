/*
 * Checks that a purchase is credited exactly once and that the store hears of it only after the
 * club is on the disk. A scripted store puts messages into a queue, the program takes them out
 * during its frames, and the tests compare the saved club with an expected wallet. Between these
 * steps the disk is broken or the program restarted, so that the order of saving and finishing
 * becomes visible. The later tests cover messages that must not count, and when anything is for
 * sale at all.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "app/economy/StoreService.h"
#include "engine/core/Log.h"
#include "presentation/services/IApplicationServices.h"
#include "tests/presentation/services/ScriptedPhone.h"
#include "tools/menus/hand/MenuProgram.h"

namespace presentation {
namespace {

using app::ProfileData;
using app::StoreCatalog;

struct Purchases : testing::Test {
    AndroidPhone Phone;
    ScriptedStore Store;
    const BillingBridges::StandIn Selling{Store};
    const std::string Pack = StoreCatalog::ListedGemPacks().front().ProductId;

    static bool Holds(const ProfileData& club, const std::string& transaction) {
        // Exactly one entry, so a purchase that was entered twice fails just like a missing one.
        return std::ranges::count(club.GemLedger, transaction, &app::GemPurchaseData::TransactionId) == 1;
    }
    /// What the club owns once the purchase is in it.
    static std::pair<int, int> WalletWith(ProfileData club, const std::string& product) {
        // The club is a copy, so the expected amounts come from the real crediting without
        // touching the saved club.
        app::StoreService().CreditGemPurchase(club, "expected", product, "2025-11-29");
        return {club.Gems, club.Credits};
    }
    static std::pair<int, int> Wallet(const ProfileData& club) { return {club.Gems, club.Credits}; }
};

TEST_F(Purchases, AreCreditedOnceWhereverTheProgramEnds) {
    for (const std::string& product :
         {Pack, StoreCatalog::GoldPacks().front().ProductId, StoreCatalog::Starter().ProductId}) {
        for (const bool hearsFinish : {true, false}) {
            bool wasWritten = false;
            // Each round starts a new program whose disk breaks a step later than in the round
            // before. The rounds end with the one in which the store was told that the purchase is
            // finished.
            for (int step = 0; !wasWritten; ++step) {
                SCOPED_TRACE(product + ", after " + std::to_string(step) + " steps of the disk");
                MenuProgram game;
                // Taken before anything is paid; afterwards the saved club may already hold the
                // purchase.
                const auto expected = WalletWith(game.Saved(), product);
                Store.HearsFinish = hearsFinish;
                Store.OnFinish = [&](const std::string& transaction) {
                    EXPECT_TRUE(Holds(game.Saved(), transaction)) << "the disk comes first";
                    wasWritten = true;
                };
                game.BreakDisk(step);
                Store.Pay("order", product);
                game.Frames(3);

                // From here on the store hears again, so the restarted program can close the
                // order. Whatever was done before the restart, the wallet must show a single
                // credit.
                Store.HearsFinish = true;
                game.Restart();
                game.Frames(3);
                EXPECT_EQ(Wallet(game.Saved()), expected);
                EXPECT_TRUE(Holds(game.Saved(), "order"));
                EXPECT_TRUE(Store.Open.empty());
            }
        }
    }
}

TEST_F(Purchases, MadeDuringAMatchWaitForTheDiskAsWell) {
    MenuProgram game;
    const auto expected = WalletWith(game.Saved(), Pack);
    game.Session().StartExhibition("local_club", app::MatchDifficulty::Introductory);
    game.Frames(3);
    game.BreakDisk();
    Store.Pay("order", Pack);
    game.Frames(3);
    // The same order arrives a second time while the first credit still waits for the disk.
    Store.Deliver("order");
    game.Frames(3);
    EXPECT_TRUE(Store.Open.contains("order"));

    game.RepairDisk();
    // The repeated save closes the order without another frame, and the two deliveries have given
    // one credit.
    game.Session().RetrySave();
    EXPECT_TRUE(Store.Open.empty());
    EXPECT_EQ(Wallet(game.Saved()), expected);
}

TEST_F(Purchases, OnlyWhatTheStoreSaysNowAndClearlyCounts) {
    MenuProgram game;
    int unreadable = 0;
    const base::Subscription listening = engine::Log::Written().Add(
        [&](const engine::LogLine& line) { unreadable += line.Text.ends_with("message of the store is unreadable."); });
    const auto before = Wallet(game.Saved());
    const std::string credit = "\"kind\":\"credit\",\"transactionId\":";
    // Well formed and for a real product, but from another generation than the current one, so it
    // must not be credited.
    Store.Waiting.push_back("{" + credit + "\"old\",\"generation\":\"earlier\",\"productId\":\"" + Pack + "\"}");
    for (const char* broken : {"{", "[]", "7", "\"credit\"", "{\"generation\":5}"}) Store.Waiting.push_back(broken);
    Store.Say(credit + "7,\"productId\":\"" + Pack + "\"");
    Store.Say(credit + "\"  \",\"productId\":\"" + Pack + "\"");
    Store.Say(credit + "\"order\",\"productId\":\"of-another-build\"");
    Store.Say("\"kind\":\"state\",\"state\":\"Bankrupt\"");
    game.Frames(3);
    EXPECT_TRUE(Store.Waiting.empty());
    // Ten messages went in and six are reported as unreadable; the others are passed over without
    // that line, and none changes the wallet.
    EXPECT_EQ(unreadable, 6);
    EXPECT_EQ(Wallet(game.Saved()), before);

    for (int i = 0; i < 1000; ++i) Store.Waiting.push_back("{}");
    Store.Pay("good", Pack);
    game.Frames(1);
    // One frame takes at most 32 messages, which leaves 969 of the 1001.
    EXPECT_EQ(Store.Waiting.size(), 1001 - 32) << "a frame has other work, too";
    // The 969 that are left need 31 frames at 32 each, so 40 are enough to reach the purchase at
    // the end of the queue.
    game.Frames(40);
    EXPECT_TRUE(Holds(game.Saved(), "good"));
    EXPECT_TRUE(Store.Open.empty());
}

TEST_F(Purchases, CanBeStartedOnceTheStoreIsOpenAndHasPrices) {
    MenuProgram game;
    IApplicationServices& services = game.Shell->Services();
    // A price alone opens nothing; the state of the store must be known as well.
    Store.Say("\"kind\":\"gemprice\",\"price\":\"1 €\",\"productId\":\"" + Pack + "\"");
    game.Frames(1);
    EXPECT_EQ(services.LocalizedPrice(Pack), "1 €");
    EXPECT_FALSE(services.GemPurchasesAvailable()) << "the store has not answered yet";
    services.PurchaseGems(Pack);
    EXPECT_TRUE(Store.Purchased.empty());

    // Fields that are null count as absent, so this is still understood as a state.
    Store.Say("\"kind\":null,\"price\":null,\"state\":\"Available\"");
    game.Frames(1);
    services.PurchaseGems(Pack);
    EXPECT_EQ(Store.Purchased, std::vector{Pack});

    // The store stays available, but without prices nothing can be bought.
    Store.Say("\"kind\":\"priceclear\"");
    game.Frames(1);
    EXPECT_FALSE(services.GemPurchasesAvailable());
}

TEST_F(Purchases, AreNotForSaleOnAPhoneWithoutAStore) {
    // Takes the place of the scripted store, and must do so before the program is made.
    const BillingBridges::StandIn none{BillingBridges::Machine()};
    MenuProgram game;
    game.Frames(2);
    EXPECT_FALSE(game.Shell->Services().GemPurchasesAvailable());
}

} // namespace
} // namespace presentation
