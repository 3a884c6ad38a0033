/*
 * Drives a clock that turns real frame times into whole fixed steps. Advance says how many steps
 * are due, and the caller reports each with CompleteStep, as Frame does. The tests follow the
 * leftover time, stalls and pauses, the mapping of real timestamps to match time, and checkpoints.
 */
#include "gameplay/core/GameplayClock.h"

#include <bit>
#include <limits>

#include <gtest/gtest.h>

#include "base/Errors.h"
#include "gameplay/core/Checkpoint.h"

namespace gameplay {
namespace {

constexpr float Step = GameplayClock::FixedStep;

/// The steps that a frame ran.
int Frame(GameplayClock& clock, float realDelta) {
    const int steps = clock.Advance(realDelta);
    for (int i = 0; i < steps; ++i) clock.CompleteStep();
    return steps;
}

TEST(GameplayClock, GivesWholeStepsAndKeepsTheRest) {
    // Steps come from scaled time: 0.2 s at half speed is 0.1 s, or 6 steps of about 0.0167 s, and
    // 0.5 s at quarter speed is 7.5, so 7. Negative and NaN frames give none.
    const struct {
        float Scale, Delta;
        int Steps;
    } cases[] = {{1, 0.05f, 3},   {1, Step, 1},     {1, 0.016f, 0}, {1, 0.12f, 7},
                 {0.5f, 0.2f, 6}, {0.25f, 0.5f, 7}, {1, -1, 0},     {1, std::numeric_limits<float>::quiet_NaN(), 0}};
    for (const auto& [scale, delta, steps] : cases) {
        GameplayClock clock;
        clock.SetTimeScale(scale);
        EXPECT_EQ(clock.Advance(delta), steps) << scale << " " << delta;
    }
    GameplayClock clock;
    // Two frames of 0.016 s are each too short for a step, but together hold one.
    EXPECT_EQ(Frame(clock, 0.016f), 0);
    EXPECT_EQ(Frame(clock, 0.016f), 1);
}

TEST(GameplayClock, StallsInsteadOfCatchingUp) {
    GameplayClock clock;
    // The long frame counts as real time but not as active time, and pauses the clock. After
    // Resume a frame of 0.05 s gives its own 3 steps, so the lost 0.2 s is not made up.
    EXPECT_EQ(clock.Advance(0.2f), 0);
    EXPECT_EQ(clock.StallCount(), 1);
    EXPECT_TRUE(clock.IsPaused());
    EXPECT_FLOAT_EQ(static_cast<float>(clock.RealTimeElapsed()), 0.2f);
    EXPECT_EQ(clock.ActiveRealTimeElapsed(), 0.0);
    EXPECT_EQ(clock.Advance(0.05f), 0);
    clock.Resume();
    EXPECT_EQ(clock.Advance(0.05f), 3);
}

TEST(GameplayClock, KeepsTheTimeScaleInBounds) {
    GameplayClock clock;
    clock.SetTimeScale(3);
    EXPECT_EQ(clock.TimeScale(), 1);
    clock.SetTimeScale(0.1f);
    EXPECT_EQ(clock.TimeScale(), 0.25f);
    // Finite values are clamped to 0.25..1, but infinity is refused, not clamped.
    EXPECT_THROW(clock.SetTimeScale(std::numeric_limits<float>::infinity()), base::ArgumentError);
}

TEST(GameplayClock, PlacesATouchOnTheMatchsTime) {
    GameplayClock clock;
    EXPECT_EQ(clock.TryMapTimestamp(0), 0.0f);
    clock.SetTimeScale(0.5f);
    // Two frames of 0.1 s at half speed make 0.1 s of match time, so real 0.15 maps to 0.075. Real
    // 0.1 is the border between the frames.
    Frame(clock, 0.1f);
    Frame(clock, 0.1f);
    EXPECT_NEAR(clock.TryMapTimestamp(0.04).value(), 0.02f, 1e-6f);
    EXPECT_NEAR(clock.TryMapTimestamp(0.15).value(), 0.075f, 1e-6f);
    EXPECT_NEAR(clock.TryMapTimestamp(0.1).value(), 0.05f, 1e-6f);

    const double now = clock.RealTimeElapsed();
    // A timestamp a hair past the latest frame still maps.
    EXPECT_TRUE(clock.TryMapTimestamp(now + 0.9e-5));
    clock.Pause();
    clock.Advance(0.1f);
    // In turn: before the start, inside the pause, later than the clock has come, and no number.
    for (const double lost : {-1.0, now + 0.05, now + 0.2, std::numeric_limits<double>::quiet_NaN()})
        EXPECT_FALSE(clock.TryMapTimestamp(lost)) << lost;
}

TEST(GameplayClock, StepsOutsideAFrameTakeRealTimeToo) {
    GameplayClock clock;
    clock.CompleteStep();
    clock.AccrueDirectStepRealTime();
    EXPECT_EQ(clock.RealTimeElapsed(), static_cast<double>(Step));
    EXPECT_NEAR(clock.TryMapTimestamp(0.01).value(), 0.01f, 1e-6f);
}

TEST(GameplayClock, ThePictureNeverJumpsBackWhenAPauseEnds) {
    GameplayClock clock;
    clock.Advance(0.6f * Step);
    // The second Pause must not disturb what the first one kept.
    clock.Pause();
    clock.Pause();
    EXPECT_NEAR(clock.StepAlpha(), 0.6f, 1e-5f);
    clock.Resume();
    EXPECT_NEAR(clock.StepAlpha(), 0.6f, 1e-5f);
    EXPECT_NEAR(clock.SimTime() - clock.PresentationTime(), clock.PresentationLag(), 1e-6f);
    // Only 0.6 of a step had gathered, yet the remainder ends at 0, not below.
    clock.CompleteStep();
    EXPECT_EQ(clock.StepAlpha(), 0.0f);
}

TEST(GameplayClock, RestoredItContinuesTheSame) {
    GameplayClock clock;
    for (int i = 0; i < 400; ++i) Frame(clock, 0.0171f);
    const ClockCheckpoint checkpoint = clock.CaptureCheckpoint();
    // Of 400 frames, about 117 remain: the history spans some two seconds, so the lookup 1.5 s
    // back still finds its frame.
    EXPECT_NEAR(static_cast<double>(checkpoint.History.size()), 2.0 / 0.0171, 2.0);

    GameplayClock restored;
    restored.RestoreCheckpoint(checkpoint);
    EXPECT_EQ(restored.CaptureCheckpoint(), checkpoint);
    const double recent = clock.RealTimeElapsed() - 1.5;
    EXPECT_EQ(restored.TryMapTimestamp(recent), clock.TryMapTimestamp(recent));
    for (int i = 0; i < 10; ++i) EXPECT_EQ(Frame(restored, 0.0133f), Frame(clock, 0.0133f));
}

TEST(GameplayClock, RefusesABrokenCheckpointAndStaysAsItWas) {
    GameplayClock clock;
    for (int i = 0; i < 5; ++i) Frame(clock, 0.02f);
    const ClockCheckpoint good = clock.CaptureCheckpoint();
    // A full step in the accumulator is out of bounds, because it would already be due. Swapping
    // two history entries breaks their order in time.
    const struct {
        void (*Break)(ClockCheckpoint&);
        const char* Reason;
    } cases[] = {
        {[](auto& c) { c.Tick = -1; }, "Invalid clock"},
        {[](auto& c) { c.MaxStepsPerAdvance = 601; }, "Invalid clock"},
        {[](auto& c) { c.TimeScale = std::numeric_limits<float>::quiet_NaN(); }, "Non-finite number"},
        {[](auto& c) { c.Accumulator = Step; }, "Invalid clock bounds"},
        {[](auto& c) { c.TimeScale = 0.2f; }, "Invalid clock bounds"},
        {[](auto& c) { std::swap(c.History[0], c.History[1]); }, "Invalid clock history"},
    };
    for (const auto& [breakIt, reason] : cases) {
        ClockCheckpoint broken = good;
        breakIt(broken);
        try {
            clock.RestoreCheckpoint(broken);
            ADD_FAILURE() << reason;
        } catch (const base::ArgumentError& error) {
            EXPECT_EQ(error.what(), std::string("Invalid point checkpoint: ") + reason);
        }
        // The clock is shared by the cases, so a refused restore that wrote anything would show
        // here.
        EXPECT_EQ(clock.CaptureCheckpoint(), good);
    }
}

} // namespace
} // namespace gameplay
