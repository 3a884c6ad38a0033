/*
 * Checks how the tuning values are listed, stored, validated and given fallbacks. Each validation
 * case changes a fresh default tuning and compares the message, where an empty one means it was
 * accepted.
 */
#include "gameplay/core/GameplayTuning.h"

#include <string>

#include <gtest/gtest.h>

#include "base/Errors.h"
#include "base/RecordJson.h"
#include "tests/ErrorOf.h"

namespace gameplay {
namespace {

std::string ProblemOf(const GameplayTuning& tuning) {
    return ErrorOf<base::InvalidOperationError>([&] { tuning.Validate(); });
}

TEST(GameplayTuning, StoresEveryFieldUnderItsName) {
    int fields = 0;
    int set = 0;
    const GameplayTuning defaults;
    // The callback takes pointers to members of differing types, hence auto.
    GameplayTuning::ForEachField([&](const char*, auto field) {
        ++fields;
        set += defaults.*field != 0;
    });
    // A new field changes the first count; a default that turns from zero to non-zero, or back,
    // changes the second. Both numbers must then be updated here.
    EXPECT_EQ(fields, 390);
    EXPECT_EQ(set, 224);

    GameplayTuning changed;
    changed.Pancakes = true;
    changed.TapeSpinRoll = 0.1f;
    changed.IdlePromptLimit = 5;
    const std::string text = base::ToJson(changed);
    EXPECT_TRUE(text.starts_with(R"({"WaitForCourtReadiness":false,)"));
    // The float is written as 0.1, without the digits it would gain as a double. The two ends of
    // the text also pin the field order.
    EXPECT_TRUE(text.ends_with(R"("TapeSpinRoll":0.1})"));
    EXPECT_EQ(base::FromJson<GameplayTuning>(text), changed);
}

TEST(GameplayTuning, NamesTheFirstValueThatCannotBePlayed) {
    // Some limits hold only while their switch is on: a ball mass of 5 passes until PhysicalBall
    // is set. Where two values are changed at once, the message names the one checked first. For
    // several fields 0 means off and skips the range; ServiceSpotV 13 is 4 m behind the end line
    // at 9, while 9.5 is only half a metre.
    const struct {
        void (*Change)(GameplayTuning&);
        const char* Problem;
    } cases[] = {
        {[](auto&) {}, ""},
        {[](auto& t) { t.PhysicalBall = t.BackRowAttack = t.ApproachRunThrough = t.UserSpikePowerRisk = true; }, ""},
        {[](auto& t) { t.BallMass = 5; }, ""},
        {[](auto& t) { t.BallMass = 5, t.PhysicalBall = true; }, "Ball mass or air density out of range"},
        {[](auto& t) { t.PassFlightTime = 0, t.ServeJumpApproach = 9; },
         "Tuning value PassFlightTime must be positive, was 0"},
        {[](auto& t) { t.SetFacingDegrees = 90.5f; }, "SetFacingDegrees 90.5 outside 0..90"},
        {[](auto& t) { t.FastSetFlightTime = t.HighSetFlightTime; },
         "Fast set must be slower than middle quick and faster than high set"},
        {[](auto& t) { t.UserServePowerPace = t.UserServeLevels = true; }, ""},
        {[](auto& t) { t.UserServeLevels = true; },
         "The player's serve levels are out of range (D-786): a harder serve never leaves more room over the tape"},
        {[](auto& t) { t.UserSpikeLevels = true; },
         "The player's spike levels are out of range (D-787): HARD starts below PERFECT, which ends at the long edge"},
        {[](auto& t) { t.CoverCloseDepth = 0, t.ServiceSpotV = 13, t.JumpServeTossLead = 1; }, ""},
        {[](auto& t) { t.CoverCloseDepth = 3; },
         "CoverCloseDepth must be 0 (off) or within 3.8..5.8 m: between the close cover places and the deep lanes"},
        {[](auto& t) { t.ServiceSpotV = 9.5f; }, "ServiceSpotV must be 0 or 1..4 m behind the end line"},
        {[](auto& t) { t.JumpServeTossLead = 0.5f; }, "JumpServeTossLead must be 0 or within 0.9..1.3 s"},
        {[](auto& t) { t.ServeGoForItRate = 1.2f; }, "Tuning value ServeGoForItRate must be within 0..1, was 1.2"},
    };
    for (const auto& [change, problem] : cases) {
        GameplayTuning tuning;
        change(tuning);
        EXPECT_EQ(ProblemOf(tuning), problem);
    }
}

TEST(GameplayTuning, ZeroMeansTheUsualValue) {
    GameplayTuning tuning;
    // HeadShotHeight wins if set, then KnockDownHeight, then 1.45.
    EXPECT_EQ(tuning.HeadShotAbove(), 1.45f);
    tuning.KnockDownHeight = 1.8f;
    EXPECT_EQ(tuning.HeadShotAbove(), 1.8f);
    tuning.HeadShotHeight = 2;
    EXPECT_EQ(tuning.HeadShotAbove(), 2);
    EXPECT_EQ(tuning.BlockSpotDepth(), 0.6f);

    tuning.BlockSoftChance = 0.2f;
    // Without a value for the best, skill makes no difference.
    EXPECT_EQ(tuning.SoftChanceFor(0.9f), 0.2f);
    tuning.BlockSoftChanceAtBest = 0.6f;
    // Halfway from 0.2 to 0.6 is 0.4. A skill of 3 counts as 1 and gives 0.6.
    EXPECT_FLOAT_EQ(tuning.SoftChanceFor(0.5f), 0.4f);
    EXPECT_FLOAT_EQ(tuning.SoftChanceFor(3), 0.6f);
}

} // namespace
} // namespace gameplay
