// Every constant of play, in stored order: type, name, default, with what it does above it. Units are metres, seconds
// of simulation time, m/s, and 0..1 for chances, qualities and power, unless it says otherwise.
//
// This is a list, not a header: it is included once for each use, with TUNING_FIELD defined to do what that use needs.

// --- Court readiness and rally behaviour switches ---

// before a serve, wait until the court players stand ready and the presentation reports the court ready
TUNING_FIELD(bool, WaitForCourtReadiness, false)
// a libero exchange is walked in turn (the leaving player goes off before the incoming one comes on), and an
// exchange under way is kept in the point-start checkpoint
TUNING_FIELD(bool, SerializeLiberoExchange, false)
// seconds the pre-serve phase waits for court readiness before it goes on without it
TUNING_FIELD(float, CourtReadinessTimeout, 0.0f)
// a ball whose flight meets the net mesh is not planned as a reception by the side it flies to
TUNING_FIELD(bool, MeshFlightsNotPlayed, false)
// a side makes no move for a flight of its own serve (a serve that comes back off the net is let go)
TUNING_FIELD(bool, OwnServeReboundLetGo, false)
// a chase after an unreachable ball never ends in a late dive
TUNING_FIELD(bool, ChaseWithoutLateDive, false)
// the block follows the hitter who has committed to the attack contact
TUNING_FIELD(bool, BlockReadsCommittedHitter, false)
// when the ball meets the net, the athletes' actions planned for the flight before it that have not yet struck are
// cancelled
TUNING_FIELD(bool, NetEndsUnstruckActions, false)
// when JumpServeTossLead is 0, the jump serve toss leads the contact by 0.98 s instead of 0.95 s
TUNING_FIELD(bool, MeasuredJumpServeToss, false)

// --- Contact heights and standard spots ---

// height of a reception contact (stored, but read by nothing)
TUNING_FIELD(float, ReceiveContactHeight, 1.15f)
// height of a dig contact (stored, but read by nothing)
TUNING_FIELD(float, DigContactHeight, 0.9f)
// height at which the setter takes a pass; the pass target is (SetterSpotU, SetterSpotV) at this height
TUNING_FIELD(float, SetterContactHeight, 2.15f)
// height of an emergency set (stored, but read by nothing)
TUNING_FIELD(float, EmergencySetContactHeight, 1.4f)
// height of a standing serve contact (stored, but read by nothing)
TUNING_FIELD(float, ServeContactHeight, 2.25f)
// height of a safe return contact (stored, but read by nothing)
TUNING_FIELD(float, SafeReturnContactHeight, 1.6f)
// u of the setter's target spot for passes
TUNING_FIELD(float, SetterSpotU, 1.0f)
// v of the setter's target spot for passes
TUNING_FIELD(float, SetterSpotV, 1.4f)
// across distance of the outside attack lanes: the right lane lies at u = +this, the left at u = -this
TUNING_FIELD(float, LaneOutsideU, 3.1f)
// u of the middle lane for a quick set (the middle lane is otherwise at u = 0)
TUNING_FIELD(float, QuickLaneU, 0.2f)
// v at which a front-row attacker meets the set
TUNING_FIELD(float, AttackContactV, 1.2f)
// v from which an attacker starts the approach run
TUNING_FIELD(float, ApproachStartV, 3.6f)

// --- Approach run and broad jump ---

// attackers run through their approach and plant instead of walking to a spot
TUNING_FIELD(bool, ApproachRunThrough, false)
// acceleration of the approach run, m/s²
TUNING_FIELD(float, ApproachRunAccel, 9.0f)
// speed kept into the plant step
TUNING_FIELD(float, ApproachPlantSpeed, 2.4f)
// braking at the plant, m/s²
TUNING_FIELD(float, ApproachPlantBrake, 8.0f)
// time margin: the hitter waits at the approach start until the time left, less his approach time, drops to this
TUNING_FIELD(float, ApproachRunMargin, 0.15f)
// how near the plant spot counts as arrived
TUNING_FIELD(float, ApproachRunSlack, 0.35f)
// longest forward drift of an attack jump
TUNING_FIELD(float, BroadJumpMax, 0.8f)
// forward drift of a spike jump
TUNING_FIELD(float, SpikeBroadJump, 0.33f)
// forward drift of a tip jump
TUNING_FIELD(float, TipBroadJump, 0.27f)
// when the system judges whether an athlete can meet a jump contact, only a running jump motion counts as already
// under way (copied into each athlete as PreparedJumpOnly)
TUNING_FIELD(bool, AttackAfterFollowThrough, false)

// --- Flights, placement and errors of the contacts ---

// flight time of a pass to the setter
TUNING_FIELD(float, PassFlightTime, 1.35f)
// scatter radius of a pass target at quality 0, m (times 1 - quality)
TUNING_FIELD(float, PassMaxError, 3.2f)
// pass quality below which a reception is a shank: it scatters by ShankMaxError and rebounds instead of reaching
// the setter
TUNING_FIELD(float, OverpassQualityThreshold, 0.3f)
// smallest v of a pass target (passes never land closer to the net)
TUNING_FIELD(float, PassMinDepthV, 1.0f)
// flight time of a high set
TUNING_FIELD(float, HighSetFlightTime, 1.15f)
// flight time of a middle quick set
TUNING_FIELD(float, QuickSetFlightTime, 0.48f)
// flight time of a fast set
TUNING_FIELD(float, FastSetFlightTime, 0.8f)
// pass quality from which fast sets are offered
TUNING_FIELD(float, FastPassThreshold, 0.45f)
// longest hesitation of two defenders for a ball into the seam between them
TUNING_FIELD(float, SeamHesitationSeconds, 0.35f)
// width of the seam between two defenders
TUNING_FIELD(float, SeamWidthMetres, 1.5f)
// growth of a serve's error radius with serve power
TUNING_FIELD(float, ServePowerErrorGain, 0.4f)
// largest set error
TUNING_FIELD(float, SetMaxError, 1.3f)
// shortest flight time of a free ball or safe return
TUNING_FIELD(float, FreeBallFlightTime, 1.6f)
// spike speed of the least skilled attacker
TUNING_FIELD(float, SpikeBaseSpeed, 15.0f)
// spike speed added by full attack skill
TUNING_FIELD(float, SpikeSkillSpeed, 8.0f)
// spread of a spike's landing at perfect quality
TUNING_FIELD(float, SpikePlacementSigmaBase, 0.3f)
// spread added per unit of lost quality
TUNING_FIELD(float, SpikePlacementSigmaError, 1.6f)
// base chance that a spike is an error
TUNING_FIELD(float, SpikeErrorRate, 0.19f)

// --- Power misses of the user's bars ---

// the user's serve and spike go into the net below UserPowerNetBelow and out above UserPowerOutAbove
TUNING_FIELD(bool, UserPowerMisses, false)
// bar power below which the ball goes into the net
TUNING_FIELD(float, UserPowerNetBelow, 0.62f)
// bar power above which the ball goes out
TUNING_FIELD(float, UserPowerOutAbove, 1.0f)
// extra power slack on both edges for the user's middle blockers
TUNING_FIELD(float, UserMiddlePowerSlack, 0.0f)

// --- Reflex body digs and knock-downs ---

// an early tap on a pass that was fully prepared (slack at least DigFullPreparationSlack) counts as perfect
TUNING_FIELD(bool, SettledEarlyPassIsPerfect, false)
// a first-ball attack is timed and graded like a pass
TUNING_FIELD(bool, FirstBallTimedAsPass, false)
// a ball that hits a defender's body may become a reflex dig
TUNING_FIELD(bool, ReflexBodyDig, false)
// lowest contact height on the body that counts as the arms
TUNING_FIELD(float, ReflexBodyArmsLow, 0.55f)
// highest contact height on the body that counts as the arms, m; also the knock-down height when KnockDownHeight is
// 0
TUNING_FIELD(float, ReflexBodyArmsHigh, 1.45f)
// seconds of flight the defender needs for a reflex dig to have real quality
TUNING_FIELD(float, ReflexBodyReaction, 0.3f)
// quality of a reflex body dig at no skill
TUNING_FIELD(float, ReflexBodyDigBase, 0.1f)
// quality added by full passing skill
TUNING_FIELD(float, ReflexBodyDigSkill, 0.25f)
// hard balls can knock athletes down
TUNING_FIELD(bool, KnockDowns, false)
// ball speed from which a body hit knocks an athlete down
TUNING_FIELD(float, KnockDownSpeed, 12.0f)
// contact height above which a hit knocks down, m; 0 uses ReflexBodyArmsHigh
TUNING_FIELD(float, KnockDownHeight, 0.0f)

// --- The user's serve ---

// the referee whistles the user's serve only once the server stands at the service spot
TUNING_FIELD(bool, UserServeWhistleAtSpot, false)
// the user's serve prompt waits without a deadline
TUNING_FIELD(bool, UserServeWaits, false)
// factor on the user's spike errors
TUNING_FIELD(float, UserSpikeErrorScale, 0.35f)
// margin inside the lines kept for the user's serve and spike aims
TUNING_FIELD(float, UserAimMargin, 0.4f)
// the spike's own aim margin, m; negative uses UserAimMargin
TUNING_FIELD(float, UserSpikeAimMargin, -1.0f)
// factor on the user's serve error radius
TUNING_FIELD(float, UserServeErrorScale, 1.0f)
// the user's serve power sets its pace and its clearance over the tape
TUNING_FIELD(bool, UserServePowerPace, false)
// power from which the serve starts to harden (hardness 0 here, 1 at full power)
TUNING_FIELD(float, UserServeSoftPower, 0.7f)
// power from which the serve counts as hard
TUNING_FIELD(float, UserServeHardPower, 0.7f)
// clearance of a soft serve
TUNING_FIELD(float, UserServeSoftClearance, 0.45f)
// clearance of a hard serve
TUNING_FIELD(float, UserServeHardClearance, 0.45f)
// clearance of a hard jump serve
TUNING_FIELD(float, UserJumpServeHardClearance, 0.12f)
// spread (sigma) of the random up-or-down stray of the launch angle of the user's paced standing serve, degrees; 0:
// no stray
TUNING_FIELD(float, UserServeElevationSigma, 0.0f)
// the same for the user's paced jump serve, degrees
TUNING_FIELD(float, UserJumpServeElevationSigma, 0.0f)
// extra read delay that a hard serve gives the receivers
TUNING_FIELD(float, UserServeReadDelay, 0.0f)
// pass quality that a hard serve takes from the receivers
TUNING_FIELD(float, UserServePassPenalty, 0.0f)
// a shank (quality below OverpassQualityThreshold) of the receivers of the user's hard serve flies off the arms
// sideways out of the court
TUNING_FIELD(bool, UserServeShankFliesOff, false)
// exponent on the hardness in the stray's spread (sigma × hardness ^ this)
TUNING_FIELD(float, UserServeStrayCurve, 1.0f)
// factor on a downward (negative) stray
TUNING_FIELD(float, UserServeLowStray, 1.0f)
// clearance where hardening starts at UserServeHardPower; negative: clearance blends from soft to hard over the
// hardness
TUNING_FIELD(float, UserServeHardStartClearance, -1.0f)
// the serve bar has levels (HARD, PERFECT) with their own effects
TUNING_FIELD(bool, UserServeLevels, false)
// start of HARD for the lowest-rated server
TUNING_FIELD(float, UserServeLowHardPower, 0.93f)
// power from which a serve becomes a jump serve, lowest rating
TUNING_FIELD(float, UserJumpServeFromLow, 0.93f)
// the same for the highest rating
TUNING_FIELD(float, UserJumpServeFromHigh, 0.9f)
// width of the PERFECT band below the out edge
TUNING_FIELD(float, UserServePerfectWidth, 0.03f)
// pressure of a serve just below PERFECT: from the start of HARD (of the jump serve for a jump) the pressure rises
// linearly from 0 to this value; PERFECT gives full pressure 1
TUNING_FIELD(float, UserServeRampTop, 0.8f)
// read delay of a PERFECT serve, lowest rating
TUNING_FIELD(float, UserServePerfectReadLow, 0.09f)
// read delay of a PERFECT serve, highest rating
TUNING_FIELD(float, UserServePerfectReadHigh, 0.11f)
// pass penalty of a PERFECT serve, lowest rating
TUNING_FIELD(float, UserServePerfectPenaltyLow, 0.135f)
// pass penalty of a PERFECT serve, highest rating
TUNING_FIELD(float, UserServePerfectPenaltyHigh, 0.165f)
// clearance of a PERFECT serve, lowest rating
TUNING_FIELD(float, UserServePerfectRoomLow, 0.25f)
// clearance of a PERFECT serve, highest rating
TUNING_FIELD(float, UserServePerfectRoomHigh, 0.17f)
// clearance of a jump serve at its start, lowest rating
TUNING_FIELD(float, UserJumpServeStartRoomLow, 0.45f)
// clearance of a jump serve at its start, highest rating
TUNING_FIELD(float, UserJumpServeStartRoomHigh, 0.25f)
// clearance of a PERFECT jump serve, lowest rating
TUNING_FIELD(float, UserJumpServePerfectRoomLow, 0.3f)
// clearance of a PERFECT jump serve, highest rating
TUNING_FIELD(float, UserJumpServePerfectRoomHigh, 0.1f)
// read delay of a PERFECT jump serve, lowest rating
TUNING_FIELD(float, UserJumpServePerfectReadLow, 0.05f)
// read delay of a PERFECT jump serve, highest rating
TUNING_FIELD(float, UserJumpServePerfectReadHigh, 0.3f)

// --- The user's spike and both bars ---

// the user's spike power carries risk: harder is riskier, and a poor set narrows the bar
TUNING_FIELD(bool, UserSpikePowerRisk, false)
// power from which a spike counts as hard
TUNING_FIELD(float, UserSpikeHardPower, 0.85f)
// set quality below which the set counts as poor
TUNING_FIELD(float, UserSpikeGoodSet, 0.8f)
// start of hard after a poor set
TUNING_FIELD(float, UserSpikePoorHard, 0.85f)
// out edge after a poor set
TUNING_FIELD(float, UserSpikePoorEdge, 1.0f)
// error chance added at full hardness
TUNING_FIELD(float, UserSpikeHardMiss, 0.0f)
// factor added to the landing spread at full hardness
TUNING_FIELD(float, UserSpikeHardScatter, 0.0f)
// dig quality taken from the defenders by a hard spike
TUNING_FIELD(float, UserSpikeHardDig, 0.0f)
// the spike bar has levels (HARD, PERFECT) with their own effects
TUNING_FIELD(bool, UserSpikeLevels, false)
// start of HARD for the lowest-rated hitter
TUNING_FIELD(float, UserSpikeLowHardPower, 0.9f)
// attack rating that the spike bar counts as its lowest; ratings from it up to 1 are spread over 0..1
TUNING_FIELD(float, UserSpikeRatingFloor, 0.6f)
// width of the PERFECT band below the out edge
TUNING_FIELD(float, UserSpikePerfectWidth, 0.05f)
// extra pace of a PERFECT spike
TUNING_FIELD(float, UserSpikePerfectPace, 0.05f)
// part of the bar in play for the lowest card (0: the bar's own layout)
TUNING_FIELD(float, UserBarRoomLow, 0.0f)
// part of the bar in play for the best card
TUNING_FIELD(float, UserBarRoomHigh, 0.0f)
// green part of the bar for the lowest card
TUNING_FIELD(float, UserBarGreenLow, 0.0f)
// green part of the bar for the best card
TUNING_FIELD(float, UserBarGreenHigh, 0.0f)
// fixed clearance of a PERFECT serve; negative: from the rating
TUNING_FIELD(float, UserServePerfectClearance, -1.0f)
// fixed clearance of a PERFECT jump serve; negative: from the rating
TUNING_FIELD(float, UserJumpServePerfectClearance, -1.0f)
// read delay added when the serve bar is at full pressure
TUNING_FIELD(float, UserServePerfectExtraRead, 0.0f)
// pass penalty added when the serve bar is at full pressure
TUNING_FIELD(float, UserServePerfectExtraPenalty, 0.0f)
// dig quality taken from the defenders by a PERFECT spike
TUNING_FIELD(float, UserSpikePerfectDig, 0.0f)
// read delay a PERFECT spike gives the defenders and blockers
TUNING_FIELD(float, UserSpikePerfectRead, 0.0f)
// firmness a PERFECT spike takes from a block
TUNING_FIELD(float, UserSpikePerfectFirmLoss, 0.0f)

// --- Tips and the computer's serves ---

// flight time of a tip
TUNING_FIELD(float, TipFlightTime, 0.85f)
// spread of a tip's landing at perfect quality
TUNING_FIELD(float, TipPlacementSigmaBase, 0.25f)
// spread added per unit of lost quality
TUNING_FIELD(float, TipPlacementSigmaError, 0.8f)
// serve error radius at no skill
TUNING_FIELD(float, ServeErrorRadiusBase, 0.45f)
// error radius removed by full serve skill
TUNING_FIELD(float, ServeErrorRadiusSkill, 0.9f)
// clearance of a standing serve over the tape
TUNING_FIELD(float, ServeNetClearance, 0.45f)
// chance, times the profile's serve aggression, that a computer serve goes for a corner
TUNING_FIELD(float, ServeGoForItRate, 0.85f)
// v of the corner such a serve aims at
TUNING_FIELD(float, ServeGoForItDepth, 8.35f)
// across distance of that corner, on either side
TUNING_FIELD(float, ServeGoForItWidth, 3.85f)
// chance, times the profile's serve aggression, that a computer server jump-serves
TUNING_FIELD(float, ServeJumpRate, 0.7f)
// factor on the error radius of a jump serve
TUNING_FIELD(float, ServeJumpErrorGain, 1.45f)
// clearance of a jump serve
TUNING_FIELD(float, ServeJumpNetClearance, 0.12f)
// height the contact point of a jump serve gains over a standing one
TUNING_FIELD(float, ServeJumpContactLift, 0.55f)
// length of the jump server's approach
TUNING_FIELD(float, ServeJumpApproach, 2.1f)
// apparent downward pull on a jump serve when the ball is not flown physically, m/s²
TUNING_FIELD(float, ServeJumpTopspinGravity, 15.5f)
// shortest flight time of a jump serve
TUNING_FIELD(float, ServeJumpMinFlight, 0.6f)

// --- Blocking ---

// half width of one blocker's hands
TUNING_FIELD(float, BlockHandHalfWidth, 0.42f)
// lateral distance at which a blocker counts as closed on the hitter
TUNING_FIELD(float, BlockCloseDistance, 0.35f)
// lateral distance that counts as one unit of block lateness
TUNING_FIELD(float, BlockLateDistance, 1.0f)
// delay of the block jump's peak after the attack contact
TUNING_FIELD(float, BlockJumpPeakDelay, 0.08f)
// read blockers form a double block
TUNING_FIELD(bool, ReadBlockDouble, false)
// inset of a double block from the hitter's line
TUNING_FIELD(float, ReadBlockDoubleInset, 0.2f)
// inset of a single block
TUNING_FIELD(float, LoneBlockInset, 0.15f)
// error of the block's read of the attack
TUNING_FIELD(float, BlockReadError, 0.0f)
// widest seam left between two blockers
TUNING_FIELD(float, BlockSeamMax, 0.0f)
// the ball's surface, not its centre, meets the block hands: block volumes and hand tests allow for the ball
// radius, 0.105 m
TUNING_FIELD(bool, BlockHandsMeetBallSurface, false)
// the computer's hitter takes his attack decision no earlier than this long before his contact, so that he reads
// the block late (0: off)
TUNING_FIELD(float, HitterReadsBlockLead, 0.0f)
// a blocker who arrives late may still jump
TUNING_FIELD(bool, LateBlockJump, false)
// farthest a late blocker may still travel
TUNING_FIELD(float, LateBlockJumpReach, 1.5f)
// shortest set flight that still allows a late jump
TUNING_FIELD(float, LateBlockJumpMinFlight, 0.6f)
// block lateness is measured at the blocker's plant
TUNING_FIELD(bool, BlockLatenessAtPlant, false)
// a hitter busy in a protected action is not offered as a set option
TUNING_FIELD(bool, HitterBusyNotOffered, false)
// a blocker who has just got up from the floor does not jump
TUNING_FIELD(bool, BlockerBusyNoJump, false)
// seconds after getting up during which such a blocker does not jump
TUNING_FIELD(float, BlockerRiseGrace, 0.5f)
// blockers who swapped during a rally keep their swapped spots
TUNING_FIELD(bool, BlockExchangeKeepsSpots, false)
// lateral reach within which a blocker swap is made
TUNING_FIELD(float, BlockExchangeReach, 4.0f)
// when the tap is the block decision, no tap means no block
TUNING_FIELD(bool, UserNoTapNoBlock, false)
// inset of the lone block in a block duel, m; 0 uses 0.6
TUNING_FIELD(float, DuelBlockInset, 0.0f)
// chance that a block is only a soft touch
TUNING_FIELD(float, BlockSoftChance, 0.0f)
// chance that a ball goes through the block
TUNING_FIELD(float, BlockThroughChance, 0.0f)
// soft-touch chance for the best blocker; negative: BlockSoftChance for all
TUNING_FIELD(float, BlockSoftChanceAtBest, -1.0f)
// chance that a hard attack hits a defender above HeadShotAbove
TUNING_FIELD(float, HeadShotChance, 0.0f)
// height above which a hit is a head shot, m; 0 uses the knock-down height
TUNING_FIELD(float, HeadShotHeight, 0.0f)
// ball speed from which a hit can be a head shot
TUNING_FIELD(float, HeadShotSpeed, 15.0f)
// seconds of a hitter's busy action forgiven when offering a set
TUNING_FIELD(float, HitterBusyGrace, 0.5f)
// distance of the blockers' stance from the net, m; 0 uses 0.6
TUNING_FIELD(float, BlockStandDepth, 0.0f)
// how far the blocker's hands reach over the net
TUNING_FIELD(float, BlockHandsOverNet, 0.0f)
// the block's hand height follows arm length and lean
TUNING_FIELD(bool, BlockArmReach, false)
// arm length per metre of body height
TUNING_FIELD(float, ArmPerHeight, 0.44f)
// depth of lean that costs no hand height
TUNING_FIELD(float, BlockShoulderLean, 0.0f)
// downward press angle of on-time blocking hands, degrees; 0 uses 25
TUNING_FIELD(float, BlockPressMax, 0.0f)
// lean angle of a late block, degrees; 0 uses 30
TUNING_FIELD(float, BlockLateLean, 0.0f)
// share of the blocker's travel carried into the jump
TUNING_FIELD(float, BlockDriftCarry, 0.0f)
// spread of the block's timing miss
TUNING_FIELD(float, BlockTimingSpread, 0.0f)
// smallest gap kept between blockers
TUNING_FIELD(float, BlockerSpacing, 0.0f)

// --- Prompts and attack timing ---

// time the user has to serve
TUNING_FIELD(float, ServePromptDuration, 5.0f)
// the attack window opens this long before the contact
TUNING_FIELD(float, AttackWindowBefore, 0.45f)
// width of the excellent part of the attack window, centred on the ideal swing moment, s (0.2 with relaxed timing)
TUNING_FIELD(float, AttackExcellentTolerance, 0.12f)
// ideal lead of the swing before the contact
TUNING_FIELD(float, AttackIdealLead, 0.18f)
// widening of the excellent part of the user's spike after a set by a fully skilled setter, scaled by the set's
// quality from 0.3 up
TUNING_FIELD(float, SkilledSetExcellentBonus, 0.08f)
// preparation slack from which a set counts as comfortable
TUNING_FIELD(float, ComfortableSetPreparationSlack, 0.15f)
// timing quality of a swing at either edge of the attack window, the lowest it gets; it rises linearly to 1 at the
// excellent part (0.85 with relaxed timing)
TUNING_FIELD(float, AttackEarlyBufferMaxQuality, 0.75f)

// --- Input rules for the user's team ---

// the user's attack timing is not graded
TUNING_FIELD(bool, UserAttackTimingFree, false)
// when the user's third ball turns into an emergency return, the user's open attack prompt is closed as invalidated
// and his attack decision dropped
TUNING_FIELD(bool, UserSwingClosesOnEmergency, false)
// the user's digs happen only on a tap
TUNING_FIELD(bool, UserDigsNeedTap, false)
// the user's defenders may make a last-chance dig
TUNING_FIELD(bool, UserLastChanceDig, false)
// a last-chance dig is made on the feet
TUNING_FIELD(bool, LastChanceOnFeet, false)
// share of the reaction time a last-chance dig needs
TUNING_FIELD(float, LastChanceReflexShare, 1.0f)
// digs may be made kneeling
TUNING_FIELD(bool, KneelDigs, false)
// running speed factor of the user's defenders when above 1
TUNING_FIELD(float, UserDefenceRunScale, 1.0f)
// pancake reach of the user's side behind its block, m; 0: the side's own limit
TUNING_FIELD(float, UserBlockPancakeReach, 0.0f)
// share of the read delay the user's chaser needs
TUNING_FIELD(float, UserChaseReadShare, 1.0f)
// how far short of an unreachable ball the user's chaser stops
TUNING_FIELD(float, UserChaseStopsShort, 0.0f)
// the last stretch before the contact in which a reception tap counts as late: its quality is multiplied by
// UserLatePassQuality and it is called ready, not perfect
TUNING_FIELD(float, UserLatePassRoom, 0.0f)
// quality factor of a pass tapped in that late stretch
TUNING_FIELD(float, UserLatePassQuality, 1.0f)
// width of the perfect pass timing, s; 0 uses 0.1
TUNING_FIELD(float, UserPerfectPassZone, 0.0f)
// real seconds a dig must stay readable; the match slows down to keep them
TUNING_FIELD(float, UserDigReadableSeconds, 0.0f)
// slowest time scale used to keep a dig readable
TUNING_FIELD(float, UserDigSlowFloor, 0.4f)
// real reaction time given for a slow ball, s (0: UserDigReadableSeconds)
TUNING_FIELD(float, UserReactionSecondsSlowBall, 0.0f)
// real reaction time given for a fast ball, s (0: UserDigReadableSeconds)
TUNING_FIELD(float, UserReactionSecondsFastBall, 0.0f)
// real reaction time given for a dive, s (0: UserDigReadableSeconds)
TUNING_FIELD(float, UserReactionSecondsDive, 0.0f)
// slowest time scale used for a dive (0: UserDigSlowFloor)
TUNING_FIELD(float, UserDiveSlowFloor, 0.0f)
// the pass timing bands are measured in real time
TUNING_FIELD(bool, UserPassBandsInRealTime, false)
// the timing ring opens when the reaction budget starts
TUNING_FIELD(bool, UserRingOpensAtBudget, false)
// the timing ring shows before the ring opens
TUNING_FIELD(bool, UserRingShowsEarly, false)
// factor (taken as at least 1) on how long before the deadline the early ring shows
TUNING_FIELD(float, UserRingShowsBudgets, 1.0f)
// the user's swing belongs in the open attack window: one that arrives more than one step before the window opens
// is rejected ("Input outside opportunity") when UserEarlySwingQuality is 0, otherwise taken with its timing
// quality capped at that value
TUNING_FIELD(bool, UserAttackWaitsForWindow, false)
// cap on the timing quality of such an early swing; 0: an early swing is rejected
TUNING_FIELD(float, UserEarlySwingQuality, 0.0f)
// a dive happens on a tap
TUNING_FIELD(bool, UserDiveOnTap, false)
// time window for that tap
TUNING_FIELD(float, UserDiveTapWindow, 0.0f)
// shortest wind-up of a dive before the contact
TUNING_FIELD(float, UserDiveShortestWindUp, 0.15f)
// the dive tap is accepted up to the last moment
TUNING_FIELD(bool, UserDiveTapToTheLast, false)
// a first-ball choice needs a tap
TUNING_FIELD(bool, UserFirstBallNeedsTap, false)
// a reception tap stays valid when the ball's flight changes (off the net or a block)
TUNING_FIELD(bool, UserTapStaysWithBall, false)
// after a block touch the carried tap no longer counts
TUNING_FIELD(bool, UserBlockTouchNeedsNewTap, false)
// slow motion only while the timing is green
TUNING_FIELD(bool, UserSlowOnlyWhenGreen, false)
// the user's reception taps are graded by how shortly before the contact they come, in the bands UserLatePassRoom
// and UserOrangePassRoom (manual reception only)
TUNING_FIELD(bool, UserPassReactionOrder, false)
// the band before that one in which a tap gives a ready (weaker) pass
TUNING_FIELD(float, UserOrangePassRoom, 0.0f)
// quality factor of a pass tapped in that band
TUNING_FIELD(float, UserOrangePassQuality, 1.0f)
// reception slow motion lasts until the touch
TUNING_FIELD(bool, UserSlowUntilTouch, false)
// length of the reception slow motion (0: off)
TUNING_FIELD(float, UserReceptionSlowSeconds, 0.0f)
// a slow-motion stretch is taken in one piece
TUNING_FIELD(bool, UserSlowInOnePiece, false)
// the user's first touch starts on the tap
TUNING_FIELD(bool, UserTouchStartsOnTap, false)
// the user's set waits for a set choice
TUNING_FIELD(bool, UserSetNeedsChoice, false)
// the user's attack needs a swipe
TUNING_FIELD(bool, UserAttackNeedsSwipe, false)
// the user's block needs a tap
TUNING_FIELD(bool, UserBlockNeedsTap, false)
// the block tap is the block decision
TUNING_FIELD(bool, UserTapIsDecision, false)

// --- Slow motion, dead ball and celebrations ---

// time scale while the user decides
TUNING_FIELD(float, DecisionSlowdownScale, 0.6f)
// time scale during an action window
TUNING_FIELD(float, ActionSlowdownScale, 0.7f)
// seconds before the window at which the action slowdown begins
TUNING_FIELD(float, ActionSlowdownLeadIn, 0.35f)
// fraction of the set choice time spent in slow motion
TUNING_FIELD(float, SetChoiceSlowFraction, 0.5f)
// real seconds over which the time scale returns to normal (0: at once)
TUNING_FIELD(float, SlowMotionReturnSeconds, 0.0f)
// real seconds over which the time scale enters slow motion (0: at once)
TUNING_FIELD(float, SlowMotionEnterSeconds, 0.0f)
// reception window with relaxed timing, s (0.45 otherwise)
TUNING_FIELD(float, RelaxedReceiveWindow, 0.65f)
// attack window with relaxed timing, s (AttackWindowBefore otherwise)
TUNING_FIELD(float, RelaxedAttackWindow, 0.6f)
// shortest real time that must be left for a prompt to be offered to the user or kept open for the user
TUNING_FIELD(float, ReadablePromptFloorRealSeconds, 0.45f)
// pause after a rally ends
TUNING_FIELD(float, DeadBallDelay, 1.4f)
// longest dead ball
TUNING_FIELD(float, MaxDeadBallSeconds, 1.6f)
// longest dead ball with a celebration
TUNING_FIELD(float, MaxCelebrationSeconds, 3.4f)
// rally length from which the point is celebrated
TUNING_FIELD(float, CelebratedRallySeconds, 12.0f)
// attack speed from which a kill is celebrated
TUNING_FIELD(float, BigKillSpeed, 16.0f)
// the user's kills and touch-outs are celebrated
TUNING_FIELD(bool, UserStrikesCelebrated, false)

// --- Spacing, big plays and impact slow motion ---

// smallest distance kept between athletes
TUNING_FIELD(float, AthleteSpacing, 0.6f)
// largest spacing correction per step
TUNING_FIELD(float, AthleteSpacingStep, 0.06f)
// keeping spacing stops an athlete's run instead of pushing
TUNING_FIELD(bool, SpacingStopsTheRun, false)
// athletes keep room around athletes lying on the floor
TUNING_FIELD(bool, FloorBodyRoom, false)
// depth up to which a cover player counts as close cover (0: off)
TUNING_FIELD(float, CoverCloseDepth, 4.0f)
// ball speed from which a dig is a great dig
TUNING_FIELD(float, BigDigSpeed, 15.0f)
// dig quality from which a dig is a great dig
TUNING_FIELD(float, BigDigQuality, 0.5f)
// time scale of the impact slow motion
TUNING_FIELD(float, ImpactSlowScale, 0.55f)
// real seconds of the impact slow motion
TUNING_FIELD(float, ImpactSlowSeconds, 0.6f)

// --- Serve look, service spot and formation travel ---

// time from the serve decision to a standing serve's contact, s (the serve action starts that long before its
// contact)
TUNING_FIELD(float, ServeTossDelay, 0.55f)
// time from the serve decision to a jump serve's contact, s; 0 uses 0.98 or 0.95 (MeasuredJumpServeToss)
TUNING_FIELD(float, JumpServeTossLead, 0.0f)
// a jump serve is struck at the jump serve's own contact anchor instead of the standing serve's
TUNING_FIELD(bool, JumpServeOwnAnchor, false)
// v of the service spot (1 to 4 m behind the end line); 0 uses the formation's spot
TUNING_FIELD(float, ServiceSpotV, 0.0f)
// servers pick varying service spots
TUNING_FIELD(bool, ServiceSpotsVary, false)
// travel speed to formation places, m/s; 0: the athlete's own speed
TUNING_FIELD(float, FormationTravelSpeed, 0.0f)
// braking time when arriving at a formation place
TUNING_FIELD(float, FormationBrakeSeconds, 0.12f)
// players hurry to their places once the server is at the spot
TUNING_FIELD(bool, FormationHurryOnceServerSet, false)
// the game speed applies only while the ball is in play
TUNING_FIELD(bool, PaceOnlyInPlay, false)
// the user's prompts that time out unanswered (reset by any answer) before the next serve waits in the idle pause
TUNING_FIELD(std::int32_t, IdlePromptLimit, 3)

// --- Digging and defence ---

// preparation slack at which a reception is fully prepared
TUNING_FIELD(float, FullPreparationSlack, 0.6f)
// delay before a defender starts to move
TUNING_FIELD(float, DigStartupDelay, 0.15f)
// base read time of a dig
TUNING_FIELD(float, DigReadBase, 0.15f)
// factor on the team's read reaction delay for a dig
TUNING_FIELD(float, DigReadScale, 0.45f)
// dig platforms use the exact preparation
TUNING_FIELD(bool, AccurateDigPlatformPreparation, false)
// hard rebounds (from HardReboundSpeed) are planned as digs
TUNING_FIELD(bool, DigHardRebounds, false)
// ball speed from which a rebound counts as hard
TUNING_FIELD(float, HardReboundSpeed, 9.0f)
// defenders chase balls deflected out by their own block
TUNING_FIELD(bool, ChaseBlockOuts, false)
// defenders leave balls the other side's block sends out
TUNING_FIELD(bool, LeaveTheirBlockOuts, false)
// defenders try to save their own block-outs
TUNING_FIELD(bool, SaveBlockOuts, false)
// running speed factor when chasing a block-out (when above 1)
TUNING_FIELD(float, BlockOutRunScale, 1.0f)
// how far beyond the playable zone a save may reach
TUNING_FIELD(float, SaveReachBeyondZone, 2.0f)
// distance within which a dig is a pure reflex, m (times the profile's reflex reach)
TUNING_FIELD(float, DigReflexRadius, 0.8f)
// distance, times the profile's reflex reach, over which a dig turns from reflex to read
TUNING_FIELD(float, DigReadRadius, 2.0f)
// reaction delay of a reflex dig
TUNING_FIELD(float, DigReflexDelay, 0.15f)
// preparation lead of a reflex dig
TUNING_FIELD(float, DigReflexPreparation, 0.32f)
// preparation slack at which a reflex dig is fully prepared
TUNING_FIELD(float, DigFullPreparationSlack, 0.25f)
// digs may be made to the side
TUNING_FIELD(bool, SideDigs, true)
// digs may be made standing
TUNING_FIELD(bool, StandingDigs, false)
// standing digs are tried before other digs
TUNING_FIELD(bool, StandingDigsFirst, false)
// pancake reach behind a block, m (0: no limit)
TUNING_FIELD(float, BlockPancakeReach, 0.0f)
// that reach applies only to balls from the other side's block
TUNING_FIELD(bool, BlockPancakeReachBackOnly, false)
// a late short dive is tried for balls off the own block
TUNING_FIELD(bool, LateShortDive, false)
// the block reads only an attack contact
TUNING_FIELD(bool, BlockReadNeedsAttack, false)
// share of the read delay the block saves on tempo
TUNING_FIELD(float, TempoBlockRead, 0.0f)
// share of the read delay the cover saves by reading the block
TUNING_FIELD(float, CoverReadsBlock, 0.0f)
// how much tighter the cover closes in
TUNING_FIELD(float, CoverTighten, 0.0f)

// --- Pancakes ---

// a second contact made as a pancake is played as a save (a lift or safe return, not a set), its quality capped by
// PancakeSetQualityMax
TUNING_FIELD(bool, PancakeSecondIsSave, false)
// defenders may pancake
TUNING_FIELD(bool, Pancakes, false)
// quality of a pancake at no skill (base + skill × PancakeQualitySkill, kept within 0.05..1)
TUNING_FIELD(float, PancakeQualityBase, 0.15f)
// quality added by full skill
TUNING_FIELD(float, PancakeQualitySkill, 0.25f)
// highest pancake quality
TUNING_FIELD(float, PancakeQualityMax, 1.0f)
// a pancake is graded like a dig
TUNING_FIELD(bool, PancakeQualityAsDig, false)
// lowest pancake quality
TUNING_FIELD(float, PancakeQualityMin, 0.0f)
// highest quality of the second contact after a pancaked pass, or of a second contact made as a pancake
TUNING_FIELD(float, PancakeSetQualityMax, 1.0f)
// after a pancaked pass the second contact is played as a lift or safe return, not a set
TUNING_FIELD(bool, PancakeSecondPopsUp, false)
// a pancaked first contact pops the ball up instead of passing it
TUNING_FIELD(bool, PancakePopsUp, false)
// share of the Dive profile's contact time added to a pancake's reaction delay
TUNING_FIELD(float, PancakeAfterReaction, 0.0f)
// flight time of a pancake pop
TUNING_FIELD(float, PancakePopFlight, 1.15f)
// carry of the pop along the ball's way at full quality
TUNING_FIELD(float, PancakeCarry, 0.5f)
// carry added per unit of lost quality
TUNING_FIELD(float, PancakeCarryLoose, 1.2f)
// radius of the pop's scatter per unit of lost quality
TUNING_FIELD(float, PancakeScatter, 0.8f)
// height of the pop's target
TUNING_FIELD(float, PancakePopHeight, 0.9f)

// --- Setting, net balls and the second contact ---

// angle between a setter's facing at the set and square to the net, degrees (0: off)
TUNING_FIELD(float, SetFacingDegrees, 0.0f)
// the setter turns to face the target of a set behind him when there is time
TUNING_FIELD(bool, SetFacesTarget, false)
// a setter turns to face a target behind him only when setting at least this far from the net
TUNING_FIELD(float, FrontSetNetDistance, 2.0f)
// the net gives a ball back with lift and push-out
TUNING_FIELD(bool, NetGivesBack, false)
// upward speed the net gives back
TUNING_FIELD(float, NetGiveBackLift, 1.0f)
// outward speed the net gives back, m/s (0.6 when NetGivesBack is off)
TUNING_FIELD(float, NetGiveBackOut, 1.0f)
// players get ready for balls out of the net
TUNING_FIELD(bool, ReadyForNetBalls, false)
// a save out of the net keeps the reflex timing
TUNING_FIELD(bool, NetSaveKeepsReflex, false)
// a ball that a team dug or set toward the other side is first offered again to that team while it has hits left
TUNING_FIELD(bool, OwnBallFirst, false)
// a diving hitter is not offered as a set option
TUNING_FIELD(bool, DiverNotOffered, false)
// the setter releases to the setting spot as soon as the dig is made
TUNING_FIELD(bool, SetterReleasesOnDig, false)

// --- Combinations and fast sets ---

// combination plays (cross and tandem) are planned
TUNING_FIELD(bool, Combinations, false)
// pass quality from which combinations are offered
TUNING_FIELD(float, CombinationPassThreshold, 0.8f)
// u of the cross play's attack point
TUNING_FIELD(float, CrossXU, -0.6f)
// delay of the cross hitter
TUNING_FIELD(float, CrossXDelay, 0.55f)
// delay of the tandem hitter
TUNING_FIELD(float, TandemDelay, 0.35f)
// time a decoy freezes the read of blockers near it
TUNING_FIELD(float, DecoyFreeze, 0.06f)
// lateral reach of a decoy's freeze
TUNING_FIELD(float, DecoyFreezeReach, 1.5f)
// chance that the computer sets a combination
TUNING_FIELD(float, AiCombinationChance, 0.15f)
// hitters run combination routes
TUNING_FIELD(bool, CombinationRoutes, false)
// hitters run fast-ball routes
TUNING_FIELD(bool, FastBallRoutes, false)
// hitters not called run as decoys
TUNING_FIELD(bool, RouteDecoys, false)
// how much longer a fast set may fly to be stretched (0: off)
TUNING_FIELD(float, FastSetStretch, 0.0f)
// flight time removed from a fast set per metre that it falls short of FastSetFullLength (0: off)
TUNING_FIELD(float, FastSetShortenPerMetre, 0.0f)
// largest scatter of a fast set
TUNING_FIELD(float, FastSetScatterMax, 0.0f)
// time margin for calling a fast set
TUNING_FIELD(float, FastCallMargin, 0.0f)
// length of a fast set that keeps the whole fast flight time
TUNING_FIELD(float, FastSetFullLength, 4.0f)
// shortest fast set flight
TUNING_FIELD(float, FastSetFlightFloor, 0.68f)
// across distance of the inside combination spot
TUNING_FIELD(float, CombinationInsideU, 1.7f)
// v of the inside combination spot
TUNING_FIELD(float, CombinationInsideV, 3.3f)

// --- Back-row attack ---

// back-row players attack from behind the attack line
TUNING_FIELD(bool, BackRowAttack, false)
// v of a back-row attack contact
TUNING_FIELD(float, BackRowContactV, 2.1f)
// v of a back-row approach start
TUNING_FIELD(float, BackRowApproachV, 5.9f)
// across distance of the outside back-row lanes
TUNING_FIELD(float, BackRowOutsideU, 3.1f)
// weight the computer gives back-row sets
TUNING_FIELD(float, BackRowSetWeight, -0.1f)
// speed assumed over a back-row attack's extra depth (beyond AttackContactV) when timing the block
TUNING_FIELD(float, BackRowBlockSpeed, 18.0f)
// longest forward drift of a back-row jump
TUNING_FIELD(float, BackRowBroadJumpMax, 1.9f)
// largest scatter of a back-row set
TUNING_FIELD(float, BackRowSetScatterMax, 0.3f)

// --- The computer's serve pause, rotation spots and rule switches ---

// pause before a computer serve
TUNING_FIELD(float, ServeAiPause, 0.8f)
// random extra pause, drawn uniformly from 0 to this
TUNING_FIELD(float, ServeAiPauseSpread, 0.5f)
// front-row players switch to their block spots
TUNING_FIELD(bool, FrontRowSwitch, false)
// back-row players switch to their defence spots
TUNING_FIELD(bool, BackRowSwitch, false)
// attack cover is mirrored for hitters on the positive side
TUNING_FIELD(bool, CoverMirrored, false)
// players keep stable defence places
TUNING_FIELD(bool, StablePlaces, false)
// distance below which a new place leaves a Cover or Defend athlete's target unchanged
TUNING_FIELD(float, PlaceDeadZone, 0.0f)
// two players cover close to the hitter
TUNING_FIELD(bool, CoverTwoClose, false)
// the back defenders spread apart behind the block: the middle-back keeps 2.5 m from each side defender and stands
// at most 6.5 m deep
TUNING_FIELD(bool, DefenceApart, false)
// the reception formation hides the opposite
TUNING_FIELD(bool, ReceiveHidesOpposite, false)
// each computer server keeps one serve kind: the best n servers of the side always jump-serve and the others never,
// n = 6 × ServeJumpRate × the profile's serve aggression, rounded
TUNING_FIELD(bool, ServerKeepsServe, false)
// an attack or tip that comes down on the attacker's own side counts as an attack into the net even when the team
// has no hits left (off: then it counts as no hits remaining)
TUNING_FIELD(bool, AttackIntoNetCalled, false)

// --- Reception quality, watchdog ---

// ball speed above which pace stops growing
TUNING_FIELD(float, DigSpeedCeiling, 30.0f)
// ball speed below which pace costs a reception nothing
TUNING_FIELD(float, PaceFloor, 13.0f)
// speed span that makes one unit of pace
TUNING_FIELD(float, PaceRange, 25.0f)
// scatter radius of a pass target at quality 0 when the quality is below OverpassQualityThreshold, m (times 1 -
// quality)
TUNING_FIELD(float, ShankMaxError, 4.5f)
// shortest flight of a shanked reception of a fast ball
TUNING_FIELD(float, ShankReboundFlight, 0.6f)
// speed above PaceFloor at which a shanked reception rebounds fastest
TUNING_FIELD(float, ShankReboundPaceSpan, 8.0f)
// quality lost by a diving reception
TUNING_FIELD(float, DivePenalty, 0.35f)
// spread of the random noise on reception and set quality
TUNING_FIELD(float, ContactNoiseSigma, 0.08f)
// longest rally before the watchdog replays the point as a let
TUNING_FIELD(float, MaxRallySimSeconds, 120.0f)

// --- Ball physics ---

// the ball flies with drag, spin lift and float wobble instead of a plain parabola
TUNING_FIELD(bool, PhysicalBall, false)
// the ball can hit athletes' bodies
TUNING_FIELD(bool, BodyContacts, false)
// mass of the ball, kg
TUNING_FIELD(float, BallMass, 0.27f)
// air density, kg/m³
TUNING_FIELD(float, AirDensity, 1.2f)
// drag coefficient below the drag crisis
TUNING_FIELD(float, DragCoefficientLow, 0.46f)
// drag coefficient above the drag crisis
TUNING_FIELD(float, DragCoefficientHigh, 0.2f)
// speed at the middle of the drag crisis
TUNING_FIELD(float, DragCrisisSpeed, 16.0f)
// width of the drag crisis
TUNING_FIELD(float, DragCrisisWidth, 1.6f)
// slope of the spin lift coefficient
TUNING_FIELD(float, LiftSlope, 1.1f)
// largest lift coefficient
TUNING_FIELD(float, LiftMax, 0.32f)
// width of the speed band in which a float ball wobbles
TUNING_FIELD(float, KnuckleSpeedWidth, 4.0f)
// half-life of the ball's spin, s (0: no decay)
TUNING_FIELD(float, SpinHalfLife, 8.0f)
// strength of a float serve's wobble (0: none)
TUNING_FIELD(float, FloatServeKnuckle, 0.0f)
// serve speed at which the wobble starts
TUNING_FIELD(float, FloatKnuckleSoftSpeed, 14.0f)
// serve speed at which the wobble is full
TUNING_FIELD(float, FloatKnuckleFirmSpeed, 18.0f)
// topspin of a spike, rad/s
TUNING_FIELD(float, SpikeTopspin, 55.0f)
// topspin of a jump serve, rad/s
TUNING_FIELD(float, ServeTopspin, 35.0f)
// share of a spike's spin turned sideways by a cut
TUNING_FIELD(float, SpikeCutSpin, 0.3f)
// share of the spin kept through a block or net rebound
TUNING_FIELD(float, ReboundSpinKept, 0.3f)
// share of the surface speed turned into spin at a rebound
TUNING_FIELD(float, SpinTransfer, 0.3f)
// how much a ball's topspin rolls it on over the tape
TUNING_FIELD(float, TapeSpinRoll, 0.25f)
