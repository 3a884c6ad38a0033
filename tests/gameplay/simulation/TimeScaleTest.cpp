/*
 * Checks how a match picks its time scale from the player's chosen speed, the slow-downs for
 * decisions and due actions, the impact effect and the host's cap. The tests change prompts,
 * phases or pace flags through two probes, let UpdatePrompts, Advance or ApplyTimeScale take the
 * change in, and then read the scale from the clock. When several slow-downs hold together, the
 * lowest scale wins. With enter and return times configured, the scale moves towards its target
 * over time instead of jumping.
 */
#include <gtest/gtest.h>

#include "tests/gameplay/simulation/UserRally.h"

namespace gameplay {

struct TimeScaleTest;
template <>
struct MatchProbe<TimeScaleTest> {
    static auto& Pace(MatchSimulation& match) { return match._pace; }
    static void Apply(MatchSimulation& match) { match.ApplyTimeScale(); }
    static void ShowImpact(MatchSimulation& match) { match.RequestImpactSlow(); }
};

namespace {

using Probe = MatchProbe<UserRally>;
using Pace = MatchProbe<TimeScaleTest>;
using enum TeamSide;

constexpr float Frame = 1.0f / 60.0f;

MatchConfig Slowed() {
    MatchConfig config = RallyScene::Played();
    config.DecisionSlowdownEnabled = true;
    config.ImpactSlowMotionEnabled = true;
    return config;
}

TEST(TimeScale, ThePlayersSpeedMayHoldInPlayOnly) {
    for (const bool onlyInPlay : {true, false}) {
        MatchConfig config = Slowed();
        config.GameSpeed = 0.8f;
        config.Tuning.PaceOnlyInPlay = onlyInPlay;
        UserRally rally(config);
        EXPECT_FLOAT_EQ(rally.Match.Clock().TimeScale(), 0.8f);
        Probe::SetPhase(rally.Match, MatchPhase::DeadBall);
        EXPECT_FLOAT_EQ(rally.Match.Clock().TimeScale(), onlyInPlay ? 1.0f : 0.8f);
    }
}

// The slow-down depends on the share of the prompt's time that is gone, not on a fixed number of
// seconds.
TEST(TimeScale, ASetChoiceSlowsItsLastHalf) {
    UserRally rally(Slowed());
    const auto choice = Probe::Open(rally.Match, PromptKind::SetChoice, Near, 2.0f);
    Probe::Update(rally.Match);
    EXPECT_EQ(rally.Match.Clock().TimeScale(), 1.0f);
    // Moving the opening 2 s back turns a 2 s prompt into a 4 s one with 2 s left. Exactly half is
    // then gone without the clock having moved, and that boundary already counts as slow.
    choice->OpenSimTime = -2.0f;
    Probe::Update(rally.Match);
    EXPECT_EQ(rally.Match.Clock().TimeScale(), rally.Match.Tuning().DecisionSlowdownScale);
    Probe::Close(rally.Match, choice, PromptOutcome::Answered);
    EXPECT_EQ(rally.Match.Clock().TimeScale(), 1.0f);
}

TEST(TimeScale, TheUsersActionsSlowTheGameWhenTheyAreDue) {
    using enum PromptKind;
    const GameplayTuning tuning;
    // The rows put the attack prompt 0.01 s on either side of this lead, so they follow the tuning
    // when it changes. The reception and block rows use fixed seconds and depend on the default
    // tuning.
    const float attackLead = tuning.AttackWindowBefore + tuning.ActionSlowdownLeadIn;
    const struct {
        PromptKind Kind;
        TeamSide Side;
        float Remaining;
        bool Answered, Slow;
    } cases[] = {{Attack, Near, attackLead - 0.01f, false, true},
                 {Attack, Near, attackLead + 0.01f, false, false},
                 {Attack, Near, 0.3f, true, false},
                 {Attack, Far, 0.3f, false, false},
                 {Reception, Near, 0.7f, false, true},
                 {Reception, Near, 0.9f, false, false},
                 {BlockCommit, Near, 1.1f, false, true},
                 {Serve, Near, 0.1f, false, false}};
    for (const auto& row : cases) {
        UserRally rally(Slowed());
        const auto prompt = Probe::Open(rally.Match, row.Kind, row.Side, row.Remaining);
        prompt->Answered = row.Answered;
        Probe::Update(rally.Match);
        EXPECT_EQ(rally.Match.Clock().TimeScale() < 1.0f, row.Slow) << static_cast<int>(row.Kind) << row.Remaining;
    }
}

TEST(TimeScale, ALongerSlowDownHoldsWhenTheImpactIsOver) {
    UserRally rally(Slowed());
    Pace::ShowImpact(rally.Match);
    EXPECT_EQ(rally.Match.Clock().TimeScale(), rally.Match.Tuning().ImpactSlowScale);
    Probe::Open(rally.Match, PromptKind::BlockCommit, Near, 1.0f);
    Probe::Update(rally.Match);
    EXPECT_EQ(rally.Match.Clock().TimeScale(), rally.Match.Tuning().ImpactSlowScale) << "the lower one counts";
    while (rally.Match.ImpactSlowRemaining() > 0.0f) rally.Match.Advance(Frame);
    // The loop stops as soon as the impact has run out. A step of zero seconds lets the scale be
    // worked out again without using up more of the block prompt, whose slow-down must still be
    // there.
    rally.Match.Advance(0.0f);
    EXPECT_EQ(rally.Match.Clock().TimeScale(), rally.Match.Tuning().ActionSlowdownScale);
}

// The expected values follow from linear easing. Entering takes 0.2 s, so 0.1 s goes halfway from
// 1.0 to 0.6, which is 0.8. From 0.6 up to 0.7 is 0.65 after 0.1 s, and from 0.65 back to 1.0 in
// 0.4 s is 0.825 after 0.2 s.
TEST(TimeScale, ChangesAreEased) {
    MatchConfig config;
    config.Tuning.SlowMotionEnterSeconds = 0.2f;
    config.Tuning.SlowMotionReturnSeconds = 0.4f;
    UserRally rally(config);
    const auto scaleAfter = [&](float seconds) {
        // Time passes in slices of at most one frame. The 0.001 margin keeps a rounding remainder
        // from adding a further tiny step, and zero seconds advances nothing, so that only
        // ApplyTimeScale runs.
        for (float left = seconds; left > 0.001f; left -= Frame) rally.Match.Advance(std::min(left, Frame));
        Pace::Apply(rally.Match);
        return rally.Match.Clock().TimeScale();
    };
    Pace::Pace(rally.Match).DecisionSlowdown = true;
    EXPECT_EQ(scaleAfter(0.0f), 1.0f);
    EXPECT_NEAR(scaleAfter(0.1f), 0.8f, 1e-3f);
    EXPECT_NEAR(scaleAfter(0.1f), 0.6f, 1e-3f);

    Pace::Pace(rally.Match).DecisionSlowdown = false;
    Pace::Pace(rally.Match).ActionWindowSlow = true;
    // The result is dropped on purpose: the call makes the match notice the new target before time
    // passes, so the easing starts from the present scale.
    scaleAfter(0.0f);
    EXPECT_NEAR(scaleAfter(0.1f), 0.65f, 1e-3f) << "up to the other slow-down in the shorter time";
    Pace::Pace(rally.Match).ActionWindowSlow = false;
    scaleAfter(0.0f);
    EXPECT_NEAR(scaleAfter(0.2f), 0.825f, 1e-3f) << "a new target starts from where the scale is";
    EXPECT_NEAR(scaleAfter(0.21f), 1.0f, 1e-3f);

    rally.Match.SetHostTimeScale(0.1f);
    // A request for 0.1 ends at 0.25, so the scale has a lower limit. No Advance lies in between,
    // which shows that this change skips the easing.
    EXPECT_EQ(rally.Match.Clock().TimeScale(), 0.25f) << "the host's cap holds at once";
}

} // namespace
} // namespace gameplay
