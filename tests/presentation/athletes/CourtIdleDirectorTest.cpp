/*
 * Samples the idle behaviour at many times and checks that it differs between athletes, flows
 * without jumps and gives way to play. A frame depends on the key, three flags and the time alone,
 * so the tests can compare neighbouring frames or ask for the same moment twice.
 */
#include "presentation/body/CourtIdleDirector.h"

#include <gtest/gtest.h>

#include <cmath>
#include <limits>
#include <set>

#include "base/Errors.h"

namespace presentation {
namespace {

using namespace CourtIdleDirector;

TEST(CourtIdleDirector, EveryAthleteStandsInAWayOfHisOwn) {
    std::set<std::pair<std::uint32_t, std::int32_t>> ways;
    std::set<std::int32_t> styles;
    for (std::int32_t team = 0; team < 2; ++team)
        for (std::int32_t i = 0; i < 7; ++i) {
            // The second number runs from 1 to 14 over both teams, while the third starts again at
            // 0 for each.
            const CourtIdleKey key{11, team * 7 + i + 1, i, team};
            ways.insert({Seed(key, 1), Style(key)});
            styles.insert(Style(key));
        }
    EXPECT_EQ(ways.size(), 14u);
    EXPECT_EQ(styles, (std::set<std::int32_t>{0, 1, 2}));
}

TEST(CourtIdleDirector, MovesWithoutAJumpAndTheSameEveryTime) {
    // Includes an ordinal of -1, and the key below begins with a negative number too: neither may
    // upset the choice of styles.
    for (const std::int32_t ordinal : {0, 6, 13, -1}) {
        const CourtIdleKey key{-3, 4, ordinal, 1};
        CourtIdleFrame last = Sample(key, false, true, false, 0.0);
        int gestures = 0;
        for (int i = 1; i < 60 * 60; ++i) {
            const CourtIdleFrame now = Sample(key, false, true, false, i / 60.0);
            // A change is allowed only to the posture that the last frame announced. The blend
            // then starts again from 0, and must have been all but complete before, or the body
            // would jump.
            const bool nextPosture = now.Posture == last.NextPosture && now.Posture != last.Posture;
            EXPECT_NEAR(now.PostureBlend, nextPosture ? 0.0 : last.PostureBlend, 0.04);
            EXPECT_TRUE(!nextPosture || last.PostureBlend > 0.99);
            EXPECT_NEAR(now.GestureWeight, last.GestureWeight, 0.15);
            EXPECT_NEAR(now.Breathing, last.Breathing, 0.0002);
            // Counts beginnings, not frames, of a gesture.
            if (now.Gesture != IdleGesture::None && last.Gesture == IdleGesture::None) ++gestures;
            last = now;
        }
        // The division is in whole numbers, so 60 / 7 is 8 and a minute may hold 7 to 9 gestures.
        EXPECT_NEAR(gestures, 60 / 7, 1);
        EXPECT_EQ(Sample(key, false, true, false, 31.7).LoopTime, Sample(key, false, true, false, 31.7).LoopTime);
    }
}

TEST(CourtIdleDirector, WatchesTheBallInPlayAndIsQuietOnRequest) {
    const CourtIdleKey key{5, 3, 2, 0};
    for (double time = 0.0; time < 20.0; time += 0.1) {
        const CourtIdleFrame play = Sample(key, true, true, false, time);
        EXPECT_EQ(play.Posture, IdlePosture::Ready);
        EXPECT_EQ(play.PostureBlend, 0.0);
        EXPECT_EQ(play.Attention, IdleAttention::Ball);
        const CourtIdleFrame quiet = Sample(key, false, true, true, time);
        EXPECT_EQ(quiet.Gesture, IdleGesture::None);
        EXPECT_LE(std::abs(quiet.Breathing), 0.0015);
        // Without the second flag there is no breathing whatsoever.
        EXPECT_EQ(Sample(key, false, false, false, time).Breathing, 0.0);
    }
    // NaN needs a check of its own, because it passes any test for being below zero.
    for (const double time : {-0.1, std::numeric_limits<double>::quiet_NaN(), std::numeric_limits<double>::infinity()})
        EXPECT_THROW(Sample(key, true, true, false, time), base::ArgumentOutOfRangeError);
}

} // namespace
} // namespace presentation
