/*
 * Runs the portrait camera rig against a simulated match in a headless window and checks what the
 * camera shows. The fixture adds the rig to the window's camera node, and its frame helper moves
 * the match before the app, so the rig follows fresh match state. Tests bind a match, a runner or
 * a screen user to the rig, then read the camera's place or the rig's state. The chosen view and
 * the game settings are static, so they are put back afterwards. The last test needs no rig and
 * checks the remembered camera choice against a store in memory.
 */
#include "presentation/ball_and_cameras/cameras/PortraitCameraRig.h"

#include <gtest/gtest.h>

#include <set>

#include "engine/platform/Preferences.h"
#include "engine/platform/Screen.h"
#include "engine/scene/Scene.h"
#include "presentation/ball_and_cameras/cameras/CameraPreferences.h"
#include "presentation/ball_and_cameras/cameras/ICameraUser.h"
#include "presentation/match/MatchRunner.h"
#include "presentation/services/GameSettings.h"
#include "tests/presentation/athletes/TestMatch.h"
#include "tools/harness/Headless.h"

namespace presentation {
namespace {

using engine::Vec3;
using gameplay::TeamSide;
using StillView = LiveCameraDirector::StillView;

// Counts how often the rig tells the screen to drop its gestures. Holds stays false in these
// tests, so the camera is not asked to keep still.
class Display final : public ICameraUser {
public:
    bool Holds = false;
    int Cancelled = 0;

    bool NeedsStableCamera() const override { return Holds; }
    bool IsDragging() const override { return false; }
    void CancelCameraCaptures() override { ++Cancelled; }
};

class PortraitCameraRigTest : public testing::Test {
protected:
    PortraitCameraRigTest() : Match(TestMatch(11)), Rig(Window.Eye->Owner().Add<PortraitCameraRig>()) {
        Window.App.SetUnseen(true);
        Rig.Configure(Match.Geometry(), true);
    }
    // View is static and would leak into the next test. The scene is cleared while Window still
    // exists, because members are destroyed only after this body has run.
    ~PortraitCameraRigTest() override {
        LiveCameraDirector::View = StillView::Standard;
        engine::Scene::Clear();
    }

    void Frame() {
        Match.Advance(1.0f / 60.0f);
        Window.App.Frame();
    }
    Vec3 Place() const { return Window.Eye->Owner().Position(); }

    // The order of these members matters: Rig is made on the node of Window.Eye, so Window has to
    // be constructed first.
    Headless Window{390, 844};
    gameplay::MatchSimulation Match;
    PortraitCameraRig& Rig;
};

TEST_F(PortraitCameraRigTest, EveryViewKeepsTheBallAndItsPlayerInSightWithoutAJump) {
    Rig.BindSimulation(Match);
    // The views follow one another in the same running match, so each one begins wherever the last
    // one left the play.
    for (const StillView view : {StillView::Standard, StillView::Mixed, StillView::Action}) {
        LiveCameraDirector::View = view;
        // One frame passes before measuring starts, so the cut to another view does not count as a
        // jump.
        Frame();
        Vec3 before = Place();
        int inPlay = 0, ballSeen = 0, playerSeen = 0, lostBeforeOurAttack = 0;
        float longestStep = 0.0f;
        const auto sees = [&](Vec3 point) {
            // A point is in the picture when it lies in front of the lens (Z above 0) and both
            // viewport coordinates are between 0 and 1.
            const Vec3 seen = Window.Eye->ToViewport(point);
            return seen.Z > 0.0f && seen.X > 0.0f && seen.X < 1.0f && seen.Y > 0.0f && seen.Y < 1.0f;
        };
        for (int frame = 0; frame < 60 * 60; ++frame) {
            Frame();
            longestStep = std::max(longestStep, Vec3::Distance(Place(), before));
            before = Place();
            const RallyView rally(Match, TeamSide::Near);
            if (!rally.InPlay() || !rally.IsBallFlying()) continue;
            ++inPlay;
            ballSeen += sees(rally.Ball());
            const gameplay::PlannedContact* next = rally.ComingContact();
            // With no contact to come there is nobody to miss, so the frame counts as seen.
            // Otherwise the point looked for is one unit above the player's place, about the
            // middle of the body.
            playerSeen += !next || sees(rally.PlaceOf(*next) + Vec3{0, 1, 0});
            lostBeforeOurAttack += next && rally.IsOurs(*next) && !sees(rally.Ball());
        }
        // Of the 3600 frames more than 900 must have a flying ball, or the shares below would say
        // little.
        ASSERT_GT(inPlay, 60 * 15);
        const std::string what = "view " + std::to_string(static_cast<int>(view));
        // With 1000 such frames, the ball has to be seen in at least 981 and the player in at
        // least 971.
        EXPECT_GT(ballSeen, 0.98 * inPlay) << what;
        EXPECT_GT(playerSeen, 0.97 * inPlay) << what;
        EXPECT_EQ(lostBeforeOurAttack, 0) << what;
        // At 60 frames a second this limits the camera to 21 units a second.
        EXPECT_LT(longestStep, 0.35f) << what;
    }
}

TEST_F(PortraitCameraRigTest, ShowsTheStillViewUntilAMatchIsBound) {
    const CameraShot still = LiveCameraDirector::StillFor(StillView::Mixed);
    // No frame has run yet, so the still shot has to be in place as soon as the rig is configured.
    EXPECT_EQ(Place(), still.Position);
    EXPECT_EQ(Window.Eye->FieldOfView, still.Lens);
    EXPECT_NEAR(Window.Eye->Aspect(), 390.0f / 844.0f, 1e-5f);

    Rig.BindSimulation(Match);
    Frame();
    EXPECT_NE(Place(), still.Position);
}

TEST_F(PortraitCameraRigTest, ReducedMotionAndTheStillStyleLeaveOutWhatOnlyMoves) {
    MatchRunner calm(RunnerSettings{.ReducedMotion = true});
    Rig.BindInteraction(nullptr, calm);
    Rig.BindSimulation(Match);
    EXPECT_FALSE(Rig.MixedActive());
    Rig.SetLiveCamera(LiveCamera::Broadcast);
    // The intro would last 2.6 seconds, so after a single frame it must still be playing unless it
    // was refused.
    Rig.PlayIntro(2.6f);
    Frame();
    EXPECT_FALSE(Rig.IntroPlaying());

    MatchRunner other(RunnerSettings{});
    Rig.Unbind(other);
    EXPECT_TRUE(Rig.LiveActive()) << "only the runner that bound it lets it go";
    Rig.BindInteraction(nullptr, other);
    EXPECT_TRUE(Rig.MixedActive());
    Rig.PlayIntro(2.6f);
    Frame();
    EXPECT_TRUE(Rig.IntroPlaying());
    Rig.Unbind(other);
    EXPECT_FALSE(Rig.LiveActive());
}

TEST_F(PortraitCameraRigTest, GesturesEndWhenThePictureChangesItsShape) {
    Display display;
    MatchRunner runner(RunnerSettings{});
    Rig.BindInteraction(&display, runner);
    Rig.BindSimulation(Match);
    engine::Screen::Resize(400, 844);
    Frame();
    Frame();
    EXPECT_EQ(display.Cancelled, 0);
    // The change from 390 to 400 wide kept the picture upright. This one turns it to landscape,
    // and two frames later there is still just one cancellation.
    engine::Screen::Resize(844, 390);
    Frame();
    Frame();
    EXPECT_EQ(Rig.Layout(), CameraLayout::Landscape);
    EXPECT_EQ(display.Cancelled, 1);
    Window.App.SetPaused(true);
    EXPECT_EQ(display.Cancelled, 2);
    // The display and the runner are locals that die before the rig does, so the rig has to let go
    // of them here.
    Rig.Unbind(runner);
}

TEST(CameraPreferences, KeepsTheChoiceAndDeletesOldOnes) {
    class Device final : public engine::Preferences {
    public:
        std::set<std::string, std::less<>> Keys{"camera.v3.live", "camera.v2.landscape.motionStyle", "other"};
        int Saves = 0;
        // Whatever key is present reads as "1" and SetText drops its value, so only the presence
        // of keys is modelled.
        std::optional<std::string> Text(std::string_view key) override {
            return Keys.contains(key) ? std::optional<std::string>("1") : std::nullopt;
        }
        void SetText(std::string_view key, std::string_view) override { Keys.emplace(key); }
        void Delete(std::string_view key) override { Keys.erase(std::string(key)); }
        void Save() override { ++Saves; }
    } device;
    const engine::Preferences::StandIn standIn(device);
    GameSettings::ResetStatics();

    EXPECT_TRUE(CameraPreferences::LoadServeView());
    EXPECT_TRUE(CameraPreferences::LoadServeView());
    // One of the three keys is left after two loads and a single save, so the second load finds
    // nothing more to clear out.
    EXPECT_EQ(device.Keys.size(), 1u);
    EXPECT_EQ(device.Saves, 1);

    EXPECT_EQ(CameraPreferences::LoadView(), StillView::Mixed);
    // Mixed is what comes back before a view is stored, so the round starts with another one to
    // make the first store a real change.
    for (const StillView view : {StillView::Action, StillView::Standard, StillView::Mixed}) {
        CameraPreferences::StoreView(view);
        EXPECT_EQ(CameraPreferences::LoadView(), view);
    }
    GameSettings::ResetStatics();
}

} // namespace
} // namespace presentation
