/*
 * Runs a PixelGovernor against a simulated machine and checks that it settles on the largest
 * picture the machine can draw in time, stays there and is misled neither by loading nor by
 * rallies. Processor closes the loop: the governor's pixel count sets how long the next frame
 * takes, and that time goes back to the governor. The last test instead checks the render scale
 * that SoftwarePictureGovernor sets in a headless window.
 */
#include "presentation/device/PixelGovernor.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "engine/platform/Screen.h"
#include "engine/render/Quality.h"
#include "presentation/device/MobilePipeline.h"
#include "presentation/device/SoftwarePictureGovernor.h"
#include "tools/harness/Headless.h"

namespace presentation {
namespace {

constexpr float Upright = PixelGovernor::First, Maximised = 1920.0f * 1061.0f;

/// A machine whose frames take a while each, and longer for each million pixels.
struct Processor {
    // Both in seconds: what a frame takes whatever its size, and what each million pixels adds.
    // Four cores with 400,000 pixels need 0.017 + 0.050 * 0.4 = 0.037.
    float Rest, Million;
    float Window = Upright;
    PixelGovernor Governor{};
    int Changes = 0;

    float Pixels() const { return std::min(Governor.Pixels(), Window); }
    // No frame is shorter than a sixtieth of a second, so a fast machine does not show how much
    // time it has to spare.
    float Seconds() const { return std::max(Rest + Million * Pixels() * 1e-6f, 1.0f / 60.0f); }
    float Play(float seconds) {
        for (int frame = 0; seconds > 0.0f; ++frame) {
            const float before = Governor.Pixels();
            // Now and then something new is made ready.
            const float took = frame % 20 == 7 ? 0.3f : Seconds() * (frame % 2 ? 1.02f : 0.98f);
            Governor.Frame(took, Window);
            Changes += Governor.Pixels() != before;
            seconds -= took;
        }
        return Pixels();
    }
};

TEST(PixelGovernor, FindsTheLargestPictureInTimeWithinSecondsAndKeepsIt) {
    const struct {
        const char* Machine;
        float Rest, Million, Window, Least, Most;
    } rows[] = {
        {"eight cores", 0.017f, 0.025f, Upright, Upright, Upright},
        {"eight cores, maximised", 0.022f, 0.030f, Maximised, 300e3f, 450e3f},
        {"four cores", 0.017f, 0.050f, Upright, 250e3f, 400e3f},
        {"two cores", 0.018f, 0.100f, Upright, 120e3f, 180e3f},
        {"too slow for any", 0.060f, 0.200f, Upright, 100e3f, 100e3f},
        {"sixty-four cores", 0.010f, 0.005f, Maximised, Maximised, Maximised},
    };
    for (const auto& [machine, rest, million, window, least, most] : rows) {
        SCOPED_TRACE(machine);
        Processor processor{rest, million, window};
        // Twelve simulated seconds are all it gets to settle. The ten minutes after them must end
        // on exactly the same size without one change in between, so swinging there and back fails
        // too.
        const float found = processor.Play(12.0f);
        EXPECT_GE(found, least);
        EXPECT_LE(found, most);
        processor.Changes = 0;
        EXPECT_EQ(processor.Play(600.0f), found);
        EXPECT_EQ(processor.Changes, 0);
    }
}

TEST(PixelGovernor, TriesALargerPictureMoreAndMoreSeldomWhereRalliesNeedTheTime) {
    Processor processor{0.018f, 0.060f};
    for (int minute = 0; minute < 20; ++minute) {
        processor.Rest = 0.018f;
        processor.Play(30.0f);
        processor.Rest = 0.006f;
        processor.Play(30.0f);
        // Counting starts anew after the first ten minutes, so two changes at most are allowed in
        // the ten that follow, although the load switches every 30 seconds.
        if (minute == 9) processor.Changes = 0;
    }
    EXPECT_LE(processor.Changes, 2);
}

TEST(PixelGovernor, DoesNotTakeLoadingForASlowMachine) {
    Processor processor{0.017f, 0.025f};
    for (int frame = 0; frame < 100; ++frame) {
        // Called before each slow frame, so that a hundred frames of 0.1 seconds do not shrink the
        // picture.
        processor.Governor.Rest();
        processor.Governor.Frame(0.1f, Upright);
    }
    EXPECT_EQ(processor.Play(10.0f), Upright);
}

TEST(SoftwarePicture, HasAsManyPixelsInAWindowOfAnySize) {
    Headless program(1920, 1061);
    float& scale = engine::Pipeline::Current().RenderScale;
    MobilePipeline::ApplyRenderScale();
    EXPECT_EQ(scale, 1.0f) << "with a graphics card nobody governs it";
    SoftwarePictureGovernor::Ensure();
    for (const auto& [width, height] : {std::pair{1920, 1061}, {480, 1038}, {1000, 1000}, {270, 480}}) {
        engine::Screen::Resize(width, height);
        program.App.Frame();
        const auto window = static_cast<float>(width * height);
        // The scale applies to each side, so the pixels go with its square: half the scale draws a
        // quarter of them. A window with fewer pixels than First is drawn in full.
        EXPECT_NEAR(window * scale * scale, std::min(window, PixelGovernor::First), 10.0f);
    }
    engine::Pipeline::Current() = {};
}

} // namespace
} // namespace presentation
