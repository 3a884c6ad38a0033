/*
 * Checks the arithmetic that brings points into a picture. CameraFraming::Solve answers with a
 * lean, an opening of the lens and a step back, and Applied turns such an answer into a new shot.
 * WarmUpFit instead moves sideways first and widens only when that cannot help. All cases start
 * from one level shot along +Z, so the expected angles can be worked out by hand.
 */
#include "presentation/ball_and_cameras/cameras/CameraFraming.h"

#include <gtest/gtest.h>

#include <cmath>
#include <vector>

#include "presentation/ball_and_cameras/cameras/WarmUpFit.h"

namespace presentation {
namespace {

using engine::Vec2;
using engine::Vec3;
using Points = std::vector<Vec3>;

/// Level, along +Z, and seeing 20 degrees to each side.
const CameraShot Ahead{{0.0f, 2.0f, 0.0f}, {0.0f, 2.0f, 10.0f}, 40.0f};

// Gives the point that lies at these angles from the axis of Ahead. Distance is measured along +Z
// and not along the line of sight: Seen(45, 0) is (10, 2, 10).
Vec3 Seen(float degreesRight, float degreesUp, float distance = 10.0f) {
    return Ahead.Position +
           Vec3{std::tan(engine::Radians(degreesRight)), std::tan(engine::Radians(degreesUp)), 1.0f} * distance;
}

TEST(CameraFraming, TurnsAndOpensOnlyAsFarAsThePointsDemand) {
    const SafePicture half{1.0f, {0.0f, 0.0f, 1.0f, 0.5f}};
    struct Case {
        const char* What;
        Points Needed;
        SafePicture Picture;
        Vec2 Lean;
        float Open;
    };
    // In the rows that turn or open just far enough, the outermost point ends at 0.81 of the half
    // angle: 30 - 13.8 = 16.2 of 20 degrees, and 24.3 of 30 once the lens has opened from 40 to
    // 60. Points at 60 degrees to both sides stop at an opening of 22 and stay outside. A point
    // behind the camera asks for nothing.
    const Case cases[] = {
        {"a point ahead", {Seen(0, 0)}, {}, {}, 0.0f},
        {"a point far to the right", {Seen(30, 0)}, {}, {13.8f, 0.0f}, 0.0f},
        {"the same, when only the lower half is free", {Seen(0, 0)}, half, {0.0f, 0.4f}, 0.0f},
        {"points on both sides", {Seen(-24.3f, 0), Seen(24.3f, 0)}, {}, {}, 20.0f},
        {"more than any lens takes", {Seen(-60, 0), Seen(60, 0)}, {}, {}, 22.0f},
        {"a point behind the camera", {{0.0f, 2.0f, -5.0f}}, {}, {}, 0.0f},
    };
    for (const Case& c : cases) {
        const auto fit = CameraFraming::Solve(Ahead, c.Needed, c.Picture);
        EXPECT_NEAR(fit.Lean.X, c.Lean.X, 0.01f) << c.What;
        EXPECT_NEAR(fit.Lean.Y, c.Lean.Y, 0.01f) << c.What;
        EXPECT_NEAR(fit.Open, c.Open, 0.01f) << c.What;
        EXPECT_EQ(fit.Dolly, 0.0f) << c.What;
    }
}

TEST(CameraFraming, LetsOthersInOnlyWhileItTurnsAnyway) {
    const Points others{Seen(-60, 0), Seen(60, 0)};
    const CameraFraming::ReliefRange range{1.5f, 6.0f};
    // By the same share, 17 degrees needs a lean of only 17 - 16.2 = 0.8, below the range, so the
    // others get no room.
    EXPECT_EQ(CameraFraming::Solve(Ahead, Points{Seen(17, 0)}, {}, others, range).Open, 0.0f);

    CameraShot wide = Ahead;
    wide.Lens = 80.0f;
    // Here the lean is large, 60 - 0.81 * 40 = 27.6 degrees, well past the end of the range.
    const auto fit = CameraFraming::Solve(wide, Points{Seen(60, 0)}, {}, others, range);
    EXPECT_NEAR(fit.Open, 10.0f, 0.01f) << "no lens opens beyond 90 degrees";
    EXPECT_NEAR(fit.Dolly, 4.0f, 0.01f) << "so the camera steps back";
}

TEST(CameraFraming, ATurnBringsThePointWhereTheTurnSays) {
    const auto same = CameraFraming::Applied(Ahead, {});
    EXPECT_LT(Vec3::Distance(same.LookAt, Ahead.LookAt), 1e-4f);

    const auto turned = CameraFraming::Applied(Ahead, {{20.0f, 10.0f}, 5.0f, 2.0f});
    // The step back follows the old line of view, not the turned one, so X stays 0. The look-at
    // point keeps its 10 from the old place, which makes 12 from the new one.
    EXPECT_LT(Vec3::Distance(turned.Position, {0.0f, 2.0f, -2.0f}), 1e-4f);
    const Vec3 view = turned.LookAt - turned.Position;
    EXPECT_NEAR(engine::Degrees(std::atan2(view.X, view.Z)), 20.0f, 0.01f);
    EXPECT_GT(view.Y, 0.0f);
    EXPECT_NEAR(view.Length(), 12.0f, 1e-4f);
    EXPECT_EQ(turned.Lens, 45.0f);
}

TEST(WarmUpFit, StepsAsideBeforeItWidens) {
    const engine::Rect middle{0.1f, 0.1f, 0.8f, 0.8f};
    const auto aside = WarmUpFit::Fit(Ahead, Points{{5.0f, 2.0f, 10.0f}}, 1.0f, middle);
    // At a depth of 10 the lens shows 10 * tan 20 = 3.64 to each side, and the middle 0.8 of that
    // is 2.91. A point at X 5 needs a step of about 2.09, which 2.1 covers.
    EXPECT_NEAR(aside.Truck, 2.1f, 0.001f);
    EXPECT_EQ(aside.Lens, 0.0f);
    const auto wide = WarmUpFit::Fit(Ahead, Points{{-4.0f, 2.0f, 10.0f}, {4.0f, 2.0f, 10.0f}}, 1.0f, middle);
    // Points at -4 and 4 both lie outside 2.91, and a step towards one loses the other, so only
    // the lens can help.
    EXPECT_EQ(wide.Truck, 0.0f);
    EXPECT_GT(wide.Lens, 0.0f);
    EXPECT_EQ(WarmUpFit::Fit(Ahead, Points{{0.0f, 2.0f, -10.0f}}, 1.0f, middle).Lens, 16.0f) << "cannot be seen";
}

} // namespace
} // namespace presentation
