/*
 * Checks turns, 4x4 matrices, bounds and flat transforms against values worked out by hand or by
 * going there and back. Quaternion products apply the right factor first, and angles are in
 * degrees.
 */
#include <gtest/gtest.h>

#include "engine/core/Rect.h"
#include "tests/ExpectNear.h"

using namespace engine;

TEST(Rotation, TurnsAsTheWorldCounts) {
    ExpectNear(Quaternion::Euler(0, 90, 0) * Forward, Right);
    ExpectNear(Quaternion::Euler(90, 0, 0) * Forward, -Up);
    ExpectNear(Quaternion::Euler(0, 0, 90) * Right, Up);
    // Z first, then X, then Y.
    const Vec3 expected = Quaternion::AngleAxis(30, Up) *
                          (Quaternion::AngleAxis(20, Right) * (Quaternion::AngleAxis(10, Forward) * Vec3{1, 2, 3}));
    ExpectNear(Quaternion::Euler(20, 30, 10) * Vec3{1, 2, 3}, expected);
}

TEST(Rotation, ComesBackFromItsAngles) {
    // At 90 and 270 about X, the Y and Z turns share one axis and many triples give the same turn,
    // so the turns are compared and not the angles.
    for (const Vec3 angles :
         {Vec3{20, 30, 10}, Vec3{340, 200, 355}, Vec3{90, 40, 0}, Vec3{270, 310, 0}, Vec3{0, 180, 90}}) {
        const Quaternion turn = Quaternion::Euler(angles);
        EXPECT_LT(Quaternion::Angle(turn, Quaternion::Euler(turn.EulerAngles())), 0.1f) << angles.ToString();
    }
}

TEST(Rotation, LooksAndTakesTheShortestWay) {
    const Quaternion look = Quaternion::Look({1, 0, 1});
    ExpectNear(look * Forward, Vec3{1, 0, 1}.Normalized());
    ExpectNear(look * Up, Up);
    // A direction parallel to up has no cross product with it, so the sideways axis must come from
    // elsewhere.
    ExpectNear(Quaternion::Look(Up) * Forward, Up);
    // From up to down is half a turn about X, which a body built along its height relies on.
    ExpectNear(Quaternion::FromTo(Up, -Up) * Right, Right);
    ExpectNear(Quaternion::FromTo(Right, -Right) * Right, {-1, 0, 0});
    // The cosine of half this angle lies about 1e-7 below 1, near the step of a float; an angle
    // taken from W alone would miss the tolerance.
    EXPECT_NEAR(Quaternion::Angle(Quaternion::Identity, Quaternion::Euler(0, 0.05f, 0)), 0.05f, 1e-3f);
    ExpectNear(Quaternion::Slerp(Quaternion::Identity, Quaternion::Euler(0, 90, 0), 0.5f) * Forward,
               Quaternion::Euler(0, 45, 0) * Forward);
}

TEST(Matrix, InverseUndoesPlacingAndProjecting) {
    const Matrix4 place = Matrix4::Place({1, -2, 3}, Quaternion::Euler(20, 130, 40), {2, 0.5f, -3});
    ExpectNear(place.Inverse().Point(place.Point({4, 5, 6})), {4, 5, 6});
    Matrix4 lens;
    lens.At(2, 2) = 1.1f;
    lens.At(2, 3) = -0.4f;
    lens.At(3, 2) = 1.0f;
    // With a zero here the matrix is no longer affine, so an inverse made for moves, turns and
    // scales alone would fail.
    lens.At(3, 3) = 0.0f;
    const Matrix4 both = lens * place;
    const Vec4 back = both.Inverse().Apply(both.Apply({4, 5, 6, 1}));
    ExpectNear(back.Xyz() / back.W, {4, 5, 6}, 1e-3f);
}

TEST(Matrix, MovedBoundsHoldEveryCorner) {
    const Bounds box{{1, 2, 3}, {0.5f, 1, 2}};
    const Matrix4 place = Matrix4::Place({5, 0, 0}, Quaternion::Euler(30, 60, 0), {1, 2, 1});
    const Bounds moved = box.Moved(place);
    // Bits 0, 1 and 2 choose the sides in x, y and z: corner 5 is +x, -y, +z. The points lie a
    // little inside, so rounding cannot push them out.
    for (int corner = 0; corner < 8; ++corner) {
        const Vec3 side{corner & 1 ? 0.4999f : -0.4999f, corner & 2 ? 0.9999f : -0.9999f,
                        corner & 4 ? 1.9999f : -1.9999f};
        EXPECT_TRUE(moved.Contains(place.Point(box.Center + side)));
    }
}

TEST(Screen, PlaneTurnsAndScalesAboutAPoint) {
    // The offset (1, 0) is scaled to (2, 0) and turned to (0, 2), which gives (10, 12).
    const Affine2 both = Affine2::Turn(90, {10, 10}) * Affine2::Scale({2, 2}, {10, 10});
    EXPECT_NEAR(both.Point({11, 10}).X, 10.0f, 1e-4f);
    EXPECT_NEAR(both.Point({11, 10}).Y, 12.0f, 1e-4f);
    const Vec2 back = both.Inverse().Point(both.Point({3, 7}));
    EXPECT_NEAR(back.X, 3.0f, 1e-4f);
    EXPECT_NEAR(back.Y, 7.0f, 1e-4f);
    // The height counts too: 100 - 2 - 4 = 94.
    EXPECT_EQ(FlippedY(Rect{1, 2, 3, 4}, 100), (Rect{1, 94, 3, 4}));
}
