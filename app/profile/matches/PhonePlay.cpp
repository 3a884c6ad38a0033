/*
 * Sets up a match for play on a phone by writing presets into its configuration. ApplyPhonePlay
 * makes sure that both rosters exist, slows their athletes, and then runs the presets in a fixed
 * order over one shared GameplayTuning. Where two presets write the same field, the later one
 * wins, so moving a call can change the game without any error. Small presets are also called from
 * larger ones. AthleteStart gives the time an athlete needs to get going, which the slowdown
 * stores for each athlete.
 */
#include "app/profile/matches/PhonePlay.h"

#include <algorithm>
#include <initializer_list>
#include <limits>

#include "base/Numbers.h"
#include "gameplay/core/DefaultRosters.h"
#include "gameplay/core/MatchConfig.h"

namespace app {

using gameplay::GameplayTuning;
using gameplay::MatchConfig;

namespace {

/// How long a dead ball may last, so that a replay fits in.
constexpr float ReplayDeadBallSeconds = 4.6f;

// Takes pointers to bool members, so one call can set many named switches. It can only turn them
// on; a switch that must be off needs a plain assignment.
void SwitchOn(GameplayTuning& tuning, std::initializer_list<bool GameplayTuning::*> switches) {
    for (const auto name : switches) tuning.*name = true;
}

// Speed is multiplied in place, so a second pass would leave 0.49 of it instead of 0.7. The
// acceleration time is computed afresh from the athlete's reach and does not build up.
void SlowDown(gameplay::TeamRoster& roster) {
    for (int i = 0; i < static_cast<int>(roster.Athletes().size()); ++i) {
        gameplay::AthleteAttributes& athlete = roster.AttributesAt(i);
        athlete.Speed *= PhonePlay::MovementScale;
        athlete.AccelerationSeconds = AthleteStart::Seconds(athlete);
    }
    // The attributes were changed through references, so the roster is checked again as a whole.
    roster.Validate();
}

} // namespace

float AthleteStart::Seconds(const gameplay::AthleteAttributes& athlete, float scale) {
    // A scale of 0 or less skips the formula and gives the default of a new AthleteAttributes,
    // whatever the reach.
    if (scale <= 0.0f) return gameplay::AthleteAttributes{}.AccelerationSeconds;
    // A reach of 2.55 m lies 0.2 m above the reference and adds 0.1 s, which makes 0.45 s, or
    // 0.315 s at the phone scale.
    const float seconds = ReferenceSeconds + (athlete.StandingReach - ReferenceReach) * SecondsPerMetre;
    // The limits apply before the scale. Reaches below 2.05 m or above 2.75 m make no further
    // difference, and at the phone scale the result lies between 0.14 and 0.385 s.
    return base::Clamp(seconds, Quickest, Slowest) * scale;
}

namespace PhonePlay {

void ApplyPhonePlay(MatchConfig& config) {
    config.HumanPlayOrLeaveOutBalls = true;
    // SlowDown dereferences both rosters, so they must be there first. One that is already set is
    // kept. The opponent's is made from its profile, which has to be final by now.
    if (!config.UserRoster) config.UserRoster = gameplay::DefaultRosters::PlayerClub();
    if (!config.OpponentRoster) config.OpponentRoster = gameplay::DefaultRosters::Opponent(config.OpponentProfile);
    SlowDown(*config.UserRoster);
    SlowDown(*config.OpponentRoster);

    GameplayTuning& tuning = config.Tuning;
    tuning.SetFacingDegrees = 70.0f;
    tuning.SetFacesTarget = true;
    ApplyDefenceReach(config);
    config.UserReceivePattern = gameplay::ReceivePattern::Option2;
    config.OpponentReceivePattern = gameplay::ReceivePattern::Option2;
    // Comes before the list below, since ApplyServeLook replaces the two serve pauses that it
    // sets.
    ApplyPcPorts(tuning);
    SwitchOn(tuning, {&GameplayTuning::UserPowerMisses, &GameplayTuning::UserAttackTimingFree,
                      &GameplayTuning::UserSwingClosesOnEmergency, &GameplayTuning::UserServeWhistleAtSpot,
                      &GameplayTuning::UserServeWaits});
    tuning.UserMiddlePowerSlack = 0.12f;
    // The presets run from left to right. ApplyBlockReview has to stay ahead of ApplyBlockDuel,
    // which replaces its BlockPressMax of 40 with 30 and its BlockDriftCarry of 0.4 with 0.15.
    for (const auto apply :
         {ApplyDefenceReview, ApplyNoInputNoTouch, ApplyNoIdlePause, ApplyBlockReview, ApplyEasySwipes, ApplyServeLook,
          ApplyServeMovement, ApplyServeRisk, ApplyFloatServe, ApplySpikeRisk, ApplyStablePlaces, ApplyFastSets,
          ApplyBackRowAttack, ApplyFloorRoom, ApplyBlockSpacing, ApplyBlockOuts, ApplyBlockDuel, ApplyLivePace})
        apply(tuning);
    tuning.MaxDeadBallSeconds = ReplayDeadBallSeconds;
    // Only ever raises this limit: 3 seconds become 4.6, while 6 stay 6. The dead ball's limit
    // above is overwritten either way.
    tuning.MaxCelebrationSeconds = std::max(tuning.MaxCelebrationSeconds, ReplayDeadBallSeconds);
}

// Takes the whole configuration because the reach belongs to the user's team profile, not to the
// tuning. The opponent's profile is left alone.
void ApplyDefenceReach(MatchConfig& config) { config.UserTeamProfile.DigReflexReach = 1.3f; }

void ApplyPcPorts(GameplayTuning& tuning) {
    SwitchOn(tuning, {&GameplayTuning::WaitForCourtReadiness,
                      &GameplayTuning::SerializeLiberoExchange,
                      &GameplayTuning::PhysicalBall,
                      &GameplayTuning::BodyContacts,
                      &GameplayTuning::AccurateDigPlatformPreparation,
                      &GameplayTuning::DigHardRebounds,
                      &GameplayTuning::FrontRowSwitch,
                      &GameplayTuning::BackRowSwitch,
                      &GameplayTuning::ReceiveHidesOpposite,
                      &GameplayTuning::ServerKeepsServe,
                      &GameplayTuning::MeshFlightsNotPlayed,
                      &GameplayTuning::OwnServeReboundLetGo,
                      &GameplayTuning::ChaseWithoutLateDive,
                      &GameplayTuning::BlockReadsCommittedHitter,
                      &GameplayTuning::OwnBallFirst,
                      &GameplayTuning::DiverNotOffered,
                      &GameplayTuning::SetterReleasesOnDig,
                      &GameplayTuning::NetEndsUnstruckActions,
                      &GameplayTuning::MeasuredJumpServeToss,
                      &GameplayTuning::KnockDowns,
                      &GameplayTuning::NetGivesBack,
                      &GameplayTuning::CoverMirrored,
                      &GameplayTuning::AttackIntoNetCalled,
                      &GameplayTuning::ApproachRunThrough,
                      &GameplayTuning::AttackAfterFollowThrough,
                      &GameplayTuning::CombinationRoutes});
    // Written out because SwitchOn cannot clear a switch: a tuning that came with combinations on
    // would keep them. The routes switched on above and the threshold below are set regardless.
    tuning.Combinations = false;
    tuning.CourtReadinessTimeout = 12.0f;
    tuning.CombinationPassThreshold = 0.8f;
    // These two pauses last only when the preset is used by itself. In ApplyPhonePlay they end as
    // 0.05 and 0.25.
    tuning.ServeAiPause = 0.3f;
    tuning.ServeAiPauseSpread = 0.3f;
}

// Sets up how balls are dug, chased and saved. In ApplyPhonePlay no later preset writes these
// fields, so the values here are the ones that the presets leave behind.
void ApplyDefenceReview(GameplayTuning& tuning) {
    SwitchOn(
        tuning,
        {&GameplayTuning::SettledEarlyPassIsPerfect, &GameplayTuning::FirstBallTimedAsPass,
         &GameplayTuning::ReflexBodyDig, &GameplayTuning::Pancakes, &GameplayTuning::PancakePopsUp,
         &GameplayTuning::PancakeSecondIsSave, &GameplayTuning::BlockReadNeedsAttack, &GameplayTuning::StandingDigs,
         &GameplayTuning::StandingDigsFirst, &GameplayTuning::KneelDigs, &GameplayTuning::UserPassReactionOrder,
         &GameplayTuning::BlockPancakeReachBackOnly, &GameplayTuning::LateShortDive, &GameplayTuning::UserLastChanceDig,
         &GameplayTuning::LastChanceOnFeet, &GameplayTuning::ReadyForNetBalls, &GameplayTuning::NetSaveKeepsReflex});
    tuning.DivePenalty = 0.2f;
    tuning.UserChaseReadShare = 0.0f;
    tuning.UserDefenceRunScale = 1.0f;
    tuning.LastChanceReflexShare = 0.25f;
    tuning.UserLatePassRoom = 0.1f;
    tuning.UserLatePassQuality = 0.8f;
    tuning.UserPerfectPassZone = 0.22f;
    tuning.UserOrangePassRoom = 0.2f;
    tuning.UserOrangePassQuality = 0.9f;
    tuning.SaveReachBeyondZone = 0.5f;
    tuning.PancakeAfterReaction = 0.5f;
    tuning.PancakeSetQualityMax = 0.8f;
    // The general reach and the user's are separate fields with the same value; a change to one
    // alone makes them differ.
    tuning.BlockPancakeReach = 1.8f;
    tuning.UserBlockPancakeReach = 1.8f;
    tuning.CoverReadsBlock = 0.85f;
    tuning.CoverTighten = 0.25f;
    tuning.PancakePopFlight = 1.5f;
    tuning.TempoBlockRead = 0.75f;
}

// The widest of three nested presets: it includes ApplyTapOnly, which includes ApplyEarlySwing.
// Calling this one is enough, and a change to an inner preset reaches the outer ones.
void ApplyNoInputNoTouch(GameplayTuning& tuning) {
    ApplyTapOnly(tuning);
    SwitchOn(tuning, {&GameplayTuning::UserSetNeedsChoice, &GameplayTuning::UserAttackNeedsSwipe,
                      &GameplayTuning::UserBlockNeedsTap});
}

// Covers digs, dives, first balls and block touches. The needs for a set choice, an attack swipe
// and a block tap are added by ApplyNoInputNoTouch, so this preset alone leaves those three as
// they were.
void ApplyTapOnly(GameplayTuning& tuning) {
    SwitchOn(tuning,
             {&GameplayTuning::UserDigsNeedTap, &GameplayTuning::UserDiveOnTap, &GameplayTuning::UserSlowUntilTouch,
              &GameplayTuning::UserSlowInOnePiece, &GameplayTuning::UserTouchStartsOnTap,
              &GameplayTuning::UserDiveTapToTheLast, &GameplayTuning::UserFirstBallNeedsTap,
              &GameplayTuning::UserTapStaysWithBall, &GameplayTuning::UserBlockTouchNeedsNewTap,
              &GameplayTuning::UserSlowOnlyWhenGreen, &GameplayTuning::UserPassBandsInRealTime});
    tuning.UserDigReadableSeconds = 0.45f;
    tuning.UserDigSlowFloor = 0.4f;
    tuning.UserDiveTapWindow = 0.28f;
    ApplyEarlySwing(tuning);
}

void ApplyEarlySwing(GameplayTuning& tuning) {
    tuning.UserAttackWaitsForWindow = true;
    tuning.UserEarlySwingQuality = 0.35f;
}

// The largest 32-bit number serves as no limit at all, so the field needs no special value for
// "off". Code that adds to it would overflow.
void ApplyNoIdlePause(GameplayTuning& tuning) { tuning.IdlePromptLimit = std::numeric_limits<std::int32_t>::max(); }

void ApplyBlockReview(GameplayTuning& tuning) {
    SwitchOn(tuning, {&GameplayTuning::ReadBlockDouble, &GameplayTuning::BlockHandsMeetBallSurface,
                      &GameplayTuning::LateBlockJump, &GameplayTuning::BlockArmReach});
    tuning.HitterReadsBlockLead = 0.3f;
    tuning.ReadBlockDoubleInset = 0.2f;
    tuning.LoneBlockInset = 0.15f;
    tuning.BlockReadError = 0.6f;
    tuning.BlockSeamMax = 0.3f;
    tuning.BlockHandHalfWidth = 0.34f;
    tuning.HighSetFlightTime = 1.35f;
    tuning.BlockStandDepth = 0.35f;
    tuning.BlockHandsOverNet = 0.2f;
    tuning.BlockShoulderLean = 0.15f;
    // ApplyBlockDuel lowers this value and the next, so to change them for a phone match, edit
    // them there.
    tuning.BlockPressMax = 40.0f;
    tuning.BlockDriftCarry = 0.4f;
    tuning.BlockTimingSpread = 0.08f;
}

// ApplyServeRisk and ApplySpikeRisk run later but write none of these four fields, so the scales
// and margins stay as set here.
void ApplyEasySwipes(GameplayTuning& tuning) {
    tuning.UserSpikeErrorScale = 0.1f;
    tuning.UserAimMargin = 1.0f;
    tuning.UserSpikeAimMargin = 0.5f;
    tuning.UserServeErrorScale = 0.6f;
}

void ApplyServeLook(GameplayTuning& tuning) {
    tuning.ServeJumpApproach = 2.5f;
    // Replaces the pauses from ApplyPcPorts, so this preset has to run after it.
    tuning.ServeAiPause = 0.05f;
    tuning.ServeAiPauseSpread = 0.25f;
    tuning.ServeTossDelay = 0.9f;
    tuning.JumpServeTossLead = 1.13f;
    tuning.ServiceSpotV = 12.0f;
    tuning.JumpServeOwnAnchor = true;
}

void ApplyServeMovement(GameplayTuning& tuning) {
    tuning.FormationHurryOnceServerSet = true;
    tuning.ServiceSpotsVary = true;
    tuning.FormationTravelSpeed = 3.0f;
    tuning.FormationBrakeSeconds = 0.35f;
}

// Sets the serve's power levels and what each costs. Clearance shrinks as power grows, from 1.0 at
// a soft serve to 0.15 at a hard one, and to 0.1 for a hard jump serve. Many fields come in pairs
// ending in Low and High, which form the two ends of one range and should be changed together.
void ApplyServeRisk(GameplayTuning& tuning) {
    SwitchOn(tuning, {&GameplayTuning::UserServePowerPace, &GameplayTuning::UserServeShankFliesOff,
                      &GameplayTuning::UserServeLevels});
    tuning.UserServeSoftPower = 0.7f;
    tuning.UserServeHardPower = 0.8f;
    tuning.UserServeSoftClearance = 1.0f;
    tuning.UserServeHardClearance = 0.15f;
    tuning.UserJumpServeHardClearance = 0.1f;
    tuning.UserServeElevationSigma = 0.0f;
    tuning.UserJumpServeElevationSigma = 0.0f;
    tuning.UserServeReadDelay = 0.2f;
    tuning.UserServeRampTop = 0.8f;
    // The next four values are 0.1 and 0.15, each with a tenth taken off and added: 0.09 and 0.11,
    // then 0.135 and 0.165.
    tuning.UserServePerfectReadLow = 0.09f;
    tuning.UserServePerfectReadHigh = 0.11f;
    tuning.UserServePerfectPenaltyLow = 0.135f;
    tuning.UserServePerfectPenaltyHigh = 0.165f;
    tuning.UserServeLowHardPower = 0.93f;
    tuning.UserJumpServeFromLow = 0.93f;
    tuning.UserJumpServeFromHigh = 0.9f;
    tuning.UserServePerfectWidth = 0.03f;
    // In the four pairs of room from here on, the Low value is the larger one: 0.25 against 0.17
    // here, and 0.3 against 0.1 for the perfect jump serve.
    tuning.UserServePerfectRoomLow = 0.25f;
    tuning.UserServePerfectRoomHigh = 0.17f;
    tuning.UserJumpServeStartRoomLow = 0.45f;
    tuning.UserJumpServeStartRoomHigh = 0.25f;
    tuning.UserJumpServePerfectRoomLow = 0.3f;
    tuning.UserJumpServePerfectRoomHigh = 0.1f;
    tuning.UserJumpServePerfectReadLow = 0.05f;
    tuning.UserJumpServePerfectReadHigh = 0.3f;
    tuning.UserServePassPenalty = 0.3f;
    tuning.UserServeStrayCurve = 2.0f;
    tuning.UserServeLowStray = 0.35f;
    tuning.UserServeHardStartClearance = 0.35f;
    tuning.UserServePerfectClearance = 0.05f;
    tuning.UserJumpServePerfectClearance = 0.05f;
    tuning.UserServePerfectExtraRead = 0.3f;
    tuning.UserServePerfectExtraPenalty = 0.02f;
    // The serve and the spike share these bands. Both presets call the same function, so their
    // order does not matter for these fields.
    SetBarRoom(tuning);
}

// The firm speed must stay above the soft one, here 18 against 14, for the two to span a range.
void ApplyFloatServe(GameplayTuning& tuning) {
    tuning.FloatKnuckleFirmSpeed = 18.0f;
    tuning.FloatServeKnuckle = 0.09f;
    tuning.FloatKnuckleSoftSpeed = 14.0f;
}

// The counterpart of ApplyServeRisk for attacks. It switches the risk on but sets both the miss
// and the scatter of a hard spike to 0; the fields for digs, reads and poor sets carry the other
// values.
void ApplySpikeRisk(GameplayTuning& tuning) {
    SwitchOn(tuning, {&GameplayTuning::UserSpikePowerRisk, &GameplayTuning::UserSpikeLevels,
                      &GameplayTuning::UserStrikesCelebrated});
    tuning.UserSpikeHardMiss = 0.0f;
    tuning.UserSpikeHardPower = 0.85f;
    tuning.UserSpikeGoodSet = 0.6f;
    // The two limits for a poor set lie on either side of UserSpikeHardPower: 0.8225 below 0.85,
    // and 0.875 above it.
    tuning.UserSpikePoorHard = 0.8225f;
    tuning.UserSpikePoorEdge = 0.875f;
    tuning.UserSpikeHardScatter = 0.0f;
    tuning.UserSpikeHardDig = 0.25f;
    tuning.UserSpikeLowHardPower = 0.9f;
    tuning.UserSpikeRatingFloor = 0.6f;
    tuning.UserSpikePerfectWidth = 0.05f;
    tuning.UserSpikePerfectPace = 0.1f;
    tuning.UserSpikePerfectDig = 0.4f;
    tuning.UserSpikePerfectRead = 0.2f;
    tuning.UserSpikePerfectFirmLoss = 0.4f;
    SetBarRoom(tuning);
}

// One place for fields that two presets need. An edit here changes the bar for serves and spikes
// alike.
void SetBarRoom(GameplayTuning& tuning) {
    tuning.UserBarRoomLow = 0.5f;
    tuning.UserBarRoomHigh = 0.93f;
    tuning.UserBarGreenLow = 0.35f;
    tuning.UserBarGreenHigh = 0.25f;
}

void ApplyStablePlaces(GameplayTuning& tuning) {
    SwitchOn(tuning, {&GameplayTuning::StablePlaces, &GameplayTuning::CoverTwoClose, &GameplayTuning::DefenceApart,
                      &GameplayTuning::SpacingStopsTheRun});
    tuning.PlaceDeadZone = 0.5f;
}

void ApplyFastSets(GameplayTuning& tuning) {
    SwitchOn(tuning, {&GameplayTuning::FastBallRoutes, &GameplayTuning::RouteDecoys});
    tuning.FastSetStretch = 0.25f;
    tuning.FastSetShortenPerMetre = 0.13f;
    tuning.FastSetScatterMax = 0.08f;
    tuning.FastCallMargin = 0.08f;
}

// A single field, yet a function of its own with the same signature as the others, which the list
// in ApplyPhonePlay requires.
void ApplyBackRowAttack(GameplayTuning& tuning) { tuning.BackRowAttack = true; }

void ApplyFloorRoom(GameplayTuning& tuning) { tuning.FloorBodyRoom = true; }

void ApplyBlockSpacing(GameplayTuning& tuning) { tuning.BlockerSpacing = 0.6f; }

// The run scale is the inverse of MovementScale, about 1.43. A speed of 5 becomes 3.5 in SlowDown,
// and 3.5 times the inverse is 5 again. Being computed, it follows a change of MovementScale by
// itself.
void ApplyBlockOuts(GameplayTuning& tuning) {
    SwitchOn(tuning,
             {&GameplayTuning::ChaseBlockOuts, &GameplayTuning::LeaveTheirBlockOuts, &GameplayTuning::SaveBlockOuts});
    // Runs after a block-out at the athletes' own speed.
    tuning.BlockOutRunScale = 1.0f / MovementScale;
}

void ApplyBlockDuel(GameplayTuning& tuning) {
    SwitchOn(tuning, {&GameplayTuning::BlockLatenessAtPlant, &GameplayTuning::HitterBusyNotOffered,
                      &GameplayTuning::UserTapIsDecision, &GameplayTuning::BlockerBusyNoJump,
                      &GameplayTuning::BlockExchangeKeepsSpots, &GameplayTuning::UserNoTapNoBlock});
    // Has to run after ApplyBlockReview, or the higher press and drift from there would return.
    tuning.BlockPressMax = 30.0f;
    tuning.BlockDriftCarry = 0.15f;
    tuning.BlockSoftChance = 0.45f;
    tuning.BlockThroughChance = 0.0f;
    // The soft chance has two values, 0.45 in general and 0.2 at best, while the chance of a ball
    // going through is 0.
    tuning.BlockSoftChanceAtBest = 0.2f;
    tuning.HeadShotChance = 0.2f;
}

void ApplyLivePace(GameplayTuning& tuning) {
    tuning.PaceOnlyInPlay = true;
    tuning.SlowMotionReturnSeconds = 0.25f;
    tuning.SlowMotionEnterSeconds = 0.1f;
}

} // namespace PhonePlay
} // namespace app
