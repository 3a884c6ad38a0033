/*
 * Feeds simulated frames to a PictureGovernor and checks when the picture's side steps between
 * 720, 630 and 540, and for what reason. Phone keeps the governor and a running clock, so each
 * Play in a test goes on from the state the last one left. A final table checks the frame rates
 * that FrameRateStep picks for a display.
 */
#include "presentation/device/PictureGovernor.h"

#include <gtest/gtest.h>

#include "presentation/device/FrameRateStep.h"

namespace presentation {
namespace {

/// Feeds a governor for 60 frames a second with a phone that takes as long as it is told.
struct Phone {
    PictureGovernor Governor{60};
    float Now = 100.0f;

    /// Seconds until the step changes, or -1 when it does not within `limit`.
    float Play(float frame, float gpu, float limit) {
        // The frame that brings the change is not counted, so a change on the very first frame
        // returns 0. That is why a result of at least 0 means that the step changed at all.
        for (float passed = 0.0f; passed < limit; passed += frame) {
            Now += frame;
            if (Governor.Frame(frame, gpu, Now)) return passed;
        }
        return -1.0f;
    }
};

constexpr float InTime = 1.0f / 60.0f;
constexpr float TooSlow = 1.0f / 35.0f;

TEST(PictureGovernor, ShrinksThePictureUntilFramesComeInTime) {
    Phone phone;
    EXPECT_GE(phone.Play(TooSlow, 0.025f, 10.0f), 1.4f);
    EXPECT_EQ(phone.Governor.Side(), 630);
    EXPECT_EQ(phone.Governor.Reason(), "down");
    EXPECT_NEAR(phone.Play(InTime, 0.008f, 200.0f), 120.0f, 0.1f) << "until then it knows that the larger one is late";
    EXPECT_EQ(phone.Governor.Side(), 720);
    EXPECT_EQ(phone.Governor.Reason(), "up");
}

TEST(PictureGovernor, LeavesThePictureWhenItIsNotWhatTakesTheTime) {
    Phone phone;
    // The GPU needs 5 ms of a frame of about 29 ms, well within the 16.7 ms of 60 frames a second,
    // so a smaller picture would gain nothing.
    EXPECT_EQ(phone.Play(TooSlow, 0.005f, 60.0f), -1.0f);
    EXPECT_EQ(phone.Play(0.3f, 0.3f, 60.0f), -1.0f) << "pauses of loading do not count";
    phone.Governor.Restart(phone.Now);
    EXPECT_GE(phone.Play(TooSlow, 0.025f, 20.0f), 5.0f) << "a new match settles first";
}

// With a GPU time of 0 the governor can only try. Frames stay slow at 630 and at 540, so it
// returns to 720 and holds out for 20 seconds before the next descent, then for 40.
TEST(PictureGovernor, TakesAUselessDescentBackAndWaitsLongerEachTime) {
    Phone phone;
    float holds[2];
    for (float& hold : holds) {
        hold = phone.Play(TooSlow, 0.0f, 200.0f);
        EXPECT_EQ(phone.Governor.Side(), 630);
        EXPECT_GE(phone.Play(TooSlow, 0.0f, 20.0f), 0.0f);
        EXPECT_EQ(phone.Governor.Side(), 540);
        EXPECT_GE(phone.Play(TooSlow, 0.0f, 20.0f), 0.0f);
        EXPECT_EQ(phone.Governor.Side(), 720);
        EXPECT_EQ(phone.Governor.Reason(), "back");
    }
    EXPECT_NEAR(holds[1], 20.0f, 0.1f);
    EXPECT_NEAR(phone.Play(TooSlow, 0.0f, 200.0f), 40.0f, 0.1f);
}

TEST(PictureGovernor, TriesTheLargerPictureNowAndThenWhereNothingIsMeasured) {
    Phone phone;
    phone.Play(TooSlow, 0.0f, 20.0f);
    EXPECT_NEAR(phone.Play(InTime, 0.0f, 60.0f), 23.0f, 0.1f);
    EXPECT_EQ(phone.Governor.Reason(), "try");
    EXPECT_GE(phone.Play(TooSlow, 0.0f, 20.0f), 0.0f);
    EXPECT_NEAR(phone.Play(InTime, 0.0f, 60.0f), 43.0f, 0.1f) << "the try failed, so the next one waits longer";
}

TEST(FrameRateStep, PicksARateThatTheDisplayShowsEvenly) {
    const struct {
        double Refresh;
        // Apart from the rows for 0 and 59.94 Hz, the rate divides the refresh: 120 Hz under a cap
        // of 45 gives 40, every third refresh. The last row shows that a cap of 20 still gives 30.
        int Cap, Rate;
    } rows[] = {{60, 45, 30}, {90, 45, 45}, {120, 45, 40}, {144, 45, 36}, {0, 60, 60}, {59.94, 60, 60}, {240, 20, 30}};
    for (const auto& row : rows)
        EXPECT_EQ(FrameRateStep::Paced(row.Refresh, row.Cap), row.Rate) << row.Refresh << " Hz up to " << row.Cap;
}

} // namespace
} // namespace presentation
