/*
 * Checks a set of tuning values for use together and derives the soft block chance from a skill.
 * Validate passes the same values through one group of checks after another and changes none of
 * them. Many limits are other values of the set, so raising one number can make another invalid,
 * even one in a different group. Features with a switch are checked only while it is on, and some
 * values use zero or a negative number to mean that a feature is off or falls back on another
 * value.
 */
#include "gameplay/core/GameplayTuning.h"

#include <cmath>

#include "base/Errors.h"
#include "base/Format.h"
#include "base/Numbers.h"

namespace gameplay {
namespace {

using base::Require;
using Tuning = GameplayTuning;

/// Not-a-number lies within nothing.
bool Within(float value, float min, float max) { return value >= min && value <= max; }
// For values without an upper limit: infinity is refused by name, and not-a-number already fails
// the comparison.
bool Above(float value, float min) { return value > min && std::isfinite(value); }
// For values where zero has a meaning of its own outside the range. With 0.25..0.9, both 0 and
// 0.25 pass but 0.1 does not.
bool ZeroOrWithin(float value, float min, float max) { return value == 0.0f || Within(value, min, max); }

// Runs only while PhysicalBall is on, so these values may be anything when it is off.
void ValidateBall(const Tuning& t) {
    // Air density may be zero, but the mass has a lower limit above zero.
    Require(Within(t.BallMass, 0.2f, 0.35f) && Within(t.AirDensity, 0.0f, 1.5f),
            "Ball mass or air density out of range");
    // The low coefficient is the ceiling of the high one: with 0.5 for low, 0.6 for high is
    // refused. The speed and width limits are open, so a crisis speed of exactly 5 or 40 fails.
    Require(Within(t.DragCoefficientLow, 0.0f, 1.0f) && Within(t.DragCoefficientHigh, 0.0f, t.DragCoefficientLow) &&
                t.DragCrisisSpeed > 5.0f && t.DragCrisisSpeed < 40.0f && t.DragCrisisWidth > 0.1f &&
                t.DragCrisisWidth < 10.0f,
            "Drag model out of range");
    // The width must be above 0.5, which keeps it well away from zero.
    Require(Within(t.LiftSlope, 0.0f, 3.0f) && Within(t.LiftMax, 0.0f, 0.6f) && t.KnuckleSpeedWidth > 0.5f &&
                t.KnuckleSpeedWidth < 20.0f,
            "Lift model out of range");
    // A knuckle of 0 leaves both speeds unchecked. Otherwise the soft speed must be strictly below
    // the firm one, so 12 and 12 are refused while 12 and 18 pass.
    Require(Within(t.FloatServeKnuckle, 0.0f, 0.3f) &&
                (t.FloatServeKnuckle == 0.0f ||
                 (t.FloatKnuckleSoftSpeed >= 5.0f && t.FloatKnuckleSoftSpeed < t.FloatKnuckleFirmSpeed &&
                  t.FloatKnuckleFirmSpeed <= 40.0f)),
            "Float serve knuckle out of range (D-485)");
    // Each of these may be zero, the half-life included, so code that divides by it has to handle
    // zero itself.
    Require(Within(t.SpikeCutSpin, 0.0f, 1.0f) && Within(t.SpinHalfLife, 0.0f, 600.0f) &&
                Within(t.ServeTopspin, 0.0f, 120.0f) && Within(t.SpikeTopspin, 0.0f, 150.0f),
            "Spin out of range");
    // All three are shares, so none may go beyond 1.
    Require(Within(t.ReboundSpinKept, 0.0f, 1.0f) && Within(t.SpinTransfer, 0.0f, 1.0f) &&
                Within(t.TapeSpinRoll, 0.0f, 1.0f),
            "Spin contacts out of range");
}

// Heights, flight times, durations and speeds that mostly need only be positive, mixed with a few
// that are tied to each other. The delays checked here are put in order later, by ValidatePauses.
void ValidateContacts(const Tuning& t) {
    // The test stands outside Require so that the message, which holds the actual value, is built
    // only on failure.
    if (!Within(t.SetFacingDegrees, 0.0f, 90.0f))
        Require(false, base::Format("{0} {1} outside 0..90", "SetFacingDegrees", t.SetFacingDegrees));
    if (!Within(t.FrontSetNetDistance, 0.0f, 9.0f))
        Require(false, base::Format("{0} {1} outside 0..9", "FrontSetNetDistance", t.FrontSetNetDistance));
    Tuning::Positive(t.ReceiveContactHeight, "ReceiveContactHeight");
    Tuning::Positive(t.SetterContactHeight, "SetterContactHeight");
    Tuning::Positive(t.PassFlightTime, "PassFlightTime");
    // The pass flight is the upper end, so a PassFlightTime under 0.4 fails here whatever the
    // rebound flight is.
    Require(Within(t.ShankReboundFlight, 0.4f, t.PassFlightTime),
            "ShankReboundFlight must be within 0.4..PassFlightTime");
    Tuning::Positive(t.ShankReboundPaceSpan, "ShankReboundPaceSpan");
    Tuning::Positive(t.HighSetFlightTime, "HighSetFlightTime");
    Tuning::Positive(t.QuickSetFlightTime, "QuickSetFlightTime");
    // Both comparisons are strict: 0.5, 0.8 and 1.2 pass, but two equal times do not.
    // FastSetFlightTime needs no positive check of its own, since it must exceed the quick time,
    // which has just had one.
    Require(t.QuickSetFlightTime < t.FastSetFlightTime && t.FastSetFlightTime < t.HighSetFlightTime,
            "Fast set must be slower than middle quick and faster than high set");
    Tuning::Positive(t.TipFlightTime, "TipFlightTime");
    Tuning::Positive(t.FreeBallFlightTime, "FreeBallFlightTime");
    Tuning::Positive(t.ServePromptDuration, "ServePromptDuration");
    Tuning::Positive(t.DeadBallDelay, "DeadBallDelay");
    Tuning::Positive(t.MaxDeadBallSeconds, "MaxDeadBallSeconds");
    Tuning::Positive(t.MaxCelebrationSeconds, "MaxCelebrationSeconds");
    Tuning::Positive(t.CelebratedRallySeconds, "CelebratedRallySeconds");
    Tuning::Positive(t.BigKillSpeed, "BigKillSpeed");
    Tuning::Positive(t.BigDigSpeed, "BigDigSpeed");
    // The speed matters only while hard rebounds are dug, so zero is accepted when the switch is
    // off.
    if (t.DigHardRebounds) Tuning::Positive(t.HardReboundSpeed, "HardReboundSpeed");
}

// Mostly independent ranges in metres, seconds and shares, each with its own message so that a
// failure names the value. Only the perfect pass zone depends on another value.
void ValidateDefence(const Tuning& t) {
    Require(Within(t.CoverReadsBlock, 0.0f, 1.0f) && Within(t.CoverTighten, 0.0f, 1.5f),
            "CoverReadsBlock must be within 0..1 and CoverTighten within 0..1.5 m");
    Require(Within(t.TempoBlockRead, 0.0f, 1.0f), "TempoBlockRead must be within 0..1");
    // Zero is an ordinary end of this range, not an exception to it: a small reach such as 0.1 is
    // valid too.
    Require(Within(t.BlockPancakeReach, 0.0f, 4.0f), "BlockPancakeReach must be 0 (no limit) or within 0..4 m");
    Require(Within(t.UserBlockPancakeReach, 0.0f, 4.0f),
            "UserBlockPancakeReach must be 0 (the side's own limit) or within 0..4 m");
    Require(Within(t.LastChanceReflexShare, 0.0f, 1.0f), "LastChanceReflexShare must be within 0..1");
    Require(Within(t.UserChaseReadShare, 0.0f, 1.0f), "UserChaseReadShare must be within 0..1");
    Require(Within(t.UserChaseStopsShort, 0.0f, 2.0f), "UserChaseStopsShort must be within 0..2 m");
    Require(Within(t.SaveReachBeyondZone, 0.0f, 3.0f), "SaveReachBeyondZone must be within 0..3 m");
    Require(Within(t.UserLatePassRoom, 0.0f, 0.1f), "UserLatePassRoom must be within 0..0.1 s");
    // Unlike the shares above, a quality of exactly 0 is refused, hence the open lower end in
    // place of Within.
    Require(t.UserLatePassQuality > 0.0f && t.UserLatePassQuality <= 1.0f, "UserLatePassQuality must be within 0..1");
    Require(Within(t.UserOrangePassRoom, 0.0f, 0.3f), "UserOrangePassRoom must be within 0..0.3 s");
    Require(Within(t.UserReceptionSlowSeconds, 0.0f, 2.0f), "UserReceptionSlowSeconds must be within 0..2 s");
    Require(t.UserOrangePassQuality > 0.0f && t.UserOrangePassQuality <= 1.0f,
            "UserOrangePassQuality must be within 0..1");
    // Zero hands the choice to the core. Any other zone must also hold the late room: with a
    // UserLatePassRoom of 0.08, a zone of 0.06 is refused although it lies in 0.05..0.35.
    Require(t.UserPerfectPassZone == 0.0f ||
                (Within(t.UserPerfectPassZone, 0.05f, 0.35f) && t.UserPerfectPassZone >= t.UserLatePassRoom),
            "UserPerfectPassZone must be 0 (the core's) or within 0.05..0.35 s and no shorter than UserLatePassRoom");
}

// Conditions that begin with a negated switch pass at once while the feature is off, so values of
// an unused feature do not block a match.
void ValidateBlock(const Tuning& t) {
    Require(!t.ReadBlockDouble || (Within(t.ReadBlockDoubleInset, 0.0f, 1.0f) && Within(t.LoneBlockInset, 0.0f, 1.0f)),
            "Read block insets must be within 0..1 m");
    // The read error is allowed a much wider range than the seam, 1.5 m against 0.6 m.
    Require(Within(t.BlockReadError, 0.0f, 1.5f) && Within(t.BlockSeamMax, 0.0f, 0.6f),
            "BlockReadError must be within 0..1.5 m and BlockSeamMax within 0..0.6 m");
    Require(Within(t.HitterReadsBlockLead, 0.0f, 0.6f), "HitterReadsBlockLead must be within 0..0.6 s");
    // The reach must be above zero, while the least flight has no upper limit and may be zero.
    Require(!t.LateBlockJump ||
                (t.LateBlockJumpReach > 0.0f && t.LateBlockJumpReach <= 3.0f && t.LateBlockJumpMinFlight >= 0.0f),
            "LateBlockJumpReach must be within 0..3 m");
    // The gap between 0 and 0.25 is deliberate in the check: a depth of 0.1 is neither off nor a
    // valid stand.
    Require(ZeroOrWithin(t.BlockStandDepth, 0.25f, 0.9f), "BlockStandDepth must be 0 or within 0.25..0.9 m");
    Require(Within(t.BlockHandsOverNet, 0.0f, 0.5f), "BlockHandsOverNet must be within 0..0.5 m");
    // The arm value is a ratio to height, so at 0.5 an athlete of 2 m has an arm of 1 m.
    Require(!t.BlockArmReach || (Within(t.ArmPerHeight, 0.3f, 0.6f) && Within(t.BlockShoulderLean, 0.0f, 0.4f)),
            "ArmPerHeight must be within 0.3..0.6 and BlockShoulderLean within 0..0.4 m");
    // Both are angles in degrees, although the neighbouring lean of the shoulder is a length in
    // metres.
    Require(Within(t.BlockPressMax, 0.0f, 60.0f) && Within(t.BlockLateLean, 0.0f, 60.0f),
            "Block press and lean must be within 0..60 degrees");
    // Ten values share one message, so a failure here does not tell which of them is wrong. The
    // first three are chances within 0..1; the rest are heights, speeds, times and distances.
    Require(Within(t.BlockSoftChance, 0.0f, 1.0f) && Within(t.BlockThroughChance, 0.0f, 1.0f) &&
                Within(t.HeadShotChance, 0.0f, 1.0f) && Within(t.HeadShotHeight, 0.0f, 3.0f) &&
                Within(t.HeadShotSpeed, 0.0f, 40.0f) && Within(t.KnockDownHeight, 0.0f, 3.0f) &&
                Within(t.DuelBlockInset, 0.0f, 2.0f) && Within(t.HitterBusyGrace, 0.0f, 3.0f) &&
                Within(t.BlockerRiseGrace, 0.0f, 3.0f) && Within(t.BlockExchangeReach, 0.0f, 9.0f),
            "D-723 block duel values out of range");
    // The timing spread is in seconds, so its upper end of 0.2 equals 12 steps of the match.
    Require(Within(t.BlockDriftCarry, 0.0f, 1.0f) && Within(t.BlockTimingSpread, 0.0f, 0.2f),
            "BlockDriftCarry must be within 0..1 and BlockTimingSpread within 0..0.2 s");
}

// Two features, each with its own switch, yet the second uses BroadJumpMax from the first as a
// limit.
void ValidateApproach(const Tuning& t) {
    // Acceleration and braking start at 1, not 0, so neither can be switched off by its value. The
    // plant speed may be 0.
    Require(!t.ApproachRunThrough ||
                (Within(t.ApproachRunAccel, 1.0f, 20.0f) && Within(t.ApproachPlantSpeed, 0.0f, 4.0f) &&
                 Within(t.ApproachPlantBrake, 1.0f, 20.0f) && Within(t.ApproachRunMargin, 0.0f, 0.5f) &&
                 Within(t.ApproachRunSlack, 0.0f, 0.5f) && Within(t.BroadJumpMax, 0.3f, 1.5f) &&
                 Within(t.SpikeBroadJump, 0.0f, 1.0f) && Within(t.TipBroadJump, 0.0f, 1.0f)),
            "Run-through approach out of range (D-339)");
    // The run must start at least 1.5 m behind the contact: a contact at 3.0 needs an approach
    // from 4.5..8.0. The back-row leap may not be shorter than BroadJumpMax, which is therefore
    // read even when the run-through approach is off.
    Require(!t.BackRowAttack ||
                (Within(t.BackRowContactV, 1.5f, 4.0f) && Within(t.BackRowApproachV, t.BackRowContactV + 1.5f, 8.0f) &&
                 Within(t.BackRowOutsideU, 0.0f, 4.5f) && Within(t.BackRowSetWeight, -2.0f, 2.0f) &&
                 Within(t.BackRowBlockSpeed, 8.0f, 40.0f) && Within(t.BackRowBroadJumpMax, t.BroadJumpMax, 2.5f) &&
                 Within(t.BackRowSetScatterMax, 0.0f, 1.5f)),
            "Back-row attack out of range (D-504)");
}

// Answers instead of failing, so that the caller can join it with the switch and give one message
// for the whole group.
bool IsServePaceValid(const Tuning& t) {
    // Power rises from soft to hard while the room over the tape falls: with a soft clearance of
    // 0.8, the hard one must lie in 0..0.8. The jump serve is held to ServeJumpNetClearance
    // instead. A negative hard start clearance skips its own check; otherwise it must lie between
    // the hard and the soft clearance.
    return t.UserServeSoftPower >= 0.5f && t.UserServeSoftPower < 1.0f &&
           Within(t.UserServeHardPower, t.UserServeSoftPower, 1.0f) && Within(t.UserServeSoftClearance, 0.0f, 2.0f) &&
           Within(t.UserServeHardClearance, 0.0f, t.UserServeSoftClearance) &&
           Within(t.UserJumpServeHardClearance, 0.0f, t.ServeJumpNetClearance) &&
           Within(t.UserServeElevationSigma, 0.0f, 8.0f) && Within(t.UserJumpServeElevationSigma, 0.0f, 8.0f) &&
           Within(t.UserServeReadDelay, 0.0f, 0.6f) && Within(t.UserServePassPenalty, 0.0f, 0.6f) &&
           Within(t.UserServeStrayCurve, 1.0f, 4.0f) && Within(t.UserServeLowStray, 0.0f, 1.0f) &&
           (t.UserServeHardStartClearance < 0.0f ||
            Within(t.UserServeHardStartClearance, t.UserServeHardClearance, t.UserServeSoftClearance));
}

bool AreServeLevelsValid(const Tuning& t) {
    // PERFECT ends where the ball goes out: with an edge of 0.95 and a width of 0.05 it starts at
    // 0.90, and the HARD starts must lie below that.
    const float perfectFrom = t.UserPowerOutAbove - t.UserServePerfectWidth;
    // The levels build on the serve pace, so that switch must be on as well. The pace check runs
    // first and has then covered the hard power and soft clearance used here as limits. The start
    // rooms of the jump serve cap its perfect rooms and are themselves capped at 2 by the last two
    // conditions.
    return t.UserServePowerPace && t.UserServePerfectWidth > 0.0f && t.UserServePerfectWidth <= 0.1f &&
           t.UserServeHardPower <= t.UserServeLowHardPower && t.UserServeLowHardPower < perfectFrom &&
           t.UserJumpServeFromLow < perfectFrom &&
           Within(t.UserJumpServeFromHigh, t.UserServeHardPower, t.UserJumpServeFromLow) &&
           Within(t.UserServeRampTop, 0.0f, 1.0f) && Within(t.UserServePerfectReadLow, 0.0f, 0.6f) &&
           Within(t.UserServePerfectReadHigh, 0.0f, 0.6f) && Within(t.UserJumpServePerfectReadLow, 0.0f, 0.6f) &&
           Within(t.UserJumpServePerfectReadHigh, 0.0f, 0.6f) && Within(t.UserServePerfectPenaltyLow, 0.0f, 0.6f) &&
           Within(t.UserServePerfectPenaltyHigh, 0.0f, 0.6f) &&
           Within(t.UserServePerfectRoomLow, 0.0f, t.UserServeSoftClearance) &&
           Within(t.UserServePerfectRoomHigh, 0.0f, t.UserServeSoftClearance) &&
           Within(t.UserJumpServePerfectRoomLow, 0.0f, t.UserJumpServeStartRoomLow) &&
           Within(t.UserJumpServePerfectRoomHigh, 0.0f, t.UserJumpServeStartRoomHigh) &&
           t.UserJumpServeStartRoomLow <= 2.0f && t.UserJumpServeStartRoomHigh <= 2.0f;
}

bool AreSpikeLevelsValid(const Tuning& t) {
    // Needs the spike risk switch too, yet its hard miss and hard scatter must be exactly zero. A
    // set of values that turns the levels on has to clear those two, or it is refused.
    return t.UserSpikePowerRisk && t.UserSpikePerfectWidth > 0.0f && t.UserSpikePerfectWidth <= 0.1f &&
           Within(t.UserSpikePerfectPace, 0.0f, 0.2f) && t.UserSpikeHardPower <= t.UserSpikeLowHardPower &&
           t.UserSpikeLowHardPower < t.UserPowerOutAbove - t.UserSpikePerfectWidth && t.UserSpikeRatingFloor >= 0.0f &&
           t.UserSpikeRatingFloor < 1.0f && t.UserSpikeHardMiss == 0.0f && t.UserSpikeHardScatter == 0.0f;
}

bool IsBarRoomValid(const Tuning& t) {
    // Both zero means the feature is off. If only one is zero the check below refuses it, because
    // the low room must be at least 0.3 and the high one no smaller.
    if (t.UserBarRoomLow == 0.0f && t.UserBarRoomHigh == 0.0f) return true;
    // The green part must end more than 0.05 before the room does, which leaves a strip above it.
    // With a low room of 0.5, a green of 0.44 passes and 0.46 does not.
    return Within(t.UserBarRoomLow, 0.3f, t.UserBarRoomHigh) && t.UserBarRoomHigh < 1.0f && t.UserBarGreenLow >= 0.0f &&
           t.UserBarGreenLow < t.UserBarRoomLow - 0.05f && t.UserBarGreenHigh >= 0.0f &&
           t.UserBarGreenHigh < t.UserBarRoomHigh - 0.05f;
}

bool IsSpikeRiskValid(const Tuning& t) {
    // For a poor set the hard zone may start earlier but not later, and it must have some length.
    // With an edge of 0.95 and a hard power of 0.85, a poor start of 0.75 and a poor edge of 0.90
    // pass.
    return t.UserSpikeHardPower >= 0.7f && t.UserSpikeHardPower < t.UserPowerOutAbove &&
           Within(t.UserSpikeGoodSet, 0.0f, 1.0f) && Within(t.UserSpikePoorHard, 0.7f, t.UserSpikeHardPower) &&
           t.UserSpikePoorHard < t.UserSpikePoorEdge && t.UserSpikePoorEdge <= t.UserPowerOutAbove &&
           Within(t.UserSpikeHardMiss, 0.0f, 0.5f) && Within(t.UserSpikeHardScatter, 0.0f, 4.0f) &&
           Within(t.UserSpikeHardDig, 0.0f, 0.6f);
}

// The order helps to read a failure: the serve pace comes before the serve levels that build on
// it. The helpers return a plain answer, and the switches are tested here.
void ValidateUserBars(const Tuning& t) {
    Require(Within(t.UserSpikeErrorScale, 0.0f, 1.0f), "UserSpikeErrorScale must be within 0..1");
    Require(Within(t.UserServeErrorScale, 0.0f, 1.0f), "UserServeErrorScale must be within 0..1");
    Require(!t.UserServePowerPace || IsServePaceValid(t),
            "The player's serve pace is out of range (D-448): a harder serve never leaves more room over the tape");
    Require(!t.UserServeLevels || AreServeLevelsValid(t),
            "The player's serve levels are out of range (D-786): a harder serve never leaves more room over the tape");
    // The lower limit of the hard power is not part of this check; it comes from the spike risk
    // check below, which the levels force to be active.
    Require(!t.UserSpikeLevels || AreSpikeLevelsValid(t),
            "The player's spike levels are out of range (D-787): HARD starts below PERFECT, which ends at the long "
            "edge");
    // These are checked whether or not the levels are on. The two clearances have only an upper
    // limit here, the first being the soft serve's own, while the other values are within fixed
    // ranges from zero.
    Require(Within(t.UserServePerfectExtraRead, 0.0f, 0.4f) && Within(t.UserServePerfectExtraPenalty, 0.0f, 0.5f) &&
                Within(t.UserSpikePerfectDig, 0.0f, 0.5f) && Within(t.UserSpikePerfectRead, 0.0f, 0.4f) &&
                Within(t.UserSpikePerfectFirmLoss, 0.0f, 0.5f) &&
                t.UserServePerfectClearance <= t.UserServeSoftClearance && t.UserJumpServePerfectClearance <= 2.0f,
            "PERFECT's extras are out of range (D-789)");
    Require(IsBarRoomValid(t),
            "The player's bar room is out of range (D-788): a better card never has less of the bar in play, and HARD "
            "always has some");
    Require(!t.UserSpikePowerRisk || IsSpikeRiskValid(t), "The player's spike risk is out of range (D-451)");
    Require(Within(t.UserAimMargin, 0.0f, 1.5f), "UserAimMargin must be within 0..1.5 m");
    // Has no lower limit because any negative value selects the serve's margin; Within would
    // refuse that choice.
    Require(t.UserSpikeAimMargin <= 1.5f, "UserSpikeAimMargin must be negative (the serve's) or within 0..1.5 m");
}

// Distances between athletes and the places they take, all in metres.
void ValidatePlaces(const Tuning& t) {
    Require(Within(t.AthleteSpacing, 0.0f, 1.2f), "AthleteSpacing must be within 0..1.2 m");
    // Blockers may stand closer together than others but never need more room. A general spacing
    // of 0 forces this one to 0 as well.
    Require(Within(t.BlockerSpacing, 0.0f, t.AthleteSpacing), "BlockerSpacing must be within 0..AthleteSpacing");
    Require(Within(t.PlaceDeadZone, 0.0f, 1.0f), "PlaceDeadZone must be within 0..1 m");
    // Values between 0 and 3.8 are refused, since a depth there would fall among the close cover
    // places.
    Require(ZeroOrWithin(t.CoverCloseDepth, 3.8f, 5.8f),
            "CoverCloseDepth must be 0 (off) or within 3.8..5.8 m: between the close cover places and the deep lanes");
    // Limits how far one correction may move an athlete, so overlapping athletes drift apart over
    // several steps.
    Require(Within(t.AthleteSpacingStep, 0.0f, 0.1f),
            "AthleteSpacingStep must be within 0..0.1 m: spacing is never a teleport");
}

// Checks the pauses between rallies and the slow motion. The upper limits on dead time rely on
// ValidateContacts, which runs earlier and requires each of them to be positive.
void ValidatePauses(const Tuning& t) {
    Require(Within(t.BigDigQuality, 0.0f, 1.0f), "BigDigQuality must be within 0..1");
    Tuning::Positive(t.ImpactSlowSeconds, "ImpactSlowSeconds");
    // The lower end of the scales here equals the smallest time scale that GameplayClock keeps; a
    // lower one would be raised to it by SetTimeScale.
    Require(Within(t.ImpactSlowScale, 0.25f, 1.0f), "ImpactSlowScale must be within 0.25..1");
    // Together with the next check this orders the three times: 1.5, 3 and 5 pass, but a
    // celebration limit of 2 with a dead ball limit of 3 does not.
    Require(t.MaxDeadBallSeconds >= t.DeadBallDelay, "MaxDeadBallSeconds must be at least DeadBallDelay");
    Require(t.MaxCelebrationSeconds >= t.MaxDeadBallSeconds,
            "MaxCelebrationSeconds must be at least MaxDeadBallSeconds");
    // The limit is on the sum, because full skill adds its whole share: 20 + 12 passes and 20 + 13
    // does not.
    Require(t.SpikeBaseSpeed >= 8.0f && t.SpikeBaseSpeed + t.SpikeSkillSpeed <= 32.0f, "Spike speed outside 8..32 m/s");
    Require(Within(t.DecisionSlowdownScale, 0.25f, 1.0f), "DecisionSlowdownScale must be within 0.25..1");
    Require(Within(t.ActionSlowdownScale, 0.25f, 1.0f), "ActionSlowdownScale must be within 0.25..1");
    // Zero is allowed for both transitions, unlike the impact slow time, which must be positive.
    Require(Within(t.SlowMotionReturnSeconds, 0.0f, 2.0f), "SlowMotionReturnSeconds must be within 0..2");
    Require(Within(t.SlowMotionEnterSeconds, 0.0f, 2.0f), "SlowMotionEnterSeconds must be within 0..2");
    Require(Within(t.ActionSlowdownLeadIn, 0.0f, 1.0f), "ActionSlowdownLeadIn must be within 0..1");
    Require(Within(t.SetChoiceSlowFraction, 0.0f, 1.0f), "SetChoiceSlowFraction must be within 0..1");
}

// Windows and leads of the timed actions, in seconds, with a few qualities and scales among them.
void ValidateTiming(const Tuning& t) {
    Require(Within(t.RelaxedReceiveWindow, 0.45f, 1.2f), "RelaxedReceiveWindow must be within 0.45..1.2");
    Require(Within(t.RelaxedAttackWindow, 0.45f, 1.2f), "RelaxedAttackWindow must be within 0.45..1.2");
    Require(Within(t.UserDigReadableSeconds, 0.0f, 1.0f), "UserDigReadableSeconds must be within 0..1");
    // Shares the 0.25 floor of the other slowdowns, so the clock can follow it without clamping.
    Require(Within(t.UserDigSlowFloor, 0.25f, 1.0f), "UserDigSlowFloor must be within 0.25..1");
    Require(Within(t.UserEarlySwingQuality, 0.0f, 1.0f), "UserEarlySwingQuality must be within 0..1");
    Require(Within(t.UserDiveTapWindow, 0.0f, 0.35f), "UserDiveTapWindow must be within 0..0.35");
    // The wind-up may be short but never zero.
    Require(Within(t.UserDiveShortestWindUp, 0.08f, 0.38f), "UserDiveShortestWindUp must be within 0.08..0.38");
    Require(Within(t.BlockOutRunScale, 0.0f, 2.0f), "BlockOutRunScale must be within 0..2");
    Require(Within(t.UserDefenceRunScale, 0.0f, 2.0f), "UserDefenceRunScale must be within 0..2");
    Require(t.AttackWindowBefore > 0.0f, "AttackWindowBefore must be positive");
    // Strictly inside: with 0.2 s before the ideal moment, a lead of 0.2 is refused and 0.15
    // passes. The check above makes sure that there is a window to fall into.
    Require(t.AttackIdealLead > 0.0f && t.AttackIdealLead < t.AttackWindowBefore,
            "AttackIdealLead must fall inside the attack window");
    Require(Within(t.SkilledSetExcellentBonus, 0.0f, 0.15f),
            "Skilled set excellent bonus must be within 0..0.15 seconds");
    // No upper limit is set, but infinity is still refused.
    Require(Above(t.ComfortableSetPreparationSlack, 0.0f),
            "Comfortable set preparation slack must be finite and positive");
}

// Court limits follow from halves of 9 m by 9 m: 4.5 to a sideline from the middle, 9 from the net
// to the end line.
void ValidateServe(const Tuning& t) {
    // The sideline itself is allowed for a lane, whereas the serve targets below must lie strictly
    // inside.
    Require(t.LaneOutsideU > 0.0f && t.LaneOutsideU <= 4.5f, "LaneOutsideU must be within the court");
    Require(t.IdlePromptLimit >= 1, "IdlePromptLimit must be at least 1");
    Require(t.FastPassThreshold > 0.0f && t.FastPassThreshold <= 1.0f, "FastPassThreshold must be within 0..1");
    Require(Within(t.SeamHesitationSeconds, 0.0f, 1.0f), "SeamHesitationSeconds must be within 0..1 seconds");
    Require(Above(t.SeamWidthMetres, 0.0f), "SeamWidthMetres must be positive");
    Require(Within(t.ServePowerErrorGain, 0.0f, 2.0f), "ServePowerErrorGain must be within 0..2");
    Tuning::Rate(t.ServeGoForItRate, "ServeGoForItRate");
    Tuning::Rate(t.ServeJumpRate, "ServeJumpRate");
    // Both ends are open, so the aim can be neither on the net nor on the end line.
    Require(t.ServeGoForItDepth > 0.0f && t.ServeGoForItDepth < 9.0f,
            "ServeGoForItDepth must be inside the opponent court");
    Require(t.ServeGoForItWidth > 0.0f && t.ServeGoForItWidth < 4.5f,
            "ServeGoForItWidth must be inside the opponent court");
    // A gain of 1 makes the jump serve as accurate as the standing one; anything less would make
    // it more accurate.
    Require(Within(t.ServeJumpErrorGain, 1.0f, 3.0f),
            "ServeJumpErrorGain must be within 1..3: a jump serve is never more accurate than a standing one");
    // The standing serve's clearance is the ceiling: with 0.6 there, a jump clearance of 0.7 is
    // refused.
    Require(Within(t.ServeJumpNetClearance, 0.0f, t.ServeNetClearance),
            "ServeJumpNetClearance must be within 0..ServeNetClearance: a jump serve is never slower than a standing "
            "one");
    Tuning::Positive(t.ServeJumpContactLift, "ServeJumpContactLift");
    // The lower end is plain gravity, so topspin can add to the fall but not take away from it.
    Require(Within(t.ServeJumpTopspinGravity, 9.81f, 25.0f),
            "ServeJumpTopspinGravity must be within g..25: topspin only ever pulls a ball down");
    Require(Within(t.ServeJumpMinFlight, 0.4f, 0.85f),
            "ServeJumpMinFlight must be within 0.4..0.85 s: a jump serve is never slower than a standing one");
    Require(ZeroOrWithin(t.JumpServeTossLead, 0.9f, 1.3f), "JumpServeTossLead must be 0 or within 0.9..1.3 s");
    Require(Within(t.FormationTravelSpeed, 0.0f, 8.0f), "FormationTravelSpeed must be within 0..8 m/s");
    // Has a lower limit above zero, while the travel speed before it may be 0.
    Require(Within(t.FormationBrakeSeconds, 0.05f, 1.0f), "FormationBrakeSeconds must be within 0.05..1 s");
    // Counted from the net, so the end line is at 9 and a spot at 10.5 is 1.5 m behind it.
    Require(ZeroOrWithin(t.ServiceSpotV, 10.0f, 13.0f), "ServiceSpotV must be 0 or 1..4 m behind the end line");
    Require(Within(t.ServeJumpApproach, 0.0f, 2.5f), "ServeJumpApproach must be within 0..2.5 m");
}

} // namespace

// Each group gets the whole set, since some limits cross groups: the serve pace check reads a jump
// clearance that ValidateServe checks only at the end.
void GameplayTuning::Validate() const {
    if (PhysicalBall) ValidateBall(*this);
    ValidateContacts(*this);
    ValidateDefence(*this);
    ValidateBlock(*this);
    ValidateApproach(*this);
    ValidateUserBars(*this);
    ValidatePlaces(*this);
    ValidatePauses(*this);
    ValidateTiming(*this);
    ValidateServe(*this);
}

void GameplayTuning::Positive(float value, std::string_view name) {
    // Written as a negation so that not-a-number is refused along with zero and negative values.
    if (!(value > 0.0f))
        throw base::InvalidOperationError(base::Format("Tuning value {0} must be positive, was {1}", name, value));
}

void GameplayTuning::Rate(float value, std::string_view name) {
    // Both ends count as valid, so a rate can mean never or every time.
    if (!Within(value, 0.0f, 1.0f))
        throw base::InvalidOperationError(base::Format("Tuning value {0} must be within 0..1, was {1}", name, value));
}

float GameplayTuning::SoftChanceFor(float blockSkill) const {
    // A negative value at the best skill means that skill plays no part, and each blocker gets the
    // same chance.
    if (BlockSoftChanceAtBest < 0.0f) return BlockSoftChance;
    // With 0.2 at skill 0 and 0.6 at the best, a skill of 0.5 gives 0.4. The clamp makes a skill
    // of 1.3 count as 1, so the chance cannot pass the value at the best.
    return base::Lerp(BlockSoftChance, BlockSoftChanceAtBest, base::Clamp01(blockSkill));
}

} // namespace gameplay
