/*
 * Plays the spike drill fifteen times with the coach's help while single frames last 0.2 s, and
 * checks that no swing is lost to them. Each series puts the long frames at another place in the
 * rhythm.
 */
#include <gtest/gtest.h>

#include "presentation/hud/lessons/LessonDisplay.h"
#include "presentation/hud/lessons/WarmUpPanel.h"
#include "tests/presentation/training/WarmUpPlayer.h"
#include "tools/harness/AtOnce.h"

namespace presentation {
namespace {

TEST(LongFrames, CostNoBallOfTheDrillInWhichTheCoachPlaysAlong) {
    const AtOnce workers;
    MenuProgram game;
    WarmUpPlayer player(game);
    game.Hand.Tap("open-warm-up");
    for (int frame = 0; !player.Coach(); ++frame) {
        ASSERT_LT(frame, 600);
        game.Frames(1);
    }
    const WarmUpPanel& panel = *game.Session().Runner()->Hud()->Lessons()->WarmUp;

    // One each half second, in each series a frame later.
    constexpr int Every = 15;
    for (int moment = 0; moment < Every; ++moment) {
        panel.Pick(static_cast<int>(WarmUpExercises::IndexOf(WarmUpExercise::Spike)));
        for (int frame = 0; !player.Coach()->AwaitingChoice(); ++frame) {
            ASSERT_LT(frame, 1800);
            player.FollowCoach();
            // Set before the frame it is meant for. With `moment` 3, frames 3, 18, 33 and so on
            // are long.
            game.Program.App.PushClock(frame % Every == moment ? 0.2 : 1.0 / 30.0);
            game.Frames(1);
            EXPECT_NE(player.Coach()->Verdict(), Loc::T("warm-up.coach.verdict.no-swing")) << moment;
        }
    }
}

} // namespace
} // namespace presentation
