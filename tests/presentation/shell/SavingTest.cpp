/*
 * Checks that a change asked for in the menu is saved once, whatever the taps or the disk do. The
 * fixture adds a key to the real shell whose action goes through Shell->Save, and the tests tap
 * it, break the disk or empty the club.
 */
#include <gtest/gtest.h>

#include "base/Errors.h"
#include "engine/platform/Input.h"
#include "presentation/shell/frame/ShellBlocks.h"
#include "tools/menus/hand/MenuProgram.h"

namespace presentation {
namespace {

using engine::TouchPhase;

/// A key that pays a gem for gold.
struct MenuSaves : testing::Test {
    MenuProgram Game{[](app::ProfileData& club) { club.Gems = 10; }};

    MenuSaves() { AddKey(); }
    void AddKey() {
        Game.Shell->Blocks().Button(Game.Shell->Frame().Safe(), "#pay", "Pay", [this] {
            Game.Shell->Save(
                [](app::ProfileData& club) { return club.Gems > 0 && (--club.Gems, ++club.Credits, true); },
                "store.refusal.gems", [this] { AddKeyAgain(); });
        });
        Game.Frames(2);
    }
    void AddKeyAgain() {
        Game.Shell->Render();
        AddKey();
    }
    void Touch(TouchPhase phase) const {
        // Reach answers in panel units, while the input wants pixels with Y counted from the
        // opposite edge.
        const engine::Vec2 place = Game.Hand.Reach("pay") * Game.Shell->Frame().Panel().Scale();
        engine::Input::PutFinger(0, phase, engine::FlippedY(place, engine::Screen::Size().Y));
    }
};

TEST_F(MenuSaves, TwoTapsInAFramePayOnce) {
    // No frame runs between these four touches, so both taps meet the same key.
    for (int tap = 0; tap < 2; ++tap) {
        Touch(TouchPhase::Began);
        Touch(TouchPhase::Ended);
    }
    Game.Frames(5);
    EXPECT_EQ(Game.Saved().Gems, 9);
}

TEST_F(MenuSaves, AFullDiskAndManyTapsPayOnceWithTheRetry) {
    Game.BreakDisk();
    Game.Hand.Tap("pay");
    for (int i = 0; i < 3; ++i) Game.Hand.Tap("retry-save");
    EXPECT_EQ(Game.Saved().Gems, 10);
    Game.RepairDisk();
    Game.Hand.Tap("retry-save");
    EXPECT_EQ(Game.Saved().Gems, 9);
    EXPECT_TRUE(Game.Hand.Sees("menu-tabs"));
}

TEST_F(MenuSaves, ARefusalIsTold) {
    Game.Alter([](app::ProfileData& club) { club.Gems = 0; });
    AddKey();
    Game.Hand.Tap("pay");
    EXPECT_EQ(Game.Session().Error(), "Not enough gems");
    EXPECT_EQ(Game.Saved().Credits, 0);
}

TEST_F(MenuSaves, WhatNobodyAskedForIsNotTriedAgainUntilTheClubOrTheDayChanges) {
    int tries = 0;
    const auto attempt = [&] {
        Game.Shell->SaveUnasked("trial", [&](app::ProfileData&) {
            ++tries;
            throw base::InvalidOperationError("not now");
        });
        return tries;
    };
    // The second attempt does not run the change at all, so the count stays at 1 until the club
    // differs, and rises again after a day.
    EXPECT_EQ(attempt(), 1);
    EXPECT_EQ(attempt(), 1);
    Game.Alter([](app::ProfileData& club) { ++club.Gems; });
    EXPECT_EQ(attempt(), 2);
    Game.Clock.Pass(std::chrono::hours(24));
    EXPECT_EQ(attempt(), 3);
}

TEST(MenuClubName, IsCutToWhatFitsCountedInLetters) {
    // These are 14 letters but 27 bytes in UTF-8, so a limit counted in bytes would cut the name.
    MenuProgram cyrillic([](app::ProfileData& club) { club.ClubName = "Волейбол Клубы"; });
    EXPECT_EQ(cyrillic.Saved().ClubName, "Волейбол Клубы");
}

} // namespace
} // namespace presentation
