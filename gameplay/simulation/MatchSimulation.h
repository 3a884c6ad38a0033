#pragma once

#include <cstdint>
#include <limits>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "base/Companions.h"
#include "gameplay/core/Checkpoint.h"
#include "gameplay/core/ContactLedger.h"
#include "gameplay/core/DeterministicRandom.h"
#include "gameplay/core/GameplayClock.h"
#include "gameplay/core/InputCommandRouter.h"
#include "gameplay/core/MatchConfig.h"
#include "gameplay/core/MatchEventLog.h"
#include "gameplay/core/MatchRules.h"
#include "gameplay/core/TeamTrait.h"
#include "gameplay/physics/BallSimulation.h"
#include "gameplay/physics/ContactSolver.h"
#include "gameplay/physics/FloorRoom.h"
#include "gameplay/simulation/PerSide.h"
#include "gameplay/simulation/Prompt.h"
#include "gameplay/simulation/ServeCoaching.h"
#include "gameplay/simulation/UserPowerBars.h"
#include "gameplay/tactics/OpponentBrain.h"
#include "gameplay/tactics/PlayPlanner.h"
#include "gameplay/tactics/TeamState.h"

namespace gameplay {

template <typename Test>
struct MatchProbe;

/// One match, or one warm-up session, computed in steps of 1/60 s. Commands go in through `Commands`, events come out
/// through `Events`, and everything else is read. The same configuration, seed, frame times and commands give the same
/// match, bit for bit.
///
/// Times are simulation seconds unless they say otherwise, and aims (u, v) are metres on the other court, as
/// `TeamSpace::OpponentCourtToWorld` takes them. The sections below stand in a source each, MatchSimulation*.cpp, which
/// also owns the state of that name at the end of the class.
class MatchSimulation {
public:
    /// Stands before the first serve, with its first checkpoint captured. Raises when the configuration is invalid.
    explicit MatchSimulation(MatchConfig config);
    /// A match at the start of a saved point. Raises `ArgumentError` for a checkpoint that cannot be used.
    static std::unique_ptr<MatchSimulation> RestorePointStart(const PointStartCheckpoint& checkpoint);
    MatchSimulation(const MatchSimulation&) = delete;
    MatchSimulation& operator=(const MatchSimulation&) = delete;

    const MatchConfig& Config() const { return _config; }
    const CourtGeometry& Geometry() const { return _config.Geometry; }
    const GameplayTuning& Tuning() const { return _config.Tuning; }
    const GameplayClock& Clock() const { return _clock; }
    const MatchRules& Rules() const { return _rules; }
    const ContactLedger& Ledger() const { return _ledger; }
    BallSimulation& Ball() { return _ball; }
    const BallSimulation& Ball() const { return _ball; }
    MatchEventLog& Events() { return _events; }
    const MatchEventLog& Events() const { return _events; }
    InputCommandRouter& Commands() { return _commands; }
    /// What those who show the match remember of it. The match itself never looks.
    base::Companions& Companions() const { return _companions; }

    TeamState& Team(TeamSide side) { return *_teams[side]; }
    const TeamState& Team(TeamSide side) const { return *_teams[side]; }
    const TeamState& Near() const { return Team(TeamSide::Near); }
    const TeamState& Far() const { return Team(TeamSide::Far); }
    const TeamState& UserTeam() const { return Team(_config.UserTeam); }

    // --- Phases -------------------------------------------------------------------------------------------------

    /// Runs the steps that are due for a frame of so many real seconds. A frame that asks for more than the clock
    /// allows pauses the match instead. After an error, the frame's other steps are run by the next call.
    void Advance(float realDeltaSeconds);
    /// Runs one step, without a frame.
    void Step();
    /// Steps until the match is over, and answers whether it is.
    bool RunToCompletion(std::int32_t maxSteps);

    MatchPhase Phase() const { return _phase.Current; }
    /// Rallies that were replayed because they ran away.
    std::int32_t WatchdogCount() const { return _phase.WatchdogCount; }
    /// Whether the last point was a big one; stays so until the next point begins.
    bool CurrentPointCelebrated() const { return _phase.Celebrating; }
    bool Celebrating() const { return _phase.Celebrating && _phase.Current == MatchPhase::DeadBall; }
    /// The longest that the dead ball may last, without the presentation's extension.
    float CurrentDeadBallBudget() const;
    /// How long the presentation wants the dead ball to last; read when a rally ends. Stays until it is set anew.
    float PointPresentationDelay = 0.0f;
    /// Seconds beyond the budget that the presentation needs; read when a rally ends.
    float PointPresentationExtension = 0.0f;

    /// Whether serves wait until the presentation has everybody in place.
    void RequireCourtPresentation(bool required);
    /// `revision` is the `CourtReadinessRevision` that the report is about; an outdated one is ignored.
    void ReportCourtPresentationReady(std::int64_t revision, bool ready);
    std::int64_t CourtReadinessRevision() const { return _court.Revision; }
    std::int32_t CourtReadinessTimeouts() const { return _court.Timeouts; }

    /// The call shown to the player.
    static std::string_view AdjudicationLabel(RallyEndReason reason);

    // --- Prompts ------------------------------------------------------------------------------------------------

    struct OpenPrompt {
        PromptKind Kind;
        TeamSide Team;
        OpportunityId Opportunity;
        float DeadlineSimTime;
    };
    /// Oldest first; reception rings that are still held back are not listed.
    std::vector<OpenPrompt> OpenPrompts() const;
    /// Prompts in a row that the user left unanswered.
    std::int32_t IdleCounter() const { return _prompt.IdleCounter; }

    // --- Decisions ----------------------------------------------------------------------------------------------

    /// The setter of the side's open set choice could tip the ball over.
    bool CanSetterTip(TeamSide side) const;
    bool UserSetterTipOffered() const;
    /// The user has chosen a setter tip that is not played yet.
    bool SetterTipCommitted() const;

    // --- Serve --------------------------------------------------------------------------------------------------

    /// When a decided serve will be struck.
    std::optional<float> ServeContactTime() const;
    const std::optional<ServeSummary>& LastServe() const { return _serve.Last; }

    // --- Movement -----------------------------------------------------------------------------------------------

    /// The body that the ball can hit; none for an athlete who is busy or away.
    static std::optional<BodyCapsule> StandingBody(const Athlete& athlete);

    // --- Planning -----------------------------------------------------------------------------------------------

    /// Who is expected to touch the ball next.
    std::optional<TeamSide> NextContactSide() const { return _planning.NextContactSide; }
    /// The side lets the current flight go.
    bool LeftTheBall(TeamSide side) const;

    // --- First contact ------------------------------------------------------------------------------------------

    static bool IsGreatDig(const ContactRecord& record, const GameplayTuning& tuning);
    /// Where a perfect pass falls through height `rim`: the place of a warm-up's ball cart.
    Vec3 PassCartSpot(TeamSide side, float rim) const;

    // --- Attack and block ---------------------------------------------------------------------------------------

    bool UserAttackTimingFree(std::optional<TeamSide> team) const;
    /// Seconds around the ideal release that are perfect.
    float AttackExcellentZone(ShotKind kind, std::optional<TeamSide> attackingTeam = std::nullopt) const;
    /// What a swing is worth, 0..1, that is released `offset` seconds late; early ones are negative.
    float AttackTimingQuality(float offset, ShotKind kind, std::optional<TeamSide> attackingTeam = std::nullopt) const;
    bool UserSpikeLevelsOn() const;
    float UserPowerSlack(AthleteId hitter) const;
    /// `layoutQuality` is that of the pass behind the set; not a number for none.
    UserSpikeBar UserSpikeBarFor(AthleteId hitter, float layoutQuality, float slack) const;
    /// Quality of the side's pass while it has the ball after a hit; not a number otherwise.
    float SpikeLayoutQuality(TeamSide team) const;

    // --- Time scale ---------------------------------------------------------------------------------------------

    /// The ball is in play or about to be: the player's game speed and slow motion apply.
    bool PaceLive() const;
    /// The host's cap on the game's speed, 0.25..1.
    float HostTimeScale() const { return _pace.HostTimeScale; }
    void SetHostTimeScale(float scale);
    /// Real seconds.
    float ImpactSlowRemaining() const;

    // --- Reception ----------------------------------------------------------------------------------------------

    /// Seconds before the touch from which on a tap is in time.
    float ReceptionWindow() const;
    /// The grade of a tap `offset` seconds after its deadline: 0.65 at the window's start, 1 in the excellent zone.
    static float ReceiveTimingQuality(float offset, float window = ReceiveWindow,
                                      float excellentZone = ReceiveExcellentZone);
    bool ReceptionSettled(TeamSide side) const;
    /// The bands before the deadline in which a tap is perfect, late, or (in reaction order) late or orange.
    float PerfectPassZone(TeamSide side) const;
    float LatePassRoom(TeamSide side) const;
    float OrangePassStart(TeamSide side) const;
    /// The earliest tap is the best, instead of the closest to the contact.
    bool PassReactionOrder(TeamSide side) const;
    /// The receiver stays where he is until the user taps.
    bool FirstTouchWaitsForTap(TeamSide side) const;
    /// The side's reception prompt exists but its ring is not shown yet.
    bool ReceptionRingHeld(TeamSide side) const;
    /// A held ring that may be announced already. All outputs are 0 when there is none.
    bool HeldReception(TeamSide side, AthleteId& receiver, float& showsAt, float& opensAt, float& dueAt) const;
    /// For how long the side's reception ring is shown; 0 without a limit.
    float ReceptionRingBudget(TeamSide side) const;
    bool FirstBallSpikeCommitted(TeamSide side) const;
    bool FreeBallCommitted(TeamSide side) const;
    /// The user was still busy blocking. All in real seconds: from now to the contact, and since the block input.
    static bool NeedsBlockHandoffSave(float warningSeconds, float secondsSinceBlock);

    // --- User power ---------------------------------------------------------------------------------------------

    bool CanJumpServe(TeamSide team) const;
    UserServeBar UserServeBarFor(TeamSide team) const;
    /// Power from which an automatic serve jumps.
    float JumpServeFrom(TeamSide team) const;
    bool ServeJumps(TeamSide team, float power, ServeKind kind) const;
    float JumpServeErrorGain(TeamSide team) const;
    /// Metres around the aim.
    float ServeErrorRadiusFor(TeamSide team, float power, ServeKind kind) const;
    /// The aim moved into the receiving court.
    ContactSolver::Aim ServeAim(TeamSide team, float u, float v) const;
    /// Seconds from a jump serve's toss to its contact.
    float JumpServeToss() const;

    /// How long before the contact a swing counts, and when it is ideal.
    float AttackWindow() const;
    float AttackIdealLead() const;
    std::optional<ContactSolver::SpikePreview> PreviewUserSpike(float u, float v, float power) const;
    float UserSpikeOutAbove(AthleteId hitter, float setQuality) const;
    float UserSpikeHardFrom(float setQuality) const;
    UserBarRoom UserBarRoomFor(AthleteId athlete) const;
    /// Not a number without the side's set in the air.
    float SetInFlightQuality(TeamSide team) const;

    struct AttackAim {
        float U;
        float V;
        float Power;
    };
    std::optional<AttackAim> CommittedAttackAim(TeamSide side, AthleteId hitter) const;
    std::optional<ShotKind> CommittedShotKind(TeamSide side, AthleteId hitter) const;
    bool SafeHitChosen(TeamSide side) const;

    /// How long before the attack a block jump is best pressed.
    float BlockJumpIdealLead() const;
    /// World x of an attack lane.
    float BlockLaneX(TeamSide defendingSide, Lane lane) const;
    bool BlockDoubleStillPossible(TeamSide defendingSide, Lane lane) const;

    // --- Warm-up ------------------------------------------------------------------------------------------------

    bool IsWarmUp() const { return _config.WarmUp.has_value(); }
    /// The next repetition waits.
    bool HoldReps = false;
    /// Nobody serves or feeds.
    bool HoldBall = false;
    /// What is fed in this repetition.
    const std::optional<WarmUpFeed>& Feed() const { return _warmUp.Feed; }
    /// Who tosses the ball, while the feed is a toss.
    std::optional<AthleteId> Feeder() const;
    bool RivalPlaysItself() const;
    /// Queues the feed of the next repetition.
    void SetFeed(const WarmUpFeed& feed);
    /// The earliest request counts.
    void EndRepAfter(float seconds);
    void SkipRep();
    /// Where a high set to the lane falls through height `rim`.
    Vec3 CartSpot(TeamSide side, Lane lane, float rim) const;

    // --- Rival trait --------------------------------------------------------------------------------------------

    /// The rival as the match began; the live one, in `Config`, follows the score.
    const OpponentProfile& RivalBaseProfile() const { return _rival.Base; }
    TraitSituation RivalSituation() const;
    TraitAdjustment RivalTraitAdjustment() const;

    // --- Checkpoint ---------------------------------------------------------------------------------------------

    /// Replaced at the start of every point.
    const std::shared_ptr<const PointStartCheckpoint>& LatestPointStartCheckpoint() const { return _checkpoint.Latest; }
    /// The state as it is now, which must be that of a point start.
    void CapturePointStart();

private:
    /// Each test that looks inside a match specialises this for itself.
    template <typename Test>
    friend struct MatchProbe;

    using PromptRef = std::shared_ptr<Prompt>;
    using FlightRef = std::shared_ptr<const BallFlightPlan>;
    using ContactRef = std::shared_ptr<const PlannedContact>;

    static constexpr std::int32_t NoSegment = -1;
    static constexpr float StepSeconds = GameplayClock::FixedStep;
    /// Room for rounding where two times are compared.
    static constexpr float TimeMargin = 1e-5f;
    static constexpr float JumpServeSwipePower = 0.9f;
    static constexpr float JumpServeTossDelay = 0.95f;
    static constexpr float MeasuredJumpServeTossDelay = 0.98f;
    static constexpr float ReceiveWindow = 0.45f;
    static constexpr float ReceiveExcellentZone = 0.1f;
    static constexpr float QuickDigReadableWindow = 0.22f;
    static constexpr float EarlyReceiveQuality = 0.35f;
    static constexpr float ShortestRingWait = 0.1f; ///< real seconds
    static constexpr float ServeReceiveSlowFactor = 0.5f;
    static constexpr float SpikeReceiveSlowFactor = 1.25f;
    static constexpr float FeedMaxWait = 2.5f;

    MatchSimulation(MatchConfig config, bool initializePoint);

    // --- Shared by several sections (MatchSimulation.cpp) ---------------------------------------------------------

    void BuildUserTeam();
    void BuildRivalTeam();

    TeamSide RivalSide() const { return Opponent(_config.UserTeam); }
    /// Somebody has to decide for the side with his fingers: it is the user's, and not on autopilot.
    bool NeedsUser(TeamSide side) const { return side == _config.UserTeam && !_config.UserTeamAutopilot; }
    /// The side's first touches are the user's.
    bool ManualReception(TeamSide side) const { return NeedsUser(side) && _config.ManualReception; }
    /// The side's first touches happen on a tap only, never by themselves.
    bool TapOnly(TeamSide side) const { return ManualReception(side) && Tuning().UserDigsNeedTap; }
    /// The current flight is that segment.
    bool IsCurrentFlight(std::int32_t segmentId) const { return _ball.Plan() && _ball.CurrentSegmentId() == segmentId; }

    /// The ball's planned contact when it is on the prompt's flight and by its team; null otherwise.
    ContactRef PlannedOn(const Prompt& prompt) const;
    /// `PlannedOn`, but only a contact by the prompt's own athlete.
    ContactRef PlannedFor(const Prompt& prompt) const;
    /// The team lets that flight go: no contact of theirs is planned on it, and nobody who was about to strike it still
    /// can. `contact` is the one that was planned.
    void LetBallGo(const PlannedContact& contact);
    void RecordReceptionFailure(TeamSide team, std::int32_t segmentId, std::string_view label);

    /// Stamps an event and hands it to the listeners, who run at once. Without a time, it is now.
    void Publish(const std::shared_ptr<MatchEvent>& event, std::optional<float> eventTime = std::nullopt);
    /// A live text, for one side or for both.
    void Cue(std::optional<TeamSide> team, std::string_view cue);
    float RealSecondsUntil(float simTime) const { return _clock.RealSecondsFor(simTime - _clock.SimTime()); }

    // --- Phases -------------------------------------------------------------------------------------------------

    void StepPhase();
    void StepPreServe();
    void StepServeAim();
    void StepInPlay();
    void StepDeadBall();
    void SetPhase(MatchPhase phase);
    void BeginPoint(bool firstPoint);
    /// The rally is decided: score, celebration, rotation, and the dead ball. In a warm-up, the repetition ends.
    void EndRally(RallyEndReason reason, TeamSide scorer, std::int32_t terminalEventId, std::string_view evidence);
    void ApplyLiberoPolicy(bool initial);
    /// Replays a point that ran away.
    void WatchRally();
    /// Gives the ball the hands above the net in this step.
    void SetBlockVolumes();
    /// The wait before the serve is over. Counts a court that never got ready.
    bool ServeMayBegin();
    void HoldBallAtServer();
    /// Releases the athletes and sends them to their places for a new point.
    void PrepareTeam(TeamState& team, bool firstPoint);
    /// Everybody stands where he belongs for the serve.
    bool CourtPlayersReady() const;
    /// The presentation is not waited for, or has reported.
    bool CourtPresented() const { return !_court.PresentationRequired || _court.PresentationReady; }
    void FinishLiberoExchanges();
    bool IsBigPoint(const RallyResult& result) const;

    // --- Prompts ------------------------------------------------------------------------------------------------

    /// Opens a prompt; an open one of the same kind and team is closed as `Invalidated`.
    PromptRef Open(PromptKind kind, TeamSide team, float deadline, std::int32_t segmentId);
    /// Null when no open prompt has that identifier.
    PromptRef FindPrompt(OpportunityId opportunity) const;
    void OpenServePrompt();
    /// Each step: the computer's decisions that are due, then the deadlines.
    void UpdatePrompts();
    void ApplyTimeout(const PromptRef& prompt);
    bool IsUserDecisionPrompt(const Prompt& prompt) const;

    // --- Decisions ----------------------------------------------------------------------------------------------

    /// Answers a prompt for the computer; one that it cannot answer yet stays unanswered.
    void DecideWithBrain(const PromptRef& prompt);
    void DecideServe(const PromptRef& prompt);
    void DecideSetChoice(const PromptRef& prompt);
    void DecideAttack(const PromptRef& prompt);
    void DecideBlockCommit(const PromptRef& prompt);
    /// Starts the server's action and notes the serve for its contact. False, and nothing changed, when he is busy.
    bool ScheduleServe(float u, float v, bool jump);
    /// When a computer hitter decides on an attack that he has been able to read since `from`.
    float HitterDecisionTime(TeamSide side, float contactTime, float from) const;
    /// The warm-up feed's aim as the rival sees it.
    TeamPoint RivalAim() const;
    /// The set that the warm-up feed wants from the rival.
    const PlayOption* RivalSet(TeamSide team, const PlayPlanResult& plan) const;
    /// Opens the attack prompt for a chosen set, before the set is made.
    void OpenPreparingAttack(TeamSide team, const PlayOption& chosen);
    /// Where the option's hitter meets the ball.
    Vec3 AttackPoint(TeamSide side, const PlayOption& option) const;
    void ApplyBlockCommit(TeamState& defenders, const Prompt& prompt, AthleteId attacker, BlockShade shade);
    /// The second blocker can still get to that place in time.
    bool HelperCanStillReach(const TeamState& defenders, float worldX) const;

    // --- Set choice ---------------------------------------------------------------------------------------------
    // While a set is planned.

    /// What the chosen hitter can still reach of what was chosen. Tells the side what came of its choice.
    PlayOption ReachableSet(TeamSide side, const PlayOption& chosen, std::span<const PlayOption> options,
                            SetTempo tempo);
    PlayOption SetInTempo(TeamSide side, const PlayOption& chosen, std::span<const PlayOption> options, SetTempo tempo);
    /// The combination that a choice amounts to, if any.
    std::optional<PlayOption> ChosenCombination(TeamSide side, const PlayOption& chosen,
                                                std::span<const PlayOption> options, SetTempo tempo) const;
    /// The combination, or what its hitter can do instead.
    PlayOption CheckedCombination(TeamSide side, const PlayOption& combination,
                                  std::span<const PlayOption> options) const;
    /// A fast set that flies just long enough for its late hitter.
    std::optional<PlayOption> StretchedFastBall(TeamSide side, const PlayOption& chosen,
                                                std::span<const PlayOption> options) const;
    /// The option's hitter can still get to his take-off in time.
    bool CanStillPlant(TeamSide side, const PlayOption& option) const;
    /// The hitter can take off from `plant` for a contact `seconds` from now, with `margin` seconds to spare.
    static bool CanAttackFrom(const Athlete& hitter, Vec3 plant, float seconds, float margin);
    /// Seconds from now to the attack, if that set is played.
    float SecondsToAttack(const PlayOption& set) const;

    // --- Serve --------------------------------------------------------------------------------------------------

    bool ServerAtSpot() const;
    /// The user serves, stands ready, and his whistle does not wait for the others.
    bool UserServerAtSpot() const;
    bool LiberoExchangePending() const;
    void ExecuteServe(const ServeDecision& decision);
    /// What the power of the user's serve costs its receivers.
    struct ServeTrouble {
        float PassPenalty = 0.0f;
        float ReadDelay = 0.0f;
    };
    /// Without `bar` the server's levels don't count.
    ServeTrouble TroubleOf(const ServeDecision& decision, const std::optional<UserServeBar>& bar) const;

    // --- Movement -----------------------------------------------------------------------------------------------

    void UpdateMovement();
    void StepAthletes();
    /// Gives the ball the bodies that it can hit in this step.
    void SetBodies();
    void RefreshFloorRooms();
    void KeepSpacing(TeamState& team);
    void KeepApart(Athlete& a, Athlete& b);
    void KeepOffFloorBodies(TeamState& team);
    bool BodyLandingIn(const BallFlightPlan& flight);
    /// The athlete is the one who is about to play the ball.
    bool IsPlannedAthlete(const Athlete& athlete) const;
    /// He keeps his place, and team-mates who get up from the floor make way for him.
    bool HoldsLine(const Athlete& athlete) const;

    // --- Planning -----------------------------------------------------------------------------------------------

    /// Plans who plays a flight that was just launched, where and when, and opens the prompts for that touch.
    void PlanNextContact(const BallFlightPlan& plan) { PlanNextContactAt(plan, _clock.SimTime()); }
    void PlanNextContactAt(const BallFlightPlan& plan, float preparationTime);
    /// A touch of the user's that the rival is not to return.
    bool FavouredTouch(const BallFlightPlan& plan) const;
    /// The side's next contact on the flight, by the hits it has used; null when nobody reaches it.
    ContactRef PlanContactOf(TeamSide side, const BallFlightPlan& plan, float now, bool offTheNet);
    std::optional<PlannedContact> PlanFirstHit(TeamState& team, const BallFlightPlan& plan, float now);
    std::optional<PlannedContact> PlanSecondHit(TeamState& team, const BallFlightPlan& plan, float now, bool offTheNet);
    std::optional<PlannedContact> PlanThirdHit(TeamState& team, const BallFlightPlan& plan, float now, bool offTheNet);
    /// The side's pass was a pancake, so that its next touch only lifts the ball.
    bool PancakeLift(const TeamState& team) const;
    /// The second touch is itself a pancake, so that it only saves the ball.
    bool PancakeSave(const PlannedContact& contact) const;

    // --- Contacts -----------------------------------------------------------------------------------------------
    // Whoever calls these holds the flight and the contact: the ball drops its own while they run.

    void VerifyAndResolveContact(const BallEvent& event, const BallFlightPlan& plan);
    void ResolveContact(const PlannedContact& contact, Athlete& athlete, const BallEvent& event,
                        const BallFlightPlan& plan);
    /// The athlete is not where the ball is: somebody else gets the chance, a few times.
    void ReplanMissedContact(const PlannedContact& contact, Athlete& athlete, const BallEvent& event,
                             const BallFlightPlan& plan);
    void DiveInVain(Athlete& athlete, Vec3 ball);
    /// Nobody has to tap for this reception, or somebody has; otherwise it is missed here.
    bool ReceptionAuthorized(const PlannedContact& contact);
    /// Enters a touch in the ledger, launches its flight and tells everybody.
    void RegisterAndLaunch(const ContactResolution& resolution, TeamSide team, Vec3 incoming, bool bodyContact);
    /// The end of every planned touch: its prompts close, the ball is launched, the next contact is planned.
    void FinishContact(const ContactResolution& resolution, const PlannedContact& contact, const BallEvent& event,
                       const BallFlightPlan& previous);
    /// Plays a desperate touch to a team-mate instead of over the net; false, and nothing done, when it cannot be.
    bool TryRecoveryLift(const PlannedContact& contact, const BallEvent& event, const BallFlightPlan& previous,
                         float quality);
    /// The planned athlete lets the ball fall.
    void MissUntouched(const PlannedContact& contact, std::string_view cue);
    void RequestImpactSlow();

    // --- Ball events --------------------------------------------------------------------------------------------

    void HandleBallEvent(const BallEvent& event);
    void AdjudicateFloor(const BallEvent& event, const BallFlightPlan& plan);
    void AdjudicateExternalCrossing(const BallEvent& event, const BallFlightPlan& plan);
    /// Why the ball fell on that side's court.
    std::string KillEvidence(RallyEndReason reason, Vec3 landing, TeamSide defendingSide) const;
    void ReboundOffTheNet(const BallFlightPlan& plan, const FlightRef& rebound, std::string_view surface);
    void PublishNetRecoveryCue(const BallFlightPlan& rebound, std::string_view surface);
    void ResolveBodyContact(const BallEvent& event, const BallFlightPlan& plan);
    /// The ball flies on off a body of that side, which counts as its pass.
    void LaunchOffTheBody(const ContactResolution& bounce, TeamSide side, const BallEvent& event,
                          const BallFlightPlan& plan);
    /// Plans a flight that no planned touch has launched.
    void PlanDeflected(const BallFlightPlan& flight);
    /// None when the body just lets the ball bounce off.
    std::optional<ContactResolution> ReflexOffTheBody(const BodyCapsule& body, const BallEvent& event,
                                                      const BallFlightPlan& plan, ContactKind kind);
    /// A reception tap made for one flight counts for the flight that replaces it.
    void CarryTap(const BallFlightPlan& from, const BallFlightPlan& to, bool block);
    /// Actions that were to strike that flight and have not yet, never will.
    void InvalidateUnstruckActions(std::int32_t segmentId);

    // --- Prompt opening -----------------------------------------------------------------------------------------

    void OpenReceivePrompt(const PlannedContact& contact);
    /// The user has no time left to receive, so the system does.
    bool TooLateToReceive(const PlannedContact& contact) const;
    /// The ball comes fast: an attack, or hard off a block.
    bool IsFastBall() const;
    /// What was answered for this flight before counts for the new prompt. `previous` may be null.
    void CarryAnswer(Prompt& prompt, const Prompt* previous) const;
    /// Finds the plays for a planned set and offers them, and the attackers to the other side's block.
    void OpenSetOpportunity(TeamState& team, const PlannedContact& setterContact);
    PlayPlanResult CartOptions(const TeamState& team, AthleteId setter) const;
    void OpenSetPrompt(TeamState& team, const PlayPlanResult& plan, float setterContactTime, std::int32_t segmentId);
    void OpenBlockPrompt(TeamState& defenders, const PlayPlanResult& attackPlan, float setterContactTime,
                         std::int32_t segmentId);
    void OpenAttackPrompt(TeamState& team, AthleteId hitter, float contactTime, std::int32_t segmentId);
    void PublishAttackPrompt(const Prompt& prompt);
    /// The oldest open one; null for none.
    PromptRef FindPrompt(PromptKind kind, TeamSide team) const;
    void ClosePrompt(const PromptRef& prompt, PromptOutcome outcome);
    /// Does nothing without such a prompt.
    void ClosePrompt(PromptKind kind, TeamSide team, PromptOutcome outcome);
    void CloseAllPrompts(PromptOutcome outcome);
    /// Closes every prompt of a flight that was replaced.
    void InvalidatePromptsForSegment(std::int32_t segmentId);

    // --- First contact ------------------------------------------------------------------------------------------

    void ResolveFirstContact(const PlannedContact& contact, Athlete& athlete, const BallEvent& event,
                             const BallFlightPlan& plan);
    /// Strikes the ball straight back as `prompt` has it.
    void StrikeFirstBall(const PromptRef& prompt, const PlannedContact& contact, const Athlete& athlete,
                         const BallEvent& event, const BallFlightPlan& plan);
    /// The quality of a pass before the user's tap counts.
    float PassQuality(const PlannedContact& contact, const Athlete& athlete, const BallEvent& event,
                      const BallFlightPlan& plan);
    /// A hard serve or spike takes something from the quality of the pass that meets it.
    float TroubledQuality(float quality, TeamSide side, const BallFlightPlan& plan) const;
    /// May draw.
    bool HitsTheHead(const PlannedContact& contact, const Athlete& athlete, const BallEvent& event,
                     const BallFlightPlan& plan);
    void TakeHeadShot(Athlete& athlete, const BallEvent& event, const BallFlightPlan& plan);
    /// The grade of a tap `offset` seconds after the planned contact.
    float PassTiming(float offset, const PlannedContact& contact) const;

    // --- Set ----------------------------------------------------------------------------------------------------

    void ResolveSet(const PlannedContact& contact, Athlete& athlete, const BallEvent& event,
                    const BallFlightPlan& plan);
    /// Draws, so it is asked once for each set.
    float SetQuality(const TeamState& team, const Athlete& setter, bool emergency);
    void PlaySet(const PlayOption& set, const PlannedContact& contact, const Athlete& setter, const BallEvent& event,
                 const BallFlightPlan& plan);
    void TipSecondBall(const CommitSetterTipCommand& tip, const PlannedContact& contact, const Athlete& setter,
                       const BallEvent& event, const BallFlightPlan& plan);
    /// To a team-mate if one can still play it, else over the net.
    void LiftSecondBall(float quality, const PlannedContact& contact, const BallEvent& event,
                        const BallFlightPlan& plan);
    /// Nobody chose the set, so the ball falls. `prompt` may be null.
    void MissSet(const PromptRef& prompt, const PlannedContact& contact);
    /// The set is in the air: the block learns until when it can jump.
    void OfferBlockOfSet(const PromptRef& prompt, const PlayOption& set, float setTime);
    /// The user has to choose this set himself and has not.
    bool SetNeedsChoice(const Prompt& prompt) const;
    /// The setter of a planned set could tip the ball over. Null asks for the ball's planned contact.
    bool SetterCanAttack(TeamSide side, const PlannedContact* contact = nullptr) const;
    /// The computer's block waits to see this set. May draw.
    bool ReadsCommittedSet(const OpponentProfile& profile, const PlayOption& set);
    void FaceSetterToTarget();

    // --- Attack and block ---------------------------------------------------------------------------------------

    void ResolveAttack(const PlannedContact& contact, Athlete& athlete, const BallEvent& event,
                       const BallFlightPlan& plan, float reachFactor);
    void ResolveBlock(const BallEvent& event, const BallFlightPlan& plan);
    /// Grades the user's release by its time.
    void GradeRelease(AttackDecision& decision, const PlannedContact& contact);
    /// The attack of a side that has decided nothing, or nothing that counts. `prompt` may be null.
    void AttackUndecided(const PromptRef& prompt, const PlannedContact& contact, const BallEvent& event,
                         const BallFlightPlan& plan, float reachFactor);
    /// Strikes with the hitter's skills, and marks the flight for those who will meet it. `bar` is that of a user whose
    /// levels count.
    ContactResolution Strike(AttackStroke stroke, const std::optional<UserSpikeBar>& bar);
    void RecordBlockLateness(TeamSide defendingSide, std::int32_t segmentId);

    // --- Commands -----------------------------------------------------------------------------------------------

    void CollectCommands();
    void ProcessCommands();
    void Apply(const MatchCommandPtr& command);
    /// Play was interrupted: what the user had begun is taken back, and his reception is offered again.
    void PrepareForInterruption();
    void Reject(const MatchCommandPtr& command, std::string_view reason);
    /// The open prompt that the command may answer now; otherwise the command is rejected and the answer is null.
    PromptRef ValidateOpportunity(const MatchCommandPtr& command, OpportunityId opportunity, PromptKind expected);
    /// The moment of a command that has been validated.
    float TimeOf(const MatchCommand& command) const { return *_clock.TryMapTimestamp(command.RealTimestamp); }
    void HandleContinue();
    void HandleServeCommand(const std::shared_ptr<const ServeAtCommand>& command);
    void HandleFirstBallAttack(const std::shared_ptr<const CommitFirstBallAttackCommand>& command);
    void HandleSendFreeBall(const std::shared_ptr<const SendFreeBallCommand>& command);
    void HandleReceiveTap(const std::shared_ptr<const ReceiveTapCommand>& command);
    /// The open prompt for the ball that a tap was meant for, if its own prompt was replaced. `offTheBlock` tells
    /// whether the ball has changed its flight since.
    OpportunityId FollowBall(const ReceiveTapCommand& tap, bool& offTheBlock) const;
    struct TapGrade {
        float Quality;
        std::string_view Cue;
    };
    /// Of a timely tap. `again`: an early one came before it.
    TapGrade GradeTap(float offset, const PlannedContact& contact, bool again) const;
    void AcceptTap(Prompt& prompt, const PlannedContact& contact, const TapGrade& grade);
    void HandleLeaveBall(const std::shared_ptr<const LeaveBallCommand>& command);
    void HandleSafeAttack(const std::shared_ptr<const SafeAttackCommand>& command);
    void HandleSetterTip(const std::shared_ptr<const CommitSetterTipCommand>& command);
    /// For the user and for the computer.
    void CommitSetterTip(Prompt& prompt, const std::shared_ptr<const CommitSetterTipCommand>& command);
    void HandleChooseSet(const std::shared_ptr<const ChooseSetOptionCommand>& command);
    void HandleCommitAttack(const std::shared_ptr<const CommitAttackCommand>& command);
    void HandleCommitBlock(const std::shared_ptr<const CommitBlockCommand>& command);
    void HandleBlockJump(const std::shared_ptr<const BlockJumpCommand>& command);

    // --- Time scale ---------------------------------------------------------------------------------------------

    /// Sets the clock's scale from everything that slows the game, easing into it.
    void ApplyTimeScale();
    /// To be called when the ball comes into play or leaves it.
    void PaceFollowsTheBall();
    void SetTimeScaleAtOnce(float scale);
    /// Real seconds over which the scale changes from `current`; 0 for at once.
    float EaseSeconds(float current, float target) const;
    void RefreshDecisionSlowdown();
    void ApplyActionSlowdown(float now);
    /// The user is about to answer with his fingers.
    bool SlowsAction(const Prompt& prompt, float now) const;
    bool SlowsReception(const Prompt& prompt, float now) const;
    /// Receptions are slowed so that the user has a certain time to react.
    bool ReactionBudgets() const;
    /// A tap would be good so long before the deadline, or slow motion does not wait for that.
    bool SlowsNow(const Prompt& prompt, float remaining) const;
    float ReceptionSlowLead(const Prompt& prompt) const;
    float ToTouch(const Prompt& prompt, float now) const;

    // --- Reception ----------------------------------------------------------------------------------------------

    /// The receiver stands ready.
    bool Settled(const PlannedContact& contact) const;
    /// Simulation seconds for each real second of a tap band's width.
    float BandScale(TeamSide side) const;
    /// Keeps the lowest scale that an open reception needs.
    void RefreshDigReadable();
    /// The time scale at which `simRemaining` lasts as long as the user needs to react.
    float DigReadableScale(float simRemaining, const Prompt& prompt) const;
    bool NeedsReadableScale(const Prompt& prompt) const;
    /// Real seconds that the user has for such a reception; 0 for no such rule.
    float ReactionBudget(const Prompt& prompt) const;

    /// When the tap is due: the reception prompt's deadline.
    float TapDue(const PlannedContact& contact) const;
    static bool IsDiveContact(const PlannedContact& contact);
    /// The dive starts on the user's tap.
    bool DiveOnTap(const PlannedContact& contact) const;
    /// When a full dive must start to reach the ball.
    static float DiveOwnStart(const PlannedContact& contact);
    /// After a late tap: the receiver dives as far as he still can.
    void ThrowLateDive(const Prompt& prompt);
    /// The receiver keeps still until the user taps for his dive.
    bool HoldsForDiveTap(TeamSide side) const;
    void MissUntappedDives();
    bool TouchWaitsForTap(TeamSide side) const;

    void TryOpenLateReception();
    void ShowHeldRings();
    void TryPlanLateDig();
    void TryLateShortDive(TeamSide side, const BallFlightPlan& flight);
    /// A dive that meets the ball as it falls through that height, if there is just time for a short one.
    std::optional<PlannedContact> PlanShortDive(const Athlete& athlete, const BallFlightPlan& flight,
                                                float height) const;
    void TryFallBackFromFirstBall();

    /// Real seconds for which a reception ring is shown; 0 for as long as there is.
    float RingBudget(const Prompt& prompt) const;
    void PublishReceivePrompt(const Prompt& prompt, const PlannedContact& contact);
    /// The team reads the ball as out and leaves it.
    void LetGo(const PlannedContact& contact);

    // --- User power ---------------------------------------------------------------------------------------------

    float PreviewTimingQuality() const;
    float PreviewCannonFactor(AthleteId hitter, float power) const;
    /// The side's set while it is in the air; null otherwise.
    const BallFlightPlan* SetInFlight(TeamSide team) const;
    /// The decision for the side's open attack prompt, if it is that hitter's; null otherwise.
    const AttackDecision* CommittedAttack(TeamSide side, AthleteId hitter) const;
    const Athlete& ServerOf(TeamSide side) const;

    // --- Warm-up ------------------------------------------------------------------------------------------------

    /// The ball is tossed to a setter, not served.
    bool FedRep() const { return _warmUp.Feed && _warmUp.Feed->Kind == FeedKind::TossToSetter; }
    bool SetsToCarts() const { return _warmUp.Feed && _warmUp.Feed->SetsToCarts; }
    void BeginRep();
    void EndRep(std::optional<RallyEndReason> reason, std::optional<TeamSide> scorer, std::string_view evidence);
    /// Ends a repetition that is to be skipped before the ball is played, and answers whether it did.
    bool SkippedRep();
    void StepFeed();
    bool FeedReady() const;
    void PlayToss();
    Vec3 FeederHoldPoint() const;
    /// Who attacks in that lane off that setter; the setter himself when nobody does.
    AthleteId LaneOwner(const TeamState& team, AthleteId setter, Lane lane) const;
    /// Where a ball that would fly from `start` to `end` comes down through height `rim`.
    static Vec3 Falling(Vec3 start, Vec3 end, float flightTime, float rim);

    // --- Rival trait --------------------------------------------------------------------------------------------

    void RecordPointForTraits();
    void ApplyRivalTraitForPoint();

    // --- Checkpoint ---------------------------------------------------------------------------------------------

    void CaptureTeam(TeamSide side, PointStartCheckpoint& checkpoint) const;
    void CaptureTraitState(PointStartCheckpoint& checkpoint) const;
    void RestoreTraitState(const PointStartCheckpoint& checkpoint);
    void Restore(const PointStartCheckpoint& checkpoint);
    void RestoreTeam(TeamSide side, const PointStartCheckpoint& checkpoint);

    // === State ==================================================================================================

    /// Ours alone: a warm-up and the rival's trait rewrite parts of it.
    MatchConfig _config;
    GameplayClock _clock;
    MatchEventLog _events;
    InputCommandRouter _commands;
    /// The root of all streams, drawn from directly by a few decisions.
    DeterministicRandom _rng;
    MatchRules _rules;
    ContactLedger _ledger;
    BallSimulation _ball;
    ContactSolver _solver;
    PerSide<std::unique_ptr<TeamState>> _teams;
    PerSide<std::unique_ptr<OpponentBrain>> _brains;

    struct PhaseState {
        MatchPhase Current = MatchPhase::PreServe;
        float Timer = 0.0f; ///< seconds left of `PreServe` and `DeadBall`
        float RallyStartSimTime = 0.0f;
        bool Celebrating = false;
        std::int32_t WatchdogCount = 0;
        std::int32_t PrepaidSteps = 0; ///< granted by the last `Advance` and not yet run
        bool InAdvance = false;
    } _phase;

    struct CourtState {
        std::int64_t Revision = 0;
        bool PresentationRequired = false;
        bool PresentationReady = false;
        std::int32_t Timeouts = 0;
    } _court;

    struct ClosedReception {
        OpportunityId Opportunity;
        std::int32_t SegmentId;
    };
    struct PromptState {
        std::vector<PromptRef> Open; ///< oldest first
        std::int32_t NextOpportunity = 1;
        std::int32_t IdleCounter = 0;
        std::vector<ClosedReception> ClosedReceptions; ///< the last 8, oldest first
    } _prompt;

    struct CommandState {
        std::vector<MatchCommandPtr> Pending;
        /// Real time of the user's last block input.
        PerSide<double> LastHumanBlockInput{
            {-std::numeric_limits<double>::infinity(), -std::numeric_limits<double>::infinity()}};
    } _command;

    struct ServeState {
        std::optional<ServeDecision> Pending;
        float ContactSimTime = 0.0f;
        std::optional<ServeSummary> Last;
        /// The flight of the user's last hard serve, and what it does to its reception.
        std::int32_t HardSegment = NoSegment;
        float HardPenalty = 0.0f;
        bool HardShankOff = false;
    } _serve;

    struct MovementState {
        PerSide<std::vector<FloorRoom>> FloorRooms;
        PerSide<bool> HadFloorRooms;
        std::vector<BlockVolume> VolumeScratch;
        std::vector<BodyCapsule> BodyScratch;
        /// The flight last asked whether it lands in, and the answer.
        std::int32_t BodyReadSegment = NoSegment;
        bool BodyReadIn = false;
    } _movement;

    struct PlanningState {
        std::optional<TeamSide> NextContactSide;
        std::int32_t ReplansThisSegment = 0;
        PerSide<std::optional<PlayPlanResult>> LastPlan;
        /// The latest flight off the net or tape.
        std::int32_t OffTheNetSegment = NoSegment;
        /// The flight that a side lets go, and that side.
        std::int32_t LeftSegment = NoSegment;
        TeamSide LeftBy = TeamSide::Near;
        /// The flight that fell because its set or attack was missed.
        std::int32_t UntouchedSegment = NoSegment;
    } _planning;

    struct SetState {
        /// The flight whose set the user should have chosen and did not.
        std::int32_t UnchosenSegment = NoSegment;
        /// The flight for which the setter was turned.
        std::int32_t FacedSegment = NoSegment;
        PerSide<std::optional<float>> ContactTime;
        /// World x of a decoy who was jumping as the set was made.
        PerSide<std::optional<float>> DecoyX;
    } _set;

    struct AttackState {
        PerSide<std::optional<AttackDecision>> Decision;
        std::int32_t CannonSegment = NoSegment;
        std::int32_t CannonLevel = 0;
        /// The user's last hard spike, and what it takes from its dig.
        std::int32_t HardSegment = NoSegment;
        float HardPenalty = 0.0f;
        std::int32_t PerfectSegment = NoSegment;
        /// The attack at which a block was out of position, and whose.
        std::int32_t BlockLateSegment = NoSegment;
        TeamSide BlockLateTeam = TeamSide::Near;
    } _attack;

    struct PaceState {
        float HostTimeScale = 1.0f;
        bool DecisionSlowdown = false;
        bool ActionWindowSlow = false;
        double SlowUntilRealTime = -1.0;
        // The eased change that is under way
        bool Returning = false;
        float ReturnFrom = 0.0f;
        float ReturnTo = 0.0f;
        float ReturnSeconds = 0.0f;
        double ReturnAt = 0.0;
    } _pace;

    struct CarriedTap {
        TeamSide Team;
        std::int32_t SegmentId;
        float Quality;
        bool EarlyArmed;
    };
    struct ReplacedFlight {
        std::int32_t Before;
        std::int32_t After;
    };
    struct ReceptionState {
        // The last reception that the user failed
        std::int32_t FailureSegment = NoSegment;
        TeamSide FailureTeam = TeamSide::Near;
        std::string Failure;
        std::int32_t OfferedSegment = NoSegment;
        float DigReadableScale = 1.0f;
        /// A tap that still counts for the flight that replaced its own.
        std::optional<gameplay::MatchSimulation::CarriedTap> CarriedTap;
        std::optional<ReplacedFlight> OffTheBlock;
    } _reception;

    struct WarmUpState {
        std::optional<WarmUpFeed> Feed;
        std::optional<WarmUpFeed> NextFeed;
        AthleteId Feeder;
        std::optional<float> FeedContactSimTime;
        std::optional<float> RepEndsAt;
        std::optional<Vec3> FloorLanding;
        bool SkipRep = false;
    } _warmUp;

    struct RivalState {
        OpponentProfile Base;
        std::int32_t LostInARow = 0;
        std::int32_t WonInARow = 0;
        bool WonLastOnBlock = false;
        std::int32_t CountedRally = -1;
    } _rival;

    struct CheckpointState {
        std::shared_ptr<const PointStartCheckpoint> Latest;
        bool CaptureDue = false;
    } _checkpoint;

    /// The last member: they may still look at the match when they end.
    mutable base::Companions _companions;
};

} // namespace gameplay
