/*
 * Checks that the second of two quick taps on a warm-up card does not act on whatever has taken
 * the card's place: a chip of the exercise, the next briefing or the summary. The fixture starts a
 * warm-up from the home menu and keeps its player resting, except while PlaySeries lets him follow
 * the coach. TapTwice finds a card by its words, so each card must come up on the screen before it
 * can be pressed.
 */
#include <gtest/gtest.h>

#include "presentation/hud/lessons/LessonDisplay.h"
#include "presentation/hud/lessons/WarmUpPanel.h"
#include "presentation/hud/rules/ControlStyles.h"
#include "tests/presentation/training/WarmUpPlayer.h"
#include "tools/harness/AtOnce.h"

namespace presentation {
namespace {

/// A warm-up that began at home, before somebody who taps each of its cards twice.
struct WarmUpTaps : testing::Test {
    // The order of these members matters: Player is built on Game, and Workers is there before
    // Game starts and until it has ended.
    AtOnce Workers;
    MenuProgram Game{[](app::ProfileData& club) { club.Preferences.ControlStyle = ControlStyles::Chips; }};
    WarmUpPlayer Player{Game};

    WarmUpTaps() {
        Game.Hand.Tap("open-warm-up");
        Player.Rests = [] { return true; };
    }

    // Coach and Display follow pointers without a check, so they need the warm-up that the
    // constructor has opened.
    const WarmUpCoach& Coach() const { return *Player.Coach(); }
    LessonDisplay& Display() const { return *Game.Session().Runner()->Hud()->Lessons(); }

    /// So many frames apart; then half a second passes.
    void TapTwice(std::string_view words, int apart) {
        for (int frame = 0; !Player.Reader.Shows(words) && frame < 600; ++frame) Game.Frames(1);
        // A failed ASSERT leaves only this helper; the test that called it goes on.
        ASSERT_TRUE(Player.Reader.Shows(words)) << words;
        const engine::Vec2 place = Player.Reader.Find(words)->Area.Center() / Game.Shell->Frame().Panel().Scale();
        Game.Hand.TapAt(place);
        // Four frames are counted as part of the first tap, so 7 apart waits 3 here and 18 waits
        // 14. The place is kept from before, as the words may be gone by now.
        Game.Frames(apart - 4);
        Game.Hand.TapAt(place);
        Game.Frames(30);
    }
    void PlaySeries() {
        Player.Rests = nullptr;
        // Gives up quietly after 3600 frames; the card that the caller then looks for tells
        // whether the series has ended.
        for (int frame = 0; !Coach().AwaitingChoice() && frame < 60 * 60; ++frame) {
            Player.FollowCoach();
            Game.Frames(1);
        }
        Player.Rests = [] { return true; };
    }
};

TEST_F(WarmUpTaps, NobodyAnswersWhatHeHasNotRead) {
    int answers = 0;
    const auto counting = Display().InputAccepted.Add([&](const LessonInput&) { ++answers; });
    const int last = static_cast<int>(WarmUpExercises::Order.size()) - 1;
    // Counts down so that the first exercise is the one left standing, which still has a next one
    // to offer after its series.
    for (int exercise = last; exercise >= 0; --exercise)
        for (const int apart : {7, 12, 18}) {
            Display().WarmUp->Pick(exercise);
            TapTwice(Loc::T("warm-up.brief.ready"), apart);
            EXPECT_FALSE(Coach().AwaitingReady());
            // The exchange also sets the count back to 0, so a stray answer is blamed on one
            // exercise only.
            EXPECT_EQ(std::exchange(answers, 0), 0) << "READY has pressed a chip of exercise " << exercise;
        }
    PlaySeries();
    TapTwice(Loc::F("warm-up.hud.next-exercise", Loc::Upper(Coach().NextTitle())), 12);
    EXPECT_TRUE(Coach().AwaitingReady()) << "the next briefing stands";

    Display().WarmUp->Pick(last);
    PlaySeries();
    TapTwice(Loc::T("warm-up.hud.finish"), 12);
    EXPECT_TRUE(Game.Hand.Sees("warm-up-done")) << "the summary stands";
}

} // namespace
} // namespace presentation
