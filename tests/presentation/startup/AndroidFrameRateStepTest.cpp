/*
 * Plays a real match with frames of a fixed length, on a pretended Android phone, and checks
 * whether the target rate drops from 60. Frames of a sixtieth of a second must change nothing;
 * frames of a fortieth must bring the rate down during a dead ball and leave an entry in the
 * preferences. The fixture changes global settings of the platform, the screen and the quality,
 * and its destructor sets them back for the tests that follow.
 */
#include "presentation/device/AndroidFrameRateStep.h"

#include <gmock/gmock.h>

#include "engine/platform/Platform.h"
#include "engine/platform/Preferences.h"
#include "engine/platform/Screen.h"
#include "engine/render/Quality.h"
#include "engine/scene/Scene.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "presentation/device/GraphicsTier.h"
#include "presentation/match/MatchRunner.h"
#include "tools/harness/Headless.h"
#include "tools/watch/tour/ExhibitionTour.h"

namespace presentation {
namespace {

using engine::Platform;
using gameplay::MatchPhase;

class MatchRates : public testing::Test {
protected:
    MatchRates() {
        Platform::Current().Device = Platform::Kind::Android;
        Platform::Current().GraphicsDevice = "Adreno (TM) 650";
        GraphicsTier::Reload();
        // The slow device's 45 comes from here: it is half of 90. A display of 60 Hz would step
        // from 60 to 30 instead.
        engine::Screen::SetRefreshRate(90.0f);
        AndroidFrameRateStep::Ensure();
    }
    ~MatchRates() override {
        engine::Scene::Clear();
        engine::Screen::SetRefreshRate(60.0f);
        // An entry left behind would break the test that expects none.
        engine::Preferences::Current().Delete(AndroidFrameRateStep::Remembered);
        Platform::Current().Device = Platform::Kind::Desktop;
        GraphicsTier::Reload();
        engine::Quality::Current() = {};
        engine::Pipeline::Current() = {};
    }

    /// Plays with frames of this length until the rate changes or the time is up.
    MatchPhase PlayUntilStep(float frame, float seconds) {
        auto& runner = engine::Node::Create("Match").Add<MatchRunner>();
        runner.Configure(std::make_unique<gameplay::MatchSimulation>(ExhibitionTour::Match("net_wall", 7)), false,
                         "harbor", "court", false);
        Program.App.PushClock(static_cast<double>(frame));
        // The loop ends at the first frame that changes this value, so the phase returned is the
        // one in which the step was made. If no step comes, it is the phase when the time ran out.
        const int rate = Program.App.TargetFrameRate = 60;
        for (float passed = 0.0f; passed < seconds && Program.App.TargetFrameRate == rate; passed += frame)
            Program.App.Frame();
        return runner.Simulation()->Phase();
    }
    static std::string Kept() {
        return engine::Preferences::Current().Text(AndroidFrameRateStep::Remembered).value_or("");
    }

    // As a member it is built before the constructor's body and destroyed after the destructor's,
    // so the app is there during both.
    Headless Program{97, 211};
};

TEST_F(MatchRates, AFastDeviceKeepsItsRate) {
    PlayUntilStep(1.0f / 60.0f, 60.0f);
    EXPECT_EQ(Program.App.TargetFrameRate, 60);
    EXPECT_FALSE(AndroidFrameRateStep::Stepped());
    EXPECT_EQ(Kept(), "");
}

TEST_F(MatchRates, ASlowOneStepsInADeadBallAndRemembersIt) {
    EXPECT_EQ(PlayUntilStep(1.0f / 40.0f, 120.0f), MatchPhase::DeadBall);
    EXPECT_EQ(Program.App.TargetFrameRate, 45);
    EXPECT_TRUE(AndroidFrameRateStep::Stepped());
    EXPECT_THAT(Kept(), testing::EndsWith("|1"));
}

} // namespace
} // namespace presentation
