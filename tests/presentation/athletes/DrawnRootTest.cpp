/*
 * Checks how far the drawn body may part from the simulated athlete, and how it returns. Each
 * frame is taken by ActionExit first and then by DrawnRoot, which remembers its offset from one
 * frame to the next. So tests must draw regularly, and clear the root when they start afresh.
 */
#include "presentation/athletes/motion/DrawnRoot.h"

#include "tests/gameplay/physics/AthleteFixture.h"
#include "tests/presentation/athletes/TestMatch.h"

namespace presentation {
namespace {

using gameplay::Athlete;

/// Draws one athlete frame by frame; bodies lie down or not as the test says.
class DrawnRootTest : public gameplay::AthleteFixture {
protected:
    /// The root after a frame of `dt` seconds in which the athlete made his steps.
    Vec3 Draw(const std::optional<BodyOnFloor>& body = std::nullopt, float dt = StepSeconds) {
        SyncFrame frame({Ada, Match.Near()});
        frame.Dt = dt;
        frame.ActionTime = Ada.Action().Elapsed;
        Exit.Step(frame);
        return Root.Step(frame, Ada.Position(), Velocity, engine::Forward, Exit, body);
    }

    gameplay::MatchSimulation Match{TestMatch()};
    ActionExit Exit;
    DrawnRoot Root;
    Vec3 Velocity;
};

TEST_F(DrawnRootTest, ADiveGoesOnFromTheRun) {
    // The run goes along X and the dive along Z, so any X in the drawn root can only come from the
    // run.
    Velocity = {3.0f, 0.0f, 0.0f};
    Ada.StartDive({0.0f, 0.3f, -3.0f});
    ExpectNear(Draw(), Ada.Position());
    Step(5);
    EXPECT_GT(Draw().X, 0.1f) << "still carried by the run";
    SecondsUntil([&] { return Ada.Activity() != gameplay::AthleteActivity::Diving; });
    ExpectNear(Draw(), Ada.Position());
}

TEST_F(DrawnRootTest, ADiveThatIsSeenLateFollowsTheMatch) {
    Velocity = {3.0f, 0.0f, 0.0f};
    Ada.StartDive({0.0f, 0.3f, -3.0f});
    // Six steps pass before the first frame, so the start of the dive was never drawn and there is
    // no run to carry on.
    Step(6);
    ExpectNear(Draw(), Ada.Position());
}

TEST_F(DrawnRootTest, ADiverSlidesOnButNeverIntoTheNet) {
    const BodyOnFloor sliding{0.2f, 0.0f};
    const auto slide = [&](float depth) {
        Ada.SnapTo({0.0f, 0.0f, depth});
        // Otherwise the jump to the new place would count as an offset, and the body would be left
        // behind.
        Root.Clear();
        Ada.StartDive(Ada.Position() + Vec3{0.0f, 0.3f, 1.5f});
        float farthest = 0.0f;
        for (int i = 0; i < 90; ++i) {
            Step();
            // Measured from where the dive ends, so only the slide beyond it counts.
            farthest = std::max(farthest, Draw(sliding).Z - Ada.DiveTo().Z);
        }
        return farthest;
    };
    EXPECT_GT(slide(-6.0f), 0.25f);
    // This dive is aimed at a depth of -0.2, right before the net at 0, which leaves no room to
    // slide.
    EXPECT_LT(slide(-1.7f), 0.01f);
}

TEST_F(DrawnRootTest, AFallenBodyStaysAndCatchesUpOnceItStands) {
    const BodyOnFloor lying{0.2f, 1.0f}, standing{0.9f, 0.0f};
    const Vec3 fell = Ada.Position();
    Draw(lying);
    Ada.SetTarget({3.0f, 0.0f, -5.0f}, gameplay::AthleteTask::Cover);
    for (int i = 0; i < 30; ++i) {
        Step();
        ExpectNear(Draw(lying), fell);
    }
    float fastest = 0.0f;
    // Starts at the place of the fall, so that the first frame of catching up is measured too.
    Vec3 last = fell;
    for (int i = 0; i < 180; ++i) {
        Step();
        const Vec3 root = Draw(standing);
        fastest = std::max(fastest, Vec3::Distance(root, last) / StepSeconds);
        last = root;
    }
    ExpectNear(last, Ada.Position());
    // The body may outrun the athlete to close the gap, but only by a limited speed.
    EXPECT_LT(fastest, Ada.RunSpeed() + 3.5f);
}

TEST_F(DrawnRootTest, ABodyThatStillGetsUpIsFetchedBackForTheNextTouch) {
    const BodyOnFloor rising{0.6f, 0.8f};
    Draw(rising);
    Ada.SetTarget({1.5f, 0.0f, -5.0f}, gameplay::AthleteTask::Set);
    for (int i = 0; i < 40; ++i) {
        Step();
        Draw(rising);
    }
    // Makes sure there is a real gap to close, or the last check would prove nothing.
    ASSERT_GT(Root.Behind().Length(), 0.5f);
    ASSERT_TRUE(Ada.TryStartAction(gameplay::AthleteActionKind::Set, 1));
    // The clip tells only after the first frame of the action that it gives way.
    Draw(rising);
    for (int i = 0; i < 20; ++i) {
        Step();
        Draw(BodyOnFloor{0.8f, 0.0f});
    }
    EXPECT_LT(Root.Behind().Length(), 0.05f);
}

TEST_F(DrawnRootTest, AnAthleteWhoIsPutElsewhereLeavesHisBodyBehindButARunnerDoesNot) {
    const BodyOnFloor standing{0.9f, 0.0f};
    Draw(standing);
    Ada.SnapTo({1.0f, 0.0f, -5.0f});
    ExpectNear(Draw(standing), {0.0f, 0.0f, -5.0f}, 0.01f);

    // At 20 frames a second a runner covers more in a frame than a body that was merely put aside.
    Root.Clear();
    Draw(standing, 0.05f);
    Ada.SetTarget({4.5f, 0.0f, -5.0f}, gameplay::AthleteTask::Cover);
    for (int i = 0; i < 12; ++i) {
        // Three steps of the match go with each longer frame, so the athlete moves as far as the
        // frame says.
        Step(3);
        ExpectNear(Draw(standing, 0.05f), Ada.Position());
    }
}

} // namespace
} // namespace presentation
