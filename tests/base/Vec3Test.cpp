/*
 * Checks normalisation of vectors near zero length and comparison with NaN and negative zero.
 */
#include "base/Vec3.h"

#include <limits>

#include <gtest/gtest.h>

namespace base {
namespace {

TEST(Vec3, TooShortToHaveADirection) {
    EXPECT_EQ((Vec3{1e-7f, 0, 0}).Normalized(), Vec3::Zero);
    EXPECT_EQ((Vec3{3, 0, 4}).Normalized(), (Vec3{0.6f, 0, 0.8f}));
}

TEST(Vec3, NotANumberIsNeitherFiniteNorEqual) {
    const Vec3 broken{0, std::numeric_limits<float>::quiet_NaN(), 0};
    EXPECT_FALSE(broken.IsFinite());
    EXPECT_FALSE(broken == broken);
    // Equality goes by value and not by bits, since -0.0f equals 0.
    EXPECT_EQ((Vec3{0, 0, 0}), (Vec3{-0.0f, 0, 0}));
}

} // namespace
} // namespace base
