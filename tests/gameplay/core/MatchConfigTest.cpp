/*
 * Changes one thing at a time in a default match configuration and checks which complaint Validate
 * raises. Each table row holds a captureless lambda that makes the change and the exact error text
 * expected, with an empty text meaning that the configuration is accepted. The first test covers
 * the match itself, the second the drill that a configuration may carry.
 */
#include "gameplay/core/MatchConfig.h"

#include <string>

#include <gtest/gtest.h>

#include "base/Errors.h"
#include "tests/ErrorOf.h"

namespace gameplay {
namespace {

std::string ProblemOf(const MatchConfig& config) {
    return ErrorOf<base::InvalidOperationError>([&] { config.Validate(); });
}

TEST(MatchConfig, RefusesWhatNoMatchCanBeBuiltFrom) {
    // The pattern row also sets GameSpeed to 2, outside 0.5..1, and so fixes the order of the
    // checks: the pattern has to be reported first. The last two rows show a limit that depends on
    // a second field: a delay of 0.05 passes alone and is refused once the training is set.
    const struct {
        void (*Change)(MatchConfig&);
        const char* Problem;
    } cases[] = {
        {[](auto&) {}, ""},
        {[](auto& c) { c.Tuning.IdlePromptLimit = 0; }, "IdlePromptLimit must be at least 1"},
        {[](auto& c) { c.GameSpeed = 0.49f; }, "GameSpeed must be within 0.5..1"},
        {[](auto& c) { c.UserReceivePattern = static_cast<ReceivePattern>(3), c.GameSpeed = 2; },
         "Invalid receive pattern"},
        {[](auto& c) { c.OpponentProfile.ReactionDelay = 0.61f; },
         "Opponent profile local_club: ReactionDelay=0.61 outside 0.1..0.6"},
        {[](auto& c) { c.UserTeamProfile.SpikePowerScale = 0.5f; }, "SpikePowerScale must be within 0.6..1"},
        {[](auto& c) { c.UserTeamProfile.MemoryLength = 13; }, "local_club: MemoryLength outside 1..12"},
        {[](auto& c) { c.UserTeamForm = 7; }, "Team form must be within 0..6"},
        {[](auto& c) { c.UserReadReactionDelay = 0.05f; }, ""},
        {[](auto& c) { c.UserReadReactionDelay = 0.05f, c.UserTraining = UserTrainingModifiers(0, 0, 1); },
         "UserReadReactionDelay must be within 0.05..0.6 s"},
    };
    for (const auto& [change, problem] : cases) {
        // A fresh configuration for each row keeps one change from leaking into the next.
        MatchConfig config;
        change(config);
        EXPECT_EQ(ProblemOf(config), problem);
    }
}

TEST(MatchConfig, RefusesADrillThatCannotBeRun) {
    // The first row sits on the edge of what is accepted: cast 127 passes there, while 128 and -1
    // are refused further down.
    const struct {
        void (*Change)(WarmUpFeed&);
        const char* Problem;
    } cases[] = {
        {[](auto& f) { f.TargetU = 4.5f, f.TargetV = 9, f.Cast = static_cast<WarmUpCast>(127); }, ""},
        {[](auto& f) { f.Kind = static_cast<FeedKind>(2); }, "Invalid feed kind"},
        {[](auto& f) { f.Cast = static_cast<WarmUpCast>(128); }, "Invalid cast"},
        {[](auto& f) { f.RivalCast = static_cast<WarmUpCast>(-1); }, "Invalid cast"},
        {[](auto& f) { f.RivalSetLane = static_cast<Lane>(3); }, "Invalid lane"},
        {[](auto& f) { f.TargetV = 0.5f; }, "A serve or an attack is aimed into the court"},
        {[](auto& f) { f.Power = 0.5f; }, "Power must be within 0.55..1"},
        {[](auto& f) { f.Gap = 0.05f; }, "Gap must be within 0.1..5 s"},
    };
    for (const auto& [change, problem] : cases) {
        MatchConfig config;
        // A default configuration holds no drill, so emplace makes one and hands back a reference
        // to it; the row then changes the very drill that Validate reads.
        change(config.WarmUp.emplace());
        EXPECT_EQ(ProblemOf(config), problem);
    }
}

} // namespace
} // namespace gameplay
