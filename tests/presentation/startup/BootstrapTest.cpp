/*
 * Checks what start-up puts in place and how large the picture is drawn. The runner must begin the
 * game once however often it is asked for, the resolution is capped on Android alone, and a match
 * may be drawn at a smaller scale than the menus. The expected sizes rest on the fixture's screen
 * of 108 by 240, and the tests call Start before they set a cap.
 */
#include "presentation/startup/BrimvaleBootstrap.h"

#include <gtest/gtest.h>

#include "engine/platform/Platform.h"
#include "engine/platform/Screen.h"
#include "engine/render/Quality.h"
#include "engine/scene/Scene.h"
#include "presentation/device/AndroidPictureGovernor.h"
#include "presentation/device/GraphicsTier.h"
#include "presentation/device/MobilePipeline.h"
#include "presentation/shell/ApplicationShell.h"
#include "tools/harness/Headless.h"

namespace presentation {
namespace {

using engine::Node;
using engine::Pipeline;
using engine::Platform;
using engine::Scene;

class BootstrapTest : public testing::Test {
protected:
    ~BootstrapTest() override {
        Platform::Current().Device = Platform::Kind::Desktop;
        // Reloaded after the device is set back, so that the tier is worked out for a desktop
        // again.
        GraphicsTier::Reload();
        Pipeline::Current() = {};
    }
    static void Start(Platform::Kind device) {
        Platform::Current().Device = device;
        Platform::Current().GraphicsDevice = "Adreno (TM) 650";
        GraphicsTier::Reload();
    }

    Headless Program{108, 240};
};

TEST_F(BootstrapTest, BeginsTheGameOnceAndKeepsWhatWatchesTheFrames) {
    // The second round finds the first one's shell still in the scene, though disabled. FindAll
    // counts disabled ones too, so a second shell would show below as 2.
    for (int start = 0; start < 2; ++start) {
        BrimvaleBootstrap::EnsureRunner();
        Scene::Find<ApplicationShell>()->SetEnabled(false);
        Program.App.Frame();
    }
    EXPECT_EQ(Scene::FindAll<ApplicationShell>().size(), 1u);
    EXPECT_EQ(Scene::FindAll<AndroidPictureGovernor>().size(), 1u);
    EXPECT_FALSE(Scene::Find("Brimvale IMGUI primer"));
    EXPECT_EQ(Program.App.TargetFrameRate, 60);
    Scene::Clear();
}

TEST_F(BootstrapTest, OnlyAndroidScreensAreCapped) {
    Start(Platform::Kind::Desktop);
    GraphicsTier::AndroidShortSide = 72;
    BrimvaleBootstrap::CapAndroidResolution();
    Program.App.Frame();
    EXPECT_EQ(engine::Screen::Width(), 108);

    Start(Platform::Kind::Android);
    // A cap of 0 means none, and 108 is the width already, so both leave the screen alone; 72 is
    // the one that shrinks it.
    for (const int cap : {0, 108, 72}) {
        GraphicsTier::AndroidShortSide = cap;
        BrimvaleBootstrap::CapAndroidResolution();
        Program.App.Frame();
        EXPECT_EQ(engine::Screen::Width(), cap == 72 ? 72 : 108);
    }
    // The height follows the width: 240 * 72 / 108 = 160.
    EXPECT_EQ(engine::Screen::Height(), 160);
}

TEST_F(BootstrapTest, MatchesOnPhonesAreDrawnSmallerThanMenus) {
    Start(Platform::Kind::Android);
    // Half of the screen's short side of 108, hence the scale of 0.5 in a match.
    GraphicsTier::AndroidPictureShortSide = 54;
    MobilePipeline::FromQuality();
    EXPECT_FLOAT_EQ(Pipeline::Current().RenderScale, 0.5f);
    MobilePipeline::SetMenus(true);
    EXPECT_EQ(Pipeline::Current().RenderScale, 1.0f);
    MobilePipeline::SetMenus(false);
    EXPECT_FLOAT_EQ(Pipeline::Current().RenderScale, 0.5f);
}

TEST(MobilePipeline, ScalesToTheShortSideExceptOnTablets) {
    EXPECT_FLOAT_EQ(MobilePipeline::RenderScaleFor(1080, 2400, 540), 0.5f);
    // The long side is 1.33 times the short one here, against 2.22 for the phone above, and the
    // picture keeps its full scale.
    EXPECT_EQ(MobilePipeline::RenderScaleFor(1536, 2048, 540), 1.0f);
    EXPECT_EQ(MobilePipeline::RenderScaleFor(1080, 2400, 0), 1.0f);
    EXPECT_EQ(MobilePipeline::AndroidRenderScaleFor(1080, 2400, 720, 720), 1.0f);
    // The scale is taken from the capped screen and not from the 1080 of the display: 630 / 720 =
    // 0.875.
    EXPECT_FLOAT_EQ(MobilePipeline::AndroidRenderScaleFor(1080, 2400, 720, 630), 0.875f);
}

} // namespace
} // namespace presentation
