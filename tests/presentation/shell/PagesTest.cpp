/*
 * Drives the menus with simulated taps, keys and drags and checks what then stands on the screen
 * or in the save file. A test builds its own MenuProgram, some with a function that prepares the
 * starting club, so nothing is carried from one test to the next. Within a test the order of taps
 * matters, because a control can be tapped only once the page holding it is open. Most results
 * come from Saved(), which shows what was stored rather than what a page displays. The pages
 * covered are the settings, the daily gift, the club's identity and the card for a won league.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/menu/ScrollView.h"
#include "engine/menu/Toggle.h"
#include "presentation/screens/pages/IdentityScreen.h"
#include "tests/app/profile/PlayedMatches.h"
#include "tools/menus/hand/MenuProgram.h"

namespace presentation {
namespace {

TEST(Settings, EveryChoiceIsInTheSaveFileAtOnce) {
    MenuProgram game;
    game.Hand.Tap("open-settings");
    game.Hand.Tap("open-difficulty");
    game.Hand.Tap("timing-level-Sharp");
    game.Hand.Tap("back-to-settings");
    game.Hand.Tap("open-controls");
    game.Hand.Tap("settings-controls-Swipes");
    game.Hand.Tap("back-to-settings");
    game.Hand.Tap("open-music");
    game.Hand.Tap("music-stadium");
    game.Hand.Tap("back-to-settings");
    game.Hand.Drag("volume-effects", {-120.0f, 0.0f});
    // Nothing like a save button was tapped on the way, so every control has to store its own
    // choice.
    const app::PlayerPreferences saved = game.Saved().Preferences;
    EXPECT_EQ(saved.TimingLevelId, "Sharp");
    EXPECT_FALSE(saved.RelaxedTiming);
    EXPECT_EQ(saved.ControlStyle, 2);
    EXPECT_EQ(saved.MusicStyle, "stadium");
    EXPECT_LT(saved.EffectsVolume, 1.0f);
}

TEST(Settings, SwitchBackAndForthByOneKey) {
    MenuProgram game;
    game.Hand.Tap("open-settings");
    // The cast gives null both when nothing has the focus and when something other than a switch
    // has it.
    const auto isOnSwitch = [&] {
        return dynamic_cast<const engine::menu::Toggle*>(game.Shell->Frame().Panel().Focused()) != nullptr;
    };
    // The limit of 20 turns a switch that cannot be reached into a failed assertion instead of an
    // endless loop.
    for (int tabs = 0; tabs < 20 && !isOnSwitch(); ++tabs) game.Hand.Press(engine::Key::Tab);
    // Sound is on at first, so three presses must store off, on and off. The focus is checked
    // before each press because a page rebuilt by the change could lose it.
    for (const bool isOn : {false, true, false}) {
        ASSERT_TRUE(isOnSwitch());
        game.Hand.Press(engine::Key::Space);
        game.Frames(2);
        EXPECT_EQ(game.Saved().Preferences.Sound, isOn);
    }
}

TEST(Settings, AreLeftFromAnyPageByTwoQuickTaps) {
    MenuProgram game;
    for (const char* page : {"settings-language", "open-controls", "open-about"}) {
        game.Hand.Tap("open-settings");
        game.Hand.Tap(page);
        // The place is kept because both taps must land on the same point, even if the first has
        // already changed the page under it. One tap leads back to the settings, the next one out
        // of them.
        const engine::Vec2 back = game.Hand.Reach("header-back");
        game.Frames(30);
        for (int tap = 0; tap < 2; ++tap) {
            game.Hand.TapAt(back);
            game.Frames(8);
        }
        EXPECT_TRUE(game.Hand.Sees("menu-tabs")) << page;
        game.Settle();
    }
}

TEST(Settings, AnswerInAPausedMatchToo) {
    MenuProgram game;
    game.Session().StartExhibition("local_club", app::MatchDifficulty::Introductory);
    game.Session().Pause();
    game.Hand.Tap("open-settings");
    EXPECT_FALSE(game.Hand.Sees("open-difficulty")) << "the timing of this match stays";
    game.Hand.Tap("open-controls");
    game.Hand.Tap("settings-controls-Chips");
    game.Hand.Tap("back-to-settings");
    game.Hand.Tap("header-back");
    game.Hand.Tap("resume-match");
    EXPECT_FALSE(game.Session().Paused());
    EXPECT_EQ(game.Saved().Preferences.ControlStyle, 1);
}

TEST(DailyGift, IsPaidOnceADayHoweverOftenItIsTapped) {
    MenuProgram game;
    game.Shell->OpenSheet("DailyGift");
    const app::ProfileData before = game.Saved();
    // Tapping the remembered point twice, not the named control, lets the second tap arrive even
    // if the key is gone by then.
    const engine::Vec2 claim = game.Hand.Reach("store-gift-claim");
    game.Hand.TapAt(claim);
    game.Hand.TapAt(claim);
    const app::ProfileData after = game.Saved();
    EXPECT_EQ(after.DailyGiftsClaimed, before.DailyGiftsClaimed + 1);
    // The profile notes what the gift held, so the check works for any gift. A double payment
    // would make the difference twice the noted amount.
    EXPECT_EQ(after.Credits - before.Credits, after.LastGiftGold);
    EXPECT_EQ(after.Gems - before.Gems, after.LastGiftGems);
    game.Shell->OpenSheet("DailyGift");
    EXPECT_FALSE(game.Hand.Sees("store-gift-claim"));
    EXPECT_TRUE(game.Hand.Sees("gift-close"));
}

TEST(DailyGift, IsFoundAmongTheWaysToEarn) {
    // Without gold and gems the club is short of both wanted things. It is applied again after the
    // gift, whose payment could otherwise end the shortage.
    const auto spendAll = [](app::ProfileData& club) {
        club.Credits = club.Gems = 0;
        club.Cards = {{"player-1", 3, 60}};
    };
    for (const char* wanted : {"kit:safari-tiger-rush", "upgrade:player-1"}) {
        SCOPED_TRACE(wanted);
        MenuProgram game(spendAll);
        game.Shell->OpenSheet("Short", wanted);
        EXPECT_THAT(game.Hand.Read("open-daily-gift"), testing::Not(testing::HasSubstr("Taken")));
        for (const char* control : {"open-daily-gift", "store-gift-claim", "video-paid-close"}) game.Hand.Tap(control);

        game.Alter(spendAll);
        game.Shell->OpenSheet("Short", wanted);
        EXPECT_THAT(game.Hand.Read("open-daily-gift"), testing::HasSubstr("Taken"));
        game.Hand.Tap("open-daily-gift");
        EXPECT_TRUE(game.Hand.Sees("gift-close"));
    }
}

TEST(ClubIdentity, LeavesTheFirstCrestAloneUntilAPartIsPicked) {
    MenuProgram game([](app::ProfileData& club) { club.CrestShield = club.CrestEmblem = club.CrestPalette = {}; });
    // Joins the three parts with spaces, so a crest with no part saved reads as two spaces.
    const auto save = [&](std::string_view picked) {
        game.Shell->Of<IdentityScreen>().OpenIdentity(false);
        game.Shell->Render();
        if (!picked.empty()) game.Hand.Tap(picked);
        game.Hand.Tap("identity-save");
        const app::ProfileData saved = game.Saved();
        return saved.CrestShield + " " + saved.CrestEmblem + " " + saved.CrestPalette;
    };
    EXPECT_EQ(save({}), "  ");
    // Only the palette was picked, yet the shield and emblem shown with it are stored too, so the
    // crest does not change its look on saving.
    EXPECT_EQ(save("identity-palette-green-white"), "shield-6 emblem-anchor green-white") << "it looked like that";
}

TEST(ClubIdentity, IsSavedWholeOrNotAtAll) {
    MenuProgram game;
    const auto open = [&] {
        game.Shell->Of<IdentityScreen>().OpenIdentity(false);
        game.Shell->Render();
    };
    open();
    game.Hand.Tap("identity-shield-3");
    game.Hand.Tap("identity-later");
    EXPECT_NE(game.Saved().CrestShield, "shield-3");

    open();
    game.Hand.Tap("club-name-field");
    for (int i = 0; i < 20; ++i) game.Hand.Press(engine::Key::Backspace);
    game.Hand.Type("Волейбол Минск 2026");
    game.Hand.Tap("identity-shield-3");
    game.Hand.Tap("identity-team-women");
    game.Hand.Tap("identity-save");
    const app::ProfileData saved = game.Saved();
    EXPECT_EQ(saved.CrestShield, "shield-3");
    EXPECT_TRUE(saved.WomensTeams);
    // Of the 19 characters typed, the first 14 remain. They are counted as letters, since Cyrillic
    // ones take two bytes each in UTF-8.
    EXPECT_EQ(saved.ClubName, "Волейбол Минск") << "what fits";
}

TEST(ClubIdentity, LetsThePlayerTypeOnWhenThePageIsBuiltAnew) {
    MenuProgram game;
    game.Hand.Tap("tab-Club");
    game.Hand.Tap("club-edit");
    game.Hand.Tap("club-name-field");
    for (int i = 0; i < 20; ++i) game.Hand.Press(engine::Key::Backspace);
    game.Hand.Type("Sun");
    // The field is not tapped again after these rebuilds, so its text and focus must both survive
    // them.
    game.Shell->Render();
    game.Shell->Render();
    game.Frames(3);
    game.Hand.Type("🏐🏐🏐🏐🏐🏐");
    // Three letters and five emoji make 3 + 5 * 2 = 13; a sixth would make 15, above the limit of
    // 14.
    EXPECT_EQ(game.Hand.Read("club-name-field"), "Sun🏐🏐🏐🏐🏐") << "an emoji counts twice";
}

TEST(ClubIdentity, IsLeftUnchangedByEscapeButTheNameFirst) {
    MenuProgram game;
    const std::string before = game.Saved().ClubName;
    game.Hand.Tap("tab-Club");
    game.Hand.Tap("club-edit");
    game.Hand.Tap("club-name-field");
    game.Hand.Type("Sun");
    // The first Back only ends the typing and the page stays; the second leaves the page without
    // saving.
    game.Hand.Press(engine::Key::Back);
    EXPECT_TRUE(game.Hand.Sees("club-name-field"));
    game.Hand.Press(engine::Key::Back);
    EXPECT_TRUE(game.Hand.Sees("menu-tabs"));
    EXPECT_EQ(game.Saved().ClubName, before);
}

TEST(ClubIdentity, KeepsAPickedEmblemInSight) {
    MenuProgram game;
    game.Shell->Of<IdentityScreen>().OpenIdentity(false);
    game.Shell->Render();
    game.Settle();
    game.Hand.Tap("identity-emblem-sun");
    game.Settle();
    const auto& rail = dynamic_cast<engine::menu::ScrollView&>(game.Hand.Find("emblem-rail"));
    EXPECT_GT(rail.Offset(), 0.9f * rail.HighestOffset()) << "it is the last one";
}

TEST(Moments, CelebrateALeagueWonForTheFirstTime) {
    MenuProgram game([](app::ProfileData& club) {
        // The matches are entered before the menu starts, so the card is already due when the
        // shell opens.
        for (const app::CareerFixture* fixture : app::CareerCatalog::FixturesOf(0)) played::Career(club, fixture->Id);
    });
    EXPECT_TRUE(game.Hand.Sees("moment-card"));
    game.Hand.Tap("moment-next");
    EXPECT_TRUE(game.Hand.Sees("outcome"));
}

} // namespace
} // namespace presentation
