/*
 * Checks the small calculations that steer how athletes turn and walk: which way a passer faces,
 * how an offset from home shrinks to nothing, and which clip goes with a step along the net. The
 * turning tests call static functions with chosen angles. PassTurn, WalkHome and BlockStepPhrase
 * also remember something between calls, so their tests feed them a sequence in which later
 * results depend on earlier ones.
 */
#include <gtest/gtest.h>

#include <limits>

#include "gameplay/core/TeamSpace.h"
#include "presentation/athletes/between_rallies/WalkHome.h"
#include "presentation/athletes/motion/AthleteFacing.h"
#include "presentation/athletes/motion/BlockStepPhrase.h"
#include "presentation/athletes/motion/PassTurn.h"
#include "tests/gameplay/physics/AthleteFixture.h"
#include "tests/presentation/athletes/TestMatch.h"

namespace presentation {
namespace {

// A direction of length one on the floor, turned by this many degrees from forward.
Vec3 Towards(float yaw) { return Quaternion::AngleAxis(yaw, engine::Up) * engine::Forward; }

TEST(PassTurn, FacesBetweenTheBallAndTheSetter) {
    const auto yaw = [](float ball, float setter) {
        return AthleteFacing::YawOf(
            PassTurn::PassFacingFor(engine::Forward, Towards(ball) * 5.0f, Towards(setter) * 4.0f));
    };
    EXPECT_NEAR(yaw(0.0f, 40.0f), 20.0f, 0.01f);
    // Halfway to the setter would be -45, but the turn ends at 35 degrees.
    EXPECT_NEAR(yaw(0.0f, -90.0f), -35.0f, 0.01f);
    // The setter is only about 0.14 m away, too near to give a direction. The facing handed in is
    // kept, and even the ball at 30 degrees does not change it.
    EXPECT_NEAR(AthleteFacing::YawOf(PassTurn::PassFacingFor(engine::Forward, Towards(30.0f), {0.1f, 0.0f, 0.1f})),
                0.0f, 0.01f)
        << "the setter stands next to him";
}

TEST(PassTurn, TheArmsStayAtTheBallWhileTheBodyTurns) {
    const Vec3 ball{0.1f, 1.0f, 0.6f};
    for (const float turn : {-30.0f, -10.0f, 0.0f, 25.0f}) {
        const Vec3 root = PassTurn::PassPivotFor(engine::Forward, Towards(turn), ball, turn);
        // The pivot has to make up for what the turn does to the ball's offset: root = ball -
        // turned ball. The turn is about the upright axis, so the height cancels out and the shift
        // stays on the floor.
        ExpectNear(root + Quaternion::AngleAxis(turn, engine::Up) * ball, ball);
    }
    // A turn to the other side than the pass facing gives no shift.
    ExpectNear(PassTurn::PassPivotFor(engine::Forward, Towards(-30.0f), ball, 20.0f), {});
}

TEST(PassTurn, KeepsItsFacingForOneBall) {
    const gameplay::MatchSimulation match(TestMatch());
    const gameplay::Athlete& passer = *match.Near().Athletes().begin();
    const gameplay::ContactStance stance(gameplay::AthleteActionKind::Receive, 2.4f, {-3.0f, 0.9f, -6.0f},
                                         engine::Forward);
    gameplay::PlannedContact planned;
    planned.Kind = gameplay::ContactKind::Receive;
    planned.Point = stance.Point();
    planned.SimTime = 1.0f;
    PassTurn turn;
    const MatchAthlete athlete{passer, match.Near(), &match};
    // Without a planned contact the stance decides, and this first answer must not be kept: the
    // next call brings a plan for the same moment and gets a different facing.
    EXPECT_EQ(turn.PassFacing(athlete, stance, nullptr, 0.5f), stance.ContactForward());
    const Vec3 facing = turn.PassFacing(athlete, stance, &planned, 0.5f);
    EXPECT_NE(facing, stance.ContactForward());
    // The plan is gone and its contact at 1.0 has passed, yet the facing found for it remains.
    EXPECT_EQ(turn.PassFacing(athlete, stance, nullptr, 2.0f), facing);
}

TEST(WalkHome, WalksWithoutAJerkAndArrives) {
    const gameplay::MatchSimulation match(TestMatch());
    WalkHome home;
    // The way home is 5 m long, and the starting speed leads away from it along x, so he has to
    // turn round without a jerk.
    home.Begin({3.0f, 0.0f, -4.0f}, {2.0f, 0.0f, 0.0f});
    constexpr float Dt = 1.0f / 60.0f;
    Vec3 speed{2.0f, 0.0f, 0.0f};
    float seconds = 0.0f;
    while (home.Exit() != Vec3{}) {
        const Vec3 before = home.Exit();
        ASSERT_FALSE(home.Step(match.Near(), Dt));
        const Vec3 now = (home.Exit() - before) / Dt;
        EXPECT_LE(now.Length(), 2.41f);
        const bool arrived = home.Exit() == Vec3{};
        // The speed may change by 4.6 / 60, about 0.077 m/s, in a frame. The last frame is exempt,
        // because it covers just what is left of the way.
        EXPECT_TRUE(arrived || Vec3::Distance(now, speed) <= 4.6f * Dt) << seconds;
        speed = now;
        ASSERT_LT(seconds += Dt, 5.0f);
    }
    // At 2.4 m/s the 5 m alone take about 2.1 seconds.
    EXPECT_GT(seconds, 2.0f);
}

TEST(WalkHome, AnImpossibleWayIsDropped) {
    const gameplay::MatchSimulation match(TestMatch());
    // NaN fails each comparison, so a plain test for "too far" would let it through and the way
    // would never end.
    for (const float metres : {21.0f, std::numeric_limits<float>::quiet_NaN()}) {
        WalkHome home;
        home.Begin({metres, 0.0f, 0.0f}, {});
        EXPECT_TRUE(home.Step(match.Near(), 0.02f));
        EXPECT_EQ(home.Exit(), Vec3{});
    }
}

TEST(BlockStepPhrase, OneClipGoesWithTheWholeStep) {
    int asked = 0;
    const BlockStepPhrase::Chooser choose = [&](float metres, bool right) -> std::optional<ImportedMotion> {
        ++asked;
        if (metres > 1.5f) return right ? ImportedMotion::BlockStepThreeRight : ImportedMotion::BlockStepThreeLeft;
        return right ? ImportedMotion::BlockStepTwoRight : ImportedMotion::BlockStepTwoLeft;
    };
    BlockStepPhrase step;
    const auto at = [&](float x, float target) {
        return step.Along(target > x, choose, {x, 0.0f, -1.0f}, {target > x ? 1.0f : -1.0f, 0.0f, 0.0f},
                          {target - x, 0.0f, 0.0f});
    };
    for (float x = 0.0f; x < 1.9f; x += 0.1f) {
        // Progress is the share of the way covered: at x = 0.5 it is 0.5 / 2 = 0.25. From there on
        // less than 1.5 m remain, but the clip chosen for the whole step stays.
        EXPECT_NEAR(at(x, 2.0f), x / 2.0f, 0.001f);
        EXPECT_EQ(step.Phrase(), ImportedMotion::BlockStepThreeRight);
    }
    EXPECT_EQ(asked, 1);

    // The target now lies 1 m to the left. The changed direction starts a new step at 1.9, and its
    // length asks for the shorter clip.
    at(1.9f, 0.9f);
    EXPECT_EQ(step.Phrase(), ImportedMotion::BlockStepTwoLeft) << "turned back";
    float progress = 0.0f;
    EXPECT_TRUE(step.Slowing({1.4f, 0.0f, -1.0f}, {-1.0f, 0.0f, 0.0f}, progress));
    // From 1.9 to 1.4 he has covered 0.5 of the 1.0 m.
    EXPECT_NEAR(progress, 0.5f, 0.001f);
    EXPECT_FALSE(step.Slowing({1.4f, 0.0f, -1.0f}, {0.01f, 0.0f, 0.0f}, progress));
    at(1.4f, 1.0f);
    // The chooser has a clip for any length, so it is the phrase itself that refuses one for the
    // 0.4 m left.
    EXPECT_FALSE(step.Phrase()) << "too short for a clip";
}

} // namespace
} // namespace presentation
