/*
 * Numbers the motions from 0 without gaps, so that a motion's value can serve as an index below
 * ImportedMotionCount.
 */
#pragma once

#include <cstdint>

namespace presentation {

/// The motions that an animated athlete can play; one clip each.
enum class ImportedMotion : std::int32_t {
    // clang-format off
    Ready = 0, Forward, Back, Left, Right, ForwardLeft, ForwardRight, BackLeft, BackRight, Receive,
    // The explicit tens restart the count. A name inserted within a row pushes that row's last one
    // onto the next row's first number, and the compiler accepts it: one more after Set would make
    // Landing 20, the same as Sprint.
    Set = 10, Spike, Tip, Block, Dive, Dig, Recovery, Serve, JumpServe, Landing,
    Sprint = 20, SprintStart, SprintStop, Idle, ServeIdle, Jog, Celebrate, Disappointed, IdleRelaxed, IdleRest,
    SocialIdle = 30, Walk, WalkStart, WalkStop, DigLeft, DigRight, DigPlatform, FakeJump, ServeIdleOther, Pancake,
    DigStepLeft = 40, DigStepRight, DigStepForwardLeft, DigStepForwardRight, DigAbsorb, BlockReaction, BlockPosture,
    BlockPostureIn, BlockPostureOut, BlockStepTwoLeft,
    BlockStepTwoRight = 50, BlockStepThreeLeft, BlockStepThreeRight, BlockSwingLeft, BlockSwingRight, SpikeForward,
    HappyIdle, HappyIdleOther, HappyGesture, Victory,
    VictoryOther = 60, SadIdle, SadIdleOther, SadIdleThird, SadIdleFourth, BreathingIdle, HitByBall, FallBack,
    FallDown, FallDownOther,
    Excited = 70, FlexCheer, SpinCheer, DanceCheer, YellCheer, LookAroundIdle, Greeting, Beckon, Cheering, Clapping,
    Battlecry = 80, Defeat, Rejected, ShakeHead, LookingIdle, Chatting, DanceHipHop, DanceTwist, DanceSwing,
    DanceSoulSpin,
    Salute = 90, LookOverShoulder, StretchSide, StretchDown, WeightShiftIdle,
    // clang-format on
};
// One more than the last value, WeightShiftIdle at 94. It does not follow the list by itself.
inline constexpr std::int32_t ImportedMotionCount = 95;

} // namespace presentation
