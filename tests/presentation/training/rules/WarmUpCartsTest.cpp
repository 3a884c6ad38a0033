/*
 * Drops balls over and beside carts and checks where they come to rest, how their paths are read
 * by time, and which resting balls the carts keep.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "presentation/training/rules/WarmUpCarts.h"

namespace presentation {
namespace {

using base::Vec3;

WarmUpTarget CartAt(float x) {
    return {.Name = "CART", .Center = {x, 0.0f, -3.0f}, .HalfX = 0.55f, .HalfZ = 0.55f, .Cart = true};
}

TEST(WarmUpCarts, KeepTheBallsThatFallIn) {
    WarmUpCarts carts;
    carts.Set(std::array{CartAt(0.0f), WarmUpTarget(), CartAt(3.0f)});
    ASSERT_EQ(carts.Count(), 2);
    const struct {
        float X;
        int Cart;
    } drops[] = {{0.0f, 0}, {3.0f, 1}, {1.5f, -1}};
    // Carts are numbered among themselves: the plain target between them is skipped, so the one at
    // 3.0 is cart 1. The ball at 1.5 falls between the edges at 0.55 and 2.45 and ends lower, on
    // the floor. Times outside the path give its first or last point.
    for (const auto& [x, cart] : drops) {
        const CartDrop drop = carts.Drop({x, 1.35f, -3.0f}, {0.0f, -2.0f, 0.0f}, 10.0f);
        EXPECT_EQ(drop.Cart, cart) << x;
        EXPECT_EQ(drop.At(9.0f), drop.Path.front());
        EXPECT_EQ(drop.At(20.0f), drop.Rest());
        EXPECT_GE(drop.Rest().Y, cart < 0 ? 0.167f : 0.328f);
        EXPECT_LT(drop.Rest().Y, cart < 0 ? 0.17f : WarmUpCarts::Rim);
        EXPECT_LE(drop.EndSimTime(), 13.21f);
    }
    ASSERT_EQ(carts.Rests().size(), 2u);

    const Vec3 inSecond = carts.Rests().back().Position;
    // Two rounds over a three by three grid, all within the first cart's half width of 0.55.
    for (int i = 0; i < 18; ++i)
        carts.Drop({0.35f * static_cast<float>(i % 3 - 1), 1.35f, 0.35f * static_cast<float>(i / 3 % 3 - 1) - 3.0f}, {},
                   0.0f);
    const auto inFirst = std::ranges::count(carts.Rests(), 0, &WarmUpCarts::RestingBall::Cart);
    EXPECT_EQ(inFirst, 6);
    EXPECT_EQ(carts.Rests().front().Position, inSecond) << "each cart loses its own oldest";
}

TEST(WarmUpCarts, ABallCanComeOffTheRim) {
    WarmUpCarts carts;
    carts.Set(std::array{CartAt(0.0f)});
    // The centre starts 0.07 outside the cart's edge and drifts outwards, yet the ball still
    // touches the rim.
    const CartDrop drop = carts.Drop({0.62f, 1.35f, -3.0f}, {0.2f, -3.0f, 0.0f}, 0.0f);
    EXPECT_TRUE(drop.TouchedRim);
    EXPECT_EQ(drop.Cart, -1);
}

} // namespace
} // namespace presentation
