/*
 * Checks the small rules that give a touch on the screen its meaning: which zone, body or lane it
 * picks, and whether its moment is early, perfect or late. They are called directly with numbers
 * placed on and just beside their limits, so most rows pin down which side a limit belongs to.
 * Where nothing fits, a search returns -1. The last test covers the stored choice between swipes
 * and chips.
 */
#include "presentation/hud/rules/TapRules.h"

#include <gtest/gtest.h>

#include <array>
#include <limits>

#include "app/profile/ProfileData.h"
#include "presentation/hud/rules/ControlStyles.h"
#include "presentation/hud/rules/TimingRings.h"

using namespace gameplay;

namespace presentation {

TEST(AttackTap, TipsOnTheOtherCourtAndReturnsSafelyFromTheOwnBackCourt) {
    // Depth is positive on the other court. A tip needs at most 4.5 across and a depth from 0 to
    // 9. A safe return starts at -3 in the own court and is accepted even 10 across, and the strip
    // between -3 and the net gives nothing.
    const struct {
        float Across, Depth;
        AttackTapZone Expected;
    } cases[] = {
        {0.0f, 9.0f, AttackTapZone::Tip},   {4.5f, 0.0f, AttackTapZone::Tip},
        {4.6f, 5.0f, AttackTapZone::None},  {0.0f, 9.1f, AttackTapZone::None},
        {0.0f, -2.9f, AttackTapZone::None}, {10.0f, -3.0f, AttackTapZone::SafeReturn},
    };
    for (const auto& c : cases) EXPECT_EQ(AttackTap::Zone(c.Across, c.Depth), c.Expected) << c.Across << " " << c.Depth;
}

TEST(PlayerTap, FindsTheNearestBodyWithinReach) {
    // Each body is a line between two screen points, with Y growing downwards. The third has both
    // points in one place.
    const std::array<PlayerTap::BodyOnScreen, 3> bodies{
        {{{100, 500}, {100, 400}}, {{300, 500}, {300, 400}}, {{600, 500}, {600, 500}}}};
    EXPECT_EQ(PlayerTap::Body({140, 450}, bodies, 2000), 0);
    EXPECT_EQ(PlayerTap::Body({200, 450}, bodies, 2000), 0) << "of two at the same distance, the first";
    EXPECT_EQ(PlayerTap::Body({201, 450}, bodies, 2000), 1);
    // Reach depends on the body. One that is 100 pixels tall is hit at 100 to the side and missed
    // at 116 above the head, while the point is hit at 89 and missed at 91.
    EXPECT_EQ(PlayerTap::Body({300, 284}, bodies, 2000), -1) << "beyond 90 + 25 pixels above the head";
    EXPECT_EQ(PlayerTap::Body({600, 589}, bodies, 2000), 2) << "a body seen from above is a point";
    EXPECT_EQ(PlayerTap::Body({600, 591}, bodies, 2000), -1);
    EXPECT_EQ(PlayerTap::Body({0, 0}, {}, 2000), -1);
}

TEST(PlayerTap, AcrossPrefersTheLeftmostWithinHalfAPixel) {
    EXPECT_EQ(PlayerTap::Across(100.1f, std::array{100.4f, 100.0f}), 1);
    // The distances are 0.6 and 0.4, less than half a pixel apart, so the left one wins although
    // the other is nearer. On the next line they are 1.8 and 0.2, and the nearer wins.
    EXPECT_EQ(PlayerTap::Across(100.6f, std::array{100.0f, 101.0f}), 0);
    EXPECT_EQ(PlayerTap::Across(101.8f, std::array{100.0f, 102.0f}), 1);
    EXPECT_EQ(PlayerTap::Across(100.0f, {}), -1);
}

// The sign of the vertical part is ignored, so -0.2 chooses the middle as 0.2 would. The last
// swipe is too short to name a lane.
TEST(SetTap, ReadsASwipeDownAsOneUp) {
    Lane lane{};
    EXPECT_TRUE(SetTap::TryLane(0.01f, -0.2f, lane));
    EXPECT_EQ(lane, Lane::Middle);
    EXPECT_TRUE(SetTap::TryLane(-0.05f, 0.03f, lane));
    EXPECT_EQ(lane, Lane::Left);
    EXPECT_FALSE(SetTap::TryLane(0.03f, 0.02f, lane));
}

// The straight length is not the measure: (0.03, -0.03) is about 0.042 long and still a tap, while
// 0.04 along one axis is not. NaN on either axis is no tap.
TEST(SetTap, IsATapWhileItStaysShort) {
    const float nan = std::numeric_limits<float>::quiet_NaN();
    EXPECT_TRUE(SetTap::IsTap(0.03f, -0.03f));
    EXPECT_FALSE(SetTap::IsTap(0.0f, -0.04f));
    EXPECT_FALSE(SetTap::IsTap(nan, 0.0f));
    EXPECT_FALSE(SetTap::IsTap(0.0f, nan));
}

TEST(SetTap, ChoosesTheSetNearestToTheSetter) {
    const GameplayTuning tuning;
    const auto option = [](Lane lane, float u, PlayTemplateKind kind = PlayTemplateKind::HighLeft) {
        return PlayOption{.Template = kind, .Lane = lane, .TargetU = u};
    };
    // The result is the lane as a number, not an index: Right stands first here and is reported as
    // 2. The free ball is passed over while there are other sets, although it is the nearest in
    // the first two cases, and is chosen when it stands alone.
    const std::array options{option(Lane::Right, 2.0005f), option(Lane::Left, -2.0f),
                             option(Lane::Middle, 0.0f, PlayTemplateKind::FreeBall)};
    EXPECT_EQ(SetTap::ClosestLane(TeamSide::Near, options, 1.0f, tuning), 2);
    // The distances 2.0 and 2.0005 count as equal, which leaves the choice to the side.
    EXPECT_EQ(SetTap::ClosestLane(TeamSide::Near, options, 0.0f, tuning), 0) << "level, so the left one";
    EXPECT_EQ(SetTap::ClosestLane(TeamSide::Far, options, 0.0f, tuning), 0) << "left on the screen";
    EXPECT_EQ(SetTap::ClosestLane(TeamSide::Near, std::span(options).last(1), 0.0f, tuning), 1);
    EXPECT_EQ(SetTap::ClosestLane(TeamSide::Near, {}, 0.0f, tuning), -1);
}

TEST(PassRing, ShowsWhatATouchWouldBeWorth) {
    using enum PassRingPhase;
    EXPECT_EQ(PassRing::Phase(0.31f, 0.3f, 0.1f, 0.0f, true), Early);
    // With no last moment, 0.3 is perfect even for a player who has not settled. With a last
    // moment of 0.05, as in the rows below, the same lead is still Early.
    EXPECT_EQ(PassRing::Phase(0.3f, 0.3f, 0.1f, 0.0f, false), Perfect);
    // Settling widens the perfect window from 0.1 to 0.3. An unsettled player inside that wider
    // window is graded "GOOD" while the phase still says Early, so phase and grade have to be
    // checked separately.
    const struct {
        float Lead;
        bool Settled;
        PassRingPhase Phase;
        std::string_view Grade;
    } cases[] = {
        {0.31f, true, Early, "EARLY"},     {0.3f, true, Perfect, "PERFECT"},   {0.3f, false, Early, "GOOD"},
        {0.1f, false, Perfect, "PERFECT"}, {0.05f, false, Perfect, "PERFECT"}, {0.04f, true, Late, "LATE"},
    };
    for (const auto& c : cases) {
        EXPECT_EQ(PassRing::Phase(c.Lead, 0.3f, 0.1f, 0.05f, c.Settled), c.Phase) << c.Lead << c.Settled;
        EXPECT_EQ(PassRing::Grade(c.Lead, 0.3f, 0.1f, 0.05f, c.Settled), c.Grade) << c.Lead << c.Settled;
    }
    // The sweet moment lies midway between the perfect limit and the last moment: (0.1 + 0.05) /
    // 2. A negative last moment counts as zero.
    EXPECT_FLOAT_EQ(PassRing::Sweet(0.1f, 0.05f), 0.075f);
    EXPECT_FLOAT_EQ(PassRing::Sweet(0.1f, -1.0f), 0.05f);
}

TEST(PassRing, InReactionOrderTheFirstMomentIsTheBest) {
    using enum PassRingPhase;
    const struct {
        float Lead;
        PassRingPhase Phase;
        std::string_view Grade;
    } cases[] = {{0.5f, Perfect, "PERFECT"}, {0.2f, Good, "GOOD"}, {0.05f, Good, "GOOD"}, {0.04f, Late, "LATE"}};
    // There is no Early here. A lead above 0.2 is perfect, 0.2 itself is already good, and below
    // 0.05 it is late.
    for (const auto& c : cases) {
        EXPECT_EQ(PassRing::ReactionPhase(c.Lead, 0.2f, 0.05f), c.Phase) << c.Lead;
        EXPECT_EQ(PassRing::ReactionGrade(c.Lead, 0.2f, 0.05f), c.Grade) << c.Lead;
    }
}

TEST(TimingRing, IsLateOnlyWhereThereIsALastMoment) {
    using enum PassRingPhase;
    EXPECT_EQ(TimingRing::Phase(0.3f, 0.2f, 0.1f), Early);
    EXPECT_EQ(TimingRing::Phase(0.2f, 0.2f, 0.1f), Perfect);
    EXPECT_EQ(TimingRing::Phase(0.09f, 0.2f, 0.1f), Late);
    // A last moment of zero means there is none, so even a lead that has passed stays perfect.
    EXPECT_EQ(TimingRing::Phase(-0.1f, 0.2f, 0.0f), Perfect);
}

TEST(ControlStyles, AnUnknownStyleAllowsBoth) {
    app::PlayerPreferences preferences;
    for (const std::int32_t stored : {-1, 7}) {
        preferences.ControlStyle = stored;
        EXPECT_EQ(ControlStyles::Of(preferences), ControlStyles::Both);
        EXPECT_EQ(ControlStyles::Name(stored), "Both");
    }
    preferences.ControlStyle = ControlStyles::Swipes;
    EXPECT_EQ(ControlStyles::Of(preferences), ControlStyles::Swipes);
    EXPECT_FALSE(ControlStyles::AllowsChips(ControlStyles::Swipes));
    EXPECT_FALSE(ControlStyles::AllowsSwipes(ControlStyles::Chips));
    // The bracket takes three bytes in UTF-8, so three are compared.
    for (const std::int32_t style : ControlStyles::InOrder) EXPECT_NE(ControlStyles::Label(style).substr(0, 3), "⟦");
}

} // namespace presentation
