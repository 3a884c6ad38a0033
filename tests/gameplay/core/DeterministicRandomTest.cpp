/*
 * Pins the generator's exact output, its draw counts and its restore rules. Any change to the
 * algorithm that alters a value fails here.
 */
#include "gameplay/core/DeterministicRandom.h"

#include <gtest/gtest.h>

#include "base/Errors.h"
#include "gameplay/core/Checkpoint.h"

namespace gameplay {
namespace {

TEST(DeterministicRandom, DrawsTheSameForEver) {
    DeterministicRandom zero(0);
    for (const std::uint64_t draw : {0x6E789E6AA1B965F4u, 0x06C45D188009454Fu, 0xF88BB8A8724C81ECu})
        EXPECT_EQ(zero.NextUInt64(), draw);
    DeterministicRandom one(1);
    for (const float draw : {0.9125971794128418f, 0.2194819450378418f, 0.4262344241142273f})
        EXPECT_EQ(one.NextFloat(), draw);
    EXPECT_EQ(DeterministicRandom(1).BoundedGaussian(1), 0.11662721633911133f);
    EXPECT_EQ(one.Fork(1).Seed(), 0xF4F0BEA39EFE301Fu);
    EXPECT_EQ(one.Fork(3).Seed(), 0x505A2A093BD41A15u);
}

TEST(DeterministicRandom, EachQuestionCostsAFixedNumberOfDraws) {
    DeterministicRandom random(7);
    // Certain answers still draw once each, so the stream stays in step whatever the odds. The
    // Gaussian then takes three draws, 2 to 5, and the offset two, 5 to 7.
    EXPECT_FALSE(random.Chance(0));
    EXPECT_TRUE(random.Chance(1));
    EXPECT_EQ(random.DrawCount(), 2);
    random.BoundedGaussian(1);
    EXPECT_EQ(random.DrawCount(), 5);
    EXPECT_LE(random.HorizontalOffset(2).HorizontalLength(), 2.0f);
    EXPECT_EQ(random.DrawCount(), 7);
    EXPECT_THROW(random.BoundedGaussian(1, -1), base::ArgumentError);
}

TEST(DeterministicRandom, RestoresOnlyItsOwnStream) {
    DeterministicRandom random(1);
    for (int i = 0; i < 5; ++i) random.NextUInt64();
    const RandomCheckpoint checkpoint = random.CaptureCheckpoint();
    EXPECT_EQ(checkpoint.State, 0xB54CDA58FBBEE87Du);

    DeterministicRandom restored(1);
    restored.RestoreCheckpoint(checkpoint);
    EXPECT_EQ(restored.NextUInt64(), random.NextUInt64());
    // A checkpoint belongs to its seed. The next line keeps seed and state but claims 4 draws
    // instead of 5, so the count must agree with the state too.
    EXPECT_THROW(DeterministicRandom(2).RestoreCheckpoint(checkpoint), base::ArgumentError);
    EXPECT_THROW(restored.RestoreCheckpoint({1, checkpoint.State, 4}), base::ArgumentError);
}

} // namespace
} // namespace gameplay
