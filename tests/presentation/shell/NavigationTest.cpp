/*
 * Moves through the menus by tap, key and wheel and checks where the player ends up. Pages and
 * sheets are taken from ScreenTable, so a new row is tested without a change here. Other tests
 * follow fixed paths in which each step starts where the last one ended, and compare builds,
 * focus, scroll offsets or font size along the way. Frames are run between an action and its check
 * wherever the menus need time to catch up.
 */
#include <gtest/gtest.h>

#include "engine/menu/ScrollView.h"
#include "presentation/menus/ScreenTable.h"
#include "tools/menus/hand/MenuProgram.h"

namespace presentation {
namespace {

using app::AppDestination;
using engine::Key;

/// How often the screen is built.
struct Builds final : MenuScreen {
    using MenuScreen::MenuScreen;
    void OnRebuild() override { ++Count; }
    int Count = 0;
};

TEST(MenuNavigation, EveryScreenPageAndSheetOpensAndLeadsBackHome) {
    MenuProgram game;
    for (const DestinationRow& row : ScreenTable::Destinations()) {
        game.Shell->GoTo(row.Destination);
        game.Frames(2);
        EXPECT_TRUE(game.Hand.Sees("screen-content")) << static_cast<int>(row.Destination);
    }
    game.Shell->GoTo(AppDestination::Home);
    for (const PageRow& row : ScreenTable::Pages()) {
        // Pages that belong to a match are passed over, as no match runs here.
        if (row.Where == PageRow::Use::Match) continue;
        for (const bool byKey : {false, true}) {
            // Pages framed as a list are left by key only; the others are opened twice, once for
            // the header's button and once for the key.
            if (!byKey && row.Frame == PageRow::Around::List) continue;
            const auto goBack = [&] { byKey ? game.Hand.Press(Key::Back) : game.Hand.Tap("header-back"); };
            game.Shell->OpenOverlay(std::string(row.Name));
            game.Frames(2);
            goBack();
            // Going back from a page under About leads to About first, so home is one step
            // further.
            if (row.Parent == "About") goBack();
            EXPECT_TRUE(game.Hand.Sees("menu-tabs")) << row.Name << (byKey ? " by Escape" : "");
        }
    }
    for (const SheetRow& row : ScreenTable::Sheets()) {
        game.Shell->OpenSheet(row.Kind);
        game.Hand.Press(Key::Back);
        EXPECT_TRUE(game.Shell->Navigation.Overlay.empty()) << row.Kind;
    }
}

TEST(MenuNavigation, OneTapBuildsTheNextScreenOnce) {
    MenuProgram game;
    Builds& builds = game.Shell->Of<Builds>();
    for (const char* control : {"tab-Club", "tab-Store", "tab-Play", "open-settings", "header-back", "open-record"}) {
        // Set back before each tap, so that a count of 2 means this tap built the screen twice.
        builds.Count = 0;
        game.Hand.Tap(control);
        EXPECT_EQ(builds.Count, 1) << control;
    }
}

TEST(MenuNavigation, NeverLosesThePlaceOfWhoeverHasOnlyKeys) {
    MenuProgram game([](app::ProfileData& club) { club.Gems = 5000; });
    // Gives the name of the focused element, or an empty string when nothing has the focus.
    const auto focus = [&] {
        const engine::menu::Element* const focused = game.Shell->Frame().Panel().Focused();
        return focused ? focused->Name() : std::string();
    };
    // What is pressed, and where the player is then; nowhere yet on a new page.
    const std::pair<const char*, const char*> steps[]{{"open-settings", ""},
                                                      {"settings-language", ""},
                                                      {"language-de", "language-de"},
                                                      {"language-phone", "language-phone"},
                                                      {"header-back", "settings-language"},
                                                      {"open-controls", ""},
                                                      {"settings-controls-Chips", "settings-controls-Chips"},
                                                      {"back-to-settings", "open-controls"},
                                                      {"header-back", "open-settings"},
                                                      {"tab-Club", "tab-Club"},
                                                      {"open-kit", "open-kit"},
                                                      {"club-chip-All", "club-chip-All"},
                                                      {"kit-safari-tiger-rush", "kit-safari-tiger-rush"},
                                                      {"kit-preview-buy", "kit-safari-tiger-rush"},
                                                      {"open-record", "sheet-close"},
                                                      {"sheet-close", "open-record"}};
    for (const auto& [pressed, next] : steps) {
        // The limit of 200 lets a control that Tab cannot reach fail at the next line instead of
        // looping forever.
        for (int tabs = 0; tabs < 200 && focus() != pressed; ++tabs) game.Hand.Press(Key::Tab);
        // Ends the test at once, because the later steps start from the screen this one opens.
        // After "kit-preview-buy", for example, the focus must be back on the kit that was
        // previewed.
        ASSERT_EQ(focus(), pressed);
        game.Hand.Press(Key::Space);
        game.Frames(3);
        EXPECT_EQ(focus(), next) << "after " << pressed;
    }
}

TEST(MenuNavigation, TheWheelScrollsWhatLiesOnTopFromAnywhereInAWideWindow) {
    // So little room that a card's sheet is long, too.
    MenuProgram game({}, {.Device = {"low", 1440, 810, 250.0f, 150.0f}});
    const auto offset = [&](const char* list) {
        // The cast throws if the named element is not a ScrollView, so a wrong name cannot pass
        // unnoticed.
        return dynamic_cast<engine::menu::ScrollView&>(game.Hand.Find(list)).Offset();
    };
    const auto expectMoves = [&](const char* list) {
        game.Settle();
        // Near the left edge, near the right edge and at the top. The offset has to grow at all
        // three, so the list must be long enough for three turns.
        for (const engine::Vec2 place : {engine::Vec2{60, 400}, {1400, 700}, {720, 5}}) {
            const float before = offset(list);
            engine::Input::PutWheel(-0.5f, place);
            game.Frames(1);
            EXPECT_GT(offset(list), before) << list << " from " << place.X;
        }
    };
    game.Shell->OpenOverlay("Settings");
    expectMoves("screen-content");
    game.Shell->GoTo(AppDestination::Career);
    expectMoves("career-list");
    // Taken after the list was scrolled; the wheel over the open sheet must not move the list
    // beneath it.
    const float below = offset("career-list");
    game.Shell->OpenSheet("Card", "player-1");
    expectMoves("card-detail-body");
    EXPECT_EQ(offset("career-list"), below);
}

TEST(MenuNavigation, LeavesTheScreenToAMatchThatIsNotItsOwn) {
    MenuProgram game;
    engine::Node& match = engine::Node::Create("Match");
    // This runner is made by hand and not by the program's session, yet the menus must give way to
    // it.
    match.Add<MatchRunner>();
    game.Frames(2);
    EXPECT_FALSE(game.Hand.Sees("home-quick"));
    // Even a render asked for outright must not bring the menus back while the match exists.
    game.Shell->Render();
    game.Frames(2);
    EXPECT_FALSE(game.Hand.Sees("home-quick"));
    // Once the match is gone the menus return by themselves, without another render.
    match.Destroy();
    game.Frames(2);
    EXPECT_TRUE(game.Hand.Sees("home-quick"));
}

TEST(TopBar, ShowsTheClubsNameInItsFullSizeWheneverThereIsRoom) {
    MenuProgram game([](app::ProfileData& club) { club.Gems = club.Credits = 50'000; });
    const auto size = [&] {
        // The size is read only after the layout has settled, since the name is shrunk to fit its
        // room.
        game.Settle();
        return game.Shell->Frame().Safe().Find(".club-name")->Resolved().FontSize;
    };
    const float full = size();
    game.Hand.Tap("tab-Store");
    EXPECT_LT(size(), full) << "a large wallet lies beside it";
    game.Hand.Tap("tab-Play");
    // Must be exactly the first size again: the shrinking in the store may not stick.
    EXPECT_EQ(size(), full);
}

} // namespace
} // namespace presentation
