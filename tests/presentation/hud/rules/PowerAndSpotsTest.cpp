/*
 * Checks how a held or swiped power becomes a place and a band on the power bar, how a spike swipe
 * snaps to a spot on the court, and how long a hold may take to fill. The bars are built from a
 * match in which the user's team has uniform skills, so the expected numbers hold for serve and
 * spike alike. The spots and hold times are plain functions of their arguments and need no match.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "presentation/hud/rules/PowerBar.h"
#include "presentation/hud/rules/SpikeChipSpots.h"
#include "presentation/hud/rules/SpikeHoldTime.h"
#include "tests/presentation/athletes/TestMatch.h"

using namespace gameplay;

namespace presentation {
namespace {

MatchConfig SkilledMatch() {
    MatchConfig config = TestMatch();
    // The round brackets matter: they make a list of RosterSize * LineCount entries that are each
    // 5, where braces would make a list of two numbers.
    config.UserSkills =
        TeamSkillLevels(std::vector<std::int32_t>(TeamSkillLevels::RosterSize * TeamSkillLevels::LineCount, 5));
    return config;
}

TEST(PowerBar, DrawsEachPowerInTheZoneOfItsBand) {
    // With misses turned off the last zone is no longer Out, though it still ends at the end of
    // the bar.
    for (const bool misses : {true, false}) {
        MatchConfig config = SkilledMatch();
        config.Tuning.UserPowerMisses = misses;
        const MatchSimulation match(config);
        const AthleteId hitter = match.UserTeam().Lineup().OccupantAtPosition(4);
        for (const PowerBar& bar : {PowerBar::OfServe(match), PowerBar::OfSpike(match, hitter)}) {
            EXPECT_FLOAT_EQ(bar.HoldPower(0.0f), 0.7f);
            EXPECT_FLOAT_EQ(bar.HoldPower(3.0f), bar.End);
            const PowerBar::ZoneList zones = bar.Zones();
            EXPECT_EQ(zones.back().Limit, bar.End);
            EXPECT_EQ(zones.back().Band == PowerBand::Out, misses);
            // The place on the bar follows the hold to the power 1.6, so half a hold stands at
            // about 0.33. HeldShareOf has to undo that and return the 0.5.
            for (float held = 0.005f; held < 1.0f; held += 0.01f) {
                const float power = bar.HoldPower(held);
                EXPECT_NEAR(bar.PlaceOf(power), std::pow(held, 1.6f), 1e-3f);
                EXPECT_NEAR(bar.HeldShareOf(power), held, 1e-3f);
                // The first zone whose limit lies above the power is the one it is drawn in, which
                // needs zones in rising order. The power must stay below the last limit, or there
                // would be no zone to read.
                const auto* zone = std::ranges::find_if(zones, [&](const auto& z) { return power < z.Limit; });
                EXPECT_EQ(zone->Band, bar.BandOf(power)) << power;
            }
        }
    }
}

TEST(PowerBar, OnlyAnOverLongSwipeGoesOut) {
    for (const auto& [length, power] :
         {std::pair{0.035f, 0.62f}, {1.0f, 0.95f}, {1.5f, 0.95f}, {1.65f, 1.1f}, {2.5f, 1.2f}})
        EXPECT_NEAR(PowerBar::SwipePowerAt(length, 0.95f), power, 1e-5f) << length;

    const MatchSimulation match(SkilledMatch());
    std::vector bars{PowerBar::OfServe(match)};
    for (const Athlete& hitter : match.UserTeam().Athletes()) bars.push_back(PowerBar::OfSpike(match, hitter.Id()));
    for (const PowerBar& bar : bars) {
        EXPECT_FALSE(bar.Misses(bar.SwipePower(0.03f)));
        // The comparison relies on the order of the bands. A swipe of 1.5 is still below Perfect
        // and one of 1.52 is already Out.
        EXPECT_LT(bar.BandOf(bar.SwipePower(1.5f)), PowerBand::Perfect);
        EXPECT_EQ(bar.BandOf(bar.SwipePower(1.52f)), PowerBand::Out);
    }
}

TEST(PowerBar, WithoutAServerThereIsNoJumpNoPerfectAndNoChance) {
    MatchSimulation match(SkilledMatch());
    EXPECT_TRUE(PowerBar::OfServe(match).Jumps(0.99f));
    EXPECT_EQ(ServePower::InChance(match, 0.0f, 5.0f, 0.75f, false), 1.0f);
    EXPECT_EQ(ServePower::InChance(match, 0.0f, 5.0f, 1.04f, false), 0.0f);

    // Plays on until the lineup has no server, for at most ten simulated minutes. The assertion
    // after it is needed because the loop can also end at that cap.
    for (int frame = 0; frame < 60 * 600 && match.UserTeam().Lineup().HasServer(); ++frame) match.Advance(1.0f / 60.0f);
    ASSERT_FALSE(match.UserTeam().Lineup().HasServer());
    EXPECT_EQ(PowerBar::OfServe(match).BandOf(0.99f), PowerBand::Hard);
    EXPECT_EQ(ServePower::InChance(match, 0.0f, 5.0f, 0.75f, false), 0.0f);
}

TEST(SpikeChipSpots, ASwipeSnapsToTheSpotOfAChip) {
    // Degrees count from straight up towards the right. A hitter at 2 swiping 45 to the left sends
    // about (-0.21, 0.21) and gets {-1, 5}; the mirrored swipe from -2 gets {1, 5}.
    const struct {
        float HitterU, DegreesRight;
        CourtAim Aim;
    } swipes[]{
        {2, 10, {4, 8}},  {2, 65, {4, 8}},  {2, -19, {4, 8}}, {2, -45, {-1, 5}},  {2, -90, {-4, 3}}, {2, 90, {4, 3}},
        {-2, 0, {-4, 8}}, {-2, 45, {1, 5}}, {-2, 70, {4, 3}}, {0, 39, {0, 7.8f}}, {0, -41, {-4, 3}}, {0, 50, {4, 3}},
    };
    for (const auto& swipe : swipes) {
        const float angle = swipe.DegreesRight * 3.14159265f / 180.0f;
        const CourtDrag drag = SpikeChipSpots::Read(0.3f * std::sin(angle), 0.3f * std::cos(angle), swipe.HitterU);
        EXPECT_EQ((CourtAim{drag.U, drag.V}), swipe.Aim) << swipe.HitterU << " " << swipe.DegreesRight;
        EXPECT_TRUE(drag.CanCommit);
        for (const int direction : {-1, 0, 1}) {
            const SpikeChipSpots::Spot spot = SpikeChipSpots::Of(SpikeChipSpots::SideOf(swipe.HitterU), direction);
            EXPECT_EQ(SpikeChipSpots::NameAt(spot.Aim), spot.Label);
        }
    }
    // A drag of no length has no direction, so it cannot be committed.
    EXPECT_FALSE(SpikeChipSpots::Read(0.0f, 0.0f, 2.0f).CanCommit);
}

TEST(SpikeHoldTime, FitsTheTimeThatIsLeft) {
    // The first result equals 0.6 / 1.0 + 0.4 / 0.25, the second 0.2 / 0.5.
    EXPECT_FLOAT_EQ(SpikeHoldTime::RealSecondsLeft(1.0f, 1.0f, 0.4f, 0.25f), 2.2f);
    EXPECT_FLOAT_EQ(SpikeHoldTime::RealSecondsLeft(0.2f, 0.5f, 0.4f, 0.8f), 0.4f);
    // The fill follows the time left but does not go under 0.4 or over the full time: 0.2 left
    // gives 0.4, and 2 left gives 0.8. A full time of 0.3 wins over the lower bound. Zero or NaN
    // left gives the full time.
    const float fills[][3]{{0.8f, 0.2f, 0.4f}, {0.3f, 0.2f, 0.3f}, {0.8f, 0.6f, 0.6f},
                           {0.8f, 2, 0.8f},    {0.8f, 0, 0.8f},    {0.8f, NAN, 0.8f}};
    for (const auto& [full, left, fill] : fills) EXPECT_EQ(SpikeHoldTime::Fill(full, left), fill) << left;
}

} // namespace
} // namespace presentation
