/*
 * Checks the rules for lowering the frame rate with plain numbers, without an app or a device:
 * which rates follow 60 on a display, when a run of frames asks for a lower one, and what a match
 * leaves for the next. The time is passed in, so a minute passes in a short loop.
 */
#include "presentation/device/FrameRateStep.h"

#include <gtest/gtest.h>

namespace presentation {
namespace {

TEST(FrameRateStep, EachStepIsARateThatTheDisplayShowsEvenly) {
    // The lower rates divide the refresh rate: 90 / 2 = 45 and 120 / 3 = 40, then 30, which is the
    // floor however many steps are taken.
    const struct {
        double Refresh;
        int After[4];
    } rows[] = {{60, {60, 30, 30, 30}}, {90, {60, 45, 30, 30}}, {120, {60, 40, 30, 30}}};
    for (const auto& row : rows)
        for (int steps = 0; steps < 4; ++steps)
            EXPECT_EQ(FrameRateStep::After(60, steps, row.Refresh), row.After[steps]) << row.Refresh << " Hz";
}

/// Seconds until a lower rate is asked for; 0 when it is not within a minute.
float AskedAfter(double refresh, float frame, float main, float gpu) {
    FrameRateStep step(60);
    step.Refresh = refresh;
    step.Restart(0.0f);
    for (float now = 0.0f; now < 60.0f; now += frame)
        if (step.Frame(frame, main, gpu, now)) return now;
    return 0.0f;
}

TEST(FrameRateStep, OnlyADeviceThatIsBusyAndLateAsksForALowerRate) {
    constexpr float Late = 1.0f / 40.0f, InTime = 1.0f / 60.0f;
    // The two times fit together: two more windows take 4 seconds longer, so a window lasts 2
    // seconds and settling 5. That gives 5 + 2 * 2 = 9 here and 5 + 4 * 2 = 13 below.
    EXPECT_NEAR(AskedAfter(60, Late, 0.02f, 0.01f), 9.0f, 0.2f) << "two windows after it has settled";
    EXPECT_NEAR(AskedAfter(60, Late, 0.0f, 0.0f), 13.0f, 0.2f) << "four, when nothing tells why";
    // The frames take 25 ms, but neither processor is busy for more than 5 of them.
    EXPECT_EQ(AskedAfter(60, Late, 0.005f, 0.005f), 0.0f) << "something else holds the frames up";
    EXPECT_EQ(AskedAfter(60, InTime, 0.016f, 0.016f), 0.0f);
    EXPECT_EQ(AskedAfter(60, 0.3f, 0.3f, 0.3f), 0.0f) << "loading does not count";
}

TEST(FrameRateStep, WhatAMatchLeavesBehind) {
    FrameRateStep::Match asked;
    asked.Pending = true;
    asked.Fps = 60;
    EXPECT_EQ(FrameRateStep::AfterMatch(asked).Write, 1);
    asked.Throttled = true;
    EXPECT_EQ(FrameRateStep::AfterMatch(asked).Write, std::nullopt) << "heat says nothing about tomorrow";
    EXPECT_EQ(FrameRateStep::AfterMatch(asked).LaunchSteps, 1);

    FrameRateStep::Match easy;
    // This match began one step down and stayed there, at 30. At 60 a frame has 16.7 ms: a mean of
    // 9 leaves enough room to give the step back and write 0, while 13 would fit but with too
    // little to spare.
    easy.StepsAtBegin = easy.Steps = easy.Remembered = easy.LaunchSteps = 1;
    easy.TimedWindows = 30;
    easy.Fps = 30;
    easy.UpSteps = 0;
    easy.UpFps = 60;
    easy.MeanMainMs = easy.MeanGpuMs = 9.0f;
    EXPECT_EQ(FrameRateStep::AfterMatch(easy).Write, 0);
    EXPECT_TRUE(FrameRateStep::AfterMatch(easy).GaveBack);
    easy.MeanGpuMs = 13.0f;
    EXPECT_FALSE(FrameRateStep::AfterMatch(easy).GaveBack) << "it would not have kept 60";
}

} // namespace
} // namespace presentation
