/*
 * Checks the arithmetic behind the user's serve and spike power bars. UserBarRoom maps a position
 * on the bar to a power and back, through stretches that are each linear. UserServeBar and
 * UserSpikeBar then turn a power into effects such as pressure, clearance, pace or a cannon hit,
 * using thresholds taken from the tuning, the skill level and the situation. Several tests probe
 * exactly at a threshold and just beside it, because which side an edge belongs to is part of the
 * rule.
 */
#include "gameplay/simulation/UserPowerBars.h"

#include <limits>

#include <gtest/gtest.h>

#include "base/Errors.h"

namespace gameplay {
namespace {

constexpr float Infinity = std::numeric_limits<float>::infinity();
// The first four values are the powers at the bar's start, at the end of its green part, at the
// end of its share and at its very end. An infinite fifth value means that there is no perfect
// power.
constexpr UserBarRoom::Scale Plain{0.7f, 0.93f, 1.0f, 1.05f, Infinity, 0.0f};
// The perfect power 0.97 sits at the fraction 0.5 of the stretch between green and share. With a
// room of 0.8 and 0.4 that is 0.4 + 0.5 * 0.4 = 0.6 along the bar.
constexpr UserBarRoom::Scale WithPerfect{0.7f, 0.93f, 1.0f, 1.05f, 0.97f, 0.5f};

TEST(UserBarRoom, LaysThePowersOutAlongTheBarAndBack) {
    struct Row {
        UserBarRoom::Scale Scale;
        float Position;
        float Power;
    };
    // The share ends at 0.8 and the green at 0.4. Position 0.2 is halfway through the green, so
    // its power is halfway from 0.7 to 0.93, which is 0.815; position 0.9 is halfway from 1.0 to
    // 1.05, which is 1.025.
    const UserBarRoom room(0.8f, 0.4f);
    for (const auto& [scale, position, power] :
         {Row{Plain, 0.0f, 0.7f}, Row{Plain, 0.2f, 0.815f}, Row{Plain, 0.4f, 0.93f}, Row{Plain, 0.6f, 0.965f},
          Row{Plain, 0.8f, 1.0f}, Row{Plain, 0.9f, 1.025f}, Row{Plain, 1.0f, 1.05f}, Row{WithPerfect, 0.5f, 0.95f},
          Row{WithPerfect, 0.6f, 0.97f}, Row{WithPerfect, 0.7f, 0.985f}}) {
        EXPECT_NEAR(room.PowerAt(position, scale), power, 1e-5f) << position;
        EXPECT_NEAR(room.PositionOf(power, scale), position, 1e-4f) << power;
    }
    // Input beyond either end is clamped, both for positions and for powers.
    EXPECT_EQ(room.PowerAt(-1.0f, Plain), room.PowerAt(0.0f, Plain));
    EXPECT_EQ(room.PowerAt(2.0f, Plain), room.PowerAt(1.0f, Plain));
    EXPECT_EQ(room.PositionOf(0.5f, Plain), 0.0f);
    EXPECT_EQ(room.PositionOf(1.2f, Plain), 1.0f);
}

TEST(UserBarRoom, IsPlainWithoutAShareAndDerivesItsGreenWhenNotGiven) {
    // A full share, like a default room, gives one straight line from 0.7 to 1.05, and its middle
    // is 0.875. The green of 0.4 has no effect then.
    EXPECT_NEAR(UserBarRoom(1.0f, 0.4f).PowerAt(0.5f, Plain), 0.875f, 1e-6f);
    EXPECT_NEAR(UserBarRoom().PowerAt(0.5f, Plain), 0.875f, 1e-6f);
    // A green of zero means that it is derived in proportion to the powers: 0.8 * (0.93 - 0.7) /
    // (1.0 - 0.7) = 0.6133.
    EXPECT_NEAR(UserBarRoom(0.8f, 0.0f).GreenOf(0.7f, 0.93f, 1.0f), 0.6133f, 1e-4f);
    EXPECT_THROW(UserBarRoom(-0.1f, 0.0f), base::ArgumentError);
}

TEST(UserBarRoom, GrowsWithTheCardLevelFromOneToNine) {
    GameplayTuning tuning;
    EXPECT_EQ(UserBarRoom::For(tuning, 9).Share, 0.0f);
    tuning.UserBarRoomLow = 0.6f;
    tuning.UserBarRoomHigh = 0.8f;
    tuning.UserBarGreenLow = 0.2f;
    tuning.UserBarGreenHigh = 0.4f;
    // Levels are limited to 1 to 9, so 0 counts as 1 and 12 as 9. Level 5 is 4 of 8 steps up,
    // which gives 0.6 + 0.2 * 4 / 8 = 0.7.
    EXPECT_EQ(UserBarRoom::For(tuning, 0).Share, 0.6f);
    EXPECT_NEAR(UserBarRoom::For(tuning, 5).Share, 0.7f, 1e-6f);
    EXPECT_EQ(UserBarRoom::For(tuning, 9).Green, UserBarRoom::For(tuning, 12).Green);
}

TEST(UserServeBar, TroublesTheReceiversMoreAndMoreAndWhollyWhenPerfect) {
    const GameplayTuning tuning;
    const UserServeBar bar(tuning, 1.0f, 9, true);
    EXPECT_FLOAT_EQ(bar.HardFrom, tuning.UserServeHardPower);
    EXPECT_FLOAT_EQ(bar.JumpFrom, tuning.UserJumpServeFromHigh);
    EXPECT_EQ(bar.Pressure(bar.HardFrom, false), 0.0f);
    // Pressure climbs linearly from 0 at HardFrom towards UserServeRampTop, so the middle gives
    // half of that. At PerfectFrom it is 1 outright, whatever the ramp's top is.
    const float middle = (bar.HardFrom + bar.PerfectFrom) / 2.0f;
    EXPECT_NEAR(bar.Pressure(middle, false), tuning.UserServeRampTop / 2.0f, 1e-5f);
    EXPECT_EQ(bar.Pressure(bar.PerfectFrom, false), 1.0f);

    EXPECT_EQ(bar.PassPenalty(0.5f, true), 0.0f);
    EXPECT_FLOAT_EQ(bar.PassPenalty(1.0f, false), tuning.UserServePerfectPenaltyHigh);
    EXPECT_FLOAT_EQ(bar.ReadDelay(1.0f, true), tuning.UserJumpServePerfectReadHigh);
}

TEST(UserServeBar, PassesLowerOverTheNetTheHarderItIs) {
    GameplayTuning tuning;
    const UserServeBar bar(tuning, 1.0f, 9, true);
    EXPECT_FLOAT_EQ(bar.Clearance(0.5f, false), tuning.UserServeSoftClearance);
    EXPECT_FLOAT_EQ(bar.Clearance(bar.HardFrom, false), tuning.UserServeSoftClearance);
    EXPECT_FLOAT_EQ(bar.Clearance(1.0f, false), tuning.UserServePerfectRoomHigh);
    EXPECT_FLOAT_EQ(bar.Clearance(bar.JumpFrom, true), tuning.UserJumpServeStartRoomHigh);
    // The bar was built before this change and must still see it, so it has to read the tuning it
    // was given instead of a copy. The tuning must therefore outlive the bar.
    tuning.UserServePerfectClearance = 0.05f;
    EXPECT_EQ(bar.Clearance(1.0f, false), 0.05f);
}

TEST(UserServeBar, NeverJumpsForAServerWhoCannot) {
    const GameplayTuning tuning;
    const UserServeBar bar(tuning, 1.0f, 0, false);
    // Not even a power beyond the end of the bar makes this server jump.
    EXPECT_FALSE(bar.Jumps(2.0f));
    EXPECT_EQ(bar.Pressure(bar.PerfectFrom - 0.001f, true), 0.0f);
}

TEST(UserSpikeBar, RewardsPowerUpToTheEdge) {
    const GameplayTuning tuning;
    const UserSpikeBar bar(tuning, 1.0f, 3, 0.02f, false);
    EXPECT_FLOAT_EQ(bar.OutAbove, tuning.UserPowerOutAbove + 0.02f);
    EXPECT_TRUE(bar.Perfect(bar.OutAbove));
    // The edge itself still counts as perfect, and anything above it is out. The 0.02 passed to
    // the constructor moves that edge up from the tuned value.
    EXPECT_FALSE(bar.Perfect(bar.OutAbove + 0.001f));
    EXPECT_FLOAT_EQ(bar.Pace(bar.PerfectFrom), 1.0f + tuning.UserSpikePerfectPace);
    EXPECT_EQ(bar.DigRamp(bar.HardFrom), 0.0f);
    EXPECT_EQ(bar.DigRamp(bar.OutAbove), 1.0f);

    // A cannon needs three things: a power from HardFrom up to the edge, a second value of at
    // least 0.7, and a skill level above 0.
    EXPECT_TRUE(bar.Cannon(bar.HardFrom, 0.7f));
    EXPECT_FALSE(bar.Cannon(bar.HardFrom, 0.69f));
    EXPECT_FALSE(bar.Cannon(bar.OutAbove + 0.001f, 1.0f));
    EXPECT_FALSE(UserSpikeBar(tuning, 1.0f, 0, 0.0f, false).Cannon(0.95f, 1.0f));
}

TEST(UserSpikeBar, HasNoPerfectBandAfterAPoorSet) {
    const GameplayTuning tuning;
    // The last argument marks the poor set. It replaces the start of the hard range with a tuned
    // value and leaves the pace at 1.0 up to the edge.
    const UserSpikeBar bar(tuning, 1.0f, 3, 0.0f, true);
    EXPECT_EQ(bar.HardFrom, tuning.UserSpikePoorHard);
    EXPECT_FALSE(bar.Perfect(bar.OutAbove));
    EXPECT_EQ(bar.Pace(bar.OutAbove), 1.0f);
}

} // namespace
} // namespace gameplay
