/*
 * Checks the boxes that a loose ball bounces off against the hall as it is drawn. One test pins
 * the number and place of the boxes that dressing the gym leaves in its ball stop fields. The
 * other gathers the corners of the drawn triangles into a query, throws balls all round the hall
 * and measures how far each impact lies from the nearest triangle.
 */
#include <cmath>

#include "presentation/body/TriangleQuery.h"
#include "presentation/venues/bounce/BallStop.h"
#include "presentation/venues/gym/LocalGym.h"
#include "tests/presentation/venues/gym/GymFixture.h"

using namespace presentation;
using engine::Vec3;

namespace {

constexpr float Radius = 0.125f;

/// Three for each triangle that is drawn.
std::vector<Vec3> SeenCorners(const engine::Node& hall) {
    std::vector<Vec3> corners;
    for (const auto* piece : hall.GetAllBelow<engine::MeshRenderer>()) {
        // Pieces that are hidden or cast a shadow alone are left out, so a bounce off one of them
        // counts only if something drawn is near.
        if (!piece->IsActive() || piece->ForcedOff || piece->Shadows == engine::ShadowMode::Only) continue;
        const engine::MeshData& mesh = piece->Mesh->Data();
        for (const auto& triangles : mesh.SubMeshes)
            for (const auto vertex : triangles) corners.push_back(piece->Owner().ToWorld(mesh.Positions[vertex]));
    }
    return corners;
}

} // namespace

TEST_F(GymFixture, TheNearStandIsTheLeftOneTurned) {
    Dress();
    const auto boxes = Piece("Local furniture ball stops").Get<BallStopField>()->Boxes();
    ASSERT_EQ(boxes.size(), 848u);
    // The index follows the order in which boxes are added, so a reordering fails here even if
    // every box is right.
    const auto& nearSeat = boxes[310 + 246];
    EXPECT_EQ(nearSeat.Size, (Vec3{0.51f, 0.11f, 0.35f}));
    EXPECT_LT(Vec3::Distance(nearSeat.Center, {6.16f, 0.53f, -19.19f}), 0.001f);
    EXPECT_EQ(Piece("Local finished wall surfaces").Get<BallStopField>()->Boxes().size(), 35u);
}

TEST_F(GymFixture, ALooseBallStaysInTheHallAndBouncesOffWhatIsSeen) {
    Dress();
    const std::vector<Vec3> corners = SeenCorners(Hall);
    TriangleQuery seen;
    seen.Build(corners, false, 8);
    const auto hall = engine::Bounds::Between(LocalGym::HallMin, LocalGym::HallMax + engine::Right * 2.0f);
    LooseBall ball = LooseBall::ForHall(Hall, gameplay::CourtGeometry());
    for (int shot = 0; shot < 180; ++shot) {
        // The 180 shots turn two degrees each, from 0 to 358, while the pitch cycles through five
        // steps. Shot 7 has pitch -20 and yaw 14.
        const auto turn =
            engine::Quaternion::Euler(-10.0f * static_cast<float>(shot % 5), 2.0f * static_cast<float>(shot), 0.0f);
        ball.Launch({0.0f, 1.0f, 3.0f}, turn * engine::Forward * 18.0f, {});
        std::vector<LooseBall::Impact> impacts;
        // 240 steps of a sixtieth make four seconds of flight.
        for (int frame = 0; frame < 240; ++frame) ball.Step(1.0f / 60.0f, Radius, {}, &impacts);
        EXPECT_TRUE(hall.Contains(ball.Position())) << ball.Position().ToString();
        for (const LooseBall::Impact& impact : impacts) {
            Vec3 nearest;
            int corner = 0;
            seen.Closest(impact.Point, nearest, corner);
            // An impact may lie up to 0.25 from what is seen, twice the ball's radius.
            EXPECT_LT(Vec3::Distance(impact.Point, nearest), 2.0f * Radius) << impact.Point.ToString();
        }
    }
}
