// A list of every constant of play, in stored order, which is included once for each use of TUNING_FIELD: type, name,
// default. Without a unit they are metres, seconds of the match, m/s, or 0..1 for chances, qualities and power.
// The game's own matches set more than half of them anew in app/profile/matches/PhonePlay.cpp, and some for each timing
// level in TimingLevels.cpp beside it: what is set there is changed there, not here.

// --- Court readiness and rally behaviour switches ---

// Serves wait until everybody is in place, on the court and in the picture.
TUNING_FIELD(bool, WaitForCourtReadiness, false)
// One libero walks off before the other comes on, and a saved point remembers a change under way.
TUNING_FIELD(bool, SerializeLiberoExchange, false)
// How long a serve is held back at most.
TUNING_FIELD(float, CourtReadinessTimeout, 0.0f)
// Nobody plans to receive what will end in the net.
TUNING_FIELD(bool, MeshFlightsNotPlayed, false)
// A serve that bounces back off the net is nobody's ball.
TUNING_FIELD(bool, OwnServeReboundLetGo, false)
// Hopeless runs end on the feet.
TUNING_FIELD(bool, ChaseWithoutLateDive, false)
// Blockers go with a hitter once he is sure to swing.
TUNING_FIELD(bool, BlockReadsCommittedHitter, false)
// When the ball touches the net, everybody who was about to play it starts over.
TUNING_FIELD(bool, NetEndsUnstruckActions, false)
// 0.98 s of toss in place of 0.95, unless `JumpServeTossLead` says its own.
TUNING_FIELD(bool, MeasuredJumpServeToss, false)

// --- Contact heights and standard spots ---

// Stored, but unused: `ContactStance` knows the heights.
TUNING_FIELD(float, ReceiveContactHeight, 1.15f)
// Stored, but unused.
TUNING_FIELD(float, DigContactHeight, 0.9f)
// Passes are aimed this high above the setter's spot.
TUNING_FIELD(float, SetterContactHeight, 2.15f)
// Stored, but unused.
TUNING_FIELD(float, EmergencySetContactHeight, 1.4f)
// Stored, but unused.
TUNING_FIELD(float, ServeContactHeight, 2.25f)
// Stored, but unused.
TUNING_FIELD(float, SafeReturnContactHeight, 1.6f)
// Where passes are aimed, from the middle of the court.
TUNING_FIELD(float, SetterSpotU, 1.0f)
// Where passes are aimed, from the net.
TUNING_FIELD(float, SetterSpotV, 1.4f)
// The two outer lanes, left and right of the middle. Higher is nearer to the antennas.
TUNING_FIELD(float, LaneOutsideU, 3.1f)
// Of quick sets to the middle; slower ones go to 0.
TUNING_FIELD(float, QuickLaneU, 0.2f)
// Higher takes the front row's hitters off the net.
TUNING_FIELD(float, AttackContactV, 1.2f)
// Higher gives a longer run-up.
TUNING_FIELD(float, ApproachStartV, 3.6f)

// --- Approach run and broad jump ---

// Hitters run up and plant. Off, they walk to their spot and jump from there.
TUNING_FIELD(bool, ApproachRunThrough, false)
// m/s².
TUNING_FIELD(float, ApproachRunAccel, 9.0f)
// What is left of the run-up when the foot is planted.
TUNING_FIELD(float, ApproachPlantSpeed, 2.4f)
// m/s².
TUNING_FIELD(float, ApproachPlantBrake, 8.0f)
// How long before the last moment a run-up begins.
TUNING_FIELD(float, ApproachRunMargin, 0.15f)
// A hitter this near to his plant has reached it.
TUNING_FIELD(float, ApproachRunSlack, 0.35f)
// The furthest a hitter flies forward.
TUNING_FIELD(float, BroadJumpMax, 0.8f)
// How far he flies forward; higher lets him start further off the net.
TUNING_FIELD(float, SpikeBroadJump, 0.33f)
// As `SpikeBroadJump`.
TUNING_FIELD(float, TipBroadJump, 0.27f)
// Only a jump that has begun brings the next hit nearer; other motions must end first.
TUNING_FIELD(bool, AttackAfterFollowThrough, false)

// --- Flights, placement and errors of the contacts ---

// Higher passes float longer.
TUNING_FIELD(float, PassFlightTime, 1.35f)
// How far the worst pass strays.
TUNING_FIELD(float, PassMaxError, 3.2f)
// Worse receptions are shanks, which never reach the setter.
TUNING_FIELD(float, OverpassQualityThreshold, 0.3f)
// Keeps passes off the net.
TUNING_FIELD(float, PassMinDepthV, 1.0f)
TUNING_FIELD(float, HighSetFlightTime, 1.15f)
TUNING_FIELD(float, QuickSetFlightTime, 0.48f)
TUNING_FIELD(float, FastSetFlightTime, 0.8f)
// How good a pass must be for fast sets. Higher makes them rarer.
TUNING_FIELD(float, FastPassThreshold, 0.45f)
// Lost at most where two could take the ball.
TUNING_FIELD(float, SeamHesitationSeconds, 0.35f)
// The zone between two defenders in which they hesitate.
TUNING_FIELD(float, SeamWidthMetres, 1.5f)
// How much harder serves stray more.
TUNING_FIELD(float, ServePowerErrorGain, 0.4f)
TUNING_FIELD(float, SetMaxError, 1.3f)
// The least for free balls and safe returns.
TUNING_FIELD(float, FreeBallFlightTime, 1.6f)
// Of a hitter without any skill.
TUNING_FIELD(float, SpikeBaseSpeed, 15.0f)
// What full skill adds.
TUNING_FIELD(float, SpikeSkillSpeed, 8.0f)
// How wide even perfect spikes scatter.
TUNING_FIELD(float, SpikePlacementSigmaBase, 0.3f)
// What the worst spikes scatter on top.
TUNING_FIELD(float, SpikePlacementSigmaError, 1.6f)
// Higher sends more spikes out or into the net.
TUNING_FIELD(float, SpikeErrorRate, 0.19f)

// --- Power misses of the user's bars ---

// The ends of the power bars are faults: soft balls hit the net, overdone ones fly out.
TUNING_FIELD(bool, UserPowerMisses, false)
// Less power than this ends in the net.
TUNING_FIELD(float, UserPowerNetBelow, 0.62f)
// More power than this flies out.
TUNING_FIELD(float, UserPowerOutAbove, 1.0f)
// Widens the bar of middle blockers at both ends.
TUNING_FIELD(float, UserMiddlePowerSlack, 0.0f)

// --- Reflex body digs and knock-downs ---

// Whoever stands ready cannot tap too early.
TUNING_FIELD(bool, SettledEarlyPassIsPerfect, false)
// Attacks on the first touch use a reception's ring.
TUNING_FIELD(bool, FirstBallTimedAsPass, false)
// Balls that hit a defender may still be dug.
TUNING_FIELD(bool, ReflexBodyDig, false)
// Lowest hit that the arms can still dig.
TUNING_FIELD(float, ReflexBodyArmsLow, 0.55f)
// Highest hit that the arms can still dig. `KnockDownHeight` falls back on it.
TUNING_FIELD(float, ReflexBodyArmsHigh, 1.45f)
// Balls that come sooner are dug badly, however skilled the defender.
TUNING_FIELD(float, ReflexBodyReaction, 0.3f)
// Quality of a reflex without skill.
TUNING_FIELD(float, ReflexBodyDigBase, 0.1f)
// What the best passing adds to a reflex.
TUNING_FIELD(float, ReflexBodyDigSkill, 0.25f)
// Hard hits put athletes on the floor.
TUNING_FIELD(bool, KnockDowns, false)
// Slower balls knock nobody down.
TUNING_FIELD(float, KnockDownSpeed, 12.0f)
// Only higher hits knock down; 0 takes `ReflexBodyArmsHigh`.
TUNING_FIELD(float, KnockDownHeight, 0.0f)

// --- The user's serve ---

// The whistle waits until the server has arrived.
TUNING_FIELD(bool, UserServeWhistleAtSpot, false)
// No time limit for the user's serve.
TUNING_FIELD(bool, UserServeWaits, false)
// Below 1 forgives, above 1 punishes.
TUNING_FIELD(float, UserSpikeErrorScale, 0.35f)
// Aims stay this far inside the lines.
TUNING_FIELD(float, UserAimMargin, 0.4f)
// How far inside the lines spikes are aimed; below 0 as `UserAimMargin`.
TUNING_FIELD(float, UserSpikeAimMargin, -1.0f)
// Higher scatters the user's serves more.
TUNING_FIELD(float, UserServeErrorScale, 1.0f)
// Harder serves are faster and flatter. Without it, power only steers the scatter.
TUNING_FIELD(bool, UserServePowerPace, false)
// Where a serve begins to harden; it is fully hard at 1.
TUNING_FIELD(float, UserServeSoftPower, 0.7f)
// Where the bar says HARD.
TUNING_FIELD(float, UserServeHardPower, 0.7f)
// Over the tape. Higher is safer and slower.
TUNING_FIELD(float, UserServeSoftClearance, 0.45f)
// Over the tape. Higher is safer and slower.
TUNING_FIELD(float, UserServeHardClearance, 0.45f)
// Over the tape. Higher is safer and slower.
TUNING_FIELD(float, UserJumpServeHardClearance, 0.12f)
// Degrees by which a standing serve strays up or down; 0 never does.
TUNING_FIELD(float, UserServeElevationSigma, 0.0f)
// Degrees, as `UserServeElevationSigma`.
TUNING_FIELD(float, UserJumpServeElevationSigma, 0.0f)
// By how much a hard serve is read later.
TUNING_FIELD(float, UserServeReadDelay, 0.0f)
// What a hard serve costs the pass.
TUNING_FIELD(float, UserServePassPenalty, 0.0f)
// Shanks of hard serves leave the court sideways.
TUNING_FIELD(bool, UserServeShankFliesOff, false)
// Exponent. Higher keeps the stray for the hardest serves.
TUNING_FIELD(float, UserServeStrayCurve, 1.0f)
// Factor for strays towards the net. Above 1, more of them end there.
TUNING_FIELD(float, UserServeLowStray, 1.0f)
// Over the tape where HARD starts; below 0 there is no step between soft and hard.
TUNING_FIELD(float, UserServeHardStartClearance, -1.0f)
// HARD and PERFECT serves have effects of their own. Names with Low and High hold them for the weakest and the best
// server.
TUNING_FIELD(bool, UserServeLevels, false)
// Where HARD begins for the weakest server.
TUNING_FIELD(float, UserServeLowHardPower, 0.93f)
// Serves with more power are jump serves.
TUNING_FIELD(float, UserJumpServeFromLow, 0.93f)
// Serves with more power are jump serves.
TUNING_FIELD(float, UserJumpServeFromHigh, 0.9f)
// Of the bar's last part.
TUNING_FIELD(float, UserServePerfectWidth, 0.03f)
// Pressure on the receivers just below PERFECT. Higher makes HARD nearly as good.
TUNING_FIELD(float, UserServeRampTop, 0.8f)
// Seconds that PERFECT takes from the receivers.
TUNING_FIELD(float, UserServePerfectReadLow, 0.09f)
// Seconds that PERFECT takes from the receivers.
TUNING_FIELD(float, UserServePerfectReadHigh, 0.11f)
// What PERFECT costs the pass.
TUNING_FIELD(float, UserServePerfectPenaltyLow, 0.135f)
// What PERFECT costs the pass.
TUNING_FIELD(float, UserServePerfectPenaltyHigh, 0.165f)
// Over the tape.
TUNING_FIELD(float, UserServePerfectRoomLow, 0.25f)
// Over the tape.
TUNING_FIELD(float, UserServePerfectRoomHigh, 0.17f)
// Over the tape, for the softest jump serve.
TUNING_FIELD(float, UserJumpServeStartRoomLow, 0.45f)
// Over the tape, for the softest jump serve.
TUNING_FIELD(float, UserJumpServeStartRoomHigh, 0.25f)
// Over the tape.
TUNING_FIELD(float, UserJumpServePerfectRoomLow, 0.3f)
// Over the tape.
TUNING_FIELD(float, UserJumpServePerfectRoomHigh, 0.1f)
// Seconds that PERFECT takes from the receivers.
TUNING_FIELD(float, UserJumpServePerfectReadLow, 0.05f)
// Seconds that PERFECT takes from the receivers.
TUNING_FIELD(float, UserJumpServePerfectReadHigh, 0.3f)

// --- The user's spike and both bars ---

// Power has its price: hard spikes miss more often, and poor sets leave less of the bar.
TUNING_FIELD(bool, UserSpikePowerRisk, false)
// Where the bar says HARD.
TUNING_FIELD(float, UserSpikeHardPower, 0.85f)
// Worse sets leave less of the bar.
TUNING_FIELD(float, UserSpikeGoodSet, 0.8f)
// Where HARD begins after a poor set.
TUNING_FIELD(float, UserSpikePoorHard, 0.85f)
// Where the bar ends after a poor set.
TUNING_FIELD(float, UserSpikePoorEdge, 1.0f)
// What the hardest spikes add to the chance of an error.
TUNING_FIELD(float, UserSpikeHardMiss, 0.0f)
// By what share the hardest spikes scatter more.
TUNING_FIELD(float, UserSpikeHardScatter, 0.0f)
// What a hard spike costs the dig.
TUNING_FIELD(float, UserSpikeHardDig, 0.0f)
// HARD and PERFECT spikes have effects of their own.
TUNING_FIELD(bool, UserSpikeLevels, false)
// Where HARD begins for the weakest hitter.
TUNING_FIELD(float, UserSpikeLowHardPower, 0.9f)
// Hitters below this rating all count as the weakest.
TUNING_FIELD(float, UserSpikeRatingFloor, 0.6f)
// Of the bar's last part.
TUNING_FIELD(float, UserSpikePerfectWidth, 0.05f)
// By what share PERFECT is faster.
TUNING_FIELD(float, UserSpikePerfectPace, 0.05f)
// How much of the bar the weakest card can use; 0 leaves that to the bar.
TUNING_FIELD(float, UserBarRoomLow, 0.0f)
// How much of the bar the best card can use.
TUNING_FIELD(float, UserBarRoomHigh, 0.0f)
// How much of the bar is green for the weakest card.
TUNING_FIELD(float, UserBarGreenLow, 0.0f)
// How much of the bar is green for the best card.
TUNING_FIELD(float, UserBarGreenHigh, 0.0f)
// Over the tape, for every server alike; below 0 his rating decides.
TUNING_FIELD(float, UserServePerfectClearance, -1.0f)
// As `UserServePerfectClearance`.
TUNING_FIELD(float, UserJumpServePerfectClearance, -1.0f)
// What full pressure adds to the time that receivers lose.
TUNING_FIELD(float, UserServePerfectExtraRead, 0.0f)
// What full pressure adds to the cost of the pass.
TUNING_FIELD(float, UserServePerfectExtraPenalty, 0.0f)
// What a perfect spike costs the dig.
TUNING_FIELD(float, UserSpikePerfectDig, 0.0f)
// Seconds that PERFECT takes from diggers and blockers.
TUNING_FIELD(float, UserSpikePerfectRead, 0.0f)
// Higher lets PERFECT break through more blocks.
TUNING_FIELD(float, UserSpikePerfectFirmLoss, 0.0f)

// --- Tips and the computer's serves ---

TUNING_FIELD(float, TipFlightTime, 0.85f)
// How wide even perfect tips scatter.
TUNING_FIELD(float, TipPlacementSigmaBase, 0.25f)
// What the worst tips scatter on top.
TUNING_FIELD(float, TipPlacementSigmaError, 0.8f)
// How far an unskilled serve strays.
TUNING_FIELD(float, ServeErrorRadiusBase, 0.45f)
// What full skill takes off `ServeErrorRadiusBase`.
TUNING_FIELD(float, ServeErrorRadiusSkill, 0.9f)
// Over the tape, for standing serves.
TUNING_FIELD(float, ServeNetClearance, 0.45f)
// How often the boldest servers try for a corner.
TUNING_FIELD(float, ServeGoForItRate, 0.85f)
// How far from the net the corner lies that bold servers aim at.
TUNING_FIELD(float, ServeGoForItDepth, 8.35f)
// How far from the middle the corner lies that bold servers aim at.
TUNING_FIELD(float, ServeGoForItWidth, 3.85f)
// How often the boldest servers jump.
TUNING_FIELD(float, ServeJumpRate, 0.7f)
// Factor on the scatter of jump serves.
TUNING_FIELD(float, ServeJumpErrorGain, 1.45f)
// Over the tape.
TUNING_FIELD(float, ServeJumpNetClearance, 0.12f)
// How much higher a jump server meets the ball.
TUNING_FIELD(float, ServeJumpContactLift, 0.55f)
// Length of a jump server's run-up.
TUNING_FIELD(float, ServeJumpApproach, 2.1f)
// m/s², while `PhysicalBall` is off. Higher dips more sharply.
TUNING_FIELD(float, ServeJumpTopspinGravity, 15.5f)
TUNING_FIELD(float, ServeJumpMinFlight, 0.6f)

// --- Blocking ---

// Higher closes more of the net.
TUNING_FIELD(float, BlockHandHalfWidth, 0.42f)
// This near to the hitter's line, a blocker has arrived.
TUNING_FIELD(float, BlockCloseDistance, 0.35f)
// A blocker who is this far off is as late as can be.
TUNING_FIELD(float, BlockLateDistance, 1.0f)
// Blockers are highest this long after the hit.
TUNING_FIELD(float, BlockJumpPeakDelay, 0.08f)
// Two may block after reading the set.
TUNING_FIELD(bool, ReadBlockDouble, false)
// From the hitter's line, for two blockers.
TUNING_FIELD(float, ReadBlockDoubleInset, 0.2f)
// From the hitter's line, for one blocker.
TUNING_FIELD(float, LoneBlockInset, 0.15f)
// How far off blockers may guess.
TUNING_FIELD(float, BlockReadError, 0.0f)
// Higher leaves wider holes between two blockers.
TUNING_FIELD(float, BlockSeamMax, 0.0f)
// Hands meet the ball's skin, not its middle.
TUNING_FIELD(bool, BlockHandsMeetBallSurface, false)
// The computer's hitters choose their shot no sooner than this before the hit; 0 sets no limit.
TUNING_FIELD(float, HitterReadsBlockLead, 0.0f)
// Blockers who come late jump all the same.
TUNING_FIELD(bool, LateBlockJump, false)
// How far a late blocker may still be from his place.
TUNING_FIELD(float, LateBlockJumpReach, 1.5f)
// Shorter sets leave no time for a late jump.
TUNING_FIELD(float, LateBlockJumpMinFlight, 0.6f)
// How late a blocker is shows where he plants.
TUNING_FIELD(bool, BlockLatenessAtPlant, false)
// No sets to somebody who is still getting up or landing.
TUNING_FIELD(bool, HitterBusyNotOffered, false)
// Nobody blocks who is just up from the floor.
TUNING_FIELD(bool, BlockerBusyNoJump, false)
// How long somebody who got up cannot block.
TUNING_FIELD(float, BlockerRiseGrace, 0.5f)
// Blockers who changed places stay there for the rally.
TUNING_FIELD(bool, BlockExchangeKeepsSpots, false)
// Blockers change places within this distance.
TUNING_FIELD(float, BlockExchangeReach, 4.0f)
// With `UserTapIsDecision`, nobody blocks without a tap.
TUNING_FIELD(bool, UserNoTapNoBlock, false)
// From the hitter's line, one against one; 0 is 0.6.
TUNING_FIELD(float, DuelBlockInset, 0.0f)
// Higher slows more balls down instead of stuffing them.
TUNING_FIELD(float, BlockSoftChance, 0.0f)
// Higher lets more pass between the hands.
TUNING_FIELD(float, BlockThroughChance, 0.0f)
// `BlockSoftChance` of the best blocker; below 0 all are alike.
TUNING_FIELD(float, BlockSoftChanceAtBest, -1.0f)
// How often a hard, high spike hits the digger's head.
TUNING_FIELD(float, HeadShotChance, 0.0f)
// Lower hits are none; 0 takes the height of knock-downs.
TUNING_FIELD(float, HeadShotHeight, 0.0f)
// Slower balls never hit a head.
TUNING_FIELD(float, HeadShotSpeed, 15.0f)
// Hitters who will be free this soon count as free.
TUNING_FIELD(float, HitterBusyGrace, 0.5f)
// Blockers wait this far from the net; 0 is 0.6.
TUNING_FIELD(float, BlockStandDepth, 0.0f)
// Higher reaches further across.
TUNING_FIELD(float, BlockHandsOverNet, 0.0f)
// How high hands get depends on the arms, and on how far they lean over.
TUNING_FIELD(bool, BlockArmReach, false)
// Length of an arm as a share of the body.
TUNING_FIELD(float, ArmPerHeight, 0.44f)
// How far blockers may lean without losing height.
TUNING_FIELD(float, BlockShoulderLean, 0.0f)
// Degrees; 0 is 25. Higher sends blocked balls down more steeply.
TUNING_FIELD(float, BlockPressMax, 0.0f)
// Degrees; 0 is 30.
TUNING_FIELD(float, BlockLateLean, 0.0f)
// How much of his run a blocker takes into the air.
TUNING_FIELD(float, BlockDriftCarry, 0.0f)
// Higher makes blockers miss the moment more often.
TUNING_FIELD(float, BlockTimingSpread, 0.0f)
TUNING_FIELD(float, BlockerSpacing, 0.0f)

// --- Prompts and attack timing ---

TUNING_FIELD(float, ServePromptDuration, 5.0f)
// Higher lets the user swing earlier.
TUNING_FIELD(float, AttackWindowBefore, 0.45f)
// Seconds around the ideal moment in which a swing is PERFECT; relaxed timing has 0.2.
TUNING_FIELD(float, AttackExcellentTolerance, 0.12f)
// How long before the hit the ideal swing begins.
TUNING_FIELD(float, AttackIdealLead, 0.18f)
// Seconds by which a good setter's best sets widen the PERFECT swing.
TUNING_FIELD(float, SkilledSetExcellentBonus, 0.08f)
// With this much time in hand, a setter is at ease.
TUNING_FIELD(float, ComfortableSetPreparationSlack, 0.15f)
// What the worst swing within the window is worth; relaxed timing has 0.85.
TUNING_FIELD(float, AttackEarlyBufferMaxQuality, 0.75f)

// --- Input rules for the user's team ---

// No grades for swings.
TUNING_FIELD(bool, UserAttackTimingFree, false)
// The prompt to attack closes when only a rescue is left.
TUNING_FIELD(bool, UserSwingClosesOnEmergency, false)
// Nobody digs before the user has tapped.
TUNING_FIELD(bool, UserDigsNeedTap, false)
// Where all else fails, somebody still sticks out an arm.
TUNING_FIELD(bool, UserLastChanceDig, false)
// A last chance is taken without diving.
TUNING_FIELD(bool, LastChanceOnFeet, false)
// Of the usual reaction time. Lower saves more balls.
TUNING_FIELD(float, LastChanceReflexShare, 1.0f)
TUNING_FIELD(bool, KneelDigs, false)
// Above 1, the user's defenders run faster.
TUNING_FIELD(float, UserDefenceRunScale, 1.0f)
// As `BlockPancakeReach`, which 0 takes.
TUNING_FIELD(float, UserBlockPancakeReach, 0.0f)
// Lower sets off sooner after a lost ball.
TUNING_FIELD(float, UserChaseReadShare, 1.0f)
// How far before a lost ball the runner gives up.
TUNING_FIELD(float, UserChaseStopsShort, 0.0f)
// Taps this shortly before the touch are late.
TUNING_FIELD(float, UserLatePassRoom, 0.0f)
// Factor on a pass that was tapped late.
TUNING_FIELD(float, UserLatePassQuality, 1.0f)
// Seconds in which a tap is PERFECT; 0 is 0.1.
TUNING_FIELD(float, UserPerfectPassZone, 0.0f)
// Real ones. Higher slows the match down more before a dig.
TUNING_FIELD(float, UserDigReadableSeconds, 0.0f)
// Digs never slow the match below this speed.
TUNING_FIELD(float, UserDigSlowFloor, 0.4f)
// Real ones; 0 takes `UserDigReadableSeconds`.
TUNING_FIELD(float, UserReactionSecondsSlowBall, 0.0f)
// Real ones; 0 takes `UserDigReadableSeconds`.
TUNING_FIELD(float, UserReactionSecondsFastBall, 0.0f)
// Real ones; 0 takes `UserDigReadableSeconds`.
TUNING_FIELD(float, UserReactionSecondsDive, 0.0f)
// Dives never slow the match below this speed; 0 takes `UserDigSlowFloor`.
TUNING_FIELD(float, UserDiveSlowFloor, 0.0f)
// Slow motion leaves as long for a good tap as full speed.
TUNING_FIELD(bool, UserPassBandsInRealTime, false)
// The ring opens when the time to react begins.
TUNING_FIELD(bool, UserRingOpensAtBudget, false)
// The ring is seen before it opens.
TUNING_FIELD(bool, UserRingShowsEarly, false)
// Higher shows a closed ring sooner; below 1 is 1.
TUNING_FIELD(float, UserRingShowsBudgets, 1.0f)
// Swings before the window are refused, or worth `UserEarlySwingQuality`.
TUNING_FIELD(bool, UserAttackWaitsForWindow, false)
// The most that a swing before the window is worth; 0 refuses it.
TUNING_FIELD(float, UserEarlySwingQuality, 0.0f)
TUNING_FIELD(bool, UserDiveOnTap, false)
TUNING_FIELD(float, UserDiveTapWindow, 0.0f)
// Later than this before the ball nobody can start to dive.
TUNING_FIELD(float, UserDiveShortestWindUp, 0.15f)
// A tap for a dive counts as long as the dive can still be made.
TUNING_FIELD(bool, UserDiveTapToTheLast, false)
// Nobody attacks on the first touch before the user has tapped.
TUNING_FIELD(bool, UserFirstBallNeedsTap, false)
// A tap stays valid when the ball touches the net or the block.
TUNING_FIELD(bool, UserTapStaysWithBall, false)
// A touch of the block ends a tap after all.
TUNING_FIELD(bool, UserBlockTouchNeedsNewTap, false)
TUNING_FIELD(bool, UserSlowOnlyWhenGreen, false)
// Taps are graded by how late they come: PERFECT, READY, late.
TUNING_FIELD(bool, UserPassReactionOrder, false)
// How long before a late tap would be late it is READY.
TUNING_FIELD(float, UserOrangePassRoom, 0.0f)
// Factor on a pass whose tap was READY.
TUNING_FIELD(float, UserOrangePassQuality, 1.0f)
// Slow motion of a reception ends with the touch.
TUNING_FIELD(bool, UserSlowUntilTouch, false)
// How long a reception stays slow; 0 has no slow receptions.
TUNING_FIELD(float, UserReceptionSlowSeconds, 0.0f)
// Slow motion never pauses within one reception.
TUNING_FIELD(bool, UserSlowInOnePiece, false)
TUNING_FIELD(bool, UserTouchStartsOnTap, false)
// Nobody sets before the user has chosen.
TUNING_FIELD(bool, UserSetNeedsChoice, false)
// Nobody swings before the user has swiped.
TUNING_FIELD(bool, UserAttackNeedsSwipe, false)
// Nobody jumps before the user has tapped.
TUNING_FIELD(bool, UserBlockNeedsTap, false)
// Blockers stay in cover until a tap sends them.
TUNING_FIELD(bool, UserTapIsDecision, false)

// --- Slow motion, dead ball and celebrations ---

// Speed of the match while the user chooses.
TUNING_FIELD(float, DecisionSlowdownScale, 0.6f)
// Speed of the match while the user must act.
TUNING_FIELD(float, ActionSlowdownScale, 0.7f)
// How long before the window the match slows down.
TUNING_FIELD(float, ActionSlowdownLeadIn, 0.35f)
// How much of the time for choosing a set is slow.
TUNING_FIELD(float, SetChoiceSlowFraction, 0.5f)
// Real ones until full speed is back; 0 jumps.
TUNING_FIELD(float, SlowMotionReturnSeconds, 0.0f)
// Real ones until slow motion is reached; 0 jumps.
TUNING_FIELD(float, SlowMotionEnterSeconds, 0.0f)
// Other timing has 0.45.
TUNING_FIELD(float, RelaxedReceiveWindow, 0.65f)
// Other timing has `AttackWindowBefore`.
TUNING_FIELD(float, RelaxedAttackWindow, 0.6f)
// Prompts with less time left are not worth showing.
TUNING_FIELD(float, ReadablePromptFloorRealSeconds, 0.45f)
TUNING_FIELD(float, DeadBallDelay, 1.4f)
TUNING_FIELD(float, MaxDeadBallSeconds, 1.6f)
TUNING_FIELD(float, MaxCelebrationSeconds, 3.4f)
// Longer rallies are always celebrated.
TUNING_FIELD(float, CelebratedRallySeconds, 12.0f)
// Faster kills are always celebrated.
TUNING_FIELD(float, BigKillSpeed, 16.0f)
// All kills of the user's team are celebrated.
TUNING_FIELD(bool, UserStrikesCelebrated, false)

// --- Spacing, big plays and impact slow motion ---

TUNING_FIELD(float, AthleteSpacing, 0.6f)
// How far one step may push two athletes apart.
TUNING_FIELD(float, AthleteSpacingStep, 0.06f)
// Athletes who get too near to each other stop instead of pushing.
TUNING_FIELD(bool, SpacingStopsTheRun, false)
// Nobody walks over those who lie on the floor.
TUNING_FIELD(bool, FloorBodyRoom, false)
// From the net. Cover players up to here stand close to their hitter; 0 has none there.
TUNING_FIELD(float, CoverCloseDepth, 4.0f)
// Great digs are of balls at least this fast.
TUNING_FIELD(float, BigDigSpeed, 15.0f)
// Great digs are at least this good.
TUNING_FIELD(float, BigDigQuality, 0.5f)
// Speed of the match after a great hit.
TUNING_FIELD(float, ImpactSlowScale, 0.55f)
// Real ones.
TUNING_FIELD(float, ImpactSlowSeconds, 0.6f)

// --- Serve look, service spot and formation travel ---

// From the decision to the hit of a standing serve.
TUNING_FIELD(float, ServeTossDelay, 0.55f)
// From the decision to the hit of a jump serve; 0 is 0.95, or 0.98 with `MeasuredJumpServeToss`.
TUNING_FIELD(float, JumpServeTossLead, 0.0f)
// Jump servers hit where their own jump takes the hand.
TUNING_FIELD(bool, JumpServeOwnAnchor, false)
// From the net, 10 to 13; 0 leaves it to the formation.
TUNING_FIELD(float, ServiceSpotV, 0.0f)
// Every server has his own spot along the line.
TUNING_FIELD(bool, ServiceSpotsVary, false)
// To one's place between rallies; 0 lets everybody run as he can.
TUNING_FIELD(float, FormationTravelSpeed, 0.0f)
TUNING_FIELD(float, FormationBrakeSeconds, 0.12f)
// Once the server is ready, the others run.
TUNING_FIELD(bool, FormationHurryOnceServerSet, false)
// Slower game speeds spare the pauses.
TUNING_FIELD(bool, PaceOnlyInPlay, false)
// So many ignored prompts pause the match.
TUNING_FIELD(std::int32_t, IdlePromptLimit, 3)

// --- Digging and defence ---

// A receiver with this much time in hand could not be better prepared.
TUNING_FIELD(float, FullPreparationSlack, 0.6f)
TUNING_FIELD(float, DigStartupDelay, 0.15f)
// Higher makes all defenders see attacks later.
TUNING_FIELD(float, DigReadBase, 0.15f)
// What a slow team adds to `DigReadBase`.
TUNING_FIELD(float, DigReadScale, 0.45f)
// Kneeling digs are joined by both arms, too.
TUNING_FIELD(bool, AccurateDigPlatformPreparation, false)
// Fast balls off a block are dug, not received.
TUNING_FIELD(bool, DigHardRebounds, false)
TUNING_FIELD(float, HardReboundSpeed, 9.0f)
// Defenders run after what their own block sent out.
TUNING_FIELD(bool, ChaseBlockOuts, false)
// Defenders let the ball go that the other block sent out.
TUNING_FIELD(bool, LeaveTheirBlockOuts, false)
// Defenders try to play what their own block sent out.
TUNING_FIELD(bool, SaveBlockOuts, false)
// Above 1, defenders run faster after the own block's balls.
TUNING_FIELD(float, BlockOutRunScale, 1.0f)
// Higher saves balls further outside.
TUNING_FIELD(float, SaveReachBeyondZone, 2.0f)
// Nearer balls are dug by reflex.
TUNING_FIELD(float, DigReflexRadius, 0.8f)
// Balls further away must have been read.
TUNING_FIELD(float, DigReadRadius, 2.0f)
TUNING_FIELD(float, DigReflexDelay, 0.15f)
// How long before the touch a reflex begins.
TUNING_FIELD(float, DigReflexPreparation, 0.32f)
// As `FullPreparationSlack`, for reflexes.
TUNING_FIELD(float, DigFullPreparationSlack, 0.25f)
TUNING_FIELD(bool, SideDigs, true)
TUNING_FIELD(bool, StandingDigs, false)
// Defenders go to the floor only when they must.
TUNING_FIELD(bool, StandingDigsFirst, false)
// How far a hand may dive under a blocked ball; 0 is any distance.
TUNING_FIELD(float, BlockPancakeReach, 0.0f)
// `BlockPancakeReach` spares balls off the own block.
TUNING_FIELD(bool, BlockPancakeReachBackOnly, false)
// Defenders dive late for what drops off their own block.
TUNING_FIELD(bool, LateShortDive, false)
// Nobody jumps at passes and sets.
TUNING_FIELD(bool, BlockReadNeedsAttack, false)
// How much sooner blockers see a fast set. 1 costs them nothing.
TUNING_FIELD(float, TempoBlockRead, 0.0f)
// How much sooner cover players see a blocked ball. 1 costs them nothing.
TUNING_FIELD(float, CoverReadsBlock, 0.0f)
// Metres that cover players come closer.
TUNING_FIELD(float, CoverTighten, 0.0f)

// --- Pancakes ---

// A flat hand cannot set: it only keeps the ball up.
TUNING_FIELD(bool, PancakeSecondIsSave, false)
// Digs with the flat hand on the floor.
TUNING_FIELD(bool, Pancakes, false)
// Of a defender without skill.
TUNING_FIELD(float, PancakeQualityBase, 0.15f)
// What full skill adds.
TUNING_FIELD(float, PancakeQualitySkill, 0.25f)
TUNING_FIELD(float, PancakeQualityMax, 1.0f)
// Skill counts as it does for digs.
TUNING_FIELD(bool, PancakeQualityAsDig, false)
TUNING_FIELD(float, PancakeQualityMin, 0.0f)
// Of the touch after a pancake, or of a second touch that is one.
TUNING_FIELD(float, PancakeSetQualityMax, 1.0f)
// The touch after a pancake is a rescue, never a set.
TUNING_FIELD(bool, PancakeSecondPopsUp, false)
// The ball jumps off the hand instead of flying to the setter.
TUNING_FIELD(bool, PancakePopsUp, false)
// Of a dive's length. Higher gets the hand down later.
TUNING_FIELD(float, PancakeAfterReaction, 0.0f)
TUNING_FIELD(float, PancakePopFlight, 1.15f)
// How far the ball goes on after a perfect pancake.
TUNING_FIELD(float, PancakeCarry, 0.5f)
// How much further it goes on after a bad one.
TUNING_FIELD(float, PancakeCarryLoose, 1.2f)
// Of the worst pancakes.
TUNING_FIELD(float, PancakeScatter, 0.8f)
// Where the ball is aimed at.
TUNING_FIELD(float, PancakePopHeight, 0.9f)

// --- Setting, net balls and the second contact ---

// How far a setter is turned away from the net; 0 looks straight at it.
TUNING_FIELD(float, SetFacingDegrees, 0.0f)
// Setters turn to a hitter behind them when there is time.
TUNING_FIELD(bool, SetFacesTarget, false)
// Nearer to the net, setters play the ball backwards instead of turning.
TUNING_FIELD(float, FrontSetNetDistance, 2.0f)
// The mesh throws balls back like a real one.
TUNING_FIELD(bool, NetGivesBack, false)
// How fast the net throws a ball up.
TUNING_FIELD(float, NetGiveBackLift, 1.0f)
// How fast the net throws a ball back; 0.6 without `NetGivesBack`.
TUNING_FIELD(float, NetGiveBackOut, 1.0f)
// Team-mates get under what may drop from the net.
TUNING_FIELD(bool, ReadyForNetBalls, false)
// Saves from the net are as quick as reflexes.
TUNING_FIELD(bool, NetSaveKeepsReflex, false)
// A team that plays the ball over by mistake may still reach it first.
TUNING_FIELD(bool, OwnBallFirst, false)
// Nobody sets to a hitter on the floor.
TUNING_FIELD(bool, DiverNotOffered, false)
// The setter runs to his spot before he knows how good a dig is.
TUNING_FIELD(bool, SetterReleasesOnDig, false)

// --- Combinations and fast sets ---

// Crosses and tandems of two hitters.
TUNING_FIELD(bool, Combinations, false)
// Worse passes allow no combination.
TUNING_FIELD(float, CombinationPassThreshold, 0.8f)
// Where the cross ends, from the middle.
TUNING_FIELD(float, CrossXU, -0.6f)
// How long the second hitter of a cross comes after the first.
TUNING_FIELD(float, CrossXDelay, 0.55f)
// How long the second hitter of a tandem comes after the first.
TUNING_FIELD(float, TandemDelay, 0.35f)
// How long a decoy holds the blockers near him.
TUNING_FIELD(float, DecoyFreeze, 0.06f)
// How near a blocker must be to fall for a decoy.
TUNING_FIELD(float, DecoyFreezeReach, 1.5f)
TUNING_FIELD(float, AiCombinationChance, 0.15f)
// Hitters run the ways of a combination, whether they get the ball or not.
TUNING_FIELD(bool, CombinationRoutes, false)
// Hitters run the ways of a fast set.
TUNING_FIELD(bool, FastBallRoutes, false)
// Everybody runs in, not only the one who is called.
TUNING_FIELD(bool, RouteDecoys, false)
// Seconds that a fast set may wait for its hitter.
TUNING_FIELD(float, FastSetStretch, 0.0f)
// Seconds. Short ways make fast sets faster still.
TUNING_FIELD(float, FastSetShortenPerMetre, 0.0f)
TUNING_FIELD(float, FastSetScatterMax, 0.0f)
// Seconds that a hitter must have in hand to be called for a fast set.
TUNING_FIELD(float, FastCallMargin, 0.0f)
// Metres. Only shorter sets are sped up.
TUNING_FIELD(float, FastSetFullLength, 4.0f)
TUNING_FIELD(float, FastSetFlightFloor, 0.68f)
// Where the second hitter of a combination waits, from the middle.
TUNING_FIELD(float, CombinationInsideU, 1.7f)
// Where the second hitter of a combination waits, from the net.
TUNING_FIELD(float, CombinationInsideV, 3.3f)

// --- Back-row attack ---

// Back-row hitters attack from behind the three-metre line.
TUNING_FIELD(bool, BackRowAttack, false)
TUNING_FIELD(float, BackRowContactV, 2.1f)
TUNING_FIELD(float, BackRowApproachV, 5.9f)
TUNING_FIELD(float, BackRowOutsideU, 3.1f)
// Higher makes the computer set there more often.
TUNING_FIELD(float, BackRowSetWeight, -0.1f)
// Of the ball on its way to the net, so that blockers jump later.
TUNING_FIELD(float, BackRowBlockSpeed, 18.0f)
TUNING_FIELD(float, BackRowBroadJumpMax, 1.9f)
TUNING_FIELD(float, BackRowSetScatterMax, 0.3f)

// --- The computer's serves, places and calls ---

TUNING_FIELD(float, ServeAiPause, 0.8f)
// Random, on top of `ServeAiPause`.
TUNING_FIELD(float, ServeAiPauseSpread, 0.5f)
// After the serve, the front row goes to where each blocks best.
TUNING_FIELD(bool, FrontRowSwitch, false)
// After the serve, the back row goes to where each defends best.
TUNING_FIELD(bool, BackRowSwitch, false)
// Hitters on the right are covered like those on the left, mirrored.
TUNING_FIELD(bool, CoverMirrored, false)
// Cover players keep their places for as long as the hitter is the same.
TUNING_FIELD(bool, StablePlaces, false)
// Nobody changes his place for a shorter way.
TUNING_FIELD(float, PlaceDeadZone, 0.0f)
TUNING_FIELD(bool, CoverTwoClose, false)
// The defender in the middle keeps 2.5 m from the others, and no more than 6.5 from the net.
TUNING_FIELD(bool, DefenceApart, false)
// The opposite stands where he need not receive.
TUNING_FIELD(bool, ReceiveHidesOpposite, false)
// A server always jumps or never does. The best ones do; `ServeJumpRate` says how many.
TUNING_FIELD(bool, ServerKeepsServe, false)
// A ball that falls back is the hitter's fault even on the third touch.
TUNING_FIELD(bool, AttackIntoNetCalled, false)

// --- Reception quality, watchdog ---

// Still faster balls are no harder to play.
TUNING_FIELD(float, DigSpeedCeiling, 30.0f)
// Slower balls are no easier to play.
TUNING_FIELD(float, PaceFloor, 13.0f)
// Higher makes a ball's speed matter less.
TUNING_FIELD(float, PaceRange, 25.0f)
// How far the worst shank strays.
TUNING_FIELD(float, ShankMaxError, 4.5f)
// Of a fast ball. Lower makes it shoot off the arms.
TUNING_FIELD(float, ShankReboundFlight, 0.6f)
// So much faster than `PaceFloor`, balls shoot off the arms at once.
TUNING_FIELD(float, ShankReboundPaceSpan, 8.0f)
// What a dive costs the pass.
TUNING_FIELD(float, DivePenalty, 0.35f)
// Luck. Higher lets good teams fail more often.
TUNING_FIELD(float, ContactNoiseSigma, 0.08f)
// Longer rallies are broken off, and the point is played again.
TUNING_FIELD(float, MaxRallySimSeconds, 120.0f)

// --- Ball physics ---

// Drag, spin and wobble. Off, all flights are parabolas.
TUNING_FIELD(bool, PhysicalBall, false)
TUNING_FIELD(bool, BodyContacts, false)
// kg.
TUNING_FIELD(float, BallMass, 0.27f)
// kg/m³.
TUNING_FIELD(float, AirDensity, 1.2f)
// Of a slow ball.
TUNING_FIELD(float, DragCoefficientLow, 0.46f)
// Of a fast ball.
TUNING_FIELD(float, DragCoefficientHigh, 0.2f)
// Where drag falls from its low speed's value to the other.
TUNING_FIELD(float, DragCrisisSpeed, 16.0f)
// Range of speeds in which drag falls.
TUNING_FIELD(float, DragCrisisWidth, 1.6f)
// Higher bends spinning balls more.
TUNING_FIELD(float, LiftSlope, 1.1f)
TUNING_FIELD(float, LiftMax, 0.32f)
// Floats wobble within this range of speeds.
TUNING_FIELD(float, KnuckleSpeedWidth, 4.0f)
// 0 keeps the spin.
TUNING_FIELD(float, SpinHalfLife, 8.0f)
// How far floats wobble; 0 flies straight.
TUNING_FIELD(float, FloatServeKnuckle, 0.0f)
// Slower floats fly straight.
TUNING_FIELD(float, FloatKnuckleSoftSpeed, 14.0f)
// Faster floats wobble fully.
TUNING_FIELD(float, FloatKnuckleFirmSpeed, 18.0f)
// rad/s.
TUNING_FIELD(float, SpikeTopspin, 55.0f)
// rad/s, of jump serves.
TUNING_FIELD(float, ServeTopspin, 35.0f)
// How much topspin a cut turns sideways.
TUNING_FIELD(float, SpikeCutSpin, 0.3f)
// How much spin is left after the block or the net.
TUNING_FIELD(float, ReboundSpinKept, 0.3f)
// Higher turns more of a graze into spin.
TUNING_FIELD(float, SpinTransfer, 0.3f)
// Higher rolls more balls over the tape.
TUNING_FIELD(float, TapeSpinRoll, 0.25f)
