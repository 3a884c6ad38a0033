/*
 * Checks that drawing a floor point and picking the floor under its pixel undo each other, in the
 * projector as well as in the frame captured for aiming a serve.
 */
#include "presentation/hud/court/CourtProjector.h"

#include <gtest/gtest.h>

#include "tests/presentation/athletes/TestMatch.h"
#include "tools/harness/Headless.h"

using gameplay::TeamSide;

namespace presentation {

TEST(CourtProjector, FindsTheFloorUnderThePixelAtWhichItIsDrawn) {
    Headless window;
    window.Eye->Owner().SetPosition({0, 4, -18});
    window.Eye->Owner().LookAt({0, 0, 0});
    const gameplay::MatchSimulation match(TestMatch());
    const CourtProjector projector;
    const ServeAimFrame frame = projector.CaptureServeAimFrame(match);
    ASSERT_TRUE(frame.Valid);
    EXPECT_EQ(frame.ServerWorld.Y, 0.0f);

    const engine::Vec3 spot{2.0f, 0.0f, 6.0f};
    const engine::Vec2 gui = projector.ToGui(spot).value();
    EXPECT_LT(engine::Vec2::Distance(ServeSwipeAim::GuiPoint(frame, spot), gui), 0.1f);
    for (const auto& floor :
         {projector.TryCourtTarget(TeamSide::Near, gui), ServeSwipeAim::TryFloorPoint(frame, gui)}) {
        EXPECT_NEAR(floor.value().U, 2.0f, 0.02f);
        EXPECT_NEAR(floor.value().V, 6.0f, 0.02f);
    }
    // The far side sees the court turned round, so the same pixel that gives V = 6 to the near
    // side gives -6 here.
    EXPECT_NEAR(projector.TryCourtTarget(TeamSide::Far, gui).value().V, -6.0f, 0.02f);
    EXPECT_FALSE(projector.TryCourtTarget(TeamSide::Near, {32, 0})) << "above the horizon";

    // Without the eye there is nothing to project through. New projectors must then report no
    // target and an invalid frame, even for a pixel that worked before.
    window.Eye->Owner().Destroy();
    EXPECT_FALSE(CourtProjector().TryCourtTarget(TeamSide::Near, gui));
    EXPECT_FALSE(CourtProjector().CaptureServeAimFrame(match).Valid);
}

} // namespace presentation
