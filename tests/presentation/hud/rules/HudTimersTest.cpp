/*
 * Checks two timers, one that fades parts of the display in and out and one that holds the end of
 * a match for a while. Both are handed the moment with each call and read no clock, so the tests
 * jump through time at will.
 */
#include <gtest/gtest.h>

#include "presentation/hud/rules/CourtHudReveal.h"
#include "presentation/hud/rules/MatchFinishBeat.h"

namespace presentation {

namespace {

constexpr RealMoment Now{100.0};

} // namespace

TEST(CourtHudReveal, IsShownWithoutAPopUntilItIsSet) {
    const CourtHudReveal reveal;
    EXPECT_EQ(reveal.Alpha(Now), 1.0f);
    EXPECT_EQ(reveal.Scale(Now, false), 1.0f);
}

TEST(CourtHudReveal, GoesOnFromTheAlphaThatItHas) {
    CourtHudReveal reveal;
    // A new reveal is fully shown, so a flash that ended long ago is used to begin hidden.
    reveal.Flash(Now - 50.0, 1.0f);
    reveal.Set(true, Now);
    EXPECT_FALSE(reveal.Visible(Now));
    EXPECT_FLOAT_EQ(reveal.Scale(Now, false), 1.1f);
    EXPECT_EQ(reveal.Scale(Now, true), 1.0f);

    // Fading in takes 0.14 seconds, so 0.07 reaches a half. Fading out takes 0.18, so 0.045 takes
    // a quarter away. Each turn starts from the alpha at hand: 0.5 falls to 0.25, then climbs to
    // 0.75.
    const RealMoment half = Now + 0.07;
    EXPECT_NEAR(reveal.Alpha(half), 0.5f, 1e-4f);
    reveal.Set(false, half);
    EXPECT_NEAR(reveal.Alpha(half + 0.045), 0.25f, 1e-4f);
    reveal.Set(true, half + 0.045);
    EXPECT_NEAR(reveal.Alpha(half + 0.045), 0.25f, 1e-4f);
    EXPECT_NEAR(reveal.Alpha(half + 0.045 + 0.07), 0.75f, 1e-4f);
}

TEST(CourtHudReveal, AFlashEndsOnTime) {
    CourtHudReveal reveal;
    reveal.Flash(Now - 50.0, 1.0f);
    reveal.Flash(Now, 2.0f);
    EXPECT_NEAR(reveal.Alpha(Now + 0.141), 1.0f, 1e-4f);
    // The fade out lies within the two seconds: it starts at 2.0 - 0.18 = 1.82 and is half done at
    // 1.91.
    EXPECT_NEAR(reveal.Alpha(Now + 1.819), 1.0f, 1e-4f);
    EXPECT_NEAR(reveal.Alpha(Now + 1.91), 0.5f, 1e-4f);
    EXPECT_FALSE(reveal.Visible(Now + 2.0));
}

TEST(CourtHudReveal, WhatIsTakenBackAtOnceNeverShows) {
    CourtHudReveal reveal;
    reveal.Flash(Now - 50.0, 1.0f);
    reveal.Set(true, Now);
    reveal.Set(false, Now);
    EXPECT_FALSE(reveal.Visible(Now + 0.5));
}

TEST(MatchFinishBeat, LastsByTheMatchsClock) {
    const struct {
        bool Won, Quiet;
        float Hold, Hero;
    } cases[] = {
        {true, false, 1.8f, 2.2f}, {false, false, 1.0f, 1.4f}, {true, true, 0.8f, 0.0f}, {false, true, 0.8f, 0.0f}};
    for (const auto& c : cases) {
        MatchFinishBeat beat;
        // Neither call counts before Arm, as the later check for "not begun" confirms.
        beat.Begin({60.0});
        beat.Skip();
        EXPECT_FALSE(beat.Running() || beat.Finished({99.0}, Now)) << "not decided yet";
        beat.Arm(c.Won, c.Quiet, Now);
        // The first decision stands, so the opposite one must change nothing.
        beat.Arm(!c.Won, !c.Quiet, Now + 5.0);
        EXPECT_EQ(beat.UserWon(), c.Won);
        EXPECT_EQ(beat.HeroSeconds(), c.Hero);
        EXPECT_FALSE(beat.Finished({99.0}, Now)) << "decided, not begun";
        beat.Begin({60.0});
        // The second Begin is ignored too: a loud win ends at 60 + 1.8 = 61.8 and not a second
        // later.
        beat.Begin({61.0});
        EXPECT_FALSE(beat.Finished({60.0 + c.Hold - 0.01}, Now + 1.0));
        EXPECT_TRUE(beat.Finished({60.0 + c.Hold + 0.01}, Now + 1.0));
    }
}

TEST(MatchFinishBeat, ASkipOrNineRealSecondsEndIt) {
    MatchFinishBeat beat;
    beat.Arm(true, false, Now);
    // Without Begin the match's clock ends nothing, so the limit is counted in real time from Arm.
    EXPECT_FALSE(beat.Finished({60.0}, Now + 8.9));
    EXPECT_TRUE(beat.Finished({60.0}, Now + 9.0)) << "though the match's clock stands";
    beat.Skip();
    EXPECT_TRUE(beat.Finished({60.0}, Now));
}

} // namespace presentation
