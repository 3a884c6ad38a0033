/*
 * Taps the gold and the gem balance, each from the play tab, and expects either to lead to the
 * store.
 */
#include <gtest/gtest.h>

#include "tools/menus/hand/MenuProgram.h"

namespace presentation {
namespace {

TEST(Store, OpensFromBothBalances) {
    MenuProgram game;
    for (const char* balance : {"gold-balance", "gem-balance"}) {
        game.Hand.Tap("tab-Play");
        game.Hand.Tap(balance);
        EXPECT_EQ(game.Session().Destination(), app::AppDestination::Store) << balance;
    }
}

} // namespace
} // namespace presentation
